import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '도매 단가표를 불러오면 KREAM·POIZON에서 상품마다 얼마가 남는지 계산해요.': [
    '导入批发价目表，即可计算每件商品在KREAM、POIZON能赚多少。',
    'Load a wholesale price list to see what each product would leave you on KREAM and POIZON.',
    '卸売の単価表を読み込むと、KREAM・POIZONで商品ごとにいくら残るかを計算します。',
  ],
};
