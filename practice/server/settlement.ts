/** What the sold units of a ledger leave: after the market's fee and after tax, each alone and all together. */
import type { LedgerItem, PlatformSums, SalePeriod, SalePlatform } from '../../app/contract/ledger.ts';
import type { ErpSettings, FeesAnswer } from '../../app/contract/server.ts';
import { FEES } from './settings.ts';

export interface Terms {
  fees: FeesAnswer;
  tax: ErpSettings;
  /** What sales have cost, by the numbers of their units. */
  reckoned: Map<number, { sale: string; fee: number }>;
}

/** Where prices hold value-added tax, it is the eleventh part of them. */
const taxIn = (amount: number) => amount / 11;
const percentOf = (part: number, whole: number) =>
  whole > 0 ? Math.round((part / whole) * 1000) / 10 : null;

const feeOf = (platform: SalePlatform, price: number, { settings, ready }: FeesAnswer) => {
  if (platform === 'other') return 0;
  return ready ? Math.round(FEES[platform](price, settings)) : null;
};

/** By the fees that were chosen when it was sold: later ones are for later sales. */
const feeThen = ({ id, sell_date }: LedgerItem, platform: SalePlatform, price: number, terms: Terms) => {
  const sale = [platform, price, sell_date].join();
  const known = terms.reckoned.get(id);
  if (known?.sale === sale) return known.fee;
  const fee = feeOf(platform, price, terms.fees);
  if (fee !== null) terms.reckoned.set(id, { sale, fee });
  return fee;
};

/** Sales abroad, as POIZON's are, bear no tax. Only a general taxpayer gets back what he paid with his purchases. */
const vatOf = (platform: SalePlatform, price: number, fee: number, cost: number, tax: ErpSettings) => {
  const isAbroad = platform === 'poizon';
  if (tax.tax_type === 'simple') return isAbroad ? 0 : (price * Number(tax.simple_rate)) / 1000;
  if (tax.tax_type === 'general') return (isAbroad ? 0 : taxIn(price) - taxIn(fee)) - taxIn(cost);
  return 0;
};

/** A sold line with all that follows from its price; any other as it is. */
export const settled = <Line extends LedgerItem>(line: Line, terms: Terms): Line => {
  const { group, cost, sell_price: price } = line;
  if (!['shipping', 'sold'].includes(group) || price == null) return line;
  const platform = line.sell_platform ?? 'other';
  const sell_fee_auto = line.sell_fee == null;
  const sell_fee = line.sell_fee ?? feeThen(line, platform, price, terms);
  const settle = price - (sell_fee ?? 0) - (line.sell_ship ?? 0);
  const vat = Math.round(vatOf(platform, price, sell_fee ?? 0, cost, terms.tax));
  const net = settle - cost - vat;
  return {
    ...line,
    sell_fee,
    sell_fee_auto,
    settle,
    vat,
    net,
    margin_rate: percentOf(net, cost),
    margin_rate_pre_vat: percentOf(settle - cost, cost),
  };
};

const sum = (
  lines: LedgerItem[],
  field: 'cost' | 'net' | 'sell_fee' | 'sell_price' | 'sell_ship' | 'settle' | 'vat',
) => lines.reduce((all, line) => all + (line[field] ?? 0), 0);

const periodOf = (period: string, lines: LedgerItem[]): SalePeriod => {
  const [cost, settle, net] = [sum(lines, 'cost'), sum(lines, 'settle'), sum(lines, 'net')];
  return {
    period,
    count: lines.length,
    sales: sum(lines, 'sell_price'),
    cost,
    fees: sum(lines, 'sell_fee'),
    ship: sum(lines, 'sell_ship'),
    settle,
    vat: sum(lines, 'vat'),
    net,
    margin_rate: percentOf(net, cost),
    net_pre_vat: settle - cost,
    margin_rate_pre_vat: percentOf(settle - cost, cost),
  };
};

/** By the first so many letters of the day of sale, the latest first. */
const periodsOf = (lines: LedgerItem[], letters: number) =>
  Object.entries(Object.groupBy(lines, ({ sell_date }) => sell_date?.slice(0, letters) ?? ''))
    .map(([period, some]) => periodOf(period, some!))
    .sort((one, other) => other.period.localeCompare(one.period));

const platformSums = (lines: LedgerItem[]): PlatformSums => {
  const { count, sales, fees, net } = periodOf('', lines);
  return { count, sales, fees, net };
};

/** `bought` is what was bought in the same period, sold or not: its tax comes back to a general taxpayer. */
export const settlementOf = (sold: LedgerItem[], bought: LedgerItem[], tax: ErpSettings) => {
  const { sales, fees, ship, cost, vat, count, period, ...sums } = periodOf('', sold);
  const payable =
    tax.tax_type === 'general' ? Math.round(vat + taxIn(cost) - taxIn(sum(bought, 'cost'))) : vat;
  const byPlatform = Object.groupBy(sold, ({ sell_platform }) => sell_platform ?? 'other');
  return {
    tax_type: tax.tax_type,
    fee_ready: sold.every(({ sell_fee }) => sell_fee != null),
    daily: periodsOf(sold, 10),
    monthly: periodsOf(sold, 7),
    summary: {
      ...sums,
      sales,
      sell_fees: fees,
      sell_ship: ship,
      sold_cost: cost,
      sold_vat: vat,
      vat: { payable },
      platforms: Object.fromEntries(
        Object.entries(byPlatform).map(([platform, lines]) => [platform, platformSums(lines)]),
      ),
    },
  };
};
