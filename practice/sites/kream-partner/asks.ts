/** The partner centre's list of asks with its dialogs, and the goods in KREAM's storage that wait for a price. */
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { type Seller, sellerAt, takeWrite } from '../kream/selling/seller.ts';
import { inScript, type Visit } from '../site.ts';
import { centreAt } from './account.ts';
import { asksPage } from './asks-client.ts';
import { askRecord, marketOf, productOf, sizeRecord } from './records.ts';

type Page = Routes<Visit, Answer>[string];
type Show = (visit: Visit, title: string, main: string, more?: { head?: string }) => Answer;

/**
 * Has the scheme, as the browser needs it for fetch. The routes in index.ts name the same host and
 * path without it, and both have to change together.
 */
export const API = 'https://partner-api.kream.co.kr/api/v1';

export const STYLE = `<style>
[class^=AskRow_row]{display:grid;grid-template-columns:11rem 1fr 4rem 7rem 6rem auto auto;gap:.8rem;align-items:center;padding:.6rem 0;border-bottom:1px solid #eee}main button{width:auto;padding:.4rem .8rem}button:disabled{background:#bbb}
[class^=Modal_dim]{position:fixed;inset:0;z-index:3;display:grid;place-items:center;background:#0006}[class^=Modal_container]{width:min(100%,30rem);max-height:90vh;overflow:auto;padding:1.6rem;border-radius:14px;background:#fff}[class^=Pagination]{display:flex;gap:.4rem;margin:1rem 0}[class^=Modal_container] label{display:flex;gap:.5rem;margin:.6rem 0}[class^=Modal_container] input[type=radio]{width:auto}
</style>`;
/**
 * A function in a template turns into its source text; the brackets around it let it be called at
 * once with the given value. Hence run must not lean on anything outside itself, and it gets a
 * single argument.
 */
export const script = (run: unknown, given: unknown) => `<script>(${run})(${inScript(given)})</script>`;

// ---- pages ----------------------------------------------------------------------------------------------

export const asks =
  (show: Show): Page =>
  visit => {
    const { searchParams } = visit.url;
    // Translates the page's own parameters into those of the call: ?page=2&perPage=50 becomes
    // per_page=50 and cursor=2. Only an absent parameter gets the default here; an empty one is
    // passed on as it is, and listAsks then falls back by itself.
    const query = new URLSearchParams({
      per_page: searchParams.get('perPage') ?? '20',
      cursor: searchParams.get('page') ?? '1',
      start_date: searchParams.get('startDate') ?? '',
      end_date: searchParams.get('endDate') ?? '',
      status: 'live',
      date_column: 'date_created',
      price_column: 'sale_price',
    });
    // The script comes after the list, the dialogs and the status line, because asksPage looks for
    // the dialogs as soon as it runs. Each dialog has its cancelling button first, and asksPage
    // relies on that order.
    const main = `<h1>입찰 내역 관리</h1><div class="AskRow_list__a0"></div><div class="Pagination_box__p0"></div>
<div class="Modal_dim__m0" hidden><form class="Modal_container__m1" role="dialog"><h2>판매 입찰 수정</h2><p class="oid"></p><label>판매 희망가 <input name="price" inputmode="numeric" autocomplete="off"></label><button type="button">취소</button> <button type="submit">저장하기</button></form></div>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="alertdialog"><p>선택한 입찰을 삭제하시겠습니까?</p><button type="button">취소</button> <button type="button">확인</button></div></div>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="dialog"><h2>보관 판매 전환 신청</h2><p class="oid"></p><label><input type="radio" name="conversion" value="on"> 신청</label><label><input type="radio" name="conversion" value="off"> 미신청</label><button type="button">취소</button> <button type="button">확인</button></div></div>
<div role="status" hidden></div>
${script(asksPage, { api: API, query: `${query}` })}`;
    return show(visit, '입찰 내역 관리', main, { head: STYLE });
  };

const waitingPage = async (call: string) => {
  const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
  const answer = await fetch(call, { headers: { authorization: `Bearer ${accessToken}` } });
  if (answer.status === 401) return location.assign('/sign-in');
  const { items } = (await answer.json()) as {
    items: { product: { release: { translated_name: string } }; options: { option: string }[] }[];
  };
  for (const { product, options } of items) {
    const row = document.createElement('p');
    // One line for each entry, with its sizes behind the name. waitingGoods puts a single size
    // into an entry, so the comma appears only if an entry ever gets more.
    row.textContent = `${product.release.translated_name} ${options.map(({ option }) => option).join(', ')}`;
    document.querySelector('main')!.append(row);
  }
};
export const waiting =
  (show: Show): Page =>
  visit => {
    const call = `${API}/inventory/asks/products?page=1&per_page=100&status=in_storage`;
    return show(visit, '재고별 입찰 관리', `<h1>재고별 입찰 관리</h1>${script(waitingPage, call)}`, {
      head: STYLE,
    });
  };

