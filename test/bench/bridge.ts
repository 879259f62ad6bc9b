/** The main process at the login view: its memory, and how fast it answers its page. */
import { type RunningApp, startApp } from '../app.ts';
import { type Figure, type Measure, median, quantile } from './figure.ts';

const REQUESTS = 3000;
const AT_ONCE = 50;

const bridge = async (app: RunningApp): Promise<Figure[]> => {
  const timed = (atOnce: number) =>
    app.ui<number[]>(`(async () => {
      const times = [];
      const one = async () => {
        const start = performance.now();
        await jw.list();
        times.push(performance.now() - start);
      };
      while (times.length < ${REQUESTS}) await Promise.all(Array.from({ length: ${atOnce} }, one));
      return times;
    })()`);
  await timed(1);
  const [single, many] = [await timed(1), await timed(AT_ONCE)];
  return [
    { what: 'a bridge request, median', value: median(single), most: 0.5, unit: 'ms' },
    { what: 'a bridge request, 99th percentile', value: quantile(single, 0.99), most: 2, unit: 'ms' },
    { what: `${AT_ONCE} at once, median`, value: median(many), most: 2, unit: 'ms' },
    { what: `${AT_ONCE} at once, 99th percentile`, value: quantile(many, 0.99), most: 8, unit: 'ms' },
  ];
};

const memory = async (app: RunningApp): Promise<Figure> => ({
  what: 'memory of the main process at the login view',
  value: (await app.inside(() => process.memoryUsage().rss)) / 1024 / 1024,
  most: 100,
  unit: 'MB',
});

export const measure: Measure = async ({ env, practice }) => {
  // The first start after a change of the program compiles it, which takes memory that no other start needs.
  const compiling = await startApp({ practice, env });
  await compiling.quit();
  const app = await startApp({ practice, env, home: compiling.home });
  const figures = [await memory(app), ...(await bridge(app))];
  await app.quit();
  return figures;
};
