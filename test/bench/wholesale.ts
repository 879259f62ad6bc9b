/** A long price list, judged from what others have read: how long the page is held meanwhile. */
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { startApp, until } from '../app.ts';
import { storeModels } from '../b2b/stored.ts';
import { type Measure, quantile } from './figure.ts';
import { calmest, tasksWhile } from './tasks.ts';

const LINES = 3000;
const MODELS = 500;

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  // ZZ-1000 to ZZ-1499, stored before the list is read, so that the lines name models which are
  // already known.
  const models = Array.from({ length: MODELS }, (_, at) => `ZZ-${1000 + at}`);
  await storeModels(app, models);
  const file = path.join(app.home, 'list.csv');
  const lines = Array.from({ length: LINES }, (_, at) => `${models[at % MODELS]},270,1,${100_000 + at}`);
  writeFileSync(file, lines.join('\n'));
  await app.ui(`document.querySelector('.nav[data-page=b2b]').click()`);

  const [page, answer] = await calmest(async () => {
    await app.choose(file);
    await app.api('b2bPick');
    // After a first round the button still reads '조회 완료', so the wait for '조회 시작' also makes sure
    // that the new list has replaced the old one.
    await until('the list', () => app.ui(`b2Start.textContent === '조회 시작' && !b2Start.disabled`));
    const answers: number[] = [];
    const tasks = await tasksWhile(app, async () => {
      await app.ui(`b2Start.click()`);
      await until('the verdicts', async () => {
        // Each poll times a round trip to the program by the page's clock before it looks for the
        // end, so there is at least one answer to take the quantile of.
        answers.push(
          await app.ui<number>(
            `(async () => { const asked = performance.now(); await jw.links(); return performance.now() - asked; })()`,
          ),
        );
        return app.ui(`b2Start.textContent === '조회 완료'`);
      });
    });
    return [Math.max(...tasks), quantile(answers, 0.95)];
  });
  await app.quit();
  return [
    {
      what: `longest hold of the page while ${LINES} wholesale lines are judged`,
      value: page!,
      most: 50,
      unit: 'ms',
    },
    { what: 'the program answers its page meanwhile', value: answer!, most: 50, unit: 'ms' },
  ];
};
