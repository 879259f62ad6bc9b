/**
 * What the portal answers its own pages. Too busy to look, it says so there alone, with status 200: its tables then look
 * as if there were nothing.
 */
import type { Page } from '../../../../shell/types.ts';
import { type Heard, hearAnswers } from '../../core/page-answers.ts';
import { ANSWER } from './marks.ts';

/** Hears the answers to calls of this name while `use` runs, and counts the calls. A closed window has none. */
export const hearing = async <T>(
  page: Page,
  call: string,
  use: (heard: readonly Heard<string>[], asked: () => number) => Promise<T>,
): Promise<T> => {
  const protocol = await page.protocol().catch(() => null);
  if (!protocol) return use([], () => 0);
  const { all, asked } = hearAnswers(protocol, { call: new RegExp(call) });
  await protocol.send('Network.enable').catch(() => {});
  return use(all, () => asked('call')).finally(() => void protocol.detach().catch(() => {}));
};

const codeOf = ({ json }: Heard<string>) => Number(json?.[ANSWER.code]);

/** The portal has answered, but not the question. */
export const isRefusal = (heard: Heard<string>) => {
  const code = codeOf(heard);
  return !Number.isNaN(code) && code !== ANSWER.fine;
};

export const isFine = (heard: Heard<string>) => codeOf(heard) === ANSWER.fine;

/** How many products an answer to a search holds; nothing when it isn't known as such. */
export const productsIn = (heard: Heard<string>): number | null => {
  const { [ANSWER.products]: list, [ANSWER.total]: total } = heard.json?.data ?? {};
  if (!isFine(heard)) return null;
  // Where there are none, the list may be missing.
  return Array.isArray(list) ? list.length : total === 0 ? total : null;
};
