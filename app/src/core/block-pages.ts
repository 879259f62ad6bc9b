/**
 * How the pages look on which a site keeps visitors out or wants to know whether they are human. Every reader of
 * outside pages asks here; a wording met on a real site belongs into this list.
 */

/** Patterns for any letter case. The site has too much to do, and says nothing of this visitor. */
export const BUSY_TEXT = ['too many requests', '요청이\\s*너무\\s*많습니다'].join('|');

/** Behind what a page announces for an overhaul, which keeps nobody out today. */
export const UNANNOUNCED = '(?<!점검.{0,80})';

/** That a page is "protected by reCAPTCHA" or hCaptcha keeps nobody out. */
export const SHUT_TEXT = [
  '(?<!re|h)captcha',
  '보안\\s*문자',
  '로봇이\\s*아닙니다',
  '사람인지\\s*확인',
  'verify you are human',
  'are you a robot',
  'checking your browser',
  'access denied',
  'you have been blocked',
  '비정상적인\\s*(접근|접속)',
  `일시적으로\\s*(접근|차단)${UNANNOUNCED}`,
  '403 forbidden',
  'request unsuccessful',
  `(접근|접속|이용)이\\s*(잠시\\s*)?(거부|차단|제한)\\s*(되었|됐|됩니다${UNANNOUNCED})`,
  '(접근|접속)이\\s*일시적으로\\s*(거부|차단|제한)\\s*(되었|됐)',
  '자동화된\\s*환경',
  '보안\\s*확인을\\s*완료',
  '실제\\s*사용자임을\\s*확인',
].join('|');

export const BLOCK_TEXT = `${SHUT_TEXT}|${BUSY_TEXT}`;

export const BLOCK_DOM = [
  ...['captcha', 'recaptcha', 'hcaptcha', 'turnstile', 'challenges.cloudflare.com', 'geetest'].map(
    name => `iframe[src*="${name}" i]`,
  ),
  '#px-captcha',
  '.g-recaptcha',
  '.h-captcha',
  '.cf-turnstile',
].join(',');

/** Services that show their block page under an address of their own, below `/block`; unseen. */
export const BLOCK_HOSTS = ['captcha-delivery.com', 'perimeterx.net', 'px-cloud.net'];

/** In the page, with the two lists above: why its visitor is kept out, or nothing. */
export const seenBlock = (words: string, widgets: string): string => {
  /** The badge of a check that works unseen is smaller than any question. */
  const asks = (element: Element) => {
    const { width, height, right, bottom } = element.getBoundingClientRect();
    const shown = element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    return shown && width >= 280 && height >= 60 && right > 0 && bottom > 0;
  };
  if ([...document.querySelectorAll(widgets)].some(asks)) return '캡차 화면';
  // The whole text of a long list would take as long as several frames.
  let text = `${document.title} `;
  const enough = text.length + 2500;
  const walk = document.createTreeWalker(document.body ?? document.documentElement, NodeFilter.SHOW_TEXT);
  while (text.length < enough && walk.nextNode()) {
    const { data, parentElement } = walk.currentNode as Text;
    const words = data.replace(/\s+/g, ' ');
    if (words !== ' ' && parentElement?.checkVisibility({ visibilityProperty: true })) text += `${words} `;
  }
  return new RegExp(words, 'i').test(text) ? '접근 제한 문구' : '';
};
