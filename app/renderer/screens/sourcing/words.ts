import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '쇼핑몰 화면': ['商城页面', 'Mall page', 'モールの画面'],
  뒤로: ['后退', 'Back', '戻る'],
  앞으로: ['前进', 'Forward', '進む'],
  처음으로: ['返回首页', 'Start page', '最初の画面'],
  '소싱 플랫폼': ['选品平台', 'Sourcing platforms', 'リサーチ先'],
  주소: ['网址', 'Address', 'アドレス'],
  '쇼핑몰 이름이나 주소를 입력하세요': [
    '输入商城名称或网址',
    'Type a mall name or address',
    'モール名かURLを入力',
  ],
  이동: ['前往', 'Go', '移動'],
  '선택한 상품 상세': ['所选商品详情', 'Selected product', '選んだ商品の詳細'],
  '선택한 상품이 없어요': ['没有选择商品', 'No product selected', '商品が選ばれていません'],
  '[소싱 플랫폼]에서 쇼핑몰을 골라 상품을 둘러보세요. 고른 상품의 시세와 예상 순수익이 여기에 나와요.': [
    '在[选品平台]中选择商城浏览商品。所选商品的行情和预计净利润会显示在这里。',
    'Choose a mall under [Sourcing platforms] and look around. The market prices and net margin of your product appear here.',
    '[リサーチ先]からモールを選んで商品を見てください。選んだ商品の相場と予想純利益がここに出ます。',
  ],
};
