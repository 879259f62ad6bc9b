/** What was found: the cheapest offer of each mall, and all offers in the server's order. */
import type { FinderItem, TrustLevel } from '../../../contract/page.ts';
import { cellsOf, type FixedColumn, putHead, withRules } from '../../frame/columns.ts';
import { won } from '../../frame/format.ts';
import { inPlace, pointedAt, putLines, rowsAround, setGap } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { pictureCell } from '../../product/listing.ts';
import { openOffer } from './offer.ts';
import { FD, items, labelOf, priceOf } from './search.ts';

const TRUST: Record<TrustLevel, [text: string, tone: string]> = {
  genuine: ['정품', 'ok'],
  ok: ['일반', ''],
  check: ['확인 권장', 'warn'],
  warn: ['주의', 'bad'],
};
const LIST_ONLY =
  '이 소싱 플랫폼 목록에는 쿠폰 적용가만 보여요. 상위 상품은 상세 화면에서 판매가를 확인해 채워요(열기 → 개별 상품 소싱에서도 확인).';

/** As they stand in the table. */
let listed: FinderItem[] = [];

/** More malls make the list above longer; the rows that the user looks at stay where they are. */
export function paintResults(): void {
  // Read before anything is painted, as painting can move the rows. The user counts as looking
  // once the box is scrolled or the pointer is on a row.
  const isLooking = box().scrollTop > 0 || pointedAt($('fdRows')) !== null;
  listed = items().length ? inPlace($('fdRows'), listed, items(), keyOf) : [];
  const before = topOfRows();
  paintSummary();
  paintRows(before);
  // If the cards above grow and the rows begin at 260 instead of 200, scrolling 60 further puts
  // them back where they were. For the same reason paintRows is given the earlier position, not
  // the shifted one.
  if (isLooking) box().scrollTop += topOfRows() - before;
}

function paintSummary(): void {
  const { res } = FD;
  const found = items();
  $('fdBestCard').hidden = found.length === 0;
  // Offers that nobody could rank are not none.
  $('fdListCard').hidden = !res?.items;
  paintBest(res?.items ? res.best : []);
  $('fdCount').textContent = String(found.length);
  $('fdKind').textContent = kindText();
}

/**
 * The offers last painted, as JSON. While they stay the same the buttons are kept, and with them
 * focus and hover.
 */
let bestShown = '';

function paintBest(best: FinderItem[]): void {
  const says = JSON.stringify(best);
  if (says === bestShown) return;
  bestShown = says;
  $('fdBest').replaceChildren(...best.map(bestButton));
}

function kindText(): string {
  if (!FD.res?.items) return '';
  return FD.res.kind === 'model'
    ? '모델번호로 찾음(같은 모델 먼저, 그다음 싼 순)'
    : '브랜드·상품명으로 찾음(싼 순)';
}

function isOtherColour(best: FinderItem): boolean {
  // The offer among the best may lack how; then the same offer in the full list, matched by its
  // key, supplies it.
  const how = best.how ?? items().find(item => keyOf(item) === keyOf(best))?.how;
  return how === 'style';
}

function bestButton(item: FinderItem): HTMLElement {
  const { pf, brand, name, price, benefit, trust } = item;
  const button = el('button');
  button.type = 'button';
  // Only a trust level other than ok colours the mall's name; an offer without a trust mark stays
  // plain.
  const level = trust && trust.level !== 'ok' ? `tag ${TRUST[trust.level][1]}` : '';
  const final = priceOf(item);
  const kind = el('small', '', benefit ? '예상할인가' : '판매가');
  // A mall that has nothing but another colour must not pass for one that has the model.
  if (isOtherColour(item)) kind.prepend('다른 색상', ' · ');
  button.append(el('span', level, labelOf(pf)), el('b', '', final ? won(final) : '—'), kind);
  const product = `${brand} ${name}`.trim();
  button.title = benefit && !price ? `${product} · 목록 쿠폰가(상세 판매가 확인 전)` : product;
  button.addEventListener('click', () => openOffer(item));
  return button;
}

// ---- the table ----------------------------------------------------------------------------------------------

export function bindTable(): void {
  putHead($('fdList'), COLUMNS);
  // The widths come from the same list as head and cells, so a column added to COLUMNS needs no
  // second entry here.
  $('fdList').style.setProperty('--cols', COLUMNS.map(({ width }) => width).join(' '));
  // While the pointer is on the rows, inPlace may hold back a new order; painting again once it
  // has left lets the list catch up.
  $('fdRows').addEventListener('pointerleave', paintResults);
}

