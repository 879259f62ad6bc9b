/** The sizes of a product, as the search lists them under its row. */
import type { Page } from '../../../../shell/types.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn, waitFor } from '../../core/page-script.ts';
import type { Diag } from '../records.ts';
import { cheapest } from '../size-entries.ts';
import { ROW, SIZES } from './marks.ts';
import { placeOf } from './rows.ts';
import { searchAnew } from './search.ts';
import { cellOf, isOpen, press, type RawTable, scrollSizes, sizesScript } from './table.ts';

/** What the portal shows of one size. */
export interface SkuRow {
  sku: string;
  size: string;
  /** Price that buyers in China see, average price, sales everywhere and by sellers in Korea. */
  cn: string;
  avg: string;
  sales: string;
  local: string;
  bidOk: boolean;
}

const LIST_MS = 6000;
const LIST_POLL_MS = 150;
const READ_MS = 3000;
const ROUNDS = 25;
const ROUND_MS = 120;

const rowsIn = (table: RawTable): SkuRow[] =>
  table.rows.map(row => {
    const cell = (column: 'size' | 'cn' | 'avg' | 'sales' | 'local') => cellOf(table, row, column) ?? '';
    const size = (cell('size') || (row.cells.find(text => text) ?? '')).split(/SKU[\s_]*ID/i)[0]!.trim();
    return {
      sku: ROW.sku.exec(row.cells.join('\n'))?.[1] ?? (row.key || size),
      size,
      cn: cell('cn'),
      avg: cell('avg'),
      sales: cell('sales'),
      local: cell('local'),
      bidOk: isOpen(row),
    };
  });

/** Null when the list could not be opened or read. */
export const readSkuRows = async (
  page: Page,
  key: string,
  spu: string,
  diag: Diag,
  isNew = false,
): Promise<SkuRow[] | null> => {
  const start = uptime();
  const product = await placeOf(page, key, spu);
  const opened = product ? await press(page, product, SIZES) : 'norow';
  if (opened === 'done' && !isNew) {
    // The list has stood there since an earlier search, with the prices of then.
    await searchAnew(page, key, spu, diag);
    return readSkuRows(page, key, spu, diag, true);
  }
  if (!product || (opened !== 'clicked' && opened !== 'done')) {
    diag.steps.push(`sku:${opened}`);
    return null;
  }
  const script = sizesScript(product.place);
  let table = await waitFor(page, script, LIST_MS, LIST_POLL_MS);
  // Without the column of prices it is another list than we know.
  if (!table || cellOf(table, table.rows[0]!, 'cn') === null) {
    diag.steps.push(`sku:${opened}:none:${uptime() - start}ms`);
    return null;
  }
  const rows = new Map<string, SkuRow>();
  for (let round = 0; round < ROUNDS; round++) {
    for (const row of rowsIn(table)) rows.set(row.sku, row);
    if (!(await scrollSizes(page, product.place))) break;
    await sleep(ROUND_MS);
    table = (await evalIn(page, script, READ_MS)) ?? table;
  }
  diag.steps.push(`sku:${opened}:${rows.size}:${uptime() - start}ms`);
  return [...rows.values()];
};

const COUNT = 12;

/** A size with its prices in won, as the rest of the program uses it. */
export const skuOut = (rows: SkuRow[]) =>
  rows.map(({ size, cn, avg, sales, local, bidOk }) => ({
    size: size
      .replace(/\s*\([^()]*\)\s*$/, '')
      .trim()
      .replace(/^(?:.*\s)?KR\s*/i, ''),
    price: wonCell(cn),
    avg: wonCell(avg),
    sales: sales.slice(0, COUNT),
    local: local.slice(0, COUNT),
    bidOk,
  }));

/** The first amount with a won sign. Nothing is sold for nothing: zero stands for a missing price. */
export const wonCell = (text: string | null): number | null => {
  const amount = /[₩￦]\s*([\d,]*\d[\d,]*)/.exec(text ?? '')?.[1];
  return Number(amount?.replaceAll(',', '')) || null;
};

/** Prices and sales by size, of the sizes that have them. */
export const bySize = (rows: SkuRow[]) => {
  const skus = cheapest(skuOut(rows));
  return {
    sizes: skus.filter(({ price }) => price !== null).map(({ size, price }) => ({ size, price })),
    size_sales: skus.map(({ size, sales, local, avg }) => ({ size, sales, local, avg })),
  };
};
export type SizeSales = ReturnType<typeof bySize>['size_sales'];
