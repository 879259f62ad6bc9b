/** Naver's search for products: what the malls have for any of the words, and their lists. Everything about it is open. */
import { SITES } from '../../app/contract/sites.ts';
import type { Answer } from '../exchange.ts';
import { type Listing, moved } from '../listings.ts';
import { pictureData } from '../picture.ts';
import type { Routes } from '../routes.ts';
import { fill, https } from './address.ts';
import type { SiteId } from './all.ts';
import { kindsIn, MOVED, withModel } from './mall.ts';
import { isMeant, page, won } from './page.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';

/** Products of each mall. */
const MOST = 3;

/** It counts who leaves for which mall. No address of a mall's product stands in its page. */
const COUNTER = 'cr.shopping.naver.com/adcr';
const wayTo = (mall: string, { no }: Listing) =>
  plain(`${https(COUNTER)}?${new URLSearchParams({ mall, no })}`);

const card = (listing: Listing, address: string) =>
  `<li><a href="${address}"><img src="${pictureData(listing.good)}" alt=""><b>${listing.good.brand}</b><span>${plain(withModel(listing))}</span><span>${won(listing.price)}</span></a></li>`;

const fits = ({ good }: Listing, word: string) => isMeant(word, good) || kindsIn(word)?.includes(good.kind);

/** The mall's products that fit most of the words. One that names the mall fits them all. */
const bestAt = (mall: string, listings: Listing[], words: string[]) => {
  // A single letter or digit names none.
  const named = words.filter(word => word.length > 1 && mall.toLowerCase().includes(word.toLowerCase()));
  return listings
    .filter(({ gone }) => !gone)
    .map(listing => ({ listing, fitting: named.length + words.filter(word => fits(listing, word)).length }))
    .filter(({ fitting }) => fitting)
    .toSorted((one, other) => other.fitting - one.fitting)
    .slice(0, MOST);
};

/** The mall's lists, before them the one of its own search, which knows goods alone. */
const listsOf = ({ lists = {}, search = '' }: Site, words: string[], best?: Listing) => {
  const known = words.filter(word => best && isMeant(word, best.good)).join(' ');
  const links = Object.entries(lists).map(([name, address]) => [name, https(address)]);
  if (known) links.unshift([`‘${known}’ 검색 결과`, fill(search, { word: known })]);
  return links.map(([name = '', to = '']) => `<a href="${plain(to)}"><u>${plain(name)}</u></a>`).join(' · ');
};

const resultAt = (id: string, label: string, mall: Site, words: string[], isMoved: boolean) => {
  const best = bestAt(`${id} ${label}`, mall.listings!, words);
  const cards = best.map(({ listing }) => card(isMoved ? moved(id, listing) : listing, wayTo(id, listing)));
  const lists = listsOf(mall, words, best[0]?.listing);
  return {
    fitting: best[0]?.fitting ?? 0,
    shown: `<h2>${label}</h2><p>${lists}</p><ul>${cards.join('')}</ul>`,
  };
};

export const mallSearch = (sites: Partial<Record<string, Site>>): Routes<Visit, Answer> => ({
  [COUNTER]: ({ url: { searchParams: asked } }) => {
    const { listings, addressOf } = sites[asked.get('mall') ?? ''] ?? {};
    const listing = listings?.find(({ no }) => no === asked.get('no'));
    return listing ? redirect(addressOf!(listing)) : { status: 404 };
  },
  'search.shopping.naver.com/search/all': ({ url, site }) => {
    const query = url.searchParams.get('query') ?? '';
    const words = query.split(/\s+/).filter(Boolean);
    const results = Object.entries(SITES)
      .filter(([id]) => sites[id]?.listings)
      .map(([id, { label }]) =>
        resultAt(id, label, sites[id]!, words, site.other(id as SiteId).habits.has(MOVED)),
      )
      .toSorted((one, other) => other.fitting - one.fitting);
    const nothing = results[0]?.fitting ? '' : '<p>검색 결과가 없습니다.</p>';
    return page({
      title: `${query} : 네이버쇼핑`,
      colour: '#03c75a',
      header: `<a href="https://shopping.naver.com/ns/home">네이버쇼핑</a><form><input type="search" name="query" value="${plain(query)}"></form>`,
      main: nothing + results.map(({ shown }) => shown).join(''),
    });
  },
});
