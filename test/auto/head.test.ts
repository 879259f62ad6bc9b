/** What a product is taken for, and from where its model number comes. */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { type AutoModelsAnswer, PATHS } from '../../app/contract/server.ts';
import { Unanswered } from '../../app/src/auto/stops.ts';
import { anItem, aProduct, type Given, inTurn } from './a-product.ts';

const CARD = { name: '덩크 로우', brand: '나이키', price: 99_000, thumb: '' };
const BASIC = { name: '덩크 로우', brand_name: '나이키', style_no_raw: 'DD1391-100', thumb: '' };
const READ = { ok: true, ...BASIC, sale_price: 98_000, offline_only: false };
const FAILED = { error: 'fetch_failed', why: 'http500' };
const GONE = { error: 'gone' };

interface Row extends Given {
  item?: Partial<AutoItem>;
  models?: AutoModelsAnswer;
  stop?: [status: string, note: RegExp] | null;
  wanted?: Partial<AutoItem>;
  did: string[];
}

const KNOWN: AutoModelsAnswer = { models: { 1: 'DD1391-100' } };
const ASKED = 'ask models';
const unanswered = () => {
  throw new Unanswered();
};
const AGAIN = { cache: { 'basic musinsa:1': BASIC } };

const ROWS: Record<string, Row> = {
  'a card that shows it as sold out': {
    item: { platform: 'ssg', card: { ...CARD, soldOut: true } },
    stop: ['skip', /품절/],
    did: [],
  },
  'a card with all that is needed': {
    item: { platform: 'ssg', card: CARD },
    models: KNOWN,
    wanted: { listOnly: 1, price: 99_000, model_no: 'DD1391-100' },
    did: [ASKED],
  },
  'sold only in shops, as is known': {
    cache: { 'basic musinsa:1': { ...BASIC, offline_only: true } },
    stop: ['skip', /오프라인/],
    did: [],
  },
  'known, and its card shows the price': {
    item: { card: CARD },
    cache: { 'basic musinsa:1': BASIC },
    models: KNOWN,
    wanted: { name: '덩크 로우', price: 99_000, style_no_raw: 'DD1391-100' },
    did: [ASKED],
  },
  'gone for a moment': {
    reads: { basic: inTurn<object>(GONE, READ) },
    models: KNOWN,
    wanted: { price: 98_000 },
    did: ['read basic', 'read basic', ASKED],
  },
  'gone for good': {
    reads: { basic: () => GONE },
    stop: ['skip', /판매 종료/],
    did: ['read basic', 'read basic'],
  },
  'a mall that fails and fails': {
    reads: { basic: () => FAILED },
    stop: ['error', /\(http500\)$/],
    did: Array(4).fill('read basic'),
  },
  'a mall that refuses': {
    reads: { basic: () => ({ error: 'blocked', status: 403 }) },
    stop: ['error', /\(403\)$/],
    did: ['read basic'],
  },
  'a brand that the user does not want, though its model is known here': {
    item: { name: '덩크 로우', brand: '나이키' },
    local: 'KREAM-77',
    models: { skip_brand: ['1'] },
    stop: ['skip', /브랜드/],
    did: [ASKED],
  },
  'a listing that was chosen at KREAM, and words for POIZON': {
    item: { name: '덩크 로우' },
    models: {
      skip_kream: ['1'],
      picks: { 1: { kream: { value: 77, status: 'mine' }, q: { value: 'dunk low' } } },
    },
    wanted: { model_no: 'KREAM-77', model_manual: true, model_map: 'mine', kskip: undefined },
    did: [ASKED, 'poizon KREAM-77: dunk low'],
  },
  'a listing that was chosen at KREAM, and is of another model than the page says': {
    item: { name: '덩크 로우' },
    models: { ...KNOWN, picks: { 1: { kream: { value: 78, status: 'mine' } } } },
    wanted: { model_no: 'DD1391-200' },
    did: [ASKED],
  },
  'a number that stands only in the options': {
    item: { name: '덩크 로우' },
    server: {
      [PATHS.autoModels]: body =>
        (body as { items: { options?: string[] }[] }).items[0]!.options?.includes('DD1391-103 / 270')
          ? { models: { 1: 'DD1391-103' } }
          : {},
    },
    wanted: { model_no: 'DD1391-103', model_from: 'options' },
    did: [ASKED, ASKED],
  },
  'a number that was typed at a mall which the server calls by two names': {
    item: { name: '숄더백', platform: 'kolonmall' },
    server: {
      [PATHS.autoModels]: body =>
        (body as { platform: string }).platform === 'kolonmall'
          ? { models: { 1: 'DD1391-103' }, mapped: { 1: 'mine' } }
          : {},
    },
    wanted: { model_no: 'DD1391-103', mapped: 'mine' },
    did: [ASKED],
  },
  'no number at all': {
    item: { name: '숄더백', platform: 'hmall' },
    models: { queries: { 1: '슈프림 숄더백' } },
    reads: { page: () => FAILED },
    stop: ['no_model', /모델번호/],
    did: [ASKED, 'read page', 'read page'],
  },
  'judged before': {
    item: {
      name: '덩크 로우',
      model_no: 'DD1391-100',
      picks: {},
      sib_pending: [{ no: 2, name: '', price: 1 }],
    },
    did: ['siblings 1'],
  },
  'read again, and nothing else was said of it': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-103', picks: {} },
    models: KNOWN,
    wanted: { model_no: 'DD1391-103' },
    did: [ASKED],
  },
  'read again, and put right elsewhere since': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-100', picks: {} },
    models: { models: { 1: 'DD1391-103' }, mapped: { 1: 'mine' } },
    wanted: { model_no: 'DD1391-103', mapped: 'mine' },
    did: [ASKED, ASKED],
  },
  'read again, and another listing was chosen elsewhere since': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-100', picks: {} },
    models: { ...KNOWN, picks: { 1: { kream: { value: 78, status: 'mine' } } } },
    wanted: { model_no: 'DD1391-200' },
    did: [ASKED, ASKED],
  },
  'read again, and what was put right is taken back': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-103', picks: {}, model_manual: true, model_map: 'mine' },
    models: KNOWN,
    wanted: { model_no: 'DD1391-100', model_manual: undefined },
    did: [ASKED, ASKED],
  },
  'read again while the server can’t say what was put right': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-103', picks: {} },
    server: { [PATHS.autoModels]: unanswered },
    wanted: { model_no: 'DD1391-103' },
    did: [ASKED],
  },
  'read again, though the user wants nothing more of its brand': {
    ...AGAIN,
    item: { card: CARD, model_no: 'DD1391-103', picks: {}, mapped: 'mine' },
    models: { skip_brand: ['1'] },
    wanted: { model_no: 'DD1391-103' },
    did: [ASKED],
  },
};

