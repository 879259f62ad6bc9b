import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '아직 읽지 않았어요': ['尚未读取', 'Not read yet', 'まだ読み込んでいません'],
  '읽는 중…': ['读取中…', 'Reading…', '読み込み中…'],
  '마지막 확인 {s}': ['上次检查 {s}', 'Last checked {s}', '最終確認 {s}'],
  '방금 읽었어요. {n}분 뒤에 다시 새로고침할 수 있어요.': [
    '刚刚读取过。{n}分钟后可以再次刷新。',
    'Just read. You can refresh again in {n} min.',
    '読み込んだばかりです。{n}分後にまた更新できます。',
  ],

  // The banner
  광고: ['广告', 'Ad', '広告'],
  '{n}번째 광고': ['第{n}条广告', 'Ad {n}', '広告{n}枚目'],
  '광고 문의': ['广告咨询', 'Advertise here', '広告掲載'],
  '1:1 채팅': ['1对1聊天', '1:1 chat', '1:1チャット'],
  '시세 이야기, 혼자 보지 마세요': [
    '行情大家一起聊',
    'Talk prices with other resellers',
    '相場の話は、みんなで',
  ],
  '리셀하는 사람들이 모인 오픈채팅방에서 소식을 나눠요': [
    '来转卖玩家的公开聊天群，交换最新消息',
    'News and tips in our open chat room',
    'リセラーが集まるオープンチャットで情報交換',
  ],
  '오픈채팅방 열기': ['打开聊天群', 'Open the chat', 'チャットを開く'],
  '포장 용품, 떨어지기 전에': ['包材快用完了？', 'Running low on boxes?', '梱包材が切れる前に'],
  '누르면 쿠팡에서 바로 볼 수 있어요': [
    '点击即可在Coupang查看',
    'One press shows them on Coupang',
    '押すとCoupangで見られます',
  ],
  택배박스: ['快递纸箱', 'Boxes', '段ボール箱'],
  박스테이프: ['封箱胶带', 'Tape', '梱包テープ'],
  에어캡: ['气泡膜', 'Bubble wrap', 'プチプチ'],

  // First steps
  '여기부터 시작하세요': ['从这里开始', 'Start here', 'まずはここから'],
  '쇼핑몰 가격과 KREAM·POIZON 시세를 비교해, 팔면 얼마가 남는지 사이즈마다 알려 드려요.': [
    '比较商城价格和KREAM、POIZON行情，告诉您每个尺码卖掉能赚多少。',
    'Pelvane compares mall prices with KREAM and POIZON and tells you what each size would leave you.',
    'モールの価格とKREAM・POIZONの相場を比べ、売るといくら残るかをサイズごとに知らせます。',
  ],
  '쇼핑몰과 마켓에 로그인해 두세요': [
    '登录您的商城和市场',
    'Log in to your malls and markets',
    'モールとマーケットにログイン',
  ],
  '내 쿠폰과 등급 할인까지 넣은 진짜 매입가를 읽을 수 있어요.': [
    '这样就能读到计入您的优惠券和等级折扣的真实进货价。',
    'Then it reads your real buy price, with your own coupons and member discounts.',
    '自分のクーポンや会員割引まで入れた、本当の仕入れ値が分かります。',
  ],
  완료: ['已完成', 'Done', '完了'],
  '플랫폼 로그인 열기': ['打开平台登录', 'Open platform logins', 'ログイン管理を開く'],
  '내 수수료를 맞춰 두세요': ['设置您的手续费', 'Set your fees', '自分の手数料を設定'],
  'KREAM 등급과 POIZON 수수료율에 따라 남는 돈이 달라져요.': [
    '到手利润取决于KREAM等级和POIZON费率。',
    'What you keep depends on your KREAM level and your POIZON rate.',
    'KREAMのランクとPOIZONの手数料率で、手元に残る額が変わります。',
  ],
  '설정 열기': ['打开设置', 'Open settings', '設定を開く'],

  // Rankings and finds
  '오늘의 수익 후보 TOP 10': ['今日潜力款 TOP 10', "Today's top 10 profit picks", '今日の利益商品 TOP 10'],
  '아직 후보가 없어요. 개별 상품 소싱에서 조회한 상품 중 순수익이 나는 상품이 여기에 모여요.': [
    '还没有潜力款。单件选品中查过且有净利润的商品会汇总到这里。',
    'No picks yet. Products you look up under Manual sourcing appear here when they leave a margin.',
    'まだありません。個別リサーチで調べた商品のうち、純利益の出るものがここに集まります。',
  ],
  'KREAM 인기 검색어': ['KREAM热搜', 'KREAM: top searches', 'KREAM 人気ワード'],
  'KREAM 많이 산 상품': ['KREAM热销商品', 'KREAM: best sellers', 'KREAM 売れ筋'],
  'POIZON 검색량 랭킹': ['POIZON搜索排行', 'POIZON: most searched', 'POIZON 検索ランキング'],
  'POIZON 인기 상품': ['POIZON热门商品', 'POIZON: popular', 'POIZON 人気商品'],
  '아직 읽은 값이 없어요.': ['还没有数据。', 'Nothing read yet.', 'まだデータがありません。'],
};
