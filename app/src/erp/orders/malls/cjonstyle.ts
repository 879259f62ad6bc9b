/** CJ OnStyle shows its orders by calendar year; what was paid stands in each order. */
import { today } from '../../../core/clock.ts';
import { inPage } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { turnTo } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, listIn, orderLine, text, won } from '../line-format.ts';
import { pageAfter, readToEnd } from '../listing.ts';
import { goodsPaid } from '../paid.ts';

const BASE = 'https://base.cjonstyle.com';
const LIST_URL = `${BASE}/p/myzone/orderList?listType=ORDER&orderStatus=ALL`;
const VIEW_URL = `${BASE}/p/myzone/orderInfo/`;
/**
 * The names under which answers are looked up later: `list` for the years' pages, `view` for a
 * single order. An answer is sorted by its address alone.
 */
const KINDS = {
  view: /^https:\/\/\w+\.cjonstyle\.com\/c\/rest\/myzone\/v2\/orderInfo\/\d+/,
  list: /^https:\/\/\w+\.cjonstyle\.com\/c\/rest\/myzone\/orderClaimList\?/,
};
/** The list's query; unseen. */
const KEYS = { page: 'pageNum' };
/** A line's fields; unseen, but for its order, name and unit. */
const F = {
  key: 'orderKey',
  more: ['orderGSeq', 'orderDSeq', 'orderWSeq'],
  at: 'orderDate',
  state: 'orderStatusName',
  qty: 'orderQty',
  otherQty: 'qty',
  amount: 'orderAmt',
  otherAmount: 'customerPrice',
  picture: 'itemImageUrl',
};
const TOTAL = 'totalCount';
/** On the page of an order, drawn from its answer. */
const PAID = '.total_payment dd strong';
const SHIPPING = 'deliveryFeeList'; // unseen
const YEAR_CHOICE = 'button, a, li[role=option], label';
const PAGER = '.paging a, .paging button, .pagination a, .pagination button';
const YEARS = 3;
const DRAWN_MS = 5000;

/**
 * Missing and unreadable values become 0 instead of NaN, so that cjPick can go on to the next
 * field with `||`.
 */
const num = (value: unknown): number => Math.round(Number(value ?? Number.NaN)) || 0;

const cjPick = (entry: Json): ErpOrderRow | null => {
  const name = text(entry.dispItemName, 300);
  // `20260305`, with or without a time behind it, gives 2026, 03 and 05. Anything that doesn't
  // begin with eight digits leaves `year` undefined and the date empty.
  const [, year, month, date] = /^(\d{4})(\d{2})(\d{2})/.exec(text(entry[F.at], 20)) ?? [];
  const picture = text(entry[F.picture], 500);
  // The first field that isn't 0 wins for quantity and amount; a quantity told by neither is 1,
  // and a negative amount becomes 0. Of an option such as `BLACK/260` the last part, 260, is kept.
  // Labels in square brackets are cut from the front of the name, while the model is sought at the
  // end of the uncut one.
  const line = orderLine({
    order_no: digits(entry.orderNo),
    option_no: `${entry[F.key] ?? ''}-${F.more.map(field => entry[field] ?? '').join('')}`.replace(
      /[^\d-]/g,
      '',
    ),
    ordered_at: year ? `${year}-${month}-${date}` : '',
    state_text: entry[F.state],
    goods_name: name.replace(/^(\[[^\]]*\]\s*)+/, ''),
    option: text(entry.unitName, 200).split('/').at(-1),
    qty: num(entry[F.qty]) || num(entry[F.otherQty]) || 1,
    amount: Math.max(0, num(entry[F.amount]) || num(entry[F.otherAmount])),
    thumb: picture.startsWith('//') ? `https:${picture.split('?')[0]}` : '',
    model_hint: /\s([A-Za-z\d]{2,10}-[A-Za-z\d]{2,5})\s*$/.exec(name)?.[1],
  });
  return line && line.order_no.length >= 8 ? line : null;
};

/**
 * Runs in the page. Elements that aren't laid out have no `offsetParent` and are passed over, so a
 * closed menu's entry isn't clicked. The beginning of the text is enough: `2025` finds `2025년`.
 * The result tells whether something was clicked.
 */
const press = (selector: string, begins: string) => {
  const found = [...document.querySelectorAll<HTMLElement>(selector)].find(
    one => one.offsetParent && one.innerText.trim().startsWith(begins),
  );
  found?.click();
  return found !== undefined;
};

const textIn = (mark: string) => document.querySelector(mark)?.textContent?.trim();

