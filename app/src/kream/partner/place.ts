/** Places one new ask at the partner centre: the size, its price, the last question, and what the centre says of it. */
import { sleep } from '../../core/clock.ts';
import { pressFinally } from '../final-press.ts';
import { detailsCall, placingPage } from '../marks/partner-centre.ts';
import { SENT } from '../marks/partner-dialogs.ts';
import { run, type WorkWindow, waitFor } from '../work-window.ts';
import type { Write } from '../writes.ts';
import { inCentre, visit } from './centre.ts';
import { fail, failAt, isDryRun, OK, type Outcome, popups, refused, unsure } from './outcome.ts';
import * as page from './place-page.ts';

const SAYS = {
  page: '판매자센터 입찰 등록 화면을 열지 못했어요.',
  options: '옵션/수량 선택 창을 쓰지 못했어요.',
  next: '[판매 입찰 계속] 버튼이 눌리지 않았어요.',
  many: '판매 희망가 칸이 여러 개라 멈췄어요.',
  field: '판매 희망가 칸을 찾지 못했어요.',
  go: '[판매 입찰하기] 버튼을 누르지 못했어요.',
  dry: '(시험) 등록 직전에 멈췄어요.', // noi18n
  unsure: '등록되었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
};
const noSize = (size: string) => `판매자센터에 ${size} 옵션이 없거나 지금은 고를 수 없어요.`;
/**
 * A zero is shown like a missing value: both an empty field and no field read as none.
 */
const otherPrice = (seen: number | null | undefined) =>
  `가격이 제대로 들어가지 않아 등록하지 않았어요(입력된 값: ${seen ? seen.toLocaleString('ko-KR') : '없음'}원).`;
const notConverted = (isOn: boolean) =>
  isOn ? '보관판매 전환 신청이 켜지지 않았어요.' : '보관판매 전환 신청이 꺼지지 않았어요.';
const otherTotal = (total: number | null | undefined) =>
  typeof total === 'number'
    ? `등록할 건수가 ${total}건이라 멈췄어요(1건만 등록해요).`
    : '등록할 건수가 보이지 않아 멈췄어요(1건만 등록해요).';
const notAsked = (said: string) => `등록 확인 창이 열리지 않았어요. ${said}`.trim();

export interface NewPartnerAsk {
  pid: string;
  size: string;
  /** As the centre shows the size, where that differs. */
  label?: string;
  price: number;
  /** Goods that the inspection holds and the buyer refuses go to KREAM's storage instead of back. */
  converts: boolean;
  /** Asked before the last press: why it isn't to be made any more; empty when it is. */
  objection?: () => string;
}

// ---- the line -------------------------------------------------------------------------------------------

const choose = async (win: WorkWindow, size: string, ms: number): Promise<string | undefined> => {
  // 'set', 'none' and 'closed' are final. After 'clicked' the same script runs once more, to see
  // whether the quantity has become 1.
  const state = await waitFor(win, page.chooseSize(size), ms, { gap: 250 });
  if (state !== 'clicked') return state;
  await sleep(150);
  return run(win, page.chooseSize(size), 2000);
};

const chooseSize = async (win: WorkWindow, { size, label }: NewPartnerAsk): Promise<string> => {
  // The label is tried first, with the long wait for the dialog to appear. The plain size follows
  // only where it differs, and with a shorter wait.
  const wanted = label || size;
  let state = await choose(win, wanted, 10_000);
  if (state !== 'set' && size !== wanted) state = await choose(win, size, 3000);
  // '' means success here and in the two steps after it; any other text is the fault to report.
  if (state !== 'set') return state === 'none' || state === 'closed' ? noSize(wanted) : SAYS.options;
  return (await waitFor(win, page.pressNext, 4000, { gap: 200 })) ? '' : SAYS.next;
};

const enterPrice = async (win: WorkWindow, price: number): Promise<string> => {
  const field = await waitFor(win, page.FOCUS_PRICE, 12_000, { gap: 200 });
  if (field !== 'ok') return field === 'many' ? SAYS.many : SAYS.field;
  // A failure to type is swallowed on purpose: the price read back below decides, and it must
  // equal the wanted one exactly.
  await win.page.type(String(price)).catch(() => {});
  await sleep(250);
  const seen = await run(win, page.PRICE, 2000);
  return seen === price ? '' : otherPrice(seen);
};

