/** Watched asks: what is known of each, how far its price may go, and what the program tells the page about them. */

/** Asks or warehouse goods, each on the personal account or at the partner centre. */
export type PriceKind = 'ask' | 'inv' | 'pask' | 'pinv';
interface OfKind {
  kind: PriceKind;
}
export const isStored = ({ kind }: OfKind): boolean => kind === 'inv' || kind === 'pinv';
/** It stands at the partner centre, not on the personal account. */
export const isPartner = ({ kind }: OfKind): boolean => kind === 'pask' || kind === 'pinv';

/** What the user has set for an ask. */
export interface RowSettings {
  floor: number | null;
  ceil: number | null;
  step: number;
  /** Kept in old files, without effect. */
  raise: boolean;
  /** Takes part in the competition for the lowest price. */
  auto: boolean;
}
export const STEPS = [1000, 2000, 3000, 5000, 10_000] as const;
export const MIN_PRICE = 20_000;

/** What the user has entered for an ask. A bound that is null is taken away; a price that is null changes nothing. */
export interface PricePatch {
  price?: number | null;
  floor?: number | null;
  ceil?: number | null;
  step?: number;
}

export type PriceState =
  | ''
  | 'changing'
  | 'done'
  | 'fail'
  | 'need'
  | 'deleting'
  | 'delfail'
  | 'conv'
  /** The competition waits until the user's asks in his other account are known. */
  | 'held'
  /** A piece was sold at once, and KREAM still offers it. */
  | 'remains'
  /** The user has entered another price, and was gone before its turn came. */
  | 'dropped';

export interface MarketSale {
  price: number;
  when: string;
  fast: boolean;
}
export interface Volume {
  /** Trades of the last thirty days. */
  n30: number;
  /** How the server has counted: 'estimated' is not exact. */
  mode: string | null;
  last_price: number | null;
  last_at: string | null;
  last_fast: boolean;
}

/** What the maker's server makes of an ask and its market. */
export interface PricePlan {
  /** Whether the price should go to `target` now. */
  change?: boolean;
  target: number | null;
  /** In words for the user. */
  reason?: string;
  /** At the plan's price. */
  payout?: number | null;
  /** The recommended price and what it would bring; where there is none, `label` says so. */
  rec?: number | null;
  target_payout?: number | null;
  label?: string;
  /** How the note is shown. */
  status?: string;
  [more: string]: unknown;
}

/** An ask as the page shows it. */
export interface PriceRow extends RowSettings {
  id: string;
  kind: PriceKind;
  /** Just placed, and not seen in a list yet. */
  prov: boolean;
  sizeShow: string;
  invLabel: string;
  q95: boolean;
  rank: number | null;
  oid: string;
  conv: boolean;
  /** Waits at the partner centre without an ask. */
  wait: boolean;
  invState: string;
  lastPrice: number | null;
  qty: number | null;
  /** Under which its settings are kept. */
  key: string;
  pid: string;
  name: string;
  model: string;
  brand: string;
  size: string;
  thumb: string;
  price: number | null;
  payout: number | null;
  /** The lowest asks of the size: normal, delivered at once, of second quality; and the highest bid. */
  normal: number | null;
  fast: number | null;
  f95: number | null;
  bid: number | null;
  sales: MarketSale[];
  vol: Volume | null;
  plan: PricePlan | null;
  /** When its market was read; 0: never. */
  at: number;
  state: PriceState;
  note: string;
}

export type PriceUpdate =
  | { type: 'rows'; rows: PriceRow[]; busy: string; msgs: Record<PriceKind, string> }
  | { type: 'msg'; msg: string; kind: PriceKind; busy: string }
  | {
      type: 'reg';
      rows: RegRow[];
      busy: boolean;
      msg?: string;
      batchDone?: {
        key: string;
        size: string;
        price: number;
        model: string;
        name: string;
        ok: boolean;
        note: string;
      }[];
    };

/** One size of the registration card. */
export interface RegRow
  extends RowSettings,
    Pick<
      PriceRow,
      'pid' | 'name' | 'model' | 'brand' | 'size' | 'thumb' | 'sales' | 'plan' | 'state' | 'note'
    >,
    Pick<PriceRow, 'normal' | 'fast' | 'f95' | 'bid'> {
  /** Product and size. */
  key: string;
  category: string;
  /** Found at the partner centre, and placed there. */
  seller?: 'partner';
  sizeShow?: string;
  /** The lowest ask of any kind. */
  ask: number | null;
  vol: Pick<Volume, 'n30' | 'mode'> | null;
}

/** The lowest ask that stands against this one. */
export const rivalOf = (row: Pick<PriceRow, 'kind' | 'q95' | 'normal' | 'fast' | 'f95'>): number | null => {
  if (!isStored(row)) return row.normal;
  return row.q95 ? row.f95 : row.fast;
};
