/** How soon the panel beside the mall shows a clicked card, and what is found out about it. */
import path from 'node:path';
import type { SingleListItem } from '../../app/contract/page.ts';
import type * as lookup from '../../app/src/sourcing/lookup.ts';
import type * as road from '../../app/src/sourcing/road.ts';
import type * as lists from '../../app/src/sourcing/single-list.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Measure, median } from './figure.ts';

const ROUNDS = 10;
/** The server takes its time, as on a bad day. */
const SLOW = { delay: 500, body: {} };
/**
 * The model number takes the last character of the title, so rounds 1 to 7 ask for DD1391-100 to
 * DD1391-700, each one new. From round 11 on numbers would come back, since 11 ends in 1 just like
 * round 1.
 */
const CLICKS = 7;
const source = (name: string) => path.join(import.meta.dirname, '../../app/src/sourcing', name);

/** When the page has drawn the text, in ms since 1970. */
const drawn = (app: RunningApp, expression: string, text: string) =>
  app.ui<number>(`new Promise(done => {
    const look = () => ${expression} === '${text}' ? requestAnimationFrame(() => done(Date.now())) : requestAnimationFrame(look);
    look();
  })`);

/**
 * The watch on the page starts before the click, or a card drawn at once would be noticed too
 * late. Both ends read Date.now(), because performance.now() counts from a different start in the
 * page and in the program.
 */
const clicked = async (app: RunningApp, round: number): Promise<number> => {
  const title = `덩크 로우 ${round}`;
  const shown = drawn(app, 'itemTitle.textContent', title);
  const began = await app.inside(
    async (_, module, title) => {
      const { lookupProduct }: typeof lookup = await import(module);
      const now = Date.now();
      // Nobody waits for the lookup: only the title's way to the panel is timed, not the slow
      // answer. The catch keeps a failed lookup from ending as an unhandled rejection.
      lookupProduct({ title, url: '', model_no: `DD1391-${title.slice(-1)}00` }).catch(() => {});
      return now;
    },
    source('lookup.ts'),
    title,
  );
  return (await shown) - began;
};

const isFree = (app: RunningApp) =>
  app.inside(async (_, module) => {
    const { isBusy, isTooSoon }: typeof road = await import(module);
    return !isBusy() && !isTooSoon();
  }, source('road.ts'));

const followed = async (app: RunningApp, round: number): Promise<number> => {
  // Every round needs a price that is not on the panel yet, or the watch would end at once. Round
  // 3 saves 100003 and looks for "100,003".
  const price = 100_000 + round;
  const shown = drawn(app, 'itemPrice.value', price.toLocaleString('en'));
  const began = await app.inside(
    async (_, module, price) => {
      const { current, saveList }: typeof lists = await import(module);
      // There has to be a card in the list already, which is why the clicks are measured first.
      const [item] = current() as [SingleListItem];
      const now = Date.now();
      saveList([{ ...item, price }]);
      return now;
    },
    source('single-list.ts'),
    price,
  );
  return (await shown) - began;
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);
  // Set only after the start and the login, so that these are not slowed down.
  practice.server.serve('*', SLOW);
  const cards: number[] = [];
  for (let round = 1; round <= CLICKS; round++) {
    cards.push(await clicked(app, round));
    // Also awaited after the last click, so the rounds with prices begin without a lookup under
    // way.
    await until('a free road', () => isFree(app));
  }
  const values: number[] = [];
  for (let round = 1; round <= ROUNDS; round++) values.push(await followed(app, round));
  await app.quit();
  practice.server.serve('*', { times: 0 });
  return [
    {
      what: 'a clicked card on the panel, while the server is slow',
      value: median(cards),
      most: 100,
      unit: 'ms',
    },
    { what: 'a value on the panel, once the program has it', value: median(values), most: 100, unit: 'ms' },
  ];
};
