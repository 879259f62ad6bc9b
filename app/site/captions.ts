/** Finds where a product page states the model number: a caption and its value. */
import type { Captions } from './recipe.ts';
import { tidy } from './text.ts';

const PLACES = 'th,dt,td,li,span,div,p,strong,b,label,em,h3,h4';
/**
 * Bounds the walk on huge pages; elements that are skipped count as well.
 */
const MOST_PLACES = 6000;
const LONGEST = 80;

const WORDS =
  '품번|모델\\s*번호|모델명|스타일\\s*코드|제품\\s*번호|상품\\s*코드|style\\s*(?:no\\.?|code)|model\\s*(?:no\\.?|number)';
const ALONE = new RegExp(`^(?:${WORDS})$`, 'i');
/**
 * The value has 3 to 61 characters: "품번: AB-1234" gives the caption "품번" and the value "AB-1234".
 */
const WITH_VALUE = new RegExp(`^(${WORDS})\\s*[:：]\\s*(\\S.{2,60})$`, 'i');

export interface Stated {
  caption: string;
  value: string;
}

/**
 * A heading cell that is last in its row has its value in the next row.
 */
const beside = (element: Element): Element | null =>
  element.nextElementSibling ??
  (/^(TH|DT)$/.test(element.tagName) ? (element.parentElement?.nextElementSibling ?? null) : null);

const statedBy = (element: Element, own: Captions | null): Stated | null => {
  const text = tidy(element.textContent);
  if (!text || text.length > LONGEST) return null;
  const general = !own?.only;
  // The recipe's own captions go first; the general ones follow unless it has `only` set.
  const [, caption, inside] = own?.withValue.exec(text) ?? ((general && WITH_VALUE.exec(text)) || []);
  if (caption && /\d/.test(inside!)) return { caption, value: inside!.trim() };
  const name = text.replace(/[\s:：]+$/, '');
  if (!own?.alone.test(name) && !(general && ALONE.test(name))) return null;
  const value = tidy(beside(element)?.textContent);
  // A value without a digit is no model number, so "품번" beside "상세 참조" is passed over.
  return value.length <= 60 && /\d/.test(value) ? { caption: name, value } : null;
};

export const readCaptions = (own: Captions | null): Stated[] => {
  const most = own ? 4 : 1;
  const found = new Map<string, Stated>();
  let walked = 0;
  for (const element of document.querySelectorAll(PLACES)) {
    if (++walked > MOST_PLACES || found.size === most) break;
    if (element.childElementCount > 2) continue;
    const stated = statedBy(element, own);
    // Spaces don't count: "모델 번호" and "모델번호" are one caption, and the first found stays.
    const key = stated?.caption.replace(/\s/g, '') ?? '';
    if (stated && !found.has(key)) found.set(key, stated);
  }
  return [...found.values()];
};
