/** What reading a product page costs beside the mall's own time, and what many leave behind. */
import path from 'node:path';
import type * as mall from '../../app/src/mall/index.ts';
import { SITES } from '../../practice/sites/all.ts';
import { type RunningApp, startApp } from '../app.ts';
import { type Figure, type Measure, median } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';

const ROOM = path.join(import.meta.dirname, '../../app/src/mall/index.ts');
const READS = 20;
const PRODUCTS = 50;

/** A mall whose pages tell everything: its reader has no further requests to wait for. */
const { listings = [], addressOf = () => '' } = SITES.thehyundai;
const addresses = listings
  .filter(({ gone, options }) => !gone && options.some(({ left }) => left !== 0))
  .map(addressOf);

/** Each product read twice, in a page that shows it and in a hidden one: in ms, without the page's own load. */
const timed = (app: RunningApp, addresses: string[]) =>
  app.inside(
    async ({ app, views }, room, addresses) => {
      const { readShown, recipeFor }: typeof mall = await import(room);
      const page = app.openWindow({ partition: views.SHOP, width: 1280, height: 900, hidden: true });
      const time = async (view: typeof page | null, address: string) => {
        const start = performance.now();
        const read = await readShown(view, address, recipeFor(address), { quick: true });
        if ('error' in read || !read.shown.length || !read.stock) throw new Error(`not read: ${address}`);
        return performance.now() - start;
      };

      /** How long the last page has loaded, as the browser tells it, and how long that question took. */
      let load = 0;
      const kind = Object.getPrototypeOf(page);
      const usual = kind.load;
      kind.load = async function (this: typeof page, url: string, options: object) {
        await usual.call(this, url, options);
        if (url === 'about:blank') return;
        const start = performance.now();
        const own = await this.run<number>(() => performance.getEntriesByType('navigation')[0]!.duration);
        load = own + performance.now() - start;
      };

      const times: { open: number; hidden: number }[] = [];
      for (const address of addresses) {
        await page.load(address);
        // Its user has looked at it for a moment.
        await new Promise(done => setTimeout(done, 500));
        const open = await time(page, address);
        times.push({ open, hidden: (await time(null, address)) - load });
      }
      kind.load = usual;
      await page.close();
      return times;
    },
    ROOM,
    addresses,
  );

const readAll = (app: RunningApp, addresses: string[]) =>
  app.inside(
    async (_, room, addresses) => {
      const { readShown, recipeFor }: typeof mall = await import(room);
      for (const address of addresses) await readShown(null, address, recipeFor(address), { quick: true });
    },
    ROOM,
    addresses,
  );

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  const some = (count: number) => Array.from({ length: count }, (_, at) => addresses[at % addresses.length]!);
  const times = await timed(app, some(READS));
  const own: Figure[] = [
    {
      what: 'reading a product in an open page',
      value: median(times.map(({ open }) => open)),
      most: 100,
      unit: 'ms',
    },
    {
      what: 'reading a product in a hidden page, without its load',
      value: median(times.map(({ hidden }) => hidden)),
      most: 400,
      unit: 'ms',
    },
  ];
  const products = some(PRODUCTS);
  await readAll(app, products);
  const before = await holdings(app);
  await readAll(app, products);
  const after = await holdings(app);
  await app.quit();
  return [...own, ...leftBehind(`${PRODUCTS} more products`, before, after)];
};
