/** The purchase slip: a sheet that the user fills in, a purchase a line, and what its lines mean to the ledger. */

import { IS_OTHER_AMOUNT, MOST_PIECES } from '../../contract/ledger.ts';
import { isInOtherUnit, NOT_WON } from '../core/sheet/headings.ts';
import type { Row } from '../core/sheet/row.ts';
import { dayAt, isCutUp, NO_RESULT, sizeIn } from '../core/sheet/typed.ts';

/** The most purchases that one sheet or one entry brings. */
export const MAX_ROWS = 500;
const EXAMPLE = '예시 줄'; // noi18n

interface Column {
  header: string;
  /** Patterns of other headers that mean the same, the likeliest first. */
  others: string[];
  example: string;
}

const BOUGHT = '(?:구매|구입|매입|사입)'; // noi18n
const AMOUNT = '(?:가격?|금?액|비용)'; // noi18n

/** In the template's order. The words stand in the user's own file: noi18n. */
const COLS = {
  buy_date: {
    header: '구매일', // noi18n
    others: [`날짜|(?:${BOUGHT}|주문)(?:일자?|일시|날짜)`, '(?:결제|거래|발주)?(?:일자?|일시)'], // noi18n
    example: '2026-01-15',
  },
  shop: { header: '구매처', others: [`쇼핑몰|${BOUGHT}처`, '거래처명?|판매자'], example: '무신사' }, // noi18n
  order_no: { header: '주문번호', others: [`(?:${BOUGHT}|상품)주문번호`], example: '202601150001' }, // noi18n
  brand: { header: '브랜드', others: [], example: '나이키' }, // noi18n
  model: {
    header: '모델번호',
    others: ['품번|모델', '스타일(?:코드|번호)', '모델명'],
    example: 'DD1391-100',
  }, // noi18n
  name: { header: '상품명', others: ['상품', '(?:제품|품목)명?|모델명|품명'], example: '덩크 로우 레트로' }, // noi18n
  size: {
    header: '사이즈',
    others: ['옵션', '.*(?:사이즈|치수|size).*', '.*(?:규격|옵션).*'],
    example: '270',
  }, // noi18n
  qty: {
    header: '수량', // noi18n
    // What was ordered counts where nobody has counted what came.
    others: [
      '(?!.*(?:판매|거래|체결|입찰|출고|재고|잔여|남은|반품|취소|발주)).*(?:수량|[개갯]수)|qty|ea', // noi18n
      '발주수량', // noi18n
    ],
    example: '1',
  },
  total_price: {
    header: '총결제액', // noi18n
    // A `총결제금액` may be a whole order's, and a `구매가` that of one piece.
    others: [
      `총?(?:실[제질]?|최종)+총?(?:결제|${BOUGHT})${AMOUNT}`, // noi18n
      `결제${AMOUNT}`, // noi18n
      '총결제금액', // noi18n
      '총금액', // noi18n
      `총${BOUGHT}${AMOUNT}|${BOUGHT}(?:총액|합계|원가)`, // noi18n
      `${BOUGHT}${AMOUNT}`,
      '합계(?:금액)?|총(?:액|가격|비용)', // noi18n
      '금액|가격', // noi18n
    ],
    example: '129000',
  },
  buy_fee: { header: '매입수수료', others: [`(?:${BOUGHT}|대행)*수수료`], example: '0' }, // noi18n
  buy_ship: { header: '매입배송비', others: [`${BOUGHT}?(?:배송|택배)[비료]`], example: '0' }, // noi18n
  memo: { header: '메모', others: ['비고'], example: EXAMPLE }, // noi18n
} satisfies Record<string, Column>;
type Key = keyof typeof COLS;
const KEYS = Object.keys(COLS) as Key[];
const FORM: string[] = KEYS.map(key => COLS[key].header);

const line = (part: 'header' | 'example') => `${KEYS.map(key => COLS[key][part]).join(',')}\r\n`;
export const TEMPLATE = `\uFEFF${line('header')}${line('example')}`;

// ---- headings -------------------------------------------------------------------------------------------

const notWon = new RegExp(NOT_WON, 'gi');

/** What stands in parentheses doesn't count, nor does a unit. */
const headerKey = (cell: string) => cell.replace(notWon, '').replace(/\(.*?\)|\s/g, '');

