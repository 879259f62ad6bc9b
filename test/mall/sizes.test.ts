/** What sizes there are, how many and at what price, from what malls say in their different ways. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  colorBreak,
  colorOfOpt,
  colorSizes,
  rowsFromLabeled,
  stripColor,
} from '../../app/src/mall/colours.ts';
import { finishPx, minAddFor, priceIn } from '../../app/src/mall/option-price.ts';
import { rowsIn, withSurcharges } from '../../app/src/mall/page-reader/source.ts';
import { stockOf } from '../../app/src/mall/page-reader/spec.ts';
import * as pageReader from '../../app/src/mall/page-reader.ts';
import * as stockRows from '../../app/src/mall/product-reader/stock-rows.ts';
import type { RawStockRow } from '../../app/src/mall/records.ts';
import { toServer } from '../../app/src/mall/server-stock.ts';
import { AUCTION } from '../../app/src/mall/sites/auction.ts';
import { GMARKET } from '../../app/src/mall/sites/gmarket.ts';

test("an option's text tells what it costs more, or its whole price", () => {
  // A plus sign in brackets makes a surcharge, a bare amount a whole price. A number of pieces, an
  // amount as low as 900 and digits that are part of a longer number give neither.
  for (const [text, price] of [
    ['270 (+5,000원)', { add: 5000 }],
    ['270 ( + 500 )', { add: 500 }],
    ['270 5,000원', { px: 5000 }],
    ['270 / 139,000', { px: 139_000 }],
    ['270 (남은 수량 1,200개)', {}],
    ['270 900원', {}],
    ['품번 12345,678', {}],
    [null, {}],
  ] as const) {
    assert.deepEqual(priceIn(text), price, text ?? 'nothing');
  }
});

test('whole prices become what an option costs more than the cheapest', () => {
  // `finishPx` changes the rows it is given and returns the same array. The whole price must be
  // gone afterwards, so that nobody takes it for a surcharge.
  const adds = (rows: { px?: number; add?: number }[]) => {
    const done = finishPx(rows);
    assert.ok(done === rows && !rows.some(row => 'px' in row));
    return rows.map(({ add }) => add);
  };
  // 109,000 less the cheapest, 99,000, is 10,000. The cheapest rows get no `add` at all instead of
  // a 0.
  assert.deepEqual(adds([{ px: 99_000 }, { px: 109_000 }, { px: 99_000 }]), [undefined, 10_000, undefined]);
  // A price of 0 counts as the cheapest, so the other row costs the full 3000 more.
  assert.deepEqual(adds([{ px: 0 }, { px: 3000 }]), [undefined, 3000]);
  // Surcharges that were already there stay, save one too large to be believed; a price that is no
  // number gives none.
  assert.deepEqual(adds([{ add: 20_000_000 }, { add: 5000 }, { px: Number.NaN }]), [
    undefined,
    5000,
    undefined,
  ]);
});

test('the surcharge of a model is the least of those options that name it and are there', () => {
  const [dear, plain] = [
    { opt: 'DD1391-100 / 270', qty: 3, add: 5000 },
    { opt: 'CW2288-111 / 270', qty: 3 },
  ];
  // The model is found whatever its case and separators: "dd1391 100" finds DD1391-100. An empty
  // key names no model, so the cheapest option in stock decides, which is 0 here. A sold-out row
  // counts only where nothing is left: beside one in stock at 0 its 5000 is ignored, but with both
  // rows sold out it is the answer.
  for (const [rows, key, add] of [
    [[dear, plain], 'dd1391 100', 5000],
    [[dear, plain], 'XX0000', 0],
    [[dear, plain], '', 0],
    [
      [
        { ...dear, qty: 0 },
        { ...dear, add: 0 },
      ],
      'DD1391-100',
      0,
    ],
    [
      [
        { ...dear, qty: 0 },
        { ...plain, qty: 0 },
      ],
      'DD1391-100',
      5000,
    ],
    [[plain], 'CW2288-111', 0],
    [null, 'DD1391-100', 0],
  ] as const) {
    assert.equal(minAddFor(rows, key), add, `${key} among ${JSON.stringify(rows)}`);
  }
});

/** `size:count+surcharge`, `-` for a size that is there without a count. */
const brief = (rows: { size: string; qty: number | null; avail: boolean; add?: number }[]) =>
  rows.map(({ size, qty, avail, add }) => {
    // Only a count of 0 means that a size is gone; one without a count is there. Each list that
    // passes through here is held to that rule.
    assert.equal(avail, qty !== 0, size);
    return `${size}:${qty ?? '-'}${add ? `+${add}` : ''}`;
  });

