/** The settled sales of a range: asked for at once from what is known, then brought up to date from KREAM. */
import { change } from '../../../contract/change.ts';
import type { SaleKind, SalesRange } from '../../../contract/kream.ts';
import type { SalesUpdate, SalesView } from '../../../contract/page.ts';
import { makeRange, monthsByNow, rpDay, usualRanges } from '../../frame/date-range.ts';
import { cnt, fmtNum } from '../../frame/format.ts';
import { showMsg } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, S } from '../../frame/state.ts';
import { whileBusy, whileChoosing } from '../../frame/waiting.ts';
import { KSL } from './state.ts';
import { bindTable, paintKsl, paintTicks } from './table.ts';

/**
 * Stands in when a failed load brings no message of its own.
 */
const NOT_READ = '판매 내역을 읽지 못했어요.';
const NOT_SAVED = '저장하지 못했어요.';
/**
 * Shown on the first visit when the program remembers no earlier query, so the empty table
 * explains itself.
 */
const HINT = '기간을 고르고 [판매내역 조회]를 누르면 정산된 판매가 보여요.';
const NOTHING = '데이터 없음';
const LOOKING = 'KREAM 최신 내역 확인 중…';
const FIRST = '처음 한 번은 KREAM 전체 판매 내역을 읽어 와요(30초 안팎). 다음부터는 바로 보여요.';
const NOT_ALL = '아직 못 읽은 판매가 있어 합계가 모자라요. [판매내역 조회]를 한 번 더 누르면 이어서 읽어요.';
/**
 * For a load that brought rows but started no reading of KREAM: the rows are real, yet may be
 * behind. Without rows the same case shows NOTHING instead.
 */
const TAKEN = '다른 KREAM 작업 중이라 이 PC에 저장된 내역만 보여 드려요.';

/**
 * Typed as an input so that value and checked can be read. It is just a cast, so the id must
 * belong to an input element.
 */
const field = (id: string) => $<HTMLInputElement>(id);
/**
 * Stays unset until bind() has run. takeQuery and kslLoad use it without a check, so neither may
 * be called earlier.
 */
let range: ReturnType<typeof makeRange>;
/**
 * Whether the program has already been asked for its last answer. It lives as long as the page, so
 * coming back to the screen keeps what is shown instead of fetching it again.
 */
let isKnown = false;

// ---- the range ----------------------------------------------------------------------------------------------

/** Whoever sits at the phone may have asked for other sales: what is shown stands under its own range. */
function takeQuery({ start, end, kinds }: SalesRange, view: SalesView): void {
  // The days go into the fields first and range.sync() follows, because the range control was
  // given these same two fields. Assigning a value from code fires no change event, so the control
  // has to be told.
  [field('kslFrom').value, field('kslTo').value] = [start, end];
  range.sync();
  field('kslNormal').checked = kinds.includes('normal');
  field('kslStorage').checked = kinds.includes('storage');
  // In month view wanted() answers from KSL.months and ignores the date fields. Left there, the
  // screen would show rows of the query's days while the next load asked for other ones. Day view
  // reads the fields too, so it may stay.
  if (KSL.view === 'month') KSL.view = 'item';
  // Marking the page as queried also makes a slower answer in initKsales give way, and lets 'bg'
  // updates refresh the rows.
  change(KSL, { queried: true, kinds, lastQ: [start, end] });
  showRows(view);
}

/**
 * bind() wires the page and must come first, since it creates the range control; enter() then
 * decides between the lock and the table. After that there are two ways in for rows: kslLoad asks
 * for a range and gets what is known at once, and kslProgress receives later updates while KREAM
 * is being read. Both write to the shared KSL state and end in showRows, which draws it.
 */
