/** What the user does on his phone, done on the live page. The phone is outside: each value is looked at first. */
import type { Loose } from '../../../contract/page.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { pickList } from '../../sourcing/index.ts';
import { scrollHeight, scrollToHeight } from './page/state.ts';
import { findTapped, slideSideways } from './page/touch.ts';
import type { Screen } from './screen.ts';
import { type LiveWindow, PART_H, secureAddress } from './window.ts';

const OPENING = '쇼핑몰을 여는 중입니다…'; // noi18n
const LOADING = '화면을 불러오는 중입니다…'; // noi18n
const MOST_TYPED = 200;
const KEYS = ['Enter', 'Backspace', 'Tab', 'Escape'];

type Command = (window: LiveWindow, screen: Screen, given: Loose) => Promise<unknown>;

const numbersIn = (...values: unknown[]): number[] | null =>
  values.every(Number.isFinite) ? (values as number[]) : null;
const partAt = (y: number) => Math.max(0, Math.floor(y / PART_H));

const homeOf = (mall: unknown) => {
  const ids = mall === '29cm' ? ['29cm', 'cm29'] : [mall];
  return pickList().find(({ id }) => ids.includes(id))?.url ?? '';
};

/** Leads to another page. */
const moving =
  (message: string, go: (window: LiveWindow, given: Loose) => (() => Promise<unknown>) | null): Command =>
  async (window, screen, given) => {
    const leave = go(window, given);
    if (!leave) return;
    const since = uptime();
    screen.loading(message);
    await leave();
    await sleep(300);
    await screen.open(window, since);
  };

/** May lead to another page, or change this one. */
const touching = async (
  window: LiveWindow,
  screen: Screen,
  touch: () => Promise<unknown>,
  part: () => Promise<number>,
) => {
  const since = uptime();
  const { url } = window.page;
  window.isTouched = true;
  await touch().finally(() => {
    window.isTouched = false;
  });
  if (window.page.url === url && !window.page.loading) return screen.capture(window, await part(), true);
  screen.loading(LOADING);
  return screen.open(window, since);
};

const tap: Command = async (window, screen, { page, ...given }) => {
  const [x = 0, y = 0] = numbersIn(given.x, given.y) ?? [];
  if (page !== screen.page || !numbersIn(given.x, given.y)) return;
  const part = partAt(y);
  const touch = async () => {
    await window.look(scrollToHeight(part * PART_H));
    await sleep(120);
    const found = await window.look(findTapped(x, y));
    if (found && found.sy !== part * PART_H) await sleep(150);
    const top = found ? 0 : ((await window.look(scrollHeight)) ?? part * PART_H);
    await window.tap(found?.cx ?? x, found?.cy ?? y - top);
    await sleep(700);
  };
  await touching(window, screen, touch, async () => part);
};

const swipe: Command = async (window, screen, { page, ...given }) => {
  const [x = 0, y = 0, dx = 0] = numbersIn(given.x, given.y, given.dx) ?? [];
  if (page !== screen.page || !dx) return;
  const part = partAt(y);
  await window.look(scrollToHeight(part * PART_H));
  await sleep(100);
  const slid = await window.look(slideSideways(x, y, dx));
  // To see what lies at the right, one drags to the left.
  if (slid && !slid.moved) await window.drag(slid.cx, slid.cy, -dx);
  await sleep(350);
  await screen.capture(window, part, true);
};

const type: Command = async (window, screen, { s, enter }) => {
  const touch = async () => {
    if (typeof s === 'string' && s) await window.page.type(s.slice(0, MOST_TYPED).toWellFormed());
    if (enter === true) await window.page.press('Enter');
    await sleep(900);
  };
  await touching(window, screen, touch, async () => partAt((await window.look(scrollHeight)) ?? 0));
};

export const COMMANDS: Record<string, Command> = {
  open: moving(OPENING, (window, { url, mall }) => {
    const address = secureAddress(url || homeOf(mall));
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
  key: async (window, _, { k }) => {
    if (KEYS.includes(String(k))) await window.page.press(String(k));
  },
};
