/**
 * `npm run unkind [NUMBER] [WORLDS]`: a number draws what a user has and what befalls him. The program works for hours
 * of its own time, and what it says is held against what its world knows. Odd numbers collect orders, even ones sell at
 * KREAM. The same number draws the same again, but for the market's prices. One world alone tells its story, too.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { ORDER_MALLS, type OrderMall } from '../app/contract/page/erp.ts';
import { SITES as KNOWN, type Site, siteIdOf } from '../app/contract/sites.ts';
import type * as linkStates from '../app/src/links/link-states.ts';
import {
  dayOf,
  goodsOf,
  isKept,
  makeOrders,
  type Order,
  ordersAt,
  paidForGoods,
  tellsPaid,
} from '../practice/purchases.ts';
import { chance, quotesOf } from '../practice/quotes.ts';
import { SITES, type SiteId } from '../practice/sites/all.ts';
import { type Ask, type Seller, sellerAt } from '../practice/sites/kream/selling/seller.ts';
import type { Face, Site as Facts, SiteControl } from '../practice/sites/site.ts';
import { DEMO, type PracticeWorld, startPractice } from '../practice/world.ts';
import { type RunningApp, startApp } from './app.ts';
import { hasten, keepPace, LEFT_ALONE } from './bench/pace.ts';
import { logInAt } from './site-login.ts';

process.env.TZ = 'Asia/Seoul';
const SECOND = 1_000;
const MINUTE = 60 * SECOND;
const DAY = 24 * 60 * MINUTE;
/** Who has no answer by then waits for ever. */
const LONGEST_MS = 90 * MINUTE;
/** As where somebody waits, but the computer may be busy, and a page's own errands are nobody's question. */
const CARE = { ms: 400, times: 4 };
const LINK_STATES = new URL('../app/src/links/link-states.ts', import.meta.url).href;

/** The same each time for the same words. */
const luckOf = (...words: (string | number)[]) => {
  let turn = 0;
  const next = () => chance(...words, turn++);
  const upTo = (most: number) => Math.floor(next() * most);
  const of = <T>(all: readonly T[]) => all[upTo(all.length)]!;
  return { upTo, of, is: (share: number) => next() < share };
};
type Luck = ReturnType<typeof luckOf>;

// ---- the program in its world -----------------------------------------------------------------------------

interface World {
  number: number;
  practice: PracticeWorld;
  /** Where the user is logged in. */
  sites: SiteId[];
  /** How far the program's clock is ahead of the one on the wall; the world's goes along. */
  time: { ahead: number };
  app: RunningApp;
  found: number;
}

const moment = ({ number, time }: World) => `${number}, ${Math.round(time.ahead / MINUTE)} min:`;
const isAlone = !(Number(process.argv[3]) > 1);
const note = (world: World, ...what: unknown[]) => isAlone && console.log(' ', moment(world), ...what);
const tell = (world: World, what: string) => {
  world.found++;
  console.log('✖', moment(world), what);
};
/** What befalls him in one step doesn't hang on how the last one went. */
const steps = ({ number }: World, count: number) =>
  Array.from({ length: count }, (_, step) => luckOf(number, step));

const start = async (world: World, home?: string) => {
  const { practice, time, sites } = world;
  const app = (world.app = await startApp({ practice, ...(home && { home }) }));
  // After a restart its clock begins anew.
  await app.clock.advance(time.ahead);
  await app.api('login', DEMO.email, DEMO.password);
  await keepPace(app);
  await logInAt(app, ...sites);
  const link = async (_: unknown, module: string, sites: SiteId[]) => {
    const { record }: typeof linkStates = await import(module);
    for (const site of sites) record(site, 'linked');
  };
  await app.inside(link, LINK_STATES, sites);
};
const restart = async (world: World) => {
  note(world, 'killed');
  await world.app.kill();
  await start(world, world.app.home);
};

const pass = async ({ app, time }: World, ms: number, care = CARE) => {
  for (let left = ms; left > 0; left -= MINUTE) time.ahead = await hasten(app, Math.min(left, MINUTE), care);
};
/** What is answered, while time goes by. */
const answered = async <T>(world: World, what: string, task: Promise<T>): Promise<T> => {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  task.then(end, end);
  for (let passed = 0; !isOver; passed += SECOND) {
    if (passed > LONGEST_MS) throw new Error(`no answer: ${what}`);
    await pass(world, SECOND);
  }
  return task;
};

