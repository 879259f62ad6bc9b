import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  'KREAM에 올려 둔 판매 입찰을 골라 한 번에 지워요.': [
    '选择KREAM上的卖单，一次删除。',
    'Pick from your asks on KREAM and delete them in one go.',
    'KREAMに出した出品を選んで、まとめて削除します。',
  ],
};
