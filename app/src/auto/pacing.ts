/**
 * Reads malls and markets as a patient person would: the maker's server permits each step and says how far apart they
 * are, a rest follows hours of work, and who shows that he has had enough is left alone.
 */

import { freemem, totalmem } from 'node:os';
import { change } from '../../contract/change.ts';
import {
  type HardSignal,
  PATHS,
  type PermitAnswer,
  type SignalAnswer,
  type SignalBody,
  type SignalKind,
} from '../../contract/server.ts';
import { ago, left, now, uptime } from '../core/clock.ts';
import { VERSION } from '../core/health.ts';
import { isMarket, labelOf, loginSiteOf } from './malls.ts';
import { type Engine, MARKETS, type Pacing, type StepResult } from './parts.ts';
import { HARD_TEXT, Halt, NO_MARKET, SiteOff, unlessHalted } from './stops.ts';

const MINUTE = 60_000;
const LEAST_GAP_MS = 1000;
/** No rest lasts longer: what says so comes from a wrong clock. */
const LONGEST_REST = 24 * 60 * MINUTE;

const WAIT_S = { usual: 600, least: 60, most: 6 * 60 * 60 };
/** Who has too much to do for longer wants to be left alone. */
const MOST_RESTS = 2;
const WORK_MINUTES = 60;
const BREAK_MINUTES = 30;

const LOW_MEMORY = 0.15;
const LONGEST_STEP = 600_000;

const PHRASES: Partial<Record<SignalKind, string>> = {
  slow: '응답이 느려',
  login_required: '로그인이 필요해',
  captcha: '보안 확인이 나와',
};

const minutesOf = (seconds: number) => Math.max(1, Math.ceil(seconds / 60));
const clockTime = (at: number) =>
  new Date(at).toLocaleTimeString('ko-KR', { hour: '2-digit', minute: '2-digit' });

/** What the user is told of a mall or market that may not be read for a while. */
export const pausedText = ({ retry_after_s = 60 }: PermitAnswer) =>
  `잠시 멈춤 중이에요(약 ${minutesOf(retry_after_s)}분 뒤 다시 시작할 수 있어요).`;

const isHardSignal = (kind: SignalKind): kind is HardSignal => kind in HARD_TEXT;

