/**
 * Brings the ledger in line with what was really sold and is offered on the markets. The user first sees what would
 * change, and nothing does before he agrees.
 */
import type { MatchAnswer, MatchProgress } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum } from '../../frame/format.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, S } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { endJob, erpJob } from './job.ts';
import { esLoad } from './settle.ts';
import { bindSizes, ebSizeAsk } from './sizes.ts';
import { ebLoad, ebRenew } from './stock.ts';

/**
 * Matches sales in two rounds: erpMatch(false) gives a preview, and erpMatch(true) changes the
 * ledger once the dialog has been agreed to. In between, sizes written differently may be asked
 * about, which starts the preview once more. Progress events, results and failures share the line
 * ebStMsg, while erpJob keeps the badge in the menu up to date. After the waits that matter the
 * signed-in account is compared with the one that started, and the run ends quietly if it is
 * another. Texts are handed on as lists of parts, so that each part can be found in the word list.
 */
const MOST_SHOWN = 12;
const MINUTE_MS = 60_000;
const STARTED =
  'KREAM 판매내역·입찰 목록과 POIZON 주문을 연동하는 중… (POIZON 은 새 주문만 읽어요. 처음 한 번은 1분 안팎)';
/**
 * Stays a part of its own in the line and in the dialog, since the word list has it as a whole
 * entry.
 */
const NOTHING = '바꿀 상품이 없어요.';

/**
 * Progress arrives while ebMatch or apply is still waiting for its reply, and is painted over the
 * starting text. Picture news goes another way, because it may come when no matching runs.
 */
export function bindMatch(): void {
  bindSizes();
  api.onErpMatch(progress => {
    if (progress.phase === 'thumbs') return tellPictures(progress);
    const text = progressText(progress);
    if (text) showMsg('ebStMsg', text, 'run');
  });
  // Wrapped, so that the click event is not taken for `again`, which would skip the question about
  // sizes.
  $('ebMatch').addEventListener('click', () => ebMatch());
}

/** Parts that stay texts of their own, and so can be translated. */
function say(parts: string[], tone: 'ok' | 'warn'): void {
  showMsg('ebStMsg', parts.join(''), tone);
  // Each string becomes a text node of its own. This has to follow showMsg, which is given the
  // joined text and would otherwise have the last word on what the line holds.
  $('ebStMsg').replaceChildren(...parts);
}

/** POIZON's lists of asks, as its pages are called. */
const ASK_LISTS: Record<string, string> = {
  'spot/bid': '일반 배송',
  'consign/bid': '보관 판매',
  'defect/bid': '하자 상품',
};

/**
 * A phase without words here gives an empty text, and bindMatch then leaves the line as it stands.
 */
function progressText(progress: MatchProgress): string {
  switch (progress.phase) {
    case 'kream-sales':
      return 'KREAM 판매 내역(일반 종료·보관판매 정산완료) 최신 쪽 읽는 중…';
    case 'kream-partner':
      return 'KREAM 판매자센터(입점) 주문별 정산 내역 읽는 중…';
    case 'poizon-bids':
      // Just the name at the start of the page text is replaced: 'spot/bid' turns into 일반 배송, and
      // whatever follows is kept. A list that ASK_LISTS lacks is shown under its own name.
      return `POIZON 판매자센터 지금 입찰 읽는 중… (${progress.page.replace(/^\w+\/bid/, list => ASK_LISTS[list] ?? list)})`;
    case 'poizon': {
      const { quick, total } = progress;
      const orders = fmtNum(progress.orders);
      if (quick) return `POIZON 판매자센터 새 주문만 읽는 중… ${orders}건 (이미 읽은 주문이 나오면 멈춰요)`;
      // Null means that the total is not known, so the count stands alone. A total of 0 is still
      // shown as one.
      return total === null
        ? `POIZON 판매자센터 주문 읽는 중… ${orders}건 (처음 한 번은 끝까지 읽어요)`
        : `POIZON 판매자센터 주문 읽는 중… ${orders} / ${fmtNum(total)}건 (처음 한 번은 끝까지 읽어요)`;
    }
    default:
      return '';
  }
}

/** Nobody has asked for pictures: they are spoken of only where nothing else is to be read. */
function tellPictures(progress: Extract<MatchProgress, { phase: 'thumbs' }>): void {
  const line = $('ebStMsg');
  // The class marks a line that was written by this method. Without the mark, the end of the
  // picture search could wipe a result that the user has yet to read.
  const isOurs = line.classList.contains('pictures');
  if (progress.done) {
    if (isOurs) showMsg('ebStMsg');
    // Pictures are painted anew if some were filled in and the stock list can be seen at this
    // moment.
    if (progress.filled && $('ebStock').checkVisibility()) ebRenew();
  } else if (isOurs || line.hidden) {
    showMsg('ebStMsg', `상품 이미지 찾는 중… ${progress.model}`, 'run');
    // Added after showMsg on each event, so that the next one recognizes the line even if showMsg
    // sets the classes afresh.
    line.classList.add('pictures');
  }
}

