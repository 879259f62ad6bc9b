/** The purchase slip: a sheet that the user fills in, a purchase a line, and what its lines mean to the ledger. */

import { IS_OTHER_AMOUNT, MOST_PIECES } from '../../contract/ledger.ts';
import { fits, isInOtherUnit, NOT_WON, plain } from '../core/sheet/headings.ts';
import { dayAt, isCutUp, NO_RESULT, sizeIn } from '../core/sheet/typed.ts';

/** The most purchases that one sheet or one entry brings. */
export const MAX_ROWS = 500;
const EXAMPLE = '예시 줄'; // noi18n

interface Column {
  header: string;
  /** Other headers that mean the same. */
  aliases: string[];
  /** These may be a whole order's, or without its discount: each counts only where none before it is there. */
  totals?: string[];
  /** These may be the price of a single piece: they count where there is no other. */
  last?: string[];
  example: string;
}

/** In the template's order. The words stand in the user's own file: noi18n. */
const COLS = {
  buy_date: { header: '구매일', aliases: ['날짜', '구매일자', '주문일', '매입일'], example: '2026-01-15' }, // noi18n
  shop: { header: '구매처', aliases: ['쇼핑몰', '매입처'], example: '무신사' }, // noi18n
  order_no: { header: '주문번호', aliases: [], example: '202601150001' }, // noi18n
  brand: { header: '브랜드', aliases: [], example: '나이키' }, // noi18n
  model: { header: '모델번호', aliases: ['품번', '모델'], example: 'DD1391-100' }, // noi18n
  name: { header: '상품명', aliases: ['상품'], example: '덩크 로우 레트로' }, // noi18n
  size: { header: '사이즈', aliases: ['옵션'], example: '270' }, // noi18n
  qty: { header: '수량', aliases: [], example: '1' }, // noi18n
  total_price: {
    header: '총결제액', // noi18n
    aliases: ['결제금액', '결제액'], // noi18n
    totals: ['총결제금액', '총금액'], // noi18n
    last: ['구매가', '매입가'], // noi18n
    example: '129000',
  },
  buy_fee: { header: '매입수수료', aliases: ['수수료'], example: '0' }, // noi18n
  buy_ship: { header: '매입배송비', aliases: ['배송비'], example: '0' }, // noi18n
  memo: { header: '메모', aliases: ['비고'], example: EXAMPLE }, // noi18n
} satisfies Record<string, Column>;
type Key = keyof typeof COLS;
const KEYS = Object.keys(COLS) as Key[];

const line = (part: 'header' | 'example') => `${KEYS.map(key => COLS[key][part]).join(',')}\r\n`;
export const TEMPLATE = `\uFEFF${line('header')}${line('example')}`;

// ---- cells ----------------------------------------------------------------------------------------------

/** A `실결제금액` stands beside what it was before a discount, a `총결제금액` may be that of a whole order. */
const IN_THE_END = /^(?!총결제금액$)(?:실제?|최종|총)+/; // noi18n

/** What stands in parentheses doesn't count. */
const headerKey = (cell: string) => cell.replace(/\(.*?\)|\s/g, '');

const placeIn = (keys: string[], { header, aliases, totals = [], last }: Column): number => {
  const inTheEnd = last ? keys.map(key => (IN_THE_END.test(key) ? key.replace(IN_THE_END, '') : '')) : [];
  const groups = [[header], aliases, ...totals.map(name => [name]), last ?? []];
  const places = groups.flatMap(group =>
    [inTheEnd, keys].map(names => names.findIndex(name => group.includes(name))),
  );
  return places.find(at => at >= 0) ?? -1;
};

const notWon = new RegExp(NOT_WON, 'gi');

const BARE = /^(?:수수료|배송비)$/; // noi18n
const SALE = ['판매', '정산']; // noi18n
/** Without one, there is no sale: a `판매처` may be the shop, and a `판매상품` what was bought there. */
const SALE_AMOUNT = /(?:판매|정산)(?:.*[가격금액])?$/; // noi18n
/** A `판매자` sells to the user. */
const SIDES = /판매(?!자)|정산|구매|구입|매입|결제|총금액/; // noi18n
/** A price or an amount behind one of these is the purchase's own. */
const OWN = '구매|구입|매입|사입|입고|결제|주문|상품|공급|도매|원|단'; // noi18n
const OWN_AMOUNT = new RegExp(`^(?!판매).*(?:^|${OWN})총?(?:가격?|[가금]?액)$`); // noi18n
/** `체결가`, `크림가`: a sale's. A `정가` is on no side, and a `국가` no price. */
const OTHER_PRICE = new RegExp(`.(?<!${OWN}|정상?|발매|할인|소비자|판매자|국|평|추)가격?$`); // noi18n

/**
 * Many keep purchase and sale in one sheet. A bare fee or shipping belongs to the side that was named last: in its own
 * parentheses, or by the headings on its left.
 */
