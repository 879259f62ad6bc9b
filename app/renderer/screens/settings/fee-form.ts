/** The form of the fees and the limits for messages: what stands in it, and what the user made of it. */
import { change } from '../../../contract/change.ts';
import { IS_OTHER_AMOUNT } from '../../../contract/ledger.ts';
import type {
  FeeGrade,
  FeeSettings,
  FeesChange,
  FeesReply,
  MarketUse,
  SavedFees,
} from '../../../contract/page.ts';
import { fmtNum, num } from '../../frame/format.ts';
import { $, el, S } from '../../frame/state.ts';
import { fillAround } from './unsaved.ts';

const FEE_GRADE_KEYS = ['L1', 'L2', 'L3', 'L4', 'L5', 'CUSTOM'] as const satisfies FeeGrade[];

const field = (id: string) => $<HTMLInputElement>(id);
const chosen = (name: string) =>
  document.querySelector<HTMLInputElement>(`#feeForm [name=${name}]:checked`)!.value;
const choose = (name: string, value: string) => {
  document.querySelector<HTMLInputElement>(`#feeForm [name=${name}][value=${value}]`)!.checked = true;
};

/** Not a number for `3천` either. What is none stays in its field, so that saving can complain of it. */
const amountIn = (text: string) => (IS_OTHER_AMOUNT.test(text) ? Number.NaN : num(text));

export function bindFeeForm(): void {
  $('feeGrade').append(...FEE_GRADE_KEYS.map(gradeOption));
  $('feeGrade').addEventListener('change', paintKream);
  for (const id of ['feeFixed', 'feeRate']) field(id).addEventListener('input', onKreamEdit);
  for (const id of ['pzMin', 'pzRate']) field(id).addEventListener('input', paintThreshold);
  for (const id of ['useKream', 'usePoizon']) field(id).addEventListener('change', paintUse);
  for (const radio of document.querySelectorAll('#feeForm [name=recBasis]')) {
    radio.addEventListener('change', () => S.fees && fillSales(S.fees.settings));
  }
  for (const money of document.querySelectorAll<HTMLInputElement>('#feeForm [data-money]')) {
    money.addEventListener('change', () => {
      money.value = fmtNum(amountIn(money.value)) || money.value;
      paintThreshold();
    });
  }
  for (const limit of document.querySelectorAll<HTMLInputElement>('#feeForm [data-limit]')) {
    limit.addEventListener('change', () => (limit.value = fmtNum(amountIn(limit.value)) || limit.value));
  }
}

/** The form would save over what it does not know, so there is nothing to change or save before it is filled. */
export function forgetFees(): void {
  S.fees = null;
  allowFees(false);
  // What stands in it was another account's.
  $<HTMLFormElement>('feeForm').reset();
  setUse(S.use);
  $('feeNew').hidden = true;
}

function allowFees(known: boolean): void {
  $<HTMLFieldSetElement>('feeFields').disabled = !known;
  $<HTMLButtonElement>('feeSave').disabled = !known;
}

export function fillFees(reply: FeesReply): void {
  S.fees = reply;
  fillSaved(reply);
  allowFees(true);
}

/** Saved here or on the phone. */
export function renewFees(news: SavedFees): void {
  S.basis = news.poizonBasis;
  S.use = news.use;
  const known = S.fees;
  if (!known) return;
  change(known, news);
  fillAround(() => fillSaved(known));
  // A grade that is chosen and not saved keeps its own fees.
  if (presetOf(grade())) paintKream();
  paintThreshold();
  paintUse();
}

function fillSaved({ settings, presets, poizonBasis, use, feeReady }: FeesReply): void {
  field('feeGrade').value = settings.kream_grade || 'L1';
  paintKream();
  field('pzMin').value = fmtNum(settings.poizon_min_fee ?? presets.poizon.min_fee);
  field('pzRate').value = rateText(settings.poizon_rate ?? presets.poizon.rate);
  field('pzMax').value = fmtNum(settings.poizon_max_fee ?? presets.poizon.max_fee);
  paintThreshold();
  S.basis = poizonBasis;
  choose('basis', S.basis);
  choose('vat', settings.poizon_vat_refund === true ? 'on' : 'off');
  setUse(use);
  fillRec(settings);
  $('feeNew').hidden = feeReady;
}

// ---- KREAM ------------------------------------------------------------------------------------------------

function gradeOption(key: FeeGrade): HTMLElement {
  const option = el('option', '', gradeLabel(key));
  option.value = key;
  return option;
}

function gradeLabel(key: FeeGrade): string {
  if (key === 'L1') return 'LV.1(기본)';
  return key === 'CUSTOM' ? '직접 입력' : `LV.${key.slice(1)}`;
}

const rateText = (rate: number | string) => String(Number(rate));

const grade = () => field('feeGrade').value as FeeGrade;
const presetOf = (key: FeeGrade) => (key === 'CUSTOM' ? undefined : S.fees?.presets.kream.grades[key]);

