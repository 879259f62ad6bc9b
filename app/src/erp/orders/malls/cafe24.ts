/** Shops built with Cafe24 list their orders on pages that are asked for by address; what was paid stands in each order. */
import { SITES } from '../../../../contract/sites.ts';
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, linesByOrder, orderLine, won } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { goodsPaid } from '../paid.ts';
import { yearsBack } from '../periods.ts';

/** Below the shop's own address. */
const PATHS = { list: '/myshop/order/list.html', order: '/myshop/order/detail.html?order_id=' };
const KEYS = { page: 'page', start: 'history_start_date', end: 'history_end_date' };

/**
 * Handed to readList as its argument, because a function that runs in the page can't reach the
 * constants of this module. A selector with commas takes whichever of its parts comes first in the
 * document, not the part written first.
 */
const MARKS = {
  box: '.xans-myshop-orderhistorylistitem',
  name: 'a.ec-product-name',
  /** Where a shop's look lacks the first one. */
  otherName: '.product .name a',
  record: '[class*="xans-record-"]',
  item: 'tr, .prdBox',
  orderLink: 'a[href*="order_id="]',
  day: '.date',
  option: '.option, [class*="option"]',
  price: '[title="판매가"] strong, td.price, .price',
  unitPrice: '[title="판매가"]',
  qty: '.ec-base-qty, td.quantity, .quantity',
  state: '[title="주문처리상태"] .gLeft, td.status > span, .status, td.state .txtEm',
  ignored: '.displaynone, a, button, img',
};

/**
 * `ready` is a selector, but `paid` and `shipping` are sources of regular expressions that
 * readView compiles in the page; hence the doubled backslashes.
 */
const VIEW = {
  ready: '.xans-myshop-orderhistorydetail',
  paid: '총\\s*결제\\s*금액|결제예정금액',
  shipping: '배송비\\s*([\\d,]+)',
};

const limited = (label: string) => `${label}이(가) 접속을 잠시 제한했어요. 우회하지 않고 멈췄어요.`;
const YEARS = 3;

/**
 * Texts as the page shows them; c24Pick turns them into numbers and an order line. A part that
 * isn't found is an empty string, not null.
 */
interface Row {
  no: string;
  day: string;
  pno: string;
  name: string;
  option: string;
  price: string;
  qty: string;
  state: string;
  thumb: string;
  /** The price is that of one piece. */
  unit: boolean;
}

/** In the page: what its list holds. Lines behind an order's first one lack its number and day. */
const readList = (marks: typeof MARKS) => {
  const box = document.querySelector(marks.box);
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const stateOf = (element: Element | null) => {
    // The hidden parts, links and buttons are removed from a copy, so the shop's page stays as it
    // was. Without an element the copy is undefined, the loop runs over nothing and the text is
    // empty.
    const copy = element?.cloneNode(true) as Element | undefined;
    for (const ignored of copy?.querySelectorAll(marks.ignored) ?? []) ignored.remove();
    return textOf(copy);
  };
  const named = box?.querySelectorAll(marks.name) ?? [];
  // The choice is made for the whole list: as soon as one link fits the first selector, the other
  // one isn't tried for the remaining lines.
  const links = named.length ? named : (box?.querySelectorAll(marks.otherName) ?? []);
  // Both live outside the map and are carried from line to line, which works because the links
  // come in document order. They stay empty until a record tells them.
  let [no, day] = ['', ''];
  const rows = [...links].map(link => {
    // The box can't be null here, as without it there are no links to go through. Number, day and
    // state are read from the record; option, price, quantity and picture from the narrower item.
    const record = link.closest(marks.record) ?? link.closest('tr') ?? box!;
    const item = link.closest(marks.item) ?? record;
    const address = record.querySelector(marks.orderLink)?.getAttribute('href') ?? '';
    no = /order_id=([\d-]+)/.exec(address)?.[1] ?? no;
    day = /\d{4}[.-]\d{2}[.-]\d{2}/.exec(textOf(record.querySelector(marks.day) ?? record))?.[0] ?? day;
    const beside = item.nextElementSibling;
    // Some looks put the option into the element after the item. It is taken from there only if it
    // contains the word for option, as it may just as well be the next product.
    const option =
      textOf(item.querySelector(marks.option)) || (textOf(beside).includes('옵션') ? textOf(beside) : '');
    const href = link.getAttribute('href') ?? '';
    return {
      no,
      day,
      pno: /product_no=(\d+)/.exec(record.innerHTML)?.[1] ?? /\/(\d+)\/category\//.exec(href)?.[1] ?? '',
      name: textOf(link),
      option,
      price: textOf(item.querySelector(marks.price)),
      qty: textOf(item.querySelector(marks.qty)),
      state: stateOf(record.querySelector(marks.state)),
      thumb: item.querySelector('img')?.getAttribute('src') ?? '',
      unit: item.querySelector(marks.unitPrice) !== null,
    };
  });
  // An empty list and a page without a list both give no rows; `hasList` tells them apart, and the
  // reader treats the latter as a failure.
  return {
    rows,
    hasList: box !== null,
  };
};

