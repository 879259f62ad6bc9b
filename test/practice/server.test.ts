import assert from 'node:assert/strict';
import { verify } from 'node:crypto';
import { test } from 'node:test';
import { CODES, IDENTITY, PATHS, PROVIDERS } from '../../app/contract/server.ts';
import { enterPractice } from '../../practice/network.ts';
import { DEMO } from '../../practice/world.ts';
import { call, clock, logIn, newAccount, world } from './at-server.ts';

const DAY_MS = 86_400_000;

test('tokens are renewed in turn, run out, and end with a login on another device', async () => {
  const first = await logIn();
  const renew = (refresh_token: string, device_id = 'pc') =>
    call(`POST ${PATHS.refresh}`, { refresh_token, device_id });
  const me = (token: string) => call(`GET ${PATHS.me}`, null, token);

  assert.equal(await renew(first.refresh_token, 'other'), `401 ${CODES.noSession}`);
  await renew(first.refresh_token);
  const second = await renew(first.refresh_token);
  assert.equal((await me(second.access_token)).user.email, DEMO.email, 'after an answer that was lost');
  assert.equal(await renew(first.refresh_token), `401 ${CODES.noSession}`, 'a used one');
  clock.time += second.expires_in * 1000;
  assert.equal(await me(second.access_token), '401 TOKEN_EXPIRED');
  const third = await renew(second.refresh_token);

  const phone = await logIn('phone');
  assert.equal(await me(third.access_token), `401 ${CODES.sessionRevoked}`);
  assert.equal(await renew(third.refresh_token), `401 ${CODES.sessionRevoked}`);
  await call(`POST ${PATHS.logout}`, null, phone.access_token);
  assert.equal(await me(phone.access_token), `401 ${CODES.noSession}`);
});

test('whoever leaves may come back after 30 days', async () => {
  const email = 'gone@pelvane.example';
  const token = await newAccount(email);
  const leave = (password: string) => call(`POST ${PATHS.deleteAccount}`, { confirm: true, password }, token);
  assert.equal(await leave('wrong'), `401 ${CODES.badLogin}`);
  assert.deepEqual(await leave('password1'), { ok: true });
  const join = () =>
    call(`POST ${PATHS.signup}`, { email, password: 'password1', agree_terms: true, terms_version: '1' });
  assert.equal(await join(), '403 REJOIN_WAIT');
  clock.time += 30 * DAY_MS;
  assert.deepEqual(await join(), { ok: true });
});

test('a mail of the identity service sets a new password, once', async t => {
  t.after(enterPractice(world));
  world.server.provider = PROVIDERS.identity;
  const { firebase } = await call(`GET ${PATHS.authConfig}`);
  world.server.provider = PROVIDERS.own;
  const identity = (method: Parameters<typeof IDENTITY.call>[0], body: object) =>
    call(`POST ${IDENTITY.call(method)}${firebase.api_key}`, body);

  await identity('sendOobCode', { requestType: IDENTITY.resetMail, email: DEMO.email });
  const { to, link } = world.server.mails.at(-1)!;
  const setPassword = async (password: string) => {
    const answer = await fetch(link, { method: 'POST', body: new URLSearchParams({ password }) });
    return /<h1>(.*?)<\/h1>/.exec(await answer.text())?.[1];
  };
  assert.equal(to, DEMO.email);
  assert.equal(await setPassword('changed1'), '비밀번호를 바꿨어요');
  assert.equal(await setPassword('changed2'), '링크를 쓸 수 없어요');
  const { email } = DEMO;
  assert.equal((await identity('signInWithPassword', { email, password: 'changed1' })).email, email);
  assert.match(await identity('signInWithPassword', { email, password: DEMO.password }), /^400/);
});

test('settings are kept for each account, and margins follow them', async () => {
  const { access_token: demo } = await logIn();
  const other = await newAccount('other@pelvane.example');
  const preview = async (token: string) => {
    const prices = { buy_price: 100_000, kream_sell_price: 150_000, poizon_sell_price: 600_000 };
    const { kream, poizon } = await call(`POST ${PATHS.feesPreview}`, prices, token);
    return [kream.net_margin, poizon.net_margin, kream.ready];
  };
  // KREAM: 2,500 won and 6.6 %. POIZON: 10 %, at most 45,000 won.
  assert.deepEqual(await preview(other), [37_600, 455_000, false]);
  const { settings } = await call(`GET ${PATHS.fees}`, null, other);
  const changed = { ...settings, kream_rate: '10', poizon_vat_refund: true };
  assert.equal((await call(`PUT ${PATHS.fees}`, changed, other)).ready, true);
  assert.deepEqual(await preview(other), [32_500, 464_091, true]);
  assert.deepEqual(await preview(demo), [37_600, 455_000, true]);
});

