/** Musinsa's interfaces, asked from one of its pages, as a guest and as a member. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { evalIn, inPage } from '../../app/src/core/page-script.ts';
import { readCardRef } from '../../app/src/mall/card-ref.ts';
import { pageProbeMusinsa, readMusinsa } from '../../app/src/mall/musinsa-read.ts';
import { readBasic, readStock } from '../../app/src/mall/musinsa-stock.ts';
import { koreanTime } from '../../practice/clock.ts';
import { listingsAt, type Option, offerAt, PLENTY, peculiarAt } from '../../practice/listings.ts';
import { memberPrice, PROMOTION } from '../../practice/sites/musinsa/calls.ts';
import { extraOf, logIn, openPage, world } from './at-malls.ts';

const musinsa = world.site('musinsa');
const listings = listingsAt('musinsa');
const ordinary = listings[0]!;
const page = await openPage(`https://www.musinsa.com/products/${ordinary.no}`);
/**
 * Asks within the page itself whether its visitor is a member. The answer can be true, false or,
 * as a later test shows, undecided.
 */
const isMember = (no = ordinary.no) => evalIn(page, inPage(pageProbeMusinsa, no));

const COUPONS = '/api2/coupon/coupons/getUsableCouponsByGoodsNo';
/**
 * Empties the shared list of requests in place and then counts only those to "/api2/". Requests to
 * other paths don't show in the number.
 */
const callsSince = async (act: () => Promise<unknown>) => {
  world.requests.length = 0;
  await act();
  return world.requests.filter(({ path }) => path.startsWith('/api2/')).length;
};

test('a guest learns name and price, and is asked for no coupons', async () => {
  const calls = await callsSince(async () => {
    const { error, info, raw } = await readMusinsa(page, ordinary.no);
    // Not being logged in is reported as an error, yet name and price come along with it. The raw
    // figures for a member stay undefined.
    assert.deepEqual([error, raw], ['not_logged_in', undefined]);
    assert.deepEqual(info, {
      name: ordinary.name,
      brand_name: ordinary.good.brand,
      style_no_raw: ordinary.good.model,
      sale_price: ordinary.price,
    });
  });
  // The single call is the one for the product. A second would mean that a guest is asked for
  // coupons after all.
  assert.equal(calls, 1);
  assert.equal(await isMember(), false);
});

test('a member gets all figures of which the price is made', async () => {
  // The login lasts for the rest of the file, so the test for the guest has to stand before this
  // one.
  await logIn('musinsa');
  const { price, coupons } = offerAt('musinsa', ordinary, true);
  const [forAll, own] = coupons;
  const { raw, labels, error } = await readMusinsa(page, ordinary.no);
  assert.equal(error, undefined);
  // The coupon for everybody is a bare amount, while the member's own is a cart coupon with a
  // least sum of 10,000 won. That same sum returns in the labels as "1만원 이상 구매 시".
  assert.deepEqual(
    [raw!.sale_price, raw!.product_coupon_discounts, raw!.cart_coupons, raw!.promos],
    [
      price,
      [forAll!.off],
      [{ kind: '원', value: own!.off, low_price: 10_000 }],
      [{ discount: PROMOTION.off, min_amount: 30_000 }],
    ],
  );
  const { member_discount_rate, max_use_point_rate, member_point, prepay_extra } = raw!;
  // The last figure is a hundredth of the price, rounded to whole won: a price of 45,950 would
  // give 460.
  assert.deepEqual(
    [member_discount_rate, max_use_point_rate, member_point, prepay_extra],
    [1, 7, 3200, Math.round(price / 100)],
  );
  // The two digits of the year are taken in Korean time, since around New Year the clock of the
  // computer may still be in another year than the mall.
  const until = `${koreanTime(Date.now()).slice(2, 4)}.12.31 까지`;
  assert.deepEqual(labels, {
    product: [{ name: forAll!.name, details: [until] }],
    cart: [{ name: own!.name, details: ['1만원 이상 구매 시', until] }],
    promos: [
      { name: `신용카드 × ${PROMOTION.card} 3만원 이상 결제 시`, details: [`${PROMOTION.card} 즉시 할인`] },
    ],
    grade: 'LV.4 실버',
  });
  assert.equal(await isMember(), true);
});

test('a member without points on a product without member benefits is no guest', async () => {
  // A habit changes how the practice mall answers until it is cleared, so the last line of this
  // test must stay, or later tests would meet the same member.
  musinsa.habits.add('penniless');
  const { raw, error } = await readMusinsa(page, ordinary.no);
  const [forAll] = offerAt('musinsa', ordinary, true).coupons;
  assert.deepEqual([error, raw?.member_point, raw?.product_coupon_discounts], [undefined, 0, [forAll!.off]]);
  // Neither true nor false: nothing in the page proves a membership here, and that must not be
  // taken for a guest. Undefined and null count as the same.
  assert.equal((await isMember()) ?? null, null);
  musinsa.habits.clear();
});

test('the page shows a member what he pays with a certain card', async () => {
  const offer = offerAt('musinsa', ordinary, true);
  // The page was opened as a guest, so it has to be loaded again before it can show a member's
  // price.
  await page.load(page.url);
  // The card's discount comes off the price that the member already pays, not off the price for
  // everybody.
  const ref = { text: `${offer.card.name} 결제 시`, price: memberPrice(offer) - offer.card.off };
  assert.deepEqual(await readCardRef(page, ordinary.no), ref);
  assert.equal(await readCardRef(page, '123'), null, 'another product');
});

