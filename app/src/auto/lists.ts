/** From a list page to products: walks through the user's list to its end and takes what is new or has changed. */
import { change } from '../../contract/change.ts';
import type { AutoItem, CardSummary, ListPage as Url } from '../../contract/page.ts';
import { today } from '../core/clock.ts';
import type { ListPage } from '../mall/index.ts';
import { makeBrands } from './brands.ts';
import { cardInfo } from './list-page.ts';
import { type ListVisit, visitList } from './list-visit.ts';
import { labelOf, MUSINSA, platformOf, recipeOf, srcKey, srcOf } from './malls.ts';
import { fateOf } from './old-products.ts';
import { type Engine, type Lists, MARKETS } from './parts.ts';
import { SiteOff } from './stops.ts';

/** So often it is looked further down without finding anything. */
const MOST_STALLS = 3;
/** So many turned pages may bring nothing new, one after the other. */
const MOST_EMPTY = 2;
/** The list goes on when no more of the mall's products than these wait to be read. */
const LOW_WATER = 4;
const AT_END = 40;
/** So far a product is looked for that was in the list before. */
const MOST_PAGES = 10;
const ADDRESS = 500;

/** ABC-Mart searches its two shops apart. */
const ABC_SHOPS = ['abcmart.a-rt.com', 'grandstage.a-rt.com'];
export const abcSibling = (address: string): string | null => {
  const url = new URL(address);
  const isSearch = url.pathname === '/display/search-word/result' && url.search !== '';
  if (!isSearch || !ABC_SHOPS.includes(url.hostname)) return null;
  url.hostname = ABC_SHOPS.find(shop => shop !== url.hostname)!;
  return url.href;
};

const isSecure = (href = '') => URL.parse(href)?.protocol === 'https:';
const told = (card: CardSummary | null) => (card?.name || card?.thumb ? card : null);

