/** Collects the user's own orders from the chosen malls, one after the other, into the table of purchases. */
import { change } from '../../../contract/change.ts';
import type { OfferedRow } from '../../../contract/orders.ts';
import type { OrderMall, OrdersAnswer, OrdersProgress } from '../../../contract/page.ts';
import { cnt, fmtNum } from '../../frame/format.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { recall, remember } from '../../frame/memory.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { groupOf } from '../../frame/platforms.ts';
import { $, api, el, S } from '../../frame/state.ts';
import { paintEb, paintOrderNote } from './buy-table.ts';
import { collectedRow, renewRow } from './collected.ts';
import { endJob, erpJob } from './job.ts';
import { collectedAs, EB_ORD_SHOPS, isShop, labelOf } from './shops.ts';
import { EB, hasContent, type Tile } from './state.ts';

/**
 * Reads the user's orders from the chosen malls in turn and puts them into the table of purchases.
 * EbOrders holds EB.ordBusy for the whole run and names the mall at work in EB.ordShop, which is
 * how ebOrdProgress knows whose news it gets. Each good answer goes through takeRows, which keeps
 * the rows already there; at the end tellEnd sums up in a toast and a notice, and ebOrdTable shows
 * the numbers by mall. The choice of malls and the folded state are remembered, and ebOrdPaint
 * draws the tiles from what EB holds.
 */
const EB_ORD_KEY = 'jw.erp.ordShops';
/**
 * '1' stands for folded; anything else, also nothing at all, for open.
 */
const FOLD = 'jw.erp.ordFold';
const FAILED = '가져오지 못했어요.';
const TAKEN_BACK = '취소·반품된 매입이 장부에 남아 있어요. [재고] 탭에서 지워 주세요.';
const LOGIN = '로그인 필요 — [플랫폼 로그인]에서 로그인해 주세요';

type Got = Extract<OrdersAnswer, { ok: true }>;

/** Nothing is left that another press would read. */
const isWhole = (answer: OrdersAnswer) => answer.ok && !answer.partial;

// ---- the choice ---------------------------------------------------------------------------------------------

export function recallShops(): void {
  try {
    // With nothing remembered, the empty text makes JSON.parse throw, which ends in the catch
    // below and leaves the choice as it was.
    const kept: unknown = JSON.parse(recall(EB_ORD_KEY) ?? '');
    // Checked before the set is cleared, so that a value of another shape does not cost the
    // present choice.
    if (!Array.isArray(kept)) return;
    EB.ordSel.clear();
    // A mall that is no longer offered is dropped here and does not come back with the next save.
    for (const shop of kept) if (isShop(shop)) EB.ordSel.add(shop);
  } catch {
    // Nothing was chosen yet.
  }
}

export function ebOrdSave(): void {
  remember(EB_ORD_KEY, JSON.stringify([...EB.ordSel]));
  ebOrdPaint();
}

export function toggleFold(): void {
  remember(FOLD, recall(FOLD) === '1' ? '0' : '1');
  ebOrdPaint();
}

// ---- the tiles ----------------------------------------------------------------------------------------------

const STATES = { reading: '읽는 중', done: '', fail: '실패' };

const tileOf = (shop: string): HTMLElement => {
  const state = EB.ordState.get(shop);
  // Without a state the class would end in a space; trim leaves plain 'erp-tile'.
  const tile = el('span', `erp-tile ${state?.state ?? ''}`.trim());
  tile.append(el('b', '', labelOf(shop)));
  // A text of its own goes before the general word of the state. 'done' has an empty word, so
  // without a text the tile shows just its name.
  const text = state && (state.text || STATES[state.state]);
  if (text) tile.append(el('small', '', text));
  return tile;
};

/**
 * Draws everything from EB and the remembered fold, so it can be called after any change to them,
 * in any order.
 */
export function ebOrdPaint(): void {
  const shops = [...EB.ordSel].filter(isShop);
  $('ebOrdCount').textContent = `${shops.length}/${EB_ORD_SHOPS.length}`;
  // Groups come in the order in which their first mall was chosen, and the malls within a group
  // keep their order too.
  const groups = Map.groupBy(shops, shop => groupOf({ id: shop, label: labelOf(shop) }));
  const blocks = [...groups].map(([group, members]) => {
    const block = el('div', 'erp-group');
    block.append(el('h3', '', group), ...members.map(tileOf));
    return block;
  });
  $('ebOrdMalls').replaceChildren(...blocks);

  const go = $<HTMLButtonElement>('ebOrdGo');
  // No start without a mall or during a run. The button to choose malls is locked during a run as
  // well.
  go.disabled = !shops.length || EB.ordBusy;
  go.textContent = EB.ordBusy ? '수집 중…' : '주문수집';
  $<HTMLButtonElement>('ebOrdPick').disabled = EB.ordBusy;

  const isFolded = recall(FOLD) === '1';
  $('ebOrdMalls').hidden = isFolded;
  $('ebOrdSum').hidden = !isFolded;
  $('ebOrdSum').textContent = shops.map(labelOf).join(' · ');
  $('ebOrdFold').textContent = isFolded ? '선택한 플랫폼 펴기' : '선택한 플랫폼 접기';
  $('ebOrdFold').ariaExpanded = String(!isFolded);
}