test('the first row of a size stands, and only a later one without a count brings it back', () => {
  // A row is size, count and, where known, whole price; -1 stands for a size that is there without
  // a count. Such a row brings its price along: 270 is sold out at 99,000, comes back at 119,000
  // and so costs 20,000 more than 280 at 99,000. Counts end at 9999 and names at 30 characters.
  for (const [rows, sizes] of [
    [[['270', 3]], ['270:3']],
    [[[' 270 ', 12_000]], ['270:9999']],
    [[['270', -1]], ['270:-']],
    [
      [
        ['270', 0],
        ['270', -1],
      ],
      ['270:-'],
    ],
    [
      [
        ['270', 0],
        ['270', 5],
      ],
      ['270:0'],
    ],
    [
      [
        ['270', 3],
        ['270', -1],
      ],
      ['270:3'],
    ],
    [
      [
        ['', 3],
        ['270', Number.NaN],
      ],
      [],
    ],
    [
      [
        ['270', 1, 99_000],
        ['280', 1, 104_000],
      ],
      ['270:1', '280:1+5000'],
    ],
    [
      [
        ['270', 0, 99_000],
        ['270', -1, 119_000],
        ['280', 1, 99_000],
      ],
      ['270:-+20000', '280:1'],
    ],
    // The cheapest has no row of its own, but sets the price.
    [
      [
        ['270', 2, 119_000],
        ['270', 3, 99_000],
        ['280', Number.NaN, 89_000],
      ],
      ['270:2+30000'],
    ],
    [[['x'.repeat(35), 1]], [`${'x'.repeat(30)}:1`]],
  ] as [RawStockRow[], string[]][]) {
    // Page and interface readings have a `sizesFromRows` each. The same table goes through both,
    // so a change to one that the other doesn't share shows up here.
    assert.deepEqual(brief(pageReader.sizesFromRows(rows)), sizes);
    assert.deepEqual(brief(stockRows.sizesFromRows(rows)), sizes);
  }
  // No count at all: a mall's interface means that the size is there, a page has not told.
  assert.deepEqual(brief(stockRows.sizesFromRows([['270', null]])), ['270:-']);
  assert.deepEqual(pageReader.sizesFromRows([['270', null]]), []);
  // What a page returns may be no list at all; that gives no sizes rather than an exception.
  assert.deepEqual(pageReader.sizesFromRows('no list'), []);
  // Seventy different sizes, so it is the limit of 60 that shortens the list and not the dropping
  // of duplicates.
  const many = Array.from({ length: 70 }, (_, size): RawStockRow => [`${size}`, 1]);
  assert.equal(stockRows.sizesFromRows(many).length, 60);
});

/**
 * Derives `avail` from the count by the same rule that `brief` checks: null is there, 0 is not.
 */
const option = (opt: string, size: string, qty: number | null) => ({ opt, size, qty, avail: qty !== 0 });

test('what an option costs more may stand beside its name in the page alone', () => {
  // Three ways to write a surcharge: behind a sold-out mark in an option, behind colour and size,
  // and in an element of its own next to the size.
  const page = `<select><option value="1">270</option><option value="2" disabled>(품절) 280 (+10,000원)</option>
    <option>블랙/290 ( +5,000 )</option></select><li><b>300</b> <i class="more">(+1,000원)</i></li>`;
  // The third field is the whole price, unknown here, and the fourth the option's text. Only 290
  // has such a text, since the page names it together with its colour.
  const rows: RawStockRow[] = ['270', '280', '290', '300'].map(size => [
    size,
    1,
    null,
    size === '290' ? '블랙/290' : '',
  ]);
  const sizes = (rows: RawStockRow[]) => brief(stockRows.sizesFromRows(withSurcharges(rows, page)));
  const dearer = ['280:1+10000', '290:1+5000', '300:1+1000'];
  assert.deepEqual(sizes(rows), ['270:1', ...dearer]);
  // Without 270 the cheapest row left is 300 at +1,000. The surcharges must still be told from the
  // product's price: 280 stays at +10,000 and doesn't drop to +9,000.
  assert.deepEqual(sizes(rows.slice(1)), dearer, 'the size at the price of the product is not even listed');
  const known: RawStockRow[] = [['280', 1, 99_000]];
  // Rows that have a price already are returned as the very same array, and so are rows for which
  // the page names no surcharge, as with the delivery fee below.
  assert.equal(withSurcharges(known, page), known);
  assert.equal(withSurcharges(rows, '<b>배송비 (+3,000원)</b>'), rows);
  // Of which colour the page says it, its size alone doesn't tell.
  const coloured = ['블랙/270', '화이트/270'].map((opt): RawStockRow => ['270', 1, null, opt]);
  assert.equal(withSurcharges(coloured, '<li>270 (+9,000원)</li>'), coloured);
});