const placeIn = (keys: string[], { header, others }: Column, counts = (_at: number) => true): number =>
  [header, ...others]
    .map(name => new RegExp(`^(?:${name})$`, 'i'))
    .map(name => keys.findIndex((key, at) => name.test(key) && counts(at)))
    .find(at => at >= 0) ?? -1;

/** Never the price of one piece. */
const IS_SUM = /결제금?액|합계|총/; // noi18n
/** A `구매자` buys from the user, and a `판매자` sells to him. */
const IS_OWN = new RegExp(`${BOUGHT}(?!자)`); // noi18n
const OF_SALE = /판매(?!자)|매도|정산/; // noi18n
/** `수수료, 배송비, 정산금액`: these were taken off what came of a sale. */
const TAKEN_OFF = /^수수료,(?:배송비,)?[^,]*정산/; // noi18n
/** A list price or a discount, and what only looks like a price: a `국가`. */
const NO_PRICE =
  '(?<!예)정가|정상|발매|출시|출고|소비자|권장|공급|리테일|공홈|원가|할인|쿠폰|적립|포인트|마일리지|캐시백|페이백|환급|세액|추가|국가|평가'; // noi18n
/** What a fee or shipping may belong to, by whatever name. */
const IS_PRICE = new RegExp(
  `(?:${BOUGHT}|결제|상품|주문|판매|단|매도|정산|총)${AMOUNT}$|^(?!.*(?:${NO_PRICE})).*(?:.가격?|.금액|[^금]액|시세|매출|(?:판매|정산)(?:.*금)?)$`, // noi18n
);

/** Where the price that was `paid` stands, other prices, and what else speaks of a sale. */
const sidesIn = (headers: string[], paid: number): number[] => {
  const keys = headers.map(headerKey);
  const isPrice = (at: number) => IS_PRICE.test(keys[at]!);
  const isOfSale = (at: number) => OF_SALE.test(headers[at]!) || TAKEN_OFF.test(keys.slice(at).join());
  const places = [...headers.keys()];
  // Without a price, there is no sale: a `판매처` may be the shop.
  const hasSale = places.some(at => isPrice(at) && isOfSale(at));
  return places.filter(at => at === paid || isPrice(at) || (hasSale && isOfSale(at)));
};

/** What `결제금액(배송비 포함)` says of each. */
const SAID = {
  buy_fee: /수수료[^()]*?([미불]포함|별도|제외|포함)/, // noi18n
  buy_ship: /배송비[^()]*?([미불]포함|별도|제외|포함)/, // noi18n
};

/**
 * Many keep purchase and sale in one sheet, or a sum beside its parts. A fee or shipping belongs to the price that was
 * named last before it, or else to the first; but a sum has those before it in it.
 */
const isAdded = (key: keyof typeof SAID, headers: string[], paid: number, at: number) => {
  const [cost, total] = [headers[at]!, headers[paid] ?? ''];
  const sides = sidesIn(headers, paid);
  const isPaid = (sides.findLast(place => place <= at) ?? sides[0]) === paid;
  const said = SAID[key].exec(total)?.[1];
  if (said) return said !== '포함' && (isPaid || at < paid); // noi18n
  if (at > paid || !IS_SUM.test(total)) return isPaid || IS_OWN.test(cost);
  // The form's total has no costs in it, wherever they stand.
  return FORM.includes(headerKey(cost)) && FORM.includes(headerKey(total));
};

/** Without one of these, a `금액` may be what things were sold for. */
const IS_OF_PURCHASES = new RegExp(`${BOUGHT}(?!자)|결제|총금액`); // noi18n

const AMOUNTS = ['total_price', 'buy_fee', 'buy_ship'] as const;

/** Where each column stands: -1 for one that the sheet lacks, and null where an amount is there, but not in won. */
const placesIn = (headers: string[]): Record<Key, number> | null => {
  const keys = headers.map(headerKey);
  const places = Object.fromEntries(KEYS.map(key => [key, placeIn(keys, COLS[key])])) as Record<Key, number>;
  for (const key of AMOUNTS) {
    const counts = (at: number) => key === 'total_price' || isAdded(key, headers, places.total_price, at);
    places[key] = placeIn(keys, COLS[key], at => headers[at]!.search(notWon) < 0 && counts(at));
    if (places[key] < 0 && placeIn(keys, COLS[key], counts) >= 0) return null;
  }
  return places;
};

