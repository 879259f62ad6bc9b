/** Watching the prices of the user's own asks on KREAM, and placing new ones. */
import type { PriceRow, RegRow } from '../price.ts';
import {
  anyRecord,
  type Convert,
  flag,
  ifGiven,
  list,
  listOf,
  number,
  numberElse,
  oneOf,
  optText,
  record,
  recordOrEmpty,
  wholeOrNone,
} from './convert.ts';
import { accountMode } from './kream.ts';
import { ask, type Loose, type Result } from './row.ts';

export type * from '../price.ts';

const priceKind = oneOf('ask', 'inv', 'pask', 'pinv');

const rowId = optText(13);

const REFUSED = { ok: false, message: '요청을 처리하지 못했어요. 로그인 상태를 확인해 주세요.' } as const;

export const PRICE = {
  kpriceWatch: ask<Result>('kprice:watch', REFUSED)(flag, priceKind),
  kpriceReload: ask('kprice:reload')(priceKind),
  kpriceRows: ask<PriceRow[]>('kprice:rows', [])(),
  kpriceSet: ask('kprice:set')(
    optText(60),
    recordOrEmpty({
      floor: ifGiven(wholeOrNone),
      ceil: ifGiven(wholeOrNone),
      step: ifGiven(number),
      raise: ifGiven(flag),
      auto: ifGiven(flag),
    }),
  ),
  kpriceChange: ask('kprice:change')(rowId),
  kpriceStop: ask('kprice:stop')(),
  kpriceSave: ask<Result<{ saved: number; queued: number; bad: { id: string; message: string }[] }>>(
    'kprice:save',
  )(listOf(record({ id: rowId, patch: anyRecord }), 300)),
  /** Product, size and price of an instant sale; and the row in which it was chosen, if it is an ask's. */
  kpriceSell: ask('kprice:sell')(optText(12), optText(40), number, rowId),
  kstoremList: ask<Result<{ items: Loose[]; counts: Loose; empty: boolean }>>('kstorem:list', REFUSED)(),
  kpriceDelete: ask('kprice:delete')(listOf(rowId, 300)),
  kpriceConv: ask('kprice:conv')(rowId, flag),
  kpriceNow: ask('kprice:now')(rowId),

  kregLookup: ask<Result<{ rows: RegRow[]; cached?: boolean }>>('kreg:lookup', REFUSED)(
    optText(300),
    accountMode,
  ),
  kregPlan: ask<Result<{ rows: RegRow[] }>>('kreg:plan')(list(60) as Convert<unknown[], Loose[]>),
  /** New asks and for how many days they stand. */
  kregPlace: ask<Result<{ queued: number; bad: { key: string; message: string }[] }>>('kreg:place')(
    list(60) as Convert<unknown[], Loose[]>,
    numberElse(180),
  ),
  kregRows: ask<RegRow[]>('kreg:rows', [])(),
};
