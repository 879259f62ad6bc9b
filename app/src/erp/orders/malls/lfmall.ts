/** LF mall's page asks for its orders; what it asks for is chosen with its own buttons and fields. */
import { inPage } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { fillIn, press, turnTo } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, listIn, orderLine, picture, text } from '../line-format.ts';
import { type Act, pageAfter, readPeriods } from '../listing.ts';
import { findOrders } from '../menu.ts';
import { type Period, yearsBack } from '../periods.ts';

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
/**
 * How long the first answer may take after the page is opened.
 */
const OPEN_MS = 25_000;

/** `[['DD1391-100', '270', '2개']]` names a model, a size and a count. */
const optionsOf = (line: Json): string[] => {
  // Only the first of the inner lists is read; anything that isn't a list gives no parts.
  const [first] = Array.isArray(line.optionDisplayTextList) ? line.optionDisplayTextList : [];
  const parts = (Array.isArray(first) ? first : []).map(part => text(part, 80)).filter(Boolean);
  // A count at the end is dropped, so the example leaves `DD1391-100` and `270`, and the size is
  // last.
  return /^\d+\s*개$/.test(parts.at(-1) ?? '') ? parts.slice(0, -1) : parts;
};

export const lfPick = (order: Json): ErpOrderRow[] =>
  listIn(order?.[F.lines]).flatMap(line => {
    // Only exactly eight digits make a date: `20260305` becomes `2026-03-05`, and anything else
    // leaves it empty.
    const [, year, month, date] = /^(\d{4})(\d{2})(\d{2})$/.exec(text(order.orderDateString, 20)) ?? [];
    const name = text(line[F.name], 300);
    const parts = optionsOf(line);
    const [model = ''] = parts;
    // The first part counts as a model only if another part follows, it has a digit, and the
    // goods' name contains it in upper or lower case. A lone part is the option itself and gives
    // no hint.
    const isModel = parts.length > 1 && /\d/.test(model) && name.toLowerCase().includes(model.toLowerCase());
    const thumb = text(line[F.picture], 500);
    // Without a sequence number the option number stays empty, rather than ending in `undefined`.
    // The option is the last part left by optionsOf.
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

/**
 * Finds the list's address, listens, opens the page, and then reads year by year: choose brings
 * the first page of each, and the page buttons bring the others.
 */
const read = async (run: Run): Promise<CollectFailure | null> => {
  const list = await findOrders(run);
  // Anything but an address is the reason why there is none, and is passed on.
  if (typeof list !== 'string') return list;
  const answers = await run.hear(KINDS, { block: false });
  const click = async (words: string[]) =>
    Boolean(await run.within(() => run.look(inPage(press, BUTTONS, words)), 4000));
  // Does the acts and gives the answer for that page, which is told by the page key of the
  // request.
  const after = (page: number, ...acts: Act[]) => pageAfter(run, answers, 'list', acts, page, KEYS.page);
  const search = () => click(SEARCH);

  /** The first page of a period. The latest year has a button of its own, which may search by itself. */
  const choose = async ({ at, start, end }: Period) => {
    // Shared by the two acts below: the search is pressed only if the year's button was.
    let isChosen = false;
    const chooseYear = async () => {
      isChosen = await click(YEAR);
      return isChosen;
    };
    // The latest period has 0 as its `at`, so only older ones go on to the date fields.
    if (!at) return after(1, chooseYear, async () => isChosen && search());
    const dates = { [FIELDS.start]: start.replaceAll('-', '.'), [FIELDS.end]: end.replaceAll('-', '.') };
    const isFilled = await run.look(inPage(fillIn, dates), 3000);
    // Three outcomes are kept apart: filled fields are searched, false becomes null, which marks
    // the run as short below, and no result at all becomes undefined, which doesn't.
    return isFilled ? after(1, search) : isFilled === false ? null : undefined;
  };

  await run.go(list);
  const hasCome = await run.until(() => answers.all.length > 0, OPEN_MS);
  const url = await run.look(
    inPage(() => location.href),
    2000,
  );
  // An address with `login` in it ends the run even if an answer has come.
  if (!hasCome || /login/i.test(url ?? '')) return run.nothing();
  return readPeriods(run, yearsBack(YEARS), async (period, page) => {
    // The first page comes from choosing the period, later ones from pressing their number.
    let answer = await (page === 1 ? choose(period) : after(page, () => run.look(turnTo(BUTTONS, page))));
    // Null on a first page means that the period couldn't be chosen. For the latest one the last
    // answer heard stands in, and there is one, since the run ends above without any; for an older
    // one null is returned.
    if (answer === null && page === 1) {
      run.isShort = true;
      // Fewer months than a year are better than nothing.
      if (!period.at) answer = answers.all.at(-1)!;
    }
    if (!answer) return answer;
    const { searchParams: query } = new URL(answer.url);
    // The period is checked against the start date that was really asked for, and against its own
    // start where the request doesn't tell it.
    if (!run.takes(period, day(query.get(KEYS.start)) || period.start)) return null;
    const data: Json = answer.json?.[F.data] ?? {};
    const pages = Number(data[F.paging]?.[F.pages]) || 0;
    const lines = listIn(data[F.orders]).flatMap(lfPick);
    // With a known number of pages the second of four gives a share of 0.5, and the fourth is the
    // last. Without one, neither is told and readToEnd's counterpart gets the lines alone.
    return pages ? { lines, isLast: page >= pages, share: Math.min(1, page / pages) } : { lines };
  });
};

export const collectLf = collector('lfmall', read);
