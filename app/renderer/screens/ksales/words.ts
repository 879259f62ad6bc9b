/*
 * Gives one Korean sentence its wording in Chinese, English and Japanese.
 */
import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  'KREAM 판매내역을 모아 정산 금액을 기간별로 보여 드려요.': [
    '汇总KREAM销售记录，按时间段显示结算金额。',
    'Gathers your KREAM sales and shows the payouts of any period.',
    'KREAMの販売履歴を集め、精算額を期間ごとに表示します。',
  ],
};
