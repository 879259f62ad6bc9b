/**
 * Pages made by the server; the product's data stands in a script, which says of a size only whether it can be bought.
 *
 * Open: that script's `renderJson` {`prd` {`prdid`, `exposPrdNm`, `brandNm`, `salePrc`, `cpnAplyPrc` (with coupons), `supNm`
 * (who sells)}, `attrPrdList[]` {`attrPrdNm`, `attrVal` (the size alone), `ordPsblYn`} in this order}; `#attrPrd` for the sizes;
 * the title's end " - GS SHOP"; the captions "판매가" and "쿠폰 적용가".
 */
import type { Listing } from '../listings.ts';
import { gsOrders } from './gsshop-orders.ts';
import {
  buyButton,
  couponPairs,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  percentOff,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain } from './site.ts';

/**
 * Describes this shop to the shared mall builder: FACTS holds addresses, session and form details,
 * LOOK turns a product into markup. The product page states its options twice, in the renderJson
 * script and in the select, both drawn from listing.options. Order pages come from gsOrders, which
 * is given the same FACTS.
 */
const WEB = 'www.gsshop.com';

/** The number of a list's page as the address has it. */
const encoded = (pageNumber: number) => btoa(JSON.stringify({ pageNumber, selected: 'opt-page' }));
/**
 * Undoes encoded: it decodes the base64, parses the JSON and takes pageNumber, so what was encoded
 * for page 3 gives 3 again. Text that is not base64 or not JSON makes atob or JSON.parse throw.
 */
const decoded = (text: string): number => {
  try {
    return JSON.parse(atob(text)).pageNumber;
  } catch {
    // An address that cannot be decoded leads to the first page instead of an error.
    return 1;
  }
};

/**
 * The entries of known come first, so a key written out below replaces one of the same name. {no}
 * and {word} are places to be filled in, not parts of the real address.
 */
const FACTS: Mall = {
  ...known('gsshop'),
  colour: '#6d3df5',
  session: ['GSMEMBER'],
  logout: `${WEB}/cust/login/logout.gs`,
  my: `${WEB}/mygsshop/myshopInfo.gs`,
  orders: `${WEB}/ord/dlvcursta/ordList.gs?pageIdx=1`,
  product: `${WEB}/prd/prd.gs?prdid={no}`,
  picture: 'asset.m-gs.kr/prod/{no}/1/600.jpg',
  search: `${WEB}/shop/search/main.gs?tq={word}`,
  lists: { 슈즈: `${WEB}/shop/sect/sectL.gs?sectid=1378775` },
  cards: { size: 40, next: 'pages', key: 'eh', page: { encoded, decoded } },
  form: {
    user: 'id="id" name="id" placeholder="아이디"',
    password: 'id="passwd" name="passwd" placeholder="비밀번호"',
    button: '<button type="submit" id="btnLogin">로그인</button>',
    more: `<script>passwd.onkeyup=()=>passwd.typed=true;passwd.form.onsubmit=()=>passwd.typed||!!alert('비밀번호를 입력해주세요.')</script>`,
    back: 'returnurl',
  },
};

/**
 * The empty first entry means nothing is chosen yet. Sold-out options stay in the list but are
 * disabled.
 */
const sizes = ({ options }: Listing) => {
  const lines = options.map(option => {
    // Compared strictly with 0, because null means stock without limit and must stay open to
    // choice.
    const isGone = option.left === 0;
    const extra = option.extra ? ` (+${won(option.extra)})` : '';
    // The value is the same optionName that the script gives as attrPrdNm, so an entry here can be
    // matched with its line there. Change both together.
    return `<option value="${optionName(option)}"${isGone ? ' disabled' : ''}>${optionName(option)}${extra}${isGone ? ' [품절]' : ''}</option>`;
  });
  return `<select id="attrPrd"><option value="">선택하세요</option>${lines.join('')}</select>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><a class="prd-item" href="${address}"><img src="${picture}" alt="" loading="lazy"><span class="prd-name"><b class="brand-name">${listing.good.brand}</b> ${plain(withModel(listing))}</span><span class="price-info"><strong class="set-price">${won(listing.price)}</strong></span>${soldOut ? '<small>일시품절</small>' : ''}</a></li>`,

  behind: ({ all }) =>
    `<script type="application/json" id="condition-data">${inScript({ totalCnt: all.length })}</script>`,

  product: ({ listing, offer, picture, address, soldOut }) => {
    const { good } = listing;
    // The brand goes in front once, here, and the title, the heading and the script all use this
    // same text.
    const name = `[${good.brand}] ${withModel(listing)}`;
    // Only Y or N is told of the stock: 3 left and no limit both give Y, 0 gives N. salePrc and
    // cpnAplyPrc are the same two sums that the visible captions show.
    const data = {
      prd: {
        prdid: listing.no,
        exposPrdNm: name,
        brandNm: good.brand,
        salePrc: offer.price,
        cpnAplyPrc: offer.best,
        supNm: '(주)지에스리테일',
      },
      attrPrdList: listing.options.map(option => ({
        attrPrdNm: optionName(option),
        attrVal: option.size,
        ordPsblYn: option.left === 0 ? 'N' : 'Y',
      })),
    };
    // A percentage of 0 counts as no discount, so the list price is not shown struck through.
    const before = percentOff(listing)
      ? `<span class="price-definition-upper"><del>${won(good.listPrice)}</del></span>`
      : '';
    return {
      title: `${name} - GS SHOP`,
      head:
        meta({ 'og:title': `${name} - GS SHOP`, 'og:image': picture, 'og:url': address }) +
        `<script>var renderJson=${inScript(data)}</script>`,
      facts: `<p class="product-title">${plain(name)}</p><p>${before} <span class="price-definition-ins">판매가 <ins><strong>${won(offer.price)}</strong></ins></span></p>
${pairs([
  ['쿠폰 적용가', won(offer.best)],
  ...couponPairs(offer),
  ['카드 할인', `${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시할인`],
])}${importNote(listing)}${sizes(listing)}${buyButton(soldOut)}${pairs([['모델명', good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

/**
 * gsOrders builds its route from FACTS.orders without checking for it, so that entry has to be
 * there.
 */
export const GSSHOP = mall(FACTS, LOOK, gsOrders(FACTS));
