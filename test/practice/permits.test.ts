import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { call, logIn } from './at-server.ts';

const { access_token: token } = await logIn();

test('who was turned away somewhere has to wait there, and nowhere else', async () => {
  const ask = (path: string, body: object) => call(`POST ${path}`, body, token);
  const permit = (platform: string) => ask(PATHS.autoPermit, { platform, kind: 'source' });
  const blocked = { platform: 'musinsa', kind: 'blocked', job_id: 'j1' };
  assert.equal((await permit('musinsa')).allowed, true);
  assert.equal((await ask(PATHS.autoSignal, blocked)).action, 'go_on');
  const { allowed, reason, retry_after_s } = await permit('musinsa');
  assert.deepEqual([allowed, reason, retry_after_s > 290], [false, 'cooldown', true]);
  assert.equal((await permit('cm29')).allowed, true);
  assert.equal((await ask(PATHS.autoSignal, blocked)).action, 'stop');
});

test('brands are wanted by the user’s settings', async () => {
  const brands = ['나이키', '무신사  스탠다드', ''];
  const answer = await call(`POST ${PATHS.autoBrands}`, { brands }, token);
  assert.deepEqual(answer, { enabled: true, wanted: [true, false, null] });
});
