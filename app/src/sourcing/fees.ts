/** What the markets take of a sale, and what else decides whether a product is worth telling about. */
import { type FeesChange, type PoizonBasis, refuse, type SavedFees } from '../../contract/page.ts';
import {
  type FeePresets,
  type FeeSettings,
  type FeesAnswer,
  PATHS,
  type SourcingAnswer,
  type SourcingSettings,
} from '../../contract/server.ts';
import * as cache from '../core/local-cache.ts';
import { handle, push } from '../core/requests.ts';
import { authedSoon, badAnswer } from '../core/server-client.ts';
import { getPrefs, marketUse, setPrefs } from '../core/store.ts';
import { features } from '../features.ts';
import { flawIn } from './fee-rules.ts';
import { readLeftOut } from './item-markets.ts';
import { saveList } from './single-list.ts';

const MOST_BRANDS = 60;

/** What is saved takes the place of all settings: without the ones before, nothing may be. */
const read = async <T extends FeesAnswer | SourcingAnswer>(path: string): Promise<T> => {
  const answer = await authedSoon<T>('GET', path);
  if (answer?.settings === undefined) throw badAnswer();
  return answer;
};
const readFees = () => read<FeesAnswer>(PATHS.fees);
const readSourcing = () => read<SourcingAnswer>(PATHS.sourcing);

export const init = () => {
  handle('feesGet', async () => {
    const { settings, presets, ready } = await readFees();
    const sourcing = (await readSourcing().catch(() => null))?.settings;
    return {
      ok: true,
      settings,
      presets,
      feeReady: Boolean(ready),
      poizonBasis: getPrefs().poizonBasis,
      use: marketUse(),
      brands: sourcing ? brandsOf(sourcing) : null,
      payDiscount: sourcing?.pay_discount !== false,
    };
  });

  handle('feesSave', async given => {
    const flaw = flawIn(given);
    if (flaw) return refuse(flaw);
    const change = given as FeesChange;
    const known = await readFees();
    const kream = kreamFees(change, known.presets);
    if (!kream) return refuse('알 수 없는 수수료 등급이에요.');

    // Nothing is saved before all of it is found right.
    const wantsSourcing = change.brands || change.payDiscount !== undefined;
    const sourcing = wantsSourcing ? await saveSourcing(change) : null;
    const fees = { ...known.settings, ...poizonFees(change), ...limits(change), ...kream };
    const { basis: poizonBasis, use } = change;
    const isOther =
      !known.ready || marginsBy(fees, poizonBasis) !== marginsBy(known.settings, getPrefs().poizonBasis);
    const renew = () => isOther && renewLists();
    const { settings, ready } = await authedSoon<FeesAnswer>('PUT', PATHS.fees, fees).catch(error => {
      // They may hold though the answer was lost: whoever saves them again changes nothing.
      renew();
      throw error;
    });
    setPrefs({ poizonBasis, ...(use && { useKream: use.kream, usePoizon: use.poizon }) });
    renew();
    const saved: SavedFees = {
      settings,
      feeReady: Boolean(ready),
      poizonBasis,
      use: marketUse(),
      ...(sourcing && { brands: brandsOf(sourcing) }),
    };
    push('onFees', saved);
    // The panel and its margins go by them.
    saveList();
    readLeftOut();
    return { ok: true, ...saved };
  });
};

// ---- what the fees leave --------------------------------------------------------------------------------

/** All that a margin depends on. The limits only say what becomes of it. */
const marginsBy = (settings: FeeSettings, basis: PoizonBasis) =>
  Object.entries({ ...settings, basis })
    .filter(([name]) => !name.includes('_rec_'))
    .join();

const renewLists = () => {
  features.renewAuto();
  features.renewScan();
};

// ---- what a change makes of the settings ----------------------------------------------------------------

const brandsOf = ({ include_brands: include, exclude_brands: exclude }: SourcingSettings) => ({
  include,
  exclude,
});

const brandsIn = (text: string) =>
  text
    .split(/[,，\r\n]/)
    .map(name => name.trim())
    .filter(Boolean)
    .slice(0, MOST_BRANDS);

const saveSourcing = async ({ brands, payDiscount }: FeesChange) => {
  const settings: SourcingSettings = { ...(await readSourcing()).settings };
  if (brands) {
    settings.include_brands = brandsIn(brands.include);
    settings.exclude_brands = brandsIn(brands.exclude);
  }
  const turns = payDiscount !== undefined && payDiscount !== (settings.pay_discount !== false);
  if (turns) settings.pay_discount = payDiscount;
  await authedSoon('PUT', PATHS.sourcing, settings);
  // Prices found so far were counted the other way.
  if (turns) for (const kind of ['lookup', 'benefit'] as const) cache.clear(kind);
  return settings;
};

const poizonFees = ({ poizonMin, poizonRate, poizonMax, vat }: FeesChange): Partial<FeeSettings> => ({
  poizon_min_fee: poizonMin,
  poizon_rate: poizonRate,
  poizon_max_fee: poizonMax,
  poizon_vat_refund: vat,
});

/** Worldwide and Korean sales keep a limit each, whichever of them counts. */
const limits = ({ rec }: FeesChange): Partial<FeeSettings> | undefined =>
  rec && {
    kream_rec_min_trades: rec.kreamTrades,
    kream_rec_min_margin: rec.kreamMargin,
    poizon_rec_basis: rec.poizonBasis,
    [rec.poizonBasis === 'global' ? 'poizon_rec_global_min' : 'poizon_rec_kr_min']: rec.poizonSales,
    poizon_rec_min_margin: rec.poizonMargin,
  };

/** Nothing for a grade that the server does not know. */
const kreamFees = (change: FeesChange, presets: FeePresets): Partial<FeeSettings> | null => {
  const { grade, kreamFixed, kreamRate } = change;
  if (grade === 'CUSTOM') {
    const typed = kreamFixed !== undefined && { kream_fixed_fee: kreamFixed, kream_rate: kreamRate! };
    return { kream_grade: grade, ...typed };
  }
  const preset = presets?.kream?.grades?.[grade];
  return (
    preset && {
      kream_grade: grade,
      kream_fixed_fee: preset.fixed_fee,
      kream_rate: preset.rate,
      kream_max_fee: preset.max_fee,
    }
  );
};
