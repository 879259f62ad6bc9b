/**
 * `npm run bench [NAME...]`: what the program promises of its speed, each figure beside its limit. Without a name all
 * groups are measured, which takes half an hour. Best on a calm machine.
 */
import { availableParallelism, loadavg } from 'node:os';
import { startPractice } from '../practice/world.ts';
import type { Bench, Figure, Measure } from './bench/figure.ts';
import { openDisplay } from './display.ts';

/**
 * Keys are the names that the command line accepts, and their order is the order of measuring.
 * Each module is imported only when its turn comes, so a group that isn't asked for is never
 * loaded.
 */
const GROUPS: Record<string, () => Promise<{ measure: Measure }>> = {
  // First: the others are measured while it is left alone.
  idle: () => import('./bench/idle.ts'),
  start: () => import('./bench/start.ts'),
  bridge: () => import('./bench/bridge.ts'),
  scroll: () => import('./bench/scroll.ts'),
  icons: () => import('./bench/icons.ts'),
  panel: () => import('./bench/panel.ts'),
  screens: () => import('./bench/screens.ts'),
  markets: () => import('./bench/markets.ts'),
  malls: () => import('./bench/malls.ts'),
  auto: () => import('./bench/auto.ts'),
  scan: () => import('./bench/scan.ts'),
  remote: () => import('./bench/remote.ts'),
  kream: () => import('./bench/kream.ts'),
  table: () => import('./bench/table.ts'),
  orders: () => import('./bench/orders.ts'),
  sales: () => import('./bench/sales.ts'),
  prices: () => import('./bench/prices.ts'),
  ledger: () => import('./bench/ledger.ts'),
  wholesale: () => import('./bench/wholesale.ts'),
  // Its `measure` only hands back a function, so the long work starts after the loop over all
  // groups has ended.
  day: () => import('./bench/day.ts'),
};

const named = process.argv.slice(2);
/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as groups. This comes
 * before the display and the practice world are started, so a typo costs nothing.
 */
const unknown = named.filter(name => !Object.hasOwn(GROUPS, name));
if (unknown.length) {
  console.error(`no such figures: ${unknown.join(', ')}. There are ${Object.keys(GROUPS).join(', ')}.`);
  process.exit(2);
}

const figures: Figure[] = [];
const note = (found: Figure[]) => {
  for (const { what, value, most, unit } of found) {
    // A value equal to its limit passes; the exit code below compares in the same way. NaN fails
    // in both.
    const sign = value <= most ? ' ' : '✖';
    console.log(
      `${sign} ${value.toFixed(2).padStart(7)}  at most ${String(most).padEnd(4)} ${unit.padEnd(12)}  ${what}`,
    );
  }
  figures.push(...found);
};

const display = await openDisplay();
const bench: Bench = { env: display ? { DISPLAY: display } : {}, practice: await startPractice() };
if (!display) console.log('No display: all figures are those of a browser without a window.');
console.log(`load of this machine: ${loadavg()[0]!.toFixed(1)} on ${availableParallelism()} processors`);

const broken: string[] = [];
/**
 * Groups whose `measure` returned a function instead of figures, in the order in which they did
 * so.
 */
const later: [name: string, goOn: () => Promise<Figure[]>][] = [];
/** A group that breaks off costs nobody the figures of the others. */
const noteOf = async (name: string, measured: () => ReturnType<Measure>) => {
  try {
    const found = await measured();
    if (typeof found === 'function') later.push([name, found]);
    else note(found);
  } catch (error) {
    broken.push(name);
    console.error(`✖ ${name} broke off:`, error);
  }
};
for (const [name, group] of Object.entries(GROUPS)) {
  if (named.length && !named.includes(name)) continue;
  // The import happens inside the callback, so a module that fails to load counts as broken off
  // too.
  await noteOf(name, async () => (await group()).measure(bench));
}
for (const [name, goOn] of later) await noteOf(name, goOn);
if (broken.length) console.error(`Without figures: ${broken.join(', ')}`);
// `every` is true for an empty list, so without the look at `broken` a run in which all groups
// broke off would end with 0.
process.exit(!broken.length && figures.every(({ value, most }) => value <= most) ? 0 : 1);
