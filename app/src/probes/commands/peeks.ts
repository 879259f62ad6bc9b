/** Opens pages out of sight, with the user's own logins, and tells what they show. No address leads anywhere else. */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page, Protocol } from '../../../../shell/types.ts';
import { isBelow, SITES } from '../../../contract/sites.ts';
import { sleep, within } from '../../core/clock.ts';
import { POIZON_SELLER, SHOP } from '../../core/embedded-views.ts';
import { amongScripts, inPage } from '../../core/page-script.ts';
import { ORIGIN, PARTNER, PARTNER_API } from '../../kream/marks/every-page.ts';
import { load, openWork, run, type WorkWindow } from '../../kream/work-window.ts';
import { openWindow } from '../../links/browser.ts';
import { load as loadInTurn } from '../../links/hidden-page.ts';
import { guardDialogs } from '../../links/page-dialogs.ts';
import { siteOfUrl } from '../../links/sites.ts';
import { recipeFor } from '../../mall/index.ts';
import { ms, type Order, reasonOf } from './order.ts';

const SCRIPT_MS = 8000;
const TEXT = 20_000;

const originOf = (address: string) => URL.parse(address)?.origin;
const textOf = inPage(() => document.body?.innerText ?? '').text;
const cut = (text: unknown) => String(text ?? '').slice(0, TEXT);

/** It goes, whatever happens. */
const withWindow = async <T>(partition: string, look: (page: Page) => Promise<T>) => {
  const page = openWindow({ partition, width: 1300, height: 900, hidden: true });
  guardDialogs(page);
  try {
    return await look(page);
  } finally {
    page.close().catch(() => {});
  }
};

const withWork = async <T>(look: (win: WorkWindow) => Promise<T>) => {
  const win = await openWork();
  try {
    return await look(win);
  } finally {
    win.close();
  }
};

// ---- malls and POIZON -----------------------------------------------------------------------------------

const ALSO = ['rexmonde.com', 'okmall.com', 'popmart.com', 'popmart.co.kr', 'adidas.co.kr'];

const isMall = (address: string) => {
  const { protocol, hostname = '' } = URL.parse(address) ?? {};
  if (protocol !== 'https:') return false;
  return siteOfUrl(address)?.group === 'shop' || recipeFor(address) !== null || isBelow(hostname, ALSO);
};

export const peekSite = async ({ said }: Order, address: string) => {
  if (!isMall(address)) return;
  return withWindow(SHOP, async page => {
    await loadInTurn(page, address);
    await sleep(ms(said.wait, 5000));
    const ask = (script: string) =>
      page.run(script, { gesture: true, timeout: SCRIPT_MS }).catch((error): unknown => reasonOf(error));
    const text = cut(await ask(textOf));
    const more = typeof said.sjs === 'string' ? { sjs: (await ask(said.sjs)) ?? null } : {};
    return { sitePeek: page.url, title: page.title, text, ...more };
  });
};

export const peekSeller = async ({ said, tools }: Order, address: string) => {
  if (originOf(address) !== originOf(SITES.poizonp.home)) return;
  const all = await tools.app.partition(POIZON_SELLER).cookies();
  const cookies = all
    .filter(({ domain }) => /poizon|dewu/.test(domain))
    .map(({ domain, name, expires }) => [domain, name, expires === undefined ? 's' : 'p'].join(':'));
  return withWindow(POIZON_SELLER, async page => {
    await page.load(address).catch(() => {});
    await sleep(ms(said.wait, 6000));
    const text = cut(await page.run<string>(textOf, { timeout: SCRIPT_MS }).catch(() => ''));
    return { pzpPeek: page.url, title: page.title, text, cookies };
  });
};

// ---- KREAM and its partner centre -----------------------------------------------------------------------

const PERSONAL = /name|phone|addr|zip|email|receiver/i;
const MASK = '***';

/** Also what is a number, a list or a record. What is no JSON could hide anything. */
export const withoutPeople = (body: string) => {
  try {
    const hide = (key: string, value: unknown) => (PERSONAL.test(key) && value !== null ? MASK : value);
    return JSON.stringify(JSON.parse(body, hide));
  } catch {
    return '';
  }
};

const BUFFERS = { maxResourceBufferSize: 20_000_000, maxTotalBufferSize: 60_000_000 };

/** All that the partner centre's own interfaces answer from now on. */
const hearCentre = async (protocol: Protocol, most: number) => {
  const api: { u: string; len: number; body: string }[] = [];
  const asked = new Map<string, string>();
  protocol.on<{ requestId: string; response: { url: string } }>(
    'Network.responseReceived',
    ({ requestId, response: { url } }) => {
      const { hostname, pathname = '' } = URL.parse(url) ?? {};
      if (hostname === PARTNER_API && pathname.startsWith('/api/')) asked.set(requestId, url);
    },
  );
  protocol.on<{ requestId: string }>('Network.loadingFinished', async ({ requestId }) => {
    const url = asked.get(requestId);
    if (!url) return;
    const { body = '' } = await protocol
      .send<{ body?: string }>('Network.getResponseBody', { requestId })
      .catch(() => ({ body: '' }));
    api.push({ u: url.slice(0, 220), len: body.length, body: withoutPeople(body).slice(0, most) });
  });
  await within(3000, protocol.send('Network.enable', BUFFERS), 'Network.enable').catch(() => {});
  return api;
};

