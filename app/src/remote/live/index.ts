/**
 * A mall on the user's phone: the page is open here, in his own name; the phone gets pictures of it and says what he
 * does there. All of it goes by the maker's server.
 */

import { isRecord } from '../../../contract/page/convert.ts';
import type { Loose } from '../../../contract/page.ts';
import { type FramesAnswer, PATHS } from '../../../contract/server.ts';
import { currentAsker } from '../../core/asker.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { authedOnce } from '../../core/server-client.ts';
import { features } from '../../features.ts';
import { type DetailPage, detailPage, type RecipePage } from '../../mall/index.ts';
import { srcKeyOf } from '../../sourcing/index.ts';
import { phoneBrowses, phoneUse } from '../phone-use.ts';
import { COMMANDS } from './commands.ts';
import { type Picture, Screen } from './screen.ts';
import { type Browser, LiveWindow, secureAddress } from './window.ts';

/** Between two looks at the server, and while pictures wait. */
const LOOK_MS = 200;
const HURRY_MS = 30;
const AT_ONCE = 2;
/** After a look that failed; so often the same pictures are tried again, and so often it is tried at all. */
const RETRY_MS = 1200;
const RESENDS = 3;
const MOST_FAILURES = 50;
const IDLE_MS = 15_000;
/** Between two words of the server that the phone looks here. */
const WANTED_MS = 60_000;
/** Between two looks at what may change late. */
const LATE_LOOK_MS = 500;
const READ_MS = 3000;

let browser: Browser;
const screen = new Screen();
let window: LiveWindow | null = null;
/** Where the user was when the window was put away: his phone may still show that page. */
let left = { url: '', isTheirs: () => false };
/** What he wants, each with the picture on which he has touched the page. */
let queue: { command: Loose; picture?: Picture | undefined }[] = [];
screen.tapped = () => queue.map(({ picture }) => picture);
/** What he did last, without what he typed. */
let done: { t: unknown; page: unknown; at: number }[] = [];
const KEPT = 8;
let isWorking = false;
/** The look at what has changed by itself that is under way, and when the last one ended. */
let looking: Promise<void> | null = null;
let lookedAt = 0;
let isRunning = false;
let wantedAt = 0;

const closeWindow = () => {
  queue = [];
  if (window) left.url = secureAddress(window.page.url);
  window?.close();
  window = null;
  screen.awaited = null;
};

// ---- what the phone wants -------------------------------------------------------------------------------

const take = (commands: unknown) => {
  for (const command of Array.isArray(commands) ? commands : []) {
    if (!isRecord(command) || typeof command.t !== 'string') continue;
    const { t, page, seg } = command;
    if (t === 'close') closeWindow();
    else if (!Object.hasOwn(COMMANDS, t)) continue;
    else if (!window?.page.alive) begin(command);
    else if (
      t !== 'seg' ||
      !queue.some(({ command: one }) => one.t === t && one.page === page && one.seg === seg)
    )
      queue.push({ command: { page: screen.seenPage, ...command }, picture: screen.pictureAt(command.y) });
  }
};

/** What he touches on a page that is no longer open brings that page back. */
const begin = (command: Loose) => {
  closeWindow();
  const again = left.isTheirs() && left.url;
  if (command.t !== 'open' && !again) return;
  left = { url: '', isTheirs: currentAsker() };
  window = openWindow();
  queue.push({ command: command.t === 'open' ? command : { t: 'open', url: again } });
};

/** Some malls show their next page long after the tap, or without loading it. */
const openWindow = () => {
  const opened = new LiveWindow(browser);
  const follow = ({ url }: { url: string }) => {
    if (opened !== window) return;
    screen.follow(url, opened.isTouched);
    void work();
  };
  opened.page.on('navigated', follow);
  opened.page.on('navigated-within', follow);
  return opened;
};

const work = async () => {
  if (isWorking || !(queue.length || screen.awaited !== null)) return;
  isWorking = true;
  await looking;
  while (window) {
    const wish = queue.shift();
    if (!wish && screen.awaited === null) break;
    if (wish) await obey(window, wish);
    if (window && screen.awaited !== null) await screen.open(window).catch(() => {});
  }
  isWorking = false;
};

/** Whatever he wants goes first. */
const lookAgain = () => {
  const isDue = screen.mayChange && uptime() >= lookedAt + LATE_LOOK_MS;
  if (!window || isWorking || looking || !isDue) return;
  looking = screen
    .lookAgain(window, () => isWorking)
    .catch(() => {})
    .finally(() => {
      looking = null;
      lookedAt = uptime();
    });
};

const obey = async (window: LiveWindow, { command, picture }: (typeof queue)[0]) => {
  done = [...done, { t: command.t, page: command.page, at: now() }].slice(-KEPT);
  if (command.t !== 'seg') screen.ownMoves = 0;
  await COMMANDS[String(command.t)]!(window, screen, command, picture).catch(() => {});
};

// ---- the exchange with the phone ------------------------------------------------------------------------

const exchange = async () => {
  const isAsker = currentAsker();
  let failures = 0;
  let idleSince: number | null = null;
  while (isAsker() && (idleSince === null || uptime() - idleSince <= IDLE_MS)) {
    const parcels = screen.outbox.splice(0, AT_ONCE);
    const frames = parcels.map(({ frame }) => frame);
    const answer = await authedOnce<FramesAnswer>('POST', PATHS.phoneFrames, { frames }).catch(() => null);
    if (!answer) {
      if (++failures <= RESENDS) screen.outbox.unshift(...parcels);
      if (failures === MOST_FAILURES) return;
      await sleep(RETRY_MS);
      continue;
    }
    failures = 0;
    // What comes with this answer was done before these pictures could be seen.
    if (isAsker()) take(answer.cmds);
    screen.hasLeft(parcels);
    void work();
    const isWatched = answer.watching ?? uptime() - wantedAt < WANTED_MS;
    if (isWatched) lookAgain();
    const isIdle = !isWatched && !isWorking && !queue.length && !screen.outbox.length;
    idleSince = isIdle ? (idleSince ?? uptime()) : null;
    await sleep(screen.outbox.length ? HURRY_MS : LOOK_MS);
  }
};

/** The phone shows a mall, or is about to. */
export const ensure = async (given: Browser) => {
  void phoneUse();
  wantedAt = uptime();
  if (isRunning) return;
  isRunning = true;
  browser = given;
  features.isOnPhone = page => page === window?.page;
  phoneBrowses(true);
  await exchange().catch(error => console.error('live page:', error));
  screen.outbox = [];
  closeWindow();
  phoneBrowses(false);
  isRunning = false;
};

/** For whoever looks into it. */
export const liveNow = () => ({ isRunning, isWorking, queue, done, screen, window });

// ---- for a look-up of what is shown ---------------------------------------------------------------------

const plain = (url: string) => {
  const { hostname = '', pathname = '', search = '' } = URL.parse(url) ?? {};
  return hostname.replace(/^(www|m)\./, '') + pathname.replace(/\/$/, '') + search;
};

const isSame = (one: string, other: string) => {
  const [a, b] = [srcKeyOf(one), srcKeyOf(other)];
  return a && b ? String(a) === String(b) : plain(one) === plain(other);
};

/** Title and price of the product, if it is the one that stands open. */
export const readDpage = async (url: string, spec: RecipePage): Promise<DetailPage | null> =>
  window && isSame(url, window.page.url) ? window.look(detailPage(spec), READ_MS) : null;
