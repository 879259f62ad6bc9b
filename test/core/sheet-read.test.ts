/*
 * Checks how workbooks and delimited texts become rows of text, and how the two linesOf functions
 * find model, size and price in such rows. read writes the content into a temporary folder and
 * hands the path to readSheet; rowsOf also demands success and returns only the rows. Many
 * workbooks are packed by zip from handwritten XML, which allows states that a spreadsheet library
 * would not write. The column tests need no files and pass rows straight to the price list or the
 * asking sheet.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, test } from 'node:test';
import { deflateRawSync } from 'node:zlib';
import { utils, write } from '@e965/xlsx';
import * as priceList from '../../app/src/b2b/sheet.ts';
import { parseCsv, readSheet } from '../../app/src/core/sheet-read.ts';
import * as askSheet from '../../app/src/kream/asks/sheet.ts';

const folder = mkdtempSync(path.join(tmpdir(), 'pelvane-sheets-'));
after(() => rmSync(folder, { recursive: true }));

const read = (name: string, content: string | Uint8Array) => {
  // The name decides the format and also the place, so reads that run at the same time need
  // different names.
  const file = path.join(folder, name);
  writeFileSync(file, content);
  return readSheet(file);
};
const rowsOf = async (name: string, content: string | Uint8Array) => {
  const sheet = await read(name, content);
  assert.ok(sheet.ok, sheet.ok ? '' : sheet.message);
  return sheet.rows;
};

interface Packed {
  data: Buffer;
  method: number;
}
/**
 * A ZIP entry holds the bare deflate stream, without the header that deflateSync would put before
 * it.
 */
const deflated = (data: Buffer | string): Packed => ({ data: deflateRawSync(data), method: 8 });

/** A ZIP container by hand, so that it can be wrong. */
const zip = (files: Record<string, Packed | string>, comment = ''): Buffer => {
  const bodies: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const [name, file] of Object.entries(files)) {
    // A text is stored unpacked. A Packed value names its method itself, so method and data can be
    // made to disagree.
    const { data, method } = typeof file === 'string' ? { data: Buffer.from(file), method: 0 } : file;
    // Only the signature and the length of the name are filled in. Method and size stand in the
    // directory alone, so a reader has to take them from there.
    const local = Buffer.alloc(30);
    local.writeUInt32LE(0x04034b50, 0);
    // Counts characters where the format wants bytes, so names in these tests must be plain ASCII.
    local.writeUInt16LE(name.length, 26);
    const record = Buffer.alloc(46);
    record.writeUInt32LE(0x02014b50, 0);
    record.writeUInt16LE(method, 10);
    record.writeUInt32LE(data.length, 20);
    record.writeUInt16LE(name.length, 28);
    record.writeUInt32LE(offset, 42);
    bodies.push(local, Buffer.from(name), data);
    directory.push(record, Buffer.from(name));
    // The place of the next local header. A lone sheet1.xml with the content 'x' puts the
    // directory at 30 + 24 + 1 = 55.
    offset += 30 + name.length + data.length;
  }
  const end = Buffer.alloc(22);
  end.writeUInt32LE(0x06054b50, 0);
  // The directory has two buffers for each file, a record and a name.
  end.writeUInt16LE(directory.length / 2, 10);
  end.writeUInt32LE(offset, 16);
  end.writeUInt16LE(comment.length, 20);
  return Buffer.concat([...bodies, ...directory, end, Buffer.from(comment)]);
};

const SHEET = 'xl/worksheets/sheet1.xml';
const sheetXml = (rows: string) => `<worksheet><sheetData>${rows}</sheetData></worksheet>`;

