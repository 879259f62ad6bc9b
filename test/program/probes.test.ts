import assert from 'node:assert/strict';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { PAGES } from '../../app/renderer/frame/pages.ts';
import type * as orders from '../../app/src/erp/orders/frame.ts';
import { withoutMobiles, withoutPeople } from '../../app/src/probes/commands/peeks.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';

const folder = mkdtempSync(join(tmpdir(), 'pelvane-probes-'));
const commandFile = join(folder, 'command.json');
const app = await startApp({
  env: { JW_PPROBE: folder, JW_TOUR: join(folder, 'tour'), JW_STOCKTEST: 'https://nowhere.example/1|' },
  switches: ['--autologintest=musinsa', '--kstoredry=4100371@245'],
});
after(async () => {
  await app.quit();
  rmSync(folder, { recursive: true, force: true });
});

const answers = (): Record<string, unknown>[] =>
  readFileSync(join(folder, 'answers.jsonl'), 'utf8')
    .split('\n')
    .filter(Boolean)
    .map(line => JSON.parse(line));

const nextLook = () => app.clock.advance(1500);

const told = async () => {
  await until('the answers', async () => {
    await nextLook();
    return !existsSync(commandFile) && answers().at(-1)?.done;
  });
  return answers().slice(0, -1);
};

const say = (command: object) => {
  writeFileSync(commandFile, JSON.stringify(command));
  return told();
};

test('before a login only those command files are taken that ask for it', async () => {
  await app.clock.advance(4000);
  writeFileSync(commandFile, '{"uiJs":"1"}');
  await nextLook();
  assert.ok(existsSync(commandFile));
  assert.deepEqual(await say({ pre: true, uiJs: 'document.body.dataset.view' }), [{ rjs: 'login' }]);

  await app.ui(`localStorage.setItem('jwSetupGuide:${DEMO.email}', '1')`);
  await app.api('login', DEMO.email, DEMO.password);
});

test('the tour leaves a picture of every page', async () => {
  const end = await until(
    'the end of the tour',
    async () => {
      await app.clock.advance(3000);
      return /\[tour\] (\[.*\]) (\d+)/.exec(app.output.join(''));
    },
    180_000,
  );
  const expected = PAGES.filter(page => page !== 'kprice').map(page => `t_${page}.png`);
  assert.deepEqual(readdirSync(join(folder, 'tour')).sort(), expected.sort());
  assert.deepEqual(JSON.parse(end[1]!), [], 'what the page complained of');
});

test('a command file is carried out whole or until something fails, and stays in its folder', async () => {
  writeFileSync(commandFile, '\uFEFF{"uiJs":"1 + 1","sh');
  await nextLook();
  assert.ok(existsSync(commandFile), 'half written');
  writeFileSync(commandFile, '\uFEFF{"shot":"../../elsewhere.png","uiJs":"1 + 1"}');
  assert.deepEqual(await told(), [{ rjs: 2 }]);
  assert.ok(existsSync(join(folder, 'elsewhere.png')));

  writeFileSync(commandFile, 'no command');
  assert.deepEqual(await told(), []);
  const [failure, ...others] = await say({ c24Read: 'nowhere', go: 'home' });
  assert.match(String(failure?.err), /nowhere/);
  assert.deepEqual(others, []);
});

test("a mall's orders are read anew, and never beside the user's own reading", async () => {
  await logInAt(app, 'gsshop');
  writeFileSync(commandFile, '{"gsRead":true}');
  await nextLook();
  const frame = join(import.meta.dirname, '../../app/src/erp/orders/frame.ts');
  await until('the reading', () =>
    app.inside(async (_, module) => {
      const { busy }: typeof orders = await import(module);
      return busy();
    }, frame),
  );
  const reply = await app.api('erpOrders', 'gsshop', false);
  assert.equal(!reply.ok && reply.message, '이미 주문내역을 읽고 있어요.');
  await until('its end', () => answers().at(-1)?.done);
  const found = answers().at(-2)!;
  assert.equal(found.gsRead, true, String(found.message));
  assert.ok(Number(found.n) > 0);
});

test('what a probe writes down names nobody', () => {
  const body = {
    id: 7,
    receiver: { a: 1 },
    phone: 1012345678,
    list: [{ zipCode: ['0'], price: 5 }],
    name: null,
  };
  const masked = { id: 7, receiver: '***', phone: '***', list: [{ zipCode: '***', price: 5 }], name: null };
  assert.deepEqual(JSON.parse(withoutPeople(JSON.stringify(body))), masked);
  assert.equal(withoutPeople('<p>김연습</p>'), '');
  assert.equal(
    withoutMobiles('010-1234-5678 01012345678 2010123456789'),
    '01*-****-**** 01*-****-**** 2010123456789',
  );
});

test('each probe speaks under its name, and starts only with what it can read', async () => {
  const said = (name: string) =>
    app.output
      .join('')
      .split('\n')
      .filter(line => line.startsWith(`[${name}]`));
  await until('two probes', async () => {
    await app.clock.advance(1000);
    return said('stocktest').length === 2 && said('autologintest').length === 2;
  });
  assert.match(said('stocktest')[0]!, /"error":"no_recipe"/);
  assert.match(said('autologintest')[1]!, /musinsa skipped/);
  assert.deepEqual(said('kstoredry'), [], 'no quantity');
});
