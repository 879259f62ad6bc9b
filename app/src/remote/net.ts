/** What a sale would leave on each market. */
import {
  type FeesPreviewAnswer,
  type FeesPreviewBody,
  type NetLine,
  type NetMargin,
  PATHS,
  type PhoneLookup,
} from '../../contract/server.ts';
import { authed } from '../core/server-client.ts';

const MOST_WON = 100_000_000;
export const isPrice = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) > 0 && (value as number) <= MOST_WON;

const lineOf = (margin: NetMargin | undefined): NetLine | null =>
  margin ? { ready: margin.ready, net: margin.net_margin, rate: margin.margin_rate } : null;

export const NO_NET: PhoneLookup['net'] = { kream: null, poizon: null, better: null };

/** Fails with the server. */
export const netOf = async (
  buy: number | null,
  kream: number | null,
  poizon: number | null,
): Promise<PhoneLookup['net']> => {
  if (!isPrice(buy) || !(isPrice(kream) || isPrice(poizon))) return NO_NET;
  const body: FeesPreviewBody = {
    buy_price: buy,
    ...(isPrice(kream) && { kream_sell_price: kream }),
    ...(isPrice(poizon) && { poizon_sell_price: poizon }),
  };
  const answer = await authed<FeesPreviewAnswer>('POST', PATHS.feesPreview, body);
  return { kream: lineOf(answer.kream), poizon: lineOf(answer.poizon), better: answer.better ?? null };
};
