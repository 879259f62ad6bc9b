/** SSF Shop's list of orders takes its period and page in the page; what was paid stands in each order. */
import { inPage } from '../../../core/page-script.ts';
import { endsWith } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, linesByOrder, orderLine } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { paidOnPage } from '../paid.ts';
import { yearsBack } from '../periods.ts';
import { openDrawn, setPeriodPage } from '../redrawn.ts';

const LIST_URL = 'https://www.ssfshop.com/secured/mypage/listOrder';
/** An order's number stands between these. */
const VIEW_URL = ['https://www.ssfshop.com/secured/mypage/', '/orderInfo'] as const;

/** How the period is chosen, and all within the list, is unseen. */
const SEARCH = {
  list: '#includeOrderList',
  start: '#startDt',
  end: '#endDt',
  page: '#pageNo',
  search: '#btnSearch',
};
const MARKS = {
  list: '#includeOrderList',
  order: '.order-list',
  head: '([\\d.]{10})\\D+주문번호\\s*([\\w-]+)',
  line: 'li[data-ord-line]',
  brand: '.brand',
  name: '.name',
  option: '.option',
  state: '.state',
  qty: '.qty',
  price: '.price',
  pages: '#includeOrderList .paging :is(a, strong)',
};
/** Around a picture's own address. */
const RESIZED = /^https:\/\/img\.ssfshop\.com\/cmd\/[^/]+\/src\//;
const BLOCKED = 'SSF가 접속을 잠시 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 눌러 주세요.';
const NO_PERIOD = 'SSF 주문 기간을 고르지 못했어요. 잠시 뒤 다시 눌러 주세요.';
const YEARS = 3;

const readList = (marks: typeof MARKS) => {
  const textOf = (element: Element | null) => (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const list = document.querySelector(marks.list);
  const rows = [...(list?.querySelectorAll(marks.order) ?? [])].flatMap(order => {
    const [, date = '', no = ''] = new RegExp(marks.head).exec(textOf(order)) ?? [];
    return [...order.querySelectorAll<HTMLElement>(marks.line)].map((line, at) => ({
      no,
      date,
      at,
      id: line.dataset.ordLine ?? '',
      brand: textOf(line.querySelector(marks.brand)),
      name: textOf(line.querySelector(marks.name)),
      option: textOf(line.querySelector(marks.option)),
      state: textOf(line.querySelector(marks.state)),
      qty: textOf(line.querySelector(marks.qty)),
      price: textOf(line.querySelector(marks.price)),
      thumb: line.querySelector('img')?.getAttribute('src') ?? '',
    }));
  });
  return {
    rows,
    hasList: list !== null,
    isLogin: /\/login/i.test(location.pathname) || document.querySelector('input[type=password]') !== null,
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** `블랙, 270 (KR)` is KR: what stands in brackets behind the last comma. */
const optionOf = (text: string) => {
  const last = text.split(',').at(-1)!.trim();
  return (/\(([^()]*)\)\s*$/.exec(last)?.[1] ?? last).trim();
};

const ssfPick = (row: Row, at = row.at): ErpOrderRow | null =>
  orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.id}-${at}`,
    ordered_at: day(row.date),
    state_text: row.state,
    brand: row.brand.replace(/^\[[^\]]*\]\s*/, ''),
    goods_name: row.name,
    option: optionOf(row.option),
    qty: digits(row.qty),
    amount: row.price,
    thumb: row.thumb.replace(RESIZED, ''),
  });

const read = async (run: Run): Promise<CollectFailure | null> => {
  run.shutOut = BLOCKED;
  const linesOf = linesByOrder(ssfPick);
  const script = inPage(readList, MARKS);
  await openDrawn(run, LIST_URL, `${MARKS.list}, input[type=password]`);
  const opened = await run.look(script, 8000);
  if (!opened || opened.isLogin || !opened.hasList) return run.nothing({ asksLogin: opened !== undefined });

  const failure = await readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
    const period = [start, end].map(date => date.replaceAll('-', '.')) as [string, string];
    const seen = await setPeriodPage(run, SEARCH, script, period, page);
    if (!seen && !run.pages) return { ok: false, message: NO_PERIOD };
    if (seen?.isLogin) return run.nothing({ asksLogin: true });
    return seen && { lines: linesOf(seen.rows), isLast: await run.look(endsWith(MARKS.pages, page)) };
  });
  if (failure) return failure;

  await run.details(orderNo => paidOnPage(run, VIEW_URL.join(encodeURIComponent(orderNo)), orderNo), {
    eachMs: 1000,
  });
  return null;
};

export const collectSsf = collector('ssf', read);
