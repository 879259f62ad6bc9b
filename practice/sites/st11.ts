/**
 * Options with counts stand in the page; where there are two levels, the sizes of a colour come from a call under the
 * product's own address, which answers nobody but that page.
 *
 * Open: the query of that call, the one that is known from older pages (`method=getProductDetailSubOptionList`,
 * `optNoArr`, `optLvl`, `selOptCnt`, `isNewOption`), answered with `infoList`; the key `pageNo`; the captions
 * "최대할인가" and "모델명"; the host that adverts lead through, with its key `url`; the frame with the description.
 */
import type { Answer } from '../exchange.ts';
import { type Listing, type Option, PLENTY } from '../listings.ts';
import {
  buyButton,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  pairs,
  percentOff,
  type Shown,
  shelf,
  unseen,
  withModel,
} from './mall.ts';
import { digits, HEADERS, won } from './page.ts';
import { known } from './shop.ts';
import { plain, redirect, type Visit } from './site.ts';
import { st11Orders } from './st11-orders.ts';

const WEB = 'www.11st.co.kr';
const LOGIN = 'login.11st.co.kr/auth/v2/login';
const LOGOUT = 'login.11st.co.kr/auth/logout.tmall';
const PRODUCT = `${WEB}/products/{no}`;
const ADVERT = 'ad.11st.co.kr/click';
const OLD_CALL = `${WEB}/product/SellerProductDetailAjax.tmall`;

const FACTS: Mall = {
  ...known('st11'),
  colour: '#ff0038',
  domains: ['11st.co.kr', '011st.com'],
  session: ['TMALL_AUTH'],
  logout: LOGOUT,
  my: 'buy.11st.co.kr/my11st/order/myTmall.tmall?method=getMyTmallMain',
  orders: 'buy.11st.co.kr/my11st/order/OrderList.tmall',
  product: PRODUCT,
  picture: 'cdn.011st.com/11dims/resize/600x600/{no}_B.jpg',
  search: 'search.11st.co.kr/pc/total-search?kwd={word}',
  lists: {
    신발: `${WEB}/category/DisplayCategory.tmall`,
    베스트: `${WEB}/browsing/BestSeller.tmall`,
  },
  open: true,
  cards: { size: 40, next: 'pages', key: 'pageNo' },
  signedIn: `<div class="c_util_etc"><div class="login_info">연습님 <a href="https://${LOGOUT}">로그아웃</a></div></div>`,
  signedOut: `<div class="c_util_etc"><div class="login_status"><a href="https://${LOGIN}">로그인</a> <a href="https://${LOGIN}">회원가입</a></div></div>`,
  form: {
    user: 'id="memId" name="loginName" placeholder="아이디"',
    password: 'id="memPwd" name="passWord" placeholder="비밀번호"',
    button: '<button type="submit" id="loginButton">로그인</button>',
  },
};
const { find } = shelf(FACTS);

/** Many sellers number their options. */
const optionNamer = ({ no }: Listing) => {
  const numbered = Number(no) % 2 === 1;
  return (name: string, index: number) => (numbered ? `${String(index + 1).padStart(2, '0')}.${name}` : name);
};
const coloursOf = ({ options }: Listing) => [...new Set(options.map(({ colour }) => colour).filter(Boolean))];

const choices = (listing: Listing) => {
  const named = optionNamer(listing);
  const colours = coloursOf(listing);
  const sizeItem = ({ size, left, extra }: Option, index: number) => {
    const name = named(size, index);
    const price = listing.price + extra;
    return `<li data-optno="1:${index + 1}" data-dtloptnm="${name}" data-price="${price}" data-addprc="${extra}" data-stckqty="${left ?? PLENTY}"${left === 0 ? ' class="disabled"' : ''}>${name}${extra ? ` (+${won(extra)})` : ''}${left === 0 ? ' 품절' : ''}</li>`;
  };
  const colourItem = (colour: string, index: number) => {
    const name = named(colour, index);
    return `<li data-optno="1:${index + 1}" data-dtloptnm="${name}">${name}</li>`;
  };
  const items = colours.length ? colours.map(colourItem) : listing.options.map(sizeItem);
  const setup = `<script>var productOption={prdNo:${listing.no},selOptCnt: ${colours.length ? 2 : 1},isNewOption:true}</script>`;
  return `<p>${colours.length ? '색상' : '사이즈'}</p><ul class="c_product_option">${items.join('')}</ul>${colours.length ? `<p>사이즈</p><ul></ul><script>(${openLevel})(document.currentScript.previousElementSibling)</script>` : ''}${setup}`;
};

/** Brings the sizes of the colour that is pressed. Sent along as its own text. */
const openLevel = (sizes: HTMLElement) => {
  const colours = sizes.previousElementSibling!.previousElementSibling!;
  colours.addEventListener('click', async ({ target }) => {
    const at = [...colours.children].indexOf((target as Element).closest('li')!) + 1;
    const level = { optNoArr: `1:${at}`, optLvl: '2', selOptCnt: '2', isNewOption: 'true' };
    const query = new URLSearchParams({ method: 'getProductDetailSubOptionList', ...level });
    const headers = { 'X-Requested-With': 'XMLHttpRequest' };
    const answer = await fetch(`${location.pathname}?${query}`, { headers });
    const [infoList] = Object.values<{ dtlOptNm: string; stckQty: number }[]>(await answer.json());
    sizes.replaceChildren(
      ...infoList!.map(option => {
        const [name, count] = Object.values(option);
        const item = document.createElement('li');
        item.textContent = count ? `${name}` : `${name} 품절`;
        return item;
      }),
    );
  });
};

