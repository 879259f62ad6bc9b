/** Where the finder looks: the malls in the order in which they are searched, and how each one's search is asked. */
import { SITES, siteIdOf, withId } from '../../contract/sites.ts';
import type { CardLink } from './open-market.ts';

export interface Mall {
  /** As the mall picker has it; of 29CM the site's own. */
  id: string;
  label: string;
  /** Under which auto sourcing knows the mall; null: it doesn't. */
  rec: string | null;
  /** Its search page; the words go where `{q}` stands. */
  url: string;
  /** How many products' own pages are read in one search; 0: none. */
  pages?: number;
  /** Its list takes so much longer to come. */
  wait?: number;
  /** How the links of an open market name their products. */
  link?: CardLink;
}

const mall = (id: string, url: string, more: Partial<Mall> = {}): Mall => ({
  id,
  label: SITES[siteIdOf(id)!].label,
  rec: id,
  url,
  ...more,
});
const NO_PAGES = { pages: 0 };

export const MALLS: readonly Mall[] = [
  mall('musinsa', 'https://www.musinsa.com/search/goods?keyword={q}&gf=A'),
  mall('cm29', 'https://www.29cm.co.kr/store/search?keyword={q}&sort=RECOMMENDED&page=1'),
  mall('ssg', 'https://www.ssg.com/search.ssg?target=all&query={q}', { pages: 2 }),
  mall('lotteon', 'https://www.lotteon.com/csearch/search/search?render=search&platform=pc&mallId=1&q={q}', {
    label: '롯데ON',
  }),
  mall(
    'hmall',
    'https://www.hmall.com/md/pde/search?gnbSearchYn=Y&requestPath=w&tab=all&searchType=normal&searchTerm={q}',
    { label: 'H몰' },
  ),
  mall('wconcept', 'https://display.wconcept.co.kr/search?keyword={q}'),
  mall('cjonstyle', 'https://display.cjonstyle.com/p/search/searchAllList?searchType=ALL&k={q}'),
  mall('ssf', 'https://www.ssfshop.com/search/result?keyword={q}'),
  mall('lfmall', 'https://www.lfmall.co.kr/app/search/result/{q}'),
  mall('elandmall', 'https://www.elandmall.co.kr/s/srch?q={q}&size=100&page=1&from=0'),
  mall('kolonmall', 'https://www.kolonmall.com/Search?keyword={q}'),
  mall('gsshop', 'https://www.gsshop.com/shop/search/main.gs?tq={q}'),
  mall('abcmart', 'https://abcmart.a-rt.com/display/search-word/result?searchWord={q}', { rec: 'artmall' }),
  mall('grandstage', 'https://grandstage.a-rt.com/display/search-word/result?searchWord={q}', {
    label: 'ABC-GRAND',
    rec: 'artmall',
  }),
  mall('nike', 'https://www.nike.com/kr/w?q={q}', NO_PAGES),
  mall('converse', 'https://www.converse.co.kr/product/search.html?keyword={q}', NO_PAGES),
  mall('vans', 'https://www.vans.co.kr/search?q={q}', NO_PAGES),
  mall('puma', 'https://kr.puma.com/kr/ko/search?q={q}', NO_PAGES),
  mall('crocs', 'https://www.crocs.co.kr/search?q={q}', NO_PAGES),
  mall('stussy', 'https://kr.stussy.com/search?q={q}&type=product', NO_PAGES),
  mall('shoemarker', 'https://www.shoemarker.co.kr/ASP/Product/Search.asp?SearchWord={q}', NO_PAGES), // unseen
  mall('northface', 'https://www.thenorthfacekorea.co.kr/search?q={q}', NO_PAGES),
  mall('yconcepts', 'https://yconcepts.example/product/search.html?keyword={q}', NO_PAGES),
  mall('brickmansion', 'https://brickmansion.co.kr/product/search.html?keyword={q}', NO_PAGES),
  mall('galleria', 'https://www.galleria.co.kr/search/totalSearch.action?searchTerm={q}'),
  mall('thehyundai', 'https://hi.thehyundai.com/search?q={q}&tab=product', { wait: 6000 }),
  {
    id: 'nplus',
    label: 'N+스토어',
    rec: null,
    url: 'https://search.shopping.naver.com/ns/search?query={q}', // unseen
  },
  mall('st11', 'https://search.11st.co.kr/pc/total-search?kwd={q}', {
    link: {
      // Advertisements go through another host, with the product's address in their own.
      re: 'www\\.11st\\.co\\.kr(?:/|%2F)products(?:/|%2F)(\\d{5,15})',
      href: 'https://www.11st.co.kr/products/{id}',
    },
  }),
  mall('gmarket', 'https://www.gmarket.co.kr/n/search?keyword={q}', {
    link: {
      re: '^https?://item\\.gmarket\\.co\\.kr/Item\\?(?:.*&)?[gG]oods[cC]ode=(\\d{6,12})',
      href: 'https://item.gmarket.co.kr/Item?goodscode={id}',
    },
  }),
  mall('auction', 'https://www.auction.co.kr/n/search?keyword={q}', {
    link: {
      re: '^https?://itempage3\\.auction\\.co\\.kr/DetailView\\.aspx\\?(?:.*&)?[iI]tem[nN]o=([A-Za-z0-9]{4,15})',
      href: 'https://itempage3.auction.co.kr/DetailView.aspx?itemno={id}',
    },
  }),
];

/** Lists that can be read instead of a search: the mall's id, then the list's own. */
export const LISTS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  musinsa: {
    ranking:
      'https://www.musinsa.com/main/musinsa/ranking?gf=A&storeCode=musinsa&sectionId=199&categoryCode=000',
  },
};

export const malls = () => MALLS.map(({ id, label }) => ({ id, label }));
export const mallOf = (id: string): Mall | undefined => withId(MALLS, id);

const MOST_QUERY = 60;
export const LEAST_QUERY = 2;
/** A sign that the cut has halved could not be written into an address. */
export const queryOf = (text: string) =>
  text.replace(/\s+/g, ' ').trim().slice(0, MOST_QUERY).toWellFormed().trim();

/** Empty for an unknown mall, and for words that are too short to look for. */
export const searchUrl = (id: string, text: string): string => {
  const query = queryOf(text);
  const mall = mallOf(id);
  return mall && query.length >= LEAST_QUERY ? mall.url.replace('{q}', () => encodeURIComponent(query)) : '';
};
