/** A search over the malls, from the first list to the prices on the best offers' own pages; or a look at one mall. */
import type { Page } from '../../../shell/types.ts';
import {
  type FinderProgress,
  type FinderRank,
  type FinderRun,
  type FinderState,
  type Result,
  refuse,
} from '../../contract/page.ts';
import type { FinderCard } from '../../contract/server.ts';
import type { BenefitAt } from '../auto/index.ts';
import { uptime } from '../core/clock.ts';
import { readBenefits, targetsOf } from './benefits.ts';
import { type MallRead, readMall } from './list-read.ts';
import { LEAST_QUERY, LISTS, MALLS, mallOf, queryOf, searchUrl } from './malls.ts';
import { type Browser, openPage, where } from './pages.ts';
import { makeRankings } from './rankings.ts';

/** So many malls are read at once. */
const WORKERS = 5;
const MOST_BROWSED = 60;

let browser: Browser;
let benefitAt: BenefitAt;
export const init = (given: Browser, benefits: BenefitAt) => {
  browser = given;
  benefitAt = benefits;
};

let isBusy = false;
let isStopped = false;
const stopped = () => isStopped;

export const stop = (): Result => {
  isStopped = true;
  return { ok: true };
};

const BUSY = { ...refuse('이미 찾는 중이에요. 끝난 뒤 다시 눌러 주세요.'), again: true };
const SHORT = refuse('검색어를 2글자 이상 넣어 주세요.');

/** One search at a time; its windows go with it. */
const alone = async <T>(task: (open: () => Page) => Promise<T>): Promise<T> => {
  isBusy = true;
  isStopped = false;
  const pages: Page[] = [];
  try {
    return await task(() => {
      const page = openPage(browser);
      pages.push(page);
      return page;
    });
  } finally {
    for (const page of pages) page.close().catch(() => {});
    isBusy = false;
  }
};

// ---- all malls ------------------------------------------------------------------------------------------

export interface Ears {
  progress: (progress: FinderProgress) => void;
  rank: (rank: FinderRank) => void;
}

export const run = async (
  text: string,
  ids: string[],
  hear: Ears,
  { benefit = true } = {},
): Promise<Result<FinderRun>> => {
  const query = queryOf(text);
  if (query.length < LEAST_QUERY) return SHORT;
  if (isBusy) return BUSY;
  const chosen = MALLS.filter(({ id }) => !ids.length || ids.includes(id));
  if (!chosen.length) return refuse('찾을 소싱 플랫폼을 하나 이상 골라 주세요.');

  return alone(async open => {
    const started = uptime();
    const cards: FinderCard[] = [];
    const rankings = makeRankings(query, cards, hear.rank, stopped);
    const tm = {
      malls_ms: {} as Record<string, number>,
      cards: {} as Record<string, number | FinderState>,
      dg: {} as Record<string, MallRead['dg']>,
    };
    for (const { id } of chosen) hear.progress({ mall: id, state: 'wait', n: 0 });

    const pages: Page[] = [];
    const waiting = [...chosen];
    const work = async () => {
      const page = open();
      pages.push(page);
      for (let mall = waiting.shift(); mall && !isStopped; mall = waiting.shift()) {
        const { id } = mall;
        const begun = uptime();
        hear.progress({ mall: id, state: 'reading', n: 0 });
        const read = await where(id, page, there =>
          readMall(there, mall, searchUrl(id, query), stopped),
        ).catch((error): MallRead => {
          console.error(`finder ${id}:`, error);
          return { state: 'fail', cards: [] };
        });
        const n = read.cards.length;
        tm.malls_ms[id] = uptime() - begun;
        tm.cards[id] = n || read.state;
        tm.dg[id] = read.dg;
        cards.push(...read.cards);
        hear.progress({ mall: id, state: read.state, n });
        if (n) rankings.renew();
      }
    };
    await Promise.all(Array.from({ length: Math.min(WORKERS, chosen.length) }, work));
    await rankings.settle();
    const search_ms = uptime() - started;

    const items = rankings.last()?.items;
    const targets = benefit && items && !isStopped ? targetsOf(items, cards) : [];
    let ben: FinderRun['ben'] = null;
    if (targets.length) {
      while (pages.length < Math.min(WORKERS, targets.length)) pages.push(open());
      ben = await readBenefits(targets, pages, benefitAt, hear.progress, stopped);
      for (const { card, state } of targets) if (state === 'gone') cards.splice(cards.indexOf(card), 1);
      await rankings.settle();
    }

    const error = rankings.last()?.error ?? '';
    const ms = uptime() - started;
    const times = { ...rankings.spent, ...tm, search_ms, ben_ms: ms - search_ms };
    const done = { ms, stopped: isStopped, ben, tm: times };
    return error ? { ok: false, message: error, ...done } : { ok: true, ...done };
  });
};

// ---- one mall -------------------------------------------------------------------------------------------

export interface Browsed {
  mall: string;
  label: string;
  q: string;
  state: 'done' | 'fail';
  cards: FinderCard[];
}

/** `list`: one of the mall's fixed lists instead of a search. */
export const browse = async (id: string, text: string, list = ''): Promise<Result<Browsed>> => {
  const query = queryOf(text);
  const mall = mallOf(id);
  if (!mall) return refuse('찾을 수 없는 소싱 플랫폼이에요.');
  const fixed = list ? LISTS[mall.id]?.[list] : '';
  if (fixed === undefined) return refuse('이 소싱 플랫폼에는 없는 목록이에요.');
  if (!fixed && query.length < LEAST_QUERY) return SHORT;
  if (isBusy) return BUSY;

  const read = await alone(open =>
    where(mall.id, open(), page => readMall(page, mall, fixed || searchUrl(id, query), stopped)),
  ).catch((): MallRead => ({ state: 'fail', cards: [] }));
  const { label } = mall;
  if (read.state === 'blocked') return refuse(`${label}: 접근 제한·보안 확인 화면이 나와 멈췄어요.`);
  if (read.state === 'rest') return refuse(`${label}: 여러 번 열어서 잠시 쉬고 있어요.`);
  if (read.state === 'fail') return refuse(`${label}: 목록을 읽지 못했어요.`);
  return {
    ok: true,
    mall: id,
    label,
    q: fixed ? '랭킹' : query,
    state: 'done',
    cards: read.cards.filter(({ href }) => href).slice(0, MOST_BROWSED),
  };
};
