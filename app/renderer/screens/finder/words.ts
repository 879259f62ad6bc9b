import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '상품명이나 품번으로 여러 쇼핑몰의 가격을 한 번에 비교해요.': [
    '输入商品名或货号，一次比较多家商城的价格。',
    'Compares the prices of many malls at once, by name or model no.',
    '商品名か品番で、複数のモールの価格をまとめて比べます。',
  ],
};
