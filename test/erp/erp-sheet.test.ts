import assert from 'node:assert/strict';
import { test } from 'node:test';
import { parseCsv } from '../../app/src/core/sheet-read.ts';
import { mapRows, sourcesOf, TEMPLATE } from '../../app/src/erp/erp-sheet.ts';

const HEADERS = ['날짜', '주문번호', '품번', '상품', '수량', '총 결제액 (원)', '매입수수료', '비고'];
const DAY = '2026-03-05';
const line = (change: Partial<Record<string, string>> = {}) =>
  HEADERS.map(
    header => change[header] ?? { 날짜: DAY, 품번: 'DD1391-100', '총 결제액 (원)': '129,000' }[header] ?? '',
  );

const read = (...lines: string[][]) => {
  const result = mapRows([HEADERS, ...lines]);
  assert.ok(result.ok);
  return result;
};

test('a line becomes a purchase; what its sheet has no column for is empty', () => {
  assert.deepEqual(read(line({ 주문번호: 'A-1 / 22', 상품: ' 덩크 로우 ' })).rows, [
    {
      buy_date: DAY,
      shop: '',
      order_no: 'A-122',
      brand: '',
      model: 'DD1391-100',
      name: '덩크 로우',
      size: '',
      qty: 1,
      total_price: 129_000,
      buy_fee: 0,
      buy_ship: 0,
      memo: '',
    },
  ]);
});

test('dates are read in every way that people and spreadsheets write them', () => {
  const CASES: [written: string, read: string][] = [
    ['2026-3-5', DAY],
    ['2026. 3. 5.', DAY],
    ['2026.03.05 14:20', DAY],
    ['20260305', DAY],
    ['26/3/5', DAY],
    ['26. 3. 5.', DAY],
    ['2026년 3월 5일 목요일', DAY],
    ['26년 3월 5일', DAY],
    ['46086', DAY],
    ['46086.597', DAY],
  ];
  for (const [written, expected] of CASES) {
    assert.equal(read(line({ 날짜: written })).rows[0]?.buy_date, expected, written);
  }
  for (const written of ['3/5/2026', '10/15/26', '2026-02-30']) {
    assert.equal(read(line({ 날짜: written })).bad.length, 1, written);
  }
});

test('an amount whose digits alone would be another one is refused', () => {
  const below = ['-129,000', '₩ -5,000', '5,000-', '△5,000', '(5,000)'];
  for (const written of ['12만', '12만 5천원', '1.5만', '1.5', '0.125', '507.825', '$129', '3%', ...below]) {
    const { rows, bad } = read(line({ '총 결제액 (원)': written }), line());
    assert.deepEqual([rows.length, bad.length], [1, 1], written);
  }
});

test('an amount keeps its size, however it is written', () => {
  const CASES: [written: string, read: number][] = [
    ['12,000원', 12_000],
    ['12.000', 12_000],
    ['118437.5', 118_438],
    ['122549.99999999999', 122_550],
    ['129,000.00', 129_000],
    ['１29，000', 129_000],
    ['0', 0],
  ];
  for (const [written, expected] of CASES) {
    assert.equal(read(line({ '총 결제액 (원)': written })).rows[0]?.total_price, expected, written);
  }
  const FEES: [written: string, read: number][] = [
    ['', 0],
    ['없음', 0],
    ['293.7', 294],
    ['386.99999999999994', 387],
  ];
  for (const [매입수수료, expected] of FEES) {
    assert.equal(read(line({ 매입수수료 })).rows[0]?.buy_fee, expected, 매입수수료);
  }
  assert.equal(read(line({ 매입수수료: '3천' })).bad.length, 1);
  assert.deepEqual(
    ['', '0', '3', '1.0', '２'].map(수량 => read(line({ 수량 })).rows[0]?.qty),
    [1, 1, 3, 1, 2],
  );
});