test('a workbook gives its first sheet, cells where they stand and as the file holds them', async () => {
  const sheet = utils.aoa_to_sheet([
    ['모델', ' 가격 ', '날짜'],
    ['DD1391-100', 129000, { t: 'n', v: 46024, z: 'yyyy-mm-dd' }],
    [],
    [null, null, '<뒤&앞>', null, true],
    Array.from({ length: 32 }, (_, n) => `열${n}`),
  ]);
  // This cell lies outside the rows given above, so the range has to be widened by hand or the
  // library would not write it. AF is the 32nd column, which also covers the long row.
  sheet.B6 = { t: 'n', f: 'B2*2', v: 258000 };
  sheet['!ref'] = 'A1:AF6';
  const workbook = utils.book_new();
  utils.book_append_sheet(workbook, sheet, '매입');
  utils.book_append_sheet(workbook, utils.aoa_to_sheet([['둘째 시트']]), '다른 것');
  // With and without a shared table, the texts stand in different parts of the file, and the rows
  // must come out the same.
  for (const bookSST of [true, false]) {
    const bytes = write(workbook, { type: 'buffer', bookType: 'xlsx', compression: true, bookSST });
    // The date stays the number that the file holds, and true becomes 1. The empty third row
    // disappears, the long one ends at 30 cells, and the blank before 258000 remains so that the
    // value keeps its column.
    assert.deepEqual(await rowsOf('매입 전표.XLSX', bytes), [
      ['모델', '가격', '날짜'],
      ['DD1391-100', '129000', '46024'],
      ['', '', '<뒤&앞>', '', '1'],
      Array.from({ length: 30 }, (_, n) => `열${n}`),
      ['', '258000'],
    ]);
  }
});

test('texts of a workbook keep their numbers, whatever stands before them', async () => {
  // Empty entries count as well: the first two are blank, number 2 is put together from three
  // runs, and number 3 holds the entities. Skipping a blank one would shift every text after it.
  // Entities are resolved once, so &amp;lt; ends as &lt;, while a code beyond Unicode and a name
  // that XML does not know stay as written.
  const strings =
    '<sst><si/><si><t></t></si><si><r><t xml:space="preserve"/></r><r><t>나이</t></r><r><t xml:space="preserve">키 </t></r></si>' +
    '<si><t>&amp;lt; &#xAC00;&#44033; &#x110000; &nbsp;</t></si></sst>';
  const cells = [0, 1, 2, 3, 9].map(n => `<c t="s"><v>${n}</v></c>`).join('');
  // Cells without a reference follow one another, A to F. The last one names A2 and so replaces
  // the first. Number 9 does not exist in the table and gives an empty cell.
  const rows = `<row r="1"/><row r="2">${cells}<c t="inlineStr"><is><t>안</t></is></c><c r="A2"><v>덮음</v></c></row>`;
  const bytes = zip({ 'xl/sharedStrings.xml': deflated(strings), [SHEET]: sheetXml(rows) });
  assert.deepEqual(await rowsOf('texts.xlsx', bytes), [
    ['덮음', '', '나이키', '&lt; 가각 &#x110000; &nbsp;', '', '안'],
  ]);
});

// Number('') is 0 in JavaScript, so an empty reference taken as a number would point at the first
// text.
test('an empty cell of the kind for texts does not take the first text of the workbook', async () => {
  const bytes = zip({
    'xl/sharedStrings.xml': '<sst><si><t>모델</t></si></sst>',
    [SHEET]: sheetXml('<row><c t="s"/><c t="s"><v></v></c><c t="s"><v>0</v></c></row>'),
  });
  assert.deepEqual(await rowsOf('empty.xlsx', bytes), [['', '', '모델']]);
});

test('a formula that nobody has reckoned yet is no empty cell', async () => {
  const cells =
    '<c><f>2*3</f></c><c><f>2*3</f><v></v></c><c><f t="shared" si="0"/><v/></c><c t="str"><f>A9</f><v></v></c>' +
    '<c><f>1-1</f><v>0</v></c><c><v>0</v></c>';
  const sheet = { [SHEET]: sheetXml(`<row>${cells}</row>`) };
  // Stands where a formula has no stored result, so that a missing amount is not taken for a
  // blank. The formula cell of type str is different: its result is known and is an empty text.
  const open = '#VALUE!';
  assert.deepEqual(await rowsOf('formulas.xlsx', zip(sheet)), [[open, open, open, '', '0', '0']]);
  const workbook = '<workbook><calcPr calcId="124519" fullCalcOnLoad="1"/></workbook>';
  const marked = (xml: string) => rowsOf('script.xlsx', zip({ [SHEET]: xml, 'xl/workbook.xml': workbook }));
  // With the mark set, a stored 0 under a formula may just be a filler, so the fifth cell becomes
  // open. The sixth has no formula and keeps its 0.
  assert.deepEqual(await marked(sheet[SHEET]), [[open, open, open, '', open, '0']]);
  // A program that reckons for itself sets the mark, too: free shipping is no riddle there.
  const paid = '<c><f>2*3</f><v>6</v></c><c><f>IF(A1>5,0,3000)</f><v>0</v></c>';
  // Here another formula has the result 6, which shows that the program did reckon, so the 0 is
  // believed.
  assert.deepEqual(await marked(sheetXml(`<row>${paid}</row>`)), [['6', '0']]);
});

