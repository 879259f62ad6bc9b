/** Lotte ON's page asks for its orders; further ones come as it is scrolled, older ones through its choice of months. */
import { today } from '../../../core/clock.ts';
import { inPage } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { type ErpOrderRow, listIn, orderLine, text } from '../line-format.ts';
import { answerAfter, growing, readToEnd } from '../listing.ts';

const LIST_URL = 'https://www.lotteon.com/p/order/mylotte/orderDeliveryList';
/**
 * The address must end or go on with a query after the name, so longer names that begin alike
 * aren't heard.
 */
const KINDS = { list: /^https:\/\/pbf\.lotteon\.com\/order\/v1\/mylotte\/getOrderList(\?|$)/ };
const PICTURES = 'https://contents.lotteon.com/itemimage';
/** The fields of an order's line; unseen, but for the first three and the names. */
const F = {
  no: 'odNo',
  line: 'odSeq',
  process: 'procSeq',
  ordered: 'odQty',
  cancelled: 'cnclQty',
  paid: 'actPyAmt',
  at: 'odAccpDttm',
  otherAt: 'odCmptDttm',
  brand: 'brdNm',
  name: 'pdNm',
  otherName: 'spdNm',
  option: 'sitmNm',
  otherOption: 'itmNm',
  pictures: 'imgJsn',
  picture: { path: 'imgPath', file: 'imgFileNm', isFirst: 'rprtImgYn' },
  states: { isCancelled: 'cnclYn', isClaimed: 'clmYn', isDelivered: 'dvCmptYn', isSent: 'dvYn' },
};
const STATES = {
  cancelled: '주문취소',
  claimed: '교환·반품 중',
  delivered: '배송완료',
  sent: '배송중',
  paid: '결제완료',
};
/** The page's choice of months, and its search. */
const MARKS = {
  picker: '.datePickerSearch',
  chosen: '.vs__selected',
  field: '.vs__dropdown-toggle',
  month: '.vs__dropdown-option',
  search: '조회',
};
const YEARS = 3;

/**
 * Keeps only digits and minus signs, so `12,000원` is 12000; what is negative or unreadable becomes
 * 0.
 */
const num = (value: unknown): number => Math.max(0, Number(text(value, 40).replace(/[^\d-]/g, '')) || 0);

/**
 * The order of the checks decides where several marks are set: a delivered line with a claim shows
 * the claim, and a line with nothing left is cancelled even without the mark.
 */
const stateOf = (entry: Json, left: number): string => {
  const { isCancelled, isClaimed, isDelivered, isSent } = F.states;
  if (left <= 0 || entry[isCancelled] === 'Y') return STATES.cancelled;
  if (entry[isClaimed] === 'Y') return STATES.claimed;
  if (entry[isDelivered] === 'Y') return STATES.delivered;
  return entry[isSent] === 'Y' ? STATES.sent : STATES.paid;
};

const pictureOf = (entry: Json): string => {
  const pictures: Json[] = Array.isArray(entry[F.pictures]) ? entry[F.pictures] : [];
  // The picture marked as the main one goes first, else the first of the list.
  const picture = pictures.find(one => one?.[F.picture.isFirst] === 'Y') ?? pictures[0];
  const [path, file] = [picture?.[F.picture.path], picture?.[F.picture.file]];
  // Both parts are needed, as half an address would lead nowhere.
  return path && file ? PICTURES + path + file : '';
};

