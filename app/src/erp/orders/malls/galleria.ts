/** Galleria shows its orders for half a year at most, and draws the list anew for each period and page. */
import { inPage } from '../../../core/page-script.ts';
import { endsWith, fillIn, press, turnTo } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, linesByOrder, orderLine } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { periodsOf } from '../periods.ts';
import { openDrawn, redraw } from '../redrawn.ts';

const LIST_URL = 'https://www.galleria.co.kr/mypage/initOrderList.action';
const LIST = '#orderList';
const MARKS = {
  head: '.odr_top',
  line: 'tr[name=goods_info]',
  option: 'span.opt',
  state: 'span.state',
  brand: '.brd', // unseen
  name: '.gd_name', // unseen
  qty: '.cdt', // unseen
  price: '.prc', // unseen
  broken: '시스템 장애 안내',
};
const PAGER = `${LIST} .paging a.num`;
/** How the period is chosen; unseen. */
const FIELDS = { start: '#date_start', end: '#date_end' };
const SEARCH = { within: 'button, a', words: ['조회', '검색'] };
/** The picture server makes them smaller by a part of their address. */
const RESIZED = /^(https:\/\/image\.galleria\.co\.kr)\/cmd\/[^/]+\/src\//;
const HALF_YEARS = 4;
const BROKEN = '갤러리아몰에 지금 장애가 있어 주문 내역을 볼 수 없어요. 잠시 뒤 다시 눌러 주세요.';

/** In the page: each order's lines follow its head. */
const readList = (list: string, marks: typeof MARKS) => {
  const box = document.querySelector(list);
  const textOf = (element: Element | null) => (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  let head = '';
  const rows = [...(box?.querySelectorAll<HTMLElement>(`${marks.head}, ${marks.line}`) ?? [])].flatMap(
    element => {
      if (element.matches(marks.head)) {
        head = textOf(element);
        return [];
      }
      const of = (mark: string) => textOf(element.querySelector(mark));
      const date = /\d{4}[.-]\d{2}[.-]\d{2}/.exec(head)?.[0] ?? '';
      return {
        no: /\d{8,}/.exec(head.replace(date, ' '))?.[0] ?? '',
        date,
        goods: element.dataset.goodsNo ?? '',
        state: of(marks.state),
        brand: of(marks.brand),
        name: of(marks.name),
        option: of(marks.option),
        qty: of(marks.qty),
        price: of(marks.price),
        thumb: element.querySelector('img')?.src ?? '',
      };
    },
  );
  return {
    rows,
    hasList: box !== null,
    isBroken: (document.body?.innerText ?? '').includes(marks.broken),
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

const search = (
  fill: typeof fillIn,
  click: typeof press,
  dates: Record<string, string>,
  { within, words }: typeof SEARCH,
) => fill(dates) && click(within, words);

/** Of `블랙 / 260` the size is the part with a digit. */
const optionOf = (written: string) => {
  const parts = written
    .split('/')
    .map(part => part.trim())
    .filter(Boolean);
  return parts.find(part => /\d/.test(part)) ?? parts[0];
};

/** A line's own number stands only in its link to the parcel, which comes and goes; the product's number stays. */
export const gaPick = (row: Row): ErpOrderRow | null => {
  const line = orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.goods}`,
    ordered_at: day(row.date),
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name.replace(/^(\[[^\]]*\]\s*)+/, ''),
    option: optionOf(row.option),
    qty: digits(row.qty),
    amount: row.price,
    thumb: row.thumb.replace(RESIZED, '$1/'),
  });
  return line && line.order_no.length >= 8 ? line : null;
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const linesOf = linesByOrder(gaPick);
  const script = inPage(readList, LIST, MARKS);
  await openDrawn(run, LIST_URL, `${LIST}, input[type=password]`);
  const opened = await run.look(script, 8000);
  if (opened?.isBroken) return { ok: false, message: BROKEN };
  if (!opened?.hasList) return run.nothing({ asksLogin: opened !== undefined });

  return readPeriods(run, periodsOf(HALF_YEARS, 6), async ({ start, end }, page) => {
    const dates = { [FIELDS.start]: start, [FIELDS.end]: end };
    const choice = inPage(search, fillIn, press, dates, SEARCH);
    const act = page === 1 ? choice : turnTo(PAGER, page);
    const seen = await redraw(run, LIST, act, script);
    return seen && { lines: linesOf(seen.rows), isLast: await run.look(endsWith(PAGER, page)) };
  });
};

export const collectGalleria = collector('galleria', read);
