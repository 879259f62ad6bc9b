/** Announcing goods to KREAM's storage through the partner centre: search, product, sizes with their numbers, deposit. */
import type { MarketGood } from '../../catalogue.ts';
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { goodOf, imageOf, koreanNameOf, modelOf, nameOf } from '../kream/records.ts';
import { found } from '../kream/search.ts';
import { sellerAt } from '../kream/selling/seller.ts';
import { confirmStorage, reviewStorage } from '../kream/selling/storage.ts';
import { inScript, plain, type Visit } from '../site.ts';
import { requestPage, searchPage } from './client.ts';
import { marketOf, productOf, sizeRecord } from './records.ts';

type Page = Routes<Visit, Answer>[string];
type Show = (visit: Visit, title: string, main: string, more?: { head?: string }) => Answer;

const STYLE = `<style>
[class^=ProductCard_item]{display:grid;grid-template-columns:64px 1fr auto;gap:1rem;align-items:center;padding:.8rem 0;border-bottom:1px solid #eee}[class^=ProductCard_item] img{width:64px;border-radius:8px}[class^=ProductCard_item] button,[class^=Counter] button{width:auto;padding:.4rem .8rem}
[class^=Modal_dim]{position:fixed;inset:0;z-index:3;display:grid;place-items:center;background:#0006}[class^=Modal_container]{width:min(100%,34rem);max-height:90vh;overflow:auto;padding:1.6rem;border-radius:14px;background:#fff}
[class^=OptionRow]{display:flex;justify-content:space-between;align-items:center;padding:.5rem 0;border-bottom:1px solid #eee}[class^=Counter_box]{display:flex;gap:.3rem}[class^=Counter_box] input{width:4rem;text-align:center}button:disabled{background:#bbb}
</style>`;

/**
 * Putting a function into a template yields its source text, which the page then calls with
 * `given`. Such a function must stand alone: an import or outer variable it used would not exist
 * in the browser.
 */
const script = (run: unknown, given: unknown) => `<script>(${run})(${inScript(given)})</script>`;
/**
 * The search, and the requests made from a product's page, both build their addresses on this.
 */
const API = 'https://partner-api.kream.co.kr/api/v1';

// ---- pages ----------------------------------------------------------------------------------------------

export const stock =
  (show: Show): Page =>
  visit => {
    // Read anew on each visit from the seller's state, which `reviewRequest` also consults.
    const { announced } = sellerAt(visit.site);
    const rows = announced.map(
      ({ good, size, qty }) =>
        `<div class="ProductCard_item__s1"><img src="${imageOf(good)}" alt=""><div><b>${plain(modelOf(good))}</b><p>${plain(koreanNameOf(good))}</p></div><span>${size} / ${qty}개</span></div>`,
    );
    // Joined by hand, since an array put straight into a template gets commas between its rows.
    // With nothing announced, the heading and the link to a new request remain.
    const main = `<h1>보관 판매 관리</h1><p><a href="/business/inventory/products">보관 판매 신청</a></p>${rows.join('')}`;
    return show(visit, '보관 판매 관리', main, { head: STYLE });
  };

export const search =
  (show: Show): Page =>
  visit => {
    const word = visit.url.searchParams.get('keyword') ?? '';
    // The word is written twice, each time for its place: as HTML text in the field, and
    // percent-encoded in the call, where "a&b" has to become "a%26b" to stay one keyword. The list
    // itself starts empty and is left to the script.
    const main = `<h1>보관 판매 신청</h1><form><input type="search" name="keyword" value="${plain(word)}" placeholder="상품명, 모델번호"></form><div class="ProductList_list__k2"></div>${script(searchPage, `${API}/products/?keyword=${encodeURIComponent(word)}`)}`;
    return show(visit, '보관 판매 신청', main, { head: STYLE });
  };

/**
 * Takes its arguments in three steps: the variant, then the frame, then the visit. `create` and
 * `request` fix the first, so both share one piece of markup.
 */
