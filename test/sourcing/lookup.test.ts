/** The program's main job as its user lives it: from a product in a mall to what a sale of it would leave him. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { SingleListItem } from '../../app/contract/page.ts';
import { SPECIAL } from '../../practice/catalogue.ts';
import { type Listing, listingsAt, offerAt, peculiarAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { userLogin } from '../links/user.ts';
import { logInAt } from '../site-login.ts';
import { mouseIn } from './mall-mouse.ts';

/**
 * Started apart from the app, so that the session's length is set before the app logs in.
 */
const practice = await startPractice();
/** The user's own session outlasts the leaps in time. */
practice.server.tokenSeconds = 86_400;
const app = await startApp({ practice, login: true });
// The app quits first, while the server it talks to is still there.
after(async () => {
  await app.quit();
  await practice.close();
});
const { api, clock } = app;
const { click, middleOf } = mouseIn(app);
await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);

type Mall = 'musinsa' | 'hmall' | 'ssg';

const item = async (): Promise<SingleListItem> => {
  const [found] = await api('list');
  assert.ok(found);
  return found;
};

/** What the icon is told in the end, which the user reads when he points at it. */
const hearAnswers = () =>
  app.inside(({ views }) => {
    // Runs in the app's own process and wraps the view's handler. The page still gets its answer;
    // that of a look-up is also kept on globalThis for answer() to fetch.
    const view = views.siteView()!;
    const ask = view.onAsk!;
    view.onAsk = async (name, args) => {
      const answer = await ask(name, args);
      if (name === 'single:lookup') Object.assign(globalThis, { answer });
      return answer;
    };
  });
const answer = () =>
  app.inside(() => {
    // Reading takes the answer away, so the one from an earlier press can't be taken for that of
    // the next.
    const held = globalThis as { answer?: { ok: boolean; message: string } };
    const { answer } = held;
    delete held.answer;
    return answer;
  });

/** Opens the product's page and presses the icon on its picture. */
const press = async (mall: Mall, listing: Listing) => {
  const url = SITES[mall].addressOf!(listing);
  // The view may show this address already, as when a bundle is pressed again. So a loading state
  // must turn up among the events after this point, and the last of them must be this page at
  // rest.
  const before = app.events('onSite').length;
  await api('go', url);
  await until(`the page ${url}`, () => {
    const states = app.events('onSite').slice(before);
    return states.some(({ loading }) => loading) && states.at(-1)!.url === url && !states.at(-1)!.loading;
  });
  await until('its icon', () => app.site(`document.querySelectorAll('jw-compare').length === 1`));
  // A search by name that follows a product without a number has the road for a while: he presses again.
  return until('a look-up', async () => {
    // Nobody presses twice in a second; the program waits for that too.
    await clock.advance(2000);
    // The place is measured anew for each try, since the page may have moved in between.
    await click(...(await middleOf('jw-compare')));
    // No answer within the limit becomes null, and so does the word that another product is being
    // looked up. Both make the outer until press again; a refusal for any other reason is returned
    // to the test.
    const given = await until('the answer', answer, 10_000).catch(() => null);
    return given?.message.startsWith('다른 상품을 조회 중') ? null : given;
  });
};

/**
 * Returns the product once neither market is loading. A market without a status counts as loading,
 * because the statuses may come later than the product.
 */
const settled = () =>
  until('both markets', async () => {
    const found = await item();
    const { kream = 'loading', poizon = 'loading' } = found.market_status ?? {};
    return [kream, poizon].includes('loading') ? null : found;
  });

/**
 * Asks with the figures the product itself holds: the price after benefits, or the plain price
 * where none were read. A market without a price goes in as null.
 */
