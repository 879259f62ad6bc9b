/** Asks the maker's server what price each ask should have. */
import { isPartner, type PriceKind, rivalOf } from '../../../contract/price.ts';
import { PATHS, type PlannedBid, type PlannedStock, type PricePlanAnswer } from '../../../contract/server.ts';
import { authed, ServerError } from '../../core/server-client.ts';
import { ownOffers } from './own-offers.ts';
import { emit, noteMessage, type Row, shownPlan } from './rows.ts';
import { inThousands, money, settingsOf } from './settings.ts';

const MOST_ASKS = 30;
const MOST_OF_ONE = 3;
const MOST_OWN = 50;
const MOST_TIE = 9999;
/** For so many at once is a plan asked in the middle of a long reading. */
const MOST_READ = 20;
const NUMBERED = /^P?\d{5,12}$/;
export const NOT_PLANNED = '서버에서 추천가를 받지 못했어요. 다음 확인 때 다시 물어볼게요.';

const idOf = ({ id }: Row) => id.replace(/^P/, '');
const prices = (values: (number | null)[], most: number) =>
  values.filter(value => money(value)).slice(0, most) as number[];

/** What the user asks himself for the same. */
const mine = (row: Row): number[] =>
  prices(
    ownOffers(row).map(({ price }) => price),
    MOST_OWN,
  );

const boundsOf = (row: Row) => {
  const settings = settingsOf(row);
  return { ...inThousands(settings), step: settings.step };
};

const bidItem = (row: Row, price: number): PlannedBid => {
  const each = row.asks.flatMap(({ price, qty }) => Array<number>(Math.min(qty, MOST_OF_ONE)).fill(price));
  const asks = prices(each, MOST_ASKS);
  return {
    id: row.id,
    price,
    lowest: money(rivalOf(row)),
    ...boundsOf(row),
    raise_up: false,
    ...(asks.length && { asks }),
    ...(row.fee && { fee: row.fee }),
  };
};

const stockItem = (row: Row, price: number): PlannedStock => {
  const lowest = money(rivalOf(row));
  const tied = row.asks.filter(ask => ask.price === lowest).reduce((sum, { qty }) => sum + (qty || 1), 0);
  return {
    id: row.id,
    kind: 'inv',
    price,
    lowest,
    ...boundsOf(row),
    mine: mine(row),
    ...(lowest && row.asks.length && { tie: Math.min(tied, MOST_TIE) }),
    ...(row.fee && { fee: row.fee }),
  };
};

/** The centre's rank may count goods of every kind: it tells of ties only where no other kind costs the same or less. */
const isRankOfItsKind = (row: Row, price: number): boolean => {
  const { kind, q95, normal, fast, f95, lowest } = row;
  const others = kind === 'pask' ? [fast, f95] : [normal, q95 ? fast : f95];
  // What is cheaper than all of them comes from abroad.
  return others.every(other => !other || other > price) && !(lowest && lowest < price);
};

const partnerItem = (row: Row, price: number): PlannedStock => {
  const isNormal = row.kind === 'pask';
  const lowest = money(rivalOf(row));
  const own = mine(row);
  const isTied = lowest && price === lowest && row.rank && isRankOfItsKind(row, price);
  return {
    id: idOf(row),
    kind: 'inv',
    price,
    lowest,
    ...boundsOf(row),
    normal: isNormal,
    mine: own.length ? own : [price],
    ...(isTied && { tie: Math.min(row.rank!, MOST_TIE) }),
    ...(row.seen && { seen: row.seen }),
  };
};

const itemOf = (row: Row) => {
  if (!NUMBERED.test(row.id) || typeof row.price !== 'number') return [];
  if (isPartner(row)) return [partnerItem(row, row.price)];
  return [(row.kind === 'inv' ? stockItem : bidItem)(row, row.price)];
};

const askFor = async (rows: Row[]): Promise<string> => {
  const asked = rows.flatMap(row => itemOf(row).map(item => ({ row, item, rival: rivalOf(row) })));
  if (!asked.length) return '';
  const bids = asked.map(({ item }) => item);
  try {
    const { items } = await authed<PricePlanAnswer>('POST', PATHS.pricePlan, { bids });
    const plans = new Map(items.map(plan => [String(plan.id), plan]));
    for (const { row, item, rival } of asked) {
      const plan = plans.get(item.id);
      // A later question may have been answered first.
      if (item.price !== row.price || rival !== rivalOf(row)) continue;
      row.planned = plan ? { plan, price: row.price, rival } : null;
    }
    return '';
  } catch (error) {
    const message = error instanceof ServerError && error.status === 401 ? error.message : NOT_PLANNED;
    for (const row of rows) row.planned = null;
    for (const kind of new Set<PriceKind>(rows.map(({ kind }) => kind))) noteMessage(message, kind);
    return message;
  }
};

/**
 * Gives each row its plan. Where none comes, the rows have none, the screens of their kinds say why, and so does the
 * answer: no summary should cover it.
 */
export const plan = async (rows: Row[]): Promise<string> => {
  const own = await askFor(rows.filter(row => !isPartner(row)));
  const partner = await askFor(rows.filter(isPartner));
  return own || partner;
};

/** For a long reading: nobody waits for its end to hear what the prices that he sees mean for his own. */
export const planMeanwhile = () => {
  const read = new Set<Row>();
  return (row: Row) => {
    // Where nothing is known of the market yet, a later page may tell.
    if (!rivalOf(row) || shownPlan(row) || read.add(row).size < MOST_READ) return;
    void plan([...read]).then(emit);
    read.clear();
  };
};
