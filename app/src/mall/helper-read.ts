/** Reads through the user's own browser, where its helper is connected. */
import type { Failure, RawStockRow, ShownAmount } from './records.ts';

export type HelperSite = 'ssg' | 'ssf' | 'nike';

export interface HelperRead {
  ok: true;
  name: string;
  brand: string;
  sale: number | null;
  benefit: ShownAmount[];
  rows: RawStockRow[];
  options: string[];
  seller: string[];
  texts: string[];
  pays: string[];
  style?: string;
  site: HelperSite;
  via: 'helper';
}

export const siteOf = (_url: string): HelperSite | '' => '';
export const on = (_site: string) => false;
export const preferred = (_site: string) => false;
export const item = async (_url: string): Promise<HelperRead | Failure> => ({ error: 'not_connected' });
