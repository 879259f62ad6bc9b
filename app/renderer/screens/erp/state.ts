import {
  IS_OTHER_AMOUNT,
  type Ledger,
  type LedgerGroup,
  type LedgerItem,
  MOST_PIECES,
} from '../../../contract/ledger.ts';
import type { OrderMall } from '../../../contract/page.ts';

/** Texts as they were typed, money and counts too. */
export interface BuyRow {
  buy_date: string;
  shop: string;
  order_no: string;
  brand: string;
  model: string;
  name: string;
  size: string;
  qty: string;
  total_price: string;
  buy_fee: string;
  buy_ship: string;
  memo: string;
  /** Is not to be saved. */
  _skip?: boolean;
  /** On its way into the books: whether it is there, nobody has said yet. */
  _sent?: boolean;
  /** Stands for the order number that its line in a file lacks. */
  _no?: string;
  /** Collected from a mall's orders. */
  _ord?: { shop: OrderMall; option_no: string };
}

export interface Tile {
  state: 'reading' | 'done' | 'fail';
  text: string;
}

/** The purchases on their way into the books, the malls whose orders are collected, and the lines of the ledger. */
export const EB = {
  rows: [] as BuyRow[],
  source: 'manual' as 'manual' | 'csv',
  /** On their way into the books just now: nobody changes these before the answer. */
  sending: new Set<BuyRow>(),
  shops: [] as string[],
  ordSel: new Set<string>(['musinsa']),
  ordState: new Map<string, Tile>(),
  ordBusy: false,
  ordShop: null as OrderMall | null,
  items: [] as LedgerItem[],
  /** The ticked ones. */
  chk: new Set<number>(),
  /** Status word to label. */
  statuses: {} as Record<string, string>,
  /** The only one that is listed; all if empty. */
  group: '' as LedgerGroup | '',
};

/** The sales of a period. */
export const ES = {
  rows: [] as LedgerItem[],
  view: 'item' as 'item' | 'day' | 'month',
  months: null as [start: string, end: string] | null,
  res: null as Ledger | null,
};

/** Every digit of a text as one number; none without a digit, nor where that would be a wrong number. */
export const ebInt = (text: string): number | null => {
  if (IS_OTHER_AMOUNT.test(text)) return null;
  const digits = text.replace(/\D/g, '');
  return digits ? Number(digits) : null;
};

/** Nothing is typed there, or an amount. */
export const isAmount = (text: string) => !text.trim() || ebInt(text) !== null;

/** Of pieces, as many as a line may have. */
export const isCount = (text: string) => isAmount(text) && (ebInt(text) ?? 1) <= MOST_PIECES;

export const ebToday = () => new Date().toLocaleDateString('sv-SE');

export const ebBlank = (given: Partial<BuyRow> = {}): BuyRow => ({
  buy_date: ebToday(),
  shop: '',
  order_no: '',
  brand: '',
  model: '',
  name: '',
  size: '',
  qty: '1',
  total_price: '',
  buy_fee: '',
  buy_ship: '',
  memo: '',
  ...given,
});

/** It can be saved. */
export const ebFilled = ({ _skip, buy_date, qty, total_price, buy_fee, buy_ship, model, name }: BuyRow) =>
  !_skip &&
  /^\d{4}-\d{2}-\d{2}$/.test(buy_date) &&
  ebInt(total_price) !== null &&
  isCount(qty) &&
  isAmount(buy_fee) &&
  isAmount(buy_ship) &&
  `${model}${name}`.trim() !== '';

/** Something beside the day and the number of pieces was typed there. */
export const hasContent = (row: BuyRow) =>
  Object.entries(row).some(
    ([name, value]) => !['buy_date', 'qty', '_skip', '_sent', '_no'].includes(name) && value,
  );