export const ksales: Screen = {
  bind() {
    bindTable();
    // Registered before range exists, which works because kslProgress first waits for a timer:
    // bind() has no await, so it runs to its end before an update is handled. Take out that wait
    // and an early 'asked' update could meet an unset range.
    api.onKsales(kslProgress);
    range = makeRange({
      btn: 'kslRange',
      txt: 'kslRangeTxt',
      cal: 'kslCal',
      from: 'kslFrom',
      to: 'kslTo',
      quick: usualRanges('kslFrom', 'kslTo'),
      first: 1,
      // A quick range is a span of days, so month view has to be left before loading, or wanted()
      // would go on using KSL.months. Day view is kept.
      onQuick() {
        if (KSL.view === 'month') KSL.view = 'item';
        kslLoad();
      },
      // Months are kept in KSL.months and not in the date fields. Both assignments must come
      // before kslLoad, as wanted() reads them straight away.
      onMonths(start, end) {
        KSL.months = [start, end];
        KSL.view = 'month';
        kslLoad();
      },
    });
    $('kslForm').addEventListener('submit', event => {
      // Without this the browser would submit the form itself and load the page anew, losing the
      // state held in memory.
      event.preventDefault();
      kslLoad();
    });
    $('kslViews').addEventListener('click', ({ target }) => {
      // One listener serves the whole group. A click that lands on an element without data-view
      // gives undefined and is passed over. The cast below checks nothing, so the markup may only
      // carry 'item' or 'day'.
      const { view } = (target as HTMLElement).dataset;
      if (view) show(view as 'item' | 'day');
    });
    $('kslXlsx').addEventListener('click', () => kslSave('xlsx'));
    $('kslReceipt').addEventListener('click', () => kslSave('receipt'));
    $('kslAll').addEventListener('change', () => {
      // Ticks are kept by row key and not by checkbox, so this covers every loaded row, whether or
      // not it is drawn. Unticking puts an empty set in place. The table is painted in full
      // because all its ticks may change.
      KSL.chk = new Set(field('kslAll').checked ? KSL.rows.map(({ key }) => key) : []);
      paintKsl();
    });
    $('kslRows').addEventListener('change', ({ target }) => {
      const tick = target as HTMLInputElement;
      // The key sits on the table row, not on the checkbox. The two non-null assertions rely on
      // it: an input that fires change in here needs a surrounding tr with data-key.
      const { key } = tick.closest('tr')!.dataset;
      if (tick.checked) KSL.chk.add(key!);
      else KSL.chk.delete(key!);
      // One tick leaves the rows as they are, so only the ticks are brought up to date and not the
      // whole table.
      paintTicks();
    });
  },
  enter: () => initKsales(),
  // Read at the moment of the call, so it follows setSyncing without being told.
  busy: () => KSL.syncing,
};

/** The program may hold an answer that this page has not seen. */
async function initKsales(): Promise<void> {
  // The lock and the body are exact opposites and are set on each entry, before the early return,
  // so a login or logout since the last visit shows even when nothing is fetched.
  const { loggedIn } = S.auth;
  $('kslLock').hidden = loggedIn;
  $('kslBody').hidden = !loggedIn;
  if (!loggedIn || isKnown) return;
  // Set before the await, so that entering again while the answer is on its way doesn't ask a
  // second time. A visit while logged out returns earlier and leaves the question open for later.
  isKnown = true;
  // The query is split from the rest, which is then the plain view that takeQuery hands to
  // showRows.
  const { query, ...view } = await api.ksalesRows();
  // During the wait the user may have started a search that has finished, or an 'asked' update may
  // have come in. Either sets KSL.queried, and this older answer must not overwrite the newer rows
  // and fields.
  if (KSL.queried) return;
  if (!query) return showMsg('kslMsg', HINT);
  takeQuery(query, view);
}

function show(view: 'item' | 'day'): void {
  // Has to be read before the view is overwritten. Rows loaded for months belong to another range
  // than the date fields, so leaving month view means loading again. Between item and day the same
  // rows serve, and a repaint will do.
  const wasMonth = KSL.view === 'month';
  KSL.view = view;
  if (wasMonth) kslLoad();
  else paintKsl();
}

function showRows({ rows, gap }: SalesView): void {
  // The rows go into KSL before painting, since paintKsl is given nothing and draws from the
  // shared state. Ticks are left alone here: updates during a reading keep them, and only kslLoad
  // clears them.
  change(KSL, { rows, gap });
  paintKsl();
}

// ---- loading ------------------------------------------------------------------------------------------------

function wanted(): [start: string, end: string] {
  // Taken once, so both ends of the range come from the same moment even when midnight passes in
  // between.
  const today = new Date();
  // With no months chosen yet, the range is this year so far: month index 0 is January, so on 9
  // May it runs from 1 January to 9 May.
  if (KSL.view === 'month') {
    return KSL.months
      ? monthsByNow(KSL.months, today)
      : [rpDay(new Date(today.getFullYear(), 0, 1)), rpDay(today)];
  }
  // A missing end means a single day: a start of the 3rd with an empty end gives the 3rd to the
  // 3rd. A missing start is passed on as an empty string, which kslLoad turns away.
  const start = field('kslFrom').value;
  return [start, field('kslTo').value || start];
}

