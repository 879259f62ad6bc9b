/** Why nothing came from a site or a server, as the user hears it: what happened and what to do, never a code. */

/** By the browser's names, without `net::`. The first row that fits holds. */
const NO_PAGE: readonly [names: RegExp, told: string][] = [
  [
    /^ERR_(INTERNET_DISCONNECTED|NETWORK_(CHANGED|IO_SUSPENDED))$/,
    '인터넷 연결이 끊겼어요. 연결을 확인한 뒤 새로고침해 주세요.',
  ],
  [
    /^ERR_(NAME_|DNS_|ICANN_|INVALID_URL|UNKNOWN_URL_SCHEME|DISALLOWED_URL_SCHEME|UNSAFE_PORT|FILE_NOT_FOUND)/,
    '그런 주소를 찾지 못했어요. 주소와 인터넷 연결을 확인해 주세요.',
  ],
  [/^ERR_(TIMED_OUT|CONNECTION_TIMED_OUT)$/, '사이트가 너무 오래 답하지 않아요. 잠시 뒤 새로고침해 주세요.'],
  [
    /^ERR_(PROXY|TUNNEL|SOCKS|MANDATORY_PROXY|PAC)_/,
    '컴퓨터의 프록시에 연결하지 못했어요. Windows의 프록시 설정을 확인해 주세요.',
  ],
  [
    /^ERR_(CERT|SSL|BAD_SSL|ECH)_/,
    '안전한 연결인지 확인되지 않아 열지 않았어요. 주소와 컴퓨터의 날짜를 확인해 주세요.',
  ],
  [
    /^ERR_TOO_MANY_REDIRECTS$/,
    '사이트가 다른 페이지로 끝없이 넘겨요. 이 몰의 연동을 해제하고 다시 로그인해 주세요.',
  ],
  [
    /^ERR_(BLOCKED_BY|NETWORK_ACCESS_DENIED)/,
    '연결이 막혔어요. 백신이나 방화벽이 이 사이트를 막는지 확인해 주세요.',
  ],
  [/^ERR_(CONNECTION_(REFUSED|FAILED)|ADDRESS_)/, '사이트에 연결하지 못했어요. 잠시 뒤 새로고침해 주세요.'],
];
const PAGE_BROKE_OFF = '사이트가 페이지를 보내지 못했어요. 잠시 뒤 새로고침해 주세요.';

/** For a page that did not load, by what `load-failed` or a `LoadError` names. */
export const whyNoPage = (name: string): string =>
  NO_PAGE.find(([names]) => names.test(name))?.[1] ?? PAGE_BROKE_OFF;

export const PAGE_CRASHED = '페이지가 멈췄어요. 새로고침해 주세요.';

export const SERVER_AWAY = '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.';

const REFUSED: Readonly<Record<number, string>> = {
  401: '로그인이 풀렸어요. 다시 로그인해 주세요.',
  403: '이 계정으로는 쓸 수 없는 기능이에요. 관리자에게 문의해 주세요.',
  408: SERVER_AWAY,
  413: '보내는 내용이 너무 커요. 줄여서 다시 보내 주세요.',
  429: '요청이 너무 많았어요. 잠시 후 다시 시도해 주세요.',
};
const SERVER_FAILED = '서버에 문제가 생겼어요. 잠시 후 다시 시도해 주세요.';
const NOT_UNDERSTOOD =
  '서버가 요청을 받아 주지 않았어요. 앱을 업데이트하고, 그래도 안 되면 [오류 제보]로 알려 주세요.';

/** For an answer of the maker's server that says nothing itself, by its status. */
export const whyRefused = (status: number): string =>
  REFUSED[status] ?? (status >= 500 ? SERVER_FAILED : NOT_UNDERSTOOD);