/** The headings of what is read as amounts and as pieces; null where all headings are the template's. */
export const sourcesOf = (headers: string[]) => {
  const place = placesIn(headers);
  if (!place || headers.every(cell => !cell || FORM.includes(cell))) return null;
  return { amounts: AMOUNTS.flatMap(key => headers[place[key]] ?? []), pieces: headers[place.qty] ?? '' };
};

// ---- cells ----------------------------------------------------------------------------------------------

/**
 * Sheets write 1.0 for one, and what a formula gave with all its decimals: no digit of these may be counted. `12.000` is
 * twelve thousand, and nobody knows what `1.5` is.
 */
const DECIMAL = /^\d+\.(0{1,2}|\d{4,})$|^\d{3}\.\d{1,2}$|^\d{4,}\.\d+$/;

/** `0.035` is a share, and `507.825` may be what a formula gave or what somebody calls half a million. */
const isUnclear = (plain: string) =>
  /^\d{1,3}\.\d\d[1-9]$/.test(plain) || (Number(plain) > 1e-6 && Number(plain) < 1);

/** Excel has written a long number into a CSV as `2.02612E+11`: its last digits are gone. */
const IS_CUT_SHORT = /^\d(?:\.\d+)?E\+\d+$/i;
/** So many digits come from a workbook, which has lost the others itself. */
const IS_TOO_LONG = /^\d\.\d{6,}E\+\d+$/i;

/** Korean keyboards have digits of two widths. */
const halfWidth = (cell: string) =>
  cell.replace(/[！-～]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0));

const wholeOf = (cell: string): number | null => {
  if (NO_RESULT.test(cell)) return null;
  const plain = cell.replaceAll(',', '');
  if (isUnclear(plain)) return null;
  if (DECIMAL.test(plain)) return Math.round(Number(plain));
  const digits = IS_OTHER_AMOUNT.test(plain) ? '' : cell.replace(/\D/g, '');
  return digits ? Number(digits) : null;
};

/** Not a number where something stands that is none. */
const countOf = (cell: string) => wholeOf(cell) ?? (/\d/.test(cell) || NO_RESULT.test(cell) ? Number.NaN : 0);

/** No piece is bought in part. */
const piecesOf = (cell: string) => {
  const isPart = Math.abs(Number(cell) - Math.round(Number(cell))) > 1e-6;
  const count = isPart ? Number.NaN : countOf(cell);
  return count === 0 ? 1 : count;
};

const day = (year: string, month: string, date: string) =>
  `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}`;

/** The first that fits. Without one, there is no date. */
const DATES: [form: RegExp, day: (...parts: string[]) => string][] = [
  [/^(\d{4})[-./ 년]\s*(\d{1,2})[-./ 월]\s*(\d{1,2})/, day], // noi18n
  [/^(\d{4})(\d{2})(\d{2})$/, day],
  [/^(\d{5})(?:\.\d+)?$/, count => dayAt(Number(count))],
  [
    /^(\d{2})[-./년]\s*(\d{1,2})[-./월]\s*(\d{1,2})[.일]?$/, // noi18n
    (year, ...rest) => day(`20${year}`, ...(rest as [string, string])),
  ],
];

/** 30 February, or a fifteenth month: the parts stand in another order than they seem to. */
const isDay = (day: string) => {
  const time = Date.parse(`${day}T00:00Z`);
  return !Number.isNaN(time) && new Date(time).toISOString().startsWith(day);
};

const toDate = (cell: string): string => {
  for (const [form, made] of DATES) {
    const parts = form.exec(cell);
    if (!parts) continue;
    const day = made(...parts.slice(1));
    return isDay(day) ? day : '';
  }
  return '';
};

// ---- rows -----------------------------------------------------------------------------------------------

const purchaseOf = (cell: (key: Key) => string) => {
  const figures = (key: Key) => halfWidth(cell(key));
  const text = (key: Key, most: number) => (NO_RESULT.test(cell(key)) ? '' : cell(key).slice(0, most));
  return {
    buy_date: toDate(figures('buy_date')),
    shop: text('shop', 30),
    // A `-` stands where there is none.
    order_no: text('order_no', Infinity)
      .replace(/[^\w-]/g, '')
      .replace(/^-+$/, '')
      .slice(0, 60),
    brand: text('brand', 60),
    model: text('model', 60),
    name: text('name', 200),
    size: sizeIn(text('size', 40)),
    qty: piecesOf(figures('qty')),
    total_price: wholeOf(figures('total_price')),
    buy_fee: countOf(figures('buy_fee')),
    buy_ship: countOf(figures('buy_ship')),
    memo: text('memo', 300),
  };
};
export type ErpPurchaseRow = ReturnType<typeof purchaseOf>;

