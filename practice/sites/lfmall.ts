/**
 * A page that comes empty and is drawn by its program, and the interfaces that the program asks.
 *
 * Open: the fields `brandDTO.brandName`, `discountRate`, `couponDTOList` {`couponName`, `discountPrice`, `discountRate`}
 * and, of an option, `optionValue`, `stockQuantity`, `salePrice`; the hidden fields `item_brand_gtm` and `item_name_gtm`
 * beside the known `item_id_gtm`; classes beginning `ProductInfo_productName` and `ProductPrice_salePrice`; the captions
 * "최대혜택가", "품번" and, above the payment benefits, "카드 즉시할인".
 */
import { type Listing, type Option, PLENTY } from '../listings.ts';
import { lfOrders } from './lfmall-orders.ts';
import {
  benefits,
  buyButton,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  percentOff,
  type Shown,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';

/**
 * Describes this mall to `mall` in three parts: its addresses and login, its markup, and the JSON
 * interfaces for a product. A request to one of the interfaces goes through `call`, which finds
 * the listing by the number in the path, refuses a missing or gone one, and wraps what the entry
 * in `CALLS` returns in the common envelope. The markup and the interfaces draw on the same
 * listing and offer, so their prices agree. The order routes are built from the same `FACTS` and
 * merged in last.
 */
const WEB = 'www.lfmall.co.kr';
const API = 'nxapi.lfmall.co.kr';

/**
 * `known` is spread first, so a field written here wins over one of the same name there. `{no}`
 * and `{word}` are places to be filled, and `orders` is also the route under which `lfOrders` puts
 * its page.
 */
const FACTS: Mall = {
  ...known('lfmall'),
  colour: '#1d1d1d',
  session: ['LFMEMBER'],
  logout: `${WEB}/app/logout`,
  my: `${WEB}/app/mypage`,
  orders: `${WEB}/app/mypage/order`,
  product: `${WEB}/app/product/{no}`,
  drawn: true,
  picture: 'nimg.lfmall.co.kr/file/product/prd/{no}_00.jpg',
  search: `${WEB}/app/search/result/{word}`,
  lists: { 슈즈: `${WEB}/app/exhibition/menu/500` },
  cards: { size: 40, next: 'pages', key: 'page', late: true },
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
};
const { find, show } = shelf(FACTS);

/**
 * A `left` of null means that the stock isn't counted, and `PLENTY` stands in for it; 0 is kept,
 * as `??` replaces only null and undefined. The price includes the option's surcharge: 89,000 with
 * 5,000 extra is sold at 94,000.
 */
const stockOf = ({ left, extra }: Option, { price }: Listing) => ({
  soldOutYn: left === 0 ? 'Y' : 'N',
  stockQuantity: left ?? PLENTY,
  salePrice: price + extra,
});

/** Two colours are two items with sizes of their own. */
const itemsOf = (listing: Listing) => {
  const colours = Object.entries(Object.groupBy(listing.options, ({ colour }) => colour));
  return colours.flatMap(([colour, options = []]) => {
    const sizes = options.map(option => ({ optionValue: option.size, ...stockOf(option, listing) }));
    // Without a colour there is no upper level: the sizes themselves become the items, each with
    // an empty list below it.
    if (!colour) return sizes.map(size => ({ ...size, productDetailOptionItemDTOList: [] }));
    // A colour is sold out only when all its sizes are: with one size at 0 and another at 3 it
    // stays `N`.
    const soldOutYn = sizes.every(size => size.soldOutYn === 'Y') ? 'Y' : 'N';
    return { optionValue: colour, soldOutYn, productDetailOptionItemDTOList: sizes };
  });
};

const chips = (listing: Listing) =>
  listing.options.map(option => {
    const { left, extra } = option;
    // Only 1 to 5 left are told as a number. 0 reads as sold out; 6 or more, and an uncounted
    // null, add nothing.
    const note = left === 0 ? ' 품절' : left && left < 6 ? ` ${left}개 남음` : '';
    const price = extra ? ` (+${won(extra)})` : '';
    return `<li><button type="button" class="ProductSelection_chk__2nP"${left === 0 ? ' disabled' : ''}><span class="ProductSelection_optionName__x7K">${optionName(option)}</span>${price}${note}</button></li>`;
  });

/**
 * The card shows the listing's own price, while the product page shows the price of the offer and
 * the benefits behind it. Names go through `plain` before they enter the markup.
 */
const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><input type="hidden" id="item_id_gtm" value="${listing.no}"><input type="hidden" id="item_brand_gtm" value="${listing.good.brand}"><input type="hidden" id="item_name_gtm" value="${plain(listing.name)}"><a href="${address}"><img src="${picture}" alt="" loading="lazy"><b>${listing.good.brand}</b><span>${plain(listing.name)}</span><span>${discount(listing)} ${won(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  // Title and `og:` tags are the mall's general ones, the same for each product, so a product's
  // name has to be read from the heading.
  product: ({ listing, offer, soldOut }) => ({
    title: 'LF몰 | LFmall',
    head: meta({
      'og:title': 'LF몰 - 라이프스타일 전문몰 LFmall',
      'og:image': 'https://nimg.lfmall.co.kr/sns.jpg',
    }),
    facts: `<a href="/app/brand">${listing.good.brand}</a><h1 class="ProductInfo_productName__9sT">${plain(listing.name)}</h1>
<p>${discount(listing)} <strong class="ProductPrice_salePrice__fL0">${won(offer.price)}</strong></p>${benefits('최대혜택가', offer)}${importNote(listing)}
<p>카드 즉시할인</p><p>${offer.card.name} 결제 시 ${won(offer.card.off)} 할인</p><p>카드사별 할부 혜택</p><p>2~6개월 무이자</p>
<ul>${chips(listing).join('')}</ul>${buyButton(soldOut)}${pairs([
      ['품번', listing.good.model],
      ['제조국', '베트남'],
    ])}`,
  }),

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

type Call = (shown: Shown) => object;
/**
 * A failure is told in the body, by `Fail` and a null `body`, and no error status is set; a caller
 * must look at `resultCode`. `show` runs only after the listing has passed the check.
 */
const call = (answer: Call) => (visit: Visit, named: Record<string, string>) => {
  const listing = find(named);
  if (!listing || listing.gone)
    return { body: { header: { resultCode: 'Fail', message: '존재하지 않는 상품입니다.' }, body: null } };
  return { body: { header: { resultCode: 'Success' }, body: answer(show(visit, listing)) } };
};

/**
 * Three addresses share this answer, so a change here reaches all three.
 */
const basics: Call = ({ listing: { no, name, good } }) => ({
  productBasicDTO: { productCode: no, productName: name, modelNo: good.model },
  brandDTO: { brandName: good.brand, brandEngName: good.brandEnglish },
});
/**
 * Keys are paths without the host, and `{no}` in them is what `find` receives. A coupon gives its
 * worth as an amount with a null rate, whereas the price's `discountRate` is text with a percent
 * sign.
 */
const CALLS: Record<string, Call> = {
  '/product/v1/basic/init/{no}': basics,
  '/product/v1/basics/{no}': basics,
  '/product/v1/basic/detail/{no}': basics,
  '/product/v1/price/{no}': ({ listing, offer }) => ({
    productPriceDTO: {
      originalPrice: listing.good.listPrice,
      salePrice: offer.price,
      discountRate: `${percentOff(listing)}%`,
    },
    couponDTOList: offer.coupons.map(({ name, off }) => ({
      couponName: name,
      discountPrice: off,
      discountRate: null,
    })),
  }),
  '/product/detail/v1/options/{no}': ({ listing }) => ({
    productOptionDTO: { productOptionItemDTOList: itemsOf(listing) },
  }),
  '/product/v1/contents/{no}': ({ picture }) => ({
    productContentsDTO: {
      productImageDTOList: [{ imageUrl: picture, imageType: 'MAIN', displaySequence: 1 }],
    },
  }),
};
/**
 * Here the host is put before each path and the answer into its envelope, so an entry in `CALLS`
 * needs neither.
 */
const calls = Object.entries(CALLS).map(([path, answer]) => [API + path, call(answer)]);

export const LFMALL = mall(FACTS, LOOK, { ...Object.fromEntries(calls), ...lfOrders(FACTS) });
