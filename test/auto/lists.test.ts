/** Products from the list pages of malls, in a browser of their own. */
import assert from 'node:assert/strict';
import { describe, it, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { type BrandsBody, PATHS } from '../../app/contract/server.ts';
import { makeLists } from '../../app/src/auto/lists.ts';
import { platformOf } from '../../app/src/auto/malls.ts';
import type { Pacing } from '../../app/src/auto/parts.ts';
import { SiteOff } from '../../app/src/auto/stops.ts';
import { moved } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { openPage, world } from '../mall/at-malls.ts';
import { anEngine } from './an-engine.ts';

const atMall = async (url: string) => {
  const one = anEngine({ scrollWaitMs: 300 });
  const { engine, services } = one;
  const page = await openPage('about:blank');
  const signals: string[] = [];
  services.cache = { get: () => null, put: () => {}, drop: () => {} };
  engine.policy = { limits: { urls_per_job: 20, items_per_url: 2000, slow_ms: 60_000 } };
  engine.views = { ...engine.views, of: () => page };
  engine.pages.forget = () => {};
  engine.pacing = {
    srcStep: (_, step) => step(),
    report: async (_, kind) => {
      signals.push(kind);
      return { action: 'go_on' };
    },
    platformOff: (mall, text) => {
      engine.job.off[mall] = text;
      throw new SiteOff(mall, text);
    },
  } as Partial<Pacing> as Pacing;
  engine.lists = makeLists(engine);
  engine.job.urls = [{ url, memo: '', status: 'run', found: 0 }];
  return { ...one, url: engine.job.urls[0]!, signals, page };
};

/** One list for each way in which lists bring more. */
const LISTS: [says: string, mall: keyof typeof SITES, url: string, before?: number][] = [
  ['grows, and keeps few cards in the page', 'musinsa', 'https://www.musinsa.com/main/musinsa/ranking'],
  ['grows by a button', 'galleria', 'https://www.galleria.co.kr/'],
  ['has pages', 'lotteon', 'https://www.lotteon.com/'],
  [
    'has more pages than numbers',
    'brickmansion',
    'https://brickmansion.co.kr/product/search.html?keyword=&page=10',
    9 * 8,
  ],
];

describe('a list that', { concurrency: 5 }, () => {
  for (const [says, mall, address, before = 0] of LISTS) {
    it(says, async () => {
      const { engine, url, page } = await atMall(address);
      await engine.lists.collect(0);
      const { items, queue, log } = engine.job;
      const wanted = SITES[mall].listings!.length - before;
      const told = JSON.stringify({ url, log: log.map(({ text }) => text) });
      assert.deepEqual([url.status, items.length, queue.length], ['done', wanted, wanted], told);
      assert.ok(
        items.every(item => item.platform === platformOf(address) && item.card?.thumb),
        told,
      );
      await page.close();
    });
  }
});

test('what another mall has taken while the server was asked leaves its place to the next ones', async () => {
  const { engine, answers, url, page } = await atMall(LISTS[0]![2]);
  const { job, records } = engine;
  engine.policy!.limits.items_per_url = 2;
  const first = SITES.musinsa.listings!.slice(0, 2);
  answers[PATHS.autoBrands] = () => {
    for (const { no } of first) {
      if (!records.item(no)) records.add({ no, url_i: 1, platform: 'lfmall', status: 'wait', at: '' });
    }
  };
  await engine.lists.collect(0);
  const own = job.items.filter(({ platform }) => platform === 'musinsa');
  assert.deepEqual([own.length, url.found, job.counts.found, job.queue.length], [2, 2, 4, 2]);
  await page.close();
});

test('a product that is known from its list alone gets its card anew, on whichever page it stands', async () => {
  const { engine, page } = await atMall('https://www.ssg.com/disp/category.ssg');
  const shown = SITES.ssg.listings!.filter(({ good }) => ['shoe', 'high', 'clog'].includes(good.kind));
  const cheaper = shown.filter(listing => moved('ssg', listing).price !== listing.price).at(-1)!;
  assert.ok(shown.indexOf(cheaper) > 40, 'it is on a later page');
  const [item, gone] = [cheaper.no, '1'].map(
    (no): AutoItem => ({ no, url_i: 0, platform: 'ssg', status: 'pass', at: '' }),
  );
  world.site('ssg').habits.add('moved');
  assert.deepEqual(await engine.lists.readCards([item!, gone!]), [item]);
  assert.equal(item!.card!.price, moved('ssg', cheaper).price);
  await page.close();
});

test('a list is read again for what has changed, and left when the mall shows something else', async () => {
  const address = 'https://www.stussy.co.kr/';
  const { engine, url, signals, page } = await atMall(address);
  const { job, records, lists } = engine;
  await lists.collect(0);
  const judged = job.queue.splice(0);
  assert.ok(judged.length > 3);
  for (const item of job.items) {
    Object.assign(item, { status: 'pass', price: item.card!.price, ln: { h: 1, b: 1 } });
    records.memoPut(item);
  }
  const { habits } = world.site('stussy');
  habits.add('moved');
  job.seen = [];
  const { ask } = engine.server;
  engine.server.ask = (async (_method: string, _path: string, { brands }: BrandsBody) => ({
    enabled: true,
    wanted: brands.map(() => false),
  })) as unknown as typeof ask;
  await lists.collect(0);
  assert.deepEqual(job.queue, [], 'the user has excluded its brand since');

  engine.server.ask = ask;
  job.seen = [];
  await lists.collect(0);
  const { listings = [] } = SITES.stussy;
  const cheaper = listings.filter(listing => moved('stussy', listing).price !== listing.price);
  assert.deepEqual([job.queue.length, job.counts.changed], [cheaper.length, cheaper.length]);
  assert.ok(job.queue.every(no => records.item(no)!.status === 'wait'));

  world.site('stussy').face = 'captcha';
  await lists.collect(0);
  assert.deepEqual([url.status, signals, job.hard], ['off', ['captcha'], { stussy: true }]);
  await page.close();
});
