/** The columns of the result table, from left to right: its head, its grid and its rows are made of them. */
import { type FixedColumn, putGrid, putHead as putHeadings, withRules } from '../../frame/columns.ts';
import * as cells from './cells.ts';

export type Column = FixedColumn<cells.Say>;

/**
 * These group objects are spread first in a row of TABLE, so whatever the row names after them
 * wins. KREAM gives width var(--won), for example, but its '거래량' column ends up with var(--cnt)
 * and keeps the group and look 'n'.
 */
const GOODS = { group: '상품 정보' };
const MALL = { group: '매입처', look: 'n', width: 'var(--won)' };
const KREAM = { group: 'KREAM', look: 'n', width: 'var(--won)' };
const POIZON = { group: 'POIZON', look: 'n', width: 'var(--won)' };
/**
 * Has to be spread after KREAM or POIZON: in the other order their var(--won) would replace
 * var(--net).
 */
const MARGIN = { heading: '순수익', width: 'var(--net)' };

/**
 * Array order is screen order. The first heading stays empty here because putHead() fills it.
 */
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

/**
 * `full` falls back to the heading, and the spread comes second so that a column's own `full`
 * wins: '글로벌' keeps '글로벌 거래량', while '가격' gets '가격'.
 */
export const COLUMNS = withRules(TABLE.map(column => ({ full: String(column.heading), ...column })));

/** `first` stands in the heading of the first column. */
export function putHead(table: HTMLElement, first: Node | string): void {
  // The `!` holds as long as TABLE has at least one column.
  putHeadings(table, COLUMNS)[0]!.append(first);
  putGrid(table, COLUMNS);
}
