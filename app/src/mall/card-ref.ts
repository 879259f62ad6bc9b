/** Some malls show beside the price what the product costs with a certain card. It is shown, never reckoned with. */

import type { Page } from '../../../shell/types.ts';
import type { BenefitBreakdown, CardRef } from '../../contract/page/product.ts';
import { sleep } from '../core/clock.ts';
import { evalIn, inPage } from '../core/page-script.ts';

const NOTE = '참고용 카드 할인가';
const TRIES = 6;
const TRY_MS = 3000;
const PAUSE_MS = 500;

/** In the page, or on a given text. `wait`: the page may not have drawn it yet. */
export const pageCardRef = (given?: string | null): CardRef | 'wait' | null => {
  const text = given ?? document.body?.innerText ?? '';
  const start = text.search(/나의\s*할인가|나의\s*구매\s*가능\s*가격/);
  if (start < 0) return typeof given === 'string' ? null : 'wait';
  const near = text.slice(start, start + 160);
  const [, card = '', amount = ''] = /([^\n|]{2,30}?카드)\s*결제\s*시\s*([\d,]{4,})\s*원/.exec(near) ?? [];
  const price = Number(amount.replaceAll(',', ''));
  if (!card || price < 1000 || price >= 1_000_000_000) return null;
  return { text: `${card.replace(/\s+/g, ' ').trim()} 결제 시`, price };
};

export const readCardRef = async (page: Page | null, id: string): Promise<CardRef | null> => {
  if (!page?.alive || !id || !page.url.includes(id)) return null;
  for (let turn = 0; turn < TRIES; turn++) {
    const found = await evalIn(page, inPage(pageCardRef), TRY_MS);
    // Its user may have gone on to another product.
    if (!page.alive || !page.url.includes(id)) return null;
    if (found !== 'wait') return found ?? null;
    await sleep(PAUSE_MS);
  }
  return null;
};

export const addCardRef = (breakdown: BenefitBreakdown | null, ref: CardRef | null): void => {
  if (!breakdown || !ref || !Number.isInteger(ref.price)) return;
  const options = Array.isArray(breakdown.options) ? breakdown.options : [];
  breakdown.card_ref = ref;
  breakdown.options = [...options, { label: ref.text, text: NOTE, total: ref.price }];
};