async function kslLoad(): Promise<void> {
  // Both calls come before wanted(), which reads the date fields that the range control works on.
  // Reading first could miss days that renew() brings up to date.
  range.close();
  range.renew();
  const [start, end] = wanted();
  // Built in a fixed order from the two checkboxes: both ticked gives ['normal', 'storage'],
  // storage alone gives ['storage'], and neither gives an empty list, which is refused below.
  const kinds: SaleKind[] = [
    ...(field('kslNormal').checked ? (['normal'] as const) : []),
    ...(field('kslStorage').checked ? (['storage'] as const) : []),
  ];
  // Both refusals return before KSL is touched or a request is sent, so the earlier rows and their
  // query stay as they were.
  if (!start) return showMsg('kslMsg', '조회 기간을 골라 주세요.', 'warn');
  if (!kinds.length) return showMsg('kslMsg', '일반 판매나 보관 판매 중 하나 이상 체크해 주세요.', 'warn');
  // What is looked for just now may be of the other kind alone.
  KSL.isWanted ||= KSL.syncing && kinds.some(kind => !KSL.kinds.includes(kind));
  showMsg('kslMsg');
  const reply = await whileBusy('kslLoad', api.ksalesLoad({ start, end, kinds }));
  // On failure the rows, the ticks and the last query are kept. They still belong together, and
  // only the message changes.
  if (!reply.ok) return showMsg('kslMsg', reply.message || NOT_READ, 'warn');

  // What the rows are of: the server may have granted less than was asked for.
  const { query } = reply;
  // The kinds kept here also decide about the next search: if ['normal'] was granted and is still
  // being read, a search for both kinds finds 'storage' missing and sets KSL.isWanted. Storing the
  // requested kinds would hide that gap.
  change(KSL, { queried: true, kinds: query.kinds, lastQ: [query.start, query.end] });
  // Comes before the rows are shown, because kslProgress goes by this flag: while it is on, 'bg'
  // updates are passed over and 'rows' updates may change the message.
  setSyncing(reply.syncing);
  // The new answer may lack rows that were ticked before, so a search starts with no ticks. It
  // must precede showRows, or the old ticks would be drawn once more.
  KSL.chk.clear();
  showRows(reply);
  const hasRows = reply.rows.length > 0;
  // The message depends on whether KREAM is being read now. If not, the answer is final for the
  // moment: stored rows get TAKEN, none gets NOTHING. If so, the very first reading gets its own
  // notice because it takes longer, whether or not rows are there already.
  if (!reply.syncing) {
    if (hasRows) showMsg('kslMsg', TAKEN, 'warn');
    else showMsg('kslMsg', NOTHING, 'ok');
  } else if (reply.first) showMsg('kslMsg', FIRST, 'run');
  else showMsg('kslMsg', hasRows ? LOOKING : `${LOOKING} (아직 데이터 없음)`, 'run');
}

function setSyncing(on: boolean): void {
  // The flag and the button change together, so go through here instead of setting KSL.syncing
  // directly. Disabling the button doesn't stop every load: quick ranges, months and leaving month
  // view still call kslLoad, which is why KSL.isWanted exists.
  KSL.syncing = on;
  $<HTMLButtonElement>('kslLoad').disabled = on;
}

/** Thousands of rows have just been read; drawing them at once would hold the page. */
const breath = () => new Promise(done => setTimeout(done));

/**
 * Handles what the program reports by itself. 'bg' is just a hint to fetch the rows again, 'asked'
 * brings another query with its rows, 'rows' is an interim state and 'synced' ends the reading.
 * KSL is looked at after the wait, so the decision rests on the state at that time and not on the
 * one when the update arrived.
 */
