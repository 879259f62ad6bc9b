/** CJ OnStyle tells what can be bought of a product, and how much of each is left. */
import { sleep } from '../../core/clock.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { CJ_API } from '../sites/cjonstyle.ts';
import { apiDone, apiGet, careful, lastPart, listIn, named } from '../stock-frame.ts';

const FIRST_CHOICES = 6;
const SECOND_CHOICES = 40;
const UNITS = 60;
const PAUSE_MS = 300;
/** Longer names are cut at their end, where the size stands. */
const NAME = 30;

const behindChoice = (choice: string, size: string) =>
  choice ? `${choice.slice(0, Math.max(0, NAME - 1 - size.length)).trim()} ${size}` : size;

const unitsIn = (answer: Json) => listIn(answer, CJ_API.list).map(unit => named(unit, CJ_API.unit));
type Unit = ReturnType<typeof unitsIn>[number];

export const cjStock = careful(async url => {
  const id = CJ_API.id.exec(url)?.[1];
  if (!id) return null;
  const unitsUrl = CJ_API.units.replace('{id}', id);
  const list = await apiGet(unitsUrl);
  const stock = await apiGet(CJ_API.stock.replace('{id}', id));
  const units = unitsIn(list);
  const counts = new Map<string, unknown>(
    listIn(stock, CJ_API.counts).map(entry => {
      const { code, left } = named(entry, CJ_API.count);
      return [String(code), left];
    }),
  );
  /** A unit that nobody has counted is left out: it may be sold out. */
  const rowOf = ({ name, code, price, otherPrice }: Unit, before = '', opt = ''): RawStockRow => [
    behindChoice(before, lastPart(name)),
    Number(counts.get(String(code)) ?? Number.NaN),
    Number(price ?? otherPrice ?? Number.NaN),
    opt,
  ];

  const rows: RawStockRow[] = [];
  const { levels } = named(list, { levels: CJ_API.levels });
  if (Number(levels ?? 1) > 1) {
    for (const { first, name } of units.filter(unit => unit.first).slice(0, FIRST_CHOICES)) {
      await sleep(PAUSE_MS);
      const choice = lastPart(name);
      const behind = unitsIn(await apiGet(`${unitsUrl}${CJ_API.behind}${encodeURIComponent(first)}`));
      const before = units.length > 1 ? choice : '';
      rows.push(...behind.slice(0, SECOND_CHOICES).map(unit => rowOf(unit, before, choice)));
    }
  }
  return apiDone(rows.length ? rows : units.slice(0, UNITS).map(unit => rowOf(unit)));
});
