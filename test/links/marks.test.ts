import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { BLOCK_DOM, BLOCK_TEXT, seenBlock } from '../../app/src/core/block-pages.ts';
import { type Reading, readLogin } from '../../app/src/links/login-reader.ts';
import { COMMON, MARKS } from '../../app/src/links/marks.ts';
import { byId, RECORDS, type SiteRecord } from '../../app/src/links/sites.ts';
import { SITES, type SiteId } from '../../practice/sites/all.ts';
import { sessionCookies } from '../../practice/sites/login.ts';
import { startApp, until } from '../app.ts';

const app = await startApp();
after(app.quit);

/** While a page gives way to the next one it can't be asked. */
const inPage = <T>(script: string) => app.site<T>(script).catch(() => null);
const open = async (url: string) => {
  await inPage('void (globalThis.left = true)');
  await app.api('go', url);
  await until(url, () => inPage('!globalThis.left && document.readyState === "complete"'));
};

const call = <A extends unknown[]>(fn: (...args: A) => unknown, ...args: A) =>
  `(${fn})(${args.map(arg => JSON.stringify(arg)).join()})`;

/** Sites without marks of their own are all read in the same way: one stands for them. */
const isTried = ({ id, alt }: SiteRecord) => !alt && (id === 'ssg' || Object.keys(MARKS[id]).length > 1);

for (const { id, loginUrl } of RECORDS.filter(isTried)) {
  test(`${id} tells members from strangers`, async () => {
    const cookies = sessionCookies(SITES[id as SiteId]);
    for (const member of [false, true]) {
      if (member) await inPage(`for (const cookie of ${JSON.stringify(cookies)}) document.cookie = cookie`);
      await open(loginUrl);
      const { loggedIn, loggedOut, hints } = (await inPage<Reading>(call(readLogin, MARKS[id], COMMON)))!;
      assert.deepEqual({ loggedIn, loggedOut }, { loggedIn: member, loggedOut: !member }, hints.join());
    }
  });
}

test('a page that keeps its visitor out is known by its words', async () => {
  const block = () => inPage(call(seenBlock, BLOCK_TEXT, BLOCK_DOM));
  assert.equal(await block(), '');
  for (const id of ['musinsa', 'kream', 'ssg', 'ssf', 'lotteon', 'gmarket'] as const) {
    app.practice.site(id).face = 'blocked';
    await open(byId(id)!.home);
    assert.ok(await block(), id);
  }
  for (const [said, isBlock] of [
    ['요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.', true],
    ['접속이 일시적으로 제한되었습니다.', true],
    ['접근이 거부 되었습니다.', true],
    ['요청이 너무 많아 다시 들여왔어요!', false],
    ['카드사 점검으로 일부 결제가 일시적으로 제한됩니다.', false],
    ['시스템 점검 안내: 2026.03.07 02:00 ~ 06:00 서비스 이용이 제한됩니다.', false],
    ['이 사이트는 hCaptcha의 보호를 받습니다.', false],
    ['고객님의 접속이 제한됩니다.', true],
  ] as const) {
    await inPage(`document.title = ''; document.body.textContent = ${JSON.stringify(said)}`);
    assert.equal(Boolean(await block()), isBlock, said);
  }
});
