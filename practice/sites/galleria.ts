/**
 * Pages made by the server. How much of an option is left comes by a form post when it is picked.
 *
 * Open: the path `STOCK` below; its answer, a list whose first entry holds `stock_stat_cd` (`10` there, `20` sold out) and
 * `stock_qty`; `.best_prc b` under "최대혜택가", `.sale_prc b`, `.gd_seller`; a card's `onclick`, `goDetail('{no}')`.
 */
import type { Answer } from '../exchange.ts';
import { type Listing, PLENTY } from '../listings.ts';
import { galleriaOrders } from './galleria-orders.ts';
import {
  buyButton,
  couponPairs,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  pairs,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';

const WEB = 'www.galleria.co.kr';
/**
 * Used by the page's script as a path and, behind the host, as the key of the route below.
 */
const STOCK = '/goods/getGoodsOptionStock.action';
const GOODS_TYPE = '101';

/**
 * `closed` is also what the piece with the orders answers to strangers. In the form the password
 * and its button start hidden; pressing the first button shows both and hides itself.
 */
const FACTS: Mall = {
  ...known('galleria'),
  colour: '#5b2c83',
  session: ['SESSION'],
  brief: true,
  logout: `${WEB}/login/logout.action`,
  my: `${WEB}/mypage/initMypageMain.action`,
  orders: `${WEB}/mypage/initOrderList.action`,
  paid: 'never',
  product: `${WEB}/goods/initDetailGoods.action?goods_no={no}`,
  picture: 'image.galleria.co.kr/goods/25/{no}_600.jpg',
  search: `${WEB}/search/totalSearch.action?searchTerm={word}`,
  lists: { 슈즈: `${WEB}/display/initCategory.action?disp_ctg_no=2300012` },
  cards: { size: 40, next: { button: '더보기' }, key: 'page_idx' },
  closed:
    "<script>var overpass={link(){location.href='/login/login.action'}};overpass.link('LOGINPAGE')</script>",
  form: {
    user: 'id="login_id" name="login_id" placeholder="아이디"',
    password: 'id="pwd" name="pwd" placeholder="비밀번호" hidden',
    button: `<button type="button" id="next_btn" onclick="pwd.hidden=lgn_btn.hidden=false;this.hidden=true">다음</button><button type="submit" id="lgn_btn" hidden>로그인</button>`,
  },
};
const { find } = shelf(FACTS);

/**
 * Cards have no `href`, they call this function by name. So it has to be in each page that shows
 * cards; `behind` and the product's `head` both bring it.
 */
const goDetail = `function goDetail(no){location.href='/goods/initDetailGoods.action?goods_no='+no}`;

/** The values of one choice, with what is left of each over all others. */
const valuesOf = ({ options }: Listing, level: 'colour' | 'size') =>
  [...Map.groupBy(options, option => option[level])]
    .filter(([name]) => name)
    .map(([name, own]) => ({
      name,
      extra: Math.min(...own.map(({ extra }) => extra)),
      left: own.reduce((sum, { left }) => sum + (left ?? PLENTY), 0),
    }));

/** Picking an option asks how much of it is left. The function is sent along as its own text, so it stands alone. */
const picking = (path: string, goodsNo: string, goodsType: string) => {
  // Takes the entries of the first list alone, whose ids begin with `opt_1_`. `choices` writes
  // those ids and the data read below, so a change there has to be made here too.
  for (const option of document.querySelectorAll<HTMLElement>('li[id^=opt_1_]')) {
    option.onclick = async () => {
      const { item_no = '', opt_val_nm = '' } = option.dataset;
      const body = new URLSearchParams({
        opt_idx: '1',
        goods_no: goodsNo,
        item_no,
        opt_val_nm,
        opt_type: 'top',
        goods_type_cd: goodsType,
        opt_val_nm1: opt_val_nm,
      });
      const headers = { 'X-Requested-With': 'XMLHttpRequest' };
      // The answer is a list. If it is empty, `stock` is undefined and the line under the options
      // is cleared rather than left with the count of an earlier pick.
      const [stock] = await (await fetch(path, { method: 'POST', headers, body })).json();
      document.querySelector('.opt_stock')!.textContent = stock
        ? `${opt_val_nm}: ${stock.stock_qty}개 구매 가능`
        : '';
    };
  }
};

const choices = (listing: Listing) => {
  // `valuesOf` drops empty names, so a product without colours yields an empty first level, which
  // is removed here. Its sizes then move up and become list 1.
  const levels = [valuesOf(listing, 'colour'), valuesOf(listing, 'size')].filter(values => values.length);
  const lists = levels.map((values, level) => {
    // What is left of a value is summed over the other level: a colour with 0 in one size and 3 in
    // another has 3 and is not marked as sold out. The surcharge is the lowest among its options,
    // and an option that is not counted adds `PLENTY`.
    const lines = values.map(({ name, extra, left }, index) => {
      // Levels and entries both count from 1, so the first size of a product with colours is
      // `opt_2_1`.
      const item = `id="opt_${level + 1}_${index + 1}" data-item_no="${index + 1}" data-opt_val_nm="${name}"`;
      return `<li ${item}${left ? '' : ' class="soldout"'}>${left ? '' : '(품절) '}${name}${extra ? ` (+${won(extra)})` : ''}</li>`;
    });
    return `<ul id="opt_top_${level + 1}">${lines.join('')}</ul>`;
  });
  // The question for the stock is sent along only where there is a single list. `stockOf` looks an
  // option up by its size alone, and with colours a size would not say which option is meant.
  const ask =
    levels.length === 1
      ? `<script>var goods_type_cd='${GOODS_TYPE}';(${picking})('${STOCK}','${listing.no}',goods_type_cd)</script>`
      : '';
  // The empty `small` is where the script writes its count. It stands before the script, though
  // the script looks for it only after a click.
  return `${lists.join('')}<small class="opt_stock"></small>${ask}`;
};

const LOOK: Look = {
  // The whole card is one link without an address, so the product's number is found in the
  // `onclick` alone.
  card: ({ listing, picture, soldOut }) =>
    `<li class="gd_item"><a role="link" tabindex="0" onclick="goDetail('${listing.no}')"><img src="${picture}" alt="" loading="lazy"><b class="brd">${listing.good.brand}</b><span class="gd_name">${plain(listing.name)}</span><dl><dd class="gdCost"><span class="prc"><b>${listing.price.toLocaleString('ko-KR')}</b>원</span></dd></dl>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  behind: () => `<script>${goDetail}</script>`,

  // The price asked comes from `offer.price`, and the best one with its coupons and card from the
  // same `offer`, so the sums on the page belong together.
  product: ({ listing, offer, picture, address, soldOut }) => {
    const { good } = listing;
    const title = `${listing.name} | 갤러리아몰`;
    return {
      title,
      head: `${meta({ 'og:title': title, 'og:image': picture, 'og:url': address })}<script>${goDetail}</script>`,
      facts: `<div class="gds_base"><p class="brd">${good.brand}</p><h1 class="gd_name">${plain(listing.name)}</h1><p class="sale_prc">${discount(listing)} <b>${won(offer.price)}</b></p>
<p class="best_prc">최대혜택가 <b>${won(offer.best)}</b></p>${pairs([
        ...couponPairs(offer),
        ['카드 할인', `${offer.card.name} 결제 시 ${won(offer.card.off)} 할인`],
      ])}<p class="gd_seller">갤러리아백화점 명품관</p></div>${importNote(listing)}${choices(listing)}${buyButton(soldOut, ['바로구매', '품절'])}${pairs([['모델명', good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

/** For its own product page alone. */
const stockOf = ({ headers, form }: Visit): Answer => {
  // `URL.parse` gives null for an address it cannot read, where `new URL` would throw. A missing
  // referer therefore ends in the refusal below. Only the host is compared, so any page of this
  // host will do.
  const isOwnPage = URL.parse(headers.referer ?? '')?.host === WEB;
  if (!isOwnPage || !headers['x-requested-with']) return { status: 403, body: '<h1>잘못된 접근입니다.</h1>' };
  const listing = find({ no: form.get('goods_no') ?? '' });
  // An unknown product and an unknown size both end as undefined here and are answered by the same
  // empty list.
  const option = listing?.options.find(({ size }) => size === form.get('opt_val_nm'));
  if (!option) return { body: [] };
  const { left } = option;
  // Only an exact 0 is sold out. Three left gives "10" and 3; an option that is not counted gives
  // "10" and `PLENTY`.
  return { body: [{ stock_stat_cd: left === 0 ? '20' : '10', stock_qty: left ?? PLENTY }] };
};

/**
 * The key begins with the method because the stock is asked by POST. The routes of the orders come
 * from their own file and are built from the same facts.
 */
export const GALLERIA = mall(FACTS, LOOK, { [`POST ${WEB}${STOCK}`]: stockOf, ...galleriaOrders(FACTS) });
