/** The lowest price of a product over all malls: what their lists show, and how the maker's server ranks it. */
import type { AutoSeller } from './auto.ts';

export const FINDER_PATHS = {
  /** POST `FinderRankBody`: `FinderRanking`. */
  finderRank: '/v1/finder/rank',
} as const;

/** An offer as a mall's list shows it. */
export interface FinderCard {
  /** The mall's id in the finder. */
  pf: string;
  id: string;
  brand: string;
  name: string;
  /** Null: it stands in the lines, if anywhere. */
  price: number | null;
  thumb: string;
  href: string;
  lines: string[];
  seller_name?: string;
  seller_grade?: AutoSeller['grade'];
  /** The price after the user's own benefits, from the product's page; null: it names none. */
  benefit?: number | null;
  /** What the page asks of everybody. */
  sale?: number;
}

export interface FinderRankBody {
  query: string;
  cards: FinderCard[];
}

export type TrustLevel = 'genuine' | 'ok' | 'check' | 'warn';

/** What the server makes of a card. */
export interface FinderItem extends Pick<FinderCard, 'pf' | 'id' | 'brand' | 'name' | 'thumb' | 'href'> {
  price?: number | null;
  /** What it is ranked by, and shown with. */
  final?: number | null;
  benefit?: number | null;
  /** `list`: the benefit price stands on the list's card. */
  ben_src?: 'list' | 'page';
  model_no?: string;
  /** `style`: the same style in another colour. */
  how?: 'model' | 'style' | 'name';
  trust?: { level: TrustLevel; why?: string[] };
  seller_name?: string;
}

export interface FinderRanking {
  /** The best first. */
  items: FinderItem[];
  /** The cheapest of each mall. */
  best: FinderItem[];
  /** What the search words were taken for. */
  kind: 'model' | 'name';
  /** How many were left out: as sold out, or as far too cheap for this model. */
  sold_out: number;
  odd: number;
}
