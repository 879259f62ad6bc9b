/** What can be wrong with fees that somebody wants to save. */
import { isRecord } from '../../contract/page/convert.ts';
import type { FeesChange } from '../../contract/page.ts';
import { POIZON_BASIS } from '../core/store.ts';

type Given = { [Field in keyof FeesChange]?: unknown };
/** What the user is told when it does not hold. */
type Rule = [complaint: string, holds: (given: Given) => boolean];

const MOST_WON = 100_000_000;
const MOST_BRAND_TEXT = 2000;
const GRADES: unknown[] = ['L1', 'L2', 'L3', 'L4', 'L5', 'CUSTOM'] satisfies FeesChange['grade'][];
const INVALID = '입력한 값을 다시 확인해 주세요.';

const isAmount = (value: unknown) =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MOST_WON;
const isLimit = (value: unknown) => value === null || isAmount(value);
const isRate = (value: unknown) =>
  typeof value === 'string' && /^\d{1,3}(\.\d{1,4})?$/.test(value) && Number(value) <= 100;
const isYesNo = (value: unknown) => typeof value === 'boolean';
const isBrandText = (value: unknown) => typeof value === 'string' && value.length <= MOST_BRAND_TEXT;

const may =
  (holds: (value: Record<string, unknown>) => boolean) =>
  (value: unknown): boolean =>
    value === undefined || (isRecord(value) && holds(value));

const isUse = may(({ kream, poizon }) => isYesNo(kream) && isYesNo(poizon));
const isBrands = may(({ include, exclude }) => isBrandText(include) && isBrandText(exclude));
const isRec = may(
  ({ poizonBasis, kreamTrades, kreamMargin, poizonSales, poizonMargin }) =>
    (poizonBasis === 'global' || poizonBasis === 'kr') &&
    [kreamTrades, kreamMargin, poizonSales, poizonMargin].every(isLimit),
);

/** In the order in which the user hears of them. */
const RULES: Rule[] = [
  [INVALID, ({ grade, vat }) => GRADES.includes(grade) && isYesNo(vat)],
  [
    INVALID,
    ({ poizonMin, poizonMax, poizonRate }) =>
      isAmount(poizonMin) && isAmount(poizonMax) && isRate(poizonRate),
  ],
  [INVALID, ({ basis }) => POIZON_BASIS.some(known => known === basis)],
  [INVALID, ({ use }) => isUse(use)],
  [
    'KREAM·POIZON 중 하나는 시세비교를 켜 두어야 해요.',
    ({ use }) => !isRecord(use) || use.kream === true || use.poizon === true,
  ],
  ['브랜드 칸을 다시 확인해 주세요.', ({ brands }) => isBrands(brands)],
  [INVALID, ({ payDiscount }) => payDiscount === undefined || isYesNo(payDiscount)],
  ['통과 기준 칸에는 숫자만 넣어 주세요.', ({ rec }) => isRec(rec)],
  [
    'KREAM 수수료 칸에는 숫자만 넣어 주세요.',
    ({ grade, kreamFixed, kreamRate }) =>
      grade !== 'CUSTOM' || kreamFixed === undefined || (isAmount(kreamFixed) && isRate(kreamRate)),
  ],
];

export const flawIn = (given: unknown): string | undefined => {
  if (!isRecord(given)) return INVALID;
  return RULES.find(([, holds]) => !holds(given))?.[0];
};
