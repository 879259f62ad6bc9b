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
const { telegram } = practice;

test('it is looked for by its name, and the user says which listing it is', async () => {
  const { token } = telegram.ownBot;
  const chat = telegram.chat(token);
  chat.write('/start');
  assert.ok((await api('tgConnect', token, '')).ok);
  await logInAt(app, 'kream', 'musinsa');
  const words = encodeURIComponent('슈프림');
  await api('autoAddUrl', `https://www.musinsa.com/search/goods?keyword=${words}&gf=A`);
  const begun = await api('autoStart', false);
  assert.ok(begun.ok, begun.message);
  const found = async () => (await api('autoItems')).find(({ match }) => match && match.state !== 'search');
  const { no, match, note } = await until('the candidates', found, 60_000);
  assert.equal(match!.state, 'wait', note);

  const question = await until('the question in his chat', () =>
    chat.entries.find(({ buttons, text }) => buttons && text.includes(match!.cands[0]!.name)),
  );
  chat.press('1번', question.id);
  await until('the confirmation', () => chat.entries.some(({ replyTo }) => replyTo === question.id));
  const judged = async () => (await api('autoItems')).find(item => item.no === no && item.ln?.kream);
  const item = await until('its verdict', judged, 60_000);
  const seen = JSON.stringify(item);
  assert.equal(item.model_no, `KREAM-${match!.cands[0]!.id}`, seen);
  assert.deepEqual(
    [item.match?.state, item.match?.by, item.kream?.match],
    ['done', 'telegram', 'mine'],
    seen,
  );
  assert.match((await api('autoPickMatch', no, 1)).message!, /이미 1번/);
});