test('reports get replies, five a day go out, and three who agree settle a match', async () => {
  const tokens = await Promise.all(['a', 'b', 'c'].map(name => newAccount(`${name}@pelvane.example`)));
  const match = { platform: 'musinsa', key: '4100371', url: 'https://www.musinsa.com/products/4100371' };
  const confirmed = [];
  for (const token of [tokens[0], ...tokens])
    confirmed.push((await call(`POST ${PATHS.matchReports}`, { ...match, model: 'X-1' }, token)).confirmed);
  assert.deepEqual(confirmed, [false, false, false, true], 'nobody counts twice');

  const send = () =>
    call(`POST ${PATHS.reports}`, { category: '재고', text: '품절이에요', images: [] }, tokens[0]);
  const { id } = await send();
  world.server.reply('a@pelvane.example', id, '고쳤어요.');
  const { items } = await call(`GET ${PATHS.reports}`, null, tokens[0]);
  assert.deepEqual([items[0].id, items[0].reply], [id, '고쳤어요.']);
  assert.deepEqual(
    [(await send()).ok, (await send()).ok, await send()],
    [true, true, '429 TOO_MANY_REPORTS'],
  );
  clock.time += DAY_MS;
});

test('a purchase becomes a line for each unit, which can be found, changed and removed', async () => {
  const token = await newAccount('ledger@pelvane.example');
  const row = { buy_date: '2026-03-01', shop: '무신사', order_no: 'A1', model: 'DD1391-100', qty: 3 };
  const rows = [{ ...row, total_price: 300_000, buy_fee: 0, buy_ship: 3000 }];
  const add = () => call(`POST ${PATHS.ledger}`, { source: 'manual', rows }, token);
  const find = async (query: string) => (await call(`GET ${PATHS.ledger}${query}`, null, token)).items;

  assert.deepEqual([(await add()).added, (await add()).skipped], [3, 1]);
  const [first, second] = await find('?q=dd1391&start=2026-03-01');
  assert.deepEqual([first.cost, first.group], [101_000, 'hold']);
  await call(`POST ${PATHS.ledgerUpdate}`, { ids: [first.id], set: { status: 'kream_ask' } }, token);
  await call(`POST ${PATHS.ledgerDelete}`, { ids: [second.id] }, token);
  const { items, summary } = await call(`GET ${PATHS.ledger}`, null, token);
  assert.deepEqual([items.length, summary.by_status], [2, { kream_ask: 1, ordered: 1 }]);
  assert.deepEqual(await find('?group=selling&end=2026-02-28'), []);
});

test('a new version is announced with a signature that holds', async t => {
  t.after(enterPractice(world));
  world.server.publish('1.2.0', Buffer.from('new program'));
  const { version, url, signature } = await call(`GET ${PATHS.update}`);
  const file = Buffer.from(await (await fetch(url)).arrayBuffer());
  assert.deepEqual([version, file.toString()], ['1.2.0', 'new program']);
  assert.ok(verify(null, file, world.server.updateKey, Buffer.from(signature, 'base64')));
});

test('the demo account finds a home full of life, a new one an empty start', async () => {
  const { access_token: demo } = await logIn();
  const fresh = await newAccount('fresh@pelvane.example');
  const top = async (token: string) => (await call(`GET ${PATHS.profitTop}`, null, token)).items;
  const [best, next] = await top(demo);
  assert.ok(best.best_margin >= next.best_margin && next.best_margin > 0);
  assert.deepEqual(await top(fresh), []);
  const candidate = { model_no: 'DD1391-100', name: '덩크 로우' };
  await call(`POST ${PATHS.feesPreview}`, { buy_price: 80_000, kream_sell_price: 118_000, candidate }, fresh);
  assert.deepEqual(
    (await top(fresh)).map((item: { best_margin: number }) => item.best_margin),
    [27_712],
  );
  // What he has looked up himself stands there once.
  const known = { ...best, name: '이름' };
  await call(
    `POST ${PATHS.feesPreview}`,
    { buy_price: 1, kream_sell_price: 900_000, candidate: known },
    demo,
  );
  const models = (await top(demo)).map((item: { model_no: string }) => item.model_no);
  assert.deepEqual([models[0], new Set(models).size], [best.model_no, models.length]);
  const { kream, poizon } = await call(`GET ${PATHS.homeRank}?poizon=false`, null, fresh);
  assert.deepEqual([kream.items.length, poizon], [10, undefined]);
});