test('the first sheet is found by the workbook, or else by its usual name or place', async () => {
  const sheet = (text: string) => sheetXml(`<row><c><v>${text}</v></c></row>`);
  const workbook =
    '<workbook><sheets><sheet name="a" r:id="rId7"/><sheet name="b" r:id="rId1"/></sheets></workbook>';
  // rId7 is the first sheet of the workbook but stands second here, with its attributes the other
  // way round. Neither order may matter.
  const relations = (target: string) =>
    `<Relationships><Relationship Id="rId1" Target="worksheets/sheet1.xml"/><Relationship Target="${target}" Id="rId7"/></Relationships>`;
  const named = (target: string) => ({
    'xl/workbook.xml': workbook,
    'xl/_rels/workbook.xml.rels': relations(target),
    [SHEET]: sheet('usual'),
    'xl/worksheets/first.xml': sheet('first'),
  });
  // The target may be relative, begin with a dot or start from the root. Without relations
  // sheet1.xml is taken, and without that one a sheet that has content.
  const cases: [Record<string, string>, string][] = [
    [named('worksheets/first.xml'), 'first'],
    [named('./worksheets/first.xml'), 'first'],
    [named('/xl/worksheets/first.xml'), 'first'],
    [{ [SHEET]: sheet('usual'), 'xl/workbook.xml': workbook }, 'usual'],
    [{ 'xl/worksheets/empty.xml': '', 'xl/worksheets/other.xml': sheet('other') }, 'other'],
  ];
  for (const [files, text] of cases) assert.deepEqual(await rowsOf('first.xlsx', zip(files)), [[text]]);
  // The longest comment that a 16-bit length allows. It moves the end record as far from the end
  // of the file as it can be.
  assert.deepEqual(await rowsOf('comment.xlsx', zip({ [SHEET]: sheet('x') }, '.'.repeat(0xffff))), [['x']]);
});

test('whatever program has stored a workbook, it is read as the user sees it', async () => {
  const cell = (value: string) => `<c><v>${value}</v></c>`;
  // Numbers as various programs store them. A useless .0 goes and an exponent is written out, so
  // 1.29E7 reads 12900000, but 129000.50 stays as it is.
  const written = ['1017721.0', '1.29E7', '2.02612345678E+11', '129000.50', '118437.5'].map(cell).join('');
  // Of the first two, Excel has made the last digits zeros.
  const long = ['2026010112345670', '2.0260101123456E+17', '2026010112345678'].map(cell).join('');
  // The same signs in cells of text are no numbers and must not be touched.
  const text = '<c t="str"><v>1.0</v></c><c t="inlineStr"><is><t>1E5</t></is></c>';
  assert.deepEqual(
    await rowsOf(
      'numbers.xlsx',
      zip({ [SHEET]: sheetXml(`<row>${written}${text}</row><row>${long}</row>`) }),
    ),
    [
      ['1017721', '12900000', '202612345678', '129000.50', '118437.5', '1.0', '1E5'],
      ['2.02601011234567e+15', '2.0260101123456e+17', '2026010112345678'],
    ],
  );

  // Puts x: before each element name, in opening and closing tags alike. Attributes such as r:id
  // are left alone.
  const prefixed = (xml: string) => `<?xml version="1.0"?>\n${xml.replaceAll(/<(\/?)(?=\w)/g, '<$1x:')}`;
  // Two kinds of hidden sheets come first, so the third is the first that a user sees. Both the
  // sheet's name and its second cell say 2.
  const sheets = ['hidden', 'veryHidden', 'visible', 'visible'].map((state, at) => {
    return `<sheet name="${at}" state="${state}" r:id="rId${at}"/>`;
  });
  const relations = sheets.map((_, at) => `<Relationship Id="rId${at}" Target="worksheets/s${at}.xml"/>`);
  const strings = '<sst><si><t>모델</t></si></sst>';
  const files = {
    'xl/workbook.xml': prefixed(`<workbook><sheets>${sheets.join('')}</sheets></workbook>`),
    'xl/_rels/workbook.xml.rels': `<Relationships>${relations.join('')}</Relationships>`,
    'xl/sharedStrings.xml': prefixed(strings),
    ...Object.fromEntries(
      sheets.map((_, at) => {
        const row = `<row r="3"><c t="s"><v>0</v></c>${cell(String(at))}</row>`;
        return [`xl/worksheets/s${at}.xml`, prefixed(sheetXml(row))];
      }),
    ),
  };
  const sheet = await read('prefixed.xlsx', zip(files));
  assert.deepEqual(sheet.ok && [sheet.name, sheet.rows], ['prefixed.xlsx › 2', [['모델', '2']]]);
});

