/** The malls that tell their stock without their page being drawn. */
import type { StockResult } from './records.ts';
import { artmallStock } from './stock/artmall.ts';
import { cjStock } from './stock/cj.ts';
import { elandStock } from './stock/eland.ts';
import { galleriaStock } from './stock/galleria.ts';
import { lfInfo, lfStock } from './stock/lf.ts';
import { lotteonStock } from './stock/lotteon.ts';
import { nikeInfo, nikeStock } from './stock/nike.ts';
import { shoemarkerStock } from './stock/shoemarker.ts';
import { ssfStock } from './stock/ssf.ts';
import { st11Stock } from './stock/st11.ts';
import { tnfStock } from './stock/tnf.ts';

/** Nothing: this product can't be read that way, and its page is tried. */
export type StockApi = (url: string) => Promise<StockResult | null>;

export const STOCK_API: Record<string, StockApi> = {
  eland: elandStock,
  st11: st11Stock,
  artmall: artmallStock,
  ssf: ssfStock,
  galleria: galleriaStock,
  cj: cjStock,
  nike: nikeStock,
  lf: lfStock,
  lotteon: lotteonStock,
  tnf: tnfStock,
  shoemarker: shoemarkerStock,
};

/** What some malls tell of a product beside its stock. */
export interface MallInfo {
  name: string;
  brand?: string;
  sale: number | null;
}
export type InfoApi = (url: string) => Promise<MallInfo | null>;

/** By the `api` of the recipe's stock. */
export const INFO_API: Record<string, InfoApi> = { lf: lfInfo, nike: nikeInfo };
