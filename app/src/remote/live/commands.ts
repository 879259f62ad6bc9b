/** What the user does on his phone, done on the live page. The phone is outside: each value is looked at first. */
import type { Loose } from '../../../contract/page.ts';
import { sleep } from '../../core/clock.ts';
import { mallOf } from '../malls.ts';
import { hideUnseen } from './page/bars.ts';
import { forgetTouch, noteOpened, noteTouch } from './page/opened.ts';
import { scrollHeight, scrollToHeight } from './page/state.ts';
import { findTapped, slideSideways } from './page/touch.ts';
import { LOADING, type Picture, type Screen } from './screen.ts';
import { type LiveWindow, PART_H, secureAddress } from './window.ts';

const OPENING = '쇼핑몰을 여는 중입니다…'; // noi18n
const MOST_TYPED = 200;
const KEYS = ['Enter', 'Backspace', 'Tab', 'Escape'];

/** `picture`: what the phone showed when he touched it. */
type Command = (window: LiveWindow, screen: Screen, given: Loose, picture?: Picture) => Promise<unknown>;

const numbersIn = (...values: unknown[]): number[] | null =>
  values.every(Number.isFinite) ? (values as number[]) : null;
const partAt = (y: number) => Math.max(0, Math.floor(y / PART_H));

/** Leads to another page. */
const moving =
  (message: string, go: (window: LiveWindow, given: Loose) => (() => Promise<unknown>) | null): Command =>
  async (window, screen, given) => {
    const leave = go(window, given);
    if (!leave) return;
    screen.loading(message);
    await leave();
    await sleep(300);
  };

/** May lead to another page. */
const touching = async (window: LiveWindow, screen: Screen, touch: () => Promise<unknown>) => {
  await window.look(noteTouch);
  window.isTouched = true;
  await touch().finally(() => {
    window.isTouched = false;
  });
  screen.follow(window.page.url, true);
  if (screen.awaited === null && window.page.loading) screen.loading(LOADING);
};

const tap: Command = async (window, screen, { page, ...given }, picture) => {
  const [x = 0, y = 0] = numbersIn(given.x, given.y) ?? [];
  if (page !== screen.page || !numbersIn(given.x, given.y)) return;
  const part = partAt(y);
  // A message of the mall's goes away like this, and nothing below it is pressed.
  if (picture && y < picture.noted) return screen.showTouched(window, part);
  await window.look(scrollToHeight(part * PART_H));
  await sleep(120);
  const find = () => window.look(findTapped(x, y, picture?.number ?? 0));
  const press = async () => {
    let place = await find();
    if (place && place.sy !== part * PART_H) {
      await sleep(150);
      await window.look(hideUnseen(part));
      place = await find();
    }
    screen.follow(window.page.url, false);
    if (page !== screen.page) return;
    if (place?.cx === undefined) await window.look(forgetTouch);
    else await window.tap(place.cx, place.cy!);
  };
  // What his last touch has opened late is no bar.
  if (screen.isTouched(part)) await window.look(noteOpened(part));
  await touching(window, screen, async () => {
    await window.without(hideUnseen(part), press);
    await sleep(700);
  });
  if (page === screen.page) await screen.showTouched(window, part);
};

const swipe: Command = async (window, screen, { page, ...given }) => {
  const [x = 0, y = 0, dx = 0] = numbersIn(given.x, given.y, given.dx) ?? [];
  if (page !== screen.page || !dx) return;
  const part = partAt(y);
  await window.look(scrollToHeight(part * PART_H));
  await sleep(100);
  await window.look(noteTouch);
  await window.without(hideUnseen(part), async () => {
    const slid = await window.look(slideSideways(x, y, dx));
    screen.follow(window.page.url, false);
    // To see what lies at the right, one drags to the left.
    if (page === screen.page && slid && !slid.moved) await window.drag(slid.cx, slid.cy, -dx);
  });
  await sleep(350);
  if (page === screen.page) await screen.showTouched(window, part);
};

const typing = async ({ page }: LiveWindow, text: unknown, isSent: boolean) => {
  if (typeof text === 'string' && text) await page.type(text.slice(0, MOST_TYPED).toWellFormed());
  if (isSent) await page.press('Enter');
  await sleep(900);
};

const partInView = async (window: LiveWindow) => partAt((await window.look(scrollHeight)) ?? 0);

const type: Command = async (window, screen, { s, enter }) => {
  const { page } = screen;
  await touching(window, screen, () => typing(window, s, enter === true));
  if (page === screen.page) await screen.showTouched(window, await partInView(window));
};

export const COMMANDS: Record<string, Command> = {
  open: moving(OPENING, (window, { url, mall }) => {
    const address = secureAddress(url || mallOf(mall)?.url);
    return address ? () => window.go(address) : null;
  }),
  back: moving(LOADING, ({ page }) => (page.canGoBack ? page.back : null)),
  forward: moving(LOADING, ({ page }) => (page.canGoForward ? page.forward : null)),
  reload: moving(
    LOADING,
    ({ page }) =>
      () =>
        page.reload(),
  ),
  tap,
  hscroll: swipe,
  seg: async (window, screen, { page, seg }) => {
    const isPart = Number.isInteger(seg) && (seg as number) >= 0;
    if (page === screen.page && isPart && !screen.has(seg as number))
      await screen.capture(window, seg as number);
  },
  type,
  key: async (window, screen, { k }) => {
    if (k === 'Enter') await touching(window, screen, () => typing(window, '', true));
    else if (KEYS.includes(String(k))) await window.page.press(String(k));
    screen.touch(await partInView(window));
  },
};