test('what is left in the dearer colour costs more, whether or not the other is still listed', () => {
  // One option as it stands in the page's source. With an empty `price` the field is left out
  // entirely, which is how the last case below makes the data silent about it.
  const gmarket = (colour: string, left: number, price: string) =>
    `{"OptionValue3":"","OptionValue2":"270","OptionValue1":"${colour}","InventoryCount":${left},"IsUnlimited":false${price && `,"OptionPrice":${price}`}}`;
  // The same mall with the price before the count and without a third value: the recipe's
  // expression has to read both orders.
  const early = (colour: string, left: number, price: string) =>
    `{"OptionValue2":"270","OptionValue1":"${colour}","OptionPrice":${price},"InventoryCount":${left},"IsUnlimited":false}`;
  const auction = (colour: string, left: number, price: string) =>
    `{"OrderText":"${colour}","OrderText2":"270","StockQty":${left}${price && `,"AddPrice":${price}`}}`;
  for (const [{ stock }, row] of [
    [GMARKET, gmarket],
    [GMARKET, early],
    [AUCTION, auction],
  ] as const) {
    const more = (...options: string[]) => {
      // The list item names another surcharge for the white one, 7,000. It may count only where
      // the data has none.
      const source = `<script>data=[${options}]</script><li>화이트/270 (+7,000원)</li>`;
      const rows = rowsIn(source, stockOf(stock!.html));
      // Sizes and options both come from the same rows. `colorSizes` splits them by colour, and
      // `minAddFor` with an empty key takes the least surcharge among those still there.
      const read = { sizes: stockRows.sizesFromRows(rows), optRows: stockRows.optionRowsOf(rows) };
      return minAddFor(colorSizes(read), '');
    };
    // The black one at 0 is sold out and so can't set the price; the white one's 10,000 does. With
    // two black ones left, as in the third check, it is 0 again.
    assert.equal(more(row('블랙', 0, '0'), row('화이트', 3, '10000')), 10_000);
    assert.equal(more(row('화이트', 3, '10000')), 10_000);
    assert.equal(more(row('블랙', 2, '0'), row('화이트', 3, '10000')), 0);
    // `early` writes its price field in any case, so an empty price would leave broken data rather
    // than a missing field.
    if (row !== early)
      assert.equal(more(row('블랙', 0, '0'), row('화이트', 3, '')), 7000, 'as the page says');
  }
});

test('an option behind a size has its own surcharge', () => {
  // Both rows have size 270, of which a list of sizes would keep the first only. The option rows
  // keep both, and 104,000 less 99,000 leaves 5000 for the black one.
  const rows: RawStockRow[] = [
    ['270', 1, 104_000, '블랙/270'],
    ['270', 2, 99_000, '화이트/270'],
  ];
  assert.deepEqual(
    stockRows.optionRowsOf(rows).map(({ opt, add = 0 }) => [opt, add]),
    [
      ['블랙/270', 5000],
      ['화이트/270', 0],
    ],
  );
});

test('colours are told from sizes', () => {
  // The colour is what remains of the option's text without its size; where the text is just the
  // size, nothing remains.
  for (const [opt, size, colour] of [
    ['블랙/270', '270', '블랙'],
    ['Midnight/270', '270', 'Midnight'],
    ['270', '270', ''],
  ] as const) {
    assert.equal(colorOfOpt({ opt, size }), colour);
  }
  // The colour may stand before or behind the size. A label without a size is returned whole, not
  // emptied.
  for (const [label, size] of [
    ['블랙 270', '270'],
    ['270_BLACK', '270'],
    ['BLACK', 'BLACK'],
    ['270', '270'],
  ] as const) {
    assert.equal(stripColor(label), size);
  }
  const sizes = [
    { size: '블랙 270', qty: 2, avail: true },
    { size: '270', qty: 1, avail: true },
  ];
  // Only a label that names more than the size becomes an option row, and it keeps the full label
  // as its text. The plain 270 has no colour to tell and is left out.
  assert.deepEqual(rowsFromLabeled(sizes), [option('블랙 270', '270', 2)]);
});

