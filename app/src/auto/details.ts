/** What the page opens of a product on demand: stock, prices and sales by size, the latest trades, what a sale leaves. */
import { change } from '../../contract/change.ts';
import type { AutoItem, AutoKream, AutoPoizon, Market, Result } from '../../contract/page.ts';
import {
  type KreamVolume,
  type MarketCacheAnswer,
  PATHS,
  type PoizonVolume,
  type SizeVolumeBody,
} from '../../contract/server.ts';
import { UNREAD, whyUnread } from '../market/index.ts';
import { labelOf, platformOf, srcOf } from './malls.ts';
import type { DetailKind, Details, Engine, Stage2Sizes } from './parts.ts';
import { pickOf } from './picks.ts';
import { isSameProduct, productOf } from './same-product.ts';
import { givenOf } from './sizes.ts';
import { kreamRecord, poizonRecord } from './stage1.ts';
import { Halt, SiteOff } from './stops.ts';

/**
 * Upper limits for what is kept or sent; `history` is the number of loads allowed for KREAM's
 * history.
 */
const MOST = { sizes: 60, kream: 20, poizon: 30, rows: 1000, sales: 200, history: 3 };
/**
 * Characters of each text that go to the server for a count.
 */
const TEXT = { size: 30, count: 12 };

const SAID = {
  noModel: '모델번호가 있어야 볼 수 있어요.',
  late: '그 사이 다른 모델번호로 바뀌었어요.',
  busy: '같은 내용을 이미 읽고 있어요. 끝난 뒤 다시 눌러 주세요.',
  failed: '읽지 못했어요. 잠시 뒤 다시 눌러 주세요.',
  stock: '재고를 읽지 못했어요. 상품 페이지를 새로고침한 뒤 다시 눌러 주세요.',
  closed: 'POIZON이 지금 이 상품의 입찰을 받지 않아요.',
  noPrice: '매입가를 아직 몰라 수익을 계산할 수 없어요.',
  margins: '사이즈별 수익을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.',
  noUrl: 'KREAM 상품 주소를 몰라 거래량을 읽지 못했어요.',
  volume: (market: Market) => `${labelOf(market)} 거래량을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.`,
};

/** Only one product at a time: the market or mall is read for as long as that takes. */
const ONE_AT_A_TIME: readonly DetailKind[] = ['stock', 'low', 'cn'];
/**
 * The kinds not in ONE_AT_A_TIME may run for several products at once.
 */
export const DETAIL_KINDS: readonly DetailKind[] = [...ONE_AT_A_TIME, 'net', 'trades', 'ptrades', 'vol'];

/** What was read belongs to nobody when the product has become another one meanwhile. */
class Late extends Error {}
/** The user is told why. */
class Unread extends Error {}

/**
 * fetch() makes a reading for the product, hands it to the reader of that kind, and failureOf()
 * turns whatever goes wrong into a message. The readers write only through the reading, which
 * refuses once the product has changed.
 */
