/**
 * Pages made by the server; the options and the stock of each come from interfaces, one question after the other.
 *
 * Habit `without-data`: the page comes without its product's data now and then.
 *
 * Open: the answer's `data.stockQty` for one option; the ids of the option lists, `#itemOption1` and `#itemOption2`; the
 * captions "최대혜택가" and "쿠폰적용가".
 */
import type { Answer } from '../exchange.ts';
import { type Listing, PLENTY } from '../listings.ts';
import { elandOrders } from './elandmall-orders.ts';
import {
  buyButton,
  couponPairs,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  pairs,
  type Shown,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain, type Visit } from './site.ts';

const WEB = 'www.elandmall.co.kr';
/**
 * Stands in the cards' links, in the page's data and in the script of the option lists. `call`
 * turns down a question that does not bring the same value.
 */
const VENDOR = 'LV24001234';

/**
 * `known` is spread first, so a field written below it wins over one of the same name from there.
 */
const FACTS: Mall = {
  ...known('elandmall'),
  colour: '#d7000f',
  domains: ['elandmall.co.kr', 'elandrs.com'],
  session: ['EMEMBER'],
  logout: `${WEB}/m/logout`,
  my: `${WEB}/m/mypage`,
  orders: `${WEB}/m/order-list`,
  product: `${WEB}/i/item?itemNo={no}`,
  picture: 'item.elandrs.com/r/image/item/2025-03-10/{no}_000000001.jpg',
  search: `${WEB}/s/srch?q={word}&size=100&page=1&from=0`,
  lists: { 슈즈: `${WEB}/c/ctggrp?dispCategoryGroupNo=1901` },
  cards: { size: 60, next: 'pages', key: 'page', attributes: 'id="searchPageList"' },
  form: {
    user: 'data-login-id="userId" name="userId" placeholder="아이디" hidden',
    password: 'data-login-id="pwd" name="pwd" placeholder="비밀번호" hidden',
    button: '<button type="submit" data-login-btn hidden>로그인</button>',
    more: `<a href="#" login-page-tab onclick="for(const field of this.parentNode.querySelectorAll('[hidden]'))field.hidden=false">일반 로그인</a>`,
  },
};
const { find } = shelf(FACTS);

/**
 * The kinds of choice as `itemOptionTcode` tells them. They are texts, as are the other numbers in
 * these answers.
 */
const [COLOUR, SIZE] = ['10', '20'];

/** The choices behind the one that was made, or the first ones. */
const choicesOf = (listing: Listing, chosen = '') => {
  const { options } = listing;
  // Products without colours hold an empty text there; `filter(Boolean)` drops it, so `colours` is
  // empty and sizes become the first and only list.
  const colours = [...new Set(options.map(({ colour }) => colour))].filter(Boolean);
  // With colours and nothing chosen yet, the answer lists colours; in the other cases it lists
  // sizes.
  const isFirst = colours.length > 0 && !chosen;
  // These are the sizes of all options, not just of the chosen colour, so a size keeps its place
  // and its number whichever colour is picked.
  const names = isFirst ? colours : [...new Set(options.map(({ size }) => size))];
  // Numbers of colours count from 1: "2" takes `colours[1]`. Nothing chosen gives index -1, which
  // finds nothing, and the colour stays empty, as in the options of a product without colours.
  const colour = colours[Number(chosen) - 1] ?? '';
  return names.map((name, index) => {
    // The options behind one name: for a colour all its sizes, for a size the one in the chosen
    // colour. It may be empty, when that colour is not made in that size.
    const own = options.filter(option =>
      isFirst ? option.colour === name : option.size === name && option.colour === colour,
    );
    // Colours are numbered 1, 2, 3 and sizes 101, 102, 103, and `stockOf` finds them again by
    // these numbers. Sold out means that every option behind the name has exactly 0 left: one that
    // is not counted keeps it on sale, while a size missing in the chosen colour has no options at
    // all and so counts as sold out, at the plain price.
    return {
      itemNo: listing.no,
      itemOptionNo: String(isFirst ? index + 1 : index + 101),
      itemOptionName: name,
      itemOptionTcode: isFirst ? COLOUR : SIZE,
      sellPrice: listing.price + (own[0]?.extra ?? 0),
      soldoutYn: own.every(({ left }) => left === 0) ? 'Y' : 'N',
      lowerVendNo: VENDOR,
    };
  });
};

