/** The user's own bot: how it is linked, what it tells him and asks him, and what becomes of his answers. */
import assert from 'node:assert/strict';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { accountChanged } from '../../app/src/core/account-change.ts';
import { advance, after as later, now } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as store from '../../app/src/core/store.ts';
import * as telegram from '../../app/src/remote/telegram/index.ts';
import { enterPractice } from '../../practice/network.ts';
import type { ChatEnd } from '../../practice/telegram/index.ts';
import { startPractice } from '../../practice/world.ts';
import { until } from '../app.ts';
import { anItem } from '../auto/a-product.ts';
import { jw, win } from '../bridge.ts';
import '../core/data-folder.ts';
import { freePort } from '../free-port.ts';

/** By how much the computer's clock is ahead of Telegram's. */
let ahead = 0;
/**
 * The waits of the practice world run on the program's clock, the one that the tests move on with
 * advance.
 */
const sleep = (ms: number) => new Promise<void>(done => later(ms, done, { idle: true }));
const world = await startPractice({ clock: { now: () => now() - ahead, sleep } });
const leave = enterPractice(world);
// The account changes first, which ends what still waits to be sent or answered; only then is the
// practice network left and its server closed.
after(async () => {
  accountChanged();
  leave();
  await world.close();
});
hearShell(win);
telegram.init();
const { newBot, chat, serve } = world.telegram;

let token = '';
let me: ChatEnd;
/** Each test has a bot of its own, and the user has begun their chat. */
beforeEach(async () => {
  // The link is undone first, since the module under test is one for all tests and would go on
  // with the bot of the last one. The message is needed because linking without an ID looks for
  // the chat among those that wrote to the bot.
  await jw.tgDisconnect();
  token = newBot('find_bot').token;
  me = chat(token);
  me.write('/start');
});

const link = async () => {
  const answer = await jw.tgConnect(token, '');
  assert.ok(answer.ok, answer.message);
};
/** The program's clock runs on while somebody waits. */
const soon = <T>(what: string, look: () => T | Promise<T>) =>
  until(what, async () => {
    await advance(100);
    return look();
  });
/**
 * The first of these is the welcome sent on linking, so after link() one alert makes two texts.
 */
const heard = () => me.entries.filter(({ by }) => by === 'bot').map(({ text }) => text);
/**
 * The token is read at the time of the call: once a test has switched to another bot, only
 * requests to the new one are counted.
 */
const asked = (method: string) =>
  world.requests.filter(({ path }) => path === `/bot${token}/${method}`).map(({ body }) => body);

const about = {
  src: 'https://mall.example/1',
  shop: '무신사',
  kream: null,
  poizon: null,
  skip: [],
  via: 'auto',
} as const;
const aFind = (no: string, more: Partial<AutoItem> = {}) =>
  anItem({ no, name: `상품 ${no}`, price: 1000, ...more });
const tell = (no: string) => telegram.alert(aFind(no), { ...about, skip: [] });

// ---- linking --------------------------------------------------------------------------------------------

test('a bot is linked with the chat that wrote to it last, and the user hears whose that is', async () => {
  // Three chats have written by now: the user's own in beforeEach, then the group, then 지우, whose
  // name the answer must end with. The spaces around the token are dropped.
  chat(token, { id: -100_200_300, type: 'group', title: '리셀 모임' }).write('안녕하세요');
  chat(token, { id: 77_001, type: 'private', first_name: '지우' }).write('누구세요?');
  const answer = await jw.tgConnect(` ${token} `, '');
  assert.match(answer.message!, /지우$/);
  assert.deepEqual(answer.status, { available: true, connected: true, bot: 'find_bot', enabled: true });
  // Read as latin1, each byte becomes one character, so a token lying in plain text within a
  // binary file would be found.
  assert.ok(!readFileSync(store.file('telegram.bin'), 'latin1').includes(token));
  assert.ok(!readFileSync(store.file('telegram.json'), 'utf8').includes(token));
});

