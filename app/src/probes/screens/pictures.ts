/** Pictures of what a walk through the pages alone does not show, and how long some pages take. */
import { join } from 'node:path';
import { sleep, uptime } from '../../core/clock.ts';
import type { Tools } from '../tools.ts';

// ---- `JW_UISHOT`: what opens over the pages -------------------------------------------------------------------

const OPENED: [file: string, script: string][] = [
  ['u_first', ''],
  ['u_malls', `document.querySelector('#autoBar [data-plat]').click()`],
  ['u_notes', `$('platClose').click(); $('openNotes').click()`],
  ['u_phone', `$('notesClose').click(); document.querySelector('[data-phone]').click()`],
  ['u_fd', `closeDialogs(); go('finder')`],
  ['u_wide', `$('hideSide').click()`],
];

/**
 * The scripts build on each other: the one for `u_notes` first closes what `u_malls` has opened,
 * and `u_phone` closes the notes. Changing the order of `OPENED` means changing these closing
 * clicks too.
 */
export const shootOpened = async ({ value: folder, page, picture, say }: Tools) => {
  await page(`go('auto')`);
  await sleep(1500);
  for (const [file, script] of OPENED) {
    await page(script);
    await sleep(900);
    await picture(join(folder, `${file}.png`));
  }
  // The last script has hidden the side, and this brings it back, so the window does not stay in
  // that state.
  await page(`$('showSide').click()`);
  say('end');
};

// ---- `JW_LINKSHOT`: the logins, until all are checked ---------------------------------------------------------

export const shootLinks = async ({ value: folder, page, picture, say }: Tools) => {
  await page(`go('link')`);
  await sleep(4000);
  await picture(join(folder, 'u_link.png'));
  // At most 150 passes of two seconds, about five minutes. Before the fourth pass, eight seconds
  // in, the answer is not trusted: links whose check has not begun are not busy either, and the
  // loop would end too soon.
  for (let pass = 1; pass <= 150; pass++) {
    await sleep(2000);
    if (pass >= 4 && (await page('S.links.every(({ busy }) => !busy)'))) break;
  }
  const states = await page<string[]>('S.links.map(({ state }) => state)');
  // The states are counted, not listed: `never`, `linked`, `never` are told as `{ never: 2,
  // linked: 1 }`.
  say('states', Object.fromEntries(Object.entries(Object.groupBy(states, state => state)).map(count)));
  await picture(join(folder, 'u_link_checked.png'));
  say('done');
};
/**
 * The type of `Object.groupBy` allows a group to be undefined, hence the empty list. This constant
 * may stand below its user because it is read only when `shootLinks` is called.
 */
const count = ([state, all = []]: [string, string[] | undefined]) => [state, all.length];

// ---- `JW_GOTEST`: how soon the watched asks are there ---------------------------------------------------------

const WATCHED = [
  { id: 'kbidm', ms: 25_000 },
  { id: 'kstorem', ms: 20_000 },
];

export const timePages = async ({ value: folder, page, picture, say }: Tools) => {
  // It waits until somebody is logged in and `KP.busy` is empty, for 600 passes or about ten
  // minutes. After that the pages are timed in any case.
  for (let second = 0; second < 600 && (await page(`!S.auth.loggedIn || KP.busy !== ''`)); second++) {
    await sleep(1000);
  }
  await sleep(8000);
  for (const { id, ms } of WATCHED) {
    const started = uptime();
    await page(`go('${id}')`);
    await sleep(400);
    // The count shows what the page has almost at once. The time told includes the pause of 400
    // ms, but not the question for the count, which is asked after the clock is read.
    say('first', id, uptime() - started, await page('kpAll().length'));
    await sleep(ms);
    say(id, await page(`$('kpMsg').innerText`));
    await picture(join(folder, `u_${id}.png`));
  }
};