const isOfSale = (headers: string[], at: number) => {
  if (!BARE.test(headerKey(headers[at]!.replace(notWon, '')))) return false;
  const sides = headers.slice(0, at + 1).flatMap(cell => {
    const key = headerKey(cell);
    return SIDES.exec(key) ?? SIDES.exec(cell) ?? OTHER_PRICE.exec(key) ?? [];
  });
  const side = sides.at(-1) ?? '';
  const hasSale = headers.some(cell => fits(plain(cell), SALE_AMOUNT));
  return OTHER_PRICE.test(side) || (hasSale && SALE.includes(side));
};

const BOUGHT = '총|상품|구매|구입|매입|주문|결제|입고|보유'; // noi18n
/** Without a `구매수량` three pieces would be one. A `판매수량` is another, and a `거래수량` the market's. */
const LOOSELY = {
  qty: new RegExp(
    `^(?!판매|재고|잔여|남은)(?:.*(?:/|${BOUGHT}))?(?:수량|[개갯]수)$|^(?:qty|ea)$`, // noi18n
    'i',
  ),
  size: /사이즈|치수|size/i, // noi18n
};

const AMOUNTS = ['total_price', 'buy_fee', 'buy_ship'] as const;
/** `결제금액(배송비 포함)`: once more, it would be paid twice. */
const INCLUDED = {
  buy_fee: /수수료[^()별제미불]*포함/, // noi18n
  buy_ship: /배송비[^()별제미불]*포함/, // noi18n
};
/** `결제금액(배송비 별도)`, wherever that stands. */
const APART = /(?:배송비|수수료)[^()]*(?:별도|제외|[미불]포함)/; // noi18n

/** Where each column stands: -1 for one that the sheet lacks, and null where an amount is there, but not in won. */
const placesIn = (headers: string[]): Record<Key, number> | null => {
  const keys = headers.map(headerKey);
  const places = Object.fromEntries(KEYS.map(key => [key, placeIn(keys, COLS[key])])) as Record<Key, number>;
  for (const key of ['qty', 'size'] as const)
    if (places[key] < 0) places[key] = keys.findIndex(text => LOOSELY[key].test(text));
  const own = headers.map((cell, at) => (isOfSale(headers, at) ? '' : cell));
  const inWon = own.map(cell => (cell.search(notWon) < 0 ? headerKey(cell) : ''));
  const inAny = own.map(cell => headerKey(cell.replace(notWon, '')));
  for (const key of AMOUNTS) {
    places[key] = placeIn(inWon, COLS[key]);
    if (places[key] < 0 && placeIn(inAny, COLS[key]) >= 0) return null;
  }
  const paid = headers[places.total_price] ?? '';
  // The last of `매입가, 배송비, 총 매입가` has the shipping in it.
  const first = keys.findIndex(text => OWN_AMOUNT.test(text));
  const isPart = (at: number) => first < at && at < places.total_price && !APART.test(paid);
  for (const key of ['buy_fee', 'buy_ship'] as const)
    if (INCLUDED[key].test(paid) || isPart(places[key])) places[key] = -1;
  return places;
};

/** The headings of what is read as amounts and as pieces; null where all headings are the template's. */
export const sourcesOf = (headers: string[]) => {
  const own: string[] = KEYS.map(key => COLS[key].header);
  const place = placesIn(headers);
  if (!place || headers.every(cell => !cell || own.includes(cell))) return null;
  return { amounts: AMOUNTS.flatMap(key => headers[place[key]] ?? []), pieces: headers[place.qty] ?? '' };
};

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
  const torn = new Set(read.flatMap(({ row, reason }) => (reason && row.order_no) || []));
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

/**
 * A line that cannot be used is named by its number in the sheet and stops none but those of its order. `numbers` are
 * those of the rows there, where blank ones were left out.
 */
export const mapRows = (sheet: string[][], numbers = sheet.map((_, at) => at + 1)) => {
  const [headers = [], ...lines] = sheet;
  if (!lines.length)
    return { ok: false as const, message: '매입 내역이 없어요. 첫 줄 아래에 한 줄씩 적어 주세요.' };

  const place = placesIn(headers);
  if (!place || isInOtherUnit(sheet, 1)) return { ok: false as const, message: NOT_IN_WON };
  if (place.total_price < 0 || (place.model < 0 && place.name < 0)) {
    return {
      ok: false as const,
      message: '칸 이름을 찾지 못했어요. [양식 내려받기]의 첫 줄(총결제액·모델번호 등)을 그대로 써 주세요.',
    };
  }
  const paid = headers[place.total_price]!;
  const mayBePerPiece =
    COLS.total_price.last.includes(headerKey(paid).replace(IN_THE_END, '')) && !/합계|총/.test(paid);

  const read = lines.flatMap((cells, at): Line[] => {
    const cell = (key: Key) => cells[place[key]]?.trim() ?? '';
    if (cell('memo').includes(EXAMPLE)) return [];
    const row = purchaseOf(cell);
    const reason = isCutUp(cells, headers.length, cell('total_price'))
      ? COMMAS
      : (FLAWS.find(([, has]) => has(row, cell('order_no')))?.[0] ??
        (mayBePerPiece && row.qty > 1 ? PER_PIECE : undefined));
    return [{ line: numbers[at + 1]!, row, reason }];
  });
  return { ok: true as const, ...inWholeOrders(read) };
};
