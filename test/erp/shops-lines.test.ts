/** What malls write that the practice buyer's orders don't hold. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type ErpOrderRow, linesByOrder } from '../../app/src/erp/orders/line-format.ts';
import { abPick, modelOf } from '../../app/src/erp/orders/malls/abcmart.ts';
import { auPick } from '../../app/src/erp/orders/malls/auction.ts';
import { gaPick } from '../../app/src/erp/orders/malls/galleria.ts';
import { gmPick } from '../../app/src/erp/orders/malls/gmarket.ts';
import { gsPick } from '../../app/src/erp/orders/malls/gsshop.ts';
import { hmPick } from '../../app/src/erp/orders/malls/hmall.ts';
import { koPick, withoutPeople } from '../../app/src/erp/orders/malls/kolonmall.ts';
import { lfPick } from '../../app/src/erp/orders/malls/lfmall.ts';
import { smPick } from '../../app/src/erp/orders/malls/shoemarker.ts';
import { stPick } from '../../app/src/erp/orders/malls/st11.ts';
import { suPick } from '../../app/src/erp/orders/malls/stussy.ts';
import { thPick } from '../../app/src/erp/orders/malls/thehyundai.ts';

/**
 * The samples below write this day in several ways, such as 2026.03.05, 20260305 and 2026/3/5;
 * rows carry it in this form.
 */
const DAY = '2026-03-05';
/**
 * Spread first into the samples of several malls, so that a mall's own fields, and then those of a
 * case, take precedence.
 */
const shown = { day: DAY, state: '배송완료', name: '덩크 로우', option: '', qty: '', thumb: '' };
/**
 * The size comes from otherOption where option is empty or holds a colour, and from option itself
 * in 250 / 2개. As id is empty, the key is made of the order and the product: A2026-1-77.
 */
const ab = { ...shown, no: 'A2026-1', id: '', product: '77', brand: '', otherOption: '270', paid: '9원' };
const st = { ...shown, no: '20260305000000001', at: 0, price: '129,000' };
/**
 * Without a price in the option the total counts, 258,000. With one, it is the price of a piece:
 * 38,500 × 3 = 115,500, and the total is passed over.
 */
const au = { ...shown, pay: '51', total: '258,000', no: '5100' };
/**
 * Wraps one line in an order and returns its row. The entry number 0 is a real number and has to
 * end up in the key as K-100-0; a check for a truthy value would lose it.
 */
const ko = (item: object) =>
  koPick({ orderCode: 'K-100', orderDate: '2026.03.05', items: [{ statusName: '교환완료', ...item }] })[0];
/**
 * The option texts are a list within a list. The model and the count are taken out of them, so
 * that a count alone leaves an empty option.
 */
const lf = (optionDisplayTextList: unknown) =>
  lfPick({
    orderNo: 'L-100',
    orderDateString: '20260305',
    orderDetailList: [{ orderDetailSeq: 1, productName: '덩크 DD1391-100', optionDisplayTextList }],
  })[0];
/**
 * A colour is no size, so the option stays empty, and a picture from a foreign host is dropped
 * rather than shown.
 */
const sm = { ...shown, no: '123456', at: 0, key: '1', brand: '나이키', info: '', price: '9원' };
const ga = { ...shown, no: '2026030500', date: '2026.03.05', goods: '7', brand: '', price: '9' };
/**
 * With a settled amount of 0 the price of one piece is multiplied, 100 × 3 = 300. The line has no
 * number of its own, so its place, 1, is put behind the order number.
 */
const th = { ordNo: '2026030500', ordDt: '20260305' };
/**
 * The count is worked out from the subtotal and the prices. ₩600 over 100 + 200 gives two of each;
 * ₩500 over 300 fits no count, so 1 is assumed. A single price allows some slack: ₩310 over ₩100
 * still gives 3.
 */
