/** CJ OnStyle tells what can be bought of a product, and how much of each is left. */
import { sleep } from '../../core/clock.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { CJ_API } from '../sites/cjonstyle.ts';
import { apiDone, apiGet, careful, lastPart } from '../stock-frame.ts';

const FIRST_CHOICES = 6;
const SECOND_CHOICES = 40;
const UNITS = 60;
const PAUSE_MS = 300;

const unitsIn = (answer: Json): Json[] =>
  Array.isArray(answer?.result?.unitItems) ? answer.result.unitItems : [];

export const cjStock = careful(async url => {
  const id = /\/item\/(\d{6,15})/.exec(url)?.[1];
  if (!id) return null;
  const unitsUrl = CJ_API.units.replace('{id}', id);
  const list = await apiGet(unitsUrl);
  const stock = await apiGet(CJ_API.stock.replace('{id}', id));
  const units = unitsIn(list);
  const counts = new Map<string, unknown>(
    (Array.isArray(stock?.result) ? stock.result : []).map((entry: Json) => [
      String(entry.unitItemCode),
      entry.stock,
    ]),
  );
  /** A unit that nobody has counted is left out: it may be sold out. */
  const rowOf = (unit: Json, before = '', opt = ''): RawStockRow => [
    `${before}${lastPart(unit.name)}`,
    Number(counts.get(String(unit.unitItemCode)) ?? Number.NaN),
    Number(unit.customerPrice ?? unit.price ?? Number.NaN),
    opt,
  ];

  const rows: RawStockRow[] = [];
  if (Number(list?.result?.[CJ_API.levels] ?? 1) > 1) {
    for (const { diffId1, name } of units.filter(unit => unit.diffId1).slice(0, FIRST_CHOICES)) {
      await sleep(PAUSE_MS);
      const first = lastPart(name);
      const behind = unitsIn(await apiGet(`${unitsUrl}${CJ_API.behind}${encodeURIComponent(diffId1)}`));
      const before = units.length > 1 ? `${first} ` : '';
      rows.push(...behind.slice(0, SECOND_CHOICES).map(unit => rowOf(unit, before, first)));
    }
  }
  return apiDone(rows.length ? rows : units.slice(0, UNITS).map(unit => rowOf(unit)));
});
