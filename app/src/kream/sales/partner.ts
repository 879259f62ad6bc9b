/** What the partner centre has sold, kept beside the history and shown with it. */

import type { SalesRange } from '../../../contract/kream.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { keepAwake } from '../../core/awake.ts';
import { ago, now } from '../../core/clock.ts';
import { read, write } from '../../core/store.ts';
import { earliest } from './database.ts';

const FILE = 'kream-partner-sales.json';
const HOUR_MS = 3_600_000;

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
/** `known`: the references of sales that need not be read again. */
type SoldList = (known: ReadonlySet<string>) => Promise<{
  ok: boolean;
  message?: string;
  partial?: boolean;
  rows?: PartnerSale[];
  total?: number;
}>;

interface Kept {
  at: number;
  rows: PartnerSale[];
  /** How many the centre has, where its oldest were never read; else 0. Earlier versions didn't note it. */
  total?: number;
}

const kept = (): Kept => {
  const { at, rows, total } = read<Partial<Kept>>(FILE, {});
  const isSale = (row: unknown): row is PartnerSale => isRecord(row) && typeof row.ref === 'string';
  return {
    at: Number(at) || 0,
    rows: Array.isArray(rows) ? rows.filter(isSale) : [],
    total: number(total) ?? undefined,
  };
};

export const partnerSales = () => kept().rows;

/** The first day of which sales are known, where the centre has older ones; else empty. */
const sinceIn = ({ rows, total = 0 }: Kept): string =>
  rows.length < total ? earliest(rows.map(({ settle_at }) => settle_at ?? '')) : '';
export const partnerSince = () => sinceIn(kept());

interface Renewal {
  ok: boolean;
  message?: string;
}

const renew = async (soldList: SoldList): Promise<Renewal> => {
  const before = kept();
  try {
    const known = new Set(before.rows.map(({ ref }) => ref));
    const { ok, message, partial, rows, total } = await keepAwake(() => soldList(known));
    if (!ok || !rows) return { ok: false, message };
    // Where the reading was cut short, what it lacks is there all the same.
    const all = new Map([...(partial ? before.rows : []), ...rows].map(row => [row.ref, row]));
    // Behind a sale that was known, all is known that was known then.
    const hasGap = partial && (before.total !== 0 || !known.has(rows.at(-1)?.ref ?? ''));
    write(FILE, { at: now(), rows: [...all.values()], total: hasGap ? total : 0 });
    return { ok };
  } catch (error) {
    console.error('[ksales]', error);
    return { ok: false };
  }
};

let renewing: Promise<Renewal> | null = null;
export const isRenewing = () => renewing !== null;

/** What could not be read stays as it was. Whoever comes while one runs gets the same one's result. */
export const renewPartnerSales = (soldList: SoldList): Promise<Renewal> => {
  renewing ??= renew(soldList).finally(() => {
    renewing = null;
  });
  return renewing;
};

/** At most once an hour; nothing where there was no need. */
export const refreshPartnerSales = async ({ isLinked, soldList }: Partner): Promise<Renewal | undefined> =>
  soldList && isLinked() && (isRenewing() || ago(kept().at) >= HOUR_MS)
    ? renewPartnerSales(soldList)
    : undefined;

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

export const readPartnerSales = ({ start, end, kinds }: SalesRange): { rows: SaleRow[]; since: string } => {
  const all = kept();
  const rows = all.rows.filter(({ kind, status, settle_at: day }) => {
    const isAsked = kinds.includes(kind === 'storage' ? 'storage' : 'normal');
    return isAsked && status !== 'cancel' && day && day >= start && day <= end;
  });
  return { rows: rows.map(rowOf), since: sinceIn(all) };
};