const su = (sub: string, ...prices: string[]) =>
  suPick({
    no: '4711',
    items: prices.map(price => ({ name: 'Basic - Tee - L', variant: 'BLACK / L', price, img: '' })),
    sub,
    day: '2026/3/5',
    pay: '결제됨',
    ship: '',
    isLogin: false,
  })[0];

/**
 * Each expectation names just the fields that its case is about. For Gmarket, 15:10 UTC on 4 March
 * is 00:10 on the 5th in Korea, so the day has to be taken after the nine hours are added. For
 * Hmall, nothing remains of the two pieces after the return, yet the row keeps the ordered count
 * of 2.
 */
const CASES: [what: string, line: ErpOrderRow | null | undefined, expected: Partial<ErpOrderRow>][] = [
  ['ABC-Mart: without a count', abPick({ ...ab, option: '블랙' }), { option: '270', qty: 1 }],
  ['ABC-Mart: two pieces', abPick({ ...ab, option: '250 / 2개' }), { option: '250', qty: 2 }],
  ['ABC-Mart: a line without a number', abPick(ab), { option_no: 'A2026-1-77' }],
  ['Auction: without a price', auPick({ ...au, option: '270' }), { amount: 258_000, option: '270' }],
  [
    'Auction: the price of one piece',
    auPick({ ...au, option: '사이즈 / 270 / 38,500원 / 3개' }),
    { amount: 115_500, qty: 3, option: '270' },
  ],
  [
    '11st: options with names',
    stPick({ ...st, option: '사이즈 : 270\n품번: 01_DD1391-100\n색상: 블랙' }),
    { option: '270', model_hint: 'DD1391-100' },
  ],
  ['11st: an option without a name', stPick({ ...st, option: '270 블랙' }), { option: '270 블랙' }],
  [
    'LF mall: a model before the size',
    lf([['DD1391-100', '270', '2개']]),
    { option: '270', model_hint: 'DD1391-100' },
  ],
  ['LF mall: a count alone', lf([['2개']]), { option: '' }],
  ['Kolon mall: the first of an order', ko({ entryNumber: 0 }), { option_no: 'K-100-0', qty: 1 }],
  ['Kolon mall: an uncounted line', ko({ consignmentEntryCode: 'C-7' }), { option_no: 'C-7' }],
  [
    'Gmarket: after midnight in Korea',
    gmPick({ payNo: 1, payDate: '2026-03-04T15:10:00Z', orderList: [{ orderNo: 51_000 }] })[0]?.line,
    { ordered_at: DAY },
  ],
  [
    'Hmall: all pieces were sent back',
    hmPick({ ordNo: '2026030500', ordDtm: `${DAY}T03:00:00Z`, ordItemList: [{ rmndQty: 0, ordQty: 2 }] })[0],
    { qty: 2, option_no: '2026030500-1' },
  ],
  [
    'GS Shop: what surrounds a name and an option',
    gsPick(
      { ordNo: '20260305' },
      {
        ordDt: '2026.03.05 12:00',
        exposPrdNm: '[TAG가 139,000원] 덩크 로우 DD1391-100',
        exposAttrPrdNm: '[옵션 : 블랙/270] 변경',
        ordQty: '두 개',
      },
    ),
    { goods_name: '덩크 로우 DD1391-100', option: '270', model_hint: 'DD1391-100', qty: 1 },
  ],
  [
    'Shoemarker: neither size nor count, a picture from elsewhere',
    smPick({ ...sm, option: '컬러 : 블랙', thumb: 'https://a.b/c.jpg' }),
    { option: '', qty: 1, thumb: '', goods_name: '덩크 로우' },
  ],
  [
    'The Hyundai: tags before the name, the price of one piece',
    thPick({
      ...th,
      slitmNm: '(백화점) (단독) 덩크',
      stlmAmt: 0,
      sellPrc: 100,
      ordQty: 3,
      imgPath: 'a b.jpg',
    }),
    { goods_name: '덩크', amount: 300, thumb: '', option_no: '2026030500-1' },
  ],
  ['Galleria: a size behind the colour', gaPick({ ...ga, option: '블랙 / 270' }), { option: '270' }],
  ['Galleria: a colour alone', gaPick({ ...ga, option: ' / 블랙' }), { option: '블랙' }],
  ['Stussy: two of each', su('₩600', '₩100', '₩200'), { qty: 2, amount: 200, goods_name: 'Basic - Tee' }],
  ['Stussy: no multiple of the prices', su('₩500', '₩100', '₩200'), { qty: 1, amount: 100 }],
  ['Stussy: three of one', su('₩310', '₩100'), { qty: 3, option: 'L', ordered_at: DAY }],
];

