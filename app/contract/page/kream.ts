/** The user's own selling on KREAM: bids, bulk asks, storage applications, sales. */
import {
  type Convert,
  flag,
  listOf,
  numberElse,
  oneOf,
  optText,
  record,
  recordOrEmpty,
  texts,
  wholeOrNone,
  wordsOf,
} from './convert.ts';
import { ask, type Loose, type Result } from './row.ts';

/** Sells through the personal account or through the partner centre. */
export const accountMode = oneOf('personal', 'partner');
export type AccountMode = ReturnType<typeof accountMode>;

/** A sell bid on the user's own account. */
export interface BidRow extends Loose {
  id: string;
}
export interface AskRow extends Loose {
  key: string;
}
export interface SaleRow extends Loose {
  key: string;
}

/** The queue of storage applications. */
export interface StorageView {
  mode: AccountMode;
  rows: Loose[];
  busy: boolean;
  /** The other account's mode while a run goes on there. */
  other: AccountMode | '';
}

const oneOrTwoScreens: Convert<1 | 2, number | string | undefined> = value => (Number(value) === 1 ? 1 : 2);

export const KREAM = {
  kbidsLoad: ask('kbids:load')(),
  kbidsRows: ask<BidRow[]>('kbids:rows', [])(),
  kbidsSelect: ask<Result<{ ids: string[] }>>('kbids:select')(
    recordOrEmpty({
      keywords: optText(),
      models: optText(),
      excludes: optText(),
      expire_before: optText(),
      sizes: texts(),
      price_min: wholeOrNone,
      price_max: wholeOrNone,
    }),
  ),
  /** Bid ids and parallel workers. */
  kbidsDelete: ask('kbids:delete')(texts(20_000), numberElse(3)),
  kbidsStop: ask('kbids:stop')(),
  kbidsPause: ask('kbids:pause')(flag),

  kasksPick: ask('kasks:pick')(),
  kasksTemplate: ask('kasks:template')(),
  kasksRows: ask<{ file?: string; rows: AskRow[] }>('kasks:rows', { rows: [] })(),
  kasksClear: ask('kasks:clear')(),
  kasksStart: ask('kasks:start')(texts(10_000), numberElse(3)),
  kasksStop: ask('kasks:stop')(),
  kasksPause: ask('kasks:pause')(flag),
  kasksPickSize: ask<Result<{ queued?: true }>>('kasks:pickSize')(optText(20), optText(40)),

  kstoreList: ask<Partial<StorageView> & Pick<StorageView, 'rows'>>('kstore:list', { rows: [] })(accountMode),
  kstoreSearch: ask<Result<{ items: Loose[] }>>('kstore:search')(optText(60), accountMode),
  kstoreSizes: ask('kstore:sizes')(optText(12), accountMode),
  kstoreAdd: ask<Result<{ added: number; dup: number } & StorageView>>('kstore:add')(
    recordOrEmpty({
      pid: optText(12),
      name: optText(200),
      thumb: optText(500),
      picks: listOf(record({ size: optText(40), qty: numberElse(0) }), 200),
    }),
    accountMode,
  ),
  kstoreRemove: ask<Result<StorageView>>('kstore:remove')(texts(2000), accountMode),
  kstoreClearDone: ask<Result<StorageView>>('kstore:clearDone')(accountMode),
  /** Answers when the run has ended. */
  kstoreStart: ask<Result<StorageView>>('kstore:start')(texts(2000), oneOrTwoScreens, accountMode),
  kstoreStop: ask('kstore:stop')(),
  kstorePause: ask('kstore:pause')(flag),
  kstoreOrder: ask<Result<StorageView>>('kstore:order')(texts(2000), accountMode),
  kstoreHistoryDel: ask<Result<{ deleted: number }>>('kstore:historyDel')(texts(2000)),
  kstoreHistory: ask<Result<{ rows: Loose[]; qty: number }>>('kstore:history')(
    optText(10),
    optText(10),
    accountMode,
  ),

  ksalesLoad: ask<Result<{ rows: SaleRow[]; query: Loose; syncing: boolean; first: boolean }>>('ksales:load')(
    recordOrEmpty({ start: optText(10), end: optText(10), kinds: wordsOf('normal', 'storage') }),
  ),
  ksalesStop: ask('ksales:stop')(),
  ksalesRows: ask<{ rows: SaleRow[]; query?: Loose | null; busy?: boolean }>('ksales:rows', { rows: [] })(),
  /** Without keys every row is written. */
  ksalesXlsx: ask<Result<{ n: number }>>('ksales:xlsx')(texts(20_000)),
  ksalesReceipt: ask<Result<{ files: string[]; n: number; skipped: number }>>('ksales:receipt')(
    texts(20_000),
  ),
};
