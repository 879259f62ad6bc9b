/** Wholesale price lists: what their untidy lines mean, and what each would leave by the user's own fees. */
import { soldIn30Days } from '../../app/contract/judging.ts';
import {
  type JudgedLine,
  type KreamReading,
  type KreamVolume,
  PATHS,
  type PoizonReading,
  type PriceLine,
  type PriceListAnswer,
  type PriceListBody,
  type PriceListRow,
  type WholesaleBody,
  type WholesaleOffer,
  type WholesaleVerdict,
} from '../../app/contract/server.ts';
import type { Account, Area, Office } from './call.ts';
import { kreamMargin, poizonMargin, type SettingsOffice } from './settings.ts';
import type { readingsOffice } from './shared-readings.ts';
import { isEnough, mmOf } from './verdicts.ts';
import { kreamVolume } from './volumes.ts';

// ---- the list -------------------------------------------------------------------------------------------

/** `₩129,000`, `129,000원`, `12.9만`, `129000.0`; no other currency. */
const wonIn = (text: string): number => {
  const plain = text.replace(/[\s,₩￦원]|KRW/gi, '');
  // Text that doesn't fit leaves digits at NaN, which passes through the rounding and tells lineOf
  // that the price is unreadable. `12.9만` is split into 12.9 and the ten-thousands mark, giving
  // 129000.
  const [, digits = Number.NaN, tens] = /^(\d+(?:\.\d+)?)(만)?$/.exec(plain) ?? [];
  return Math.round(Number(digits) * (tens ? 10_000 : 1));
};
const PIECES = /^(\d{1,5})(?:\.0+)?\s*(?:개|족|켤레|장|ea|pcs)?$/i;
/**
 * An empty cell means one piece, while unreadable text gives NaN, so the two stay apart. `12족`
 * gives 12.
 */
const piecesIn = (text: string) => (text ? Number(PIECES.exec(text)?.[1]) : 1);

/** `270 mm`, `US9`, `260(W)`; all sizes of a model have none. */
const sizeIn = (text: string) => {
  // Upper case comes first because the patterns after it know only capitals. `270 mm` becomes
  // `270`, `260(W)` becomes `260` and `us9` becomes `US 9`.
  const size = text
    .toUpperCase()
    .replace(/\s*(?:MM|\(.*\))$/, '')
    .replace(/^(KR|US|UK|EU|JP)\s*(?=\d)/, '$1 ');
  // The empty string is the sign for any size: offerFor then looks at all offers, and judge leaves
  // the line out of the lot's totals.
  return /^(?:전체|ALL|ASSORTED|-)$/.test(size) ? '' : size;
};

const lineOf = (row: PriceListRow, model: string): PriceLine & { error?: string } => {
  const [qty, price] = [piecesIn(row.qty), wonIn(row.price)];
  // NaN becomes 0 in the line that is answered, while the checks below still use the raw values. A
  // price or quantity of 0 is thus refused just as an unreadable one is.
  const line = { line: row.line, model, size: sizeIn(row.size), qty: qty || 0, price: price || 0 };
  // Only the first fault is told, in the order model, price, quantity.
  if (!model) return { ...line, error: '품번이 없어요.' };
  if (!price) return { ...line, error: '도매가를 확인해 주세요.' };
  return qty ? line : { ...line, error: '수량을 확인해 주세요.' };
};

const parse = async ({ rows }: PriceListBody): Promise<PriceListAnswer> => {
  const { statedIn } = await import('./models.ts');
  const modelIn = (text: string) => {
    const [good, another] = statedIn([text]);
    // A cell that states exactly one model is replaced by that model. With none or several there
    // is nothing to choose by, so the whole text stands in upper case.
    return good && !another ? good.model : text.toUpperCase();
  };
  const lines = rows.map(row => lineOf(row, modelIn(row.model)));
  // Models of faulty lines are left out and each other one is listed once, though the faulty lines
  // themselves stay in the rows.
  const models = new Set(lines.flatMap(({ model, error }) => (error ? [] : model)));
  return { rows: lines, models: [...models], gap: 1500 };
};

// ---- what a size fetches --------------------------------------------------------------------------------

type Priced = Omit<WholesaleOffer, 'net'> & { sell: number };

interface KreamSize {
  size: string;
  fast?: { price: number };
  normal?: { price: number };
}

