/** Controls of the portal that are found by what they say. */
import { inPage } from '../page-script.ts';

/** Presses the innermost element that says just this. */
const clickText = (elements: string, text: string) => {
  const found = [...document.querySelectorAll<HTMLElement>(elements)].filter(element => {
    const { width, height } = element.getBoundingClientRect();
    return element.textContent?.replace(/\s/g, '') === text && width > 0 && height > 0;
  });
  const innermost = found.find(element => !found.some(other => other !== element && element.contains(other)));
  const control = innermost ?? found[0];
  if (!control) return 'none';
  (control.closest<HTMLElement>('a') ?? control.closest('button') ?? control).click();
  return 'clicked';
};

const ELEMENTS = ':is(a, button, span, div, li, p)';

/** Anywhere on the page, or only within this part of it. */
export const clickTextJs = (text: string, within = '') => inPage(clickText, `${within} ${ELEMENTS}`, text);

/** The selection of sizes may also be a box with a label. */
export const poizonClickJs = (text: string) => inPage(clickText, `${ELEMENTS}, label`, text);