/** In the page: where it is, where its links lead, and what it says. */
const readPage = () => ({
  href: location.href,
  links: [...new Set([...document.querySelectorAll<HTMLAnchorElement>('a[href]')].map(({ href }) => href))],
  text: document.body?.innerText ?? '',
});

const lookAt = async (win: WorkWindow) => {
  const seen = await run(win, inPage(readPage), SCRIPT_MS);
  if (!seen) throw new Error('the page does not answer');
  return { ...seen, text: cut(seen.text) };
};

const runSaid = (win: WorkWindow, script: string) =>
  win.page.run(script, { gesture: true, timeout: SCRIPT_MS }).catch(reasonOf);

export const peekPartner = async ({ said, answer }: Order, address: string) => {
  if (originOf(address) !== PARTNER) return;
  return withWork(async win => {
    const api = await hearCentre(await win.page.protocol(), said.longBodies === true ? 20_000 : 1500);
    await load(win, address, 20_000);
    await sleep(ms(said.pageWait, 6000));
    if (typeof said.sjs === 'string') answer({ sjs: await runSaid(win, said.sjs) });
    const { href, links, text } = await lookAt(win);
    return { kpPeek: href, links, text, api };
  });
};

const OWN_PAGE = /^\/(my|seller|business)[\w/?=&-]*$/;
const MAY_PRESS = ['전체', '검색']; // noi18n

const pressExactly = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('button, label, a, span')]
    .find(one => one.innerText?.trim() === text)
    ?.click();

export const openKream = async ({ said }: Order, address: string) => {
  const { origin = '', pathname, search } = URL.parse(address) ?? {};
  if (![ORIGIN, PARTNER].includes(origin) || !OWN_PAGE.test(`${pathname}${search}`)) return;
  return withWork(async win => {
    await load(win, address);
    await sleep(ms(said.pageWait, 5000));
    for (const text of Array.isArray(said.clicks) ? said.clicks : []) {
      if (!MAY_PRESS.includes(text)) continue;
      await run(win, inPage(pressExactly, text));
      await sleep(3000);
    }
    const { href, text, links } = await lookAt(win);
    return { kpage: address, href, text, links };
  });
};

// ---- pages of orders and accounts -----------------------------------------------------------------------

/** Where members see what is theirs: the path on each host. */
const OF_MEMBERS: [hosts: string[], path: RegExp][] = [
  [['pay.ssg.com', 'www.ssg.com'], /^\/myssg\//i],
  [['lotteon.com'], /^\/p\//],
  [['kream.co.kr'], /^\/my\/selling/],
  [['hmall.com'], /^\/(md|p)\//],
  [['galleria.co.kr'], /^/],
];
const MEMBERS_WORD = /my|[oO]rder|claim|account|mpa/;
const WITH_WORD: (keyof typeof SITES)[] = [
  ...(['cm29', 'wconcept', 'ssf', 'yconcepts', 'brickmansion', 'hmall', 'cjonstyle', 'lfmall'] as const),
  ...(['elandmall', 'kolonmall', 'galleria', 'thehyundai', 'st11', 'gmarket', 'auction'] as const),
  ...(['abcmart', 'shoemarker', 'northface', 'vans', 'puma', 'stussy', 'nike', 'crocs'] as const),
];

const isOfMembers = (address: string) => {
  const { protocol, hostname = '', pathname = '' } = URL.parse(address) ?? {};
  if (protocol !== 'https:') return false;
  const isKnown = OF_MEMBERS.some(([hosts, path]) => isBelow(hostname, hosts) && path.test(pathname));
  const hosts = WITH_WORD.flatMap(id => SITES[id].hosts);
  return isKnown || (isBelow(hostname, hosts) && MEMBERS_WORD.test(pathname));
};

const MOBILE = /(?<!\d)01\d[-\s.]?\d{3,4}[-\s.]?\d{4}(?!\d)/g;
export const withoutMobiles = (markup: string) => markup.replace(MOBILE, '01*-****-****');

const MARKUP_FILE = 'spage.html';

export const openOrders = async ({ said, folder, answer }: Order, address: string) => {
  if (!isOfMembers(address)) return;
  return withWindow(SHOP, async page => {
    await loadInTurn(page, address);
    await sleep(ms(said.pageWait, 5000));
    const selector = typeof said.selector === 'string' ? said.selector : 'body';
    const markupOf = (wanted: string) => document.querySelector(wanted)?.outerHTML ?? '';
    const markup = await page.run(markupOf, { args: [selector], timeout: 5000 });
    await writeFile(join(folder, MARKUP_FILE), withoutMobiles(markup));
    answer({ spage: address, href: page.url, len: markup.length });
    if (typeof said.sjs !== 'string') return;
    const script = amongScripts(() => document.querySelectorAll('li, tr').length).text;
    answer({ sjs: await page.run(said.sjs, { gesture: true, timeout: SCRIPT_MS }).catch(reasonOf) });
    if (said.wait3 === undefined) return;
    await sleep(ms(said.wait3, 0));
    return { after: page.url, n: await page.run<number>(script, { timeout: SCRIPT_MS }) };
  });
};