/** The fee of an entry stands under a name that speaks of an amount. */
const feeOf = (entry: Json): number => {
  // The first field that fits both tests is taken. Null is turned into NaN beforehand, because
  // `Number(null)` would be 0 and pass as a fee. `{ name: 'A', feeAmt: 2500 }` gives 2500; an
  // entry without such a field gives 0.
  const found = Object.entries(entry ?? {}).find(
    ([name, value]) => /amount|amt/i.test(name) && Number.isFinite(Number(value ?? Number.NaN)),
  );
  return Number(found?.[1] ?? 0);
};

/** For the log: a year that can't be chosen, or for which another one comes. */
const noteYear = (wanted: string, answer: { url: string } | null) => {
  if (!answer) return console.log(`cjonstyle: the year ${wanted} can't be chosen`);
  // The year is sought among all values of the query, as the name of its key isn't relied on. An
  // answer whose address holds no year gives no warning. The reading goes on either way.
  const years = [...new URL(answer.url).searchParams.values()].filter(value => /^20\d\d$/.test(value));
  if (years.length && !years.includes(wanted)) {
    console.warn(`cjonstyle: orders of ${wanted} were asked for, those of ${years} are shown`);
  }
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  // Listening has to begin before the page is opened, or the list's first answer would be missed.
  const answers = await run.hear(KINDS, { block: false });
  const linesIn = (answer: Json): ErpOrderRow[] =>
    listIn(answer.list)
      .map(cjPick)
      .filter(line => line !== null);

  await run.go(LIST_URL);
  if (!(await run.until(() => answers.of('list').length > 0))) return run.nothing();
  const opened = answers.of('list')[0]!;
  // What the page opens with is taken at once, so these lines are there even if no year can be
  // chosen.
  run.take(linesIn(opened.json));
  let hasChosen = false;
  for (let year = 0; year < YEARS && !(await run.isDone()); year++) {
    const failure = await readToEnd(
      run,
      async page => {
        const wanted = String(today().getFullYear() - year);
        // The first page of a year comes from pressing that year, later ones from the pager; both
        // end in a new list answer that pageAfter hands back.
        const choice = inPage(press, YEAR_CHOICE, wanted);
        const turn = () => run.look(page === 1 ? choice : turnTo(PAGER, page), 3000);
        let answer = await pageAfter(run, answers, 'list', [turn], page, KEYS.page);
        // This must stand before the next step: the opening answer put in there is no proof that
        // the years can be chosen, and would make `hasChosen` true for nothing.
        if (answer && page === 1) hasChosen = true;
        // Nobody need choose the year that it opens with.
        if (answer === null && page === 1 && !year) answer = opened;
        // Null is logged as a year that can't be chosen. Undefined is left out and, like null,
        // ends this page's reading just below.
        if (page === 1 && answer !== undefined) noteYear(wanted, answer);
        if (!answer) return answer;
        return { lines: linesIn(answer.json), total: num(answer.json.paging?.[TOTAL]) };
      },
      { at: year, of: YEARS },
    );
    if (failure) return failure;
    // In January the year may not be offered yet; the one before it is.
    if (year && !hasChosen) break;
  }
  // No year could be pressed, so the lines are just those the page opened with; unless the run is
  // known already, it is marked as short.
  if (!hasChosen && !run.isKnown) run.isShort = true;

  await run.details(async orderNo => {
    await run.go(VIEW_URL + encodeURIComponent(orderNo));
    // Answers of orders opened earlier are still in the store, so the one wanted is picked by the
    // number in its address.
    const view = await run.within(
      () => answers.of('view').find(({ url }) => url.includes(`/${orderNo}`)),
      15_000,
    );
    if (!view) return undefined;
    // The sum is drawn after the answer has come and therefore gets a wait of its own. It is read
    // from the page, while the delivery fees below come from the answer.
    const paid = won(await run.within(() => run.look(inPage(textIn, PAID)), DRAWN_MS));
    if (paid === null) return run.withoutSum();
    const order = view.json.result ?? view.json.data ?? {};
    // Anything but an array counts as no fees. Entries of 2,500 and 3,000 add up to 5,500, which
    // goodsPaid gets as the shipping.
    const fees: Json[] = Array.isArray(order[SHIPPING]) ? order[SHIPPING] : [];
    return goodsPaid(
      run.lines,
      orderNo,
      paid,
      fees.reduce((sum, entry) => sum + feeOf(entry), 0),
    );
  });
  return null;
};

export const collectCj = collector('cjonstyle', read);
