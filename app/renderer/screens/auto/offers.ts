/** The malls that sell the same model: side by side under its row, or in a small list at its mall. */
import { change } from '../../../contract/change.ts';
import type { AutoItem, AutoOffer } from '../../../contract/page.ts';
import { won } from '../../frame/format.ts';
import { mallName } from '../../frame/malls.ts';
import { el } from '../../frame/state.ts';
import { xWon } from '../../product/amounts.ts';
import { type Cell, xTable } from '../../product/table.ts';
import { mallOf } from './job.ts';
import { openProduct } from './open-product.ts';

export const offersOf = ({ offers = [] }: AutoItem) => (offers.length > 1 ? offers : []);

/** Cheaper than the first one is only what is sold out. */
const gapTo = (first: AutoOffer, { price }: AutoOffer) =>
  price >= first.price ? `+${won(price - first.price)}` : `${won(first.price - price)} 쌈(품절)`;

/** Sentence by sentence. */
export function recommendation(item: AutoItem): string[] {
  const [first, second] = offersOf(item);
  if (!first || !second) return [];
  const best = `추천 소싱처: ${mallName(first.pf)} ${won(first.price)} — ${item.offers!.length}곳 중 가장 싸요`;
  const gap = second.price - first.price;
  const next = gap > 0 ? `(다음으로 싼 ${mallName(second.pf)}보다 ${won(gap)} 저렴)` : '';
  return [best, next, '. ', '매입가 칸을 누르면 소싱 플랫폼별 비교표가 열려요.'].filter(Boolean);
}

export function offersTable(item: AutoItem): HTMLElement {
  const offers = offersOf(item);
  const rows = offers.map((offer, at): Cell[] => {
    const { pf, price, sale, basis, sold_out, stock } = offer;
    const best = at ? '' : 'use';
    return [
      [`${at ? '' : '★ '}${mallName(pf)}`, best],
      [xWon(price), best],
      [xWon(sale), 'muted'],
      [basis === 'benefit' ? '최대혜택가' : '판매가(혜택가 확인 전)'],
      sold_out ? ['전 사이즈 품절', 'muted'] : [stock ? '재고 있음' : '확인 전'],
      at ? [gapTo(offers[0]!, offer), 'muted'] : ['추천', 'use'],
    ];
  });
  return xTable(['소싱처', '매입가(최대혜택가)', '판매가', '기준', '재고', '추천보다'], rows);
}

// ---- at its mall --------------------------------------------------------------------------------------------

const GAP = 4;
const MARGIN = 8;

/** `at`: the mall's cell, from which it was opened. */
let shown: { no: string; list: HTMLElement; at: HTMLElement } | null = null;

const onlyOffer = (item: AutoItem): AutoOffer => ({
  no: item.no,
  pf: mallOf(item),
  price: item.buy ?? item.price ?? item.card?.price ?? 0,
  sale: item.price ?? null,
  basis: item.buy ? 'benefit' : 'sale',
  sold_out: false,
  stock: Boolean(item.stock),
});

/** Pressed again, the mall closes its list. */
export function toggleOffers(item: AutoItem, at: HTMLElement): void {
  const isSame = shown?.no === item.no;
  closeOffers();
  if (isSame) return;
  const offers = offersOf(item);
  const list = el('div', 'pop offers');
  list.role = 'dialog';
  const title = offers.length ? `같은 상품 ${offers.length}곳 가격(싼 순)` : '이 상품을 파는 곳';
  list.ariaLabel = title;
  list.append(el('h3', '', title));
  const lines = offers.length ? offers : [onlyOffer(item)];
  list.append(...lines.map((offer, place) => lineOf(offer, place, lines)));
  if (!offers.length)
    list.append(el('p', 'note', '다른 소싱 플랫폼에서 같은 모델번호를 아직 찾지 못했어요.'));
  shown = { no: item.no, list, at };
  document.body.append(list);
  putAt(list, at);
  document.addEventListener('pointerdown', closeElsewhere, true);
  document.addEventListener('scroll', closeOffers, true);
  document.addEventListener('keydown', closeByKey, true);
  list.querySelector('button')!.focus({ preventScroll: true });
}

export function closeOffers(): void {
  shown?.list.remove();
  shown = null;
  document.removeEventListener('pointerdown', closeElsewhere, true);
  document.removeEventListener('scroll', closeOffers, true);
  document.removeEventListener('keydown', closeByKey, true);
}

function closeByKey(event: KeyboardEvent): void {
  if (event.key !== 'Escape') return;
  event.stopPropagation();
  const { list, at } = shown!;
  const hadFocus = list.contains(document.activeElement);
  closeOffers();
  if (hadFocus) at.focus();
}

/** The mall's own cell decides by itself. */
function closeElsewhere({ target }: Event): void {
  const place = target as Element;
  if (shown?.list.contains(place)) return;
  if (place.closest('tr')?.dataset.no === shown?.no && place.closest('[data-mall]')) return;
  closeOffers();
}

function lineOf(offer: AutoOffer, at: number, offers: AutoOffer[]): HTMLElement {
  const { no, pf, price, basis, sold_out } = offer;
  const name = mallName(pf);
  const line = el('div', 'line');
  const details = [basis === 'benefit' ? '예상할인가' : '판매가'];
  if (sold_out) details.push('전 사이즈 품절');
  if (at && price && offers[0]!.price) details.push(gapTo(offers[0]!, offer));
  const open = el('button', 'btn sm', '열기');
  open.type = 'button';
  open.title = `${name} 상품 페이지를 소싱 플랫폼 창에 열어요`;
  open.addEventListener('click', () => {
    closeOffers();
    openProduct(no);
  });
  const star = at === 0 && offers.length > 1 ? '★ ' : '';
  line.append(
    el('span', 'at', `${star}${name}`),
    el('b', '', xWon(price)),
    el('small', '', details.join(' · ')),
    open,
  );
  return line;
}

/** Under the cell, or above it where the window ends. */
function putAt(list: HTMLElement, cell: HTMLElement): void {
  const zoom = document.body.currentCSSZoom;
  const at = cell.getBoundingClientRect();
  const { width, height } = list.getBoundingClientRect();
  const left = Math.max(MARGIN, Math.min(at.left, window.innerWidth - width - MARGIN));
  const fits = at.bottom + GAP + height <= window.innerHeight - MARGIN;
  const top = fits ? at.bottom + GAP : Math.max(MARGIN, at.top - GAP - height);
  change(list.style, { left: `${left / zoom}px`, top: `${top / zoom}px` });
}