test('a cell without a usable number is refused, never guessed', () => {
  const CASES: [header: string, written: string[], reason: string][] = [
    ['총 결제액 (원)', ['#DIV/0!', '129000+3000', '129,000 (2개)', '1.29E+7', 'Err:502'], '총결제액 칸'],
    ['매입수수료', ['#N/A', '########', '3000x2'], '매입수수료·배송비 칸'],
    ['수량', ['#REF!', '1.5', '2.3333333333333335', '-2', '2+1', '1~2'], '수량(100개까지) 칸'],
    ['주문번호', ['2.02612E+11', '2E+11'], '엑셀이 주문번호의 뒷자리를 지웠어요'],
    ['주문번호', ['2.02601011234567e+15'], '엑셀은 숫자를 15자리까지만'],
    ['날짜', ['#VALUE!'], '구매일 칸'],
  ];
  for (const [header, cells, reason] of CASES) {
    for (const written of cells) {
      const { rows, bad } = read(line({ [header]: written }), line());
      assert.equal(rows.length, 1, written);
      assert.ok(bad[0]?.reason.startsWith(reason), written);
    }
  }
  const [row] = read(line({ 주문번호: '#N/A', 상품: '#NAME?', 비고: '#1 pair', 수량: '2개' })).rows;
  assert.deepEqual([row?.order_no, row?.name, row?.memo, row?.qty], ['', '', '#1 pair', 2]);
});

test('a line that cannot be used is named, and the others are read', () => {
  const { rows, bad } = read(
    line({ 날짜: '' }),
    line(),
    line({ '총 결제액 (원)': '없음' }),
    line({ 비고: '예시 줄 2' }),
    line({ 품번: '' }),
    line({ 수량: '150' }),
  );
  assert.equal(rows.length, 1);
  assert.deepEqual(
    bad.map(({ line: at, reason }) => [at, reason.split(' ')[0]]),
    [
      [2, '구매일'],
      [4, '총결제액'],
      [6, '모델번호나'],
      [7, '수량(100개까지)'],
    ],
  );
});

test('what was paid in all goes before the price of a piece, and counts only in won', () => {
  const paid = (...headers: string[]) => {
    const sheet = mapRows([
      ['구매일', '품번', ...headers],
      [DAY, 'A-1', ...headers.map((_, at) => `${at + 1}000`)],
    ]);
    return sheet.ok && sheet.rows[0]?.total_price;
  };
  assert.equal(paid('매입가', '결제금액(원)'), 2000);
  assert.equal(paid('매입가'), 1000);
  assert.equal(paid('총금액', '할인금액', '결제금액', '총결제금액'), 3000);
  assert.equal(paid('매입가', '총매입가', '총금액', '총결제금액'), 4000);
  for (const truly of [
    '실결제금액',
    '총 결제금액',
    '최종결제액',
    '실구매가',
    '최종 총 결제금액',
    '총 실결제액',
    '최종 실결제금액',
  ]) {
    assert.equal(paid('구매가', '할인', truly), 3000, truly);
  }
  assert.equal(paid('결제금액', '청구할인', '실구매가'), 3000);
  assert.equal(paid('구매가', '부대비용', '매입원가'), 3000);
  for (const own of ['구매금액', '구입가격', '총 구매금액', '매입총액', '합계금액', '가격'])
    assert.equal(paid(own), 1000, own);
  for (const unit of ['USD', '엔', '천원', '만원']) assert.equal(paid(`총결제액(${unit})`), false);
  assert.equal(paid('총결제액', '배송비(천원)'), false);
  for (const note of ['3만원 이상 무료', '제주엔 별도'])
    assert.equal(paid('총결제액', `배송비(${note})`), 1000, note);
  assert.equal(paid('총결제액(USD)', '총결제액(원)'), 2000);
});

test('what may be the price of one piece is not divided among several', () => {
  for (const [header, reasons] of [
    ['구매가(원)', [/^한 개 값인지 합계인지/]],
    ['실구매가', [/^한 개 값인지 합계인지/]],
    ['총구매가', []],
    ['매입가', [/^한 개 값인지 합계인지/]],
    ['매입가(합계)', []],
    ['결제금액', []],
    ['결제금액,합계', [/^한 개 값인지 합계인지/]],
    ['총결제액,정가 합계', []],
  ] as const) {
    const headers = header.split(',');
    const paid = ['129,000', '258,000'].slice(0, headers.length);
    const sheet = mapRows([
      ['구매일', '품번', '수량', ...headers],
      [DAY, 'A-1', '2', ...paid],
      [DAY, 'A-1', '1', ...paid],
    ]);
    assert.ok(sheet.ok);
    assert.equal(sheet.rows.length, 2 - reasons.length, header);
    for (const [at, reason] of reasons.entries()) assert.match(sheet.bad[at]!.reason, reason);
  }
});