test('lines are read in every way that the malls write them', () => {
  for (const [what, line, expected] of CASES) {
    // A pick may give null or undefined, so this comes before any field is read and names the case
    // that failed.
    assert.ok(line, what);
    // Reduces the row to the expected fields. One that the row lacks becomes undefined and then
    // fails the comparison.
    const found = Object.fromEntries(
      Object.keys(expected).map(name => [name, line[name as keyof ErpOrderRow]]),
    );
    assert.deepEqual(found, expected, what);
  }
});

test('a line has the same key wherever a page ends inside its order', () => {
  // Black occurs twice, so the option alone cannot tell the lines apart; the key needs the place
  // within the order.
  const rows = ['블랙', '화이트', '블랙', '레드'].map((option, at) => ({ ...st, option, at }));
  /** As the page counts them. */
  const page = (from: number, to: number) => rows.slice(from, to).map((row, at) => ({ ...row, at }));
  // Keys without the order number, one for each of the four rows.
  const whole = ['-1', '-2', '-3', '-4'];
  // Places start at 0 again on each page, so the third row is first on its page and must still get
  // -3. In the last case the second page begins with a row that the first one has already shown,
  // which must not move the numbers on.
  const cases: [what: string, pages: (typeof rows)[], keys: string[]][] = [
    ['on one page', [page(0, 4)], whole],
    ['on two', [page(0, 2), page(2, 4)], whole],
    ['on three', [page(0, 1), page(1, 2), page(2, 4)], whole],
    ['a page comes again', [page(0, 4), page(0, 4)], whole],
    ['the second one does', [page(0, 2), page(1, 4), page(1, 4)], whole],
  ];
  for (const [what, pages, keys] of cases) {
    // Made anew for each case, since it remembers the lines of an order from one page to the next;
    // left over from another case, that memory would shift the keys.
    const linesOf = linesByOrder(stPick);
    const found = pages.flatMap(linesOf).map(({ option_no }) => option_no.replace(st.no, ''));
    // Pages that come again give the same keys again, and the Set folds these together. A line
    // that got a new key would show up as a fifth one.
    assert.deepEqual([...new Set(found)], keys, what);
  }
});

test('a style code gets the code of its colour where it lacks one', () => {
  // The colour is joined on in dd1391 with 100, and the result is in capitals. A code that already
  // ends in the colour is left as it is, and so is NBPDGS, which does not take the letters BK.
  const read = (style: string, colour: string) => modelOf({ style, colour });
  assert.deepEqual(
    [read('dd1391', '100'), read('DD1391-100', '100'), read('NBPDGS', 'BK')],
    ['DD1391-100', 'DD1391-100', 'NBPDGS'],
  );
});

test('what developers see of an answer names nobody', () => {
  // The phone is a number and the address lies one level deeper, so neither a check of strings nor
  // one of the top level alone would be enough.
  const order = {
    orderCode: 'K-100',
    recipient: { name: '김연습' },
    phone: 1_012_345_678,
    delivery: { zipCode: '04524', deliveryAddress: '서울', receiverMobile: '010' },
  };
  const seen = withoutPeople([order]);
  // The order code is looked for as well, because an empty text would pass this check too.
  assert.doesNotMatch(seen, /김연습|1012345678|04524|서울|010/);
  assert.match(seen, /K-100/);
});
