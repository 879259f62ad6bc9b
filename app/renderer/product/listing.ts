/** A market's listing that may be the product: picture, brand and name, and what can be done with it. */
import type { Candidate, Market } from '../../contract/page.ts';
import { won } from '../frame/format.ts';
import { el } from '../frame/state.ts';
import { whileBusy } from '../frame/waiting.ts';

export interface Listing {
  /** Left out where no pictures are known. */
  thumb?: string;
  brand: string;
  name: string;
  /** In small print: its model or its price. */
  small?: string | string[];
  /** The user has settled on it. */
  isChosen?: boolean;
}

export function listingRow(listing: Listing, ...actions: HTMLElement[]): HTMLElement {
  const { thumb, brand, name, small, isChosen } = listing;
  const row = el('div', 'listing');
  const text = el('span', 'what');
  const head = el('b');
  head.append(el('span', 'noi18n', brand), ...(isChosen ? [' · ', '선택함'] : []));
  text.append(head, el('span', 'name noi18n', name));
  text.title = `${brand} ${name}`;
  if (small?.length) {
    const print = el('small');
    print.append(...[small].flat());
    text.append(print);
  }
  if (thumb !== undefined) row.append(pictureOf(thumb, 'm'));
  row.append(text, ...actions);
  return row;
}

/** What the user reads over the listings that a search by name has found on KREAM, or where it has found none. */
export interface Wording {
  found: string;
  none: string;
}
/** The model is known, its listing is not. */
export const FOR_MODEL: Wording = {
  found: 'KREAM 검색 결과예요. 같은 상품(색상)을 고르면 이 상품에 매칭해요.',
  none: 'KREAM 검색 결과가 없어요(추천 상품만 떠요). 위 칸에 상품명을 넣고 조회해 보세요.',
};

/** What a search has found on a market. */
export const candidateRow = (
  market: Market,
  { brand, name, price, sub, thumb, model, isCurrent }: Candidate,
  ...actions: HTMLElement[]
) =>
  listingRow(
    {
      thumb,
      brand: brand || market.toUpperCase(),
      name,
      isChosen: isCurrent,
      small: sub ?? [model ?? '', model && price ? ' · ' : '', price ? won(price) : ''],
    },
    ...actions,
  );

/** Chosen in place of a listing of POIZON, whose place in the list is its number. */
export const ABSENT = -1;

export function absentButton(pick: (button: HTMLButtonElement) => void): HTMLButtonElement {
  const button = el('button', 'btn sm absent', 'POIZON 에 없음 — KREAM 만 확인');
  button.type = 'button';
  button.addEventListener('click', () => pick(button));
  return button;
}

export function pictureOf(address: string, size = ''): HTMLElement {
  const frame = el('span', `thumb ${size}`.trim());
  if (!address) return frame;
  const picture = el('img');
  picture.loading = 'lazy';
  picture.referrerPolicy = 'no-referrer';
  picture.alt = '';
  picture.addEventListener('error', () => picture.remove());
  picture.src = address;
  frame.append(picture);
  return frame;
}

/** In a table. */
export function pictureCell({ thumb }: { thumb?: string }): HTMLElement {
  const cell = el('td');
  if (thumb) cell.append(pictureOf(thumb));
  return cell;
}

export function pickButton(pick: (button: HTMLButtonElement) => void): HTMLButtonElement {
  const button = el('button', 'btn sm', '선택');
  button.type = 'button';
  button.addEventListener('click', () => pick(button));
  return button;
}

/** While one choice is being answered, the list takes no other. */
export async function whileChosen<Reply>(
  list: HTMLElement,
  pressed: HTMLButtonElement,
  answer: Promise<Reply>,
): Promise<Reply> {
  const others = buttonsIn(list).filter(button => button !== pressed);
  for (const button of others) button.disabled = true;
  const reply = await whileBusy(pressed, answer);
  for (const button of others) button.disabled = false;
  return reply;
}

/** Whoever chooses with the keyboard stays at his place in the list. */
export function refill(list: HTMLElement, content: (HTMLElement | string)[]): void {
  const at = buttonsIn(list).indexOf(document.activeElement as HTMLButtonElement);
  list.replaceChildren(...content);
  if (at >= 0) (buttonsIn(list)[at] ?? buttonsIn(list)[0])?.focus();
}

const buttonsIn = (list: HTMLElement) => [...list.querySelectorAll('button')];