function setTile(shop: OrderMall, state: Tile['state'], text = ''): void {
  EB.ordState.set(shop, { state, text });
  // Both are read in one go, so the second tile follows the first. If it was not chosen, its state
  // is kept but not painted.
  if (shop === 'abcmart') EB.ordState.set('grandstage', { state, text });
  ebOrdPaint();
}

// ---- how it goes --------------------------------------------------------------------------------------------

const leftText = (seconds = 0) => {
  // No time, or none left, gives an empty list, which adds no separator when it is spread into the
  // notes.
  if (seconds <= 0) return [];
  // At least one second, so 0.3 is not told as 0. From there, 125 seconds become 2분 5초, and 45
  // stay 45초 without minutes.
  const rounded = Math.max(1, Math.round(seconds));
  const [minutes, rest] = [Math.floor(rounded / 60), rounded % 60];
  return [minutes ? `약 ${minutes}분 ${rest}초 남음` : `약 ${rest}초 남음`];
};

export function ebOrdProgress(event: OrdersProgress): void {
  const shop = EB.ordShop;
  // Outside a run no mall is set, and late news is dropped.
  if (!shop) return;
  const label = labelOf(shop);
  const { phase, orders = 0, done = 0, total = 0, pct, eta, year = 0 } = event;
  // Compared with undefined, because 0% is worth showing too.
  const percent = pct === undefined ? [] : [`${pct}%`];
  const say = (...notes: string[]) => showMsg('ebOrdMsg', notes.join(' · '), 'run');
  if (phase === 'read') {
    // Without a percentage the tile shows the number of lines read so far.
    setTile(shop, 'reading', percent[0] ?? `${fmtNum(orders)}줄`);
    const lines = fmtNum(orders);
    // The year counts back from today: 2 is told as orders from 2 to 3 years ago, and 0 adds
    // nothing.
    const count = year > 0 ? `${lines}줄 (${year}~${year + 1}년 전 주문)` : `${lines}줄`;
    const notes = [...percent, count, ...leftText(eta)].join(' · ');
    say([`${label} 주문 내역 읽는 중…`, notes].join(' '));
  } else if (phase === 'detail') {
    setTile(shop, 'reading', `결제 ${pct ?? 0}%`);
    const how = `${pct ?? 0}% (${fmtNum(done)}/${cnt(total)}, 한 건씩 간격을 두고 열어요)`;
    say(`${label} 주문 상세에서 실제 결제액 확인 중… ${how}`, ...leftText(eta));
  } else if (phase === 'relogin') {
    setTile(shop, 'reading', '다시 로그인');
    say(`${label} 로그인이 풀려 있어 저장된 계정으로 다시 로그인하는 중… (캡차·추가 인증이 나오면 멈춰요)`);
  } else if (phase === 'save') {
    setTile(shop, 'reading', '확인 중');
    say(`${fmtNum(orders)}줄 중 장부에 없는 주문을 고르는 중…`);
  }
}

// ---- the results --------------------------------------------------------------------------------------------

const notesOf = ({ repriced, arrived, remodel, detailNeed, detailRead, message }: Got) =>
  [
    repriced && `결제액 고침 ${fmtNum(repriced)}`,
    arrived && `도착 ${fmtNum(arrived)}`,
    remodel && `모델번호 채움 ${fmtNum(remodel)}`,
    detailNeed > detailRead && `결제 정보 못 읽음 ${fmtNum(detailNeed - detailRead)}`,
    message,
  ].filter(text => typeof text === 'string');

/**
 * A column takes its number out of one answer, so the same list serves a mall's line and the
 * total. The headings come from it too, which keeps heads and cells in step.
 */
interface Count {
  heading: string;
  of: (got: Got) => number;
  look?: string;
}
/** Between the platform and its state. */
const COUNTS: Count[] = [
  { heading: '읽은 주문', of: ({ read }) => read },
  { heading: '새 매입', of: ({ added }) => added, look: 'new' },
  { heading: '이미 장부', of: ({ dup }) => dup },
  { heading: '제외(취소·반품·0원)', of: ({ cancel, free }) => cancel + free },
];

