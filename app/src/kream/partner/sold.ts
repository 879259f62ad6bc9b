/** What the user has sold through the partner centre: its settlements by order, of all time. */
import { sleep } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import { allSoldCall, PERIOD, SOLD, SOLD_CALL, SOLD_PAGE } from '../marks/partner-centre.ts';
import { kstDay } from '../sales/readers.ts';
import { run, type WorkWindow } from '../work-window.ts';
import { answerTo, inCentre, isSignedOut, type Json, visit } from './centre.ts';
import { amount, isRefused, listIn, pick, type Refused, text } from './fields.ts';

/** So many pages are read in any case; further ones as long as they bring something new. */
const USUAL_PAGES = 50;
const MAX_PAGES = 300;
const GAP_MS = 800;
const CLICK_MS = 3000;
const ALL_MS = 15_000;
const NOT_READ = '판매자센터 주문별 정산 내역을 읽지 못했어요.';
const NOT_ALL = '판매자센터 전체 기간 정산 내역을 읽지 못했어요.';
const PREFIX = 'kp:';

export const soldOf = (item: Json) => {
  const state = text(item, SOLD.state, 30);
  const ordered = kstDay(pick(item, SOLD.ordered)) || null;
  const isStored = pick(item, SOLD.stored) === true || SOLD.isStored.test(text(item, SOLD.type, 30));
  const isCancelled = SOLD.isCancelled.test(state + text(item, SOLD.settlement, 30));
  return {
    ref: (PREFIX + text(item, SOLD.oid, 60).replace(/[^\w-]/g, '')).slice(0, 60),
    kind: isStored ? 'storage' : 'normal',
    model: text(item, SOLD.model, 60),
    name: text(item, SOLD.name, 300),
    brand: text(item, SOLD.brand, 60),
    size: text(item, SOLD.size, 40),
    price: amount(item, SOLD.price),
    settle: amount(item, SOLD.settle),
    fee: amount(item, SOLD.fee),
    sale_at: ordered,
    settle_at: kstDay(pick(item, SOLD.settled)) || ordered,
    status: isCancelled ? 'cancel' : 'sold',
    status_text: state,
  };
};
export type PartnerSold = ReturnType<typeof soldOf>;

export interface PartnerSales {
  ok: true;
  rows: PartnerSold[];
  /** As the centre counts them, without what can't be read as a sale. */
  total: number;
  partial: boolean;
}

/** What can be pressed counts before a mere text of the same words. */
const click = (words: string) => {
  const fits = (one: HTMLElement) => one.checkVisibility() && one.innerText.trim() === words;
  const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(fits);
  const wanted = all('button,a,label,[role=button]')[0] ?? all('li,span,div,p').at(-1);
  wanted?.click();
  return wanted !== undefined;
};
const press = async (win: WorkWindow, words: string) =>
  (await run(win, inPage(click, words), CLICK_MS)) === true;

/** Of many pages only some numbers are in sight. The arrow behind them leads on. */
const clickBehind = (words: string) => {
  const numbers = [...document.querySelectorAll<HTMLElement>('button,a,li')].filter(
    one => one.checkVisibility() && one.innerText.trim() === words,
  );
  const last = numbers.at(-1);
  const behind = last?.nextElementSibling ?? last?.parentElement?.nextElementSibling;
  const arrow = behind?.matches('button,a') ? behind : behind?.querySelector('button,a');
  (arrow as HTMLElement | null | undefined)?.click();
  return !!arrow;
};
const pressPage = async (win: WorkWindow, page: number) =>
  (await press(win, `${page}`)) || (await run(win, inPage(clickBehind, `${page - 1}`), CLICK_MS)) === true;

const firstOfAll = (win: WorkWindow) =>
  answerTo(
    win,
    allSoldCall(1),
    async () => {
      await press(win, PERIOD.all);
      await sleep(500);
      return press(win, PERIOD.search);
    },
    ALL_MS,
  );

/** Nothing when the page has no button for it, or when nothing came. */
const nextPage = async (win: WorkWindow, page: number): Promise<Json[]> => {
  await sleep(GAP_MS);
  const answer = await answerTo(win, allSoldCall(page), () => pressPage(win, page));
  const items = answer?.body?.items;
  return Array.isArray(items) ? items : [];
};

/** The first page and those behind it, as far as it takes. */
export const readPages = async (
  first: Json[],
  count: number,
  known: ReadonlySet<string>,
  read: (page: number) => Promise<Json[]>,
): Promise<Json[]> => {
  const items = [...first];
  for (let page = 2; page <= MAX_PAGES && items.length < count; page++) {
    const more = await read(page);
    items.push(...more);
    const isNew = more.some(item => !known.has(soldOf(item).ref));
    if (!more.length || (page > USUAL_PAGES && !isNew)) break;
  }
  return items;
};

/** `known`: the references of sales that were read before. */
export const soldList = (known: ReadonlySet<string> = new Set()) =>
  inCentre(async (win): Promise<PartnerSales | Refused> => {
    const opened = await visit(win, SOLD_PAGE, SOLD_CALL);
    const shown = listIn(opened, 'items', NOT_READ);
    if (isRefused(shown)) return shown;
    const first = await firstOfAll(win);
    const all = listIn(isSignedOut(win) ? await visit(win, SOLD_PAGE, SOLD_CALL) : first, 'items', NOT_ALL);
    if (isRefused(all)) return all;

    const count = Number(first?.body?.total) || all.length;
    const items = await readPages(all, count, known, page => nextPage(win, page));
    const isSale = ({ ref, price, sale_at, settle_at }: PartnerSold) =>
      ref.length > PREFIX.length && price !== null && (sale_at ?? settle_at);
    const rows = items.map(soldOf).filter(isSale);
    const total = count - (items.length - rows.length);
    return { ok: true, rows, total, partial: rows.length < total };
  });