test('each row has the number that a spreadsheet shows', async () => {
  const row = (attributes: string) => `<row ${attributes}><c><v>1</v></c></row>`;
  // Between the four rows stand bare ones. They count 3, 4, 5, 6, 9, 10, and the second r="9"
  // would go backwards, so that row is counted on as 11. The number is to come from r, not from
  // spans.
  const rows = ['spans="1:9" r="3"', '', 'r="9"', 'r="9"'].map(row).join('<row/>');
  // In the CSV, the quoted cell runs over a line end but is one row. The rows are empty, commas
  // only, the quoted one, empty and c, which leaves 3 and 5.
  for (const [name, content, numbers] of [
    ['rows.xlsx', zip({ [SHEET]: sheetXml(rows) }), [3, 5, 9, 11]],
    ['rows.csv', '\n,,\n"a\nb"\n\nc', [3, 5]],
  ] as const) {
    const sheet = await read(name, content);
    assert.deepEqual(sheet.ok && sheet.numbers, numbers, name);
  }
});

test('lines that a filter hides are left out, and counted', async () => {
  const rows = ['', 'hidden="1"', 'hidden="true"', 'hidden="0"'].map(
    (attributes, at) => `<row r="${at + 1}" ${attributes}><c><v>${at}</v></c></row>`,
  );
  // A hidden row without content is neither counted nor listed, so hidden stays 2.
  const blank = '<row r="9" hidden="1"><c/></row>';
  assert.deepEqual(await read('filter.xlsx', zip({ [SHEET]: sheetXml(rows.join('') + blank) })), {
    ok: true,
    name: 'filter.xlsx',
    rows: [['0'], ['3']],
    numbers: [1, 4],
    hidden: 2,
    unseen: [
      { number: 2, isHidden: true, cells: ['1'] },
      { number: 3, isHidden: true, cells: ['2'] },
    ],
  });
});

test('headings that are hidden still name the columns, unless others are seen', async () => {
  const book = async (...rows: [cells: string, hidden?: true][]) => {
    const xml = rows.map(([cells, hidden]) => {
      const parts = cells.split(',').map(cell => `<c t="str"><v>${cell}</v></c>`);
      // The outline attribute comes first, so hidden has to be found wherever it stands in the
      // tag.
      return `<row ${hidden ? 'outlineLevel="1" hidden="1"' : ''}>${parts.join('')}</row>`;
    });
    const sheet = await read('hidden.xlsx', zip({ [SHEET]: sheetXml(xml.join('')) }));
    return sheet.ok && [sheet.numbers, sheet.hidden];
  };
  const [headings, bought] = ['구매일,모델번호,총결제액', '2026-03-01,A-1,90000'];
  // The hidden headings are given back as row 1, since the visible line could not be understood
  // without them. Only the hidden purchase is counted.
  assert.deepEqual(await book([headings, true], [bought, true], [bought]), [[1, 3], 1]);
  // Row 2 has visible headings, so the hidden ones in row 1 stay out and count as hidden.
  assert.deepEqual(await book(['date,model,paid', true], [headings], [bought, true], [bought]), [[2, 4], 2]);
  // With no visible line, hidden headings have nothing to name and are not brought back.
  assert.deepEqual(await book([headings, true], [bought, true]), [[], 2]);
});

