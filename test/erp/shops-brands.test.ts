/*
 * Checks the collectors of several brand shops, mostly by handing a shop's name to agrees or
 * readsToEnd. Nike is read through a bridge instead: useBridge sets who answers, and collectNike
 * turns the answer into rows or a message, with nikeParse and nikeRows doing the reading of an
 * order's lines. The bridge keeps the reader it was given last. Two later tests put answers of
 * their own there and nothing puts readOrders back, so whatever needs the practice pages has to
 * run before them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { evalIn, inPage } from '../../app/src/core/page-script.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { collectNike, nikeParse, nikeRows } from '../../app/src/erp/orders/malls/nike.ts';
import { type Bridge, useBridge } from '../../app/src/mall/helper-read.ts';
import { openPage } from '../mall/at-malls.ts';
import { agrees, boughtAt, hurried, readsToEnd, world } from './at-shops.ts';

agrees('shoemarker');
agrees('thehyundai');
agrees('northface');
agrees('galleria', { years: 2 });
agrees('stussy');
readsToEnd('galleria', 53);

// The late answer is a list that says there are no orders. A collector that took it for the result
// of its own search would come back with nothing.
test('a list that the page asks for by itself, and gets late, is not taken for the one that was searched', async () => {
  const site = world.site('shoemarker');
  const late = { delay: 5000, body: '<p>주문 내역이 없습니다.</p>', times: 1 };
  // One answer alone is replaced; later requests to this address get the real list again.
  site.serve('POST www.shoemarker.co.kr/ASP/Mypage/Ajax/OrderList.asp', late);
  const answer = await hurried(COLLECTORS.shoemarker());
  assert.ok(answer.ok && !answer.partial);
  // Rows stand for lines, so an order of two lines brings its number twice; the Set counts orders.
  assert.equal(new Set(answer.orders.map(({ order_no }) => order_no)).size, boughtAt('shoemarker').length);
});

/** In place of the helper in the user's Chrome: the list, then the page of each order, line by line. */
const readOrders: Bridge['read'] = async url => {
  const page = await openPage(url);
  // Reads whatever the page shows at the moment, so one function serves both the list and the
  // order pages. Its inner part uses location and document, which exist in the page and not in the
  // test process.
  const read = () =>
    evalIn(
      page,
      inPage(() => ({
        href: location.href,
        lines: document.body.innerText.split('\n'),
        orders: [...document.querySelectorAll<HTMLAnchorElement>('a[href*="/orders/sales/"]')].map(
          ({ href }) => href,
        ),
      })),
    );
  // The links are taken before the loop, because the same page then leaves the list for the first
  // order.
  const list = (await read())!;
  const details = [];
  for (const href of list.orders) {
    await page.load(href);
    details.push((await read())!);
  }
  await page.close();
  return { ok: true, data: { list: list.lines, details } };
};
useBridge({ connected: () => true, read: readOrders });
agrees('nike', { full: true });

