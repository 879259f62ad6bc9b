/**
 * What the watch asks of those rooms beside it that know the partner centre and new asks. Each puts its own answer here
 * when it is set up. Ask this object each time, never a copy.
 */
import type { Result } from '../../../contract/page.ts';
import type { RegRow } from '../../../contract/price.ts';
import type { Row } from './rows.ts';
import type { Turn } from './turn.ts';

export interface Changed {
  /** `unsure`: pressed, and nobody knows what came of it. Anything else is a failure. */
  status: 'ok' | 'unsure' | 'fail' | 'stop' | 'skip';
  reason: string;
}

/** One of the user's offers, as KREAM lists it at that moment. */
export interface Listed {
  id: string;
  pid: string;
  /** The size as addresses name it, where that is told beside `size`. */
  key?: string;
  size: string;
  q95: boolean;
  price: number | null;
}

type Answer = { ok: boolean; message?: string; [more: string]: unknown };

const nobody = async () => ({ ok: false as const });

export const joint = {
  // ---- the partner centre's rows ----
  /** The guarded reading of all of them, which changes by itself what competes. */
  loadPartner: nobody as (force: boolean) => Promise<Answer>,
  /** The same without plans, for whoever holds the turn already. */
  readPartner: async (): Promise<{ ok: true } | { error: string }> => ({ error: '' }),
  readPartnerSoon: (_ms?: number) => {},
  /** `objection`: asked before the last press; what it says is why nothing is pressed. */
  changePartner: async (
    _row: Row,
    _price: number,
    _objection: (listed: Listed[]) => string,
  ): Promise<Changed> => ({ status: 'fail', reason: '' }),

  // ---- the competition ----
  /** For whoever has the turn and has just read the market of that ask. */
  compete: async (_turn: Turn, _row: Row): Promise<void> => {},

  // ---- what the page asks for ----
  remove: nobody as (ids: string[]) => Promise<Answer>,
  setConversion: nobody as (id: string, on: boolean) => Promise<Answer>,
  sellNow: nobody as (pid: string, size: string, price: number, id: string) => Promise<Answer>,
  lookUp: nobody as (
    text: string,
    mode: 'personal' | 'partner',
  ) => Promise<Result<{ rows: RegRow[]; cached?: boolean }>>,
  planNew: nobody as (items: NewAsk[]) => Promise<Result<{ rows: RegRow[] }>>,
  placeNew: nobody as (
    items: NewAsk[],
    days: number,
  ) => Promise<Result<{ queued: number; bad: { key: string; message: string }[] }>>,
  newRows: (): RegRow[] => [],
};

/** A size of the registration card, as the page sends it. */
export interface NewAsk {
  key: string;
  price?: number;
  floor?: number;
  ceil?: number;
  step?: number;
  auto?: boolean;
  conv?: boolean;
}