test('what can not be linked is refused with its reason, and nothing is kept', async () => {
  const other = newBot('quiet_bot').token;
  // Each row gets one step further than a wrong form would: an ID beyond what a number holds
  // exactly is told apart from one that is well formed but has no chat with this bot, and a
  // malformed token from one that Telegram does not know.
  const CASES: [token: string, chat: string, why: RegExp][] = [
    ['123:abc', '', /토큰을 다시 확인/],
    [token, '12345a', /^텔레그램 ID는 숫자로 입력해 주세요\(예: 123456789\)\.$/],
    [token, '90071992547409931', /없는 텔레그램 ID/],
    [token, '123456789', /ID를 확인/],
    [token.replace('AAH', 'AAX'), '', /토큰이 맞지 않아요/],
    [other, '', /보낸 메시지가 없어요/],
  ];
  for (const [given, id, why] of CASES) assert.match((await jw.tgConnect(given, id)).message!, why);
  me.block();
  // The spaces within the ID do no harm: the refusal is about the blocked bot and not about the
  // form of the ID.
  assert.match((await jw.tgConnect(token, ' 512 340 987 ')).message!, /\[시작\]/);
  assert.equal((await jw.tgStatus())?.connected, false);
  assert.match((await jw.tgEnable(true)).message!, /연결된 텔레그램 봇이 없어요/);
});

test('unlinking has worked when the token is gone', async () => {
  await link();
  const file = store.file('telegram.bin');
  rmSync(file);
  // A folder with something in it stands where the token's file was, and it can not be deleted as
  // a file. While it is there, unlinking must say that it failed. Afterwards it works twice, the
  // second time with nothing left to delete.
  mkdirSync(join(file, 'stuck'), { recursive: true });
  assert.equal((await jw.tgDisconnect()).ok, false);
  rmSync(file, { recursive: true });
  for (const _ of [1, 2]) assert.equal((await jw.tgDisconnect()).ok, true);
});

test('a bot that is being linked while the account changes is not the new one’s', async t => {
  // The slow answer to the welcome keeps the linking unfinished, so that the account can change in
  // the middle of it.
  serve(`/bot${token}/sendMessage`, { delay: 300, body: { ok: true, result: { chat: {} } }, times: 1 });
  const linking = jw.tgConnect(token, '');
  await until('the welcome', () => asked('sendMessage').length);
  // The user is set before accountChanged is called, so whatever hears of the change already finds
  // the new account's files. The old user is put back for the tests that follow.
  store.setUser('other@pelvane.example');
  t.after(() => store.setUser('demo@pelvane.example'));
  accountChanged();
  assert.equal((await linking).ok, false);
  assert.equal((await jw.tgStatus())?.connected, false);
});

// ---- telling --------------------------------------------------------------------------------------------

test('nobody is told the same twice in a day, and nothing while it is off', async () => {
  await link();
  assert.equal((await tell('a1')).ok, true);
  assert.equal((await tell('a1')).ok, false);
  await advance(24 * 3_600_000);
  // Not awaited at once: it is soon that moves the clock on while the alert is on its way. Three
  // texts are the welcome and the alerts of the two days.
  const again = tell('a1');
  await soon('the next day', () => heard().length === 3);
  assert.ok((await again).ok);
  await jw.tgEnable(false);
  assert.equal((await tell('a2')).ok, false);
  assert.ok((await jw.tgTest()).ok, 'a test message goes out all the same');
});

/** So many seconds pass, and whatever the program does meanwhile has time to be answered. */
const leaveAlone = async (seconds: number) => {
  // Time passes in steps of four seconds, rounded up: 280 seconds are 70 steps, 30 are 8 steps and
  // so 32 seconds. The few real milliseconds after each step let requests and answers travel,
  // which the program's clock can not do for them.
  for (let at = 0; at < seconds; at += 4) {
    await advance(4000);
    await new Promise(done => setTimeout(done, 5));
  }
};
const pause = (retry_after: number) => ({
  status: 429,
  body: { ok: false, error_code: 429, parameters: { retry_after } },
});

