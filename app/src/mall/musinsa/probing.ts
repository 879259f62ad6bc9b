/**
 * Runs in a page of Musinsa: finds out how many there are of a size whose number the mall keeps to itself, by asking
 * whether so many could be sent. Doubles until it can't, then closes in.
 */
import { change } from '../../../contract/change.ts';
import { askMall } from '../mall-api.ts';

export interface Probed {
  no: number;
  /** Warehouses to ask. */
  fcs: number[];
  size: string;
  qty: number | null;
  cap: boolean;
  source: string;
  opt: string;
  add: number;
}

export interface Prober {
  base: string;
  cap: number;
  gapMs: number;
  parallel: number;
  debug: string[];
  slowMs: number;
  /** The status with which the mall refused to answer further. */
  blocked: number | null;
}

/** Whether so many can be sent; null when the mall does not say. */
const canSend = async (
  prober: Prober,
  row: Probed,
  centre: number,
  quantity: number,
): Promise<boolean | null> => {
  await new Promise(done => setTimeout(done, prober.gapMs));
  if (prober.blocked) return null;
  const body = { fulfillmentCenterId: centre, optionItemNo: row.no, quantity };
  const answer = await askMall(prober.debug, 'probe', `${prober.base}/options/check-available-stock`, body);
  prober.slowMs = Math.max(prober.slowMs, answer.ms);
  if (answer.error === 'blocked') prober.blocked ??= answer.status ?? 429;
  const isOut = answer.json?.data?.isOutOfStock;
  return typeof isOut === 'boolean' ? !isOut : null;
};

const probeRow = async (prober: Prober, row: Probed): Promise<void> => {
  let centre = row.fcs[0]!;
  let can = await canSend(prober, row, centre, 1);
  for (const next of row.fcs.slice(1)) {
    if (can !== false) break;
    centre = next;
    can = await canSend(prober, row, centre, 1);
  }
  if (can === false) prober.debug.push(`probe:conflict:${row.size}`);
  if (!can) return;

  let [least, most] = [1, Number.POSITIVE_INFINITY];
  for (let step = 2; least < prober.cap && most === Number.POSITIVE_INFINITY; step *= 2) {
    const asked = Math.min(step, prober.cap);
    const answer = await canSend(prober, row, centre, asked);
    if (answer === null) return;
    if (answer) least = asked;
    else most = asked;
  }
  while (most !== Number.POSITIVE_INFINITY && most - least > 1) {
    const middle = Math.floor((least + most) / 2);
    const answer = await canSend(prober, row, centre, middle);
    if (answer === null) return;
    if (answer) least = middle;
    else most = middle;
  }
  change(row, { qty: least, cap: most === Number.POSITIVE_INFINITY, source: 'probe' });
};

/** Several sizes side by side; ends when the mall refuses to answer. */
export const probeAll = async (prober: Prober, targets: Probed[]): Promise<void> => {
  const waiting = [...targets];
  const work = async () => {
    for (let row = waiting.shift(); row && !prober.blocked; row = waiting.shift())
      await probeRow(prober, row);
  };
  await Promise.all(Array.from({ length: Math.min(prober.parallel, targets.length) }, work));
};

export const PROBING_KIT = { change, canSend, probeRow, probeAll };
