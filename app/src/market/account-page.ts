/** The page that only members of a site see: where it takes its visitor tells whether he is logged in. */
import type { Page } from '../../../shell/types.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn, inPage } from '../core/page-script.ts';
import { isLoginPage } from '../links/index.ts';
import { cfg } from './addresses.ts';
import { checkBlocked, navigate } from './pages.ts';
import { kindOfWin } from './slots.ts';

const MARKS = {
  /** Whole lines that ask for a login, or the beginning of one. */
  login: [
    /^로그인\s*\/?\s*회원가입(하기)?$/.source,
    /^로그인(하기)?$/.source,
    /^무신사 회원은 최대/.source,
  ].join('|'),
  loginLink: 'a[aria-label="로그인 페이지로 이동"]',
  member: '주문|쿠폰|적립|배송|관심|리뷰|등급|회원',
};
const MEMBER_LINES = 200;

const readAccount = ({ login, loginLink, member }: typeof MARKS, most: number) => {
  const lines = (document.body?.innerText ?? '').split('\n').map(line => line.trim());
  const said = lines.filter(Boolean);
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const status = visit?.responseStatus ?? 0;
  return {
    isError: status >= 400 && ![401, 403].includes(status),
    lines: said.length,
    asksForLogin:
      said.some(line => new RegExp(login).test(line)) || document.querySelector(loginLink) !== null,
    isMembers: said.slice(0, most).some(line => new RegExp(member).test(line)),
  };
};
const ACCOUNT = inPage(readAccount, MARKS, MEMBER_LINES);

const LOOK_MS = 4000;
const POLL_MS = 800;
const LIMIT_MS = 12_000;
/** So long a page may take to find out who its visitor is. */
const SETTLE_MS = 4000;
const SAME_LOOKS = 2;
const FEW_LINES = 8;

const isBelow = (url: string, account: string) => {
  const [at, top] = [URL.parse(url), new URL(account)];
  return at?.origin === top.origin && `${at.pathname}/`.startsWith(`${top.pathname}/`);
};

/** Null: the page has not told, or there is none. */
export const authCheck = async (page: Page, site: string): Promise<boolean | null> => {
  const account = new Map(Object.entries(cfg.authProbe)).get(site);
  if (!account) return null;
  await navigate(page, account);
  if (await checkBlocked(kindOfWin(page)!, page)) return null;

  const started = uptime();
  let askedSince: number | null = null;
  let last = '';
  let sameLooks = 0;
  for (; uptime() - started < LIMIT_MS; await sleep(POLL_MS)) {
    const { url } = page;
    if (isLoginPage(url)) return false;
    const seen = await evalIn(page, ACCOUNT, LOOK_MS);
    // Members, too, may see it in the frame for strangers.
    if (seen?.isError) return null;
    if (seen?.asksForLogin) {
      askedSince ??= uptime();
      if (uptime() - askedSince >= SETTLE_MS) return false;
      continue;
    }
    askedSince = null;
    sameLooks = url === last ? sameLooks + 1 : 0;
    last = url;
    const isSettled = sameLooks >= SAME_LOOKS && uptime() - started >= SETTLE_MS;
    if (isSettled && isBelow(url, account) && seen?.isMembers && seen.lines > FEW_LINES) return true;
  }
  return null;
};
