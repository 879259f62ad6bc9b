/** KREAM's own lists of bids and sales bring their rows while they are scrolled. */
import { sleep, uptime } from '../core/clock.ts';
import { inPage, type Script } from '../core/page-script.ts';
import { APIS } from './marks/every-page.ts';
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
const TOO_MANY = 429;

/** The page's own calls to KREAM: which are under way, and whether one has failed. */
const hearCalls = ({ protocol }: WorkWindow) => {
  const calls = { open: new Set<string>(), hasFailed: false, unhear: () => {} };
  const end = ({ requestId }: { requestId: string }) => void calls.open.delete(requestId);
  const offs = [
    protocol.on<Call>('Network.requestWillBeSent', ({ requestId, type = '', request }) => {
      const isCall = ['XHR', 'Fetch'].includes(type) && APIS.includes(URL.parse(request.url)?.host ?? '');
      if (isCall) calls.open.add(requestId);
    }),
    protocol.on<Received>('Network.responseReceived', ({ requestId, response }) => {
      if (calls.open.has(requestId)) calls.hasFailed ||= response.status >= TOO_MANY;
    }),
    protocol.on('Network.loadingFinished', end),
    protocol.on('Network.loadingFailed', end),
  ];
  calls.unhear = () => {
    for (const off of offs) off();
  };
  return calls;
};

// ---- to its end -----------------------------------------------------------------------------------------

const LOOK_MS = 100;
/** The list has come to its end when so many scrolls in a row bring nothing new. */
const IN_VAIN = 2;
/** So much longer than usual KREAM may take for what the page has asked for. */
const SLOW_MS = 12_000;

interface Options {
  /** So long a scroll may take to bring more, unless KREAM still owes an answer. */
  ms: number;
  isOver: () => boolean;
  /** How many there are; null where KREAM doesn't tell. */
  want?: number | null;
  onCount?: (count: number) => void;
}

/** Whether KREAM has answered all that its page has asked for on the way. */
export const scrollToEnd = async (
  win: WorkWindow,
  marks: Marks,
  { ms, isOver, want = null, onCount = () => {} }: Options,
): Promise<boolean> => {
  const count = countOf(marks);
  const calls = hearCalls(win);
  let seen = (await run(win, count)) ?? 0;
  let inVain = 0;
  while (!isOver() && win.page.alive && inVain < IN_VAIN && (want === null || seen < want)) {
    const before = seen;
    calls.hasFailed = false;
    await run(win, inPage(scrollOn));
    const end = uptime() + ms;
    const isDue = () => uptime() < (calls.open.size ? end + SLOW_MS : end);
    while (seen === before && isDue() && !isOver()) {
      await sleep(LOOK_MS);
      seen = (await run(win, count)) ?? seen;
    }
    inVain = seen > before ? 0 : inVain + 1;
    onCount(seen);
  }
  calls.unhear();
  return !calls.hasFailed && !calls.open.size;
};