/** Of one mall, or of several together. */
const countCells = (...got: Got[]) =>
  COUNTS.map(({ of, look = '' }) => {
    // One answer for a mall's line, several for the total: malls with 3 and 4 new purchases give
    // 7. No answers at all give 0.
    const count = got.reduce((sum, one) => sum + of(one), 0);
    // A zero gets no look of its own, so that only real numbers stand out.
    return el('td', count ? `n ${look}`.trim() : 'n', cnt(count));
  });

function ebOrdTable(results: [shop: OrderMall, answer: OrdersAnswer][]): void {
  const [table, head, body] = [el('table', 'tbl'), el('thead'), el('tbody')];
  const titles = el('tr');
  const counts = COUNTS.map(({ heading }) => el('th', 'n', heading));
  titles.append(el('th', '', '플랫폼'), ...counts, el('th', '', '상태'));
  head.append(titles);

  for (const [shop, answer] of results) {
    const line = el('tr', answer.ok ? '' : 'fail');
    // The line names both malls if the second was chosen too, as it has no line of its own.
    const isBoth = shop === 'abcmart' && EB.ordSel.has('grandstage');
    line.append(el('td', '', isBoth ? 'ABC마트·GRAND' : labelOf(shop)));
    if (answer.ok) {
      const state = el('td');
      // A partial answer is not called finished; its notes have to tell what is left.
      const ended = answer.partial ? [] : [answer.relogin ? '다시 로그인 후 완료' : '완료'];
      for (const text of [...ended, ...notesOf(answer)]) {
        // The separator goes in front of each text but the first, whichever of them that is.
        if (state.firstChild) state.append(' · ');
        state.append(el('span', '', text));
      }
      line.append(...countCells(answer), state);
    } else {
      const why = el('td', '', answer.login ? LOGIN : answer.message || FAILED);
      // The reason takes the place of the four counts and the state, that is five cells, which
      // fills the line beside the mall.
      why.colSpan = counts.length + 1;
      // The mall's own message can still be read here when the advice to log in is shown in its
      // stead.
      why.title = answer.message;
      line.append(why);
    }
    body.append(line);
  }
  if (results.length > 1) {
    // Failed malls have no numbers to add; they appear in the last cell of the total as a count.
    const got = results.flatMap(([, answer]) => (answer.ok ? [answer] : []));
    const failed = results.length - got.length;
    const line = el('tr', 'total');
    line.append(el('td', '', '합계'), ...countCells(...got), el('td', '', failed ? `실패 ${failed}곳` : ''));
    body.append(line);
  }
  table.append(head, body);
  // That there is nothing new is said if at least one mall was read to its end. After failures or
  // partial answers alone it would be a guess.
  const isRead = results.some(([, answer]) => isWhole(answer));
  const nothing = isRead ? [el('p', 'note', '새로 넣을 주문이 없어요.')] : [];
  // Looks at the whole table, so collected rows left from an earlier run count as well.
  const hasNew = EB.rows.some(({ _ord }) => _ord);
  const takenBack = results.flatMap(([, answer]) => (answer.ok ? answer.takenBack : []));
  $('ebOrdTable').replaceChildren(
    table,
    ...(hasNew ? [el('p', 'note unsaved')] : nothing),
    ...(takenBack.length ? [el('p', 'msg warn', TAKEN_BACK)] : []),
    ...takenBack.map(purchase => el('p', 'noi18n', purchase)),
  );
  // After the replacement above, because the note on unsaved rows has just been made anew and is
  // still without text.
  paintOrderNote();
  $('ebOrdTable').hidden = false;
}

// ---- collecting ---------------------------------------------------------------------------------------------

/** What was collected there before is offered again with the rest: it keeps what the user has put right. */
function takeRows(shop: OrderMall, rows: OfferedRow[]): void {
  // Rows of this mall by their option number, which is what tells one and the same purchase in two
  // readings.
  const before = new Map(
    EB.rows.flatMap(row => (row._ord?.shop === shop ? [[row._ord.option_no, row] as const] : [])),
  );
  // Rows of other malls and typed rows with content stay; blank lines go. Rows of this mall are
  // left out here and come back below if they are offered again.
  const others = EB.rows.filter(row => row._ord?.shop !== shop && (row._ord || hasContent(row)));
  const renewed = rows.flatMap(row => {
    const known = before.get(row.option_no);
    // Rows in EB.sending keep their values. For the others renewRow also notes what the mall says
    // now, so it must run once for each reading: a second call would find no difference.
    return known && !EB.sending.has(known) && renewRow(known, row) ? [known] : [];
  });
  // A known row stays the same object. What the mall said of it and whether it is being sent are
  // kept by object, and a copy would lose both.
  EB.rows = [...others, ...rows.map(row => before.get(row.option_no) ?? collectedRow(shop, row))];
  // A line in which somebody types would go on showing the old.
  const focused = document.activeElement as HTMLElement | null;
  if (renewed.length && $('ebRows').contains(focused)) focused!.blur();
  paintEb(renewed);
}

