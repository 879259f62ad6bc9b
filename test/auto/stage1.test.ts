/** What is taken for a market's answer, and what of it is told to others. */
import assert from 'node:assert/strict';
import { describe, it, test } from 'node:test';
import type { AutoItem, AutoPick, Market } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { makeGroups, sharedSizes, sharedTrades } from '../../app/src/auto/model-groups.ts';
import type { Pacing, Stage1 } from '../../app/src/auto/parts.ts';
import { makeStage1 } from '../../app/src/auto/stage1.ts';
import { advance } from '../../app/src/core/clock.ts';
import { anEngine } from './an-engine.ts';

const MODEL = 'DD1391-100';
const ITEM: AutoItem = { no: '1', url_i: 0, platform: 'musinsa', status: 'stage1', at: '', model_no: MODEL };
const LOGGED_OUT = { error: 'not_logged_in' };
const KREAM = { ok: true, data: { total_sales: 500 }, product_url: 'https://kream.co.kr/products/7' };
const TRADE = { size: '270', price: 90_000, date: '26/03/02', fast: false };
const TWO = { error: 'ambiguous', candidates: [{ id: '7' }, { id: '8' }] };

interface Asked {
  pick?: string;
  fresh?: boolean;
}

interface Row {
  market?: Market;
  pick?: AutoPick;
  /** What the server holds. */
  held?: object;
  guessed?: true;
  /** The user wants to know how it stands now. */
  anew?: true;
  /** The market's answers, one after the other. */
  reads?: object[];
  wanted: Partial<Stage1> | null;
  did?: string[];
}

const ROWS: Record<string, Row> = {
  'a listing that was said to be missing is not looked for': {
    pick: { v: '0', s: 'mine' },
    wanted: { total_sales: 0, none: true, match: 'mine' },
  },
  'others have read its price': {
    held: { kream: { instant_sell_price: 90_000 } },
    wanted: { instant_sell_price: 90_000 },
  },
  'others have read only its sales': {
    held: { kream: { total_sales: 400 } },
    reads: [KREAM],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true },
    did: ['read', `put ${MODEL}`],
  },
  'the user has chosen another listing when he looked the model up himself': {
    reads: [{ ...KREAM, noShare: true }],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true, match: 'mine' },
    did: ['read'],
  },
  'another listing could not be read': {
    reads: [{ ...KREAM, noShare: true, isUnsure: true }],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true, match: 'unsure' },
    did: ['read'],
  },
  'the user looks at it again': {
    anew: true,
    reads: [KREAM],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true },
    did: ['read anew', `put ${MODEL}`],
  },
  'nobody may bid for it': {
    market: 'poizon',
    held: { poizon: { bid_closed: true, avg_30d: 100_000 } },
    wanted: { bid_closed: true, avg_30d: 100_000 },
  },
  'a chosen listing': {
    pick: { v: '7', s: 'confirmed' },
    reads: [{ ...KREAM, product_url: undefined }],
    wanted: { total_sales: 500, match: 'confirmed', product_url: KREAM.product_url, fresh: true },
    did: ['read 7', 'put KREAM.7'],
  },
  'others have settled which of two it is': {
    reads: [TWO, KREAM],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true, match: 'shared' },
    did: ['read', 'read 8'],
  },
  'nobody has settled it, and the server names the likeliest': {
    guessed: true,
    reads: [TWO, KREAM],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true, match: 'default' },
    did: ['read', 'read 8'],
  },
  'a login that has lapsed': {
    reads: [LOGGED_OUT, { ...KREAM, cached: true }],
    wanted: { total_sales: 500, product_url: KREAM.product_url, fresh: true },
    did: ['read', 'relogin', 'read'],
  },
  'a login that can’t be renewed': {
    reads: [LOGGED_OUT, LOGGED_OUT],
    wanted: null,
    did: ['read', 'relogin', 'read', 'login_required'],
  },
  'prices without sales, because the portal wants a login': {
    market: 'poizon',
    reads: [{ ok: true, data: { cn_price: 1 }, via_api: 'not_logged_in' }, { error: 'fail' }],
    wanted: null,
    did: ['read', 'relogin', 'read'],
  },
  'the market does not have it': {
    market: 'poizon',
    reads: [{ error: 'nomatch' }],
    wanted: { sales_30d_global: 0, sales_30d_kr: 0, none: true },
    did: ['read'],
  },
  'the market keeps us out': { reads: [{ error: 'blocked' }], wanted: null, did: ['read', 'captcha'] },
};

