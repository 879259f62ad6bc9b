/** Purchases as the malls tell them. What is read there a second time may be known better. */
import type { OfferedRow } from '../../../contract/orders.ts';
import type { OrderMall } from '../../../contract/page.ts';
import { type BuyRow, ebBlank, ebInt } from './state.ts';

const FIELDS = [
  ...(['buy_date', 'shop', 'order_no', 'brand', 'model', 'name', 'size'] as const),
  ...(['qty', 'total_price'] as const),
];
type Told = Pick<BuyRow, (typeof FIELDS)[number]>;

/** What the mall has said last of each row: what stands there otherwise is the user's. */
const told = new WeakMap<BuyRow, Told>();

const toldIn = (row: OfferedRow): Told => ({
  ...row,
  qty: String(row.qty),
  total_price: String(row.total_price),
});

export const collectedRow = (shop: OrderMall, row: OfferedRow): BuyRow => {
  const said = toldIn(row);
  const made = ebBlank({
    ...Object.fromEntries(FIELDS.map(field => [field, said[field]])),
    _skip: !row.model.trim(),
    _ord: { shop, option_no: row.option_no },
  });
  told.set(made, said);
  return made;
};

/** Leaving a field groups the digits of its amount. */
const bare = (text: string) => text.replaceAll(',', '').trim();

/** Takes over what the mall tells otherwise by now, such as the amount that was really paid. Whether there is any. */
export const renewRow = (row: BuyRow, offered: OfferedRow): boolean => {
  const [before, said] = [told.get(row)!, toldIn(offered)];
  told.set(row, said);
  const renewed = FIELDS.filter(
    field => said[field] !== before[field] && bare(row[field]) === bare(before[field]),
  );
  for (const field of renewed) row[field] = said[field];
  if (renewed.includes('model') && !before.model.trim()) row._skip = false;
  return renewed.length > 0;
};

export const piecesOf = ({ qty }: Pick<BuyRow, 'qty'>) => ebInt(qty) || 1;

/** Whether the user has put the price right, or for how many pieces it is. */
export const hasOwnPrice = (row: BuyRow): boolean => {
  const said = told.get(row)!;
  return ebInt(row.total_price) !== ebInt(said.total_price) || piecesOf(row) !== piecesOf(said);
};
