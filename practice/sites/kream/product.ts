/*
 * Renders a product's page: picture, facts, recent sales, asks and bids, goods of the same brand
 * and the bar for buying and selling. The good is looked up first, and an unknown number ends in
 * the 404 page. The sales, asks and bids are fetched once and then serve the visible tabs as well
 * as the data sent along with the page. The chosen size affects only the size button and the bar,
 * while the tabs cover all sizes.
 */
import type { MarketGood } from '../../catalogue.ts';
import type { Answer } from '../../exchange.ts';
import { seedOf } from '../../goods.ts';
import { askOf, quotesOf, totalTrades } from '../../quotes.ts';
import { won } from '../page.ts';
import { plain, type Visit } from '../site.ts';
import { show } from './frame.ts';
import {
  asksOf,
  bidsOf,
  brandOf,
  GOODS,
  goodOf,
  imageOf,
  koreanNameOf,
  modelOf,
  nameOf,
  type OfferRecord,
  type SaleRecord,
  salesOf,
  wishesOf,
} from './records.ts';
import { card, counted } from './search.ts';
import { crowdOf } from './selling/rivals.ts';

const STYLE = `
.column_bind{display:grid;grid-template-columns:minmax(260px,1fr) minmax(320px,1fr);gap:2.5rem}.product_image{width:100%;aspect-ratio:1;border-radius:12px;background:#f4f4f4}
.main-title{margin-top:.4rem;font-size:18px;font-weight:400}.sub-title{color:#888}.figures{margin:.6rem 0 1.2rem}.figures span{display:block}.size_button{display:flex;justify-content:space-between;width:100%;padding:.8rem 1rem;border:1px solid #ddd;border-radius:10px}
.detail-product-container{display:flex;margin:1.2rem 0;padding:1rem 0;border:solid #ebebeb;border-width:1px 0}.detail-box{flex:1;padding:0 .7rem;border-left:1px solid #ebebeb;font-size:13px}.detail-box:first-child{padding-left:0;border:0}.product_title{color:#888;font-size:11px}
.tab_list{display:flex;margin-top:.8rem;padding:2px;border-radius:10px;background:#f4f4f4}.item_link{flex:1;padding:.45rem;border-radius:8px;text-align:center;font-size:13px}.item_link.on{background:#fff;font-weight:700}
.tab_content{display:none}.tab_content.show{display:block}.transaction_history_summary__head,.transaction_history_summary__content__item{display:grid;grid-template-columns:1fr 1fr 1fr;padding:.45rem 0;font-size:13px}.transaction_history_summary__head{border-bottom:1px solid #ebebeb;color:#888;font-size:12px}
.transaction_history_summary__content__item :nth-child(n+2),.transaction_history_summary__head :nth-child(n+2){text-align:right}.ico-fast{margin-right:2px;vertical-align:-1px}
.btn_more{width:100%;margin-top:.8rem;padding:.7rem;border:1px solid #ddd;border-radius:10px;font-size:13px}.no_data{padding:2rem;text-align:center;color:#888}
.buy_bar{position:fixed;z-index:3;right:0;bottom:0;left:0;display:flex;justify-content:center;gap:.6rem;padding:.7rem 1rem;background:#fff;border-top:1px solid #ebebeb}.btn_division{display:flex;align-items:center;gap:.8rem;width:17rem;padding:.55rem 1rem;border-radius:10px;color:#fff;line-height:1.25}
.btn_division.buy{background:#ef6253}.btn_division.sell{background:#41b979}.btn_division strong{font-size:16px}.btn_division em{display:block;font-style:normal;font-weight:700}.btn_division small{font-size:11px;opacity:.85}
.layer{position:fixed;z-index:5;inset:0;display:grid;place-items:center;background:#0008}.layer_container{display:flex;flex-direction:column;width:min(27rem,94vw);max-height:80vh;padding:1.2rem;border-radius:14px;background:#fff}.layer_header{display:flex;justify-content:space-between;font-size:17px;font-weight:700}
.layer_filter{align-self:start;margin:.8rem 0;padding:.35rem .9rem;border:1px solid #ddd;border-radius:2rem;font-size:13px}.layer_list{height:24rem;overflow-y:auto}.size_list{display:grid;grid-template-columns:repeat(3,1fr);gap:.5rem;margin-top:1rem;overflow-y:auto}.size_item{padding:.7rem;border:1px solid #ddd;border-radius:10px}
@media(max-width:720px){.column_bind{grid-template-columns:1fr}}`;

