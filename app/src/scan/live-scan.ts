/**
 * Looks for products that pay on the malls' sale lists, round after round, while the user needs neither malls nor
 * markets for himself. One step a minute decides what to do; whatever happens in between calls for the next one.
 */
import { change } from '../../contract/change.ts';
import type { LiveScanState } from '../../contract/page.ts';
import type { ScanListsAnswer } from '../../contract/server.ts';
import { type Engine, setUrls } from '../auto/index.ts';
import { holdAwake } from '../core/awake.ts';
import { after, every, now, sleep, uptime } from '../core/clock.ts';
import { getPrefs, setPrefs } from '../core/store.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const FIRST_MS = 20 * SECOND;
const SOON_MS = SECOND;
const CHECK_MS = MINUTE;
const RETRY_MS = 10 * MINUTE;
/** A round that finds and judges nothing for so long hangs. */
const STALL_MS = 25 * MINUTE;
const AFTER_STALL_MS = 5 * MINUTE;
/** A step that takes longer is given up, and a timer that is so late is lost. */
const LONGEST_STEP = 10 * MINUTE;
const LATE_MS = 3 * MINUTE;
const WATCH_MS = 2 * MINUTE;
const INTERVAL = { usual: 120, least: 30 };
/** A round ends with the product in hand, but nobody waits longer for that. */
const YIELD_MS = 10 * SECOND;
const LOOK_MS = 100;
const LINES = { count: 4, length: 120 };

const NOTES = {
  busy: '자동 소싱이나 휴대폰을 쓰는 동안은 쉬어요.',
  stalled: '진행이 없어 이번 탐지를 멈췄어요. 곧 다시 해요.',
  offline: '탐지할 목록을 받지 못했어요. 조금 뒤 다시 해요.',
  noMall: '쇼핑몰에 로그인해 두면 세일·신상품을 찾아 드려요.',
  refused: '탐지를 시작하지 못했어요. 조금 뒤 다시 해요.',
  failed: '잠시 문제가 생겨 조금 뒤 다시 해요.',
  unopened: '쇼핑몰 목록을 열지 못했어요. 다음에 다시 해요.',
};

/** What it tells of its rounds. */
const FRESH: Pick<LiveScanState, 'phase' | 'note' | 'round' | 'urls' | 'started_at' | 'ended_at'> = {
  phase: 'off',
  note: '',
  round: null,
  urls: 0,
  started_at: null,
  ended_at: null,
};

export interface Given {
  engine: Engine;
  isLoggedIn: () => boolean;
  /** Where the user is logged in: ids of malls, joined with commas. */
  malls: () => string;
  /** The list pages for a round at these malls. */
  askLists: (malls: string) => Promise<ScanListsAnswer>;
  /** The user works with malls and markets himself. */
  userBusy: () => boolean;
  /** No round needs its pages for a while. */
  restPages: () => void;
  onState: (state: LiveScanState) => void;
}

/** From the start of a round to that of the next. */
const intervalOf = ({ interval_minutes }: ScanListsAnswer) =>
  Math.max(INTERVAL.least, Number(interval_minutes) || INTERVAL.usual) * MINUTE;

