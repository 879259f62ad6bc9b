import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { uptime } from '../../app/src/core/clock.ts';
import { siteView } from '../../app/src/core/embedded-views.ts';
import { authed } from '../../app/src/core/server-client.ts';
import { setPrefs } from '../../app/src/core/store.ts';
import { record, stateOf } from '../../app/src/links/link-states.ts';
import { attachMarket, readLeftOut, runMarket } from '../../app/src/sourcing/item-markets.ts';
import * as itemRequests from '../../app/src/sourcing/item-requests.ts';
import { lookupProduct } from '../../app/src/sourcing/lookup.ts';
import { loadPicks } from '../../app/src/sourcing/picks.ts';
import { srcKeyOf } from '../../app/src/sourcing/product-keys.ts';
import { isBusy, isTooSoon } from '../../app/src/sourcing/road.ts';
import { saveList } from '../../app/src/sourcing/single-list.ts';
import { heldStock, holdStock } from '../../app/src/sourcing/stock-hold.ts';
import { CATALOGUE, SPECIAL } from '../../practice/catalogue.ts';
import { listingsAt, moved, offerAt, peculiarAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { MOVED } from '../../practice/sites/mall.ts';
import { spuOf } from '../../practice/sites/poizon/market.ts';
import { until } from '../app.ts';
import { logIn } from '../mall/at-malls.ts';
import { atLeisure } from '../market/at-poizon.ts';
import { answered, jw, lookedUp, shown, world } from './at-item.ts';
import { itemOf } from './item.ts';

const urlOf = ({ no }: { no: string }) => `https://kream.co.kr/products/${no}`;
const { adult, kids, first, again, noNumber, unnumberedAtKream } = SPECIAL;

/** What all users are told of a model. */
const known = (model: string) => authed<Record<string, unknown>>('GET', PATHS.marketCache + model);

const unread = (reply: object) => 'message' in reply && String(reply.message);

test('where several listings fit the user chooses, and only he gets what he has chosen', async () => {
  lookedUp({ model_no: adult.model });
  const { market, market_status, market_cands } = await answered();
  assert.deepEqual(
    [market_status, market?.kream, market?.poizon],
    [{ kream: 'choose', poizon: 'choose' }, null, null],
  );
  const [onKream, onPoizon] = (['kream', 'poizon'] as const).map(name =>
    market_cands![name]!.findIndex(({ id }) => id.endsWith(kids.no)),
  );

  assert.equal((await jw.pickProduct('kream', onKream!, 'another')).ok, false);
  await jw.pickProduct('kream', onKream!, shown().id);
  await jw.pickProduct('poizon', onPoizon!, shown().id);
  const chosen = await answered();
  assert.equal(chosen.market?.kream?.product_url, urlOf(kids));
  assert.equal(chosen.market?.poizon?.spu_id, spuOf(kids));
  assert.deepEqual(chosen.market_cands, {});
  for (const market of [chosen.market!.kream!, chosen.market!.poizon!])
    assert.ok(market.name && market.thumb && market.model && market.match, JSON.stringify(market));
  assert.deepEqual(await known(adult.model), { enabled: true, kream: null, poizon: null });
  assert.match(unread(await jw.pickProduct('kream', 5)) || '', /후보/);
});

test('what others have chosen settles it, and the user may still choose otherwise', async () => {
  const settle = (platform: string, value: string) =>
    authed('PUT', PATHS.sharedPick + first.model, { platform, value });
  await Promise.all([settle('kream', again.no), settle('poizon', spuOf(again))]);
  lookedUp({ model_no: first.model });
  const { market, market_pick, market_cands } = await answered();
  assert.deepEqual(market_pick, { kream: 'shared', poizon: 'shared' });
  assert.deepEqual([market?.kream?.product_url, market?.poizon?.spu_id], [urlOf(again), spuOf(again)]);
  assert.deepEqual([market?.kream?.match, market?.poizon?.match], [undefined, undefined]);

  // Under another model the old list means nothing.
  const index = market_cands!.kream!.findIndex(({ id }) => id === first.no);
  await jw.setModel('dd1391 100');
  assert.equal((await jw.pickProduct('kream', index)).ok, false);
  await jw.setModel(first.model);
  await answered();
  await jw.pickProduct('kream', index);
  assert.equal((await answered()).market?.kream?.product_url, urlOf(first));
});

test('a product without a model number is matched by name on both markets, for its next look-up too', async () => {
  lookedUp({ title: '나일론 토트백' });
  const { id } = shown();
  const named = await jw.searchName(unnumberedAtKream.name, id);
  assert.ok('candidates' in named && named.candidates?.length, JSON.stringify(named));
  const onKream = await jw.pickCandidate(0, id);
  assert.ok('needPoizon' in onKream && onKream.candidates!.length, JSON.stringify(onKream));
  assert.equal(shown().model_no, '');
  await jw.pickPoizonName(0, id);
  const { model_no, market, picks, url } = await answered();
  assert.equal(model_no, `KREAM-${unnumberedAtKream.no}`);
  assert.equal(market?.kream?.product_url, urlOf(unnumberedAtKream));
  assert.equal(market?.poizon?.spu_id, spuOf(unnumberedAtKream));
  const next = itemOf({ url });
  await loadPicks(next);
  assert.deepEqual(next.picks, picks);

  const found = await jw.findPoizon();
  assert.ok('id' in found && found.id === id);
  await jw.pickPoizonName(-1, id);
  assert.deepEqual((await answered()).market_status, { kream: 'ok', poizon: 'nomatch' });

  // That POIZON hasn't got it holds for no other listing.
  await jw.searchName(adult.model, id);
  await jw.pickCandidate(0, id);
  assert.deepEqual(
    [Object.keys((await answered()).picks), shown().market_status?.poizon],
    [['kream', 'q'], 'ok'],
  );

  lookedUp({ title: noNumber.name });
  for (const late of [
    jw.pickCandidate(0, id),
    jw.pickCandidate(0),
    jw.pickPoizonName(0, id),
    jw.searchName('가방', id),
  ])
    assert.match(unread(await late) || '', /다른 상품/);
  assert.deepEqual(shown().picks, {});
});

test('one look by name is remembered only where KREAM has nothing under the own number, and costs no earlier choice', async () => {
  for (const [own, chosen, kept] of [
    ['ZZ9999-100', '', noNumber.no],
    [adult.model, kids.no, kids.no],
  ] as const) {
    lookedUp({ model_no: own, own_model: own, picks: chosen ? { kream: { v: chosen, s: 'mine' } } : {} });
    const { id, url } = await answered();
    const path = PATHS.sourcePicks + srcKeyOf(url)!.join('/');
    await authed('PUT', path, { kind: 'kream', value: chosen });
    await jw.searchName(noNumber.name, id, true);
    await jw.pickCandidate(0, id);
    await jw.pickPoizonName(-1, id);
    assert.equal((await answered()).model_no, `KREAM-${noNumber.no}`);
    // What he only looks at he may still choose for good.
    const { candidates } = await jw.searchName(noNumber.name, id);
    assert.equal(candidates![0]!.isCurrent, chosen ? undefined : true);
    if (chosen) await jw.unpick('kream');
    const next = itemOf({ url });
    await loadPicks(next);
    assert.deepEqual([next.picks.kream?.v, next.picks], [kept, shown().picks]);
  }

  const model = 'DD1391-100';
  lookedUp({ model_no: model, own_model: model });
  const { id } = await answered();
  await jw.findPoizon();
  await jw.pickPoizonName(0, id);
  const { picks } = await answered();
  // KREAM's listing of the same model.
  await jw.searchName(model, id, true);
  await jw.pickCandidate(0, id);
  await answered();
  await jw.unpick('kream');
  assert.ok(picks.poizon);
  assert.deepEqual((await answered()).picks, picks);
});

test("another listing of the product's own number that is picked by name is remembered, also after a look at another model", async () => {
  const { model } = adult;
  lookedUp({ model_no: model, own_model: model, picks: { kream: { v: adult.no, s: 'mine' } } });
  const { id, url } = await answered();
  await jw.findPoizon();
  await jw.pickPoizonName(0, id);
  const { poizon } = (await answered()).picks;
  assert.ok(poizon);
  for (const [chosen, kept] of [
    [kids, kids],
    [noNumber, kids],
    [adult, adult],
  ]) {
    await jw.searchName(chosen!.name, id, true);
    await jw.pickCandidate(0, id);
    if (chosen === noNumber) await jw.pickPoizonName(-1, id);
    const { market, picks } = await answered();
    assert.equal(market?.kream?.product_url, urlOf(chosen!));
    const next = itemOf({ url });
    await loadPicks(next);
    assert.deepEqual(next.picks, { kream: { v: kept!.no, s: 'mine' }, poizon });
    if (chosen === kept) assert.deepEqual(picks, next.picks);
  }
  // Taken back, it gives way to what others have settled.
  await jw.unpick('kream');
  const { market, picks } = await answered();
  assert.deepEqual([market?.kream?.product_url, picks], [urlOf(kids), { poizon }]);
});

test('another model is remembered for the product until it is taken back; late answers touch no other product', async () => {
  lookedUp({ model_no: 'DD1391-100', picks: { kream: { v: adult.no, s: 'mine' } } });
  await jw.remap('dd1391 103');
  const mapped = await answered();
  assert.deepEqual(
    [mapped.model_no, mapped.model_map, mapped.model_detected, Object.keys(mapped.picks)],
    ['DD1391-103', 'mine', 'DD1391-100', ['model']],
  );
  assert.match(unread(await jw.remapCheck('DD1391-103')) || '', /이미/);
  await jw.remapUndo();
  const { model_no, model_map, picks } = await answered();
  assert.deepEqual([model_no, model_map, picks], ['DD1391-100', null, {}]);

  const { url } = shown();
  for (const [method, body, late] of [
    ['PUT', { status: 'mine', model_no: 'DD1391-104' }, () => jw.remap('DD1391-104')],
    ['DELETE', { model: { value: 'DD1391-104' } }, () => jw.remapUndo()],
  ] as const) {
    const path = `${method} ${PATHS.sourcePicks}${srcKeyOf(shown().url)!.join('/')}`;
    world.server.serve(path, { delay: 300, body, times: 1 });
    const reply = late();
    lookedUp({ model_no: 'DD1391-103' });
    assert.match(unread(await reply) || '', /다시 조회/);
    assert.deepEqual([shown().model_no, shown().picks], ['DD1391-103', {}]);
  }
  assert.notEqual(shown().url, url);
});

test('an address alone is enough for a look-up: its page tells the rest', async () => {
  const listing = listingsAt('wconcept')[0]!;
  const url = SITES.wconcept.addressOf!(listing);
  const view = siteView()!;
  // The page before is still on its way.
  view.load(SITES.ssf.addressOf!(listingsAt('ssf')[1]!)).catch(() => {});
  // That it shows a document may be told long after that has come to its end.
  const { on } = view;
  view.on = (event, listen) => (event === 'navigated' ? () => {} : on.call(view, event, listen as never));
  const began = uptime();
  const reply = await jw.lookupFrom({ url } as never);
  assert.ok(uptime() - began < 20_000, 'it has not waited for what is there');
  view.on = on;
  assert.equal(reply.ok, true, JSON.stringify(reply));
  const { title, price, model_no } = await answered();
  assert.deepEqual([title, price, model_no], [listing.name, listing.price, listing.good.model]);
});

test('where the mall shows another product, nothing of that one stands beside the name that was asked for', async () => {
  await until('a free road', () => !isBusy() && !isTooSoon());
  const [asked, other] = listingsAt('hmall').slice(-2).map(SITES.hmall.addressOf!) as [string, string];
  const { pathname, search } = new URL(asked);
  world.site('hmall').serve(pathname + search, { status: 302, headers: { Location: other } });
  const said = '쇼핑몰이 다른 상품을 열었어요. 상품 주소를 확인해 주세요.';
  const reply = await jw.lookupFrom({ url: asked, title: '뉴발란스 993', price: null } as never);
  assert.deepEqual([reply.ok, unread(reply)], [false, said]);
  const { title, price, benefit, unread: why } = shown();
  assert.deepEqual([title, price, benefit, why], ['뉴발란스 993', null, null, said]);
  assert.equal(unread(await jw.detailStock()), said);
  assert.equal(shown().stock, undefined);
});

test('a mall whose page leads on by a script is not believed either', async () => {
  const said = '쇼핑몰이 다른 상품을 열었어요. 상품 주소를 확인해 주세요.';
  for (const [mall, script] of [
    ['nike', (url: string) => `location.replace('${url}')`],
    ['converse', (url: string) => `onload = () => setTimeout(() => location.href = '${url}')`],
  ] as const) {
    await until('a free road', () => !isBusy() && !isTooSoon());
    const [asked, other] = listingsAt(mall).slice(1, 3).map(SITES[mall].addressOf!) as [string, string];
    const { pathname, search } = new URL(asked);
    const body = `<h1>에어 포스 1</h1><script>${script(other)}</script>`;
    world.site(mall).serve(pathname + search, { body });
    const card = { url: asked, title: '에어 포스 1', price: 59_000 } as never;
    const reply = await atLeisure(() => jw.lookupFrom(card));
    assert.deepEqual(
      [reply.ok, unread(reply), shown().price, shown().unread],
      [false, said, null, said],
      mall,
    );
  }
});

test('who goes on to another product by himself still gets the one that he has asked for', async () => {
  await until('a free road', () => !isBusy() && !isTooSoon());
  const [asked, other] = listingsAt('nike').slice(3, 5).map(SITES.nike.addressOf!) as [string, string];
  const { pathname, search } = new URL(asked);
  const body = `<h1>에어 포스 1</h1><a href="${other}" style="position:fixed; inset:0">다른 색상</a>`;
  world.site('nike').serve(pathname + search, { body });
  world.server.serve(`POST ${PATHS.matchModel}`, { delay: 1000, body: { benefit_status: 'none' }, times: 1 });
  const view = siteView()!;
  const reply = await atLeisure(async () => {
    const looked = jw.lookupFrom({ url: asked, title: '에어 포스 1', price: 59_000 } as never);
    await until('the look-up', isBusy);
    // By its answer the page has heard whatever it was told before.
    await view.run('true', { private: true });
    const protocol = await view.protocol();
    for (const type of ['mousePressed', 'mouseReleased'])
      await protocol.send('Input.dispatchMouseEvent', { type, x: 50, y: 50, button: 'left', clickCount: 1 });
    return looked;
  });
  assert.deepEqual([reply.ok, shown().price, view.url], [true, 59_000, other]);
});

const lookUpAt = async (url: string) => {
  await until('a free road', () => !isBusy() && !isTooSoon());
  const reply = await jw.lookupFrom({ url } as never);
  assert.equal(reply.ok, true, JSON.stringify(reply));
  return answered();
};

test("what was put right is taken back to what the page says, and a picked listing has its own model's prices", async () => {
  const listing = listingsAt('wconcept')[3]!;
  const url = SITES.wconcept.addressOf!(listing);
  const { model } = listing.good;
  await lookUpAt(url);
  await jw.remap('DD1391-103');
  assert.equal((await lookUpAt(url)).model_no, 'DD1391-103');
  assert.deepEqual(await jw.remapUndo(), {
    ok: true,
    message: '페이지에서 찾은 모델번호로 되돌렸어요.',
  });
  assert.deepEqual([(await answered()).model_no, shown().model_map], [model, undefined]);

  const other = CATALOGUE.find(good => good.model === 'DD1391-104')!;
  const pick = async (name: string, isOnce: boolean) => {
    await jw.searchName(name, shown().id, isOnce);
    await jw.pickCandidate(0, shown().id);
  };
  // He only looks: the first is listed without a number, and he has tried another one before the second.
  for (const name of [unnumberedAtKream.name, other.model]) {
    await pick(name, true);
    if (name !== other.model) await jw.pickPoizonName(0, shown().id);
    assert.notEqual((await answered()).model_no, model);
    const { model_no, picks } = await lookUpAt(url);
    assert.deepEqual([model_no, picks], [model, {}]);
    await jw.setModel('DD1391-103');
    await answered();
  }
  await pick(other.model, false);
  await answered();
  // Nor does a second look change that, though it leads to what the page says.
  for (const name of ['DD1391-103', model]) {
    await pick(name, true);
    assert.equal((await answered()).model_no, name);
  }
  await jw.unpick('kream');
  for (const { model_no, own_model, market } of [await answered(), await lookUpAt(url)]) {
    assert.deepEqual([model_no, own_model], [other.model, model]);
    assert.deepEqual([market?.kream?.product_url, market?.poizon?.spu_id], [urlOf(other), spuOf(other)]);
  }

  // Of a listing that this computer has never seen the page's number has to do.
  const { no } = CATALOGUE.find(good => good.model === 'DD1391-701')!;
  await authed('PUT', PATHS.sourcePicks + srcKeyOf(url)!.join('/'), { kind: 'kream', value: no });
  assert.equal((await lookUpAt(url)).model_no, model);
});

test('a price is known for the next look only if nothing was missing, and nobody has logged in since', async () => {
  const priceAt = async (url: string) => {
    await until('a free road', () => !isBusy() && !isTooSoon() && !siteView()!.loading);
    assert.ok((await jw.lookupFrom({ url } as never)).ok);
    return shown().benefit!;
  };
  const [first] = listingsAt('hmall');
  const totalFor = (isMember: boolean) => {
    const { best, card } = offerAt('hmall', first!, isMember);
    return best - card.off;
  };
  // The mall has logged him out, and nobody has noticed.
  record('hmall', 'linked');
  assert.equal((await priceAt(SITES.hmall.addressOf!(first!))).total, totalFor(false));
  await logIn('hmall');
  assert.equal((await priceAt(SITES.hmall.addressOf!(first!))).total, totalFor(true));

  await logIn('musinsa');
  const musinsa = world.site('musinsa');
  musinsa.serve('/api2/coupon/coupons/getUsableCouponsByGoodsNo', { status: 500, times: 1 });
  const url = SITES.musinsa.addressOf!(listingsAt('musinsa')[0]!);
  const torn = await priceAt(url);
  const whole = await priceAt(url);
  assert.deepEqual([torn.partial, whole.partial, whole.total < torn.total], [true, false, true]);
  assert.equal(stateOf('musinsa'), 'linked');

  record('musinsa', 'unlinked');
  musinsa.habits.add('penniless');
  assert.ok((await priceAt(SITES.musinsa.addressOf!(listingsAt('musinsa')[1]!))).total > 0);
  assert.equal(stateOf('musinsa'), 'unlinked');
  musinsa.habits.clear();
});

test('a price is known until the card of its product says another one', async () => {
  for (const mall of ['hmall', 'cm29'] as const) {
    const before = listingsAt(mall).find(listing => moved(mall, listing).price < listing.price)!;
    const url = SITES[mall].addressOf!(before);
    // Time runs ahead of a page that is slow to come: then the user looks again.
    const salePriceAt = (price?: number) =>
      until('its price', async () => {
        if (isBusy() || isTooSoon() || siteView()!.loading) return null;
        assert.ok((await jw.lookupFrom({ url, title: before.name, price } as never)).ok);
        return shown().benefit?.sale_price;
      });
    const { habits } = world.site(mall);
    const { price } = moved(mall, before);
    habits.add(MOVED);
    // From his phone, say.
    assert.equal(await salePriceAt(), price);
    habits.clear();
    assert.deepEqual([await salePriceAt(price), await salePriceAt(before.price)], [price, before.price]);
  }
});

test('of two offers that are pressed one after the other the last is looked up', async () => {
  await until('a free road', () => !isBusy() && !isTooSoon());
  const urls = listingsAt('wconcept').slice(1, 3).map(SITES.wconcept.addressOf!);
  const replies = await Promise.all(urls.map(url => jw.lookupFrom({ url } as never)));
  assert.deepEqual([replies.map(({ ok }) => ok), shown().url], [[false, true], urls[1]]);
});

test('29CM no longer has the product: that is told, not that it could not be read', async () => {
  await until('a free road', () => !isBusy() && !isTooSoon() && !siteView()!.loading);
  const url = SITES.cm29.addressOf!(peculiarAt('cm29', 'gone')!);
  const reply = await jw.lookupFrom({ url } as never);
  assert.deepEqual([reply.ok, shown().benefit_status], [false, 'ended']);
});

test('a choice that the server still keeps is not said to be taken back', async () => {
  const picks = { kream: { v: adult.no, s: 'mine' } };
  lookedUp({ model_no: 'DD1391-100', picks });
  const path = `PUT ${PATHS.sourcePicks}${srcKeyOf(shown().url)!.join('/')}`;
  world.server.serve(path, { status: 503, times: 1 } as never);
  assert.ok(unread(await jw.unpick('kream')));
  assert.deepEqual(shown().picks, picks);
  assert.deepEqual(await jw.unpick('kream'), { ok: true });
  assert.deepEqual((await answered()).picks, {});
});

test('a market that the user compares with again is read for the product before him', async () => {
  setPrefs({ useKream: false });
  lookedUp({ model_no: 'DD1391-100' });
  assert.equal((await answered()).market_status!.kream, 'off');
  setPrefs({ useKream: true });
  readLeftOut();
  assert.equal((await answered()).market_status!.kream, 'ok');
});

test('a product that was looked up lately is known with all its colours, and its mall is not asked again', async () => {
  const listing = peculiarAt('thehyundai', 'twoColours')!;
  const url = SITES.thehyundai.addressOf!(listing);
  const colours = { 'DD1391-100': '블랙', 'DD1391-103': '화이트' };
  const answer = {
    model_no: null,
    models: Object.keys(colours),
    model_colors: colours,
    benefit: { total: listing.price, sale_price: listing.price, lines: [] },
    benefit_status: 'ok',
  };
  world.server.serve(`POST ${PATHS.matchModel}`, { body: answer });
  const lookUp = async () => {
    const reply = await until('a free road', async () => {
      const reply = await lookupProduct({ url, title: listing.name });
      return reply.ok ? reply : null;
    });
    assert.match(reply.message, /^묶음 상품이에요\(2개\)/);
    await heldStock(shown());
    return shown();
  };
  const { deal_items, model_colors } = await lookUp();
  assert.deepEqual(model_colors, colours);
  world.requests.length = 0;
  const again = await lookUp();
  assert.deepEqual([again.deal_items, again.model_colors], [deal_items, colours]);
  assert.deepEqual(
    world.requests.filter(({ host }) => host.endsWith('thehyundai.com')),
    [],
  );
  assert.equal(again.extra, undefined);
  await jw.setModel('DD1391-103');
  await until('the dearer colour to count, before its stock is opened', () => shown().extra === 10_000);
  world.server.serve(`POST ${PATHS.matchModel}`, { times: 0 });
});

test('stock is that of the colour which the model stands for', async () => {
  const listing = peculiarAt('ssf', 'twoColours')!;
  const url = SITES.ssf.addressOf!(listing);
  const [black, white] = ['DD1391-100', 'DD1391-103'];
  lookedUp({ url, model_no: black, model_colors: { [black]: '블랙', [white]: '화이트' } });
  await siteView()!.load(url);
  holdStock(shown(), srcKeyOf(url)!);
  const stockOf = async (colour: string) => {
    assert.deepEqual(await jw.detailStock(), { ok: true });
    const own = listing.options.filter(option => option.colour === colour);
    assert.deepEqual(
      shown().stock!.map(({ size, avail }) => [size, avail]),
      own.map(({ size, left }) => [size, left !== 0]),
    );
  };
  await stockOf('블랙');
  await jw.setModel(white);
  assert.equal(shown().stock, undefined);
  await stockOf('화이트');
});

test('what others have read is shown at once; the rest is read when the user asks for it', async () => {
  const body = {
    kream: { instant_sell_price: 100_000, delivery_sizes: [{ size: '250', fast: 120_000 }] },
    poizon: { cn_price: 120_000 },
  };
  await authed('PUT', `${PATHS.marketCache}MR530SG`, body);
  const item = itemOf({ url: 'https://www.musinsa.com/products/530', model_no: 'MR530SG' });
  saveList([item]);
  await attachMarket(item);
  void runMarket(item.id);
  assert.deepEqual(shown().market_status, { kream: 'cache', poizon: 'cache' });
  for (const reply of [await jw.detailLowest(), await jw.detailCn(), await jw.detailTrades('poizon')])
    assert.deepEqual(reply, { ok: true });
  const { kream, poizon } = shown().market!;
  assert.ok(kream!.lowest_sizes!.length && poizon!.cn_sizes!.length && poizon!.trades!.length);
  assert.deepEqual([kream!.instant_sell_price, poizon!.cn_price], [100_000, 120_000]);
});

test('a price that others have not found is none, not the lowest', async () => {
  const kream = { product_url: urlOf(adult) };
  saveList([itemOf({ model_no: 'MR530SG', market: { enabled: true, kream, poizon: null } })]);
  const sizes = [
    { size: '270', fast: { price: null }, normal: { price: 169_000 } },
    { size: '280', fast: { price: null } },
  ];
  world.server.serve(`GET ${PATHS.sizeCache}MR530SG`, { body: { kream: { sizes } }, times: 1 });
  assert.deepEqual(await jw.detailLowest(), { ok: true });
  assert.deepEqual(shown().market!.kream!.lowest_sizes, [{ size: '270', price: 169_000 }]);
});

test('where no browser opens, the address is handed to the user', async () => {
  let copied = '';
  const copyText = async (text: string) => {
    copied = text;
    return true;
  };
  itemRequests.init({ openExternal: async () => false, copyText });
  lookedUp({ model_no: 'DD1391-100' });
  assert.match(unread(await jw.reveal('kream')) || '', /주소를 복사했으니/);
  assert.match(copied, /^https:\/\/kream\.co\.kr\//);
  itemRequests.init({ openExternal: async () => false, copyText: async () => false });
  assert.ok(unread(await jw.reveal('kream')) && String(unread(await jw.reveal('kream'))).endsWith(copied));
});

test('trades and volumes follow the prices; a market that shuts its door says so, and the other goes on', async () => {
  lookedUp({ model_no: 'DD1391-100' });
  await answered();
  await until('trades and volumes', () => {
    const { kream, poizon } = shown().market!;
    return kream?.vol && kream.size_last && poizon?.size_last;
  });
  const { kream, poizon } = shown().market!;
  assert.ok(kream!.trades!.length && poizon!.trades!.length);
  assert.deepEqual(await jw.detailTrades('kream'), { ok: true });

  world.site('kream').face = 'blocked';
  world.site('poizon').face = 'signed-out';
  lookedUp({ model_no: 'MR530AA1' });
  const { market_status, market_reason } = await answered();
  assert.equal(market_status!.kream, 'blocked');
  assert.ok(market_reason);
  assert.equal(stateOf('poizon'), 'unlinked');
  world.site('poizon').face = 'normal';
  lookedUp({ model_no: 'MR530CK' });
  assert.equal((await answered()).market_status!.poizon, 'login');
  record('poizon', 'linked');
});