const FACES: Face[] = ['normal', 'distant', 'slow', 'failing', 'half', 'limited', 'signed-out'];
const CUTS = [{ torn: true }, { status: 0 }, { status: 500, body: '{}' }] as const;
const trouble = (world: World, luck: Luck, site: SiteControl) => {
  site.face = luck.of(FACES);
  const cut = { ...luck.of(CUTS), times: luck.is(0.5) ? 1 + luck.upTo(4) : 0 };
  site.serve('*', cut);
  note(world, site.id, site.face, cut.times ? JSON.stringify(cut) : '');
};
const calm = (site: SiteControl) => {
  site.face = 'normal';
  site.serve('*', { times: 0 });
};

// ---- purchases --------------------------------------------------------------------------------------------

/** Nike shows its orders in the user's own Chrome alone. */
const SHOPS = ORDER_MALLS.filter(shop => shop !== 'nike');
const idOf = (shop: OrderMall) => siteIdOf(shop) as SiteId;
/** So far back every mall is read at first. */
const OLDEST = 150 * DAY;
/** Said once, it holds for later readings, too. */
const ONLY_RECENT = '최근 주문까지만';
/** All that he has bought is younger. */
const HALF_YEAR = '최근 6개월';

interface Mall {
  shop: OrderMall;
  facts: Facts;
  site: SiteControl;
  orders: Order[];
  /** After the last reading. */
  offered: { option_no: string; day: string; qty: number; won: number }[];
  isShort: boolean;
}

const drawMall = (world: World, shop: OrderMall, luck: Luck): Mall => {
  const [site, facts]: [SiteControl, Facts] = [world.practice.site(idOf(shop)), SITES[idOf(shop)]];
  const some = () => makeOrders(facts.id, facts.listings ?? [], site.now());
  const drawn = Array.from({ length: 1 + luck.upTo(5) }, some).flat();
  for (const order of drawn) {
    order.at = site.now() - luck.upTo(OLDEST);
    if (luck.is(0.1)) order.coupon = 1_000 * (1 + luck.upTo(9));
  }
  drawn.sort((one, other) => other.at - one.at);
  for (const [at, order] of drawn.entries()) order.n = drawn.length - at;
  const [from, many] = [luck.upTo(drawn.length), luck.is(0.4) ? luck.upTo(12) : 0];
  for (const line of drawn.slice(from, from + many).flatMap(({ lines }) => lines)) line.passage = 'cancelled';
  for (const habit of ['untold', 'overcounted', 'own-period']) if (luck.is(0.12)) site.habits.add(habit);
  const orders = ordersAt(site, facts);
  orders.splice(0, orders.length, ...drawn);
  note(world, `${drawn.length} orders at ${shop}`, ...site.habits);
  return { shop, facts, site, orders, offered: [], isShort: false };
};

const sum = (all: number[]) => all.reduce((sum, one) => sum + one, 0);
/** Offer and books hold for each day what was bought and kept, at what was paid for it as far as the mall tells that. */
const compare = async (world: World, { shop, facts, orders, offered }: Mall) => {
  const { label, short = label }: Site = KNOWN[siteIdOf(shop)!];
  const ledger = await answered(world, 'the ledger', world.app.api('erpItems', {}));
  if (!ledger.ok) return tell(world, `no ledger: ${ledger.message}`);
  // What the ledger held from the beginning was in no mall's list.
  const booked = ledger.items.filter(item => item.shop === short && 'option_no' in item);
  const pieces = booked.map(({ buy_date, unit_price }) => ({ day: buy_date, qty: 1, won: unit_price }));
  const own = Object.groupBy([...offered, ...pieces], ({ day }) => day);
  const bought = Object.groupBy(orders, order => dayOf(order));
  const days = Object.keys({ ...own, ...bought }).sort();
  const wrong = days.flatMap(day => {
    const [has, from] = [own[day] ?? [], bought[day] ?? []];
    const [qty, won] = [sum(has.map(one => one.qty)), sum(has.map(one => one.won))];
    const kept = sum(from.flatMap(({ lines }) => lines.filter(isKept)).map(one => one.qty));
    const paid = sum(from.map(paidForGoods));
    const most = sum(from.map(order => (tellsPaid(facts, order) ? paidForGoods : goodsOf)(order)));
    // Each piece has a whole price.
    const isRight = qty === kept && won >= paid - kept && won <= most + kept;
    return isRight ? [] : `${day} ${qty} for ${won}, bought ${kept} for ${paid}`;
  });
  if (!wrong.length) return;
  tell(world, `${shop}, ${wrong.length} of ${days.length} days: ${wrong.slice(0, 3).join('; ')}`);
};

