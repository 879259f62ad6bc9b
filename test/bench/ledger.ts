/** The longest list of the ledger: until it is on the screen, and how long it then lets anybody wait. */
import { type RunningApp, startApp, until } from '../app.ts';
import { type Measure, median, wait } from './figure.ts';
import { calmest, tasksWhile } from './tasks.ts';

const LINES = 5000;
const ROUNDS = 7;

/** Until the first frame with the new list. The server has its answer ready, so that none of the time is its own. */
const untilShown = (app: RunningApp) =>
  app.ui<number>(`(async () => {
    const frame = () => new Promise(requestAnimationFrame);
    const start = performance.now();
    const first = ebStRows.rows[0];
    ebStLoad.click();
    while (first.isConnected) await frame();
    return performance.now() - start;
  })()`);

/** A hundred turns of the wheel, ticks and letters. */
const use = (app: RunningApp) =>
  app.ui(`(async () => {
    const frame = () => new Promise(requestAnimationFrame);
    const box = ebStRows.closest('.scroll');
    for (let turn = 0; turn < 100; turn++) {
      box.scrollTop += 120;
      await frame();
    }
    ebStAll.click();
    await frame();
    ebStAll.click();
    ebStRows.rows[15].querySelector('[name=tick]').focus();
    ebStRows.rows[15].querySelector('[name=memo]').focus();
    for (const letter of 'a note') {
      document.execCommand('insertText', false, letter);
      await frame();
    }
    document.activeElement.blur();
  })()`);

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  const purchase = (at: number) => ({
    buy_date: '2026-03-05',
    shop: '무신사',
    model: `DD1391-${100 + at}`,
    name: 'Nike Dunk Low Retro White Black',
    size: '270',
    qty: 100,
    total_price: 12_900_000,
    thumb: 'https://image.msscdn.net/images/goods_img/4100371_500.jpg',
  });
  await app.api(
    'erpAdd',
    Array.from({ length: LINES / 100 }, (_, at) => purchase(at)),
    'manual',
  );
  await app.ui(`document.querySelector('.nav[data-page=erp]').click()`);
  await app.ui(`ebTabStock.click()`);
  await until('the ledger', () => app.ui(`ebStRows.rows.length > 10`));
  await wait(500);
  const { ok: _, ...ledger } = await app.api('erpItems', {});
  app.practice.server.serve('GET /v1/erp/items', { body: Buffer.from(JSON.stringify(ledger)) });
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) times.push(await untilShown(app));
  const [longest] = await calmest(async () => [Math.max(0, ...(await tasksWhile(app, () => use(app))))]);
  await app.quit();
  return [
    {
      what: `${LINES} ledger lines from the answer to the screen`,
      value: median(times),
      most: 200,
      unit: 'ms',
    },
    {
      what: 'longest wait while they are scrolled, ticked and typed in',
      value: longest!,
      most: 50,
      unit: 'ms',
    },
  ];
};
