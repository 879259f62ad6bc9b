/** How long a user waits for the program, beside an empty window of the same browser. */
import http from 'node:http';
import type { PracticeWorld } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { type Env, type Figure, type Measure, median } from './figure.ts';
import { ask, newFolder, openPlain } from './plain-window.ts';

const STARTS = 10;

/** In ms since 1970, when this page showed its background, or its first text. */
const painted = (what: 'first-paint' | 'first-contentful-paint') => `(() => {
  const [paint] = performance.getEntriesByName('${what}');
  return paint && performance.timeOrigin + paint.startTime;
})()`;

/** Both start in turn and are compared pair by pair, so that what else the machine does hits both alike. */
const starts = async (env: Env, practice: PracticeWorld): Promise<Figure> => {
  const empty = http.createServer((_, response) => {
    response.setHeader('content-type', 'text/html');
    response.end('<!doctype html><title>empty</title><body style="background: #e2eae6">');
  });
  await new Promise<void>(done => empty.listen(0, '127.0.0.1', done));
  const { port } = empty.address() as { port: number };
  const profile = newFolder();

  const plain = async () => {
    const { page, startedAt, close } = await openPlain(`http://127.0.0.1:${port}/`, profile, env);
    const shown = await until('the empty page', () => ask<number>(page, painted('first-paint')));
    await close();
    return shown - startedAt;
  };
  let home: string | undefined;
  const program = async () => {
    const app = await startApp({ practice, home, env });
    home = app.home;
    const shown = await until('the login view', () => app.ui<number>(painted('first-contentful-paint')));
    await app.quit();
    return shown - app.startedAt;
  };

  await plain();
  await program();
  const times = { plain: [] as number[], program: [] as number[] };
  for (let run = 0; run < STARTS; run++) {
    times.plain.push(await plain());
    times.program.push(await program());
  }
  empty.close();
  const [own, bare] = [median(times.program), median(times.plain)];
  const how = env.DISPLAY ? '' : ', headless';
  return {
    what: `start to the login view${how} (${Math.round(own)} ms) against an empty window (${Math.round(bare)} ms)`,
    value: median(times.program.map((ms, run) => ms / times.plain[run]!)),
    most: env.DISPLAY ? 1.5 : 1.7,
    unit: 'times',
  };
};

export const measure: Measure = async ({ env, practice }) => {
  const windowed = env.DISPLAY ? [await starts(env, practice)] : [];
  return [...windowed, await starts({}, practice)];
};
