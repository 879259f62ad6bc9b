/** Lotte ON's page asks for its orders; further ones come as it is scrolled, older ones through its choice of months. */
import { today } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import type { Json } from '../../mall/page-access.ts';
import { type CollectFailure, collector, type Run } from './frame.ts';
import { type ErpOrderRow, listIn, orderLine, text } from './lines.ts';

const LIST_URL = 'https://www.lotteon.com/p/order/mylotte/orderDeliveryList';
/**
 * The path must end or go on with a query right after `getOrderList`, so a longer path that merely
 * begins alike isn't heard as an answer.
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
/** The page's choice of months, its search, and what brings more. */
const MARKS = {
  picker: '.datePickerSearch',
  chosen: '.vs__selected',
  field: '.vs__dropdown-toggle',
  month: '.vs__dropdown-option',
  search: '조회',
  more: '^더\\s*보기',
};
/**
 * Periods are read year by year, so this is also the divisor of the progress that `read` reports.
 */
const YEARS = 3;
/**
 * An answer with fewer entries than this is taken for the last of its period, and `read` doesn't
 * scroll for another.
 */
const PER_ANSWER = 15;
/**
 * Waited once after scrolling and once more after the button, so a period that brings nothing more
 * costs two such waits.
 */
const MORE_MS = 8000;

/**
 * `12,900원` gives 12900. Text without digits gives 0, as does one that is no number with its
 * hyphens (`1-2`), and negatives are raised to 0, so callers can subtract and divide without
 * checking the sign.
 */
const num = (value: unknown): number => Math.max(0, Number(text(value, 40).replace(/[^\d-]/g, '')) || 0);

const stateOf = (entry: Json, left: number): string => {
  const { isCancelled, isClaimed, isDelivered, isSent } = F.states;
  // The first match wins, so the order counts: an entry that is both sent and delivered reads as
  // delivered. An entry with nothing left is cancelled even without the flag.
  if (left <= 0 || entry[isCancelled] === 'Y') return STATES.cancelled;
  if (entry[isClaimed] === 'Y') return STATES.claimed;
  if (entry[isDelivered] === 'Y') return STATES.delivered;
  return entry[isSent] === 'Y' ? STATES.sent : STATES.paid;
};

const pictureOf = (entry: Json): string => {
  const pictures: Json[] = Array.isArray(entry[F.pictures]) ? entry[F.pictures] : [];
  // The picture marked as the main one goes first, else the first of the list; an empty list
  // leaves undefined, which ends in an empty address below.
  const picture = pictures.find(one => one?.[F.picture.isFirst] === 'Y') ?? pictures[0];
  const [path, file] = [picture?.[F.picture.path], picture?.[F.picture.file]];
  return path && file ? PICTURES + path + file : '';
};

