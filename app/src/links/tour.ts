/**
 * Goes round the malls, one at a time and without haste, and sees whether the user is still logged in. In the first
 * minutes of a run each gets its turn soon.
 */
import type { Page } from '../../../shell/types.ts';
import type { LinkWord } from '../../contract/page/links.ts';
import { after, ago, now, today, uptime } from '../core/clock.ts';
import { autoViews } from '../core/embedded-views.ts';
import { publicState } from '../core/server-client.ts';
import * as store from '../core/store.ts';
import { check, isRunning, supported } from './auto-login.ts';
import { hiddenPage } from './hidden-page.ts';
import { favSeed, favWatch } from './icons.ts';
import { lookingAt, runAuto, startedAt } from './keeping.ts';
import { checkedAt, list, setChecking } from './link-states.ts';
import { blockedUntil, blockLevel } from './login-guard.ts';
import { loginBusy } from './login-window.ts';
import { byId, siteOfUrl } from './sites.ts';

const FIRST_MS = 60_000;
const ICONS_MS = 20_000;
const TOUR_GAP_MS = 2 * 60_000;
const SWEEP_AFTER_MS = 3 * 60_000;
const SWEEP_GAP_MS = 20_000;

/** Here the tour logs in again only where the site has shut the program out before. */
const CAREFUL = ['ssg', 'crocs', 'wconcept'];

const DIAG_FILE = 'login-tour-diag.json';
const DROPS = 10;
/** How long the user's login at a site has lasted. */
interface Stay {
  /** When the first look of this login was; 0 after its end. */
  since: number;
  last: number;
  visits: number;
  drops: { at: string; keptMin: number }[];
}

let stopNext = () => {};
let turn = 0;
const swept = new Set<string>();
let page: Page | null = null;
/** The site of the step that is going on. */
let current = '';

/** Whoever else goes round the malls holds it up; what this gives back lets it go on. */
export const holdTour = () => {
  isHeld = true;
  return () => {
    isHeld = false;
  };
};
let isHeld = false;

export const startLoginTour = () => {
  plan(FIRST_MS);
  after(ICONS_MS, favSeed, { idle: true });
};

const plan = (ms: number) => {
  stopNext();
  stopNext = after(ms, tourStep, { idle: true });
};

const tourIds = (): string[] =>
  list()
    .filter(
      ({ id, group, state, saved }) => group === 'shop' && supported(id) && (state === 'linked' || saved),
    )
    .map(({ id }) => id)
    .filter(id => !blockedUntil(id));

const isUnswept = (id: string) => !swept.has(id) && !(Date.parse(checkedAt(id)) >= startedAt);

const tourStep = async () => {
  // A run that reads one of them all day must not keep the tour in haste.
  const shown = new Set<string | undefined>(autoViews().map(view => siteOfUrl(view?.url ?? '')?.id));
  const ids = tourIds().filter(id => !shown.has(id));
  const unswept = uptime() > SWEEP_AFTER_MS ? ids.filter(isUnswept) : [];
  plan(unswept.length ? SWEEP_GAP_MS : TOUR_GAP_MS);
  if (current || isHeld || !publicState().loggedIn || loginBusy()) return;

  const id = unswept[0] ?? inTurn(ids);
  if (!id || isRunning(id)) return;
  if (unswept.length) swept.add(id);
  current = id;
  try {
    await visit(id);
  } catch (error) {
    console.error(`login tour at ${id}:`, error);
  } finally {
    current = '';
  }
};

const inTurn = (ids: string[]) => (ids.length ? ids[turn++ % ids.length] : undefined);

const tourPage = (id: string) => {
  if (page?.alive) return page;
  page = hiddenPage(byId(id)!);
  favWatch(page, () => current);
  return page;
};

const visit = async (id: string) => {
  const wasBlocked = blockLevel(id) > 0;
  const lent = tourPage(id);
  setChecking(id, true);
  const state = await lookingAt(id, check(id, lent)).catch(() => 'unknown' as const);
  setChecking(id, false);
  const isRenewed = state === 'unlinked' && !blockedUntil(id) && (wasBlocked || !CAREFUL.includes(id));
  if (isRenewed) await runAuto(id, { quiet: true });
  noteStay(id, state);
  await lent.load('about:blank').catch(() => {});
};

const noteStay = (id: string, state: LinkWord) => {
  if (state !== 'linked' && state !== 'unlinked') return;
  const stays = store.read<Record<string, Stay>>(DIAG_FILE, {});
  const { since, last, visits, drops } = stays[id] ?? { since: 0, last: 0, visits: 0, drops: [] };
  const isTimed = Number.isFinite(ago(since));
  const keptMin = Math.floor(ago(since) / 60_000);
  const lost = since && isTimed ? [{ at: today().toISOString(), keptMin }] : [];
  stays[id] =
    state === 'linked'
      ? { since: isTimed && since ? since : now(), last: now(), visits: visits + 1, drops }
      : { since: 0, last, visits, drops: [...drops, ...lost].slice(-DROPS) };
  store.write(DIAG_FILE, stays);
};
