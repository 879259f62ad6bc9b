import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { isSoldOut, type Listing } from '../../practice/listings.ts';
import { enterPractice } from '../../practice/network.ts';
import { SITES } from '../../practice/sites/all.ts';
import type { Site } from '../../practice/sites/site.ts';
import { startPractice } from '../../practice/world.ts';

const world = await startPractice();
after(world.close);
after(enterPractice(world));

/** As the script of a page asks, which also gets what is drawn later. */
const headers = { 'X-Requested-With': 'XMLHttpRequest' };
const read = async (address: string) => (await fetch(address, { headers })).text();

const plain = (page: string) => page.replace(/<(script|style).*?<\/\1>/gs, '').replace(/&#39;/g, "'");

/** One ordinary listing, and one of each kind that is hard to read. */
const telling = (listings: Listing[]) =>
  [
    () => true,
    isSoldOut,
    ({ options }: Listing) => options.some(({ extra }) => extra),
    ({ options }: Listing) => options.some(({ colour }) => colour),
    ({ members }: Listing) => members.length > 0,
  ].flatMap(isSuch => listings.find(listing => !listing.gone && isSuch(listing)) ?? []);

for (const [id, { listings, addressOf, domains }] of Object.entries<Site>(SITES)) {
  if (!listings || !addressOf) continue;
  test(`${id} shows what it sells`, async () => {
    for (const listing of telling(listings)) {
      const page = plain(await read(addressOf(listing)));
      const shown = [listing.name, listing.price.toLocaleString('ko-KR')];
      assert.deepEqual(
        shown.filter(text => !page.includes(text)),
        [],
        addressOf(listing),
      );
    }
    const gone = listings.find(listing => listing.gone);
    if (gone) assert.match(plain(await read(addressOf(gone))), /판매\s*(가\s*)?(종료|중지)|존재하지 않는/);

    const list = await read(`https://${domains[0]}/`);
    assert.ok(list.includes(listings[0]!.good.no), 'its first page shows it');
  });
}

test('what the program gives as examples is sold', async () => {
  const screens = path.join(import.meta.dirname, '../../app/renderer/screens');
  const texts = globSync(`${screens}/*/markup.html`).map(file => readFileSync(file, 'utf8'));
  const examples = texts.join('').match(/\b[A-Z]{2}\d{4}(-\d{3})?\b/g)!;
  const unknown = examples.filter(example => !CATALOGUE.some(({ model }) => model === example));
  assert.deepEqual(unknown, []);
  const [address] = /https:\/\/www\.musinsa\.com\/products\/\d+/.exec(texts.join(''))!;
  assert.match(await read(address), /품번/);
});