export const makeDetails = (engine: Engine): Details => {
  const { services } = engine;
  const { market } = services;
  // Holds kinds, not products: while one product's stock is read, another's is refused, but `low`
  // may still start.
  const underWay = new Set<DetailKind>();

  // ---- one reading --------------------------------------------------------------------------------------

  /** For whom something is read, and where it goes as long as the product is the same. */
  const readingFor = (item: AutoItem) => {
    // Taken before anything is awaited; isLate() compares the product with this state.
    const [asked, model] = [productOf(item), item.model_no!];
    const isLate = () => !isSameProduct(item, asked) || engine.records.item(item.no) !== item;
    // The one way by which readers store something. It throws instead of writing to a product that
    // has changed or whose record was replaced, and so ends the reader at that point as well.
    const set = (more: Partial<AutoItem>) => {
      if (isLate()) throw new Late();
      change(item, more);
      engine.records.touch(item);
    };
    return {
      item,
      model,
      isLate,
      set,
      // Starts a blank record where the market has none yet.
      onKream: (more: Partial<AutoKream>) => set({ kream: change(item.kream ?? kreamRecord({}), more) }),
      onPoizon: (more: Partial<AutoPoizon>) => set({ poizon: change(item.poizon ?? poizonRecord({}), more) }),
    };
  };
  type Reading = ReturnType<typeof readingFor>;

  /** The listing that the user has chosen, if the market has it. */
  const chosen = (item: AutoItem, name: Market) => {
    // A choice of '0' names no listing, so nothing is handed on. The result is spread into the
    // options, hence an object and not the bare value.
    const pick = pickOf(item, name)?.v;
    return pick && pick !== '0' ? { pick } : {};
  };
  // Only what was found by a real model number may be given to others under it. Any choice of the
  // user bars it, even '0', and so does a match.
  const mayShare = (item: AutoItem, name: Market) =>
    !pickOf(item, name) && !item[name]?.match && !market.isPseudo(item.model_no);

  // ---- the mall -----------------------------------------------------------------------------------------

  const stock = async ({ item, set }: Reading) => {
    const mall = srcOf(item);
    const view = engine.views.of(mall);
    // The view may be closed or may have gone to another mall since; the user has to open it
    // again.
    if (!view?.alive || platformOf(view.url) !== mall) {
      throw new Unread(`${labelOf(mall)} 화면을 먼저 열어 주세요.`);
    }
    await engine.rules.load(true);
    const rows = await engine.pipeline.atMall(mall, () => engine.stock.read(item, [], true));
    // Only a missing answer is a failure. An empty list is stored as it is.
    if (!rows) throw new Unread(SAID.stock);
    set({ stock: rows });
  };

  // ---- KREAM --------------------------------------------------------------------------------------------

  type KreamSizes = Pick<AutoKream, 'lowest_sizes' | 'delivery_sizes'>;

  // A short cut past the market: a failed request gives null, and low() then reads KREAM itself.
  const sizesByOthers = async ({ item, model }: Reading): Promise<KreamSizes | null> => {
    // What was chosen is another listing than others find by the model.
    if (item.kream?.match || pickOf(item, 'kream')) return null;
    const path = PATHS.marketCache + encodeURIComponent(model);
    const held = (await engine.server.ask<MarketCacheAnswer>('GET', path).catch(() => null))?.kream;
    const sizes = held as KreamSizes | null | undefined;
    // Both lists are needed, or the answer doesn't count.
    return Array.isArray(sizes?.lowest_sizes) && Array.isArray(sizes.delivery_sizes) ? sizes : null;
  };

  const readKream = async ({ item, model, isLate }: Reading, otherwise: string) => {
    const pick = chosen(item, 'kream');
    const read = await market.kream(model, null, null, { urgent: true, ...pick });
    // Comes before the check for failure, so that the user hears of the changed product and not of
    // a failed reading that no longer matters.
    if (isLate()) throw new Late();
    if (!('ok' in read)) throw new Unread(whyUnread('kream', read, otherwise));
    const key = pick.pick ? services.picks.pickKeyOf('kream', pick.pick) : model;
    // A chosen listing goes under its own key, never under the model, where others would take it
    // for the usual one. What came from the cache isn't put back, and nobody waits for the
    // storing.
    if (!read.cached && (pick.pick || !read.noShare)) void market.putSingleCache(key, 'kream', read.data);
    return read;
  };

  const low = async (reading: Reading) => {
    const sizes = (await sizesByOthers(reading)) ?? (await readKream(reading, UNREAD.lowest)).data;
    const { lowest_sizes, delivery_sizes } = sizes;
    if (!Array.isArray(lowest_sizes)) throw new Unread(UNREAD.lowest);
    // A missing list of delivery prices is stored as null; only the lowest prices are required.
    reading.onKream({
      lowest_sizes: lowest_sizes.slice(0, MOST.sizes),
      delivery_sizes: delivery_sizes?.slice(0, MOST.sizes) ?? null,
    });
  };

  /** Where KREAM has the product. */
  const addressOf = async (reading: Reading, otherwise: string) => {
    const { item, model } = reading;
    // The address found by the model may be another listing than the chosen one, so it is passed
    // over when there is a choice. The last resort is a whole reading of the product.
    const known = item.kream?.url ?? (chosen(item, 'kream').pick ? null : market.kreamUrlOf(model));
    return known ?? (await readKream(reading, otherwise)).product_url;
  };

  const trades = async (reading: Reading) => {
    const { item, onKream } = reading;
    // Others are asked only while the product has no trades yet. Opening them a second time
    // therefore reads the market anew.
    const held = item.kream?.trades ? null : await engine.stage1.shared('kream', item);
    const known = held?.trades as AutoKream['trades'] | undefined;
    if (known?.length) return onKream({ trades: known });
    const otherwise = UNREAD.trades('kream');
    const url = await addressOf(reading, otherwise);
    const read = await market.kreamTrades(url);
    if (!('ok' in read)) throw new Unread(whyUnread('kream', read, otherwise));
    const rows = read.rows.slice(0, MOST.kream);
    onKream({ url, trades: rows });
    // Must stay after onKream(): that throws if the product has changed, and so keeps these trades
    // from being shared for the wrong one.
    engine.stage1.share('kream', item, { trades: rows });
  };

  // The model number goes along only where the rows may be shared; otherwise the server gets the
  // rows without it.
  const count = <V extends KreamVolume | PoizonVolume>(
    { item, model }: Reading,
    platform: Market,
    body: Omit<SizeVolumeBody, 'platform'>,
    isShared = true,
  ): Promise<V> =>
    engine.server
      .ask<V>('POST', PATHS.sizeVolume, {
        platform,
        ...body,
        ...(isShared && mayShare(item, platform) && { model_no: model }),
      })
      .catch(() => {
        throw new Unread(SAID.volume(platform));
      });

  const kreamVolume = async (reading: Reading) => {
    const { item, isLate, onKream } = reading;
    const record = item.kream;
    // Nothing to count where the market doesn't have the product; that is no failure.
    if (!record || record.none) return;
    if (!record.vol) {
      const held = await engine.stage1.shared('kream', item);
      // The change is made in the record itself, so `record.vol` below already sees it.
      if (held?.vol) onKream({ vol: held.vol as KreamVolume });
    }
    // Both must be there. With a count from others but no last sales by size, the history is still
    // read.
    if (record.vol && record.size_last) return;

    const url = await addressOf(reading, SAID.noUrl);
    // An address with /products/12345 in it gives the key k:12345, so products that lead to the
    // same listing share one count.
    const key = `k:${/\/products\/(\d+)/.exec(url)?.[1] ?? ''}`;
    const known = record.vol ?? services.cache.get<KreamVolume>('volume', key);
    const options = { urgent: true, maxLoads: MOST.history, perSize: true, isStale: isLate };
    const history = await market.kreamHistory(url, options);
    // Stored before the history is checked: if that failed, the count already known is still shown
    // beside the message.
    if (known) onKream({ url, vol: known });
    if (!('ok' in history)) throw new Unread(whyUnread('kream', history, SAID.volume('kream')));
    const { rows, ended, last } = history;
    const latest = rows
      .slice(0, MOST.kream)
      .map(({ size, price, when, fast }) => ({ size, price, date: when, fast }));
    // Trades that are there already stay; the history fills them in only where there are none.
    onKream({
      url,
      ...(last && { size_last: last.slice(0, MOST.sizes) }),
      ...(!record.trades && latest.length && { trades: latest }),
    });
    // The history was then read only for the last sales and trades, and needn't be counted again.
    if (known) return;
    const vol = await count<KreamVolume>(reading, 'kream', { rows: rows.slice(0, MOST.rows), ended });
    // An answer without a mode is neither stored nor cached, so the next call can try again.
    if (!vol.mode) return;
    if (!services.cache.get('volume', key)) services.cache.put('volume', key, vol);
    onKream({ vol });
  };

  // ---- POIZON -------------------------------------------------------------------------------------------

  const poizonVolume = async (reading: Reading) => {
    const { item, onPoizon } = reading;
    const record = item.poizon;
    if (!record || record.none || record.vol) return;
    // Without sales by size there is nothing to count from; a count by others is taken if there is
    // one, and otherwise the reader ends without a message.
    if (!record.size_sales?.length) {
      const held = await engine.stage1.shared('poizon', item);
      if (held?.vol) onPoizon({ vol: held.vol as PoizonVolume });
      return;
    }
    // Missing numbers become empty text, where String() alone would send "null" or "undefined".
    const rows = record.size_sales.slice(0, MOST.sales).map(({ size, sales, local }) => ({
      size: size.slice(0, TEXT.size),
      sales: String(sales ?? '').slice(0, TEXT.count),
      local: String(local ?? '').slice(0, TEXT.count),
    }));
    // What others have read was counted by them.
    const vol = await count<PoizonVolume>(reading, 'poizon', { rows }, !record.xs);
    if (vol.mode) onPoizon({ vol });
  };

  const cn = async (reading: Reading) => {
    const { item, model, onPoizon, set } = reading;
    const { bid_closed, spu: listing } = item.poizon ?? {};
    // A listing that is already known can still be read while bids are closed; without one there
    // is nothing to go by.
    if (bid_closed && !listing) throw new Unread(SAID.closed);
    const { pick } = chosen(item, 'poizon');
    // Settled before the reading, and used for both the question and the sharing below.
    const isShared = mayShare(item, 'poizon');
    const read = await market.shownSizes({
      model,
      spu: listing ?? pick ?? '',
      isShared,
      ...(pick && { pick }),
    });
    if (!('ok' in read)) throw new Unread(whyUnread('poizon', read, UNREAD.shown));
    const { sizes, size_sales, spu, cached } = read;
    const found = {
      cn_sizes: sizes.slice(0, MOST.sizes),
      ...(size_sales && { size_sales: size_sales.slice(0, MOST.sizes) }),
    };
    // New sales make the old count void. With `vol` left in place poizonVolume() would return at
    // once, and with `xs` still set the new count would go out without its model number.
    onPoizon({ ...found, ...(size_sales && { vol: undefined, xs: false }), ...(spu && { spu }) });
    if (item.poizon?.unpriced) {
      await engine.sizes.profit(item);
      // Changes no field, but checks once more that the product is the same and marks it as
      // touched after the profit was reckoned.
      set({});
    }
    if (isShared) {
      // Sizes that came from the cache aren't given out again.
      if (!cached) market.shareShown(model, sizes);
      engine.stage1.share('poizon', item, found);
    }
    // The sizes are stored by now, so a failed count is only logged and doesn't spoil the reading.
    if (size_sales) await poizonVolume(reading).catch(logged(item));
  };

  const ptrades = async ({ item, model, isLate, onPoizon }: Reading) => {
    // Sizes in stock at the mall; those with a quantity of 0 or none at all are left out.
    const prefer = (item.stock ?? []).flatMap(({ size, qty }) => (qty ? size : []));
    const first = <T>(rows: T[] | undefined) => rows?.slice(0, MOST.sizes);
    const read = await market.poizonTrades(model, item.poizon?.spu ?? '', {
      perSize: true,
      prefer,
      isStale: isLate,
      // Shows sales as they come in. Here a late part is dropped quietly, as set() would throw in
      // the middle of the market's reading.
      onPart: sales => {
        if (!isLate()) onPoizon({ size_last: first(sales) });
      },
    });
    if (!('ok' in read)) throw new Unread(whyUnread('poizon', read, UNREAD.trades('poizon')));
    onPoizon({ trades: read.rows.slice(0, MOST.poizon), size_last: first(read.last) });
  };

  // ---- what a sale leaves -------------------------------------------------------------------------------

  const net = async ({ item, model, set }: Reading) => {
    // With `||` a price of 0 counts as unknown too.
    const buy = item.buy || item.price;
    if (!buy) throw new Unread(SAID.noPrice);
    // Held to be compared by identity after the judging: a list replaced meanwhile is another
    // object, even with the same prices in it.
    const [offers, shown] = [item.kream?.delivery_sizes, item.poizon?.cn_sizes];
    const judge = async (name: Market, sizes: Stage2Sizes['sizes'], system?: string) => {
      // Null leaves this market out of the result; an empty list means that it was judged and gave
      // no rows.
      if (!sizes.length) return null;
      const { sizes: rows } = await engine.sizes.judge(name, model, givenOf(item, buy, sizes, system));
      return rows ?? [];
    };
    const labelled = market.poizonEntries(shown ?? []);
    // Both markets are judged at once, and if either fails neither is stored.
    const [kream, poizon] = await Promise.all([
      judge('kream', market.kreamEntries(offers ?? [])),
      judge('poizon', labelled, market.poizonSystem(labelled)),
    ]).catch(() => {
      throw new Unread(SAID.margins);
    });
    // Newer prices have come meanwhile, or another price of the mall: they will be asked for again.
    const isOld = item.kream?.delivery_sizes !== offers || item.poizon?.cn_sizes !== shown;
    // Ends without a message, and what was there before stays.
    if (isOld || (item.buy || item.price) !== buy) return;
    const basis = item.buy_basis === 'benefit' ? 'benefit' : 'sale';
    set({ net: { ...(kream && { kream }), ...(poizon && { poizon }), buy, basis } });
  };

  // ---- the part -----------------------------------------------------------------------------------------

  const logged =
    ({ model_no }: AutoItem) =>
    (error: unknown) => {
      // A product that changed meanwhile is nothing unusual, so it isn't logged.
      if (!(error instanceof Late)) console.error(`${model_no}, details:`, error);
    };

  /** Null: it is there. */
  const failureOf = async (task: Promise<void>): Promise<string | null> => {
    try {
      await task;
      return null;
    } catch (error) {
      if (error instanceof Late) return SAID.late;
      if (error instanceof Unread || error instanceof Halt || error instanceof SiteOff) return error.message;
      console.error('auto sourcing, details:', error);
      return SAID.failed;
    }
  };

  const vol = async (reading: Reading) => {
    // One market's failure doesn't stop the other: what it has read is stored either way.
    const failures = await Promise.all([poizonVolume(reading), kreamVolume(reading)].map(failureOf));
    // The same sentence is said once, for instance when the product changed during both.
    const said = [...new Set(failures.filter(Boolean))];
    if (said.length) throw new Unread(said.join(' '));
  };

  const readers: Record<DetailKind, (reading: Reading) => Promise<void>> = {
    stock,
    low,
    cn,
    net,
    trades,
    ptrades,
    vol,
  };

  const fetch: Details['fetch'] = async (no, kind): Promise<Result> => {
    const item = engine.records.item(no);
    if (!item?.model_no) return { ok: false, message: SAID.noModel };
    const isAlone = ONE_AT_A_TIME.includes(kind);
    if (isAlone && underWay.has(kind)) return { ok: false, message: SAID.busy };
    // Nothing is awaited between the check and this, so two calls can't both get past it.
    if (isAlone) underWay.add(kind);
    const message = await failureOf(readers[kind](readingFor(item)));
    if (isAlone) underWay.delete(kind);
    if (message) return { ok: false, message };
    // The margins were reckoned with other prices.
    if ((kind === 'low' || kind === 'cn') && item.net) {
      delete item.net;
      engine.records.touch(item);
    }
    return { ok: true };
  };

  return {
    fetch,
    // These two are for other parts of the engine: they don't look at `underWay`, and failures are
    // logged instead of told.
    poizonVolume: item => poizonVolume(readingFor(item)).catch(logged(item)),
    net: item => net(readingFor(item)).catch(logged(item)),
  };
};
