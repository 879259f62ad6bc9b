/** What can't be read must not keep others from their turn. */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { listScript } from '../../app/src/auto/list-page.ts';
import { makeLists } from '../../app/src/auto/lists.ts';
import { NOT_SOLD } from '../../app/src/auto/pages.ts';
import type { Pacing } from '../../app/src/auto/parts.ts';
import { SiteOff, Unanswered } from '../../app/src/auto/stops.ts';
import { makeVerdicts } from '../../app/src/auto/verdicts.ts';
import { advance, sleep } from '../../app/src/core/clock.ts';
import type { Page } from '../../shell/types.ts';
import { anEngine, LISTS } from './an-engine.ts';

const HOUR = 60 * 60_000;
/** A round takes no more than a part of what its list shows. */
const SHOWN = Array.from({ length: 30 }, (_, at) => String(at + 1));
const MOST = 10;

/** An engine with such a list. */
const atList = (...given: Parameters<typeof anEngine>) => {
  const one = anEngine(...given);
  const { engine, services, answers, steps } = one;
  const shown = { price: 100_000 };
  answers[PATHS.autoPolicy] = () => ({ limits: { urls_per_job: 1, items_per_url: MOST, slow_ms: HOUR } });
  services.getView = () =>
    ({
      alive: true,
      url: LISTS.musinsa,
      on: () => () => {},
      load: async () => {},
      run: async (text: string) => {
        if (text !== listScript('musinsa').text) return null;
        const lines = ['덩크 로우', `${shown.price.toLocaleString('ko-KR')}원`];
        return { ids: SHOWN, cards: Object.fromEntries(SHOWN.map(no => [no, { lines }])), h: 1000, y: 1000 };
      },
    }) as unknown as Page;
  engine.pacing = { srcStep: (_, step) => step() } as Partial<Pacing> as Pacing;
  engine.pages.forget = () => {};
  engine.lists = makeLists(engine);
  engine.verdicts = makeVerdicts(engine);
  engine.verdicts.extras = async () => {};
  /** How often each product was read. */
  const reads = () => SHOWN.map(no => steps.filter(step => step === `head ${no}`).length);
  const stop = async () => {
    engine.run.stop();
    await advance(3000);
  };
  one.add('musinsa');
  return { ...one, shown, reads, stop };
};
type AtList = ReturnType<typeof atList>;

const kreamIsOut = ({ engine: { stage1 } }: AtList) => {
  const { read } = stage1;
  stage1.read = async (market, ...what) => (market === 'kream' ? null : read(market, ...what));
};
const serverIsSilent = ({ engine: { head } }: AtList) => {
  const { read } = head;
  head.read = async item => {
    await read(item);
    throw new Unanswered('');
  };
};
/** As during maintenance, while its list goes on to show them. */
const mallHasNothing = ({ engine: { head } }: AtList) => {
  const { read } = head;
  head.read = async item => {
    await read(item);
    return NOT_SOLD;
  };
};

describe('what stays unread', () => {
  for (const breakIt of [kreamIsOut, serverIsSilent, mallHasNothing]) {
    it(`comes back twice, then once an hour, and all others get their turn: ${breakIt.name}`, async () => {
      const one = atList();
      breakIt(one);
      await one.engine.run.start(false);
      await advance(6 * HOUR);
      await one.stop();
      const counts = one.reads();
      assert.ok(Math.min(...counts) > 5 && Math.max(...counts) < 11, String(counts));
    });
  }

  it('lets the others pass, too, where a round takes longer than any rest', async () => {
    const one = atList();
    kreamIsOut(one);
    const { engine, reads, stop } = one;
    const { read } = engine.head;
    engine.head.read = async item => {
      await sleep(HOUR / 5);
      return read(item);
    };
    await engine.run.start(false);
    await advance(24 * HOUR);
    await stop();
    assert.ok(Math.min(...reads()) > 1, String(reads()));
  });

  it('lets them pass in the live scan, too, whose rounds are hours apart', async () => {
    const one = atList({ repeat: false }, 'scan');
    kreamIsOut(one);
    for (let round = 1; round <= 12; round++) {
      await one.engine.run.start(false);
      await advance(2 * HOUR);
    }
    const counts = one.reads();
    assert.ok(Math.min(...counts) > 1 && Math.max(...counts) < 7, String(counts));
  });

  it('no longer shuts its mall for all others', async () => {
    const { engine, reads, stop } = atList();
    const { read } = engine.head;
    engine.head.read = async item => {
      if (item.no !== SHOWN[0]) return read(item);
      engine.job.off.musinsa = '차단';
      throw new SiteOff('musinsa', '차단');
    };
    await engine.run.start(false);
    await advance(HOUR);
    await stop();
    assert.deepEqual(
      reads(),
      SHOWN.map((_, at) => Number(at > 0)),
    );
  });

  it('is read at once when its price changes, or when somebody starts anew', async () => {
    const one = atList();
    kreamIsOut(one);
    const { engine, shown, reads, stop } = one;
    await engine.run.start(false);
    await advance(HOUR);
    const all = reads();
    await advance(60_000);
    assert.deepEqual(reads(), all);
    shown.price = 90_000;
    await advance(90_000);
    const changed = reads();
    assert.ok(
      changed.every((count, at) => count > all[at]!),
      String([all, changed]),
    );
    await stop();
    await engine.run.start(false);
    await advance(30_000);
    await stop();
    assert.equal(reads().filter((count, at) => count > changed[at]!).length, MOST);
  });
});
