/** The pages of Gmarket and Auction, which differ in how they write options and coupon prices. */
import type { Listing } from '../../listings.ts';
import {
  buyButton,
  importNote,
  type Look,
  limitNote,
  meta,
  type ProductPage,
  pairs,
  percentOff,
  type Shown,
  withModel,
} from '../mall.ts';
import { won } from '../page.ts';
import { plain } from '../site.ts';

/**
 * Builds the product page of either house from one template, with a Market supplying what differs:
 * the name, the list card, the coupon markup and the options. lookOf closes over one Market and
 * hands each Shown to product. There the options are made once and split: their markup goes before
 * the buy button, their data to the end of the further details.
 */
interface Market {
  name: string;
  card: Look['card'];
  /** The price with coupons, as markup. */
  coupon: (price: string) => string;
  /** All that can be chosen, and the data behind it. */
  options: (listing: Listing) => { markup: string; data: string };
}

const SELLERS = ['스타일마켓', '슈즈팩토리', '데일리셀렉트'];
/**
 * The remainder of the product number picks the seller, so a listing keeps the same one on each
 * visit: 10 % 3 is 1, the second name. The number has to be numeric text.
 */
export const sellerOf = ({ no }: Listing) => SELLERS[Number(no) % SELLERS.length]!;

const product = (
  market: Market,
  { visit, listing, address, picture, offer, soldOut }: Shown,
): ProductPage => {
  const { good, price, members } = listing;
  const { markup, data } = market.options(listing);
  const off = percentOff(listing);
  // With no percentage off, before is an empty string, so neither the old price nor an empty <del>
  // is shown.
  const before = off ? `<del class="price_original">${won(good.listPrice)}</del> <em>${off}%</em> ` : '';
  const coupons = offer.coupons.map(
    ({ name, off }) => `<li>${name} <span class="text__discount">${won(off)} 할인</span></li>`,
  );
  const hint = visit.signedIn ? '' : '<p class="text__login">로그인 시 최대 혜택가를 확인할 수 있어요.</p>';
  // A listing with members covers several products, so its row points to the details instead of
  // naming one model.
  const model: [string, string] = ['모델명', members.length ? '상세페이지 참조' : good.model];
  return {
    title: `${market.name} - ${withModel(listing)}`,
    head: meta({
      'og:title': withModel(listing),
      'og:image': picture,
      'og:url': address,
      'product:price:amount': price,
      'product:price:currency': 'KRW',
    }),
    facts: `<p><span class="text__seller"><a class="link__seller" href="#">${sellerOf(listing)}</a></span> · <span class="text__brand"><span class="text">${good.brand}</span></span></p><h1 class="itemtit">${plain(withModel(listing))}</h1>
<div class="box__price price price_wrap"><div class="price_innerwrap">${before}<strong class="price_real">${won(price)}</strong></div>${market.coupon(won(offer.best))}</div>
<ul class="list__coupon">${coupons.join('')}</ul>${hint}<p class="text__card">${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시할인</p>${importNote(listing)}${limitNote(listing)}
${markup}${buyButton(soldOut, ['구매하기', '품절'])}`,
    more: `<h2>상품정보</h2>${pairs([['브랜드', good.brand], model, ['상품번호', listing.no]])}${data}`,
  };
};

export const lookOf = (market: Market): Look => ({
  card: market.card,
  product: shown => product(market, shown),
  gone: '<h1>판매 종료된 상품입니다.</h1><p>판매자가 더 이상 팔지 않는 상품이에요.</p>',
});
