/**
 * What a page of KREAM shows and keeps in memory, for whoever has to find out what has changed there. It presses nothing
 * that changes anything.
 */
import { sleep, uptime } from '../core/clock.ts';
import { hook } from '../core/hooks.js';
import { amongScripts, type Script, withKit } from '../core/page-script.ts';
import { valueAt } from '../core/value-at.ts';
import { pathOf as askPath } from '../kream/marks/ask-page.ts';
import { APP } from '../kream/marks/every-page.ts';
import { load, openWork, run, type WorkWindow } from '../kream/work-window.ts';
import { answerOf } from './failures.ts';
import type { Tools } from './tools.ts';

const SETTLED_MS = 4500;
const LOOK_MS = 8000;

/** Values as they are, everything else by its form. */
const shape = (value: unknown, depth: number): unknown => {
  if (Array.isArray(value)) return { length: value.length, first: depth ? shape(value[0], depth - 1) : '…' };
  if (typeof value === 'string') return value.slice(0, 30);
  if (typeof value !== 'object' || value === null) return value;
  if (!depth) return '…';
  const entries = Object.entries(value).slice(0, 40);
  return Object.fromEntries(entries.map(([key, inner]) => [key, shape(inner, depth - 1)]));
};

const report = ({ root, state }: typeof APP) => {
  const stores = (valueAt(document.querySelector(root), state) ?? {}) as Record<
    string,
    Record<string, unknown>
  >;
  const links = [...document.querySelectorAll<HTMLAnchorElement>('a[href]')]
    .filter(({ pathname }) => /^\/(my|business|seller)(\/|$)/.test(pathname))
    .map(({ innerText, pathname, search }) => `${innerText.trim().slice(0, 20)} => ${pathname}${search}`);
  const own = stores.my ?? {};
  const stock = Object.entries(own).filter(([name]) => /inventory/i.test(name));
  return {
    at: location.pathname + location.search,
    text: document.body.innerText.slice(0, 1800),
    links: [...new Set(links)].slice(0, 80),
    my: Object.keys(own).slice(0, 60),
    stores: Object.keys(stores).slice(0, 40),
    stock: Object.fromEntries(stock.map(([name, value]) => [name, shape(value, 4)])),
  };
};

const memory = ({ root, state }: typeof APP) => {
  return {
    at: location.pathname + location.search,
    state: shape(valueAt(document.querySelector(root), state), 5),
  };
};

const openChange = () => {
  const all = [...document.querySelectorAll<HTMLElement>('a,button')];
  const link = all.find(one => /^입찰\s*변경/.test(one.innerText.trim())); // noi18n
  link?.click();
  return link !== undefined;
};

const look = async <T>(win: WorkWindow, path: string, script: Script<T>) => {
  const started = uptime();
  await load(win, path);
  const ms = uptime() - started;
  await sleep(SETTLED_MS);
  return { ms, ...(await run(win, script, LOOK_MS)) };
};

const inWindow = async <T>(job: (win: WorkWindow) => Promise<T>): Promise<T> => {
  const win = await openWork();
  return job(win).finally(win.close);
};

export const devPage = (address: string) =>
  inWindow(win => look(win, address, withKit({ shape, valueAt }, amongScripts(report, APP))));

/**
 * The product's page and the one on which the size is sold; instead of that the form in which an ask of the user's is
 * changed, or only the page on which the product is bought.
 */
export const devPeek = (product: string, size: string, { ask = '', buys = false } = {}) =>
  inWindow(async win => {
    const kept = withKit({ shape, valueAt }, amongScripts(memory, APP));
    const query = new URLSearchParams({ size });
    if (buys) return [await look(win, `/buy/${product}?${query}`, kept)];
    const first = await look(win, `/products/${product}`, kept);
    if (!ask) return [first, await look(win, `/sell/${product}?${query}`, kept)];
    const shown = await look(win, askPath(ask), kept);
    await run(win, amongScripts(openChange));
    await sleep(SETTLED_MS);
    return [first, shown, await run(win, kept, LOOK_MS)];
  });

// ---- for the console ------------------------------------------------------------------------------------

export const showPages = async ({ value, say }: Tools) => {
  for (const address of value.split('|').filter(Boolean)) say(await answerOf(devPage(address)));
};

/** `JW_KSELLASK` names an ask whose form for changes is wanted; `JW_BUYMETA` asks for the page of the buyer. */
export const showSale = async ({ value, say }: Tools) => {
  const [product = '', size = ''] = value.split('|');
  const instead = { ask: hook('JW_KSELLASK'), buys: hook('JW_BUYMETA') !== '' };
  say(await answerOf(devPeek(product, size, instead)));
};
