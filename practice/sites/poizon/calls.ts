/** What the portal's pages ask for. They draw nothing that has not come this way. */
import type { MarketGood } from '../../catalogue.ts';
import type { Answer } from '../../exchange.ts';
import { seedOf } from '../../goods.ts';
import type { Routes } from '../../routes.ts';
import { pageOf } from '../orders-desk.ts';
import type { Visit } from '../site.ts';
import { isSecondAccount } from './accounts.ts';
import { boardOf } from './board.ts';
import { articleOf, figuresOf, historyOf, PRODUCTS, productOf, type Sku, skusOf, spuOf } from './market.ts';
import { signOf } from './page/sign.ts';
import { peculiarityOf } from './peculiar.ts';
import { asksAt, money, pictureOf, salesAt } from './seller.ts';

// ---- search ---------------------------------------------------------------------------------------------

const bare = (text: string) => text.toUpperCase().replace(/[^0-9A-Z가-힣]/g, '');

/** Model numbers that begin alike: the same shoe in other colours, as a rule. */
const styleOf = (model: string) => (/^\w{5,}(?=-)/.exec(model)?.[0] ?? model.slice(0, 5)).toUpperCase();

const found = (keyword: string) => {
  const words = keyword.split(/\s+/).map(bare);
  const style = /^(?=.*\d)\S{6,}$/.test(keyword) ? styleOf(keyword) : null;
  return PRODUCTS.filter(good => {
    const text = bare([good.brand, good.brandEnglish, good.name, good.nameEnglish, articleOf(good)].join(''));
    return words.every(word => text.includes(word)) || (good.model && styleOf(good.model) === style);
  }).toSorted((one, other) => other.sales - one.sales);
};

const PRICED_LATER = 4;
const isPricedLater = ({ model, no }: MarketGood) =>
  peculiarityOf(model).pricedLater ?? seedOf(no) % PRICED_LATER === 0;

const listed = (good: MarketGood, now: number) => {
  const { average, exposed, sales, local, open } = figuresOf(good, now);
  const { noSkus, sameWindow, deafPriceLink, onlyFromSearch } = peculiarityOf(good.model);
  return {
    globalSpuId: spuOf(good),
    dwSpuId: good.no,
    articleNumber: articleOf(good),
    title: good.name,
    brandName: good.brandEnglish,
    logoUrl: pictureOf(good),
    saleInfo: { last30GlobalSaleNum: sales, last30LocalSaleNum: local },
    salePriceAndNumMap: { CN: { globalLowestAvgPrice: money(average) } },
    priceInfo: isPricedLater(good) && exposed ? null : { globalMinPrice: money(exposed) },
    biddable: open,
    hasSku: !noSkus,
    bidTarget: sameWindow ? '_self' : '_blank',
    bidQuery: onlyFromSearch ? '?source=goodsSearch&scene=leak' : '?source=goodsSearch',
    trendEnable: !deafPriceLink,
  };
};

// ---- one product ----------------------------------------------------------------------------------------

const priced = ({ id, label, exposed, average, sales, local, open }: Sku) => ({
  skuId: id,
  productType: 'SKU',
  propertyDesc: `상품*#*${label}`,
  averagePrice: money(average),
  saleInfo: { last30GlobalSaleNum: sales, last30LocalSaleNum: local },
  biddable: open,
  salesVolumeGroups: [
    { buttonCode: 0, salesVolumeInfos: [{ areaId: 'CN_LEAK', price: money(exposed) }] },
    { buttonCode: 0, salesVolumeInfos: [{ areaId: 'SALE_LOCAL_POIZON_LEAK', price: money(average) }] },
  ],
});

const specified = ({ id, names, label }: Sku) => ({
  skuId: id,
  spuPropNew: label,
  skuPropAllSpecification: Object.entries(names).map(([sizeKey, skuProp]) => ({ sizeKey, skuProp })),
});

// biome-ignore lint/suspicious/noExplicitAny: what a page sends is judged where it is used
type Asked = any;
type Call = (asked: Asked, now: number, isSecond: boolean, born: number) => unknown;

const ofProduct =
  (
    spuIn: (asked: Asked) => unknown,
    answer: (good: MarketGood, now: number, asked: Asked) => unknown,
  ): Call =>
  (asked, now) => {
    const good = productOf(spuIn(asked));
    return good ? answer(good, now, asked) : null;
  };

