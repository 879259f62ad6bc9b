/** What the partner centre has sold, kept beside the history and shown with it. */

import type { SalesRange } from '../../../contract/kream.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { keepAwake } from '../../core/awake.ts';
import { ago, now } from '../../core/clock.ts';
import { read, write } from '../../core/store.ts';

const FILE = 'kream-partner-sales.json';
const HOUR_MS = 3_600_000;
const MOST = 3000;

/** A line of the partner centre's own list. */
export interface PartnerSale {
  /** Begins with `kp:`. */
  ref: string;
  kind: string;
  status: string;
  sale_at: string | null;
  settle_at: string | null;
  name?: string;
  model?: string;
  size?: string;
  price?: number | null;
  fee?: number | null;
  settle?: number | null;
  status_text?: string;
}

export interface Partner {
  isLinked: () => boolean;
  /** Reads its list of sales; null while nothing can. */
  soldList: SoldList | null;
}
type SoldList = () => Promise<{ ok: boolean; message?: string; partial?: boolean; rows?: PartnerSale[] }>;

interface Kept {
  at: number;
  rows: PartnerSale[];
}

const kept = (): Kept => {
  const { at, rows } = read<Partial<Kept>>(FILE, {});
  const isSale = (row: unknown): row is PartnerSale => isRecord(row) && typeof row.ref === 'string';
  return { at: Number(at) || 0, rows: Array.isArray(rows) ? rows.filter(isSale) : [] };
};

export const partnerSales = () => kept().rows;

/** What could not be read stays as it was. */
export const renewPartnerSales = async (soldList: SoldList): Promise<{ ok: boolean; message?: string }> => {
  try {
    const { ok, message, partial, rows } = await keepAwake(soldList);
    if (!ok || !rows) return { ok: false, message };
    // Where the reading was cut short, what it lacks is there all the same.
    const known = partial ? partnerSales() : [];
    const all = new Map([...known, ...rows].map(row => [row.ref, row]));
    write(FILE, { at: now(), rows: [...all.values()] });
    return { ok };
  } catch (error) {
    console.error('[ksales]', error);
    return { ok: false };
  }
};

let isRefreshing = false;

/** At most once an hour; answers whether something has changed. */
export const refreshPartnerSales = async ({ isLinked, soldList }: Partner): Promise<boolean> => {
  if (isRefreshing || !soldList || !isLinked() || ago(kept().at) < HOUR_MS) return false;
  isRefreshing = true;
  const { ok } = await renewPartnerSales(soldList);
  isRefreshing = false;
  return ok;
};

const number = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);
const text = (value: unknown, most: number) => (typeof value === 'string' ? value.slice(0, most) : '');

const rowOf = (sale: PartnerSale): SaleRow => {
  const fee = number(sale.fee);
  return {
    kind: sale.kind === 'storage' ? 'storage' : 'normal',
    key: `p:${sale.ref.slice(0, 60)}`,
    id: sale.ref.replace(/^kp:/, '').slice(0, 40),
    name: text(sale.name, 300),
    model: text(sale.model, 40),
    size: text(sale.size, 40),
    price: number(sale.price),
    fee: fee === null ? null : -Math.abs(fee),
    settle: number(sale.settle),
    saleAt: sale.sale_at ?? '',
    settleAt: sale.settle_at ?? '',
    courier: '',
    invoice: '',
    thumb: '',
    status: text(sale.status_text, 20) || '정산완료',
    seller: 'partner',
  };
};

export const readPartnerSales = ({ start, end, kinds }: SalesRange): SaleRow[] =>
  partnerSales()
    .filter(({ kind, status, settle_at: day }) => {
      const isAsked = kinds.includes(kind === 'storage' ? 'storage' : 'normal');
      return isAsked && status !== 'cancel' && day && day >= start && day <= end;
    })
    .slice(0, MOST)
    .map(rowOf);