async function kslProgress(update: SalesUpdate): Promise<void> {
  await breath();
  if (update.phase === 'bg') {
    // Before a first query there is no range to refresh. During a reading the 'rows' and 'synced'
    // updates bring the rows themselves, so fetching them here would be double work.
    if (KSL.queried && !KSL.syncing) showRows(await api.ksalesRows());
    return;
  }
  // Goes through takeQuery and not showRows, since the fields, checkboxes and view must change
  // along with the rows.
  if (update.phase === 'asked') return takeQuery(update.query, update);
  if (update.phase === 'synced') {
    // Released before the waiting search starts. kslLoad tests KSL.syncing, and with the flag
    // still on it could put the same search down as wanted again.
    setSyncing(false);
    // A search made during the reading asked for a kind that reading did not cover. It is run now
    // with the fields as they stand, and the return skips the rows of the finished reading.
    if (KSL.isWanted) {
      // Must be cleared before kslLoad, which uses ||= and so never turns it off. Left on, the end
      // of each reading would start another one.
      KSL.isWanted = false;
      return kslLoad();
    }
  }
  showRows(update);
  // Taken from this update, not from KSL. At the end of a reading the first matching case wins: an
  // error, then an incomplete reading, then an empty result.
  const hasRows = update.rows.length > 0;
  if (update.phase === 'rows') {
    // Replaces the long notice of a first reading as soon as there are rows to look at. Without
    // rows the earlier message stays, so the wait remains explained.
    if (KSL.syncing && hasRows) showMsg('kslMsg', LOOKING, 'run');
  } else if (update.error) {
    // An error doesn't take the stored rows away. If there are some, the message adds that they
    // are shown, otherwise the error stands alone.
    showMsg(
      'kslMsg',
      hasRows ? `${update.error} (이 PC에 저장된 내역까지 보여 드려요)` : update.error,
      'warn',
    );
  } else if (update.isCut) showMsg('kslMsg', NOT_ALL, 'warn');
  else if (!hasRows) showMsg('kslMsg', NOTHING, 'ok');
  else if (KSL.view !== 'month') showMsg('kslMsg');
}

// ---- saving -------------------------------------------------------------------------------------------------

async function kslSave(file: 'xlsx' | 'receipt'): Promise<void> {
  // Goes through the rows and not through the ticks, so the keys come in table order and a tick
  // whose row has gone is dropped: rows a, b, c with ticks c, a, x give a, c. With nothing ticked
  // the list is empty and is sent like that.
  const keys = KSL.rows.map(({ key }) => key).filter(key => KSL.chk.has(key));
  // Adds the note about ticked rows only if keys were sent, so the sentence tells what the file
  // was limited to.
  const ofThem = (text: string) => (keys.length ? `${text} (체크한 줄만)` : text);
  if (file === 'xlsx') {
    const reply = await whileChoosing('kslXlsx', api.ksalesXlsx(keys));
    // The count comes from the reply, so it tells what was written and not how many keys were
    // sent.
    if (reply.ok) showMsg('kslMsg', `${ofThem(`판매 내역 ${cnt(reply.n)}을 엑셀 파일로 저장했어요`)}.`, 'ok');
    else if (!reply.canceled) showMsg('kslMsg', reply.message || NOT_SAVED, 'warn');
    return;
  }
  const reply = await whileChoosing('kslReceipt', api.ksalesReceipt(keys));
  // Closing the file dialog is no failure: with canceled set nothing is said and the earlier
  // message stays.
  if (!reply.ok) {
    if (!reply.canceled) showMsg('kslMsg', reply.message || NOT_SAVED, 'warn');
    return;
  }
  const { files, n, skipped, leftOut, ofPartner, message } = reply;
  // A reply can be ok and still carry a message. That message then takes the place of the whole
  // success sentence, and the counts are not told.
  if (message) return showMsg('kslMsg', message, 'warn');
  // Parts about the receipts themselves are joined by commas into one piece; the left-out partner
  // sales and unreadable prices become pieces of their own, set apart by a middle dot. The note on
  // ticked rows is attached to the count, before other parts follow.
  const what = [ofThem(cnt(n))];
  // With a single file the split isn't mentioned. The 1,000 is written into the text and not taken
  // from the reply, so it has to be changed by hand if the files are ever divided differently.
  if (files.length > 1) what.push(`1,000건씩 ${fmtNum(files.length)}개 파일`);
  if (leftOut) what.push(`전에 받았거나 등록한 ${cnt(leftOut)}은 뺐어요`);
  const told = [what.join(', ')];
  // A count of zero is falsy, so a reason that left nothing out isn't mentioned. skipped is a
  // list, unlike the two numbers, and needs its length: an empty array would count as true.
  if (ofPartner) told.push(`입점 판매 ${cnt(ofPartner)}은 뺐어요`);
  if (skipped.length) told.push(`판매가를 못 읽은 ${cnt(skipped.length)}은 뺐어요`);
  const saved = `현금영수증 일괄발급 파일을 저장했어요 — ${told.join(' · ')}. 홈택스 [파일검증] 후 [일괄발급]해 주세요.`;
  showMsg('kslMsg', saved, 'ok');
}