test('an alert is sent again when Telegram can take it, and not before', async () => {
  await link();
  const send = `/bot${token}/sendMessage`;
  // The welcome went out by the same method and is taken off.
  const sent = () => asked('sendMessage').length - 1;
  serve(send, { ...pause(300), times: 1 });
  const find = tell('b1');
  // Telegram has asked for 300 seconds. After 280 there is still only the first attempt; 32 more
  // make 312, and the second one gets through.
  await leaveAlone(280);
  assert.equal(sent(), 1);
  await leaveAlone(30);
  assert.ok((await find).ok);

  // Three bad answers in a row are outlasted within 40 seconds, and both alerts arrive.
  serve(send, { status: 502, body: 'Bad Gateway', times: 3 });
  const others = [tell('b2'), tell('b3')];
  await leaveAlone(40);
  for (const other of others) assert.ok((await other).ok);

  // It may have arrived.
  serve(send, { status: 0 });
  const before = sent();
  const lost = tell('b4');
  await leaveAlone(120);
  // An alert that may have arrived is tried once more and then given up, since each further try
  // could show it to the user again.
  assert.equal(sent() - before, 2);
  assert.match(JSON.stringify(await lost), /인터넷 연결/);

  // A pause of 900 seconds is too long to wait for, unlike the 300 above: both alerts are refused
  // with the 15 minutes as the reason. One request is enough for that, as the second alert need
  // not ask again.
  serve(send, pause(900));
  const asks = sent();
  const refused = [tell('b5'), tell('b9')];
  await leaveAlone(8);
  for (const find of refused) assert.match(JSON.stringify(await find), / 15분 뒤/);
  assert.equal(sent() - asks, 1);
  // A test message has somebody waiting for it, so even a pause of 300 seconds is told at once as
  // 5 minutes.
  serve(send, { ...pause(300), times: 1 });
  assert.match((await jw.tgTest()).message!, / 5분 뒤/);
});

test('what waits when another bot is linked is told by that one', async () => {
  await link();
  // The pause is served under the path of the old token only. The two alerts wait for it, and
  // after the new link they go out within 8 seconds, in their old order, without sitting out the
  // 300.
  serve(`/bot${token}/sendMessage`, pause(300));
  const finds = [tell('i1'), tell('i2')];
  await leaveAlone(8);
  token = newBot('next_bot').token;
  me = chat(token);
  me.write('/start');
  await link();
  await leaveAlone(8);
  for (const find of finds) assert.ok((await find).ok);
  assert.match(heard().join(), /상품 i1.*상품 i2/s);
});

test('where nobody can be told, the others wait in vain, too', async () => {
  await link();
  me.block();
  // The three are queued together. Only the first is really tried and brings the reason; those
  // behind it are dropped without one.
  const [first, ...others] = [tell('b6'), tell('b7'), tell('b8')];
  await advance(2000);
  assert.match(JSON.stringify(await first), /\[시작\]/);
  for (const dropped of others) assert.deepEqual(await dropped, { ok: false });
});

test('a gap in the network costs no alert, a long one only its time', async t => {
  await link();
  // The network now leads to a port where nobody listens. The function that comes back undoes
  // this, and the clean-up calls whichever is the latest in `back`.
  const cutOff = async () => enterPractice({ ...world, port: await freePort() });
  let back = await cutOff();
  t.after(() => back());
  const find = tell('c1');
  await leaveAlone(30);
  // Only the welcome is there: the alert neither arrived nor was given up.
  assert.equal(heard().length, 1);
  back();
  await soon('the alert', () => heard().length === 2);
  assert.ok((await find).ok);

  back = await cutOff();
  const reasons: unknown[] = [];
  // The results are gathered as they come, so the test can see that after 500 seconds neither
  // alert has been given up, and that 200 seconds later both have, for want of a connection.
  for (const no of ['c2', 'c3']) void tell(no).then(sent => reasons.push('reason' in sent && sent.reason));
  await leaveAlone(500);
  assert.deepEqual(reasons, []);
  await leaveAlone(200);
  back();
  assert.match(String(reasons), /인터넷 연결.*인터넷 연결/);
});

