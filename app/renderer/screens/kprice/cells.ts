/** The cells that the list of asks and the registration card share. */
import { change } from '../../../contract/change.ts';
import type { MarketSale, PricePlan, PriceRow, RegRow } from '../../../contract/page.ts';
import { cnt, dash, fmtNum, won } from '../../frame/format.ts';
import { el } from '../../frame/state.ts';

// ---- texts --------------------------------------------------------------------------------------------------

export const KP_STATE: Partial<Record<PriceRow['state'], string>> = {
  changing: '바꾸는 중…',
  done: '변경 완료',
  fail: '변경 실패',
  need: '바꿀 차례',
  deleting: '지우는 중…',
  delfail: '삭제 실패',
  conv: '바꾸는 중…',
  held: '경쟁 대기',
  remains: '입찰 남음',
  dropped: '변경 실패',
};

/**
 * Accepts positive finite numbers only. Null, 0, NaN and even the text `'5000'` become a dash, so
 * callers can pass on whatever they have.
 */
export const kpWon = (amount: unknown) =>
  typeof amount === 'number' && Number.isFinite(amount) && amount > 0 ? won(amount) : '—';

function kpDay(text: string): string {
  // As KREAM writes it: `26/12/07`.
  const [, short] = /^\d{2}\/(\d{2}\/\d{2})$/.exec(text) ?? [];
  // `26/12/07` leaves here as `12/07`, before `Date` could read the parts in another order.
  if (short) return short;
  // The day is that of the computer's time zone: `2026-03-05T20:00:00Z` gives `03/06` in Korea.
  const day = new Date(text);
  // A text that is no date is shown as it came, cut to ten characters.
  if (Number.isNaN(day.getTime())) return text.slice(0, 10);
  // `getMonth` counts from 0, hence the added 1.
  return [day.getMonth() + 1, day.getDate()].map(part => String(part).padStart(2, '0')).join('/');
}

/** `{model} {size}`, as the questions and answers name an ask. */
export const nameOf = ({ model, size, sizeShow }: { model: string; size: string; sizeShow?: string }) =>
  `${model} ${sizeShow || size}`.trim();

// ---- cells --------------------------------------------------------------------------------------------------

/** What stands in the cells of an ask's market. */
export const amountsOf = ({ normal, fast, f95, bid, plan }: PriceRow | RegRow) => [
  ...[normal, fast, f95, bid, plan?.rec],
];

export const wonCell = (amount: unknown) => el('td', '', kpWon(amount));

/**
 * Strings are appended as text, not read as HTML, so names and notes can be passed as they are.
 */
export const cellOf = (kind: string, ...parts: (Node | string)[]) => {
  const cell = el('td', kind);
  cell.append(...parts);
  return cell;
};

/**
 * The class `tick-row` is what the card's change listener looks for. The input is new, so its
 * default also decides whether it appears ticked.
 */
export function tickCell(label: string, checked: boolean): HTMLTableCellElement {
  const tick = el('input', 'tick-row');
  change(tick, { type: 'checkbox', ariaLabel: label, defaultChecked: checked });
  return cellOf('', tick);
}

export function buttonOf(act: string, text: string, title = ''): HTMLButtonElement {
  const button = el('button', 'btn sm', text);
  // A button inside a form would submit it without this type.
  button.type = 'button';
  // The click listener on the table body picks the action by this value.
  button.dataset.act = act;
  button.title = title;
  return button;
}
/**
 * Only shows a state, in its text and in `ariaPressed`; it doesn't flip by itself. With the label
 * `보관 전환` and on, it reads `보관 전환 ON`. Whoever handles the click has to store the new value and
 * redraw the row.
 */
export function switchOf(act: string, on: boolean, title: string, label = ''): HTMLButtonElement {
  const text = on ? 'ON' : 'OFF';
  const button = buttonOf(act, label ? `${label} ${text}` : text, title);
  button.ariaPressed = String(on);
  return button;
}

