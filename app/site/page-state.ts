/** Whether the mall shows what it should: it may keep its visitor out, or want him to log in first. */
import { BLOCK_DOM, BLOCK_HOSTS, BLOCK_TEXT, seenBlock } from '../src/core/block-pages.ts';

export type PageState = { state: 'ok' | 'login' | 'blocked'; reason: string };

const isBlockAddress = () =>
  BLOCK_HOSTS.some(host => location.hostname === host || location.hostname.endsWith(`.${host}`)) &&
  /^\/block/i.test(location.pathname);

const asksPassword = () =>
  [...document.querySelectorAll('input[type=password]')].some(
    field => field.checkVisibility({ visibilityProperty: true }) && field.getBoundingClientRect().width > 0,
  );

export const lookAtPage = (): PageState => {
  const reason = seenBlock(BLOCK_TEXT, BLOCK_DOM) || (isBlockAddress() ? '접근 제한 문구' : '');
  if (reason) return { state: 'blocked', reason };
  return asksPassword() ? { state: 'login', reason: '로그인 화면' } : { state: 'ok', reason: '' };
};
