/** Judges the models of a price list: both markets are read side by side, the server reckons what they leave. */
import { change } from '../../contract/change.ts';
import { type Result, refuse } from '../../contract/page.ts';
import {
  type KnownModelAnswer,
  type KreamReading,
  PATHS,
  type PriceListAnswer,
  type WholesaleVerdict,
} from '../../contract/server.ts';
import { keepAwake } from '../core/awake.ts';
import { sleep, uptime } from '../core/clock.ts';
import { authed, authedSoon } from '../core/server-client.ts';
import { ALL_HIDDEN } from '../core/sheet/failure.ts';
import type { Sheet } from '../core/sheet-read.ts';
import { marketUse } from '../core/store.ts';
import {
  failed,
  type KreamSide,
  type PoizonSide,
  type Reading,
  readHistory,
  readKream,
  readPoizon,
  switchedOff,
} from './readers.ts';
import { linesOf } from './sheet.ts';
import { hasResults, newModel, profitable, setList, state, tell, tellNow, view } from './state.ts';

const ALREADY = '이미 조회 중이에요.';
export const BUSY = '조회 중에는 파일을 바꿀 수 없어요.';
const NO_LINES = '파일에서 읽을 줄을 찾지 못했어요. 품번과 도매가를 한 줄에 하나씩 적어 주세요.';
const NO_COLUMNS =
  '파일에서 품번이나 도매가(원) 열을 찾지 못했어요. [양식 내려받기]의 제목을 그대로 써 주세요.';
const ALL_DONE = '모든 품번을 조회했어요.';
const NO_FILE = '먼저 파일을 올려 주세요.';
const NO_PROFIT = '순수익이 난 품번이 아직 없어요.';
const STOPPED = '멈췄어요. [이어서 조회]를 누르면 남은 품번부터 이어서 읽어요.';
const LOGGED_OUT =
  'KREAM·POIZON 로그인이 풀렸어요. 판매처 연동에서 다시 로그인한 뒤 [이어서 조회]를 눌러 주세요.';
const NO_FEES = '아직 수수료를 저장하지 않아 기본 수수료로 계산했어요. [설정]에서 내 수수료를 저장해 주세요.';
const NOT_JUDGED = '계산하지 못했어요.';

// ---- the list -------------------------------------------------------------------------------------------

const LEAST_GAP_MS = 500;
const USUAL_GAP_MS = 1500;

export const load = async ({ name: file, rows: found, numbers, hidden }: Sheet) => {
  if (state.running) return refuse(BUSY);
  const read = linesOf(found, numbers);
  if ('missing' in read) return refuse(NO_COLUMNS);
  const { lines, ...known } = read;
  if (!lines.length) return refuse(hidden ? ALL_HIDDEN : NO_LINES);
  const { rows, models, gap } = await authedSoon<PriceListAnswer>('POST', PATHS.priceList, { rows: lines });
  // The last list may have been started meanwhile.
  if (state.running) return refuse(BUSY);
  if (!models.length && hasResults()) return refuse(rows[0]?.error || NO_LINES);
  setList({
    file: file.slice(0, 120),
    rows,
    models: new Map(models.map(name => [name, newModel()])),
    gap: Math.max(LEAST_GAP_MS, gap || USUAL_GAP_MS),
  });
  return { ok: true as const, ...view(), ...known, hidden };
};

export const clear = () => {
  if (state.running) return { ok: false as const };
  setList();
  return { ok: true as const };
};

// ---- a run ----------------------------------------------------------------------------------------------

const LANES = { KREAM: readKream, POIZON: readPoizon };
type Lane = keyof typeof LANES;

interface Run {
  names: string[];
  reading: Reading;
  /** What one market has told while the other is still being read. */
  sides: Map<string, { KREAM?: KreamSide; POIZON?: PoizonSide }>;
  verdicts: Promise<void>[];
  halt: (note: string) => void;
}

const timed = async <T>(name: string, what: Lane | 'history', task: Promise<T>): Promise<[T, number]> => {
  const started = uptime();
  const answer = await task;
  const ms = uptime() - started;
  state.ms[name] = { ...state.ms[name], [what]: ms };
  return [answer, ms];
};

const newRun = (names: string[], isFresh: (name: string) => boolean): Run => {
  let isHalted = false;
  const asked = new Map<string, Promise<KnownModelAnswer | null>>();
  const ask = (name: string) =>
    authed<KnownModelAnswer>('GET', PATHS.knownModel + encodeURIComponent(name)).catch(() => null);
  return {
    names,
    reading: {
      isOver: () => isHalted || state.stopping,
      isFresh,
      known: async name => {
        if (isFresh(name)) return null;
        if (!asked.has(name)) asked.set(name, ask(name));
        return asked.get(name)!;
      },
      hit: () => {
        state.cacheHits += 1;
      },
    },
    sides: new Map(),
    verdicts: [],
    halt: note => {
      isHalted = true;
      state.note = note;
    },
  };
};

/** Answers that others have read come faster, and disturb no market. */
const SLOW_MS = 300;

