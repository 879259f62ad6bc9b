/** What was bought in a period, as the ledger has it, and where each unit is now. */
import type { Ledger, LedgerGroup, LedgerItem } from '../../../contract/ledger.ts';
import { bySizeAsc } from '../../../contract/size-order.ts';
import { makeRange, usualRanges } from '../../frame/date-range.ts';
import { asOf, between, fmtNum, won } from '../../frame/format.ts';
import { whenBack } from '../../frame/health.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $ } from '../../frame/state.ts';
import { patiently } from '../../frame/waiting.ts';
import { bindBulk, ebSelPaint } from './bulk.ts';
import { ebFillShops, ebUpdate, fillList, listAsker, takeAmount } from './ledger-list.ts';
import { ebSetStatus } from './sale.ts';
import { EB } from './state.ts';
import { bindStockTable, type Control, type Field, paintLines, paintTicks } from './stock-table.ts';

const field = (id: string) => $<HTMLInputElement>(id);
const ask = listAsker();
let range: ReturnType<typeof makeRange>;

export function bindStock(): void {
  bindStockTable();
  bindBulk(ebLoad);
  range = makeRange({
    btn: 'ebStRange',
    txt: 'ebStRangeTxt',
    cal: 'ebStCal',
    from: 'ebStFrom',
    to: 'ebStTo',
    quick: usualRanges('ebStFrom', 'ebStTo'),
    first: 0,
    onQuick: ebLoad,
  });
  $('ebStForm').addEventListener('submit', event => {
    event.preventDefault();
    ebLoad();
  });
  for (const id of ['ebStShop', 'ebStStatus', 'ebStSort']) $(id).addEventListener('change', ebLoad);
  $('ebStGroups').addEventListener('click', ({ target }) => {
    const tab = (target as HTMLElement).closest<HTMLElement>('[data-group]');
    if (!tab) return;
    EB.group = tab.dataset.group as LedgerGroup | '';
    ebLoad();
  });
  $('ebStAll').addEventListener('change', () => {
    EB.chk = new Set(field('ebStAll').checked ? EB.items.map(({ id }) => id) : []);
    paintChoice();
  });
  $('ebStRows').addEventListener('change', ({ target }) => changed(target as Control));
}

// ---- the list -----------------------------------------------------------------------------------------------

const byText = (one: string, other: string) => (one < other ? -1 : Number(one > other));
const modelOf = ({ model, name }: LedgerItem) => model || name || '';

const ORDERS: Record<string, (one: LedgerItem, other: LedgerItem) => number> = {
  buy: (one, other) => byText(one.buy_date, other.buy_date) || one.id - other.id,
  model: (one, other) => byText(modelOf(one), modelOf(other)) || bySizeAsc(one, other) || one.id - other.id,
};

let awaited: Promise<boolean> | undefined;

/** True when the list is there as it was asked for. */
export function ebLoad(): Promise<boolean> {
  range.renew();
  awaited = load(showMsg);
  return awaited;
}

/** The user has not asked for it: it takes the place of no list that he waits for, and of no message. */
export async function ebRenew(): Promise<void> {
  for (let seen: typeof awaited; seen !== awaited; ) {
    seen = awaited;
    await seen;
  }
  await load(() => {});
}

async function load(say: typeof showMsg): Promise<boolean> {
  say('ebStMsg', '불러오는 중…', 'run');
  const shop = field('ebStShop').value;
  const reply = await patiently(
    ask({
      start: field('ebStFrom').value,
      end: field('ebStTo').value,
      shop,
      q: field('ebStQ').value.trim(),
      status: field('ebStStatus').value,
      group: EB.group,
    }),
  );
  if (!reply) return false;
  if (!reply.ok) {
    say('ebStMsg', reply.message || '장부를 불러오지 못했어요.', 'warn');
    whenBack(ebLoad);
    return false;
  }

  ebFillShops(reply);
  if (Object.keys(reply.statuses ?? {}).length) EB.statuses = reply.statuses;
  const labels = Object.entries(EB.statuses);
  fillList('ebStStatus', [['', '전체 상태'], ...labels]);
  fillList('ebBkStatus', [['', '상태 그대로'], ...labels]);
  // The last line of the chosen place is gone, and the place with it.
  if (field('ebStShop').value !== shop) return load(say);

  const order = ORDERS[field('ebStSort').value];
  EB.items = order ? reply.items.sort(order) : reply.items;
  const listed = new Set(EB.items.map(({ id }) => id));
  for (const id of EB.chk) if (!listed.has(id)) EB.chk.delete(id);
  if (reply.truncated) say('ebStMsg', '장부가 많아 최근 5,000개까지만 읽었어요.', 'warn');
  else say('ebStMsg');
  ebGroupTabs(reply.summary);
  ebPaintStock(reply.summary);
  $('ebStAt').textContent = asOf(Date.now());
  return true;
}

