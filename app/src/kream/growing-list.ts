/** KREAM's own lists of bids and sales bring their rows while they are scrolled. */
import { sleep, uptime } from '../core/clock.ts';
import { inPage, type Script } from '../core/page-script.ts';
import { APIS } from './marks/every-page.ts';
import { API as ROWS } from './marks/selling-list.ts';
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

// ---- what it waits for ----------------------------------------------------------------------------------

interface Call {
  requestId: string;
  type?: string;
  request: { url: string };
}
interface Received {
  requestId: string;
  response: { status: number };
}
interface Failed {
  requestId: string;
  canceled?: boolean;
}
const KEPT_OUT = [401, 403];
const TOO_MANY = 429;

export interface Calls {
  /** KREAM still owes answers. */
  isOpen: () => boolean;
  /** KREAM has answered all that its page has asked for, if only when the page asked again. */
  areAnswered: () => boolean;
  unhear: () => void;
}

/** The page's own calls to KREAM. Whoever wants to know of the first ones listens before he loads the page. */
export const hearCalls = ({ protocol }: WorkWindow): Calls => {
  const open = new Map<string, string>();
  const refused = new Set<string>();
  const offs = [
    protocol.on<Call>('Network.requestWillBeSent', ({ requestId, type = '', request: { url } }) => {
      const isCall = ['XHR', 'Fetch'].includes(type) && APIS.includes(URL.parse(url)?.host ?? '');
      if (isCall) open.set(requestId, url);
    }),
    protocol.on<Received>('Network.responseReceived', ({ requestId, response: { status } }) => {
      const url = open.get(requestId);
      if (!url) return;
      // Of what else the page asks for, some may always be missing.
      const lacksRows = status >= 400 && url.includes(ROWS);
      if (lacksRows || status >= TOO_MANY || KEPT_OUT.includes(status)) refused.add(url);
      else refused.delete(url);
    }),
    protocol.on<Failed>('Network.loadingFinished', ({ requestId }) => void open.delete(requestId)),
    protocol.on<Failed>('Network.loadingFailed', ({ requestId, canceled }) => {
      // What the page itself has called off it no longer wants.
      if (open.has(requestId) && !canceled) refused.add(open.get(requestId)!);
      open.delete(requestId);
    }),
  ];
  return {
    isOpen: () => open.size > 0,
    areAnswered: () => !open.size && !refused.size,
    unhear: () => {
      for (const off of offs) off();
    },
  };
};

// ---- to its end -----------------------------------------------------------------------------------------

const LOOK_MS = 100;
/** The list has come to its end when so many scrolls in a row bring nothing new. */
const IN_VAIN = 2;
/** So much longer than usual KREAM may take for what the page has asked for. */
const SLOW_MS = 12_000;

interface Options {
  calls: Calls;
  /** So long a scroll may take to bring more, unless KREAM still owes an answer. */
  ms: number;
  isOver: () => boolean;
  /** How many there are, where KREAM tells: at first it may not, or say 0. */
  total?: Script<number | null>;
  onCount?: (count: number, total: number | null) => void;
}

/** Whether there is nothing more to come: scrolling has brought nothing, and KREAM has answered all that its page asked for. */
export const scrollToEnd = async (
  win: WorkWindow,
  marks: Marks,
  { calls, ms, isOver, total, onCount = () => {} }: Options,
): Promise<boolean> => {
  const count = countOf(marks);
  let seen = (await run(win, count)) ?? 0;
  let inVain = 0;
  const readTotal = async () => (total && (await run(win, total))) || null;
  let all = await readTotal();
  while (!isOver() && win.page.alive && inVain < IN_VAIN && (!all || seen < all)) {
    const before = seen;
    await run(win, inPage(scrollOn));
    const end = uptime() + ms;
    const isDue = () => uptime() < (calls.isOpen() ? end + SLOW_MS : end);
    while (seen === before && isDue() && !isOver()) {
      await sleep(LOOK_MS);
      seen = (await run(win, count)) ?? seen;
    }
    inVain = seen > before ? 0 : inVain + 1;
    all = await readTotal();
    onCount(seen, all);
  }
  return inVain === IN_VAIN && calls.areAnswered();
};
