/** In a bundle page of SSG: the products that can be bought there. */
import { moneyIn, oneLine } from '../page-kit.ts';

export interface DealItem {
  id: string;
  name: string;
  /**
   * Null when `moneyIn` gives nothing or zero.
   */
  price: number | null;
  thumb: string;
}

export const ssgDealItems = (doc: Document, url: string): DealItem[] => {
  if (!/\/dealItemView\.ssg/i.test(url)) return [];
  const items = new Map<string, DealItem>();
  for (const option of doc.querySelectorAll('option[data-tarea="상품"]')) {
    const id = option.getAttribute('value') ?? '';
    const text = oneLine(option.textContent);
    // The first option with an id wins; a blank or non-numeric value is skipped.
    if (!/^\d{6,20}$/.test(id) || items.has(id) || text.length < 2 || text.length > 200) continue;
    const picture = (option.getAttribute('data-thumb') ?? '').replace(/\s/g, '');
    // An address starting with `//` has no scheme and would fail the `https?:` test below.
    const thumb = picture.startsWith('//') ? `https:${picture}` : picture;
    // `[상품 3] 양말` is stored as 양말.
    items.set(id, {
      id,
      name: text.replace(/^\[상품\s*\d+\]\s*/, '').slice(0, 200),
      price: moneyIn(option.getAttribute('data-option-price') ?? '') || null,
      thumb: /^https?:/.test(thumb) ? thumb.slice(0, 500) : '',
    });
  }
  // A Map keeps insertion order, so these are the first 40 in page order.
  return [...items.values()].slice(0, 40);
};