test('coupons that could not be read are missing, and a mall that keeps us out is asked no further', async () => {
  // A failure of one interface leaves an empty list and the mark "missing", so that the lack isn't
  // taken for a product without coupons. The reading itself goes on.
  musinsa.serve(COUPONS, { status: 500, times: 1 });
  const torn = await readMusinsa(page, ordinary.no);
  assert.deepEqual([torn.raw?.product_coupon_discounts, torn.labels?.missing], [[], true]);

  musinsa.serve(COUPONS, { status: 429, times: 1 });
  const calls = await callsSince(async () => {
    const refused = await readMusinsa(page, ordinary.no);
    // The price that was read before the refusal is still handed over beside the error.
    assert.deepEqual([refused.error, refused.info?.sale_price], ['blocked', ordinary.price]);
  });
  // One call for the product and one for the coupons, which is refused. Any more would mean that
  // the reading went on in spite of it.
  assert.equal(calls, 2);
});

/** `size:count+surcharge`; what is there in plenty can be counted by asking. */
const wanted = (options: Option[], plenty = PLENTY) =>
  [...Map.groupBy(options, ({ size }) => size)].map(([size, own]) => {
    // A size that two colours share adds up both, and each count of null adds the whole of
    // "plenty".
    const left = own.reduce((sum, option) => sum + (option.left ?? plenty), 0);
    return `${size}:${left}${extraOf(own) ? `+${extraOf(own)}` : ''}`;
  });
const told = async (no: string, options: Parameters<typeof readStock>[2]) => {
  const read = await readStock(page, no, options);
  assert.ok('ok' in read, JSON.stringify(read));
  return read.sizes.map(({ size, qty, add }) => `${size}:${qty}${add ? `+${add}` : ''}`);
};

test('counts that the mall keeps to itself are found out', async () => {
  // At least two options without a count are needed, so that further below one can be probed while
  // another is left alone.
  const uncounted = listings.find(({ options }) => options.filter(({ left }) => left === null).length > 1)!;
  for (const listing of [
    uncounted,
    peculiarAt('musinsa', 'surcharge')!,
    peculiarAt('musinsa', 'twoColours')!,
  ]) {
    // Every size is probed, with no pause between the requests, so that the test doesn't have to
    // wait.
    const found = await told(listing.no, { probeAll: true, probeGapMs: 0 });
    assert.deepEqual(found, wanted(listing.options), listing.name);
  }
  const { no, options } = peculiarAt('musinsa', 'twoColours')!;
  const coloured = await readStock(page, no);
  assert.ok('ok' in coloured);
  // Each colour keeps its own surcharge here, although the sizes above were put together.
  assert.deepEqual(
    coloured.optRows?.map(({ opt, add = 0 }) => [opt, add]),
    options.map(({ colour, size, extra }) => [`${colour} / ${size}`, extra]),
  );

  // Only so far, and only for the sizes that matter.
  const { size } = uncounted.options.find(({ left }) => left === null)!;
  // The size is given in lower case and must still be found. Counting stops at 20, so a size in
  // plenty gives 20 with the mark that the limit was reached.
  const read = await readStock(page, uncounted.no, { probe: [size.toLowerCase()], cap: 20 });
  assert.ok('ok' in read);
  const open = read.sizes.filter(({ source }) => source === 'probe' || source === 'unknown');
  // Sizes that nobody asked for keep a count of null but are still available: unknown must not
  // look like sold out.
  assert.deepEqual(
    open.map(({ qty, cap, avail }) => [qty, cap, avail]),
    open.map(one => (one.size === size ? [20, true, true] : [null, false, true])),
  );
  // With a single open size the check above would say nothing about those that were not asked for.
  assert.ok(open.length > 1);

  // A refusal during the probing ends the whole reading, and its status is passed on instead of a
  // list with half of the counts.
  musinsa.serve(`/api2/goods/${uncounted.no}/options/check-available-stock`, { status: 403, times: 1 });
  const refused = await readStock(page, uncounted.no, { probeAll: true });
  assert.deepEqual('error' in refused && [refused.error, refused.status], ['blocked', 403]);
});

test('a product that is no more, and a page of another mall', async () => {
  const basic = await readBasic(page, ordinary.no);
  assert.ok('ok' in basic);
  assert.deepEqual(
    [basic.name, basic.style_no_raw, basic.sale_price],
    [ordinary.name, ordinary.good.model, ordinary.price],
  );
  assert.match(basic.thumb, /^https:\/\/image\.msscdn\.net\//);
  const gone = await readBasic(page, peculiarAt('musinsa', 'gone')!.no);
  assert.equal('error' in gone && gone.error, 'gone');

  const other = await openPage('https://www.29cm.co.kr/');
  // On a page of another mall both readers have to give up before they send anything to "/api2/",
  // and the unknown product causes no such call either.
  const calls = await callsSince(async () => {
    assert.equal((await readMusinsa(other, ordinary.no)).error, 'fetch_failed');
    assert.ok('error' in (await readStock(other, ordinary.no)));
    assert.ok('error' in (await readBasic(page, '1234567890123')));
  });
  assert.equal(calls, 0);
});
