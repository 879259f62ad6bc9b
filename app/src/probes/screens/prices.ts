/**
 * `JW_KPSHOT` names a folder for pictures of the watched asks. While it is set nothing is changed on KREAM, whoever
 * asks for it. `JW_KREGQ` looks up a product to offer, `JW_REGPOP` opens the card for that.
 */
import { join } from 'node:path';
import { sleep } from '../../core/clock.ts';
import { hook } from '../../core/hooks.js';
import type { Tools } from '../tools.ts';

const READY = `KP.rows.length > 0 && !KP.busy && KP.rows.every(({ plan }) => plan)`;
const OPEN_CARD = `if ($('krCard').hidden) $('krOpen').click()`;

export const shootPrices = async ({ value: folder, page, until, picture, say }: Tools) => {
  const shoot = (name: string) => picture(join(folder, `u_${name}.png`));
  await page(`go('kbidm')`);
  for (let pass = 1; pass <= 200; pass++) {
    await sleep(1000);
    if (pass >= 7 && (await page(READY))) break;
  }
  await sleep(20_000);
  const rows = 'JSON.stringify(KP.rows.map(row => ({ ...row, thumb: Boolean(row.thumb) })))';
  say('live', await page(`[$('kpMsg').innerText, ${rows}].join(' | ')`));
  await shoot('kp');

  const wanted = hook('JW_KREGQ');
  if (wanted) {
    await page(`${OPEN_CARD}; $('krFind').value = ${JSON.stringify(wanted)}; $('krForm').requestSubmit()`);
    for (let pass = 1; pass <= 90; pass++) {
      await sleep(1000);
      if (pass >= 10 && (await page(`$('krLook').ariaBusy !== 'true'`))) break;
    }
    say('kreg', await page(`$('krMsg').innerText`));
    await shoot('kp_reg');
  }

  await page(`go('kstorem')`);
  say('ms', await until('kpAll().length > 0 && !KP.busy', 30_000, 500));
  await shoot('kp_storem');
  say('kstorem', await page(`[$('kpMsg').innerText, kpAll().length].join(' | ')`));

  if (hook('JW_REGPOP')) {
    await page(`go('kbidm')`);
    await sleep(1500);
    await page(OPEN_CARD);
    await sleep(800);
    await shoot('kp_regpop');
  }
  say('end');
};
