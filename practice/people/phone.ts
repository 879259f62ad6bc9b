/** What the phone on the page for a person asks for. */
import type {
  AutoBoard,
  JobResult,
  JobResults,
  LiveCommand,
  LiveFrame,
  LoadingFrame,
} from '../../app/contract/server.ts';
import type { Phone } from '../server/phone-relay.ts';
import type { PeopleCalls } from './index.ts';

/** What the page sees of the phone. */
export interface PhoneShown {
  /** A program has asked for it. */
  isThere: boolean;
  progress: string;
  board: AutoBoard | null;
  page: LoadingFrame | Omit<LiveFrame, 'img' | 'items'> | null;
  /** How many pictures have come; and all that the page shows, if these are more than it knows. */
  pictures: number;
  frames?: LiveFrame[];
}

export const phoneCalls = (current: () => Phone | null): PeopleCalls => ({
  '/people/phone': ({ query }): PhoneShown => {
    const phone = current();
    const { progress = [], autoBoard = null, page = null, frames = [], pictures = 0 } = phone ?? {};
    const { img: _, items: __, ...facts } = { img: '', items: [], ...page };
    return {
      isThere: phone !== null,
      progress: progress.at(-1) ?? '',
      board: autoBoard,
      page: page && (facts as PhoneShown['page']),
      pictures,
      ...(pictures !== Number(query.get('known')) && { frames }),
    };
  },
  'POST /people/phone/look': ({ body }) => current()?.look(...(body as { words: string[] }).words),
  'POST /people/phone/command': ({ body }) => current()?.command(body as LiveCommand),
  'POST /people/phone/ask': ({ body }): Promise<JobResult> | null => {
    const { kind, params } = body as { kind: keyof JobResults; params: object };
    return current()?.ask(kind, params) ?? null;
  },
});
