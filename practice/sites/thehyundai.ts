/**
 * A Next.js page that goes from product to product without a reload; its data stands, as escaped JSON, in the script of
 * the first one. The sizes appear once one wants to buy.
 *
 * Open: `self.__next_f.push` around that data; of a size `sellGbcd`, `uitmSellPrc`, `stockCount`, in this order behind the known
 * `uitmTotNm`; the classes beginning `DetailTop_brand`, `DetailTop_price`, `DetailTop_seller`; the caption "최대혜택가".
 */
import { type Listing, PLENTY } from '../listings.ts';
import {
  benefits,
  discount,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  type Shown,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain } from './site.ts';
import { thehyundaiOrders } from './thehyundai-orders.ts';

const WEB = 'hi.thehyundai.com';

const FACTS: Mall = {
  ...known('thehyundai'),
  colour: '#0f4c3a',
  session: ['isLogin=true', 'autoLoginYn=Y'],
  logout: `${WEB}/logout`,
  my: `${WEB}/mypage`,
  orders: `${WEB}/mypage/order`,
  product: `${WEB}/product/{no}`,
  glides: '/',
  picture: 'image.thehyundai.com/static/1/7/3/{no}_0_600.jpg',
  search: `${WEB}/search?q={word}&tab=product`,
  lists: { 슈즈: `${WEB}/category/fashion/shoes` },
  cards: { size: 36, next: 'scroll', key: 'page', late: true },
  form: {
    user: 'name="loginId" placeholder="아이디"',
    password: 'name="password" placeholder="비밀번호"',
    back: 'forwardUrl',
  },
};

const [ON_SALE, ENDED] = ['00', '11'];

const dataOf = ({ listing, offer }: Shown) => ({
  slitmCd: listing.no,
  slitmNm: withModel(listing),
  expsBrndNm: listing.good.brand,
  sellPrc: offer.price,
  bnftPrc: offer.best,
  stockList: listing.options.map((option, index) => ({
    uitmNm: option.size,
    uitmTotNm: optionName(option),
    uitmCd: String(index + 1).padStart(5, '0'),
    sellGbcd: option.left === 0 ? ENDED : ON_SALE,
    uitmSellPrc: listing.price + option.extra,
    stockCount: option.left ?? PLENTY,
  })),
});

const sizes = ({ options }: Listing) => {
  const lines = options.map(option => {
    const { left, extra } = option;
    const note = left === 0 ? ' 품절' : left && left < 5 ? ` ${left}개 남음` : '';
    return `<li${left === 0 ? ' class="disabled"' : ''}>${optionName(option)}${extra ? ` (+${won(extra)})` : ''}${note}</li>`;
  });
  return `<ul hidden>${lines.join('')}</ul>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><a href="${address}"><img src="${picture}" alt="" loading="lazy"><b>${listing.good.brand}</b><span>${plain(withModel(listing))}</span><span>${discount(listing)} ${won(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  product: shown => {
    const { listing, offer, picture, address, soldOut } = shown;
    const { good } = listing;
    const title = `${withModel(listing)} | 더현대 Hi`;
    const buy = soldOut
      ? '<button type="button" disabled>품절</button>'
      : `<button type="button" onclick="this.closest('article').querySelector('ul[hidden]')?.removeAttribute('hidden')">구매하기</button>`;
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        `<script>(self.__next_f=self.__next_f||[]).push([1,${inScript(JSON.stringify(dataOf(shown)))}])</script>`,
      facts: `<a class="DetailTop_brand__m2K" href="/brand">${good.brand}</a><h1 class="DetailTop_title__Xw9">${plain(withModel(listing))}</h1>
<p>${discount(listing)} <strong class="DetailTop_price__c7T">${won(offer.price)}</strong></p>${benefits('최대혜택가', offer)}<p>${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시할인</p>
<p class="DetailTop_seller__p4R">현대백화점 판교점</p>${importNote(listing)}${limitNote(listing)}${sizes(listing)}<p>${buy}</p>${pairs([['모델명', good.model]])}`,
    };
  },

  gone: '<h1>판매가 종료된 상품입니다.</h1>',
};

export const THEHYUNDAI = mall(FACTS, LOOK, thehyundaiOrders(FACTS));
