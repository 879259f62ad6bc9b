/** The live scan in the running program, from the first start to the list of what it has found. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import type * as linkStates from '../../app/src/links/link-states.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from '../page/hands.ts';
import { logInAt } from '../site-login.ts';

const LINK_STATES = path.join(import.meta.dirname, '../../app/src/links/link-states.ts');
const AUTO = path.join(import.meta.dirname, '../../app/src/auto/index.ts');
const STORE = path.join(import.meta.dirname, '../../app/src/core/store.ts');

const app = await startApp({ login: true });
after(app.quit);
const { practice } = app;
const limits = { urls_per_job: 27, items_per_url: 3, slow_ms: 120_000 };
practice.server.serve(PATHS.autoPolicy, { body: { limits } });
const { press } = handsOn(app);
const scan = async () => (await app.api('scanState'))!;

test('who has never chosen gets it switched on with his first login, and is told so', async () => {
  await app.api('logout');
  await app.inside(async ({ app }, store) => {
    (await import(store)).write('prefs.json', {});
    await app.window.run('location.reload()');
  }, STORE);
  await until('the page', () => app.ui(`globalThis.jw && document.body.dataset.view === 'login'`));
  assert.equal((await scan()).on, false);
  await app.api('login', DEMO.email, DEMO.password);
  await until('the switch', async () => (await scan()).on);
  await until('the word of it', () =>
    app.ui<boolean>(`document.body.innerText.includes('실시간 수익 탐지를 켜')`),
  );
});

test('it reads the sale of a mall where the user is logged in, and lists what passes', async () => {
  await logInAt(app, 'kream', 'musinsa');
  await app.inside(async (_, module) => {
    const { record }: typeof linkStates = await import(module);
    for (const id of ['kream', 'musinsa'] as const) record(id, 'linked');
  }, LINK_STATES);
  await app.api('scanMine', false);
  await until('a find', async () => (await app.api('scanItems')).some(({ status }) => status === 'pass'));
  assert.ok(practice.requests.some(({ path }) => path === `${PATHS.scanLists}musinsa`));

  await app.ui(`document.querySelector('.nav[data-page=home]').click()`);
  await press('topAll');
  await until('its row', () => app.ui(`scanFoundRows.querySelector('.link')`));
  const { url } = (await app.api('scanItems')).at(-1)!;
  await app.ui(`scanFoundRows.querySelector('.link').click()`);
  await until('its page', () => app.events('onSite').at(-1)?.url === url);
  assert.equal(await app.ui('scanFound.hidden'), true);
});

test('after a change of the fees its list and that of auto sourcing tell what the new ones leave', async () => {
  const { url: _, ...find } = (await app.api('scanItems')).find(({ status }) => status === 'pass')!;
  await app.inside(
    async (_, module, item) => (await import(module)).ownEngine().records.add(item),
    AUTO,
    find,
  );
  const left = async () => {
    const lists = await Promise.all([app.api('scanItems'), app.api('autoItems')]);
    return lists.map(items => items.find(({ no }) => no === find.no)!.profit!.kream);
  };
  const fees = {
    poizonMin: 15_000,
    poizonRate: '10',
    poizonMax: 45_000,
    basis: 'avg30',
    vat: false,
  } as const;
  assert.ok((await app.api('feesSave', { ...fees, grade: 'L5' })).ok);
  await until('other amounts', async () => (await left()).every(amount => amount !== find.profit!.kream));
  const [inScan, inAuto] = await left();
  assert.equal(inScan, inAuto);
});

/** The next round begins at once. */
const newRound = async () => {
  await app.api('scanMine', false);
  await until('the next round', async () => (await scan()).phase === 'run');
};

test('it makes way for auto sourcing, and for the user at his phone', async () => {
  await newRound();
  await app.api('autoAddUrl', 'https://www.musinsa.com/main/musinsa/ranking');
  assert.equal((await app.api('autoStart', false)).message, undefined);
  await until('the way', async () => (await scan()).phase === 'wait');
  await app.api('autoStop');
  await until('the end of the run', async () => !(await app.api('autoGet'))?.running);

  await newRound();
  const asked = practice.server.phone(DEMO.email)!.ask('settings', { act: 'get' });
  await until('the way', async () => (await scan()).phase === 'wait');
  assert.ok((await asked).ok);
});

test('another account sees nothing of it, and the first one finds all as it was', async () => {
  const found = async () => (await app.api('scanItems')).map(({ no }) => no);
  const before = await found();
  await app.api('logout');
  await until('nobody’s list', async () => (await found()).length === 0);
  await app.api('login', DEMO.email, DEMO.password);
  assert.deepEqual(await found(), before);
});
