/** Looks up a product whose page is not on the screen yet: opens it, reads what is missing, and goes on as from a card. */
import type { Page } from '../../../shell/types.ts';
import { sleep, within } from '../core/clock.ts';
import { siteView } from '../core/embedded-views.ts';
import { evalIn } from '../core/page-script.ts';
import { str } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { isHttp } from '../core/web-address.ts';
import {
  arrival,
  cm29,
  type DetailPage,
  detailPage,
  isLedOn,
  isOther,
  musinsaItemId,
  recipeFor,
  type SiteRecipe,
} from '../mall/index.ts';
import { type LookupReply, lookupProduct, type ProductCard } from './lookup.ts';
import { MESSAGES } from './page-match/trip.ts';
import { isCached } from './page-match.ts';
import { srcKeyOf } from './product-keys.ts';
import { isBusy, isTooSoon, refusal, WORDS } from './road.ts';

const LOAD_MS = 20_000;
const TRIES = 4;
const PAUSE_MS = 700;
const READ_MS = 3000;

/** The document is enough for the look-up. */
const isQuick = (url: string, price: number | null) =>
  Boolean(musinsaItemId(url) || cm29.itemIdFromUrl(url) || isCached(srcKeyOf(url), price));

const open = async (view: Page, url: string, parsed: boolean) => {
  const shown = view.load(url, { parsed }).catch(error => isLedOn(view, error));
  await within(LOAD_MS, shown, url).catch(() => {});
};

/** Runs in the page, until its visitor presses something there. */
const untilPressed = () =>
  new Promise<void>(done => {
    const hear = ({ isTrusted }: Event) => isTrusted && done();
    for (const press of ['pointerdown', 'keydown']) addEventListener(press, hear, true);
  });

/** Whether the page has led on to another product by itself: its visitor may do so, too, while his last one is read. */
const heedMoves = (view: Page, url: string) => {
  let isPressed = false;
  const press = () => void (isPressed = true);
  if (!isOther(url, view.url))
    view.run(untilPressed, { private: true, timeout: LOAD_MS }).then(press, () => {});
  return () => isOther(url, view.url) && !isPressed;
};

/** Nothing where the mall has led on to another product. */
const readOpen = async (view: Page, url: string, recipe: SiteRecipe): Promise<DetailPage | null> => {
  let last: DetailPage | null = null;
  for (let turn = 0; turn < TRIES && view.alive; turn++) {
    if (turn) await sleep(PAUSE_MS);
    last = (await evalIn(view, detailPage(recipe.dpage!), READ_MS)) ?? last;
    if (isOther(url, view.url)) return null;
    if (last?.price) break;
  }
  return last;
};

/** In some malls the document's title is no product name. */
const titleOf = ({ auto }: SiteRecipe, { title, fromSel }: DetailPage): string =>
  fromSel || !auto?.cardName ? title : '';

/** Who presses one offer after the other wants the last: by then the view shows that one. */
let turn = 0;

export const lookupFromPage = async (wanted: ProductCard | null): Promise<LookupReply> => {
  if (!publicState().loggedIn) return refusal(WORDS.login);
  const url = str(wanted?.url, 1000);
  if (!wanted || !isHttp(url)) return refusal('상품 주소를 확인해 주세요.');
  if (isBusy()) return refusal(WORDS.busy);
  if (isTooSoon()) return refusal(WORDS.soon);
  const view = siteView();
  if (!view) return refusal(WORDS.noView);
  const own = ++turn;
  let price = Number.isInteger(wanted.price) && wanted.price! > 0 ? wanted.price! : null;
  const parsed = isQuick(url, price);
  await open(view, url, parsed);
  const hasLedOn = heedMoves(view, url);

  const hasTitle = wanted.title && wanted.title !== MESSAGES.noTitle;
  let title = wanted.title ?? '';
  const recipe = recipeFor(url);
  if (recipe?.dpage && (!price || !hasTitle)) {
    const read = await readOpen(view, url, recipe);
    if (read && !hasTitle) title = titleOf(recipe, read) || title;
    price ??= read?.price ?? null;
  }
  // Its page is to be read after all.
  if (parsed && !isQuick(url, price)) await arrival(view);
  if (own !== turn) return refusal(WORDS.busy);
  return lookupProduct({ ...wanted, url, title, price }, async () => {
    // Behind a whole page only another one can be on its way.
    if (!parsed) await arrival(view);
    return hasLedOn();
  });
};
