/** The sizes of the product on the registration card. */
import type { RegRow } from '../../../contract/page.ts';
import { makeRoom } from '../../frame/amount-room.ts';
import { cellsOf } from '../../frame/columns.ts';
import { type LongTable, longTable } from '../../frame/long-table.ts';
import { $, api, el } from '../../frame/state.ts';
import { KR, krFind, krVal } from './card-state.ts';
import * as cells from './cells.ts';
import { columnsOf, putColumns } from './columns.ts';
import { bindFields, boundCells, type Field, kpUseRec, moneyField, type Owner } from './fields.ts';
import { bindHeld, renewRow, rowFor, whenReleased } from './held.ts';
import { kpSellCell } from './sale.ts';

/**
 * Draws one row for each size of the product on the card and carries the user's input into the
 * shared `KR` state. Typed amounts go through `owner.take` into `KR.draft`, ticks into `KR.chk`,
 * and button clicks are told apart by their `data-act`. A typed amount also asks the server for
 * new plans after a short pause, and the reply repaints the rows. Repaints go through `krPaint`,
 * which leaves the moment to `whenReleased`. `bindCardTable` has to run before the first paint,
 * because `paintNow` needs the `table` set there.
 */
let table: LongTable;

const owner: Owner = {
  instead: () => null,
  take(key, field, value) {
    // The draft is written first: both the room for amounts and the question to the server are
    // worked out from `KR.draft`. The rows are not repainted here, that comes with the server's
    // reply.
    krDraft(key, { [field]: value });
    fitAmounts();
    krReplan();
  },
};

/**
 * Hands over the amounts of all rows, typed ones included, so it has to run after a draft or the
 * rows change. The step is left out; its column has a fixed width.
 */
const fitAmounts = () =>
  makeRoom($('krRows'), KR.rows, row => [
    ...cells.amountsOf(row),
    ...[row.ask, krVal(row, 'price'), krVal(row, 'floor'), krVal(row, 'ceil')],
  ]);

/** `place` registers one size. */
export function bindCardTable(place: (keys: string[]) => void): void {
  const body = $<HTMLTableSectionElement>('krRows');
  // Comes before the listeners below: the id `krAll` is given to the head through `COLUMNS`, so
  // the box can be looked up only once the head is built.
  putColumns(body, COLUMNS);
  bindHeld(body, line => {
    // Looked up anew by key, since `krMerge` swaps the row objects. A line whose size is gone, or
    // that has left the page, is not renewed.
    const row = krFind(line.dataset.key!);
    if (row && line.isConnected) renewRow(line, krRow(row));
  });
  bindFields(body, owner);
  table = longTable(body, at => {
    const row = KR.rows[at]!;
    // The list holds what a row is drawn from apart from its key. `krDraft` stores a new object
    // for each edit, so a changed draft is a different object here.
    return rowFor(body, row.key, [row, KR.draft.get(row.key), KR.chk.has(row.key)], () => krRow(row));
  });
  $('krAll').addEventListener('change', () => {
    // Puts a new set in place of the old one, so nobody may hold on to `KR.chk`. Sizes without a
    // price are ticked as well; `krPlace` drops them later.
    KR.chk = new Set($<HTMLInputElement>('krAll').checked ? KR.rows.map(({ key }) => key) : []);
    krPaint();
  });
  body.addEventListener('change', ({ target }) => {
    const tick = target as HTMLInputElement;
    // Changes in the price fields bubble up to the same listener and must not count as ticks.
    if (!tick.matches('.tick-row')) return;
    const { key } = tick.closest('tr')!.dataset;
    if (tick.checked) KR.chk.add(key!);
    else KR.chk.delete(key!);
    // No repaint is needed: the box already shows its new state, and only the button and the box
    // for all sizes depend on it.
    krSelBtn();
  });
  body.addEventListener('click', ({ target }) => {
    const button = (target as HTMLElement).closest<HTMLElement>('[data-act]');
    const line = button?.closest('tr');
    const row = line && krFind(line.dataset.key!);
    // Clicks beside a button, or on a size that is no longer on the card, end here.
    if (!row) return;
    const { act } = button!.dataset;
    if (act === 'place') place([row.key]);
    // This button is drawn only for a plan with a recommended price, which is what the two
    // assertions rest on.
    if (act === 'rec') kpUseRec(line, row.plan!.rec!, krVal(row, 'floor'));
    if (act === 'conv') {
      // A size without a draft counts as off, so its first click stores `true`. The repaint is
      // needed because the button's own text says ON or OFF.
      krDraft(row.key, { conv: !KR.draft.get(row.key)?.conv });
      krPaint();
    }
  });
}

/**
 * Merges into what was entered before, so a new floor keeps the price. A field emptied to null
 * stays in the draft, and `krVal` then returns null instead of falling back to the row's own
 * value.
 */
const krDraft = (key: string, entered: Partial<Record<Field, number | null>> & { conv?: boolean }) => {
  KR.draft.set(key, { ...KR.draft.get(key), ...entered });
  krSelBtn();
};

/**
 * The count covers all ticked sizes, but one of them with a price is enough to enable the button.
 * With three ticked and one priced it shows 3 and can be pressed, and `krPlace` goes on with the
 * one. The length check keeps the box for all sizes clear on an empty card, where `every` alone
 * would be true.
 */
