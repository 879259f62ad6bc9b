/**
 * POIZON prices by size that the maker's server knows. They stand in where the seller portal can't be read, and come
 * without its slow pages where it can.
 */
import type { PoizonData } from '../../contract/page/product.ts';
import { PATHS, POIZON_SIZES_REFUSALS, type PoizonSizesAnswer } from '../../contract/server.ts';
import { onAccountChange } from '../core/account-change.ts';
import { uptime } from '../core/clock.ts';
import { authedOnce, publicState } from '../core/server-client.ts';
import type { Diag } from './records.ts';
import { cheapest, leastPrice } from './size-entries.ts';

export type SizesAnswer = PoizonSizesAnswer | null;
type KnownSizes = Extract<PoizonSizesAnswer, { ok: true }>;
type LookUp = (model: string) => Promise<SizesAnswer>;

// ---- asking the server ----------------------------------------------------------------------------------

const REST_MS = 600_000;
const MODEL = 40;
let pzApiOffUntil = 0;
onAccountChange(() => {
  pzApiOffUntil = 0;
});

/** A server that gives this account no sizes is left in peace for a while. */
export const askServer: LookUp = async model => {
  if (!publicState().loggedIn || uptime() < pzApiOffUntil) return null;
  const body = { model_no: model.slice(0, MODEL) };
  try {
    const answer = (await authedOnce('POST', PATHS.poizonSizes, body)) as SizesAnswer;
    const refusals: readonly string[] = POIZON_SIZES_REFUSALS;
    if (answer?.ok === false && refusals.includes(answer.error)) pzApiOffUntil = uptime() + REST_MS;
    return answer;
  } catch {
    return null;
  }
};

let lookUp: LookUp | null = null;
export const setApiSizes = (given: unknown) => {
  lookUp = typeof given === 'function' ? (given as LookUp) : null;
};

/** Nothing where there is nobody to ask, and where he fails. */
export const apiSizesOf = async (model: string): Promise<SizesAnswer> => {
  if (!lookUp || !model) return null;
  try {
    return await lookUp(model);
  } catch {
    return null;
  }
};

// ---- using its answer -----------------------------------------------------------------------------------

/** Marks prices that came from the server. */
export const SERVER_SRC = 'api';
const SIZES = 60;

/** Whether there are sizes in it, and not those of another product than the wanted one. */
export const apiOk = (answer: SizesAnswer, spu?: string | null): answer is KnownSizes => {
  if (!answer?.ok || !Array.isArray(answer.sizes) || !answer.sizes.length) return false;
  return !spu || !answer.spu_id || String(answer.spu_id) === String(spu);
};

export const apiCn = ({ sizes }: KnownSizes) =>
  cheapest(
    sizes.slice(0, SIZES).map(({ size, price }) => ({
      size: String(size),
      price: Number.isFinite(price) && price > 0 ? price : null,
    })),
  );

/** What a lookup answers that has nothing but these prices. */
export const apiOnly = (answer: KnownSizes, diag: Diag) => {
  const cn_sizes = apiCn(answer);
  const data: PoizonData = {
    avg_30d: null,
    cn_price: leastPrice(cn_sizes),
    sales_30d_global: null,
    sales_30d_global_text: null,
    sales_30d_kr: null,
    sales_30d_kr_text: null,
    spu_id: null,
    cn_sizes,
  };
  return { ok: true as const, src: SERVER_SRC, data, diag };
};
