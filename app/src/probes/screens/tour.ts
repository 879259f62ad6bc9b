/** `JW_TOUR` names a folder: a picture of every page goes there, and what the page complained of on the way is told. */
import { join } from 'node:path';
import { sleep } from '../../core/clock.ts';
import type { Tools } from '../tools.ts';
import { hearComplaints } from './page-console.ts';

const LOOK_MS = 3000;
/** Four pages share its screen; by itself it is none that a user comes to. */
const SKIPPED = 'kprice';

export const tour = async ({ value: folder, window, page, picture, say }: Tools) => {
  let step = '';
  const { heard, stop } = await hearComplaints(window, () => step);
  const pages = await page<string[]>('PAGES');
  for (step of pages.filter(id => id !== SKIPPED)) {
    await page(`go(${JSON.stringify(step)})`).catch(error =>
      heard.push({ step, level: 'error', message: error.message, at: 'go' }),
    );
    await sleep(LOOK_MS);
    await picture(join(folder, `t_${step}.png`));
  }
  stop();
  say(heard, pages.length);
};
