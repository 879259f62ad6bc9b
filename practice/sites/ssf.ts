/**
 * Pages made by the server. With one colour the sizes and their stock stand in the page; with several, each colour's
 * come by a form post.
 *
 * Open: the paths `OPTIONS` and `OPTION` below; the colour's code as `optvalcd1` of its link, which is of the class
 * `colorattrval1`; of a post's answer `onlineUsefulInvQty` and `itmStatCd`, and `itm` with `itmNo` for a single option;
 * the caption "최대혜택가"; the class `price-benefit` around it.
 */
import type { Answer } from '../exchange.ts';
import { type Listing, type Option, PLENTY } from '../listings.ts';
import {
  benefits,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  productData,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { ssfOrders } from './redrawn-orders.ts';
import { known } from './shop.ts';
import { inScript, plain, type Visit } from './site.ts';

const WEB = 'www.ssfshop.com';
const OPTIONS = '/public/goods/detail/listOptionStock';
const OPTION = '/public/goods/detail/selectOptionItem';
/** What its numbers begin with. */
const GOODS = 'GM0025';

const FACTS: Mall = {
  ...known('ssf'),
  name: 'SSF SHOP',
  colour: '#111',
  session: ['SSFSESSION'],
  logout: `${WEB}/public/member/logout`,
  my: `${WEB}/secured/mypage/main`,
  orders: `${WEB}/secured/mypage/listOrder`,
  product: `${WEB}/{slug}/${GOODS}{no}/good`,
  productToo: [`${WEB}/public/goods/detail/${GOODS}{no}/view`],
  picture: 'img.ssfshop.com/cmd/LB_750x1000/src/https/img.ssfshop.com/goods/25/{no}_0_ORGINL.jpg',
  search: `${WEB}/search/result?keyword={word}`,
  lists: { 랭킹: `${WEB}/ranking`, 슈즈: `${WEB}/Shoes/list?dspCtgryNo=SFMA46A` },
  cards: { size: 60, next: 'pages', key: 'page', late: true },
  form: {
    form: 'id="loginForm"',
    user: 'id="userId" name="userId" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다. [1회 / 총5회]',
  },
  blocked: {
    status: 403,
    body: '<!doctype html><meta charset="utf-8"><title>SSF SHOP</title><h1>접근이 제한되었습니다.</h1>',
  },
};
const { find } = shelf(FACTS);

const numberOf = ({ no }: Listing) => GOODS + no;
const stateOf = ({ left }: Option) => (left === 0 ? 'SLDOUT' : 'SALE_PROGRS');
const coloursOf = ({ options }: Listing) => [...new Set(options.map(({ colour }) => colour))];
const codeOf = (listing: Listing, colour: string) => `C${coloursOf(listing).indexOf(colour) + 1}`;

const sizes = ({ options }: Listing) =>
  options.map((option, index) => {
    const { size, left, extra } = option;
    return `<li><label><input type="radio" name="sizeItmNo" value="IT${index + 1}" sizeitmnm="${size}" onlineusefulinvqty="${left ?? PLENTY}" itmstatcd="${stateOf(option)}"${left === 0 ? ' disabled' : ''}>${size}${extra ? ` (+${won(extra)})` : ''}${left === 0 ? ' 품절' : ''}</label></li>`;
  });

/** The sizes of a colour come when it is chosen. The function is sent along as its own text, so it stands alone. */
const choosing = (path: string) => {
  for (const link of document.querySelectorAll<HTMLAnchorElement>('a[godno]')) {
    link.onclick = async event => {
      event.preventDefault();
      const body = new URLSearchParams({ godNo: link.getAttribute('godno')!, optValCd2: '', optValCd3: '' });
      body.set('optValCd1', link.getAttribute('optvalcd1')!);
      const headers = { 'X-Requested-With': 'XMLHttpRequest' };
      const { opt } = await (await fetch(path, { method: 'POST', headers, body })).json();
      const lines = opt.map(({ optValNm2, itmStatCd }: Record<string, string>) => {
        const item = document.createElement('li');
        item.textContent = optValNm2 + (itmStatCd === 'SLDOUT' ? ' 품절' : '');
        return item;
      });
      document.querySelector('.gods-option ul+ul')!.replaceChildren(...lines);
    };
  }
};

const colours = (listing: Listing) => {
  const links = coloursOf(listing).map(
    colour =>
      `<li><a href="#" class="colorattrval1" godno="${numberOf(listing)}" optvalcd1="${codeOf(listing, colour)}">${colour}</a></li>`,
  );
  return `<ul class="opt-select color-thumbs">${links.join('')}</ul><ul></ul><script>(${choosing})('${OPTIONS}')</script>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="god-item${soldOut ? ' soldout' : ''}" data-prdno="${numberOf(listing)}"><a href="${address}"><img src="${picture}" alt="" loading="lazy"><b><span class="brand">${listing.good.brand}</span></b><span class="name">${plain(listing.name)}</span><del>${listing.good.listPrice.toLocaleString('ko-KR')}</del><em class="sale">${won(listing.price)}</em>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  product: shown => {
    const { listing, offer, picture, address, soldOut } = shown;
    const { good } = listing;
    const title = `${good.brand}｜${listing.name}`;
    return {
      title: `${title} | SSF SHOP`,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        productData(shown) +
        `<script>window._godNo=${inScript(numberOf(listing))}</script>`,
      facts: `<div id="goodDtlTitle"><a href="/${good.brandEnglish}/list">${good.brand}</a><h1 class="gods-name">${plain(listing.name)}</h1></div>
<p>${discount(listing)} <strong id="godPrice">${won(offer.price)}</strong></p><div class="price-benefit">${benefits('최대혜택가', offer)}</div><p>${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시 할인</p>${importNote(listing)}
<div class="gods-option">${coloursOf(listing)[0] ? colours(listing) : `<ul>${sizes(listing).join('')}</ul>`}</div>${soldOut ? '<p id="restockSoldOut"><button type="button" class="btn order disabled" disabled>품절</button></p>' : '<p><button type="button" class="btn order">바로구매</button></p>'}${pairs([['품번', good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

const optionOf = (option: Option, index: number) => ({
  itmNo: `IT${index + 1}`,
  itmNm: optionName(option),
  optValNm1: option.colour,
  optValNm2: option.size,
  onlineUsefulInvQty: option.left ?? PLENTY,
  itmStatCd: stateOf(option),
});

const REFUSED: Answer = { status: 403, body: '<h1>접근이 제한되었습니다.</h1>' };

/** For its own product page alone. */
const post =
  (answer: (options: ReturnType<typeof optionOf>[]) => object) =>
  ({ headers, form }: Visit): Answer => {
    const isOwnPage = URL.parse(headers.referer ?? '')?.host === WEB;
    if (!isOwnPage || !headers['x-requested-with']) return REFUSED;
    const listing = find({ no: form.get('godNo')?.slice(GOODS.length) ?? '' });
    const chosen = listing?.options.filter(({ colour }) => codeOf(listing, colour) === form.get('optValCd1'));
    return { body: answer((chosen ?? []).map(optionOf)) };
  };

export const SSF = mall(FACTS, LOOK, {
  ...ssfOrders(FACTS),
  [`POST ${WEB}${OPTIONS}`]: post(opt => ({ opt })),
  [`POST ${WEB}${OPTION}`]: post(([itm]) => ({ itm })),
});
