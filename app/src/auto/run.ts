/** A run: round after round through the user's list pages, with rests between them, until he or something else ends it. */
import { change } from '../../contract/change.ts';
import { type AutoItem, type AutoStop, type Result, refuse } from '../../contract/page.ts';
import { type AutoEventAnswer, PATHS } from '../../contract/server.ts';
import { left, now, sleep, today } from '../core/clock.ts';
import { isListOnly, isMarket, labelOf, MUSINSA, platformOf, srcOf } from './malls.ts';
import type { Engine, Run } from './parts.ts';
import { isOpen, isUnfinished } from './progress.ts';
import { Halt } from './stops.ts';
import { freshUrls } from './url-list.ts';

const MOST_LANES = 3;
const MINUTE = 60_000;
/** Whoever waits looks so often whether he still should. */
const SLICE_MS = 2000;
/** No rest lasts longer: what says so comes from a wrong clock. */
const LONGEST_REST = 24 * 60 * MINUTE;
const REASON = 80;
const IDLE_MS = 200;

const WORDS = {
  user: '사용자가 작업을 멈췄어요.',
  closed: '앱이 꺼져서 작업이 멈췄어요.',
  done: '작업을 마쳤어요.',
};

const isSplitOff = ({ model_of, deal_of, sib_of }: AutoItem) => Boolean(model_of || deal_of || sib_of);

const newRunId = () => `j${now().toString(36)}${Math.random().toString(36).slice(2, 6).padEnd(4, '0')}`;