test('a price list that promises too much is known by its headings and notes', () => {
  const line = ['A-1', '2', '1', '', '99000'];
  // Each entry gives the rows, the size read for A-1, whether sizes run across the headings, and
  // whether tax comes on top. Sizes across may stand in a second row, but a row with a quantity
  // and a price is goods, and a single heading '1' is no size. A tax note on the consumer price
  // says nothing about the wholesale price.
  const LISTS: [rows: string[][], size: string, sizesAcross: boolean, untaxed: boolean][] = [
    [[['품번', '240', '250(US 7)', '255.5', '공급가(VAT별도)'], line], '', true, true],
    [[['품번', 'S', 'M', 'XL', '도매가'], line, ['※ 부가세는 별도입니다']], '', true, true],
    [[['품번', '사이즈', '', '', '공급가(VAT 포함)'], ['', '240', '250', '260', ''], line], '', true, false],
    [[['품번', '사이즈', '수량', '비고', '도매가'], line], '2', false, false],
    [[['품번', '사이즈', '수량', '비고', '도매가'], ['', '270', '3', '', '9000'], line], '2', false, false],
    [[['품번', '수량', '1', '비고', '도매가', '소비자가(VAT별도)'], line], '', false, false],
    [[['품번', '부가세', '수량', '비고', '공급가'], line], '', false, true],
    [[['품번', '부가세', '수량', '비고', '공급가(VAT포함)'], line], '', false, false],
  ];
  for (const [rows, size, sizesAcross, untaxed] of LISTS) {
    const list = priceList.linesOf(rows);
    assert.ok('lines' in list);
    // Found by its model, because a second row of headings or a note may yield a line, too.
    const read = list.lines.find(({ model }) => model === 'A-1');
    assert.deepEqual(
      [read?.size, list.sizesAcross, list.untaxed],
      [size, sizesAcross, untaxed],
      rows.join(' / '),
    );
  }
});

