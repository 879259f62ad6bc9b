/** What the user reads in his chat, and how his words are read. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import type { SizeVerdict, VerdictSize } from '../../app/contract/server.ts';
import { type AlertContext, alertText } from '../../app/src/remote/telegram/alert-text.ts';
import { choiceIn, questionText } from '../../app/src/remote/telegram/question-text.ts';
import { cut } from '../../app/src/remote/telegram/wording.ts';
import { anItem } from '../auto/a-product.ts';

/**
 * The expected number is the place of the candidate, 0 means none of them, and null means that the
 * reply gives no choice. At most two digits are read, so 12345 becomes 12. A refusal has to be a
 * word of its own: NO gives 0, while "not sure", which begins with the same letters, gives null.
 */
const REPLIES: [reply: string, choice: number | null][] = [
  ['2번 상품으로 매칭해줘', 2],
  ['  3 ', 3],
  ['12345', 12],
  ['없어요', 0],
  ['NO', 0],
  ['not sure', null],
  ['음…', null],
];
test('a reply is read as a choice', () => {
  for (const [reply, choice] of REPLIES) assert.equal(choiceIn(reply), choice, reply);
});

// Lengths count UTF-16 units, and the shoe takes two of them: the first text is 4 long, so a cut
// at 3 would leave half a pair, and the whole sign goes. The family is three signs with joiners
// between them, 8 units in all. A cut at 5 falls after the first joiner, and nothing of the family
// may stay.
test('a text never ends in half a letter', () => {
  assert.equal(cut('신발👟', 3), '신발');
  assert.equal(cut('신발👨‍👩‍👧', 5), '신발');
  assert.equal(cut('신발👟', 4), '신발👟');
});

/**
 * The margin grows with the size, 200 giving 2,000 and 255 giving 2,550, so the order in which
 * sizes are shown can be foretold from their numbers.
 */
const row = (size: number, more: Partial<VerdictSize> = {}): VerdictSize => ({
  size: String(size),
  sell: 100_000,
  net_margin: size * 10,
  profitable: true,
  matched_mm: size,
  stock_qty: 3,
  in_stock: true,
  ...more,
});
const verdict = (sizes: VerdictSize[], more: Partial<SizeVerdict> = {}): SizeVerdict => ({
  pass: true,
  notify: true,
  sizes,
  ...more,
});
/**
 * The POIZON address is not a web address on purpose: the test of the links expects no line for
 * it.
 */
const about: AlertContext = {
  src: 'https://mall.example/1',
  shop: '무신사',
  via: 'auto',
  skip: [],
  kream: 'https://kream.co.kr/products/1',
  poizon: 'javascript:alert(1)',
};
const KREAM = { total_sales: 1200, none: false } as NonNullable<AutoItem['kream']>;
const lines = (item: Partial<AutoItem>, more: Partial<AlertContext> = {}) =>
  alertText(anItem(item), { ...about, ...more }).split('\n');

// Only a match called 'default' earns the line that asks for a check; a confirmed one and a
// missing one earn none.
test('an alert says whose price it may be, where only a guess has settled that', () => {
  const doubts = (match: string | null) =>
    lines({ kream: { ...KREAM, match }, stage2: { kream: verdict([row(260)]) } }).filter(line =>
      line.includes('매칭 확인 필요'),
    ).length;
  assert.deepEqual(['default', 'confirmed', null].map(doubts), [1, 0, 0]);
});

test('an alert shows the ten best sizes that can be bought now', () => {
  // Fourteen sizes can be bought with profit: these twelve, 320 and 330. Ten are shown, 320 first
  // with its margin of 9,000, then 255 down to 215. That leaves 210, 205, 200 and 330, the four of
  // the closing line.
  const many = Array.from({ length: 12 }, (_, at) => row(200 + at * 5));
  const others = [
    row(300, { stock_qty: 0, in_stock: false }),
    row(310, { profitable: false }),
    row(320, { stock_qty: null, net_margin: 9000, fast: true }),
    row(330, { stock_qty: 999, net_margin: 0 }),
  ];
  const shown = lines({ kream: KREAM, stage2: { kream: verdict([...many, ...others]) } });
  assert.ok(shown.includes('✅ KREAM · 거래 1,200건'));
  const first = shown.indexOf('  ⚡ 320 · 100,000원/+9,000원');
  // A quantity of null with the size in stock means that the number is unknown, so words stand in
  // its place.
  assert.equal(shown[first + 1]?.trim(), '수량 있음');
  assert.ok(shown.includes('  · 외 4개 사이즈'));
  assert.ok(!shown.some(line => /· 3[01]0 ·|일반 3[01]0/.test(line)));
  // A margin of 0 still counts as worth showing: 330 was left out above only because ten others
  // were better.
  const [only] = lines({ kream: KREAM, stage2: { kream: verdict([others[3]!]) } }).filter(line =>
    /330/.test(line),
  );
  assert.equal(only, '  일반 330 · 100,000원/+0원');
});