const readLane = async (run: Run, lane: Lane) => {
  const { reading, sides } = run;
  for (const name of run.names) {
    if (reading.isOver()) return;
    const model = state.models.get(name)!;
    if (model.status === 'wait') {
      model.status = 'run';
      tell();
    }
    const task: Promise<KreamSide | PoizonSide> = LANES[lane](name, reading);
    const read = task.catch((error: Error) => {
      console.error(`${lane} for a price list:`, error);
      return failed;
    });
    const [side, ms] = await timed(name, lane, read);
    if (side.why === 'blocked') {
      return run.halt(
        `${lane} 접속이 잠시 제한됐어요. 우회하지 않고 멈췄어요. 10분쯤 뒤에 [이어서 조회]를 눌러 주세요.`,
      );
    }
    // Broken off: no answer of the market.
    if (reading.isOver()) return;
    const { KREAM, POIZON } = { ...sides.get(name), [lane]: side } as {
      KREAM?: KreamSide;
      POIZON?: PoizonSide;
    };
    if (KREAM && POIZON) {
      sides.delete(name);
      run.verdicts.push(evaluateModel(run, name, KREAM, POIZON));
    } else sides.set(name, { KREAM, POIZON });
    if (ms > SLOW_MS) await sleep(state.gap);
  }
};

// ---- the verdict ----------------------------------------------------------------------------------------

const MOST_LINES = 200;
const NAMELESS = { thumb: '', brand: '', name: '' };

/** Nothing, when the run ended before all was known. */
const verdictOn = async ({ reading }: Run, name: string, kream: KreamSide, poizon: PoizonSide) => {
  const own = state.rows.filter(({ model, error }) => model === name && !error).slice(0, MOST_LINES);
  const lines = own.map(({ line, size, qty, price }) => ({ line, size, qty, price }));
  const ask = async (body: KreamReading | null) => {
    const verdict = await authed<WholesaleVerdict>('POST', PATHS.wholesale, {
      model_no: name,
      lines,
      stage1_only: state.stage1,
      kream: body,
      poizon: poizon.body,
    });
    if (!Array.isArray(verdict?.lines)) throw new Error(NOT_JUDGED);
    return verdict;
  };
  const { body, url, hasVolume } = kream;
  const verdict = await ask(body && hasVolume ? { ...body, use_cached_vol: true } : body);
  if (!verdict.need_history || !body || !url) return verdict;
  if (reading.isOver()) return null;
  state.hist += 1;
  const [history] = await timed(name, 'history', readHistory(url, reading.isOver));
  if (reading.isOver()) return null;
  return history ? ask({ ...body, ...history }) : verdict;
};

const evaluateModel = async (run: Run, name: string, onKream: KreamSide, onPoizon: PoizonSide) => {
  const model = state.models.get(name)!;
  const isOn = marketUse();
  const kream = isOn.kream ? onKream : { ...onKream, ...switchedOff };
  const poizon = isOn.poizon ? onPoizon : switchedOff;
  if ([kream, poizon].every(({ why }) => why === 'login' || why === 'off')) return run.halt(LOGGED_OUT);
  try {
    if (kream.why && poizon.why) {
      const errors = [kream.error && `KREAM ${kream.error}`, poizon.error && `POIZON ${poizon.error}`];
      throw new Error(errors.filter(Boolean).join(' · '));
    }
    const verdict = await verdictOn(run, name, kream, poizon);
    if (!verdict) return;
    const told = { info: kream.info ?? NAMELESS, k_err: kream.error, p_err: poizon.error };
    const again = run.reading.isFresh(name);
    change(model, { status: 'done', error: '', again, result: { ...verdict, ...told } });
    if (!verdict.fees_ready) state.note ||= NO_FEES;
  } catch (error) {
    const message = error instanceof Error ? error.message : '';
    change(model, { status: 'fail', error: (message || NOT_JUDGED).slice(0, 80) });
  }
  tell();
};

// ---- from outside ---------------------------------------------------------------------------------------

const follow = async (run: Run) => {
  try {
    await Promise.all([readLane(run, 'KREAM'), readLane(run, 'POIZON')]);
    await Promise.all(run.verdicts);
  } finally {
    for (const model of state.models.values()) if (model.status === 'run') model.status = 'wait';
    if (state.stopping) state.note ||= STOPPED;
    change(state, { running: false, stopping: false });
    if (state.isLeft) setList();
    else tellNow();
  }
};

const begin = (names: string[], isFresh: (name: string) => boolean) => {
  for (const name of names) change(state.models.get(name)!, { status: 'wait', error: '', again: false });
  change(state, { running: true, stopping: false, note: '', cacheHits: 0, hist: 0, ms: {} });
  tellNow();
  void keepAwake(() => follow(newRun(names, isFresh)));
};

/** All models that have no result yet, and those that failed. */
export const start = (stage1: boolean): Result => {
  if (state.running) return refuse(ALREADY);
  const left = [...state.models].flatMap(([name, { status }]) => (status === 'done' ? [] : name));
  if (!left.length) return refuse(state.models.size ? ALL_DONE : NO_FILE);
  state.stage1 = stage1;
  begin(left, () => false);
  return { ok: true };
};

/** Reads the markets anew for those that leave something, whatever others know of them. */
export const recheck = (): Result<{ n: number }> => {
  if (state.running) return refuse(ALREADY);
  const names = profitable();
  if (!names.length) return refuse(NO_PROFIT);
  const chosen = new Set(names);
  begin(names, name => chosen.has(name));
  return { ok: true, n: names.length };
};

/** Whoever has loaded the list is gone. */
export const leave = () => {
  if (!state.running) return setList();
  state.isLeft = true;
  stop();
};

/** What is being read comes to its end. */
export const stop = () => {
  if (!state.running) return { ok: false };
  state.stopping = true;
  tellNow();
  return { ok: true };
};
