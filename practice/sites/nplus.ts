/** A window of many shops: its search leads on to theirs. Everything about it is open. */
import type { Listing } from '../listings.ts';
import { listingsAt, rivalsOf } from '../listings.ts';
import { isMeant, page, won } from './page.ts';
import { plain, type Site, type Visit } from './site.ts';

const SHOPS = 'smartstore.naver.com';
const COLOUR = '#03c75a';
const offers = listingsAt('nplus').flatMap(listing => [listing, ...rivalsOf(listing)]);

const show = (title: string, main: string) =>
  page({ title: `${title} : N+스토어`, colour: COLOUR, header: '<a href="/">N+스토어</a>', main });
const card = ({ no, name, good, price }: Listing) =>
  `<li><a href="https://${SHOPS}/practice/products/${no}"><img src="https://shop-phinf.pstatic.net/${no}.jpg" alt=""><b>${good.brand}</b><span>${plain(`${name} ${good.model}`)}</span><span>${won(price)}</span></a></li>`;

export const NPLUS: Site = {
  id: 'nplus',
  domains: ['naver.com', 'pstatic.net'],
  session: ['NID_SES'],
  pages: {
    'shopping.naver.com/ns/home': () => show('홈', `<ul>${offers.slice(0, 20).map(card).join('')}</ul>`),
    'search.shopping.naver.com/ns/search': ({ url }: Visit) => {
      const words = url.searchParams.get('query') ?? '';
      const found = offers.filter(({ name, good }) => isMeant(words, good, name));
      return show(
        '검색',
        found.length ? `<ul>${found.map(card).join('')}</ul>` : '<p>검색 결과가 없습니다.</p>',
      );
    },
    [`${SHOPS}/practice/products/{no}`]: (_: Visit, { no }: Record<string, string>) => {
      const offer = offers.find(listing => listing.no === no);
      if (!offer) return { ...show('상품 없음', '<h1>판매가 끝난 상품이에요.</h1>'), status: 404 };
      return show(offer.name, `<h1>${plain(offer.name)} ${offer.good.model}</h1><p>${won(offer.price)}</p>`);
    },
  },
};
