/** The user's chat with the maker's notice bot, which the program's link would open at Telegram. */
import type { NoticesShown } from '../notices.ts';
import { ask, el, keepLooking, type Part } from './part.ts';

const LOOK_MS = 1000;

const open = (place: HTMLElement) => {
  const state = el('p', { className: 'note' });
  // `look` is declared further down, which works because it is read only at a click. The empty
  // object matters: without a body `ask` would send a GET.
  const begin = el(
    'button',
    { type: 'button', onclick: () => void ask('notices/begin', {}).then(look) },
    '시작',
  );
  place.append(state, begin);

  const look = async () => {
    const bot = await ask<NoticesShown | null>('notices');
    // Shown only between being asked for and being linked; without a bot, `isAsked` is undefined
    // and the button stays hidden.
    begin.hidden = !bot?.isAsked || bot.linked;
    state.textContent = bot?.linked
      ? `@${bot.name}과 연결됐어요.`
      : bot?.isAsked
        ? `@${bot.name}과의 대화가 열렸어요.`
        : 'Pelvane의 [판매내역 관리] → [예약]에서 공식 알림봇을 연결하면 대화가 열려요.';
  };
  keepLooking(look, LOOK_MS);
};

export const NOTICES: Part = { id: 'notices', title: '공식 알림봇', open };
