/** What is done in a mall's list page to see more of it, and what a page looks like that shows no list at all. */
import type { HardSignal } from '../../contract/server.ts';
import { BLOCK_DOM, BLOCK_TEXT, seenBlock } from '../core/block-pages.ts';
import { inPage, withKit } from '../core/page-script.ts';
import { pageMeasures } from '../mall/index.ts';

// ---- a page without a list ------------------------------------------------------------------------------

/** Why a mall shows something else than what was asked for. */
export type PageState = 'blocked' | HardSignal;

const seenState = (words: string, widgets: string): PageState | '' => {
  const { hostname, pathname } = location;
  const blocked = seenBlock(words, widgets);
  if (blocked) return blocked === '캡차 화면' ? 'captcha' : 'blocked';
  if (/본인\s*인증|휴대폰\s*인증/.test(document.title)) return 'auth_required';
  const fields = [...document.querySelectorAll('input[type=password]')];
  const asksLogin = fields.some(field => field.checkVisibility({ visibilityProperty: true }));
  const isLogin = /(^|[./_-])(log-?in|sign-?in)([./_-]|$)/i.test(hostname + pathname);
  return asksLogin || isLogin ? 'login_required' : '';
};
export const PAGE_STATE = withKit({ seenBlock }, inPage(seenState, BLOCK_TEXT, BLOCK_DOM));

// ---- further down ---------------------------------------------------------------------------------------

/** The bottom edge of the list's last picture, from the top of the document. */
const listEnd = (): number => {
  const bottoms = [...document.querySelectorAll('a img, li img')].map(image => {
    const { width, height, bottom } = image.getBoundingClientRect();
    return width >= 80 && height >= 80 ? bottom + scrollY : 0;
  });
  return Math.max(0, ...bottoms);
};

/** A control is there to be pressed. */
const canPress = (element: Element) =>
  element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
  !(element as HTMLButtonElement).disabled &&
  element.getAttribute('aria-disabled') !== 'true';

/**
 * Some lists keep only the cards in the page that stand near what is seen. So it goes on to the last card that is there,
 * and to the very end only from there. Where a button brings more, it is pressed.
 */
const seeMore = () => {
  const end = listEnd();
  const next = end - innerHeight / 2;
  scrollTo(0, next > scrollY + 40 ? next : document.documentElement.scrollHeight);
  const buttons = [...document.querySelectorAll<HTMLElement>('button, a, [role=button]')].filter(element => {
    const text = (element.innerText ?? '').replace(/\s+/g, ' ').trim();
    if (!/^(상품 ?)?(더 ?보기|load more|view more|show more)( ?[(\d].*| ?[+∨▼])?$/i.test(text)) return false;
    const leadsOn = element instanceof HTMLAnchorElement && /^https?:[^#]*$/.test(element.href);
    return !leadsOn && canPress(element) && element.getBoundingClientRect().top + scrollY >= end - 20;
  });
  buttons[0]?.click();
};
const KIT = { listEnd, canPress };
export const SEE_MORE = withKit(KIT, inPage(seeMore));
export const MEASURE = inPage(pageMeasures);

// ---- the next page --------------------------------------------------------------------------------------

export type Turned = { ok: true; how: string } | { ok: false; why: string };

/** Presses the number after that of the present page, or what leads on beside the numbers or below the list. */
const turnPage = (): Turned => {
  const textOf = (element: Element) => (element.textContent ?? '').replace(/\s+/g, ' ').trim();
  const numberIn = (element: Element) => (/^\d{1,4}$/.test(textOf(element)) ? Number(textOf(element)) : null);
  const controls = [...document.querySelectorAll<HTMLElement>('a, button, [role=button]')].filter(canPress);
  const press = (element: HTMLElement, how: string): Turned => {
    element.click();
    return { ok: true, how };
  };

  const leaves = [...document.querySelectorAll('body *')].filter(
    element => !element.firstElementChild && numberIn(element) !== null,
  );
  const inside = (row: Element) => leaves.filter(leaf => row.contains(leaf));
  const rowOf = (control: Element) => {
    let row = control.parentElement;
    while (row && inside(row).length < 2) row = row.parentElement;
    return row;
  };
  /** Nothing but numbers, one after the other, and words that lead back and forth. */
  const isPager = (row: Element) => {
    const numbers = inside(row).map(leaf => numberIn(leaf)!);
    const words = textOf(row).replace(
      /\d+|다음|이전|처음|마지막|맨|끝|페이지|next|prev(ious)?|first|last|page/gi,
      '',
    );
    return !/[\p{L}%]/u.test(words) && numbers.every((number, at) => !at || number > numbers[at - 1]!);
  };
  const isMarked = (element: Element) =>
    element.matches('[aria-current]:not([aria-current=false]), [aria-selected=true]') ||
    /(^|[\s_-])(on|active|current|selected|now)([\s_-]|$)/i.test(element.getAttribute('class') ?? '');
  const isPresent = (leaf: Element, row: Element) => {
    if (!leaf.closest('a[href], button, [role=button]')) return true;
    let element: Element | null = leaf;
    while (element && element !== row) {
      if (isMarked(element)) return true;
      element = element.parentElement;
    }
    return false;
  };
  const leadsOn = (element: HTMLElement) => {
    const pictures = [...element.querySelectorAll('img')].map(({ alt }) => alt);
    const says = [textOf(element), element.ariaLabel ?? '', element.title, ...pictures];
    const isNext = /^(다음( ?페이지)?|next( page)?|>|›)( ?[>›])?$/i;
    return element.matches('[rel~=next]') || says.some(text => isNext.test(text.trim()));
  };

  const numbered = controls.filter(control => numberIn(control) !== null);
  const rows = new Set(numbered.map(rowOf).filter(row => row !== null));
  for (const row of rows) {
    const present = isPager(row) && inside(row).find(leaf => isPresent(leaf, row));
    if (!present) continue;
    const next = numbered.find(
      control => row.contains(control) && numberIn(control) === numberIn(present)! + 1,
    );
    if (next) return press(next, 'number');
    const beside = controls.find(control => row.parentElement?.contains(control) && leadsOn(control));
    return beside ? press(beside, 'next') : { ok: false, why: 'end' };
  }
  const end = listEnd();
  const below = controls.find(
    control => leadsOn(control) && control.getBoundingClientRect().top + scrollY >= end - 20,
  );
  return below ? press(below, 'next') : { ok: false, why: 'end' };
};
export const NEXT_PAGE = withKit(KIT, inPage(turnPage));
export const TO_TOP = inPage(() => scrollTo(0, 0));
