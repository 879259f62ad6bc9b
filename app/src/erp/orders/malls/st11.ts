/** 11st's orders stand in a frame of its list's page; what was paid stands in each order. */
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, linesByOrder, orderLine, picture, text } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { goodsPaid } from '../paid.ts';
import { yearsBack } from '../periods.ts';
import { stateIn } from '../states.ts';

const BASE = 'https://buy.11st.co.kr/my11st/order';
const LIST_URL = `${BASE}/OrderList.tmall`;
const VIEW_URL = `${BASE}/BuyManager.tmall?method=getOrderDetailInfo&ordNo=`;
/** Dates are written `20260305`. */
const QUERY = {
  type: 'orderList2nd',
  ver: '02',
  shPrdNm: '',
  shOrdprdStat: '',
  pageNumberPendingDone: '1',
  pageNumberPendingFail: '1',
};
const KEYS = { page: 'pageNumber', start: 'shDateFrom', end: 'shDateTo' };
const MARKS = {
  frame: 'iframe[src*="BuyManager"]', // unseen
  table: 'table',
  row: 'tbody tr',
  /** Only the first line of an order has this cell. */
  head: 'td.first',
  view: 'a.bt_detailview',
  day: '.odr_date',
  /** The cell of the goods, and those behind it. */
  goods: '.cont',
  name: 'p:nth-of-type(2) a',
  option: '.option', // unseen
  price: 'strong',
  qty: 'p.fnt_1',
  /** The state stands behind this one, in a cell of its own or beside what the user may do. */
  shipping: '.fnt_2',
};
const VIEW = {
  block: '결제정보',
  paid: '총 결제금액[ ]*\\n?[ ]*([\\d,]+)[ ]*원',
  shipping: '\\n[ ]*배송비[ ]*\\n?[ ]*([\\d,]+)[ ]*원',
};
const YEARS = 3;

/** In the page: nothing while its frame is still to come. */
const readList = (stateOf: typeof stateIn, marks: typeof MARKS) => {
  const frame = document.querySelector<HTMLIFrameElement>(marks.frame);
  const table = frame?.contentDocument?.querySelector(marks.table);
  if (frame && (!table || frame.contentDocument?.readyState === 'loading')) return null;
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  let [no, day, at] = ['', '', 0];
  const rows = [...(table?.querySelectorAll<HTMLTableRowElement>(marks.row) ?? [])].flatMap(row => {
    const goods = row.querySelector(marks.goods);
    if (!goods) return [];
    const head = row.querySelector(marks.head);
    const view = head?.querySelector(marks.view);
    if (head) {
      no = /\d{8,}/.exec(`${view?.getAttribute('href')}${view?.getAttribute('onclick')}`)?.[0] ?? '';
      day = /\d{4}[.-]\d{2}[.-]\d{2}/.exec(textOf(head.querySelector(marks.day)))?.[0] ?? '';
      at = 0;
    }
    const [sum, ...behind] = [...row.cells].slice((goods.closest('td')?.cellIndex ?? 0) + 1);
    const shipping = behind.findIndex(cell => cell.querySelector(marks.shipping));
    return {
      no,
      day: day.replaceAll('.', '-'),
      at: at++,
      state: stateOf(behind.slice(shipping + 1)),
      name: textOf(goods.querySelector(marks.name)),
      option: goods.querySelector<HTMLElement>(marks.option)?.innerText ?? '',
      qty: textOf(sum?.querySelector(marks.qty)),
      price: textOf(sum?.querySelector(marks.price)),
      thumb: row.querySelector('img')?.getAttribute('src') ?? '',
    };
  });
  // Numbers of orders outside of all rows: the table is built otherwise by now.
  const isOther = !rows.length && /\b20\d{15}\b/.test(table?.textContent ?? '');
  return { rows, hasList: table !== undefined && !isOther };
};
type Row = NonNullable<ReturnType<typeof readList>>['rows'][number];

/** Options are lines such as `사이즈 : 270`. */
const optionsOf = (written: string) =>
  written
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean)
    .map(line => {
      const [, label = '', value = line] = /^([^:]+):(.*)$/.exec(line) ?? [];
      return { label: label.trim(), value: value.trim() };
    });

export const stPick = (row: Row, at = row.at): ErpOrderRow | null => {
  const options = optionsOf(row.option);
  const valueIn = (label: RegExp) => options.find(option => label.test(option.label))?.value;
  const model = (valueIn(/모델|품번|model/i) ?? '').replace(/^\d{1,3}_/, '');
  const line = orderLine({
    order_no: digits(row.no),
    option_no: `${digits(row.no)}-${at + 1}`,
    ordered_at: row.day,
    state_text: row.state,
    goods_name: text(row.name, 300).replace(/^(\[[^\]]*\]\s*)+/, ''),
    option: valueIn(/사이즈|size|치수/i) ?? options.at(-1)?.value,
    qty: digits(row.qty),
    amount: row.price,
    thumb: picture(row.thumb),
    model_hint: /\d/.test(model) && /^[A-Za-z\d-]{4,30}$/.test(model) ? model : '',
  });
  return line && line.order_no.length >= 8 ? line : null;
};

/** In the page of an order: what was paid for it, and the shipping in that. */
const readView = ({ block, paid, shipping }: typeof VIEW) => {
  const text = (document.body?.innerText ?? '').replace(/[^\S\n]+/g, ' ');
  const at = text.indexOf(block);
  const found = at < 0 ? '' : text.slice(at, at + 1500);
  const won = (pattern: string) =>
    Number(new RegExp(pattern).exec(found)?.[1]?.replaceAll(',', '') ?? Number.NaN);
  return Number.isNaN(won(paid)) ? null : { paid: won(paid), shipping: won(shipping) || 0 };
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const linesOf = linesByOrder(stPick);
  const failure = await readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
    const period = { [KEYS.page]: `${page}`, [KEYS.start]: digits(start), [KEYS.end]: digits(end) };
    await run.open(`${LIST_URL}?${new URLSearchParams({ ...QUERY, ...period })}`, MARKS.frame);
    const seen = await run.within(() => run.look(inPage(readList, stateIn, MARKS), 8000));
    if (!seen?.hasList) return run.nothing();
    return { lines: linesOf(seen.rows) };
  });
  if (failure) return failure;

  await run.details(async orderNo => {
    await run.open(VIEW_URL + encodeURIComponent(orderNo), 'body');
    const view = await run.within(() => run.look(inPage(readView, VIEW)), 6000);
    if (!view) return run.withoutSum();
    return goodsPaid(run.lines, orderNo, view.paid, view.shipping);
  });
  return null;
};

export const collect11st = collector('st11', read);
