/** The lowest price: one product looked for in many malls, ranked by what it really costs. */
import type { FinderProgress, FinderRank } from '../../../contract/page.ts';
import { warnBusy } from '../../frame/jobs.ts';
import { loadPlatforms } from '../../frame/platforms.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, atLogout, S } from '../../frame/state.ts';
import { ensureFees } from '../settings/fees.ts';
import { renderDetail } from '../sourcing/panel.ts';
import { paintMalls, turnFold } from './malls.ts';
import { say, sayResult } from './message.ts';
import { pickOffer, placeDetail } from './offer.ts';
import { bindTable, followScroll, markPicked, offerAt, paintResults } from './results.ts';
import { chosen, FD, items, saveChoice, take, takeMalls } from './search.ts';

/**
 * Counted on the trimmed text, so a single character between spaces is refused. The warning in
 * search() spells the number out, and so does its key in words.ts, so all three change together.
 */
const LEAST_QUERY = 2;

export const finder: Screen = {
  bind() {
    bindTable();
    $('fdFold').addEventListener('click', turnFold);
    $('fdForm').addEventListener('submit', event => {
      event.preventDefault();
      search();
    });
    // Stopping is only a request. FD.running stays true until finderRun answers in search(), so
    // news of the malls still being read goes on being taken in by hear().
    $('fdStop').addEventListener('click', () => {
      api.finderStop();
      say('지금 읽는 소싱 플랫폼까지만 보고 멈춰요…', 'run');
    });
    $('fdRows').addEventListener('click', ({ target }) => pick(target as Element));
    // Enter on a button inside a row reaches pick() too, which leaves it alone, so the button does
    // its own work and the offer isn't opened as well.
    $('fdRows').addEventListener('keydown', event => {
      if (event.key === 'Enter') pick(event.target as Element);
    });
    $('fdScroll').addEventListener('scroll', followScroll, { passive: true });
    new ResizeObserver(followScroll).observe($('fdScroll'));
    api.onFinder(hear);
    atLogout(forget);
  },

  async enter() {
    ensureFees();
    renderDetail();
    // Placed before the wait for the malls, so that results of an earlier search have their panel
    // back at once.
    showDetail();
    await malls();
    paintMalls();
  },

  leave: () => placeDetail(false),
  busy: () => FD.running,

  pick: {
    chosen: FD.sel,
    malls,
    changed() {
      saveChoice();
      paintMalls();
    },
  },
};

/**
 * The page and the platform picker both get the list here. It is asked for only while FD.malls is
 * empty, so an empty answer is asked for again at the next call.
 */
async function malls() {
  if (!FD.malls.length) {
    const [found] = await Promise.all([api.finderMalls(), loadPlatforms()]);
    // Both callers may have been waiting at the same time. The first answer stays, because
    // takeMalls() empties FD.sel and builds it anew from the saved choice.
    if (!FD.malls.length) takeMalls(found);
  }
  return FD.malls;
}

/**
 * The page is tested because a result can arrive after the user has gone elsewhere, and the panel
 * must not be placed for the finder then.
 */
const showDetail = () => placeDetail(S.page === 'finder' && items().length > 0);

function pick(pressed: Element): void {
  if (pressed.closest('button')) return;
  const offer = offerAt(pressed);
  if (!offer) return;
  // The mark is painted twice: at once, while the offer is still on its way, and again when
  // pickOffer has finished.
  pickOffer(offer).then(markPicked);
  markPicked();
}

function hear(news: { progress: FinderProgress } | { result: FinderRank }): void {
  // Progress and results can still arrive after a logout has ended the search. Without this test
  // they would fill the state that forget() has just emptied.
  if (!FD.running) return;
  if ('result' in news) {
    // The ranking comes as news, while the end of the search comes as the answer to finderRun. So
    // the table is painted here and FD.running is left as it is.
    FD.res = news.result;
    paint();
    if (news.result.error) say(news.result.error, 'bad');
    return;
  }
  const { progress } = news;
  // Progress with a phase counts the detail pages being checked and names no mall. Without a phase
  // it is the state of one mall, which take() stores for paintMalls().
  if (progress.phase) {
    say(
      `상위 상품 예상할인가 확인 중이에요(${progress.done}/${progress.total}). 상세 화면을 소싱 플랫폼마다 차례로 열어요.`,
      'run',
    );
    return;
  }
  take(progress);
  paintMalls();
}

function paint(): void {
  paintResults();
  showDetail();
}

// ---- a search -----------------------------------------------------------------------------------------------

/** The present one; what an earlier one still answers is nobody's any more. */
let current = 0;

function run(isRunning: boolean): void {
  FD.running = isRunning;
  $<HTMLButtonElement>('fdGo').disabled = isRunning;
  $('fdStop').hidden = !isRunning;
}

/**
 * The state goes first and the painting follows. With FD.res null, items() is empty, so paint()
 * also puts the detail panel away.
 */
function clear(): void {
  FD.state.clear();
  FD.res = null;
  FD.pick = null;
  paintMalls();
  paint();
}

/** What one account saw goes with its session. */
function forget(): void {
  // Makes a search that is still waiting outdated. If it began as 1, current is now 2, so its
  // answer returns at the comparison in search() and neither speaks nor touches the buttons.
  current++;
  run(false);
  clear();
  say([]);
  $<HTMLInputElement>('fdQ').value = '';
}

async function search(): Promise<void> {
  if (FD.running) return;
  const query = $<HTMLInputElement>('fdQ').value.trim();
  if (query.length < LEAST_QUERY) {
    say('검색어를 2글자 이상 넣어 주세요.', 'warn');
    return;
  }
  // FD.running is tested again because warnBusy waits: two submits can both pass the first test
  // before either has started. The malls are read after this wait, so a choice changed meanwhile
  // counts.
  if (!(await warnBusy('finder', '최저가 찾기')) || FD.running) return;
  const ids = chosen().map(({ id }) => id);
  if (!ids.length) {
    say('[조회 플랫폼]을 눌러 찾을 소싱 플랫폼을 하나 이상 골라 주세요.', 'warn');
    return;
  }
  // Nothing is emptied before this point, so a refused search leaves the earlier results standing.
  // From here to finderRun there is no wait, and FD.running is already true when the first news
  // comes.
  const own = ++current;
  run(true);
  clear();
  // The offer in the panel was one of the last search.
  api.clearList();
  say(`"${query}"을(를) ${ids.length}개 소싱 플랫폼에서 찾는 중이에요(한 번에 5곳씩).`, 'run');
  const reply = await api.finderRun(query, ids, $<HTMLInputElement>('fdBen').checked);
  if (own !== current) return;
  run(false);
  // Drawn again after run(false), since the last painting by hear() took place while FD.running
  // was still true.
  paintMalls();
  sayResult(reply);
}
