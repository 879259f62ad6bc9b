/**
 * Classic pages whose stock comes with the answer to putting a size into the order, which the page's own form asks for.
 *
 * Open: the hidden fields `ProductCode` and `DelvType` of the form `#ProductForm`; the attribute `data-sizenm` and the
 * texts of the sizes; the captions "스타일코드" and "색상"; `h1.prd-name` and `.prd-price`; the search page's address.
 */
import { type Listing, PLENTY } from '../listings.ts';
import {
  buyButton,
  discount,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { shoemarkerOrders } from './shoemarker-orders.ts';
import { known } from './shop.ts';
import { plain } from './site.ts';

const ASP = 'www.shoemarker.co.kr/ASP';

const FACTS: Mall = {
  ...known('shoemarker'),
  colour: '#e4002b',
  session: ['SMEMBER'],
  logout: `${ASP}/Member/Logout.asp`,
  my: `${ASP}/Mypage/Main.asp`,
  orders: `${ASP}/Mypage/OrderList.asp`,
  paid: 'never',
  product: `${ASP}/Product/ProductDetail.asp?ProductCode={no}`,
  picture: 'www.shoemarker.co.kr/upload/product/{no}_1.jpg',
  search: `${ASP}/Product/Search.asp?SearchWord={word}`,
  lists: { 신발: `${ASP}/Product/ProductList.asp`, '새로 나온 상품': `${ASP}/Product/New.asp` },
  cards: {
    size: 40,
    next: 'pages',
    key: 'Page',
    attributes: 'class="product-list"',
    pager: 'class="page-num1"',
  },
  form: { user: 'name="UserID" placeholder="아이디"', password: 'name="UserPW" placeholder="비밀번호"' },
};
const { find } = shelf(FACTS);

/** As much of jQuery as the page's scripts need for their calls. Sent along as its own text. */
const requestLibrary = () => {
  type Data = Record<string, string> | string;
  type Then = (answer: unknown) => void;
  const ajax = (asked: { url: string; data: Data; success?: Then; error?: Then }) => {
    const headers = {
      'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8',
      'X-Requested-With': 'XMLHttpRequest',
    };
    const body = new URLSearchParams(asked.data).toString();
    const answer = fetch(asked.url, { method: 'POST', headers, body }).then(got =>
      got.ok ? got.text() : Promise.reject(got),
    );
    answer.then(asked.success, asked.error ?? (() => {}));
    const call = Object.assign(answer, {
      done: (then: Then) => {
        answer.then(then, () => {});
        return call;
      },
      fail: (then: Then) => {
        answer.catch(then);
        return call;
      },
    });
    return call;
  };
  const $ = (selector: string) => document.querySelectorAll(selector);
  const post = (url: string, data: Data, success?: Then) => ajax({ url, data, success });
  Object.assign(window, { $: Object.assign($, { ajax, post }), jQuery: $ });
};

/** A pressed size joins the order below. Sent along as its own text. */
const ordering = () => {
  const [form, order] = [document.forms.namedItem('ProductForm')!, document.querySelector('#ProductAdd')!];
  form.addEventListener('change', async ({ target }) => {
    const data = new URLSearchParams([...new FormData(form)].map(([key, value]) => [key, String(value)]));
    data.delete((target as HTMLInputElement).name);
    data.set('SizeCD', (target as HTMLInputElement).value);
    data.set('OProductCode', '');
    data.set('OSizeCD', '');
    const { $ } = window as unknown as { $: { post(url: string, data: string): Promise<string> } };
    order.innerHTML = await $.post('/ASP/Product/Ajax/ProductAdd.asp', data.toString());
  });
};

const sizeCode = ({ options }: Listing, size: string) =>
  String(options.findIndex(option => option.size === size) + 1).padStart(3, '0');

const sizes = (listing: Listing) => {
  const items = listing.options.map(({ size, left }) => {
    const code = sizeCode(listing, size);
    const off = left === 0 ? ' disabled' : '';
    return `<li><input type="radio" name="chk-size" id="size${code}" value="${code}" data-sizenm="${size}"${off}><label for="size${code}"${off && ' class="disabled"'}>${size}${off && ' 품절'}</label></li>`;
  });
  return `<ul class="size-list">${items.join('')}</ul>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><a href="${address}"><div class="ly-img"><img src="${picture}" alt=""></div></a><span class="ns-type-bl-eb13x">${listing.good.brand}</span><a class="ns-type-bl-r" href="${address}">${plain(listing.name)}</a><span class="ns-type-bl-eb18x">${soldOut ? '품절' : won(listing.price)}</span></li>`,

  product: ({ listing, address, picture, soldOut }) => {
    const { no, good, name, price } = listing;
    const facts = [
      ['스타일코드', good.model],
      ['색상', good.nameEnglish.split(' ').at(-1)!],
      ['제조국', '베트남'],
    ].map(([key, value]) => `<li>${key} : ${plain(value!)}</li>`);
    return {
      title: `${name} - 슈마커`,
      head: `${meta({ 'og:title': name, 'og:image': picture, 'og:url': address })}<script>(${requestLibrary})()</script>`,
      facts: `<p class="ns-type-bl-eb13x">${good.brand}</p><h1 class="prd-name">${plain(name)}</h1><p><strong class="prd-price">${won(price)}</strong> ${discount(listing)}</p>${importNote(listing)}${limitNote(listing)}
<form id="ProductForm" name="ProductForm"><input type="hidden" name="ProductCode" value="${no}"><input type="hidden" name="DelvType" value="P"><p>사이즈 선택</p>${sizes(listing)}</form><div id="ProductAdd"></div>${buyButton(soldOut, ['구매하기', '품절'])}<script>(${ordering})()</script>`,
      more: `<h2>상품 정보</h2><div class="product-info-box"><ul class="info-list">${facts.join('')}</ul></div>`,
    };
  },

  gone: '<h1>판매 중지된 상품입니다.</h1><p>다른 상품을 이용해 주세요.</p>',
};

export const SHOEMARKER = mall(FACTS, LOOK, {
  ...shoemarkerOrders(FACTS),
  [`POST ${ASP}/Product/Ajax/ProductAdd.asp`]: ({ form, headers }) => {
    if (!headers.referer?.includes('/ProductDetail.asp')) return { body: 'FAIL|||||잘못된 접근입니다.' };
    const listing = find({ no: form.get('ProductCode') ?? '' });
    const option = listing?.options.find(({ size }) => sizeCode(listing, size) === form.get('SizeCD'));
    if (!option || !form.get('DelvType')) return { body: 'FAIL|||||상품 정보가 없습니다.' };
    const left = option.left ?? PLENTY;
    return {
      body: `<div class="order-item"><input type="hidden" name="SizeCD" value="${form.get('SizeCD')}"><input type="hidden" name="RestQty" value="${left}"><p>${option.size} / ${left ? '1개' : '품절'}</p></div>`,
    };
  },
});