/** Presses once; answers what is left to say. */
const collect = async (world: World, mall: Mall, full = false) => {
  const answer = await answered(world, mall.shop, world.app.api('erpOrders', mall.shop, full));
  const { message: said = '' } = answer;
  const message = said.includes(HALF_YEAR) ? '' : said;
  note(world, mall.shop, answer.ok ? `${answer.rows.length} on offer` : 'failed', message);
  if (!answer.ok) return message;
  mall.offered = answer.rows.map(row => ({ ...row, day: row.buy_date, won: row.total_price }));
  mall.isShort ||= message.includes(ONLY_RECENT);
  if (mall.isShort) return '';
  if (!message) await compare(world, mall);
  return message;
};
const save = async (world: World, mall: Mall) => {
  const rows = mall.offered.map(({ option_no }) => ({ option_no, fix: {} }));
  const answer = await answered(world, 'saving', world.app.api('erpOrdersSave', mall.shop, rows));
  if (answer.ok) mall.offered = [];
};

const collectOrders = async (world: World) => {
  const luck = luckOf(world.number, 'what he has');
  const malls = world.sites.map(id => drawMall(world, SHOPS.find(shop => idOf(shop) === id)!, luck));
  for (const luck of steps(world, 6)) {
    const [mall, isFull, isSaved, isCut] = [luck.of(malls), luck.is(0.15), luck.is(0.4), luck.is(0.15)];
    if (luck.is(0.6)) trouble(world, luck, mall.site);
    if (isCut) {
      world.app.api('erpOrders', mall.shop, isFull).catch(() => {});
      await pass(world, luck.upTo(40) * SECOND);
      await restart(world);
      // Nothing stands in his tables then.
      for (const mall of malls) mall.offered = [];
    } else await collect(world, mall, isFull);
    calm(mall.site);
    if (isSaved) await save(world, mall);
    await pass(world, luck.upTo(90) * MINUTE, LEFT_ALONE);
  }
  for (const mall of malls) {
    let left = await collect(world, mall);
    for (let press = 1; press < 5 && left; press++) left = await collect(world, mall);
    if (left && !mall.site.habits.size) tell(world, `${mall.shop} says after five calm presses: ${left}`);
    await save(world, mall);
    if (!left && !mall.isShort) await compare(world, mall);
  }
};

// ---- asks -------------------------------------------------------------------------------------------------

/** KREAM says yes and takes nothing: of a new ask the program can't know that at once. */
const DECEIVING = 'keeps-all';
const WRITES = ['slow-writes', 'unanswered', 'broken-writes', 'overloaded-writes', 'refusing', 'old-login'];
const MODELS = ['DD1391-100', 'CW2288-111'];
const STEP_WON = 1_000;
/** Nobody asks so much for them. */
const DEAR_WON = 700_000;
const LOOK_MS = 10 * SECOND;
/** What the program goes by may be as old. */
const SEEN_MS = 30 * MINUTE;

interface Watched {
  ask: Ask;
  floor: number;
  /** At the last look. */
  price: number;
  /** The lowest that others asked, at each look since the oldest that counts. */
  others: number[];
}
interface Market {
  site: SiteControl;
  seller: Seller;
  watched: Watched[];
  /** New asks: no two have the same price. */
  ordered: { key: string; price: number }[];
}

const quoteOf = ({ site }: Market, { good, size }: Ask) =>
  quotesOf('kream', good, site.now()).find(quote => quote.size === size)!;
const countOf = ({ seller, watched }: Market, price: number) =>
  seller.asks.filter(ask => ask.price === price && !watched.some(one => one.ask === ask)).length;

const drawMarket = (world: World, luck: Luck): Market => {
  const site = world.practice.site('kream');
  const market: Market = { site, seller: sellerAt(site), watched: [], ordered: [] };
  market.seller.fillAsks(2 + luck.upTo(6));
  market.seller.fillStored(0);
  // What he asks for in his other account stands in the same market.
  sellerAt(world.practice.site('kreampartner')).fillAsks(0);
  site.habits.add('crowded');
  for (const ask of market.seller.asks) {
    const { normal, bid } = quoteOf(market, ask);
    if (!normal || !bid) continue;
    ask.price = normal + STEP_WON * (luck.upTo(5) - 2);
    const floor = ask.price - STEP_WON * luck.upTo(25);
    market.watched.push({ ask, floor, price: ask.price, others: [] });
  }
  return market;
};

const othersAt = (market: Market, { ask }: Watched) => {
  const { normal, overseas } = quoteOf(market, ask);
  const rivals = market.seller.rivals.filter(
    ({ no, size, until }) => no === ask.good.no && size === ask.size && until > market.site.now(),
  );
  // At his own price an offer from abroad can't be told from a normal one.
  const abroad = overseas === ask.price ? [overseas] : [];
  return Math.min(normal!, ...abroad, ...rivals.map(({ price }) => price));
};
const look = (world: World, market: Market) => {
  for (const one of market.watched) {
    const [{ id, price }, { floor, price: before }] = [one.ask, one];
    one.others = [...one.others, othersAt(market, one)].slice(-SEEN_MS / LOOK_MS);
    if (price === before) continue;
    one.price = price;
    const others = Math.min(...one.others);
    const what = `ask ${id} from ${before} to ${price}, its floor is ${floor}, others ask ${others}`;
    const isRight = price >= floor && price >= others - STEP_WON;
    (isRight ? note : tell)(world, what);
  }
};

