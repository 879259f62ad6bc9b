/** One mall's list as the finder reads it: loaded, waited for, scrolled, and made into offers. */
import type { Page } from '../../../shell/types.ts';
import type { FinderState } from '../../contract/page.ts';
import type { FinderCard } from '../../contract/server.ts';
import { cardInfo, itemUrl, listScript, SEE_MORE } from '../auto/index.ts';
import { sleep, uptime } from '../core/clock.ts';
import { evalIn, inPage, type Script } from '../core/page-script.ts';
import * as links from '../links/index.ts';
import type { ListCard, ListPage } from '../mall/index.ts';
import type { Mall } from './malls.ts';
import { NPLUS_LIST } from './nplus-list.ts';
import { type OpenCard, openListPage } from './open-market.ts';
import { spend, takeTurn } from './pacing.ts';
import { hasNothing, isBlocked, isBroken, load } from './pages.ts';

const SETTLE_MS = 6000;
/** A page that has not come is given little time to show something all the same. */
const FAILED_MS = 500;
const LOOK_MS = 500;
const LATE_MS = 10_000;
const LATE_LOOK_MS = 900;
const COUNT_MS = 4000;
const READ_MS = 8000;
const SCROLL_MS = 3000;
const PASSES = 3;
const MOST_CARDS = 120;

type List = Pick<ListPage, 'ids'> & { cards: Record<string, ListCard> };

const scriptOf = ({ rec, link }: Mall): Script<List> => {
  if (link) return inPage(openListPage, link);
  return rec ? listScript(rec) : NPLUS_LIST;
};

// ---- offers ---------------------------------------------------------------------------------------------

const secure = (address = '') => (address.startsWith('https:') ? address : '');

const offerOf = (mall: Mall, id: string, card: ListCard): FinderCard | null => {
  const isOpen = mall.link !== undefined;
  const info = isOpen ? { ...card, name: card.name ?? '', price: null } : cardInfo(card);
  if (!info || (isOpen && !info.name)) return null;
  const href = isOpen || !mall.rec ? card.href : itemUrl({ platform: mall.rec, no: id, href: card.href });
  const seller = isOpen && (card as OpenCard).seller;
  return {
    pf: mall.id,
    id: id.slice(0, 80),
    brand: info.brand,
    name: info.name,
    price: info.price,
    thumb: secure(info.thumb),
    href: secure(href ?? ''),
    lines: card.lines.slice(0, 10).map(line => line.slice(0, 120)),
    ...(seller && { seller_name: seller.slice(0, 40) }),
  };
};

// ---- reading --------------------------------------------------------------------------------------------

export interface MallRead {
  state: FinderState;
  cards: FinderCard[];
  /** For whoever looks into a search that has found too little. */
  dg?: { ok: boolean; n0: number; at: string; late?: true; none?: true; ids?: number; out?: number };
}

/** What it was when it was stopped before it had anything: not read yet. */
const STOPPED: MallRead = { state: 'wait', cards: [] };

export const readMall = async (
  page: Page,
  mall: Mall,
  address: string,
  isStopped: () => boolean,
): Promise<MallRead> => {
  if (links.forReaders.rests(mall.id) || !spend(mall.id)) return { state: 'rest', cards: [] };
  await takeTurn(mall.id);
  if (isStopped()) return STOPPED;
  const ok = await load(page, address, { parsed: true });
  if (!ok && links.forReaders.rests(mall.id)) return { state: 'rest', cards: [] };

  const script = scriptOf(mall);
  const count = async () => (await evalIn(page, script, COUNT_MS))?.ids.length ?? 0;

  /** How many there are when no more come by themselves; null: a block page. */
  const settle = async (): Promise<number | null> => {
    const end = uptime() + (ok ? SETTLE_MS + (mall.wait ?? 0) : FAILED_MS);
    let before = 0;
    for (;;) {
      if (await isBlocked(page)) return null;
      const found = await count();
      if ((found && found === before) || uptime() >= end || isStopped()) return found;
      before = found;
      await sleep(LOOK_MS);
    }
  };
  const waitOn = async (): Promise<number | null> => {
    const end = uptime() + LATE_MS;
    while (uptime() < end && !isStopped()) {
      await sleep(LATE_LOOK_MS);
      if (await isBlocked(page)) return null;
      const found = await count();
      if (found) return found;
    }
    return 0;
  };

  let found = await settle();
  const isLate = found === 0 && !isStopped() && !(await hasNothing(page));
  if (isLate) found = await waitOn();
  if (found === null) return { state: 'blocked', cards: [] };
  const dg: MallRead['dg'] = {
    ok,
    n0: found,
    at: page.url.slice(0, 90),
    ...(isLate && found && { late: true }),
  };
  // Whatever such a page shows is not what was looked for.
  if (await hasNothing(page)) return { state: 'empty', cards: [], dg: { ...dg, none: true } };

  const cards = new Map<string, ListCard>();
  for (let pass = 1; pass <= PASSES && !isStopped(); pass++) {
    const list = await evalIn(page, script, READ_MS);
    for (const id of list?.ids ?? []) cards.set(id, list!.cards[id]!);
    if (pass === PASSES) break;
    await evalIn(page, SEE_MORE, SCROLL_MS);
    await sleep(LATE_LOOK_MS);
  }
  const kept = [...cards].slice(0, MOST_CARDS);
  const offers = kept.flatMap(([id, card]) => offerOf(mall, id, card) ?? []);
  return { state: stateOf(), cards: offers, dg: { ...dg, ids: kept.length, out: offers.length } };

  function stateOf(): FinderState {
    if (offers.length) return 'done';
    if (isStopped()) return 'wait';
    return ok && !isBroken(page) ? 'empty' : 'fail';
  }
};
