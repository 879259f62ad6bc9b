/** What the lists of the ledger have in common: how they ask, their filters and their cells. */
import type { Ledger, LedgerItem, SalePlatform } from '../../../contract/ledger.ts';
import type { FixedColumn } from '../../frame/columns.ts';
import { dash, fmtNum, NO_AMOUNT } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { pictureCell } from '../../product/listing.ts';
import { ebInt, isAmount } from './state.ts';

/** The markets, as a sale names them. */
export const EB_PF: Record<SalePlatform, string> = { kream: 'KREAM', poizon: 'POIZON', other: '기타' };

/** Units of that state have a sale: its market, its price and its day. */
export const isSale = (status: string) => status === 'shipping' || status === 'sold';
export const NO_SALE = {
  sell_platform: null,
  sell_price: null,
  sell_fee: null,
  sell_date: null,
  sell_ship: 0,
};

// ---- asking and changing ------------------------------------------------------------------------------------

type Query = Partial<Record<'start' | 'end' | 'shop' | 'q' | 'status' | 'group' | 'by' | 'platform', string>>;
type Reply = Awaited<ReturnType<typeof api.erpItems>>;

let made = 0;
let last: Promise<unknown> = Promise.resolve();

/** Settled when the ledger knows all that was changed here. */
export const changesMade = () => last;

/** Changes reach the ledger in the order in which they were made. */
function inTurn<Answer>(send: () => Promise<Answer>): Promise<Answer> {
  made += 1;
  const answer = last.then(send);
  last = answer;
  return answer;
}
export const ebUpdate = (ids: number[], change: Record<string, unknown>) =>
  inTurn(() => api.erpUpdate(ids, change));
export const ebRemove = (ids: number[]) => inTurn(() => api.erpDelete(ids));

/** Asks for one list. No answer if that list was asked for again meanwhile; never one from before a change. */
export function listAsker(): (query: Query) => Promise<Reply | null> {
  let asked = 0;
  return async query => {
    const own = ++asked;
    for (;;) {
      await last;
      const before = made;
      const reply = await api.erpItems(query);
      if (own !== asked) return null;
      if (before === made) return reply;
    }
  };
}

// ---- filters ------------------------------------------------------------------------------------------------

type Choice = [value: string, label: string];

/** A list that offers the same as before is left alone: the user may be choosing. */
export function fillList(id: string, choices: Choice[]): void {
  const list = $<HTMLSelectElement>(id);
  const offered = JSON.stringify(choices);
  if (list.dataset.offered === offered) return;
  const { value } = list;
  list.dataset.offered = offered;
  list.replaceChildren(
    ...choices.map(([value, label]) => {
      const option = el('option', '', label);
      option.value = value;
      return option;
    }),
  );
  list.value = choices.some(([offered]) => offered === value) ? value : '';
}

const SHOP_FILTERS = ['ebStShop', 'esShop'];

export function ebFillShops({ shops }: Ledger): void {
  const choices = shops.map((shop): Choice => [shop, shop]);
  for (const id of SHOP_FILTERS) fillList(id, [['', '전체'], ...choices]);
}

/** An amount that was typed gets its digits grouped. What is none stays, so that nothing is saved in its place. */
export function takeAmount(field: HTMLInputElement): number | null {
  if (!isAmount(field.value)) {
    toast(NO_AMOUNT);
    return null;
  }
  const amount = ebInt(field.value);
  field.value = fmtNum(amount);
  return amount;
}

/** When the field is left. */
export function groupDigits(id: string, then = () => {}): void {
  const field = $<HTMLInputElement>(id);
  field.addEventListener('blur', () => {
    takeAmount(field);
    then();
  });
}

// ---- cells --------------------------------------------------------------------------------------------------

export const signOf = (amount = 0) => (amount > 0 ? 'plus' : amount < 0 ? 'minus' : '');

export const amountCell = (amount: number | null | undefined) =>
  el('td', (amount ?? 0) < 0 ? 'minus' : '', dash(amount, fmtNum));

const cellOf = (text: string | null | undefined, look = '') => {
  const cell = el('td', look, dash(text));
  cell.title = text ?? '';
  return cell;
};
export const textCell = (text: string | null | undefined) => cellOf(text, 'noi18n');

/** A column of the ledger's lists. `at`: the item's place there. */
export type ItemColumn = FixedColumn<(item: LedgerItem, at: number) => HTMLElement>;

export const PLACE: ItemColumn = {
  group: '',
  heading: '순번',
  look: 'n',
  width: '34px',
  cell: (_, at) => el('td', '', at + 1),
};
const GOODS = { group: '상품 정보' };
export const GOODS_COLUMNS: ItemColumn[] = [
  // Malls have a name in every language.
  { ...GOODS, heading: '소싱처', width: 'var(--place)', cell: ({ shop }) => cellOf(shop) },
  { ...GOODS, heading: '이미지', look: 'c', width: '34px', cell: pictureCell },
  { ...GOODS, heading: '브랜드', width: '66px', cell: ({ brand }) => textCell(brand) },
  { ...GOODS, heading: '모델번호', look: 'key', width: '100px', cell: ({ model }) => textCell(model) },
  { ...GOODS, heading: '상품명', width: 'var(--name)', grows: true, cell: ({ name }) => textCell(name) },
  { ...GOODS, heading: '옵션', width: '46px', cell: ({ size }) => textCell(size) },
];
/** These are wider while one of their amounts is long. */
export const WON = { look: 'n', width: 'calc(68px + var(--more, 0px))' };

export function emptyLine(columns: number, text: string): HTMLTableRowElement {
  const [line, cell] = [el('tr'), el('td', 'muted alone')];
  cell.colSpan = columns;
  cell.append(el('span', '', text));
  line.append(cell);
  return line;
}
