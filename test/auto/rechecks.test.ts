/** Products that are judged once more by themselves. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { platformOf } from '../../app/src/auto/malls.ts';
import type { Engine } from '../../app/src/auto/parts.ts';
import { Halt, SiteOff } from '../../app/src/auto/stops.ts';
import { advance } from '../../app/src/core/clock.ts';
import type { Page } from '../../shell/types.ts';
import { anItem } from './a-product.ts';
import { anEngine } from './an-engine.ts';

const VERDICT = { pass: true, notify: false, sizes: [] };
/**
 * A product with a full verdict. The list in counted says which totals it is already part of.
 */
const judged = (no: string, platform = 'musinsa') =>
  anItem({
    no,
    platform,
    status: 'pass',
    model_no: 'OLD-1',
    stage2: { kream: VERDICT },
    note: 'old',
    counted: ['checked', 'stage1_pass', 'stage2_pass'],
  });

/** One view, which shows what was opened in it last. */
const withView = (...items: AutoItem[]) => {
  const made = anEngine();
  const { engine, services } = made;
  const opened: string[] = [];
  const state = { url: 'about:blank', opens: true };
  const view = {
    alive: true,
    // Read anew at each access, so the engine sees the address change after a load.
    get url() {
      return state.url;
    },
    load: async (url: string) => {
      opened.push(platformOf(url) ?? url);
      // With opens off the load ends without an error but the address stays the old one, like a
      // page that didn't come.
      if (state.opens) state.url = url;
    },
  } as unknown as Page;
  services.getView = () => view;
  engine.views.of = () => view;
  for (const item of items) engine.records.add(item);
  /** Moves the clock until the task is done. */
  const answered = async <T>(task: Promise<T>): Promise<T> => {
    // The task was started by the caller and waits on the test clock. Awaiting it without moving
    // the clock would hang.
    await advance(2000);
    return task;
  };
  return { ...made, opened, state, answered };
};

test('a correction that can not be followed leaves the product as it was', async () => {
  const item = judged('1');
  const { engine, answers, state, answered } = withView(item);
  const before = structuredClone(item);
  // The correction is handed over as a function, so that the engine decides when it is applied. A
  // refusal must leave the model number as it was.
  const correct = () => answered(engine.rechecks.again(item, '', '', () => (item.model_no = 'NEW-1')));

  state.opens = false;
  assert.match((await correct()).message!, /무신사 화면/);
  state.opens = true;
  // What the user has set since the last run counts.
  engine.policy = { limits: { urls_per_job: 20, items_per_url: 100, slow_ms: 8000 } };
  // Without fees at hand the engine asks the server for them, and the server's own error text
  // becomes the reply.
  engine.fees = {} as typeof engine.fees;
  answers[PATHS.fees] = () => {
    throw new Error('서버가 쉬어요.');
  };
  assert.equal((await correct()).message, '서버가 쉬어요.');
  assert.deepEqual(item, before);
  // A check that couldn't begin must free the engine again, or later ones would be held up.
  assert.equal(engine.checking, false);
});

test('a product that can not be judged again keeps its row and its last verdict', async () => {
  // Each benefit strikes in the middle of a check, after the head was read. A mall that is off
  // gives a general note, a halt gives its own text, and a stop by the user leaves the old note.
  const cases: [what: string, benefit: (engine: Engine) => void, note: string][] = [
    [
      'the mall turns it away',
      () => {
        throw new SiteOff('musinsa', '잠시 멈춤 중이에요.');
      },
      '확인하지 못했어요. 잠시 뒤 다시 시도해 주세요.',
    ],
    ['the user stops it', engine => void engine.run.stop(), 'old'],
    [
      'the check fails',
      () => {
        throw new Halt({ code: 'sites_off', text: '모두 멈췄어요.' });
      },
      '모두 멈췄어요.',
    ],
  ];
  for (const [what, benefit, note] of cases) {
    const items = ['1', '2'].map(no => judged(no));
    const { engine, answered, finished } = withView(...items);
    const before = structuredClone(items);
    engine.head.read = async () => null;
    engine.benefits.read = async () => {
      benefit(engine);
      return null;
    };
    // The reply says that the work has begun, not that it went well; finished waits for its end.
    assert.ok((await answered(engine.rechecks.picked(['1', '2']))).ok);
    await finished();
    // Nothing but the note may differ from before; status, model number and verdict stay.
    const expected = before.map(item => ({ ...item, note }));
    assert.deepEqual(items, expected, what);
    const [item] = items;
    assert.ok((await answered(engine.rechecks.again(item!, '', '', () => (item!.model_no = 'NEW-1')))).ok);
    await finished();
    // After a stop the correction is kept and the product waits to be judged. After a failure it
    // goes back to its old model number, because the kept verdict belongs to that one.
    if (what === 'the user stops it') assert.deepEqual([item!.status, item!.model_no], ['wait', 'NEW-1']);
    else assert.deepEqual(items, expected, what);
  }
});

