/**
 * Pages made by the server; what is in stock stands in a script.
 *
 * Open: how that script writes its objects, `uitemObj={uitemId:'00001',…,usablInvQty:'3',…};uitemObjArr.push(uitemObj);`
 * with the fields in the order of `STOCK` below; the captions "판매가" and, beside "최적가", "카드혜택가"; `.mndtr_nm`
 * for who sells; `#dealOpt1` for the products of a bundle.
 */
import { type Listing, PLENTY } from '../listings.ts';
import {
  couponPairs,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  type Shown,
  shelf,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain } from './site.ts';
import { ssgOrders } from './ssg-orders.ts';

const WEB = 'www.ssg.com';

const FACTS: Mall = {
  ...known('ssg'),
  name: 'SSG.COM',
  colour: '#ff5452',
  domains: ['ssg.com', 'ssgcdn.net', 'ssgcdn.com'],
  session: ['MBR_ID_ED_NO', 'MEMBER_ID'],
  logout: 'member.ssg.com/member/logout.ssg',
  my: 'pay.ssg.com/myssg/main.ssg',
  orders: 'pay.ssg.com/myssg/orderInfo.ssg?viewType=Ssg&page=1',
  paid: 'never',
  product: `${WEB}/item/itemView.ssg?itemId={no}`,
  bundle: `${WEB}/item/dealItemView.ssg?itemId={no}`,
  picture: 'sitem.ssgcdn.com/25/12/item/{no}_i1_1200.jpg',
  search: `${WEB}/search.ssg?target=all&query={word}`,
  lists: { 스니커즈: `${WEB}/disp/category.ssg` },
  cards: { size: 40, next: 'pages', key: 'page' },
  form: {
    user: 'id="mem_id" name="mbrLoginId" placeholder="아이디"',
    password: 'id="mem_pw" name="password" placeholder="비밀번호"',
    back: 'retURL',
  },
  blocked: {
    status: 200,
    body: '<!doctype html><meta charset="utf-8"><title>SSG.COM</title><h1>서비스 접속이 제한되었습니다.</h1><p>비정상적인 접속이 감지되었습니다. 잠시 후 다시 이용해 주세요.</p>',
  },
};
const { addressOf, pictureOf } = shelf(FACTS);

const STOCK = ({ listing, offer }: Shown) =>
  listing.options.map((option, index) => ({
    uitemId: String(index + 1).padStart(5, '0'),
    uitemOptnTypeNm1: option.colour ? '색상' : '사이즈',
    uitemOptnNm1: option.colour || option.size,
    uitemOptnTypeNm2: option.colour && '사이즈',
    uitemOptnNm2: option.colour && option.size,
    uitemNm: optionName(option),
    usablInvQty: String(option.left ?? PLENTY),
    sellprc: String(listing.price + option.extra),
    bestAmt: String(offer.best + option.extra),
    isSoldout: option.left === 0 ? 'Y' : 'N',
  }));

const stockScript = (shown: Shown) => {
  const objects = STOCK(shown).map(option => {
    const fields = Object.entries(option).map(([key, value]) => `${key}:'${value}'`);
    return `uitemObj={${fields.join()}};uitemObjArr.push(uitemObj);`;
  });
  return `<script>var uitemObjArr=[];var uitemObj={};\n${objects.join('\n')}</script>`;
};

/** The first choice alone: after it the page offers the sizes of that colour. */
const choices = (shown: Shown) => {
  const stock = STOCK(shown);
  const first = new Set(stock.map(({ uitemOptnNm1 }) => uitemOptnNm1));
  const lines = [...first].map(name => {
    const own = stock.filter(({ uitemOptnNm1 }) => uitemOptnNm1 === name);
    const gone = own.every(({ isSoldout }) => isSoldout === 'Y');
    return `<option value="${name}"${gone ? ' disabled' : ''}>${name}${gone ? ' (품절)' : ''}</option>`;
  });
  const type = stock[0]?.uitemOptnTypeNm1;
  return `<select id="ordOpt1" name="ordOpt1"><option value="">선택하세요. (${type})</option>${lines.join('')}</select>`;
};

const members = ({ members }: Listing) => {
  const lines = members.map(
    (member, index) =>
      `<option data-tarea="상품" value="${member.no}" data-option-price="${member.price}" data-thumb="${pictureOf(member)}">[상품${index + 1}] ${plain(withModel(member))}</option>`,
  );
  const links = members.map(member => `<li><a href="${addressOf(member)}">${plain(member.name)}</a></li>`);
  return `<select id="dealOpt1"><option value="">선택하세요.</option>${lines.join('')}</select><ul>${links.join('')}</ul>`;
};

const price = (amount: number) => `<em class="ssg_price">${amount.toLocaleString('ko-KR')}</em>원`;

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="cunit_t232" data-react-unit-id="${listing.no}" data-observable-item="true"><a href="${address}"><img src="${picture}" alt="" loading="lazy"></a><div class="cunit_info"><b class="brd">${listing.good.brand}</b><a href="${address}"><span class="tx_ko">${plain(withModel(listing))}</span></a><span>${price(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</div></li>`,

  product: shown => {
    const { listing, offer, picture, address, soldOut } = shown;
    const { good } = listing;
    const isBundle = listing.members.length > 0;
    const benefits = pairs([
      ['최적가', price(offer.best)],
      ['카드혜택가', price(offer.best - offer.card.off)],
      ...couponPairs(offer),
      ['카드할인', `${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시 할인`],
    ]);
    const facts = pairs([
      ['상품번호', listing.no],
      ['모델명', good.model],
      ['제조국', '베트남'],
    ]);
    return {
      title: `${withModel(listing)} - SSG.COM`,
      head: meta({ 'og:title': `${withModel(listing)} - SSG.COM`, 'og:image': picture, 'og:url': address }),
      facts: `<p class="brand_store_info_tit"><a href="https://${WEB}/brand/brandShop.ssg">${good.brand}</a></p><h1 class="cdtl_info_tit">${plain(withModel(listing))}</h1>
<p class="cdtl_new_price">판매가 ${price(offer.price)} ${discount(listing)}</p>${isBundle ? '' : benefits}
<p class="mndtr_nm">신세계백화점</p>${importNote(listing)}${isBundle ? members(listing) : stockScript(shown) + choices(shown)}
<p><button type="button"${soldOut ? ' disabled' : ''}>${soldOut ? '일시품절' : '바로구매'}</button></p>${isBundle ? '' : facts}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1><p>고객님께서 찾으시는 상품은 판매가 종료되어 구매하실 수 없습니다.</p>',
};

export const SSG = mall(FACTS, LOOK, ssgOrders(FACTS));
