/** Asks the maker's server at what price each size on the registration card could be offered. */
import type { Result } from '../../../../contract/page.ts';
import { type RegRow, STEPS } from '../../../../contract/price.ts';
import { PATHS, type PlannedNew, type PricePlanAnswer } from '../../../../contract/server.ts';
import { authed } from '../../../core/server-client.ts';
import type { NewAsk } from '../joint.ts';
import { NOT_PLANNED } from '../plan.ts';
import { list } from '../rows.ts';
import { inThousands, isStep } from '../settings.ts';
import { card } from './rows.ts';

const FIRST_ID = 10_000;

/** What KREAM keeps of a sale: known from the user's asks, and in proportion to the price. */
const feeRate = (): number => {
  const known = [...list.values()].find(({ fee, price }) => fee && price);
  return known ? known.fee! / known.price! : 0;
};

export const planNew = async (items: NewAsk[]): Promise<Result<{ rows: RegRow[] }>> => {
  const asked = items.flatMap(item => {
    const row = card.rows.get(item.key);
    return row ? [{ item, row }] : [];
  });
  const rows = asked.map(({ row }) => row);
  if (!rows.length) return { ok: true, rows };
  const rate = rows[0]!.seller === 'partner' ? 0 : feeRate();
  const bids = asked.map(({ item, row }, at): PlannedNew => {
    const { price = 0, floor = null, ceil = null, step } = item;
    const lowest = row.normal ?? row.ask;
    const fee = Math.round(rate * (price || lowest || 0));
    return {
      id: String(FIRST_ID + at),
      new: true,
      price,
      lowest,
      ...inThousands({ floor, ceil }),
      step: isStep(step) ? step : STEPS[0],
      ...(fee && { fee }),
    };
  });
  try {
    const answer = await authed<PricePlanAnswer>('POST', PATHS.pricePlan, { bids });
    const plans = new Map(answer.items.map(plan => [String(plan.id), plan]));
    for (const [at, row] of rows.entries()) row.plan = plans.get(String(FIRST_ID + at)) ?? null;
    return { ok: true, rows };
  } catch {
    return { ok: false, message: NOT_PLANNED };
  }
};