describe('a look for a model:', () => {
  for (const [says, row] of Object.entries(ROWS)) {
    const { market = 'kream', pick, held = {}, anew = false, reads = [], wanted, did = [] } = row;
    it(says, async () => {
      const { engine, services, answers } = anEngine();
      const done: string[] = [];
      engine.anew = anew;
      const next = async ({ pick: chosen, fresh }: Asked) => {
        done.push(`read${chosen ? ` ${chosen}` : ''}${fresh ? ' anew' : ''}`);
        return reads.shift() ?? assert.fail('one reading too many');
      };
      Object.assign(services.market, {
        kream: (...[, , , options]: [string, unknown, unknown, Asked]) => next(options),
        poizon: (...[, , options]: [string, unknown, Asked]) => next(options),
        takeNavMax: () => 0,
        putSingleCache: async (key: string) => void done.push(`put ${key}`),
        cfg: { kreamSearch: () => 'https://kream.co.kr/search' },
        isPseudo: () => false,
      });
      services.picks = {
        keepModel: () => {},
        pickKeyOf: (name, value) => `${name.toUpperCase()}.${value}`,
        sharedPick: async () => ({ status: row.guessed ? 'default' : 'shared', value: '8' }),
      };
      for (const key of [MODEL, 'KREAM.7']) answers[PATHS.marketCache + key] = () => held;
      engine.pacing = {
        permit: async () => ({ allowed: true, shared: true }),
        untilFree: (_, read) => read(),
        waitTurn: async () => {},
        markTurn: () => {},
        relogin: async () => done.push('relogin') > 0,
        report: async (_, kind) => {
          done.push(kind);
          return { action: 'go_on' };
        },
      } as Partial<Pacing> as Pacing;
      const item = { ...ITEM, ...(pick && { picks: { [market]: pick } }) };
      assert.deepEqual(await makeStage1(engine).read(market, MODEL, item), wanted);
      assert.deepEqual(done, did);
    });
  }
});

test('what is read of a model serves its other products for half an hour, but not a chosen listing', async () => {
  const { engine, services, asked } = anEngine();
  services.market.isPseudo = () => false;
  const { group, putGroup, share } = makeGroups(engine);
  putGroup('kream', ITEM, { s1: { total_sales: 5 } });
  const other = { ...ITEM, no: '2', model_no: MODEL.toLowerCase() };
  assert.deepEqual(group('kream', other), { s1: { total_sales: 5 } });
  assert.equal(group('poizon', other), null);
  assert.equal(group('kream', { ...other, picks: { kream: { v: '7', s: 'mine' } } }), null);
  const onKream = (match: string) => ({ ...other, kream: { match } as AutoItem['kream'] });
  assert.equal(group('kream', onKream('unsure')), null);
  for (const match of ['mine', 'default']) share('kream', onKream(match), { trades: [TRADE] });
  assert.deepEqual(asked, []);
  share('kream', other, { trades: [TRADE] });
  assert.deepEqual(asked, [PATHS.trades + MODEL]);
  await advance(31 * 60_000);
  assert.equal(group('kream', other), null);
});

test('others are told only what still holds for them later', () => {
  const { size, price, date } = TRADE;
  assert.deepEqual(sharedTrades([TRADE, { ...TRADE, price: 0 }]), {
    kream: { trades: [{ size, price, date }] },
  });
  assert.equal(sharedTrades([TRADE, { ...TRADE, date: '3일 전 ' }]), null);
  const sizes = sharedSizes({
    cn_sizes: [
      { size, price: null },
      { size: '', price },
    ],
    size_sales: null,
  });
  assert.deepEqual(sizes, { poizon: { cn_sizes: [{ size, price: null }] } });
});
