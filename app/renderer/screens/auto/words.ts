import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '쇼핑몰 목록 페이지를 추가해 두면 상품을 차례로 확인하고, 남는 사이즈만 텔레그램으로 알려 드려요.': [
    '添加商城的列表页后，会依次查看商品，只把有利润的尺码发到Telegram。',
    'Add the list pages of your malls: it checks product after product and sends you only the sizes that pay, on Telegram.',
    'モールの一覧ページを追加しておくと、商品を順に調べ、利益の出るサイズだけTelegramで知らせます。',
  ],
};
