/** Telling the maker about trouble, or about a product that was matched wrongly. */
import { change } from '../../../contract/change.ts';
import type { Result } from '../../../contract/page.ts';
import { whenBack } from '../../frame/health.ts';
import { showMsg } from '../../frame/messages.ts';
import type { PageId } from '../../frame/pages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, atLogout, el, S } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { lookForReplies, showHistory, showNothing } from './history.ts';
import { bindPictures, paintPictures } from './pictures.ts';
import { REP } from './state.ts';

/**
 * Compared with the category names that the server sends, so it must be spelled exactly as they
 * are. It decides which fields show and which of the two ways of sending is used.
 */
const MATCHING = '상품 매칭';
const LEAST_TEXT = 5;

/** What a report is probably about, by the page that the user comes from. */
const REP_GUESS: Partial<Record<PageId, string>> = {
  auto: '자동 소싱',
  sourcing: '가격·할인',
  finder: '가격·할인',
  stock: '재고',
  link: '로그인·연동',
  erp: '리셀 ERP',
};

/**
 * The table goes first, then any other page whose id begins with k. An empty result leaves the
 * category open, and the form asks for one before it sends.
 */
export const guess = (page: PageId) => REP_GUESS[page] ?? (page.startsWith('k') ? 'KREAM 관리' : '');

const field = (id: string) => $<HTMLInputElement>(id);
const typed = (id: string) => field(id).value.trim();

export const report: Screen = {
  bind() {
    bindPictures();
    lookForReplies();
    atLogout(forget);
    $('repReload').addEventListener('click', loadReports);
    $('repText').addEventListener('input', countText);
    // The second half of a double click would complain that the form, just sent, is empty.
    $('repSend').addEventListener('click', event => {
      // detail counts the clicks in a row: 2 for the second half of a double click, 0 when the
      // button is pressed by keyboard, which therefore still sends.
      if (event.detail > 1) event.preventDefault();
    });
    $('repForm').addEventListener('submit', event => {
      event.preventDefault();
      // The categories stay empty until loadReports has succeeded once, so an empty list means
      // that there is nothing to choose from yet.
      if (!REP.cats.length) refuse('서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.');
      else if (!REP.cat) refuse('분류를 골라 주세요.');
      else if (REP.cat === MATCHING) sendMatch();
      else sendProblem();
    });
  },
  enter: (_page, from) => initReport(from),
};

/**
 * Clears what the user entered and the reports shown, so that the next account doesn't find them.
 * The categories themselves are kept and painted again with none pressed, which also hides the
 * fields for matching.
 */
function forget(): void {
  change(REP, { cat: '', page: '', imgs: [] });
  field('repDiag').checked = field('repDiag').defaultChecked;
  emptyText();
  paintPictures();
  paintCategories();
  showMsg('repMsg');
  $('repList').replaceChildren();
}

function initReport(from: PageId): void {
  // Coming from the report page itself must not overwrite the page that the trouble was on. A
  // category already chosen also outlasts a new visit, since the guess only fills an empty one.
  if (from !== 'report') REP.page = from;
  REP.cat ||= guess(from);
  loadReports();
}

async function loadReports(): Promise<void> {
  const user = S.auth.email;
  const reply = await whileBusy('repReload', api.reportList());
  // The account may have changed during the wait. Its reply is then dropped, or showHistory would
  // list one user's reports for another and note their replies as seen under the wrong address.
  if (S.auth.email !== user) return;
  if (!reply.ok) {
    showNothing(reply.message || '내 제보를 불러오지 못했어요.');
    whenBack(loadReports);
    return;
  }
  REP.cats = reply.categories;
  paintCategories();
  showHistory(reply.items);
}

/**
 * Called after each change of REP.cat or REP.cats, since the pressed button and the matching
 * fields are only brought up to date here.
 */
function paintCategories(): void {
  $('repCats').replaceChildren(...REP.cats.map(categoryButton));
  $('repMatch').hidden = REP.cat !== MATCHING;
}

function categoryButton(name: string): HTMLElement {
  const button = el('button', 'btn sm', name);
  button.type = 'button';
  button.ariaPressed = String(name === REP.cat);
  button.addEventListener('click', () => {
    REP.cat = name;
    paintCategories();
  });
  return button;
}

function countText(): void {
  // Counts the raw text, so spaces at the ends are included, while typed cuts them off before
  // sending.
  $('repCount').textContent = `${field('repText').value.length} / 2000`;
}

function emptyText(): void {
  field('repText').value = '';
  countText();
}

// ---- sending ----------------------------------------------------------------------------------------------

const refuse = (message: string) => showMsg('repMsg', message, 'bad');

async function sendMatch(): Promise<void> {
  const match = {
    url: typed('repUrl'),
    model: typed('repModel'),
    kream: typed('repKream'),
    poizon: typed('repPoizon'),
    note: typed('repText'),
  };
  if (!match.url.startsWith('https://')) return refuse('소싱 상품 주소(https://…)를 넣어 주세요.');
  if (!(match.model || match.kream || match.poizon)) {
    return refuse('실제 품번·KREAM·POIZON 중 하나 이상 적어 주세요.');
  }
  const sent = await send(api.reportMatch(match));
  if (!sent) return;
  for (const id of ['repUrl', 'repModel', 'repKream', 'repPoizon']) field(id).value = '';
  emptyText();
  // The server says whether the match is confirmed, and that decides if the user reads that it
  // applies to everyone or to himself for now.
  const done = sent.confirmed
    ? `제보 #${sent.id}: 다른 사용자와 같은 매칭이라 바로 모두에게 적용했어요.`
    : `제보 #${sent.id}: 내 자동 소싱·개별 소싱에는 바로 적용했어요. 다른 사용자에게는 확인 뒤 적용돼요.`;
  showMsg('repMsg', done, 'ok');
  loadReports();
}

async function sendProblem(): Promise<void> {
  const text = typed('repText');
  // Measured after trimming, so five spaces count as nothing.
  if (text.length < LEAST_TEXT) return refuse('어떤 문제인지 5자 이상 적어 주세요.');
  const { cat: category, page, imgs: images } = REP;
  const sent = await send(api.reportSend({ category, text, page, diag: field('repDiag').checked, images }));
  if (!sent) return;
  emptyText();
  // Puts a new list in place rather than emptying the old one, which was handed over with the
  // request.
  REP.imgs = [];
  paintPictures();
  showMsg('repMsg', `제보 #${sent.id} 를 보냈어요. 확인 후 이 화면에 답변을 남겨 드릴게요.`, 'ok');
  // Fetches the list again so that the new report appears in it. This leaves repMsg alone, so the
  // confirmation stays readable.
  loadReports();
}

/** The server's answer, or none when it refused. */
async function send<Data extends object>(request: Promise<Result<Data>>) {
  // The request is already under way when it is passed in, so callers finish their checks first.
  // On a refusal the message is shown here and nothing is returned, which tells the caller to
  // leave the form as it is.
  showMsg('repMsg', '보내는 중…', 'run');
  const reply = await whileBusy('repSend', request);
  if (reply.ok) return reply;
  refuse(reply.message || '보내지 못했어요. 잠시 후 다시 해 주세요.');
}