describe('the head of a product:', () => {
  for (const [what, { item: given, models, stop = null, wanted = {}, did, ...world }] of Object.entries(
    ROWS,
  )) {
    it(what, async () => {
      const server = { [PATHS.autoModels]: () => models, ...world.server };
      const product = aProduct({ ...world, server });
      const { engine, settled } = product;
      engine.stock.read = async () => [{ size: '270', qty: 1, avail: true, opt: 'DD1391-103 / 270' }];
      const item = anItem(given ?? {});
      const answer = await settled(engine.head.read(item));
      assert.equal(answer?.status, stop?.[0]);
      assert.match(answer?.note ?? '', stop?.[1] ?? /^$/);
      if (answer?.status === 'no_model') assert.equal(answer.q, '슈프림 숄더백');
      for (const [name, value] of Object.entries(wanted)) assert.deepEqual(item[name as 'no'], value, name);
      assert.deepEqual(product.did, did);
    });
  }
});

it('what the server has no answer for is neither a model without a number nor a price that doesn’t pay', async () => {
  const silent = (body: unknown) => {
    if (JSON.stringify(body).includes('options') || !('items' in (body as object))) throw new Unanswered();
    return {};
  };
  const { engine } = aProduct({ server: { [PATHS.autoModels]: silent, [PATHS.autoCardBenefit]: silent } });
  engine.stock.read = async () => [{ size: '270', qty: 1, avail: true, opt: 'DD1391-103 / 270' }];
  await assert.rejects(engine.head.read(anItem({ name: '덩크 로우' })), Unanswered);
  await assert.rejects(engine.benefits.read(anItem({ platform: 'ssg', card: CARD })), Unanswered);
});
