import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '상품 주소를 붙여 넣으면 사이즈별 재고를 보여 드려요.': [
    '粘贴商品网址，即可查看各尺码库存。',
    'Paste a product address to see the stock of each size.',
    '商品のURLを貼ると、サイズごとの在庫を表示します。',
  ],
};
