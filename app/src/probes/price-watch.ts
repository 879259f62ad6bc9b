/** The watch over the user's asks without its screen: it reads, looks up, places and changes as he would have it. */
import type { PriceRow, RegRow } from '../../contract/price.ts';
import { sleep, uptime } from '../core/clock.ts';
import { lookUp } from '../kream/price/card/lookup.ts';
import { placeNew } from '../kream/price/card/place.ts';
import { published } from '../kream/price/card/rows.ts';
import { changeNow } from '../kream/price/change.ts';
import { loadInv, storageList } from '../kream/price/inventory.ts';
import { watch } from '../kream/price/orders.ts';
import { rows } from '../kream/price/rows.ts';
import { busy } from '../kream/price/turn.ts';
import { answerOf } from './failures.ts';
import type { Tools } from './tools.ts';

const SECOND_MS = 1000;
const SETTLED_MS = 15_000;
const DAYS = 180;

/**
 * Gives up after 60 looks and returns even if the turn is still taken: a gap of 1000 ms waits a
 * minute at most, one of 500 ms half a minute.
 */
const untilFree = async (gapMs: number) => {
  for (let looks = 0; busy() && looks < 60; looks++) await sleep(gapMs);
};

// ---- goods in KREAM's storage ---------------------------------------------------------------------------

const VOLUMES_MS = 40_000;

const stockRow = ({ id, sizeShow, price, normal, fast, f95, bid, payout, plan }: PriceRow) => ({
  id,
  size: sizeShow,
  price,
  normal,
  fast,
  f95,
  bid,
  payout,
  ...(plan && { plan: { status: plan.status, target: plan.target, rec: plan.rec } }),
});
const tradesOf = ({ sizeShow, vol, sales }: PriceRow) => [
  sizeShow,
  vol?.n30 ?? null,
  sales.map(({ price }) => price).join('/'),
];

/** The value may name a piece and its new price. */
export const readStock = async ({ value, say }: Tools) => {
  // A function, not a list, because the rows are read twice: right after loading, and again once
  // VOLUMES_MS has passed, when trades may have been filled in.
  const stock = () => rows().filter(({ kind }) => kind === 'inv');
  const started = uptime();
  const { ok, message } = await loadInv(true);
  const ms = uptime() - started;
  const pieces = stock();
  say('load', { ok, message, ms, n: pieces.length, rows: pieces.slice(0, 14).map(stockRow) });
  await sleep(VOLUMES_MS);
  say('trades', stock().map(tradesOf));

  const [id, price] = value.split('|');
  // Without a piece and a price other than zero it ends here, having only read. 'a|120000' goes on
  // to change piece a; 'a', 'a|0' and 'a|x' do not.
  if (!id || !Number(price)) return;
  const asked = uptime();
  const answer = await changeNow(id, { price: Number(price) });
  say('change', { ...answer, ms: uptime() - asked });
};

export const listStock = async ({ say }: Tools) => {
  const started = uptime();
  const answer = await answerOf(storageList());
  const ms = uptime() - started;
  if (!answer.ok) return say({ ms, ...answer });
  const { ok, items, counts } = answer;
  // Tells only whether there is a picture: 'y' stands in for its value, while an empty one stays
  // as it is.
  const first = items.slice(0, 2).map(item => ({ ...item, img: item.img && 'y' }));
  say({ ms, ok, counts, n: items.length, first });
};

// ---- new asks -------------------------------------------------------------------------------------------

const shown = ({ name, brand, model, size, normal }: RegRow) => ({ name, brand, model, size, normal });

const PASSES = 3;
const BETWEEN_MS = 12_000;

export const timeLookup = async ({ value, say }: Tools) => {
  // Asks for the same model each time, so the passes can be compared: `cached` and the time show
  // whether a later one was answered from what an earlier one had fetched.
  for (let pass = 0; pass < PASSES; pass++) {
    const started = uptime();
    const answer = await answerOf(lookUp(value, 'personal'));
    const ms = uptime() - started;
    const { cached = false, rows = [] } = answer.ok ? answer : {};
    const message = answer.ok ? '' : answer.message;
    say(pass, ms, 'ms', answer.ok, cached, message, rows.length, rows.slice(0, 1).map(shown));
    await sleep(BETWEEN_MS);
  }
  // Read after the last pause, so it holds what was published up to then, not only what the last
  // lookup returned.
  const told = published().map(({ size, sales, vol }) => ({ size, sales, vol }));
  say('rows', told.slice(0, 3));
};

const WATCHED_MS = 20_000;
const PLACE_LOOKS = 120;

/** Places a real ask. */
export const placeAsk = async ({ value, say }: Tools) => {
  const [model = '', size, price] = value.split('|');
  // The watch is started first and given time: until the turn is free, then another 20 seconds,
  // before the lookup asks for anything.
  watch(true, 'ask');
  await untilFree(SECOND_MS);
  await sleep(WATCHED_MS);
  const found = await answerOf(lookUp(model, 'personal'));
  const sizes = found.ok ? found.rows : [];
  say('lookup', found.ok, found.ok ? '' : found.message, sizes.map(row => row.size).join());
  // Sizes are compared as text, so '270' finds only a row that says exactly '270'. A failed lookup
  // leaves no rows, and nothing is placed.
  const row = sizes.find(row => row.size === size);
  if (!row) return;

  const started = uptime();
  say('place', await placeNew([{ key: row.key, price: Number(price) }], DAYS));
  // Looks once a second for two minutes at most, finding the row anew by its key. Any state but an
  // empty one or 'changing' ends the wait, be it good or bad; `note` goes with it. If time runs
  // out, only the closing 'rows' is told.
  for (let look = 0; look < PLACE_LOOKS; look++) {
    const placed = published().find(({ key }) => key === row.key);
    if (placed?.state && placed.state !== 'changing') {
      say('placed', uptime() - started, 'ms', placed.state, placed.note);
      break;
    }
    await sleep(SECOND_MS);
  }
  await sleep(SETTLED_MS);
  const watched = rows().map(({ id, size, price }) => ({ id, size, price }));
  say('rows', watched);
};

// ---- another price --------------------------------------------------------------------------------------

const LIST_LOOKS = 90;

/** Really changes it. */
export const changeAsk = async ({ value, say }: Tools) => {
  const [id = '', price] = value.split('|');
  // An ask counts as there only once its row has a `pid` too.
  const isThere = () => rows().some(row => row.id === id && row.pid);
  for (let look = 0; !isThere() && look < LIST_LOOKS; look++) {
    // The watch is started only if the first look finds no such ask, and only once; the later
    // looks just wait for the list, up to 90 seconds.
    if (!look) watch(true, 'ask');
    await sleep(SECOND_MS);
  }
  await untilFree(SECOND_MS / 2);
  const started = uptime();
  const answer = await answerOf(changeNow(id, { price: Number(price) }));
  say('change', uptime() - started, 'ms', answer);
  await sleep(SETTLED_MS);
  const watched = rows().map(({ id, price, state, note }) => ({ id, price, state, note }));
  say('rows', watched);
};