const finishLine = async (win: WorkWindow, { converts }: NewPartnerAsk): Promise<string> => {
  await waitFor(win, page.TICK, 3000, { gap: 300 });
  const wanted = converts ? 'on' : 'off';
  // The script reports the state from before its own press. An 'off' where 'on' is wanted
  // therefore means that the switch was just pressed, so it is read again after a pause.
  let state = await waitFor(win, page.convertLine(converts), 3000, { gap: 300 });
  if (state && state !== wanted) {
    await sleep(300);
    state = (await run(win, page.convertLine(converts), 2000)) || undefined;
  }
  // Where a line has no such switch, nothing is converted.
  if (state !== wanted && (converts || state)) return notConverted(converts);
  // Exactly one ask may be sent. Zero, two or an unreadable total all stop here, before the button
  // is pressed.
  const total = await run(win, page.TOTAL, 2000);
  return total === 1 ? '' : otherTotal(total);
};

// ---- the last press -------------------------------------------------------------------------------------

const submit = async (win: WorkWindow, { pid, size, price }: NewPartnerAsk): Promise<Outcome> => {
  if (!(await run(win, page.pressGo, 2000))) return failAt(win, SAYS.go);
  // The first button only opens the question. If that doesn't appear, the popups' words go into
  // the reason, as they may tell why.
  if (!(await waitFor(win, page.IS_ASKED, 5000, { gap: 200 }))) {
    return failAt(win, notAsked(await popups(win, 120)));
  }
  // Tells the request for this ask from the page's other traffic: its path must be one for asks
  // and not a mere check, and the product number must stand in the path or among the names.
  const carries = ({ path, names }: Write) =>
    SENT.asks.test(path) && !SENT.checks.test(path) && (names.includes(pid) || path.includes(pid));
  const pressed = await pressFinally(win, {
    press: page.pressYes,
    carries,
    sendMs: 15_000,
    answerMs: 15_000,
  });
  // Without a button the question wasn't answered, so this is a plain failure and not an unsure
  // outcome.
  if (pressed.outcome === 'fail' && pressed.why === 'no-button') return failAt(win, notAsked(''));
  // The centre says yes to the sending, and in its own box what came of it.
  const isWorthWaiting = pressed.outcome === 'done' || pressed.outcome === 'fail';
  // An unsure press skips this wait and ends as 'unsure' below.
  const result = isWorthWaiting ? await waitFor(win, page.RESULT, 15_000, { gap: 250 }) : undefined;
  console.log('[kpartner] 등록', JSON.stringify({ pid, size, price, ...pressed, result }));
  if (result) await run(win, page.leaveResult, 2000);
  // The centre's result box outranks the answer to the request: a box that reports success gives
  // `OK` even where `pressed` says 'fail'. The refusal's status is used only when no box came.
  if (result?.isDone) return OK;
  if (result) return fail(`판매자센터 결과: ${result.text}`);
  if (pressed.outcome === 'fail' && pressed.why === 'refused') {
    return refused('등록을', pressed.status, await popups(win, 120));
  }
  // Without a box even a 'done' request stays unsure. Calling it a failure could lead to the same
  // ask being placed twice.
  return unsure((pressed.outcome === 'unsure' && pressed.halt) || SAYS.unsure);
};

/**
 * Opens the product's page, fills in the line and submits it. The steps are chained with `||`, so
 * the first one to give a fault keeps the later ones from running.
 */
export const place = (ask: NewPartnerAsk): Promise<Outcome> =>
  inCentre(async win => {
    const opened = await visit(win, placingPage(ask.pid), detailsCall(ask.pid));
    if ('halt' in opened) return fail(opened.halt || SAYS.page);
    const fault =
      (await chooseSize(win, ask)) || (await enterPrice(win, ask.price)) || (await finishLine(win, ask));
    if (fault) return failAt(win, fault);
    // Asked only now because filling in the page takes a while, and the ask may have become
    // unwanted in the meantime.
    const reason = ask.objection?.();
    if (reason) return fail(reason);
    // A dry run has passed every step up to here and ends as a failure, so it can't be taken for a
    // placed ask.
    return isDryRun() ? fail(SAYS.dry) : submit(win, ask);
  });