test('what waits for one account is not sent for the next', async t => {
  await link();
  // Both alerts are still on their way when the account changes. They end as not sent, and the new
  // account has no settings of a bot.
  const late = [tell('d1'), tell('d2')];
  store.setUser('other@pelvane.example');
  t.after(() => store.setUser('demo@pelvane.example'));
  accountChanged();
  for (const letter of late) assert.equal((await letter).ok, false);
  assert.deepEqual(store.read('telegram.json', {}), {});
});

// ---- asking ---------------------------------------------------------------------------------------------

const cands = ['덩크 로우', '덩크 하이'].map((name, at) => ({
  id: String(at),
  brand: '나이키',
  name,
  price: 9000,
  thumb: '',
}));
/**
 * Puts a question with two candidates and returns at once. The array that it gives back fills
 * later, with each choice that reaches the callback, so a test can hold it and look again.
 */
const askAbout = (
  no: string,
  answer = async (choice: number) => ({ ok: true as const, message: `${choice}번.` }),
) => {
  const answers: number[] = [];
  const item = aFind(no, { match: { q: '덩크', state: 'wait', cands } });
  void telegram.askMatch(
    item,
    { src: null, shop: '무신사', pages: [null, 'https://kream.example/2'] },
    choice => {
      answers.push(choice);
      return answer(choice);
    },
  );
  return answers;
};
/**
 * Counts only questions that still have buttons. An answered one loses them, so the first is the
 * oldest open one, and question(2) needs two open at the same time.
 */
const question = (count = 1) =>
  soon('the question', () => me.entries.filter(({ buttons }) => buttons?.length)[count - 1]);

test('a question is answered by a button, or in words, and then it is over', async () => {
  await link();
  const byButton = askAbout('e1');
  const { id } = await question();
  // Somebody else writes to the same bot while the question is open. His 1 must not count: the
  // only choice heard is the 2 of the button.
  chat(token, { id: 88_001, type: 'private', first_name: '남' }).write('1번');
  me.press('2번');
  await soon('the confirmation', () => heard().at(-1)?.startsWith('✅ 2번.'));
  assert.deepEqual(byButton, [2]);
  const [asked1] = me.entries.filter(entry => entry.id === id);
  assert.deepEqual(asked1?.buttons, []);
  assert.equal(me.entries.at(-1)?.replyTo, id);

  const inWords = askAbout('e2');
  await question();
  // A number beyond the two candidates and a text without a choice each get a hint and leave the
  // question open. Only the refusal ends it, and it arrives as 0.
  me.write('3번');
  await soon('the range', () => heard().at(-1) === '1~2 가운데 하나를 골라 주세요.');
  me.write('음…');
  await soon('the hint', () => /번호로 답해/.test(heard().at(-1)!));
  me.write('없어요');
  await soon('the end', () => heard().at(-1)?.startsWith('☑️'));
  assert.deepEqual(inWords, [0]);
});

test('odd answers of Telegram are passed over, and it is not asked in a rush', async () => {
  await link();
  // Neither a result that is no list nor entries with missing parts may stop the listening: in
  // each round a proper reply is still heard afterwards.
  const odd = [
    null,
    [
      null,
      { update_id: 1, message: { text: '1번' } },
      { update_id: 2, callback_query: { id: 'x', data: 7 } },
    ],
  ];
  for (const result of odd) {
    const answers = askAbout(`odd ${result}`);
    await question();
    serve(`/bot${token}/getUpdates`, { body: { ok: true, result } });
    const before = asked('getUpdates').length;
    for (let second = 0; second < 10; second++) await advance(1000);
    // Such an answer comes back at once, so without a brake the next request would follow
    // immediately. Ten seconds allow ten requests and one that was already due.
    assert.ok(asked('getUpdates').length - before <= 11, 'once a second at most');
    serve(`/bot${token}/getUpdates`, { times: 0 });
    me.write('1번');
    await soon('the answer', () => answers.length);
  }
  serve(`/bot${token}/getMe`, { body: { ok: true, result: null }, times: 1 });
  assert.match((await jw.tgConnect(token, '')).message!, /요청이 실패했어요/);
});

