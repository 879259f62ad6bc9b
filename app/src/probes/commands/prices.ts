/** Drives the watch of the user's asks on KREAM without its screens. What it changes is changed there. */
import { sleep, uptime } from '../../core/clock.ts';
import { changeNow } from '../../kream/price/change.ts';
import { joint } from '../../kream/price/joint.ts';
import { rows } from '../../kream/price/rows.ts';
import { ms, type Order } from './order.ts';

const DAYS = 180;

const timed = async <T>(task: Promise<T>) => {
  const started = uptime();
  return { result: await task, ms: uptime() - started };
};

export const listRows = ({ said }: Order) => ({
  rows: rows()
    .filter(({ kind }) => !said.kind || kind === said.kind)
    .map(({ id, kind, sizeShow, size, price, normal, fast, bid, payout, rank, vol, sales, plan }) => ({
      id,
      kind,
      size: sizeShow || size,
      price,
      normal,
      fast,
      bid,
      payout,
      rank,
      vol: vol?.n30,
      sales: sales.length,
      ...(plan && {
        plan: { status: plan.status, target: plan.target, rec: plan.rec, tp: plan.target_payout },
      }),
    })),
});

export const changePrice = async (_order: Order, { id, price }: Record<string, unknown>) => {
  const { result, ms } = await timed(changeNow(String(id), { price: Number(price) }));
  return { change: result, ms };
};

export const remove = async (_order: Order, ids: unknown[]) => {
  const { result, ms } = await timed(joint.remove(ids.map(String)));
  return { del: result, ms };
};

export const convert = async (_order: Order, { id, on }: Record<string, unknown>) => {
  const { result, ms } = await timed(joint.setConversion(String(id), on === true));
  return { conv: result, ms };
};

export const lookUp = async ({ said }: Order, model: string) => {
  const seller = said.seller === 'personal' ? 'personal' : 'partner';
  const { result, ms } = await timed(joint.lookUp(model, seller));
  const found = result.ok ? result.rows : [];
  const shown = found.slice(0, 6).map(({ key, sizeShow, size, normal, plan }) => ({
    key,
    size: sizeShow || size,
    normal,
    plan: plan?.rec,
  }));
  return { lookup: result.ok, message: result.message, n: found.length, rows: shown, ms };
};

export const place = async ({ said, answer }: Order, entry: Record<string, unknown>) => {
  answer({ place: await joint.placeNew([{ ...entry, key: String(entry.key) }], DAYS) });
  await sleep(ms(said.placeWait, 40_000));
  const begun = joint.newRows().filter(({ state }) => state);
  return { reg: begun.map(({ key, state, note }) => ({ key, state, note })) };
};