export const makeLists = (engine: Engine): Lists => {
  const { services, settings } = engine;
  const brands = makeBrands(engine);

  const refresh = (item: AutoItem, card: CardSummary | null) => {
    const key = srcKey(item);
    engine.records.reset(item);
    delete item.name;
    const shown = told(card);
    if (shown) item.card = shown;
    services.cache.drop('benefit', key);
    for (const kind of [0, 1]) services.cache.drop('stock', `${key}:${kind}`);
    engine.pages.forget(item);
  };

  /** One list page on its way from the first card to the last. */
  const walk = async (index: number, mall: string, address: string) => {
    const { job, records, pipeline } = engine;
    const url: Url = job.urls[index]!;
    const log = (text: string) => records.log(`${index + 1}번 URL: ${text}`);
    const list: ListVisit = visitList(engine, mall, address);
    const most = engine.policy!.limits.items_per_url;

    const itemOf = (no: string) => {
      const item = records.item(no);
      return item && srcOf(item) === mall ? item : undefined;
    };
    const queue = (no: string) => {
      records.markSeen(mall, no);
      job.queue.push(no);
    };
    /** Products that were judged before; gives those that are to be taken like new ones. */
    const passOld = (ids: string[], cardOf: (no: string) => CardSummary | null) => {
      const now = { asked: MARKETS.filter(market => !job.off[market]), rules: engine.rules.mark() };
      let skipped = 0;
      const taken = ids.filter(no => {
        const item = itemOf(no);
        const memo = records.memoOf(mall, no);
        const card = cardOf(no);
        const isQueued = job.queue.includes(no);
        const isResting = records.isResting(mall, no);
        const fate = fateOf({ memo, item, price: card?.price ?? null, isQueued, isResting, ...now });
        if (fate === 'take') {
          // Its page may have been read a moment ago.
          if (memo && memo.p !== card?.price) engine.pages.forget({ platform: mall, no });
          return true;
        }
        if (fate === 'changed') {
          refresh(item!, card);
          queue(no);
          url.found++;
          records.count('changed');
          records.touch(item!);
        } else if (fate === 'recheck') {
          services.cache.drop('benefit', srcKey(item!));
          engine.pages.forget(item!);
          item!.lite = { b: memo!.b ?? item!.buy ?? null, ln: { ...item!.ln } };
          item!.ln = { h: 1, kream: 'lite', poizon: 'lite' };
          queue(no);
          records.count('rechecks');
          records.show(item!);
        } else {
          records.markSeen(mall, no);
          if (fate === 'skip') skipped++;
        }
        return false;
      });
      records.count('skipped', skipped);
      return taken;
    };

    const passBrands = async (ids: string[], { cards }: ListPage) => {
      const wanted = await brands.pass(
        ids.map(no => cards[no]?.brand ?? ''),
        ids.map(no => cards[no]?.name ?? cards[no]?.lines.join(' ') ?? ''),
      );
      const unwanted = ids.filter((_, at) => wanted[at] === false);
      for (const no of unwanted) records.markSeen(mall, no);
      records.count('brand_skip', unwanted.length);
      if (unwanted.length) log(`${brands.label}에 따라 ${unwanted.length}개를 건너뛰었어요.`);
      return ids.filter((_, at) => wanted[at] !== false);
    };

    /** False: another mall, or a page with several products, came first while the server was asked. */
    const take = (no: string, card: CardSummary | null, href: string | undefined): boolean => {
      const known = itemOf(no);
      if (!known && records.item(no)) return false;
      if (known && job.queue.includes(no)) {
        records.markSeen(mall, no);
        return false;
      }
      queue(no);
      if (known) {
        refresh(known, card);
        records.touch(known);
        return true;
      }
      const shown = told(card);
      records.add({
        no,
        url_i: index,
        platform: mall,
        status: 'wait',
        at: today().toISOString(),
        ...(isSecure(href) && { href: href!.slice(0, ADDRESS) }),
        ...(shown && { card: shown }),
      });
      return true;
    };

    /** Gives how many products are new to the page, and how many of them were taken. */
    const gather = async (page: ListPage) => {
      const cardOf = (no: string) => cardInfo(page.cards[no]);
      const isOther = (no: string) => records.item(no) !== undefined && !itemOf(no);
      const unseen = page.ids.filter(no => !records.isSeen(mall, no) && !isOther(no));
      // The user may have excluded a brand since its products were found.
      const wanted = unseen.length ? await passBrands(unseen, page) : [];
      const left = settings.useMemo ? passOld(wanted, cardOf) : wanted;
      let taken = 0;
      for (const no of left) {
        if (url.found + taken >= most) break;
        if (take(no, cardOf(no), page.cards[no]?.href)) taken++;
      }
      url.found += taken;
      if (taken) log(`상품 ${taken}개를 담았어요.`);
      records.save();
      pipeline.wake();
      records.trim();
      return { unseen: unseen.length, taken };
    };

    /** One page of the list, until nothing more of it comes up. True when it has shown something new. */
    const readToEnd = async () => {
      let [stalls, highest, unseen] = [0, 0, 0];
      while (stalls < MOST_STALLS && url.found < most) {
        pipeline.check();
        const page = await list.read();
        const news = await gather(page);
        unseen += news.unseen;
        if (url.found >= most) break;
        await pipeline.backlog(mall, LOW_WATER);
        const isAtEnd = !page.y || page.y >= page.h - AT_END;
        stalls = !news.taken && page.h <= highest && isAtEnd ? stalls + 1 : 0;
        highest = Math.max(highest, page.h);
        await list.seeMore();
      }
      return unseen > 0;
    };

    if (!(await list.open(log))) {
      url.status = 'error';
      return;
    }
    if (!(await list.read()).ids.length)
      log('상품이 보이지 않아요. 목록 페이지의 주소가 맞는지 확인해 주세요.');
    let empty = 0;
    for (let page = 1; ; page++) {
      const hasNews = await readToEnd();
      if (url.found >= most) {
        log(`한 링크에서 담을 수 있는 ${most}개를 채웠어요.`);
        break;
      }
      if (!recipeOf(mall)) break;
      empty = page > 1 && !hasNews ? empty + 1 : 0;
      if (empty >= MOST_EMPTY) {
        log('넘긴 페이지에 새 상품이 없어 이 링크를 마쳤어요.');
        break;
      }
      if (!(await list.turn())) break;
      url.page = page + 1;
      log(`${url.page}쪽을 열었어요.`);
    }
    url.status = 'done';
  };

  const collect = async (index: number) => {
    const { job, records } = engine;
    const url = job.urls[index]!;
    const mall = platformOf(url.url) ?? MUSINSA;
    if (job.off[mall]) {
      url.status = 'off';
      records.log(`${index + 1}번 URL: ${labelOf(mall)} 쇼핑몰은 이번 바퀴에서 쉬어요.`);
      return;
    }
    try {
      await walk(index, mall, url.url);
      const sibling = url.status === 'done' && !engine.stopAsked ? abcSibling(url.url) : null;
      if (sibling) await walk(index, mall, sibling);
    } catch (error) {
      if (!(error instanceof SiteOff)) throw error;
      url.status = 'off';
    }
  };

  const show = async (index: number) => {
    const { url } = engine.job.urls[index]!;
    const mall = platformOf(url) ?? MUSINSA;
    if (engine.job.off[mall]) return;
    try {
      await visitList(engine, mall, url).open(text => engine.records.log(`${index + 1}번 URL: ${text}`));
    } catch (error) {
      if (!(error instanceof SiteOff)) throw error;
    }
  };

  const readCards: Lists['readCards'] = async items => {
    const found = new Set<AutoItem>();
    for (const [index, own] of Map.groupBy(items, ({ url_i }) => url_i)) {
      const url = engine.job.urls[index]?.url;
      if (!url) continue;
      const list = visitList(engine, srcOf(own[0]!), url);
      let isOpen = await list.open(text => engine.records.log(`${index + 1}번 URL: ${text}`));
      for (let page = 1; isOpen; page++) {
        const { cards } = await list.read();
        for (const item of own) {
          const card = told(cardInfo(cards[item.no]));
          if (card) found.add(change(item, { card }));
        }
        isOpen = page < MOST_PAGES && !own.every(item => found.has(item)) && (await list.turn());
      }
    }
    return items.filter(item => found.has(item));
  };

  return { collect, show, readCards, refresh, brandPass: brands.pass, forgetBrands: brands.forget };
};
