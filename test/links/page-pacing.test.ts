import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { MallRest } from '../../app/contract/page.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import { openWindow, partition } from '../../app/src/links/browser.ts';
import * as pacing from '../../app/src/links/page-pacing.ts';
import type { Page } from '../../shell/types.ts';
import { startApp, until } from '../app.ts';
import { content, put } from '../core/data-folder.ts';
import { world } from './browser.ts';

const MINUTE = 60_000;
const SHOP = 'persist:shop';
const EVENT = 'https://www.ssg.com/event';
const REFUSED = -20;

const newPage = () => {
  const page = openWindow({ partition: SHOP, width: 800, height: 600, hidden: true });
  pacing.watch(page);
  return page;
};
const [first, second, third, user] = [newPage(), newPage(), newPage(), newPage()];
await Promise.all([first, second, third, user].map(page => page.run('document.title')));
const rests: MallRest[] = [];
const hooks = { userView: (page: Page) => page === user, notify: (rest: MallRest) => rests.push(rest) };
pacing.install(partition(SHOP), hooks);
/** Reads what the last run has left, as a start does. */
const restart = () => pacing.install(partition('persist:other'), hooks);

const load = (page: Page, url = EVENT) =>
  page.load(url).then(
    () => 'loaded',
    error => error.code,
  );
const asked = () => world.requests.filter(({ host, path }) => `https://${host}${path}` === EVENT).length;

test('page loads of the program keep their distance, those of the user wait for nothing', async () => {
  const loads = [first, second, third].map(page => load(page));
  await until('three turns', () => pacing.untilFree() > 2 * pacing.GAP_MS);
  await until('the first load', asked);
  assert.equal(await load(user), 'loaded');
  assert.equal(asked(), 2);

  await advance(pacing.GAP_MS);
  await until('the second load', () => asked() === 3);
  await advance(pacing.GAP_MS);
  assert.deepEqual(await Promise.all(loads), ['loaded', 'loaded', 'loaded']);

  assert.equal(await load(first, 'https://www.ssfshop.com/event'), 'loaded');
  assert.deepEqual([pacing.state('ssg').opens1h, pacing.state('ssf').opens1h], [3, 1]);
  await advance(61 * MINUTE);
  assert.deepEqual([pacing.untilFree(), pacing.state().opens1h], [0, 0]);
});

test('after a block page the program stays away for half an hour, over a restart too', async () => {
  await load(first);
  const held = load(second);
  await until('its turn', () => pacing.untilFree() > pacing.GAP_MS);

  world.site('ssg').face = 'blocked';
  const meetBlock = async () => {
    const before = pacing.state().until;
    await load(user, `${EVENT}?from=mail`);
    await until('the rest', () => pacing.state().until > before);
  };
  await meetBlock();
  const start = now();
  await advance(pacing.GAP_MS);
  assert.deepEqual([await held, await load(first)], [REFUSED, REFUSED]);

  await advance(10 * MINUTE);
  await meetBlock();
  assert.deepEqual(
    rests.map(({ site, until }) => [site, Math.round((until - start) / MINUTE)]),
    [['ssg', 30]],
    'told once',
  );
  const { last } = JSON.parse(content('ssg-guard.json'));
  assert.deepEqual([last.url, last.opens1h], [EVENT, 2]);
  assert.match(last.text, /^접속이 제한되었습니다\. 비정상적인 접속이/);

  restart();
  world.site('ssg').face = 'normal';
  await advance(29 * MINUTE);
  assert.equal(await load(first), REFUSED);
  await advance(MINUTE);
  assert.equal(await load(first), 'loaded');
});

test('each site rests by itself, and an unreadable file is no rest', async () => {
  world.site('ssf').face = 'blocked';
  await load(user, 'https://www.ssfshop.com/event');
  await until('the rest', () => pacing.resting('ssf'));
  world.site('ssf').face = 'normal';
  assert.equal(pacing.resting('ssg'), false);
  assert.equal(await pacing.gate('ssf'), false);
  put('ssf-guard.json', '{"restUntil":"never"');
  restart();
  assert.equal(pacing.resting('ssf'), false);
});

test('a mall that announces its next overhaul keeps nobody out today', () => {
  for (const [said, isBlock] of [
    ['3월 7일 02:00~06:00 시스템 점검으로 접속이 제한됩니다.', false],
    ['정기 점검 중에는 접근이 일시적으로 차단될 수 있습니다.', false],
    ['시스템 점검으로 접속이 제한되었습니다.', true],
    ['시스템 점검으로 접속이 제한 됐습니다.', true],
    ['고객님의 접속이 제한됩니다.', true],
    ['접근이 잠시 차단', true],
  ] as const) {
    assert.equal(new RegExp(pacing.REFUSAL.words).test(said), isBlock, said);
  }
});

test('the user is never held up at a mall, and told when it shuts the program out', async () => {
  const running = await startApp({ practice: world });
  const visit = async (url: string) => {
    await running.api('go', url);
    await until(url, () => {
      const shown = running.events('onSite').at(-1);
      return shown?.url === url && !shown.loading;
    });
  };
  await visit('https://www.ssfshop.com/event');
  await visit('https://www.ssfshop.com/search/result');
  world.site('ssf').face = 'blocked';
  await visit('https://www.ssfshop.com/ranking');
  await until('the notice', () =>
    running.ui(`document.body.innerText.includes('SSF가 접속을 잠시 제한했어요')`),
  );
  await visit('https://www.ssfshop.com/event');
  await running.quit();
});
