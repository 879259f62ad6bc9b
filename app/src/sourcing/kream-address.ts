/** The address of the product on KREAM, looked up when nobody knows it. Whoever asks saves the item. */
import type { SingleListItem } from '../../contract/page.ts';
import { HOMES, kream, kreamUrlOf } from '../market/index.ts';
import { singlePick } from './picks.ts';

export const ensureKreamUrl = async (item: SingleListItem): Promise<string> => {
  const data = item.market?.kream;
  if (!data) return '';
  if (data.product_url) return data.product_url;
  const pick = singlePick(item, 'kream');
  const known = pick ? `${HOMES.kream}products/${pick}` : kreamUrlOf(item.model_no);
  if (known) return (data.product_url = known);
  const found = await kream(item.model_no, null, null, { urgent: true }).catch(() => null);
  if (!found || !('ok' in found) || !found.product_url) return '';
  for (const [name, value] of Object.entries(found.data)) {
    if ((data[name] ?? null) === null && value !== null) data[name] = value;
  }
  if (found.noShare) data.noShare = true;
  return (data.product_url = found.product_url);
};