/** They were another account's. */
export function forgetOrders(): void {
  // Clears the states and the results but not the rows in EB.rows.
  EB.ordState.clear();
  $('ebOrdTable').hidden = true;
  showMsg('ebOrdMsg');
  ebOrdPaint();
}

export async function ebOrders(): Promise<void> {
  // Malls that are collected together turn into the same one, and the set then has it read once.
  const shops = [...new Set([...EB.ordSel].filter(isShop).map(collectedAs))];
  if (!shops.length) return showMsg('ebOrdMsg', '[수집 플랫폼]에서 쇼핑몰을 먼저 골라 주세요.', 'warn');
  // Looked at again after the wait, since another press may have started a run while warnBusy was
  // asking.
  if (EB.ordBusy || !(await warnBusy('erp', '리셀 ERP 주문수집')) || EB.ordBusy) return;
  EB.ordBusy = true;
  EB.ordState.clear();
  $('ebOrdTable').hidden = true;
  erpJob('ord', 'run', '주문수집 중…');
  const full = $<HTMLInputElement>('ebOrdFull');
  const results: [OrderMall, OrdersAnswer][] = [];
  const user = S.auth.email;
  for (const shop of shops) {
    // Set before the request, because progress may arrive as soon as it is under way.
    EB.ordShop = shop;
    setTile(shop, 'reading');
    showMsg('ebOrdMsg', `${labelOf(shop)} 주문 내역 화면을 여는 중…`, 'run');
    // The box is read for each mall, so ticking it during a run holds for the malls still to come.
    const answer = await api.erpOrders(shop, full.checked);
    // The answer belongs to the account that was left: it reaches neither the table nor the
    // results, and the malls that remain are not read.
    if (S.auth.email !== user) {
      // Set free before forgetOrders, whose painting would otherwise still show the buttons as
      // busy.
      change(EB, { ordBusy: false, ordShop: null });
      forgetOrders();
      return endJob('ord');
    }
    results.push([shop, answer]);
    if (answer.ok) {
      // Rows are taken over mall by mall, so what was read is in the table even if a later mall
      // fails.
      takeRows(shop, answer.rows);
      setTile(shop, 'done', `새 ${fmtNum(answer.added)}개`);
    } else setTile(shop, 'fail');
  }
  EB.ordBusy = false;
  EB.ordShop = null;
  // A full reading holds for one run and has to be ticked anew for the next.
  full.checked = false;
  showMsg('ebOrdMsg');
  tellEnd(results);
  ebOrdPaint();
  ebOrdTable(results);
}

function tellEnd(results: [OrderMall, OrdersAnswer][]): void {
  // Counts every collected row in the table, also those of an earlier run that are not yet in the
  // books.
  const rows = EB.rows.filter(({ _ord }) => _ord);
  // Rows to look at go before problems: with 5 rows and one failed mall the run is told as done,
  // and the failure stands in the table of results.
  if (rows.length) {
    erpJob(
      'ord',
      'done',
      '수집 완료',
      `주문수집이 끝났어요. 매입 표에 새 주문 ${fmtNum(rows.length)}줄을 올렸어요.`,
    );
    // These are rows that collectedRow left unticked for want of a model number, or that were
    // unticked since.
    const skipped = rows.filter(({ _skip }) => _skip).length;
    const why = skipped ? [`모델번호 없는 ${skipped}줄은 [등록] 체크를 뺐어요.`] : [];
    toast(['주문수집: 매입 표를 확인하고 [전표 등록]을 눌러 주세요.', ...why].join(' '));
    return;
  }
  // Partial answers count as well as failed ones. The first is told; the others can be seen in the
  // table.
  const unread = results.find(([, answer]) => !isWhole(answer));
  if (unread) {
    const [shop, { message }] = unread;
    const problem = `주문수집에 문제가 있어요. ${labelOf(shop)}: ${message || FAILED}`;
    erpJob('ord', 'fail', '수집 확인', problem);
    toast(problem);
    return;
  }
  // Reached when every mall was read to its end and no collected row is waiting.
  erpJob('ord', 'done', '수집 완료', '새 주문이 없어요.');
  toast('새 주문이 없어요.');
}
