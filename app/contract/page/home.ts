/** The home page: rankings, profitable finds and the banner. */

import type { ProfitCandidate } from '../server.ts';
import { flag, given, optText, text } from './convert.ts';
import { ask, type Loose, type Result } from './row.ts';

export interface HomeData {
  /** A refresh is running. */
  busy: boolean;
  /** Minutes until a forced reload is allowed again. */
  wait?: number;
  [part: string]: unknown;
}

export type { ProfitCandidate } from '../server.ts';

/** Each type of slide has content of its own. */
export interface Slide extends Loose {
  type: string;
  enabled: boolean;
}

export const HOME = {
  home: ask<HomeData | null>('home:get', null)(flag),
  profitTop: ask<Result<{ fees_default: boolean; items: ProfitCandidate[] }>>('home:profitTop')(),
  /** The kinds are kreamWord, kreamItem, poizonItem and poizonBrand. */
  homeOpen: ask('home:open')(text, text),
  adsGet: ask<Result<{ slides: Slide[]; isAdmin: boolean }>>('ads:get')(),
  adsOpen: ask('ads:open')(optText()),
  adsSave: ask('ads:save')(given<Slide[]>()),
  adsPickImage:
    ask<Result<{ image: string; src: string; width: number; height: number }>>('ads:pick-image')(),
};
