/*
 * Renders the home page: popular search words and a ranking of goods, both with their movement
 * since the hour before. Each list is sorted by weights that take the thing and the number of the
 * hour, once for this hour and once for the last, so no earlier ranking is stored anywhere. This
 * holds only while a weight gives the same value for the same thing and hour. The clock comes in
 * with the visit and is handed down to both lists and to the time in the headings.
 */
import type { MarketGood } from '../../catalogue.ts';
import { chance, totalTrades } from '../../quotes.ts';
import { won } from '../page.ts';
import { plain, type Visit } from '../site.ts';
import { show } from './frame.ts';
import { brandOf, GOODS, imageOf, koreanNameOf, lowestAsk, nameOf } from './records.ts';
import { counted } from './search.ts';

const STYLE = `
.keywords{columns:2;column-gap:3rem}.keywords li{break-inside:avoid}.keywords a,.ranking_item{display:flex;gap:.9rem;align-items:center;padding:.5rem 0}.rank{width:1.6rem;font-weight:700}.word{flex:1}
.change{width:3rem;text-align:right;color:#888;font-size:12px}.change.up{color:#ef6253}.change.down{color:#3f6fb0}
.ranking_list{display:grid;grid-template-columns:repeat(auto-fill,minmax(330px,1fr));gap:.4rem 2rem}.ranking_item img{width:72px;border-radius:10px;background:#f4f4f4}.ranking_item .info{flex:1;min-width:0}.base{margin-left:.6rem;color:#888;font-size:12px;font-weight:400}`;

const HOUR = 3_600_000;
const WORDS =
  '나이키 덩크|아디다스 삼바|살로몬 XT-6|조던 1 로우|뉴발란스 993|오니츠카타이거|푸마 스피드캣|스투시 후드|어그 타스만|아식스 젤 카야노 14|노스페이스 눕시|프라다 숄더백|나이키 V2K|반스 올드스쿨|가젤 인도어|크록스|호카 본디|컨버스 척 70|슈프림 박스 로고|뉴발란스 1906R|P-6000|에어 맥스 95'.split(
    '|',
  );
/**
 * Two fewer than the entries in WORDS, so a word can sit out of sight at 21 or 22 and come back as
 * NEW.
 */
const WORDS_SHOWN = 20;
const GOODS_SHOWN = 50;

/**
 * Sorts copies of the list, the heaviest first. `up` is the old index minus the new one: from
 * index 5 to 2 gives 3, from 2 to 5 gives -3. indexOf compares by identity, so the things must be
 * distinct.
 */
const moved = <Thing>(things: Thing[], weight: (thing: Thing, hour: number) => number, now: number) => {
  const hour = Math.floor(now / HOUR);
  const at = (when: number) => things.toSorted((one, other) => weight(other, when) - weight(one, when));
  const before = at(hour - 1);
  return at(hour).map((thing, rank) => ({
    thing,
    up: before.indexOf(thing) - rank,
    before: before.indexOf(thing),
  }));
};
type Moved<Thing> = ReturnType<typeof moved<Thing>>[number];

/** What was not among those shown an hour ago is new. */
const change = ({ up, before }: Moved<unknown>, shown: number) => {
  // Indexes start at 0, so with 20 shown an index of 20 was just outside. This test comes first: a
  // climb from index 22 to 18 reads NEW, not ▲ 4.
  if (before >= shown) return '<span class="change new">NEW</span>';
  if (!up) return '<span class="change">-</span>';
  return up > 0 ? `<span class="change up">▲ ${up}</span>` : `<span class="change down">▼ ${-up}</span>`;
};

const words = (now: number) => {
  // The base falls by 2 with each place in WORDS, from 60 to 18. To pass the word just before it,
  // a word needs a chance greater by more than 2/9.
  const ranked = moved(WORDS, (word, hour) => 60 - 2 * WORDS.indexOf(word) + 9 * chance(word, hour), now);
  const items = ranked
    .slice(0, WORDS_SHOWN)
    .map(
      (entry, rank) =>
        `<li><a href="/search?keyword=${encodeURIComponent(entry.thing)}"><span class="rank">${rank + 1}</span><span class="word">${entry.thing}</span>${change(entry, WORDS_SHOWN)}</a></li>`,
    );
  return `<ol class="keywords">${items.join('')}</ol>`;
};

const ranking = (now: number) => {
  // A chance of 0 weighs the trades at 0.9, one of 0.5 at their full number.
  const weight = ({ no, trades }: MarketGood, hour: number) => trades * (0.9 + 0.2 * chance(no, hour));
  const items = moved(GOODS, weight, now)
    .slice(0, GOODS_SHOWN)
    .map((entry, rank) => {
      const good = entry.thing;
      const ask = lowestAsk(good, now);
      return `<a class="ranking_item" href="/products/${good.no}"><span class="rank">${rank + 1}</span><img src="${imageOf(good)}" alt="" loading="lazy"><div class="info"><p class="brand-name">${plain(brandOf(good))}</p><p class="name">${plain(nameOf(good))}</p><p class="translated_name">${plain(koreanNameOf(good))}</p><p class="amount">${ask ? won(ask) : '-'}</p><p class="caption">거래 ${counted(totalTrades(good, now))}</p></div>${change(entry, GOODS_SHOWN)}</a>`;
    });
  return `<div class="ranking_list">${items.join('')}</div>`;
};

const asOf = (now: number) => {
  // Cuts to the full hour, the same step at which the rankings change: 14:37 becomes 14:00. Seoul
  // is whole hours from UTC, so the hour is full there, too.
  const time = new Date(now - (now % HOUR));
  const text = time.toLocaleString('ko-KR', {
    timeZone: 'Asia/Seoul',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
  });
  return `<span class="base">${text} 기준</span>`;
};

export const home = (visit: Visit) => {
  const { now, url } = visit;
  const rankingOnly = url.searchParams.get('tab') === 'home_ranking_v2';
  const popular = `<h2>인기 검색어${asOf(now)}</h2>${words(now)}`;
  return show(visit, {
    title: rankingOnly ? '랭킹' : '한정판 거래의 FLEX',
    style: STYLE,
    main: `${rankingOnly ? '' : popular}<h2>실시간 랭킹${asOf(now)}</h2>${ranking(now)}`,
  });
};
