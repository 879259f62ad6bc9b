/** Which product at KREAM a model of the sheet is, and under which of its sizes each line is offered. */
import type { SizePlan } from '../../../contract/server.ts';
import { cfg, kreamCards, kreamOptions } from '../../market/index.ts';
import { PRODUCT } from '../marks/sell-page.ts';
import type { RunSwitch } from '../run-switch.ts';
import { guard, load, type WorkWindow, waitFor } from '../work-window.ts';

export interface ModelMatch {
  pid: string;
  style: string;
  name: string;
  /** All sizes of the product, as KREAM's addresses name them. */
  sizes: string[];
  /** By the sheet's size: KREAM's, or why there is none. */
  picks: Map<string, { size?: string; reason?: string }>;
}
export type Resolved =
  | ModelMatch
  | { error: string }
  /** Work can't go on; empty when the user has stopped it. */
  | { stop: string };

/** What the maker's server says to a product that KREAM has found for the model. */
export type Plan = (model: string, style: string, sizes: string[], wants: string[]) => Promise<SizePlan>;

const noProduct = (model: string) => `KREAM에 모델번호 ${model} 상품이 없어요.`;
const NOT_READ = 'KREAM 검색 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.';
const NO_PLAN = '사이즈를 맞추지 못했어요.';

const MOST_CARDS = 20;
/** So many are looked at where none of them says that it is the one. */
const MOST_UNLIKELY = 4;
const GAP = { gap: 150 };

/** Only what can't change by itself is remembered: that there is no such product, and what the server says. */
const known = new Map<string, ModelMatch | { error: string }>();
export const forget = () => known.clear();
export const matchOf = (model: string): ModelMatch | null => {
  const match = known.get(model);
  return match && 'pid' in match ? match : null;
};

const bare = (text: string) => text.toUpperCase().replace(/[^A-Z0-9]/g, '');

/** The search also brings what is like the wanted thing; most cards say which model they are. */
export const candidates = (model: string, cards: { href: string; model?: string }[]) => {
  const likely = cards.filter(card => !card.model || bare(card.model).includes(bare(model)));
  return (likely.length ? likely : cards.slice(0, MOST_UNLIKELY)).flatMap(
    ({ href }) => /\/products\/(\d+)/.exec(href)?.[1] ?? [],
  );
};

const search = async (
  win: WorkWindow,
  model: string,
  wants: string[],
  plan: Plan,
  { isStopped }: RunSwitch,
): Promise<Resolved & { passing?: true }> => {
  const patience = { ...GAP, isOver: isStopped };
  await load(win, cfg.kreamSearch(model));
  const halt = await guard(win);
  if (halt) return { stop: halt };
  const found = await waitFor(win, kreamCards(MOST_CARDS), 12_000, patience);
  if (isStopped()) return { stop: '' };
  if (!found) return { error: NOT_READ, passing: true };

  let error = '';
  /** The right one may be among those that did not come. */
  let passing = false;
  for (const pid of candidates(model, found.cards)) {
    if (isStopped()) return { stop: '' };
    await load(win, PRODUCT + pid);
    const product = await waitFor(win, kreamOptions(pid), 9000, patience);
    if (!product) {
      const halt = await guard(win);
      if (halt || isStopped()) return { stop: halt };
      passing = true;
      continue;
    }
    const { sizes, style } = product;
    const answer = await plan(model, style, sizes, wants);
    if (answer.ok) {
      return { pid, ...product, picks: new Map(wants.map((want, at) => [want, answer.picks[at] ?? {}])) };
    }
    error = answer.reason || NO_PLAN;
  }
  if (error) return { error, ...(passing && { passing }) };
  return found.state === 'empty' ? { error: noProduct(model) } : { error: NOT_READ, passing: true };
};

export const resolve = async (
  win: WorkWindow,
  model: string,
  wants: string[],
  plan: Plan,
  control: RunSwitch,
): Promise<Resolved> => {
  const before = known.get(model);
  if (before) return before;
  const { passing, ...result } = await search(win, model, wants, plan, control);
  if (!passing && !('stop' in result)) known.set(model, result as ModelMatch | { error: string });
  return result as Resolved;
};
