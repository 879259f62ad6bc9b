const parsed = (text: string) => URL.parse(text);

export const isHttp = (text: string) => /^https?:$/.test(parsed(text)?.protocol ?? '');

/** Sign-in hosts that malls open in a small window of its own. */
const LOGIN_POPUP_HOSTS = [
  'accounts.kakao.com',
  'logins.daum.net',
  'nid.naver.com',
  'appleid.apple.com',
  'www.facebook.com',
  'accounts.google.com',
  'id.payco.com',
  'kauth.kakao.com',
  'member.one.musinsa.com',
];

/** Whether a page wants a window in which the user logs in. */
export const isLoginPopup = (address: string, opener: string) => {
  const wanted = parsed(address);
  if (wanted?.protocol !== 'https:') return false;
  if (LOGIN_POPUP_HOSTS.includes(wanted.host)) return true;
  return wanted.host === parsed(opener)?.host && /login|oauth|sns|auth/i.test(wanted.pathname);
};