// ---- calls ----------------------------------------------------------------------------------------------

export const listAsks = (visit: Visit): Answer => {
  const { searchParams } = visit.url;
  const { asks } = sellerAt(visit.site);
  // An absent, zero or unreadable number gives 20, and a large one is cut: per_page=1000 returns
  // 500.
  const count = Math.min(500, Number(searchParams.get('per_page')) || 20);
  // The cursor is a page number counted from one. With cursor=3 and 20 a page, first is 40, so the
  // 41st to the 60th ask are returned. A page past the end has no items, but total still counts
  // all asks.
  const first = ((Number(searchParams.get('cursor')) || 1) - 1) * count;
  const items = asks.slice(first, first + count).map(ask => askRecord(visit, ask));
  return { body: { items, total: asks.length } };
};

export const waitingGoods = (visit: Visit): Answer => {
  // The list belongs to the site's own state, where an entry is one good in one size. The same
  // good waiting in two sizes therefore gives two items with the same product_id.
  const { waiting } = centreAt(visit.site);
  const items = waiting.map(({ good, size, qty, isFlawed }) => ({
    product_id: Number(good.no),
    product: productOf(visit, good, size),
    quality: isFlawed ? 'verified_95' : 'verified_100',
    options: [
      {
        option: size,
        product_option: sizeRecord(size),
        quantity: qty,
        market: marketOf(visit, good, size),
      },
    ],
  }));
  return { body: { items, total: items.length, status_count: { in_storage: items.length } } };
};

const NOT_FOUND: Answer = { status: 404, body: { message: '입찰 내역을 찾을 수 없습니다.' } };
/**
 * The frame shared by the three writes on a single ask. The ask is looked up inside the callback
 * given to takeWrite, and act runs only if the seller has it, so the acts need no check of their
 * own. They return nothing: once act has run, the answer is ok.
 */
const onAsk =
  (what: 'change' | 'delete' | 'storage', act: (visit: Visit, seller: Seller, id: string) => void): Page =>
  (visit, { id = '' }) =>
    takeWrite(visit, what, id, seller => {
      if (!seller.asks.some(ask => ask.id === id)) return NOT_FOUND;
      act(visit, seller, id);
      return { body: { result: 'ok' } };
    });

export const changeAsk: Page = (visit, named) => {
  // The body can be null or lack a price; Number then gives NaN, which the next test refuses.
  const price = Number((visit.body as { price?: unknown } | null)?.price);
  // The comparison is negated so that NaN fails as well, which price < 20_000 would let through.
  // 19000 is too low, 20500 leaves a remainder of 500, 21000 passes. As this comes before the
  // lookup, a bad price for an unknown ask answers 400 and not 404.
  if (!(price >= 20_000) || price % 1000) {
    return { status: 400, body: { message: '판매 희망가는 1,000원 단위로 입력해주세요.' } };
  }
  // Built anew for each request, because act needs the price just read; the other two writes need
  // only what onAsk hands them and are made once.
  return onAsk('change', (_, seller, id) => {
    // Puts a new array with a changed copy in place of the old one and keeps the order. Code that
    // took seller.asks earlier still sees the former price, so take it afresh after a write.
    seller.asks = seller.asks.map(ask => (ask.id === id ? { ...ask, price } : ask));
  })(visit, named);
};
export const deleteAsk = onAsk('delete', (_, seller, id) => {
  seller.asks = seller.asks.filter(ask => ask.id !== id);
});
/**
 * The wish is kept as an id in a set beside the asks, so sending the same choice twice changes
 * nothing. A body without the field counts as switching off.
 */
export const convertAsk = onAsk('storage', ({ body, site }, _, id) => {
  const { converts } = centreAt(site);
  if ((body as { is_inventory_conversion?: unknown } | null)?.is_inventory_conversion) converts.add(id);
  else converts.delete(id);
});

/** Pages renew their login before they send anything. */
export const renew = ({ site }: Visit): Answer => {
  // The count stays with the site, where a test can read how often pages renewed. The answer has
  // no token in it: pages go on with the one they hold.
  centreAt(site).renewals++;
  return { body: { result: 'ok' } };
};