/** Name of the call, how long the portal takes for it in ms, its answer. */
const CALLS: [name: string, delay: number, answer: Call][] = [
  [
    'intl-merchant-platform/oversea/aurora-spu/merchant/search',
    400,
    ({ keyword = '', pageNum = 1, pageSize = 20 }, now) => {
      const all = found(String(keyword).trim());
      const shown = all.slice((pageNum - 1) * pageSize, pageNum * pageSize);
      return { total: all.length, merchantSpuDtoList: shown.map(good => listed(good, now)) };
    },
  ],
  [
    'adapter/pc/bidding/query/querySaleNowInfo',
    700,
    ofProduct(
      ({ spuId }) => spuId,
      (good, now) => ({
        articleNumber: articleOf(good),
        logoUrl: pictureOf(good),
        minPrice: money(figuresOf(good, now).exposed),
        skuInfos: skusOf(good, now).map(priced),
      }),
    ),
  ],
  [
    'adapter/pc/bidding/query/batchQueryNewBidding',
    300,
    ofProduct(
      ({ globalSpuIds }) => globalSpuIds?.[0],
      (good, now) => {
        const peculiar = peculiarityOf(good.model);
        const spu = {
          articleNumber: articleOf(good),
          spuTitle: good.name,
          logoUrl: pictureOf(good),
          sizeKey: peculiar.system ?? 'KR',
          allSelected: !peculiar.unselected,
          pricesOnDemand: peculiar.pricesOnDemand,
          uncaptioned: peculiar.uncaptioned,
          searchOnly: peculiar.onlyFromSearch,
          skuInventoryInfoList: skusOf(good, now).map(specified),
        };
        return [spu];
      },
    ),
  ],
  [
    'intl-price-center/merchant/price/floatLayer/getMoreFloatingLayer',
    350,
    ofProduct(
      ({ spuId }) => spuId,
      (good, now, { skuId }) => ({
        keepLast: peculiarityOf(good.model).keepsTrades,
        skuList: skusOf(good, now).map(({ id, label }) => ({ skuId: id, size: label })),
        historyTradeRecord: {
          tradeRecordDTO: {
            tradeRecords: historyOf(good, now, skuId).map(({ price, ...trade }) => ({
              price: money(price),
              ...trade,
            })),
          },
        },
      }),
    ),
  ],
  [
    'intl-order/intl/order/merchant/orderPageList',
    400,
    ({ pageNum = 1, pageSize = 20 }, now, isSecond, born) => {
      const all = salesAt(now, isSecond, born);
      return { pageOrderList: { total: all.length, list: pageOf(all, pageNum, pageSize) } };
    },
  ],
  [
    'adapter/pc/bidding/query/independent/list',
    300,
    ({ biddingKind, pageNum = 1, pageSize = 10 }, now, isSecond) => {
      const all = asksAt(biddingKind, now, isSecond);
      const contents = pageOf(all, pageNum, pageSize);
      return { pageNum, pages: Math.ceil(all.length / pageSize), total: all.length, contents };
    },
  ],
  ['intl-merchant-platform/oversea/merchantRankBoard/query', 500, (asked, now) => boardOf(asked, now)],
];

const LOGGED_OUT = { code: 401, msg: '로그인이 만료되었습니다.', data: null };
/** Switched on in the site's `habits`: it has no time for any question. */
const BUSY = { code: 20900010, msg: '현재 접속자가 많습니다. 잠시 후 다시 시도해 주세요.', data: null };
const UNSIGNED = { code: 500, msg: 'sign error', data: null };

const answered =
  (delay: number, call: Call) =>
  (visit: Visit): Answer => {
    const { signedIn, url, body, now, habits, site } = visit;
    if (!signedIn) return { body: LOGGED_OUT };
    if (habits.has('busy')) return { delay, body: BUSY };
    if (url.searchParams.get('sign') !== signOf(JSON.stringify(body))) return { body: UNSIGNED };
    return {
      delay,
      body: { code: 200, msg: 'success', data: call(body, now, isSecondAccount(visit), site.born) },
    };
  };

export const calls: Routes<Visit, Answer> = Object.fromEntries(
  CALLS.map(([name, delay, call]) => [`POST /api/v1/h5/gw/${name}`, answered(delay, call)]),
);
