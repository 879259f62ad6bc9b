/** Ordinary sales: KREAM lists them, and tells the sums on the page of each. */
import type { SalesOptions } from '../../../contract/kream.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import { glideTo } from '../gliding.ts';
import { type Calls, countOf, hearCalls, scrollToEnd } from '../growing-list.ts';
import { LOGIN } from '../marks/every-page.ts';
import { FINISHED, FINISHED_LIST, pathOfSale } from '../marks/finished-sales.ts';
import { guard, LOGIN_GONE, load, openWork, run, type WorkWindow, waitFor } from '../work-window.ts';
import { put, rowOf, setLastAt } from './database.ts';
import { before, EVERYTHING, type Missing, NOTHING } from './missing.ts';
import { FORM, hasAmounts, type ListedSale, normalRow, ymd } from './readers.ts';

export type Granted = Extract<SalesOptions, { ok: true }>;
export interface Pass {
  isStopped: () => boolean;
  /** A row was added or renewed. */
  onChange: () => void;
}
export interface PassResult {
  added: number;
  error: string;
  missing: Missing;
}

const NOT_READ = 'KREAM 판매 종료 목록을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';

// ---- in the page ----------------------------------------------------------------------------------------

type Marks = typeof FINISHED_LIST;

const isEmpty = ({ nothing }: Marks) => new RegExp(nothing).test(document.body?.innerText ?? '');

const readRows = (marks: Marks): ListedSale[] =>
  [...document.querySelectorAll<HTMLAnchorElement>(marks.row)].flatMap(link => {
    const id = new RegExp(marks.id).exec(link.href)?.[1];
    const textOf = (mark: string) => link.querySelector(mark)?.textContent?.trim() ?? '';
    return id
      ? [
          {
            id,
            status: textOf(marks.status),
            name: textOf(marks.name),
            size: textOf(marks.size),
            thumb: link.querySelector('img')?.src ?? '',
            date: textOf(marks.date),
          },
        ]
      : [];
  });

/** The lines of the sale's own page; `login` where KREAM asks for one; nothing while another page is there. */
const linesOf = (id: string, login: string) => {
  if (location.pathname.startsWith(login)) return 'login';
  const main = document.querySelector<HTMLElement>('main') ?? document.body;
  const text = main?.innerText ?? '';
  // An earlier screen may still be there, or half of this one: where its connection breaks, it stays so.
  if (document.readyState === 'loading') return '';
  if (!location.pathname.endsWith(`/${id}`) || !text.includes(id) || !text.includes('정산')) return '';
  return text
    .split(/[\n\t]/)
    .map(line => line.trim())
    .filter(Boolean);
};

// ---- the list -------------------------------------------------------------------------------------------

const FIRST_MS = 8000;
const NOTHING_MS = 6000;
const GROW_MS = 1200;
const ROWS_MS = 15_000;

/**
 * Rows, or the word that there are none. Some pages invite to sell while their list is still under way, so that word
 * counts only once KREAM owes no answer any more, or not in time.
 */
const rowsOrNothing = async (win: WorkWindow, calls: Calls, isOver: () => boolean) => {
  const count = countOf(FINISHED_LIST);
  const empty = inPage(isEmpty, FINISHED_LIST);
  if (await waitFor(win, count, FIRST_MS, { gap: 120, isOver })) return 'rows';
  for (const end = uptime() + NOTHING_MS; uptime() < end && win.page.alive && !isOver(); await sleep(150)) {
    if (await run(win, count)) return 'rows';
    if (!calls.isOpen() && (await run(win, empty))) return 'nothing';
  }
  return (await run(win, empty)) && !isOver() ? 'nothing' : undefined;
};

const readList = async (
  win: WorkWindow,
  calls: Calls,
  isOver: () => boolean,
): Promise<{ list: ListedSale[]; isWhole: boolean } | { error: string }> => {
  await load(win, FINISHED);
  const halt = await guard(win);
  if (halt) return { error: halt };
  const found = await rowsOrNothing(win, calls, isOver);
  if (found === 'nothing') return { list: [], isWhole: calls.areAnswered() };
  if (!found) return { error: isOver() ? '' : (await guard(win)) || NOT_READ };
  const isWhole = await scrollToEnd(win, FINISHED_LIST, { calls, ms: GROW_MS, isOver });
  const rows = await run(win, inPage(readRows, FINISHED_LIST), ROWS_MS);
  if (!rows) return { error: (await guard(win)) || NOT_READ };
  // A sale that moved down while the list grew stands there twice.
  return { list: [...new Map(rows.map(row => [row.id, row])).values()], isWhole };
};

