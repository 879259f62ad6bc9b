/** Which sizes of a product are left at its mall: the user pastes the product's address. */
import type { StockItem } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { showMsg } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import type { Screen } from '../../frame/screen.ts';
import { openSite } from '../../frame/site-view.ts';
import { $, api } from '../../frame/state.ts';
import { SOURCES } from './amounts.ts';
import { bindTable, paintStock, type Table } from './table.ts';

/**
 * Takes the place of the reply's own message when a failed look-up brings none.
 */
const FAILED = '재고를 읽지 못했어요.';

/**
 * The one state of this screen. It goes to paintStock as it stands, so `busy` and `loadingUrl`
 * must change together, which setLoading sees to.
 */
const SK: Table & { busy: boolean } = { rows: [], busy: false, loadingUrl: '' };

const field = () => $<HTMLInputElement>('skUrl');

export const stock: Screen = {
  bind() {
    bindTable();
    $('skForm').addEventListener('submit', event => {
      event.preventDefault();
      runStock();
    });
    $('skClear').addEventListener('click', clear);
    $('skBrand').addEventListener('change', paint);
    $('skFind').addEventListener('input', paint);
  },
  enter: async () => keep(await api.stockRows()),
  busy: () => SK.busy,
};

/**
 * The keys of this object become the labels of each row's buttons, and their order the order of
 * the buttons (see actsCell).
 */
const paint = () =>
  paintStock(SK, {
    '다시 조회': ({ url }) => runStock(url),
    열기: ({ url }) => {
      go('sourcing');
      openSite(url);
    },
    삭제: async ({ id }) => keep(await api.stockRemove(id)),
  });

/** A table that can't be told leaves the last one in sight. */
function keep(rows: StockItem[] | null): void {
  // null keeps the rows at hand, while an empty list replaces them and so empties the table.
  SK.rows = rows ?? SK.rows;
  paint();
}

async function clear(): Promise<void> {
  const isSure = await jwDialog('표 비우기', '조회한 상품 표를 모두 지울까요?', {
    ok: '표 비우기',
    cancel: '취소',
  });
  if (isSure) keep(await api.stockClear());
}

/** Without an address, that in the field. */
async function runStock(known?: string): Promise<void> {
  const address = known ?? field().value.trim();
  if (SK.busy) return;
  if (!/^https?:\/\//i.test(address)) {
    showMsg('skMsg', '상품 주소(https://…)를 1개 넣어 주세요.', 'warn');
    return;
  }
  // While warnBusy is awaited, another press may have started a look-up, so `busy` is read a
  // second time.
  if (!(await warnBusy('stock', '재고 조회')) || SK.busy) return;

  setLoading(address);
  showMsg('skMsg', '재고 조회 중…', 'run');
  const reply = await api.stockCheck(address);
  // The new rows must be in before setLoading(''), since that call paints: the other way round,
  // the old rows would stay in sight.
  if (reply.ok) SK.rows = reply.rows;
  setLoading('');
  if (!reply.ok) {
    showMsg('skMsg', reply.message || FAILED, 'warn');
    return;
  }
  // What was typed meanwhile stays.
  if (known === undefined && field().value.trim() === address) field().value = '';
  tellResult(reply.row);
}

function setLoading(address: string): void {
  // '' stands for no look-up, so one must not start with an empty address; the test for http(s) in
  // runStock rules that out.
  SK.busy = address !== '';
  SK.loadingUrl = address;
  $<HTMLButtonElement>('skGo').disabled = SK.busy;
  paint();
}

function tellResult({ title, sizes, from }: StockItem): void {
  // This call sets the look of the line; its blank text is replaced below by the two spans.
  showMsg('skMsg', ' ', 'ok');
  const name = document.createElement('span');
  name.className = 'noi18n';
  name.textContent = `${title} — `;
  const result = document.createElement('span');
  result.textContent = `${sizes.length}개 사이즈 (${SOURCES[from]})`;
  const line = document.createElement('span');
  line.append(name, result);
  $('skMsg').replaceChildren(line);
}
