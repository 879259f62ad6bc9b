/** Small requests about the looked-up product: its own price, and its page on a market. */
import { type Outside, openOutside } from '../core/open-outside.ts';
import { handle } from '../core/requests.ts';
import { externalUrl } from '../market/index.ts';
import { priceOfPart } from './page-match/bundle.ts';
import { refusal, show, theItem, WORDS } from './road.ts';

const LEAST = 1000;
const MOST = 100_000_000;

export const init = (desktop: Outside) => {
  handle('reveal', async market => {
    if (market !== 'kream' && market !== 'poizon') return { ok: false };
    const item = theItem();
    if (!item?.model_no) return refusal(WORDS.noItem);
    const { kream, poizon } = item.market ?? {};
    const url = externalUrl(market, item.model_no, kream?.product_url ?? '', poizon?.spu_id ?? '');
    if (!url) return refusal('열 주소를 만들지 못했어요.');
    return openOutside(desktop, url);
  });

  handle('setPrice', price => {
    const item = theItem();
    if (!item) return { ok: false };
    if (price === null) {
      delete item.price_manual;
      // A part of a bundle goes back to what it costs itself.
      priceOfPart(item);
    } else if (Number.isInteger(price) && price >= LEAST && price <= MOST) item.price_manual = price;
    else return refusal('매입가는 1,000원부터 1억 원까지 입력할 수 있어요.');
    show(item);
    return { ok: true };
  });
};
