/** The ledger of purchases: a line for each unit that was bought. */
import { createRequire } from 'node:module';
import type { LedgerGroup, LedgerItem, ThumbsAnswer, ThumbsBody } from '../../app/contract/ledger.ts';
import { PATHS } from '../../app/contract/server.ts';
import { koreanTime } from '../clock.ts';
import { GOODS, priceAt, seedOf, stockAt } from '../goods.ts';
import { DEMO } from './accounts.ts';
import { type Account, type Area, type Office, perAccount } from './call.ts';
import { numbersOf, pair, type SizeAnswer, squashed } from './pairing.ts';
import type { SettingsOffice } from './settings.ts';
import { settled, settlementOf, type Terms } from './settlement.ts';

const STATUSES: Record<string, [label: string, group: LedgerGroup]> = {
  ordered: ['입고 전', 'hold'],
  stock: ['사무실 재고', 'hold'],
  kream_ask: ['KREAM 입찰중', 'selling'],
  kream_keep: ['KREAM 보관판매', 'selling'],
  poizon_ask: ['POIZON 입찰중', 'selling'],
  poizon_kp: ['POIZON 보관판매', 'selling'],
  poizon_df: ['POIZON 하자 판매', 'selling'],
  other_ask: ['기타 판매중', 'selling'],
  shipping: ['판매완료 배송', 'shipping'],
  sold: ['판매완료', 'sold'],
  returning: ['반품(돌아오는 중)', 'hold'],
};
/** Only whoever opens the demo user's ledger needs them: they bring the whole catalogue. */
const kreamSales = () =>
  createRequire(import.meta.url)(
    '../sites/kream/selling/seller.ts',
  ) as typeof import('../sites/kream/selling/seller.ts');
const DAY_MS = 86_400_000;
const MOST = 5000;

const asOnBox = (size: string) => (Number(size) ? `US ${(Number(size) - 180) / 10}` : size);

export interface Line extends Record<string, unknown> {
  id: number;
  status: string;
  buy_date: string;
  shop: string;
  unit_price: number;
  buy_fee: number;
  buy_ship: number;
}

/** As `erp:add` sends them. */
export interface Purchase extends Record<string, unknown> {
  qty?: number;
  total_price?: number | null;
  buy_fee?: number;
  buy_ship?: number;
}

const shown = (line: Line) => {
  const [status_label, group] = STATUSES[line.status] ?? (['', 'hold'] as const);
  return { ...line, status_label, group, cost: line.unit_price + line.buy_fee + line.buy_ship };
};
type Shown = LedgerItem & Record<string, unknown>;

/** What each key of a question asks of a line; `day` is the date that counts. */
const ASKS: Record<string, (line: Shown, wanted: string, day: string) => boolean> = {
  status: ({ status }, wanted) => status === wanted,
  group: ({ group }, wanted) => group === wanted,
  shop: ({ shop }, wanted) => shop === wanted,
  platform: ({ sell_platform }, wanted) => sell_platform === wanted,
  start: (_, wanted, day) => day >= wanted,
  end: (_, wanted, day) => day <= wanted,
  q: ({ brand, model, name, order_no, memo }, wanted) =>
    [brand, model, name, order_no, memo].join(' ').toLowerCase().includes(wanted.toLowerCase()),
};

const find = (lines: Shown[], query: URLSearchParams) => {
  const dayOf = (line: Shown) => String(line[query.get('by') === 'sell' ? 'sell_date' : 'buy_date'] ?? '');
  return lines
    .filter(line => [...query].every(([key, wanted]) => ASKS[key]?.(line, wanted, dayOf(line)) ?? true))
    .sort((one, other) => dayOf(other).localeCompare(dayOf(one)) || other.id - one.id);
};

const costOf = (lines: Shown[]) => lines.reduce((sum, { cost }) => sum + cost, 0);

const summaryOf = (lines: Shown[]) => {
  const unsold = lines.filter(({ group }) => ['hold', 'selling'].includes(group));
  const by_group: Record<string, { count: number; cost: number }> = {};
  for (const [group, some = []] of Object.entries(Object.groupBy(lines, line => line.group)))
    by_group[group] = { count: some.length, cost: costOf(some) };
  const by_status: Record<string, number> = {};
  for (const { status } of lines) by_status[status] = (by_status[status] ?? 0) + 1;
  return { by_group, by_status, stock_count: unsold.length, stock_cost: costOf(unsold) };
};

const fillPictures = (lines: Line[], { thumbs }: ThumbsBody): ThumbsAnswer => {
  const pictures = new Map(thumbs.map(({ model, thumb }) => [squashed(model), thumb]));
  const bare = lines.filter(({ thumb, model }) => !thumb && model);
  for (const line of bare)
    line.thumb =
      numbersOf(line.model)
        .map(number => pictures.get(number))
        .find(Boolean) ?? '';
  const open = bare.filter(({ thumb }) => !thumb);
  return { filled: bare.length - open.length, need: [...new Set(open.map(({ model }) => String(model)))] };
};

