/** What would be left of a sale of the looked-up product, by the user's own fees. */
import { isRecord } from '../../contract/page/convert.ts';
import type { MarginQuestion } from '../../contract/page.ts';
import { type FeesPreviewAnswer, type FeesPreviewBody, PATHS } from '../../contract/server.ts';
import { isBelow, SITES } from '../../contract/sites.ts';
import { handle, str } from '../core/requests.ts';
import { authedSoon } from '../core/server-client.ts';
import { isPseudo } from '../market/index.ts';
import { current, isOnlyCompared } from './single-list.ts';
import { stockToCome } from './stock-hold.ts';

const MOST_WON = 100_000_000;

export interface Services {
  /** The mall of a product's address, as auto sourcing calls it. */
  platformOf: (url: string) => string | null;
}

const isPrice = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) > 0 && (value as number) <= MOST_WON;
const countOrNone = (value: unknown) => (Number.isInteger(value) && (value as number) >= 0 ? value : null);
const secureAddress = (value: unknown) =>
  typeof value === 'string' && value.startsWith('https://') ? value.slice(0, 500) : '';

const siteOf = (url: string) => {
  const host = URL.parse(url)?.hostname ?? '';
  return Object.entries(SITES).find(([, { hosts }]) => isBelow(host, hosts))?.[0] ?? '';
};

export const init = (malls: Services) => {
  /** The product itself, when its price is the mall's own: others may profit from it too. */
  const candidateOf = ({ id, buy, kTrades, pSales }: Partial<MarginQuestion>) => {
    const [item] = current();
    if (!item || item.id !== id || !item.model_no || isPseudo(item.model_no)) return;
    if (Number.isInteger(item.price_manual) || item.benefit_status !== 'ok') return;
    if (!isRecord(item.benefit) || item.benefit.total !== buy) return;
    if (isOnlyCompared(item) || item.sold_out?.isAll || item.extra) return;
    return {
      model_no: str(item.model_no, 25),
      name: str(item.title, 200),
      brand: str(item.brand, 60),
      shop: malls.platformOf(item.url) ?? siteOf(item.url),
      url: secureAddress(item.url),
      thumb: secureAddress(item.thumb),
      kream_trades: countOrNone(kTrades),
      poizon_sales: countOrNone(pSales),
    };
  };

  const ask = (body: FeesPreviewBody) => authedSoon<FeesPreviewAnswer>('POST', PATHS.feesPreview, body);

  /** Asked last. */
  let last: FeesPreviewBody | null = null;

  /** Nobody waits for his margin until the mall has told what is left. */
  const offerLater = async (
    stock: Promise<unknown>,
    asked: Partial<MarginQuestion>,
    body: FeesPreviewBody,
  ) => {
    await stock;
    const candidate = candidateOf(asked);
    if (last === body && candidate?.model_no === body.candidate?.model_no) await ask(body);
  };

  handle('feesPreview', async given => {
    const asked: Partial<MarginQuestion> = isRecord(given) ? given : {};
    const { buy, kream, poizon } = asked;
    if (!isPrice(buy)) return { ok: false, message: '매입가를 아직 몰라 순수익을 계산할 수 없어요.' };
    if (!isPrice(kream) && !isPrice(poizon))
      return { ok: false, message: '비교할 KREAM·POIZON 시세가 아직 없어요.' };
    const body: FeesPreviewBody = { buy_price: buy, candidate: candidateOf(asked) };
    if (isPrice(kream)) body.kream_sell_price = kream;
    if (isPrice(poizon)) body.poizon_sell_price = poizon;
    last = body;
    const stock = body.candidate && stockToCome(current()[0]!);
    if (!stock) return { ok: true, result: await ask(body) };
    void offerLater(stock, asked, body).catch(() => {});
    return { ok: true, result: await ask({ ...body, candidate: undefined }) };
  });
};
