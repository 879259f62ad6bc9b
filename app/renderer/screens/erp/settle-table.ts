/** The sums of the sales, and the sales one by one, by day or by month. */
import { change } from '../../../contract/change.ts';
import type { Ledger, LedgerItem, SalePeriod, SalePlatform } from '../../../contract/ledger.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { type CashCell, ebCash } from '../../frame/cash-table.ts';
import { cnt, dash, fmtNum, won } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { amountCell, EB_PF, emptyLine, pictureCell, shopCell, signOf, textCell } from './ledger-list.ts';
import { ES } from './state.ts';

const ITEM_COLUMNS = 19;
const PERIOD_COLUMNS = 12;
const NOTHING = '이 기간에 판매완료한 상품이 없어요.';
const HOW = '[재고] 탭에서 상태를 판매완료로 바꾸거나 [연동하기]를 눌러 주세요.';

let table: LongTable;
export function bindSettleTable(): void {
  table = longTable($('esRows'), at => {
    const item = ES.rows[at];
    return item ? lineOf(item, at) : emptyLine(ITEM_COLUMNS, `${NOTHING} ${HOW}`);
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
  const cell = el('td', `n ${signOf(gain)}`.trim());
  cell.textContent = dash(vat, () => `${gain > 0 ? '+' : ''}${fmtNum(gain || 0)}`);
  if (gain) cell.title = gain > 0 ? REFUND : OWED;
  return cell;
}

const gainCell = (amount: number | undefined) => el('td', `n ${signOf(amount)}`.trim(), dash(amount, fmtNum));
const rateCell = (rate: number | null | undefined) => el('td', 'n', esRate(rate));

function button(name: 'edit' | 'back', text: string, title = ''): HTMLElement {
  const made = el('button', 'btn quiet sm', text);
  change(made, { type: 'button', name, title });
  return made;
}

function lineOf(item: LedgerItem, at: number): HTMLTableRowElement {
  const line = el('tr');
  line.dataset.id = String(item.id);
  const fee = amountCell(item.sell_fee);
  if (item.sell_fee_auto) fee.title = '설정 탭 수수료로 자동 계산한 값이에요.';
  const netCell = gainCell(item.net);
  netCell.classList.add('net');
  const acts = el('td', 'acts');
  acts.append(
    button('edit', '수정'),
    button('back', '판매 취소', '판매 정보를 지우고 사무실 재고로 되돌려요'),
  );
  line.append(
    el('td', 'n', at + 1),
    el('td', '', EB_PF[item.sell_platform ?? 'other'] ?? EB_PF.other),
    shopCell(item),
    pictureCell(item),
    textCell(item.brand),
    textCell(item.model, 'key'),
    textCell(item.name),
    textCell(item.size),
    textCell(item.sell_date, 'edge'),
    amountCell(item.sell_price),
    fee,
    amountCell(item.sell_ship ?? 0),
    amountCell(item.settle),
    amountCell(item.cost, 'edge'),
    esVat(item.vat),
    netCell,
    rateCell(item.margin_rate),
    rateCell(item.margin_rate_pre_vat),
    acts,
  );
  line.cells[14]!.classList.add('edge');
  return line;
}

// ---- by day and by month ------------------------------------------------------------------------------------

function periodLine(sums: SalePeriod): HTMLTableRowElement {
  const line = el('tr');
  line.append(
    el('td', 'noi18n', sums.period),
    el('td', 'n', cnt(sums.count)),
    amountCell(sums.sales),
    amountCell(sums.cost),
    amountCell(sums.fees),
    amountCell(sums.ship),
    amountCell(sums.settle),
    esVat(sums.vat),
    gainCell(sums.net),
    rateCell(sums.margin_rate),
    gainCell(sums.net_pre_vat),
    rateCell(sums.margin_rate_pre_vat),
  );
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
  $('esPer').textContent = view === 'month' ? '판매 월' : '판매일';
  const lines = ((view === 'month' ? res.monthly : res.daily) ?? []).map(periodLine);
  $('esPerRows').replaceChildren(...(lines.length ? lines : [emptyLine(PERIOD_COLUMNS, NOTHING)]));
}
