/** What an engine keeps of its products, and who hears of a change: the page, the disk, the memo. */
import { change } from '../../contract/change.ts';
import type { AutoItem, AutoItemStatus, AutoPublicState, LaneOutcome } from '../../contract/page.ts';
import { after, ago, now, today } from '../core/clock.ts';
import { groupOf, regroup } from './groups.ts';
import { blankJob } from './job.ts';
import { JobFile, Memo } from './job-file.ts';
import { MUSINSA, platformOf, seenKey, srcKey, srcOf } from './malls.ts';
import { type AutoJob, type Engine, MARKETS, type Records } from './parts.ts';
import { countsOf, isUnfinished } from './progress.ts';

const SAVE_MS = 1000;
/** Between the parts of what is too much for once. */
const PAUSE_MS = 20;
const MOST_ITEMS = 2000;
const MOST_LOG = 40;
const LOG_TEXT = 160;
const MOST_MEMO = 40_000;
/**
 * So often something of a product may stay unread before it rests, each time longer, but no more than an hour. A round
 * may take longer than that: so one to three of them pass it over in any case.
 */
const MOST_MISSED = 3;
const MISSED_MS = 10 * 60_000;
const LONGEST_MS = 60 * 60_000;
const MOST_ROUNDS = 3;
const CUT_OFF = {
  code: 'app_closed',
  text: '작업 중에 앱이 꺼져서 멈췄어요. 이어하기를 누르면 이어서 해요.',
} as const;

/** What earlier judging has left on an item. */
const JUDGED = [
  ...MARKETS,
  'profit',
  'stage2',
  'stock',
  'benefit',
  'notify',
  'no_alert',
  'note',
  'net',
  'ln',
  'lite',
  'benLater',
  'rk',
] as const;

/** Which items go first when there are too many. */
const LEAST_WANTED: AutoItemStatus[] = ['error', 'skip', 'no_model', 'fail1', 'fail2', 'pass1'];

const fileNames = (ns: Engine['ns']) => [`${ns || 'auto'}-job.json`, `${ns || 'auto'}-memo.json`] as const;

