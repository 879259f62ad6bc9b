/*
 * Checks how `verify` finds out whether the user is a member at a site, and what it leaves in the
 * link states. The sessions are cookies set once, before the tests, and what the sites make of
 * them depends on the `face` that `wear` gives them. The tests share those states: the last one
 * counts on `kream` being linked from the ones before.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { features } from '../../app/src/features.ts';
import { partition } from '../../app/src/links/browser.ts';
import { stateOf } from '../../app/src/links/link-states.ts';
import { pageProbeMusinsa } from '../../app/src/mall/musinsa-read.ts';
import { rememberProbeId } from '../../app/src/market/choices.ts';
import { verify } from '../../app/src/market/verify.ts';
import { listingsAt } from '../../practice/listings.ts';
import type { Face } from '../../practice/sites/site.ts';
import { hurry, world } from './at-poizon.ts';

const SITES = ['kream', 'poizon', 'musinsa', 'cm29'] as const;
// Three of the four sites get a session cookie. The domain begins with a dot, so that the cookie
// goes to their subdomains too.
for (const [domain, name] of [
  ['kream.co.kr', '_token.local.p-2'],
  ['musinsa.com', 'app_atk'],
  ['29cm.co.kr', '_atk'],
]) {
  await partition(SHOP).setCookie({
    url: `https://${domain}/`,
    domain: `.${domain}`,
    name: name!,
    value: '1',
  });
}

/**
 * Gives the error, if there is one, and otherwise the state as it was stored: a check that answers
 * well but stores nothing would be noticed.
 */
const seen = async (site: string, step?: number) => {
  const answer = await hurry(verify(site), step);
  return 'error' in answer ? answer.error : stateOf(site);
};
const wear = (face: Face) => {
  for (const site of SITES) world.site(site).face = face;
};

test('members are known, and so are those whom a site has logged out', async () => {
  // The faces come in this order to show both changes: a lost membership is noticed, and one that
  // is back is noticed too.
  for (const [face, state] of [
    ['normal', 'linked'],
    ['signed-out', 'unlinked'],
    ['normal', 'linked'],
  ] as const) {
    wear(face);
    assert.deepEqual(
      await Promise.all(SITES.map(site => seen(site))),
      SITES.map(() => state),
      face,
    );
  }
  assert.equal(await seen('ssg'), 'unknown');
});

/** An account page that says this at first, and that soon after. */
const account = (first: string, then: string) => ({
  body: `<meta charset="utf-8"><pre>${first}</pre><script>
    setTimeout(() => { document.querySelector('pre').textContent = ${JSON.stringify(then)} }, 100)</script>`,
  times: 1,
});
/**
 * The menu of a member. With a line for login and sign-up below, the same menu counts as a
 * stranger's, so the menu alone proves nothing.
 */
const MEMBER = [
  '마이',
  '구매 내역',
  '관심 상품',
  '프로필',
  '주소록',
  '쿠폰',
  '포인트',
  '고객센터',
  '공지',
].join('\n');

test('an account page gets time to find out who its visitor is', async () => {
  const kream = world.site('kream');
  const asking = `${MEMBER}\n로그인 / 회원가입`;
  // In the first case the page asks for a login and shows the member's menu 100 ms later: whoever
  // judged at once would call him a stranger. A status of 403 does not spoil the answer of the
  // page, whereas the 404 further down does.
  for (const [first, then, state, status] of [
    ['로그인', MEMBER, 'linked', 200],
    [asking, asking, 'unlinked', 200],
    [asking, asking, 'unlinked', 403],
  ] as const) {
    // Served anew for each case, since an account page is given out once only.
    kream.serve('/my', { ...account(first, then), status });
    assert.equal(await seen('kream', 300), state, then);
  }
  // It never tells: then the front page does.
  kream.serve('/my', account('', '잠시만요'));
  assert.equal(await seen('kream'), 'linked');
  // Nor does an error, though it may stand in the frame that strangers see.
  kream.serve('/my', { ...account(asking, asking), status: 404 });
  assert.equal(await seen('kream', 300), 'linked');
});

test("Musinsa's pages may look like a member's without the session of one", async () => {
  const musinsa = world.site('musinsa');
  // Switches on the second look, at a product page. `/mypage` shows a member's menu under both
  // faces here, so the difference between them can only come from that product.
  features.pageProbeMusinsa = pageProbeMusinsa;
  rememberProbeId(listingsAt('musinsa')[0]!.no);
  musinsa.serve('/mypage', { body: `<meta charset="utf-8"><pre>${MEMBER}</pre>` });
  for (const [face, state] of [
    ['signed-out', 'unlinked'],
    ['normal', 'linked'],
  ] as const) {
    musinsa.face = face;
    assert.equal(await seen('musinsa'), state, face);
  }
  // The product may be gone: then the page is believed.
  musinsa.face = 'signed-out';
  rememberProbeId(1);
  assert.equal(await seen('musinsa'), 'linked');
});

test('a site that keeps us out is asked for no other page, and nothing is believed of it', async () => {
  await advance(60_000);
  wear('captcha');
  world.requests.length = 0;
  assert.equal(await seen('kream'), 'blocked');
  // The answer is `blocked`, but the stored state stays as it was: a captcha says nothing about
  // the membership.
  assert.equal(stateOf('kream'), 'linked');
  // The browser asks for the icon by itself. Of the other pages only `/my` may be there; the front
  // page, which helps out when the account page is silent, is not tried.
  const pages = world.requests.filter(({ host, path }) => host === 'kream.co.kr' && path !== '/favicon.ico');
  assert.deepEqual(
    pages.map(({ path }) => path),
    ['/my'],
  );
});
