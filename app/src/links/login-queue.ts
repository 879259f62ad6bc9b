/**
 * Login windows open one after the other: what the user has asked for waits here until the last one is closed. Sites
 * that he uses in his own Chrome wait beside the others.
 */
import type { Result } from '../../contract/page/row.ts';
import { after } from '../core/clock.ts';
import { push } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { logIn } from './chrome-login.ts';
import { list, stateOf, tell, viaChrome } from './link-states.ts';
import { loginBusy, openLogin } from './login-window.ts';
import { byId, labelOf } from './sites.ts';

const NEXT_MS = 600;

let waiting: string[] = [];
let isReal = true;
export const init = (inPractice: boolean) => {
  isReal = !inPractice;
};

/** Some shop's address is not known yet; a made-up one stands for it, which only the practice world has. */
export const isReachable = (id: string) =>
  !(isReal && byId(id)?.hosts.every(host => host.endsWith('.example')));

const open = (id: string): Result => {
  if (isReachable(id)) return openLogin(id);
  return { ok: false, message: '이 쇼핑몰의 주소를 아직 알지 못해 로그인 창을 열 수 없어요.' };
};

export const isQueued = (id: string) => waiting.includes(id) || inChrome.includes(id);

let inChrome: string[] = [];
let isChromeOpen = false;

const openInChrome = async () => {
  if (isChromeOpen) return;
  isChromeOpen = true;
  for (let id = inChrome.shift(); id; id = inChrome.shift()) {
    const { ok, message = '' } = await logIn(id);
    tell();
    push('onChromeDone', { id, label: labelOf(id), ok, message });
    if (!publicState().loggedIn) inChrome = [];
  }
  isChromeOpen = false;
};

/** Takes the place of an earlier request, also with no site at all; a window that is open stays and comes first. */
export const openInTurn = (asked: string[]): Result<{ chrome?: number; rest: number }> => {
  inChrome = asked.filter(viaChrome);
  const chrome = inChrome.length;
  openInChrome();
  const ids = asked.filter(id => !viaChrome(id));
  const current = list().find(({ busy, viaChrome }) => busy && !viaChrome)?.id;
  // Whoever asks for the very window that is open has only lost sight of it.
  const isSought = ids.length === 1 && ids[0] === current;
  if (!isSought) waiting = ids.filter(id => id !== current);
  const first = ids.length ? (current ?? waiting.shift()) : undefined;
  const answer: Result = first ? open(first) : { ok: true };
  if (!answer.ok) waiting = [];
  tell();
  return { ...answer, ...(chrome && { chrome }), rest: waiting.length };
};

/** Says for how many of these sites the user still has to log in himself; none if he has left the program meanwhile. */
export const openLogins = (ids: string[]): number => {
  const lost = publicState().loggedIn ? ids.filter(id => stateOf(id) !== 'linked') : [];
  openInTurn(lost);
  return lost.length;
};

/** After a login window has been closed. */
export const nextLogin = () => {
  after(NEXT_MS, () => {
    // Whoever has logged out of the program no longer has the button that stops them.
    if (!publicState().loggedIn) waiting = [];
    while (waiting.length && !loginBusy()) open(waiting.shift()!);
    tell();
  });
};