const FLAWS: [reason: string, has: (row: ErpPurchaseRow, orderNo: string) => boolean][] = [
  ['구매일 칸을 확인해 주세요.', ({ buy_date }) => !buy_date],
  [
    '엑셀은 숫자를 15자리까지만 저장해요. 주문번호 칸을 텍스트 서식으로 바꾸고 번호를 다시 적어 주세요.',
    (_, orderNo) => IS_TOO_LONG.test(orderNo),
  ],
  [
    '엑셀이 주문번호의 뒷자리를 지웠어요. .xlsx로 저장해 올리거나 번호를 다시 적어 주세요.',
    (_, orderNo) => IS_CUT_SHORT.test(orderNo),
  ],
  ['총결제액 칸을 확인해 주세요.', ({ total_price }) => total_price === null],
  ['매입수수료·배송비 칸을 확인해 주세요.', ({ buy_fee, buy_ship }) => Number.isNaN(buy_fee + buy_ship)],
  ['모델번호나 상품명 칸을 확인해 주세요.', ({ model, name }) => !model && !name],
  [`수량(${MOST_PIECES}개까지) 칸을 확인해 주세요.`, ({ qty }) => !(qty <= MOST_PIECES)],
];

/** `품절취소`, `반품 (환불완료)`, or `Y` below `취소여부`. */
const IS_OFF =
  /(?:취소|반품|환불)(?: ?여부)? ?(?:(?:처리|회수)? ?완료|처리|됨|당?함|받음|요청|신청|접수|(?:..)? ?중|[YO])?(?: ?\(.*\))?$/i; // noi18n
/** Of a part, of what the shop offers, or of the sale; where only points come back, the purchase stands. */
const IS_OTHER_END =
  /^(?!.*(?:취소|반품|환불.*환불)).*적립금 ?환불|부분|일부|차액|배송비|무료|구매자|크림|kream|포이즌|poizon|입찰|불합격|판매(?!자)|정산/i; // noi18n
/** In a state or a memo: that line is no purchase. */
const saysOff = (heading: string, text: string) => {
  const said = `${heading} ${text}`;
  return text !== '' && IS_OFF.test(said) && !IS_OTHER_END.test(said);
};
const OFF = '취소·반품으로 적혀 있어서 뺐어요.';

const PER_PIECE = "한 개 값인지 합계인지 알 수 없어요. 제목을 '총결제액'으로 바꾸고 합계를 적어 주세요.";
const COMMAS = '금액의 쉼표 때문에 칸이 밀렸어요. 쉼표를 빼거나 .xlsx로 저장해 올려 주세요.';

const NOT_IN_WON =
  '금액이 원 단위가 아니에요. 천원·만원이나 외화로 적은 금액을 원으로 바꾸고, 제목의 단위도 지워 주세요.';

interface Line {
  line: number;
  row: ErpPurchaseRow;
  /** Why it is left out. */
  reason: string | undefined;
}

const NOT_ALONE = '주문번호가 같은 다른 줄이 빠졌어요. 함께 올려 주세요.';

/** The ledger takes an order once: what comes of it later never gets in. */
const inWholeOrders = (read: Line[]) => {
  const torn = new Set(read.flatMap(({ row, reason }) => (reason && reason !== OFF && row.order_no) || []));
  for (const line of read) if (torn.has(line.row.order_no)) line.reason ??= NOT_ALONE;
  const good = read.filter(({ reason }) => !reason);
  const taken = new Set<Line>();
  // An order's lines may stand far apart: they come along with its first one. The ledger skips them in the next file.
  for (const order of Map.groupBy(good, ({ row, line }) => row.order_no || line).values()) {
    if (taken.size && taken.size + order.length > MAX_ROWS) break;
    for (const line of order.slice(0, MAX_ROWS)) taken.add(line);
  }
  /** The first line that has no room any more. */
  const next = good.find(line => !taken.has(line))?.line ?? 0;
  return {
    rows: good.filter(line => taken.has(line)).map(({ row }) => row),
    bad: read.flatMap(({ line, reason }) => (reason && (!next || line < next) ? { line, reason } : [])),
    next,
  };
};

