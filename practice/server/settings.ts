/** Fee, sourcing and tax settings, and what the fees leave of a price. */
import {
  type ErpSettings,
  type FeePresets,
  type FeeSettings,
  type FeesAnswer,
  type FeesPreviewAnswer,
  type FeesPreviewBody,
  type NetMargin,
  PATHS,
  type ProfitCandidate,
  type SourcingSettings,
} from '../../app/contract/server.ts';
import { DEMO } from './accounts.ts';
import { type Account, type Area, type Office, perAccount, Refusal } from './call.ts';

const DAY_MS = 86_400_000;

const PRESETS: FeePresets = {
  poizon: { min_fee: 15_000, rate: 10, max_fee: 45_000 },
  kream: {
    grades: {
      L1: { fixed_fee: 2500, rate: 6.6, max_fee: 300_000 },
      L2: { fixed_fee: 2500, rate: 6.05, max_fee: 300_000 },
      L3: { fixed_fee: 2500, rate: 5.5, max_fee: 300_000 },
      L4: { fixed_fee: 2500, rate: 4.95, max_fee: 300_000 },
      L5: { fixed_fee: 2500, rate: 4.4, max_fee: 300_000 },
    },
  },
};

const newFees = ({ email }: Account): FeesAnswer => {
  const { fixed_fee, rate, max_fee } = PRESETS.kream.grades.L1;
  const { poizon } = PRESETS;
  const known = email === DEMO.email;
  const settings: FeeSettings = {
    kream_grade: 'L1',
    kream_fixed_fee: fixed_fee,
    kream_rate: rate,
    kream_max_fee: max_fee,
    poizon_min_fee: poizon.min_fee,
    poizon_rate: poizon.rate,
    poizon_max_fee: poizon.max_fee,
    poizon_vat_refund: false,
    kream_rec_min_trades: known ? 100 : null,
    kream_rec_min_margin: known ? 10_000 : null,
    poizon_rec_basis: 'global',
    poizon_rec_global_min: known ? 300 : null,
    poizon_rec_kr_min: null,
    poizon_rec_min_margin: known ? 10_000 : null,
  };
  return { settings, presets: PRESETS, ready: known };
};

const margin = (buy: number, receives: number, ready: boolean): NetMargin => ({
  ready,
  net_margin: Math.round(receives - buy),
  margin_rate: Math.round(((receives - buy) / buy) * 1000) / 10,
});

/** What each market keeps of a price. */
export const FEES = {
  kream: (sell: number, fees: FeeSettings) =>
    Math.min(fees.kream_fixed_fee + (sell * Number(fees.kream_rate)) / 100, fees.kream_max_fee),
  poizon: (sell: number, fees: FeeSettings) =>
    Math.min(Math.max((sell * Number(fees.poizon_rate)) / 100, fees.poizon_min_fee), fees.poizon_max_fee),
};

export const kreamMargin = (buy: number, sell: number, { settings: fees, ready }: FeesAnswer) =>
  margin(buy, sell - FEES.kream(sell, fees), ready);

/** Goods that leave the country bring back the tax that was paid for them. */
export const poizonMargin = (buy: number, sell: number, { settings: fees, ready }: FeesAnswer) =>
  margin(buy, sell - FEES.poizon(sell, fees) + (fees.poizon_vat_refund ? buy / 11 : 0), ready);

export const settingsOffice = ({ clock }: Office) => {
  const fees = perAccount(newFees, 'fees');
  const sourcing = perAccount(
    ({ email }): SourcingSettings => ({
      include_brands: [],
      exclude_brands: email === DEMO.email ? ['무신사 스탠다드', '탑텐'] : [], // noi18n
      pay_discount: true,
    }),
    'sourcing',
  );
  const tax = perAccount(
    ({ email }): ErpSettings => ({
      tax_type: email === DEMO.email ? 'general' : null,
      simple_rate: '15',
    }),
    'tax',
  );
  /** The products of single lookups, the last first. */
  const looked = perAccount((): (FeesPreviewBody & { at: number })[] => [], 'looked');

  const judge = (account: Account, body: FeesPreviewBody) => {
    const { buy_price: buy, kream_sell_price, poizon_sell_price } = body;
    const own = fees(account);
    const kream = kream_sell_price ? kreamMargin(buy, kream_sell_price, own) : undefined;
    const poizon = poizon_sell_price ? poizonMargin(buy, poizon_sell_price, own) : undefined;
    const best: ProfitCandidate['best'] =
      (poizon?.net_margin ?? -Infinity) > (kream?.net_margin ?? -Infinity) ? 'poizon' : 'kream';
    return { kream, poizon, best, best_margin: (best === 'kream' ? kream : poizon)?.net_margin ?? 0 };
  };

  const preview = (account: Account, body: FeesPreviewBody): FeesPreviewAnswer => {
    if (!(body.buy_price > 0)) throw new Refusal(400, 'NO_PRICE', '매입가가 없어요.');
    if (body.candidate) {
      const { model_no } = body.candidate;
      const others = looked(account).filter(({ candidate }) => candidate!.model_no !== model_no);
      looked(account).splice(0, Infinity, { ...body, at: clock.now() }, ...others);
    }
    const { kream, poizon, best } = judge(account, body);
    return { kream, poizon, better: best };
  };

  /** Those of the last day, with the fees that the user has set by now. */
  const candidates = (account: Account) =>
    looked(account)
      .filter(({ at }) => clock.now() - at < DAY_MS)
      .map(body => {
        const { best, best_margin } = judge(account, body);
        return { ...body.candidate, buy_price: body.buy_price, best, best_margin } as ProfitCandidate;
      });

  const calls: Area = {
    own: {
      [PATHS.fees]: ({ account }) => fees(account),
      [`PUT ${PATHS.fees}`]: ({ account, body }) =>
        Object.assign(fees(account), { settings: body, ready: true }),
      [`POST ${PATHS.feesPreview}`]: ({ account, body }) => preview(account, body),
      [PATHS.sourcing]: ({ account }) => ({ settings: sourcing(account) }),
      [`PUT ${PATHS.sourcing}`]: ({ account, body }) => ({
        settings: Object.assign(sourcing(account), body),
      }),
      [PATHS.erpSettings]: ({ account }) => ({ settings: tax(account) }),
      [`PUT ${PATHS.erpSettings}`]: ({ account, body }) => ({ settings: Object.assign(tax(account), body) }),
    },
  };
  return { calls, fees, sourcing, candidates, tax };
};
export type SettingsOffice = ReturnType<typeof settingsOffice>;
