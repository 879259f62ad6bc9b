/*
 * Draws the buying page for one product: all its sizes with their lowest asks, and the ways of
 * delivery for the size named in the address. Quotes for the moment of the visit feed both parts.
 * Choosing another size is a plain link back to this page, so no state is kept between visits. The
 * browser later fetches the product's priced record through the call given in `setup`.
 */
import type { MarketGood } from '../../catalogue.ts';
import type { Answer } from '../../exchange.ts';
import { askOf, type Quote, quotesOf } from '../../quotes.ts';
import { won } from '../page.ts';
import { plain, redirect, type Visit } from '../site.ts';
import { show } from './frame.ts';
import { fillingAfter, notFound } from './product.ts';
import { goodOf, imageOf, koreanNameOf, modelOf, nameOf } from './records.ts';

const STYLE = `
main{max-width:600px}.product_info_area{display:flex;gap:1rem;align-items:center;padding-bottom:1.2rem;border-bottom:1px solid #ebebeb}.product_info_area img{width:80px;border-radius:10px;background:#f4f4f4}.product_info_area .code{font-weight:700}
.select_area{display:grid;grid-template-columns:repeat(3,1fr);gap:.6rem;margin-top:1.2rem}.select_link{display:block;padding:.7rem;border:1px solid #ddd;border-radius:10px;text-align:center}.select_link.on{border-color:#222;font-weight:700}.select_link .price{display:block;color:#ef6253;font-size:12px}.select_link .price.none{color:#888}
.delivery_item{display:flex;justify-content:space-between;margin-top:.6rem;padding:.9rem 1rem;border:1px solid #ddd;border-radius:10px}.delivery_item strong{display:block}.delivery_item small{color:#888}`;

/**
 * The order here is the order on the page. `kind` is the field of the quote that holds the price
 * for that way of delivery; `size` is excluded because it is no price.
 */
const DELIVERIES: [kind: Exclude<keyof Quote, 'size'>, name: string, when: string][] = [
  ['fast', '빠른배송', '지금 결제 시 내일 도착 예정'],
  ['f95', '빠른배송 95점', '작은 흠이 있는 새 상품'],
  ['normal', '일반배송', '검수 후 배송 ・ 5-7일 내 도착 예정'],
  ['overseas', '해외배송', '해외 검수 후 배송 ・ 7-14일 내 도착 예정'],
];

const deliveries = (quote: Quote) => {
  // A way without a price, missing or zero, isn't offered.
  const offered = DELIVERIES.filter(([kind]) => quote[kind]);
  const items = offered.map(
    ([kind, name, when]) =>
      `<div class="delivery_item"><span><strong>${name}</strong><small>${when}</small></span><b>${won(Number(quote[kind]))}</b></div>`,
  );
  // With nothing offered the joined text is empty, which is falsy, so the note that only bids are
  // possible takes its place.
  return `<h2>배송 방법</h2>${items.join('') || '<p class="no_data">지금은 구매 입찰만 할 수 있습니다.</p>'}`;
};

/**
 * One size as a link. Without any ask it stays selectable and shows the word for a bid in place of
 * a price.
 */
const choice = ({ no }: MarketGood, quote: Quote, chosen: boolean) => {
  const ask = askOf(quote);
  const price = ask ? `<span class="price">${won(ask)}</span>` : '<span class="price none">구매 입찰</span>';
  // URLSearchParams encodes the size: "W 240" travels as "W+240" and is read back as "W 240",
  // which `buy` needs for its exact comparison.
  const query = new URLSearchParams({ size: quote.size });
  return `<a class="select_link${chosen ? ' on' : ''}" href="/buy/${no}?${query}"><span class="size">${quote.size}</span>${price}</a>`;
};

/** Whoever names no size of the product is sent back to it. */
export const buy = (visit: Visit, { no }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return notFound(visit);
  const size = visit.url.searchParams.get('size');
  const quotes = quotesOf('kream', good, visit.now);
  // A missing size is null and equals no quote's size, so it takes the same way back to the
  // product as an unknown one.
  const chosen = quotes.find(quote => quote.size === size);
  if (!chosen) return redirect(`/products/${good.no}`);
  const call = `https://api.kream.co.kr/api/p/products/${good.no}?base_product_id=${good.no}`;
  // `chosen` is an element of `quotes` itself, so comparing by identity marks just that link.
  // `after` is the delay in ms before the browser makes the call and fills its store.
  return show(visit, {
    title: '구매하기',
    style: STYLE,
    main: `<div class="product_info_area"><img src="${imageOf(good)}" alt=""><div><p class="code">${plain(modelOf(good) || '-')}</p><p>${plain(nameOf(good))}</p><p class="caption">${plain(koreanNameOf(good))}</p></div></div>
<div class="select_area">${quotes.map(quote => choice(good, quote, quote === chosen)).join('')}</div>${deliveries(chosen)}`,
    setup: { product: { call, after: fillingAfter(good) } },
  });
};
