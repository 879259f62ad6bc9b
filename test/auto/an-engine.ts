/** An engine whose malls, markets and server answer at once: what is tested is how it leads products through them. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after } from 'node:test';
import type { AutoItem, AutoItemGone, AutoPublicState } from '../../app/contract/page.ts';
import { type AutoPolicy, PATHS, type SizeVerdict } from '../../app/contract/server.ts';
import { makeEngine } from '../../app/src/auto/engine.ts';
import { MUSINSA, platformOf } from '../../app/src/auto/malls.ts';
import type { Engine, Services, Settings } from '../../app/src/auto/parts.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import type { Page } from '../../shell/types.ts';
import { secrets } from '../core/data-folder.ts';

export const LISTS = {
  musinsa: 'https://www.musinsa.com/category/103',
  cm29: 'https://www.29cm.co.kr/store/category/list?id=1',
  wconcept: 'https://display.wconcept.co.kr/category/women/001',
  lfmall: 'https://www.lfmall.co.kr/app/exhibition/menu/1',
};

const POLICY: AutoPolicy = { limits: { urls_per_job: 20, items_per_url: 100, slow_ms: 8000 } };
const FEES = { kream_rec_min_trades: 10, poizon_rec_basis: 'global', poizon_rec_global_min: 10 };
const VERDICT: SizeVerdict = { pass: true, notify: false, sizes: [] };

/** Each has a folder of its own, which goes when nobody writes there any more. */
const made: { engine: Engine; dataDir: string }[] = [];
after(async () => {
  for (const { engine, dataDir } of made) {
    // Where a test has failed, its run would go on for ever.
    engine.run.stop();
    await engine.records.writeWhole();
    rmSync(dataDir, { recursive: true });
  }
});

export const anEngine = (settings: Partial<Settings> = {}, ns: Engine['ns'] = '') => {
  const dataDir = mkdtempSync(join(tmpdir(), 'pelvane-auto-'));
  store.init({ dataDir, secrets });
  /** Everything that the page was told of products. */
  const told: (AutoItem | AutoItemGone)[] = [];
  const states: AutoPublicState[] = [];
  const asked: string[] = [];
  const prefs = {
    useKream: true,
    usePoizon: true,
    poizonBasis: 'avg30' as const,
    autoLite: false,
    liveScanMine: true,
  };
  /** By path; a function may fail. */
  const answers: Record<string, () => unknown> = {
    [PATHS.autoPolicy]: () => POLICY,
    [PATHS.fees]: () => ({ settings: FEES }),
    [PATHS.autoStage1]: () => ({ pass: true, platforms: ['kream', 'poizon'] }),
  };
  const services = {
    getView: () => ({ alive: true, url: LISTS.musinsa, load: async () => {} }) as unknown as Page,
    chromePage: () => null,
    notify: (state: AutoPublicState) => void states.push(state),
    notifyItem: (item: AutoItem | AutoItemGone) => void told.push(structuredClone(item)),
    notifyRanks: () => {},
    onItemsReset: () => {},
    alert: null,
    ask: async (_: string, path: string) => {
      asked.push(path);
      return answers[path]?.() ?? { allowed: true };
    },
    market: { speedLog: () => {} },
    cache: { get: () => null, put: () => {}, drop: () => {} },
    links: { isLinked: () => true, mayLogIn: () => true, ssgRestsUntil: () => 0, ssgFreeIn: () => 0 },
    prefs: () => prefs,
  } as unknown as Services;

  const readSizes = async () => ({ error: 'unused' });
  const engine = makeEngine(services, { readSizes, restMs: 60_000, ...settings }, ns);
  /** What each list page shows, and what has become of the products: `head 1`, `kream 1`. */
  const pages: Record<string, string[]> = {};
  const steps: string[] = [];
  const { records, pipeline } = engine;
  records.load();
  made.push({ engine, dataDir });

  Object.assign(engine, {
    views: { of: () => services.getView(0), at: async () => services.getView(0), forPages: () => null },
    lists: {
      forgetBrands: () => {},
      refresh: (item: AutoItem) => records.reset(item),
      show: async (at: number) => void steps.push(`show ${platformOf(engine.job.urls[at]!.url)}`),
      collect: async (at: number) => {
        const url = engine.job.urls[at]!;
        const mall = platformOf(url.url) ?? MUSINSA;
        for (const no of pages[mall] ?? []) {
          if (records.isSeen(mall, no)) continue;
          records.markSeen(mall, no);
          if (!records.item(no)) records.add({ no, url_i: at, platform: mall, status: 'wait', at: '' });
          else if (!records.item(no)!.ln) records.reset(records.item(no)!);
          else continue;
          engine.job.queue.push(no);
        }
        pipeline.wake();
        url.status = 'done';
        steps.push(`list ${mall}`);
      },
    },
    head: {
      read: async (item: AutoItem) => {
        steps.push(`head ${item.no}`);
        Object.assign(item, { name: item.no, model_no: `M-${item.no}`, price: 100_000 });
        return null;
      },
    },
    pages: { renew: () => {}, isGone: () => false },
    benefits: {
      read: async (item: AutoItem) => {
        steps.push(`benefit ${item.no}`);
        return { total: 90_000, lines: [] };
      },
    },
    stock: { read: async () => [{ size: '270', qty: 3, avail: true }] },
    stage1: {
      read: async (market: string, _: string, item: AutoItem) => {
        steps.push(`${market} ${item.no}`);
        return { total_sales: 100, fresh: true };
      },
      apply: () => {},
      group: () => null,
      putGroup: () => {},
      forget: () => {},
    },
    sizes: {
      profit: async () => {},
      read: async () => ({ sizes: [], available_systems: [] }),
      judge: async () => VERDICT,
      unknownProfitable: () => [],
    },
    verdicts: {
      extras: async () => {},
      done: (item: AutoItem) => {
        if (!pipeline.isThrough(item) || !pipeline.list().includes(item.no)) return;
        if (!['error', 'no_model', 'skip'].includes(item.status)) item.status = 'pass';
        pipeline.leave(item);
        records.tally(item);
        records.touch(item);
        steps.push(`done ${item.no}`);
      },
    },
  });

  const add = (...malls: (keyof typeof LISTS)[]) => {
    engine.job.urls = malls.map(mall => ({ url: LISTS[mall], memo: '', status: 'wait', found: 0 }));
  };
  /** Moves the clock until the run is over, an hour at most. */
  const finished = async () => {
    for (let turn = 0; engine.running || engine.checking; turn++) {
      if (turn > 720) throw new Error(`the run does not end: ${JSON.stringify(engine.job.queue)}`);
      await advance(5000);
    }
  };
  return { engine, dataDir, services, prefs, answers, asked, pages, steps, told, states, add, finished };
};