const FAST =
  '<svg class="ico-fast" width="11" height="11" viewBox="0 0 12 12" fill="#31b46e"><path d="M7 0 1 7h4L4 12l7-8H7z"/></svg>';
/**
 * STYLE selects rows by this same text, so a new name has to go into both. The cells' classes are
 * made from it with a suffix.
 */
const ROW = 'transaction_history_summary__content__item';

/**
 * Puts its arguments into the markup as they are, which lets a price cell carry the FAST icon
 * before the amount. The last cell is a date for sales and a quantity for offers.
 */
const row = (size: string, price: string, last: string | number) =>
  `<div class="${ROW}" role="listitem"><span class="${ROW}_option">${size}</span><span class="${ROW}_price">${price}</span><span class="${ROW}_date">${last}</span></div>`;
const saleRow = (sale: SaleRecord) =>
  row(
    sale.option,
    (sale.is_immediate_delivery_item ? FAST : '') + won(sale.price),
    sale.date_created_display_text,
  );
const offerRow = (offer: OfferRecord) =>
  row(offer.option, (offer.is_immediate_delivery_item ? FAST : '') + won(offer.price), offer.quantity);

const head = (names: string[]) =>
  `<div class="transaction_history_summary__head">${names.map(name => `<span>${name}</span>`).join('')}</div>`;

/**
 * The lists come sorted from records.ts, asks from the cheapest and bids from the highest, so the
 * first five are the best ones.
 */
const ON_PAGE = 5;
/**
 * Shared by the first tab and the dialog of all sales, which keeps their columns alike.
 */
const SALES_HEAD = head(['옵션', '거래가', '거래일']);

interface Lists {
  sales: SaleRecord[];
  asks: OfferRecord[];
  bids: OfferRecord[];
}

/**
 * Tabs and panels are both made from the one array, so a tab and its panel have the same position.
 * Index 0 is falsy, which is what marks the first pair as open.
 */
const summary = ({ sales, asks, bids }: Lists) => {
  const lists: [name: string, head: string, rows: string[], none: string][] = [
    ['체결 거래', SALES_HEAD, sales.map(saleRow), '체결된 거래가 아직 없습니다'],
    ['판매 입찰', head(['옵션', '판매 희망가', '수량']), asks.map(offerRow), '판매 희망가가 아직 없습니다'],
    ['구매 입찰', head(['옵션', '구매 희망가', '수량']), bids.map(offerRow), '구매 희망가가 아직 없습니다'],
  ];
  const tabs = lists.map(
    ([name], index) =>
      `<a class="item_link${index ? '' : ' on'}" role="tab" aria-selected="${!index}" href="#">${name}</a>`,
  );
  const panels = lists.map(([, titles, rows, none], index) => {
    // No rows join to an empty string, which is falsy, so the notice takes their place.
    const shown = rows.slice(0, ON_PAGE).join('') || `<p class="no_data">${none}</p>`;
    return `<div class="tab_content${index ? '' : ' show'}" role="tabpanel">${titles}<div class="transaction_history_summary__content">${shown}</div></div>`;
  });
  return `<h2>시세</h2><div class="tab_list">${tabs.join('')}</div>${panels.join('')}`;
};

const EVERY_SIZE = '모든 사이즈';

/**
 * Two dialogs, hidden at first. The list of sales starts empty; beside it a template, which
 * browsers don't draw, holds one blank row with the icon already in its price cell.
 */