// ---- the page of a sale ---------------------------------------------------------------------------------

const GLIDE_MS = 6000;
const LOAD_MS = 12_000;

/** From sale to sale without a reload, for as long as KREAM's page lets itself be led. */
interface Road {
  glides: boolean;
}

const readSale = async (
  win: WorkWindow,
  id: string,
  road: Road,
): Promise<string[] | null | { halt: string }> => {
  const script = inPage(linesOf, id, LOGIN);
  const look = (ms: number) => waitFor(win, script, ms, { gap: 100 });
  const glided = road.glides && (await run(win, glideTo(pathOfSale(id)), 3000));
  let lines = glided ? await look(GLIDE_MS) : undefined;
  if (!lines) {
    road.glides &&= !glided;
    await load(win, pathOfSale(id));
    lines = await look(LOAD_MS);
  }
  if (lines === 'login') return { halt: LOGIN_GONE };
  if (lines) return lines as string[];
  const halt = await guard(win);
  return halt ? { halt } : null;
};

/** Read whole before, by this program or, with a number that can be one, by an earlier form of it. */
const isKnown = (id: string): boolean => {
  const row = rowOf(`n:${id}`);
  if (!row || !hasAmounts(row)) return false;
  return row.mv === FORM || (/\d/.test(row.model) && !row.model.includes('SIZE'));
};

/** What can't be read of so many in a row could not be read of the others either. */
const MOST_MISSES = 5;
/** Those whose pages have told no amounts, the latest such look last. */
const missed = new Set<string>();

/** What no page has told yet goes last, and of that first what was tried the longest ago. */
const inTurn = (sales: ListedSale[]) => {
  const tried = [...missed];
  const placeOf = ({ id }: ListedSale) => (rowOf(`n:${id}`) ? tried.indexOf(id) : -2);
  return sales.toSorted((one, other) => placeOf(one) - placeOf(other));
};

export const syncNormal = async (options: Granted, { isStopped, onChange }: Pass): Promise<PassResult> => {
  const win = await openWork();
  try {
    const calls = hearCalls(win);
    const found = await readList(win, calls, isStopped).finally(calls.unhear);
    if ('error' in found) return { added: 0, error: found.error, missing: EVERYTHING };
    const { list, isWhole } = found;
    const settled = new RegExp(FINISHED_LIST.settled);
    const road = { glides: true };
    let added = 0;
    let misses = 0;
    const unread: string[] = [];
    for (const sale of inTurn(list.filter(({ id, status }) => settled.test(status) && !isKnown(id)))) {
      if (isStopped()) return { added, error: '', missing: EVERYTHING };
      if (added >= options.details || misses === MOST_MISSES) {
        unread.push(ymd(sale.date));
        continue;
      }
      const lines = await readSale(win, sale.id, road);
      if (lines && 'halt' in lines) return { added, error: lines.halt, missing: EVERYTHING };
      // Its page has broken down: nothing is known of this sale, nor of those behind it.
      if (!lines && !win.page.alive) {
        return { added, error: isStopped() ? '' : NOT_READ, missing: EVERYTHING };
      }
      // What an earlier reading has brought is more than nothing.
      const row = normalRow(sale, lines);
      if (lines || !rowOf(row.key)) put(row);
      missed.delete(sale.id);
      if (hasAmounts(row)) misses = 0;
      else {
        missed.add(sale.id);
        misses++;
      }
      added++;
      onChange();
      await sleep(options.detail_gap_ms);
    }
    if (isStopped()) return { added, error: '', missing: EVERYTHING };
    setLastAt('normal', now());
    const last = list.map(({ date }) => ymd(date)).findLast(Boolean) ?? '';
    return { added, error: '', missing: { ...(isWhole ? NOTHING : before(last)), days: unread } };
  } finally {
    win.close();
  }
};