test('colours, volumes and trades stand beside their size', () => {
  // The first colour has the index 0, which becomes null, a quantity nobody knows. The others have
  // 1 to 7. Six of the eight are named, up to the one with 5, and the last two are only counted.
  const colors = ['검정', '흰색', '회색', '남색', '빨강', '파랑', '초록', '노랑'].map((c, at) => ({
    c,
    q: at || null,
  }));
  const text = lines({
    stock: [{ size: '265.5', qty: 9, avail: true, colors }],
    kream: {
      ...KREAM,
      trades: [
        { size: '260', price: 0, date: '1일 전', fast: false },
        { size: '265.5', price: 90_000, date: '3일 전', fast: true },
      ],
      vol: {
        mode: 'exact',
        total_30d: 9,
        sizes: [{ size: '265.5', count: 7, est_30d: 7, last_at: '', last_price: 1, last_fast: false }],
      },
    },
    stage2: { kream: verdict([row(265.5)]) },
  }).join('\n');
  assert.match(text, /재고 3 · 30일 7건\n\s+검정 있음 · 흰색 1 · .* · 파랑 5 외 2색\n/);
  // The trade at a price of 0 is left out before the numbering, so the second one in the list is
  // number 1.
  assert.match(text, /최근 KREAM 거래\n {2}1\) ⚡265\.5 · 90,000원 · 3일 전\n/);
});

test('a size has its colours under whatever name the market gives it, and KREAM’s own name stays whole', () => {
  const colors = [{ c: '검정', q: 2 }];
  // No stock entry is called "EU 42 (남성)": the colours are found through matched_mm, which is 265.
  // The size of KREAM has no such measure and therefore no colours, but its bracket stays.
  const text = lines({
    stock: [{ size: '265', qty: 2, avail: true, colors }],
    stage2: {
      poizon: verdict([row(265, { size: 'EU 42 (남성)' })]),
      kream: verdict([row(95, { size: '95(M)', matched_mm: null })]),
    },
  }).join('\n');
  assert.match(text, /· EU 42 · .*\n.*\n\s+검정 2\n/);
  assert.match(text, /일반 95\(M\) · /);
});

test('why a market is not worth it, and only links that are safe', () => {
  // Gives what follows the last dash in the line for KREAM, or undefined when there is no such
  // line, so a missing line fails the comparison as well.
  const why = (item: Partial<AutoItem>) =>
    lines(item)
      .find(line => line.startsWith('➖ KREAM'))
      ?.split('— ')
      .at(-1);
  assert.equal(
    why({ stage2: { kream: verdict([], { pass: false, notify: false }) } }),
    '조건 충족 사이즈 없음',
  );
  // The verdict passes and has a profitable size, yet does not notify: that is read as sold out.
  // With stock_unread the same silence must not be called sold out, as nobody knows.
  assert.equal(why({ stage2: { kream: verdict([row(1)], { notify: false }) } }), '수익 사이즈 모두 품절');
  assert.equal(
    why({ stage2: { kream: verdict([], { notify: false, stock_unread: true }) } }),
    '수익 사이즈 재고 확인 못 함',
  );
  assert.equal(why({ kream: { ...KREAM, none: true } }), 'KREAM에 없는 상품');
  assert.equal(why({ ln: { kream: 'fail1' } }), '판매량 기준 미달');
  const shown = lines({}).slice(-2);
  assert.deepEqual(shown, [
    '상품 보기: https://mall.example/1',
    'KREAM 보기: https://kream.co.kr/products/1',
  ]);
  assert.ok(!lines({ kream: KREAM }, { skip: ['kream'] }).some(line => line.includes('KREAM')));
});

test('however much there is to tell, the links stay whole', () => {
  // Ten sizes with six long colour names each, for two markets, are far more than fits. The lower
  // bound of 3,700 shows that no more is cut than needed, and the pattern that the cut falls
  // before the links.
  const colors = Array.from({ length: 6 }, (_, at) => ({ c: `아주 긴 이름을 가진 색상 ${at} 👟`, q: 1 }));
  const sizes = Array.from({ length: 10 }, (_, at) => row(200 + at * 5));
  const stock = sizes.map(({ size }) => ({ size: size!, qty: 3, avail: true, colors }));
  const text = alertText(anItem({ stock, stage2: { kream: verdict(sizes), poizon: verdict(sizes) } }), about);
  assert.ok(text.length > 3700 && text.length <= 3800);
  assert.match(text, /\n상품 보기: https:\/\/mall\.example\/1\nKREAM 보기: \S+$/);
});

test('a question counts on from the candidates of one market to those of the other', () => {
  const candidate = { brand: '나이키', thumb: '' };
  const text = questionText(
    anItem({ brand: '나이키', name: '덩크 로우', model_guess: 'DD1391' }),
    {
      q: '덩크',
      state: 'wait',
      pq: '덩크 로우',
      cands: [{ ...candidate, id: '1', name: '나이키 덩크 로우', price: 129_000 }],
      pcands: [{ ...candidate, spu: '2', full: 'DD1391-100', name: 'Dunk Low' }],
    },
    { src: 'http://mall.example', shop: '', pages: ['https://kream.co.kr/products/1'] },
  );
  // The brand is not written twice: the first name already begins with it, the second one gets it
  // put in front. The page at the same index as the candidate stands below it.
  assert.match(text, /\n1\) 나이키 덩크 로우 · 129,000원\n {3}https:\/\/kream\.co\.kr\/products\/1\n/);
  assert.match(text, /\nPOIZON에서 찾은 상품: 덩크 로우\n2\) 나이키 Dunk Low \(DD1391-100\)\n/);
  assert.ok(!text.includes('http://'));
});
