/** Acts in the program's own page as its user would, and in the views that lie over it. */
import { writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { sleep, uptime } from '../../core/clock.ts';
import { autoViewAt, siteView } from '../../core/embedded-views.ts';
import { inPage } from '../../core/page-script.ts';
import { ms, type Order, reasonOf } from './order.ts';

export const inSite = async (_order: Order, script: string) => {
  const view = siteView();
  return view ? { vjs: await view.run(script, { gesture: true }).catch(reasonOf) } : undefined;
};

export const inAuto = async ({ said }: Order, script: string) => {
  const view = autoViewAt(Number(said.k ?? 0), true);
  return { ajs: view ? await view.run(script, { gesture: true }).catch(reasonOf) : 'no such view' };
};

export const inUi = async ({ said, tools }: Order, script: string) => {
  const rjs = await tools.page(script).catch(reasonOf);
  await sleep(ms(said.uiJsWait, 0));
  return { rjs };
};

/** What the page in sight says to its user. */
const readOut = () =>
  [...document.querySelectorAll<HTMLElement>('#main > section:not([hidden]) .msg')]
    .filter(line => line.checkVisibility())
    .map(line => line.innerText.trim())
    .filter(Boolean);

export const go = async ({ said, tools }: Order, page: string) => {
  const started = uptime();
  await tools.page(`go(${JSON.stringify(page)})`);
  await sleep(ms(said.wait, 3000));
  const msg = await tools.page(inPage(readOut).text);
  return { go: page, ms: uptime() - started, msg, n: await tools.page('kpAll().length') };
};

export const reload = async ({ tools }: Order) => {
  await tools.page('void setTimeout(() => location.reload())');
  await sleep(4000);
  return { reloadUi: true };
};

// ---- the ledger's matching with what was sold ---------------------------------------------------------------

export const match = async ({ tools }: Order) => ({ erpMatch: await tools.page('jw.erpMatch(false)') });

/** The screen first shows what would change: that is what this agrees to. */
const agree = () => {
  const box = document.getElementById('dlg');
  const isAsked = box?.checkVisibility() && document.getElementById('dlgTitle')?.innerText === '연동하기'; // noi18n
  if (isAsked) document.getElementById('dlgOk')?.click();
  return Boolean(isAsked);
};

const ASKED_MS = 180_000;

export const applyMatch = async ({ tools }: Order) => {
  await tools.page(`go('erp'); $('ebMatch').click()`);
  const asked = await tools.until(`!$('dlg').hidden || !$('ebMatch').disabled`, ASKED_MS);
  const applied = asked >= 0 && (await tools.page<boolean>(inPage(agree).text));
  if (applied) await tools.until(`!$('ebMatch').disabled`, ASKED_MS);
  return { erpMatchApply: { applied, msg: await tools.page(`$('ebStMsg').innerText`) } };
};

// ---- fields, buttons, pictures --------------------------------------------------------------------------

const fillIn = (selector: string, value: string) => {
  const field = document.querySelector<HTMLInputElement>(selector);
  if (!field) return false;
  field.value = value;
  for (const event of ['input', 'change']) field.dispatchEvent(new Event(event, { bubbles: true }));
  return true;
};

export const fill = async ({ tools }: Order, { selector, value }: Record<string, unknown>) => {
  if (typeof selector !== 'string') return;
  const ok = await tools.page(inPage(fillIn, selector, String(value ?? '')).text);
  return { fill: selector, ok };
};

/** The innermost element that says just that. */
const pressText = (text: string) => {
  const all = [...document.querySelectorAll<HTMLElement>('body *')];
  const found = all.filter(one => one.checkVisibility() && one.innerText?.trim() === text).at(-1);
  found?.click();
  return found !== undefined;
};

export const press = async ({ said, tools }: Order, text: string) => {
  const ok = await tools.page(inPage(pressText, text).text);
  await sleep(ms(said.clickWait, 2500));
  return { click: text, ok };
};

/** Whatever way the name describes, the picture stays in the folder. */
export const shoot = async ({ folder, tools }: Order, name: string) => {
  await writeFile(join(folder, basename(name.replaceAll('\\', '/'))), await tools.window.picture());
};