const onKream = ({ sizes }: KreamReading, volume: KreamVolume | null): Priced[] =>
  (sizes as KreamSize[]).flatMap(({ size, fast, normal }): Priced[] => {
    // A missing offer adds nothing to the list, so a size with neither kind of ask is dropped
    // instead of being priced at 0.
    const asks = [fast, normal].flatMap(offer => offer?.price ?? []);
    if (!asks.length) return [];
    const ask = Math.min(...asks);
    // No volume means that trades are unknown, which differs from a known volume without this
    // size: only the latter marks the size as untraded.
    if (!volume) return [{ size, sell: ask }];
    const last = volume.sizes.find(sold => sold.size === size);
    const days = volume.span_days;
    // The days are named only for an estimate, since the other kinds of volume carry no span_days.
    if (!last) return [{ size, sell: ask, no_trade: true, ...(days && { no_trade_days: days }) }];
    // An ask above the last trade is not counted on: with an ask of 150000 and a last trade at
    // 130000 the size sells for 130000, and the ask is kept beside it. A last price of 0 stands
    // for an unknown one and is passed over.
    const isDearer = last.last_price > 0 && ask > last.last_price;
    return [isDearer ? { size, sell: last.last_price, basis: 'trade', ask } : { size, sell: ask }];
  });

/**
 * `KR 270 (US 9)` is cut down to `270`, so that it can be compared with the sizes of the list.
 */
const onPoizon = ({ sizes }: PoizonReading): Priced[] =>
  sizes.map(({ label, bid }) => ({ size: label.replace(/^KR /, '').replace(/ \(.*\)$/, ''), sell: bid }));

const bare = (size: string) => size.replace(/^SIZE /i, '').toUpperCase();
/**
 * Millimetres decide when the first size has them. Otherwise the labels are compared without `SIZE
 * ` and without regard to case, so `Size M` equals `m`.
 */
const isSame = (one: string, other: string) => {
  const mm = mmOf(one);
  return mm ? mmOf(other) === mm : bare(one) === bare(other);
};

/** Of the wanted size, or of the one that leaves the most. */
const offerFor = (
  wanted: string,
  priced: Priced[],
  netOf: (sell: number) => number,
): WholesaleOffer | null => {
  const fitting = wanted ? priced.filter(({ size }) => isSame(wanted, size)) : priced;
  // An untraded size keeps its offer but gets no net, so it can be shown without being reckoned as
  // profit.
  const offers = fitting.map(one => ({ ...one, net: one.no_trade ? null : netOf(one.sell) }));
  // Offers without a net sort last. Two of them give -Infinity minus -Infinity, which is NaN, and
  // `|| 0` turns that into a tie.
  return offers.toSorted((one, other) => (other.net ?? -Infinity) - (one.net ?? -Infinity) || 0)[0] ?? null;
};

// ---- the verdict ----------------------------------------------------------------------------------------

const sum = (amounts: number[]) => (amounts.length ? amounts.reduce((all, one) => all + one, 0) : null);