export const makePacing = (engine: Engine): Pacing => {
  const { services, settings } = engine;
  /** When the last step at each ended. */
  const ended = new Map<string, number>();
  /** The last step that waits for its turn at each mall. */
  const queued = new Map<string, Promise<unknown>>();

  const log = (platform: string, text: string) => engine.records.log(`${labelOf(platform)}: ${text}`);

  // ---- who is left alone --------------------------------------------------------------------------------

  /** Afterwards the job still shows who was left alone, but that binds nobody who reads a single thing. */
  const isAtWork = () => engine.running || engine.checking;

  const marketOff = (market: string, text: string) => {
    const { job, records, pipeline } = engine;
    job.off[market] = text;
    log(market, text);
    records.save();
    pipeline.wake();
    if (MARKETS.every(one => job.off[one])) throw new Halt(NO_MARKET);
  };

  const platformOff: Pacing['platformOff'] = (platform, text, hard = false) => {
    if (!isAtWork()) throw new SiteOff(platform, text);
    if (isMarket(platform)) return marketOff(platform, text);
    const { job, records, pipeline } = engine;
    if (hard) job.hard[platform] = true;
    if (!job.off[platform]) {
      job.off[platform] = text;
      log(platform, `${text} 이번 바퀴에서는 건너뛰어요.`);
      records.save();
      pipeline.wake();
    }
    throw new SiteOff(platform, text);
  };

  // ---- telling the server -------------------------------------------------------------------------------

  const signal = async (platform: string, kind: SignalKind, ms?: number): Promise<SignalAnswer> => {
    const body: SignalBody = {
      platform,
      kind,
      job_id: engine.job.id,
      ...(kind === 'slow' && freemem() / totalmem() < LOW_MEMORY && { pc_busy: true }),
      ...(ms !== undefined && { ms: Math.min(LONGEST_STEP, Math.max(0, Math.round(ms))) }),
      ...(VERSION.test(services.version) && { ver: services.version }),
    };
    const answer = await engine.server.ask<SignalAnswer>('POST', PATHS.autoSignal, body).catch(unlessHalted);
    // Where the server is away, too, it's the connection that is slow.
    if (!answer) return { action: kind === 'slow' ? 'go_on' : 'stop' };
    const verdict = answer.action === 'stop' ? '중지' : '계속';
    log(platform, `${PHRASES[kind] ?? '접근이 막혀'} 서버에 알렸어요(${verdict}).`);
    return answer;
  };

  const report: Pacing['report'] = async (platform, kind, ms) => {
    const answer = await signal(platform, kind, ms);
    if (answer.action !== 'stop') return answer;
    const minutes = minutesOf(answer.cooldown_s ?? WAIT_S.usual);
    if (kind === 'slow' && !isMarket(platform)) {
      log(platform, `응답이 느려 앞으로 약 ${minutes}분은 천천히 읽어요.`);
    } else if (isHardSignal(kind)) platformOff(platform, HARD_TEXT[kind], true);
    else {
      platformOff(platform, `차단 신호가 반복돼 멈췄어요(약 ${minutes}분 뒤 다시 시작할 수 있어요).`);
    }
    return answer;
  };

  // ---- permits ------------------------------------------------------------------------------------------

  const permit: Pacing['permit'] = (platform, kind, model) =>
    engine.server.ask<PermitAnswer>('POST', PATHS.autoPermit, {
      platform,
      kind,
      ...(model && { model_no: model }),
    });

  const isPause = ({ allowed, reason }: PermitAnswer) => !allowed && reason === 'cooldown';

  const goOn = (platform: string) => {
    const { job, records } = engine;
    if (!job.wait[platform]) return;
    delete job.wait[platform];
    log(platform, '다시 이어서 해요.');
    records.save();
  };

  const waitOut = async (platform: string, { retry_after_s }: PermitAnswer) => {
    const { job, records, pipeline } = engine;
    const seconds = Math.min(WAIT_S.most, Math.max(WAIT_S.least, retry_after_s || WAIT_S.usual));
    const until = now() + seconds * 1000;
    const text = `잠시 쉬고 ${clockTime(until)}에 이어서 해요.`;
    if (job.wait[platform]?.text !== text) {
      job.wait[platform] = { until, text };
      log(platform, text);
      records.save();
    }
    await pipeline.pause(seconds * 1000);
    if (!engine.running) throw new Halt({ code: 'not_running', text: '' });
  };

  const waitPermit: Pacing['waitPermit'] = async (platform, kind, model) => {
    for (;;) {
      const answer = await permit(platform, kind, model);
      if (!isPause(answer)) {
        goOn(platform);
        return answer;
      }
      await waitOut(platform, answer);
    }
  };

  const untilFree: Pacing['untilFree'] = async (market, read) => {
    for (let rests = 0; ; rests++) {
      const found = await read();
      const isBlocked = 'error' in found && found.error === 'blocked';
      const ms = isBlocked ? services.market.overloadedFor(market) : 0;
      if (!ms || rests === MOST_RESTS) return found;
      const rest = { allowed: false, retry_after_s: Math.ceil(ms / 1000) };
      // Whoever checks single products waits for no permit either.
      if (!engine.running) {
        platformOff(market, pausedText(rest));
        throw new SiteOff(market, pausedText(rest));
      }
      await waitOut(market, rest);
      goOn(market);
      await breakGate();
    }
  };

  // ---- distances and rests ------------------------------------------------------------------------------

  const minutes = () => {
    const { work_minutes = WORK_MINUTES, break_minutes = BREAK_MINUTES } = engine.policy?.limits ?? {};
    return {
      work: settings.workMs ?? work_minutes * MINUTE,
      rest: settings.breakMs ?? break_minutes * MINUTE,
    };
  };

  const breakGate = async () => {
    const { job, records } = engine;
    if (!engine.running) return;
    job.work_from ??= now();
    const { work, rest } = minutes();
    const isResting = () => left(job.rest_until ?? 0, LONGEST_REST) > 0;
    if (!isResting() && work > 0 && ago(job.work_from) >= work) {
      job.rest_until = now() + rest;
      job.rest_kind = 'break';
      records.log(
        `${Math.round(work / MINUTE)}분 일하고 ${Math.round(rest / MINUTE)}분 쉬어요. ${clockTime(job.rest_until)}에 이어서 해요.`,
      );
      records.save(true);
    }
    if (!isResting()) return;
    await engine.run.restWait();
    change(job, { work_from: now(), rest_kind: null });
    records.save();
  };

  const markTurn = (platform: string) => void ended.set(platform, uptime());

  const waitTurn: Pacing['waitTurn'] = async (platform, intervalMs = 0) => {
    await breakGate();
    const gap = Math.max(intervalMs, LEAST_GAP_MS);
    await engine.pipeline.pause((ended.get(platform) ?? Number.NEGATIVE_INFINITY) + gap - uptime());
  };

  // ---- one step at a mall -------------------------------------------------------------------------------

  const check = (mall: string) => {
    if (engine.stopAsked) throw new Halt(engine.stopAsked);
    const why = isAtWork() && engine.job.off[mall];
    if (why) throw new SiteOff(mall, why);
  };

  const lookAt = async (mall: string, result: StepResult | null | undefined, took: number) => {
    if (result?.error === 'blocked') {
      await report(mall, result.status === 429 ? 'rate_limit' : 'blocked');
      return;
    }
    const { limits, slow_ms = {} } = engine.policy ?? {};
    const ms = [result?.slowMs, result?.ms].find(Number.isFinite) ?? took;
    if (ms > (slow_ms[mall] ?? limits?.slow_ms ?? Infinity)) await report(mall, 'slow', ms);
  };

  const stepOnce = async <T extends StepResult | null | undefined>(mall: string, step: () => Promise<T>) => {
    check(mall);
    const answer = await (engine.running ? waitPermit : permit)(mall, 'source');
    if (!answer.allowed) platformOff(mall, `${pausedText(answer)} 우회하지 않아요.`);
    await waitTurn(mall, answer.interval_ms);
    // The wait may have been a long one.
    check(mall);
    const started = uptime();
    const result = await step().finally(() => markTurn(mall));
    await lookAt(mall, result, uptime() - started);
    return result;
  };

  const srcStep: Pacing['srcStep'] = (mall, step) => {
    const turn = (queued.get(mall) ?? Promise.resolve()).then(() => stepOnce(mall, step));
    queued.set(
      mall,
      turn.catch(() => {}),
    );
    return turn;
  };

  // ---- a login that has lapsed --------------------------------------------------------------------------

  const relogin: Pacing['relogin'] = async platform => {
    const site = loginSiteOf(platform);
    if (!services.links.mayLogIn(site)) return false;
    // The server counts that question, so it is asked only once. This one waits for a server that is away.
    await permit(platform, 'source').catch(unlessHalted);
    const { allowed } = await engine.run.event(platform, 'relogin');
    // Whoever has stopped the run meanwhile says nothing of the login.
    engine.pipeline.check();
    if (!allowed) return false;
    log(platform, '로그인이 풀려 다시 로그인해요.');
    const isIn = await services.links.logIn(site).catch(() => false);
    void engine.run.event(platform, isIn ? 'relogin_ok' : 'relogin_fail');
    return isIn;
  };

  return {
    srcStep,
    permit,
    waitPermit,
    untilFree,
    waitTurn,
    markTurn,
    breakGate,
    report,
    platformOff,
    relogin,
  };
};
