/** Changes asks in the partner centre's list: their price, their way into KREAM's storage, whether they stand at all. */
import { sleep, uptime } from '../../core/clock.ts';
import type { Script } from '../../core/page-script.ts';
import { type Pressed, pressFinally } from '../final-press.ts';
import { run, type WorkWindow, waitFor } from '../work-window.ts';
import type { PartnerAsk } from './asks.ts';
import { inCentre } from './centre.ts';
import * as page from './list-page.ts';
import {
  fail,
  failAt,
  isAbout,
  isDryRun,
  isGone,
  type Listed,
  OK,
  type Outcome,
  openAt,
  popups,
  refused,
  unsure,
} from './outcome.ts';

/**
 * The words for an unsure end say that the list will be read again, so they go with `unsure` and
 * not with `fail`.
 */
const SAYS = {
  noEdit: '[수정] 버튼을 찾지 못했어요.',
  notOpen: '판매 입찰 수정 창이 열리지 않았어요.',
  save: '[저장] 버튼을 누르지 못했어요.',
  unsure: '가격이 바뀌었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
  noRemove: '[삭제] 버튼을 찾지 못했어요.',
  other: '다른 안내 창이 떠 있어 지우지 않았어요. 판매자센터를 확인해 주세요.',
  noQuestion: '삭제 확인 창이 열리지 않았어요.',
  yes: '[확인]을 누르지 못했어요.',
  dryRemoval: '(시험) 삭제 직전에 멈췄어요.', // noi18n
  unsureRemoval: '지워졌는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
  noConversion: '이 입찰에는 보관판매 전환 신청 칸이 없어요.',
  notOpenConversion: '보관판매 전환 신청 창이 열리지 않았어요.',
  notChosen: '보관판매 전환 신청 창에서 고르지 못했어요.',
  dryConversion: '(시험) 전환 신청 직전에 멈췄어요.', // noi18n
  unsureConversion: '바뀌었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
};
/**
 * An emptied field reads as 0 and is told as 없음, just like a field that isn't there.
 */
const otherPrice = (seen: number | null | undefined) =>
  `가격이 제대로 들어가지 않아 저장하지 않았어요(입력된 값: ${seen ? seen.toLocaleString('ko-KR') : '없음'}원).`;

/**
 * Serves as both limits of a last press: for the sending and for the answer.
 */
const SEND_MS = 12_000;

/** The last press in a dialog, which only a write about this ask answers. */
const press = (win: WorkWindow, ask: Listed, button: Script<boolean>) =>
  pressFinally(win, { press: button, carries: isAbout(ask), sendMs: SEND_MS, answerMs: SEND_MS });

/**
 * Of the ask only its `oid` is logged, next to everything that `pressFinally` found out.
 */
const note = (what: string, { oid }: Listed, pressed: Pressed, said = '') =>
  console.log('[kpartner]', what, JSON.stringify({ oid, ...pressed, said }));

/** An ask is worked on as it is listed. */
const onAsk = (ask: Listed, act: (win: WorkWindow, asks: PartnerAsk[]) => Promise<Outcome>) =>
  inCentre(async win => {
    const asks = await openAt(win, ask);
    // `openAt` gives either the asks it has listed or an outcome. Only a list lets `act` begin;
    // anything else is already the end of the job.
    return Array.isArray(asks) ? act(win, asks) : asks;
  });
/** Only a removal is content with an ask that is gone. */
const there = (outcome: Outcome): Outcome => (outcome.status === 'skip' ? fail(outcome.reason) : outcome);

// ---- the price ------------------------------------------------------------------------------------------

const enter = async (win: WorkWindow, { oid }: Listed, price: number): Promise<string> => {
  const opened = await waitFor(win, page.openEdit(oid), 8000, { gap: 300 });
  if (opened !== 'ok') return SAYS.noEdit;
  if (!(await waitFor(win, page.editing(oid), 6000, { gap: 150 }))) return SAYS.notOpen;
  // `editing` has left the old price focused and selected, so the typed digits replace it instead
  // of joining it.
  await win.page.type(String(price)).catch(() => {});
  await sleep(200);
  // Typing swallows its own failure, so the field itself has to tell. With 129000 wanted, a field
  // showing 129,000 passes; one showing 29,000 ends here, before anything is saved.
  const seen = await run(win, page.PRICE, 2000);
  if (seen !== price) return otherPrice(seen);
  await win.page.press('Tab').catch(() => {});
  await sleep(300);
  // An empty string means that the form holds the price and can be saved; anything else is the
  // reason for the user. A disabled button doesn't count as one that can save.
  return (await waitFor(win, page.CAN_SAVE, 5000, { gap: 200 })) ? '' : SAYS.save;
};

/**
 * `objection`: why it is not to be changed any more, once the centre is ready for it; empty when it is. It is told what
 * the centre has just listed.
 */