test('a product that goes back to its last model lets go of the offers of the other', async () => {
  const item = { ...judged('1'), price: 90_000 };
  const other = { ...judged('2'), model_no: 'NEW-1', price: 100_000 };
  const { engine, answered, finished } = withView(item, other);
  engine.head.read = async () => {
    throw new SiteOff('musinsa', '');
  };
  // With NEW-1 this product is the cheaper offer of the same model, 90,000 against 100,000. Once
  // it is back at OLD-1, a dup left on the other would tie together two different models.
  await answered(engine.rechecks.again(item, '', '', () => (item.model_no = 'NEW-1')));
  await finished();
  assert.deepEqual([item.model_no, other.dup], ['OLD-1', undefined]);
});

test('corrections follow one another, and a stop leaves the rest for later', async () => {
  const items = ['1', '2', '3'].map(no => judged(no));
  const { engine, steps, answered, finished } = withView(...items);
  const correct = (item: AutoItem) =>
    engine.rechecks.again(item, '', '', () => (item.model_no = `NEW-${item.no}`));
  // Not awaited yet: the second correction has to arrive while the first is under way. It is told
  // to wait its turn, and its model number is still the old one.
  const first = correct(items[0]!);
  assert.match((await correct(items[1]!)).message!, /끝나면 이어서/);
  assert.equal(items[1]!.model_no, 'OLD-1');
  assert.ok((await answered(first)).ok);
  await finished();
  assert.deepEqual(
    steps.filter(step => step.startsWith('done')),
    ['done 1', 'done 2'],
  );

  void correct(items[0]!);
  void correct(items[2]!);
  // The stop comes while the second correction is queued. Its new model number is applied all the
  // same, the old verdict is dropped, and the product waits for a later run.
  engine.run.stop();
  await advance(5000);
  assert.equal(engine.checking, false);
  assert.deepEqual([items[2]!.status, items[2]!.model_no, items[2]!.stage2], ['wait', 'NEW-3', undefined]);
});

test('ticked products are read mall by mall, each from a page of its own', async () => {
  const malls = ['musinsa', 'lfmall', 'musinsa', 'cm29'];
  const items = malls.map((mall, at) => judged(mall === 'cm29' ? 'c4' : `${at + 1}`, mall));
  const { engine, opened, answers, prefs, state, steps, answered, finished } = withView(...items);
  engine.head.read = async item => {
    // A product must be read while the view shows its own mall, otherwise the answers would come
    // from the wrong site.
    assert.equal(platformOf(state.url), item.platform);
    steps.push(`head ${item.no}`);
    return null;
  };
  // A block noted in an earlier run doesn't hold here: musinsa is still opened.
  engine.job.off = { musinsa: '어젯밤에 막혔어요.', kream: null };
  for (const item of items) {
    delete item.counted;
    // Forgetting counted and tallying again puts the four products into the totals once. Judging
    // them twice afterwards must leave those totals at 4.
    engine.records.tally(item);
  }
  // '1' is given twice and 'gone' doesn't exist, so four products remain.
  const numbers = ['1', '1', '2', '3', 'c4', 'gone'];
  const reply = await answered(engine.rechecks.picked(numbers));
  assert.match(reply.message!, /4개/);
  assert.match((await engine.rechecks.picked(numbers)).message!, /작업 중/);
  await finished();
  // Products '1' and '3' share a mall and are taken together, so three pages are opened for four
  // products.
  assert.deepEqual(opened, ['musinsa', 'lfmall', 'cm29']);
  assert.equal(steps.filter(step => step.startsWith('done')).length, 4);
  assert.ok((await answered(engine.rechecks.picked(numbers))).ok);
  await finished();
  const { counts, lane } = engine.job;
  assert.deepEqual([counts.found, counts.checked, counts.stage2_pass, lane.kream], [4, 4, 4, 4]);
  assert.match(engine.job.log.at(-1)!.text, /마쳤어요/);

  // With both markets switched off there is nothing to judge against. The reply sends the user to
  // the settings, and no row is touched.
  Object.assign(prefs, { useKream: false, usePoizon: false });
  answers[PATHS.fees] = () => ({ settings: {} });
  const before = structuredClone(items);
  assert.equal((await engine.rechecks.picked(['1'])).openSettings, true);
  assert.deepEqual(items, before);
  assert.match((await engine.rechecks.picked([])).message!, /체크/);
});
