/** Nike lets in nobody but the user's own Chrome: the browser helper brings the lines of text of his orders' pages. */
import { SITES } from '../../../../contract/sites.ts';
import { helper } from '../../../mall/index.ts';
import { type CollectFailure, type Collector, exclusively, words } from '../frame.ts';
import { digits, type ErpOrderRow, orderLine } from '../line-format.ts';
import { pricedAt } from '../paid.ts';

const BRAND = '나이키';
const COUNT = { usual: 12, full: 30 };

const ORDER = /\/orders\/sales\/([A-Za-z\d]+)/;
const idIn = (href: string) => ORDER.exec(href)?.[1] ?? '';
const DATE = /(\d{4})년\s*(\d{1,2})월\s*(\d{1,2})일/;
/** `129,000원`, or with the list price behind it. */
const MONEY = /^([\d,]+)\s*원(\s+[\d,]+\s*원)?$/;
const TOTAL = /^총\s*결제\s*금액$/;
/** A means of payment with what it was charged. */
const CHARGED = /^[A-Za-z\d]{6,30}\s*-\s*([\d,]+)\s*원/;
const STATE =
  /^(주문\s*취소|반품\s*진행\s*중|배송\s*중|주문\s*완료|결제\s*완료|상품\s*준비\s*중)$|(배송됨|취소됨)$|반품.*완료$/;
const SENT = /(일부 )?배송됨$/;
/** `3월 5일, 배송 중`. */
const DATED_STATE = /^\d{1,2}월\s*\d{1,2}일,\s*(.+)$/;
const STYLE = /^스타일\s*번호\s+(\S+)/;
const SIZE = /^(.*?)\s*사이즈$/;
const PIECES = /^수량\s*:\s*(\d+)/;
const GONE = /취소|반품/;
const GUEST = /비회원\s*주문|이미\s*회원이신가요/;
/** Where Nike sends whoever is not logged in. */
const LOGIN = 'accounts.nike.com';
/** A price stands at most so many lines above the style number. */
const PRICE_ABOVE = 6;

const NO_HELPER: CollectFailure = {
  ok: false,
  message:
    '나이키 주문은 브라우저 도우미(크롬 확장)가 연결돼 있어야 읽을 수 있어요. 맨 위 [브라우저 도우미]에서 연결한 뒤 다시 눌러 주세요.',
};
const UNREAD: CollectFailure = {
  ok: false,
  message: '나이키 주문을 읽지 못했어요. 브라우저 도우미 연결과 나이키 로그인(내 크롬)을 확인해 주세요.',
};
const BLOCKED: CollectFailure = {
  ok: false,
  message: '나이키가 접속을 제한했어요. 잠시 뒤 다시 해 주세요.',
};
const LOST: CollectFailure = { ok: false, login: true, message: words.login(SITES.nike.label) };

export interface NikeItem {
  no: string;
  day: string;
  /** What was paid for the order; 0 where the page doesn't tell it. */
  total: number;
  /** Its place in the order, from 1. */
  seq: number;
  name: string;
  size: string;
  style: string;
  qty: number;
  /** Of one piece. */
  price: number;
  state: string;
}

const wonIn = (line: string | undefined, form = MONEY) => Number(digits(form.exec(line ?? '')?.[1]));

const dayIn = (lines: string[]) => {
  const dated = lines.filter(line => DATE.test(line));
  const line = dated.find(one => one.includes('구매')) ?? dated[0] ?? '';
  const [, year, month = '', date = ''] = DATE.exec(line) ?? [];
  return year ? `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}` : '';
};

const stateIn = (lines: string[]) => {
  const dated = lines.map(line => DATED_STATE.exec(line)?.[1]).find(Boolean);
  const state = dated ?? lines.find(line => STATE.test(line)) ?? '';
  return dated ?? SENT.exec(state)?.[0] ?? state;
};

const totalIn = (lines: string[]) =>
  wonIn(lines.find((line, at) => MONEY.test(line) && TOTAL.test(lines[at - 1] ?? ''))) ||
  wonIn(
    lines.find(line => CHARGED.test(line)),
    CHARGED,
  );

