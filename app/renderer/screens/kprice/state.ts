/** What the four screens of the watched asks show; each shows one kind. */
import type { PriceKind, PriceRow } from '../../../contract/page.ts';
import { NO_BRAND, normQ } from '../../frame/filters.ts';
import { cnt } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $ } from '../../frame/state.ts';
import type { Draft, Field } from './fields.ts';

export const KP = {
  /** Of all kinds, as the program has told them last. */
  rows: [] as PriceRow[],
  /** What the program is at; empty when nothing. */
  busy: '',
  /** By row id: only what differs from the row. It outlives every new list. */
  draft: new Map<string, Draft>(),
  /** By row id: prices on their way to KREAM. */
  ordered: new Map<string, number>(),
  /** Those that didn't get there, until all of them are through. */
  failed: [] as PriceRow[],
  chk: new Set<string>(),
  kind: 'ask' as PriceKind,
  msgs: { ask: '', inv: '', pask: '', pinv: '' } as Record<PriceKind, string>,
};

/** The list still names the old price of an ask that is being changed; the user goes on seeing what he entered. */
export function takeRows(rows: PriceRow[]): void {
  KP.rows = rows;
  for (const [id, price] of KP.ordered) {
    const row = kpFind(id);
    if (row?.state === 'changing') row.price = price;
    else KP.ordered.delete(id);
    if (row && /fail|need/.test(row.state)) KP.failed.push(row);
  }
  if (!KP.ordered.size) tellFailed(KP.failed.splice(0));
}

const FAILED_MS = 6000;

/** The old price is back, and the row may tell why only in its last column. */
function tellFailed([first, ...others]: PriceRow[]): void {
  if (!first) return;
  const more = others.length ? [` 외 ${cnt(others.length)}`] : [];
  toast([`${first.name} ${first.sizeShow || first.size}: `, first.note, ...more], FAILED_MS);
}

/** The list may have been replaced since the row was painted. */
export const kpFind = (id: string) => KP.rows.find(row => row.id === id);
export const kpAll = () => KP.rows.filter(({ kind }) => kind === KP.kind);

export const brandOf = ({ brand }: PriceRow) => brand || NO_BRAND;
/** Goods that no ask stands for yet. */
export const isWaiting = ({ invState, wait }: PriceRow) => invState === 'in_storage' || wait;

/** What the filters let through, the waiting goods first. */
export function kpShown(): PriceRow[] {
  const brand = $<HTMLSelectElement>('kpBrand').value;
  const query = normQ($<HTMLInputElement>('kpFind').value);
  const found = kpAll().filter(
    row =>
      (!brand || brandOf(row) === brand) &&
      (!query || normQ([row.name, row.model, row.brand, row.size, row.sizeShow].join(' ')).includes(query)),
  );
  return [...found.filter(isWaiting), ...found.filter(row => !isWaiting(row))];
}

/** Which of them have an ask that can be taken back. */
export const kpDelIds = (ids: Iterable<string>) => {
  const wanted = new Set(ids);
  return kpAll()
    .filter(({ id, prov, state }) => wanted.has(id) && !prov && state !== 'deleting')
    .filter(({ kind, invState, wait }) => (kind === 'inv' ? invState === 'live' : !wait))
    .map(({ id }) => id);
};

// ---- the line above the list ------------------------------------------------------------------------------------

const READ_MS = 5000;
let reading: ReturnType<typeof setTimeout> | undefined;

export function say(text: string): void {
  clearTimeout(reading);
  reading = undefined;
  $('kpMsg').textContent = text;
}

/** How the list stands, as the program tells it again and again. */
export function sayNews(): void {
  if (!reading && KP.msgs[KP.kind]) say(KP.msgs[KP.kind]);
}

/** What came of something that the user did: the news leaves him time to read it. */
export function answer(text: string): void {
  say(text);
  reading = setTimeout(() => {
    reading = undefined;
    sayNews();
  }, READ_MS);
}

// ---- drafts -------------------------------------------------------------------------------------------------

export function kpVal(row: PriceRow, field: Field): number | null {
  const draft = KP.draft.get(row.id);
  return draft && field in draft ? draft[field]! : row[field];
}

export function kpDraft(row: PriceRow, field: Field, value: number | null): void {
  const draft = { ...KP.draft.get(row.id) };
  if (value === row[field]) delete draft[field];
  else draft[field] = value;
  if (Object.keys(draft).length) KP.draft.set(row.id, draft);
  else KP.draft.delete(row.id);
}

export const canSave = ({ id, state, prov }: PriceRow) => KP.draft.has(id) && state !== 'changing' && !prov;