/** As the table's style has it. */
const ROW = 36;
/** A ranking may bring others to every place: few more are made than are seen. */
const BATCH = 4;

interface Row {
  line: HTMLTableRowElement;
  /**
   * The rank and offer that the line was made from, as JSON; lineOf compares it to tell whether
   * the line can be used again.
   */
  says: string;
}

/** Those that are there, by the offer. */
const rows = new Map<string, Row>();
/**
 * Ties together the listed offers, the rows map, the picked offer and the best ones, so it has to
 * be distinct for each offer. An offer without an id goes by its address.
 */
const keyOf = ({ pf, id, href }: FinderItem) => [pf, id || href].join(' ');

const box = () => $('fdScroll');
/**
 * Distances between rectangles are divided by this, to be in the same unit as offsetHeight,
 * clientHeight and ROW.
 */
const zoom = () => document.body.currentCSSZoom;
/** How far below the upper edge of what scrolls the rows begin. */
const topOfRows = () =>
  ($('fdList').getBoundingClientRect().top - box().getBoundingClientRect().top) / zoom() +
  $<HTMLTableElement>('fdList').tHead!.offsetHeight;

function inSight(top = topOfRows()): [from: number, to: number] {
  // Rows that have passed the upper edge. With top at -360 and a box 720 high, above is 10 and
  // rows 10 to 30 are in sight. It is negative while the rows still begin below the edge, hence
  // the 0 as lower bound.
  const above = -top / ROW;
  return rowsAround(Math.max(0, above), above + box().clientHeight / ROW, listed.length, BATCH);
}

/**
 * The range that paintRows last laid out. followScroll compares with it, so scrolling that leaves
 * the range as it was repaints nothing.
 */
let laidOut = [0, 0];

export function followScroll(): void {
  if (String(inSight()) !== String(laidOut)) paintRows();
}

function paintRows(top?: number): void {
  const [from, to] = (laidOut = inSight(top));
  // The two gaps stand in for rows that are not made, so the scroll height stays that of the whole
  // list. With 100 offers and rows 8 to 32 made, they are 288 above and 2448 below.
  setGap($('fdAbove'), from * ROW);
  // Taken before putLines, which may remove the focused line and so drop the focus to the body.
  const focused = document.activeElement?.closest<HTMLElement>('#fdRows tr')?.dataset.key;
  // The rank is the place in items(), not in listed, whose order may lag behind. An offer that is
  // no longer in items() gets -1.
  const lines = listed.slice(from, to).map(item => lineOf(item, items().indexOf(item)));
  putLines($('fdRows'), lines, line => {
    // lineOf may already have stored a newer line under this key; the entry goes only if it still
    // holds the very line being dropped.
    if (rows.get(line.dataset.key!)?.line === line) rows.delete(line.dataset.key!);
  });
  setGap($('fdBelow'), (listed.length - to) * ROW);
  // A line that was made anew takes over the focus of the old one.
  if (focused && document.activeElement === document.body)
    rows.get(focused)?.line.focus({ preventScroll: true });
}

function lineOf(item: FinderItem, at: number): HTMLTableRowElement {
  const key = keyOf(item);
  // The rank is part of the comparison: an offer that moves from third to second gets a new line,
  // as its rank cell would be out of date.
  const says = JSON.stringify([at, item]);
  const known = rows.get(key);
  const line = known?.says === says ? known.line : rowOf(item, at);
  line.dataset.key = key;
  // Set on reused lines as well, since the pick can change while the offer itself does not.
  line.classList.toggle('sel', key === pickedKey());
  rows.set(key, { line, says });
  return line;
}

const pickedKey = () => FD.pick && keyOf(FD.pick.offer);

export function markPicked(): void {
  // Touches only lines that exist now; those made later get their mark in lineOf.
  for (const [key, { line }] of rows) line.classList.toggle('sel', key === pickedKey());
}

/** The offer whose row holds what was pressed. */
export function offerAt(pressed: Element): FinderItem | undefined {
  // A press outside a row gives no key, which matches no offer, so the result is undefined.
  const key = pressed.closest('tr')?.dataset.key;
  return listed.find(item => keyOf(item) === key);
}