test('the size and the number of pieces count, however their columns are called', () => {
  for (const [headers, pieces] of [
    ['구매수량', 3],
    ['주문 수량(켤레)', 3],
    ['갯수', 3],
    ['QTY', 3],
    ['옵션/수량', 3],
    ['총 구매수량', 3],
    ['발주수량', 3],
    ['발주수량,입고수량', 2],
    ['판매수량', 1],
    ['판매상품수량', 1],
    ['30일 거래수량', 1],
    ['주문수량,수량', 2],
  ] as const) {
    const sheet = mapRows([
      ['구매일', '품번', '총결제액', 'SIZE', ...headers.split(',')],
      [DAY, 'A-1', '300000', '270', '3', '2'],
    ]);
    const row = sheet.ok ? sheet.rows[0] : undefined;
    assert.deepEqual([row?.size, row?.qty], ['270', pieces], headers);
  }
});

test('a size is what was typed, before a spreadsheet took it for a number or a day', () => {
  for (const [written, size] of [
    ['42.666666666666664', '42 2/3'],
    ['43.333333333333336', '43 1/3'],
    ['46275', '9-10'],
    ['09월 10일', '9-10'],
    ['42.5', '42.5'],
  ] as const) {
    const sheet = mapRows([
      ['구매일', '품번', '사이즈', '총결제액'],
      [DAY, 'A-1', written, '1000'],
    ]);
    assert.equal(sheet.ok && sheet.rows[0]?.size, size);
  }
});

test('commas that have made more cells are told, and no part of an amount is booked', () => {
  const sheet = mapRows(parseCsv(`구매일,품번,총결제액\n${DAY},A-1,129,000\n${DAY},A-1,"129,000"`));
  assert.ok(sheet.ok);
  assert.deepEqual(
    [sheet.rows.length, sheet.bad[0]?.line, sheet.bad[0]?.reason.slice(0, 6)],
    [1, 2, '금액의 쉼표'],
  );
});

test('a sheet brings at most 500 purchases, and says where the others begin', () => {
  const lines = (count: number) => Array.from({ length: count }, () => line());
  const example = line({ 비고: '예시 줄' });
  for (const [given, next] of [
    [lines(600), 502],
    [[line({ 날짜: '' }), ...lines(600)], 503],
    [[...lines(500), example], 0],
    [[...lines(500), line({ 날짜: '' })], 0],
    [lines(500), 0],
  ] as const) {
    const { rows, next: left } = read(...given);
    assert.deepEqual([rows.length, left], [500, next]);
  }
});

