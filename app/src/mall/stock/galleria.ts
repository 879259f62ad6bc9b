/** Galleria tells what is left of an option when one picks it. Pages with a second choice are read as they stand. */
import { withSurcharges } from '../page-reader/source.ts';
import type { RawStockRow } from '../records.ts';
import { GALLERIA_API } from '../sites/galleria.ts';
import { API_MAX, apiDone, apiPage, apiPostForm, careful, named } from '../stock-frame.ts';

export const galleriaStock = careful(async url => {
  const id = GALLERIA_API.id.exec(url)?.[1];
  if (!id) return null;
  const page = GALLERIA_API.page.replace('{id}', id);
  const html = await apiPage(page);
  if (!html || GALLERIA_API.secondChoice.test(html)) return null;
  const kind = GALLERIA_API.kind.exec(html)?.[1] ?? '101';

  const { fields } = GALLERIA_API;
  const rows: RawStockRow[] = [];
  for (const [, option = '', name = ''] of [...html.matchAll(GALLERIA_API.option)].slice(0, API_MAX)) {
    const answer = await apiPostForm(
      GALLERIA_API.stock,
      {
        ...GALLERIA_API.sent,
        [fields.product]: id,
        [fields.kind]: kind,
        [fields.option]: option,
        [fields.name]: name,
        [fields.firstName]: name,
      },
      page,
    );
    const { state, left } = named(answer?.[0], GALLERIA_API.answer);
    // Without a count the size is left out: it may be sold out.
    rows.push([name, state === GALLERIA_API.inStock ? Number(left) : Number.NaN]);
  }
  return apiDone(withSurcharges(rows, html));
});
