/** KREAM's own lists of bids and sales bring their rows while they are scrolled. */
import { sleep, uptime } from '../core/clock.ts';
import { inPage, type Script } from '../core/page-script.ts';
import { run, type WorkWindow } from './work-window.ts';

interface Marks {
  /** Each leads to the page of its bid or sale, whose number is the `id` in the address. */
  row: string;
  id: string;
}

// ---- in the page ----------------------------------------------------------------------------------------

/** A list that begins again has the same ones twice. */
const countDifferent = ({ row, id }: Marks) => {
  const number = new RegExp(id);
  const links = [...document.querySelectorAll<HTMLAnchorElement>(row)];
  return new Set(links.map(({ href }) => number.exec(href)?.[1]).filter(Boolean)).size;
};
export const countOf = ({ row, id }: Marks): Script<number> => inPage(countDifferent, { row, id });

/** Up a little first: a page that is at its end already would notice nothing. */
const scrollOn = () => {
  const end = document.documentElement.scrollHeight;
  scrollTo(0, end - innerHeight * 2);
  scrollTo(0, end);
  return true;
};

// ---- to its end -----------------------------------------------------------------------------------------

const LOOK_MS = 100;
/** The list has come to its end when so many scrolls in a row bring nothing new. */
const IN_VAIN = 2;

interface Options {
  /** So long a scroll may take to bring more. */
  ms: number;
  isOver: () => boolean;
  /** How many there are; null where KREAM doesn't tell. */
  want?: number | null;
  onCount?: (count: number) => void;
}

export const scrollToEnd = async (
  win: WorkWindow,
  marks: Marks,
  { ms, isOver, want = null, onCount = () => {} }: Options,
): Promise<void> => {
  const count = countOf(marks);
  let seen = (await run(win, count)) ?? 0;
  let inVain = 0;
  while (!isOver() && win.page.alive && inVain < IN_VAIN && (want === null || seen < want)) {
    const before = seen;
    await run(win, inPage(scrollOn));
    for (const end = uptime() + ms; seen === before && uptime() < end && !isOver(); ) {
      await sleep(LOOK_MS);
      seen = (await run(win, count)) ?? seen;
    }
    inVain = seen > before ? 0 : inVain + 1;
    onCount(seen);
  }
};