/**
 * Turns the numbers back into names through `choicesOf`, the function that gave them out, so the
 * numbering lives in one place. ["2", "101"] means the first size in the second colour; ["101"]
 * alone means the first size of a product without colours.
 */
const stockOf = (listing: Listing, chosen: string[]) => {
  const [first = '', second = ''] = chosen;
  // Without a second number this is an empty text, which matches the options of a product that has
  // no colours.
  const colour =
    second && choicesOf(listing).find(({ itemOptionNo }) => itemOptionNo === first)?.itemOptionName;
  // `second && first` hands on the colour only when a size follows it. A lone number is looked up
  // in the first list instead.
  const size = choicesOf(listing, second && first).find(
    ({ itemOptionNo }) => itemOptionNo === (second || first),
  )?.itemOptionName;
  const option = listing.options.find(each => each.colour === (colour ?? '') && each.size === size);
  // No such option gives undefined, which differs from 0, an option that is sold out. What is not
  // counted answers with `PLENTY`.
  return option && (option.left ?? PLENTY);
};

/**
 * The set folds the two captions into one where there are no colours: then "사이즈" stands alone as
 * number 1, otherwise "색상" is 1 and "사이즈" is 2. Of the picture only the path is given, without its
 * host.
 */
const dataOf = ({ listing, offer, picture }: Shown) => ({
  itemDetail: {
    itemMain: {
      itemNo: listing.no,
      itemName: listing.name,
      itemTcode: '10',
      brandNo: 'B0001',
      brandName: listing.good.brand,
      modelNo: listing.good.model,
      lowerVendNo: VENDOR,
      orgSellprice: listing.good.listPrice,
      sellprice: offer.price,
      itemImage: [{ imageDcode: '010', imagePath: new URL(picture).pathname }],
    },
    itemOptionType: [...new Set([listing.options[0]?.colour ? '색상' : '사이즈', '사이즈'])].map(
      (itemOptionTypeName, index) => ({ itemOptionTypeInputNo: String(index + 1), itemOptionTypeName }),
    ),
    itemDesc: '',
  },
});

/** The second list fills when the first is chosen. The function is sent along as its own text, so it stands alone. */
const choosing = (itemNo: string, lowerVendNo: string) => {
  const [first, second] = document.querySelectorAll<HTMLSelectElement>('select[id^=itemOption]');
  // A product without colours has one list and nothing to fill.
  if (!first || !second) return;
  first.onchange = async () => {
    const query = new URLSearchParams({
      itemNo,
      lowerVendNo,
      itemTcode: '10',
      itemOptionNoList: first.value,
    });
    // Without this header `call` answers with status 400 and `data: null`, and reading
    // `itemOption` from that would throw.
    const headers = { 'X-Requested-With': 'XMLHttpRequest' };
    const { data } = await (await fetch(`/v1/item/option/api?${query}`, { headers })).json();
    const lines = data.itemOption.map((option: Record<string, string>) => {
      const isGone = option.soldoutYn === 'Y';
      // Built with `Option` rather than as markup, so a name is taken as plain text whatever signs
      // it holds.
      const line = new Option(option.itemOptionName + (isGone ? ' [품절]' : ''), option.itemOptionNo);
      line.disabled = isGone;
      return line;
    });
    // Replaces all lines, so no size of the colour picked before is left over. The first line has
    // an empty value and stands for no choice.
    second.replaceChildren(new Option('선택', ''), ...lines);
  };
};

