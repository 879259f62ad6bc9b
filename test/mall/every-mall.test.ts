/**
 * Products of all kinds, read at every mall from the page that its visitor has open, as a guest and as a member, and
 * compared with what the mall sells. A row says what a mall does not tell as the others do.
 */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';
import type { StockRow } from '../../app/contract/page/product.ts';
import { siteIdOf } from '../../app/contract/sites.ts';
import { amongScripts, evalIn, type Script } from '../../app/src/core/page-script.ts';
import type { ListPage } from '../../app/src/mall/list-kit.ts';
import { samePage } from '../../app/src/mall/page-access.ts';
import { numberIn } from '../../app/src/mall/page-kit.ts';
import { listJs, readItem, readItemNav } from '../../app/src/mall/page-reader.ts';
import { readPageLabels } from '../../app/src/mall/product-reader/labels.ts';
import { readStockPage } from '../../app/src/mall/product-reader/stock.ts';
import { type ProductRead, readShown } from '../../app/src/mall/product-reader.ts';
import type { SiteRecipe } from '../../app/src/mall/recipe.ts';
import { RECIPES, recipeFor } from '../../app/src/mall/recipes.ts';
import type { Failure, ShownAmount, StockResult } from '../../app/src/mall/records.ts';
import { isSoldOut, type Listing, type Option, offerAt, PLENTY } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import type { Site } from '../../practice/sites/site.ts';
import { logIn, openPage, world } from './at-malls.ts';

type Mall = keyof typeof SITES;

interface Row {
  /** What it says of an option that is there in plenty. */
  plenty?: number | null;
  /** It never says how many are left. */
  uncounted?: true;
  /** Sizes that are sold out are left out. */
  soldOutLeftOut?: true;
  /** Beside the product stand links to its other colours, which are no cards. */
  swatches?: true;
  /** What stands for a size where there are colours; the first colour's sizes, where nothing else is said. */
  colours?: (options: Option[]) => string[];
}

/**
 * No surcharge leaves no trace in the text, so "270:3" and "270:3+5000" are the two forms that
 * told and wanted both write.
 */
const plus = (extra: number) => (extra ? `+${extra}` : '');
const called = (between: string) => (options: Option[]) =>
  options.map(({ colour, size, left, extra }) => `${colour}${between}${size}:${left}${plus(extra)}`);
const named = called(' ');
/**
 * A count of null stands for plenty, so it adds PLENTY and not 0.
 */
const sum = (options: Option[]) => options.reduce((all, { left }) => all + (left ?? PLENTY), 0);

/** A size is there when one colour has it, at the price of the first that has. */
const anyColour = (options: Option[]) =>
  [...Map.groupBy(options, ({ size }) => size)].map(([name, own]) => {
    // With 0 left in the first colour and 3 in the second at 5,000 more, size 270 becomes
    // "270:null+5000". If no colour is found, the count is 0 and the surcharge is that of the
    // first.
    const there = own.find(({ left }) => left);
    return `${name}:${there ? null : 0}${plus((there ?? own[0]!).extra)}`;
  });

/**
 * A mall without a row here gets an empty one: it counts its sizes, says PLENTY where there is
 * plenty, lists what is sold out, and shows the sizes of the first colour.
 */
const ROWS: Partial<Record<Mall, Row>> = {
  lfmall: { colours: named },
  wconcept: {
    // Here a row stands for a colour, not a size: the counts of all its sizes are added, and the
    // surcharge is that of its first option.
    colours: options =>
      [...Map.groupBy(options, ({ colour }) => colour)].map(
        ([name, own]) => `${name}:${sum(own)}${plus(own[0]!.extra)}`,
      ),
  },
  cjonstyle: { colours: named },
  gsshop: { uncounted: true, colours: anyColour },
  lotteon: { plenty: null },
  galleria: {
    soldOutLeftOut: true,
    // Its list of sizes doesn't know the colour that one has chosen before.
    colours: options => anyColour(options.map(option => ({ ...option, extra: 0 }))),
  },
  gmarket: { plenty: 999 },
  st11: { colours: named },
  nike: { plenty: null },
  northface: { colours: named },
  stussy: { plenty: null },
  puma: { plenty: null },
  crocs: { plenty: null, swatches: true },
  converse: { plenty: null, colours: called('-') },
  yconcepts: { plenty: null },
  brickmansion: { plenty: null },
};

/**
 * Builds the same text from the listing that told builds from a reading, so that the two lists can
 * be compared whole, order included. A product without options gives an empty list.
 */
const wanted = ({ options }: Listing, { plenty = PLENTY, uncounted, soldOutLeftOut, colours }: Row) => {
  const [first] = options;
  // Only a product with colours goes this way, and only at a mall whose row says how it shows
  // them.
  if (first?.colour && colours) return colours(options);
  // Without colours all options share the same missing colour, so the filter keeps every one of
  // them.
  const own = options.filter(({ colour }) => colour === first?.colour);
  // Sold-out sizes are dropped only while something is left: counts of 0 and 3 leave one row, but
  // 0 and 0 leave both, since the sum is then 0.
  const there = soldOutLeftOut && sum(own) ? own.filter(({ left }) => left !== 0) : own;
  return there.map(option => {
    // Where the mall doesn't count, what is there becomes null, but a sold-out size still has to
    // say 0. Elsewhere only a count of null is replaced, by what this mall says of plenty.
    const left = uncounted && option.left !== 0 ? null : (option.left ?? plenty);
    return `${option.size}:${left}${plus(option.extra)}`;
  });
};