function krSelBtn(): void {
  const button = $<HTMLButtonElement>('krPlace');
  button.textContent = `선택 등록 ${KR.chk.size}`;
  button.disabled = ![...KR.chk].some(key => KR.draft.get(key)?.price);
  $<HTMLInputElement>('krAll').checked = KR.rows.length > 0 && KR.rows.every(({ key }) => KR.chk.has(key));
}

// ---- what the server recommends -----------------------------------------------------------------------------

const REPLAN_MS = 350;
let krTimer: ReturnType<typeof setTimeout> | undefined;
/**
 * Number of the latest question sent, by which a late reply is recognised.
 */
let asked = 0;

/** Soon, so that a burst of edits asks once. */
function krReplan(): void {
  // Each edit starts the wait again: edits at 0, 200 and 300 ms lead to one question at 650 ms.
  clearTimeout(krTimer);
  krTimer = setTimeout(async () => {
    // Counted when the question goes out. If the reply to question 1 arrives after question 2 was
    // sent, 1 differs from `asked` and the reply is dropped.
    const own = ++asked;
    const reply = await api.kregPlan(KR.rows.map(({ key }) => ({ key, ...KR.draft.get(key) })));
    // A later question knows better.
    if (own !== asked || !reply.ok || !reply.rows.length) return;
    for (const { key, plan } of reply.rows) {
      // The rows may have been replaced during the wait, so plans are matched by key and those for
      // absent sizes are skipped.
      const row = krFind(key);
      if (row) row.plan = plan;
    }
    krPaint();
  }, REPLAN_MS);
}

// ---- rows ---------------------------------------------------------------------------------------------------

export const krPaint = () => whenReleased(paintNow);

/**
 * Runs to the end even without rows, so that the button and the box for all sizes are brought up
 * to date as well.
 */
function paintNow(): void {
  $('krTable').hidden = KR.rows.length === 0;
  krSelBtn();
  fitAmounts();
  table.show(KR.rows.length);
}

const LATER = '등록한 뒤 아래 관리 표에서 켤 수 있어요(하한가·상한가 필요).';
const CONVERSION =
  '보관판매 전환 신청: 검수 보류(구매자 미구매)·검수 불합격으로 반송될 상품을 반송 대신 95점 합격으로 KREAM 창고에 보관해요. 켜고 등록하는 것만으로는 비용이 없고, 실제로 창고에 보관되면 30일마다 3,000원(첫 30일 무료)·회수 시 배송비 5,000원이 들어요.';

/**
 * Failed sizes and those to be checked are not over: their button stays enabled for another try.
 */
const isOver = ({ state }: RegRow) => state === 'changing' || state === 'done';

/**
 * The switch for competing is only a placeholder here, off and disabled, with its title saying
 * when it can be used. Partner rows get a second one for the conversion, locked once the size is
 * being placed or is done.
 */
function switches(row: RegRow): HTMLElement {
  const { key, seller } = row;
  const compete = cells.switchOf('', false, LATER);
  compete.disabled = true;
  if (seller !== 'partner') return cells.cellOf('', compete);
  const convert = cells.switchOf('conv', KR.draft.get(key)?.conv === true, CONVERSION, '보관 전환');
  convert.disabled = isOver(row);
  return cells.cellOf('', compete, convert);
}

const STATES: Partial<Record<RegRow['state'], string>> = {
  changing: '등록 중…',
  done: '등록 완료',
  fail: '등록 실패',
  need: '확인 필요',
};

function placeCell(row: RegRow): HTMLElement {
  const button = cells.buttonOf('place', '등록');
  button.disabled = isOver(row);
  const cell = cells.cellOf('last', button);
  // A state without a text in `STATES` is shown as it is.
  if (row.state) cell.append(cells.stateLine(STATES[row.state] ?? row.state, row));
  return cell;
}

/**
 * Each heading needs a cell of its own here, or the types don't fit. The spreads bring the shared
 * cells and the bound fields; the others are drawn from the row and from `KR`.
 */
const COLUMNS = columnsOf<RegRow>(
  {
    ...cells.ALIKE,
    tick: ({ key }) => cells.tickCell('이 사이즈 선택', KR.chk.has(key)),
    name: row => cells.nameCell(row),
    option: ({ size, sizeShow }) => cells.cellOf('', el('b', 'noi18n', sizeShow || size || '—')),
    // Without trades, a dash means the volume is known and an ellipsis that it is still missing.
    trades: ({ sales, vol }) => cells.tradesCell(sales, vol ? '—' : '…'),
    bid: row => kpSellCell(row, row.seller !== 'partner'),
    // Only a missing lowest price gives way to `ask`. A zero does not, and `kpWon` shows it as a
    // dash.
    normal: ({ normal, ask }) => cells.wonCell(normal ?? ask),
    price: row => cells.cellOf('', moneyField('price', krVal(row, 'price'))),
    payout: ({ plan }) => cells.cellOf('', el('b', '', cells.kpWon(plan?.payout))),
    rec: ({ plan }) => cells.recCell(plan, plan?.rec ? '추천가를 내 입찰가 칸에 넣어요.' : ''),
    ...boundCells(krVal),
    auto: switches,
    act: placeCell,
  },
  { tick: { all: { id: 'krAll', ariaLabel: '모든 사이즈 선택' } }, act: { heading: '등록' } },
);

function krRow(row: RegRow): HTMLTableRowElement {
  const line = el('tr', row.state === 'done' ? 'placed' : '');
  // The listeners and the renewal of held rows find their way back to the row by this key.
  line.dataset.key = row.key;
  line.append(...cellsOf(COLUMNS, row));
  return line;
}
