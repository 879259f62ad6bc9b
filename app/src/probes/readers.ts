/** What the program's readers make of a mall's page. */
import { sleep, uptime } from '../core/clock.ts';
import { readStockPage, recipeFor } from '../mall/index.ts';
import { openHidden } from '../mall/page-access.ts';
import { reasonOf } from './failures.ts';
import type { Tools } from './tools.ts';

const DRAWN_MS = 6000;

/** An address, and of which part of its page the source is wanted. */
export const showSource = async ({ value, say }: Tools) => {
  // 'address|selector'; without a selector the whole body is shown.
  const [url = '', selector] = value.split('|');
  const { w: page } = await openHidden(url);
  await sleep(DRAWN_MS);
  // Runs in the page, where this module's variables do not exist, so the selector is handed over
  // as an argument. No match gives null.
  const sourceOf = (selector: string) => document.querySelector(selector)?.outerHTML ?? null;
  // If the page cannot run it, the reason is printed in place of the source.
  const source = await page.run(sourceOf, { args: [selector || 'body'] }).catch(reasonOf);
  say(JSON.stringify(source));
  if (page.alive) await page.close();
};

const BETWEEN_MS = 1500;

export const readStocks = async ({ value, say }: Tools) => {
  for (const url of value.split('|').filter(Boolean)) {
    const started = uptime();
    // An address without a stock recipe is answered with 'no_recipe', and no page is read.
    const stock = recipeFor(url)?.stock;
    const read = stock
      ? await readStockPage(null, url, stock).catch(error => ({ error: reasonOf(error) }))
      : { error: 'no_recipe' };
    const sizes = 'sizes' in read ? read.sizes : [];
    // A known quantity wins, even zero: 3 gives '270=3' and 0 gives '270=0'. Only a missing one
    // falls back to the word for available or sold out.
    const shown = sizes.map(({ size, qty, avail }) => `${size}=${qty ?? (avail ? '가능' : '품절')}`);
    say({
      url: url.slice(0, 70),
      ms: uptime() - started,
      ok: 'ok' in read,
      error: 'error' in read ? read.error : undefined,
      n: sizes.length,
      sizes: shown.slice(0, 8).join(' '),
    });
    await sleep(BETWEEN_MS);
  }
  say('끝');
};