export const ledgerOffice = ({ clock, record, born }: Office, { fees, tax }: SettingsOffice) => {
  const books = record('books', () => ({ last: 0, reckoned: new Map() as Terms['reckoned'] }));

  const linesOf = ({ qty = 1, total_price, buy_fee = 0, buy_ship = 0, ...purchase }: Purchase) => {
    /** The first units bear the won that cannot be shared. */
    const share = (amount: number, at: number) => Math.floor(amount / qty) + (at < amount % qty ? 1 : 0);
    return Array.from({ length: qty }, (_, at) => ({
      status: 'ordered',
      buy_date: '',
      shop: '',
      ...purchase,
      id: ++books.last,
      unit_price: share(total_price ?? 0, at),
      buy_fee: share(buy_fee, at),
      buy_ship: share(buy_ship, at),
    }));
  };

  const dayBefore = (days: number) => koreanTime(born - days * DAY_MS).slice(0, 10);

  /** Some months of business: a sale every few days, on all markets. */
  const soldBefore = () =>
    Array.from({ length: 40 }, (_, index) => {
      const good = GOODS[(index + 18) % GOODS.length]!;
      const sold = index * 3 + 1;
      const paid = priceAt('musinsa', good);
      return linesOf({
        status: index < 3 ? 'shipping' : 'sold',
        buy_date: dayBefore(sold + 12),
        shop: ['무신사', 'SSG', '29CM'][index % 3],
        order_no: `2026${seedOf(good.no)}`,
        brand: good.brand,
        model: good.model,
        name: good.name,
        size: stockAt('musinsa', good)[0]!.size,
        thumb: `https://image.msscdn.net/images/goods_img/${good.no}_500.jpg`,
        memo: '',
        total_price: paid,
        sell_platform: ['kream', 'poizon', 'kream', 'kream', 'other'][index % 5],
        sell_price: Math.round((paid * (1.08 + (index % 7) * 0.06)) / 1000) * 1000,
        sell_ship: index % 5 === 4 ? 4000 : 0,
        sell_date: dayBefore(sold),
      });
    }).flat();

  const ledgers = perAccount(({ email }): { lines: Line[]; sizes: SizeAnswer[] } => {
    if (email !== DEMO.email) return { lines: [], sizes: [] };
    const states = ['stock', 'kream_ask', 'poizon_ask', 'ordered', 'kream_keep', 'stock'];
    const { makeSale } = kreamSales();
    const units = GOODS.slice(0, 18).map(good => ({ good, size: stockAt('musinsa', good).at(-1)!.size }));
    // Sold on KREAM since, and not written down yet; the size of one stands here as its box has it.
    for (let index = 5; index < 10; index++) units[index] = makeSale(index - 2, clock.now(), false);
    units[6]!.size = asOnBox(units[6]!.size);
    const lines = units.flatMap(({ good, size }, index) =>
      linesOf({
        status: states[index % states.length],
        buy_date: dayBefore(index * 2 + 1),
        shop: ['무신사', '29CM', 'ABC마트', 'SSG'][index % 4],
        order_no: `2026${seedOf(good.no)}`,
        brand: good.brand,
        model: good.model,
        name: good.name,
        size,
        thumb: `https://image.msscdn.net/images/goods_img/${good.no}_500.jpg`,
        memo: '',
        total_price: priceAt('musinsa', good),
      }),
    );
    return { lines: [...lines, ...soldBefore()], sizes: [] };
  }, 'ledger');

  /** Without some of what was asked. */
  const wider = (query: URLSearchParams, ...left: string[]) =>
    new URLSearchParams([...query].filter(([key]) => !left.includes(key)));

  const list = (account: Account, query: URLSearchParams) => {
    const { lines } = ledgers(account);
    const terms = { fees: fees(account), tax: tax(account), reckoned: books.reckoned };
    const units = lines.map((line): Shown => settled(shown(line), terms));
    const found = find(units, query);
    const bought = () => find(units, wider(query, 'by', 'status', 'platform'));
    return {
      items: found.slice(0, MOST),
      truncated: found.length > MOST,
      statuses: Object.fromEntries(Object.entries(STATUSES).map(([word, [label]]) => [word, label])),
      shops: [...new Set(lines.map(({ shop }) => shop).filter(Boolean))],
      // The other groups keep their counts while one of them is listed.
      summary: summaryOf(find(units, wider(query, 'group'))),
      ...(query.get('by') === 'sell' && settlementOf(found, bought(), terms.tax)),
    };
  };

  const calls: Area = {
    own: {
      [PATHS.ledger]: ({ account, query }) => list(account, query),
      [`POST ${PATHS.ledger}`]: ({ account, body }) => {
        const ledger = ledgers(account);
        const known = new Set(ledger.lines.map(line => line.order_no).filter(Boolean));
        const fresh = body.rows.filter(({ order_no }: Purchase) => !known.has(order_no));
        const added = fresh.flatMap(linesOf);
        ledger.lines.push(...added);
        return { ok: true, added: added.length, skipped: body.rows.length - fresh.length, rows: [] };
      },
      [`POST ${PATHS.ledgerUpdate}`]: ({ account, body }) => {
        const chosen = ledgers(account).lines.filter(({ id }) => body.ids.includes(id));
        for (const line of chosen) Object.assign(line, body.set);
        return { ok: true, updated: chosen.length };
      },
      [`POST ${PATHS.ledgerDelete}`]: ({ account, body }) => {
        const ledger = ledgers(account);
        const left = ledger.lines.filter(({ id }) => !body.ids.includes(id));
        const deleted = ledger.lines.length - left.length;
        ledger.lines = left;
        return { ok: true, deleted };
      },
      [`POST ${PATHS.sizeAlias}`]: ({ account, body }) => {
        ledgers(account).sizes.push(...body.answers);
        return { ok: true, saved: body.answers.length };
      },
      [`POST ${PATHS.ledgerThumbs}`]: ({ account, body }) => fillPictures(ledgers(account).lines, body),
      [`POST ${PATHS.ledgerMatch}`]: ({ account, body }) => {
        const { lines, sizes } = ledgers(account);
        return pair(body.apply ? lines : structuredClone(lines), body, sizes);
      },
    },
  };
  return {
    calls,
    linesOf: (account: Account) => ledgers(account).lines,
    add: (account: Account, purchase: Purchase) => ledgers(account).lines.push(...linesOf(purchase)),
  };
};
export type LedgerOffice = ReturnType<typeof ledgerOffice>;
