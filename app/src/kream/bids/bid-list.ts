/** Reads all sell bids of the user from KREAM's own list, which brings its rows while it is scrolled. */
import type { BidRow } from '../../../contract/page.ts';
import { inPage } from '../../core/page-script.ts';
import { hearCalls, scrollToEnd } from '../growing-list.ts';
import { LIST, PATH } from '../marks/selling-list.ts';
import { guard, load, run, type WorkWindow, waitFor } from '../work-window.ts';

export interface BidList {
  rows: BidRow[];
  /** How many KREAM says that there are; null when it doesn't tell. */
  want: number | null;
  /** The reading was cut short: what is missing may be there all the same. */
  partial: boolean;
}

const NOT_OPENED = 'KREAM 판매 입찰 화면이 열리지 않았어요. 잠시 뒤 다시 조회해 주세요.';
const NOT_READ = 'KREAM 판매 입찰을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';

// ---- in the page ----------------------------------------------------------------------------------------

type Marks = typeof LIST;

const shown = ({ row, nothing }: Marks) => {
  if (document.querySelector(row)) return 'rows';
  const main = document.querySelector<HTMLElement>('main') ?? document.body;
  return new RegExp(nothing).test(main.innerText) ? 'empty' : '';
};

const totalOf = ({ total }: Marks) => {
  const found = new RegExp(total).exec(document.body.innerText)?.[1];
  return found ? Number(found.replaceAll(',', '')) : null;
};

/** A bid that moved down while the list grew stands there twice. */
const readRows = ({ row, id, price, expires, model }: Marks): BidRow[] => {
  const seen = new Set<string>();
  return [...document.querySelectorAll<HTMLAnchorElement>(row)].flatMap(link => {
    const number = new RegExp(id).exec(link.href)?.[1];
    if (!number || seen.has(number)) return [];
    seen.add(number);
    const lines = link.innerText.split(/[\n\t]/).map(line => line.trim());
    const take = (pattern: string) => {
      const at = lines.findIndex(line => new RegExp(pattern).test(line));
      return at < 0 ? '' : lines.splice(at, 1)[0]!;
    };
    const amount = take(price).replace(/\D/g, '');
    const date = new RegExp(expires).exec(take(expires))?.[0] ?? '';
    const [name = '', ...others] = lines.filter(Boolean);
    // Every bid has a size, and some sizes look like a model number: `W 250`.
    const style = others.length > 1 ? (others.find(line => new RegExp(model).test(line)) ?? '') : '';
    return {
      id: number,
      name,
      model: style,
      size: others.find(line => line !== style) ?? '',
      price: amount ? Number(amount) : null,
      expire: date,
      thumb: link.querySelector('img')?.src ?? '',
    };
  });
};

// ---- the reading ----------------------------------------------------------------------------------------

const SHOWN_MS = 15_000;
const SHOWN_GAP_MS = 150;
const GROW_MS = 2500;
const ROWS_MS = 15_000;

export const readList = async (
  win: WorkWindow,
  onCount: (count: number, want: number | null) => void = () => {},
  isOver = () => false,
): Promise<BidList | { error: string }> => {
  const calls = hearCalls(win);
  try {
    await load(win, PATH);
    const halt = await guard(win);
    if (halt) return { error: halt };
    const first = await waitFor(win, inPage(shown, LIST), SHOWN_MS, { gap: SHOWN_GAP_MS, isOver });
    if (!first) return { error: (await guard(win)) || NOT_OPENED };

    const total = inPage(totalOf, LIST);
    const isEnd = await scrollToEnd(win, LIST, { calls, ms: GROW_MS, isOver, total, onCount });
    const rows = await run(win, inPage(readRows, LIST), ROWS_MS);
    if (!rows || (!rows.length && first === 'rows')) return { error: (await guard(win)) || NOT_READ };
    // A page that is still being drawn says 0.
    const want = (await run(win, total)) || null;
    const isWhole = want ? rows.length >= want : isEnd;
    return { rows, want, partial: isOver() || !isWhole };
  } finally {
    calls.unhear();
  }
};
