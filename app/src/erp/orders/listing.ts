/** How a list of orders is read to its end, whatever way a mall has of showing more. */
import type { Answers, Heard } from '../../core/page-answers.ts';
import { inPage } from '../../core/page-script.ts';
import type { Pressed } from './controls.ts';
import type { CollectFailure, Run } from './frame.ts';
import type { ErpOrderRow } from './line-format.ts';
import type { Period } from './periods.ts';

export interface ListPage {
  lines: ErpOrderRow[];
  /** How much the mall says that the whole list holds, in orders or in lines. */
  total?: number;
  /** What it counts so, where that is not its orders: the numbers of those on the page. */
  counted?: string[];
  /** Nothing leads on from it; false where the mall names further pages, nothing where it doesn't say. */
  isLast?: boolean;
  /** How much of the list is read with it, up to 1. */
  share?: number;
  /** Lines that were read before become what they are here. */
  renews?: boolean;
}
/** A page, or why nothing more can be read; null behind the last page, undefined where it did not come. */
export type Turned = ListPage | CollectFailure | null | undefined;

interface Span {
  at?: number;
  of?: number;
  year?: number;
}

/** No buyer fills so many. A list that still goes on then is not read whole. */
export const MOST_PAGES = 300;

/**
 * Reads page after page until one is empty or shows nothing new, until all is there that the mall has named, or until
 * nothing leads on. A page that is merely short, or a total that can't be found, ends nothing.
 */
export const readToEnd = async (
  run: Run,
  turn: (page: number) => Promise<Turned>,
  { at = 0, of = 1, year }: Span = {},
): Promise<CollectFailure | null> => {
  const lines = new Set<string>();
  const counted = new Set<string>();
  let total = 0;
  let isLast: boolean | undefined;
  for (let page = 1; page <= MOST_PAGES; page++) {
    if (run.pages) await run.pause();
    const turned = await turn(page);
    if (turned && 'ok' in turned) return turned;
    if (turned === undefined) run.partial = true;
    total = turned?.total || total;
    const isNew = turned?.lines.some(({ option_no }) => !lines.has(option_no));
    if (!turned || !isNew) {
      if (turned && !turned.lines.length) run.take([]);
      const isNamed = isLast === false || Math.max(lines.size, counted.size) < total;
      if (page > 1 && turned !== undefined && isNamed) run.lacksNamed = true;
      return null;
    }
    ({ isLast } = turned);

    for (const { option_no } of turned.lines) lines.add(option_no);
    for (const id of turned.counted ?? turned.lines.map(({ order_no }) => order_no)) counted.add(id);
    run.take(turned.lines, { last: turned.renews });
    const share = turned.share ?? (total ? Math.min(1, counted.size / total) : undefined);
    run.reportShare(at, of, share, year);
    if ((await run.isDone()) || isLast || (total && counted.size >= total)) return null;
  }
  console.warn(`${run.shop}: a list goes on behind ${MOST_PAGES} pages`);
  run.partial = true;
  return null;
};

/** The same for one period after the other, as far back as need be. */
export const readPeriods = async (
  run: Run,
  periods: Period[],
  turn: (period: Period, page: number) => Promise<Turned>,
): Promise<CollectFailure | null> => {
  for (const period of periods) {
    const { at, year } = period;
    const failure = await readToEnd(run, page => turn(period, page), { at, of: periods.length, year });
    if (failure) return failure;
    // A page that goes by a period of its own would show the same once more.
    if (run.isKnown || run.isShort) return null;
  }
  return null;
};

// ---- lists that are heard -----------------------------------------------------------------------------------

/** Something done in the page. */
export type Act = () => Promise<Pressed | undefined>;
/** A page that was told to show more has asked for it by then. */
export const ASK_MS = 1200;
const NEXT_MS = 10_000;

/**
 * The answer with that number, for which the acts make the page ask, each if the one before was in vain; an act is false
 * where there is nothing to act on. Null where the page asks for nothing more, undefined where no answer comes.
 */
export const answerAfter = async <Kind extends string>(
  run: Run,
  answers: Answers<Kind>,
  kind: Kind,
  at: number,
  acts: Act[],
): Promise<Heard<Kind> | null | undefined> => {
  const found = () => answers.of(kind)[at];
  let isMute = false;
  for (const act of acts) {
    if (found()) break;
    const asked = answers.asked(kind);
    const hasActed = await act();
    isMute = hasActed === undefined;
    if (!hasActed) continue;
    const isAsked = await run.until(() => answers.asked(kind) > asked || found() !== undefined, ASK_MS);
    if (!isAsked) continue;
    await run.until(() => found() !== undefined, NEXT_MS);
    return found();
  }
  const isOwed = () => !found() && answers.isOwed(kind);
  // It has asked by itself before, and asks for nothing else meanwhile.
  if (isOwed()) await run.until(() => !isOwed(), NEXT_MS);
  return found() ?? (isMute || isOwed() || !run.isThere ? undefined : null);
};

/**
 * The next answer, where its address names the page of the list under that key. An arrow that stays behind the last page
 * brings that one again: there is none behind it.
 */
export const pageAfter = async <Kind extends string>(
  run: Run,
  answers: Answers<Kind>,
  kind: Kind,
  acts: Act[],
  page: number,
  key: string,
): Promise<Heard<Kind> | null | undefined> => {
  let pressed: Pressed | undefined;
  const noted = acts.map(act => async () => {
    pressed = await act();
    return pressed;
  });
  const answer = await answerAfter(run, answers, kind, answers.of(kind).length, noted);
  if (!answer || (Number(new URL(answer.url).searchParams.get(key)) || page) === page) return answer;
  return pressed === 'arrow' && !answers.isOwed(kind) ? null : undefined;
};

/** In the page. Who is at the end already must leave it for a moment, or the page hears of no scrolling. */
const scrollOn = async (more: string) => {
  scrollBy(0, -innerHeight);
  await new Promise(done => setTimeout(done, 100));
  scrollTo(0, document.documentElement.scrollHeight);
  const buttons = more
    ? document.querySelectorAll<HTMLElement>('button, a:not([href^="http"], [href^="/"])')
    : [];
  [...buttons].find(one => one.offsetParent && new RegExp(more).test(one.innerText.trim()))?.click();
  return true;
};
const MORE = '^더\\s*보기';
/** A page that asks for the same so often has nothing else to ask for. */
const MOST_REPEATS = 3;

/**
 * The answers of a list that grows as one scrolls to its end or presses "더보기", from that number on. One that comes twice
 * is read once. `others`: further ways to a page of the list.
 */
export const growing = <Kind extends string>(
  run: Run,
  answers: Answers<Kind>,
  kind: Kind,
  from = 0,
  others: (page: number) => Act[] = () => [],
) => {
  const read = new Set<string>();
  const scrolls = ['', MORE].map(more => () => run.look(inPage(scrollOn, more), 3000));
  let at = from;
  return async () => {
    for (let repeats = 0; repeats < MOST_REPEATS; repeats++) {
      const acts = [...scrolls, ...others(read.size + 1)];
      const answer = await answerAfter(run, answers, kind, at++, acts);
      if (!answer) return answer;
      // Some malls ask for all pages at one address: the page's number is in the body.
      const page = `${answer.url} ${answer.body}`;
      if (!read.has(page)) {
        read.add(page);
        return answer;
      }
    }
    return null;
  };
};
