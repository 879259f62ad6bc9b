/** Reads a product's stock from its mall, and what the product is. */
import { type MatchModelAnswer, type MatchModelBody, PATHS } from '../../contract/server.ts';
import { sleep, today } from '../core/clock.ts';
import { evalIn } from '../core/page-script.ts';
import { authedOnce } from '../core/server-client.ts';
import { write } from '../core/store.ts';
import { restsAt } from '../links/index.ts';
import {
  BLOCKED,
  closeHidden,
  colorSizes,
  type Failure,
  FETCH_FAILED,
  failureOf,
  fixedBrand,
  type HiddenPage,
  helper,
  isOther,
  MOST_QTY,
  MOVED,
  musinsaStock,
  nikeInfo,
  openHidden,
  pageReader,
  pageTexts,
  readStockPage,
  type SiteRecipe,
  type StockResult,
} from '../mall/index.ts';
import { readOwnStock, type SourceKey } from '../sourcing/index.ts';
import { type ProductFacts, productFacts } from './product-facts.ts';
import { clean, httpsOnly, type KeptSize, tidy } from './sizes.ts';

/** The product is no longer on sale. */
export const ENDED = 'ended';

/**
 * What is unknown is an empty string here, not null, so later steps can choose with || between two
 * sources.
 */
export interface FreshStock {
  sizes: KeptSize[];
  title: string;
  brand: string;
  model_no: string;
  thumb: string;
}
export interface Asked {
  url: string;
  key: SourceKey;
  /** None for the malls that have readers of their own. */
  recipe: SiteRecipe | null;
}

const DIAGNOSIS = 'stock-diag.json';
/**
 * Tried only after the stock could not be read, so such words on a page with readable sizes don't
 * end the product.
 */
const ENDED_RE =
  /판매\s*중인\s*상품이\s*아닙니다|판매\s*(가\s*)?(종료|중지)된\s*상품|확인할\s*수\s*없는\s*상품|존재하지\s*않는\s*상품|삭제된\s*상품/;
/**
 * Only this many characters from the top of the page's text are searched for the words above.
 */
const HEAD = 5000;

// ---- which product it is --------------------------------------------------------------------------------

/** Without an answer the stock is still worth showing. */
const withModel = async (
  { key, recipe }: Asked,
  product: MatchModelBody,
): Promise<Pick<FreshStock, 'brand' | 'model_no'>> => {
  // Malls with readers of their own have no recipe, so the mall's code from the key stands in.
  const platform = recipe?.src ?? key[0];
  const body = { ...product, ...(/^[a-z0-9]{2,8}$/.test(platform) && { platform }) };
  // A failed request counts as no answer: the brand stays the one passed in, and the model number
  // becomes empty.
  const answer = await authedOnce<MatchModelAnswer>('POST', PATHS.matchModel, body).catch(() => null);
  return { brand: clean(answer?.brand, 60) || product.brand_name, model_no: clean(answer?.model_no, 30) };
};

const cutAll = (texts: string[]) => texts.map(text => text.slice(0, 200));

// ---- through the browser helper -------------------------------------------------------------------------

const fromHelper = async (asked: Asked): Promise<FreshStock | Failure | null> => {
  // Null means that the helper brought nothing usable and the caller may go another way. Of its
  // errors only BLOCKED is passed on as a failure.
  const read = await helper.item(asked.url).catch(() => null);
  if (!read || 'error' in read) return read?.error === BLOCKED ? { error: BLOCKED } : null;
  const sizes = tidy(pageReader.sizesFromRows(read.rows));
  if (!sizes.length) return null;
  const title = clean(read.name, 200);
  const brand_name = clean(read.brand || fixedBrand(asked.recipe), 60);
  const known = await withModel(asked, { name: title, brand_name, texts: cutAll(read.texts) });
  // The order matters: model_no comes after the spread, so the style that the page names is used
  // only where the server knew no model.
  return { sizes, title, ...known, model_no: known.model_no || clean(read.style, 30), thumb: '' };
};

// ---- by the program itself ------------------------------------------------------------------------------

/** Nike tells all of it without a page. */
const fromNike = async ({ url, recipe }: Asked): Promise<FreshStock | null> => {
  const info = await nikeInfo(url);
  // The stock is asked for only once the product itself was found. A missing name or no sizes
  // gives null, and readOwn then opens the page.
  const stock = info && (await readStockPage(null, url, recipe?.stock));
  const sizes = stock && 'ok' in stock ? tidy(stock.sizes) : [];
  if (!info?.name || !sizes.length) return null;
  return {
    sizes,
    title: clean(info.name, 200),
    brand: fixedBrand(recipe),
    model_no: clean(info.id, 30),
    thumb: httpsOnly(info.thumb),
  };
};

const FACTS_MS = 4000;
const MORE_TRIES = 6;
const PAUSE_MS = 1000;

/** Many pages write their product's name only after their load. */
const factsIn = async ({ w }: HiddenPage, recipe: SiteRecipe | null): Promise<ProductFacts | null> => {
  const script = productFacts(recipe?.dpage?.title, recipe?.dpage?.brand);
  let last = (await evalIn(w, script, FACTS_MS)) ?? null;
  // One look and at most six more, a second apart, ending as soon as there is a title or the page
  // is gone.
  for (let turn = 0; turn < MORE_TRIES && !last?.title && w.alive; turn++) {
    await sleep(PAUSE_MS);
    // A look that brings nothing keeps the earlier facts, which may hold text or a picture even
    // without a title.
    last = (await evalIn(w, script, FACTS_MS)) ?? last;
  }
  return last;
};

