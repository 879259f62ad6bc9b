/*
 * Checks what a problem report and a match report carry to the server. They go over the page's
 * bridge to the practice server, whose recorded requests are then read back through bodies. The
 * order of the setup matters: client and reports are initialised and the sourcing functions
 * replaced before the login, and the tests need that session.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { type MatchBody, PATHS, type ReportBody } from '../../app/contract/server.ts';
import { now, sleep } from '../../app/src/core/clock.ts';
import { keepErrorLines } from '../../app/src/core/error-lines.ts';
import * as reports from '../../app/src/core/reports.ts';
import { hearShell, IPC_H } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { features } from '../../app/src/features.ts';
import { DEMO, startPractice } from '../../practice/world.ts';
import { jw, win } from '../bridge.ts';
import './data-folder.ts';

const world = await startPractice({ clock: { now, sleep } });
after(world.close);
client.init({ base: world.serverUrl, identityUrl: world.identityUrl, version: '1.0.0' });
hearShell(win);
reports.init({ version: '1.0.0', browser: async () => 'Chrome/156.0.1.2' });
// Auto sourcing is set up later than what asks it.
Object.assign(features, {
  autoRuns: () => true,
  platformOf: (url: string) => (url.includes('musinsa') ? 'musinsa' : null),
  // An address without a product number gives null, which is what makes a match report be refused.
  matchKeyOf: (_: string, url: string) => /products\/(\d+)/.exec(url)?.[1] ?? null,
});
await client.login(DEMO.email, DEMO.password, false);
const bodies = (path: string) =>
  world.requests.filter(asked => asked.method === 'POST' && asked.path === path).map(({ body }) => body);

test('diagnostics end with the last 20 error lines', async () => {
  console.error = () => {};
  keepErrorLines();
  for (let line = 1; line <= 25; line++) console.error(`line ${line}`);
  await jw.reportSend({ category: '기타', text: '멈췄어요.', page: 'auto', diag: true });
  const [{ meta }] = bodies(PATHS.reports) as [ReportBody];
  // The third line of meta is skipped here; what follows it are the error lines.
  const [app, page, , ...lines] = meta.split('\n');
  assert.match(app!, /1\.0\.0 .* Chrome\/156\.0\.1\.2$/);
  assert.equal(page, '화면 auto · 자동 소싱 실행 중');
  assert.deepEqual([lines.length, lines[0]!.slice(9)], [20, 'line 6']);
});

test('a match report goes to the server with its mall and product, or not at all', async () => {
  const right = { model: 'DD1391-100', kream: '', poizon: '', note: '' };
  const url = 'https://www.musinsa.com/products/12?a=1';
  // Spaces around the address are cut off, but its query stays.
  const sent = await jw.reportMatch({ ...right, url: ` ${url} ` });
  assert.deepEqual([sent.ok, sent.confirmed], [true, false]);
  const refused = [
    url.replace('https', 'http'),
    'https://www.musinsa.com/',
    'https://www.example.kr/products/1',
  ];
  for (const address of refused) assert.equal((await jw.reportMatch({ ...right, url: address })).ok, false);
  // One recorded request for four calls shows that the refused addresses never left the program.
  assert.deepEqual(bodies(PATHS.matchReports), [
    { ...right, url, platform: 'musinsa', key: '12' } satisfies MatchBody,
  ]);
});

test('what is no report is not sent', async () => {
  const before = world.requests.length;
  // Called directly, with a text where a report object belongs.
  assert.deepEqual(await IPC_H['report:send']!({ sender: win }, 'help'), { ok: false });
  assert.equal(world.requests.length, before);
});
