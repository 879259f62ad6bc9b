/** The malls that the user can open by name, and what his words in the address field mean. */
import type { MallChoice, Result } from '../../contract/page.ts';
import { SITES, siteIdOf } from '../../contract/sites.ts';

interface Platform {
  /** What the user may type, in small letters and without blanks. */
  names: string[];
  label: string;
  url: string;
}

const MAX_INPUT = 2000;
const MAX_WORDS = 200;
const SEARCH = 'https://search.shopping.naver.com/search/all?query='; // unseen

const typed = (text: string) => text.toLowerCase().replace(/\s/g, '');

const mall = (id: string, ...names: string[]) => {
  const { label, home, kind } = SITES[siteIdOf(id)!];
  return { id, group: kind, auto: true, names: [id, typed(label), ...names], label, url: home };
};

/** In the order of the pickers. */
const MALLS: (Platform & MallChoice)[] = [
  mall('musinsa'),
  mall('29cm'),
  mall('wconcept', '더블유컨셉'),
  mall('ssf', 'ssf샵', 'ssfshop'),
  mall('yconcepts', '와이컨셉'),
  mall('brickmansion'),
  mall('ssg', '쓱', '쓱닷컴', 'ssg닷컴'),
  mall('lotteon', '롯데', '롯데온'),
  mall('hmall', 'h몰', '현대몰'),
  mall('cjonstyle', 'cj'),
  mall('lfmall', 'lf'),
  mall('elandmall', '이랜드'),
  mall('kolonmall', '코오롱'),
  mall('gsshop', 'gs샵'),
  mall('galleria', '갤러리아'),
  mall('thehyundai', '더현대하이', '더현대'),
  mall('st11', '11st'),
  mall('gmarket', '지마켓'),
  mall('auction'),
  mall('abcmart', '에이비씨마트'),
  {
    ...mall('grandstage'),
    names: ['grandstage', 'abc-grand', 'abcgrand', '그랜드스테이지'],
    label: 'ABC-GRAND',
    url: 'https://grandstage.a-rt.com/',
  },
  mall('shoemarker'),
  mall('northface', '더노스페이스'),
  mall('nike', '나이키공식몰'),
  mall('converse'),
  mall('vans'),
  mall('puma'),
  mall('crocs', '크록스공홈'),
  mall('stussy'),
  {
    id: 'nplus',
    group: '오픈마켓',
    auto: false,
    names: ['nplus', 'n+스토어', '네이버쇼핑', '네이버플러스스토어'],
    label: 'N+스토어',
    url: 'https://shopping.naver.com/ns/home', // unseen
  },
];

export const PLATFORMS: readonly Platform[] = [
  ...MALLS,
  { names: ['kream', '크림'], label: 'KREAM', url: SITES.kream.home },
  { names: ['poizon', '포이즌'], label: 'POIZON', url: SITES.poizon.home },
];

/** The malls to choose from; the resale markets are not among them. */
export const pickList = (): MallChoice[] => MALLS.map(({ names, ...choice }) => choice);

const searchFor = (words: string) => ({
  ok: true as const,
  // A sign that the cut has halved could not be written into an address.
  url: SEARCH + encodeURIComponent(words.slice(0, MAX_WORDS).toWellFormed()),
  label: '검색',
});

/** A mall's name opens the mall, an address its page; anything else is searched for. */
export const resolveInput = (input: string): Result<{ url: string; label: string }> => {
  const text = input.trim();
  if (!text || text.length > MAX_INPUT)
    return { ok: false, message: '쇼핑몰 이름이나 주소를 입력해 주세요.' };

  const platform = PLATFORMS.find(({ names }) => names.includes(typed(text)));
  if (platform) return { ok: true, url: platform.url, label: platform.label };
  if (/\s/.test(text)) return searchFor(text);

  const address = URL.parse(/^[a-z][a-z0-9+.-]*:/i.test(text) ? text : `https://${text}`);
  if (!address) return searchFor(text);
  if (!/^https?:$/.test(address.protocol)) {
    return { ok: false, message: 'http나 https로 시작하는 웹 주소만 열 수 있어요.' };
  }
  if (!address.hostname.includes('.')) return searchFor(text);
  return { ok: true, url: address.href, label: address.host };
};