test('the fee and the shipping of a sale are no costs of the purchase, nor is what its sum includes', () => {
  for (const [headers, fee, ship] of [
    ['매입가,판매가,수수료,배송비', 0, 0],
    ['판매가,결제금액,수수료,배송비', 3, 4],
    ['총결제액,정산금액,배송비,매입수수료', 4, 0],
    ['판매가,수수료,매입가,수수료', 4, 0],
    ['매입가,판매가,배송비(구매),비고', 0, 3],
    ['총결제액,판매자,배송비,비고', 0, 3],
    ['총금액,수수료,배송비,비고', 2, 3],
    ['매입가,판매가,수수료(USD),비고', 0, 0],
    ['매입가,판매처,수수료,정산금액', 0, 0],
    ['판매처,총금액,수수료,배송비', 3, 4],
    ['총금액,판매처,수수료,배송비', 3, 4],
    ['판매가,할인,총금액,배송비', 0, 4],
    ['매입가,배송비,총 매입가,수수료', 4, 0],
    ['상품금액,할인,배송비,결제금액', 0, 0],
    ['주문총액,할인,배송비,결제금액', 0, 0],
    ['단가,배송비,구매가(배송비 별도),비고', 0, 2],
    ['정가,배송비,매입가,비고', 0, 2],
    ['매입가,체결가,수수료,배송비', 0, 0],
    ['매입가,배송비,크림 가격,수수료', 0, 2],
    ['매입가,소비자가,수수료,배송비', 3, 4],
    ['매입가,정상가,수수료,배송비', 3, 4],
    ['결제금액,공급가,수수료,배송비', 3, 4],
    ['정가,할인,배송비,실결제금액', 0, 0],
    ['총결제금액,구매가,수수료,배송비', 0, 0],
    ['구매가,구매배송비,크림 판매가,배송비', 0, 2],
    ['구매가,배송비,크림 최저가,수수료', 0, 2],
    ['구매가,리셀가,수수료,배송비', 0, 0],
    ['구매가,시세,수수료,배송비', 0, 0],
    ['구매가,매출액,수수료,배송비', 0, 0],
    ['구매가,거래금액,수수료,배송비', 0, 0],
    ['구매가,정산금,수수료,배송비', 0, 0],
    ['구매가,발매가,수수료,배송비', 3, 4],
    ['구매가,출고가,수수료,배송비', 3, 4],
    ['구매가,쿠폰금액,수수료,배송비', 3, 4],
    ['구매가,국가,수수료,배송비', 3, 4],
    ['구매수수료,판매가,배송비,구매가', 1, 0],
    ['매입가,수수료,배송비,정산금액', 0, 0],
    ['판매가,매입가,수수료,정산금액', 0, 0],
    ['매입수수료,매입배송비,총결제액,비고', 1, 2],
    ['판매가,매입 수수료,매입배송비,총결제액(원)', 2, 3],
    ['상품금액,배송비,결제금액(배송비 별도),비고', 0, 2],
    ['결제금액(배송비 포함),배송비,수수료,비고', 3, 0],
    ['결제금액(수수료 포함 배송비 별도),배송비,수수료,비고', 0, 2],
  ] as const) {
    const sheet = mapRows([
      ['구매일', '품번', ...headers.split(',')],
      [DAY, 'A-1', '1', '2', '3', '4'],
    ]);
    const row = sheet.ok ? sheet.rows[0] : undefined;
    assert.deepEqual([row?.buy_fee, row?.buy_ship], [fee, ship], headers);
  }
});

test('what was called off is no purchase, and holds back nothing else of its order', () => {
  const headers = ['주문일자', '주문번호', '제품', '결제금액', '주문상태', '취소 여부', '판매상태'];
  const isPurchase = (...said: string[]) => {
    const sheet = mapRows([headers, [DAY, 'N1', 'A', '1000'], [DAY, 'N1', 'B', '1000', ...said]]);
    assert.ok(sheet.ok);
    assert.equal(sheet.rows[0]?.name, 'A');
    return sheet.rows.length === 2;
  };
  const OFF =
    '취소완료,취소완료 (적립금 환불),품절취소,품절로 취소됨,반품 (환불완료),판매자 취소,반품 접수'.split(',');
  const GOING = '취소 처리중,취소처리완료,반품중,반품 검수중'.split(',');
  for (const state of [...OFF, ...GOING]) assert.equal(isPurchase(state), false, state);
  const BOUGHT = '구매확정,교환완료,품절,반품 가능,무료반품,부분환불,적립금 환불,취소 후 재구매'.split(',');
  const OF_SALE = '구매자 반품,KREAM 반품,검수 불합격 반품,입찰 취소'.split(',');
  for (const state of [...BOUGHT, ...OF_SALE]) assert.equal(isPurchase(state), true, state);
  assert.deepEqual(
    [isPurchase('', 'Y'), isPurchase('', 'N'), isPurchase('', '', '반품')],
    [false, true, true],
  );
  const sentBack = mapRows([
    ['구매일', '구매처', '상품명', '결제금액'],
    [DAY, '쿠팡 반품', '덩크 로우 반품', '1000'],
  ]);
  assert.equal(sentBack.ok && sentBack.rows.length, 1);
});