const loPick = (entry: Json): ErpOrderRow | null => {
  const ordered = num(entry[F.ordered]);
  // More cancelled than ordered still leaves 0, not a negative count.
  const left = Math.max(0, ordered - num(entry[F.cancelled]));
  const paid = num(entry[F.paid]);
  // Takes the first eight digits and ignores a time after them; the second date serves only where
  // the first is empty.
  const [, year, month, date] =
    /^(\d{4})(\d{2})(\d{2})/.exec(text(entry[F.at] || entry[F.otherAt], 20)) ?? [];
  // What was paid is shared out over what is left: of 3 ordered with 1 cancelled, 30000 paid
  // becomes 20000. With 0 ordered there is no division, and the paid amount stays as it is.
  return orderLine({
    order_no: entry[F.no],
    option_no: [entry[F.no], entry[F.line], entry[F.process]].join('-'),
    ordered_at: year ? `${year}-${month}-${date}` : '',
    state_text: stateOf(entry, left),
    brand: entry[F.brand],
    goods_name: entry[F.name] || entry[F.otherName],
    option: entry[F.option] || entry[F.otherOption],
    qty: left,
    amount: ordered > 0 && left < ordered ? Math.round((paid * left) / ordered) : paid,
    thumb: pictureOf(entry),
  });
};

// ---- in the page ----------------------------------------------------------------------------------------

/** Chooses the first and the last month, and searches; false where the page doesn't take them. */
const loPickJs = async (marks: typeof MARKS, months: string[]) => {
  // This runs in the page, so the marks come in as an argument.
  const picker = document.querySelector(marks.picker);
  const wait = () => new Promise(done => setTimeout(done, 120));
  // The place of a month in the list is also the place of its field: the first month goes into the
  // first field, the second into the second.
  for (const [at, month] of months.entries()) {
    const field = picker?.querySelectorAll<HTMLElement>(marks.field)[at];
    field?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    // The options are looked up only after a pause, which gives the page time to show them.
    await wait();
    // Options are sought in the whole document, not just within the picker.
    const options = [...document.querySelectorAll<HTMLElement>(marks.month)];
    options.find(({ textContent }) => textContent?.trim() === month)?.click();
    await wait();
  }
  const chosen = [...(picker?.querySelectorAll(marks.chosen) ?? [])].map(one => one.textContent?.trim());
  // The fields are read back before searching, so a month that wasn't taken never leads to a
  // search for the wrong period. A missing picker ends here too, since nothing is chosen then.
  if (months.some((month, at) => chosen[at] !== month)) return false;
  const search = [...picker!.querySelectorAll('button')].find(one => one.innerText.trim() === marks.search);
  search?.click();
  return search !== undefined;
};

/** `2025년 3월`, so many months ago. */
const monthText = (ago: number) => {
  const date = today();
  // The day goes to the 1st before the month is changed: from 31 March, one month back would be 31
  // February, which rolls over into March again.
  date.setDate(1);
  date.setMonth(date.getMonth() - ago);
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월`;
};

// ---- the reading ----------------------------------------------------------------------------------------

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS);
  await run.go(LIST_URL);
  if (!(await run.until(() => answers.all.length > 0))) return run.nothing();

  for (let year = 0; year < YEARS; year++) {
    // Older orders are only to be had through the page's own choice of months.
    const months = [monthText(12 * (year + 1)), monthText(12 * year + (year ? 1 : 0))];
    const choose = () => run.look(inPage(loPickJs, MARKS, months), 12_000);
    // Counted before the choice, so that answers heard earlier aren't taken for those of this
    // year.
    let from = answers.all.length;
    await run.pause();
    const chosen = await answerAfter(run, answers, 'list', from, [choose]);
    if (chosen === null) run.isShort = true;
    if (chosen === undefined) run.partial = true;
    // An older year that can't be chosen ends the reading, and what was read so far stays.
    if (!chosen && year) return null;
    // The page begins with fewer months than a year: they are better than nothing.
    if (!chosen) from = 0;

    const next = growing(run, answers, 'list', from);
    const failure = await readToEnd(
      run,
      async () => {
        const answer = await next();
        if (!answer) return answer;
        // `totalCount` steps in only where `total` is undefined.
        const { totalCount, total = totalCount, dataList } = answer.json;
        return {
          lines: listIn(dataList)
            .map(loPick)
            .filter(line => line !== null),
          total: num(total),
        };
      },
      { at: year, of: YEARS, year },
    );
    // If the latest year couldn't be chosen, the older ones aren't tried.
    if (failure || !chosen || run.isKnown) return failure;
  }
  return null;
};

export const collectLotteon = collector('lotteon', read);
