import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '엑셀에 적어 둔 판매 입찰을 KREAM에 한 번에 올려요.': [
    '把Excel里整理好的卖单一次上架到KREAM。',
    'Places all the asks of an Excel file on KREAM in one go.',
    'Excelにまとめた出品を、KREAMに一括で登録します。',
  ],
};
