/** The user at his phone, the program at home. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';

const app = await startApp({ login: true });
after(app.quit);
const phone = app.practice.server.phone(DEMO.email)!;
/** The program asks for the first time when it has been there for a while. */
const hasAsked = () => app.practice.requests.some(({ path }) => path === PATHS.phonePoll);
if (!hasAsked()) await app.clock.advance(8000);
const DUNK = 'https://www.musinsa.com/products/4100371';

test('a product is looked up as at the computer, and stands there too', async () => {
  await logInAt(app, 'kream');
  const answer = await phone.ask('single', { url: DUNK, price: 1 });
  assert.ok(answer.ok, JSON.stringify(answer));
  const { title, model_no, price, kream, poizon, net, notes } = answer.result;
  assert.deepEqual([title, model_no, price! > 50_000], ['덩크 로우 레트로 화이트 블랙', 'DD1391-100', true]);
  assert.deepEqual([kream.status, poizon.status, net.kream?.ready], ['ok', 'login', true], notes.join());
  assert.ok(phone.progress.length > 0);
  const state = await app.api('state');
  assert.equal(state?.list[0]?.url, DUNK);

  // Another digit behind the model, as one mall has it.
  const fast = await phone.ask('single', { url: DUNK, model: 'DD1391-1009', price: 90_000 });
  assert.ok(fast.ok);
  assert.deepEqual(
    [fast.result.model_no, fast.result.kream.low, fast.result.fast],
    ['DD1391-100', kream.low, true],
  );
});

test('a run is begun and ended, and the board follows', async () => {
  const say = async (params: object) => {
    const answer = await phone.ask('auto', params);
    assert.ok(answer.ok);
    return answer.result;
  };
  phone.look('auto');
  const { urls, message } = await say({ act: 'add', mall: 'musinsa', q: '덩크', memo: '휴대폰' });
  assert.deepEqual([urls[0]?.pf, urls[0]?.memo, message], ['무신사', '휴대폰', '목록을 추가했어요.']);
  const started = await say({ act: 'start' });
  assert.deepEqual([started.ok, started.running], [true, true], started.message);
  await until('products on the board', () => phone.autoBoard?.running && phone.autoBoard.total > 0);
  assert.equal((await say({ act: 'stop' })).ok, true);
  await until('the end on the board', () => phone.autoBoard?.running === false);
  phone.look();
});