test("what stands on a page of Nike's orders", () => {
  // The style number is in small letters on purpose: the rows are expected to carry it as
  // CW2288-111.
  const item = (size: string, price: string, ...more: string[]) => [
    '나이키 에어포스 1',
    price,
    '화이트',
    `${size} 사이즈`,
    '스타일 번호 cw2288-111',
    ...more,
  ];
  // The last part of the address is the order number, and the lines of the order are numbered
  // behind it, as in C0123456-1 and C0123456-2.
  const page = (...lines: string[]) => ({ href: 'https://www.nike.com/kr/orders/sales/C0123456', lines });
  const dated = '2026년 3월 5일 구매';
  // The first case takes the first of two prices times the count, 100 × 2 = 200, and drops the
  // date before the state. The second adds its lines to 300 and keeps the 250 paid beside it. A
  // cancelled line of 100 is left out of the sum, giving 200, unless the total is reached only
  // with it: 100,000 + 200,000 = 300,000. Without a purchase date there are no rows.
  const cases: [lines: string[], found: object[]][] = [
    [
      [dated, '4월 1일, 배송 중', ...item('270', '100원 150원', '수량: 2')],
      [{ ordered_at: '2026-03-05', state_text: '배송 중', option: '270', qty: 2, amount: 200 }],
    ],
    [
      [dated, ...item('270', '100원'), ...item('280', '200원'), '총 결제 금액', '250원'],
      [
        { option_no: 'C0123456-1', order_recv: 300, order_paid: 250, model_hint: 'CW2288-111' },
        { option_no: 'C0123456-2', order_recv: 300, order_paid: 250, qty: 1 },
      ],
    ],
    // What was cancelled counts only where the total holds it.
    [
      [dated, '주문 취소', ...item('270', '100원'), '배송됨', ...item('280', '200원'), 'VISA1234 - 190원'],
      [
        { state_text: '주문 취소', order_recv: 200 },
        { state_text: '배송됨', order_paid: 190 },
      ],
    ],
    [
      [
        dated,
        '주문 취소',
        ...item('270', '100,000원'),
        '배송됨',
        ...item('280', '200,000원'),
        '총 결제 금액',
        '300,000원',
      ],
      [{ order_recv: 300_000 }, { order_recv: 300_000 }],
    ],
    [[...item('270', '100원')], []],
  ];
  for (const [lines, found] of cases) {
    const rows = nikeRows(nikeParse(page(...lines)));
    // The partial comparison below tolerates surplus rows, and an empty expectation would match
    // anything, so the count is checked by itself.
    assert.equal(rows.length, found.length);
    assert.partialDeepStrictEqual(rows, found);
  }
  // A total of 150 above the line's 100 is not taken as the paid amount; the field is missing
  // altogether, not just undefined.
  assert.ok(
    !('order_paid' in nikeRows(nikeParse(page(dated, ...item('270', '100원'), '총 결제 금액', '150원')))[0]!),
  );
});

test('why Nike gives no orders', async () => {
  const page = (data: object) => ({ ok: true as const, data: { list: [], details: [], ...data } });
  // The third part is true or left out, just as login in the result is true or undefined.
  const cases: [Awaited<ReturnType<Bridge['read']>>, RegExp, login?: true][] = [
    [page({ blocked: true }), /제한/],
    [page({ list: ['이미 회원이신가요?'] }), /로그인이 풀려/, true],
    [{ ok: false, error: 'moved to https://accounts.nike.com/lookup' }, /로그인이 풀려/, true],
    [{ ok: false, error: 'NOT_CONNECTED' }, /연결한 뒤/],
    [{ ok: false, error: 'TIMEOUT' }, /읽지 못했어요/],
    [page({ details: [{ href: '/orders/sales/C0123456', lines: ['구매 2026.03.05'] }] }), /읽지 못했어요/],
    [page({ list: ['2026년 3월 5일 구매 상세 보기'] }), /읽지 못했어요/],
  ];
  for (const [answer, message, login] of cases) {
    useBridge({ connected: () => true, read: async () => answer });
    const result = await collectNike();
    assert.ok(!result.ok && message.test(result.message), JSON.stringify(result));
    assert.equal(result.login, login);
  }
});

test('of more orders than Nike is asked for at once the oldest are missing', async () => {
  const lines = [
    '2026년 3월 5일 구매',
    '나이키 에어포스 1',
    '100원',
    '화이트',
    '270 사이즈',
    '스타일 번호 cw2288-111',
  ];
  // From 30 orders on the answer may have been cut off, so 30 sets isShort and 29 leaves it
  // undefined, not false.
  for (const count of [29, 30]) {
    const details = Array.from({ length: count }, (_, at) => ({
      href: `/orders/sales/C${100_000 + at}`,
      lines,
    }));
    useBridge({ connected: () => true, read: async () => ({ ok: true, data: { list: [], details } }) });
    const answer = await collectNike({ full: true });
    assert.ok(answer.ok && answer.orders.length === count);
    assert.equal(answer.isShort, count === 30 || undefined);
  }
});