test('the stock of one colour, or of each', () => {
  const optRows = [
    option('블랙/250', '250', 2),
    option('블랙/260', '260', 0),
    option('화이트/250', '250', 5),
  ];
  // The totals over both colours: 7 of size 250 are 2 black and 5 white ones.
  const sizes = [
    { size: '250', qty: 7, avail: true },
    { size: '260', qty: 0, avail: false },
  ];
  assert.deepEqual(brief(colorSizes({ sizes, optRows }, '블랙')), ['250:2', '260:0']);
  assert.deepEqual(brief(colorSizes({ sizes, optRows })), ['블랙 250:2', '블랙 260:0', '화이트 250:5']);
  // For a colour that no option has, the very same list comes back, and so it does where there are
  // no option rows.
  assert.equal(colorSizes({ sizes, optRows }, '레드'), sizes);
  assert.equal(colorSizes({ sizes }), sizes);
  // Here the sizes are colours themselves; they must come through with their names and not be
  // stripped to nothing.
  const colours = ['블랙', '화이트'].map(size => ({ size, qty: 2, avail: true }));
  assert.deepEqual(brief(colorSizes({ sizes: colours })), ['블랙:2', '화이트:2']);
  // The same option twice is one option; without its text nobody knows.
  assert.deepEqual(brief(colorSizes({ sizes, optRows: [...optRows, optRows[0]!] }, '블랙')), [
    '250:2',
    '260:0',
  ]);

  // What a colour costs more is part of its price.
  const dearer = [...optRows.slice(0, 2), { ...optRows[2]!, add: 5000 }];
  assert.deepEqual(brief(colorSizes({ sizes, optRows: dearer }, '화이트')), ['250:5+5000']);
  // Without option rows the colour is read from the size's own label. It is taken off the name,
  // while count and surcharge stay.
  const named = [
    { size: '블랙 250', qty: 2, avail: true },
    { size: '화이트 250', qty: 5, avail: true, add: 5000 },
  ];
  assert.deepEqual(brief(colorSizes({ sizes: named }, '화이트')), ['250:5+5000']);

  // One colour alone is nothing to break down, hence null.
  assert.equal(colorBreak(optRows.slice(0, 2)), null);
  // Within a size the colours with more left come first, 5 before 2. One without a count comes
  // last, even behind a 0.
  assert.deepEqual(colorBreak([...optRows, option('화이트/260', '260', null)]), {
    250: [
      { c: '화이트', q: 5 },
      { c: '블랙', q: 2 },
    ],
    260: [
      { c: '블랙', q: 0 },
      { c: '화이트', q: null },
    ],
  });
});

test("the maker's server gets short sizes, clean texts and sound numbers", () => {
  for (const [row, sent] of [
    [{ size: '270' }, { size: '270', qty: null }],
    [
      { size: 'Air Force White 270', qty: 3 },
      { size: '270', qty: 3, opt: 'Air Force White 270' },
    ],
    [
      { size: 'Air Force White 270', qty: 3, opt: '화이트' },
      { size: '270', qty: 3, opt: '화이트' },
    ],
    [
      { size: '프리사이즈 한정 수량 상품', qty: 0 },
      { size: '사이즈 한정 수량 상품', qty: 0, opt: '프리사이즈 한정 수량 상품' },
    ],
    [
      { size: '<b>M</b>\n', qty: 1, add: 20_000_000 },
      { size: 'b M /b', qty: 1 },
    ],
  ] as const) {
    // A long label is cut to its size, or to its last 12 characters where none is found, and the
    // full label moves to `opt` unless that is taken. Angle brackets turn into spaces, which are
    // then trimmed and joined, and a surcharge of 20,000,000 is dropped.
    assert.deepEqual(toServer([row]), [sent]);
  }
  const colors = [
    { c: '블랙', q: 3 },
    { c: ' ', q: 1 },
    { c: '레드', q: -1 },
  ];
  const [row] = toServer([{ size: '270', qty: 3, colors }], true)!;
  // A colour with a blank name is left out; a count below 0 becomes null, meaning unknown, not
  // sold out.
  assert.deepEqual(row!.colors, [
    { c: '블랙', q: 3 },
    { c: '레드', q: null },
  ]);
  assert.equal(toServer(null), null);
});
