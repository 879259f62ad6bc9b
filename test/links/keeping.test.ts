/** Which logins the program looks at and renews, and when. The sites are played by pages that only tell who is in. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoLoginNotice } from '../../app/contract/page/links.ts';
import { advance, now, sleep } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as store from '../../app/src/core/store.ts';
import { useBrowser } from '../../app/src/links/browser.ts';
import { favAll, favFetch } from '../../app/src/links/icons.ts';
import * as keeping from '../../app/src/links/keeping.ts';
import * as links from '../../app/src/links/link-states.ts';
import * as guard from '../../app/src/links/login-guard.ts';
import { readLogin } from '../../app/src/links/login-reader.ts';
import * as nike from '../../app/src/links/nike.ts';
import { byId, siteOfUrl } from '../../app/src/links/sites.ts';
import { startLoginTour } from '../../app/src/links/tour.ts';
import type { MainWindow, Page, Partition } from '../../shell/types.ts';
import '../at-practice.ts';

/** Where the user is logged out. */
const loggedOut = new Set<string>();
let visits: { id: string; url: string; at: number }[] = [];

const newPage = () => {
  const page = {
    alive: true,
    partition: 'persist:shop',
    url: 'about:blank',
    load: async (url: string) => {
      page.url = url;
      const site = siteOfUrl(url);
      if (site) visits.push({ id: site.id, url, at: now() });
    },
    run: async (script: unknown) => {
      const isOut = loggedOut.has(siteOfUrl(page.url)?.id ?? '');
      return script === readLogin ? { loggedIn: !isOut, loggedOut: isOut, hints: [] } : '';
    },
    frames: async () => [],
    on: () => () => {},
    close: async () => {},
  };
  return page as unknown as Page;
};
const usualIcon = { headers: { 'content-type': 'image/png' }, body: Buffer.from('icon') };
let icon: typeof usualIcon | null = usualIcon;
useBrowser({
  openWindow: newPage,
  partition: () => ({ cookies: async () => [], download: async () => icon }) as unknown as Partition,
});

const looked = new Set<string>();
const begin = (services: Partial<keeping.Services> = {}) => {
  links.init({
    getWin: () => null,
    notify: told => {
      for (const { id, checking } of told) if (checking) looked.add(id);
    },
    extra: id => store.credInfo(id) as links.RowExtra,
    onExpired: () => {},
    onLoginClosed: () => {},
  });
  keeping.init({
    verifyMarket: async () => {},
    autoRuns: () => false,
    lastExitClean: true,
    mayLogInUnasked: true,
    ...services,
  });
};
const minutesAgo = (minutes: number) => new Date(now() - minutes * 60_000).toISOString();
const known = (sites: Record<string, readonly [state: string, minutes: number]>) => {
  const entries = Object.entries(sites).map(([id, [state, minutes]]) => {
    return [id, { state, checkedAt: minutesAgo(minutes), wasLinked: true, reason: '' }];
  });
  store.write('links.json', Object.fromEntries(entries));
};

test('a round looks at every login that may have changed since', async () => {
  const round = async (force: boolean) => {
    looked.clear();
    const done = keeping.keepLogins(force);
    await advance(60_000);
    await done;
    return [...looked].sort();
  };
  const sites = {
    kream: ['linked', 60],
    lfmall: ['linked', 10],
    gmarket: ['linked', 20],
    auction: ['unlinked', 1],
    nike: ['linked', 60],
  } as const;
  store.setCred('st11', 'minsu', 'Gmail-88!');

  known(sites);
  begin();
  const due = ['auction', 'gmarket', 'nike', 'st11'];
  assert.deepEqual(await round(false), due);
  assert.deepEqual(await round(false), []);
  const all = round(true);
  const atWork = [...looked].filter(keeping.isLookedAt);
  assert.ok(
    atWork.length > 0 && atWork.length < looked.size,
    'whoever unlinks a site waits for its own look alone',
  );
  assert.deepEqual(await all, [...due, 'lfmall'].sort());
  assert.deepEqual(due.filter(keeping.isLookedAt), []);
  known(sites);
  begin({ lastExitClean: false });
  assert.deepEqual(await round(false), [...due, 'lfmall'].sort());
});

test('a site is looked at until the last of several looks has ended', async () => {
  const looks = [1000, 2000].map(ms => keeping.lookingAt('hmall', sleep(ms)));
  const isLookedAt = async () => {
    await advance(1500);
    return keeping.isLookedAt('hmall');
  };
  assert.deepEqual([await isLookedAt(), await isLookedAt()], [true, false]);
  await Promise.all(looks);
});

