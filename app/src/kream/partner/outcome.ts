/** What became of a press at the partner centre, and what all of them share. */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { hook } from '../../core/hooks.js';
import { asksCall, PER_PAGE } from '../marks/partner-centre.ts';
import { SENT } from '../marks/partner-dialogs.ts';
import { run, type WorkWindow, waitFor } from '../work-window.ts';
import type { Write } from '../writes.ts';
import { addressOf, liveIn, type PartnerAsk, readAsks } from './asks.ts';
import { visit } from './centre.ts';
import * as page from './list-page.ts';

export interface Outcome {
  /** `skip`: there is no such ask any more. `unsure`: pressed, and nobody knows what came of it. */
  status: 'ok' | 'fail' | 'unsure' | 'skip';
  reason: string;
}
export const OK: Outcome = { status: 'ok', reason: '' };
export const fail = (reason: string): Outcome => ({ status: 'fail', reason });
export const unsure = (reason: string): Outcome => ({ status: 'unsure', reason });
/** What the centre says of it itself stands behind. */
export const refused = (what: string, status: number, said: string) =>
  fail(`판매자센터가 ${what} 거절했어요(${status}). ${said}`.trim());

/** The page isn't as expected: what it shows goes to the log. */
export const failAt = async (win: WorkWindow, reason: string): Promise<Outcome> => {
  console.log('[kpartner]', reason, JSON.stringify(await run(win, page.OUTLINE, 2000)));
  return fail(reason);
};

/** An ask as its list shows it; `page` is where it stood when that was read. */
export interface Listed {
  id: string;
  oid: string;
  page: number | null;
}

const numberOf = (text: string) => /\d{5,}/.exec(text)?.[0] ?? '';

/** The page also renews its login and asks for other things: only what is sent about this ask tells of it. */
export const isAbout =
  ({ id, oid }: Listed) =>
  ({ path, names }: Write) =>
    SENT.asks.test(path) &&
    !SENT.checks.test(path) &&
    [id, oid].map(numberOf).some(number => number !== '' && names.includes(number));

export const popups = async (win: WorkWindow, most: number) =>
  ((await run(win, page.POPUPS, 2000)) ?? []).join(' · ').slice(0, most);

const SHOWN_MS = 8000;
const NOT_LISTED = '판매자센터 입찰 목록에 이 입찰이 없어요.';
const NOT_SHOWN = '판매자센터 입찰 목록에서 이 입찰을 찾지 못했어요. 목록을 다시 읽은 뒤 해 주세요.';
const NOT_OPEN = '판매자센터 입찰 목록을 열지 못했어요.';

/** The asks of that page; null where it lacks this one. */
const openPage = async (
  win: WorkWindow,
  { oid }: Listed,
  at: number,
): Promise<PartnerAsk[] | Outcome | null> => {
  const answer = await visit(win, addressOf(at), asksCall(at));
  if ('halt' in answer) return fail(answer.halt || NOT_OPEN);
  const items: unknown = answer.body?.items;
  if (!Array.isArray(items) || !items.some(item => item?.oid === oid)) return null;
  return (await waitFor(win, page.listed(oid), SHOWN_MS, { gap: 250 })) ? liveIn(items) : null;
};

/** Where the ask stands now; `skip` only when the whole list lacks it. An empty one may be a failure: it proves nothing. */
const seek = async (win: WorkWindow, { id, oid }: Listed): Promise<number | Outcome> => {
  const asks = await readAsks(win);
  if (!asks.ok) return fail(asks.message);
  const place = asks.rows.findIndex(ask => ask.oid === oid || ask.id === numberOf(id));
  if (place >= 0) return Math.floor(place / PER_PAGE) + 1;
  const isProof = !asks.partial && asks.rows.length > 0;
  return isProof ? { status: 'skip', reason: NOT_LISTED } : fail(NOT_SHOWN);
};

/** Opens the list where the ask stands. Gives all asks that stand there, or why it can't. */
export const openAt = async (win: WorkWindow, ask: Listed): Promise<PartnerAsk[] | Outcome> => {
  const found = await openPage(win, ask, ask.page ?? 1);
  if (found) return found;
  // Others have come or gone since: it may stand on another page.
  const place = await seek(win, ask);
  if (typeof place !== 'number') return place;
  return (await openPage(win, ask, place)) ?? fail(NOT_SHOWN);
};

export const isGone = async (win: WorkWindow, ask: Listed): Promise<boolean> => {
  const place = await seek(win, ask);
  return typeof place !== 'number' && place.status === 'skip';
};

/** In a developer's hands: everything but the last press. */
export const isDryRun = () => {
  const folder = hook('JW_PPROBE');
  return folder !== '' && existsSync(join(folder, 'dry-run'));
};
