/** Five thousand sales: in a workbook, and on the screen while a sync adds to them. */
import path from 'node:path';
import type { SaleRow } from '../../app/contract/page.ts';
import type * as requests from '../../app/src/core/requests.ts';
import { writeAoa } from '../../app/src/erp/cash-receipt.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import type { Figure, Measure } from './figure.ts';
import { newFolder } from './plain-window.ts';
import { calmest, tasksWhile } from './tasks.ts';

const SALES = 5000;
const MORE = 25;
const ROUNDS = 4;
const REQUESTS = path.join(import.meta.dirname, '../../app/src/core/requests.ts');

/**
 * The same n always gives the same row. So a longer list repeats all rows of the shorter one and
 * only adds new ones at its end.
 */
const saleAt = (n: number): SaleRow => {
  // The day stays at 28 or below, so it exists in every month. Sale 0 falls on 2026-01-01, sale 13
  // on 2026-02-14.
  const day = `2026-${String((n % 12) + 1).padStart(2, '0')}-${String((n % 28) + 1).padStart(2, '0')}`;
  return {
    kind: n % 3 ? 'normal' : 'storage',
    key: `n:${n}`,
    id: `A-SN${28_000_000 + n}`,
    name: `Nike Dunk Low Retro White Black ${n}`,
    model: 'DD1391-100',
    size: String(230 + (n % 12) * 5),
    price: 118_000 + n,
    fee: -9_500,
    settle: 108_500 + n,
    saleAt: day,
    settleAt: day,
    courier: 'CJ대한통운',
    invoice: String(640_011_228_308 + n),
    status: '정산완료',
    thumb: '',
  };
};

/** What the page hears while rows come. */
const tell = (app: RunningApp, count: number) =>
  app.inside(
    async (_, module, rows) => {
      const { push }: typeof requests = await import(module);
      // Each message carries the whole list from the first row on, not just the new ones, so the
      // page has to cope with five thousand rows every time.
      push('onKsales', { phase: 'rows', rows, gap: '' });
    },
    REQUESTS,
    Array.from({ length: count }, (_, n) => saleAt(n)),
  );

const workbook = (): Figure => {
  // Cells and heads match only because every row has its keys in the same order. The rows are made
  // before the clock starts.
  const rows = Array.from({ length: SALES }, (_, n) => Object.values(saleAt(n)).map(String));
  const start = performance.now();
  const { ok } = writeAoa([Object.keys(saleAt(0)), ...rows], path.join(newFolder(), 'sales.xlsx'), '판매');
  // A workbook that could not be written counts as endless, so a failure cannot pass for a quick
  // result.
  const value = ok ? (performance.now() - start) / 1000 : Number.POSITIVE_INFINITY;
  return { what: `a workbook of ${SALES} sales`, value, most: 1, unit: 's' };
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  await app.ui(`document.querySelector('.nav[data-page=ksales]').click()`);
  // The count appears with its comma, as in 5,000건, so toLocaleString has to write it the same
  // way.
  const shown = (count: number) =>
    until(`${count} sales`, () => app.ui(`kslCash.innerText.includes('${count.toLocaleString('en')}건')`));
  await tell(app, SALES);
  await shown(SALES);
  // Kept outside the measured function: should that run again, it goes on from the rows already
  // there and waits for a count that is not yet on the screen.
  let count = SALES;
  const [longest] = await calmest(async () => {
    const tasks = await tasksWhile(app, async () => {
      for (let round = 0; round < ROUNDS; round++) {
        count += MORE;
        // Four rounds of 25 bring the list from 5000 to 5100. The first 5000 came before the
        // measurement and do not count.
        await tell(app, count);
        await shown(count);
      }
    });
    return [Math.max(...tasks)];
  });
  await app.quit();
  // The workbook is written in this process only after the program has quit, so the two do not
  // compete for the processor.
  return [
    workbook(),
    { what: `longest hold of the page while ${SALES} sales grow`, value: longest!, most: 50, unit: 'ms' },
  ];
};
