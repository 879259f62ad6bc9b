/**
 * What the portal answers its own pages. Too busy to look, it says so there alone, with status 200: its tables then look
 * as if there were nothing.
 */
import type { Page } from '../../../../shell/types.ts';
import { type Heard, hearAnswers } from '../../core/page-answers.ts';
import { ANSWER } from './marks.ts';

/** Hears the answers to calls of this name while `use` runs. A closed window has none. */
export const hearing = async <T>(
  page: Page,
  call: string,
  use: (heard: readonly Heard<string>[]) => Promise<T>,
): Promise<T> => {
  const protocol = await page.protocol().catch(() => null);
  if (!protocol) return use([]);
  const { all } = hearAnswers(protocol, { call: new RegExp(call) });
  await protocol.send('Network.enable').catch(() => {});
  return use(all).finally(() => void protocol.detach().catch(() => {}));
};

const codeOf = ({ json }: Heard<string>) => Number(json?.[ANSWER.code]);

/** The portal has answered, but not the question. */
export const isRefusal = (heard: Heard<string>) => {
  const code = codeOf(heard);
  return !Number.isNaN(code) && code !== ANSWER.fine;
};

/** How many products an answer to a search holds; nothing when it isn't known as such. */
export const productsIn = (heard: Heard<string>): number | null => {
  const { [ANSWER.products]: list, [ANSWER.total]: total } = heard.json?.data ?? {};
  if (codeOf(heard) !== ANSWER.fine) return null;
  // Where there are none, the list may be missing.
  return Array.isArray(list) ? list.length : total === 0 ? total : null;
};
