/** A page that nobody sees must not stand still because it asks something. */
import type { DialogRequest, Page } from '../../../shell/types.ts';

export type HearDialog = (message: string, type: DialogRequest['type']) => void;

const HEARD = 300;

/** Messages are taken note of and leaving is allowed; every other question gets a no. */
export const guardDialogs = (page: Page | null, hear?: HearDialog): boolean => {
  if (!page?.alive) return false;
  page.onDialog = ({ message, type }) => {
    try {
      hear?.(message.slice(0, HEARD), type);
    } catch {
      // The page waits for its answer all the same.
    }
    return { accept: type === 'alert' || type === 'beforeunload' };
  };
  return true;
};
