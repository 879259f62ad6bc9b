/** The cells that the list of asks and the registration card share, and the head above both. */
import { change } from '../../../contract/change.ts';
import type { MarketSale, PricePlan, PriceRow, RegRow } from '../../../contract/page.ts';
import { cnt, dash, fmtNum, won } from '../../frame/format.ts';
import { el } from '../../frame/state.ts';

// ---- the head -----------------------------------------------------------------------------------------------

type Head = [label: string, width: string, below?: string];
const GROUPS: [group: string, heads: Head[]][] = [
  [
    '상품 정보',
    [
      ['이미지', 'w-pic'],
      ['브랜드', 'w-brand'],
      ['모델번호', 'w-model'],
      ['상품명', ''],
      ['옵션', 'w-option'],
    ],
  ],
  [
    'KREAM 시세',
    [
      ['최근 거래', 'w-trades'],
      ['거래량', 'w-count', '30일'],
      ['즉시판매가', 'w-won'],
      ['최저가', 'w-won', '일반'],
      ['빠른배송', 'w-won'],
      ['빠른배송', 'w-won', '95점'],
    ],
  ],
  [
    '내 입찰',
    [
      ['내 입찰가', 'w-field'],
      ['정산가', 'w-sum'],
      ['추천가', 'w-rec'],
    ],
  ],
  [
    '최저가 자동 경쟁',
    [
      ['하한가', 'w-field'],
      ['상한가', 'w-field'],
      ['가격 단위', 'w-step'],
      ['최저가 경쟁', 'w-auto'],
    ],
  ],
];
const RIGHT = /w-(won|count|field|sum|rec)/;

/** `last` names the column of the buttons. */
export function putHead(body: HTMLElement, allId: string, allLabel: string, last: string): void {
  const [widths, groups, heads] = [el('colgroup'), el('tr'), el('tr')];
  widths.append(el('col', 'w-tick'));
  groups.append(el('th'));
  const all = el('input');
  change(all, { type: 'checkbox', id: allId, ariaLabel: allLabel });
  const tick = el('th', 'c');
  tick.append(all);
  heads.append(tick);
  for (const [group, own] of GROUPS) {
    const columns: Head[] = own === GROUPS.at(-1)![1] ? [...own, [last, 'w-last']] : own;
    const title = el('th', 'grp edge', group);
    title.colSpan = columns.length;
    groups.append(title);
    for (const [at, [label, width, below]] of columns.entries()) {
      const head = el('th', `${RIGHT.test(width) ? 'n' : ''} ${at ? '' : 'edge'} ${width}`, label);
      head.title = label;
      if (below) head.append(' ', el('small', '', below));
      heads.append(head);
      widths.append(el('col', width));
    }
  }
  const part = el('thead');
  part.append(groups, heads);
  body.closest('table')!.prepend(widths, part);
}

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
};

export const kpWon = (amount: unknown) =>
  typeof amount === 'number' && Number.isFinite(amount) && amount > 0 ? won(amount) : '—';

export function kpDay(text: string): string {
  // As KREAM writes it: `26/12/07`.
  const [, short] = /^\d{2}\/(\d{2}\/\d{2})$/.exec(text) ?? [];
  if (short) return short;
  const day = new Date(text);
  if (Number.isNaN(day.getTime())) return text.slice(0, 10);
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

export const wonCell = (amount: unknown, kind = '') => el('td', `n ${kind}`.trim(), kpWon(amount));

export const cellOf = (kind: string, ...parts: (Node | string)[]) => {
  const cell = el('td', kind);
  cell.append(...parts);
  return cell;
};

export function tickCell(label: string, checked: boolean): HTMLTableCellElement {
  const tick = el('input', 'tick-row');
  change(tick, { type: 'checkbox', ariaLabel: label, defaultChecked: checked });
  return cellOf('c', tick);
}

export function buttonOf(act: string, text: string, title = ''): HTMLButtonElement {
  const button = el('button', 'btn sm', text);
  button.type = 'button';
  button.dataset.act = act;
  button.title = title;
  return button;
}
export function switchOf(act: string, on: boolean, title: string, label = ''): HTMLButtonElement {
  const text = on ? 'ON' : 'OFF';
  const button = buttonOf(act, label ? `${label} ${text}` : text, title);
  button.ariaPressed = String(on);
  return button;
}

/** `notice` takes the place of the name: the last column, which tells how things went, may be out of sight. */
export function productCells(row: PriceRow | RegRow, notice = ''): HTMLTableCellElement[] {
  const { thumb, brand, model, name } = row;
  const picture = el('td', 'c edge');
  if (thumb) {
    const [frame, image] = [el('span', 'thumb m'), el('img')];
    change(image, { loading: 'lazy', alt: '', src: thumb });
    frame.append(image);
    picture.append(frame);
  }
  const title = el('td', notice ? 'wrap notice' : 'noi18n wrap');
  title.append(el('span', 'two-lines', notice || dash(name)));
  title.title = notice || name;
  return [picture, el('td', 'noi18n', dash(brand)), el('td', 'noi18n key', dash(model)), title];
}

const TRADES = 3;

function kpSaleLine({ price, when, fast }: MarketSale): HTMLElement {
  const line = el('div', 'trade', fmtNum(price));
  if (fast) {
    const sign = el('span', '', '⚡');
    sign.title = '빠른배송 체결';
    line.append(sign);
  }
  if (when) line.append(' · ', kpDay(when));
  return line;
}
/** Without trades there is `none`. */
export const tradesCell = (sales: MarketSale[], none: string) =>
  cellOf('edge trades', ...(sales.length ? sales.slice(0, TRADES).map(kpSaleLine) : [none]));

export const countCell = (vol: RegRow['vol']) =>
  el('td', 'n', vol ? `${vol.mode === 'estimated' ? '약 ' : ''}${cnt(vol.n30 || 0)}` : '…');

/** What the server recommends; `offer`: a button takes it over. */
export function recCell(plan: PricePlan | null, offer: string, ...below: Node[]): HTMLTableCellElement {
  const cell = el('td', 'n rec');
  cell.title = plan?.reason ?? '';
  const head = plan ? (plan.rec ? kpWon(plan.rec) : plan.label || '—') : '…';
  if (offer) cell.append(buttonOf('rec', '넣기', offer));
  cell.append(el('b', '', head), ...below);
  return cell;
}

/** Under a row's button: how its last order went. */
export function stateLine(text: string, { state, note }: Pick<PriceRow, 'state' | 'note'>): HTMLElement {
  const tone = /^(fail|delfail|need|held|remains)$/.test(state) ? 'warn' : state === 'done' ? 'ok' : '';
  const line = el('small', `state ${tone}`.trim(), text);
  line.title = note;
  return line;
}