const product =
  (isOpen: boolean) =>
  (show: Show): Page =>
  (visit, { no }) => {
    const good = goodOf(no);
    // An unknown number gets a full page within the frame, with the status set after the spread so
    // that it is 404.
    if (!good) return { ...show(visit, '상품 없음', '<h1>상품을 찾을 수 없습니다.</h1>'), status: 404 };
    const rows = good.sizes.map(
      size =>
        `<div class="OptionRow_row__o1"><span class="OptionRow_label__o2">${size}</span><span class="Counter_box__c0"><button type="button" class="Counter_minus__c1" disabled>−</button><input inputmode="numeric" value="0"><button type="button" class="Counter_plus__c2">+</button></span></div>`,
    );
    // An inline script runs as soon as the parser reaches it and sees only what stands before it,
    // so it comes last. Both dialogs are hidden at first, whatever `isOpen` says; that flag and
    // `isChatty` only reach the page as the script's input. The second dialog has an empty
    // paragraph for its question.
    const main = `<div class="ProductCard_item__s1"><img src="${imageOf(good)}" alt=""><div><b>${plain(modelOf(good))}</b><h1>${plain(koreanNameOf(good))}</h1><p>${plain(nameOf(good))}</p></div></div>
<section><p>보관 신청 가능 사이즈 ${good.sizes.length}개</p><p><button type="button" class="Button_primary__b1">옵션/수량 선택</button></p></section>
<section class="Review_box__r1" hidden></section>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="dialog"><h2>옵션/수량 선택</h2>${rows.join('')}<p>총 수량 <b class="Modal_total__m3">0</b>개</p><button type="button" class="Button_primary__b1" disabled>보관 판매 신청 계속</button></div></div>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="alertdialog"><p></p><button type="button">취소</button> <button type="button">확인</button></div></div>
${script(requestPage, { api: `${API}/inventory/requests`, product: good.no, isOpen, isChatty: visit.habits.has('chatty') })}`;
    return show(visit, koreanNameOf(good), main, { head: STYLE });
  };

/**
 * Here `isOpen` is false; the markup is the same as in `request`, and the script is told the
 * difference.
 */
export const create = product(false);
/** The same page with its choice of sizes open. Switched on in the site's `habits`: `chatty` has a word on each change of them. */
export const request = product(true);

// ---- calls ----------------------------------------------------------------------------------------------

const recordOf = (good: MarketGood) => ({
  id: Number(good.no),
  name: nameOf(good),
  name_korean: koreanNameOf(good),
  style_code: modelOf(good),
  image_url: imageOf(good),
});

/**
 * Answers with the first 20 finds at most, and `total` counts those sent: 35 finds give a total of
 * 20. A missing keyword is searched as an empty one.
 */
export const products = ({ url }: Visit): Answer => {
  const items = found(url.searchParams.get('keyword') ?? '').slice(0, 20);
  return { body: { items: items.map(recordOf), total: items.length } };
};

/**
 * What the centre tells of one product: its names and picture, release and brand, and the market
 * figures for each of its sizes.
 */
export const details = (visit: Visit, { no }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return { status: 404, body: { message: 'Not found' } };
  // Only release and brand are taken from here. The market part is left aside, because the figures
  // are worked out size by size below.
  const { release, brand } = productOf(visit, good, '');
  // The figures are spread into the option itself, so `lowest_ask` and its like stand beside
  // `product_option` and not in a `market` of their own, as they do in `askRecord`.
  const options = good.sizes.map(size => ({
    option: size,
    product_option: sizeRecord(size),
    ...marketOf(visit, good, size),
  }));
  return { body: { ...recordOf(good), release, brand, market_options: options } };
};

/**
 * Looks at the first item alone. A body, list or id that is missing ends in an empty string and
 * not in an error. The id is made a string because a Set compares strictly: the number 123 would
 * not be found under "123".
 */
const productIn = ({ body }: Visit) =>
  String((body as { items?: { product_id?: unknown }[] } | null)?.items?.[0]?.product_id ?? '');

/** The centre wants to know more of some products before it takes them. */
export const reviewRequest = (visit: Visit): Answer =>
  sellerAt(visit.site).unregistered.has(productIn(visit))
    ? { status: 400, body: { message: '상품 정보 입력 필요: 상품 정보가 미등록된 상품입니다.' } }
    : reviewStorage(visit);

/**
 * Confirming goes straight to KREAM's own handler; the check for unregistered products belongs to
 * `reviewRequest` alone.
 */
export const confirmRequest = confirmStorage;