const selects = (listing: Listing) => {
  const lines = choicesOf(listing).map(({ itemOptionNo, itemOptionName, soldoutYn, sellPrice }) => {
    // `sellPrice` already includes the surcharge, so the difference gives it back: 53000 against
    // 50000 shows 3000. A surcharge of 0 is not shown.
    const extra = sellPrice - listing.price;
    const isGone = soldoutYn === 'Y';
    return `<option value="${itemOptionNo}"${isGone ? ' disabled' : ''}>${itemOptionName}${extra ? ` (+${won(extra)})` : ''}${isGone ? ' [품절]' : ''}</option>`;
  });
  // The first option speaks for all: if it has a colour, the list above holds colours and an empty
  // one for sizes follows.
  const second = listing.options[0]?.colour
    ? '<select id="itemOption2"><option value="">사이즈 선택</option></select>'
    : '';
  // The function's own text is written into the page and called at once. It has to come after both
  // lists, since it looks for them as soon as it runs.
  return `<select id="itemOption1"><option value="">선택</option>${lines.join('')}</select>${second}<script>(${choosing})('${listing.no}','${VENDOR}')</script>`;
};

/**
 * Used on cards and on the product page. The list price appears crossed out only when it is higher
 * than the price.
 */
const priceItem = ({ good, price }: Listing) =>
  `<span class="price_item"><span class="price_inner">${good.listPrice > price ? `<del class="or">${won(good.listPrice)}</del> ` : ''}<strong class="dc">${won(price)}</strong></span></span>`;

const LOOK: Look = {
  // Mind the names: `data-sellprice` carries the list price and `data-saleprice` what is asked
  // now.
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="ui-item" data-item-no="${listing.no}" data-item-name="${plain(listing.name)}" data-sellprice="${listing.good.listPrice}" data-saleprice="${listing.price}"><a class="ui-item__link" href="${address}&lowerVendNo=${VENDOR}"><img src="${picture}" alt="" loading="lazy"><b class="brand">${listing.good.brand}</b><span class="item_name">${plain(listing.name)}</span>${priceItem(listing)}${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  product: shown => {
    const { listing, offer, picture, address, soldOut, visit } = shown;
    const { good } = listing;
    const title = `${listing.name} - 이랜드몰`;
    // Both captions show the same sum, `offer.best`.
    const own = pairs([
      ['최대혜택가', won(offer.best)],
      ['쿠폰적용가', won(offer.best)],
      ...couponPairs(offer),
      ['카드할인', `${offer.card.name} 결제 시 ${won(offer.card.off)} 할인`],
    ]);
    // The variable is still set, but to an empty object, so a reader finds `itemDetailJson`
    // without `itemDetail` in it. The visible facts and the option lists do not depend on it.
    const data = visit.habits.has('without-data') ? {} : dataOf(shown);
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        `<script>var itemDetailJson=${inScript(data)}</script>`,
      facts: `<a class="brand" href="/b/brand">${good.brand}</a><h1 class="item_name">${plain(listing.name)}</h1>
<p>${priceItem(listing)}</p>${own}${importNote(listing)}${selects(listing)}${buyButton(soldOut, ['바로구매', '품절'])}${pairs([['모델명', good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

/** They answer scripts alone. */
const call =
  (answer: (listing: Listing, chosen: string[]) => object) =>
  ({ url, headers }: Visit): Answer => {
    const { itemNo = '', lowerVendNo, itemOptionNoList = '' } = Object.fromEntries(url.searchParams);
    const listing = find({ no: itemNo });
    // This check comes first, so a plain visit to the address gets 400 even for a product that
    // exists.
    if (!headers['x-requested-with']) return { status: 400, body: { resultCode: '400', data: null } };
    // An unknown product or a wrong vendor is told in the body by `resultCode`; no status is set
    // for it, unlike the case above.
    if (!listing || lowerVendNo !== VENDOR) return { body: { resultCode: '500', data: null } };
    // "2,101" becomes ["2", "101"]. An empty list becomes one empty text, which counts as nothing
    // chosen.
    return { body: { resultCode: '200', data: answer(listing, itemOptionNoList.split(',')) } };
  };

/**
 * The `?? null` keeps `stockQty` in the answer for an unknown option, since JSON leaves out what
 * is undefined. A stock of 0 passes as 0.
 */
export const ELANDMALL = mall(FACTS, LOOK, {
  ...elandOrders(FACTS),
  [`${WEB}/v1/item/option/api`]: call((listing, [first]) => ({ itemOption: choicesOf(listing, first) })),
  [`${WEB}/v1/item/uitem/api`]: call((listing, chosen) => ({ stockQty: stockOf(listing, chosen) ?? null })),
});
