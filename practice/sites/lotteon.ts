/**
 * A page that its program draws; the numbers with which it asks for options stand in the page, and stay those of the
 * first product when one goes on to the next. Stock is counted or not, option by option.
 *
 * Open: `stkMgtYn` `N` for an option whose stock is not counted; `data.bundleList[]` {`spdNo`, `sitmNo`, `pdNm`, `trNo`,
 * `trGrpCd`, `lrtrNo`} of a bundle; the classes `pdTitle`, `pdBrand`, `priceFinal`, `sellerName`, `optionList` (its items
 * with `optionName`) and `bundleItem` (with `itemName` beside the known `salePrice`); the captions "나의 혜택가" for
 * members, "최대혜택가" for all.
 */
import type { Listing, Option } from '../listings.ts';
import { lotteonOrders } from './lotteon-orders.ts';
import {
  benefits,
  buyButton,
  discount,
  embedded,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  productData,
  shelf,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';

/**
 * Describes this mall to `mall`: its addresses and login, its markup, and three product interfaces
 * beside the order routes. The page embeds the numbers from `basicsOf`, and these are what the
 * interfaces take in their paths. Each interface gets the listing back through `named` and leaves
 * the envelope to `answered`, which also words the refusal. Numbers are made by rule from the
 * listing's `no` and the position of an option, so the same order of options must hold wherever
 * they are built.
 */
const WEB = 'www.lotteon.com';
const API = 'pbf.lotteon.com/product/v2/detail';

/**
 * Fields here win over those that `known` brings. `back` is the query key from which the login
 * page takes the address to return to, and `refused` is shown as an alert because it is not
 * markup. The `LO` before `{no}` belongs to the address only; a listing's own number has none.
 */
const FACTS: Mall = {
  ...known('lotteon'),
  colour: '#f4222d',
  session: ['LTON_MEMBER'],
  logout: `${WEB}/p/member/logout`,
  my: `${WEB}/p/order/mylotte/main`,
  orders: `${WEB}/p/order/mylotte/orderDeliveryList`,
  product: `${WEB}/p/product/LO{no}`,
  bundle: `${WEB}/p/product/bundle/LO{no}`,
  drawn: true,
  glides: '/p/product',
  picture: 'contents.lotteon.com/itemimage/LO/{no}_1.jpg',
  search: `${WEB}/csearch/search/search?render=search&platform=pc&mallId=1&q={word}`,
  lists: { 슈즈: `${WEB}/p/display/category/seltDpCatView` },
  cards: { size: 60, next: 'pages', key: 'page' },
  form: {
    user: 'id="inId" name="inId" placeholder="아이디"',
    password: 'id="Password" name="Password" placeholder="비밀번호"',
    button: '<button type="submit">로그인하기</button>',
    back: 'rtnUrl',
    refused: '일치하는 회원정보가 없습니다.',
  },
  blocked: { status: 999, body: '<!doctype html><title>Request unsuccessful</title>' },
};
const { find } = shelf(FACTS);

/**
 * For listing 4100371 the item is `LO4100371_4100371001`. The ending 001 is the first option's,
 * and must match the numbering in `optionsOf`.
 */
const numbersOf = ({ no }: Listing) => ({
  spdNo: `LO${no}`,
  sitmNo: `LO${no}_${no}001`,
  trNo: 'LO10001234',
  trGrpCd: 'SR',
  lrtrNo: 'LR9001',
});

const basicsOf = (listing: Listing) => ({
  ...numbersOf(listing),
  pdNo: `LO${listing.no}`,
  pdNm: listing.name,
  mdlNo: listing.good.model,
  brdNm: listing.good.brand,
  trNm: '롯데백화점',
  sitmSlStatCd: 'SALE',
});

/**
 * Codes count from 101 by position, so the second name is 102. A code means something only
 * together with the list it was taken from.
 */
const valueCode = (all: string[], name: string) => String(101 + all.indexOf(name));

/**
 * The answer has two halves: the levels to choose from, and a map from a combination of chosen
 * values to the item with its price and stock. A client joins the values with `_` to find the
 * item, so both halves must take their codes from the same lists.
 */
const optionsOf = (listing: Listing) => {
  const { options, price } = listing;
  // Doubles are dropped in order of first appearance, and empty colours too, so a product without
  // colours has no colour level.
  const colours = [...new Set(options.map(({ colour }) => colour))].filter(Boolean);
  const sizes = [...new Set(options.map(({ size }) => size))];
  const levels = [
    ...(colours.length ? [{ title: '색상', names: colours }] : []),
    { title: '사이즈', names: sizes },
  ];
  // The second colour with the second size gives `C102_S102`; without a colour it is just `S102`.
  const keyOf = ({ colour, size }: Option) =>
    [colour && `C${valueCode(colours, colour)}`, `S${valueCode(sizes, size)}`].filter(Boolean).join('_');
  const mapped = options.map((option, index) => {
    const { left, extra } = option;
    const state = left === 0 ? 'SOUT' : 'SALE';
    // `stkQty` must be read with `stkMgtYn`: an uncounted option also says 0 but has `N` and stays
    // on sale. With 3 left the quantity is open; with 12 it is still sent, but `hideStkQty` is
    // true.
    const item = {
      sitmNo: `LO${listing.no}_${listing.no}${String(index + 1).padStart(3, '0')}`,
      stkQty: left ?? 0,
      stkMgtYn: left === null ? 'N' : 'Y',
      hideStkQty: left === null || left > 5,
      sitmNoSlStatCd: state,
      spdNoSlStatCd: 'SALE',
      displayPrc: price + extra,
    };
    return [keyOf(option), item];
  });
  // No value is `disabled`, not even where nothing is left; that an item is sold out shows only in
  // its `sitmNoSlStatCd` in the map.
  return {
    optionList: levels.map(({ title, names }) => ({
      title,
      options: names.map(label => ({
        label,
        value: `${title === '색상' ? 'C' : 'S'}${valueCode(names, label)}`,
        disabled: false,
      })),
    })),
    optionMappingInfo: Object.fromEntries(mapped),
  };
};

const choices = ({ options }: Listing) => {
  const lines = options.map(option => {
    const { left, extra } = option;
    // Any counted number above 0 is written out, while null, for uncounted stock, adds no note.
    const note = left === 0 ? ' 품절' : left ? ` ${left}개 남음` : '';
    return `<li${left === 0 ? ' class="disabled"' : ''}><span class="optionName">${optionName(option)}</span>${extra ? ` (+${won(extra)})` : ''}${note}</li>`;
  });
  return `<ul class="optionList">${lines.join('')}</ul>`;
};

/**
 * Each part of a bundle links to its own product page and shows its own price, not a share of the
 * bundle's.
 */
const members = ({ members }: Listing) =>
  `<ul>${members.map(member => `<li class="bundleItem"><a href="/p/product/LO${member.no}"><span class="itemName">${plain(withModel(member))}</span> <b class="salePrice">${won(member.price)}</b></a></li>`).join('')}</ul>`;

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="s-goods-grid-item"><a class="s-goods" href="${address}"><img src="${picture}" alt="" loading="lazy"><b class="s-goods-brand">${listing.good.brand}</b><span class="s-goods-title">${plain(withModel(listing))}</span><span class="s-goods-price">${discount(listing)} <strong class="s-goods-price__final">${won(listing.price)}</strong></span>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  // A listing with members is a bundle: it lists them in place of options and leaves out the
  // benefits and the model number. For the others, the caption of the benefit depends on whether
  // the visitor is logged in.
  product: shown => {
    const { listing, offer, picture, soldOut, visit } = shown;
    const isBundle = listing.members.length > 0;
    const title = `${withModel(listing)} - 롯데ON`;
    const benefit = benefits(visit.signedIn ? '나의 혜택가' : '최대혜택가', offer);
    // The embedded state carries the listing's own price, while the visible `priceFinal` is that
    // of the offer; the two differ where an offer lowers the price.
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'ant:pdId': `LO${listing.no}` }) +
        productData(shown) +
        embedded('product-state', { basicInfo: basicsOf(listing), priceInfo: { slPrc: listing.price } }),
      facts: `<a class="pdBrand" href="/p/display/shop">${listing.good.brand}</a><h1 class="pdTitle">${plain(withModel(listing))}</h1>
<p>${discount(listing)} <strong class="priceFinal">${won(offer.price)}</strong></p>${isBundle ? '' : benefit}<p>${offer.card.name} 즉시할인 ${won(offer.card.off)}</p>
<p class="sellerName">롯데백화점</p>${importNote(listing)}${isBundle ? members(listing) : choices(listing)}${buyButton(soldOut, ['바로구매', '품절'])}${isBundle ? '' : pairs([['모델명', listing.good.model]])}`,
    };
  },

  gone: '<h1>판매가 종료된 상품입니다.</h1><p>다른 상품을 이용해 주세요.</p>',
};

