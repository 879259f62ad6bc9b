/** The home page: rankings, profitable finds and the banner. */

import type { SavedSlide, Slide } from '../banner.ts';
import type { HomeKream, HomePoizon, ProfitCandidate } from '../server.ts';
import { flag, given, optText, text } from './convert.ts';
import { ask, type Result } from './row.ts';

/** What both markets rank. A part is absent until it was read for the first time. */
export interface HomeRankings {
  kream?: HomeKream;
  poizon?: HomePoizon;
  /** Why a market could not be read last time; empty when it could. */
  kreamError?: string;
  poizonError?: string;
}

export interface HomeData extends HomeRankings {
  /** A refresh is running. */
  busy: boolean;
  /** Minutes until a forced reload is allowed again. */
  wait?: number;
}

export type { ProfitCandidate } from '../server.ts';

export const HOME = {
  home: ask<HomeData | null>('home:get', null)(flag),
  profitTop: ask<Result<{ fees_default: boolean; items: ProfitCandidate[] }>>('home:profitTop')(),
  /** The kinds are kreamWord, kreamItem, poizonItem and poizonBrand. */
  homeOpen: ask('home:open')(text, text),
  adsGet: ask<Result<{ slides: Slide[]; isAdmin: boolean }>>('ads:get')(),
  adsOpen: ask('ads:open')(optText()),
  adsSave: ask('ads:save')(given<SavedSlide[]>()),
  adsPickImage:
    ask<Result<{ image: string; src: string; width: number; height: number }>>('ads:pick-image')(),
};