function modelCell({ model_no, how }: FinderItem): HTMLElement {
  const cell = el('td', how === 'style' ? 'of-style' : '');
  cell.append(el('span', 'noi18n', model_no || '—'));
  if (how === 'style') cell.append(el('small', '', '같은 스타일 다른 색상'));
  return cell;
}

function priceCell({ price, benefit }: FinderItem): HTMLElement {
  // Once there is an expected discount price, that one is the price to look at, and this cell
  // steps back to muted.
  const cell = el('td', benefit ? 'muted' : 'price', price ? won(price) : '—');
  if (!price) cell.title = LIST_ONLY;
  return cell;
}

function benefitCell({ benefit, ben_src }: FinderItem): HTMLElement {
  const cell = el('td', benefit ? 'price' : 'muted', benefit ? won(benefit) : '—');
  if (!benefit) return cell;
  const isListed = ben_src === 'list';
  if (isListed) cell.append(' ', el('small', '', '목록'));
  cell.title = isListed
    ? '목록 카드에 보이는 쿠폰·혜택가예요(상세 화면 확인 전).'
    : '상세 화면에서 확인한 예상할인가예요.';
  return cell;
}

function trustCell({ trust, seller_name }: FinderItem): HTMLElement {
  // An offer that brings no trust mark is shown as ok.
  const [text, tone] = TRUST[trust?.level ?? 'ok'];
  const why = (trust?.why ?? []).join(' · ');
  const cell = el('td');
  cell.append(el('span', `tag ${tone}`.trim(), text), ' ', el('small', 'why', why));
  const seller = seller_name ? `판매자: ${seller_name}` : '';
  // A missing reason or seller is left out together with its separator; the closing note stays in
  // every case.
  cell.title = [why, seller, '(참고용 표시예요. 정품·가품을 판정하지 않아요.)'].filter(Boolean).join(' / ');
  return cell;
}

function openCell(item: FinderItem): HTMLElement {
  const [cell, open] = [el('td'), el('button', 'btn sm', '열기')];
  open.type = 'button';
  open.addEventListener('click', () => openOffer(item));
  cell.append(open);
  return cell;
}

const GOODS = { group: '상품 정보' };
const PRICE = { group: '가격' };
const CHECK = { group: '구매 전 확인' };

/**
 * The order here is the order of head, widths and cells alike. Each cell gets the offer and its
 * rank counted from 0.
 */
const COLUMNS = withRules<FixedColumn<(item: FinderItem, at: number) => HTMLElement>>([
  {
    group: '',
    heading: '순위',
    full: '순위',
    look: 'n rank',
    width: 'var(--rank)',
    // Rank 0 shows 1; the -1 of an offer no longer in items() comes to 0 and leaves the cell
    // empty.
    cell: (_, at) => el('td', '', at + 1 || ''),
  },
  {
    ...GOODS,
    heading: '소싱처',
    look: 'source',
    width: 'var(--mall)',
    follows: true,
    cell: ({ pf }) => el('td', '', labelOf(pf)),
  },
  { ...GOODS, heading: '이미지', look: 'c', width: 'var(--picture)', cell: pictureCell },
  {
    ...GOODS,
    heading: '브랜드',
    look: 'maker',
    width: 'var(--brand)',
    cell: ({ brand }) => el('td', 'noi18n', brand || '—'),
  },
  { ...GOODS, heading: '모델번호', width: 'var(--model)', cell: modelCell },
  {
    ...GOODS,
    heading: '상품명',
    look: 'named',
    width: 'var(--name)',
    cell: ({ name }) => el('td', 'noi18n', name || '—'),
  },
  { ...PRICE, heading: '판매가', look: 'n listed', width: 'var(--price)', cell: priceCell },
  {
    ...PRICE,
    heading: '예상할인가',
    full: '예상할인가',
    look: 'n final',
    width: 'var(--final)',
    cell: benefitCell,
  },
  { ...CHECK, heading: '정가품 확인', look: 'trust', width: 'var(--trust)', cell: trustCell },
  { ...CHECK, heading: '', look: 'open', width: 'var(--open)', cell: openCell },
]);

function rowOf(item: FinderItem, at: number): HTMLTableRowElement {
  const row = el('tr', at === 0 ? 'top' : '');
  // Makes the row focusable, which paintRows relies on when it hands the focus to a line made
  // anew.
  row.tabIndex = 0;
  row.title = `${item.brand} ${item.name}`.trim();
  row.append(...cellsOf(COLUMNS, item, at));
  return row;
}
