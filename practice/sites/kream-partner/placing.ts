/** A new ask at the partner centre: sizes and numbers, a price for each line, a last question, what came of it. */
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { goodOf, imageOf, koreanNameOf, modelOf } from '../kream/records.ts';
import { newId, takeWrite } from '../kream/selling/seller.ts';
import { plain, type Visit } from '../site.ts';
import { centreAt } from './account.ts';
import { API, STYLE, script } from './asks.ts';
import { placingPage } from './placing-client.ts';

type Page = Routes<Visit, Answer>[string];
type Show = (visit: Visit, title: string, main: string, more?: { head?: string }) => Answer;

/**
 * The selectors match the start of the whole class attribute, so these rules hold whatever suffix
 * follows a name, but only while that name is the first class on its element.
 */
const LINES = `<style>[class^=OptionRow],[class^=AskLine]{display:flex;justify-content:space-between;align-items:center;gap:1rem;padding:.5rem 0;border-bottom:1px solid #eee}[class^=AskLine] input[type=checkbox]{width:auto}[class^=Counter_box]{display:flex;gap:.3rem}[class^=Counter_box] input{width:4rem;text-align:center}[role=switch]{border-radius:1rem;background:#bbb}[role=switch][aria-checked=true]{background:#31b46e}</style>`;

/**
 * Takes the frame first and gives back the page, so the routes can hand in the `show` that draws
 * the centre's surroundings.
 */
export const placing =
  (show: Show): Page =>
  (visit, { no }) => {
    const good = goodOf(no);
    // `status` comes after the spread, so it wins over any status that `show` has set.
    if (!good) return { ...show(visit, '상품 없음', '<h1>상품을 찾을 수 없습니다.</h1>'), status: 404 };
    // Each size starts at 0 with its minus button disabled, since no count can go below that.
    const rows = good.sizes.map(
      size =>
        `<div class="OptionRow_row__o1"><span class="OptionRow_label__o2">${size}</span><span class="Counter_box__c0"><button type="button" disabled>−</button><input inputmode="numeric" value="0"><button type="button">+</button></span></div>`,
    );
    // The line list, the choice of sizes and the last question are all in the markup from the
    // start, empty or hidden. The script is handed only the calls' address and the product number,
    // so it has to find these parts in the page.
    const main = `<h1>일반 판매 입찰</h1><p><img width="64" src="${imageOf(good)}" alt=""> <b>${plain(modelOf(good))}</b> ${plain(koreanNameOf(good))}</p>
<section class="AskLine_list__l0"></section><p>총 <b>0</b>건</p><button type="button" class="Button_primary__b1" disabled>판매 입찰하기</button>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="dialog"><h2>옵션/수량 선택</h2>${rows.join('')}<button type="button" disabled>판매 입찰 계속</button></div></div>
<div class="Modal_dim__m0" hidden><div class="Modal_container__m1" role="alertdialog"><p></p><button type="button">취소</button> <button type="button">확인</button></div></div>
${script(placingPage, { api: API, product: good.no })}`;
    return show(visit, '일반 판매 입찰', main, { head: STYLE + LINES });
  };

interface Line {
  product_id: unknown;
  option: string;
  price: number;
  is_inventory_conversion: boolean;
}

/**
 * Judges each line by itself: a refused one is reported back while the others are still placed.
 */
export const placeAsks = (visit: Visit): Answer => {
  const { items = [] } = (visit.body ?? {}) as { items?: Line[] };
  const [first] = items;
  // `first` is undefined for an empty list; the optional chaining then yields
  // "undefined:undefined" instead of throwing.
  return takeWrite(visit, 'ask', `${first?.product_id}:${first?.option}`, seller => {
    const results = items.map(({ product_id, option, price, is_inventory_conversion: converts }) => {
      const good = goodOf(String(product_id));
      // The negated comparison also turns away a missing or non-numeric price, which `price <
      // 20_000` would let through. 19,000 fails the minimum, 20,500 leaves 500 over a step of
      // 1,000, and 21,000 passes.
      if (!good?.sizes.includes(option) || !(price >= 20_000) || price % 1000) {
        return { option, message: '판매 희망가를 확인해주세요.' };
      }
      const id = newId();
      // The newest ask goes in front, so of two lines placed together the later one stands first.
      seller.asks = [{ id, good, size: option, price, days: 60, placed: visit.now }, ...seller.asks];
      // The conversion is kept at the centre and not on the ask; `askRecord` looks it up there by
      // the same id.
      if (converts) centreAt(visit.site).converts.add(id);
      return { option, id };
    });
    // A line counts as placed by having an id. Of three lines with one refused, `success_count` is
    // 2 and `fail_count` 1, and `failed` carries the option and message of that one.
    const failed = results.filter(({ id }) => !id);
    return { body: { success_count: results.length - failed.length, fail_count: failed.length, failed } };
  });
};