const marginOf = async ({ id, benefit, price, market }: SingleListItem) => {
  const { kream, poizon } = market!;
  const prices = { kream: kream?.instant_sell_price ?? null, poizon: poizon?.avg_30d ?? null };
  const answer = await api('feesPreview', {
    id,
    buy: benefit?.total ?? price!,
    ...prices,
    kTrades: kream?.total_sales ?? null,
    pSales: poizon?.sales_30d_global ?? null,
  });
  assert.ok(answer.ok, JSON.stringify(answer));
  return answer.result;
};

/**
 * One request opens both logins, which are then worked through in this order in the same window.
 */
const logInAtMarkets = async () => {
  await api('linkLogin', ['kream', 'poizon']);
  for (const market of ['kream', 'poizon']) {
    const goOn = userLogin(app.loginWindow);
    await until(`the login at ${market}`, async () => {
      await clock.advance(300);
      const row = (await api('links')).find(({ id }) => id === market)!;
      // The user acts only while this login is under way. The row was read before he acted, so a
      // login he has just finished is seen in the next round.
      if (row.busy) await goOn();
      return !row.busy && row.state === 'linked';
    });
  }
};

// Must come before the first press, whose answer would otherwise be lost. Once is enough, as a
// second call would wrap the wrapper.
await hearAnswers();

const first = (mall: Mall) => listingsAt(mall)[0]!;
/**
 * Throws nothing for a product that the mall doesn't list: the result would be undefined, so the
 * good must be one of that mall's.
 */
const ofGood = (mall: Mall, { no }: { no: string }) => listingsAt(mall).find(({ good }) => good.no === no)!;

test('a guest at Musinsa sees the prices of KREAM, and what he lacks for the rest', async () => {
  const { ok, message } = await press('musinsa', first('musinsa'));
  assert.ok(ok, message);
  const { model_no, benefit_status, warnings, market, market_status } = await settled();
  assert.deepEqual([model_no, benefit_status], [first('musinsa').good.model, 'not_logged_in']);
  assert.match(warnings.join(), /무신사에 로그인/);
  // KREAM gives its prices to a guest, while POIZON asks for a login first.
  assert.deepEqual(market_status, { kream: 'ok', poizon: 'login' });
  assert.ok(market!.kream!.instant_sell_price);
});

test('logged in everywhere, he sees what the product costs him and what each market leaves', async () => {
  // These logins last for the tests below, which depend on them for the markets' answers.
  await logInAtMarkets();
  await logInAt(app, 'musinsa');
  await press('musinsa', first('musinsa'));
  const found = await settled();
  const { price, best } = offerAt('musinsa', first('musinsa'), true);
  // The total may be lower than the best offer, but not higher, while the sale price must be met
  // exactly.
  assert.ok(found.benefit!.total <= best && found.benefit!.sale_price === price);
  assert.ok(found.benefit!.sum_ok && !found.benefit!.partial);
  assert.deepEqual(Object.keys(found.market_status!).length, 2);
  const { kream, poizon } = await marginOf(found);
  assert.ok(kream!.ready && poizon!.ready);

  const before = kream!.net_margin;
  const { settings } = await api('feesGet');
  const { poizon_min_fee: poizonMin, poizon_rate, poizon_max_fee: poizonMax } = settings!;
  // The POIZON fees go back as they were read, so the gain in KREAM's margin comes from the grade.
  // The rate is turned into a text, because a number is refused.
  const rest = { poizonMin, poizonMax, poizonRate: String(poizon_rate), basis: 'avg30', vat: false } as const;
  await api('feesSave', { grade: 'L5', ...rest });
  assert.ok((await marginOf(found)).kream!.net_margin > before, 'a better grade leaves more');
});

test('other malls show a price after benefits, and state the model in their own way', async () => {
  for (const mall of ['hmall', 'ssg'] as const) {
    const listing = first(mall);
    const { ok, message } = await press(mall, listing);
    assert.ok(ok, message);
    const { title, model_no, benefit, brand } = await item();
    const { best, card } = offerAt(mall, listing, false);
    const { good } = listing;
    // The card's discount comes off the best offer: with a best of 100,000 and 5,000 off, the
    // total must be 95,000.
    assert.deepEqual([model_no, brand, benefit?.total], [good.model, good.brand, best - card.off], mall);
    assert.ok(title.endsWith(good.model), `${title}: not what the mall adds`);
  }
});