export const makeRun = (engine: Engine): Run => {
  const { services, settings, laneOf } = engine;

  /** The malls to which this round has come; null: it has been everywhere. */
  let reached: Set<string> | null = null;

  /** Never fails: without an answer nothing is allowed. */
  const event: Run['event'] = (platform, kind) => {
    const body = { platform, kind, job_id: engine.job.id };
    return engine.server
      .ask<AutoEventAnswer>('POST', PATHS.autoEvent, body)
      .catch(() => ({ allowed: false }));
  };

  // ---- the way in ---------------------------------------------------------------------------------------

  const whyNot = (resume: boolean) => {
    const { job } = engine;
    if (engine.running) return '이미 작업 중이에요.';
    if (engine.checking) return '고친 모델번호로 다시 확인하는 중이에요. 잠시 뒤 시작해 주세요.';
    if (!job.urls.length) return '먼저 목록 페이지를 추가해 주세요.';
    if (resume && !job.resumable) return '이어서 할 작업이 없어요. 시작을 눌러 주세요.';
    return services.getView(0)?.alive ? null : '화면이 아직 준비되지 않았어요. 잠시 뒤 다시 눌러 주세요.';
  };

  const prepare = (resume: boolean) => {
    const { records } = engine;
    if (!resume) {
      const { urls, round } = engine.job;
      records.begin(freshUrls(urls));
      if (!settings.repeat) engine.job.round = round + 1;
      engine.job.id = newRunId();
      engine.job.started_at = today().toISOString();
      engine.stage1.forget();
    }
    reached = new Set();
    engine.pages.renew();
    engine.lists.forgetBrands();
    const { job } = engine;
    const most = engine.policy!.limits.urls_per_job;
    if (job.urls.length > most) {
      records.log(`링크가 ${job.urls.length}개예요. 앞에서부터 ${most}개까지만 처리해요.`);
    }
    for (const url of job.urls) if (url.status !== 'done') url.status = 'wait';
    change(job, {
      off: engine.rules.leaveOut(),
      hard: {},
      wait: {},
      status: 'running',
      stop: null,
      resumable: false,
    });
    job.work_from = now();
    if (job.rest_kind === 'break') change(job, { rest_until: null, rest_kind: null });
    if (resume) {
      queueLeft(false);
      engine.matching.resume();
    }
  };

  const start = async (resume: boolean): Promise<Result<{ openSettings?: boolean }>> => {
    const why = whyNot(resume);
    if (why) return refuse(why);
    // From now on nobody else can begin anything, though the server has still to be asked.
    engine.running = true;
    engine.stopAsked = null;
    let refused: Result | null = null;
    try {
      refused = await engine.rules.whyNotJudge();
      if (!refused) prepare(resume);
    } catch (error) {
      engine.running = false;
      throw error;
    }
    if (refused) {
      engine.running = false;
      // Somebody may have wanted an end while the server was asked.
      engine.stopAsked = null;
      engine.records.save();
      return refused;
    }
    void event(MUSINSA, 'job_start');
    engine.records.log(resume ? '작업을 이어서 해요.' : '작업을 시작했어요.');
    engine.records.save(true);
    if (!resume) services.onItemsReset();
    void loop();
    return { ok: true };
  };

  // ---- rounds -------------------------------------------------------------------------------------------

  /** Products that have lost their place in the queue without a verdict get it back while their mall is on. */
  const queueLeft = (mayRest: boolean) => {
    const { job, records } = engine;
    const queued = new Set(job.queue);
    for (const item of job.items) {
      if (queued.has(item.no) || !isUnfinished(item) || job.off[srcOf(item)]) continue;
      if (mayRest && records.isResting(srcOf(item), item.no)) continue;
      job.queue.push(item.no);
      records.markSeen(srcOf(item), item.no);
    }
  };

  /** No list page shows what was split off from another product, so nobody else would read it again. */
  const reopen = () => {
    const { job, lists, records } = engine;
    for (const item of job.items) {
      if (!isSplitOff(item) || !isOpen(item) || item.notify || job.off[srcOf(item)]) continue;
      if (records.isResting(srcOf(item), item.no)) continue;
      lists.refresh(item, null);
      records.touch(item);
    }
  };

  const newRound = async () => {
    const { job, records } = engine;
    await engine.rules.renew();
    job.round = (job.round || 1) + 1;
    job.seen = [];
    job.cur.u = 0;
    job.urls = freshUrls(job.urls);
    for (const id of Object.keys(job.off)) if (!isMarket(id) && !job.hard[id]) delete job.off[id];
    reached = new Set();
    engine.pages.renew();
    engine.lists.forgetBrands();
    reopen();
    queueLeft(true);
    records.log(`${job.round}바퀴를 시작해요.`);
    records.save(true);
    engine.pipeline.wake();
  };

  const restWait = async () => {
    const { job, pipeline } = engine;
    for (;;) {
      const rest = left(job.rest_until ?? 0, LONGEST_REST);
      if (!rest) break;
      pipeline.check();
      await pipeline.wait(Math.min(rest + 20, SLICE_MS));
    }
    job.rest_until = null;
  };

  const rested = async () => {
    await restWait();
    change(engine.job, { work_from: now(), rest_kind: null });
    await newRound();
  };

  const mallOf = (index: number) => platformOf(engine.job.urls[index]!.url) ?? MUSINSA;
  const wanted = () => engine.job.urls.slice(0, engine.policy!.limits.urls_per_job).keys();

  /** All that is left has been switched off for good. */
  const isHopeless = () =>
    [...wanted()].map(mallOf).every(mall => engine.job.off[mall] && engine.job.hard[mall]);

  /** Products from before are read from within a page of their mall, which no view shows yet. */
  const reach = async (mall: string, url: number) => {
    const { job, records, lists, pipeline } = engine;
    const isLeft = job.queue.some(no => {
      const item = records.item(no);
      return item && srcOf(item) === mall;
    });
    if (isLeft && !isListOnly(mall)) await lists.show(url);
    reached?.add(mall);
    pipeline.wake();
  };

  const collectMall = async (mall: string, urls: number[]) => {
    const { job, records } = engine;
    await reach(mall, urls[0]!);
    for (const index of urls) {
      const url = job.urls[index]!;
      if (url.status === 'done') continue;
      const rest = mall === 'ssg' ? services.links.ssgRestsUntil() : 0;
      if (rest) {
        const end = new Date(rest);
        const minute = String(end.getMinutes()).padStart(2, '0');
        records.log(
          `${index + 1}번 링크(SSG)는 SSG가 접속을 잠시 제한해 ${end.getHours()}시 ${minute}분까지 쉬어요. 이번 바퀴는 건너뛰어요.`,
        );
        continue;
      }
      url.status = 'run';
      job.cur.u = index;
      records.save();
      await engine.lists.collect(index);
      records.save(true);
    }
    await engine.pipeline.drain(mall);
  };

  const oneRound = async () => {
    const { job, records, pipeline } = engine;
    const malls = Map.groupBy(wanted(), mallOf);
    const lanes = Math.max(1, Math.min(settings.par, MOST_LANES, malls.size));
    job.src_lanes = Array(lanes).fill(null);
    const waiting = [...malls];
    let failure: { error: unknown } | null = null;

    const lane = async (own: number) => {
      while (waiting.length && !failure) {
        const [mall, urls] = waiting.shift()!;
        for (const [other, at] of laneOf) if (at === own) laneOf.delete(other);
        laneOf.set(mall, own);
        job.src_lanes[own] = mall;
        records.save(true);
        await collectMall(mall, urls);
        job.src_lanes[own] = null;
        records.save();
      }
    };
    const guarded = (own: number) =>
      lane(own).catch(error => {
        failure ??= { error };
        pipeline.fail(error);
      });
    await Promise.all(Array.from({ length: lanes }, (_, own) => guarded(own)));
    job.src_lanes = [];
    reached = null;
    pipeline.wake();
    if (failure) throw (failure as { error: unknown }).error;
  };

  const rounds = async () => {
    const { job, records, pipeline } = engine;
    if (job.rest_until) await rested();
    for (;;) {
      await oneRound();
      if (!settings.repeat) break;
      await pipeline.until(0);
      if (isHopeless()) break;
      job.rest_until = now() + settings.restMs;
      job.rest_kind = 'round_rest';
      records.log(
        `${job.round}바퀴를 마쳤어요. ${Math.round(settings.restMs / MINUTE)}분 쉬고 다음 바퀴를 시작해요(이미 확인한 상품은 가격이 바뀐 것만 다시 봐요).`,
      );
      records.save(true);
      await rested();
    }
    await pipeline.end();
  };

  // ---- the way out --------------------------------------------------------------------------------------

  /** How it ended, when nothing has broken it off. */
  const endOf = (): AutoStop => {
    const { job } = engine;
    const off = Object.entries(job.off).filter(([id, why]) => why && !isMarket(id));
    if (!off.length) return { code: 'done', text: WORDS.done };
    const reasons = off.map(([id, why]) => `${labelOf(id)}: ${why}`).join(' ');
    const isPartly = job.urls.some(({ status }) => status === 'done');
    return { code: 'sites_off', text: isPartly ? `${reasons} 나머지 링크는 마쳤어요.` : reasons };
  };

  const endBy = (error: unknown): AutoStop => {
    if (error instanceof Halt) return { code: error.code, text: error.message };
    console.error('auto sourcing:', error);
    const reason = error instanceof Error ? error.message : String(error);
    return { code: 'error', text: `작업이 멈췄어요: ${reason.slice(0, REASON)}` };
  };

  const finish = (stop: AutoStop) => {
    const { job, records } = engine;
    engine.running = false;
    const isDone = stop.code === 'done';
    const hasMore = job.queue.length > 0 || job.urls.some(({ status }) => status !== 'done');
    change(job, {
      status: isDone ? 'done' : 'stopped',
      stop,
      stage: '',
      resumable: !isDone && (hasMore || settings.repeat),
      wait: {},
      src_lanes: [],
    });
    laneOf.clear();
    for (const url of job.urls) if (url.status === 'run') url.status = isDone ? 'done' : 'wait';
    engine.stopAsked = null;
    if (stop.text) records.log(stop.text);
    void event(MUSINSA, 'job_stop');
    records.save(true);
    void records.writeWhole();
  };

  const loop = async () => {
    const { job, pipeline } = engine;
    pipeline.start(job.queue);
    const stop = await rounds().then(endOf, endBy);
    if (stop.code !== 'user_stop' && stop.code !== 'app_closed') {
      change(job, { rest_until: null, rest_kind: null });
    }
    await pipeline.abort();
    finish(stop);
  };

  const stop = (): Result => {
    if (!engine.running && !engine.checking) return refuse('진행 중인 작업이 없어요.');
    engine.stopAsked ??= { code: 'user_stop', text: WORDS.user };
    engine.pipeline.wake();
    engine.records.save();
    return { ok: true };
  };

  /** A run of the last account may be on its way out for a while: until then nobody sees a job. */
  const handOver = async () => {
    const { records } = engine;
    records.hide();
    stop();
    while (engine.running || engine.checking) await sleep(IDLE_MS);
    change(engine, { policy: null, fees: null });
    engine.pages.renew();
    records.load();
    records.tell();
    services.onItemsReset();
  };

  return {
    start,
    stop,
    shutdown: () => {
      if (engine.running) engine.stopAsked = { code: 'app_closed', text: WORDS.closed };
      engine.records.save(true);
    },
    handOver,
    isStillToCome: mall => engine.running && reached !== null && !reached.has(mall) && !engine.job.off[mall],
    restWait,
    event,
  };
};
