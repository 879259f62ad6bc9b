import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '쇼핑몰 화면': ['商城页面', 'Mall page', 'モールの画面'],
  뒤로: ['后退', 'Back', '戻る'],
  앞으로: ['前进', 'Forward', '進む'],
  처음으로: ['回到首页', 'Start page', '最初のページ'],
  '소싱 플랫폼': ['选品平台', 'Sourcing platforms', 'リサーチ先'],
  주소: ['网址', 'Address', 'URL'],
  '쇼핑몰 이름이나 주소를 입력하세요': [
    '输入商城名称或网址',
    'Type a mall name or address',
    'モール名かURLを入力',
  ],
  이동: ['前往', 'Go', '移動'],
  '선택한 상품 상세': ['所选商品详情', 'Selected product', '選んだ商品の詳細'],
  '선택한 상품이 없어요': ['没有选择商品', 'No product selected', '商品が選ばれていません'],
  '쇼핑몰은 지금도 둘러볼 수 있어요. 시세와 예상 순수익은 아직 준비 중이에요. 업데이트되면 여기에 나와요.': [
    '现在就可以浏览商城。行情和预计净利润还在准备中，更新后会显示在这里。',
    "You can browse the malls now. Market prices and net margins aren't ready yet; an update brings them here.",
    'モールは今すぐ見られます。相場と予想純利益はただいま準備中です。アップデートでここに出るようになります。',
  ],

  // Why a market is not read
  '접근이 막혀 잠시 쉬고 있어요': [
    '访问受限，正在暂停一会儿',
    'Access was blocked, so it is resting for a while',
    'アクセスが制限されたため、しばらく休んでいます',
  ],

  // What the address field answers
  '쇼핑몰 이름이나 주소를 입력해 주세요.': [
    '请输入商城名称或网址。',
    'Type a mall name or address.',
    'モール名かURLを入力してください。',
  ],
  'http나 https로 시작하는 웹 주소만 열 수 있어요.': [
    '只能打开以http或https开头的网址。',
    'Only addresses that start with http or https can be opened.',
    'httpかhttpsで始まるURLだけ開けます。',
  ],
  '쇼핑몰 화면을 준비하고 있어요. 잠시 뒤 다시 눌러 주세요.': [
    '正在准备商城页面。请稍后再试。',
    'The mall page is getting ready. Please try again shortly.',
    'モールの画面を準備しています。しばらくしてからもう一度押してください。',
  ],
  '자동 소싱이 이 화면을 쓰고 있어요. 멈춘 뒤 다시 눌러 주세요.': [
    '自动选品正在使用此页面。请停止后再试。',
    'Auto sourcing is using this page. Stop it, then try again.',
    '自動リサーチがこの画面を使っています。止めてからもう一度押してください。',
  ],
};
