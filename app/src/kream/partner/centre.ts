/**
 * The partner centre's one window, for the whole program. Whoever has work there waits for his turn; the window stays
 * for the next one and goes when nobody comes for a while. What the centre's interfaces answer to its own pages is heard
 * here: nothing is read off the screen that they tell.
 */
import { ago, sleep, uptime, within } from '../../core/clock.ts';
import { keptWindow } from '../kept-window.ts';
import { PARTNER_API, PARTNER_LOGIN } from '../marks/every-page.ts';
import { type Call, START } from '../marks/partner-centre.ts';
import { guard, load, PARTNER_LOGIN_GONE, type WorkWindow } from '../work-window.ts';

// biome-ignore lint/suspicious/noExplicitAny: what the centre answers is judged by its reader
export type Json = any;

export interface Answer {
  status: number;
  /** Null where nobody could read it. */
  body: Json;
}

// ---- turns ----------------------------------------------------------------------------------------------

const IDLE_MS = 180_000;
const CLOSED = '판매자센터 작업을 마쳤어요.';

const kept = keptWindow(IDLE_MS);
let last: Promise<unknown> = Promise.resolve();
let jobs = 0;
let isClosed = false;

/** Some jobs take minutes. */
export const isBusy = () => jobs > 0;

/** The window is the job's until it ends. */
export const inCentre = <T>(job: (win: WorkWindow) => Promise<T>): Promise<T> => {
  jobs++;
  const mine = last.then(async () => {
    if (isClosed) throw new Error(CLOSED);
    try {
      const win = await kept.get();
      await listen(win);
      return await job(win);
    } finally {
      if (!isClosed) kept.rest();
    }
  });
  last = mine.catch(() => {}).finally(() => jobs--);
  return mine;
};

/** The program ends: nobody's turn comes any more. */
export const close = () => {
  isClosed = true;
  kept.close();
};

// ---- what the pages are answered ------------------------------------------------------------------------

/** A whole list is large, and is read only after it has come. */
const BUFFERS = { maxResourceBufferSize: 20_000_000, maxTotalBufferSize: 60_000_000 };
const ENABLE_MS = 3000;
const YEAR_MS = 300 * 86_400_000;
const UNAUTHORISED = 401;

interface Awaited {
  call: Call;
  answer?: Answer;
  /** The page's login was too old: the page renews it by itself, and asks again. */
  refused?: Answer;
}
const awaited = new Set<Awaited>();
const listening = new WeakSet<WorkWindow>();

const fits = (address: string, { path, values = [], isWhole }: Call) => {
  const { protocol, host, pathname = '', searchParams = [] } = URL.parse(address) ?? {};
  if (protocol !== 'https:' || host !== PARTNER_API || !pathname.startsWith('/api/')) return false;
  const given = [...searchParams.values()];
  const days = given.map(value => (/^\d{4}-\d\d-\d\d/.test(value) ? Date.parse(value) : Number.NaN));
  const first = Math.min(...days.filter(Number.isFinite));
  return (
    path.test(pathname) &&
    values.every(value => given.includes(value)) &&
    (!isWhole || first === Number.POSITIVE_INFINITY || ago(first) > YEAR_MS)
  );
};

const bodyOf = async ({ protocol }: WorkWindow, requestId: string): Promise<Json> => {
  const { body, base64Encoded } = await protocol.send<{ body: string; base64Encoded: boolean }>(
    'Network.getResponseBody',
    { requestId },
  );
  return JSON.parse(base64Encoded ? Buffer.from(body, 'base64').toString() : body);
};

interface Received {
  requestId: string;
  /** Before some requests the browser asks whether it may send them. */
  type: string;
  response: { url: string; status: number };
}

const listen = async (win: WorkWindow) => {
  if (listening.has(win)) return;
  listening.add(win);
  const open = new Map<string, Received['response']>();
  win.protocol.on<Received>('Network.responseReceived', ({ requestId, type, response }) => {
    if (type === 'Preflight') return;
    if ([...awaited].some(({ call }) => fits(response.url, call))) open.set(requestId, response);
  });
  win.protocol.on<{ requestId: string }>('Network.loadingFinished', async ({ requestId }) => {
    const response = open.get(requestId);
    if (!response) return;
    open.delete(requestId);
    const { url, status } = response;
    const body = await bodyOf(win, requestId).catch(error => {
      console.log('[kpartner]', url.slice(0, 90), String(error).slice(0, 80));
      return null;
    });
    // The page may ask once more for what nobody could read.
    if (body === null && status < 300) return;
    for (const one of awaited) {
      if (fits(url, one.call)) one[status === UNAUTHORISED ? 'refused' : 'answer'] ??= { status, body };
    }
  });
  await within(ENABLE_MS, win.protocol.send('Network.enable', BUFFERS), 'Network.enable').catch(() => {});
  await load(win, START);
};

// ---- pages ----------------------------------------------------------------------------------------------

const ANSWER_MS = 12_000;
const LOOK_MS = 40;
const AGAIN_MS = 600;
const TRIES = 2;

export const isSignedOut = ({ page }: WorkWindow) =>
  URL.parse(page.url)?.pathname.startsWith(PARTNER_LOGIN) === true;

/** Does what makes the page ask, and gives the answer; nothing when none comes in time or nothing could be done. */
export const answerTo = async (
  win: WorkWindow,
  call: Call,
  act: () => Promise<unknown>,
  ms = ANSWER_MS,
): Promise<Answer | undefined> => {
  const one: Awaited = { call };
  awaited.add(one);
  try {
    if ((await act()) === false) return;
    for (const end = uptime() + ms; !one.answer && uptime() < end && win.page.alive && !isSignedOut(win); ) {
      await sleep(LOOK_MS);
    }
    return one.answer ?? one.refused;
  } finally {
    awaited.delete(one);
  }
};

/**
 * `halt`: why nothing came, in words for the user; empty when nobody knows. `path`: of the page that was there in the
 * end.
 */
export type Visit = (Answer | { halt: string }) & { path?: string };

/** Opens a page for the answer that it asks for. An error that says something is an answer too. */
export const visit = async (win: WorkWindow, address: string, call: Call): Promise<Visit> => {
  for (let attempt = 1; ; attempt++) {
    const answer = await answerTo(win, call, () => load(win, address));
    const path = URL.parse(win.page.url)?.pathname;
    if (isSignedOut(win)) return { halt: PARTNER_LOGIN_GONE };
    const isRefused = answer?.status === UNAUTHORISED;
    if (answer && answer.body !== null && !isRefused) return { ...answer, path };
    const halt = await guard(win);
    if (halt) return { halt };
    if (attempt === TRIES) return { halt: isRefused ? PARTNER_LOGIN_GONE : '', path };
    await sleep(AGAIN_MS);
  }
};
