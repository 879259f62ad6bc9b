/** The malls that tell their stock without their page being drawn. */
import type { StockResult } from './records.ts';

/** Nothing: this product can't be read that way, and its page is tried. */
export type StockApi = (url: string) => Promise<StockResult | null>;

export const STOCK_API: Record<string, StockApi> = {};

/** What some malls tell of a product beside its stock. */
export interface MallInfo {
  name: string;
  brand?: string;
  sale: number | null;
}
export type InfoApi = (url: string) => Promise<MallInfo | null>;

/** By the `api` of the recipe's stock. */
export const INFO_API: Record<string, InfoApi> = {};