const stockIn = async ({ w }: HiddenPage, { url, key, recipe }: Asked): Promise<StockResult> => {
  // Which reader is used hangs on the recipe alone: Asked must carry null for Musinsa and 29CM and
  // a recipe for the others.
  const read = await (recipe ? readStockPage(w, url, recipe.stock) : readOwnStock(w, key));
  if (!('ok' in read)) return read;
  // Options with colours give one row for each colour and size where colorSizes can make them; if
  // it returns none, the plain sizes are used.
  const ofColours = read.optRows?.length ? colorSizes(read) : [];
  const sizes = (ofColours.length ? ofColours : read.sizes).map(size => ({
    ...size,
    cap: size.cap ?? MOST_QTY,
  }));
  return { ok: true, sizes };
};

const basicIn = async ({ w }: HiddenPage, [mall, product]: SourceKey) => {
  // Only Musinsa has this second source; for the others it is null, and the page's facts fill in.
  const read = mall === 'musinsa' ? await musinsaStock.readBasic(w, product) : null;
  return read && 'ok' in read ? read : null;
};

const readOpened = async (page: HiddenPage, asked: Asked): Promise<FreshStock | Failure> => {
  const { url, key, recipe } = asked;
  // All three read the same open page at once, so the slow wait for a title doesn't delay the
  // stock. If one of them throws, readOwn turns the whole reading into FETCH_FAILED.
  const [stock, facts, basic] = await Promise.all([
    stockIn(page, asked),
    factsIn(page, recipe),
    basicIn(page, key),
  ]);
  const isRead = 'ok' in stock;
  // Written before the result is judged, so a failed reading leaves its trace as well.
  write(DIAGNOSIS, {
    at: today().toISOString(),
    shop: key[0],
    ok: isRead,
    error: isRead ? null : stock.error,
    n: isRead ? stock.sizes.length : 0,
    cands: facts?.cands ?? [],
  });
  if (!isRead) {
    if (ENDED_RE.test(facts?.text.slice(0, HEAD) ?? '')) return { error: ENDED };
    // Only BLOCKED and MOVED keep their meaning for the caller; other errors become FETCH_FAILED,
    // which lets readFresh try the helper.
    return { error: [BLOCKED, MOVED].includes(stock.error) ? stock.error : FETCH_FAILED };
  }
  // The address is compared after the reading, since a page may lead on to another product while
  // it is being read. Sizes found there would belong to the wrong one.
  if (page.w.alive && isOther(url, page.w.url)) return { error: MOVED };

  // With || an empty name from the first source falls through to the next, which ?? would not do.
  const title = clean(basic?.name || facts?.title, 200);
  const brand_name = clean(basic?.brand_name || facts?.brand || fixedBrand(recipe), 60);
  const brands = (facts?.bcands ?? []).map(brand => clean(brand, 60)).filter(Boolean);
  // Without a recipe the list is empty, so for Musinsa and 29CM the server judges by name, brand
  // and style number.
  const texts = recipe && facts ? pageTexts(recipe, facts.text, facts.og, facts.sku, url) : [];
  const known = await withModel(asked, {
    name: title,
    brand_name,
    texts: cutAll(texts),
    ...(brands.length && { brand_cands: brands }),
    ...(basic?.style_no_raw && { style_no_raw: basic.style_no_raw }),
  });
  return { sizes: tidy(stock.sizes), title, ...known, thumb: httpsOnly(basic?.thumb || facts?.thumb) };
};

const readOwn = async (asked: Asked): Promise<FreshStock | Failure> => {
  // If this gives null or throws, the product is read through a hidden page like others.
  if (asked.recipe?.stock?.api === 'nike') {
    const read = await fromNike(asked).catch(() => null);
    if (read) return read;
  }
  // Declared outside the try so that the finally can close it; it is still null when opening
  // failed.
  let page: HiddenPage | null = null;
  try {
    page = await openHidden(asked.url);
    const failure = failureOf(page, asked.url);
    // A mall that rests after a block lets no page load.
    if (failure) return { error: failure === FETCH_FAILED && restsAt(asked.url) ? BLOCKED : failure };
    // The await is needed: without it the finally would close the page while it is still being
    // read, and the catch would miss its errors.
    return await readOpened(page, asked);
  } catch (error) {
    console.error('stock:', error);
    return { error: FETCH_FAILED };
  } finally {
    closeHidden(page);
  }
};

/** Some malls are read by the user's own browser: first, or when the program is kept out. */
export const readFresh = async (asked: Asked): Promise<FreshStock | Failure> => {
  const site = asked.url.includes('dealItemView') ? '' : helper.siteOf(asked.url);
  const mayHelp = helper.on(site);
  const isFirst = mayHelp && helper.preferred(site);
  // Where the user's own browser is kept out, the program isn't sent after it.
  const helped = isFirst ? await fromHelper(asked).catch(() => null) : null;
  // A BLOCKED failure is returned here too, and the program then makes no attempt of its own. Only
  // null goes on to readOwn.
  if (helped) return helped;
  const own = await readOwn(asked);
  // ENDED and MOVED are answers about the product, so a second reading would not change them.
  const wasKeptOut = 'error' in own && (own.error === BLOCKED || own.error === FETCH_FAILED);
  // The helper isn't asked twice: if it went first and brought nothing, the program's own result
  // stands.
  if (isFirst || !mayHelp || !wasKeptOut) return own;
  const read = await fromHelper(asked).catch(() => null);
  // If the helper fails as well, the user hears the program's own error, not the helper's.
  return read && !('error' in read) ? read : own;
};
