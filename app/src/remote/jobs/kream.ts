/**
 * The KREAM tools from the phone: what each act needs, checked before a tool sees it.
 * For the phone: noi18n.
 */
import { type Loose, refuse } from '../../../contract/page.ts';
import type { KreamArea } from '../../../contract/server.ts';
import { kreamTools } from '../kream-tools.ts';
import { dateIn, failure, type Handler, listOf, TOO_OLD, textIn } from './task.ts';

/** What the act gets; a text says what is missing. */
type Take = (params: Loose) => Loose | string;
const nothing: Take = () => ({});

const record = (value: unknown): Loose =>
  typeof value === 'object' && value !== null ? (value as Loose) : {};
const isCount = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value >= 1;
const wonIn = (value: unknown) =>
  typeof value === 'number' && value >= 0 && value <= 1_000_000_000 ? value : null;
const productIn = (value: unknown) => (typeof value === 'string' && /^\d{1,12}$/.test(value) ? value : '');
const keysIn = (value: unknown, most: number) =>
  listOf(value)
    .filter(key => typeof key === 'string' && /^[A-Za-z0-9_-]{1,40}$/.test(key))
    .slice(0, most);

const pause: Take = ({ on }) => ({ on: on === true });
/** The user has seen how many it will be, and said yes. */
const confirmed =
  (message: string): Take =>
  ({ confirm, expect }) =>
    confirm === true && isCount(expect) ? { confirm, expect } : message;

const BAD_PRODUCT = '상품 번호가 올바르지 않습니다.';
const NO_KEYS = '신청 목록에서 상품을 골라 주십시오.';

const ACTS: Record<KreamArea, Record<string, Take>> = {
  sales: {
    load: params => {
      const [start, end] = [dateIn(params.start), dateIn(params.end)];
      const kinds = listOf(params.kinds).filter(kind => kind === 'normal' || kind === 'storage');
      return start && end && kinds.length
        ? { start, end, kinds }
        : '조회할 기간과 판매 유형을 골라 주십시오.';
    },
    rows: nothing,
  },
  storage: {
    list: nothing,
    search: params => {
      const q = textIn(params.q, 60);
      return q.length >= 2 ? { q } : '검색어를 2글자 이상 넣어 주십시오.';
    },
    sizes: params => {
      const pid = productIn(params.pid);
      return pid ? { pid } : BAD_PRODUCT;
    },
    add: params => {
      const pid = productIn(params.pid);
      if (!pid) return BAD_PRODUCT;
      const { thumb } = params;
      const isPicture = typeof thumb === 'string' && /^https:\/\/[^\s"'<>]{1,490}$/.test(thumb);
      const picks = listOf(params.picks)
        .slice(0, 50)
        .map(record)
        .map(({ size, qty }) => ({ size: textIn(size, 40), qty }))
        .filter(({ size, qty }) => size && Number.isInteger(qty) && isCount(qty) && qty <= 99);
      if (!picks.length) return '사이즈와 수량을 골라 주십시오.';
      return { pid, name: textIn(params.name, 200), thumb: isPicture ? thumb : '', picks };
    },
    remove: params => {
      const keys = keysIn(params.keys, 200);
      return keys.length ? { keys } : NO_KEYS;
    },
    start: params => {
      if (params.confirm !== true) return '보관 신청을 시작하려면 먼저 확인해 주십시오.';
      const keys = keysIn(params.keys, 100);
      return keys.length ? { confirm: true, keys } : NO_KEYS;
    },
    stop: nothing,
    pause,
    pending: nothing,
    cancel: ({ order, confirm }) =>
      typeof order === 'string' && /^[A-Za-z0-9-]{4,30}$/.test(order) && confirm === true
        ? { order, confirm }
        : '취소할 신청을 다시 확인해 주십시오.',
  },
  bids: {
    state: nothing,
    load: nothing,
    select: params => ({
      keywords: textIn(params.keywords, 300),
      excludes: textIn(params.excludes, 300),
      models: textIn(params.models, 600),
      sizes: listOf(params.sizes)
        .map(size => textIn(size, 20))
        .filter(Boolean)
        .slice(0, 30),
      price_min: wonIn(params.price_min),
      price_max: wonIn(params.price_max),
      expire_before: dateIn(params.expire_before) || null,
    }),
    delete: confirmed('삭제할 입찰 수를 다시 확인해 주십시오.'),
    stop: nothing,
    pause,
  },
  asks: {
    state: nothing,
    load: params => {
      const rows = listOf(params.rows)
        .slice(0, 300)
        .map(record)
        .map(({ model, size, price, days }) => ({
          model: textIn(model, 80),
          size: textIn(size, 80),
          price: textIn(price, 80),
          days: textIn(days, 80),
        }))
        .filter(({ model, size, price }) => model && size && price);
      return rows.length ? { rows } : '모델번호·사이즈·가격이 있는 줄을 넣어 주십시오.';
    },
    start: confirmed('등록할 입찰 수를 다시 확인해 주십시오.'),
    stop: nothing,
    pause,
    clear: nothing,
  },
};

export const kream: Handler<Loose> = async (params, task) => {
  const { run } = kreamTools;
  const area = String(params.area) as KreamArea;
  const acts = Object.hasOwn(ACTS, area) ? ACTS[area] : {};
  const act = String(params.act);
  if (!run || !Object.hasOwn(acts, act)) return refuse(TOO_OLD);
  const taken = acts[act]!(params);
  if (typeof taken === 'string') return refuse(taken);
  const answer = await run({ area, act, ...taken }, task.progress);
  if (!answer.ok) return failure(answer, '처리하지 못했습니다.');
  return { ok: true, result: { ...answer.result, area } };
};
