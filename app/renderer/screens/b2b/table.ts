/** The lines of the price list, those of the best model first. */
import type { B2bItem, B2bView } from '../../../contract/page.ts';
import { byScore, UNREAD, untradedFor, type WholesaleOffer } from '../../../contract/wholesale.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { dash, fmtNum } from '../../frame/format.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { pictureOf } from '../../product/listing.ts';

const B2_PF = { kream: 'KREAM', poizon: 'POIZON' };
const B2_ST: Record<B2bItem['status'], [text: string, tone: string]> = {
  wait: ['대기', 'off'],
  run: ['조회 중…', 'run'],
  done: ['완료', 'ok'],
  fail: ['실패', 'bad'],
};

type Line = B2bItem['lines'][number];
type Row =
  | { key: string; item: B2bItem; line: Line; place: number; isFirst: boolean }
  | { key: string; bad: B2bView['bad'][number] };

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
const counted = (count: number | null | undefined, isEstimated?: boolean) =>
  dash(count, () => `${isEstimated && count ? '약 ' : ''}${fmtNum(count)}`);
const others = (text: string, look = '') => ({ text, title: text, look: `noi18n ${look}` });

const b2Net = (net: number | null | undefined): Cell =>
  net == null ? { text: '—', look: 'n' } : { text: signedWon(net), look: `n ${toneOf(net)}` };

function b2NoTrade(offer: WholesaleOffer): Cell {
  const span = untradedFor(offer);
  const isShort = offer.no_trade_days !== undefined;
  return {
    text: `거래 없음(${span})`,
    look: 'n muted',
    title: `최근 ${span} 동안 이 사이즈 거래가 없어요(판매 대기 가격만 있어 순수익을 계산하지 않아요)${isShort ? ' — 거래가 많은 상품이라 체결 내역 한 화면이 이 기간만 덮어요' : ''}`,
  };
}

/** What the market pays, and what that leaves. */
function offerCells(market: keyof typeof B2_PF, { any_size, best, ...line }: Line): [Cell, Cell] {
  const offer = line[market];
  if (!offer) return [{ text: '—', look: 'n edge' }, b2Net(null)];
  const isTrade = offer.basis === 'trade';
  const price = `${b2Won(offer.sell)}${any_size ? ` (${offer.size})` : ''}`;
  const sell: Cell = { text: isTrade ? `${price} · 체결` : price, look: 'n edge' };
  if (isTrade) sell.title = `최근 체결가 기준(지금 호가 ${fmtNum(offer.ask)})`;
  const net = offer.no_trade ? b2NoTrade(offer) : b2Net(offer.net);
  return [sell, best === market ? { ...net, look: `${net.look} best` } : net];
}

/** A market that could not be read may well pay more than the line costs. */
function bestCell({ k_err, p_err }: B2bItem, { best }: Line): Cell {
  if (best) return { text: B2_PF[best], mark: 'chip' };
  const isOpen = Object.values(UNREAD).some(reason => reason === k_err || reason === p_err);
  return isOpen ? { text: '확인 필요', title: '확인 필요' } : { text: '수익 없음', look: 'muted' };
}