/** In the page of an order: what was paid for it, and the shipping in that. */
const readView = ({ paid, shipping }: typeof VIEW) => {
  // The heading is found by its words, and the sum is the first cell in the same table row.
  // Without a digit in that cell the result is null, so a heading drawn before its sum isn't read
  // as a payment of 0.
  const caption = [...document.querySelectorAll('th')].find(({ textContent }) =>
    new RegExp(paid).test(textContent ?? ''),
  );
  const value = caption?.parentElement?.querySelector('td')?.textContent ?? '';
  const fee = new RegExp(shipping).exec(document.body.innerText)?.[1] ?? '';
  return /\d/.test(value) ? { paid: value, shipping: fee } : null;
};

/** `[옵션: 블랙/255]` is 255. Sizes with a width, such as `255_5/W`, keep it. */
const optionOf = (text: string): string => {
  const parts = (/\[옵션\s*:\s*([^\]]*)/.exec(text)?.[1] ?? '')
    .split('/')
    .map(part => part.trim())
    .filter(Boolean);
  // With a single part, `before` is empty and `last` is that part; with none, both fall back to
  // empty strings.
  const [before = '', last = ''] = parts.slice(-2).length === 2 ? parts.slice(-2) : ['', parts.at(-1)];
  // `[옵션: 블랙/255_5/W]` has 255_5 and W as its last two parts, so they are joined to 255_5/W; the
  // number before the underscore is then cut off, which leaves 5/W. A plain `블랙/255` fails the
  // test and gives 255.
  const hasWidth = /^\d{2,3}_/.test(before) && /^[A-Z]{1,3}$/.test(last);
  return (hasWidth ? `${before}/${last}` : last).replace(/^\d{1,3}_/, '');
};

const CODE = String.raw`([A-Za-z\d]{2,10}-[A-Za-z\d]{2,5})`;
/**
 * A code in brackets goes before a bare one, and both must end the name: `Runner (AB1234-001)`
 * gives AB1234-001, while a code in the middle gives undefined.
 */
const modelOf = (name: string) =>
  new RegExp(String.raw`\(${CODE}\)\s*$`).exec(name)?.[1] ??
  new RegExp(String.raw`\s${CODE}\s*$`).exec(name)?.[1];

const c24Pick = (row: Row): ErpOrderRow | null => {
  const price = won(row.price) ?? 0;
  // A price marked as that of one piece is multiplied: 59,000 with a quantity of 2 becomes
  // 118,000. A quantity that reads as 0 counts as one piece there, so the amount doesn't vanish;
  // any other price is taken as the line's total.
  const line = orderLine({
    order_no: row.no.replace(/[^\d-]/g, ''),
    option_no: `${row.no}-${row.pno}`.replace(/[^\d-]/g, ''),
    ordered_at: row.day.replaceAll('.', '-'),
    state_text: row.state,
    goods_name: row.name,
    option: optionOf(row.option),
    qty: digits(row.qty),
    amount: row.unit ? price * Math.max(1, Number(digits(row.qty))) : price,
    thumb: row.thumb.replace(/^\/\//, 'https://'),
    model_hint: modelOf(row.name),
  });
  // Lines that stand before any order number have an empty one, and this length check drops them.
  return line && line.order_no.length >= 8 ? line : null;
};

type Shop = 'yconcepts' | 'brickmansion' | 'converse';

const reader =
  (shop: Shop) =>
  async (run: Run): Promise<CollectFailure | null> => {
    run.shutOut = limited(run.label);
    const { origin } = new URL(SITES[shop].home);
    // Made once for the whole run, ahead of the periods, so the same function gets the rows of all
    // pages.
    const linesOf = linesByOrder(c24Pick);
    const failure = await readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
      const query = new URLSearchParams({ [KEYS.page]: `${page}`, [KEYS.start]: start, [KEYS.end]: end });
      // The password field is waited for as well, since a shop that asks for a login never draws
      // the list box.
      await run.open(`${origin}${PATHS.list}?${query}`, `${MARKS.box}, input[type=password]`);
      const seen = await run.look(inPage(readList, MARKS), 8000);
      // `seen` is undefined if the page couldn't be read at all; a page that was read but has no
      // list is taken as one that asks for a login.
      if (!seen?.hasList) return run.nothing({ asksLogin: seen !== undefined });
      return { lines: linesOf(seen.rows) };
    });
    if (failure) return failure;

    await run.details(async orderNo => {
      await run.open(origin + PATHS.order + encodeURIComponent(orderNo), VIEW.ready);
      const view = await run.within(() => run.look(inPage(readView, VIEW)), 6000);
      // Leave before goodsPaid: a missing sum would otherwise count as 0 paid.
      if (!view) return run.withoutSum();
      return goodsPaid(run.lines, orderNo, won(view.paid) ?? 0, won(view.shipping) ?? 0);
    });
    return null;
  };

/** By the shop's key. */
export const collectCafe24 = {
  yconcepts: collector('yconcepts', reader('yconcepts')),
  brickmansion: collector('brickmansion', reader('brickmansion')),
  converse: collector('converse', reader('converse')),
};
