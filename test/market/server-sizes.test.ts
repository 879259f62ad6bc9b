/** The sizes that the maker's server sells to some accounts. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { accountChanged } from '../../app/src/core/account-change.ts';
import { askServer } from '../../app/src/market/server-sizes.ts';
import { asked, world } from '../at-practice.ts';

// The refusal is served once only. The second call gives null without a request, as `asked()`
// still counts one, so the answer comes from memory.
test('whom the server refuses is left without for a while, but not the next user', async () => {
  const refusal = { ok: false, error: 'no_plan' };
  world.server.serve(`POST ${PATHS.poizonSizes}`, { body: refusal, times: 1 });
  assert.deepEqual(await askServer('DD1391-100'), refusal);
  assert.equal(await askServer('DD1391-100'), null);
  assert.equal(asked().length, 1);
  // The refusal belonged to the account: after a change the server is asked again, and its answer
  // is no longer null.
  accountChanged();
  assert.notEqual(await askServer('DD1391-100'), null);
});