export const loPick = (entry: Json): ErpOrderRow | null => {
  const ordered = num(entry[F.ordered]);
  // Kept at 0 or more even where more pieces are cancelled than ordered.
  const left = Math.max(0, ordered - num(entry[F.cancelled]));
  const paid = num(entry[F.paid]);
  // `20250305143000` gives 2025, 03 and 05. Without eight leading digits all three stay undefined
  // and the line gets an empty date.
  const [, year, month, date] =
    /^(\d{4})(\d{2})(\d{2})/.exec(text(entry[F.at] || entry[F.otherAt], 20)) ?? [];
  // What was paid is shared out by the pieces left: 3 ordered, 1 cancelled and 30,000 paid give
  // 30,000 × 2 / 3 = 20,000. The key joins order, line and process, as an order's number alone
  // would be the same for several lines.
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

const toEnd = () => scrollTo(0, document.documentElement.scrollHeight);

const pressMore = (words: string) => {
  // `offsetParent` is null for an element that isn't displayed, so a hidden button with the same
  // words is passed over.
  const button = [...document.querySelectorAll<HTMLElement>('button, a')].find(
    one => new RegExp(words).test(one.innerText.trim()) && one.offsetParent,
  );
  button?.click();
  return button !== undefined;
};

/** Chooses the first and the last month, and searches; false where the page doesn't take them. */
const loPickJs = async (marks: typeof MARKS, months: string[]) => {
  const picker = document.querySelector(marks.picker);
  // Gives the page time to draw the options after a field is opened, and to take the choice before
  // the next field.
  const wait = () => new Promise(done => setTimeout(done, 120));
  for (const [at, month] of months.entries()) {
    const field = picker?.querySelectorAll<HTMLElement>(marks.field)[at];
    // A `click()` would send no mousedown, and the field is opened by that; it bubbles so that
    // listeners further up hear it too.
    field?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    await wait();
    const options = [...document.querySelectorAll<HTMLElement>(marks.month)];
    options.find(({ textContent }) => textContent?.trim() === month)?.click();
    await wait();
  }
  // A missing field or month is passed over silently above, so the labels shown are compared here,
  // and a search for the wrong period is never started. A match also proves that the picker
  // exists, which the `!` below relies on.
  const chosen = [...(picker?.querySelectorAll(marks.chosen) ?? [])].map(one => one.textContent?.trim());
  if (months.some((month, at) => chosen[at] !== month)) return false;
  const search = [...picker!.querySelectorAll('button')].find(one => one.innerText.trim() === marks.search);
  search?.click();
  return search !== undefined;
};

/** `2025년 3월`, so many months ago. */
const monthText = (ago: number) => {
  // The day is set to 1 before the month changes: one month back from 31 March would otherwise be
  // 31 February, which rolls over into March again.
  const date = today();
  date.setDate(1);
  date.setMonth(date.getMonth() - ago);
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월`;
};

// ---- the reading ----------------------------------------------------------------------------------------

const read = async (run: Run): Promise<CollectFailure | null> => {
  // Listening starts before the page is opened, so that its first answer isn't missed. From then
  // on each step notes how many answers there are, acts on the page, and waits for the one that
  // follows.
  const answers = await run.hear(KINDS);
  // Gives the answer at index `n`, or null when the time runs out. `n` has to be counted before
  // the step that causes the answer, else a quick one would be skipped.
  const next = async (n: number, limit?: number) =>
    (await run.until(() => answers.all.length > n, limit)) ? answers.all[n]!.json : null;
  /** Chooses a period of the page's own; older orders are only there. */
  const choose = async (from: number, to: number) => {
    const before = answers.all.length;
    await run.pause();
    const months = [monthText(from), monthText(to)];
    return (await run.look(inPage(loPickJs, MARKS, months), 12_000)) ? next(before) : null;
  };

  await run.go(LIST_URL);
  const opened = await next(0);
  if (!opened) return run.nothing();
  // The periods don't overlap: they run from 12 to 0 months ago, then from 24 to 13, then from 36
  // to 25.
  for (let year = 0; year < YEARS; year++) {
    // The page begins with fewer months than a year: they are better than nothing.
    let answer: Json = await choose(12 * (year + 1), 12 * year + (year ? 1 : 0));
    // Only the first year can fall back on the answer the page opened with; for a later one that
    // would bring the newest orders again.
    const isChosen = Boolean(answer);
    if (!isChosen) {
      run.partial = true;
      if (year) return null;
      answer = opened;
    }
    const total = num(answer.totalCount ?? answer.total);
    // Counts the entries as they came, with those `loPick` refuses, since the total is compared
    // with it.
    let seen = 0;
    while (answer) {
      const list = listIn(answer.dataList);
      seen += list.length;
      run.take(list.map(loPick).filter(line => line !== null));
      // With 15 of 40 seen in the second year, (1 + 0.375) / 3 gives 46 percent. An unknown total
      // counts as a full share.
      const share = total ? Math.min(1, seen / total) : 1;
      run.report(0, 0, { pct: Math.min(99, Math.round(((year + share) / YEARS) * 100)), year });
      if (await run.isDone()) return null;
      // Where no total is told, a short or empty answer alone ends the period.
      if (!list.length || list.length < PER_ANSWER || (total && seen >= total)) break;
      const n = answers.all.length;
      await run.pause();
      await run.look(inPage(toEnd), 2000);
      answer = await next(n, MORE_MS);
      if (answer) continue;
      // The button is tried only when scrolling brought nothing. `n` stays the same, so a late
      // answer to the scrolling is taken as well. If neither helps after a full answer, the
      // reading is marked partial.
      await run.look(inPage(pressMore, MARKS.more), 2000);
      answer = await next(n, MORE_MS);
      if (!answer) run.partial = true;
    }
    // A year without entries ends the reading, and older ones aren't asked for. So does a period
    // that couldn't be chosen, once the opened list has been read.
    if (!seen || !isChosen) return null;
  }
  return null;
};

export const collectLotteon = collector('lotteon', read);
