/**
 * Pairs what a seller has sold and offers with the units of his ledger: of the same model and size the earliest purchase
 * first, and none that was bought after its sale.
 */
import type {
  MatchBody,
  MatchListing,
  MatchOutcome,
  MatchSale,
  SizeQuestion,
} from '../../app/contract/ledger.ts';

/** A unit; `sale` is the one that it was paired with. */
interface Unit extends Record<string, unknown> {
  id: number;
  status: string;
  buy_date: string;
}
export interface SizeAnswer {
  model: string;
  a: string;
  b: string;
  ok: boolean;
}

const MOST_LISTED = 50;
const NO_SALE = {
  sale: null,
  sell_platform: null,
  sell_price: null,
  sell_fee: null,
  sell_date: null,
  tracking: null,
};

export const squashed = (text: unknown) =>
  String(text ?? '')
    .toUpperCase()
    .replace(/[\s_.-]+/g, '');

/** Some products have more than one. */
export const numbersOf = (model: unknown) =>
  String(model ?? '')
    .split('/')
    .map(squashed)
    .filter(Boolean);

// ---- sizes ----------------------------------------------------------------------------------------------

/** In which system it is written, and which it is there. `KR 270 (EU 42.5)` and `270mm` are the same. */
const sizeOf = (size: string): [system: string, value: string] => {
  const mm = /(?<![\d.])(?:2\d|3[0-3])[05](?![\d.])/.exec(size)?.[0];
  if (mm) return ['mm', mm];
  const plain = squashed(size);
  if (/^(FREE|F|OS|ONESIZE|프리)$/.test(plain)) return ['one', ''];
  if (/^(\d?X{0,3}[SL]|M)$/.test(plain)) return ['letter', plain];
  return [plain.replace(/\d/g, ''), plain.replace(/\D/g, '')];
};

/** Nobody but the seller knows where the systems differ. */
const sizeJudge = (answers: SizeAnswer[]) => (model: string, a: string, b: string) => {
  if (squashed(a) === squashed(b)) return 'same';
  const answer = answers.findLast(one => one.model === model && one.a === a && one.b === b);
  if (answer) return answer.ok ? 'same' : 'other';
  const [[system, value], [otherSystem, otherValue]] = [sizeOf(a), sizeOf(b)];
  if (system !== otherSystem) return 'unclear';
  return value === otherValue ? 'same' : 'other';
};

// ---- pairing --------------------------------------------------------------------------------------------

const isSold = ({ status }: Unit) => status === 'shipping' || status === 'sold';
const isHere = (unit: Unit) => !isSold(unit) && unit.status !== 'returning';
const dayOf = ({ sale_at, settle_at }: MatchSale) => sale_at ?? settle_at;

const saleFields = (sale: MatchSale) => ({
  sale: sale.ref,
  status: sale.status ?? 'sold',
  sell_platform: sale.platform ?? 'kream',
  sell_price: sale.price,
  sell_fee: sale.settle === null ? null : sale.price - sale.settle,
  sell_date: dayOf(sale),
  tracking: [sale.courier, sale.invoice].filter(Boolean).join(' ') || null,
});

const LISTED: Record<string, Record<MatchListing['kind'], string>> = {
  kream: { normal: 'kream_ask', storage: 'kream_keep', defect: 'kream_keep' },
  poizon: { normal: 'poizon_ask', storage: 'poizon_kp', defect: 'poizon_df' },
};

/** Changes the units. */
export const pair = (units: Unit[], { sales, listings }: MatchBody, answers: SizeAnswer[]): MatchOutcome => {
  const count = { sold: 0, shipping: 0, keep: 0, ask: 0, priced: 0, returned: 0 };
  const judge = sizeJudge(answers);
  const earliest = units.toSorted(
    (one, other) => one.buy_date.localeCompare(other.buy_date) || one.id - other.id,
  );
  const byNumber = new Map<string, Unit[]>();
  for (const unit of earliest)
    for (const number of numbersOf(unit.model)) byNumber.set(number, [...(byNumber.get(number) ?? []), unit]);
  const bySale = new Map(units.filter(({ sale }) => sale).map(unit => [unit.sale, unit]));
  const ofModel = (model: string) => [
    ...new Set(numbersOf(model).flatMap(number => byNumber.get(number) ?? [])),
  ];
  const fits = (unit: Unit, size: string) => judge(String(unit.model), String(unit.size ?? ''), size);

  const questions = new Map<string, SizeQuestion>();
  const ask = ({ brand, model, name, size }: Unit, sale: MatchSale) => {
    const key = [model, size, sale.size].join();
    const asked = questions.get(key);
    if (asked) asked.n += 1;
    else
      questions.set(key, {
        brand: String(brand ?? ''),
        model: String(model),
        name: String(name ?? ''),
        n: 1,
        a: String(size ?? ''),
        b: sale.size,
        platform: sale.platform ?? 'kream',
      });
  };

  const unmatched: MatchSale[] = [];
  const take = (sale: MatchSale) => {
    const known = bySale.get(sale.ref);
    if (sale.status === 'cancel') {
      if (!known || !isSold(known)) return;
      Object.assign(known, NO_SALE, { status: 'returning' });
      count.returned += 1;
      return;
    }
    const fields = saleFields(sale);
    if (known && isSold(known)) {
      if (known.status === fields.status || fields.status === 'shipping') return;
      Object.assign(known, fields);
      count.sold += 1;
      return;
    }
    const bought = ofModel(sale.model).filter(({ buy_date }) => buy_date <= dayOf(sale));
    // The seller has entered this sale himself.
    const isEntered = (unit: Unit) =>
      isSold(unit) &&
      !unit.sale &&
      unit.sell_platform === fields.sell_platform &&
      unit.sell_date === fields.sell_date;
    const alike = bought.filter(unit => fits(unit, sale.size) === 'same');
    const entered = alike.find(isEntered);
    if (entered) return void (entered.sale = sale.ref);
    const unit = alike.find(isHere);
    if (unit) {
      Object.assign(unit, fields);
      count[fields.status === 'shipping' ? 'shipping' : 'sold'] += 1;
      return;
    }
    unmatched.push(sale);
    const open = bought.filter(unit => isHere(unit) && fits(unit, sale.size) === 'unclear');
    for (const unit of new Map(open.map(unit => [unit.size, unit])).values()) ask(unit, sale);
  };
  for (const sale of sales.toSorted((one, other) => dayOf(one).localeCompare(dayOf(other)))) take(sale);

  const offered = new Set<Unit>();
  for (const { platform = 'kream', kind, model, size, qty, price } of listings) {
    const status = LISTED[platform]![kind];
    const free = ofModel(model).filter(
      unit => isHere(unit) && !offered.has(unit) && fits(unit, size) === 'same',
    );
    const [already, others] = [
      free.filter(unit => unit.status === status),
      free.filter(unit => unit.status !== status),
    ];
    for (const unit of [...already, ...others].slice(0, qty)) {
      offered.add(unit);
      if (unit.status !== status) count[kind === 'storage' ? 'keep' : 'ask'] += 1;
      if (price !== null && unit.sell_price !== price) count.priced += 1;
      Object.assign(unit, { status, sell_platform: platform, ...(price !== null && { sell_price: price }) });
    }
  }

  return {
    ...count,
    sales_unmatched: unmatched.length,
    unmatched_list: unmatched
      .reverse()
      .slice(0, MOST_LISTED)
      .map(({ platform = 'kream', model, name, size, ...sale }) => ({
        sale_at: dayOf(sale as MatchSale),
        platform,
        model,
        name,
        size,
      })),
    size_ask: [...questions.values()],
  };
};
