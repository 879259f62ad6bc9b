/**
 * `JW_FDTEST` is a search for the price finder, or `-` for its dialogs alone. The pictures go to the folder that
 * `JW_SHOTDIR` names.
 */
import { join } from 'node:path';
import { sleep, uptime } from '../../core/clock.ts';
import { hook } from '../../core/hooks.js';
import type { Tools } from '../tools.ts';

/**
 * The result is a script for the page, not a click of its own, so it can be joined with others in
 * a single `page` call.
 */
const toPage = (id: string) => `document.querySelector('.nav[data-page=${id}]').click()`;
const DETAIL = `$('fdDetailHost').checkVisibility() && S.list.length > 0`;

export const shootFinder = async ({ value: wanted, page, picture, say }: Tools) => {
  const shoot = async (name: string) => {
    // What the script before has opened needs this time to be drawn, or the picture would show the
    // state before it.
    await sleep(1500);
    await picture(join(hook('JW_SHOTDIR'), `t_${name}.png`));
  };
  const waitFor = async (script: string, passes: number) => {
    // The page is asked first, and the pause follows only a falsy answer. Running out of passes is
    // no error: the caller goes on with whatever is there. With 90 passes that is after about 180
    // seconds.
    for (let pass = 0; pass < passes && !(await page(script)); pass++) await sleep(2000);
  };

  await page(`go('home')`);
  await sleep(2500);
  await page(`go('sourcing')`);
  await shoot('start');
  await page(`${toPage('auto')}; $('btnBrand').click()`);
  await shoot('brand');
  await page(`go('stock'); $('skPick').click()`);
  await shoot('stockpick');
  await page(`$('platClose').click(); ${toPage('finder')}; $('fdPick').click()`);
  await shoot('fdpick');
  await page(`$('platClose').click()`);
  if (wanted === '-') return say('end');

  await page(`$('fdQ').value = ${JSON.stringify(wanted)}; $('fdForm').requestSubmit()`);
  // Without this pause `FD.running` could still be false from before the search, and the wait
  // below would end at once.
  await sleep(2000);
  await waitFor('!FD.running', 90);
  say('found', await page(`$('fdMsg').innerText`));
  await shoot('fdfound');

  const started = uptime();
  // With no row nothing is clicked. The wait below then uses up its 30 passes, about a minute,
  // unless a detail is already open.
  await page(`$('fdRows').querySelector('tr')?.click()`);
  await waitFor(DETAIL, 30);
  // The time is taken before the title is asked for, so that question is not counted. It is only
  // as fine as the two seconds between passes.
  say('detail', uptime() - started, await page(`$('itemTitle').innerText`));
  await shoot('fddetail');
  await page(`go('link')`);
  await shoot('login');
  say('end');
};
