/**
 * What both markets rank. The maker's server has it for everybody; a market is read here only when the server asks for
 * that, or can't be reached for long.
 */
import { change } from '../../contract/change.ts';
import { isRecord } from '../../contract/page/convert.ts';
import type { HomeData, HomeRankings } from '../../contract/page.ts';
import { type HomeKream, type HomePoizon, type HomeRankAnswer, PATHS } from '../../contract/server.ts';
import { ago, now, uptime } from '../core/clock.ts';
import { push } from '../core/requests.ts';
import { authed, publicState } from '../core/server-client.ts';
import * as store from '../core/store.ts';
import { isLinked } from '../links/index.ts';
import { homeKream, homePoizon } from '../market/index.ts';

const FILE = 'home.json';
/** Newer rankings are not renewed at the user's wish. */
const LEAST_AGE_MS = 300_000;
/** So long after the last try the markets are read without being asked to, while there is no server. */
const ALONE_MS = 3_600_000;

interface Kept extends HomeRankings {
  /** The server answered last time. What it asks for then is sent back to it. */
  served?: boolean;
  /** When the server last answered, or the markets were read in its stead. */
  triedAt?: number;
  /** For POIZON's rankings, too: they are for those who have linked it. */
  asked?: 'both' | 'kream';
  /** How long the last reading of the markets took. */
  ms?: { kream?: number | null; poizon?: number | null; all: number };
}
type Market = HomeRankAnswer['read'][number];

let isBusy = false;

const load = (): Kept => {
  const kept = store.read<Kept>(FILE, {});
  return isRecord(kept) ? kept : {};
};

const toPage = ({ served, triedAt, ms, asked, ...rankings }: Kept): HomeData => ({
  ...rankings,
  poizonError: isLinked('poizon') ? errorNow(rankings) : 'not_linked',
  busy: isBusy,
});
/** The user has linked it since. */
const errorNow = ({ poizonError = '' }: HomeRankings) => (poizonError === 'not_linked' ? '' : poizonError);
const show = (kept: Kept, busy = true) => push('onHome', { ...toPage(kept), busy });

// ---- from the server ------------------------------------------------------------------------------------

/** A time that lies ahead comes from a wrong clock. */
const isNewer = (part: { at: number }, own?: { at: number }) =>
  !own || part.at > own.at || own.at > Math.max(part.at, now());

const ask = async (kept: Kept, force: boolean): Promise<Market[]> => {
  const hasPoizon = isLinked('poizon');
  const query = new URLSearchParams({ poizon: String(hasPoizon), force: String(force) });
  const { kream, poizon, read } = await authed<HomeRankAnswer>('GET', `${PATHS.homeRank}?${query}`);
  kept.asked = hasPoizon ? 'both' : 'kream';
  if (kream && isNewer(kream, kept.kream)) change(kept, { kream, kreamError: '' });
  if (poizon && isNewer(poizon, kept.poizon)) change(kept, { poizon, poizonError: '' });
  return read ?? [];
};

/** Which markets are to be read here. */
const toRead = async (kept: Kept, force: boolean): Promise<Market[]> => {
  try {
    const wanted = await ask(kept, force);
    change(kept, { served: true, triedAt: now() });
    return wanted;
  } catch {
    kept.served = false;
    const isDue = ago(kept.triedAt ?? 0) > (force ? LEAST_AGE_MS : ALONE_MS);
    if (!isDue || !publicState().loggedIn) return [];
    kept.triedAt = now();
    return isLinked('poizon') ? ['kream', 'poizon'] : ['kream'];
  }
};

// ---- from the markets -----------------------------------------------------------------------------------

interface Read {
  part?: object;
  ms: number | null;
}

const FAILED = { error: 'fail' } as const;

const readKream = async (kept: Kept): Promise<Read> => {
  const read = await homeKream((_, items) => {
    kept.kream = { words: [], wordsBase: '', ...kept.kream, at: now(), ...items };
    show(kept);
  }).catch(() => FAILED);
  kept.kreamError = 'error' in read ? read.error : '';
  if ('error' in read) return { ms: null };
  const { words, wordsBase } = kept.kream ?? {};
  const found =
    read.words.words.length || !words?.length ? read.words : { words, wordsBase: wordsBase ?? '' };
  const part: Omit<HomeKream, 'at'> = { ...found, ...read.items };
  kept.kream = { at: now(), ...part };
  return { part, ms: read.ms };
};

const readPoizon = async (kept: Kept): Promise<Read> => {
  const read = isLinked('poizon')
    ? await homePoizon().catch(() => FAILED)
    : ({ error: 'not_linked' } as const);
  kept.poizonError = 'error' in read ? read.error : '';
  if ('error' in read) return { ms: null };
  const { period, brands, items, search, ms } = read;
  const part: Omit<HomePoizon, 'at'> = { period, brands, items, search };
  kept.poizon = { at: now(), ...part };
  return { part, ms };
};

const READERS: Record<Market, (kept: Kept) => Promise<Read>> = { kream: readKream, poizon: readPoizon };

const readMarkets = async (kept: Kept, markets: Market[]) => {
  const started = uptime();
  const reads = await Promise.all(
    markets.map(async market => {
      const read = await READERS[market](kept);
      show(kept);
      return [market, read] as const;
    }),
  );
  kept.ms = { ...Object.fromEntries(reads.map(([market, { ms }]) => [market, ms])), all: uptime() - started };
  const parts = Object.fromEntries(reads.flatMap(([market, { part }]) => (part ? [[market, part]] : [])));
  if (kept.served && Object.keys(parts).length) {
    await authed('PUT', PATHS.homeShared, parts).catch(() => {});
  }
};

// ---- when -----------------------------------------------------------------------------------------------

/** The first steps run at once: who asks right after this already hears that it is busy. */
export const refresh = async (force = false) => {
  if (isBusy || !publicState().loggedIn) return;
  isBusy = true;
  const kept = load();
  try {
    show(kept);
    const markets = (await toRead(kept, force)).filter(market => Object.hasOwn(READERS, market));
    show(kept, markets.length > 0);
    if (markets.length) await readMarkets(kept, markets);
    store.write(FILE, kept);
  } catch (error) {
    console.error('home:', error);
  } finally {
    isBusy = false;
    show(kept, false);
  }
};

/** What there is, at once; it is renewed meanwhile when it is time, or when the user wants it and may. */
export const current = (force: boolean): HomeData => {
  const kept = load();
  const times = [kept.kream?.at, kept.poizon?.at, kept.served ? 0 : kept.triedAt];
  const age = Math.min(...times.map(at => ago(at ?? 0)));
  const wait = force && !isBusy ? Math.max(0, Math.ceil((LEAST_AGE_MS - age) / 60_000)) : 0;
  const isDue = ago(kept.triedAt ?? 0) > LEAST_AGE_MS || (kept.asked === 'kream' && isLinked('poizon'));
  if (!wait && (force || isDue)) void refresh(force);
  return { ...toPage(kept), wait };
};