/**
 * An unknown count prints as "null", as it does in wanted. A missing surcharge is taken as 0 and
 * prints nothing.
 */
const told = (sizes: StockRow[]) => sizes.map(({ size, qty, add = 0 }) => `${size}:${qty}${plus(add)}`);

const sizesIn = (read: StockResult) => {
  assert.ok('ok' in read, JSON.stringify(read));
  return read.sizes;
};

/**
 * Narrows the type for what follows, and shows the failure itself when a product was expected.
 */
const product = (read: ProductRead | Failure): ProductRead => {
  assert.ok(!('error' in read), JSON.stringify(read));
  return read;
};

const listOf = (recipe: SiteRecipe): Script<ListPage> => ({ text: listJs(recipe), among: false });

/**
 * satisfies checks each test against Listing but keeps the names of the keys, from which the
 * argument of "one" takes its type.
 */
const KINDS = {
  surcharge: ({ options }) => options.some(({ extra }) => extra),
  twoColours: ({ options }) => Boolean(options[0]?.colour),
  bundle: ({ members }) => members.length > 0,
  soldOut: listing => !listing.gone && isSoldOut(listing),
  gone: ({ gone }) => gone,
} satisfies Record<string, (listing: Listing) => boolean>;

// Up to twelve malls are read at the same time. Each test therefore opens a page of its own and
// logs in to its own mall only.
describe('every mall', { concurrency: 12 }, () => {
  for (const recipe of RECIPES) {
    const id = siteIdOf(recipe.id) as Mall;
    const { listings = [], addressOf = () => '' }: Site = SITES[id];
    const { auto, benefit, dpage, stock } = recipe;
    const row = ROWS[id] ?? {};
    const numberOf = (url: string) => numberIn(new RegExp(recipe.key), url);
    // Gives undefined where the mall sells nothing of the kind, and the steps below then pass over
    // it.
    const one = (kind: keyof typeof KINDS) => listings.find(KINDS[kind]);
    // The best price only has to be among the amounts shown, since others may stand beside it. A
    // recipe without a benefit part is not held to this.
    const hasBenefit = (shown: ShownAmount[], listing: Listing, isMember: boolean) => {
      const { best } = offerAt(id, listing, isMember);
      assert.ok(!benefit || shown.some(({ amount }) => amount === best), JSON.stringify(shown));
    };

    it(recipe.label, async () => {
      const ordinary = listings[0]!;
      const address = addressOf(ordinary);
      const { pathname, search } = new URL(address);
      // The practice address has to fit the recipe first, or the readings below would tell nothing
      // about that recipe. The pattern for the page counts before the one for the number.
      assert.match(pathname + search, new RegExp(recipe.page ?? recipe.key, 'i'));
      const page = await openPage(address);
      const show = async (listing: Listing) => {
        const url = addressOf(listing);
        // The page is loaded only if it shows something else, so the first reading uses it just as
        // it was opened.
        if (!samePage(page.url, url)) await page.load(url);
        return readShown(page, url, recipe, { quick: true });
      };

      const guest = product(await show(ordinary));
      // The model may stand in the name or in one of the texts beside it, so both are searched as
      // one string.
      const says = [guest.name, ...guest.texts].join(' ');
      assert.ok(says.includes(ordinary.name) && says.includes(ordinary.good.model), says);
      if (dpage?.price) assert.equal(guest.sale, ordinary.price);
      hasBenefit(guest.shown, ordinary, false);

      // Cards of other products stand below the product.
      const { ids, cards } = (await evalIn(page, listOf(recipe)))!;
      // Several listings may give the same number, so a card is right if it names any one of them.
      const others = Map.groupBy(listings, listing => numberOf(addressOf(listing)));
      // The product's own number and numbers that the practice mall doesn't sell are left out.
      // More than one has to remain, so a list that finds a single card is not enough.
      const found = ids.filter(id => others.has(id) && id !== numberOf(address));
      assert.ok(found.length > 1, ids.join());
      // Links to other colours are found by number like cards but need not carry a name, so their
      // text is not compared.
      for (const id of row.swatches ? [] : found) {
        const card = cards[id]!.lines.join(' ');
        assert.ok(
          others.get(id)!.some(({ name }) => card.includes(name)),
          card,
        );
      }

      // Compared before the page goes on to another product, because this stock came with the very
      // first reading.
      assert.deepEqual(told(guest.stock ?? []), wanted(ordinary, row));
      for (const listing of [one('surcharge'), one('twoColours')]) {
        if (!listing) continue;
        const url = addressOf(listing);
        // The others are asked without a page.
        if (!stock?.api && !stock?.fetch) await page.load(url);
        assert.deepEqual(told(sizesIn(await readStockPage(page, url, stock))), wanted(listing, row));
      }

      const bundle = one('bundle');
      if (bundle) {
        const prices = product(await show(bundle)).deal_items?.map(({ price }) => price);
        assert.deepEqual(
          prices,
          bundle.members.map(({ price }) => price),
        );
      }

      // Everything above was read as a guest, so the login must not move up. From here on the best
      // price is the one for a member.
      await logIn(id);
      const soldOut = one('soldOut') ?? ordinary;
      // The recipe decides how an item is read by number: by readItemNav if it asks for rendering
      // or navigation, else by readItem. The check for a moved product below uses the same way.
      const byPage = auto?.render || auto?.nav ? readItemNav : readItem;
      const mine = await byPage(page, recipe, numberOf(addressOf(soldOut)), addressOf(soldOut));
      assert.ok('ok' in mine, JSON.stringify(mine));
      assert.ok(mine.name.includes(soldOut.name), mine.name);
      hasBenefit(mine.shown, soldOut, true);
      // A reading without any sizes fails here too, because assert.ok then gets undefined.
      assert.ok(mine.sizes?.every(({ avail }) => !avail));

      const gone = one('gone');
      if (gone) {
        // The shown page must give this error and nothing else. What readItem answers may carry
        // more fields, so only the error is compared there.
        assert.deepEqual(await show(gone), { error: 'ended' });
        const source = await readItem(page, recipe, numberOf(addressOf(gone)), addressOf(gone));
        assert.partialDeepStrictEqual(source, { error: 'ended' });
      }

      // The mall puts another product in the place of this one. What it tells by number is still of this one.
      const [asked, other] = listings.slice(-2).map(addressOf) as [string, string];
      const place = new URL(asked);
      // No number of times is given, since several readings below have to meet the same redirect.
      // It stands at the end because this address no longer shows its own product afterwards.
      world.site(id).serve(place.pathname + place.search, { status: 302, headers: { Location: other } });
      const moved = { error: 'moved' };
      assert.deepEqual(await readShown(null, asked, recipe, { quick: true }), moved);
      assert.deepEqual(await readPageLabels(page, asked, recipe), moved);
      assert.partialDeepStrictEqual(await byPage(page, recipe, numberOf(asked), asked), moved);
      // Two answers are right. Stock that is asked by number still belongs to the first product
      // and must match it, while stock taken from the page has to say that it moved.
      const left = await readStockPage(null, asked, stock);
      if ('ok' in left) assert.deepEqual(told(left.sizes), wanted(listings.at(-2)!, row));
      else assert.deepEqual(left, moved);
      await page.close();
    });
  }

  it('from one product to the next without a reload', async () => {
    const { listings = [], addressOf = () => '' }: Site = SITES.thehyundai;
    // Products without options are passed over, since their stock would compare as two empty
    // lists.
    const [first, next] = listings.filter(({ options }) => options.length > 0) as [Listing, Listing];
    const page = await openPage(addressOf(first));
    const url = addressOf(next);
    // The listener has to be there before the click. Set up afterwards, it could miss the event,
    // and the test would wait without end.
    const arrived = new Promise(done => page.once('navigated-within', done));
    // The function runs inside the page and can't see the variables of this test, so the address
    // is handed over as an argument.
    await evalIn(
      page,
      amongScripts(href => document.querySelector<HTMLElement>(`a[href="${href}"]`)?.click(), url),
    );
    await arrived;
    assert.ok(samePage(page.url, url), page.url);
    const recipe = recipeFor(url)!;
    const seen = product(await readShown(page, url, recipe, { quick: true }));
    assert.deepEqual([seen.sale, seen.name?.includes(next.name)], [next.price, true]);
    assert.deepEqual(told(sizesIn(await readStockPage(page, url, recipe.stock))), wanted(next, {}));
    await page.close();
  });

  it('from one colour of a style to the next without a reload', async () => {
    const { listings = [], addressOf = () => '' }: Site = SITES.puma;
    // The part of the model before the first dash is the style, which its colours share. Listings
    // that begin with it are thus colours of one shoe.
    const [style = ''] = listings[0]!.good.model.split('-');
    const [first, next] = listings.filter(({ good, gone }) => !gone && good.model.startsWith(style)) as [
      Listing,
      Listing,
    ];
    const page = await openPage(addressOf(first));
    // Keeps the path of the first colour and takes only the query of the next, so the two
    // addresses differ after the "?" alone.
    const url = new URL(new URL(addressOf(next)).search, addressOf(first)).href;
    // pushState changes the address and loads nothing, so the document is still that of the first
    // colour. Name and price below must nevertheless be those of the next.
    await evalIn(
      page,
      amongScripts(href => history.pushState(null, '', href), url),
    );
    const seen = product(await readShown(page, url, recipeFor(url), { quick: true }));
    assert.deepEqual([seen.name, seen.sale], [next.name, next.price]);
    await page.close();
  });
});
