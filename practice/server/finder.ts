/** Ranks what the malls' lists have shown for a search, from nothing but those cards. */

import {
  type FinderCard,
  type FinderItem,
  type FinderRankBody,
  type FinderRanking,
  PATHS,
} from '../../app/contract/server.ts';
import { SITES, siteIdOf } from '../../app/contract/sites.ts';
import type { MarketGood } from '../catalogue.ts';
import type { Area } from './call.ts';

const SOLD_OUT = /^(품절|일시\s*품절|sold\s*out|매진)/i;
/** Parts of what others of the same model cost. */
const ODD = 0.4;
const DOUBTFUL = 0.7;
const SURE = ['브랜드 공식몰', '백화점·종합몰'];

interface Offer extends FinderItem {
  final: number;
}

/** Of several amounts the least is to be paid. */
const priceOf = ({ sale, price, lines }: FinderCard): number | null => {
  if (sale ?? price) return sale ?? price;
  const amounts = lines
    .map(line => Number(/^(?:\d+%\s*)?(\d{1,3}(?:,\d{3})+)\s*원?$/.exec(line)?.[1]?.replaceAll(',', '')))
    .filter(amount => amount >= 1000);
  return amounts.length ? Math.min(...amounts) : null;
};

const trustOf = (card: FinderCard): NonNullable<FinderItem['trust']> => {
  const kind = SITES[siteIdOf(card.pf)!]?.kind;
  if (card.seller_grade === 'official') return { level: 'genuine', why: ['공식 판매자'] };
  if (kind && SURE.includes(kind)) return { level: 'genuine', why: [kind] };
  if (!kind || kind === '오픈마켓') return { level: 'check', why: ['일반 판매자일 수 있어요'] };
  return { level: 'ok' };
};

const median = (numbers: number[]) => numbers.toSorted((one, two) => one - two)[numbers.length >> 1] ?? 0;
const stem = (model: string) => model.split('-')[0]!;
const words = (text: string) => text.toLowerCase().split(/\s+/).filter(Boolean);

const rank = async ({ query, cards }: FinderRankBody): Promise<FinderRanking> => {
  const { statedIn, named } = await import('./models.ts');
  const [wanted] = statedIn([query]);
  const code = /^(?=.*\d)[\w./-]{5,}$/.test(query) ? query.toUpperCase() : '';
  const model = wanted?.model ?? code;

  const howOf = ({ brand, name }: FinderCard, good?: MarketGood | null): FinderItem['how'] | null => {
    if (!model) {
      // Not every mall's card has the brand, and some have it in English.
      const known = good ? `${good.brand} ${good.brandEnglish} ${good.nameEnglish}` : '';
      const text = `${brand} ${name} ${known}`.toLowerCase();
      return words(query).every(word => text.includes(word)) ? 'name' : null;
    }
    const own = good?.model;
    if (!own) return name.toUpperCase().includes(model) ? 'model' : null;
    if (own === model) return 'model';
    return stem(own) === stem(model) ? 'style' : null;
  };

  let sold_out = 0;
  const offers = cards.flatMap((card): Offer[] => {
    const { pf, id, brand, name, thumb, href, benefit, seller_name } = card;
    const good = statedIn([name])[0] ?? named(brand, name);
    const model_no = good?.model ?? '';
    const how = howOf(card, good);
    const price = priceOf(card);
    if (!how || !price) return [];
    if (card.lines.some(line => SOLD_OUT.test(line))) {
      sold_out++;
      return [];
    }
    return [
      {
        pf,
        id,
        brand,
        name,
        thumb,
        href,
        price,
        model_no,
        how,
        seller_name,
        final: benefit || price,
        ...(benefit && { benefit, ben_src: 'page' as const }),
        trust: trustOf(card),
      },
    ];
  });

  const usual = new Map(
    [...Map.groupBy(offers, ({ model_no }) => model_no)].map(([own, same]) => [
      own,
      same.length > 2 && own ? median(same.map(({ price }) => price!)) : 0,
    ]),
  );
  const partOf = ({ model_no, price }: Offer) => {
    const other = usual.get(model_no);
    return other ? price! / other : 1;
  };
  const likely = offers.filter(offer => partOf(offer) >= ODD);
  for (const offer of likely) {
    if (partOf(offer) < DOUBTFUL) offer.trust = { level: 'warn', why: ['같은 모델보다 많이 싸요'] };
  }
  const items = likely.toSorted(
    (one, two) => Number(one.how === 'style') - Number(two.how === 'style') || one.final - two.final,
  );
  const best = [...Map.groupBy(items, ({ pf }) => pf).values()]
    .map(([first]) => first!)
    .toSorted((one, two) => one.final - two.final);
  return { items, best, kind: model ? 'model' : 'name', sold_out, odd: offers.length - likely.length };
};

export const finderOffice = (): { calls: Area } => ({
  calls: { own: { [`POST ${PATHS.finderRank}`]: ({ body }) => rank(body) } },
});
