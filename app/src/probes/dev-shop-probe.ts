/**
 * What a page of a mall is made of, for whoever writes or mends its reader: the interfaces that it asks, with the names
 * of their fields, and its links. `JW_SCROLLS` scrolls so often, `JW_LINKRE` picks the links, `JW_SKIP` leaves out the
 * first ones.
 */
import { sleep } from '../core/clock.ts';
import { SHOP } from '../core/embedded-views.ts';
import { hook } from '../core/hooks.js';
import { hearAnswers } from '../core/page-answers.ts';
import { openWindow } from '../links/browser.ts';
import { load } from '../links/hidden-page.ts';
import { guardDialogs } from '../links/page-dialogs.ts';
import { formOf } from './shape.ts';

const SETTLED_MS = 4000;
const SCROLL_MS = 1500;
const LINKS = 60;

const linksOf = (pattern: string) => {
  const all = [...document.querySelectorAll<HTMLAnchorElement>('a[href]')].map(({ href }) => href);
  return [...new Set(all)].filter(href => new RegExp(pattern).test(href));
};

export const probe = async (addresses: string[], answer: (line: object) => void, hostRe: string) => {
  const page = openWindow({ partition: SHOP, width: 1300, height: 900, hidden: true });
  guardDialogs(page);
  try {
    const protocol = await page.protocol();
    const heard = hearAnswers(protocol, { api: new RegExp(`^https://[^/]*(${hostRe})`) });
    await protocol.send('Network.enable');
    for (const address of addresses) {
      const before = heard.all.length;
      await load(page, address);
      await sleep(SETTLED_MS);
      for (let turn = 0; turn < Number(hook('JW_SCROLLS')); turn++) {
        await page.run(() => scrollTo(0, document.documentElement.scrollHeight));
        await sleep(SCROLL_MS);
      }
      const links = await page.run(linksOf, { args: [hook('JW_LINKRE') || '.'] });
      const skip = Number(hook('JW_SKIP'));
      const answers = heard.all.slice(before);
      answer({
        shop: page.url,
        title: page.title,
        n: links.length,
        links: links.slice(skip, skip + LINKS),
        api: answers.map(({ url, json }) => ({ url: url.split('?')[0], fields: formOf(json) })),
      });
    }
  } finally {
    page.close().catch(() => {});
  }
};