/** Another account has a ledger of its own. */
export function forgetStock(): void {
  EB.items = [];
  EB.chk.clear();
  $('ebStCard').hidden = true;
  paintLines();
  ebSelPaint();
}

const pieces = (count: number) => `${fmtNum(count)}개`;

function ebGroupTabs({ by_group = {} }: Ledger['summary']): void {
  const all = { count: 0, cost: 0 };
  for (const { count, cost } of Object.values(by_group)) {
    all.count += count;
    all.cost += cost;
  }
  for (const tab of $('ebStGroups').querySelectorAll<HTMLElement>('[data-group]')) {
    const group = tab.dataset.group as LedgerGroup | '';
    const { count, cost } = group ? (by_group[group] ?? { count: 0, cost: 0 }) : all;
    tab.classList.toggle('on', group === EB.group);
    tab.ariaPressed = String(group === EB.group);
    tab.querySelector('b')!.replaceChildren(...between([pieces(count), won(cost)], ' · '));
  }
}

const ON_SALE = ['kream_ask', 'kream_keep', 'poizon_ask', 'poizon_kp', 'poizon_df', 'other_ask'];

function ebPaintStock({ stock_count = 0, stock_cost = 0, by_status = {} }: Ledger['summary']): void {
  $('ebStCard').hidden = false;
  paintLines();
  paintChoice();
  const onSale = ON_SALE.filter(status => by_status[status]).flatMap((status, at) => [
    at ? ' · ' : '',
    EB.statuses[status]!,
    ' ',
    pieces(by_status[status]!),
  ]);
  $('ebStSum').replaceChildren(
    '총 재고(판매완료 제외)',
    ' ',
    ...between([pieces(stock_count), won(stock_cost)], ' · '),
    ...(onSale.length ? ['  |  ', '판매중', ': ', ...onSale] : []),
  );
}

function paintChoice(): void {
  paintTicks();
  field('ebStAll').checked = EB.items.length > 0 && EB.chk.size === EB.items.length;
  ebSelPaint();
}

// ---- changes in a line --------------------------------------------------------------------------------------

const SAVED_MS = 900;

async function ebSaveSale(
  item: LedgerItem,
  change: Partial<LedgerItem>,
  control: Control,
  failed = '저장하지 못했어요.',
): Promise<void> {
  const { value } = control;
  const reply = await ebUpdate([item.id], change);
  if (!reply.ok) {
    toast(reply.message || failed);
    return;
  }
  if (control instanceof HTMLInputElement) control.defaultValue = value;
  // The list may have been read anew.
  Object.assign(EB.items.find(({ id }) => id === item.id) ?? item, change);
  control.classList.add('saved');
  setTimeout(() => control.classList.remove('saved'), SAVED_MS);
}

const CHANGES: Record<Field, (item: LedgerItem, control: Control) => void> = {
  tick({ id }, control) {
    if ((control as HTMLInputElement).checked) EB.chk.add(id);
    else EB.chk.delete(id);
    paintChoice();
  },
  status(item, control) {
    const status = control.value;
    control.value = item.status;
    ebSetStatus(item, status, ebLoad);
  },
  sell_platform(item, control) {
    const sell_platform = (control.value || null) as LedgerItem['sell_platform'];
    ebSaveSale(item, { sell_platform }, control);
  },
  sell_price(item, control) {
    const isEmptied = !control.value.trim();
    const sell_price = takeAmount(control as HTMLInputElement);
    // A slip of the finger takes no price away.
    if (sell_price === null && !isEmptied) control.value = (control as HTMLInputElement).defaultValue;
    else ebSaveSale(item, { sell_price }, control);
  },
  memo(item, control) {
    ebSaveSale(item, { memo: control.value.trim() }, control, '메모를 저장하지 못했어요.');
  },
};

function changed(control: Control): void {
  const id = Number(control.closest('tr')?.dataset.id);
  const item = EB.items.find(item => item.id === id);
  if (item) CHANGES[control.name]?.(item, control);
}
