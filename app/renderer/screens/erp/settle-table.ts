/** The sums of the sales, and the sales one by one, by day or by month. */
import { change } from '../../../contract/change.ts';
import type { Ledger, LedgerItem, SalePeriod, SalePlatform } from '../../../contract/ledger.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { type CashCell, ebCash } from '../../frame/cash-table.ts';
import { type Column, cellsOf, putHead, putWidths, withRules } from '../../frame/columns.ts';
import { cnt, dash, fmtNum, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import {
  amountCell,
  EB_PF,
  emptyLine,
  GOODS_COLUMNS,
  type ItemColumn,
  PLACE,
  signOf,
  textCell,
  WON,
} from './ledger-list.ts';
import { ES } from './state.ts';

const NOTHING = '이 기간에 판매완료한 상품이 없어요.';
const HOW = '[재고] 탭에서 상태를 판매완료로 바꾸거나 [연동하기]를 눌러 주세요.';

let table: LongTable;
/** It says whether the sums are those of days or of months. */
let period: HTMLElement;

export function bindSettleTable(): void {
  const items = $('esRows').closest('table')!;
  putHead(items, ITEM_COLUMNS);
  putWidths(items, ITEM_COLUMNS);
  period = putHead($('esPerRows').closest('table')!, PERIOD_COLUMNS)[0]!;
  table = longTable($('esRows'), at => {
    const item = ES.rows[at];
    return item ? lineOf(item, at) : emptyLine(ITEM_COLUMNS.length, `${NOTHING} ${HOW}`);
  });
}

// ---- the sums -----------------------------------------------------------------------------------------------

const esRate = (rate: number | null | undefined) => dash(rate, rate => `${rate}%`);
const TAX_TYPES = { general: '일반과세자', simple: '간이과세자' };

function platformCells({ platforms = {} }: Ledger['summary']): CashCell[] {
  const shown = (Object.keys(EB_PF) as SalePlatform[]).filter(name => name !== 'other' || platforms.other);
  return shown.flatMap((name): CashCell[] => {
    const group = EB_PF[name];
    const { count, sales, fees, net } = platforms[name] ?? { count: 0, sales: 0, fees: 0, net: 0 };
    return [
      { group, label: '건수', value: cnt(count) },
      { group, label: '매출', value: won(sales) },
      { group, label: '수수료', value: won(fees) },
      { group, label: '수익', value: won(net), mark: `main ${signOf(net)}` },
    ];
  });
}

function totalCells({ summary, tax_type }: Ledger): CashCell[] {
  const { sales = 0, sell_fees = 0, sell_ship = 0, settle = 0, sold_cost = 0, sold_vat = 0 } = summary;
  const { net = 0, net_pre_vat = 0, margin_rate, margin_rate_pre_vat } = summary;
  const payable = summary.vat?.payable ?? 0;
  const tax = `부가세(${tax_type ? TAX_TYPES[tax_type] : '미설정'})`;
  return [
    { group: '합계', label: '매출', value: won(sales), mark: 'main' },
    { group: '합계', label: '수수료', value: won(sell_fees) },
    { group: '합계', label: '배송비', value: won(sell_ship) },
    { group: '합계', label: '정산금액', value: won(settle) },
    { group: '매입', label: '매입가', value: won(sold_cost) },
    {
      group: tax,
      label: sold_vat < 0 ? '판매 건(환급 +)' : '판매 건(납부 −)',
      value: won(Math.abs(sold_vat)),
      mark: signOf(-sold_vat),
    },
    {
      group: tax,
      label: payable < 0 ? '기간 예상(환급)' : '기간 예상(납부)',
      value: won(Math.abs(payable)),
      mark: signOf(-payable),
    },
    { group: '손익', label: '순수익(부가세 반영)', value: won(net), mark: `total ${signOf(net)}` },
    { group: '손익', label: '수익률', value: esRate(margin_rate), mark: signOf(margin_rate ?? 0) },
    { group: '손익', label: '부가세 전 수익', value: won(net_pre_vat), mark: signOf(net_pre_vat) },
    {
      group: '손익',
      label: '부가세 전 수익률',
      value: esRate(margin_rate_pre_vat),
      mark: signOf(margin_rate_pre_vat ?? 0),
    },
  ];
}

// ---- sale by sale -------------------------------------------------------------------------------------------

const REFUND = '환급(영세율 판매 등): 매입 때 낸 부가세를 돌려받아 수익에 더해요';
const OWED = '낼 부가세: 수익에서 빼요';

/** Turned around: what comes back is a gain. */
function esVat(vat: number | null | undefined): HTMLElement {
  const gain = -(vat ?? 0);
  const cell = el('td', signOf(gain));
  cell.textContent = dash(vat, () => `${gain > 0 ? '+' : ''}${fmtNum(gain || 0)}`);
  if (gain) cell.title = gain > 0 ? REFUND : OWED;
  return cell;
}

const marketCell = ({ sell_platform }: LedgerItem) =>
  el('td', '', EB_PF[sell_platform ?? 'other'] ?? EB_PF.other);
const gainCell = (amount: number | undefined) => el('td', signOf(amount), dash(amount, fmtNum));
const rateCell = (rate: number | null | undefined) => el('td', signOf(rate ?? 0), esRate(rate));

function feeCell({ sell_fee, sell_fee_auto }: LedgerItem): HTMLElement {
  const cell = amountCell(sell_fee);
  if (sell_fee_auto) cell.title = '설정 탭 수수료로 자동 계산한 값이에요.';
  return cell;
}

function button(name: 'edit' | 'back', text: string, title = ''): HTMLElement {
  const made = el('button', 'btn quiet sm', text);
  change(made, { type: 'button', name, title });
  return made;
}

function actsCell(): HTMLElement {
  const cell = el('td');
  cell.append(
    button('edit', '수정'),
    button('back', '판매 취소', '판매 정보를 지우고 사무실 재고로 되돌려요'),
  );
  return cell;
}

const SALE = { group: '판매 · 정산' };
const GAIN = { group: '손익' };
const FEE = { look: 'n', width: 'calc(64px + var(--more, 0px))' };
const RATE = { look: 'n', width: '70px' };

const ITEM_COLUMNS = withRules<ItemColumn>([
  PLACE,
  { group: '', heading: '판매처', width: '56px', cell: marketCell },
  ...GOODS_COLUMNS,
  { ...SALE, heading: '판매일', width: '80px', cell: ({ sell_date }) => textCell(sell_date) },
  { ...SALE, ...WON, heading: '판매가', cell: ({ sell_price }) => amountCell(sell_price) },
  { ...SALE, ...FEE, heading: '수수료', cell: feeCell },
  { ...SALE, ...FEE, heading: '배송비', cell: ({ sell_ship }) => amountCell(sell_ship ?? 0) },
  { ...SALE, ...WON, heading: '정산금액', cell: ({ settle }) => amountCell(settle) },
  { ...WON, group: '매입', heading: '매입가', cell: ({ cost }) => amountCell(cost) },
  { ...GAIN, ...WON, heading: ['부가세', '(환급 +)'], cell: ({ vat }) => esVat(vat) },
  {
    ...GAIN,
    heading: ['순수익', '(부가세 반영)'],
    look: 'n net',
    width: 'var(--net)',
    full: '정산금액 − 매입가 − 낼 부가세(+ 환급)',
    cell: ({ net }) => gainCell(net),
  },
  { ...GAIN, ...RATE, heading: '수익률', cell: ({ margin_rate }) => rateCell(margin_rate) },
  {
    ...GAIN,
    ...RATE,
    heading: ['부가세 전', '수익률'],
    full: '정산금액 − 매입가 (부가세 계산 전)',
    cell: ({ margin_rate_pre_vat }) => rateCell(margin_rate_pre_vat),
  },
  { group: '', heading: '', look: 'acts', width: 'var(--acts)', cell: actsCell },
]);

function lineOf(item: LedgerItem, at: number): HTMLTableRowElement {
  const line = el('tr');
  line.dataset.id = String(item.id);
  line.append(...cellsOf(ITEM_COLUMNS, item, at));
  return line;
}

// ---- by day and by month ------------------------------------------------------------------------------------

const SUM = { look: 'n' };
const PERIOD_COLUMNS: Column<(sums: SalePeriod) => HTMLElement>[] = [
  { heading: '판매일', cell: ({ period }) => el('td', 'noi18n', period) },
  { ...SUM, heading: '판매 건수', cell: ({ count }) => el('td', '', cnt(count)) },
  { ...SUM, heading: '판매가', cell: ({ sales }) => amountCell(sales) },
  { ...SUM, heading: '매입가', cell: ({ cost }) => amountCell(cost) },
  { ...SUM, heading: '수수료', cell: ({ fees }) => amountCell(fees) },
  { ...SUM, heading: '배송비', cell: ({ ship }) => amountCell(ship) },
  { ...SUM, heading: '정산금액', cell: ({ settle }) => amountCell(settle) },
  { ...SUM, heading: ['부가세', '(환급 +)'], cell: ({ vat }) => esVat(vat) },
  { ...SUM, heading: ['순수익', '(부가세 반영)'], cell: ({ net }) => gainCell(net) },
  { ...SUM, heading: '수익률', cell: ({ margin_rate }) => rateCell(margin_rate) },
  { ...SUM, heading: ['부가세 전', '수익'], cell: ({ net_pre_vat }) => gainCell(net_pre_vat) },
  {
    ...SUM,
    heading: ['부가세 전', '수익률'],
    cell: ({ margin_rate_pre_vat }) => rateCell(margin_rate_pre_vat),
  },
];

function periodLine(sums: SalePeriod): HTMLTableRowElement {
  const line = el('tr');
  line.append(...cellsOf(PERIOD_COLUMNS, sums));
  return line;
}

// ---- all ----------------------------------------------------------------------------------------------------

export function esPaint(): void {
  const { view, res, rows } = ES;
  for (const tab of $('esViews').querySelectorAll('button')) {
    tab.ariaPressed = String(tab.dataset.view === view);
  }
  $('esCash').hidden = $('esCard').hidden = !res;
  if (!res) return;
  ebCash($('esPlatforms'), platformCells(res.summary));
  ebCash($('esTotals'), totalCells(res));
  $('esItems').hidden = view !== 'item';
  $('esPeriods').hidden = view === 'item';
  makeRoom($('esRows'), rows, ({ sell_price, settle, cost }) => [sell_price, settle, cost]);
  table.show(rows.length || 1);
  period.textContent = view === 'month' ? '판매 월' : '판매일';
  const lines = ((view === 'month' ? res.monthly : res.daily) ?? []).map(periodLine);
  $('esPerRows').replaceChildren(...(lines.length ? lines : [emptyLine(PERIOD_COLUMNS.length, NOTHING)]));
}
