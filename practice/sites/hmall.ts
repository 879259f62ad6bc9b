/**
 * A Next.js page that carries its data along. Its mobile half, under `/mo/`, goes from product to product without a
 * reload: the data there stays that of the first one.
 *
 * Open: the fields `brndNm`, `bbprc` (the price with all coupons), `venNm` (who sells), `imgUrl` of `itemPtc`; the code
 * `11` of a size that is no longer sold; the captions "최대혜택가" and, above the payment benefits, "결제 혜택".
 */
import { isSoldOut, type Listing, PLENTY } from '../listings.ts';
import { hmallOrders } from './hmall-orders.ts';
import {
  couponPairs,
  discount,
  embedded,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  pairs,
  type Shown,
  shelf,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain } from './site.ts';

const WEB = 'www.hmall.com';

const FACTS: Mall = {
  ...known('hmall'),
  colour: '#e5006d',
  session: ['accessToken', 'uh2oxid'],
  logout: `${WEB}/mo/cob/logout`,
  my: `${WEB}/mo/mpf/selectMyPageMain`,
  orders: `${WEB}/mo/mpa/selectOrdDlvCrst`,
  product: `${WEB}/md/pda/itemPtc?slitmCd={no}`,
  productToo: [`${WEB}/mo/pda/itemPtc?slitmCd={no}`],
  glides: '/mo/',
  picture: 'image.hmall.com/static/7/3/{no}_0.jpg',
  search: `${WEB}/md/pde/search?gnbSearchYn=Y&requestPath=w&tab=all&searchType=normal&searchTerm={word}`,
  lists: { '브랜드 세일': `${WEB}/md/dpa/searchSectItem` },
  cards: { size: 40, next: 'scroll', key: 'pageNum' },
  signedOut: `<a href="https://${WEB}/mo/cob/loginForm">로그인</a><span>로그인시 최대 혜택가</span>`,
  form: {
    form: 'name="login"',
    user: 'id="userid" name="userid" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    refused: '로그인에 실패하였습니다. 다른 로그인 수단을 이용바랍니다.',
  },
};
const { find, show } = shelf(FACTS);

const [ON_SALE, ENDED] = ['00', '11'];
const nameOf = (listing: Listing) => `[${listing.good.brand}] ${withModel(listing)}`;

const stockOf = ({ options }: Listing) =>
  options.map(({ colour, size, left, extra }, index) => ({
    uitm1AttrNm: colour || size,
    uitm2AttrNm: colour && size,
    uitmTotNm: colour ? `${colour}/${size}` : size,
    uitmCd: String(index + 1).padStart(5, '0'),
    sellGbcd: left === 0 ? ENDED : ON_SALE,
    stockCount: left ?? PLENTY,
    sumUitmAttrNmStockCnt: left ?? PLENTY,
    uitmAddPrc: extra,
  }));

const dataOf = ({ listing, offer, picture }: Shown) => ({
  slitmCd: listing.no,
  slitmNm: nameOf(listing),
  brndNm: listing.good.brand,
  sellPrc: offer.price,
  bbprc: offer.best,
  venNm: '(주)현대홈쇼핑',
  imgUrl: picture,
  uitmCombYn: listing.options.some(({ colour }) => colour) ? 'Y' : 'N',
  stockList: stockOf(listing),
});

const paymentsFor = ({ offer: { best, card } }: Shown) => ({
  crdImdtDcPrmoList: [
    {
      crdcNm: card.name,
      crdDcExpsYn: 'Y',
      famtFxrtGbcd: '1',
      famtFxrtVal: 5,
      cardDcAmt: best - card.off,
    },
    { crdcNm: '삼성카드', crdDcExpsYn: 'N', famtFxrtGbcd: '2', famtFxrtVal: 3_000, cardDcAmt: best - 3_000 },
  ],
  stlmWayPrmoList: [{ prmoAncmDtl: 'H.Point Pay 결제 시 2% 적립', evntTxtCntn: null }],
});

const optionLines = (listing: Listing) =>
  stockOf(listing).map(({ uitmTotNm, uitmAddPrc, stockCount }) => {
    const note = stockCount ? '' : ' (품절)';
    const extra = uitmAddPrc ? ` (+${won(uitmAddPrc)})` : '';
    return `<li><button type="button"${stockCount ? '' : ' disabled'}>${uitmTotNm}${extra}${note}</button></li>`;
  });

/** Each half of the mall leads on within itself. */
const within = ({ visit, address }: Shown) =>
  visit.url.pathname.startsWith('/mo/') ? address.replace('/md/', '/mo/') : address;

const LOOK: Look = {
  card: shown => {
    const { listing, picture, soldOut } = shown;
    return `<li data-slitm-cd="${listing.no}"><a href="${within(shown)}"><img src="${picture}" alt="" loading="lazy"><span>${plain(nameOf(listing))}</span><b>${won(listing.price)}</b>${soldOut ? '<small>품절</small>' : ''}</a></li>`;
  },

  product: shown => {
    const { listing, offer, picture, address, soldOut } = shown;
    const { crdImdtDcPrmoList, stlmWayPrmoList } = paymentsFor(shown);
    const cards = crdImdtDcPrmoList.filter(({ crdDcExpsYn }) => crdDcExpsYn === 'Y');
    const props = { pageProps: { itemPtc: dataOf(shown) } };
    return {
      title: `${nameOf(listing)} - 현대Hmall`,
      head:
        meta({ 'og:title': nameOf(listing), 'og:image': picture, 'og:url': address }) +
        embedded('__NEXT_DATA__', { props, page: '/md/pda/itemPtc', buildId: 'practice' }),
      facts: `<div data-slitm-cd="${listing.no}"><a href="/md/dpa/brand?brndNm=${plain(listing.good.brand)}">${listing.good.brand}</a><h1>${plain(nameOf(listing))}</h1>
<p>${discount(listing)} <strong data-testid="sell-price">${won(offer.price)}</strong></p>
${pairs([['최대혜택가', won(offer.best)], ...couponPairs(offer)])}
<p>결제 혜택</p>${cards.map(({ crdcNm, famtFxrtVal }) => `<p>${crdcNm} ${famtFxrtVal}% 즉시할인 -${won(offer.card.off)}</p>`).join('')}${stlmWayPrmoList.map(({ prmoAncmDtl }) => `<p>${prmoAncmDtl}</p>`).join('')}<p>적립</p><p>H.Point ${won(Math.round(offer.best / 1_000))}</p>
${importNote(listing)}${limitNote(listing)}<ul>${optionLines(listing).join('')}</ul><p><button type="button"${soldOut ? ' disabled' : ''}>${soldOut ? '일시품절' : '바로구매'}</button></p></div>`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1><p>다른 상품을 둘러보세요.</p>',
};

const listingOf = (url: URL) => find({ no: url.searchParams.get('slitmCd') ?? '' });
const answered = (data: object | null) => ({ body: { respCode: '0000', respData: { data } } });

export const HMALL = mall(FACTS, LOOK, {
  ...hmallOrders(FACTS),
  [`${WEB}/api/hf/dp/v1/item-ptc/item-prmo-lst`]: visit => {
    const listing = listingOf(visit.url);
    return answered(listing ? paymentsFor(show(visit, listing)) : null);
  },
  [`${WEB}/api/hf/dp/v1/item-ptc/item-stockcount`]: ({ url }) => {
    const listing = listingOf(url);
    return { body: { stockList: listing && !isSoldOut(listing) ? stockOf(listing) : [] } };
  },
});