function statusCell(item: B2bItem, { size, matched }: Line): Cell {
  const { status, error, done, again, stage1_fail, k_err, p_err } = item;
  const [word, tone] = B2_ST[status];
  const tag = (text: string, tone: string, title = text) => ({
    ...{ text, title, look: 'state', mark: `tag ${tone}` },
  });
  if (status === 'fail') return tag(error || word, tone);
  if (status !== 'done' || !done) return tag(word, tone, '');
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

const NONE: Cell = {};

function cellsOf(row: Row): Cell[] {
  if ('bad' in row) {
    const { model, line, error } = row.bad;
    const cells = Array.from({ length: 19 }, () => NONE);
    cells[3] = others(dash(model), 'key');
    cells[5] = { text: `${line}번째 줄`, look: 'edge' };
    cells[18] = { text: error, mark: 'tag bad', title: error, look: 'state' };
    return cells;
  }
  const { item, line, place, isFirst } = row;
  const { done } = item;
  const once = (cell: Cell, isKnown = true) => (isFirst && isKnown ? cell : { look: cell.look });
  const best = bestCell(item, line);
  const sold = line.p_30d;
  return [
    once({ text: fmtNum(place), mark: `place${place === 1 ? ' top' : ''}`, look: 'c' }, done),
    once({ image: item.thumb, look: 'c edge' }),
    once(others(item.brand || (done ? '—' : ''))),
    once(others(item.model, 'key')),
    once(others(item.name)),
    { text: line.size || '전체 중 최고', look: 'edge' },
    { text: fmtNum(line.qty), look: 'n' },
    { text: b2Won(line.price), look: 'n' },
    ...offerCells('kream', line),
    { text: done ? counted(line.k_30d?.n, line.k_30d?.est) : '', look: 'n' },
    once(
      {
        text: counted(item.kream_sales),
        small: item.kream_30d === null ? '' : `30일 ${counted(item.kream_30d, item.kream_30d_est)}`,
        look: 'n',
      },
      done,
    ),
    ...offerCells('poizon', line),
    { text: done ? (sold ? `${sold.g} / ${sold.k}` : '—') : '', look: 'n' },
    once({ text: `${counted(item.poizon_30d_global)} / ${counted(item.poizon_30d_kr)}`, look: 'n' }, done),
    done ? { ...best, look: `edge ${best.look ?? ''}` } : { look: 'edge' },
    b2Net(done && line.size ? line.lot_net : null),
    statusCell(item, line),
  ];
}

// ---- drawing ------------------------------------------------------------------------------------------------

function draw({ text = '', look = '', title = '', mark, small, image }: Cell): HTMLTableCellElement {
  const cell = el('td', look.trim());
  if (title) cell.title = title;
  if (image) cell.append(pictureOf(image));
  else if (mark && text) cell.append(el('span', mark, text));
  else cell.textContent = text;
  if (small) cell.append(el('small', '', small));
  return cell;
}

/** What comes of a line, in sight however far one scrolls. */
const RESULT = [
  [16, 'market'],
  [17, 'lot'],
] as const;

let table: LongTable;
let rows: Row[] = [];

/** What each drawn line says: one that would say the same stays, with its picture and what the user has marked there. */
const said = new WeakMap<HTMLTableRowElement, string>();
let drawn = new Map<string | undefined, HTMLTableRowElement>();

function lineAt(at: number): HTMLTableRowElement {
  const row = rows[at]!;
  const cells = cellsOf(row);
  const text = JSON.stringify(cells);
  const old = drawn.get(row.key);
  if (old && said.get(old) === text) return old;
  const line = el('tr');
  line.dataset.key = row.key;
  line.append(...cells.map(draw));
  for (const [place, name] of RESULT) line.cells[place]!.classList.add('result', name);
  said.set(line, text);
  return line;
}

export function bindTable(): void {
  table = longTable($('b2Rows'), lineAt);
}

export function paintTable({ items, bad }: B2bView): void {
  const judged = byScore(items.filter(({ done }) => done));
  const ordered = [...judged, ...items.filter(({ done }) => !done)];
  rows = [
    ...ordered.flatMap((item, at): Row[] =>
      item.lines.map((line, nth) => {
        return { key: String(line.line), item, line, place: at + 1, isFirst: nth === 0 };
      }),
    ),
    ...bad.map((line): Row => ({ key: String(line.line), bad: line })),
  ];
  $('b2Card').hidden = !rows.length;
  drawn = new Map([...$<HTMLTableSectionElement>('b2Rows').rows].map(line => [line.dataset.key, line]));
  const lines = items.flatMap(item => item.lines);
  makeRoom($('b2Rows'), lines, ({ price, kream, poizon }) => [price, kream?.sell, poizon?.sell]);
  table.show(rows.length);
  drawn = new Map();
}
