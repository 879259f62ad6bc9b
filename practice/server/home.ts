/** What the home page shows: rankings of both markets, products that leave a margin, the banner. */
import {
  type HomeKream,
  type HomePoizon,
  type HomeRankAnswer,
  PATHS,
  type ProfitCandidate,
  type ProfitTopAnswer,
} from '../../app/contract/server.ts';
import { GOODS, type Good, priceAt } from '../goods.ts';
import { DEMO } from './accounts.ts';
import type { Account, Area, Office } from './call.ts';
import { kreamMargin, poizonMargin, type SettingsOffice } from './settings.ts';

// noi18n
const WANTED = `
  살로몬, 젤 카야노 14, 푸마 스피드캣, 오니츠카타이거, 삼바, 어그 타스만,
  뉴발란스 1906R, 스투시, 조던 1 로우, 눕시, 아식스 젤 1130, 척 70`;
const WORDS = WANTED.trim().split(/,\s+/);
const MOVES = ['-', '▲ 2', '▼ 1', 'NEW', '-', '▲ 5', '▼ 3'];

const imageOf = ({ no }: Good) => `https://image.msscdn.net/images/goods_img/${no}_500.jpg`;
const by = (worth: (good: Good) => number) =>
  GOODS.toSorted((one, other) => worth(other) - worth(one))
    .slice(0, 10)
    .map((good, index) => ({ ...good, rank: index + 1, img: imageOf(good), move: MOVES[index % 7]! }));

const kreamRank = (at: number): HomeKream => ({
  at,
  words: WORDS.map((text, index) => ({ rank: index + 1, text, move: MOVES[(index + 3) % 7]! })),
  wordsBase: '실시간',
  items: by(({ trades }) => trades).map(({ rank, no, name, img, kream, trades, move }) => ({
    rank,
    id: no,
    name,
    img,
    price: `${kream.toLocaleString('ko-KR')}원`,
    trade: trades.toLocaleString('ko-KR'),
    move,
  })),
  itemsBase: '최근 일주일',
});

const poizonRank = (at: number): HomePoizon => ({
  at,
  period: '일주일 전',
  brands: [],
  items: by(({ sales }) => sales).map(({ rank, model, name, img, poizon }) => ({
    rank,
    model,
    name,
    img,
    avg: poizon,
    min: Math.round(poizon / 1100) * 1000,
  })),
  search: by(({ sales, poizon }) => sales * poizon).map(({ rank, model, name, img, poizon, sales }) => ({
    rank,
    model,
    name,
    img,
    pv: Math.round((sales * poizon) / 6500),
    avg: poizon,
  })),
});

/** What benefits leave of Musinsa's prices to those who have looked a product up there. */
const AFTER_BENEFITS = 0.84;

const RENEWED_MS = 180_000;
/** The server reads no market itself: after so long it asks the first program that comes to do so. */
const STALE_MS = 1_800_000;
/** As long as the program itself lets a user wait who wants newer ones. */
const STALE_FOR_WISH_MS = 300_000;

export const homeOffice = ({ clock }: Office, { fees, candidates }: SettingsOffice) => {
  /** Parts that a program read from the markets itself. */
  const shared: Pick<HomeRankAnswer, 'kream' | 'poizon'> = {};
  /** When each market was last read, or a program asked to read it. */
  const readAt = { kream: clock.now(), poizon: clock.now() };

  const staleOf = (markets: ('kream' | 'poizon')[], wished: boolean) => {
    const limit = wished ? STALE_FOR_WISH_MS : STALE_MS;
    const stale = markets.filter(market => clock.now() - readAt[market] > limit);
    for (const market of stale) readAt[market] = clock.now();
    return stale;
  };

  const sample =
    (account: Account) =>
    (good: Good): ProfitCandidate => {
      const buy = Math.round(priceAt('musinsa', good) * AFTER_BENEFITS);
      const kream = kreamMargin(buy, good.kream, fees(account)).net_margin;
      const poizon = poizonMargin(buy, good.poizon, fees(account)).net_margin;
      return {
        url: `https://www.musinsa.com/products/${good.no}`,
        thumb: imageOf(good),
        model_no: good.model,
        name: `${good.brand} ${good.name}`,
        shop: 'musinsa',
        buy_price: buy,
        best_margin: Math.max(kream, poizon),
        best: poizon > kream ? 'poizon' : 'kream',
        kream_trades: good.trades,
        poizon_sales: good.sales,
      };
    };

  const calls: Area = {
    own: {
      [PATHS.homeRank]: ({ query }): HomeRankAnswer => {
        const at = clock.now() - (clock.now() % RENEWED_MS);
        const kream = shared.kream ?? kreamRank(at);
        const poizon = shared.poizon ?? poizonRank(at);
        const hasPoizon = query.get('poizon') === 'true';
        const read = staleOf(hasPoizon ? ['kream', 'poizon'] : ['kream'], query.get('force') === 'true');
        return { kream, ...(hasPoizon && { poizon }), read };
      },
      [`PUT ${PATHS.homeShared}`]: ({ body }) => {
        for (const market of ['kream', 'poizon'] as const)
          if (body[market]) shared[market] = { ...body[market], at: clock.now() };
        return { ok: true };
      },
      [PATHS.profitTop]: ({ account }): ProfitTopAnswer => {
        const own = candidates(account);
        const models = new Set(own.map(({ model_no }) => model_no));
        const others = account.email === DEMO.email ? GOODS.filter(({ model }) => !models.has(model)) : [];
        const items = [...own, ...others.map(sample(account))]
          .filter(({ best_margin }) => best_margin > 0)
          .sort((one, other) => other.best_margin - one.best_margin)
          .slice(0, 10);
        return { fees_default: !fees(account).ready, items };
      },
    },
  };
  return { calls };
};