export const makeLiveScan = (given: Given) => {
  const { engine, isLoggedIn, userBusy } = given;
  const { run, records } = engine;
  const isBusy = () => engine.running || engine.checking;
  const about = { ...FRESH };
  const say = (phase: LiveScanState['phase'], note = '') => change(about, { phase, note });
  const time = (at = now()) => new Date(at).toISOString();

  /** Not while the last account's round is on its way out. */
  const isOn = () => getPrefs().liveScan && isLoggedIn() && records.publicState() !== null;

  // ---- when the next round may begin --------------------------------------------------------------------

  /** `until` is for the user; the scan itself goes by `end`. */
  let pause = { until: 0, end: 0, ms: 0 };
  const restFor = (ms: number) => {
    pause = { until: now() + ms, end: uptime() + ms, ms };
  };
  const rests = () => Math.max(0, pause.end - uptime());

  // ---- what others see ----------------------------------------------------------------------------------

  const publicState = (): LiveScanState => {
    const { liveScan, liveScanChosen, liveScanMine } = getPrefs();
    const { counts, log = [] } = records.publicState() ?? {};
    return {
      on: liveScan,
      chosen: liveScanChosen,
      mine: liveScanMine,
      ...about,
      next_at: rests() ? time(pause.until) : null,
      found: counts?.found ?? 0,
      checked: counts?.checked ?? 0,
      pass1: counts?.stage1_pass ?? 0,
      pass: counts?.stage2_pass ?? 0,
      lines: log.slice(-LINES.count).map(({ text }) => text.slice(0, LINES.length)),
    };
  };

  let told = '';
  /** Most changes of the job change nothing here. */
  const tell = () => {
    const state = publicState();
    const text = JSON.stringify(state);
    if (text === told) return;
    told = text;
    given.onState(state);
  };

  // ---- a round ------------------------------------------------------------------------------------------

  let progress = { count: -1, at: 0 };

  /** A break, or a wait that the server has asked for: nothing can move on. */
  const mustWait = () => {
    const { rest_until, wait } = engine.job;
    return [rest_until, ...Object.values(wait).map(({ until }) => until)].some(until => (until ?? 0) > now());
  };

  const watchRound = () => {
    const { checked = 0, found = 0 } = engine.job.counts;
    const count = checked + found;
    if (count !== progress.count || mustWait()) progress = { count, at: uptime() };
    if (uptime() - progress.at <= STALL_MS) {
      say('run');
      return;
    }
    run.stop();
    endRound(NOTES.stalled);
    restFor(AFTER_STALL_MS);
  };

  /** The server had no list for these malls. */
  let nothingAt: string | null = null;

  const endRound = (note = '') => {
    progress = { count: -1, at: 0 };
    say('rest', note);
    about.ended_at = time();
  };

  const isUnopened = () => {
    const { urls } = engine.job;
    return urls.length > 0 && urls.every(({ status }) => status === 'error');
  };

  /** While the server is asked the user may have switched it off, or begun something himself. */
  const beginRound = async (isStill: () => boolean): Promise<void> => {
    const malls = given.malls();
    nothingAt = null;
    const answer = await given.askLists(malls).catch(() => null);
    if (!isStill()) return;
    if (!answer) {
      say('idle', NOTES.offline);
      restFor(RETRY_MS);
      patience = RETRY_MS;
      return;
    }
    const urls = answer.lists.map(({ url }) => url).filter(url => typeof url === 'string');
    if (!urls.length) {
      say('idle', NOTES.noMall);
      nothingAt = malls;
      restFor(intervalOf(answer));
      return;
    }
    restFor(RETRY_MS);
    if (!setUrls(engine, urls).ok) return;
    const started = await run.start(false);
    if (!started.ok) {
      say('idle', started.message || NOTES.refused);
      return;
    }
    if (!isStill()) {
      run.stop();
      return;
    }
    say('run');
    restFor(intervalOf(answer));
    const started_at = time(pause.until - pause.ms);
    change(about, { round: answer.round ?? null, urls: urls.length, started_at });
  };

  // ---- steps --------------------------------------------------------------------------------------------

  const decide = async (isStill: () => boolean): Promise<void> => {
    if (!isOn()) {
      say('off');
      restFor(0);
      if (!isBusy()) given.restPages();
      return;
    }
    if (isBusy()) {
      watchRound();
      return;
    }
    // The user has logged in somewhere since.
    if (nothingAt !== null && nothingAt !== given.malls()) restFor(0);
    if (about.phase === 'run') endRound(isUnopened() ? NOTES.unopened : '');
    // Who is told of a find in these seconds has it looked at once more, where its mall is open still.
    else if (userBusy() || rests()) given.restPages();
    if (userBusy()) say('wait', NOTES.busy);
    // Why there is nothing new stays in sight until the next round.
    else if (rests()) say('rest', about.phase === 'wait' ? '' : about.note);
    else await beginRound(() => isStill() && isOn() && !userBusy());
  };

  /** The next step comes so late at most. */
  let patience = CHECK_MS;
  let step: { since: number } | null = null;
  let next = { at: 0, stop: () => {} };

  const later = (ms: number) => {
    next.stop();
    next = { at: uptime() + ms, stop: after(ms, takeStep, { idle: true }) };
  };

  const takeStep = async () => {
    const own = { since: uptime() };
    const isStill = () => step === own;
    step = own;
    syncAwake();
    patience = CHECK_MS;
    await decide(isStill).catch(error => {
      console.error('live scan:', error);
      if (!isStill()) return;
      say('idle', NOTES.failed);
      restFor(RETRY_MS);
    });
    if (!isStill()) return;
    step = null;
    tell();
    later(Math.min(patience, rests() || patience));
  };

  /** Something has changed: what a step has begun counts no more. */
  const again = (ms = SOON_MS) => {
    step = null;
    later(ms);
  };

  let release: (() => void) | null = null;
  const syncAwake = () => {
    if (isOn()) release ??= holdAwake();
    else {
      release?.();
      release = null;
    }
  };

  const watch = () => {
    syncAwake();
    const isStuck = uptime() - (step?.since ?? next.at) > (step ? LONGEST_STEP : LATE_MS);
    if (isStuck) again();
  };

  // ---- what others ask for ------------------------------------------------------------------------------

  return {
    publicState,
    /** The engine's job has changed, or its run has ended. */
    onJob: () => {
      tell();
      if (about.phase === 'run' && !isBusy() && !step) later(SOON_MS);
    },
    start: () => {
      later(FIRST_MS);
      every(WATCH_MS, watch, { idle: true });
    },
    setEnabled: (on: boolean) => {
      setPrefs({ liveScan: on, liveScanChosen: true });
      if (on) restFor(0);
      else run.stop();
      again();
      return publicState();
    },
    setMine: (on: boolean) => {
      setPrefs({ liveScanMine: on });
      records.memoClear();
      run.stop();
      restFor(0);
      again();
      return publicState();
    },
    /** Ends when malls and markets are free, or soon will be. */
    yieldToUser: async () => {
      if (!isBusy()) return;
      run.stop();
      again();
      const end = uptime() + YIELD_MS;
      while (isBusy() && uptime() < end) await sleep(LOOK_MS);
    },
    /** Another account: nothing of the last one's counts any more. */
    handOver: async () => {
      change(about, FRESH);
      restFor(0);
      again(FIRST_MS);
      await run.handOver();
    },
  };
};
