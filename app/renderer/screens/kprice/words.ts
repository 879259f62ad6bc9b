import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  'KREAM에 올려 둔 판매 가격을, 정해 둔 하한가와 상한가 안에서 시세에 맞춰요.': [
    '在您设定的最低价和最高价之间，让KREAM上的卖价跟随行情。',
    'Keeps your KREAM asks in line with the market, between the lowest and highest price you set.',
    'KREAMの出品価格を、決めた下限と上限の間で相場に合わせます。',
  ],
};
