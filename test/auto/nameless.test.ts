/** A product that names no model number, from its mall's list to its verdict. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';

const practice = await startPractice();
const app = await startApp({ practice, login: true });
after(async () => {
  await app.kill();
  await practice.close();
});
const { api } = app;

test('it is looked for by its name, and the user says which listing it is', async () => {
  await logInAt(app, 'kream', 'musinsa');
  const words = encodeURIComponent('슈프림');
  await api('autoAddUrl', `https://www.musinsa.com/search/goods?keyword=${words}&gf=A`);
  const begun = await api('autoStart', false);
  assert.ok(begun.ok, begun.message);
  const found = async () => (await api('autoItems')).find(({ match }) => match && match.state !== 'search');
  const { no, match, note } = await until('the candidates', found, 60_000);
  assert.equal(match!.state, 'wait', note);

  const answer = await api('autoPickMatch', no, 1);
  assert.equal(answer.model_no, `KREAM-${match!.cands[0]!.id}`, answer.message);
  const judged = async () => (await api('autoItems')).find(item => item.no === no && item.ln?.kream);
  const item = await until('its verdict', judged, 60_000);
  assert.deepEqual([item.match?.state, item.kream?.match], ['done', 'mine'], JSON.stringify(item));
  assert.match((await api('autoPickMatch', no, 1)).message!, /이미 1번/);
});
