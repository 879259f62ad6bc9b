/** `--uicheck` tries what has broken before: the hidden menu and the calendars. Pictures go to `JW_SHOTDIR`. */
import { join } from 'node:path';
import { sleep } from '../../core/clock.ts';
import { hook } from '../../core/hooks.js';
import type { Tools } from '../tools.ts';
import { pickDay } from './calendar.ts';

/**
 * These texts are run inside the program's own window. Only the visible openers of the side menu
 * are counted.
 */
const SHOWERS = `[...document.querySelectorAll('[data-show-side]')].filter(one => one.checkVisibility()).length`;
const RANGE = `$('kslRangeTxt').innerText`;
/**
 * Compares the whole text of a button, so '1월' does not press '11월'.
 */
const inCalendar = (text: string) =>
  `[...$('kslCal').querySelectorAll('button')].find(({ textContent }) => textContent === '${text}').click()`;

export const checkScreens = async ({ page, picture, say }: Tools) => {
  const shoot = (name: string) => picture(join(hook('JW_SHOTDIR'), `c_${name}.png`));
  // The pause after each script gives the screen time to follow before the next press or picture.
  const act = async (script: string, ms = 300) => {
    await page(script);
    await sleep(ms);
  };

  await act(`go('home')`, 600);
  await act(`$('hideSide').click()`);
  say('화살표', await page(SHOWERS)); // noi18n
  await shoot('side');

  await act(`$('showSide').click(); go('ksales')`);
  await act(`$('kslRange').click()`);
  // A range takes two presses, day 1 and day 9; the picture in between shows it half chosen, and
  // its text is read after the second.
  await act(pickDay('kslCal', 1));
  await shoot('range');
  await act(pickDay('kslCal', 9));
  say('days', await page(RANGE));
  await act(`$('kslRange').click()`, 200);
  await act(inCalendar('월별'), 200); // noi18n
  // The month is pressed twice in one script, and each press looks for its button anew.
  await act(`${inCalendar('1월')}; ${inCalendar('1월')}`, 1600); // noi18n
  say('months', await page(RANGE));

  await act(`go('kstore'); $('ksTabHist').click(); $('ksRange').click()`);
  await act(pickDay('ksCal', 2), 150);
  await act(pickDay('ksCal', 9), 800);
  say('history', await page(`$('ksRangeTxt').innerText`));
  await shoot('history');
  say('끝'); // noi18n
};
