/** Sales and offers of each market in the one form in which they are matched with the ledger. */
import type { MatchListing, MatchSale } from '../../contract/ledger.ts';
import type { PriceRow, SaleRow } from '../../contract/page.ts';
import type { PoizonAsk, PoizonSale } from './poizon-answers.ts';

/** Of KREAM's partner centre. */
export interface PartnerSale {
  ref: string;
  kind: string;
  /**
   * Only 'cancel' is told apart; `partnerSale` takes any other word as sold.
   */
  status: string;
  model?: string;
  name?: string;
  size?: string;
  price?: number | null;
  settle?: number | null;
  sale_at: string | null;
  settle_at: string | null;
}

const MOST_PIECES = 1000;

/**
 * Nothing is converted: a price that came as text, null or NaN is no amount, while 0 is one.
 */
const isAmount = (value: unknown): value is number => Number.isFinite(value);
/**
 * An unknown sum stays null, so that it isn't mistaken for a settlement of 0.
 */
const won = (value: unknown) => (isAmount(value) ? Math.round(value) : null);
const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text);
const isNamed = ({ model, name }: { model?: string; name?: string }) => Boolean(model || name);
const kindOf = (kind: string) => (kind === 'storage' ? 'storage' : 'normal');

const product = ({ model = '', name = '', size = '' }: { model?: string; name?: string; size?: string }) => ({
  model: model.slice(0, 60),
  name: name.slice(0, 300),
  size: size.slice(0, 40),
});

// ---- sales ----------------------------------------------------------------------------------------------

export const kreamSale = (row: SaleRow): MatchSale[] => {
  const { key, price, saleAt, settleAt, courier, invoice } = row;
  // A row that fails here gives an empty list. The key is refused, not cut, when it is too long,
  // since two cut keys could become the same. The settling day must be there, because `inParts`
  // sorts by it when the day of sale is null.
  if (!isNamed(row) || !isAmount(price) || !/^[\w:-]{1,60}$/.test(key) || !isDay(settleAt)) return [];
  return [
    {
      ref: key,
      kind: kindOf(row.kind),
      ...product(row),
      price: Math.round(price),
      settle: won(row.settle),
      sale_at: isDay(saleAt) ? saleAt : null,
      settle_at: settleAt,
      courier: courier.slice(0, 20),
      invoice: /^[A-Za-z\d-]{1,30}$/.test(invoice) ? invoice : '',
    },
  ];
};

export const partnerSale = (row: PartnerSale): MatchSale[] => {
  const { ref, price, sale_at, settle_at } = row;
  if (!isNamed(row) || !isAmount(price) || !settle_at) return [];
  return [
    {
      ref,
      kind: kindOf(row.kind),
      platform: 'kream',
      status: row.status === 'cancel' ? 'cancel' : 'sold',
      ...product(row),
      price,
      settle: isAmount(row.settle) ? row.settle : null,
      sale_at,
      settle_at,
    },
  ];
};

const COMPLETED = 4000;
/**
 * Found anywhere in the status text, and stronger than completion: an order with the code 4000
 * whose text has '환불' in it is still cancelled.
 */
const FAILURES = ['실패', '취소', '종료', '환불', '반품']; // noi18n

/**
 * The main number comes first and blanks drop out: 'A1' with 'B2, ,C3' becomes 'A1/B2/C3'.
 */
const numbersOf = ({ model, other }: PoizonSale) =>
  [model, ...other.split(',')]
    .map(number => number.trim())
    .filter(Boolean)
    .join('/');

export const poizonSale = (order: PoizonSale): MatchSale[] => {
  const { ref, kind, name, size, price, status_code, status_text, created, succeed, closed } = order;
  const hasFailed = FAILURES.some(word => status_text.includes(word));
  const isOver = status_code === COMPLETED || status_text.includes('거래 성공');
  // A completed order without a day of success falls back to the day it was created, as does one
  // still on its way.
  const day = (hasFailed ? closed : isOver ? succeed : null) ?? created;
  if (!isNamed(order) || !isAmount(price) || !day) return [];
  const sale = {
    ref: ref.slice(0, 60),
    kind,
    platform: 'poizon' as const,
    name,
    size: size.slice(0, 60),
    price,
    sale_at: day,
    settle_at: day,
  };
  // A cancelled sale keeps its price but has no settlement, and bears its main number alone.
  if (hasFailed) return [{ ...sale, status: 'cancel', model: order.model.slice(0, 120), settle: null }];
  const { settle, courier, invoice } = order;
  const status = isOver ? 'sold' : 'shipping';
  return [{ ...sale, status, model: numbersOf(order).slice(0, 120), settle: won(settle), courier, invoice }];
};

// ---- offers ---------------------------------------------------------------------------------------------

/** One that was only just placed has no number yet, and may still fail. */
export const kreamListing = (row: PriceRow): MatchListing[] => {
  const { kind, qty, price, sizeShow, size } = row;
  if (row.prov || !isNamed(row)) return [];
  // A quantity that is missing, zero or a fraction counts as one piece, and 2500 is cut to 1000. A
  // price of 0 becomes null. The size put after `...row` replaces the row's own.
  return [
    {
      kind: kind === 'inv' || kind === 'pinv' ? 'storage' : 'normal',
      ...product({ ...row, size: sizeShow || size }),
      qty: Number.isInteger(qty) && qty! > 0 ? Math.min(qty!, MOST_PIECES) : 1,
      price: isAmount(price) && price > 0 ? Math.round(price) : null,
    },
  ];
};

/**
 * Only the picture is taken off; the rest already has the form of an offer.
 */
export const poizonListing = ({ thumb, ...ask }: PoizonAsk): MatchListing => ask;
