/**
 * Mall pages that nobody looks at: they are asked as soon as there is something to ask, not when they have loaded, and
 * leave out what only people need.
 */
import type { Page, Protocol } from '../../../shell/types.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn, inPage, type Script } from '../core/page-script.ts';

/** Pictures, fonts, films, and who counts visitors. None of them is a script or an answer that a page lives on. */
const BLOCK = [
  ...['jpg', 'jpeg', 'png', 'webp', 'gif', 'svg', 'avif', 'woff', 'ttf', 'otf', 'mp4', 'webm'].map(
    kind => `*.${kind}*`,
  ),
  ...['googletagmanager', 'google-analytics', 'googlesyndication', 'doubleclick', 'facebook', 'criteo'],
  ...['hotjar', 'clarity.ms', 'appsflyer', 'airbridge', 'braze', 'amplitude', 'wcslog', 'mixpanel'],
  ...['beacon-api', 'sentry.io'],
].map(pattern => (pattern.startsWith('*') ? pattern : `*${pattern}*`));

const BIG = { maxResourceBufferSize: 20_000_000, maxTotalBufferSize: 50_000_000 };
const READY_MS = 400;
const LOOK_MS = 1000;
const MARK_MS = 800;
const GAP_MS = 150;
const LOAD_MS = 20_000;

/** From now on the page's answers can be heard; `block` leaves out what is heavy. */
export const netOn = async (page: Page, bigBuffers = true, block = true): Promise<Protocol> => {
  const protocol = await page.protocol();
  const asked = [protocol.send('Network.enable', bigBuffers ? BIG : {})];
  if (block) asked.push(protocol.send('Network.setBlockedURLs', { urls: BLOCK }));
  await Promise.race([Promise.allSettled(asked), sleep(READY_MS)]);
  return protocol;
};

/** Sets off, and waits for nothing. */
export const go = (page: Page, url: string) => {
  if (page.alive) page.load(url).catch(() => {});
};

/** Asks the document that is there now, though it may still be loading. */
export const evNow = <T>(page: Page, script: Script<T>, limit = LOOK_MS): Promise<T | undefined> =>
  page.alive ? evalIn(page, script, limit) : Promise.resolve(undefined);

/** The document that is left behind carries a mark. */
const markOld = () => {
  Object.assign(globalThis, { __jwOld: true });
};
const isReady = (selector: string) =>
  !('__jwOld' in globalThis) &&
  document.readyState !== 'loading' &&
  (/login/i.test(location.href) || document.querySelector(selector) !== null);

/** Whether the new page is there: it has the selector, or asks for a login. Whoever knows that it won't come says so. */
export const openUntil = async (
  page: Page,
  url: string,
  selector: string,
  limit = LOAD_MS,
  isLost = () => false,
) => {
  await evNow(page, inPage(markOld), MARK_MS);
  go(page, url);
  for (const end = uptime() + limit; uptime() < end && page.alive && !isLost(); ) {
    await sleep(GAP_MS);
    if (!(await evNow(page, inPage(isReady, selector)))) continue;
    await sleep(GAP_MS);
    return true;
  }
  return false;
};