export const change = async (
  ask: Listed,
  price: number,
  objection = (_asks: PartnerAsk[]) => '',
): Promise<Outcome> =>
  there(
    await onAsk(ask, async (win, asks) => {
      const fault = await enter(win, ask, price);
      if (fault) return failAt(win, fault);
      // Asked only when the form is filled, right before the press. An objection leaves the form
      // unsaved.
      const reason = objection(asks);
      if (reason) return fail(reason);
      // `saveEdit` compares ask and price once more at the moment of the click, so a form that has
      // changed since `enter` isn't saved.
      const pressed = await press(win, ask, page.saveEdit(ask.oid, price));
      const said = pressed.outcome === 'done' ? '' : await popups(win, 120);
      note('수정', ask, pressed, said);
      if (pressed.outcome === 'done') {
        // The result of this wait isn't used: the change counts as done even if the window is
        // still open after four seconds.
        await waitFor(win, page.EDIT_CLOSED, 4000, { gap: 200 });
        return OK;
      }
      if (pressed.outcome === 'unsure') return unsure(pressed.halt || SAYS.unsure);
      if (pressed.why === 'refused') return refused('변경을', pressed.status, said);
      // Only a missing button tells that nothing was pressed. Any other failure that is no refusal
      // stays unsure.
      return pressed.why === 'no-button' ? failAt(win, SAYS.save) : unsure(SAYS.unsure);
    }),
  );

// ---- removal --------------------------------------------------------------------------------------------

const QUESTION_MS = 7000;

/**
 * Ends with the first state that isn't empty, be it `ready` or `other`. The clock is looked at
 * only between rounds, so one begun just before 7000 ms may last until about 8500.
 */
const awaitQuestion = async (win: WorkWindow) => {
  let state: string | undefined = '';
  for (const end = uptime() + QUESTION_MS; !state && uptime() < end; ) {
    state = await waitFor(win, page.REMOVAL_ASKED, 1500, { gap: 150 });
  }
  return state;
};

/** An ask that is gone already is `skip`. */
export const remove = (ask: Listed): Promise<Outcome> =>
  onAsk(ask, async win => {
    if ((await run(win, page.openRemoval(ask.oid), 3000)) !== 'ok') return fail(SAYS.noRemove);
    const state = await awaitQuestion(win);
    if (state !== 'ready') return failAt(win, state === 'other' ? SAYS.other : SAYS.noQuestion);
    if (isDryRun()) {
      // The question is taken back, so that it doesn't lie over the list when the next job gets
      // the same window.
      await run(win, page.cancelRemoval);
      return fail(SAYS.dryRemoval);
    }
    const pressed = await press(win, ask, page.confirmRemoval);
    note('삭제', ask, pressed);
    if (pressed.outcome === 'done') return OK;
    if (pressed.outcome === 'fail') {
      if (pressed.why === 'no-button') return failAt(win, SAYS.yes);
      if (pressed.why === 'refused') return refused('삭제를', pressed.status, await popups(win, 120));
    }
    // A halt has its own words for the user and ends the job before the list is asked.
    if (pressed.outcome === 'unsure' && pressed.halt) return unsure(pressed.halt);
    // Whatever is still open is settled by the list: where the answer to the press was missed but
    // the ask is gone, the removal has worked.
    return (await isGone(win, ask)) ? OK : unsure(SAYS.unsureRemoval);
  });

// ---- conversion -----------------------------------------------------------------------------------------

const choose = async (win: WorkWindow, isOn: boolean) => {
  const state = await waitFor(win, page.chooseConversion(isOn), 5000, { gap: 200 });
  // `set` means that the choice was already as wanted, and nothing was clicked. No answer in time
  // gives false.
  if (state !== 'clicked') return state === 'set';
  await sleep(150);
  // Asking again is the check: a click that worked now gives `set`. If it didn't, this call clicks
  // a second time, answers `clicked`, and the result is false.
  return (await run(win, page.chooseConversion(isOn), 2000)) === 'set';
};

/**
 * `failAt` comes first, so that it still meets the page with the dialog open; only then is the
 * dialog cancelled.
 */
const giveUp = async (win: WorkWindow, reason: string) => {
  const fault = await failAt(win, reason);
  await run(win, page.cancelConversion, 1500);
  return fault;
};

/** Whether goods that the inspection holds and the buyer refuses go to KREAM's storage instead of back. */
export const setConversion = async (ask: Listed, isOn: boolean): Promise<Outcome> =>
  there(
    await onAsk(ask, async win => {
      const opened = await run(win, page.openConversion(ask.oid), 3000);
      // Only `nobtn` says that the ask's row offers no conversion. A row that wasn't found, or no
      // answer at all, gets the general words.
      if (opened !== 'ok') return fail(opened === 'nobtn' ? SAYS.noConversion : SAYS.notOpenConversion);
      if (!(await choose(win, isOn))) return giveUp(win, SAYS.notChosen);
      if (isDryRun()) return giveUp(win, SAYS.dryConversion);
      const pressed = await press(win, ask, page.confirmConversion);
      if (pressed.outcome === 'fail' && pressed.why === 'no-button') return giveUp(win, SAYS.yes);
      const said = pressed.outcome === 'done' ? '' : await popups(win, 100);
      note('보관 전환', ask, pressed, said);
      // A dialog that is still open is cancelled whatever the outcome, since the window stays for
      // the next job. The popups have been read before, as their words could vanish with it.
      if (await run(win, page.CONVERSION_OPEN, 1500)) await run(win, page.cancelConversion, 1500);
      if (pressed.outcome === 'done') return OK;
      if (pressed.outcome === 'unsure') return unsure(pressed.halt || SAYS.unsureConversion);
      if (pressed.why === 'refused') return refused('전환 신청을', pressed.status, said);
      return unsure(SAYS.unsureConversion);
    }),
  );
