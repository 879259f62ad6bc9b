/**
 * Runs beside every page of the mall view: puts an icon on each product, whose click looks the product up, and tells
 * the program what kind of page it is. It sees the page's document; the page sees nothing of it but the icons.
 */
import type { SiteRecipe } from '../src/mall/recipe.ts';
import { lastError } from './detect.ts';
import { forgetDone, isIcon, renameIcons, takeClicks } from './icon.ts';
import { countCards, dumpCards, forgetList, iconsOnCards, scanList } from './list-page.ts';
import { lookAtPage, type PageState } from './page-state.ts';
import { productIcon, removeProductIcon, scanProduct } from './product-icon.ts';
import { isProductPage } from './product-page.ts';
import { ask, hear, tell } from './program.ts';
import { compileRecipe, type Recipe } from './recipe.ts';
import { rest } from './rest.ts';
import { learnWords } from './words.ts';

const FIRST_MS = 1500;
const CHANGE_MS = 700;
const SCROLL_MS = 500;
const MOVED_MS = 1200;
const AGAIN_MS = 300;
/** A page that never stops changing is looked at all the same. */
const LONGEST_MS = 2500;
const WATCH_MS = 1500;
const MOST_CLICKS = 5;

const FINE: PageState = { state: 'ok', reason: '' };

let recipe: Promise<Recipe | null>;
let page = FINE;
let address = location.href;
let scanning = false;
let again = false;

const isHalted = () => page.state === 'blocked';

const report = () => {
  const counts = productIcon() ? { cards: 1, icons: 1 } : countCards();
  const error = lastError();
  tell('siteStatus', {
    url: location.href.slice(0, 500),
    title: document.title.slice(0, 200),
    ...counts,
    ...page,
    ...(error && { error }),
  });
};

/** A mall that keeps its visitor out is left alone until he is elsewhere. */
const look = async () => {
  // Right after a change the browser would have to lay the page out twice.
  await rest();
  if (!isHalted()) page = lookAtPage();
};

// ---- scans ------------------------------------------------------------------------------------------------

const scan = async () => {
  if (isHalted()) return;
  if (scanning) {
    again = true;
    return;
  }
  scanning = true;
  try {
    const known = await recipe;
    await look();
    if (isHalted()) return;
    if (isProductPage(known)) {
      forgetList();
      await scanProduct(known);
    } else {
      removeProductIcon();
      await scanList(known, () => !isHalted());
    }
  } finally {
    scanning = false;
    report();
    if (again) {
      again = false;
      scanIn(AGAIN_MS);
    }
  }
};

let timer: ReturnType<typeof setTimeout> | undefined;
let burst = 0;

const scanIn = (ms: number) => {
  const now = performance.now();
  if (timer === undefined) burst = now;
  clearTimeout(timer);
  const left = Math.max(0, burst + LONGEST_MS - now);
  timer = setTimeout(
    () => {
      timer = undefined;
      scan();
    },
    Math.min(ms, left),
  );
};

// ---- what changes -----------------------------------------------------------------------------------------

/** The page went on to another address without a new document. */
const moveOn = () => {
  address = location.href;
  removeProductIcon();
  forgetList();
  page = FINE;
  scanIn(MOVED_MS);
};

const watch = async () => {
  if (location.href !== address) return moveOn();
  const { state } = page;
  await look();
  if (page.state !== state) report();
};

/** Icons come and go one by one. */
const isOurs = ({ addedNodes, removedNodes }: MutationRecord) =>
  addedNodes.length + removedNodes.length === 1 && isIcon((addedNodes[0] ?? removedNodes[0])!);

const begin = () => {
  recipe = ask('siteRecipe')
    .then(found => found && compileRecipe(found as SiteRecipe))
    .catch(() => null);
  learnWords().then(renameIcons);
  // Of products nothing is known before the first scan.
  look().then(() => {
    if (page.state !== 'ok') report();
  });
  new MutationObserver(changes => changes.every(isOurs) || scanIn(CHANGE_MS)).observe(document.body, {
    childList: true,
    subtree: true,
  });
  addEventListener('scroll', () => scanIn(SCROLL_MS), { capture: true, passive: true });
  addEventListener('resize', () => scanIn(CHANGE_MS));
  // Only a picture that has come has its size.
  document.addEventListener(
    'load',
    ({ target }) => timer === undefined && target instanceof HTMLImageElement && scanIn(CHANGE_MS),
    true,
  );
  setInterval(watch, WATCH_MS);
  scanIn(FIRST_MS);
};

// ---- what the program wants -------------------------------------------------------------------------------

const clickIcons = (given: unknown) => {
  const count = Math.max(0, Math.min(MOST_CLICKS, Number(given) || 1));
  const own = productIcon();
  for (const icon of (own ? [own] : iconsOnCards()).slice(0, count)) icon.fire();
};

const answerProgram = () => {
  hear('poll', () => void scan().then(report));
  hear('clickIcons', clickIcons);
  hear('dump', async () => tell('siteDump', dumpCards(await recipe)));
  hear('emptied', forgetDone);
  hear('reword', () => void learnWords().then(renameIcons));
};

if (window === top && /^https?:$/.test(location.protocol)) {
  takeClicks();
  answerProgram();
  if (document.readyState === 'loading') addEventListener('DOMContentLoaded', begin);
  else begin();
}