const subOptions = (listing: Listing, optNo: string) => {
  const colour = coloursOf(listing)[Number(optNo.split(':')[1]) - 1];
  const own = listing.options.filter(option => option.colour === colour);
  return {
    infoList: own.map(({ size, left, extra }, index) => ({
      dtlOptNm: size,
      stckQty: left ?? PLENTY,
      addPrc: extra,
      optNo: `2:${index + 1}`,
    })),
  };
};

const facts = ({ visit, listing, offer, soldOut }: Shown) => {
  const { good, price } = listing;
  const off = percentOff(listing);
  const before = off ? `<p class="price_regular"><em>${off}%</em> <del>${won(good.listPrice)}</del></p>` : '';
  const lines = [...offer.coupons, { name: `${offer.card.name} 즉시할인`, off: offer.card.off }].map(
    ({ name, off }) =>
      `<li class="field"><span class="title">${name}</span> <span class="price">${won(off)}</span></li>`,
  );
  return `<p class="c_product_store_info"><a class="store_name" href="#">슈즈스토어11</a></p><div class="c_product_info_title"><h1 class="title">${plain(withModel(listing))}</h1></div>
<div class="price_info">${before}<div id="finalDscPrcArea"><strong class="price"><span class="value">${digits(price)}</span>원</strong></div></div>
<div id="maxDiscountResult">최대할인가 <strong class="price"><span class="value">${digits(offer.best)}</span>원</strong></div><div id="arMaximumDiscount"><ul class="discount_prices">${lines.join('')}</ul></div>
${visit.signedIn ? '' : '<p>로그인 시 최대 할인 혜택을 받을 수 있어요.</p>'}${importNote(listing)}${limitNote(listing)}${choices(listing)}${buyButton(soldOut, ['구매하기', '품절'])}`;
};

const cardInside = ({ listing, picture, soldOut }: Shown, address: string) =>
  `<div class="c-card-item"><a class="c-card-item__anchor" href="${plain(address)}"><img src="${picture}" alt=""></a><div class="c-card-item__name">${unseen('상품명')}<dd>${plain(withModel(listing))}</dd></div>
<div class="c-card-item__price">${unseen('판매가')}<strong class="value">${digits(listing.price)}</strong>원</div><div class="c-card-item__delivery">${soldOut ? '품절' : '무료배송'}</div></div>`;

const LOOK: Look = {
  card: shown => {
    const { listing, address } = shown;
    const advert = `https://${ADVERT}?adid=${listing.no}&url=${encodeURIComponent(address)}`;
    return Number(listing.no) % 14 === 0
      ? `<li class="c-search-ad__item">${cardInside(shown, advert)}<small>AD</small></li>`
      : `<li class="c-search-list__item">${cardInside(shown, address)}</li>`;
  },

  product: shown => {
    const { listing, address, picture } = shown;
    const { good, no } = listing;
    const title = `[11번가] ${withModel(listing)}`;
    return {
      title,
      head: meta({ 'og:title': title, 'og:image': picture, 'og:url': address }),
      gallery: `<div class="c_product_view_img"><div class="img_full"><img src="${picture}" alt=""></div></div>`,
      facts: facts(shown),
      more: `<h2>상품정보</h2>${pairs([
        ['브랜드', good.brand],
        ['모델명', good.model],
        ['상품번호', no],
      ])}<iframe id="prdDescIfrm" title="상품 상세" src="/products/v1/pc/products/${no}/detail" width="100%" height="600" style="border:0"></iframe>`,
    };
  },

  gone: '<h1>판매가 종료된 상품입니다.</h1><p>현재 판매하지 않는 상품이에요.</p>',
};

const site = mall(FACTS, LOOK, {
  ...st11Orders(FACTS),
  [OLD_CALL]: ({ url }) => {
    const listing = find({ no: url.searchParams.get('prdNo') ?? '' });
    if (!listing) return { status: 404 };
    return { body: `(${JSON.stringify(subOptions(listing, url.searchParams.get('optNoArr') ?? ''))})` };
  },
  [ADVERT]: ({ url }) => redirect(url.searchParams.get('url') ?? `https://${WEB}/`),
  [`${WEB}/products/v1/pc/products/{no}/detail`]: (_, { no }) => ({
    headers: HEADERS,
    body: `<!doctype html><body style="margin:0;text-align:center"><img src="https://cdn.011st.com/editor/${no}_detail_1.jpg" alt="" style="max-width:100%">`,
  }),
});
const page = site.pages[PRODUCT]!;

/** Whoever asks for the page's options without being the page gets the page. */
const product = (visit: Visit, named: Record<string, string>): Answer => {
  const { url, headers } = visit;
  const optNo = url.searchParams.get('optNoArr');
  const listing = find(named);
  if (!optNo || !listing || !headers['x-requested-with']) return page(visit, named);
  return headers.referer ? { body: subOptions(listing, optNo) } : { status: 403 };
};

export const ST11 = { ...site, pages: { ...site.pages, [PRODUCT]: product } };