export const wholesaleOffice = (
  { clock }: Office,
  { fees }: SettingsOffice,
  { known, volumes }: ReturnType<typeof readingsOffice>,
) => {
  const volumeOf = (model: string, kream: KreamReading | null): KreamVolume | null => {
    const key = encodeURIComponent(model);
    // Without a history the stored volume is used only if the reading asks for it; otherwise the
    // answer is null, which judge may turn into a request for the history.
    if (!kream?.history) return (kream?.use_cached_vol && volumes.get(key)?.value) || null;
    // A trade without a price still counts as a trade. Its price becomes 0, which onKream ignores
    // when it compares.
    const rows = kream.history.map(({ price, ...row }) => ({ ...row, price: price ?? 0, fast: false }));
    const volume = kreamVolume(rows, kream.history_ended === true, clock.now());
    // The fresh volume replaces what was stored under this key, so a later call for the model
    // without a history can find it.
    volumes.put(key, volume);
    return volume;
  };

  const judge = (account: Account, body: WholesaleBody): WholesaleVerdict => {
    const { model_no, lines, stage1_only, kream, poizon } = body;
    const own = fees(account);
    const { kream_rec_min_trades, poizon_rec_basis, poizon_rec_kr_min, poizon_rec_global_min } = own.settings;
    const isKorean = poizon_rec_basis === 'kr';
    const sold = (isKorean ? poizon?.sales_30d_kr : poizon?.sales_30d_global) ?? null;
    const least = isKorean ? poizon_rec_kr_min : poizon_rec_global_min;
    const hasRule = kream_rec_min_trades !== null || least !== null;
    const sellsEnough = isEnough(kream?.total_sales, kream_rec_min_trades) || isEnough(sold, least);
    // The first stage fails only if a limit is set, neither shop's sales reach theirs, and at
    // least one reading is there. Without a reading nothing can be held against the product.
    const stage1_fail = stage1_only && hasRule && !sellsEnough && Boolean(kream ?? poizon);

    const volume = volumeOf(model_no, kream);
    const isEstimated = volume?.mode === 'estimated';
    const priced = { kream: kream ? onKream(kream, volume) : [], poizon: poizon ? onPoizon(poizon) : [] };

    const judged = lines.map((line): JudgedLine => {
      const { size, qty, price } = line;
      const offers = {
        kream: offerFor(size, priced.kream, sell => kreamMargin(price, sell, own).net_margin),
        poizon: offerFor(size, priced.poizon, sell => poizonMargin(price, sell, own).net_margin),
      };
      // A missing offer and an untraded one both count as -Infinity, so neither can beat a real
      // net, not even a loss.
      const nets = { kream: offers.kream?.net ?? -Infinity, poizon: offers.poizon?.net ?? -Infinity };
      // A tie goes to kream, also when neither has a net; best_net is then null and no shop is
      // named as best.
      const best = nets.poizon > nets.kream ? 'poizon' : 'kream';
      const best_net = Number.isFinite(nets[best]) ? nets[best] : null;
      // A line for any size takes the size of the offer that was picked, so the sales counted
      // below belong to the size that was priced.
      const at = { kream: offers.kream?.size ?? size, poizon: offers.poizon?.size ?? size };
      const traded = volume?.sizes.find(one => isSame(at.kream, one.size));
      const sales = poizon?.size_sales.find(one => isSame(at.poizon, one.size));
      return {
        ...line,
        ...offers,
        best: best_net !== null && best_net > 0 ? best : null,
        best_net,
        lot_net: best_net === null ? null : best_net * qty,
        any_size: !size,
        matched: Boolean(offers.kream ?? offers.poizon),
        k_30d: volume && { n: traded ? soldIn30Days(traded) : 0, est: isEstimated },
        p_30d: sales ? { g: sales.sales || '0', k: sales.local || '0' } : null,
      };
    });

    const withNet = judged.filter(({ best_net }) => best_net !== null);
    // Lines for any size count in the score and the best net, but not in the lot's net, cost and
    // return.
    const sized = withNet.filter(({ size }) => size);
    const lot_net = sum(sized.map(line => line.lot_net!));
    const lot_cost = sum(sized.map(({ price, qty }) => price * qty));
    // The history is asked for only when kream has prices, no volume is known and the first stage
    // did not fail. The return is a percentage with one decimal: 45000 net on a cost of 300000
    // gives 0.15, then 150, then 15.
    return {
      need_history: !stage1_fail && priced.kream.length > 0 && !volume,
      fees_ready: own.ready,
      lines: judged,
      stage1_fail,
      score: sum(withNet.map(line => line.lot_net!)),
      lot_net,
      lot_cost,
      roi: lot_net !== null && lot_cost ? Math.round((lot_net / lot_cost) * 1000) / 10 : null,
      best_net: withNet.length ? Math.max(...withNet.map(({ best_net }) => best_net!)) : null,
      kream_sales: kream?.total_sales ?? null,
      poizon_sales_30d: sold,
      kream_30d: volume?.total_30d ?? null,
      kream_30d_est: isEstimated,
      poizon_30d_global: poizon?.sales_30d_global ?? null,
      poizon_30d_kr: poizon?.sales_30d_kr ?? null,
      unmatched: judged.filter(({ size, matched }) => size && !matched).length,
    };
  };

  const calls: Area = {
    own: {
      [`POST ${PATHS.priceList}`]: ({ body }) => parse(body),
      [`POST ${PATHS.wholesale}`]: ({ account, body }) => judge(account, body),
      [`${PATHS.knownModel}{model}`]: (_, { model }) => known(model!),
    },
  };
  return { calls };
};