const sheets = ({ sizes }: MarketGood) => {
  const layer = (name: string, inside: string) =>
    `<div class="layer" role="dialog" aria-label="${name}" hidden><div class="layer_container"><div class="layer_header"><span>${name}</span><button type="button" class="btn_layer_close" aria-label="닫기">✕</button></div>${inside}</div></div>`;
  // The entry for all sizes comes first and has the same text as the filter button in the other
  // dialog.
  const options = [EVERY_SIZE, ...sizes].map(
    size => `<button type="button" class="size_item" role="option">${size}</button>`,
  );
  return (
    layer(
      '체결 내역',
      `<button type="button" class="layer_filter" aria-haspopup="dialog">${EVERY_SIZE}</button>${SALES_HEAD}<div class="layer_list" role="list"></div><template>${row('', FAST, '')}</template>`,
    ) + layer('사이즈 선택', `<div class="size_list" role="listbox">${options.join('')}</div>`)
  );
};

/**
 * `last` is undefined for a good without sales and then reads as a hyphen. The colour is just the
 * last word of the English name: `Dunk Low Panda` gives PANDA. A date such as 2024-03-15 is cut to
 * 24/03/15.
 */
const facts = (good: MarketGood, last: number | undefined) => {
  const rows = [
    ['최근 거래가', last ? won(last) : '-'],
    ['발매가', won(good.listPrice)],
    ['모델번호', modelOf(good) || '-'],
    ['출시일', good.released.slice(2).replaceAll('-', '/')],
    ['대표 색상', good.nameEnglish.split(' ').at(-1)!.toUpperCase()],
  ];
  const boxes = rows.map(([name, value], index) => {
    const info = index ? 'product_info' : 'product_info price-info';
    return `<div class="detail-box${index ? '' : ' detail-price'}"><dt class="product_title">${name}</dt><dd class="${info}">${value}</dd></div>`;
  });
  return `<dl class="detail-product-container">${boxes.join('')}</dl>`;
};

/** Buying and selling at once, for the chosen size or the best of all. */
const bar = (good: MarketGood, now: number, size: string) => {
  // An empty size lets the quotes of all sizes through; otherwise those of the chosen one remain.
  const quotes = quotesOf('kream', good, now).filter(quote => !size || quote.size === size);
  const asks = quotes.map(askOf).filter(ask => ask !== null);
  const bids = quotes.map(({ bid }) => bid).filter(bid => bid !== null);
  // Without a chosen size both links carry the good's first one. `sizes` must not be empty, or the
  // query would say `undefined`.
  const query = new URLSearchParams({ size: size || good.sizes[0]! });
  // Without a price the button offers to place a bid instead of trading at once.
  const side = (kind: 'buy' | 'sell', name: string, price: number | null) =>
    `<a class="btn_division ${kind}" href="/${kind}/${good.no}?${query}"><strong>${name}</strong><span>${price ? `<em>${won(price)}</em><small>즉시 ${name}가</small>` : `<em>${name} 입찰</em>`}</span></a>`;
  // A buyer pays the lowest ask and a seller gets the highest bid: asks of 120,000 and 135,000
  // show 120,000. The length is tested first because Math.min of nothing is Infinity and Math.max
  // is -Infinity, which would be printed as prices.
  return `<div class="buy_bar">${side('buy', '구매', asks.length ? Math.min(...asks) : null)}${side('sell', '판매', bids.length ? Math.max(...bids) : null)}</div>`;
};

const ALSO_SEEN = 5;
/**
 * Takes five neighbours in a row, from a start that hangs on the good's number and not on the
 * time. With 12 others the start is the seed modulo 7, so five always follow it. With five or
 * fewer Math.max makes the divisor 1 and the start 0, and all are shown; a remainder by 0 would be
 * NaN and leave the slice empty.
 */
