/** The user's books: purchases on their way in, what is in stock, and what the sales have left. */
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum } from '../../frame/format.ts';
import { hiddenLines } from '../../frame/hidden-lines.ts';
import { showMsg } from '../../frame/messages.ts';
import { loadPlatforms } from '../../frame/platforms.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, atLogout } from '../../frame/state.ts';
import { whileChoosing } from '../../frame/waiting.ts';
import { bindBuyTable, ebProblems, paintEb } from './buy-table.ts';
import { putTypedAway, recallTyped } from './draft.ts';
import { clearJobs, endJob } from './job.ts';
import { bindMatch } from './match.ts';
import {
  ebOrders,
  ebOrdPaint,
  ebOrdProgress,
  ebOrdSave,
  forgetOrders,
  recallShops,
  toggleFold,
} from './orders.ts';
import { bindSale } from './sale.ts';
import { ebSave } from './saving.ts';
import { bindSettle, esLoad, forgetSettle } from './settle.ts';
import { type BuyRow, EB, ebBlank, hasContent } from './state.ts';
import { bindStock, ebLoad, forgetStock } from './stock.ts';

const PANES = { buy: 'ebBuy', stock: 'ebStock', settle: 'ebSettle' };
type Pane = keyof typeof PANES;
const HINT =
  '한 줄 = 주문 1건(같은 상품·사이즈). 수량이 2개 이상이면 총 결제액을 개수만큼 나눠 장부에 1개씩 올라가요.';

let isReady = false;
let shown: Pane = 'buy';

export const erp: Screen = {
  bind() {
    bindBuyTable();
    bindStock();
    bindSale();
    bindMatch();
    bindSettle();
    recallShops();
    showMsg('ebMsg', HINT);
    api.onErpOrders(ebOrdProgress);
    $('ebOrdGo').addEventListener('click', ebOrders);
    $('ebOrdFold').addEventListener('click', toggleFold);
    $('ebAdd').addEventListener('click', addRow);
    $('ebPick').addEventListener('click', pickSheet);
    $('ebForm').addEventListener('click', saveForm);
    $('ebClear').addEventListener('click', clearTable);
    $('ebSave').addEventListener('click', ebSave);
    $('ebTabs').addEventListener('click', ({ target }) => {
      const { pane } = (target as HTMLElement).dataset;
      if (pane) ebPane(pane as Pane);
    });
    atLogout(() => {
      forgetBuy();
      forgetStock();
      forgetSettle();
      endJob('match');
    });
  },
  enter: () => initErpBuy(),
  busy: () => EB.ordBusy,
  pick: { chosen: EB.ordSel, changed: ebOrdSave },
};

function ebPane(pane: Pane): void {
  shown = pane;
  $('page-erp').dataset.pane = pane;
  for (const tab of $('ebTabs').querySelectorAll<HTMLElement>('[data-pane]')) {
    const isShown = tab.dataset.pane === pane;
    tab.classList.toggle('on', isShown);
    tab.ariaSelected = String(isShown);
    $(PANES[tab.dataset.pane as Pane]).hidden = !isShown;
  }
  load(pane);
}

function load(pane: Pane): void {
  if (pane === 'stock') ebLoad();
  if (pane === 'settle') esLoad();
}

/** For whoever knows that the ledger was changed elsewhere. */
export function stockChanged(): void {
  if (shown === 'stock') ebLoad();
}

async function initErpBuy(): Promise<void> {
  clearJobs();
  load(shown);
  if (!isReady) {
    isReady = true;
    await recallTyped();
    const malls = await api.platforms();
    EB.shops = malls.map(({ label }) => label).filter(label => label && !/kream|poizon/i.test(label));
    paintEb();
  }
  await loadPlatforms();
  ebOrdPaint();
}

/** What another account buys is for its own books. */
function forgetBuy(): void {
  putTypedAway();
  isReady = false;
  $('ebRows').replaceChildren();
  ebProblems([]);
  $('ebMsg').className = 'msg';
  showMsg('ebMsg', HINT);
  forgetOrders();
  clearJobs();
}

function addRow(): void {
  const last = EB.rows.at(-1);
  EB.rows.push(ebBlank(last && { buy_date: last.buy_date, shop: last.shop }));
  paintEb([]);
  $('ebRows').closest('.scroll')!.scrollTo(0, Number.MAX_SAFE_INTEGER);
}

async function clearTable(): Promise<void> {
  const count = EB.rows.filter(hasContent).length;
  const question = `표에 있는 ${fmtNum(count)}줄을 모두 지울까요?`;
  if (count && !(await jwDialog('표 비우기', question, { ok: '표 비우기', cancel: '취소' }))) return;
  EB.rows = [];
  EB.source = 'manual';
  ebProblems([]);
  paintEb();
  showMsg('ebMsg', '표를 비웠어요.', 'ok');
}

async function saveForm(): Promise<void> {
  const reply = await whileChoosing('ebForm', api.erpTemplate());
  if (reply.ok) showMsg('ebMsg', '양식을 저장했어요. 둘째 줄부터 채워서 [파일 올리기]로 올려 주세요.', 'ok');
  else if (!reply.canceled) showMsg('ebMsg', reply.message || '양식을 저장하지 못했어요.', 'warn');
}

async function pickSheet(): Promise<void> {
  const reply = await whileChoosing('ebPick', api.erpPick());
  if (!reply.ok) {
    if (!reply.canceled) showMsg('ebMsg', reply.message || '파일을 읽지 못했어요.', 'warn');
    return;
  }
  const { rows, bad, next, hidden, file, sources } = reply;
  if (rows.length && !(await maybeReplaced(rows.length))) return;
  ebProblems(bad.map(({ line, reason }) => `${line}번째 줄: ${reason}`));
  const said = [`${file}: ${fmtNum(rows.length)}줄을 읽었어요`];
  if (bad.length) said.push(`${bad.length}줄은 빠졌어요(표 아래)`);
  said.push(...hiddenLines(hidden));
  if (sources) said.push(`금액: ${sources.amounts.join(' + ')}`);
  if (sources && sources.pieces !== '수량') said.push(`수량: ${sources.pieces || '1개씩'}`);
  if (!rows.length) return showMsg('ebMsg', `${said.join(' · ')}.`, 'warn');
  if (next) said.push(`한 번에 500줄까지만, ${next}번째 줄부터는 칸 이름과 함께 새 파일로`);
  const tone = bad.length || next ? 'warn' : 'ok';
  showMsg('ebMsg', `${said.join(' · ')}. 확인한 뒤 [전표 등록]을 눌러 주세요.`, tone);

  const read = rows.map(row => {
    const texts = Object.entries(row).map(([name, value]) => [name, value === null ? '' : String(value)]);
    return ebBlank(Object.fromEntries(texts) as Partial<BuyRow>);
  });
  // A save may have begun while he chose the file.
  EB.rows = [...EB.rows.filter(row => EB.sending.has(row)), ...read];
  EB.source = 'csv';
  paintEb();
}

/** Nobody loses what he has typed or put right without a question. */
async function maybeReplaced(count: number): Promise<boolean> {
  const before = EB.rows.filter(hasContent).length;
  const question = `표에 있는 ${fmtNum(before)}줄을 지우고 파일의 ${fmtNum(count)}줄을 넣을까요?`;
  return !before || jwDialog('파일 올리기', question, { ok: '넣기', cancel: '취소' });
}
