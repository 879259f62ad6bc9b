/** Sets the price of goods in KREAM's storage, which also puts waiting ones on sale, and takes them off sale. */
import { sleep, uptime } from '../../core/clock.ts';
import type { Script } from '../../core/page-script.ts';
import { type Pressed, pressFinally } from '../final-press.ts';
import { keptWindow } from '../kept-window.ts';
import { CHANGED, pathOf, REMOVED, SENT, type Status } from '../marks/stored-goods.ts';
import { run, type WorkWindow, waitFor } from '../work-window.ts';
import { isYes, type Write } from '../writes.ts';
import { hearPages, itemsIn } from './inventory.ts';
import type { Changed, Listed } from './joint.ts';
import { open } from './market.ts';
import type { Row } from './rows.ts';
import * as page from './stock-page.ts';

/** So long the list may take to bring more. */
const MORE_MS = 15_000;
const LOOK_MS = 1000;
const GAP_MS = 200;
const FIELD_MS = 4000;
const TYPED_MS = 350;
const FINAL_MS = 12_000;
const TOAST_MS = 1500;

const SAYS = {
  notOpen: '보관판매 화면이 열리지 않았어요.',
  notFound: '보관 판매 목록에서 이 상품을 찾지 못했어요. 이미 팔렸거나 바뀌었을 수 있어요.',
  notOnSale: '판매 중 목록에서 이 상품을 찾지 못했어요(이미 팔렸거나 바뀌었을 수 있어요).',
  many: '상품 줄을 정확히 찾지 못해 누르지 않았어요.',
  field: '판매가를 넣는 칸이 열리지 않았어요.',
  price: '판매가가 제대로 들어가지 않았어요.',
  done: '[입력완료] 버튼을 누르지 못했어요.',
  unsure: '변경 결과를 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
  other: '다른 상품의 상세 화면이 열려 있어 누르지 않았어요.',
  remove: '[입찰 지우기] 버튼을 찾지 못했어요.',
  unsureRemoved: '지워졌는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.',
};
const refused = (status: number) => `KREAM이 받아 주지 않았어요(코드 ${status}).`;
const fail = (reason: string): Changed => ({ status: 'fail', reason });

const kept = keptWindow();
export const closeStockWindow = kept.close;
const inStockWindow = async (job: (win: WorkWindow) => Promise<Changed>): Promise<Changed> => {
  try {
    return await job(await kept.get());
  } finally {
    kept.rest();
  }
};

/** Scrolls on until the script has found the piece, for as long as the list grows. */
const find = async <Found extends string>(
  win: WorkWindow,
  script: Script<Found | ''>,
  notFound: string,
): Promise<Found | Changed> => {
  let count = 0;
  for (let end = uptime() + MORE_MS; uptime() < end && win.page.alive; ) {
    const found = await waitFor(win, script, LOOK_MS, { gap: GAP_MS });
    if (found) return found as Found;
    const seen = (await run(win, page.countPieces)) ?? 0;
    if (seen <= count) continue;
    count = seen;
    end = uptime() + MORE_MS;
  }
  return fail(count ? notFound : SAYS.notOpen);
};

const judge = async (
  win: WorkWindow,
  pressed: Pressed<string>,
  says: { button: string; unsure: string },
): Promise<Changed> => {
  if (pressed.outcome === 'done') return { status: 'ok', reason: '' };
  const said = await run(win, page.toast, TOAST_MS);
  if (pressed.outcome === 'unsure') return { status: 'unsure', reason: pressed.halt || says.unsure };
  if (pressed.why === 'refused') return fail(said || refused(pressed.status));
  if (pressed.why === 'said') return fail(said || pressed.said);
  if (pressed.why === 'no-button') return fail(says.button);
  // It may have gone a way that nobody hears.
  return { status: 'unsure', reason: said || says.unsure };
};

/** All but the last press. Gives why that can't be made. */
const enter = async (win: WorkWindow, { oid }: Row, status: Status, price: number) => {
  const halt = await open(win, pathOf(status));
  if (halt) return fail(halt);
  const found = await find(win, page.openPrice(oid), SAYS.notFound);
  if (typeof found === 'object') return found;
  if (found === 'many') return fail(SAYS.many);
  if (!(await waitFor(win, page.focusPrice, FIELD_MS, { gap: GAP_MS }))) return fail(SAYS.field);
  await win.page.type(String(price));
  await sleep(TYPED_MS);
  if ((await run(win, page.priceThere)) !== String(price)) return fail(SAYS.price);
  return (await waitFor(win, page.canFinish, FIELD_MS, { gap: GAP_MS })) ? null : fail(SAYS.done);
};

/** `objection`: asked before the last press, with the goods that KREAM's list has shown on the way there. */
export const changeStock = (
  row: Row,
  price: number,
  objection: (listed: Listed[]) => string,
): Promise<Changed> =>
  inStockWindow(async win => {
    const status: Status = row.invState === 'in_storage' ? 'in_storage' : 'live';
    const { pages, end } = hearPages(win, status);
    const fault = await enter(win, row, status, price).finally(end);
    if (fault) return fault;
    const reason = objection(pages().flatMap(page => itemsIn(page, status) ?? []));
    if (reason) return fail(reason);

    const before = win.writes.count;
    const refusal = () =>
      win.writes.list.find(
        ({ n, path, status, isOld }) =>
          n > before && SENT.review.test(path) && status && !isYes(status) && !isOld,
      );
    const pressed = await pressFinally<string>(win, {
      press: page.pressDone,
      carries: ({ path }) => SENT.live.test(path),
      sendMs: FINAL_MS,
      answerMs: FINAL_MS,
      finished: page.hasSaid(CHANGED),
      meanwhile: async () => {
        const review = refusal();
        return review && refused(review.status!);
      },
    });
    return judge(win, pressed, { button: SAYS.done, unsure: SAYS.unsure });
  });

/** The goods stay in storage and wait there. */
export const withdrawStock = (row: Row): Promise<Changed> =>
  inStockWindow(async win => {
    const halt = await open(win, pathOf('live'));
    if (halt) return fail(halt);
    const found = await find(win, page.openDetail(row.oid), SAYS.notOnSale);
    if (typeof found === 'object') return found;
    if (found === 'other') return fail(SAYS.other);
    if (!(await waitFor(win, page.pressRemove, FIELD_MS, { gap: GAP_MS }))) return fail(SAYS.remove);
    if (!(await waitFor(win, page.isAsked, FIELD_MS, { gap: GAP_MS }))) return fail(SAYS.remove);
    const before = win.writes.count;
    const carries = ({ path }: Write) => SENT.any.test(path) && !SENT.review.test(path);
    const pressed = await pressFinally<string>(win, {
      press: page.confirmRemoval,
      carries,
      sendMs: FINAL_MS,
      answerMs: FINAL_MS,
      finished: page.hasSaid(REMOVED),
    });
    const { path, status } = win.writes.list.find(write => write.n > before && carries(write)) ?? {};
    console.log('[kprice] 보관 입찰 지우기 요청', JSON.stringify({ path, status, ...pressed }));
    return judge(win, pressed, {
      button: SAYS.remove,
      unsure: SAYS.unsureRemoved,
    });
  });
