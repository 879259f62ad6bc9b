/**
 * Old pages for products, whose options and stock stand in variables of the page, and a newer list on a host of its own,
 * whose cards lead on by script.
 *
 * Open: `#hdnSalePrice` (its `value`), `.h_product`, `.brand`, `.price_wrap .sale` for name, brand and price; `.max_benefit_price
 * em` under the caption "최대혜택가"; `#option1`, whose values are the ids in `skuoptlist1`; a card's picture, whose address
 * holds the number (`/{no}_`) and whose `alt` begins with the brand in square brackets; `.product-item`.
 */
import { type Listing, PLENTY } from '../listings.ts';
import {
  buyButton,
  couponPairs,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  pairs,
} from './mall.ts';
import { won } from './page.ts';
import { wconceptOrders } from './redrawn-orders.ts';
import { known } from './shop.ts';
import { inScript, plain } from './site.ts';

const WEB = 'www.wconcept.co.kr';
const LISTS = 'display.wconcept.co.kr';

const FACTS: Mall = {
  ...known('wconcept'),
  colour: '#000',
  session: ['WMEMBER'],
  logout: `${WEB}/Member/Logout`,
  my: `${WEB}/MyPage`,
  orders: `${WEB}/MyPage/MyOrderList`,
  product: `${WEB}/Product/{no}`,
  picture: 'image.wconcept.co.kr/productimg/image/img9/25/{no}_LW48210.jpg',
  search: `${LISTS}/search?keyword={word}`,
  lists: { 베스트: `${LISTS}/rn/best`, 슈즈: `${LISTS}/category/women/003` },
  cards: { size: 60, next: 'scroll', key: 'page' },
  form: {
    form: 'id="frmLogin"',
    user: 'id="custId" name="custId" placeholder="아이디"',
    password: 'id="custPw" name="custPw" placeholder="비밀번호"',
    back: 'rUrl',
    refused: '<p class="incorrect">아이디 또는 비밀번호가 올바르지 않습니다.</p>',
  },
  blocked: { status: 429, body: '<!doctype html><title>Too Many Requests</title><h1>Too Many Requests</h1>' },
};

/** One entry for every colour and size, in lists that run side by side. */
const skusOf = ({ options }: Listing) => {
  const idsOf = (names: string[]) => names.map(name => `${1_001 + names.indexOf(name)}`);
  const first = options.map(({ colour, size }) => colour || size);
  return {
    first,
    second: options.map(({ colour, size }) => colour && size),
    skuoptlist1: idsOf(first),
    skuqty: options.map(({ left }) => left ?? PLENTY),
    skuprice: options.map(({ extra }) => extra),
  };
};

/** Fills the second choice. The function is sent along as its own text, so it stands alone. */
const setNext = (ids: string[], names: string[], left: number[]) => {
  Object.assign(window, {
    SetNextOption_Sku1: (chosen: HTMLSelectElement) => {
      const lines = names.flatMap((name, index) => {
        if (ids[index] !== chosen.value) return [];
        const line = new Option(left[index] ? name : `${name} [품절]`, name);
        line.disabled = !left[index];
        return line;
      });
      document.querySelector('#option2')?.replaceChildren(new Option('사이즈 선택', ''), ...lines);
    },
  });
};

const choices = (listing: Listing) => {
  const { first, second, skuoptlist1, skuqty, skuprice } = skusOf(listing);
  const names = [...new Set(first)];
  const lines = names.map(name => {
    const at = first.indexOf(name);
    const isThere = first.some((other, index) => other === name && skuqty[index]);
    const extra = skuprice[at] ? ` (+${won(skuprice[at])})` : '';
    return `<option value="${skuoptlist1[at]}">${name}${extra}${isThere ? '' : ' [품절]'}</option>`;
  });
  const hasColours = second.some(Boolean);
  const next = hasColours ? '<select id="option2"><option value="">사이즈 선택</option></select>' : '';
  return `<script>var skuoptlist1=${inScript(skuoptlist1)},skuqty=${inScript(skuqty)};(${setNext})(skuoptlist1,${inScript(second)},skuqty)</script>
<select id="option1" onchange="SetNextOption_Sku1(this)"><option value="">${hasColours ? '컬러' : '사이즈'} 선택</option>${lines.join('')}</select>${next}`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="product-item"><a role="link" tabindex="0" onclick="location.href='${address}'"><img src="${picture}" alt="[${listing.good.brand}] ${plain(listing.name)}" loading="lazy"><b>${listing.good.brand}</b><span>${plain(listing.name)}</span><span>${discount(listing)} ${won(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  product: ({ listing, offer, picture, address, soldOut }) => {
    const { good } = listing;
    const title = `[${good.brand}] ${listing.name} - W컨셉`;
    const data = {
      itemCd: listing.no,
      itemName: listing.name,
      statusCd: soldOut ? '04' : '01',
      original_price: good.listPrice,
      af_sale_price: offer.price,
      display_price: offer.best,
    };
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        `<script>var productInfo=${inScript(data)}</script>`,
      facts: `<p class="brand"><a href="/Brand">${good.brand}</a></p><h1 class="h_product">${plain(listing.name)}</h1><input type="hidden" id="hdnSalePrice" value="${offer.price}">
<div class="price_wrap"><p>${discount(listing)} <strong class="sale">${won(offer.price)}</strong></p></div><p class="max_benefit_price">최대혜택가 <em>${won(offer.best)}</em></p>${pairs(couponPairs(offer))}
<div class="max_benefit_detail"><ul><li>${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시할인</li><li>W포인트 1% 적립</li></ul></div>${importNote(listing)}${choices(listing)}${buyButton(soldOut, ['바로구매', '품절'])}
${pairs([
  ['모델명', good.model],
  ['배송', '무료배송'],
])}`,
    };
  },

  gone: '<h1>판매가 종료된 상품입니다.</h1>',
};

export const WCONCEPT = mall(FACTS, LOOK, wconceptOrders(FACTS));