test('where cells are merged over the lines of an order, all of them are read as its own', () => {
  const headers = ['품번', '사이즈', '결제금액', '구매일', '구매처', '주문번호'];
  const mapped = (...below: string[]) => {
    const sheet = mapRows([headers, ['A-1', '270', '1000', DAY, '무신사', 'N1'], below], [1, 2, 4]);
    assert.ok(sheet.ok);
    for (const row of sheet.rows)
      assert.deepEqual([row.buy_date, row.shop, row.order_no], [DAY, '무신사', 'N1']);
    return [sheet.rows.length, sheet.bad.map(({ line }) => line)];
  };
  assert.deepEqual(mapped('A-2', '255', '2000'), [2, []]);
  // The model may be another one.
  assert.deepEqual(mapped('', '275', '2000'), [0, [2, 4]]);
  assert.deepEqual(mapped('합계', '', '1000'), [1, [4]]);
  assert.deepEqual(mapped('합계', '-', '1000'), [1, [4]]);
  assert.deepEqual(mapped('합계', '-', '1000', DAY, '무신사', 'N1'), [1, [4]]);
  assert.deepEqual(mapped('Total 90', '270', '1000'), [2, []]);
  assert.deepEqual(mapped('', '총 1개', '1000'), [1, [4]]);
});

test('an order whose merged state says that it was called off brings none of its lines', () => {
  const left = (state: string, memo: string, ...below: string[]) => {
    const sheet = mapRows([
      ['구매일', '주문번호', '품번', '결제금액', '주문상태', '메모'],
      [DAY, 'N1', 'A-1', '1000', state, memo],
      ['', '', 'A-2', '2000', ...below],
    ]);
    return sheet.ok && sheet.rows.map(({ model }) => model);
  };
  assert.deepEqual(left('취소완료', ''), []);
  assert.deepEqual(left('취소완료', '', '배송완료'), ['A-2']);
  assert.deepEqual(left('', '품절취소'), ['A-2']);
});

test('an order is read whole or not at all, since the ledger takes it once', () => {
  const day = { 날짜: '' };
  const orders = (...given: [order: string, change?: object][]) =>
    read(...given.map(([주문번호, change]) => line({ 주문번호, ...change })));
  const { rows, bad } = orders(['A'], ['A', day], ['B'], ['-'], ['-', day], ['A']);
  assert.deepEqual(
    [rows.map(({ order_no }) => order_no), bad.map(({ line }) => line)],
    [
      ['B', ''],
      [2, 3, 6, 7],
    ],
  );
  assert.match(bad[0]!.reason, /^주문번호가 같은 다른 줄/);

  const many = (count: number, order = ''): [string][] => Array.from({ length: count }, () => [order]);
  for (const [given, taken, next, left] of [
    [[...many(499), ['A'], ['A']], 499, 501, []],
    [many(501, 'A'), 500, 502, []],
    [[['', day], ...many(501, 'A')], 500, 503, [2]],
    // Its other line comes along, or can't be read.
    [[['A'], ...many(500), ['A']], 500, 501, []],
    [[['A'], ...many(501), ['A', day]], 500, 503, [2]],
  ] as [[string, object?][], number, number, number[]][]) {
    const { rows, next: first, bad } = orders(...given);
    assert.deepEqual([rows.length, first, bad.map(({ line }) => line)], [taken, next, left]);
  }
});

test('what the figures were read from is told, but for the headings of the form', () => {
  for (const [headers, sources] of [
    ['구매일,품번,매입가,배송비', { amounts: ['매입가', '배송비'], pieces: '' }],
    [
      '구매일,품번,상품금액,배송비,결제금액(원),주문 수량',
      { amounts: ['결제금액(원)'], pieces: '주문 수량' },
    ],
    ['모델번호,구매일,총결제액,', null],
  ] as const) {
    assert.deepEqual(sourcesOf(headers.split(',')), sources);
  }
});

test('a sheet without data or without the needed columns is refused as a whole', () => {
  for (const sheet of [
    [],
    [HEADERS],
    [['모델번호'], ['a']],
    [
      ['총결제액', '수량'],
      ['1', '1'],
    ],
    // What it was sold for, perhaps.
    [
      ['날짜', '구매자', '품번', '금액'],
      [DAY, '크림', 'A-1', '1000'],
    ],
  ]) {
    assert.equal(mapRows(sheet).ok, false, JSON.stringify(sheet));
  }
});

test('the form to fill in is understood, but for its example', () => {
  const sheet = parseCsv(TEMPLATE.replace('\uFEFF', ''));
  assert.deepEqual(mapRows(sheet), { ok: true, rows: [], bad: [], next: 0 });
  const [headers, example] = sheet;
  const filled = mapRows([headers!, example!.with(-1, '')]);
  assert.ok(filled.ok);
  assert.deepEqual([filled.rows.length, filled.rows[0]!.total_price], [1, 129_000]);
});
