/** The table that a figure of a product's row opens under it. There is one at a time. */
import type { AutoItem } from '../../../contract/page.ts';
import { el } from '../../frame/state.ts';
import { refill } from '../../product/listing.ts';
import { type Detail, failureOf, forget, isBeingRead, isRead, now, read } from './details.ts';
import { isSoldOn, lacksNet, MARKETS } from './net.ts';
import { offersTable, recommendation } from './offers.ts';
import { instantTable, kreamTrades, lowTable, poizonTrades, shownTable, stockTable } from './size-tables.ts';
import { readSummary, summaryTable } from './summary.ts';

export type Kind = 'all' | 'offers' | 'stock' | 'low' | 'inst' | 'trades' | 'ptrades' | 'cn';

export const TITLES: Record<Kind, string> = {
  all: '사이즈별 종합(재고 · KREAM · POIZON · 순수익 · 30일 거래량)',
  stock: '소싱처 사이즈별 재고',
  low: 'KREAM 사이즈별 배송 방식 최저가',
  inst: 'KREAM 사이즈별 즉시판매가',
  cn: 'POIZON 사이즈별 내 입찰가(중국 구매자 페이지 노출 보장)',
  trades: 'KREAM 사이즈별 최근 거래 (최근 30일 건수)',
  ptrades: 'POIZON 사이즈별 최근 거래 내역',
  offers: '같은 상품 소싱처별 매입가 비교',
};

const TABLES: Record<Kind, (item: AutoItem) => HTMLElement> = {
  all: summaryTable,
  offers: offersTable,
  stock: stockTable,
  low: lowTable,
  inst: instantTable,
  trades: kreamTrades,
  ptrades: poizonTrades,
  cn: shownTable,
};

/** What has to be read before anything can be shown. */
const NEEDS: Partial<Record<Kind, (item: AutoItem) => Detail | false>> = {
  low: ({ kream }) => !kream?.delivery_sizes && 'low',
  inst: ({ kream }) => !kream?.instant_sizes && !kream?.delivery_sizes && 'low',
  stock: ({ stock }) => !stock && 'stock',
  cn: ({ poizon }) => !poizon?.cn_sizes && 'cn',
  trades: ({ kream }) => (kream?.trades ? !kream.none && !kream.vol && 'vol' : 'trades'),
  ptrades: ({ poizon }) => !poizon?.trades && 'ptrades',
};
const COUNTED: Partial<Record<Kind, typeof MARKETS>> = { low: ['kream'], cn: ['poizon'], stock: MARKETS };

interface Opened {
  no: string;
  kind: Kind;
}
let opened: Opened | null = null;
/** Tells the table of rows that something has changed here. */
let changed = () => {};

export const bindUnderRow = (repaint: () => void) => {
  changed = repaint;
};

export const openedAt = () => opened?.no;
/** Which table is open under that product. */
export const openedOf = (no: string) => (opened?.no === no ? opened.kind : undefined);
const isOpenedAt = (no: string, kind: Kind) => openedOf(no) === kind;

export function toggleUnder(no: string, kind: Kind): void {
  const isSame = isOpenedAt(no, kind);
  forget(no);
  opened = isSame ? null : { no, kind };
  changed();
  const isOpen = () => isOpenedAt(no, 'all');
  if (isOpen()) void readSummary(no, changed, isOpen);
}

function closeUnder(): void {
  if (!opened) return;
  opened = null;
  changed();
}

// ---- its row ------------------------------------------------------------------------------------------------

const title = el('b');
const close = el('button', 'btn quiet sm end', '접기 ✕');
const content = el('div');
const line = makeLine();

function makeLine(): HTMLTableRowElement {
  const row = el('tr', 'x');
  const cell = row.insertCell();
  const inner = el('div', 'x-in');
  const head = el('div', 'x-head');
  close.type = 'button';
  close.addEventListener('click', closeUnder);
  head.append(title, close);
  inner.append(head, content);
  cell.append(inner);
  return row;
}

/** What was painted last, to leave alone what stays the same. */
let painted = '';

export function paintUnder(columns: number): HTMLTableRowElement {
  const { no, kind } = opened!;
  const item = now(no)!;
  line.cells[0]!.colSpan = columns;
  const made = contentOf(item, kind);
  const looks = `${no} ${kind} ${made.map(part => part.outerHTML).join('')}`;
  if (looks === painted) return line;
  painted = looks;
  const model = el('span', 'noi18n', item.model_no ?? item.name ?? item.no);
  title.replaceChildren(model, ' · ', TITLES[kind]);
  refill(content, made);
  return line;
}

function contentOf(item: AutoItem, kind: Kind): HTMLElement[] {
  const need = NEEDS[kind]?.(item);
  if (need && !isRead(item, need)) {
    if (!isBeingRead(item, need)) ask(item, need, '값을 읽지 못했어요.');
    return [el('p', 'msg run', '데이터 조회중')];
  }
  if (need && failureOf(item, need)) {
    const again = `${failureOf(item, need)} (접었다 다시 펼치면 다시 읽어요)`;
    return [el('p', 'msg warn', again)];
  }

  if (COUNTED[kind]?.some(market => lacksNet(item, market)) && !isRead(item, 'net')) {
    if (!isBeingRead(item, 'net')) ask(item, 'net', '순수익을 계산하지 못했어요.');
  }
  const advice = el('p', 'advice');
  if (kind === 'all' || kind === 'offers') advice.append(...recommendation(item));
  return [
    ...(advice.hasChildNodes() ? [advice] : []),
    TABLES[kind](item),
    ...(kind === 'all' ? [tradeButtons(item)] : []),
  ];
}

async function ask(item: AutoItem, what: Detail, failed: string): Promise<void> {
  const isOpen = () => opened?.no === item.no;
  await read(item, what, failed, isOpen);
  if (isOpen()) changed();
}

function tradeButtons(item: AutoItem): HTMLElement {
  const buttons = el('div', 'actions');
  const add = (text: string, kind: Kind) => {
    const button = el('button', 'btn sm', text);
    button.type = 'button';
    button.dataset.kind = kind;
    button.addEventListener('click', () => toggleUnder(item.no, kind));
    buttons.append(button);
  };
  if (isSoldOn(item, 'kream')) add('KREAM 최근 체결 보기', 'trades');
  if (isSoldOn(item, 'poizon')) add('POIZON 거래 내역 보기', 'ptrades');
  return buttons;
}
