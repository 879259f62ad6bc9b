/** The registration card: one product with its sizes, and what the user wants to offer. */
import type { RegRow } from '../../../contract/page.ts';
import type { Draft } from './fields.ts';

export const KR = {
  rows: [] as RegRow[],
  /** By row key: what was typed or chosen. Placing leaves it there. */
  draft: new Map<string, Draft & { conv?: boolean }>(),
  chk: new Set<string>(),
  /** A product is being looked up. */
  busy: false,
};

/** A price is never filled in beforehand. */
export const krVal = (row: RegRow, field: keyof Draft): number | null => {
  const draft = KR.draft.get(row.key);
  if (draft && field in draft) return draft[field]!;
  return field === 'price' ? null : row[field];
};

export const krFind = (key: string) => KR.rows.find(row => row.key === key);
