/** The mall view and the one product that is looked up in it. */

import type { FeeGrade, FeePresets, FeeSettings, FeesPreviewAnswer } from '../server.ts';
import { type Convert, given, number, oneOf, optText, recordOrNone, text, wholeOrNone } from './convert.ts';
import { ask, type Result, tell } from './row.ts';
import type { PoizonBasis } from './types.ts';

export type Market = 'kream' | 'poizon';

/** The looked-up product. */
export interface SingleListItem {
  id: string;
  url: string;
  warnings: string[];
  [field: string]: unknown;
}

/** A mall of the platform picker. */
export interface MallChoice {
  id: string;
  label: string;
  url: string;
  group: string;
  auto: boolean;
}

/** What the user can choose from when a name or model number fits several products. */
export interface Candidate {
  brand: string;
  name: string;
  price?: number | null;
  /** On POIZON: the listing's full model text. */
  sub?: string;
  thumb: string;
}

export type { FeeGrade, FeePresets, FeeSettings };

/** Whether the program compares with each market. */
export type MarketUse = Record<Market, boolean>;

export interface FeesReply {
  /** Kept on the maker's server; its names are the server's. */
  settings: FeeSettings;
  presets: FeePresets;
  /** The user has saved fees of his own. */
  feeReady: boolean;
  poizonBasis: PoizonBasis;
  use: MarketUse;
  /** None when they could not be read. */
  brands: { include: string[]; exclude: string[] } | null;
  payDiscount: boolean;
}

/** What the user saves at once. Amounts are whole won, rates percent as typed. What is left out stays as it is. */
export interface FeesChange {
  grade: FeeGrade;
  /** Only with the grade CUSTOM. */
  kreamFixed?: number;
  kreamRate?: string;
  poizonMin: number;
  poizonRate: string;
  poizonMax: number;
  basis: PoizonBasis;
  vat: boolean;
  use?: MarketUse;
  payDiscount?: boolean;
  /** From when on auto sourcing tells of a product; null: no limit. */
  rec?: {
    kreamTrades: number | null;
    kreamMargin: number | null;
    poizonBasis: FeeSettings['poizon_rec_basis'];
    poizonSales: number | null;
    poizonMargin: number | null;
  };
  /** As typed: names between commas or line breaks. */
  brands?: { include: string; exclude: string };
}

export interface MarginQuestion {
  /** What the product costs the user. */
  buy: number;
  kream: number | null;
  poizon: number | null;
  /** Of the looked-up product. */
  id: string;
  kTrades: number | null;
  pSales: number | null;
}

/** No price is an order to forget it; nothing at all is no price either, and arrives as not-a-number. */
const priceOrNone: Convert<number | null, number | string | null | undefined> = value =>
  value === null || value === '' ? null : Number(value);

export const SOURCING = {
  go: ask<Result<{ url: string; label: string }>>('nav:go')(text),
  platforms: ask<MallChoice[]>('platforms:list', [])(),
  navCmd: ask('nav:cmd')(
    text as Convert<string, 'site' | 'auto' | 'finder' | 'stock' | 'erp'>,
    text as Convert<string, 'back' | 'forward' | 'reload' | 'home'>,
  ),
  list: ask<SingleListItem[]>('list:get', [])(),
  removeItem: tell('list:remove')(text),
  clearList: tell('list:clear')(),
  reveal: ask('market:reveal')(text as Convert<string, Market>),
  setPrice: ask('item:setPrice')(priceOrNone),
  setModel: ask('single:setModel')(text),
  lookupFrom: ask('single:lookupFrom')(
    recordOrNone({
      url: optText(),
      title: optText(),
      brand: optText(),
      shop: optText(),
      thumb: optText(),
      model_no: optText(),
      price: wholeOrNone,
    }),
  ),
  remapCheck: ask<Result<{ model: string; candidates: Candidate[] }>>('single:remapCheck')(text),
  remap: ask('single:remap')(text),
  remapUndo: ask('single:remapUndo')(),
  detailStock: ask('detail:stock')(),
  detailSell: ask('detail:sell')(),
  detailLowest: ask('detail:lowest')(),
  detailCn: ask('detail:cn')(),
  detailTrades: ask('detail:trades')(oneOf('kream', 'poizon')),
  pickProduct: ask('market:pickProduct')(given<Market>(), given<number>()),
  feesPreview: ask<Result<{ result: FeesPreviewAnswer }>>('fees:preview')(given<MarginQuestion>()),
  feesGet: ask<Result<FeesReply>>('fees:get')(),
  feesSave: ask<Result<Pick<FeesReply, 'settings' | 'feeReady' | 'use'>>>('fees:save')(given<FeesChange>()),
  searchName: ask<Result<{ query: string; candidates: Candidate[] }>>('single:searchName')(text),
  pickCandidate:
    ask<Result<{ model_no: string; needPoizon?: boolean; candidates?: Candidate[] }>>('single:pickCandidate')(
      number,
    ),
  pickPoizonName: ask<Result<{ model_no: string }>>('single:pickPoizon')(number),
  findPoizon: ask<Result<{ candidates: Candidate[] }>>('single:findPoizon')(),
};
