/*
 * Holds the home screen's texts in three further languages, keyed by the Korean wording. The
 * Korean strings set in the ranking cards, their notes and the reload line reappear here as keys,
 * with a placeholder where the code inserts a value. The table has no logic and no state, so its
 * one tie to the screen is the exact spelling of those keys. A Korean sentence changed in the
 * screen's code therefore needs the same change here, down to spaces, full stops and the single
 * character '…'.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each entry lists Chinese, English and Japanese, in that order, and position alone tells them
 * apart. The placeholder {n} stands for a bare number, as in the minutes to wait, and {s} for
 * other inserted text, such as a time or a formatted amount; a translation keeps the placeholder
 * of its key. Texts built from two parts have an entry for each: '최근 일주일 기준' is covered by '{s}
 * 기준' and '최근 일주일'. The three translations of '{s} 기준' are just '{s}', because the period reads
 * well there without a suffix.
 */
export const WORDS: Words = {
  '아직 읽지 않았어요': ['尚未读取', 'Not read yet', 'まだ読み込んでいません'],
  '읽는 중…': ['读取中…', 'Reading…', '読み込み中…'],
  '마지막 갱신 {s}': ['上次更新 {s}', 'Updated {s}', '最終更新 {s}'],
  '방금 읽었어요. {n}분 뒤에 다시 새로고침할 수 있어요.': [
    '刚刚读取过。{n}分钟后可以再次刷新。',
    'Just updated. You can refresh again in {n} min.',
    '読み込んだばかりです。{n}分後にまた更新できます。',
  ],

  // First steps
  '여기부터 시작하세요': ['从这里开始', 'Start here', 'まずはここから'],
  '쇼핑몰 가격과 KREAM·POIZON 시세를 비교해, 팔면 얼마가 남는지 사이즈마다 알려 드려요.': [
    '比较商城价格和KREAM、POIZON行情，告诉您每个尺码卖掉能赚多少。',
    'Pelvane compares mall prices with KREAM and POIZON and shows your profit for each size.',
    'モールの価格とKREAM・POIZONの相場を比べ、売るといくら残るかをサイズごとに知らせます。',
  ],
  '쇼핑몰과 마켓에 로그인해 두세요': [
    '登录您的商城和转卖平台',
    'Log in to your malls and markets',
    'モールとマーケットにログイン',
  ],
  '내 쿠폰과 등급 할인까지 넣은 진짜 매입가를 읽을 수 있어요.': [
    '这样就能读到计入您的优惠券和等级折扣的真实进货价。',
    'This lets Pelvane read your real buy price, with your own coupons and member discounts.',
    '自分のクーポンや会員割引まで入れた、本当の仕入れ値が分かります。',
  ],
  완료: ['已完成', 'Done', '完了'],
  '플랫폼 로그인 열기': ['打开平台登录', 'Open Platform logins', 'ログイン管理を開く'],
  '내 수수료를 맞춰 두세요': ['设置您的手续费', 'Set your fees', '自分の手数料を設定'],
  'KREAM 등급과 POIZON 수수료율에 따라 남는 돈이 달라져요.': [
    '到手利润取决于KREAM等级和POIZON费率。',
    'What you keep depends on your KREAM level and POIZON fee rate.',
    'KREAMのランクとPOIZONの手数料率で、手元に残る額が変わります。',
  ],
  '설정 열기': ['打开设置', 'Open Settings', '設定を開く'],

  // Rankings and finds
  '오늘의 수익 후보 TOP 10': ['今日潜力款 TOP 10', "Today's top 10 profit picks", '今日の利益商品 TOP 10'],
  '아직 후보가 없어요. 개별 상품 소싱에서 조회한 상품 중 순수익이 나는 상품이 여기에 모여요.': [
    '还没有潜力款。单件选品中查过且有净利润的商品会汇总到这里。',
    'No picks yet. Products with a net profit that you look up in Manual sourcing appear here.',
    'まだありません。個別リサーチで調べた商品のうち、純利益の出るものがここに集まります。',
  ],
  'KREAM 인기 검색어': ['KREAM热搜', 'KREAM: top searches', 'KREAM 人気ワード'],
  'KREAM 많이 산 상품': ['KREAM热销商品', 'KREAM: best sellers', 'KREAM 売れ筋'],
  'POIZON 검색량 랭킹': ['POIZON搜索排行', 'POIZON: most searched', 'POIZON 検索ランキング'],
  'POIZON 인기 상품': ['POIZON热门商品', 'POIZON: popular', 'POIZON 人気商品'],
  '아직 읽은 값이 없어요.': ['还没有数据。', 'Nothing read yet.', 'まだデータがありません。'],
  '읽는 중이에요…': ['正在读取…', 'Reading…', '読み込んでいます…'],
  전체보기: ['查看全部', 'See all', 'すべて見る'],
  '개별 상품 소싱 열기': ['打开单件选品', 'Open Manual sourcing', '個別リサーチを開く'],
  '수익 후보를 불러오지 못했어요.': [
    '未能加载潜力款。',
    "Couldn't load the profit picks.",
    '利益商品を読み込めませんでした。',
  ],
  '수수료 미설정: 기본 수수료로 계산': [
    '未设置手续费：按默认手续费计算',
    'Fees not set: calculated with default fees',
    '手数料が未設定: 標準の手数料で計算',
  ],
  '내 수수료 설정으로 계산': ['按您的手续费计算', 'Calculated with your fees', '自分の手数料で計算'],
  '최근 24시간': ['最近24小时', 'last 24 hours', '直近24時間'],
  '매입 {s}': ['进货 {s}', 'Buy at {s}', '仕入れ {s}'],
  'KREAM 판매 시': ['在KREAM卖出', 'sold on KREAM', 'KREAMで販売時'],
  'POIZON 판매 시': ['在POIZON卖出', 'sold on POIZON', 'POIZONで販売時'],
  'KREAM 총 판매 {s}': ['KREAM总成交{s}', 'KREAM total sales {s}', 'KREAM総販売{s}'],
  'POIZON 30일 판매 {s}': ['POIZON 30天{s}', 'POIZON 30-day sales {s}', 'POIZON 30日{s}'],
  '상품 화면의 총 거래량(전체 기간)': [
    '商品页的总成交量（全部时间）',
    'total trades on the product page (all time)',
    '商品ページの総取引数(全期間)',
  ],
  '최근 30일 글로벌 판매량': [
    '近30天全球销量',
    'worldwide sales in the last 30 days',
    '直近30日の全世界販売数',
  ],
  'KREAM, POIZON 항목을 누르면 데이터를 확인할 수 있습니다.': [
    '点击KREAM、POIZON的条目即可查看数据。',
    'Click a KREAM or POIZON item to see its data.',
    'KREAM、POIZONの項目を押すとデータを確認できます。',
  ],
  '접근 제한이 감지되어 멈췄어요(우회하지 않아요).': [
    '检测到访问受限，已停止（不会绕过）。',
    "Stopped at an access limit (we don't bypass this).",
    'アクセス制限を検知して停止しました(回避はしません)。',
  ],
  'POIZON 로그인이 필요해요. 플랫폼 로그인에서 로그인해 주세요.': [
    '需要登录POIZON。请在平台登录中登录。',
    'Please log in to POIZON under Platform logins.',
    'POIZONへのログインが必要です。ログイン管理でログインしてください。',
  ],
  'POIZON을 플랫폼 로그인에서 연동하면 보여요.': [
    '在平台登录中连接POIZON后即可查看。',
    'Link POIZON under Platform logins to see this.',
    'ログイン管理でPOIZONを連携すると表示されます。',
  ],
  'POIZON을 먼저 플랫폼 로그인에서 연동해 주세요.': [
    '请先在平台登录中连接POIZON。',
    'Link POIZON under Platform logins first.',
    '先にログイン管理でPOIZONを連携してください。',
  ],
  '화면을 열지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能打开页面。请稍后再试。',
    "Couldn't open the page. Please try again in a moment.",
    '画面を開けませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 인기 검색어를 읽지 못했어요.': [
    '未能读取KREAM热搜。',
    "Couldn't read KREAM's top searches.",
    'KREAMの人気ワードを読めませんでした。',
  ],
  'KREAM 인기 상품을 읽지 못했어요.': [
    '未能读取KREAM热销商品。',
    "Couldn't read KREAM's best sellers.",
    'KREAMの売れ筋を読めませんでした。',
  ],
  'POIZON 랭킹을 읽지 못했어요.': [
    '未能读取POIZON排行。',
    "Couldn't read POIZON's ranking.",
    'POIZONのランキングを読めませんでした。',
  ],
  '{s} 기준': ['{s}', '{s}', '{s}'],
  '최근 하루': ['最近一天', 'last day', '直近1日'],
  '최근 일주일': ['最近一周', 'last week', '直近1週間'],
  '최근 한 달': ['最近一个月', 'last month', '直近1か月'],
  '거래 {s}': ['成交{s}', 'trades {s}', '取引{s}'],
  '검색 {s}': ['搜索{s}', 'searches {s}', '検索{s}'],
  '입찰 {s}': ['卖单{s}', 'asks {s}', '出品{s}'],
  '평균 {s}': ['平均{s}', 'avg. {s}', '平均{s}'],
  '최저 {s}': ['最低{s}', 'lowest {s}', '最安{s}'],
};