const undercut = ({ site, seller, watched }: Market, luck: Luck) => {
  for (const { ask } of watched.filter(() => luck.is(0.5))) {
    const price = ask.price - STEP_WON * (1 + luck.upTo(3));
    const until = site.now() + luck.upTo(90) * MINUTE;
    seller.rivals.push({ no: ask.good.no, size: ask.size, price, kind: 'normal', until });
  }
};
const place = async (world: World, { ordered }: Market, luck: Luck) => {
  const task = world.app.api('kregLookup', luck.of(MODELS), 'personal');
  const found = await answered(world, 'a product', task);
  const rows = found.ok ? found.rows.filter(() => luck.is(0.2)).slice(0, 3) : [];
  const first = DEAR_WON + STEP_WON * ordered.length;
  const orders = rows.map(({ key }, at) => ({ key, price: first + STEP_WON * at }));
  ordered.push(...orders);
  if (orders.length) await answered(world, 'new asks', world.app.api('kregPlace', orders, 30));
  return orders;
};
/** None is told as placed that doesn't stand, or as failed that does. */
const judge = async (world: World, market: Market, orders: Market['ordered']) => {
  for (const { key, state, note: words } of await world.app.api('kregRows')) {
    const price = orders.find(order => order.key === key)?.price;
    if (!price) continue;
    const count = countOf(market, price);
    const isRight = state !== (count ? 'fail' : 'done');
    const what = `new ask of ${key} for ${price} stands ${count} times, told as ${state}: ${words}`;
    (isRight ? note : tell)(world, what);
  }
};

const sellAsks = async (world: World) => {
  const market = drawMarket(world, luckOf(world.number, 'what he has'));
  const { site, watched } = market;
  const watch = () => answered(world, 'the watch', world.app.api('kpriceWatch', true, 'ask'));
  const goOn = async (minutes: number) => {
    for (let left = minutes * MINUTE; left > 0; left -= LOOK_MS) {
      await pass(world, LOOK_MS);
      look(world, market);
    }
  };
  await watch();
  await goOn(2);
  for (const { ask, floor } of watched) {
    await world.app.api('kpriceSet', `bid:${ask.id}`, { floor, auto: true });
  }
  for (const luck of steps(world, 5)) {
    const habit = luck.is(0.6) ? luck.of([...WRITES, DECEIVING]) : 'as usual';
    const [isCut, soon, later] = [luck.is(0.25), luck.upTo(4), 5 + luck.upTo(10)];
    note(world, 'KREAM takes writes:', habit);
    site.habits.add(habit);
    if (luck.is(0.3)) trouble(world, luck, site);
    undercut(market, luck);
    // Some are gone again before the new asks stand.
    look(world, market);
    const orders = habit === DECEIVING ? [] : await place(world, market, luck);
    await goOn(soon);
    if (isCut) await restart(world).then(watch);
    calm(site);
    site.habits.delete(habit);
    await goOn(later);
    await judge(world, market, orders);
  }
  for (const { key, price } of market.ordered) {
    const count = countOf(market, price);
    if (count > 1) tell(world, `new ask of ${key} for ${price} stands ${count} times`);
  }
};

// ---- worlds -----------------------------------------------------------------------------------------------

const open = async (number: number) => {
  const time = { ahead: 0 };
  const now = () => Date.now() + time.ahead;
  const sleep = async (ms: number) => {
    for (const end = now() + ms; now() < end; ) await wait(10);
  };
  const practice = await startPractice({ clock: { now, sleep } });
  // One login holds for all that time.
  practice.server.tokenSeconds = DAY;
  const luck = luckOf(number, 'malls');
  const sites = number % 2 ? [...new Set([luck.of(SHOPS), luck.of(SHOPS)].map(idOf))] : ['kream' as const];
  const world = { number, practice, sites, time, found: 0 } as unknown as World;
  await start(world);
  return world;
};

const first = Number(process.argv[2] ?? Date.now() % 1_000_000);
let found = 0;
for (let number = first; number < first + Number(process.argv[3] ?? 1); number++) {
  const began = performance.now();
  const world = await open(number);
  const work = number % 2 ? collectOrders : sellAsks;
  await work(world).catch(error => tell(world, String(error.stack)));
  const seconds = Math.round((performance.now() - began) / SECOND);
  console.log(moment(world), `${world.sites.join(' and ')}, ${world.found} found in ${seconds} s`);
  found += world.found;
  await world.app.kill();
  await world.practice.close();
}
process.exit(found ? 1 : 0);