const ORDER = ['buy_date', 'shop', 'order_no'] as const;
const IS_TOTAL = /^계$|[합소총누] ?계|^총|total/i; // noi18n
/** In place of a product. Shoes may be called `Total 90`. */
const SAYS_TOTAL = /(?:^|\s)총?[합소총누] ?계(?![가-힣])|^(?:계|total)$/i; // noi18n
/** Every line has one, unless it is the whole order's. */
const IS_STATE = /상태$/; // noi18n

/** Of cells that are merged over the lines of an order, only the first has the text. */
const withOrders = (rows: Row[], place: Record<Key, number>, headers: string[]): Row[] => {
  const states = [...headers.keys()].filter(at => IS_STATE.test(headers[at]!));
  let above: string[] = [];
  return rows.map(row => {
    const textsOf = (...keys: Key[]) => keys.flatMap(key => row.cells[place[key]] || []);
    // Without a day it is no purchase, and without its order it holds back none.
    if (textsOf('name', 'model').some(text => SAYS_TOTAL.test(text)))
      return {
        ...row,
        cells: row.cells.map((cell, at) => (ORDER.some(key => place[key] === at) ? '' : cell)),
      };
    if (textsOf(...ORDER).length) above = row.cells;
    // A line of totals has no size, nor has a remark.
    const [product] = place.size < 0 ? textsOf('name', 'model') : textsOf('size');
    const isLine = product && !IS_TOTAL.test(product);
    if (!isLine || !/\w/.test(above[place.order_no] ?? '')) return row;
    const cells = [...row.cells];
    for (const key of ORDER) if (place[key] >= 0) cells[place[key]] = above[place[key]] ?? '';
    for (const at of states) cells[at] ||= above[at] ?? '';
    return { ...row, cells };
  });
};

/**
 * A line that cannot be used is named by its number in the sheet and stops none but those of its order. `numbers` are
 * those of the rows there, where blank ones were left out. The `unseen` rows there are read for their orders alone.
 */
export const mapRows = (sheet: string[][], numbers = sheet.map((_, at) => at + 1), unseen: Row[] = []) => {
  const [headers = [], ...lines] = sheet;
  if (!lines.length)
    return { ok: false as const, message: '매입 내역이 없어요. 첫 줄 아래에 한 줄씩 적어 주세요.' };

  const place = placesIn(headers);
  if (!place || isInOtherUnit(sheet, 1)) return { ok: false as const, message: NOT_IN_WON };
  const isKnown = place.total_price >= 0 && IS_OF_PURCHASES.test(headers.map(headerKey).join());
  if (!isKnown || (place.model < 0 && place.name < 0)) {
    return {
      ok: false as const,
      message: '칸 이름을 찾지 못했어요. [양식 내려받기]의 첫 줄(총결제액·모델번호 등)을 그대로 써 주세요.',
    };
  }
  // Some buy what others have sent back.
  const goods = [place.shop, place.brand, place.model, place.name];
  const paid = headers[place.total_price]!;
  const mayBePerPiece = !IS_SUM.test(paid);
  // That is what the user is asked to call it: what is twice as much may be the list price.
  const isSurelySum = headerKey(paid) === COLS.total_price.header;

  const rows = [...lines.map((cells, at) => ({ number: numbers[at + 1]!, cells })), ...unseen]
    .filter(({ cells }) => !cells[place.memo]?.includes(EXAMPLE))
    .sort((one, other) => one.number - other.number);
  const read = withOrders(rows, place, headers).flatMap(({ number, isHidden, cells }): Line[] => {
    if (isHidden) return [];
    const cell = (key: Key) => cells[place[key]]?.trim() ?? '';
    const row = purchaseOf(cell);
    const sum = row.qty * (row.total_price || Number.NaN);
    const isOfOne =
      row.qty > 1 && !isSurelySum && (mayBePerPiece || cells.some(text => wholeOf(text) === sum));
    const flaw =
      FLAWS.find(([, has]) => has(row, cell('order_no')))?.[0] ?? (isOfOne ? PER_PIECE : undefined);
    const isCut = isCutUp(cells, headers.length, cell('total_price'));
    const isOff = cells.some((text, at) => !goods.includes(at) && saysOff(headers[at] ?? '', text));
    return [{ line: number, row, reason: isOff ? OFF : isCut ? COMMAS : flaw }];
  });
  return { ok: true as const, ...inWholeOrders(read) };
};
