/** Shoemarker's page draws its list of orders anew for each period and page that its own function is asked for. */
import { SITES } from '../../../../contract/sites.ts';
import { amongScripts, inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, linesByOrder, orderLine, text } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { findOrders } from '../menu.ts';
import { yearsBack } from '../periods.ts';
import { openDrawn, redraw } from '../redrawn.ts';

const ORIGIN = new URL(SITES.shoemarker.home).origin;
const LIST = '#OrderList';
/** The second is unseen. */
const FIELDS = { start: 'SDate', end: 'EDate' };

/** Unseen, all of them. */
const MARKS = {
  order: '.order-box',
  head: '.order-num',
  line: 'li',
  brand: '.brand',
  name: '.name',
  option: '.option',
  info: '.info',
  price: '.price',
  state: '.state',
};
const YEARS = 3;

const readList = (list: string, marks: typeof MARKS) => {
  const textOf = (within: Element, mark: string) =>
    (within.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const orders = [...document.querySelectorAll(`${list} ${marks.order}`)];
  return {
    rows: orders.flatMap(order => {
      const head = textOf(order, marks.head);
      return [...order.querySelectorAll<HTMLElement>(marks.line)].map((line, at) => ({
        no: /주문번호\D*(\w+)/.exec(head)?.[1] ?? '',
        day: /\d{4}-\d{2}-\d{2}/.exec(head)?.[0] ?? '',
        at,
        key: line.dataset.seq ?? null,
        state: textOf(line, marks.state),
        brand: textOf(line, marks.brand),
        name: textOf(line, marks.name),
        option: textOf(line, marks.option),
        info: textOf(line, marks.info),
        price: textOf(line, marks.price),
        thumb: line.querySelector('img')?.getAttribute('src') ?? '',
      }));
    }),
    hasList: document.querySelector(list) !== null,
    isLogin: document.querySelector('input[type=password]') !== null,
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** Among the page's scripts. That the function takes the number of the page is unseen. */
const askFor = (fields: typeof FIELDS, start: string, end: string, page: number) => {
  const { getOrderList } = window as unknown as { getOrderList?: (page: number) => void };
  const [from, to] = [fields.start, fields.end].map(id => document.getElementById(id) as HTMLInputElement);
  if (!getOrderList || !from || !to) return false;
  from.value = start;
  to.value = end;
  getOrderList(page);
  return true;
};

/** `컬러 : 블랙 | 사이즈 : 260` is 260. */
export const smPick = (row: Row, at = row.at): ErpOrderRow | null => {
  const no = row.no.replace(/[^A-Za-z\d]/g, '');
  const name = text(row.name, 300);
  const line = orderLine({
    order_no: no,
    option_no: `${no}-${row.key ?? at + 1}`,
    ordered_at: row.day,
    state_text: row.state,
    brand: row.brand,
    goods_name: name.startsWith(row.brand) ? name.slice(row.brand.length) : name,
    option: /사이즈\s*:\s*([^|]*)/.exec(row.option)?.[1],
    qty: /수량\s*:\s*(\d+)/.exec(row.info)?.[1],
    amount: digits(row.price),
    thumb: /^\/(?!\/)/.test(row.thumb) ? ORIGIN + row.thumb : '',
  });
  return line && line.order_no.length >= 6 ? line : null;
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const linesOf = linesByOrder(smPick);
  const url = await findOrders(run);
  if (typeof url !== 'string') return url;
  const script = inPage(readList, LIST, MARKS);
  await openDrawn(run, url, `${LIST}, input[type=password]`);
  const opened = await run.look(script, 8000);
  if (!opened?.hasList) return run.nothing({ asksLogin: opened !== undefined });

  return readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
    const seen = await redraw(run, LIST, amongScripts(askFor, FIELDS, start, end, page), script);
    if (seen?.isLogin) return run.nothing();
    return seen && { lines: linesOf(seen.rows) };
  });
};

export const collectShoemarker = collector('shoemarker', read);
