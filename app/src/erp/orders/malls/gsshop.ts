/** GS Shop's pages carry their orders along as data; the period and the page are chosen in the page itself. */
import { inPage, type Script } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { afterPress } from '../calls.ts';
import { fillIn, type Pressed, press, turnTo } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, linesByOrder, orderLine, text } from '../line-format.ts';
import { readToEnd } from '../listing.ts';
import { periodsOf } from '../periods.ts';

const LIST_URL = 'https://www.gsshop.com/ord/dlvcursta/ordList.gs?pageIdx=1';
const DATA = 'script#entry-data';
/** Dates are written `2026/03/05`; unseen. */
const FIELDS = { start: '#fromDt', end: '#toDt' };
const SEARCH = { within: 'button, a', words: ['조회', '검색'] };
const PAGER = '[class*="paging"] :is(a, button)'; // unseen
/** Unseen: the list's total, and of a line its count, amount and picture. */
const F = {
  total: 'totCnt',
  line: 'ordItemNo',
  otherLine: 'ordItemId',
  qty: 'ordQty',
  amount: 'ordAmt',
  picture: 'imgUrl',
};
const HALF_YEARS = 6;
/** Half a year, or as far back as something still waits for the user; all three years only when he asks for everything. */
const halfYears = ({ full, since }: Run) => {
  if (full) return HALF_YEARS;
  const reached = periodsOf(HALF_YEARS, 6).findIndex(({ start }) => start <= since);
  return since && reached >= 0 ? reached + 1 : 1;
};
const NEXT_MS = 20_000;

const words = {
  incomplete: (total: number, read: number) =>
    `GS SHOP 주문 ${total}건 가운데 ${read}건만 읽었어요. 잠시 뒤 다시 눌러 주세요.`,
};

/** In the page: the data of the list, unless it is that of before. */
const readData = (data: string) =>
  document.readyState === 'loading'
    ? null
    : (document.querySelector(`${data}:not([data-jw-old])`)?.textContent ?? null);
const markOld = (data: string) => document.querySelector(data)?.setAttribute('data-jw-old', '');

const num = (value: unknown): number => Number(value ?? Number.NaN) || 0;

/** `[옵션 : 블랙/270] 변경` is 270. */
const optionOf = (written: string) =>
  written
    .replace(/\s*변경\s*$/, '')
    .replace(/^\[옵션\s*:\s*/, '')
    .replace(/\]\s*$/, '')
    .split('/')
    .at(-1);

export const gsPick = (order: Json, item: Json): ErpOrderRow | null => {
  const name = text(item.exposPrdNm, 300);
  const [, year, month, date] = /^(\d{4})\.(\d{2})\.(\d{2})/.exec(text(item.ordDt, 30)) ?? [];
  const thumb = text(item[F.picture], 500);
  const no = digits(order.ordNo);
  const line = orderLine({
    order_no: no,
    option_no: `${no}-${digits(item[F.line]) || digits(item[F.otherLine]) || 0}`,
    ordered_at: year ? `${year}-${month}-${date}` : '',
    state_text: item.ordItemStExposNm,
    goods_name: name.replace(/^\[TAG가[^\]]*\]\s*/, ''),
    option: optionOf(text(item.exposAttrPrdNm, 200)),
    qty: num(item[F.qty]),
    amount: Math.max(0, num(item[F.amount])),
    thumb: thumb.startsWith('https://') ? thumb : '',
    model_hint: /\b([A-Za-z\d]{2,10}-[A-Za-z\d]{2,5})\s*$/.exec(name)?.[1],
  });
  return line && line.order_no.length >= 8 ? line : null;
};

const itemsIn = ({ ordList }: Json): { order: Json; item: Json }[] =>
  (Array.isArray(ordList) ? ordList : []).flatMap((order: Json) =>
    (Array.isArray(order.ordItemList) ? order.ordItemList : []).map((item: Json) => ({ order, item })),
  );

const read = async (run: Run): Promise<CollectFailure | null> => {
  const linesOf = linesByOrder(({ order, item }: ReturnType<typeof itemsIn>[number]) => gsPick(order, item));
  const shown = async (): Promise<Json> => {
    const data = await run.look(inPage(readData, DATA), 1500);
    try {
      return JSON.parse(data ?? 'null');
    } catch {
      return null;
    }
  };
  /** What the list shows after something was pressed in it; null where nothing comes of that. */
  const after = async (act: Script<Pressed>, limit = NEXT_MS): Promise<Json> => {
    await run.look(inPage(markOld, DATA));
    return afterPress(run, act, shown, limit);
  };

  await run.open(LIST_URL, DATA);
  const opened = await run.within(shown, 3000);
  if (!opened) return run.nothing();
  const periods = periodsOf(halfYears(run), 6);
  run.isHalfYear = periods.length === 1;
  for (const period of periods) {
    const dates = {
      [FIELDS.start]: period.start.replaceAll('-', '/'),
      [FIELDS.end]: period.end.replaceAll('-', '/'),
    };
    const before = run.lines.length;
    /** Unknown where the data doesn't tell it. */
    let total = 0;
    const failure = await readToEnd(
      run,
      async page => {
        let list: Json;
        const isFilled = page > 1 || (await run.look(inPage(fillIn, dates), 2500));
        if (page > 1) list = await after(turnTo(PAGER, page), 12_000);
        else if (isFilled === false) {
          run.isShort = true;
          list = period.at ? null : opened;
        } else {
          list = isFilled && (await after(inPage(press, SEARCH.within, SEARCH.words)));
          if (!list) return period.at ? undefined : run.nothing();
        }
        if (!list) return list;
        total = num(list[F.total]);
        return { lines: linesOf(itemsIn(list)), total };
      },
      { ...period, of: periods.length },
    );
    if (failure) return failure;
    if (run.isKnown) return null;
    const count = run.lines.length - before;
    if (count < total && !run.full) return { ok: false, message: words.incomplete(total, count) };
    if (run.isShort) return null;
  }
  return null;
};

export const collectGs = collector('gsshop', read);