// ---- what was read, and what would change -------------------------------------------------------------------

function ageText(at: number | null): string {
  if (!at) return '(마지막으로 읽은 때 없음)';
  // Rounded to the nearest minute: 89 seconds give 1, 90 seconds give 2. A time that lies ahead of
  // this computer's clock gives 0 and not a negative age.
  return `(마지막으로 읽은 때 ${Math.max(0, Math.round((Date.now() - at) / MINUTE_MS))}분 전)`;
}

/**
 * The number of sales covers both markets, so KREAM's share is what remains: 120 sales with 45
 * from POIZON are told as 75. Partner sales are part of those 75 and are not added. An error
 * stands between brackets that are parts of their own, which leaves its text whole for
 * translation.
 */
function sources({ nSales, nPoizon, nKpartner, pzQuick, pzRead, ...answer }: MatchAnswer): string[] {
  return [
    `KREAM 판매내역 ${fmtNum(nSales - nPoizon)}건`,
    nKpartner ? `(입점 ${fmtNum(nKpartner)}건 포함)` : '',
    ...(answer.kreamErr ? ['(', answer.kreamErr, ')'] : []),
    ' · ',
    `POIZON 주문 ${fmtNum(nPoizon)}건`,
    pzQuick ? `(새로 읽은 ${fmtNum(pzRead)}건 + 전에 읽어 둔 주문)` : '',
    ...(answer.poizonErr ? ['(', answer.poizonErr, ')'] : []),
    ' · ',
    `KREAM 입찰 목록 ${fmtNum(answer.nListings)}건`,
    ageText(answer.listAt),
  ];
}

/** What is missing, at the end of the last words that the user reads. */
function lacking({ isWhole, kreamErr, poizonErr }: MatchAnswer): string[] {
  // A complete answer yields nothing, even if it carries a message. Otherwise empty messages drop
  // out, and each one left brings its own separator, so the list can be put behind any text.
  const notes = isWhole ? [] : [kreamErr, poizonErr].filter(Boolean);
  return notes.flatMap(note => [' · ', note]);
}

/**
 * With `atMost` the number sold is worded as an upper limit. The line on returns is left out at
 * zero; the others are shown with a 0.
 */
function changes({ sold, atMost, shipping, returned, keep, ask, priced }: MatchAnswer): string[] {
  return [
    atMost
      ? `· 판매완료로: 최대 ${fmtNum(sold)}개 (판매가·실제 수수료·판매일·택배 정보 입력)`
      : `· 판매완료로: ${fmtNum(sold)}개 (판매가·실제 수수료·판매일·택배 정보 입력)`,
    `· 판매완료 배송으로: ${fmtNum(shipping)}개 (POIZON 에 보내 검수 중)`,
    ...(returned ? [`· 취소·반품 → 반품(돌아오는 중): ${fmtNum(returned)}개`] : []),
    `· 보관판매로(KREAM·POIZON): ${fmtNum(keep)}개`,
    `· 입찰중으로(KREAM·POIZON): ${fmtNum(ask)}개`,
    `· 지금 입찰가 적기: ${fmtNum(priced)}개`,
  ];
}

function unmatched({ sales_unmatched, unmatched_list }: MatchAnswer): string[] {
  if (!sales_unmatched) return [];
  // The first twelve are taken as they come. The heading calls them the most recent, so the answer
  // has to list the newest first.
  const lines = unmatched_list.slice(0, MOST_SHOWN).map(({ sale_at, platform, model, name, size }) => {
    const market = platform === 'poizon' ? 'POIZON' : 'KREAM';
    return `\n  ${[sale_at, market, model || name, size].join(' ')}`;
  });
  // Tells the full count, which may be higher than the number of lines below it: 30 unmatched
  // sales still show 12.
  const head = `장부에서 짝을 못 찾은 판매 ${fmtNum(sales_unmatched)}건(같은 모델번호·사이즈의 판매 전 매입이 장부에 없어요). 최근 것:`;
  return ['\n\n', head, ...lines];
}

// ---- the run ------------------------------------------------------------------------------------------------

function fail(message: string, notice: string): void {
  // The message alone goes to the line. The system notice gets both texts, as it must make sense
  // away from this screen.
  showMsg('ebStMsg', message, 'warn');
  erpJob('match', 'fail', '연동 확인', `${notice} ${message}`);
}

