/** The slides of the banner as elements. Two of them are built into the page and only take what the server says. */
import {
  type DesignedSlide,
  linkKey,
  type PictureSlide,
  type ShopSlide,
  type Slide,
} from '../../../contract/banner.ts';
import { rpDay } from '../../frame/date-range.ts';
import { toast } from '../../frame/messages.ts';
import { openHelp } from '../../frame/outside.ts';
import { $, api, el } from '../../frame/state.ts';
import { cvMake } from './canvas.ts';

/** Advertisements open only for a person, never for a script. */
export function onPress(element: HTMLElement, press: () => void): void {
  // `isTrusted` is false for events that a script dispatches and for `element.click()`. Pressing a
  // focused button with the keyboard still gives a trusted click.
  element.addEventListener('click', ({ isTrusted }) => {
    if (isTrusted) press();
  });
}

/**
 * The page hands over a key that names the slide and the part of it, not an address.
 */
async function openAd(key: string): Promise<void> {
  const { ok } = await api.adsOpen(key);
  if (!ok) toast('브라우저를 열지 못했어요. 기본 브라우저를 확인한 뒤 다시 눌러 주세요.', 6000);
}

// ---- built into the page ------------------------------------------------------------------------------------

let hasEventLink = false;
/** The affiliate slide before the server has said anything. */
const asBuilt = { title: '', sub: '', products: [] as Element[] };

/**
 * Has to run before the first `shopSlide()`, which takes its defaults from `asBuilt`. The products
 * are kept as the elements themselves, so their listeners survive being taken out and put back.
 * The event's listener reads `hasEventLink` at the press, so one binding serves both answers of
 * the server.
 */
export function bindBuiltIn(): void {
  onPress($('adEvent'), () => (hasEventLink ? openAd(linkKey.event) : openHelp('kakaoInfo')));
  for (const button of $('adProducts').querySelectorAll<HTMLElement>('[data-shop]')) {
    onPress(button, () => openHelp(button.dataset.shop));
  }
  asBuilt.title = $('adShopTitle').textContent;
  asBuilt.sub = $('adShopSub').textContent;
  asBuilt.products = [...$('adProducts').children];
}

/** An event may have an end: `data-until` in the page, as `2027-03-31`. After that day there is no slide. */
export function eventSlide(hasLink: boolean): HTMLElement[] {
  hasEventLink = hasLink;
  const slide = $('adEvent');
  const { until } = slide.dataset;
  // Days are compared as text. With `2027-03-31` as the end, that day itself is not greater and
  // the slide stays; `2027-04-01` is greater and the result is an empty list.
  return until && rpDay(new Date()) > until ? [] : [slide];
}

/**
 * Without arguments it puts back the texts and buttons of the page, as after a logout. A default
 * stands in only for `undefined`, so an empty title from the server stays empty. There is one such
 * element: a second call refills it.
 */
export function shopSlide(
  title = asBuilt.title,
  sub = asBuilt.sub,
  products: Element[] = asBuilt.products,
): HTMLElement {
  $('adShopTitle').textContent = title;
  $('adShopSub').textContent = sub;
  $('adProducts').replaceChildren(...products);
  return $('adShop');
}

function productButton(slide: string, { id, label, image }: ShopSlide['items'][number]): HTMLElement {
  const button = el('button', 'btn');
  button.type = 'button';
  if (image) {
    const picture = el('img');
    picture.alt = '';
    // Set before `src`, because setting `src` starts the request, which is to go out without a
    // referrer.
    picture.referrerPolicy = 'no-referrer';
    picture.src = image;
    button.append(picture);
  }
  const text = el('span');
  text.append(el('b', '', label), el('small', '', '쿠팡에서 보기 ›'));
  button.append(text);
  onPress(button, () => openAd(linkKey.product(slide, id)));
  return button;
}

// ---- made for this list -------------------------------------------------------------------------------------

const MADE = 'made';

/**
 * Tells the rotation which elements it must insert and remove itself. Those built into the page
 * stay there and only lose their `on`.
 */
export const isMade = (slide: HTMLElement) => slide.classList.contains(MADE);

function madeSlide(content: HTMLElement): HTMLElement {
  const slide = el('div', `promo-slide ${MADE}`);
  slide.ariaLabel = '광고';
  slide.role = 'group';
  slide.append(content);
  return slide;
}

/**
 * `cvMake` calls back with the place of the pressed piece, which goes into the key.
 */
const customSlide = (id: string, slide: DesignedSlide) =>
  madeSlide(cvMake(slide, at => void openAd(linkKey.piece(id, at))));

function pictureSlide(id: string, { layout, cells }: PictureSlide): HTMLElement {
  const columns = el('div', 'promo-cells');
  columns.style.setProperty('--columns', String(layout));
  // Cells beyond the number of columns are left out: three cells in a layout of 2 give the places
  // 0 and 1. `at` is the cell's place in the slide's own list, and its link key relies on that.
  for (const [at, { src, hasLink }] of cells.slice(0, layout).entries()) {
    // A cell without a link becomes a plain `div`, so the keyboard does not stop at it. One
    // without a picture is still appended, or the cells after it would move up a column.
    const cell = el(hasLink ? 'button' : 'div');
    if (src) {
      const picture = el('img');
      picture.alt = '광고';
      picture.src = src;
      cell.append(picture);
    }
    if (hasLink) onPress(cell, () => openAd(linkKey.cell(id, at)));
    columns.append(cell);
  }
  return madeSlide(columns);
}

/**
 * An event that is over gives an empty array, which the caller's `flatMap` turns into no slide at
 * all.
 */
export function slideOf(slide: Slide): HTMLElement | HTMLElement[] {
  switch (slide.type) {
    case 'event':
      return eventSlide(slide.hasLink);
    case 'coupang':
      return shopSlide(
        slide.title,
        slide.sub,
        slide.items.map(item => productButton(slide.id, item)),
      );
    case 'custom':
      return customSlide(slide.id, slide);
    case 'image':
      return pictureSlide(slide.id, slide);
  }
}
