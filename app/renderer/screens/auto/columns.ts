/** The columns of the result table, from left to right: its head, its grid and its rows are made of them. */
import { el } from '../../frame/state.ts';
import * as cells from './cells.ts';

export interface Column {
  /** Neighbours of one group share its heading, and a rule ends it. A column without one has a heading of both heights. */
  group?: string;
  heading: string;
  /** What a short heading stands for. */
  full?: string;
  /** Classes of its heading and of its cells. */
  look?: string;
  /** What depends on the language or the window is a variable of the style. */
  width: string;
  /** It takes what the others leave. */
  grows?: true;
  cell: cells.Say;
}

const GOODS = { group: '상품 정보' };
const MALL = { group: '매입처', look: 'n', width: 'var(--won)' };
const KREAM = { group: 'KREAM', look: 'n', width: 'var(--won)' };
const POIZON = { group: 'POIZON', look: 'n', width: 'var(--won)' };
const MARGIN = { heading: '순수익', width: 'var(--net)' };

const TABLE: Column[] = [
  { heading: '', look: 'c', width: '28px', cell: cells.ticked },
  { ...GOODS, heading: '소싱처', width: 'var(--mall)', cell: cells.mall },
  { ...GOODS, heading: '이미지', look: 'c', width: '34px', cell: cells.picture },
  { ...GOODS, heading: '브랜드', width: 'var(--brand)', cell: cells.brand },
  { ...GOODS, heading: '모델번호', look: 'key', width: 'var(--model)', cell: cells.model },
  { ...GOODS, heading: '상품명', width: 'var(--name)', grows: true, cell: cells.name },
  { ...MALL, heading: '가격', cell: cells.sale },
  { ...MALL, heading: '예상할인가', cell: cells.cost },
  { ...KREAM, heading: '최저가', cell: cells.lowest },
  { ...KREAM, heading: '즉시판매가', cell: cells.instant },
  { ...KREAM, heading: '거래량', width: 'var(--cnt)', cell: cells.soldOnKream },
  { ...KREAM, ...MARGIN, cell: cells.marginOn('kream') },
  { ...POIZON, heading: '30일 평균가', cell: cells.average },
  { ...POIZON, heading: '중국 노출가', cell: cells.shown },
  { ...POIZON, heading: '글로벌', full: '글로벌 거래량', width: 'var(--cnt)', cell: cells.soldOnPoizon },
  { ...POIZON, heading: '한국', full: '한국 거래량', width: 'var(--few)', cell: cells.soldInKorea },
  { ...POIZON, ...MARGIN, cell: cells.marginOn('poizon') },
  { heading: '재고', width: 'var(--stock)', cell: cells.stock },
  { heading: '상태', width: 'var(--state)', cell: cells.stateByRank },
];

export const COLUMNS: readonly Column[] = TABLE.map((column, at) => {
  const before = TABLE[at - 1]?.group;
  const isBehindGroup = before !== undefined && before !== column.group;
  return isBehindGroup ? { ...column, look: `${column.look ?? ''} edge`.trim() } : column;
});

/** `first` stands in the heading of the first column. */
export function putHead(table: HTMLElement, first: Node | string): void {
  const [groups, headings] = [el('tr'), el('tr')];
  for (const [at, { group, heading, full = heading, look = '', grows }] of COLUMNS.entries()) {
    const head = el('th', look, heading);
    head.title = full;
    head.dataset.column = String(at);
    if (grows) head.dataset.grows = '';
    if (!group) {
      head.rowSpan = 2;
      groups.append(head);
      continue;
    }
    headings.append(head);
    if (group === COLUMNS[at - 1]!.group) continue;
    const shared = el('th', look.includes('edge') ? 'grp edge' : 'grp', group);
    shared.colSpan = COLUMNS.filter(column => column.group === group).length;
    shared.style.gridColumn = `span ${shared.colSpan}`;
    groups.append(shared);
  }
  groups.firstElementChild!.append(first);
  const part = el('thead');
  part.append(groups, headings);
  table.prepend(part);

  // What the frame adds so that no column is cut.
  const widths = COLUMNS.map(({ width }, at) => `calc(${width} + var(--more-${at}, 0px))`);
  const tracks = COLUMNS.map(({ grows }, at) => (grows ? `minmax(${widths[at]}, 1fr)` : widths[at]));
  table.style.setProperty('--cols', tracks.join(' '));
  table.style.setProperty('--least', `calc(${widths.join(' + ')})`);
}
