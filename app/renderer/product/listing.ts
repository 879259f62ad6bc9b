/** A market's listing that may be the product: picture, brand and name, and what can be done with it. */
import { el } from '../frame/state.ts';

export interface Listing {
  thumb?: string;
  brand: string;
  name: string;
  /** In small print: its model or its price. */
  small?: string;
}

export function listingRow({ thumb, brand, name, small }: Listing, ...actions: HTMLElement[]): HTMLElement {
  const row = el('div', 'listing');
  const text = el('span');
  text.append(el('b', 'noi18n', brand), el('span', 'name noi18n', name));
  text.title = `${brand} ${name}`;
  if (small) text.append(el('small', '', small));
  row.append(pictureOf(thumb), text, ...actions);
  return row;
}

function pictureOf(address?: string): HTMLElement {
  const frame = el('span', 'thumb m');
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

export function pickButton(pick: (button: HTMLButtonElement) => void): HTMLButtonElement {
  const button = el('button', 'btn sm', '선택');
  button.type = 'button';
  button.addEventListener('click', () => pick(button));
  return button;
}