export const makeRecords = (engine: Engine): Records => {
  const { services, settings } = engine;
  const [jobName, memoName] = fileNames(engine.ns);
  let jobFile: JobFile | null = null;
  let memo: Memo | null = null;
  let isHidden = true;
  let due: (() => void) | null = null;

  // ---- finding things quickly ---------------------------------------------------------------------------

  /** Both follow their lists, which others change too. */
  const byNo = { of: [] as AutoItem[], size: 0, map: new Map<string, AutoItem>() };
  const seen = { of: [] as string[], size: 0, keys: new Set<string>() };

  const items = () => {
    const { items: list } = engine.job;
    if (byNo.of !== list || byNo.size !== list.length) {
      change(byNo, { of: list, size: list.length, map: new Map(list.map(item => [item.no, item])) });
    }
    return byNo.map;
  };
  const seenKeys = () => {
    const { seen: list } = engine.job;
    if (seen.of !== list || seen.size !== list.length) {
      change(seen, { of: list, size: list.length, keys: new Set(list) });
    }
    return seen.keys;
  };

  // ---- the page -----------------------------------------------------------------------------------------

  const malls = new Map<string, string>();
  const mallOf = (url: string) => {
    if (!malls.has(url)) malls.set(url, platformOf(url) ?? MUSINSA);
    return malls.get(url)!;
  };

  const publicState = (): AutoPublicState | null => {
    if (isHidden) return null;
    const { seen: _, queue, items: list, ...job } = engine.job;
    return {
      ...job,
      url_pf: job.urls.map(({ url }) => mallOf(url)),
      items_len: list.length,
      queue_len: queue.length,
      running: engine.running,
      busy: engine.running || engine.checking,
      lanes: engine.pipeline.working(),
      checking: engine.checking ? engine.rechecks.left() : 0,
      renewing: engine.renewal.left(),
      stopping: engine.stopAsked !== null,
      limits: engine.policy?.limits ?? null,
    };
  };

  const show = (item: AutoItem) => {
    jobFile?.changed(item);
    engine.ranking.changed(item);
    if (!isHidden) services.notifyItem(item);
  };

  // ---- the disk -----------------------------------------------------------------------------------------

  const writeSoon = (ms = SAVE_MS) => {
    due ??= after(ms, () => {
      due = null;
      if (jobFile?.write(engine.job)) writeSoon(PAUSE_MS);
      else memo?.write();
    });
  };

  const write = () => {
    due?.();
    due = null;
    while (jobFile?.write(engine.job));
    memo?.write();
  };

  const tell = () => {
    const state = publicState();
    if (state) services.notify(state);
  };

  const save = (isUrgent = false) => {
    if (isUrgent) write();
    else writeSoon();
    tell();
  };

  const writeWhole = async () => {
    write();
    await Promise.all([jobFile?.writeWhole(engine.job), memo?.writeWhole()]);
  };

  const load = () => {
    if (due) write();
    jobFile = new JobFile(jobName);
    memo = new Memo(memoName, MOST_MEMO);
    engine.job = jobFile.read();
    if (engine.job.status === 'running') {
      change(engine.job, { status: 'stopped', stop: CUT_OFF, resumable: true });
      for (const url of engine.job.urls) if (url.status === 'run') url.status = 'wait';
    }
    // Jobs of earlier versions lack it.
    for (const item of engine.job.items) if (!isUnfinished(item)) item.counted ??= countsOf(item);
    isHidden = false;
    if (jobFile.isBehind) void writeWhole();
    engine.ranking.soon();
    if (engine.job.aged) void engine.renewal.begin();
  };

  const hide = () => {
    isHidden = true;
    engine.renewal.end();
  };

  // ---- items --------------------------------------------------------------------------------------------

  const order = (model: string | undefined) => {
    if (!model) return;
    for (const item of regroup(engine.job.items, model)) show(item);
  };

  const touch = (item: AutoItem) => {
    if (items().get(item.no) !== item) return;
    const [old, model] = [item.grp, groupOf(item)];
    if (old && old !== model) order(old);
    order(model);
    show(item);
    save();
    engine.ranking.soon();
  };

  const count: Records['count'] = (what, by = 1) => {
    const { counts } = engine.job;
    counts[what] = Math.max(0, (counts[what] ?? 0) + by);
  };

  const tally = (item: AutoItem) => {
    for (const what of item.counted ?? []) count(what, -1);
    item.counted = countsOf(item);
    for (const what of item.counted) count(what);
  };

  /** One that had to leave the list of this run is counted already. */
  const countNew = (item: AutoItem) => {
    const { t = 0, s = '', n, a } = memoOf(srcOf(item), item.no) ?? {};
    if (!(t >= Date.parse(engine.job.started_at))) return count('found');
    item.counted = n ? ['checked', 'unlisted'] : countsOf({ status: s || 'wait' });
    item.answered = a;
  };

  const add = (item: AutoItem) => {
    countNew(item);
    items().set(item.no, item);
    byNo.size = engine.job.items.push(item);
    show(item);
  };

  const drop = (item: AutoItem, why: string) => {
    const at = engine.job.items.indexOf(item);
    if (at < 0) return;
    engine.job.items.splice(at, 1);
    for (const list of new Set([engine.job.queue, engine.pipeline.list()])) {
      const place = list.indexOf(item.no);
      if (place >= 0) list.splice(place, 1);
    }
    jobFile?.gone(item);
    if (!isHidden) services.notifyItem({ no: item.no, gone: true, why });
    order(groupOf(item));
  };

  const trim = () => {
    let over = engine.job.items.length - MOST_ITEMS;
    if (over <= 0) return;
    const inWork = new Set([...engine.job.queue, ...engine.pipeline.list()]);
    for (const status of LEAST_WANTED) {
      for (const item of engine.job.items.filter(one => one.status === status && !inWork.has(one.no))) {
        if (over-- <= 0) return;
        drop(item, 'full');
      }
    }
  };

  // ---- what is remembered of them -----------------------------------------------------------------------

  const memoOf: Records['memoOf'] = (mall, no) => memo?.get(srcKey({ platform: mall, no }));

  const hasAnswered = (outcome?: LaneOutcome) => outcome && outcome !== 'fail' && outcome !== 'lite';

  const memoPut: Records['memoPut'] = (item, more = {}) => {
    if (!settings.useMemo) return;
    memo?.set(srcKey(item), {
      p: item.card?.price ?? item.price ?? null,
      b: item.buy ?? item.price ?? null,
      t: now(),
      m: item.model_no ?? null,
      s: item.status,
      a: MARKETS.filter(market => hasAnswered(item.ln?.[market])),
      r: engine.rules.mark(),
      ...more,
    });
    writeSoon();
  };

  /** Those of an earlier run don't count, unless each round is a run of its own. */
  const missesOf = (mall: string, no: string) => {
    const { t = 0, u = 0, w = 0 } = memoOf(mall, no) ?? {};
    const isOfRun = !settings.repeat || t >= Date.parse(engine.job.started_at);
    return { t, u: isOfRun ? u : 0, w };
  };

  // ---- all of them --------------------------------------------------------------------------------------

  const replace = (job: AutoJob) => {
    engine.job = job;
    write();
    void writeWhole();
    save();
  };

  return {
    load,
    hide,
    publicState,
    listItems: () => (isHidden ? [] : engine.job.items),
    writeWhole,
    // What the live scan has found stays in sight.
    begin: urls => replace({ ...blankJob(urls), aged: engine.job.aged }),
    clearItems: () => replace({ ...engine.job, items: [], current: null }),
    item: no => items().get(no),
    add,
    isSeen: (mall, no) => seenKeys().has(seenKey(mall, no)),
    markSeen: (mall, no) => {
      const key = seenKey(mall, no);
      if (seenKeys().has(key)) return;
      seen.keys.add(key);
      seen.size = engine.job.seen.push(key);
    },
    touch,
    show: item => {
      if (items().get(item.no) !== item) return;
      show(item);
      writeSoon();
    },
    save,
    ranked: items => {
      if (!items.length) return;
      if (!isHidden) services.notifyRanks(items.map(({ no, rk = null }) => ({ no, rk })));
      if (engine.running) return;
      jobFile?.ranked(items);
      writeSoon();
    },
    tell,
    log: text => {
      const { log } = engine.job;
      log.push({ at: today().toISOString(), text: text.slice(0, LOG_TEXT) });
      log.splice(0, log.length - MOST_LOG);
      save();
    },
    count,
    tally,
    drop,
    trim,
    reset: item => {
      for (const name of JUDGED) delete item[name];
      item.status = 'wait';
    },
    memoOf,
    memoPut,
    memoMissed: item => {
      // Who checks single products keeps their last verdict.
      if (engine.running) memoPut(item, { u: missesOf(srcOf(item), item.no).u + 1, w: engine.job.round });
    },
    isResting: (mall, no) => {
      const { t, u, w } = missesOf(mall, no);
      if (u < MOST_MISSED) return false;
      const rounds = Math.min(u - MOST_MISSED + 1, MOST_ROUNDS);
      return Math.abs(engine.job.round - w) <= rounds || ago(t) < Math.min(u * MISSED_MS, LONGEST_MS);
    },
    memoRenew: item => {
      const { t = now(), j = t, r } = memoOf(srcOf(item), item.no) ?? {};
      memoPut(item, { j, r });
    },
    memoClear: () => memo?.clear(),
  };
};
