/** The lines of the price list, those of the best model first. */
import type { B2bItem, B2bView } from '../../../contract/page.ts';
import { byScore, UNREAD, untradedFor, type WholesaleOffer } from '../../../contract/wholesale.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { type FixedColumn, putHead, putWidths, withRules } from '../../frame/columns.ts';
import { dash, fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { pictureOf } from '../../product/listing.ts';

/**
 * The keys are also the field names of the offers in a line and the values of its best, so
 * line[market] and B2_PF[best] both depend on their spelling.
 */
const B2_PF = { kream: 'KREAM', poizon: 'POIZON' };
/**
 * The second word becomes a class beside 'tag'. The Record type makes a new status without an
 * entry here a type error.
 */
const B2_ST: Record<B2bItem['status'], [text: string, tone: string]> = {
  wait: ['대기', 'off'],
  run: ['조회 중…', 'run'],
  done: ['완료', 'ok'],
  fail: ['실패', 'bad'],
};

type Line = B2bItem['lines'][number];
interface Judged {
  item: B2bItem;
  line: Line;
  /**
   * The rank of the model, counted from 1 and the same in all of its lines.
   */
  place: number;
  /** What is told of the item stands in its first line alone. */
  isFirst: boolean;
}
type Bad = B2bView['bad'][number];
/**
 * The two kinds are told apart by 'bad' in row, so Judged must not get a field of that name.
 */
type Row = { key: string } & (Judged | { bad: Bad });

/**
 * An empty object is a valid cell and draws a blank one. That is how "not known yet" differs from
 * a dash, which says that there is no figure.
 */
interface Cell {
  text?: string;
  look?: string;
  title?: string;
  /** The class of an element around the text. */
  mark?: string;
  small?: string;
  image?: string;
}

// ---- what stands in a cell ----------------------------------------------------------------------------------

const b2Won = (amount: number | null | undefined) => dash(amount, fmtNum);
/**
 * A count of 0 is never marked as estimated: 12 becomes '약 12', 0 stays '0'. A missing count is
 * left to dash().
 */
const counted = (count: number | null | undefined, isEstimated?: boolean) =>
  dash(count, () => `${isEstimated && count ? '약 ' : ''}${fmtNum(count)}`);
/**
 * The title repeats the text, so a name that is cut off by a narrow column can still be read in
 * full by pointing at it.
 */
const others = (text: string): Cell => ({ text, title: text, look: 'noi18n' });

const b2Net = (net: number | null | undefined): Cell =>
  net == null ? { text: '—' } : { text: signedWon(net), look: toneOf(net) };

/**
 * The test is for undefined and not for a falsy value, so a no_trade_days of 0 still counts as a
 * short span. The title then also says why the span is short. Both forms of it have their own
 * entry in words.ts.
 */
function b2NoTrade(offer: WholesaleOffer): Cell {
  const span = untradedFor(offer);
  const isShort = offer.no_trade_days !== undefined;
  return {
    text: `거래 없음(${span})`,
    look: 'muted',
    title: `최근 ${span} 동안 이 사이즈 거래가 없어요(판매 대기 가격만 있어 순수익을 계산하지 않아요)${isShort ? ' — 거래가 많은 상품이라 체결 내역 한 화면이 이 기간만 덮어요' : ''}`,
  };
}

type Market = keyof typeof B2_PF;

/**
 * Makes the price cell for one market. If any size will do, the size that the price belongs to is
 * added, as in '152,000 (270)'. A price based on the last trade is marked, and the current ask
 * goes into the title.
 */
const paysOn =
  (market: Market) =>
  ({ line }: Judged): Cell => {
    const offer = line[market];
    if (!offer) return { text: '—' };
    const price = `${b2Won(offer.sell)}${line.any_size ? ` (${offer.size})` : ''}`;
    if (offer.basis !== 'trade') return { text: price };
    return { text: `${price} · 체결`, title: `최근 체결가 기준(지금 호가 ${fmtNum(offer.ask)})` };
  };

/**
 * A size without trades shows that instead of a net amount, even if the offer carries one. The
 * mark for the best market is added to the tone and doesn't replace it, so the colour of the
 * amount stays.
 */
const leavesOn =
  (market: Market) =>
  ({ line }: Judged): Cell => {
    const offer = line[market];
    const net = offer?.no_trade ? b2NoTrade(offer) : b2Net(offer?.net);
    return line.best === market ? { ...net, look: `${net.look ?? ''} best` } : net;
  };

/** A market that could not be read may well pay more than the line costs. */
function bestCell({ item: { k_err, p_err, done }, line: { best } }: Judged): Cell {
  if (!done) return {};
  if (best) return { text: B2_PF[best], mark: 'chip' };
  // Only the reasons listed in UNREAD leave the question open. Any other reason counts as an
  // answer from the market, and the line is then called unprofitable.
  const isOpen = Object.values(UNREAD).some(reason => reason === k_err || reason === p_err);
  return isOpen ? { text: '확인 필요', title: '확인 필요' } : { text: '수익 없음', look: 'muted' };
}

/**
 * The first match wins: a failure, then a model not yet finished, then the notes, and last the
 * plain word. A re-checked model with a note therefore shows the note and not '다시 확인됨'.
 */
function statusCell({ item, line: { size, matched } }: Judged): Cell {
  const { status, error, done, again, stage1_fail, k_err, p_err } = item;
  const [word, tone] = B2_ST[status];
  // The title is the text itself by default, for long ones that get cut. Plain status words pass
  // '' and have none.
  const tag = (text: string, tone: string, title = text) => ({ text, title, mark: `tag ${tone}` });
  if (status === 'fail') return tag(error || word, tone);
  if (status !== 'done' || !done) return tag(word, tone, '');
  // Conditions that don't hold leave false, null or an empty string, which filter(Boolean)
  // removes. If KREAM alone failed with '로그인 필요', the tag reads 'KREAM 로그인 필요', a form that
  // words.ts builds for both markets.
  const notes = [
    stage1_fail && '1차 기준 미달',
    // Where no market was read, no sizes were compared.
    size && !matched && !(k_err && p_err) && '같은 사이즈 없음',
    k_err && `KREAM ${k_err}`,
    p_err && `POIZON ${p_err}`,
  ].filter(Boolean);
  if (notes.length) return tag(notes.join(' · '), 'warn');
  return again ? tag('다시 확인됨', tone) : tag(word, tone, '');
}

const soldCell = ({ item, line: { p_30d: sold } }: Judged): Cell => {
  // Blank until the model is judged; after that a dash means that the market gave no figure.
  if (!item.done) return {};
  return { text: sold ? `${sold.g} / ${sold.k}` : '—' };
};

/** In the first line of an item, once it is judged. */
const once =
  (cell: (judged: Judged) => Cell) =>
  (judged: Judged): Cell =>
    judged.isFirst && judged.item.done ? cell(judged) : {};

/**
 * Null means that the 30-day count isn't known, and the small line is left out. A count of 0 is
 * known and is shown as '30일 0'.
 */
const kreamTotal = ({ item: { kream_sales, kream_30d, kream_30d_est } }: Judged): Cell => ({
  text: counted(kream_sales),
  small: kream_30d === null ? '' : `30일 ${counted(kream_30d, kream_30d_est)}`,
});

/**
 * Unlike once(), this doesn't wait for a result: picture, brand, model and name stand there from
 * the start.
 */
const ofItem =
  (cell: (item: B2bItem) => Cell) =>
  ({ item, isFirst }: Judged): Cell =>
    isFirst ? cell(item) : {};

/**
 * A column without bad stays blank in an unreadable line.
 */
interface Column extends FixedColumn<(judged: Judged) => Cell> {
  /** What stands there where the line can't be read. */
  bad?: (line: Bad) => Cell;
}

const GOODS = { group: '상품 정보' };
const LIST = { group: '도매' };
const KREAM = { group: 'KREAM', look: 'n' };
const POIZON = { group: 'POIZON', look: 'n' };
const RESULT = { group: '결과' };
const PAYS = { width: 'calc(122px + var(--more, 0px))' };
const LEAVES = { heading: '순수익', width: 'var(--net)' };

/**
 * The order here is the order on the page for the heading, the widths and the cells alike;
 * lineAt() matches cells to columns by index.
 */
const COLUMNS = withRules<Column>([
  {
    group: '순위',
    heading: '',
    look: 'c',
    width: '38px',
    cell: once(({ place }) => ({ text: fmtNum(place), mark: `place${place === 1 ? ' top' : ''}` })),
  },
  { ...GOODS, heading: '이미지', look: 'c', width: '36px', cell: ofItem(({ thumb }) => ({ image: thumb })) },
  {
    ...GOODS,
    heading: '브랜드',
    width: '62px',
    cell: ofItem(({ brand, done }) => others(brand || (done ? '—' : ''))),
  },
  {
    ...GOODS,
    heading: '모델번호',
    look: 'key',
    width: '100px',
    cell: ofItem(({ model }) => others(model)),
    // The model number may be the very thing that is missing from such a line, so it can be a
    // dash.
    bad: ({ model }) => others(dash(model)),
  },
  { ...GOODS, heading: '상품명', width: '132px', grows: true, cell: ofItem(({ name }) => others(name)) },
  {
    ...LIST,
    heading: '옵션(사이즈)',
    width: '74px',
    cell: ({ line }) => ({ text: line.size || '전체 중 최고' }),
    // An unreadable line has no usable size, so this column tells where to find the line: number
    // 12 reads '12번째 줄'.
    bad: ({ line }) => ({ text: `${line}번째 줄` }),
  },
  {
    ...LIST,
    heading: '수량',
    look: 'n',
    width: '40px',
    cell: ({ line }) => ({ text: fmtNum(line.qty) }),
  },
  {
    ...LIST,
    heading: '도매가',
    look: 'n',
    width: 'calc(68px + var(--more, 0px))',
    cell: ({ line }) => ({ text: b2Won(line.price) }),
  },
  { ...KREAM, ...PAYS, heading: '판매가', cell: paysOn('kream') },
  { ...KREAM, ...LEAVES, cell: leavesOn('kream') },
  {
    ...KREAM,
    heading: ['사이즈', '30일 판매'],
    width: '66px',
    full: "이 사이즈의 최근 30일 판매량(거래 내역 기준, '약'은 추정)",
    cell: ({ item, line }) => (item.done ? { text: counted(line.k_30d?.n, line.k_30d?.est) } : {}),
  },
  {
    ...KREAM,
    heading: ['모델 누적', '30일'],
    width: '86px',
    full: '모델 전체 누적 거래량 · 최근 30일 판매량',
    cell: once(kreamTotal),
  },
  { ...POIZON, ...PAYS, heading: '노출가', cell: paysOn('poizon') },
  { ...POIZON, ...LEAVES, cell: leavesOn('poizon') },
  {
    ...POIZON,
    heading: ['사이즈 30일', '글로벌 / 한국'],
    width: '80px',
    full: '이 사이즈의 최근 30일 판매량: 글로벌 / 한국',
    cell: soldCell,
  },
  {
    ...POIZON,
    heading: ['모델 30일', '글로벌 / 한국'],
    width: '80px',
    full: 'POIZON 은 누적 판매량을 보여 주지 않아 모델 전체 최근 30일 판매량으로 보여요',
    cell: once(({ item }) => ({
      text: `${counted(item.poizon_30d_global)} / ${counted(item.poizon_30d_kr)}`,
    })),
  },
  { ...RESULT, heading: '추천', look: 'result market', width: '62px', cell: bestCell },
  {
    ...RESULT,
    heading: '총 순수익',
    look: 'n result',
    width: 'var(--net)',
    full: '이 사이즈를 엑셀 수량만큼 모두 팔았을 때의 순수익',
    // A line without a size shows a dash here, although paintSum() counts it by its best size. The
    // amounts in this column therefore needn't add up to the total above the table.
    cell: ({ item, line }) => b2Net(item.done && line.size ? line.lot_net : null),
  },
  {
    group: '상태',
    heading: '',
    look: 'state',
    width: 'var(--state)',
    cell: statusCell,
    bad: ({ error }) => ({ text: error, title: error, mark: 'tag bad' }),
  },
]);

// ---- drawing ------------------------------------------------------------------------------------------------

function draw({ text = '', look = '', title = '', mark, small, image }: Cell, column: string): HTMLElement {
  const cell = el('td', `${column} ${look}`.trim());
  if (title) cell.title = title;
  // A picture takes the place of any text. A model without one has an empty thumb and falls
  // through to an empty cell.
  if (image) cell.append(pictureOf(image));
  else if (mark && text) cell.append(el('span', mark, text));
  else cell.textContent = text;
  // Must come after the text, because setting textContent removes all that the cell already holds.
  if (small) cell.append(el('small', '', small));
  return cell;
}

let table: LongTable;
/**
 * lineAt() is given an index only and looks the row up here, so this has to be replaced before the
 * table is shown.
 */
let rows: Row[] = [];

/** What each drawn line says: one that would say the same stays, with its picture and what the user has marked there. */
const said = new WeakMap<HTMLTableRowElement, string>();
/**
 * The lines on the page by key, filled for the length of one paint. lineAt() calls made outside of
 * it find the map empty and build new lines.
 */
let drawn = new Map<string | undefined, HTMLTableRowElement>();

/**
 * Gives back the element already on the page if its key and its cells are unchanged, or else
 * builds a new one.
 */
function lineAt(at: number): HTMLTableRowElement {
  const row = rows[at]!;
  const cells = COLUMNS.map(({ cell, bad }) => ('bad' in row ? (bad?.(row.bad) ?? {}) : cell(row)));
  // The cells as text serve as the fingerprint. When a model moves from rank 3 to 2, its first
  // line differs and is rebuilt; its other lines don't show the rank and can stay.
  const text = JSON.stringify(cells);
  const old = drawn.get(row.key);
  if (old && said.get(old) === text) return old;
  const line = el('tr', 'bad' in row ? 'unread' : '');
  // paintTable() finds the line again by this key at the next paint.
  line.dataset.key = row.key;
  line.append(...cells.map((cell, at) => draw(cell, COLUMNS[at]!.look ?? '')));
  said.set(line, text);
  return line;
}

/**
 * Has to run once before the first paintTable(), which draws through the table made here. Heading,
 * widths and cells come from the same COLUMNS, so they can't drift apart.
 */
export function bindTable(): void {
  const frame = $('b2Rows').closest('table')!;
  putHead(frame, COLUMNS);
  putWidths(frame, COLUMNS);
  table = longTable($('b2Rows'), lineAt);
}

export function paintTable({ items, bad }: B2bView): void {
  // Only judged models are ranked; the others follow in the order of the list. If the third of
  // five is the only one done, it moves to the top and the rest keep their order.
  const judged = byScore(items.filter(({ done }) => done));
  const ordered = [...judged, ...items.filter(({ done }) => !done)];
  rows = [
    ...ordered.flatMap((item, at): Row[] =>
      item.lines.map((line, nth) => {
        // The key is the line's number in the list, not its place on the page, so a line is
        // recognised after the models are sorted anew. Models not yet judged get a place too, but
        // once() keeps it from being shown.
        return { key: String(line.line), item, line, place: at + 1, isFirst: nth === 0 };
      }),
    ),
    ...bad.map((line): Row => ({ key: String(line.line), bad: line })),
  ];
  $('b2Card').hidden = !rows.length;
  // Has to be read before show() changes the table body, or there would be no old lines left to
  // reuse.
  drawn = new Map([...$<HTMLTableSectionElement>('b2Rows').rows].map(line => [line.dataset.key, line]));
  // Room is made for the amounts of all lines, not just those drawn so far, so the columns needn't
  // change width while scrolling. An offer that is missing gives undefined.
  const lines = items.flatMap(item => item.lines);
  makeRoom($('b2Rows'), lines, ({ price, kream, poizon }) => [price, kream?.sell, poizon?.sell]);
  table.show(rows.length);
  // Lets go of the old elements, so lines that are no longer shown aren't kept in memory by this
  // map.
  drawn = new Map();
}