/**
 * Neither case sets a status, so a missing product is known only by `returnCode` 9999 and the null
 * `data`.
 */
const answered = (data: object | undefined) =>
  data
    ? { body: { returnCode: '200', message: 'SUCCESS', data } }
    : { body: { returnCode: '9999', message: '존재하지 않는 상품입니다.', data: null } };
/** `LO4100371`, with what else the number of an item has. */
const named = (number = '') => find({ no: /\d+/.exec(number)?.[0] ?? '' });
type Named = Record<string, string>;

export const LOTTEON = mall(FACTS, LOOK, {
  ...lotteonOrders(FACTS),
  // The stock told is that of the first option, whatever option the item number ends with, since
  // `named` reads only the digits before the underscore. A listing with no options is answered
  // like an unknown number.
  [`${API}/search/base/sitm/{sitm}`]: (_: Visit, { sitm }: Named) => {
    const listing = named(sitm);
    const first = listing?.options[0];
    return answered(
      first && {
        basicInfo: basicsOf(listing),
        priceInfo: { slPrc: listing.price },
        stckInfo: { stkQty: first.left ?? 0, stkMgtYn: first.left === null ? 'N' : 'Y' },
      },
    );
  },
  // The product number alone decides; the item number has to be in the path but is not read.
  [`${API}/option/mapping/{spd}/{sitm}`]: (_: Visit, { spd }: Named) => {
    const listing = named(spd);
    return answered(listing && { optionInfo: optionsOf(listing) });
  },
  // For a product that is no bundle this succeeds with an empty `bundleList`; only an unknown
  // number is refused.
  [`${API}/bundle/{spd}`]: (_: Visit, { spd }: Named) => {
    const listing = named(spd);
    return answered(listing && { bundleList: listing.members.map(basicsOf) });
  },
});
