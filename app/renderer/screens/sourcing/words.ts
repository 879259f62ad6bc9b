/*
 * Holds the texts of the sourcing screen in other languages: a Korean text is the key, and its
 * value lists the Chinese, English and Japanese ones, in that order. The tables of answer-words.ts
 * and tool-words.ts are merged with the entries written here, so importers need only this one. The
 * keys repeat the Korean that the screen's code shows; the two waiting messages in trades.ts, for
 * example, stand here word for word. A change of wording there has to be made here as well.
 */
import type { Words } from '../../i18n/words.ts';
import { ANSWER_WORDS } from './answer-words.ts';
import { TOOL_WORDS } from './tool-words.ts';

/**
 * The spreads come first, so an entry below replaces one with the same key from either table. A
 * placeholder has to appear in each translation as often as in the key, and where {n} occurs
 * twice, as in the extra charge for a size, the order must stay the same, since nothing else tells
 * the two apart. {n} is the bare number: Korean puts 원 after it, the others ₩ before it. Some keys
 * are pieces of one sentence, so the English for '은 앞으로 그 번호로…' starts with a colon to follow the
 * piece before it.
 */
export const WORDS: Words = {
  ...ANSWER_WORDS,
  ...TOOL_WORDS,
  '쇼핑몰 화면': ['商城页面', 'Mall page', 'モールの画面'],
  뒤로: ['后退', 'Back', '戻る'],
  앞으로: ['前进', 'Forward', '進む'],
  처음으로: ['回到首页', 'Start page', '最初のページ'],
  '소싱 플랫폼': ['商城', 'Malls', 'モール'],
  주소: ['网址', 'Address', 'URL'],
  '쇼핑몰 이름이나 주소를 입력하세요': [
    '输入商城名称或网址',
    'Enter a mall name or address',
    'モール名かURLを入力',
  ],
  이동: ['前往', 'Go', '移動'],
  '선택한 상품 상세': ['所选商品详情', 'Selected product', '選んだ商品の詳細'],
  '선택한 상품이 없어요': ['没有选择商品', 'No product selected', '商品が選ばれていません'],

  // The product
  '브랜드:': ['品牌：', 'Brand:', 'ブランド:'],
  '상품명:': ['商品名：', 'Product:', '商品名:'],
  '모델번호(품번):': ['货号：', 'Model no.:', '品番:'],
  '품번 또는 상품명': ['货号或商品名', 'Model no. or name', '品番または商品名'],
  조회: ['查询', 'Look up', '検索'],
  '이번만 이 품번(또는 상품명)으로 검색해요. 기억하지 않아요.': [
    '仅这一次按此货号（或商品名）查询，不会记住。',
    "Searches with this model no. (or name) just this once. It isn't saved.",
    '今回だけこの品番(または商品名)で検索します。記憶はしません。',
  ],
  '(상품명 없음)': ['（没有商品名）', '(no name)', '(商品名なし)'],
  '(판매 종료된 상품)': ['（已停售的商品）', '(no longer sold)', '(販売終了の商品)'],
  쇼핑몰: ['商城', 'The mall', 'モール'],
  가격: ['价格', 'Price', '価格'],
  예상할인가: ['预计到手价', 'Expected price', '割引後価格'],
  '적용된 할인 내역 보기': ['查看已用优惠', 'Show discounts', '適用された割引を見る'],
  '일부 혜택 미확인': ['部分优惠未确认', 'Some discounts not confirmed', '一部の特典が未確認'],
  '참고 ·': ['参考 ·', 'For reference ·', '参考 ·'],
  '(카드 혜택 포함, 계산에는 안 써요)': [
    '（含信用卡优惠，不用于计算）',
    '(with card discount, not used in the calculation)',
    '(カード特典込み、計算には使いません)',
  ],
  '사이즈별 재고': ['各尺码库存', 'Stock by size', 'サイズ別在庫'],
  '사이즈별 재고 보기': ['查看各尺码库存', 'Show the stock by size', 'サイズ別在庫を見る'],

  // Another model for it
  '품번 재매칭': ['重新匹配货号', 'Correct model no.', '品番を修正'],
  원래대로: ['恢复原样', 'Undo', '元に戻す'],
  '소싱 플랫폼에서 읽은 품번이 틀렸으면 올바른 모델번호를 넣어 주세요.': [
    '如果从商城读取的货号有误，请输入正确的货号。',
    'If the model no. read from the mall is wrong, enter the correct one.',
    'モールから読み取った品番が違うときは、正しい品番を入力してください。',
  ],
  '이 소싱 플랫폼의 이 상품': ['该商城的这件商品', 'This product at this mall', 'このモールのこの商品'],
  '은 앞으로 그 번호로 찾아요. (위 [조회]는 이번 한 번만 검색해요.)': [
    '以后会按该货号查找。（上面的[查询]仅查询这一次。）',
    ': found by that number from now on. ([Look up] above only searches once.)',
    'は、今後その品番で探します。(上の[検索]は今回だけ検索します。)',
  ],
  '올바른 모델번호 (예: JR5701)': [
    '正确的货号（例：JR5701）',
    'Correct model no. (example: JR5701)',
    '正しい品番 (例: JR5701)',
  ],
  '올바른 모델번호': ['正确的货号', 'Correct model no.', '正しい品番'],
  'KREAM에서 확인': ['在KREAM确认', 'Check on KREAM', 'KREAMで確認'],

  // Both markets
  '상품 선택': ['选择商品', 'Choose a product', '商品を選ぶ'],
  '상품 바꾸기': ['更换商品', 'Change product', '商品を変える'],
  '직접 고르기': ['手动选择', 'Choose manually', '自分で選ぶ'],
  'KREAM 상품 선택': ['选择KREAM商品', 'Choose a KREAM product', 'KREAMの商品を選ぶ'],
  'POIZON 상품 선택': ['选择POIZON商品', 'Choose a POIZON product', 'POIZONの商品を選ぶ'],
  '같은 모델번호의 {s} 상품이 {n}개예요. 시세를 비교할 상품을 선택해 주세요.': [
    '{s}上有{n}件相同货号的商品。请选择要比较行情的商品。',
    'Products with the same model no. on {s}: {n}. Choose the one to compare.',
    '同じ品番の商品が{s}に{n}点あります。相場を比べる商品を選んでください。',
  ],
  '상품을 선택하지 못했어요.': ['无法选择商品。', "Couldn't select the product.", '商品を選べませんでした。'],
  최저가: ['最低价', 'Lowest ask', '最安値'],
  즉시판매가: ['立即出售价', 'Instant sale price', '即売価格'],
  '총 판매량': ['总销量', 'Total sales', '総販売数'],
  '사이즈별 최저가 보기': ['查看各尺码最低价', 'Show lowest asks by size', 'サイズ別の最安値を見る'],
  '사이즈별 즉시판매가 보기': [
    '查看各尺码立即出售价',
    'Show instant sale prices by size',
    'サイズ別の即売価格を見る',
  ],
  '사이즈별 중국 노출가 보기': [
    '查看各尺码中国展示价',
    'Show China prices by size',
    'サイズ別の中国表示価格を見る',
  ],
  'KREAM 최근 체결 거래 보기': ['查看KREAM最近成交', 'Show recent KREAM trades', 'KREAMの最近の取引を見る'],
  'POIZON 최근 거래 내역 보기': [
    '查看POIZON最近成交',
    'Show recent POIZON trades',
    'POIZONの最近の取引を見る',
  ],
  '눌러서 최근 체결 거래 보기': ['点击查看最近成交', 'Click to see recent trades', '押して最近の取引を見る'],
  '눌러서 최근 거래 내역 보기': [
    '点击查看最近成交记录',
    'Click to see recent trades',
    '押して最近の取引履歴を見る',
  ],
  '최근 30일 판매량 (글로벌)': [
    '近30天销量（全球）',
    '30-day sales (worldwide)',
    '最近30日の販売数 (グローバル)',
  ],
  '현지 판매자 최근 30일 판매량 (한국)': [
    '本地卖家近30天销量（韩国）',
    '30-day sales by sellers in Korea',
    '現地販売者の最近30日の販売数 (韓国)',
  ],
  '상품 없음': ['没有商品', 'Not found', '商品なし'],
  '데이터 없음': ['没有数据', 'No data', 'データなし'],
  '노출가 없음': ['没有展示价', 'No price shown', '表示価格なし'],
  '조회 중…': ['查询中…', 'Looking up…', '検索中…'],
  'KREAM 로그인이 필요해요': ['需要登录KREAM', 'Please log in to KREAM', 'KREAMへのログインが必要です'],
  'POIZON 로그인 연동 해제 되었습니다. (플랫폼 로그인에서 다시 로그인)': [
    'POIZON登录连接已断开。（请在平台登录中重新登录）',
    'You were logged out of POIZON. (Log in again under Platform logins)',
    'POIZONのログイン連携が切れました。(ログイン管理で再ログイン)',
  ],
  '같은 상품을 찾지 못했어요': [
    '没有找到相同商品',
    "Couldn't find the same product",
    '同じ商品が見つかりませんでした',
  ],
  '상품이 2개 이상이에요 — 선택해 주세요': [
    '有2件以上商品 — 请选择',
    'Several products found — please choose',
    '商品が2点以上あります — 選んでください',
  ],
  '접근 제한으로 멈췄어요': [
    '因访问受限而停止',
    'Stopped at an access limit',
    'アクセス制限のため停止しました',
  ],
  '읽지 못했어요': ['无法读取', "couldn't be read", '読み取れませんでした'],
  '추천 매칭': ['推荐匹配', 'Suggested match', 'おすすめのマッチング'],
  '확정 매칭 적용': ['已应用确认的匹配', 'Confirmed match applied', '確定マッチングを適用'],
  'POIZON 화면을 못 읽어 공식 API 값으로 보여 줘요': [
    '无法读取POIZON页面，显示官方API的数据',
    "POIZON's page couldn't be read, so these are figures from its official API",
    'POIZONの画面を読めないため、公式APIの値を表示しています',
  ],
  '사이즈별 최저가가 없어요(판매 입찰 없음).': [
    '没有各尺码最低价（没有卖单）。',
    'No lowest asks by size (no asks).',
    'サイズ別の最安値がありません(出品なし)。',
  ],
  '사이즈별 노출가가 없어요.': [
    '没有各尺码展示价。',
    'No prices by size.',
    'サイズ別の表示価格がありません。',
  ],
  '재고를 읽지 못했어요.': ['无法读取库存。', "Couldn't read the stock.", '在庫を読み取れませんでした。'],
  '사이즈별 최저가를 읽지 못했어요.': [
    '无法读取各尺码最低价。',
    "Couldn't read the lowest asks by size.",
    'サイズ別の最安値を読み取れませんでした。',
  ],
  '사이즈별 노출가를 읽지 못했어요.': [
    '无法读取各尺码展示价。',
    "Couldn't read the prices by size.",
    'サイズ別の表示価格を読み取れませんでした。',
  ],

  'KREAM 최근 체결 거래를 읽는 중이에요…': [
    '正在读取KREAM最近成交…',
    'Reading recent KREAM trades…',
    'KREAMの最近の取引を読み取っています…',
  ],
  'POIZON 최근 거래 내역을 읽는 중이에요…': [
    '正在读取POIZON最近成交记录…',
    'Reading recent POIZON trades…',
    'POIZONの最近の取引履歴を読み取っています…',
  ],
  '최근 거래를 읽지 못했어요.': [
    '无法读取最近成交。',
    "Couldn't read the recent trades.",
    '最近の取引を読み取れませんでした。',
  ],

  // What a sale leaves
  '예상 순수익': ['预计净利润', 'Expected net profit', '予想純利益'],
  '설정의 수수료율을 적용해 KREAM·POIZON 각각 계산': [
    '按设置的手续费率分别计算KREAM、POIZON',
    'calculated separately for KREAM and POIZON with your fees',
    '設定の手数料率でKREAM・POIZONをそれぞれ計算',
  ],
  '쇼핑몰에서 모든 사이즈가 품절이에요. 지금은 살 수 없어요.': [
    '商城所有尺码都已售罄，现在无法购买。',
    "All sizes are sold out at the mall. You can't buy this now.",
    'モールで全サイズが売り切れです。今は買えません。',
  ],
  '수수료 설정 필요': ['需要设置手续费', 'Fees not set', '手数料の設定が必要'],
  '최저가가 없어 즉시판매가 기준': [
    '没有最低价，按立即出售价计算',
    'No asks: based on instant sale price',
    '最安値がないため即売価格で計算',
  ],
  '옵션 추가 금액 +{n}원 반영(매입 {n}원)': [
    '已计入该尺码加价+₩{n}（进货₩{n}）',
    'Extra charge for the size +₩{n} included (buy price ₩{n})',
    'サイズの追加額+₩{n}を反映(仕入れ₩{n})',
  ],
  '중국 구매자 페이지 노출가가 없어 최근 30일 평균 거래가로 계산했어요': [
    '没有中国买家页面展示价，已按近30天平均成交价计算',
    'No price shown in China, so based on the 30-day average sale price',
    '中国の購入者ページの価格がないため、最近30日の平均取引価格で計算しました',
  ],
  'KREAM 확인하기': ['查看KREAM', 'See it on KREAM', 'KREAMで見る'],
  'POIZON 확인하기': ['查看POIZON', 'See it on POIZON', 'POIZONで見る'],
  '화면을 열지 못했어요.': ['无法打开页面。', "Couldn't open the page.", '画面を開けませんでした。'],
  '가격을 저장하지 못했어요.': ['无法保存价格。', "Couldn't save the price.", '価格を保存できませんでした。'],

  // What is missing, and what to do
  '시세 비교 아이콘을 누르면 여기에 보여요. 품번을 못 찾으면 직접 입력해 조회하세요.': [
    '点击行情比较图标，就会显示在这里。找不到货号时，请手动输入查询。',
    "Click a product's price comparison icon to see it here. If no model no. is found, enter it yourself and look it up.",
    '相場比較アイコンを押すとここに表示されます。品番が見つからないときは、入力して検索してください。',
  ],
  '판매가 끝난 상품이에요(쇼핑몰 화면에 "판매 종료" 안내가 나와요). 판매 중인 상품 주소로 다시 조회해 주세요.':
    [
      '该商品已停售（商城页面显示“停售”）。请用在售商品的网址重新查询。',
      "This product is no longer sold (as stated on the mall's page). Please look up one that is on sale.",
      '販売が終了した商品です(モールの画面に「販売終了」と出ています)。販売中の商品のURLで検索し直してください。',
    ],
  '{s}에 로그인되어 있지 않아 예상할인가를 계산하지 못했어요. 쇼핑몰 화면에서 로그인해 주세요.': [
    '未登录{s}，无法计算预计到手价。请在商城页面登录。',
    "You aren't logged in to {s}, so the expected price couldn't be calculated. Please log in on the mall page.",
    '{s}にログインしていないため、割引後価格を計算できませんでした。モールの画面でログインしてください。',
  ],
  '{s}가 접근을 제한해 예상할인가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '{s}限制了访问，无法读取预计到手价。请稍后再点击一次。',
    "{s} is limiting access, so the expected price couldn't be read. Please try again in a moment.",
    '{s}がアクセスを制限したため、割引後価格を読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  '예상할인가를 읽지 못했어요. 다시 눌러 보세요. 계속되면 알려 주세요(lookup-diag.json).': [
    '无法读取预计到手价。请再点击一次。如果一直这样，请告诉我们（lookup-diag.json）。',
    "Couldn't read the expected price. Please try again. If this continues, let us know (lookup-diag.json).",
    '割引後価格を読み取れませんでした。もう一度押してください。続くときはお知らせください(lookup-diag.json)。',
  ],
  '읽은 혜택 값이 이상해서 예상할인가를 표시하지 않았어요.': [
    '读取的优惠数值异常，因此没有显示预计到手价。',
    "The discounts that were read don't add up, so no expected price is shown.",
    '読み取った特典の値がおかしいため、割引後価格を表示しませんでした。',
  ],
  '묶음 상품이에요({n}개). 아래 목록에서 확인할 상품을 골라 주세요.': [
    '这是组合商品（{n}件）。请在下面的列表中选择要查看的商品。',
    'This page offers several products: {n}. Choose the one to check from the list below.',
    'セット商品です({n}点)。下の一覧から確認する商品を選んでください。',
  ],
  '상품 페이지에서 품번을 찾는 중이에요…': [
    '正在商品页面查找货号…',
    'Looking for the model no. on the product page…',
    '商品ページで品番を探しています…',
  ],
  '품번을 찾지 못했어요. 위 칸에 모델번호를 입력하거나, 상품명을 넣고 조회를 눌러 KREAM에서 찾아 보세요.': [
    '没有找到货号。请在上方输入货号，或输入商品名后点击查询，在KREAM查找。',
    "Couldn't find a model no. Enter it above, or enter the product name and click Look up to search KREAM.",
    '品番が見つかりませんでした。上の欄に品番を入力するか、商品名を入れて検索を押し、KREAMで探してください。',
  ],

  // Why a market is not read
  '접근이 막혀 잠시 쉬고 있어요': [
    '访问受限，正在暂停一会儿',
    'Access was blocked, so this is on break for now',
    'アクセスが制限されたため、しばらく休んでいます',
  ],

  // What the address field answers
  '쇼핑몰 이름이나 주소를 입력해 주세요.': [
    '请输入商城名称或网址。',
    'Please enter a mall name or address.',
    'モール名かURLを入力してください。',
  ],
  'http나 https로 시작하는 웹 주소만 열 수 있어요.': [
    '只能打开以http或https开头的网址。',
    'Only web addresses that start with http or https can be opened.',
    'httpかhttpsで始まるURLだけ開けます。',
  ],
  '쇼핑몰 화면을 준비하고 있어요. 잠시 뒤 다시 눌러 주세요.': [
    '正在准备商城页面。请稍后再试。',
    'The mall page is getting ready. Please try again in a moment.',
    'モールの画面を準備しています。しばらくしてからもう一度お試しください。',
  ],
  '자동 소싱이 이 화면을 쓰고 있어요. 멈춘 뒤 다시 눌러 주세요.': [
    '自动选品正在使用此页面。请停止后再试。',
    'Auto sourcing is using this page. Please stop it and try again.',
    '自動リサーチがこの画面を使っています。止めてからもう一度押してください。',
  ],
};