/** `again`: the user has just told which sizes are the same. */
async function ebMatch(again = false): Promise<void> {
  const button = $<HTMLButtonElement>('ebMatch');
  // The disabled button doubles as the lock: while a preview is being read, a further call ends
  // here.
  if (button.disabled) return;
  // Kept from before the first wait, to be compared with whoever is signed in after each one.
  const user = S.auth.email;
  if (!again) erpJob('match', 'run', '연동 중…');
  button.disabled = true;
  showMsg('ebStMsg', STARTED, 'run');
  const preview = await api.erpMatch(false);
  // Comes before the check of the account, so that the button is free again on every way out
  // below.
  button.disabled = false;
  // Another account has a ledger of its own.
  if (S.auth.email !== user) return endJob('match');
  if (!preview.ok) return fail(preview.message || '맞춰 보지 못했어요.', '연동하지 못했어요.');

  // The state remains 'run' while the user is being waited for. ClearJobs removes just the
  // finished ones, so the badge survives a visit to the screen.
  erpJob('match', 'run', '연동 확인 대기');
  api.notify('리셀 ERP', '연동 미리 보기가 끝났어요. 바뀔 내용을 확인해 주세요.');
  showMsg('ebStMsg', preview.kreamErr, 'warn');
  // Asked in the first round only. The second round may still report sizes that differ, and asking
  // again could go on without end.
  if (preview.size_ask.length && !again) {
    const answers = await ebSizeAsk(preview.size_ask);
    if (S.auth.email !== user) return endJob('match');
    // The answers count from the next matching on, so the preview is read anew. Without answers
    // the present preview goes on as it is.
    if (answers) return ebMatch(true);
  }
  const { sold, shipping, keep, ask, priced, returned } = preview;
  // Unmatched sales do not count here, since they change nothing in the ledger; tellNothing lists
  // them.
  if (!(sold || shipping || keep || ask || priced || returned)) return tellNothing(preview);

  const question = [
    ...sources(preview),
    '\n\n',
    ...changes(preview).flatMap(line => [line, '\n']),
    '\n',
    '모델번호·사이즈가 같은 상품 중 먼저 산 것부터 맞춰요. 적용할까요?',
    ...unmatched(preview),
  ];
  // The ledger is changed from this place alone, and after a yes. Any other end of the dialog
  // leaves it as it was.
  if (await jwDialog('연동하기', question, { ok: '적용', cancel: '취소' })) return apply();
  showMsg('ebStMsg', '적용하지 않았어요.', 'ok');
  endJob('match');
}

/** Beside the books in the menu. */
function end({ isWhole }: MatchAnswer, notice = ''): void {
  // An incomplete answer looks like a failure in the menu although its changes may have been made,
  // so that the user comes to look. An empty notice means that the system tells nothing.
  if (isWhole) erpJob('match', 'done', '연동 완료', notice);
  else erpJob('match', 'fail', '연동 확인', notice);
}

function tellNothing(preview: MatchAnswer): void {
  end(preview);
  // When every sale read is POIZON's, such as 45 of 45, there was no KREAM sale at all. For
  // somebody who is on KREAM this leads to the advice to load the history first.
  const isUnread = preview.isOnKream && preview.nSales === preview.nPoizon;
  const advice = isUnread ? [' ', '판매내역 관리에서 먼저 조회해 주세요.'] : [];
  say([NOTHING, ' (', ...sources(preview), ')', ...advice], preview.isWhole ? 'ok' : 'warn');
  const note = unmatched(preview);
  // Not waited for: the line and the badge already tell the end, and nothing depends on closing
  // this dialog.
  if (note.length) jwDialog('연동하기', [NOTHING, ...note]);
}

async function apply(): Promise<void> {
  const user = S.auth.email;
  erpJob('match', 'run', '연동 반영 중…');
  // The numbers told afterwards are taken from this reply and not from the preview that was agreed
  // to.
  const reply = await whileBusy('ebMatch', api.erpMatch(true));
  if (S.auth.email !== user) return endJob('match');
  if (!reply.ok) {
    // Some of it may stand in the ledger all the same.
    await ebLoad();
    return fail(reply.message || '반영하지 못했어요.', '연동을 반영하지 못했어요.');
  }
  const { sold, shipping, keep, ask, priced, returned, sales_unmatched } = reply;
  const notes = lacking(reply);
  // The same notes are used twice: joined into one text for the system here, and as separate parts
  // for the line below.
  end(reply, [`연동이 끝났어요. 판매완료 ${fmtNum(sold)}개 등을 반영했어요.`, ...notes].join(''));
  const said = [
    `판매완료 ${fmtNum(sold)}개 · 판매완료 배송 ${fmtNum(shipping)}개 · 보관판매 ${fmtNum(keep)}개 · 입찰중 ${fmtNum(ask)}개로 맞추고 입찰가 ${fmtNum(priced)}개를 적었어요.`,
  ];
  // The space is a part of its own, so that the sentence after it stays equal to its entry in the
  // word list.
  if (returned) said.push(' ', `취소·반품된 판매 ${fmtNum(returned)}개는 '반품(돌아오는 중)'으로 바꿨어요.`);
  if (sales_unmatched)
    said.push(' ', `장부에서 짝을 못 찾은 판매 ${fmtNum(sales_unmatched)}건(장부에 없는 매입이에요)`);
  said.push(...notes);
  // He may have gone on to the settlement meanwhile.
  if (!$('ebSettle').hidden) void esLoad();
  // The summary waits for the stock list to be loaded, and is left out if ebLoad does not report
  // success.
  if (await ebLoad()) say(said, reply.isWhole ? 'ok' : 'warn');
}
