/** Which products pay best: what a sale leaves, times how often one may be sold in a month. */
import {
  type KreamRankPart,
  PATHS,
  type PoizonRankPart,
  type RankAnswer,
  type RankBody,
  type RankEntry,
} from '../../app/contract/server.ts';
import type { Area } from './call.ts';

type Top = RankAnswer['items'][number]['tops'][number];
type Tier = RankAnswer['items'][number]['tier'];
interface Offer extends Top {
  tier: Tier;
  /** How often it was sold, in a month or ever. */
  sold: number | null;
}

const MOST_TOPS = 3;
/** Nobody sells more of a size than that. */
const MOST_SOLD = 10;

const offersAt = (
  platform: Top['platform'],
  { net, sizes_net }: KreamRankPart | PoizonRankPart,
  month: number | null,
  sold: number | null,
  salesOf: (size: string) => number | null | undefined,
): Offer[] => {
  const sizes = sizes_net.flatMap(({ size, net, sold_out }): Offer[] => {
    if (sold_out) return [];
    const own = salesOf(size) ?? null;
    return [
      { platform, size, net, vol: own ?? month, sold: own ?? sold, tier: own === null ? 'size_net' : 'size' },
    ];
  });
  if (sizes.length || net === null) return sizes;
  return [{ platform, net, vol: month, sold, tier: 'item' }];
};

const bare = (size: string) => size.replace(/^KR\s*/, '');

const offersOf = ({ kream, poizon }: RankEntry): Offer[] => [
  ...(kream
    ? offersAt(
        'kream',
        kream,
        kream.total_30d ?? null,
        kream.total_30d ?? kream.total_sales,
        size => kream.sizes_vol?.find(row => bare(row.size) === bare(size))?.n,
      )
    : []),
  ...(poizon
    ? offersAt(
        'poizon',
        poizon,
        poizon.global_30d,
        poizon.global_30d,
        size => (poizon.sizes_vol ?? poizon.sizes_sample)?.find(row => bare(row.size) === bare(size))?.g,
      )
    : []),
];

const worthOf = ({ net, sold }: Offer) => (net > 0 ? net * Math.min(Math.max(sold ?? 1, 1), MOST_SOLD) : net);

const ranked = ({ items }: RankBody): RankAnswer => {
  const compared = items.flatMap(entry => {
    const offers = offersOf(entry).toSorted((one, other) => worthOf(other) - worthOf(one));
    return offers[0] ? [{ no: entry.no, offers, worth: worthOf(offers[0]) }] : [];
  });
  const order = compared.toSorted((one, other) => other.worth - one.worth);
  return {
    items: order.map(({ no, offers }, at) => ({
      no,
      rank: at + 1,
      tier: offers[0]!.tier,
      tops: offers
        .slice(0, MOST_TOPS)
        .map(({ platform, size, net, vol }) => ({ platform, ...(size && { size }), net, vol })),
    })),
  };
};

export const rankOffice = (): { calls: Area } => ({
  calls: { own: { [`POST ${PATHS.autoRank}`]: ({ body }) => ranked(body) } },
});