function paintKream(): void {
  if (!S.fees) return;
  const { kream_fixed_fee, kream_rate } = S.fees.settings;
  const { fixed_fee, rate } = presetOf(grade()) ?? { fixed_fee: kream_fixed_fee, rate: kream_rate };
  field('feeFixed').value = fmtNum(fixed_fee);
  field('feeRate').value = rateText(rate);
}

/** A grade has fees of its own: others are the user's. */
function onKreamEdit(): void {
  const preset = presetOf(grade());
  if (!preset) return;
  const same =
    amountIn(field('feeFixed').value) === preset.fixed_fee && Number(typedRate('feeRate')) === preset.rate;
  if (!same) field('feeGrade').value = 'CUSTOM';
}

// ---- POIZON -----------------------------------------------------------------------------------------------

/** `2,5` is no 25: its comma stays, and with it the text is no rate. */
const typedRate = (id: string) => field(id).value.replace(/[^\d.,]/g, '');

/** Up to this price the fixed fee is more than the rate would bring. */
function paintThreshold(): void {
  const [fixed, rate] = [amountIn(field('pzMin').value), Number(typedRate('pzRate'))];
  field('pzLimit').value = rate > 0 ? fmtNum(Math.round(fixed / (rate / 100))) : '';
}

// ---- the markets to compare with --------------------------------------------------------------------------

export function setUse(use: MarketUse): void {
  S.use = use;
  field('useKream').checked = use.kream;
  field('usePoizon').checked = use.poizon;
  paintUse();
}

function paintUse(): void {
  $('kreamBox').classList.toggle('off', !field('useKream').checked);
  $('poizonBox').classList.toggle('off', !field('usePoizon').checked);
}

// ---- limits for messages ----------------------------------------------------------------------------------

function fillRec(settings: FeeSettings): void {
  field('kreamTrades').value = fmtNum(settings.kream_rec_min_trades);
  field('kreamMargin').value = fmtNum(settings.kream_rec_min_margin);
  field('poizonMargin').value = fmtNum(settings.poizon_rec_min_margin);
  choose('recBasis', settings.poizon_rec_basis === 'kr' ? 'kr' : 'global');
  fillSales(settings);
}

/** Worldwide and Korean sales have a limit each. */
function fillSales({ poizon_rec_kr_min, poizon_rec_global_min }: FeeSettings): void {
  field('poizonSales').value = fmtNum(
    chosen('recBasis') === 'kr' ? poizon_rec_kr_min : poizon_rec_global_min,
  );
}

/** None for an empty field; not a number for one that holds anything else. */
const limit = (id: string) => (field(id).value.trim() ? amountIn(field(id).value) : null);

// ---- what the user made of it -----------------------------------------------------------------------------

const isRate = (text: string) => /^\d{1,3}(\.\d{1,4})?$/.test(text) && Number(text) <= 100;

/** The change to save, or what the user still has to put right. */
export function readFees(): FeesChange | string {
  const [poizonMin, poizonMax] = [amountIn(field('pzMin').value), amountIn(field('pzMax').value)];
  const poizonRate = typedRate('pzRate');
  if (Number.isNaN(poizonMin + poizonMax) || !isRate(poizonRate)) {
    return 'POIZON 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)';
  }
  if (poizonMin > poizonMax) return '고정 수수료가 최대 수수료보다 클 수 없어요.';
  const use = { kream: field('useKream').checked, poizon: field('usePoizon').checked };
  if (!use.kream && !use.poizon) return 'KREAM·POIZON 중 하나는 시세비교를 켜 두어야 해요.';

  const [kreamFixed, kreamRate] = [amountIn(field('feeFixed').value), typedRate('feeRate')];
  const isCustom = grade() === 'CUSTOM';
  if (isCustom && (Number.isNaN(kreamFixed) || !isRate(kreamRate))) {
    return 'KREAM 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)';
  }
  const rec = {
    kreamTrades: limit('kreamTrades'),
    kreamMargin: limit('kreamMargin'),
    poizonBasis: chosen('recBasis') as FeeSettings['poizon_rec_basis'],
    poizonSales: limit('poizonSales'),
    poizonMargin: limit('poizonMargin'),
  };
  if (Object.values(rec).some(Number.isNaN)) {
    return '통과 기준 칸에는 숫자만 넣어 주세요. (비워 두면 미설정)';
  }

  return {
    grade: grade(),
    ...(isCustom && { kreamFixed, kreamRate }),
    poizonMin,
    poizonRate,
    poizonMax,
    basis: chosen('basis') as FeesReply['poizonBasis'],
    vat: chosen('vat') === 'on',
    use,
    rec,
  };
}

/** As a change that changes nothing, whatever stands in the form: for what is saved together with them. */
export function savedFees({ settings, presets, poizonBasis }: FeesReply): FeesChange {
  return {
    grade: settings.kream_grade || 'L1',
    poizonMin: settings.poizon_min_fee ?? presets.poizon.min_fee,
    poizonRate: rateText(settings.poizon_rate ?? presets.poizon.rate),
    poizonMax: settings.poizon_max_fee ?? presets.poizon.max_fee,
    basis: poizonBasis,
    vat: settings.poizon_vat_refund === true,
  };
}
