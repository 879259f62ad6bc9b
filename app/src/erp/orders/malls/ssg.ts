/** SSG's orders stand on pages for a period; the heading tells which period the page really shows. */
import { inPage } from '../../../core/page-script.ts';
import { endsWith } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, type ErpOrderRow, linesByOrder, orderLine } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { yearsBack } from '../periods.ts';

const LIST_URL = 'https://pay.ssg.com/myssg/orderInfo.ssg';
/** Dates are written `2026.03.05`. */
const QUERY = { viewType: 'Ssg', searchDtType: '0' };
const KEYS = { page: 'page', start: 'startDate', end: 'endDate' };
const MARKS = {
  /** A page of orders says this, and behind it the period. */
  heading: '조회기간',
  /** An order, and its lines; unseen. */
  order: '.myodr_tbl_order',
  head: '.myodr_order_info',
  line: '.myodr_unit',
  brand: '.tx_brand',
  name: '.tx_name',
  option: '.tx_option',
  qty: '.tx_qty',
  price: '.tx_price',
  state: '.tx_state',
  pages: '.com_paginate :is(a, strong, b)',
};
const YEARS = 3;
const LOAD_MS = 25_000;
const BLOCKED =
  'SSG가 접속을 잠시 제한했어요(자동화 감지 화면). 우회하지 않고 멈췄어요. 몇 시간 뒤 다시 눌러 주세요.';

/** In the page. */
const readList = (marks: typeof MARKS) => {
  const text = (document.body?.innerText ?? '').replace(/\s+/g, ' ');
  const textOf = (within: Element, mark: string) =>
    (within.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const rows = [...document.querySelectorAll(marks.order)].flatMap(order => {
    const head = textOf(order, marks.head);
    return [...order.querySelectorAll<HTMLElement>(marks.line)].map((line, at) => ({
      no: /주문번호\s*([\w-]+)/.exec(head)?.[1] ?? '',
      day: /\d{4}\.\d{2}\.\d{2}/.exec(head)?.[0] ?? '',
      at,
      key: line.dataset.ordItemSeq ?? null,
      brand: textOf(line, marks.brand),
      name: textOf(line, marks.name),
      option: textOf(line, marks.option),
      qty: textOf(line, marks.qty),
      price: textOf(line, marks.price),
      state: textOf(line, marks.state),
      thumb: line.querySelector('img')?.src ?? '',
    }));
  });
  const heading = text.indexOf(marks.heading);
  const pages = [...document.querySelectorAll(marks.pages)].map(
    ({ textContent }) => Number(textContent) || 0,
  );
  return {
    rows,
    isLogin: location.pathname.includes('/login'),
    heading: heading < 0 ? '' : text.slice(heading, heading + 60),
    /** The last one in sight. */
    pages: Math.max(0, ...pages),
  };
};
type Row = ReturnType<typeof readList>['rows'][number];

/** `옵션 : 블랙/270` is 블랙/270. */
const ssgPick = (row: Row, at = row.at): ErpOrderRow | null =>
  orderLine({
    order_no: row.no,
    option_no: `${row.no}-${row.key ?? at + 1}`,
    ordered_at: day(row.day),
    state_text: row.state,
    brand: row.brand,
    goods_name: row.name,
    option: row.option.replace(/^옵션\s*:\s*/, ''),
    qty: row.qty.replace(/\D/g, ''),
    amount: row.price,
    thumb: row.thumb,
  });

const dotted = (date: string) => date.replaceAll('-', '.');

const read = (run: Run): Promise<CollectFailure | null> => {
  run.shutOut = BLOCKED;
  const linesOf = linesByOrder(ssgPick);
  return readPeriods(run, yearsBack(YEARS), async (period, page) => {
    const { start, end } = period;
    const query = { [KEYS.start]: dotted(start), [KEYS.end]: dotted(end), [KEYS.page]: `${page}` };
    await run.open(`${LIST_URL}?${new URLSearchParams({ ...QUERY, ...query })}`, 'body', LOAD_MS);
    const seen = await run.list(inPage(readList, MARKS));
    if (seen?.isLogin || (seen && !seen.heading && !run.pages)) return run.nothing({ asksLogin: true });
    if (!seen?.heading) return run.missing();
    if (!run.takes(period, seen.heading.includes(dotted(start)) ? start : seen.heading)) return null;
    const share = page / Math.max(page, seen.pages);
    return { lines: linesOf(seen.rows), isLast: await run.look(endsWith(MARKS.pages, page)), share };
  });
};

export const collectSsg = collector('ssg', read);
