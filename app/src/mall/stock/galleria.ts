/** Galleria tells what is left of an option when one picks it. Pages with a second choice are read as they stand. */
import type { RawStockRow } from '../records.ts';
import { GALLERIA_API } from '../sites/galleria.ts';
import { API_MAX, apiDone, apiPage, apiPostForm, careful } from '../stock-frame.ts';

const SECOND_CHOICE = /<li\s+id="opt_2_/;
const GOODS_TYPE = /goods_type_cd["']?\s*[:=]\s*["']?(\d{3})/;
const OPTION = /<li\s+id="opt_1_\d+"[^>]*?data-item_no="(\d{1,10})"[^>]*?data-opt_val_nm="([^"]{1,40})"/g;

export const galleriaStock = careful(async url => {
  const goods_no = /[?&]goods_no=(\d{5,15})/.exec(url)?.[1];
  if (!goods_no) return null;
  const page = GALLERIA_API.page.replace('{id}', goods_no);
  const html = await apiPage(page);
  if (!html || SECOND_CHOICE.test(html)) return null;
  const goods_type_cd = GOODS_TYPE.exec(html)?.[1] ?? '101';

  const rows: RawStockRow[] = [];
  for (const [, item_no = '', name = ''] of [...html.matchAll(OPTION)].slice(0, API_MAX)) {
    const answer = await apiPostForm(
      GALLERIA_API.stock,
      {
        opt_idx: '1',
        goods_no,
        item_no,
        opt_val_nm: name,
        opt_type: 'top',
        goods_type_cd,
        opt_val_nm1: name,
      },
      page,
    );
    const stock = answer?.[0];
    const isThere = stock?.[GALLERIA_API.state] === GALLERIA_API.inStock;
    // Without a count the size is left out: it may be sold out.
    rows.push([name, isThere ? Number(stock[GALLERIA_API.left]) : Number.NaN]);
  }
  return apiDone(rows);
});
