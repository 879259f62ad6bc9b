/** ABC-Mart tells what can be ordered of each size, under both of its names. */
import { isBelow } from '../../../contract/sites.ts';
import type { Json } from '../page-access.ts';
import { onTop } from '../page-reader/source.ts';
import type { RawStockRow } from '../records.ts';
import { ABCMART, ABCMART_API } from '../sites/abcmart.ts';
import { apiDoneWithOptions, apiGet, careful, listIn, named } from '../stock-frame.ts';

const MOST = 80;

type Option = Record<keyof typeof ABCMART_API.option, Json>;

const rowOf = ({ name, colour, state, left, more }: Option): RawStockRow => {
  const size = String(name).trim().slice(0, 30);
  const shade = String(colour ?? '').trim();
  return [
    size,
    state === ABCMART_API.onSale ? Number(left) : 0,
    Number(more ?? Number.NaN),
    shade && `${shade}/${size}`.slice(0, 60),
  ];
};

export const artmallStock = careful(async url => {
  const id = ABCMART_API.id.exec(url)?.[1];
  const address = URL.parse(url);
  if (!id || !address) return null;
  const web = isBelow(address.hostname, ABCMART.hosts) ? address.origin : ABCMART_API.web;
  const answer = await apiGet(`${web}${ABCMART_API.options}${id}`, {
    Referer: `${web}${ABCMART_API.product}${id}`,
    'X-Requested-With': 'XMLHttpRequest',
  });
  const options = listIn(answer, ABCMART_API.list).slice(0, MOST);
  const offered = options
    .map(option => named(option, ABCMART_API.option))
    .filter(({ name, used }) => name?.trim() && used !== 'N');
  return apiDoneWithOptions(onTop(offered.map(rowOf)));
});
