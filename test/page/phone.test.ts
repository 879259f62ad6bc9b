import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { press, textOf, shown } = handsOn(app);
const { server } = app.practice;
const refusal = (message: string) => ({ status: 409, body: { error: { code: 'X', message } }, times: 1 });

test('the code for the phone is shown as a picture, whatever the server draws', async () => {
  const qr_svg =
    '<svg xmlns="http://www.w3.org/2000/svg" onload="document.title = 1"><path id="drawn"/></svg>';
  server.serve('/v1/remote/pair', {
    body: { ok: true, url: 'https://m.pelvane.example/1', qr_svg, expires_at: 'x' },
    times: 1,
  });
  await press('tbPhone');
  await until('the code', () => shown('remoteQr'));
  assert.equal(await app.ui(`decodeURIComponent(remoteQr.src).endsWith(${JSON.stringify(qr_svg)})`), true);
  assert.equal(await app.ui(`document.getElementById('drawn')`), null);
  assert.deepEqual([await textOf('remoteUntil'), await shown('remoteCopy')], ['', true]);
  await press('remoteClose');
});

test('without a code there is nothing to copy', async () => {
  server.serve('/v1/remote/pair', refusal('휴대폰을 더 연결할 수 없어요.'));
  await press('tbPhone');
  await until('the reason', async () => (await textOf('remoteWait')) === '휴대폰을 더 연결할 수 없어요.');
  assert.deepEqual([await shown('remoteQr'), await shown('remoteCopy')], [false, false]);
});

test('the dialog stays until the phones are really cut off', async () => {
  server.serve('/v1/wms/unpair', refusal('끊을 수 없어요.'));
  await press('remoteUnpair');
  await until('the reason', async () => (await textOf('remoteError')) === '끊을 수 없어요.');
  await press('remoteUnpair');
  await until('the end', async () => !(await shown('remote')));
  assert.match(await textOf('toast'), /모두 끊었어요/);
});

test('a scan is listed once, and renewed in its place', async () => {
  const listed = () =>
    app.ui<string[]>(
      `[...scanList.children].map(line => line.className + line.children[2].textContent.split(' ')[0])`,
    );
  const openScan = () => app.ui(`document.querySelector('[data-scan]').click()`);
  for (const model of ['A', 'B']) server.scan(DEMO.email, { model });
  await openScan();
  await until('two scans', async () => (await listed()).length === 2);
  await press('scanClose');
  const [C, A] = [
    { id: 3, model: 'C' },
    { id: 1, model: 'A', undone: true },
  ];
  server.serve('/v1/wms/events', { body: { ok: true, events: [C, A] }, times: 1 });
  await openScan();
  await until('the third', async () => (await listed()).length === 3);
  assert.deepEqual(await listed(), ['C', 'undoneA', 'B']);
  await press('scanClose');

  await app.api('logout');
  assert.deepEqual(await listed(), []);
});
