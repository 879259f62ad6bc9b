/** The market figures of a product, as its row in the search gives them. */
import type { PoizonData } from '../../../contract/page/product.ts';
import type { Taken, Values } from './rows.ts';
import { wonCell } from './skus.ts';

/** `<5` counts as 5, `1,000+` as 1,000. */
export const qtyCell = (cell: string | null): { n: number | null; text: string | null } => {
  // NFKC turns full-width digits and signs into ASCII, so `＜５` is read like `<5`.
  const text = (cell ?? '').normalize('NFKC').replace(/\s/g, '');
  const count = /^<(\d+)$/.exec(text)?.[1] ?? /^([\d,]*\d[\d,]*)\+?$/.exec(text)?.[1];
  // `count` is still a string here, so `0` passes as a real zero; null, blank or other text such
  // as `1.2k` gives null for both.
  return count ? { n: Number(count.replaceAll(',', '')), text } : { n: null, text: null };
};

export const priceIn = ([, cn]: Values) => wonCell(cn);

export const figuresOf = ({ spu, bidOk, vals }: Taken): PoizonData => {
  // Goes by position: the skipped second value is the price that `priceIn` takes from the same
  // tuple.
  const [avg, , sales, local] = vals;
  const [all, kr] = [qtyCell(sales), qtyCell(local)];
  return {
    avg_30d: wonCell(avg),
    cn_price: priceIn(vals),
    sales_30d_global: all.n,
    sales_30d_global_text: all.text,
    sales_30d_kr: kr.n,
    sales_30d_kr_text: kr.text,
    spu_id: spu || null,
    ...(!bidOk && { bid_closed: true }),
  };
};
