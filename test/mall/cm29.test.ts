/** 29CM's interfaces, asked from one of its pages, as a guest and as a member. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DETAIL_KIT } from '../../app/src/mall/cm29/detail.ts';
import { readBasic, readBenefit, readStock } from '../../app/src/mall/cm29-reader.ts';
import { listingsAt, offerAt, peculiarAt } from '../../practice/listings.ts';
import { extraOf, logIn, openPage, world } from './at-malls.ts';

/**
 * The handle on the practice mall, through which the last test makes one of its interfaces refuse.
 */
const cm29 = world.site('cm29');
const ordinary = listingsAt('cm29')[0]!;
/**
 * All tests of this file share this page, and the login in the first test lasts for the later
 * ones. A check as a guest therefore has to come before that login.
 */
const page = await openPage(`https://www.29cm.co.kr/products/${ordinary.no}`);

/**
 * The number goes in with a "c" before it here, while the last test hands over the bare number.
 * When the read fails, its whole answer becomes the message of the assertion.
 */
const benefit = async () => {
  const read = await readBenefit(page, `c${ordinary.no}`);
  assert.ok('ok' in read, JSON.stringify(read));
  return read;
};

test('a guest sees the price with the coupons for everybody, a member his own too', async () => {
  // The offer is asked as for a member, so that both coupons are known from the start: first the
  // one for everybody, then the member's own. The guest's figures use the first alone.
  const [forAll, own] = offerAt('cm29', ordinary, true).coupons;
  const guest = await benefit();
  assert.deepEqual([guest.logged_in, guest.raw29.sale_price], [false, ordinary.price]);
  assert.deepEqual(
    guest.raw29.summaries.map(({ price }) => price),
    [ordinary.price - forAll!.off],
  );

  await logIn('cm29');
  const member = await benefit();
  assert.equal(member.logged_in, true);
  // Each row is a price followed by the coupons that lead to it. The second takes off both, so its
  // price is lower than the first by exactly the member's own coupon.
  assert.deepEqual(
    member.raw29.summaries.map(({ price, item_coupons, cart_coupons }) => [
      price,
      ...[...item_coupons, ...cart_coupons].map(({ amount }) => amount),
    ]),
    [
      [ordinary.price - forAll!.off, forAll!.off],
      [ordinary.price - forAll!.off - own!.off, forAll!.off, own!.off],
    ],
  );
  assert.deepEqual(
    member.labels.map(({ product, cart }) => [...product, ...cart].map(({ name }) => name)),
    [[forAll!.name], [forAll!.name, own!.name]],
  );
});

test('sizes with what they cost more, and colours that share them', async () => {
  const dear = peculiarAt('cm29', 'surcharge')!;
  const read = await readStock(page, dear.no);
  assert.ok('ok' in read);
  // A size without a surcharge may come without "add", so it counts as 0 here.
  assert.deepEqual(
    read.sizes.map(({ size, qty, add = 0 }) => [size, qty, add]),
    dear.options.map(({ size, left, extra }) => [size, left, extra]),
  );

  const coloured = peculiarAt('cm29', 'twoColours')!;
  const both = await readStock(page, coloured.no);
  assert.ok('ok' in both);
  // One size may stand in several colours. Its counts are added up, so 2 left in one colour and 3
  // in another must be read as 5, while the rows per colour below keep their own surcharges.
  const bySize = Map.groupBy(coloured.options, ({ size }) => size);
  assert.deepEqual(
    both.sizes.map(({ size, qty, add = 0 }) => [size, qty, add]),
    [...bySize].map(([size, own]) => [size, own.reduce((sum, { left }) => sum + left!, 0), extraOf(own)]),
  );
  assert.deepEqual(
    both.optRows?.map(({ opt, add = 0 }) => [opt, add]),
    coloured.options.map(({ colour, size, extra }) => [`${colour} / ${size}`, extra]),
  );

  const noPrice = DETAIL_KIT.optionsOf([
    { title: '260', sellPrice: null },
    { title: '270', sellPrice: 89_000 },
    { title: '280', sellPrice: 99_000 },
  ]);
  // Surcharges are measured from 89,000, which gives 0 and 99,000 - 89,000 = 10,000. If the
  // missing price counted as 0 won, the others would seem to cost 89,000 and 99,000 more.
  assert.deepEqual(
    noPrice.sizes.slice(1).map(({ add }) => add),
    [0, 10_000],
  );
});

test('what the mall refuses, has no more, or has never had', async () => {
  const basic = await readBasic(page, ordinary.no);
  assert.ok('ok' in basic);
  assert.deepEqual([basic.name, basic.style_no_raw], [ordinary.name, ordinary.good.model]);
  for (const [no, error] of [
    [peculiarAt('cm29', 'gone')!.no, 'gone'],
    ['1234567890123', 'fetch_failed'],
  ] as const) {
    // If the product is read after all, the left side is false and equals neither error.
    const none = await readBasic(page, no);
    assert.equal('error' in none && none.error, error);
  }
  // Only one request is refused, so the reading that follows must report it at once and not hide
  // it behind a second try.
  cm29.serve(`/api/v5/best-discount/${ordinary.no}`, { status: 403, times: 1 });
  const refused = await readBenefit(page, ordinary.no);
  assert.equal('error' in refused && refused.error, 'blocked');
});