test('what has no model number is looked for by its name', async () => {
  const { message } = await press('hmall', ofGood('hmall', SPECIAL.noNumber));
  assert.match(message, /슈프림 숄더백 25SS 레드/);
  assert.equal((await item()).model_no, '');
});

test('of a bundle he chooses a product', async () => {
  const bundle = peculiarAt('ssg', 'bundle')!;
  const { message } = await press('ssg', bundle);
  assert.match(message, /^묶음 상품이에요\(3개\)/);
  const { model_no, deal_items } = await item();
  assert.equal(model_no, '');
  // The choices keep the order of the bundle's members, each with its own price.
  assert.deepEqual(
    deal_items!.map(({ model, price }) => [model, price]),
    bundle.members.map(({ good, price }) => [good.model, price]),
  );

  const { good, price } = bundle.members.at(-1)!;
  // Choosing can be refused while the look-up still has the road, so it is tried until it is
  // taken.
  await until('the road', async () => (await api('remap', good.model)).ok);
  // The mall's page shows the bundle, so the price of the chosen member is set on the product as
  // if by hand.
  assert.equal((await item()).price_manual, price);
  // The bundle is pressed twice more, and both times the earlier choice must come back without
  // being asked for again.
  for (const page of ['read anew', 'known']) {
    // Taken before the press: a new id is what tells the new product from the one still in the
    // list.
    const { id } = await item();
    await press('ssg', bundle);
    const again = await until('the product anew', async () => {
      const found = await item();
      return found.id !== id && !found.reading ? found : null;
    });
    assert.deepEqual([again.model_no, again.price_manual], [good.model, price], page);
  }
});

test('where a number stands for two listings he chooses, and his choice is remembered', async () => {
  const { adult } = SPECIAL;
  await press('ssg', ofGood('ssg', adult));
  const { id, market_status, market_cands } = await settled();
  assert.deepEqual(market_status, { kream: 'choose', poizon: 'choose' });
  // The pick is made by position, so the wanted listing's place among the candidates is looked up
  // by its number.
  const at = market_cands!.kream!.findIndex(candidate => candidate.id === adult.no);
  assert.equal((await api('pickProduct', 'kream', at, id)).ok, true);
  const chosen = await until('the chosen listing', async () => {
    const found = await item();
    return found.market_status!.kream === 'ok' ? found : null;
  });
  assert.ok(chosen.market!.kream!.product_url!.endsWith(adult.no));
});

test('where POIZON has logged him out he sees the prices that the server knows', async () => {
  // Stays so for the rest of the file. The prices must then be marked as coming through the
  // server.
  practice.site('poizon').face = 'signed-out';
  await press('ssg', ofGood('ssg', SPECIAL.noHyphen));
  const { market, market_status } = await settled();
  assert.deepEqual(market_status, { kream: 'ok', poizon: 'ok' });
  assert.ok(market!.poizon!.via_api && market!.poizon!.cn_price);
});

test('without the server his product is there, with a word of why nothing more is', async () => {
  // Stands for a server that can't be reached, for any path. It is lifted as soon as the answer is
  // there, and the checks below read what the product has kept.
  practice.server.serve('*', { status: 0 });
  const listing = ofGood('ssg', SPECIAL.first);
  const { message } = await press('ssg', listing);
  practice.server.serve('*', { times: 0 });
  const { model_no, price, unread, reading } = await item();
  // The price comes from the mall's page and needs no server, but the model number stays empty.
  // With reading undefined, the product isn't left looking as if work went on.
  assert.deepEqual([model_no, price, reading], ['', listing.price, undefined]);
  assert.match(unread!, /서버에 연결할 수 없어요/);
  assert.equal(message, unread);
});
