/**
 * How malls are asked for their stock without their pages being drawn: one request after the other, each after a short
 * pause, with the user's own logins. A reader that finds nothing answers nothing, and the product's page is tried.
 */
import { sleep } from '../core/clock.ts';
import { valueAt } from '../core/value-at.ts';
import type { StockApi } from './interfaces.ts';
import { fetchHtml, getJson, type Json, type JsonAnswer, postForm, refusalOf } from './page-access.ts';
import { optionRowsOf, sizesFromRows } from './product-reader/stock-rows.ts';
import { BLOCKED, type Failure, MOVED, type RawStockRow, type StockRead } from './records.ts';

const API_GAP_MS = 150;
/** Entries taken from one list of an interface. */
export const API_MAX = 30;

const heard = ({ json, error }: JsonAnswer): Json => {
  if (error === BLOCKED) throw new Error(BLOCKED);
  return json ?? null;
};

/** Nothing when the mall has no answer; a mall that keeps its visitor out ends the whole read. */
export const apiGet = async (url: string, headers: Record<string, string> = {}): Promise<Json> => {
  await sleep(API_GAP_MS);
  return heard(await getJson(url, headers));
};

/** `referer` is the product's page. */
export const apiPostForm = async (
  url: string,
  fields: Record<string, string>,
  referer: string,
): Promise<Json> => {
  await sleep(API_GAP_MS);
  return heard(await postForm(url, fields, referer));
};

/** The source of a product's page; empty when there is none. */
export const apiPage = async (url: string): Promise<string> => {
  const source = await fetchHtml(null, url);
  const refusal = refusalOf(source);
  if (refusal) throw new Error(refusal);
  return source.text;
};

export const apiDone = (rows: RawStockRow[]): StockRead | null => {
  const sizes = sizesFromRows(rows);
  return sizes.length ? { ok: true, sizes } : null;
};

/** Where an option may be a colour and a size together. */
export const apiDoneWithOptions = (rows: RawStockRow[]): StockRead | null => {
  const done = apiDone(rows);
  const optRows = optionRowsOf(rows);
  return done && { ...done, ...(optRows.length && { optRows }) };
};

const apiFail = (error: unknown): Failure | null =>
  error instanceof Error && [BLOCKED, MOVED].includes(error.message) ? { error: error.message } : null;

/** A reader whose requests may be refused. */
export const careful =
  (read: StockApi): StockApi =>
  async url => {
    try {
      return await read(url);
    } catch (error) {
      return apiFail(error);
    }
  };

/** An entry of a mall's answer by this program's names; the mall's own are the table's values. */
export const named = <Own extends string>(entry: Json, fields: Record<Own, string>): Record<Own, Json> =>
  Object.fromEntries(
    Object.entries<string>(fields).map(([own, path]) => [own, valueAt(entry, path)]),
  ) as Record<Own, Json>;

export const listIn = (answer: Json, path: string): Json[] => {
  const list = valueAt(answer, path);
  return Array.isArray(list) ? list : [];
};

/** Options are often called by all that was chosen: `블랙/270`. */
export const lastPart = (text: unknown): string =>
  String(text ?? '')
    .split('/')
    .at(-1)!
    .trim();
