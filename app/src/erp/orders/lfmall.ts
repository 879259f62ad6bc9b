/** LF mall's page asks for its orders; what it asks for is chosen with its own buttons and fields. */
import { inPage } from '../../core/page-script.ts';
import type { Json } from '../../mall/page-access.ts';
import { fillIn, press } from './controls.ts';
import { type CollectFailure, collector, type Run } from './frame.ts';
import { digits, type ErpOrderRow, listIn, orderLine, picture, text } from './lines.ts';
import { findOrders } from './menu.ts';
import { yearsBack } from './periods.ts';

const KINDS = { list: /^https:\/\/nxapi\.lfmall\.co\.kr\/claim\/v1\/order-list\?/ };
/** The request's keys; unseen. */
const KEYS = { start: 'startDate', page: 'page' };
/** The names that only an answer would tell; unseen. */
const F = {
  data: 'body',
  paging: 'pagination',
  pages: 'totalPages',
  orders: 'orderList',
  no: 'orderNo',
  lines: 'orderDetailList',
  seq: 'orderDetailSeq',
  otherState: 'orderStatusName',
  brand: 'brandName',
  otherBrand: 'brandEngName',
  name: 'productName',
  qty: 'orderQuantity',
  amount: 'paymentPrice',
  picture: 'imageUrl',
};
const BUTTONS = 'button, a, label';
const YEAR = ['1년'];
const SEARCH = ['조회'];
/** Dates are written `2026.03.05`; unseen. */
const FIELDS = { start: 'input[name="startDate"]', end: 'input[name="endDate"]' };
const YEARS = 3;
const MAX_PAGES = 30;
const OPEN_MS = 25_000;
const NEXT_MS = 8000;
/** Within this time a button that searches by itself has asked. */
const SELF_MS = 300;

/** `[['DD1391-100', '270', '2개']]` names a model, a size and a count. */
const optionsOf = (line: Json): string[] => {
  const [first] = Array.isArray(line.optionDisplayTextList) ? line.optionDisplayTextList : [];
  const parts = (Array.isArray(first) ? first : []).map(part => text(part, 80)).filter(Boolean);
  return /^\d+\s*개$/.test(parts.at(-1) ?? '') ? parts.slice(0, -1) : parts;
};

export const lfPick = (order: Json): ErpOrderRow[] =>
  listIn(order?.[F.lines]).flatMap(line => {
    const [, year, month, date] = /^(\d{4})(\d{2})(\d{2})$/.exec(text(order.orderDateString, 20)) ?? [];
    const name = text(line[F.name], 300);
    const parts = optionsOf(line);
    const [model = ''] = parts;
    const isModel = parts.length > 1 && /\d/.test(model) && name.toLowerCase().includes(model.toLowerCase());
    const thumb = text(line[F.picture], 500);
    const picked = orderLine({
      order_no: order[F.no],
      option_no: text(line[F.seq], 20) && `${order[F.no]}-${line[F.seq]}`,
      ordered_at: year ? `${year}-${month}-${date}` : '',
      state_text: line.orderDetailStatusName || line[F.otherState],
      brand: line[F.brand] || line[F.otherBrand],
      goods_name: name,
      option: parts.at(-1),
      qty: digits(line[F.qty]),
      amount: line[F.amount],
      thumb: thumb.startsWith('https:') ? picture(thumb) : '',
      model_hint: isModel ? model.slice(0, 40) : '',
    });
    return picked ? [picked] : [];
  });

const read = async (run: Run): Promise<CollectFailure | null> => {
  const list = await findOrders(run);
  if (typeof list !== 'string') return list;
  const answers = await run.hear(KINDS, { block: false });
  const next = async (n: number, limit = NEXT_MS) =>
    (await run.until(() => answers.all.length > n, limit)) ? answers.all.at(-1)! : null;
  const click = (words: string[]) => run.within(() => run.look(inPage(press, BUTTONS, words)), 4000);

  /** The first page of a period; the latest year has a button of its own. */
  const choose = async (start: string, end: string, year: number) => {
    const n = answers.all.length;
    if (!year) {
      if (!(await click(YEAR))) return null;
      return (await next(n, SELF_MS)) ?? ((await click(SEARCH)) ? next(n) : null);
    }
    await run.pause();
    const dates = { [FIELDS.start]: start.replaceAll('-', '.'), [FIELDS.end]: end.replaceAll('-', '.') };
    if (!(await run.look(inPage(fillIn, dates), 3000)) || !(await click(SEARCH))) return null;
    const answer = await next(n);
    const shown = digits(answer && new URL(answer.url).searchParams.get(KEYS.start));
    if (shown && shown !== digits(start)) {
      console.warn(`lfmall: orders from ${start} were asked for, from ${shown} are shown`);
      return null;
    }
    return answer;
  };

  await run.go(list);
  const opened = await next(0, OPEN_MS);
  const url = await run.look(
    inPage(() => location.href),
    2000,
  );
  if (!opened || /login/i.test(url ?? '')) return run.nothing();
  for (const { start, end, year } of yearsBack(YEARS)) {
    let answer = await choose(start, end, year);
    if (!answer) {
      run.partial = true;
      return null;
    }
    for (let page = 1; answer && page <= MAX_PAGES; page++) {
      const data: Json = answer.json?.[F.data] ?? {};
      const pages = Number(data[F.paging]?.[F.pages]) || 1;
      run.take(listIn(data[F.orders]).flatMap(lfPick));
      const share = page / Math.max(1, pages);
      run.report(0, 0, { pct: Math.min(99, Math.round(((year + share) / YEARS) * 100)), year });
      if (await run.isDone()) return null;
      if (page >= pages) break;
      await run.pause();
      const n = answers.all.length;
      answer = (await click([String(page + 1)])) ? await next(n) : null;
      const shown = Number(answer && new URL(answer.url).searchParams.get(KEYS.page));
      if (!answer || (shown && shown !== page + 1)) {
        run.partial = true;
        break;
      }
    }
  }
  return null;
};

export const collectLf = collector('lfmall', read);