test('the program logs in where the user wants it, and unasked only where it may', async () => {
  /** Nobody is logged in here by a program: whoever gets that far hears `manual`. */
  const id = 'kreampartner';
  const login = { user: 'minsu', pw: 'Gmail-88!' };
  const both = async () => [await keeping.runAuto(id), await keeping.runAuto(id, { user: true })];
  assert.deepEqual(await both(), ['skipped', 'skipped']);
  assert.equal(await keeping.runAuto(id, { user: true, login }), 'manual');
  store.setCred(id, login.user, login.pw);
  assert.deepEqual(await both(), ['manual', 'manual']);
  store.setAuto(id, false);
  assert.deepEqual(await both(), ['skipped', 'manual']);
  store.setAuto(id, true);
  begin({ mayLogInUnasked: false });
  assert.deepEqual(await both(), ['skipped', 'manual']);
});

test('that a login is refused is told to whoever asks for it, and else only once', async () => {
  const told: unknown[] = [];
  hearShell({
    alive: true,
    push: (_: string, { quiet }: AutoLoginNotice) => told.push(quiet),
  } as unknown as MainWindow);
  begin();
  store.setCred('auction', 'minsu', 'Gmail-88!');
  guard.markBad('auction', false);
  for (const user of [false, true]) assert.equal(await keeping.runAuto('auction', { user }), 'bad');
  hearShell({ alive: false } as MainWindow);
  store.delCred('auction');
  guard.dropBad('auction');
  assert.deepEqual(told, [true, false]);
});

test('of the logins by Kakao one goes first, and opens the door for the others', async () => {
  const ids = ['lfmall', 'gmarket', 'vans', 'st11'];
  known(Object.fromEntries(ids.map(id => [id, ['linked', 60]])));
  begin();
  for (const id of ids) {
    if (id === 'st11') store.setCred(id, 'minsu', 'Gmail-88!');
    else store.setSocial(id, 'kakao');
    loggedOut.add(id);
  }
  visits = [];
  const done = keeping.keepLogins(true);
  await advance(600_000);
  await done;
  const begun = ids.map(id => visits.find(one => one.id === id && one.url === byId(id)!.socialLogin)!.at);
  const [first, second, third, byPassword] = begun.map(at => Math.round((at - Math.min(...begun)) / 1000));
  assert.deepEqual([first, byPassword, second === third, second! > 10], [0, 0, true, true]);
  for (const id of ids) {
    store.delCred(id);
    loggedOut.delete(id);
  }
});

test('the tour comes to every mall soon after the start, and then goes round slowly', async () => {
  store.delCred('st11');
  known({ lfmall: ['linked', 600], gmarket: ['linked', 600], auction: ['linked', 600] });
  begin();
  visits = [];
  const start = now();
  startLoginTour();
  await advance(350_000);
  assert.deepEqual(
    visits.map(({ id, at }) => `${id} ${Math.round((at - start) / 1000)}`),
    ['lfmall 60', 'gmarket 80', 'auction 100', 'lfmall 120', 'gmarket 240'],
  );
});

test('where the tour finds the user logged out it logs in again, but not at malls that dislike it', async () => {
  known({ ssg: ['linked', 600], lfmall: ['linked', 600] });
  for (const id of ['ssg', 'lfmall']) {
    store.setCred(id, 'minsu', 'Gmail-88!');
    loggedOut.add(id);
  }
  begin();
  visits = [];
  await advance(600_000);
  const isLogin = ({ id, url }: { id: string; url: string }) => url === byId(id)!.login;
  assert.deepEqual([...new Set(visits.map(({ id }) => id))].sort(), ['lfmall', 'ssg']);
  assert.deepEqual(
    visits.filter(isLogin).map(({ id }) => id),
    ['lfmall'],
  );
  const stays = store.read<Record<string, { drops: unknown[] }>>('login-tour-diag.json', {});
  assert.equal(stays.lfmall!.drops.length, 1);
});

test('only an image of moderate size becomes the icon of a site', async () => {
  for (const [change, address, isTaken] of [
    [{}, 'https://www.ssg.com/favicon.ico', true],
    [{}, 'http://www.ssg.com/favicon.ico', false],
    [null, 'https://www.ssg.com/favicon.ico', false],
    [{ headers: { 'content-type': 'text/html; charset=utf-8' } }, 'https://www.ssg.com/favicon.ico', false],
    [{ body: Buffer.alloc(300 * 1024) }, 'https://www.ssg.com/favicon.ico', false],
  ] as const) {
    icon = change && { ...usualIcon, ...change };
    assert.equal(await favFetch('ssg', address), isTaken, JSON.stringify([change, address]).slice(0, 99));
  }
  assert.equal(favAll().ssg, 'data:image/png;base64,aWNvbg==');
});

test("Nike's page is not opened in the user's Chrome again and again where it tells nothing", async () => {
  begin();
  let looks = 0;
  const nikeLoginState = async () => {
    looks++;
    return 'unknown' as const;
  };
  nike.init({ isPaired: () => true, connected: () => true, show: async () => {}, nikeLoginState });
  nike.keepChecking(nike.check);
  for (let minute = 0; minute < 6 * 60; minute++) await advance(60_000);
  assert.ok(looks >= 12 && looks <= 16, `${looks} looks in six hours`);
});
