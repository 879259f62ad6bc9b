/**
 * `npm run looks`: every screen in four languages, three text sizes and three widths, looked over for what is cut off,
 * lies under something else, makes the page scroll sideways, breaks a word or has stayed Korean. With names of pages only
 * those.
 */
import { startApp, until } from './app.ts';
import { fillTables } from './page/filled.ts';

const LANGUAGES = ['ko', 'en', 'ja', 'zh'];
const WIDTHS = [1000, 1440, 1920];
const TEXT_SIZES = [0, 1, 2];

/** In the page: what nobody should see there. */
const look = (isForeign: boolean) => {
  const found = new Set<string>();
  // Two slides that change places lie over each other.
  for (const change of document.getAnimations()) if (change instanceof CSSTransition) change.finish();
  const nameOf = (element: Element) => {
    const text = (element as HTMLElement).innerText || element.ariaLabel || '';
    const which = element.id ? `#${element.id}` : [element.localName, ...element.classList].join('.');
    return `${which} "${text
      .replace(/\s+/g, ' ')
      .replace(/\d[\d,.]*/g, '0')
      .slice(0, 40)}"`;
  };
  const ownText = (element: Element) =>
    [...element.childNodes].some(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim());
  /** What scrolls goes under it. */
  const staysInSight = (element: Element | null): boolean =>
    !!element && (getComputedStyle(element).position === 'sticky' || staysInSight(element.parentElement));
  /** A word that goes on in the next line. Chinese and Japanese may break anywhere. */
  const brokenWord = (element: Element) => {
    for (const text of element.childNodes) {
      if (text.nodeType !== Node.TEXT_NODE) continue;
      for (const { 0: word, index } of text.textContent!.matchAll(/[\p{L}\d]+/gu)) {
        if (!/^[\p{sc=Latin}\p{sc=Hangul}\d]+$/u.test(word)) continue;
        const range = document.createRange();
        range.setStart(text, index);
        range.setEnd(text, index + word.length);
        // Of a long name only so many lines are seen.
        const seen = [...range.getClientRects()].filter(
          ({ top }) => top < element.getBoundingClientRect().bottom,
        );
        if (new Set(seen.map(({ top }) => Math.round(top))).size > 1) return word;
      }
    }
  };
  const pages = [document.documentElement, ...document.querySelectorAll('.page')];
  for (const page of pages) {
    if (page.checkVisibility() && page.scrollWidth > page.clientWidth + 1) {
      found.add(`sideways by ${page.scrollWidth - page.clientWidth}: ${page.id || page.localName}`);
    }
  }
  for (const element of document.body.querySelectorAll<HTMLElement>('*')) {
    const isSeen = element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    if (!isSeen || !ownText(element)) continue;
    const box = element.getBoundingClientRect();
    if (box.width < 2 || box.height < 2) continue;
    const { overflowX, textOverflow } = getComputedStyle(element);
    // A long name may end in dots; a button's word or a heading may not.
    const mustBeWhole = !element.closest('.clip') && element.closest('button, th, label, h1, h2, h3, .tab');
    const isCut = element.scrollWidth > element.clientWidth + 1 && element.clientWidth > 0;
    const hides = overflowX === 'hidden' || overflowX === 'clip';
    const broken = brokenWord(element);
    if (broken) found.add(`broken: ${broken} in ${nameOf(element)}`);
    if (isCut && hides && (mustBeWhole || textOverflow !== 'ellipsis')) found.add(`cut: ${nameOf(element)}`);
    if (isForeign && !element.closest('.noi18n, textarea') && /[가-힣]/.test(element.innerText)) {
      found.add(`Korean: ${nameOf(element)}`);
    }
    // Words that go on in the next line have others in the middle of their box.
    const line = element.getClientRects()[0]!;
    const [x, y] = [line.x + line.width / 2, line.y + line.height / 2];
    const top = document.elementFromPoint(x, y);
    const scroller = element.closest('.page, .scroll, .tbl-wrap, dialog') ?? document.body;
    const room = scroller.getBoundingClientRect();
    const inRoom = x > room.left && x < room.right && y > room.top && y < room.bottom;
    if (top && inRoom && !top.contains(element) && !element.contains(top)) {
      const mayCover = staysInSight(top) || top.closest('.toast, [class*=bar]');
      if (!mayCover) found.add(`under ${nameOf(top).slice(0, 30)}: ${nameOf(element)}`);
    }
  }
  return [...found];
};

const app = await startApp({ login: true });
await fillTables(app);
const named = process.argv.slice(2);
const pages = (
  await app.ui<string[]>(`[...document.querySelectorAll('.nav[data-page]')].map(nav => nav.dataset.page)`)
).filter(page => !named.length || named.includes(page));

/** Those of the page that is open; one empty name where it has none. */
const tabs = async () => {
  const ids = await app.ui<string[]>(
    `[...document.querySelectorAll('[role=tab]')].filter(tab => tab.checkVisibility()).map(({ id }) => id)`,
  );
  return ids.length ? ids : [''];
};

/** What was found, and where first. */
const faults = new Map<string, { where: string; times: number }>();
for (const width of WIDTHS) {
  await app.resize(width, 900);
  for (const size of TEXT_SIZES) {
    await app.ui(`document.querySelectorAll('#tbView .seg button')[${size}].click()`);
    for (const language of LANGUAGES) {
      await app.ui(`jwI18n.setLang('${language}')`);
      for (const page of pages) {
        await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
        await until(page, () =>
          app.ui(`document.querySelector('.nav[data-page=${page}]').ariaCurrent === 'page'`),
        );
        for (const tab of await tabs()) {
          if (tab) await app.ui(`${tab}.click()`);
          await new Promise(done => setTimeout(done, 150));
          const where = `${page} ${tab} at ${width}, text size ${size}, ${language}`;
          for (const fault of await app.ui<string[]>(`(${look})(${language !== 'ko'})`)) {
            const known = faults.get(`${page} ${fault}`) ?? { where, times: 0 };
            known.times++;
            faults.set(`${page} ${fault}`, known);
          }
        }
      }
    }
  }
}
await app.quit();

for (const [fault, { where, times }] of faults) console.log(`${fault}\n    ${times} times, first: ${where}`);
console.log(`${faults.size} found`);
process.exit(faults.size ? 1 : 0);