/** What an order's page says, line by line: above an item's style number stand its size, colour, price and name. */
export const nikeParse = (page: { href: string; lines: string[] }): NikeItem[] => {
  const no = idIn(page.href);
  if (no.length < 6 || no.length > 30) return [];
  const lines = page.lines.map(line => line.trim()).filter(Boolean);
  const order = { no, day: dayIn(lines), total: totalIn(lines) };
  const state = stateIn(lines);

  return lines
    .flatMap((line, at) => (STYLE.test(line) ? [at] : []))
    .map((at, index) => {
      const above = lines.slice(Math.max(0, at - PRICE_ABOVE), Math.max(0, at - 1));
      const found = above.findLastIndex(line => MONEY.test(line));
      const priceAt = found < 0 ? -1 : Math.max(0, at - PRICE_ABOVE) + found;
      const nameAt = priceAt < 0 ? at - 3 : priceAt - 1;
      const own = lines[nameAt - 1] ?? '';
      return {
        ...order,
        seq: index + 1,
        name: lines[nameAt] ?? '',
        size: SIZE.exec(lines[at - 1] ?? '')?.[1] ?? '',
        style: STYLE.exec(lines[at]!)![1]!,
        qty: Number(PIECES.exec(lines[at + 1] ?? '')?.[1] ?? 1),
        price: wonIn(lines[priceAt]),
        state: STATE.test(own) ? own : state,
      };
    });
};

const sumOf = (items: NikeItem[]) => items.reduce((sum, { price, qty }) => sum + price * (qty || 1), 0);

const paidFor = (order: NikeItem[]) => {
  const [{ total }] = order as [NikeItem];
  const kept = sumOf(order.filter(({ state }) => !GONE.test(state)));
  const recv = pricedAt(total, kept, sumOf(order));
  return total && total <= recv ? { order_recv: recv, order_paid: total, pay_info: '총 결제 금액' } : {};
};

export const nikeRows = (items: NikeItem[]): ErpOrderRow[] =>
  Object.values(Object.groupBy(items, ({ no }) => no)).flatMap(order => {
    const paid = paidFor(order!);
    return order!.flatMap(({ no, seq, day, state, name, size, style, qty, price }) => {
      const line = orderLine({
        order_no: no,
        option_no: `${no}-${seq}`,
        ordered_at: day,
        state_text: state,
        brand: BRAND,
        goods_name: name,
        option: size,
        qty,
        amount: price * (qty || 1),
        model_hint: /^(?!N\/A)[A-Z\d]{5,10}-[A-Z\d]{2,5}$/.exec(style.toUpperCase())?.[0],
      });
      return line ? [{ ...line, ...paid }] : [];
    });
  });

export const collectNike: Collector = async ({ onProgress, onBatch, full, since } = {}) => {
  if (!helper.connected()) return NO_HELPER;
  return exclusively(async () => {
    onProgress?.({ phase: 'detail', orders: 0, pct: 5 });
    // Older ones can't be asked for without these: what still waits for the user may be among them.
    const readsOn = full || !onBatch || Boolean(since);
    const count = readsOn ? COUNT.full : COUNT.usual;
    const answer = await helper.nikeOrders(count);
    if (!answer.ok) {
      if (answer.error.includes(LOGIN)) return LOST;
      return ['NO_HELPER', 'NOT_CONNECTED'].includes(answer.error) ? NO_HELPER : UNREAD;
    }
    const { list, details, blocked } = answer;
    if (blocked) return BLOCKED;
    if (!details.length && list.some(line => GUEST.test(line))) return LOST;

    const ids = details.map(({ href }) => idIn(href));
    const orders = nikeRows(details.filter((_, at) => ids.indexOf(ids[at]!) === at).flatMap(nikeParse));
    // It names orders, and writes them otherwise by now.
    if (!orders.length && (details.length || list.some(line => DATE.test(line)))) return UNREAD;
    onProgress?.({ phase: 'detail', orders: orders.length, pct: 99 });
    const isKnown = orders.length > 0 && (await onBatch?.(orders).catch(() => false));
    // Behind as many orders as were asked for there may be more that are new.
    const isCut = !readsOn && !isKnown && details.length >= count;
    const partial = isCut || details.some(({ lines }) => !lines.length);
    const more = readsOn && !isKnown && details.length >= count ? { isShort: true as const } : {};
    return { ok: true, orders, pages: 1, partial, detail: { need: 0, read: 0 }, ...more };
  });
};
