/** KREAM's search: as real ones do, it brings what is like the wanted thing along with it. */
import type { MarketGood } from '../../catalogue.ts';
import { totalTrades } from '../../quotes.ts';
import { won } from '../page.ts';
import { plain, type Visit } from '../site.ts';
import { show } from './frame.ts';
import {
  brandOf,
  GOODS,
  imageOf,
  koreanNameOf,
  lowestAsk,
  modelOf,
  nameOf,
  reviewsOf,
  wishesOf,
} from './records.ts';

/**
 * Limits the cards and the page's data alike; the tab and `total` still give the full number
 * found.
 */
const MOST_SHOWN = 50;
/**
 * Limits the similar goods before those already among the exact results are dropped.
 */
const LIKE_IT = 12;

/** `1.2만` from ten thousand on. */
export const counted = (count: number) =>
  count < 10_000 ? count.toLocaleString('ko-KR') : `${Number((count / 10_000).toFixed(1))}만`;

/**
 * Also used by the product page for its row of other goods. A good without an ask has a hyphen for
 * its price and no badge, however often it is traded.
 */
export const card = (good: MarketGood, now: number) => {
  const ask = lowestAsk(good, now);
  // More than a thousand: 1,000 trades bring no badge, 1,001 do.
  const badge = ask && good.trades > 1_000 ? '<span class="badge">빠른배송</span>' : '';
  return `<div class="search_result_item product"><a class="product_card" href="/products/${good.no}"><img src="${imageOf(good)}" alt="" loading="lazy">
<p class="brand-label">${plain(good.brand)}</p><p class="brand-name">${plain(brandOf(good))}</p><p class="name">${plain(nameOf(good))}</p><p class="translated_name">${plain(koreanNameOf(good))}</p>${badge}
<p class="amount">${ask ? won(ask) : '-'}</p><div class="figures"><span class="wish_figure">관심 ${counted(wishesOf(good))}</span><span class="review_figure">리뷰 ${counted(reviewsOf(good))}</span><span class="trade_figure">거래 ${counted(totalTrades(good, now))}</span></div></a></div>`;
};

/** Blanks and hyphens make no difference to the search, other signs do. */
const squashed = (text: string) => text.toLowerCase().replace(/[\s-]+/g, '');
/**
 * The bar between the fields keeps a word from matching across the end of one and the start of the
 * next.
 */
const textOf = (good: MarketGood) =>
  [brandOf(good), koreanNameOf(good), nameOf(good), modelOf(good)].map(squashed).join('|');
const byTrades = (one: MarketGood, other: MarketGood) => other.trades - one.trades;

/** The first word of a name says what make it is. */
const makeOf = ({ brand, nameEnglish }: MarketGood) => `${brand} ${nameEnglish.replace(/ .*/, '')}`;

/** Other colours of a model number: what stands before its last hyphen. */
const sameStyle = (word: string) => {
  // `DD1391-100` gives `dd1391`. `XT-6` has no digit before its hyphen and gives an empty string,
  // with which every model number starts; the test of the length below keeps that from matching
  // all goods.
  const style = squashed(/^(.*\d.*)-[^-]+$/.exec(word)?.[1] ?? '');
  return style.length < 5 ? [] : GOODS.filter(good => squashed(modelOf(good)).startsWith(style));
};

/**
 * Exact results come first, then similar ones, each part by falling trades.
 */
export const found = (word: string) => {
  const words = word.split(/\s+/).map(squashed).filter(Boolean);
  // A word of nothing but blanks or hyphens leaves no parts and brings all goods.
  if (!words.length) return GOODS.toSorted(byTrades);
  // The parts may stand in any order and in different fields, but each has to occur somewhere.
  const right = GOODS.filter(good => {
    const text = textOf(good);
    return text.includes(squashed(word)) || words.every(part => text.includes(part));
  }).toSorted(byTrades);
  // Three digits in a row are taken for a model: `뉴발란스 993` brings more of the makes it found,
  // `XT-6` doesn't.
  const makes = new Set(/\d{3}/.test(word) ? right.map(makeOf) : []);
  const alike = [...sameStyle(word), ...GOODS.filter(good => makes.has(makeOf(good)))].toSorted(byTrades);
  // The Set keeps the first place of each good, so exact results stay in front. If 5 of the 12
  // similar ones are among them already, 7 are added.
  return [...new Set([...right, ...alike.slice(0, LIKE_IT)])];
};

/**
 * Each item goes into the page's data as a JSON string, not as an object, so a reader has to parse
 * it once more. Kinds outside the four listed count as shoes.
 */
const entry = (good: MarketGood) =>
  JSON.stringify({
    product_id: Number(good.no),
    product_name_ko: koreanNameOf(good),
    product_name_en: nameOf(good),
    product_style_code: modelOf(good),
    brand_name: brandOf(good),
    shop_category_name_1d:
      { bag: '가방', top: '상의', coat: '아우터', socks: '패션잡화' }[good.kind as string] ?? '신발',
  });

/** Switched on in the site's `habits`: it stands before all results, and the page's data doesn't name it. */
const advertised = ({ habits, now }: Visit, results: MarketGood[]) => {
  // Checked against all results, not just the 50 shown, so the advertised good is never one that
  // was found. If every good was found there is none.
  const other = habits.has('advertises') && GOODS.find(good => !results.includes(good));
  return other ? card(other, now) : '';
};

const NOTHING = `<div class="nodata_main"><p>검색 결과가 없습니다.</p><small>상품 등록 요청은 앱 1:1 문의하기로 요청해주세요.</small></div>`;

export const search = (visit: Visit) => {
  const word = (visit.url.searchParams.get('keyword') ?? '').trim();
  const all = found(word);
  const shown = all.slice(0, MOST_SHOWN);
  const tabs = `<div class="tabs"><a class="on" href="#">상품 ${all.length}</a><a href="#">스타일</a><a href="#">프로필</a></div>`;
  const filters = ['빠른배송', '브랜드배송', '카테고리', '브랜드', '성별', '가격대'];
  // The advertised card is counted neither in the tab nor in `total`.
  const list = `<div class="search_result_list">${advertised(visit, all)}${shown.map(good => card(good, visit.now)).join('')}</div>`;
  return show(visit, {
    title: word || '검색',
    main: `${tabs}<div class="filters">${filters.map(name => `<span>${name}</span>`).join('')}</div>${shown.length ? list : NOTHING}`,
    data: { [`search-products-${word}`]: { total: all.length, items: shown.map(entry) } },
  });
};
