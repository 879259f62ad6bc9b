import assert from 'node:assert/strict';
import { describe, it, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { makePages } from '../../app/src/auto/pages.ts';
import type { Engine } from '../../app/src/auto/parts.ts';
import { SiteOff, Unanswered, unlessOpen } from '../../app/src/auto/stops.ts';
import { makeViews } from '../../app/src/auto/views.ts';
import { advance, now, sleep } from '../../app/src/core/clock.ts';
import { ServerError } from '../../app/src/core/server-request.ts';
import * as store from '../../app/src/core/store.ts';
import { pageReader } from '../../app/src/mall/index.ts';
import type { Page } from '../../shell/types.ts';
import { anItem } from './a-product.ts';
import { anEngine, LISTS } from './an-engine.ts';

const statuses = ({ engine }: ReturnType<typeof anEngine>) =>
  Object.fromEntries(engine.job.items.map(({ no, status }) => [no, status]));

test('products of several malls go through both markets to their verdict', async () => {
  const one = anEngine({ repeat: false });
  const { engine, pages, steps, add, finished } = one;
  add('musinsa', 'cm29', 'wconcept', 'lfmall');
  Object.assign(pages, {
    musinsa: ['1', '2', '3', '4', '5', '6'],
    cm29: ['c1'],
    wconcept: ['9'],
    lfmall: ['L1'],
  });
  assert.deepEqual(await engine.run.start(false), { ok: true });
  assert.match((await engine.run.start(false)).message!, /이미 작업 중/);
  await finished();
  assert.deepEqual([...new Set(Object.values(statuses(one)))], ['pass']);
  assert.deepEqual(engine.job.counts.found, 9);
  for (const no of ['1', 'c1', 'L1']) {
    for (const step of ['head', 'benefit', 'kream', 'poizon', 'done']) {
      assert.equal(steps.filter(each => each === `${step} ${no}`).length, 1, `${step} ${no}`);
    }
  }
  assert.deepEqual([engine.job.status, engine.job.stop?.code, engine.job.resumable], ['done', 'done', false]);
});

test('what the mall still has may be dearer: the profit is reckoned again', async () => {
  const { engine, pages, add, finished } = anEngine({ repeat: false });
  add('cm29');
  pages.cm29 = ['c1'];
  engine.stock.read = async () => [{ size: '270', qty: 3, avail: true, add: 40_000 }];
  let dearer: number | undefined;
  engine.sizes.profit = async ({ stock }) => {
    dearer = stock?.[0]?.add;
  };
  await engine.run.start(false);
  await finished();
  assert.equal(dearer, 40_000);
});

test('a run that may not begin says why, and changes nothing', async () => {
  const { engine, services, prefs, answers, add } = anEngine();
  const why = async (resume = false) => (await engine.run.start(resume)).message;
  assert.match((await why())!, /목록 페이지를 추가/);
  add('musinsa');
  assert.match((await why(true))!, /이어서 할 작업이 없/);
  const policy = answers[PATHS.autoPolicy]!;
  answers[PATHS.autoPolicy] = () => {
    throw new Error('서버가 쉬는 중이에요.');
  };
  assert.equal(await why(), '서버가 쉬는 중이에요.');
  answers[PATHS.autoPolicy] = policy;
  prefs.useKream = false;
  prefs.usePoizon = false;
  const refused = await engine.run.start(false);
  assert.deepEqual([refused.ok, refused.openSettings], [false, true]);
  prefs.usePoizon = true;
  Object.assign(services.links, { isLinked: () => false, mayLogIn: () => false });
  assert.match((await why())!, /KREAM 비교를 꺼 두었어요\. .*POIZON에 로그인되어 있지 않아/);
  assert.deepEqual([engine.running, engine.job.id], [false, '']);
});

test('a stop that comes while a start is being refused binds nobody afterwards', async () => {
  const { engine, answers, add } = anEngine();
  add('musinsa');
  answers[PATHS.fees] = () => {
    engine.run.stop();
    return { settings: {} };
  };
  assert.equal((await engine.run.start(false)).ok, false);
  assert.equal(engine.stopAsked, null);
});

test('a product whose mall the run has left is read in a window of its own, which goes afterwards', async () => {
  const { engine, services } = anEngine();
  const pageAt = (url: string) => ({ alive: true, url }) as Page;
  const views = [LISTS.lfmall, LISTS.wconcept, LISTS.cm29].map(pageAt);
  services.getView = index => views[index] ?? null;
  const open: string[] = [];
  const openHidden = async (url: string) => ({ w: pageAt(url), ok: open.push(url) > 0, code: () => 200 });
  const closeHidden = () => void open.pop();
  const readAt: string[] = [];
  const readItem = async ({ url }: Page) => ({ error: 'ended', at: readAt.push(url) });
  Object.assign(services, { mall: { openHidden, closeHidden, pageReader: { ...pageReader, readItem } } });
  engine.views = makeViews(engine);
  const { at } = engine.views;
  const pageOf = async (no: string) => {
    const page = at({ platform: 'musinsa', no });
    await advance(2000);
    return page;
  };
  assert.equal(await pageOf('7'), views[0]);
  engine.running = true;
  const own = await pageOf('7');
  assert.equal(own, await pageOf('8'));
  assert.deepEqual([own?.url, open.length], ['https://www.musinsa.com/products/7', 1]);
  await advance(100_000);
  assert.equal(open.length, 0);
  engine.laneOf.set('musinsa', 1);
  assert.equal(await pageOf('7'), views[1]);

  // So it is at malls that have no reader of their own.
  engine.pacing.srcStep = (_, step) => step();
  const reading = makePages(engine).read(anItem({ no: '2123456789', platform: 'hmall' }));
  await advance(2000);
  await reading;
  assert.deepEqual(readAt, ['https://www.hmall.com/md/pda/itemPtc?slitmCd=2123456789']);
});

test('rounds follow each other with a rest, which a stop ends and a resumed run takes up', async () => {
  const { engine, pages, steps, add } = anEngine();
  add('musinsa');
  pages.musinsa = ['1'];
  await engine.run.start(false);
  await advance(30_000);
  assert.deepEqual([engine.job.rest_kind, engine.job.round], ['round_rest', 1]);
  engine.run.stop();
  await advance(2000);
  assert.deepEqual([engine.running, engine.job.stop?.code, engine.job.resumable], [false, 'user_stop', true]);
  assert.ok(engine.job.rest_until);
  await engine.run.start(true);
  await advance(5000);
  assert.equal(engine.job.round, 1);
  await advance(60_000);
  assert.equal(engine.job.round, 2);
  assert.equal(steps.filter(step => step === 'list musinsa').length, 2);
  engine.run.stop();
  await advance(3000);
});

test('settings that have changed, and a login, count from the next round on', async () => {
  const { engine, pages, prefs, answers, services, steps, add } = anEngine();
  const { rules } = engine;
  let isIn = false;
  services.links.isLinked = services.links.mayLogIn = () => isIn;
  add('musinsa');
  pages.musinsa = ['1'];
  await engine.run.start(false);
  await advance(30_000);
  const first = rules.mark();
  assert.match(engine.job.off.poizon!, /로그인/);
  isIn = true;
  answers[PATHS.sourcing] = () => ({ settings: { exclude_brands: ['탑텐'] } });
  pages.musinsa = ['1', '2'];
  await advance(65_000);
  assert.deepEqual([engine.job.round, engine.job.off.poizon], [2, null]);
  assert.notEqual(rules.mark(), first);
  assert.ok(steps.includes('poizon 2') && !steps.includes('poizon 1'));

  // What has turned the run away is not asked again before the next run.
  engine.job.off.kream = '보안 확인 화면이 나와 멈췄어요.';
  answers[PATHS.fees] = () => {
    throw new Error('서버가 쉬는 중이에요.');
  };
  await advance(65_000);
  assert.deepEqual([engine.job.round, engine.running], [3, true]);
  answers[PATHS.fees] = () => ({ settings: { kream_rec_min_trades: 10 } });
  prefs.useKream = false;
  await advance(65_000);
  assert.deepEqual([engine.running, engine.job.stop?.code], [false, 'sites_off']);
});

test('a mall that turns the run away loses its products until the next round, the others go on', async () => {
  const one = anEngine();
  const { engine, pages, add } = one;
  const read = engine.head.read;
  let isOut = true;
  engine.head.read = async (item: AutoItem) => {
    if (isOut && item.no === '2') {
      engine.job.off.musinsa = '쉬어요';
      throw new SiteOff('musinsa', '쉬어요');
    }
    return read(item);
  };
  add('musinsa', 'cm29');
  Object.assign(pages, { musinsa: ['1', '2', '3'], cm29: ['c1', 'c2'] });
  await engine.run.start(false);
  await advance(30_000);
  const first = statuses(one);
  assert.deepEqual([first['2'], first['3'], first.c1, first.c2], ['wait', 'wait', 'pass', 'pass']);
  assert.deepEqual(engine.job.queue, []);
  isOut = false;
  await advance(90_000);
  assert.equal(engine.job.round, 2);
  assert.deepEqual([...new Set(Object.values(statuses(one)))], ['pass']);
  engine.run.stop();
  await advance(3000);
});

test('when a market is switched off, products that lacked only its answer have their verdict at once', async () => {
  const one = anEngine({ repeat: false });
  const { engine, pages, add, finished } = one;
  const read = engine.stage1.read;
  engine.stage1.read = async (market, ...rest) => {
    if (market === 'poizon') {
      engine.job.off.poizon = '로그인이 필요해요';
      return null;
    }
    return read(market, ...rest);
  };
  add('musinsa');
  pages.musinsa = ['1', '2', '3', '4'];
  await engine.run.start(false);
  await finished();
  assert.deepEqual(Object.values(statuses(one)), ['pass', 'pass', 'pass', 'pass']);
});

test('a mall is read no further ahead than the markets follow, and its view stays until they are done', async () => {
  const { engine, pages, steps, add, finished } = anEngine({ repeat: false, par: 1, lite: true });
  let open = () => {};
  const gate = new Promise<void>(done => {
    open = done;
  });
  const read = engine.stage1.read;
  engine.stage1.read = async (...given) => {
    await gate;
    return read(...given);
  };
  add('musinsa', 'cm29');
  const { collect } = engine.lists;
  engine.lists.collect = async at => {
    await collect(at);
    if (at === 0) await engine.pipeline.backlog('musinsa', 4);
  };
  Object.assign(pages, { musinsa: ['1', '2', '3', '4', '5', '6', '7', '8', '9'], cm29: ['c1'] });
  await engine.run.start(false);
  await advance(20_000);
  assert.deepEqual(
    steps.filter(step => step.startsWith('head')),
    ['head 1', 'head 2', 'head 3', 'head 4'],
  );
  open();
  await finished();
  const late = steps.lastIndexOf('benefit 9');
  assert.ok(late > 0 && late < steps.indexOf('list cm29'));
});

for (const [what, isOut] of Object.entries({ 'takes hours each time': false, 'is left after hours': true })) {
  test(`where a market ${what}, only what pays by a price so old is read again, and that once`, async () => {
    const one = anEngine({ repeat: false });
    const { engine, pages, steps, add } = one;
    add('musinsa');
    pages.musinsa = ['1', '2'];
    const { read } = engine.stage1;
    engine.stage1.read = async (market, ...rest) => {
      if (market === 'poizon') {
        await engine.pipeline.pause(2 * 3_600_000);
        if (isOut) engine.job.off.poizon = '로그인이 필요해요';
      }
      return read(market, ...rest);
    };
    engine.sizes.judge = async (_, model) => ({ pass: model === 'M-2', notify: false, sizes: [] });
    await engine.run.start(false);
    await advance(7 * 3_600_000);
    const times = (step: string) => steps.filter(each => each === step).length;
    assert.deepEqual(
      ['head 1', 'kream 1', 'done 1', 'head 2', 'kream 2', 'done 2'].map(times),
      [1, 1, 1, 2, 2, 1],
    );
    assert.equal(engine.job.stop?.code, 'done');
  });
}

test('the next account sees nothing of a run that is still on its way out, and gets its own job after it', async () => {
  const { engine, pages, told, states, add } = anEngine();
  const { records, run } = engine;
  store.setUser('one@example.com');
  records.load();
  add('musinsa');
  pages.musinsa = ['1'];
  const { promise: gate, resolve: open } = Promise.withResolvers<void>();
  const { read } = engine.head;
  engine.head.read = async item => {
    await gate;
    return read(item);
  };
  await run.start(false);
  await advance(2000);

  store.setUser('two@example.com');
  const over = run.handOver();
  const heard = told.length + states.length;
  await advance(120_000);
  assert.deepEqual([records.publicState(), records.listItems()], [null, []]);
  open();
  await advance(3000);
  await over;
  assert.equal(told.length + states.length, heard + 1);
  assert.deepEqual([engine.job.urls, records.publicState()?.running], [[], false]);
  assert.equal(engine.fees, null);

  store.setUser('one@example.com');
  await run.handOver();
  const { status, items } = engine.job;
  assert.deepEqual([status, engine.job.resumable, items.length], ['stopped', true, 1]);
});

test('products that a stopped run has left are read once a view shows their mall again', async () => {
  const { engine, pages, steps, add, finished } = anEngine({ repeat: false, par: 1 });
  const { read } = engine.head;
  engine.head.read = async () => {
    throw new Error('서버에 연결할 수 없어요.');
  };
  add('musinsa', 'cm29');
  Object.assign(pages, { musinsa: ['1', '2'], cm29: ['c1'] });
  await engine.run.start(false);
  await finished();
  engine.job.queue.push('c1');
  engine.records.add({ no: 'c1', url_i: 1, platform: 'cm29', status: 'wait', at: '' });
  steps.length = 0;
  engine.head.read = read;
  await engine.run.start(true);
  await finished();
  const order = steps.filter(step => /^(show|head)/.test(step));
  assert.deepEqual(order, ['show musinsa', 'head 1', 'head 2', 'show cm29', 'head c1']);
});

test('trouble at the head of a product ends the run, trouble at a market only its part', async () => {
  const one = anEngine({ repeat: false });
  const { engine, pages, answers, add, finished } = one;
  add('musinsa');
  pages.musinsa = ['1', '2'];
  answers[PATHS.autoStage1] = () => {
    throw new Error('no answer');
  };
  await engine.run.start(false);
  await finished();
  assert.deepEqual([engine.job.status, engine.job.items[0]!.ln?.kream], ['done', 'fail']);
  answers[PATHS.autoStage1] = () => ({});
  await engine.run.start(false);
  await finished();
  assert.equal(engine.job.items[0]!.ln?.kream, 'fail');

  engine.head.read = async () => {
    throw new Error('서버에 연결할 수 없어요.');
  };
  await engine.run.start(false);
  await finished();
  const { status, stop, resumable, queue } = engine.job;
  assert.deepEqual([status, stop?.code, resumable, queue], ['stopped', 'error', true, ['1', '2']]);
  assert.match(stop!.text, /서버에 연결할 수 없어요/);
});

test('settings that the server answers with something else neither end a run nor cost its finds', async () => {
  for (const path of [PATHS.autoPolicy, PATHS.fees]) {
    const { engine, pages, answers, add } = anEngine();
    add('musinsa');
    pages.musinsa = ['1'];
    await engine.run.start(false);
    answers[path] = () => ({});
    await advance(200_000);
    assert.ok(engine.running && engine.job.round! > 1, path);
    engine.run.stop();
    await advance(1000);
    assert.match((await engine.run.start(false)).message!, /응답을 읽을 수 없어요/);
    assert.equal(engine.job.items.length, 1);
  }
});

test('what a market could not answer because the whole run was broken off is asked again when it goes on', async () => {
  const { engine, pages, add, finished } = anEngine({ repeat: false });
  add('musinsa');
  pages.musinsa = ['1', '2'];
  const { promise: away, reject: breakOff } = Promise.withResolvers<never>();
  const { read } = engine.stage1;
  engine.stage1.read = () => away;
  const { read: readHead } = engine.head;
  engine.head.read = async item => {
    if (item.no === '2') throw new Error('서버에 연결할 수 없어요.');
    return readHead(item);
  };
  await engine.run.start(false);
  await advance(5000);
  breakOff(new Error('서버에 연결할 수 없어요.'));
  await finished();
  assert.deepEqual([engine.job.queue, engine.job.resumable], [['1', '2'], true]);
  Object.assign(engine.stage1, { read });
  Object.assign(engine.head, { read: readHead });
  await engine.run.start(true);
  await finished();
  assert.deepEqual(
    engine.job.items.map(({ status }) => status),
    ['pass', 'pass'],
  );
});

test('a stop while a price after benefits is awaited leaves it to the next run', async () => {
  const { engine, pages, add, finished } = anEngine({ repeat: false, lite: true });
  add('musinsa');
  pages.musinsa = ['1'];
  const { read } = engine.benefits;
  engine.benefits.read = async () => {
    await engine.pipeline.pause(60_000);
    return null;
  };
  await engine.run.start(false);
  await advance(10_000);
  engine.run.stop();
  await finished();
  engine.benefits.read = read;
  await engine.run.start(true);
  await finished();
  const { ln, buy } = engine.job.items[0]!;
  assert.deepEqual([ln?.kream, ln?.poizon, buy], ['done', 'done', 90_000]);
});

describe('a server that is away', () => {
  const away = (status: number) => () => {
    throw new ServerError(status, 'NETWORK', '서버에 연결할 수 없어요.');
  };
  const inRun = async (status: number) => {
    const one = anEngine({ repeat: false }, 'scan');
    const { engine, pages, answers, add } = one;
    add('musinsa');
    pages.musinsa = ['1', '2'];
    const { read } = engine.head;
    engine.head.read = async item => {
      await engine.pacing.srcStep('musinsa', async () => null);
      return read(item);
    };
    await engine.run.start(false);
    for (const path of [PATHS.autoPermit, PATHS.autoStage1, PATHS.autoPolicy]) answers[path] = away(status);
    return one;
  };
  const isWaiting = ({ job }: Engine) => Object.values(job.wait).some(({ until }) => until > now());

  it('holds a run up for as long, and takes nothing from it', async () => {
    const one = await inRun(502);
    const { engine, answers, asked, finished } = one;
    for (let minute = 0; minute < 20; minute++) {
      await advance(60_000);
      assert.deepEqual([engine.running, isWaiting(engine)], [true, true], `minute ${minute}`);
    }
    const tries = asked.filter(path => path === PATHS.autoPermit).length;
    assert.ok(tries >= 35 && tries <= 41, `asked ${tries} times in 20 minutes`);
    delete answers[PATHS.autoPermit];
    answers[PATHS.autoStage1] = () => ({ pass: true, platforms: ['kream', 'poizon'] });
    await finished();
    assert.deepEqual([engine.job.stop?.code, engine.job.wait], ['done', {}]);
    assert.deepEqual(statuses(one), { 1: 'pass', 2: 'pass' });
  });

  it('leaves no product to be judged by what it cost hours ago', async () => {
    const { engine, answers, finished } = await inRun(502);
    let price = 90_000;
    engine.benefits.read = async () => ({ total: price, lines: [] });
    delete answers[PATHS.autoPermit];
    await advance(3 * 3_600_000);
    assert.deepEqual([engine.job.items[0]!.buy, isWaiting(engine)], [90_000, true]);
    price = 120_000;
    answers[PATHS.autoStage1] = () => ({ pass: true, platforms: ['kream', 'poizon'] });
    await finished();
    assert.deepEqual(
      engine.job.items.map(({ buy, status }) => [buy, status]),
      [
        [120_000, 'pass'],
        [120_000, 'pass'],
      ],
    );
    const rest = engine.job.log.find(({ text }) => text.includes('일하고'));
    assert.equal(rest, undefined, 'the wait was no work');
  });

  it('leaves no mall without its login', async () => {
    const { engine, answers, services } = await inRun(502);
    answers[PATHS.autoEvent] = away(502);
    // Without permits it is away, whatever it answers.
    delete answers[PATHS.autoPolicy];
    answers[PATHS.autoStage1] = () => new Promise(() => {});
    services.links = { ...services.links, mayLogIn: () => true, logIn: async () => true };
    const login = engine.pacing.relogin('musinsa');
    await advance(5 * 60_000);
    answers[PATHS.autoPermit] = answers[PATHS.autoEvent] = () => ({ allowed: true });
    await advance(60_000);
    assert.equal(await login, true);
    engine.run.stop();
    await advance(1000);
  });

  it('keeps nobody from stopping, though it lets its questions hang', async () => {
    const { engine, answers } = await inRun(0);
    answers[PATHS.autoPermit] = () => new Promise(() => {});
    await advance(35_000);
    engine.run.stop();
    await advance(1000);
    assert.deepEqual(
      [engine.running, engine.job.stop?.code, engine.job.queue],
      [false, 'user_stop', ['1', '2']],
    );
  });

  it('keeps nobody from stopping who tells it of a mall in vain', async () => {
    const { engine, answers } = await inRun(502);
    answers[PATHS.autoSignal] = () => new Promise(() => {});
    engine.head.read = () => engine.pacing.srcStep('musinsa', async () => ({ error: 'blocked' })) as never;
    answers[PATHS.autoPermit] = () => ({ allowed: true });
    await advance(60_000);
    engine.run.stop();
    await advance(1000);
    assert.deepEqual(
      [engine.running, engine.job.stop?.code, engine.job.off.musinsa],
      [false, 'user_stop', undefined],
    );
  });

  it('keeps nobody from stopping where a new round asks for the settings either', async () => {
    const { engine, pages, answers, add } = anEngine({ repeat: true });
    add('musinsa');
    pages.musinsa = ['1'];
    await engine.run.start(false);
    answers[PATHS.fees] = () => new Promise(() => {});
    await advance(100_000);
    assert.equal(engine.job.rest_until, null);
    engine.run.stop();
    await advance(1000);
    assert.deepEqual([engine.running, engine.job.stop?.code], [false, 'user_stop']);
  });

  it('holds nothing up once the run has ended', async () => {
    for (const hanging of [PATHS.feesPreview, PATHS.autoPolicy]) {
      const { engine, answers, finished } = await inRun(502);
      for (const path of [PATHS.autoPermit, PATHS.autoStage1]) delete answers[path];
      const late = Promise.withResolvers<never>();
      answers[PATHS.feesPreview] = away(502);
      answers[hanging] = () => late.promise;
      const asked = engine.server.ask('POST', PATHS.feesPreview);
      await finished();
      late.reject(new ServerError(502, 'HTTP_ERROR', ''));
      await assert.rejects(asked);
      assert.deepEqual(engine.job.wait, {}, hanging);
    }
  });

  it('is another thing than one that has no answer for a single product', async () => {
    const one = anEngine();
    const { engine, pages, answers, add } = one;
    add('musinsa');
    pages.musinsa = ['1', '2', '3', '4'];
    const [head, benefits] = [engine.head.read, engine.benefits.read];
    let isCorrected = false;
    engine.head.read = async item => {
      if (item.no === '1') await engine.server.ask('POST', PATHS.autoColours);
      if (item.no === '2') await engine.server.ask('POST', PATHS.autoModels);
      if (item.no === '4' && !isCorrected) {
        isCorrected = true;
        await engine.rechecks.again(item, '', '');
        await engine.server.ask('POST', PATHS.autoModels);
      }
      return head(item);
    };
    engine.benefits.read = async item => {
      if (item.no === '3') await engine.server.ask('POST', PATHS.autoBenefit);
      return benefits(item);
    };
    answers[PATHS.autoModels] = answers[PATHS.autoBenefit] = away(502);
    // It comes back in that very moment.
    answers[PATHS.autoColours] = () => {
      delete answers[PATHS.autoColours];
      return away(502)();
    };
    await engine.run.start(false);
    await advance(30_000);
    assert.deepEqual(statuses(one), { 1: 'pass', 2: 'error', 3: 'error', 4: 'pass' });
    assert.deepEqual([engine.job.items[1]!.note, engine.job.wait], ['상품 페이지를 읽지 못했어요.', {}]);
    delete answers[PATHS.autoModels];
    await advance(90_000);
    assert.deepEqual([engine.job.round, statuses(one)], [2, { 1: 'pass', 2: 'pass', 3: 'error', 4: 'pass' }]);
    assert.equal(engine.job.items[1]!.note, undefined);
    engine.run.stop();
    await advance(1000);
  });

  it('has the mall read ever more rarely for a product of which it never says anything', async () => {
    const { engine, pages, answers, steps, add } = anEngine({ repeat: true });
    add('musinsa');
    pages.musinsa = ['1', '2'];
    const { read } = engine.head;
    engine.head.read = async item => {
      const stop = await read(item);
      if (item.no === '2') await engine.server.ask('POST', PATHS.autoModels);
      return stop;
    };
    answers[PATHS.autoModels] = away(502);
    await engine.run.start(false);
    for (let minute = 0; minute < 60; minute++) await advance(60_000);
    const reads = steps.filter(step => step === 'head 2').length;
    assert.ok(engine.job.round! > 30 && reads > 2 && reads < 6, `${reads} in ${engine.job.round} rounds`);
    engine.run.stop();
    await advance(1000);
  });

  it('takes no verdict from a product whose price it never tells, and gives it none for that', async () => {
    for (const [lite, pass, wanted] of [
      [true, true, 'sizes_fail'],
      [false, false, 'fail1'],
    ] as const) {
      const one = anEngine({ repeat: false, lite });
      const { engine, pages, answers, add, finished } = one;
      add('musinsa');
      pages.musinsa = ['1'];
      answers[PATHS.autoStage1] = () => ({ pass, platforms: ['kream', 'poizon'] });
      answers[PATHS.autoBenefit] = () => sleep(10_000).then(away(502));
      engine.benefits.read = () => engine.server.ask('POST', PATHS.autoBenefit);
      await engine.run.start(false);
      await finished();
      const { kream, b } = engine.job.items[0]!.ln!;
      assert.deepEqual([statuses(one), kream, b], [{ 1: 'pass' }, wanted, 1]);
    }
  });

  it('is another thing than one that refuses', async () => {
    const { engine } = await inRun(500);
    await advance(5000);
    assert.deepEqual([engine.running, engine.job.stop?.code], [false, 'error']);
  });

  it('leaves a single product out that it refuses to name, and ends the run where it names none, or none any more', async () => {
    const isSecond = (asked: string[]) => asked.at(-1) === '2';
    for (const [refuses, ended, orElse] of [
      [isSecond, [{ 1: 'pass', 2: 'error', 3: 'pass' }, 'done']],
      // Where its answer is no more than a help.
      [isSecond, [{ 1: 'pass', 2: 'pass', 3: 'pass' }, 'done'], unlessOpen],
      [() => true, [{ 1: 'reading', 2: 'wait', 3: 'wait' }, 'error']],
      [(asked: string[]) => asked.includes('2'), [{ 1: 'pass', 2: 'reading', 3: 'wait' }, 'error']],
    ] as const) {
      const one = anEngine({ repeat: false });
      const { engine, pages, services, add, finished } = one;
      add('musinsa');
      pages.musinsa = ['1', '2', '3'];
      const asked: string[] = [];
      const { ask } = services;
      services.ask = async (method, path, body) => {
        if (path !== PATHS.autoModels) return ask(method, path, body);
        asked.push(String(body));
        if (refuses(asked)) away(500)();
        return ask(method, path, body);
      };
      const { read } = engine.head;
      engine.head.read = async item => {
        await engine.server.ask('POST', PATHS.autoModels, item.no).catch(orElse);
        return read(item);
      };
      await engine.run.start(false);
      await finished();
      assert.deepEqual([statuses(one), engine.job.stop?.code], ended);
    }
  });
});

test('a part of a page that a market could not be read for is read in the next round, unless its user knows of it', async () => {
  const { engine, pages, steps, add } = anEngine({ repeat: true });
  add('musinsa');
  pages.musinsa = ['1'];
  const parts = ['failed', 'told', 'judged'].map(no => anItem({ no, model_of: '1' }));
  const { head, stage1, verdicts } = engine;
  const { done } = verdicts;
  const readHead = head.read;
  head.read = async item => {
    if (item.no === '1') {
      for (const part of parts) engine.records.add(part);
      engine.job.queue.push(...parts.map(({ no }) => no));
    }
    return readHead(item);
  };
  const { read } = stage1;
  stage1.read = async (market, model, item) => {
    const found = await read(market, model, item);
    return market === 'kream' && engine.job.round === 1 && item.no !== 'judged' ? null : found;
  };
  verdicts.done = item => {
    done(item);
    if (item.no === 'told') item.notify = true;
  };
  await engine.run.start(false);
  await advance(90_000);
  assert.equal(engine.job.round, 2);
  assert.deepEqual(
    parts.map(({ no, ln }) => [steps.filter(step => step === `kream ${no}`).length, ln?.kream]),
    [
      [2, 'done'],
      [1, 'fail'],
      [1, 'done'],
    ],
  );
  engine.run.stop();
  await advance(1000);
});

test('a day later only a changed price is judged anew, and what is gone is left', async () => {
  const { engine, steps, add, finished } = anEngine({ repeat: false });
  add('musinsa');
  const marks = { h: 1, b: 1, kream: 'done', poizon: 'fail1' } as const;
  const again = (no: string, b: number): AutoItem => ({
    no,
    url_i: 0,
    platform: 'musinsa',
    status: 'pass',
    at: '',
    model_no: no,
    price: 100_000,
    buy: b,
    buy_basis: 'benefit',
    lite: { b, ln: marks },
    ln: { h: 1, kream: 'lite', poizon: 'lite' },
  });
  engine.lists.collect = async () => {
    engine.job.urls[0]!.status = 'done';
    for (const item of ['same', 'dearer', 'unread', 'gone', 'silent'].map(no =>
      again(no, no === 'same' ? 90_000 : 80_000),
    )) {
      engine.records.add(item);
      engine.job.queue.push(item.no);
    }
    engine.pipeline.wake();
  };
  const { read } = engine.benefits;
  engine.benefits.read = async item => {
    if (item.no === 'silent') throw new Unanswered();
    return ['unread', 'gone'].includes(item.no) ? null : read(item);
  };
  engine.pages.isGone = ({ no }) => no === 'gone';
  await engine.run.start(false);
  await finished();
  const { counts, items } = engine.job;
  assert.deepEqual([counts.same, counts.changed], [2, 1]);
  for (const same of ['same', 'silent']) {
    assert.deepEqual(items.find(({ no }) => no === same)!.ln, marks);
    // Its mall is left alone until tomorrow.
    assert.ok(engine.records.memoOf('musinsa', same));
  }
  assert.equal(items.find(({ no }) => no === 'dearer')!.buy, 90_000);
  assert.equal(items.find(({ no }) => no === 'gone')!.status, 'skip');
  assert.ok(steps.includes('kream dearer') && !steps.includes('kream same'));
});

test('a product that the user corrects in the middle of a run is judged by the new model alone', async () => {
  const { engine, pages, steps, add, finished } = anEngine({ repeat: false });
  add('musinsa');
  pages.musinsa = ['1'];
  const models: string[] = [];
  let corrected = false;
  engine.stage1.read = async (market, model, item) => {
    models.push(`${market} ${model}`);
    if (!corrected) {
      corrected = true;
      item.model_no = 'RIGHT-1';
      await engine.rechecks.again(item, '', '');
    }
    return { total_sales: 1 };
  };
  engine.head.read = async item => {
    item.model_no ??= 'WRONG-1';
    return null;
  };
  await engine.run.start(false);
  await finished();
  assert.ok(models.includes('kream RIGHT-1') && models.includes('poizon RIGHT-1'));
  assert.equal(steps.filter(step => step === 'done 1').length, 1);
  assert.equal(engine.job.items[0]!.status, 'pass');
});
