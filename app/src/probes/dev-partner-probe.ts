/**
 * What KREAM's partner centre answers to its own pages: which interfaces, with which fields. Their values stay out of
 * it. `JW_PEDIT=1` opens the form for changes of the first ask as well, and sends nothing.
 */
import { sleep } from '../core/clock.ts';
import { hook } from '../core/hooks.js';
import { hearAnswers } from '../core/page-answers.ts';
import { inPage } from '../core/page-script.ts';
import { PARTNER_API } from '../kream/marks/every-page.ts';
import { load, openWork, run } from '../kream/work-window.ts';
import { formOf } from './shape.ts';

const SETTLED_MS = 6000;
const KINDS = { api: new RegExp(`^https://${PARTNER_API.replaceAll('.', '\\.')}/`) };

/** In the page: opens the first form for changes and tells its fields. */
const openForm = () => {
  const buttons = [...document.querySelectorAll<HTMLElement>('button, a')];
  const opener = buttons.find(one => /^(입찰\s*)?(수정|변경)/.test(one.innerText.trim())); // noi18n
  opener?.click();
  return opener?.innerText.trim() ?? '';
};
const readFields = () =>
  [...document.querySelectorAll<HTMLElement>('input, select, textarea, [role=dialog] button')]
    .filter(one => one.checkVisibility())
    .map(one => [one.localName, one.getAttribute('name') ?? '', one.innerText.trim().slice(0, 40)].join(' '));

export const probe = async (addresses: string[], answer: (line: object) => void) => {
  const win = await openWork();
  try {
    const protocol = await win.page.protocol();
    const heard = hearAnswers(protocol, KINDS);
    await protocol.send('Network.enable');
    for (const address of addresses) {
      const before = heard.all.length;
      await load(win, address);
      await sleep(SETTLED_MS);
      const answers = heard.all.slice(before);
      answer({
        partner: win.page.url,
        api: answers.map(({ url, json }) => ({ path: URL.parse(url)?.pathname, fields: formOf(json) })),
      });
      if (hook('JW_PEDIT') !== '1') continue;
      const opened = await run(win, inPage(openForm));
      await sleep(SETTLED_MS / 2);
      answer({ edit: opened, fields: await run(win, inPage(readFields)) });
    }
  } finally {
    win.close();
  }
};
