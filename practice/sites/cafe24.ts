/**
 * Shops built with Cafe24: what one can choose stands in one list, with its colour where there are two, and what is
 * left of it in a text that holds JSON. Converse has an app installed through which scripts may ask for more.
 *
 * Open: which interface that is (here the platform's own object, `CAFE24API.get('/api/v2/products/N?embed=variants')`,
 * answered with `product.variants[]` {`variant_code`, `options[]`, `quantity`, `use_inventory`, `display`, `selling`});
 * that names in the stock text are written as `\uXXXX`; `span.soldout` on a card.
 */
import { SITES, type SiteId } from '../../app/contract/sites.ts';
import type { Answer } from '../exchange.ts';
import { isSoldOut, type Listing, type Option } from '../listings.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { cafe24Orders } from './cafe24-orders.ts';
import {
  buyButton,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  partOf,
  percentOff,
  productData,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';

/**
 * Leaves out an empty colour, so that black in 250 gives black-250 and a product without colours
 * just 250.
 */
const nameOf = ({ colour, size }: Option) => [colour, size].filter(Boolean).join('-');

/** Digits in letters: the first item of a product is `P0000…000A`. */
const letters = (number: number, count: number): string =>
  count ? letters(Math.floor(number / 26), count - 1) + String.fromCharCode(65 + (number % 26)) : '';
/**
 * Product 30 gives ABE, as 30 is 1 times 26 plus 4, and its second option ends in B: P0000ABE000B.
 * One letter for the option means the codes repeat from the 27th on. The select, the offers, the
 * stock text and the app's interface all use this code to name the same option.
 */
const itemCode = ({ no }: Listing, index: number) => `P0000${letters(Number(no), 3)}000${letters(index, 1)}`;

/** A size is sold out when it has run out, or when the shop has taken it out of sale whatever is left. */
const stockOf = (option: Option, index: number) => {
  // Among the options with nothing left, those at index 2, 5, 8 and so on report two pieces but
  // is_selling F, while the others report zero and T. A reader has to check both fields. Where
  // stock is not counted, stock_number is 0 as well, and only use_stock tells that apart from sold
  // out.
  const takenOut = option.left === 0 && index % 3 === 2;
  return {
    stock_number: takenOut ? 2 : (option.left ?? 0),
    use_stock: option.left !== null,
    is_selling: takenOut ? 'F' : 'T',
  };
};

/**
 * Gives a quoted script literal whose content is JSON, keyed by item code, so a page's script has
 * to parse it once more.
 */
const stockText = (listing: Listing) => {
  const items = listing.options.map((option, index) => {
    const { colour, size, extra } = option;
    // The surcharge stands in two forms: with a price of 89000 and an extra of 5000, stock_price
    // is the text 5000.00 and option_price the number 94000.
    const item = {
      stock_price: `${extra}.00`,
      ...stockOf(option, index),
      use_soldout: 'T',
      is_auto_soldout: 'T',
      is_display: 'T',
      option_price: listing.price + extra,
      option_name: colour ? '색상-사이즈' : '사이즈',
      option_value: nameOf(option),
      option_value_orginal: [colour, size].filter(Boolean),
      option_id: `000${letters(index, 1)}`,
    };
    return [itemCode(listing, index), item];
  });
  const json = JSON.stringify(Object.fromEntries(items)).replace(
    /[^ -~]/g,
    letter => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
  // Adds a second layer of backslashes, because the script engine removes one before JSON is
  // parsed. It has to run after the step above, so that those backslashes are doubled too; the
  // quotes are covered so that none ends the literal early.
  return `'${json.replace(/[\\"']/g, '\\$&')}'`;
};

const variables = (listing: Listing) => {
  const { name, good, price, options } = listing;
  // Each value is already script source, not data: texts bring their own quotes, and
  // product_sale_price stands bare as a number. A new text without quotes would be read as a name.
  const values = {
    product_name: JSON.stringify(name),
    product_price: `'${good.listPrice}'`,
    product_sale_price: price,
    option_type: `'T'`,
    option_name_mapper: `'${options[0]?.colour ? '색상#$%사이즈' : '사이즈'}'`,
    item_listing_type: `'C'`,
    option_stock_data: stockText(listing),
  };
  const lines = Object.entries(values).map(([key, value]) => `var ${key} = ${value};`);
  return `<script>${lines.join('\n')}</script>`;
};

const choices = (listing: Listing) => {
  const { options } = listing;
  // The first option decides for the whole product, so either all options of a listing have a
  // colour or none has.
  const title = options[0]?.colour ? '색상-사이즈' : '사이즈';
  const lines = options.map((option, index) => {
    const { left, extra } = option;
    // A surcharge of zero is not mentioned. Sold out follows left alone, so an option taken out of
    // sale is marked here like one that has run out.
    const more = `${extra ? ` (+${won(extra)})` : ''}${left === 0 ? ' [품절]' : ''}`;
    return `<option value="${itemCode(listing, index)}"${left === 0 ? ' disabled' : ''}>${nameOf(option)}${more}</option>`;
  });
  return `<select id="product_option_id1" name="option1" option_title="${title}" required><option value="*" selected>- [필수] 옵션을 선택해 주세요 -</option><option value="**" disabled>-------------------</option>${lines.join('')}</select>`;
};

/**
 * The code is appended with an ampersand, so the address must already have a query, as the product
 * address in the facts does.
 */
const offersOf = (listing: Listing, address: string) =>
  listing.options.map((option, index) => ({
    '@type': 'Offer',
    name: `${listing.name} ${nameOf(option)}`,
    price: listing.price + option.extra,
    priceCurrency: 'KRW',
    availability: `https://schema.org/${option.left === 0 ? 'OutOfStock' : 'InStock'}`,
    url: `${address}&item_code=${itemCode(listing, index)}`,
  }));

/**
 * Closes over the shop's name for the titles; all else comes from the listing, so the three shops
 * share one look.
 */
const lookOf = (label: string): Look => ({
  card: ({ listing, picture, soldOut }) => {
    const { no, name, price } = listing;
    // Category 42 and display 1 are fixed. The shape has to fit the first pattern in productToo,
    // or the card's link would lead nowhere.
    const address = `/product/${encodeURIComponent(name.replaceAll(' ', '-'))}/${no}/category/42/display/1/`;
    return `<li id="anchorBoxId_${no}" class="xans-record-"><div class="thumbnail"><a href="${address}" name="anchorBoxName_${no}"><img src="${picture}" alt=""></a></div><div class="description"><b class="brand">${listing.good.brand}</b><strong class="name"><a href="${address}">${plain(name)}</a></strong><span class="price">${won(price)}</span>${soldOut ? '<span class="soldout">품절</span>' : ''}</div></li>`;
  },
  behind: ({ all }) => `<p class="prdCount">총 <strong>${all.length}</strong>개의 상품이 있습니다.</p>`,

  product: shown => {
    const { listing, address, picture, soldOut } = shown;
    const { good, name, price } = listing;
    // A row with an empty value is dropped by the filter, so the list price has a row only where
    // percentOff gives something.
    const rows = Object.entries({
      소비자가: percentOff(listing) ? `<del>${won(good.listPrice)}</del>` : '',
      판매가: `<strong id="span_product_price_text">${won(price)}</strong>`,
      자체상품코드: good.model,
      모델: good.model,
      브랜드: good.brand,
      제조사: good.brandEnglish,
    }).filter(([, value]) => value);
    const table = rows.map(([key, value]) => `<tr><th scope="row">${key}</th><td>${value}</td></tr>`);
    return {
      title: `${name} - ${label}`,
      head:
        meta({
          'og:title': name,
          'og:image': picture,
          'og:url': address,
          'product:price:amount': good.listPrice,
          'product:sale_price:amount': price,
        }) +
        productData(shown, { offers: offersOf(listing, address) }) +
        variables(listing),
      facts: `<div class="infoArea"><div class="headingArea"><h1>${plain(name)}</h1></div><div class="xans-product-detaildesign"><table><tbody>${table.join('')}</tbody></table></div>
${importNote(listing)}${limitNote(listing)}${choices(listing)}${buyButton(soldOut, ['바로 구매하기', 'SOLD OUT'])}</div>`,
    };
  },

  gone: '<h1>판매 중지된 상품입니다.</h1>',
});

/** The platform's object for scripts of installed apps. Sent along as its own text. */
const platform = (api: string, shop: string, client: string) => {
  // Lives in the closure, where init writes it and get reads it for its header. As the function is
  // sent as text, it may use only its parameters and what the browser offers; a constant of this
  // module would be undefined there.
  let clientId = '';
  Object.assign(window, {
    CAFE24API: {
      MALL_ID: shop,
      SHOP_NO: 1,
      init: (id: string | { client_id: string }) => {
        clientId = typeof id === 'string' ? id : id.client_id;
      },
      get: async (path: string, done: (failure: unknown, answer?: unknown) => void) => {
        const headers = { 'X-Cafe24-Client-Id': clientId };
        // A request that fails outright becomes null and is reported with code 0, while a refused
        // one keeps its status. Both reach done as its first argument; on success that is null and
        // the answer comes second.
        const answer = await fetch(api + path, { headers }).catch(() => null);
        if (answer?.ok) done(null, await answer.json());
        else done({ code: answer?.status ?? 0, message: 'Invalid client' });
      },
    },
  });
  // Must follow the assignment, since the object does not exist before it. It sets the client's
  // id, without which get would send an empty one and be turned away.
  (window as unknown as { CAFE24API: { init(id: string): void } }).CAFE24API.init(client);
};
/**
 * Given to the page's script and compared by the interface, so both sides change together.
 */
const CLIENT = 'practiceapp24';

/**
 * Draws on the same stockOf and itemCode as the stock text, so the interface and the page agree on
 * every option, including those taken out of sale.
 */
const variants = (listing: Listing) =>
  listing.options.map((option, index) => {
    const { stock_number, use_stock, is_selling } = stockOf(option, index);
    const { colour, size, extra } = option;
    return {
      variant_code: itemCode(listing, index),
      options: [...(colour ? [{ name: '색상', value: colour }] : []), { name: '사이즈', value: size }],
      display: 'T',
      selling: is_selling,
      additional_amount: `${extra}.00`,
      use_inventory: use_stock ? 'T' : 'F',
      quantity: stock_number,
    };
  });

const arrow = (where: string) =>
  `<img src="/web/upload/btn_page.gif" alt="${where} 페이지" width="22" height="22">`;

/**
 * Without app a shop has only its pages; with it come one more domain, a script in the head of
 * product pages and the interface's route.
 */
const cafe24 = (id: SiteId, own: Pick<Mall, 'colour' | 'brands'>, app?: { shop: string }) => {
  const { host, href: login } = new URL(SITES[id].login);
  const site = known(id);
  // Has a meaning only with an app. Without one, neither the domains nor the routes take it up.
  const api = `${app?.shop}.cafe24api.com`;
  const facts: Mall = {
    ...site,
    ...own,
    domains: app ? [...site.domains, api] : site.domains,
    session: ['practice_member'],
    logout: `${host}/exec/front/Member/logout/`,
    my: `${host}/myshop/index.html`,
    orders: `${host}/myshop/order/list.html`,
    product: `${host}/product/detail.html?product_no={no}`,
    productToo: [
      `${host}/product/{name}/{no}/category/{category}/display/{display}/`,
      `${host}/product/{name}/{no}/`,
    ],
    picture: `${host}/web/product/big/202512/{no}.jpg`,
    search: `${host}/product/search.html?keyword={word}`,
    lists: { 신발: `${host}/product/list.html?cate_no=23` },
    cards: {
      size: 8,
      next: 'pages',
      key: 'page',
      attributes: 'class="prdList grid4"',
      arrows: [arrow('이전'), arrow('다음')],
    },
    signedIn: `<div class="xans-layout-statelogon"><span class="xans-member-var-name">연습</span>님 <a href="/exec/front/Member/logout/">로그아웃</a> <a href="/myshop/index.html">마이페이지</a></div>`,
    signedOut: `<div class="xans-layout-statelogoff"><a href="${login}">로그인</a> <a href="/member/join.html">회원가입</a></div>`,
    closed: `<script>function toMoveLoginCheckModule(){}</script><p><a href="${login}">로그인</a> 후 이용해 주세요.</p>`,
    form: {
      form: 'id="member_form_5127" class="xans-member-login"',
      post: `${host}/exec/front/Member/login/`,
      user: 'id="member_id" name="member_id" placeholder="아이디"',
      password: 'id="member_passwd" name="member_passwd" placeholder="비밀번호"',
      button: `<a role="button" class="btnLogin" href="#" onclick="this.closest('form').submit();return false">로그인</a>`,
    },
  };
  const { all, find } = shelf(facts);
  const look = lookOf(facts.name);
  const withApp: Look = {
    ...look,
    product: shown => {
      const page = look.product(shown);
      // In the template below, the array turns into its items joined by commas, which are just the
      // arguments of the call. JSON.stringify puts the quotes around each.
      const setup = [https(api), app!.shop, CLIENT].map(text => JSON.stringify(text));
      // A function in a template gives its source, so the page gets platform's text and calls it
      // at once. It follows the look's own head, which stays as it was.
      return { ...page, head: `${page.head}<script>(${platform})(${setup})</script>` };
    },
  };

  const apiPages: Routes<Visit, Answer> = {
    [`${api}/api/v2/products/{no}`]: ({ headers }, { no = '' }) => {
      // The header's name is looked up in lower case though the script sends it with capitals. The
      // check comes first, so a caller without the id gets 401 whether or not the product exists.
      if (headers['x-cafe24-client-id'] !== CLIENT) {
        return { status: 401, body: { error: { code: 401, message: 'Invalid client' } } };
      }
      const listing = find({ no });
      // A product that is gone is answered like one that never was.
      if (!listing || listing.gone) return { status: 404, body: { error: { code: 404 } } };
      const { name, price } = listing;
      const product = { product_no: Number(no), product_name: name, price: `${price}.00` };
      const soldOut = isSoldOut(listing) ? 'T' : 'F';
      return { body: { product: { ...product, sold_out: soldOut, variants: variants(listing) } } };
    },
  };
  // Routes are given as a function because the category page needs the mall's own list builder,
  // which arrives as its argument.
  return mall(facts, app ? withApp : look, list => ({
    [`${host}/category/{name}/{no}/`]: (visit, { name = '' }) => {
      // The name stands encoded in the path; decoded, it is both the page's title and what partOf
      // chooses the products by.
      const title = decodeURIComponent(name);
      return list(visit, title, partOf(all, title));
    },
    ...(app && apiPages),
    ...cafe24Orders(facts),
  }));
};

/**
 * The only one of the three with an app.
 */
export const CONVERSE = cafe24('converse', { colour: '#000', brands: ['컨버스'] }, { shop: 'conversekr' });
export const BRICKMANSION = cafe24('brickmansion', { colour: '#8a4b2f' });
export const YCONCEPTS = cafe24('yconcepts', { colour: '#2b2b2b' });