test('a computer whose clock is wrong hears answers all the same, and after a pause of the alerts', async t => {
  await advance(60_000);
  // The program's clock has gone on by a minute, and Telegram's is held back by the same amount,
  // so messages bear times that look a minute old to the program.
  ahead = 60_000;
  await link();
  const answers = askAbout('f1');
  await question();
  // The real function is kept, because the replacement calls it and would otherwise call itself
  // without end.
  const { now } = Date;
  t.mock.method(Date, 'now', () => now() - 86_400_000);
  // The computer's clock falls back by a day, and the same day is taken off here, so that
  // Telegram's time does not jump along. It is added again at the end because the variable is
  // shared by all tests.
  ahead -= 86_400_000;
  t.after(() => {
    ahead += 86_400_000;
  });
  await jw.tgEnable(false);
  await advance(60_000);
  await jw.tgEnable(true);
  me.write('1번');
  await soon('the answer', () => answers.length);
  assert.deepEqual(answers, [1]);
});

test('an answer is meant for the question that it replies to, else for the last; one that fails stays open', async () => {
  await link();
  let fails = true;
  // The first answer fails and the question remains open, so the same question can be answered
  // again by a reply to its id. Its list therefore ends as 1 and 2, while the last message, which
  // replies to nothing, goes to the second question.
  const first = askAbout('g1', async choice => {
    if (fails) throw new Error('no server');
    return { ok: true, message: `${choice}번.` };
  });
  const { id } = await question();
  const second = askAbout('g2');
  await question(2);
  me.write('1번', id);
  await soon('the failure', () => heard().at(-1)?.startsWith('⚠️'));
  fails = false;
  me.write('2번', id);
  await soon('the second try', () => first.length === 2);
  await soon('its confirmation', () => heard().at(-1)?.startsWith('✅'));
  me.write('2번');
  await soon('the other', () => second.length);
  assert.deepEqual([first, second], [[1, 2], [2]]);
});

test('an answer that comes while the account changes is nobody’s', async () => {
  await link();
  const answers = askAbout('h0');
  await question();
  // The press has been read, but its acknowledgement takes 300 milliseconds, and the account
  // changes within them. The second that follows is long enough for a late choice to show, and
  // there must be none.
  serve(`/bot${token}/answerCallbackQuery`, { delay: 300, body: { ok: true, result: true }, times: 1 });
  me.press('1번');
  await soon('the press', () => asked('answerCallbackQuery').length);
  accountChanged();
  await advance(1000);
  assert.deepEqual(answers, []);
});

test('a new bot is heard from its own first message', async () => {
  await link();
  askAbout('h1');
  await question();
  me.press('1번');
  await soon('the end', () => heard().at(-1)?.startsWith('✅'));
  // More than one request means that the first bot has moved past its early updates. Update
  // numbers belong to one bot, so carrying that offset over would make Telegram skip messages of
  // the next.
  const used = asked('getUpdates').length;
  assert.ok(used > 1);
  token = newBot('new_bot').token;
  me = chat(token);
  me.write('/start');
  await link();
  askAbout('h2');
  await question();
  await soon('the new bot’s updates', () => asked('getUpdates').length > 1);
  // The first request to the new bot was made while linking, to find the chat. This is the second
  // one, and it has to start from 0.
  assert.partialDeepStrictEqual(asked('getUpdates')[1], { offset: 0 });
});
