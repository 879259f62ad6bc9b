/** Controls of the portal that are found by what they say. None of them places or changes a bid. */

import { inPage } from '../../core/page-script.ts';
import { FORBIDDEN } from '../../links/index.ts';
import { SIZE_TABS } from './bid-rows.ts';
import { BID } from './marks.ts';

/** What a control says that may place, change or cancel a bid. */
export const NEVER = new RegExp([BID.changes, ...FORBIDDEN.map(({ source }) => source)].join('|'), 'i');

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

// ---- on a bid page --------------------------------------------------------------------------------------

/** Chooses the first of these size systems that the page has a tab for. */
const chooseSystem = (systems: readonly string[], rows: string) => {
  const saidBy = (element: HTMLElement) => element.innerText.trim();
  const tabs = [...document.querySelectorAll<HTMLElement>('button, span, div, a, label, li')]
    .filter(({ childElementCount }) => !childElementCount)
    .filter(tab => systems.includes(saidBy(tab)) && tab.checkVisibility() && !tab.closest(rows));
  /** What stands around a tab and another one. */
  const barOf = (tab: HTMLElement) => {
    let bar = tab.parentElement;
    while (bar && !tabs.some(other => bar!.contains(other) && saidBy(other) !== saidBy(tab)))
      bar = bar.parentElement;
    return bar ?? [];
  };
  const extent = (bar: Element) => bar.querySelectorAll('*').length;
  // Tabs stand close together; elsewhere such a word may be a country.
  const [bar] = tabs.flatMap(barOf).sort((one, other) => extent(one) - extent(other));
  const inBar = tabs.filter(tab => bar?.contains(tab));
  const [tab] = systems.flatMap(system => inBar.find(tab => saidBy(tab) === system) ?? []);
  tab?.click();
  return tab ? saidBy(tab) : 'none';
};
export const POIZON_SIZE_TAB_JS = inPage(chooseSystem, SIZE_TABS, BID.rows);

/** Presses what only shows prices, and gives the table time to get the first of them. */
const showPrices = async (says: string[], forbidden: string, rows: string, ms: number) => {
  const button = [...document.querySelectorAll<HTMLElement>('button, a, [role=button]')].find(control => {
    const texts = [control.innerText, control.title, control.ariaLabel ?? ''];
    return (
      control.checkVisibility() &&
      !texts.some(text => new RegExp(forbidden, 'i').test(text)) &&
      says.every(word => new RegExp(word).test(control.innerText))
    );
  });
  if (!button) return 'none';
  const shown = () => [...document.querySelectorAll<HTMLElement>(rows)].map(row => row.innerText).join();
  const before = shown();
  const end = performance.now() + ms;
  button.click();
  while (shown() === before && performance.now() < end) await new Promise(done => setTimeout(done, 50));
  return 'clicked';
};
const PRICES_MS = 2000;
export const POIZON_BULK_JS = inPage(showPrices, BID.showPrices, NEVER.source, BID.rows, PRICES_MS);
