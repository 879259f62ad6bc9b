import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '보관판매로 맡길 상품을 모아 KREAM에 한 번에 신청해요.': [
    '汇总要寄售的商品，一次向KREAM提交申请。',
    'Gathers what you want to store at KREAM and sends the requests in one go.',
    'KREAMに預けて売る商品をまとめて申請します。',
  ],
};
