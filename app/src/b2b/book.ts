/** The result as a workbook, the best model first. Its words stand in the user's file: noi18n. */
import type { B2bItem } from '../../contract/page.ts';
import { byScore, untradedFor, type WholesaleOffer } from '../../contract/wholesale.ts';
import { view } from './state.ts';

type Cell = string | number | null;

const HEADINGS = [
  ...['순위', '브랜드', '품번', '상품명', '줄', '사이즈', '수량', '도매가'],
  ...['KREAM 사이즈', 'KREAM 판매가', 'KREAM 순수익'],
  ...['POIZON 사이즈', 'POIZON 노출가', 'POIZON 순수익'],
  ...['추천', '순수익', '총 순수익'],
  ...['KREAM 30일 판매', 'POIZON 30일 글로벌', 'POIZON 30일 한국'],
  ...['KREAM 모델 누적', 'KREAM 모델 30일', 'POIZON 모델 30일 글로벌', 'POIZON 모델 30일 한국'],
  '상태',
];
export const WIDTHS = [6, 16, 6, 12, 6, 11, 14, 11, 11, 16, 11, 11, 10, 11, 12, 10, 10, 30];

const offerCells = (offer: WholesaleOffer | null | undefined): Cell[] => {
  if (!offer) return [null, null, null];
  const { size, sell, net, no_trade } = offer;
  return [size, sell, no_trade ? `거래 없음(${untradedFor(offer)})` : net];
};
const counted = (count: number | null | undefined, isEstimated?: boolean): Cell =>
  isEstimated && count != null ? `약 ${count}` : (count ?? null);

const statusOf = ({ status, stage1_fail, again, k_err, p_err, error }: B2bItem) => {
  if (status === 'fail') return error;
  if (status !== 'done') return '대기';
  if (stage1_fail) return '1차 기준 미달';
  const told = [again && '다시 확인됨', k_err && `KREAM ${k_err}`, p_err && `POIZON ${p_err}`];
  return told.filter(Boolean).join(' · ') || '완료';
};

const rowsOf = (item: B2bItem, at: number): Cell[][] =>
  item.lines.map(({ line, size, qty, price, ...judged }) => [
    ...[item.done ? at + 1 : null, item.brand, item.model, item.name],
    ...[line, size || '(전체 중 최고)', qty, price],
    ...offerCells(judged.kream),
    ...offerCells(judged.poizon),
    judged.best ? judged.best.toUpperCase() : null,
    ...[judged.best_net ?? null, judged.lot_net ?? null],
    counted(judged.k_30d?.n, judged.k_30d?.est),
    ...[judged.p_30d?.g ?? null, judged.p_30d?.k ?? null],
    item.kream_sales,
    counted(item.kream_30d, item.kream_30d_est),
    ...[item.poizon_30d_global, item.poizon_30d_kr],
    statusOf(item),
  ]);

/** The headings first. */
export const sheetRows = (): Cell[][] => {
  const { items, bad } = view();
  const unusable = bad.map(({ line, model, error }) => {
    const told: Record<string, Cell> = { 품번: model, 줄: line, 상태: error };
    return HEADINGS.map(heading => told[heading] ?? null);
  });
  return [HEADINGS, ...byScore(items).flatMap(rowsOf), ...unusable];
};
