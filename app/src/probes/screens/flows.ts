/**
 * `JW_FLOW` names a folder: the user's usual ways through the program are gone, timed and pictured there.
 * `JW_FLOW_ONLY=home,finder` goes those alone.
 */
import { join } from 'node:path';
import { sleep } from '../../core/clock.ts';
import { hook } from '../../core/hooks.js';
import type { Tools } from '../tools.ts';
import { hearComplaints } from './page-console.ts';

const SECOND = 1000;
const TEXT = 700;

interface Walk {
  /** A script that fails is no reason to stop: what it gives then says so. */
  run(script: string): Promise<unknown>;
  /**
   * Callers give `most` in milliseconds: `20 * SECOND` is 20 000.
   */
  until(script: string, most: number): Promise<number>;
  log(what: string, ...found: unknown[]): void;
}

/** The product that pays best today. */
const BEST = 'jw.profitTop().then(({ items }) => items?.[0])';
const textOf = (id: string) => `$('${id}').innerText`;

/**
 * A key is the name that `JW_FLOW_ONLY` must give and the name in the picture's file, `f_home.png`
 * for `home`. The flows are gone in the order in which they stand here.
 */
const FLOWS: Record<string, (walk: Walk) => Promise<void>> = {
  sourcing: async ({ run, log }) => {
    // `void` drops the promise of the lookup, so the script does not wait for it; the pause below
    // is the time it gets. Without a best product nothing is looked up, and the text of `detail`
    // is told all the same.
    await run(
      `go('sourcing'); ${BEST}.then(best => best && void jw.lookupFrom({ ...best, title: best.name }))`,
    );
    await sleep(25 * SECOND);
    log('sourcing', await run(textOf('detail')));
  },
  finder: async ({ run, until, log }) => {
    await run(`go('finder')`);
    await until('FD.malls.length > 0', 20 * SECOND);
    // A product without a model number, or no product at all, leaves the fixed words as the
    // search, so the form is never sent empty.
    await run(`${BEST}.then(best => {
      $('fdQ').value = best?.model_no || '덩크 로우';
      $('fdForm').requestSubmit();
    })`);
    // The search has to be under way before `!FD.running` is asked, or the wait would take the
    // idle state before it for the end.
    await sleep(3 * SECOND);
    const ms = await until('!FD.running', 240 * SECOND);
    log('finder', ms, await run(`[FD.res?.items.length ?? 0, ${textOf('fdMsg')}].join(' · ')`));
  },
  stock: async ({ run, until, log }) => {
    await run(`go('stock')`);
    await until(`$('skForm').checkVisibility()`, 15 * SECOND);
    // The form is sent even when there is no best product, with an empty address; `skMsg` then
    // tells what came of that.
    await run(`${BEST}.then(best => {
      $('skUrl').value = best?.url ?? '';
      $('skForm').requestSubmit();
    })`);
    await sleep(30 * SECOND);
    log('stock', await run(textOf('skMsg')));
  },
  ksales: async ({ run, log }) => {
    await run(`go('ksales'); $('kslForm').requestSubmit()`);
    await sleep(45 * SECOND);
    log('ksales', await run(`[KSL.rows.length, ${textOf('kslMsg')}, ${textOf('kslCash')}].join(' · ')`));
  },
  kbidm: async ({ run, log }) => {
    await run(`go('kbidm')`);
    await sleep(25 * SECOND);
    log('kbidm', await run(`[kpAll().length, ${textOf('kpMsg')}].join(' · ')`));
  },
  kbids: async ({ run, log }) => {
    await run(`go('kbids'); $('kbLoad').click()`);
    await sleep(30 * SECOND);
    log('kbids', await run(`[${textOf('kbSum')}, ${textOf('kbMsg')}].join(' · ')`));
  },
  home: async ({ run, log }) => {
    await run(`go('home'); $('homeReload').click()`);
    await sleep(8 * SECOND);
    log('home', await run(`${textOf('page-home')}.slice(0, 200)`));
  },
};

/**
 * Line breaks count as white space here, so a text of many lines is told on one. Texts are cut
 * after 700 characters, while numbers and other values pass as they are.
 */
const short = (value: unknown) =>
  typeof value === 'string' ? value.replace(/\s+/g, ' ').slice(0, TEXT) : value;

export const flows = async ({ value: folder, window, page, until, picture, say }: Tools) => {
  // Splitting an empty text gives one empty name, which the filter drops. The list is then empty,
  // and the loop below takes that to mean every flow.
  const only = hook('JW_FLOW_ONLY').split(',').filter(Boolean);
  let step = '';
  // A function is handed over instead of the text because `step` changes while the listeners are
  // at work. Each complaint gets the name of the flow that was on when it came.
  const { heard, stop } = await hearComplaints(window, () => step);
  const walk: Walk = {
    // The failure becomes the answer of the script, so the flow goes on to its later steps and
    // logs the message in place of a result.
    run: script => page(script).catch(error => `script failed: ${error.message}`),
    until,
    log: (what, ...found) => say(what, ...found.map(short)),
  };
  for (const [name, flow] of Object.entries(FLOWS)) {
    if (only.length && !only.includes(name)) continue;
    step = name;
    // Whatever else fails, such as a wait, ends this flow alone. Its picture is still taken, and
    // the next flow begins.
    await flow(walk).catch(error => say(name, error.message));
    await picture(join(folder, `f_${name}.png`));
  }
  // Listening ends before the list is told, so nothing is added to it after that.
  stop();
  say('errors', heard);
  say('end');
};
