/** What the user does on his phone, done on the live page. The phone is outside: each value is looked at first. */
import type { Loose } from '../../../contract/page.ts';
import { sleep } from '../../core/clock.ts';
import { mallOf } from '../malls.ts';
import { hideUnseen } from './page/bars.ts';
import { noteTouch } from './page/opened.ts';
import { slideSideways } from './page/rows.ts';
import { scrollHeight, scrollToHeight } from './page/state.ts';
import { LOADING } from './screen.ts';
import { tap } from './tap.ts';
import { type Command, numbersIn, partAt, touching } from './touching.ts';
import { type LiveWindow, PART_H, secureAddress } from './window.ts';

const OPENING = '쇼핑몰을 여는 중입니다…'; // noi18n
const MOST_TYPED = 200;
const KEYS = ['Enter', 'Backspace', 'Tab', 'Escape'];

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

const type: Command = async (window, screen, { page, s, enter }) => {
  // Another page may have put its own field under his hands: what he types could be a password.
  if (page !== screen.page) return;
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
  key: async (window, screen, { page, k }) => {
    if (page !== screen.page) return;
    if (k === 'Enter') await touching(window, screen, () => typing(window, '', true));
    else if (KEYS.includes(String(k))) await window.page.press(String(k));
    screen.touch(await partInView(window));
  },
};
