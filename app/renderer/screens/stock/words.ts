/*
 * Holds the texts of the stock screen in three more languages, keyed by the Korean text itself. It
 * is plain data without logic: `screens/words.ts` imports the table and hands it to publishWords
 * together with those of the other screens. The screen's code goes on writing Korean, for example
 * '재고 조회 중…' in both runStock and busyCell, and one entry serves both places. A text and its key
 * are therefore tied together, and whoever rewords one in `screen.ts` or `table.ts` must reword
 * the key here as well.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each entry lists Chinese, English and Japanese, in that order; nothing but the position tells
 * them apart. `{n}` and `{s}` stand for the parts that vary, and each translation has the same
 * ones as its key. So '{n}개 사이즈 ({s})' fits what tellResult writes: 7 sizes give "7개 사이즈 (…)", in
 * English "Sizes: 7 (…)". Spaces, the one-character ellipsis and the middle dot belong to the key.
 * The 100 products, the hour and the 3 seconds are only words here: changing them sets no limit,
 * and a changed limit needs a new key and three new translations.
 */
export const WORDS: Words = {
  '소싱 플랫폼 URL 입력하여 간편 재고 조회': [
    '输入商城的商品网址，轻松查库存',
    "Enter a mall's product URL to check its stock",
    'モールの商品URLを入れて在庫を確認',
  ],
  '재고 조회가 되는 플랫폼 보기': [
    '查看支持查库存的商城',
    'Show malls that support stock checks',
    '在庫を確認できるモールを見る',
  ],
  '조회 플랫폼': ['查询商城', 'Malls', '検索するモール'],
  '상품 주소': ['商品网址', 'Product address', '商品URL'],
  '소싱 플랫폼 상품 주소 1개 (예: https://www.musinsa.com/products/1234567)': [
    '1个商城商品网址（例：https://www.musinsa.com/products/1234567）',
    'One product address (example: https://www.musinsa.com/products/1234567)',
    '商品URLを1つ (例: https://www.musinsa.com/products/1234567)',
  ],
  '상품 주소를 붙여 넣으면 사이즈별 재고를 보여 드려요.': [
    '粘贴商品网址，即可查看各尺码库存。',
    'Paste a product address to see the stock of each size.',
    '商品のURLを貼ると、サイズごとの在庫を表示します。',
  ],
  '조회한 상품은 최근 100개까지 표에 남아요.': [
    '表中保留最近查询的100件商品。',
    'The table keeps the last 100 products.',
    '最近の100件までが表に残ります。',
  ],

  // ---- the table ----
  '조회한 상품': ['已查询商品', 'Checked products', '確認した商品'],
  '브랜드로 거르기': ['按品牌筛选', 'Filter by brand', 'ブランドで絞る'],
  '전체 브랜드': ['全部品牌', 'All brands', '全ブランド'],
  '상품명·모델번호 검색': ['搜索商品名、货号', 'Search by name or model no.', '商品名・品番で検索'],
  '표 비우기': ['清空表格', 'Clear table', '表を空にする'],
  '조회한 상품 표를 모두 지울까요?': [
    '要清空已查询商品的表格吗？',
    'Clear all products from the table?',
    '確認した商品をすべて表から消しますか?',
  ],
  '고른 브랜드·검색어에 맞는 상품이 없어요.': [
    '没有符合所选品牌或搜索词的商品。',
    'No products match this brand and search.',
    '選んだブランド・検索語に合う商品がありません。',
  ],
  '옵션(사이즈별 재고)': ['各尺码库存', 'Sizes (stock)', 'サイズ別在庫'],
  '총 재고': ['总库存', 'Total', '在庫合計'],
  '조회 시각': ['查询时间', 'Checked', '確認時刻'],
  '다시 조회': ['重新查询', 'Check again', '再確認'],
  '1시간이 지나지 않았으면 기억한 값을 보여 줘요.': [
    '1小时内显示已记住的数值。',
    'Within 1 hour, the saved result is shown.',
    '1時間以内なら、覚えている値を表示します。',
  ],
  '새 상품': ['新商品', 'New product', '新しい商品'],
  '재고 조회 중…': ['正在查库存…', 'Checking stock…', '在庫を確認中…'],
  '쇼핑몰 화면을 열어 사이즈별 재고를 읽고 있어요': [
    '正在打开商城页面读取各尺码库存',
    "Opening the mall's page to read the stock by size",
    'モールの画面を開き、サイズ別の在庫を読んでいます',
  ],

  // ---- its values ----
  '구매 가능 {n}/{n}사이즈': ['{n}/{n}个尺码可买', 'sizes in stock {n}/{n}', '{n}/{n}サイズ購入可'],
  '{n}개 이상': ['{n}件以上', '{n} or more', '{n}点以上'],
  방금: ['刚刚', 'Just now', 'たった今'],
  '방금 읽음': ['刚刚读取', 'Just read', '今読み取り'],
  '1시간 기억': ['1小时内记录', 'Saved (1 h)', '1時間以内の記憶'],
  '최근 확인(1시간)': ['最近确认（1小时）', 'Recent check (1 h)', '最近の確認(1時間)'],
  '{n}개 사이즈 ({s})': ['{n}个尺码（{s}）', 'Sizes: {n} ({s})', '{n}サイズ ({s})'],

  // ---- what may go wrong ----
  '상품 주소(https://…)를 1개 넣어 주세요.': [
    '请输入1个商品网址（https://…）。',
    'Please enter one product address (https://…).',
    '商品URL(https://…)を1つ入れてください。',
  ],
  '상품 주소(https://…)를 넣어 주세요.': [
    '请输入商品网址（https://…）。',
    'Please enter a product address (https://…).',
    '商品URL(https://…)を入れてください。',
  ],
  'http나 https로 시작하는 상품 주소만 조회할 수 있어요.': [
    '只能查询以http或https开头的商品网址。',
    'Only product addresses that start with http or https can be checked.',
    'httpかhttpsで始まる商品URLだけ確認できます。',
  ],
  '소싱 플랫폼의 상품 상세 주소가 아니에요. 상품 화면의 주소를 그대로 붙여 넣어 주세요.': [
    '这不是商城的商品详情网址。请直接粘贴商品页面的网址。',
    "This isn't a mall's product page. Please paste the address of the product page as it is.",
    'モールの商品ページのURLではありません。商品画面のURLをそのまま貼ってください。',
  ],
  '이 쇼핑몰은 아직 재고를 조회할 수 없어요.': [
    '暂不支持查询该商城的库存。',
    "This mall doesn't support stock checks yet.",
    'このモールの在庫はまだ確認できません。',
  ],
  '다른 상품을 조회 중이에요. 끝난 뒤 다시 눌러 주세요.': [
    '正在查询其他商品。请在结束后重试。',
    "Another product is being checked. Please try again when it's finished.",
    '別の商品を確認中です。終わってからもう一度押してください。',
  ],
  '잠시 후 다시 눌러 주세요(조회 사이 3초 간격).': [
    '请稍后再试（每次查询间隔3秒）。',
    'Please try again in a moment (3 seconds between checks).',
    '少し待ってもう一度押してください(確認は3秒間隔)。',
  ],
  '사이즈 정보가 없는 상품이에요(단일 옵션이거나 판매 종료).': [
    '该商品没有尺码信息（单一选项或已停售）。',
    'This product has no sizes (single option or no longer sold).',
    'サイズ情報のない商品です(単一オプションか販売終了)。',
  ],
  '재고를 읽지 못했어요. 쇼핑몰에서 상품이 열리는지 확인한 뒤 다시 조회해 주세요.': [
    '未能读取库存。请确认商品能在商城打开后重新查询。',
    "Couldn't read the stock. Check that the product opens at the mall, then try again.",
    '在庫を読み取れませんでした。モールで商品が開くか確かめて、もう一度確認してください。',
  ],
  '쇼핑몰이 다른 상품을 열었어요. 상품 주소를 확인해 주세요.': [
    '商城打开了其他商品。请检查商品网址。',
    'The mall opened a different product. Please check the product address.',
    'モールが別の商品を開きました。商品URLを確かめてください。',
  ],
  '판매가 끝난 상품이에요.': [
    '该商品已停售。',
    'This product is no longer sold.',
    '販売が終わった商品です。',
  ],
  '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도하거나 플랫폼 로그인에서 로그인 상태를 확인해 주세요.':
    [
      '商城限制了访问，已停止查询，未绕过限制。请稍后重试，或在平台登录中检查登录状态。',
      'The mall is limiting access, so we stopped. Please try again in a moment, or check your login under Platform logins.',
      'モールがアクセスを制限したため、回避せずに止めました。しばらくして試すか、ログイン管理で状態を確かめてください。',
    ],
};
