/** ABC-Mart tells what can be ordered of each size, under both of its names. */
import { isBelow } from '../../../contract/sites.ts';
import type { Json } from '../page-access.ts';
import { optionRowsOf } from '../product-reader/stock-rows.ts';
import type { RawStockRow } from '../records.ts';
import { ABCMART, ABCMART_API } from '../sites/abcmart.ts';
import { apiDone, apiGet, careful } from '../stock-frame.ts';

const MOST = 80;

const rowOf = (entry: Json): RawStockRow => {
  const size = String(entry.optnName).trim().slice(0, 30);
  const colour = String(entry[ABCMART_API.colour] ?? '').trim();
  const left = entry.sellStatCode === ABCMART_API.onSale ? Number(entry.orderPsbltQty) : 0;
  const more = Number(entry.optionPrice?.optnAddAmt ?? Number.NaN);
  return [size, left, more, colour && `${colour}/${size}`.slice(0, 60)];
};

export const artmallStock = careful(async url => {
  const id = /[?&]prdtNo=(\d{1,20})/.exec(url)?.[1];
  const address = URL.parse(url);
  if (!id || !address) return null;
  const web = isBelow(address.hostname, ABCMART.hosts) ? address.origin : ABCMART_API.web;
  const answer = await apiGet(`${web}${ABCMART_API.options}${id}`, {
    Referer: `${web}${ABCMART_API.product}${id}`,
    'X-Requested-With': 'XMLHttpRequest',
  });
  const entries: Json[] = Array.isArray(answer?.productOption) ? answer.productOption : [];
  const offered = entries.slice(0, MOST).filter(({ optnName, useYn }) => optnName?.trim() && useYn !== 'N');
  const rows = offered.map(rowOf);
  const optRows = optionRowsOf(rows.filter(([, left]) => Number.isFinite(left)));
  const done = apiDone(rows);
  return done && { ...done, ...(optRows.length && { optRows }) };
});
