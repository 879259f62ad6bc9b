/** A product whose model the phone knows: only the markets are read, and the answer is there soon. */
import type { KreamData, PoizonData } from '../../contract/page.ts';
import type { KreamLine, PhoneLookup, PoizonLine } from '../../contract/server.ts';
import { siteOfUrl } from '../links/index.ts';
import { recipeFor } from '../mall/index.ts';
import * as market from '../market/index.ts';
import type { Task } from './jobs/task.ts';
import { type KreamAnswer, marketsInUse, type PoizonAnswer, share } from './markets.ts';
import { isPrice, NO_NET, netOf } from './net.ts';
import { NOTES } from './notes.ts';

export const READING = 'KREAM·POIZON 시세를 읽는 중입니다…';

/** Some malls put a digit of their own behind the model number. */
const MAY_BE_LONGER = /^[A-Z0-9][A-Z0-9-]{8,}[0-9]$/;

export const shopOf = (url: string) => siteOfUrl(url)?.label ?? recipeFor(url)?.label ?? '';

export const kreamLine = (status: string, data?: Partial<KreamData> | null, url = ''): KreamLine => ({
  status,
  low: data?.first_thumb_price ?? null,
  instant: data?.instant_sell_price ?? null,
  trades: data?.total_sales ?? null,
  url,
});
export const poizonLine = (status: string, model: string, data?: Partial<PoizonData> | null): PoizonLine => ({
  status,
  avg30: data?.avg_30d ?? null,
  cn: data?.cn_price ?? null,
  sales30: data?.sales_30d_global ?? null,
  sales_kr: data?.sales_30d_kr ?? null,
  url: (data && model && market.externalUrl('poizon', model, null, data.spu_id ?? null)) || '',
});

const STATUS: Record<string, string> = {
  ambiguous: 'choose',
  not_logged_in: 'login',
  blocked: 'blocked',
  nomatch: 'nomatch',
  nocard: 'nomatch',
};
type Answer = KreamAnswer | PoizonAnswer | { error: 'fail' } | null;
const statusOf = (answer: Answer, isOn: boolean) => {
  if (!isOn) return 'off';
  if (!answer) return 'none';
  return 'ok' in answer ? 'ok' : (STATUS[answer.error] ?? 'fail');
};

type Read = { kream: KreamAnswer | null; poizon: PoizonAnswer | null };

const read = async (model: string, uses: ReturnType<typeof marketsInUse>): Promise<Read> => {
  const failed = () => ({ error: 'fail' }) as never;
  const [kream, poizon] = await Promise.all([
    uses.kream ? market.kream(model, null, null, { urgent: true }).catch(failed) : null,
    uses.poizon ? market.poizon(model, null, { urgent: true }).catch(failed) : null,
  ]);
  return { kream, poizon };
};

const isFound = (answer: Answer) => answer !== null && 'ok' in answer;
const isMissing = (answer: Answer) => !answer || statusOf(answer, true) === 'nomatch';

export const lookUpModel = async (
  asked: string,
  url: string,
  given: number | null,
  { progress }: Task,
): Promise<PhoneLookup> => {
  const uses = marketsInUse();
  progress(READING);
  let model = asked;
  let found = await read(model, uses);
  if (isMissing(found.kream) && isMissing(found.poizon) && MAY_BE_LONGER.test(model)) {
    const shorter = await read(model.slice(0, -1), uses);
    if (isFound(shorter.kream) || isFound(shorter.poizon)) [found, model] = [shorter, model.slice(0, -1)];
  }
  for (const name of ['kream', 'poizon'] as const) {
    const answer = found[name];
    if (answer) share(model, name, answer).catch(() => {});
  }

  const kream = found.kream && 'ok' in found.kream ? found.kream : null;
  const poizon = found.poizon && 'ok' in found.poizon ? found.poizon : null;
  const status = { kream: statusOf(found.kream, uses.kream), poizon: statusOf(found.poizon, uses.poizon) };
  const price = isPrice(given) ? given : null;
  const sells = kream?.data.first_thumb_price ?? kream?.data.instant_sell_price ?? null;
  const onPoizon = poizon?.data.bid_closed ? null : (poizon?.data.avg_30d ?? null);
  return {
    shop: shopOf(url),
    title: '',
    brand: '',
    model_no: model,
    thumb: '',
    url,
    price,
    buy: price,
    basis: 'avg30',
    fast: true,
    kream: kreamLine(status.kream, kream?.data, kream?.product_url),
    poizon: poizonLine(status.poizon, model, poizon?.data),
    net: await netOf(price, sells, onPoizon).catch(() => NO_NET),
    notes: [
      ...(uses.kream && !uses.poizon ? [NOTES.noPoizon] : []),
      ...(Object.values(status).includes('choose') ? [NOTES.choose] : []),
    ],
  };
};