function pictureCell({ thumb }: PriceRow | RegRow): HTMLElement {
  const cell = el('td', 'c');
  // A missing picture still gives a cell, or the rest of the row would move one column to the
  // left.
  if (!thumb) return cell;
  const [frame, image] = [el('span', 'thumb m'), el('img')];
  change(image, { loading: 'lazy', alt: '', src: thumb });
  frame.append(image);
  cell.append(frame);
  return cell;
}

/** `notice` takes the place of the name: the last column, which tells how things went, may be out of sight. */
export function nameCell({ name }: PriceRow | RegRow, notice = ''): HTMLElement {
  // The class `noi18n` goes with the product's own name and is left out for a notice.
  const cell = cellOf(notice ? 'wrap notice' : 'noi18n wrap', el('span', 'two-lines', notice || dash(name)));
  // The title holds the text in full, for when two lines are too short for it.
  cell.title = notice || name;
  return cell;
}

/**
 * The most trades listed in one cell; `tradesCell` takes them from the front, in the order given.
 */
const TRADES = 3;

function kpSaleLine({ price, when, fast }: MarketSale): HTMLElement {
  const line = el('div', 'trade', fmtNum(price));
  if (fast) {
    const sign = el('span', '', '⚡');
    sign.title = '빠른배송 체결';
    line.append(sign);
  }
  // A trade without a time gets no separator either.
  if (when) line.append(' · ', kpDay(when));
  return line;
}
/** Without trades there is `none`. */
export const tradesCell = (sales: MarketSale[], none: string) =>
  cellOf('trades', ...(sales.length ? sales.slice(0, TRADES).map(kpSaleLine) : [none]));

/**
 * An ellipsis stands for a volume not yet known. Once it is known, a missing 30-day count is shown
 * as 0, and an estimated one gets `약` in front.
 */
const countCell = ({ vol }: PriceRow | RegRow) =>
  el('td', '', vol ? `${vol.mode === 'estimated' ? '약 ' : ''}${cnt(vol.n30 || 0)}` : '…');

/** What the server recommends; `offer`: a button takes it over. */
export function recCell(plan: PricePlan | null, offer: string, ...below: Node[]): HTMLTableCellElement {
  const cell = el('td', 'rec');
  cell.title = plan?.reason ?? '';
  // Without a plan there is an ellipsis. A plan shows its recommended price, failing that its
  // label, and failing that a dash.
  const head = plan ? (plan.rec ? kpWon(plan.rec) : plan.label || '—') : '…';
  // An empty `offer` means no button; otherwise the text becomes the button's title.
  if (offer) cell.append(buttonOf('rec', '넣기', offer));
  cell.append(el('b', '', head), ...below);
  return cell;
}

/** What both tables say in the same way, by its column. */
export const ALIKE = {
  picture: pictureCell,
  brand: ({ brand }: PriceRow | RegRow) => el('td', 'noi18n', dash(brand)),
  model: ({ model }: PriceRow | RegRow) => el('td', 'noi18n', dash(model)),
  count: countCell,
  fast: ({ fast }: PriceRow | RegRow) => wonCell(fast),
  f95: ({ f95 }: PriceRow | RegRow) => wonCell(f95),
};

/** Under a row's button: how its last order went. */
export function stateLine(text: string, { state, note }: Pick<PriceRow, 'state' | 'note'>): HTMLElement {
  // The pattern matches parts of a state, so `fail` covers `delfail` too. A new state whose name
  // contains one of these words turns into a warning. States such as `changing` get no tone, and
  // `trim` removes the space left behind.
  const tone = /fail|need|held|remains|dropped/.test(state) ? 'warn' : state === 'done' ? 'ok' : '';
  const line = el('small', `state ${tone}`.trim(), text);
  // The line itself is short; the note with the details appears on hovering.
  line.title = note;
  return line;
}
