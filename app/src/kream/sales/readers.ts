/** What KREAM's pages and answers say of a sale, as a row of the history. */
import type { SaleRow } from '../../../contract/page.ts';
import { valueAt } from '../../core/value-at.ts';
import { SALE } from '../marks/finished-sales.ts';
import { ITEM } from '../marks/stored-sales.ts';

// biome-ignore lint/suspicious/noExplicitAny: KREAM's answers
type Json = any;

// ---- values ---------------------------------------------------------------------------------------------

const HOURS_AHEAD = 9 * 3_600_000;

/** The first day in a text: `24.05.03 14:05` and `2024/5/3` are 2024-05-03. */
export const ymd = (text: unknown): string => {
  const found = /(?<!\d)(\d{2,4})[./-](\d{1,2})[./-](\d{1,2})(?!\d)/.exec(String(text ?? ''));
  if (!found) return '';
  const [, year = '', month = '', day = ''] = found;
  return `${year.length === 2 ? '20' : ''}${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
};

/** The day in Korea at that time. */
export const kstDay = (value: unknown): string => {
  if (value === null || value === undefined || value === '') return '';
  const at = new Date(value as string).getTime();
  return Number.isFinite(at) ? new Date(at + HOURS_AHEAD).toISOString().slice(0, 10) : '';
};

/** `- 9,500원` is -9500; nothing where there is no number. */
const won = (text: unknown): number | null => {
  const found = /(-\s*)?(\d[\d,]*)\s*원?/.exec(String(text ?? ''));
  if (!found) return null;
  const amount = Number(found[2]!.replaceAll(',', ''));
  return found[1] ? -amount : amount;
};

const num = (value: unknown): number | null =>
  value === null || value === undefined || value === '' || !Number.isFinite(Number(value))
    ? null
    : Number(value);
const cut = (value: unknown, most: number): string => String(value ?? '').slice(0, most);

// ---- an ordinary sale -----------------------------------------------------------------------------------

export interface ListedSale {
  id: string;
  status: string;
  name: string;
  size: string;
  thumb: string;
  date: string;
}

const isModel = (text = '') =>
  /^[A-Z\d][A-Z\d /.-]{2,40}$/.test(text) && /\d/.test(text) && !text.includes('SIZE');
/** Two parts, as most brands write it. */
const TWO_PARTS = /^[A-Z\d]{2,12}[-/ ][A-Z\d]{2,8}$/;

/** From the lines of a sale's own page. */
export const parseNormal = (lines: string[]) => {
  const find = (pattern: string) => lines.findIndex(line => new RegExp(pattern).test(line));
  const after = (pattern: string) => {
    const place = find(pattern);
    return place < 0 ? '' : (lines[place + 1] ?? '');
  };
  const above = lines[find(SALE.product) - 2];
  const model = isModel(above)
    ? above!
    : (lines.slice(1, 6).find(line => TWO_PARTS.test(line) && isModel(line)) ?? '');
  const parcel = lines
    .slice(Math.max(0, find(SALE.shipping)))
    .map(line => new RegExp(SALE.parcel).exec(line))
    .find(Boolean);
  return {
    id: new RegExp(SALE.order).exec(lines[0] ?? '')?.[1] ?? '',
    model,
    price: won(after(SALE.price)),
    fee: won(after(SALE.fee)),
    settle: won(after(SALE.settle)),
    saleAt: ymd(after(SALE.soldAt)),
    settleAt: ymd(after(SALE.settledAt)),
    courier: parcel?.[1] ?? '',
    invoice: parcel?.[2] ?? '',
  };
};

const NOTHING_READ = {
  id: '',
  model: '',
  price: null,
  fee: null,
  settle: null,
  saleAt: '',
  settleAt: '',
  courier: '',
  invoice: '',
};
/** Rows of an earlier form lack it. */
export const FORM = 2;

/** A settled sale has both: without, its page had not come whole. */
export const hasAmounts = ({ price, settle }: Pick<SaleRow, 'price' | 'settle'>) =>
  price !== null && settle !== null;

/** Without lines its page could not be read: it is looked at again another time. */
export const normalRow = (listed: ListedSale, lines: string[] | null): SaleRow => {
  const read = lines ? parseNormal(lines) : NOTHING_READ;
  return {
    ...read,
    kind: 'normal',
    key: `n:${listed.id}`,
    id: read.id || listed.id,
    name: listed.name,
    size: listed.size,
    thumb: listed.thumb,
    settleAt: read.settleAt || ymd(listed.date),
    status: '정산완료',
    partial: !hasAmounts(read),
    mv: FORM,
  };
};

// ---- a sale from storage --------------------------------------------------------------------------------

export const storageRow = (item: Json): SaleRow => {
  const price = num(valueAt(item, ITEM.paidPrice)) ?? num(valueAt(item, ITEM.price));
  const settle = num(valueAt(item, ITEM.payout));
  const id = cut(valueAt(item, ITEM.id), 40);
  const thumb = cut(valueAt(item, ITEM.thumb), 500);
  return {
    kind: 'storage',
    key: `s:${id}`,
    id,
    name: cut(valueAt(item, ITEM.name) || valueAt(item, ITEM.otherName), 300),
    model: cut(valueAt(item, ITEM.model), 40),
    size: cut(valueAt(item, ITEM.size) || valueAt(item, ITEM.otherSize), 40),
    price,
    fee: price === null || settle === null ? null : settle - price,
    settle,
    saleAt: kstDay(valueAt(item, ITEM.soldAt)),
    settleAt: kstDay(valueAt(item, ITEM.settledAt)),
    courier: cut(valueAt(item, ITEM.courier), 20),
    invoice: cut(valueAt(item, ITEM.invoice), 30).replace(/[^\dA-Za-z-]/g, ''),
    status: '정산완료',
    thumb: thumb.startsWith('https://') ? thumb : '',
  };
};