const alsoSeen = ({ no, brand }: MarketGood, now: number) => {
  const others = GOODS.filter(other => other.brand === brand && other.no !== no);
  const from = seedOf(no) % Math.max(1, others.length - ALSO_SEEN);
  const cards = others.slice(from, from + ALSO_SEEN).map(other => card(other, now));
  return `<h2>다른 고객이 함께 본 상품</h2><div class="search_result_list">${cards.join('')}</div>`;
};

/** The store is filled only after the page is there. */
export const fillingAfter = ({ no }: MarketGood) => 200 + (seedOf(no) % 400);

/**
 * The status stands after the spread so that it wins over one from the frame.
 */
export const notFound = (visit: Visit): Answer => ({
  ...show(visit, {
    title: '404',
    main: '<div class="nodata_main"><p>요청하신 페이지를 찾을 수 없습니다.</p><small>입력하신 주소가 정확한지 다시 확인해주세요.</small></div>',
  }),
  status: 404,
});

/** With the habit `sparse-data` the page's own data lacks the list of bids, and has its days as times. */
const dataOf = ({ sales, asks, bids }: Lists, isSparse: boolean) => {
  const dated = sales.map(sale => ({ ...sale, date_created: new Date(sale.date_created) }));
  return {
    sales: { items: isSparse ? dated : sales },
    asks: { items: asks },
    ...(!isSparse && { bids: { items: bids } }),
  };
};

export const product = (visit: Visit, { no }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return notFound(visit);
  const { now, url } = visit;
  // Only a size that the good has is taken over, and it is the good's own string that goes on into
  // the page. A missing or unknown one becomes empty, which means all sizes from here on.
  const size = good.sizes.find(size => size === url.searchParams.get('size')) ?? '';
  // The crowd's offers go into the asks alone. The facts take the price of the first sale as the
  // latest, so the sales have to come with the newest first.
  const lists = {
    sales: salesOf(good, now),
    asks: asksOf(good, now, crowdOf(visit, good)),
    bids: bidsOf(good, now),
  };
  const meta = {
    name: nameOf(good),
    translated_name: koreanNameOf(good),
    style_code: modelOf(good),
    image_urls: [imageOf(good)],
    brand_name: brandOf(good),
  };
  const total = totalTrades(good, now);
  // Decides on the dialogs, too: when it is empty, `more && sheets(good)` is empty as well, so the
  // button and what it opens appear together or not at all.
  const more = total
    ? '<button type="button" class="btn_more" aria-haspopup="dialog">체결 내역 더보기</button>'
    : '';
  // Both entries of `setup` get this address, but only the product's has a delay, from 200 to 599
  // by the remainder in fillingAfter.
  const call = `https://api.kream.co.kr/api/p/products/${good.no}`;
  return show(visit, {
    title: koreanNameOf(good),
    style: STYLE,
    main: `<div class="column_bind"><img class="product_image" src="${imageOf(good)}" alt=""><div>
<a class="brand-name" href="/search?keyword=${encodeURIComponent(brandOf(good))}">${plain(brandOf(good))}</a><h1 class="main-title">${plain(nameOf(good))}</h1><p class="sub-title">${plain(koreanNameOf(good))}</p>
<div class="figures"><span>관심 ${counted(wishesOf(good))}</span>${total ? `<span>거래 ${counted(total)}</span>` : ''}</div>
<a class="size_button" href="/buy/${good.no}?${new URLSearchParams({ size: size || good.sizes[0]! })}"><span>${size || EVERY_SIZE}</span><span>⌄</span></a>${facts(good, lists.sales[0]?.price)}${summary(lists)}${more}</div></div>
${alsoSeen(good, now)}${bar(good, now, size)}${more && sheets(good)}`,
    data: {
      [`product-${good.no}`]: { meta, ...dataOf(lists, visit.habits.has('sparse-data')) },
    },
    setup: { product: { call, after: fillingAfter(good) }, sales: call },
  });
};