test('the headings tell which column is which, whatever else stands above and beside them', () => {
  const asks: [rows: string[][], first: unknown][] = [
    [
      [
        ['모델번호', '사이즈', '매입가격', '판매희망가'],
        ['A-1', '260', '99000', '129000'],
      ],
      ['A-1', '260', '129000', 2],
    ],
    [
      [
        ['Price', 'Model', 'Size', '희망가'],
        ['1', 'A-1', '260', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    [
      [
        ['모델번호', '사이즈', '매입가격'],
        ['A-1', '260', '99000'],
      ],
      'columns',
    ],
    [
      [['12월 재고'], ['모델번호', '사이즈', '매입가', '판매가'], ['A-1', '260', '99000', '129000']],
      ['A-1', '260', '129000', 3],
    ],
    [
      [
        ['모델번호', '구매금액'],
        ['A-1', '99000'],
      ],
      'columns',
    ],
    [
      [
        ['12월 모델별 가격'],
        [],
        ['모델명', '사이즈', 'SKU', '품번', '희망가'],
        ['덩크', '260', 'x', 'A-1', '2'],
      ],
      ['A-1', '260', '2', 4],
    ],
    [
      [
        ['모델명', 'SKU', '사이즈', '희망가'],
        ['A-1', 'x', '260', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    [
      [
        ['모델번호(사이즈)', '사이즈', '가격'],
        ['A-1', '260', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    // The shop's own number, and amounts of other kinds.
    [
      [
        ['상품번호', '모델번호', '사이즈', '정산 금액', 'Price (USD)', '판매금액(수수료 포함)'],
        ['x', 'A-1', '260', '1', '1', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    [
      [
        ['모델명', '상품번호', '사이즈', '가격'],
        ['A-1', 'x', '260', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    [
      [
        ['모델번호', '사이즈', '정산금액', '판매가'],
        ['A-1', '260', '1', '2'],
      ],
      ['A-1', '260', '2', 2],
    ],
    // One heading over two.
    [
      [
        ['품 번', '사 이 즈', '가격', '', '기한'],
        ['', '', '매입', '판매'],
        ['A-1', '260', '1', '2'],
      ],
      ['A-1', '260', '2', 3],
    ],
    // A formula's price, and a size that Excel has taken for a number.
    [
      [
        ['모델번호', '사이즈', '희망가'],
        ['A-1', '42.666666666666664', '108900.00000000001'],
      ],
      ['A-1', '42 2/3', '108900', 2],
    ],
    // No heading names the model, and what was paid stands where the price is sought.
    [
      [
        ['코드', '사이즈', '매입가'],
        ['A-1', '260', '1'],
      ],
      'columns',
    ],
    [
      [
        ['코드', '사이즈', '가격'],
        ['A-1', '260', '2'],
      ],
      ['코드', '사이즈', '가격', 1],
    ],
  ];
  for (const [rows, expected] of asks) {
    const read = askSheet.linesOf(rows);
    const found =
      'missing' in read
        ? read.missing
        : read.lines.map(({ model, size, price, line }) => [model, size, price, line])[0];
    assert.deepEqual(found, expected, rows.join(' / '));
  }

  /** Under the third and the fourth heading. */
  const PRICES: [headings: string, price: string][] = [
    ...['사입가격', '구입가격', '결제금액', '입고가격', 'Buy Price', '크림가격', '현재가격'].flatMap(
      (other): [string, string][] => [
        [`모델번호,사이즈,${other},판매가`, '2'],
        [`모델번호,사이즈,${other},메모`, ''],
      ],
    ),
    ['모델번호,사이즈,판매 가격 (원),입찰금액', '2'],
    ['Model,Size,Price,Asking price', '2'],
    ['model,size,buy_price,Sell_Price [KRW] *', '2'],
    ['모델번호,사이즈,매입가,판매희망금액', '2'],
    ['모델번호,사이즈,구매 입찰가,판매 입찰가', '2'],
    ['모델번호/Model,사이즈/Size,원가/Cost,가격/Price', '2'],
    ['Model,Size,Cost,Price KRW', '2'],
    ['모델번호,사이즈,원가,희망가(천원 단위)', '2'],
    ['모델번호,사이즈,판매원가,메모', ''],
    ['모델번호,사이즈,즉시판매가,판매가능수량', ''],
    ['모델번호,사이즈,구입희망가,메모', ''],
    ['모델번호,사이즈,판매가(천원),메모', ''],
    // A bare one, and what stands beside it.
    ['모델번호,사이즈,구입가,가격(원)', '2'],
    ['모델번호,사이즈,가격,수수료', '1'],
    ['모델번호,사이즈,가격(단위: 원),정산금액', '1'],
    ['모델번호,사이즈,가격,SKU', '1'],
    ['모델번호,사이즈,가격,크림시세', ''],
    ['모델번호,사이즈,가격,KREAM', ''],
    ['모델번호,사이즈,가격(매입),메모', ''],
    ['모델번호,사이즈,가격(매입),가격(판매)', '2'],
    // No heading is known for the model.
    ['스타일코드,사이즈,구입가,판매가', ''],
    ['코드,사이즈,현재가,메모', ''],
  ];
  for (const [headings, price] of PRICES) {
    // The two amounts differ in the last digit alone, so that digit tells which column was chosen:
    // 1 for the third, 2 for the fourth. An empty text means that neither was.
    const read = askSheet.linesOf([headings.split(','), ['A-1', '260', '100001', '100002']]);
    // The last line is the goods, even where the headings have been read as a line of their own.
    assert.equal('missing' in read ? '' : read.lines.at(-1)!.price.slice(-1), price, headings);
  }

  const lists: [rows: string[][], first: unknown][] = [
    [
      [
        ['모델별 도매가격표', '', '', ''],
        ['모델명', '품번', '사이즈', '수량', '도매가'],
        ['덩크', 'A-1', '260', '5', '99000'],
      ],
      ['A-1', '260', '5', '99000', 3],
    ],
    [
      [
        ['도매가(수량별)', '품번', '수량'],
        ['99000', 'A-1', '5'],
      ],
      ['A-1', '', '5', '99000', 2],
    ],
    [
      [['모델별 도매가격표'], ['A-1', '260', '5', '99000']],
      ['모델별 도매가격표', '', '', '', 1],
    ],
    [
      [
        ['모델별 단가표', '', '가격 기준'],
        ['품번', '수량', '공급가액', '소비자단가', '도매 가격'],
        ['합 계', '5', '495000'],
        ['A-1', '5', '495000', '139000', '99000'],
      ],
      ['A-1', '', '5', '99000', 4],
    ],
    [
      [
        ['수량별 단가', '품번'],
        ['99000', 'A-1'],
      ],
      ['A-1', '', '', '99000', 2],
    ],
    // Commas without quotes, in a CSV.
    [[...parseCsv('품번,사이즈,도매가\nA-1,260,99,000')], ['A-1', '260', '', '', 2]],
    // By their usual places, these would be 5 won, 72 won and 99 won.
    [
      [
        ['품번', '색상', '사이즈', '수량', '금액'],
        ['A-1', '검정', '260', '5', '99000'],
      ],
      'columns',
    ],
    [
      [
        ['Style', 'Size', 'Qty', 'Price (USD)'],
        ['A-1', '260', '5', '72'],
      ],
      'columns',
    ],
    [
      [
        ['46387', '(단위 : 천원)'],
        ['품번', '도매가'],
        ['A-1', '99'],
      ],
      'columns',
    ],
    // Lines without headings, some without a price.
    [
      [
        ['A-1', '260', '5', '문의'],
        ['A-2', '260', '5', '99000'],
      ],
      ['A-1', '260', '5', '문의', 1],
    ],
    [
      [
        ['품번', '가격(발매가의 70%)'],
        ['A-1', '99000'],
      ],
      ['A-1', '', '', '99000', 2],
    ],
    [
      [
        ['품번', '도매가', '비고'],
        ['', '(천원)', ''],
        ['A-1', '99', ''],
      ],
      'columns',
    ],
    [
      [
        ['품번', '도매가(USD)', '판매가격'],
        ['A-1', '72', '139000'],
      ],
      'columns',
    ],
    [
      [
        ['품번', '도매가'],
        ['#VALUE!', '99000'],
      ],
      ['', '', '', '99000', 2],
    ],
    // What the shops ask is never meant.
    ...['소비자가,도매', '발매가격,가격', '크림가격,가격', '택가,도매가(소비자가의 70%)'].map(
      (headings): [string[][], unknown] => [
        [
          ['품번', ...headings.split(',')],
          ['A-1', '139000', '99000'],
        ],
        ['A-1', '', '', '99000', 2],
      ],
    ),
    [
      [
        ['코드', '사이즈', '수량', '소비자가'],
        ['A-1', '260', '5', '139000'],
      ],
      'columns',
    ],
  ];
  for (const [rows, expected] of lists) {
    const read = priceList.linesOf(rows);
    const found =
      'missing' in read
        ? read.missing
        : read.lines.map(({ model, size, qty, price, line }) => [model, size, qty, price, line])[0];
    assert.deepEqual(found, expected, rows.join(' / '));
  }
  // The model and the price stand in cells that go down over both sizes; below them is a sum.
  const merged = priceList.linesOf(parseCsv('품번,사이즈,수량,도매가\nA-1,260,5,99000\n,270,3,\n,,8,'));
  // The second size is kept although its model and price cells are blank. The last row has only a
  // quantity and makes no line.
  assert.deepEqual('lines' in merged && merged.lines.map(({ size }) => size), ['260', '270']);
});

test('a file that cannot be read says why, in Korean', async () => {
  const PREFIX = '파일을 읽지 못했어요: ';
  // 201 MB of zeros pack into a small file, which passes the limit of 20 MB. The unpacked size
  // therefore needs a limit of its own.
  const gigabytes = { data: deflateRawSync(Buffer.alloc(201 * 1024 * 1024), { level: 1 }), method: 8 };
  // Little to unpack, but 3000 cells all point at one text of 20,000 characters, which makes 60
  // million in the rows. Repeated texts have to count towards the limit as well.
  const echo = sheetXml('<row><c t="s"><v>0</v></c></row>'.repeat(3000));
  const echoed = `<sst><si><t>${'x'.repeat(20_000)}</t></si></sst>`;
  const cases: [string, string | Buffer, RegExp][] = [
    ['old.xls', 'x', /^읽을 수 없는 형식/],
    ['no-extension', 'x', /^읽을 수 없는 형식/],
    ['large.csv', Buffer.alloc(20 * 1024 * 1024 + 1, 'a'), /^파일이 20MB보다 커요/],
    ['page.xlsx', '<html>'.repeat(20), new RegExp(`^${PREFIX}엑셀 파일이 아니거나`)],
    ['empty.xlsx', '', new RegExp(`^${PREFIX}엑셀 파일이 아니거나`)],
    ['text.xlsx', zip({ 'word/document.xml': '<w/>' }), new RegExp(`^${PREFIX}시트가 없어요`)],
    ['packed.xlsx', zip({ [SHEET]: { data: Buffer.from('x'), method: 12 } }), /모르는 방식으로 압축/],
    ['cut.xlsx', zip({ [SHEET]: { data: Buffer.from('nonsense'), method: 8 } }), /깨져 있어요/],
    ['bomb.xlsx', zip({ [SHEET]: gigabytes }), /압축을 풀면 너무 커요/],
    ['echo.xlsx', zip({ [SHEET]: echo, 'xl/sharedStrings.xml': echoed }), /압축을 풀면 너무 커요/],
    ['workbook.csv', zip({ [SHEET]: 'x' }), /글자로 된 파일이 아니에요/],
  ];
  const check = async ([name, content, message]: (typeof cases)[number]) => {
    const sheet = await read(name, content);
    // A file that was read after all gives the word 'read', which fits none of the patterns and so
    // fails with the name of the case.
    assert.match(sheet.ok ? 'read' : sheet.message, message, name);
  };
  await Promise.all(cases.map(check));
  // The extension is right, so only a look at what stands there can tell that it is no file.
  mkdirSync(path.join(folder, 'folder.csv'));
  for (const [name, message] of [
    ['folder.csv', /^파일이 아니에요/],
    ['gone.csv', /그 자리에 없어요/],
  ] as const) {
    const sheet = await readSheet(path.join(folder, name));
    assert.match(sheet.ok ? 'read' : sheet.message, message, name);
  }
  // Exactly 20 MB is still accepted; the case above is one byte longer.
  assert.equal((await read('limit.csv', Buffer.alloc(20 * 1024 * 1024, 'a'))).ok, true);
});

test('broken markup ends the reading instead of holding it up', async () => {
  // A million rows, cells and values that nobody closes. Looking for the closing tag anew from
  // each opening one would run through some 18 million characters every time and practically never
  // finish.
  const open = deflated('<row><c r="A1"><v>'.repeat(1_000_000));
  assert.deepEqual(
    await rowsOf(
      'open.xlsx',
      zip({ [SHEET]: open, 'xl/sharedStrings.xml': deflated('<si'.repeat(5_000_000)) }),
    ),
    [],
  );
});

test('delimited text', () => {
  // A quote inside a cell may open a quoted stretch or stand for inches. So x"1,2"y loses its
  // quotes and keeps the comma, while 28" 검정 keeps its sign and must not swallow the next cells.
  // Empty lines stay in as a row with one empty cell, which lets readSheet number the rows after
  // them.
  const cases: [string, string, string[][]][] = [
    ['tabs win only when there are more', 'a\tb\tc,d\n1,2', [['a', 'b', 'c,d'], ['1,2']]],
    ['a tie gives commas', 'a\tb,c', [['a\tb', 'c']]],
    ['quotes', '"a ""b""\r\n, c",x"1,2"y\n', [['a "b"\r\n, c', 'x1,2y']]],
    [
      'inches at the end of a cell',
      '28",x\n"a",28"',
      [
        ['28"', 'x'],
        ['a', '28"'],
      ],
    ],
    [
      'inches within a cell',
      '청바지 28" 검정,x\n"a","b"',
      [
        ['청바지 28" 검정', 'x'],
        ['a', 'b'],
      ],
    ],
    [
      'inches before a cell in quotes',
      '청바지 28" 검정,260,"129,000"',
      [['청바지 28" 검정', '260', '129,000']],
    ],
    ['texts that no spreadsheet shall take for numbers', '="0123",x', [['0123', 'x']]],
    ['line ends of every kind', 'a\r\nb\rc\n\nd,', [['a'], ['b'], ['c'], [''], ['d', '']]],
    ['an open quote runs to the end', 'a,"b\nc', [['a', 'b\nc']]],
    ['nothing', '', []],
  ];
  for (const [name, text, rows] of cases) assert.deepEqual(parseCsv(text), rows, name);
  // Forty commas would make 41 cells. The limit of 30 is the one that workbooks have.
  assert.equal(parseCsv(`${'x,'.repeat(40)}\n`)[0]?.length, 30);
  // Rows are limited as well, and empty ones count.
  assert.equal(parseCsv('\n'.repeat(25_000)).length, 20_000);
});

test('text files are read in the encodings that Korean programs save', async () => {
  // "똠방각하 뷁 힣, 상품€" as Windows writes it; the first, third from the end and last syllables are not in the older standard.
  const windows = Buffer.from('8c63b9e6b0a2c7cf2094ee20c6522cbbf3c7b0a2e6', 'hex');
  // Marks at the beginning decide between UTF-8 and UTF-16 and do not appear in the first cell.
  // Without a mark, UTF-8 and the Korean Windows encoding have to be told apart by the bytes. In
  // broken.csv, b0 opens a pair but a comma follows: the lone byte becomes one replacement sign
  // and the comma still divides the cells.
  const cases: [string, Buffer, string[][]][] = [
    ['windows.csv', windows, [['똠방각하 뷁 힣', '상품€']]],
    ['marked.csv', Buffer.from('\ufeff상품,값'), [['상품', '값']]],
    ['plain.CSV', Buffer.from('상품,값'), [['상품', '값']]],
    ['excel.txt', Buffer.from('\ufeff상품\t값', 'utf16le'), [['상품', '값']]],
    ['broken.csv', Buffer.from('b0a1ff2cb02cb0a1', 'hex'), [['가\ufffd', '\ufffd', '가']]],
  ];
  for (const [name, bytes, rows] of cases) assert.deepEqual(await rowsOf(name, bytes), rows, name);
});
