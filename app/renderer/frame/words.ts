/*
 * Builds one lookup table from Korean interface text to its translations, each entry holding
 * Chinese, English and Japanese in that order. The names of the long jobs and three imported
 * tables are spread in first and the entries written here follow, so where a key occurs twice the
 * later one replaces the earlier without a word. The Korean text itself is the key: a sentence
 * changed where it is shown, such as the slow-answer message in waiting.ts, has to change here to
 * the letter, too. Nothing is computed beyond this merging, which happens once when the module
 * loads.
 */
import type { Words } from '../i18n/words.ts';
import { FAILURE_WORDS } from './failure-words.ts';
import { SERVER_WORDS } from './server-words.ts';
import { SHEET_WORDS } from './sheet-words.ts';

/** The long jobs by their names, as warnings quote them. */
const JOBS: Words = {
  '개별 상품 소싱': ['单件选品', 'Manual sourcing', '個別リサーチ'],
  '자동 소싱': ['自动选品', 'Auto sourcing', '自動リサーチ'],
  '최저가 찾기': ['找最低价', 'Lowest price', '最安値検索'],
  '재고 조회': ['查库存', 'Stock check', '在庫チェック'],
  'KREAM 보관신청': ['KREAM寄售申请', 'KREAM storage requests', 'KREAM保管申請'],
  'KREAM 대량등록': ['KREAM批量上架', 'KREAM bulk asks', 'KREAM一括出品'],
  'KREAM 입찰 지우기': ['KREAM删除卖单', 'Delete KREAM asks', 'KREAM出品の削除'],
  'KREAM 판매내역 조회': ['KREAM销售记录', 'KREAM sales history', 'KREAM販売履歴'],
  'B2B 도매 마진 분석': ['B2B批发利润分析', 'B2B wholesale profit', 'B2B卸売の利益分析'],
  '리셀 ERP 주문수집': ['转卖ERP订单采集', 'Resale ERP order collection', 'リセールERPの注文収集'],
};

/**
 * `{s}` and `{n}` carry no names, so each translation keeps as many of either as its key, and
 * those of one kind in the key's order: '{n}년 {n}월' becomes '{n} / {n}' in English, still with the
 * year first. Swapped numbers would look valid and go unnoticed. Labels quoted in brackets repeat
 * the translation of their own entry, as [Platform logins] does that of '플랫폼 로그인'; whoever renames
 * one must search the sentences, too. '-{n}원' and '−{n}원' are no duplicates: one begins with a
 * hyphen, the other with a minus sign, and a lookup tells them apart.
 */
export const WORDS: Words = {
  ...JOBS,
  ...FAILURE_WORDS,
  ...SERVER_WORDS,
  ...SHEET_WORDS,
  '지금 [{s}] 작업이 진행 중이에요.': ['[{s}]正在运行。', '[{s}] is running.', '今、[{s}]を実行中です。'],
  '{s}을(를) 함께 실행하면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.': [
    '同时运行{s}会共用登录页面，可能出错。',
    'Running {s} at the same time may cause errors, as both use the same logged-in pages.',
    '{s}も同時に実行すると、同じログイン画面を使うためエラーが出ることがあります。',
  ],
  '동시 작업 주의': ['有任务正在运行', 'Another task is running', '別の作業が実行中です'],
  '개별 상품 소싱으로 KREAM·POIZON 시세를 함께 보면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.':
    [
      '同时用[单件选品]查看KREAM、POIZON行情会共用登录页面，可能出错。',
      'Checking KREAM and POIZON prices in Manual sourcing at the same time may cause errors, as both use the same logged-in pages.',
      '個別リサーチでKREAM・POIZONの相場も見ると、同じログイン画面を使うためエラーが出ることがあります。',
    ],
  '그래도 진행할까요?': ['仍要继续吗？', 'Continue anyway?', 'それでも続けますか?'],

  // The side panel
  메뉴: ['菜单', 'Menu', 'メニュー'],
  '메뉴 숨기기': ['收起菜单', 'Hide menu', 'メニューを隠す'],
  '메뉴 보기': ['展开菜单', 'Show menu', 'メニューを表示'],
  '홈 대시보드': ['首页', 'Home', 'ホーム'],
  '플랫폼 로그인': ['平台登录', 'Platform logins', 'ログイン管理'],
  소싱: ['选品', 'Sourcing', 'リサーチ'],
  'KREAM 통합 관리': ['KREAM管理', 'KREAM tools', 'KREAM管理'],
  공통: ['通用', 'Shared', '共通'],
  '판매내역 관리': ['销售记录', 'Sales history', '販売履歴'],
  개인: ['个人', 'Personal', '個人'],
  'KREAM (개인)': ['KREAM（个人）', 'KREAM (personal)', 'KREAM (個人)'],
  대량등록: ['批量上架', 'Bulk asks', '一括出品'],
  '입찰 지우기': ['删除卖单', 'Delete asks', '出品の削除'],
  보관신청: ['寄售申请', 'Storage requests', '保管申請'],
  '보관신청 (개인)': ['寄售申请（个人）', 'Storage requests (personal)', '保管申請 (個人)'],
  '일반판매 관리': ['普通出售', 'Standard sales', '通常販売'],
  '일반판매 관리 (개인)': ['普通出售（个人）', 'Standard sales (personal)', '通常販売 (個人)'],
  '보관판매 관리': ['寄售', 'Stored sales', '保管販売'],
  '보관판매 관리 (개인)': ['寄售（个人）', 'Stored sales (personal)', '保管販売 (個人)'],
  'KREAM (입점)': ['KREAM（商家）', 'KREAM (partner)', 'KREAM (出店)'],
  '보관신청 (입점)': ['寄售申请（商家）', 'Storage requests (partner)', '保管申請 (出店)'],
  '일반판매 관리 (입점)': ['普通出售（商家）', 'Standard sales (partner)', '通常販売 (出店)'],
  '보관판매 관리 (입점)': ['寄售（商家）', 'Stored sales (partner)', '保管販売 (出店)'],
  '리셀 ERP': ['转卖ERP', 'Resale ERP', 'リセールERP'],
  설정: ['设置', 'Settings', '設定'],
  '시스템 로그아웃': ['退出登录', 'Log out', 'ログアウト'],

  // A page whose feature is still to come

  // The top bar
  도움: ['帮助', 'Help', 'ヘルプ'],
  '오류 제보': ['反馈问题', 'Report a problem', '不具合を報告'],
  사용설명서: ['使用指南', 'User guide', '使い方ガイド'],
  보기: ['显示', 'View', '表示'],
  '다크 모드': ['深色模式', 'Dark mode', 'ダークモード'],
  '라이트 모드': ['浅色模式', 'Light mode', 'ライトモード'],

  // The program's version and the server
  '지금 쓰는 v{s} 버전은 오래돼 오류가 날 수 있어요. 새 버전을 받아 설치해 주세요.': [
    '当前v{s}版本较旧，可能出错。请下载安装新版本。',
    'Version v{s} is outdated and may cause errors. Please install the new version.',
    'お使いのv{s}は古く、エラーが出ることがあります。新しいバージョンを入れてください。',
  ],
  '새 버전 받기': ['下载新版', 'Get the new version', '新バージョンを入手'],
  '서버 확인 중…': ['正在检查服务器…', 'Checking server…', 'サーバー確認中…'],
  '서버 연결됨': ['服务器已连接', 'Server connected', 'サーバー接続済み'],
  '서버 연결됨 · v{s}': ['服务器已连接 · v{s}', 'Server connected · v{s}', 'サーバー接続済み · v{s}'],
  '서버에 연결할 수 없어요. 연결되면 자동으로 다시 불러와요.': [
    '无法连接服务器。恢复连接后会自动重新加载。',
    "Can't reach the server. This page reloads once the connection is back.",
    'サーバーに接続できません。つながり次第、自動で読み込み直します。',
  ],
  '다시 연결': ['重新连接', 'Reconnect', '再接続'],
  '아직 서버에 연결할 수 없어요. 인터넷 연결을 확인해 주세요.': [
    '仍无法连接服务器。请检查网络连接。',
    "Still can't reach the server. Check your internet connection.",
    'まだサーバーに接続できません。インターネット接続を確認してください。',
  ],
  '서버에 연결할 수 없어요': ['无法连接服务器', "Can't reach the server", 'サーバーに接続できません'],

  // Anywhere
  확인: ['确定', 'OK', 'OK'],
  취소: ['取消', 'Cancel', 'キャンセル'],
  닫기: ['关闭', 'Close', '閉じる'],
  계속: ['继续', 'Continue', '続ける'],
  나중에: ['稍后', 'Later', 'あとで'],
  '금액은 숫자로만 넣어 주세요. (예: 120,000)': [
    '金额请只填数字。（例：120,000）',
    'Please enter amounts as numbers only. (Example: 120,000)',
    '金額は数字だけで入力してください。(例: 120,000)',
  ],
  '{n}원': ['₩{n}', '₩{n}', '₩{n}'],
  '+{n}원': ['+₩{n}', '+₩{n}', '+₩{n}'],
  '-{n}원': ['-₩{n}', '-₩{n}', '-₩{n}'],
  '−{n}원': ['−₩{n}', '−₩{n}', '−₩{n}'],
  '{n}건': ['{n}笔', '{n}', '{n}件'],
  'Caps Lock이 켜져 있어요': ['大写锁定已开启', 'Caps Lock is on', 'Caps Lockがオンです'],
  '비밀번호 보기': ['显示密码', 'Show password', 'パスワードを表示'],
  '비밀번호 숨기기': ['隐藏密码', 'Hide password', 'パスワードを隠す'],
  숨기기: ['隐藏', 'Hide', '隠す'],

  // The top bar
  '탐지 중': ['扫描中', 'Scanning', '検知中'],
  '로그인 알림': ['登录提醒', 'Login alerts', 'ログインのお知らせ'],
  '자동 소싱 알림': ['自动选品提醒', 'Auto sourcing alerts', '自動リサーチのお知らせ'],
  수익: ['利润', 'Profit', '利益'],
  '실시간 수익 탐지 — 누르면 홈의 수익 후보 TOP 10': [
    '实时扫描 — 点击查看首页潜力款TOP 10',
    'Live scan — click for the top 10 profit picks',
    'リアルタイム検知 — 押すとホームの利益商品TOP 10',
  ],
  '실시간 탐지 · 확인 중': ['实时扫描 · 检查中', 'Live scan · checking', 'リアルタイム検知 · 確認中'],
  '실시간 탐지 · 꺼짐': ['实时扫描 · 已关闭', 'Live scan · off', 'リアルタイム検知 · オフ'],
  '실시간 탐지 · 찾은 {n}': ['实时扫描 · 找到{n}', 'Live scan · {n} found', 'リアルタイム検知 · {n}件'],
  '실시간 탐지 · 대기': ['实时扫描 · 等待', 'Live scan · waiting', 'リアルタイム検知 · 待機'],
  '텔레그램 알림 — 누르면 설정': [
    'Telegram提醒 — 点击打开设置',
    'Telegram alerts — click for settings',
    'Telegram通知 — 押すと設定',
  ],
  '텔레그램 · 확인 중': ['Telegram · 检查中', 'Telegram · checking', 'Telegram · 確認中'],
  '텔레그램 · 연결 안 됨': ['Telegram · 未连接', 'Telegram · not connected', 'Telegram · 未接続'],
  '텔레그램 · 알림 켬': ['Telegram · 提醒已开', 'Telegram · alerts on', 'Telegram · 通知オン'],
  '텔레그램 · 꺼짐': ['Telegram · 已关闭', 'Telegram · off', 'Telegram · オフ'],
  '카카오톡 오픈채팅': ['KakaoTalk公开聊天', 'KakaoTalk open chat', 'カカオトークのオープンチャット'],
  '리셀 정보 오픈채팅방': ['转卖信息交流群', 'Resale chat room', 'リセール情報のチャットルーム'],
  '제휴 문의 1:1 채팅': [
    '合作咨询（1对1聊天）',
    'Partnerships (1:1 chat)',
    '提携のお問い合わせ (1:1チャット)',
  ],
  '업데이트 노트': ['更新说明', 'Release notes', '更新情報'],
  '업데이트 노트 v{s}': ['更新说明 v{s}', 'Release notes v{s}', '更新情報 v{s}'],
  '브라우저 도우미': ['浏览器助手', 'Browser helper', 'ブラウザヘルパー'],
  '브라우저 도우미 (크롬 확장) 설치·연결 안내': [
    '浏览器助手（Chrome扩展）安装与连接说明',
    'How to install and connect the browser helper (Chrome extension)',
    'ブラウザヘルパー (Chrome拡張) の入れ方とつなぎ方',
  ],

  // Logins at a glance
  연동: ['连接', 'Linked', '連携'],
  '연동 확인 중': ['正在检查连接', 'Checking links', '連携を確認中'],
  '연동 {n}/{n}': ['已连接 {n}/{n}', 'Linked {n}/{n}', '連携 {n}/{n}'],
  '연동 {n}': ['已连接 {n}', 'Linked {n}', '連携 {n}'],
  '대기 중 {n}': ['等待中 {n}', 'On hold {n}', '待機中 {n}'],
  '다시 로그인 {n}': ['需重新登录 {n}', 'Log in again {n}', '再ログイン {n}'],
  연동됨: ['已连接', 'Linked', '連携済み'],
  '연동 안 함': ['未连接', 'Not linked', '未連携'],
  '다시 로그인': ['重新登录', 'Log in again', '再ログイン'],
  '사이트 제한': ['访问受限', 'Access limited', 'アクセス制限'],
  '{s}까지 대기 중': ['等待至{s}', 'On hold until {s}', '{s}まで待機'],
  '· 로그인 ›': ['· 登录 ›', '· Log in ›', '· ログイン ›'],
  '시세 비교': ['行情比较', 'Price comparison', '相場比較'],
  '소싱 몰': ['商城', 'Malls', 'モール'],
  '확인이 필요한 소싱 몰': ['需要处理的商城', 'Malls that need attention', '確認が必要なモール'],
  '소싱 몰 {n}곳 연동돼 있어요.': [
    '已连接{n}家商城。',
    'Malls linked: {n}.',
    'モール{n}件と連携しています。',
  ],
  '플랫폼 로그인 화면 열기': ['打开平台登录', 'Open Platform logins', 'ログイン管理を開く'],
  '{s} 로그인': ['登录{s}', 'Log in to {s}', '{s}にログイン'],
  '{s} 로그인했어요.': ['已登录{s}。', 'Logged in to {s}.', '{s}にログインしました。'],
  '{s}: 크롬 창에서 로그인해 주세요. 로그인되면 자동으로 연동돼요.': [
    '{s}：请在Chrome窗口登录，登录后自动连接。',
    '{s}: please log in in the Chrome window. The site is then linked automatically.',
    '{s}: Chromeの画面でログインしてください。自動で連携します。',
  ],
  '{s}: 로그인을 끝내지 못했어요. [플랫폼 로그인]에서 직접 로그인해 주세요.': [
    '{s}：未能完成登录。请在[平台登录]中手动登录。',
    "{s}: couldn't finish logging in. Please log in yourself under [Platform logins].",
    '{s}: ログインを完了できませんでした。[ログイン管理]からログインしてください。',
  ],
  '{s}: 크롬 로그인을 마치지 못했어요.': [
    '{s}：未能完成Chrome登录。',
    "{s}: couldn't finish the Chrome login.",
    '{s}: Chromeでのログインを完了できませんでした。',
  ],
  '크롬 로그인을 마치지 못했어요.': [
    '未能完成Chrome登录。',
    "Couldn't finish the Chrome login.",
    'Chromeでのログインを完了できませんでした。',
  ],
  '로그인 창을 열지 못했어요.': [
    '无法打开登录窗口。',
    "Couldn't open the login window.",
    'ログイン画面を開けませんでした。',
  ],
  '{s} 로그인 연동 해제 되었습니다.': [
    '{s}的登录已失效。',
    'You were logged out of {s}.',
    '{s}のログインが切れました。',
  ],
  '플랫폼 로그인에서 다시 로그인해 주세요.': [
    '请在平台登录中重新登录。',
    'Please log in again under Platform logins.',
    'ログイン管理から再ログインしてください。',
  ],
  '눌러서 지우기': ['点击清除', 'Click to clear', '押して消す'],
  '{s}가 접속을 잠시 제한했어요. {n}시 {n}분까지 자동 소싱·실시간 탐지·재고 조회·최저가 찾기에서 {s}만 쉬어요. 풀린 뒤 [로그인]으로 직접 로그인해 주세요.':
    [
      '{s}暂时限制了访问。{n}点{n}分之前，自动选品、实时扫描、查库存、找最低价会跳过{s}。解除后请用[登录]手动登录。',
      '{s} is limiting access for now. Auto sourcing, the live scan, stock checks and price searches skip {s} until {n}:{n}. After that, please log in yourself with [Log in].',
      '{s}がアクセスを一時制限しました。{n}時{n}分まで、自動リサーチ・リアルタイム検知・在庫チェック・最安値検索は{s}だけ休みます。解除後に[ログイン]からログインしてください。',
    ],
  '{s}가 접속을 잠시 제한했어요. 30분 뒤까지 자동 소싱·실시간 탐지·재고 조회·최저가 찾기에서 {s}만 쉬어요. 풀린 뒤 [로그인]으로 직접 로그인해 주세요.':
    [
      '{s}暂时限制了访问。30分钟内，自动选品、实时扫描、查库存、找最低价会跳过{s}。解除后请用[登录]手动登录。',
      '{s} is limiting access for now. Auto sourcing, the live scan, stock checks and price searches skip {s} for 30 minutes. After that, please log in yourself with [Log in].',
      '{s}がアクセスを一時制限しました。30分間、自動リサーチ・リアルタイム検知・在庫チェック・最安値検索は{s}だけ休みます。解除後に[ログイン]からログインしてください。',
    ],

  // The live scan
  꺼짐: ['已关闭', 'Off', 'オフ'],
  '쉬는 중': ['休息中', 'On break', '休憩中'],
  대기: ['等待', 'Waiting', '待機'],
  '자동 소싱 중이라 대기': ['等待自动选品结束', 'Waiting for auto sourcing', '自動リサーチの終了待ち'],
  '찾은 상품 {n}': ['找到{n}件商品', 'Found {n}', '見つけた商品 {n}点'],
  '다음 {s}': ['下次{s}', 'next {s}', '次回 {s}'],
  '실시간 수익 탐지를 켜 두었어요. 설정에서 언제든 끌 수 있어요.': [
    '已为您开启实时扫描，可随时在设置中关闭。',
    'The live scan is on. You can turn it off in Settings at any time.',
    'リアルタイム検知をオンにしました。設定からいつでもオフにできます。',
  ],

  // The platform picker
  '전체 선택': ['全选', 'Select all', 'すべて選択'],
  '소싱 플랫폼 고르기': ['选择商城', 'Choose a mall', 'モールを選ぶ'],
  '조회 플랫폼 고르기': ['选择要查询的商城', 'Choose the malls to search', '検索するモールを選ぶ'],
  '수집 플랫폼 고르기': ['选择要采集的商城', 'Choose the malls to collect from', '収集するモールを選ぶ'],
  '상품을 찾아 시세 아이콘을 누르면 오른쪽에 결과가 나와요.': [
    '找到商品后点击行情图标，结果会显示在右侧。',
    'Find a product and click its price icon. The result appears on the right.',
    '商品の相場アイコンを押すと、右側に結果が出ます。',
  ],
  '소싱할 목록 페이지를 연 뒤 [추가]를 누르세요. 다음 소싱 플랫폼도 같은 방법으로 추가하면, 추가한 링크 순서대로 자동 소싱해요.':
    [
      '打开要选品的列表页后点击[添加]。用同样方法添加其他商城，会按添加顺序自动选品。',
      'Open the list page you want to source and click [Add]. Add other malls the same way. Auto sourcing goes through them in that order.',
      '一覧ページを開いて[追加]を押してください。ほかのモールも同じように追加すると、その順番で自動リサーチします。',
    ],
  '최저가를 찾을 소싱 플랫폼을 눌러서 고르세요(다시 누르면 빠져요). 고른 플랫폼에서만 찾아요.': [
    '点击选择要找最低价的商城（再次点击取消）。只在所选商城中查找。',
    'Click the malls to search for the lowest price (click again to remove one). Only these malls are searched.',
    '最安値を探すモールを選んでください(もう一度押すと外れます)。選んだモールだけで探します。',
  ],
  '아래 소싱 플랫폼의 상품 상세 주소를 붙여 넣으면 사이즈별 재고를 조회해요. 플랫폼을 누르면 개별 상품 소싱 화면에서 열려요.':
    [
      '粘贴以下商城的商品详情网址即可查询各尺码库存。点击商城会在单件选品中打开。',
      'Paste the address of a product page from one of these malls to check its stock by size. Click a mall to open it in Manual sourcing.',
      '下のモールの商品ページのURLを貼ると、サイズ別の在庫を調べます。モールを押すと個別リサーチで開きます。',
    ],
  '주문내역을 모을 쇼핑몰을 눌러서 고르세요(다시 누르면 빠져요). 고른 뒤 창을 닫고 [주문수집]을 누르면 고른 쇼핑몰을 차례로 수집해요. 먼저 [플랫폼 로그인]에서 그 쇼핑몰에 로그인해 두어야 해요.':
    [
      '点击选择要采集订单的商城（再次点击取消）。关闭窗口后点击[采集订单]即依次采集。请先在[平台登录]中登录这些商城。',
      'Click the malls to collect orders from (click again to remove one). Then close this window and click [Collect orders]. Log in to these malls under [Platform logins] first.',
      '注文履歴を集めるモールを選んでください(もう一度押すと外れます)。閉じてから[注文収集]を押すと、順に収集します。先に[ログイン管理]でログインしておいてください。',
    ],
  '자동 준비 중': ['自动选品准备中', 'Auto: coming soon', '自動は準備中'],
  '준비 중': ['准备中', 'Coming soon', '準備中'],
  기타: ['其他', 'Other', 'その他'],
  '{s}(으)로 이동했어요. 원하는 목록 페이지를 연 뒤 [추가]를 눌러 주세요.': [
    '已前往{s}。打开想要的列表页后请点击[添加]。',
    'Opened {s}. Go to the list page you want, then click [Add].',
    '{s}へ移動しました。一覧ページを開いて[追加]を押してください。',
  ],
  '브라우저를 열지 못했어요. 기본 브라우저를 확인한 뒤 다시 눌러 주세요.': [
    '无法打开浏览器。请检查默认浏览器后再试。',
    "Couldn't open your browser. Check your default browser, then try again.",
    'ブラウザを開けませんでした。既定のブラウザを確認して、もう一度押してください。',
  ],
  '열지 못했어요.': ['无法打开。', "Couldn't open it.", '開けませんでした。'],

  // The mall view's state
  '화면을 열지 못했어요: {s}': [
    '无法打开页面：{s}',
    "Couldn't open the page: {s}",
    '画面を開けませんでした: {s}',
  ],
  '접근 제한': ['访问限制', 'Access limit', 'アクセス制限'],
  '캡차 화면': ['验证码页面', 'Captcha page', 'CAPTCHA画面'],
  '접근 제한 문구': ['访问限制提示', 'Access limit notice', 'アクセス制限の表示'],
  '모델번호 확인 실패': ['货号识别失败', 'model no. not verified', '品番を確認できません'],
  모델번호: ['货号', 'Model no.', '品番'],
  '누르면 이 상품의 품번과 혜택가를 읽어 와요': [
    '点击即可读取该商品的货号和优惠价',
    'Click to read its model no. and price after discounts',
    '押すとこの商品の品番と特典込みの価格を読み取ります',
  ],
  '조회 리스트에 추가했어요.': ['已添加到查询列表。', 'Added to your lookups.', '検索リストに追加しました。'],
  '실패했어요.': ['失败了。', 'Failed.', '失敗しました。'],
  '앱과 통신하지 못했어요.': [
    '无法与应用通信。',
    "Couldn't reach the app.",
    'アプリと通信できませんでした。',
  ],
  '⚠ 접근 제한이 감지되어 읽기를 멈췄어요. 우회하지 않아요. 화면에서 직접 확인해 주세요.': [
    '⚠ 检测到访问限制，已停止读取。不会绕过限制，请在页面上自行确认。',
    "⚠ Access is being limited, so reading has stopped. We don't bypass this. Please check the page yourself.",
    '⚠ アクセス制限を検知し、読み取りを止めました。回避はしません。画面で直接ご確認ください。',
  ],
  '⚠ {s}이 감지되어 읽기를 멈췄어요. 우회하지 않아요. 화면에서 직접 확인해 주세요.': [
    '⚠ 检测到{s}，已停止读取。不会绕过限制，请在页面上自行确认。',
    "⚠ Detected: {s}. Reading has stopped. We don't bypass this. Please check the page yourself.",
    '⚠ {s}を検知し、読み取りを止めました。回避はしません。画面で直接ご確認ください。',
  ],
  '로그인 화면이에요. 로그인은 직접 해 주세요. 아이디·비밀번호는 앱이 받지 않아요.': [
    '这是登录页面，请手动登录。应用不会接收账号和密码。',
    "This is a login page. Please log in yourself. The app doesn't receive your ID or password.",
    'ログイン画面です。ご自身でログインしてください。IDとパスワードをアプリが受け取ることはありません。',
  ],
  '불러오는 중…': ['加载中…', 'Loading…', '読み込み中…'],
  '상품 {n}개 확인 · 비교 아이콘 {n}개': [
    '找到{n}件商品 · {n}个行情图标',
    'Products: {n} · price icons: {n}',
    '商品{n}点 · 相場アイコン{n}個',
  ],

  // Windows of their own, and what pages ask in them
  '새 창': ['新窗口', 'New window', '新しいウィンドウ'],
  '판매처 상품': ['商城商品', 'Product at the mall', 'モールの商品'],
  '로그인 확인': ['检查登录', 'Login check', 'ログイン確認'],
  'POIZON 판매자센터': ['POIZON卖家中心', 'POIZON seller center', 'POIZON販売者センター'],
  '{s}의 메시지': ['来自{s}的消息', 'Message from {s}', '{s}からのメッセージ'],

  // The first page of the mall view
  '쇼핑 플랫폼 접속하기': ['打开商城', 'Open a mall', 'モールを開く'],
  '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 [이동]을 눌러 주세요.': [
    '请在上方输入商城的名称或网址，然后点击[前往]。',
    'Type a mall name or address above, then click [Go].',
    '上の欄にモール名かURLを入力し、[移動]を押してください。',
  ],
  '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 Enter를 누른 뒤, 원하는 목록 페이지에서 [추가]를 눌러 주세요.':
    [
      '请在上方输入商城的名称或网址并按Enter，然后在想要的列表页点击[添加]。',
      'Type a mall name or address above and press Enter. Then click [Add] on the list page you want.',
      '上の欄にモール名かURLを入力してEnterを押し、目的の一覧ページで[追加]を押してください。',
    ],

  // Dates
  일: ['日', 'Sun', '日'],
  월: ['一', 'Mon', '月'],
  화: ['二', 'Tue', '火'],
  수: ['三', 'Wed', '水'],
  목: ['四', 'Thu', '木'],
  금: ['五', 'Fri', '金'],
  토: ['六', 'Sat', '土'],
  '{n}년': ['{n}年', '{n}', '{n}年'],
  '{n}월': ['{n}月', '{n}', '{n}月'],
  '{n}년 {n}월': ['{n}年{n}月', '{n} / {n}', '{n}年{n}月'],
  시작일: ['开始日期', 'Start', '開始日'],
  마감일: ['结束日期', 'End', '終了日'],
  '시작일을 누르세요': ['请点击开始日期', 'Click the start date', '開始日を押してください'],
  '마감일을 누르세요': ['请点击结束日期', 'Click the end date', '終了日を押してください'],
  '아직 조회하지 않은 기간이에요.': [
    '尚未查询此期间。',
    'This period has not been looked up yet.',
    'この期間はまだ照会していません。',
  ],
  월별: ['按月', 'By month', '月別'],
  '월별로 볼 기간 고르기': ['按月选择期间', 'Choose the period by month', '月単位で期間を選ぶ'],
  '월별: 시작 월을 누르세요(해는 ‹ › 로 바꿔요)': [
    '按月：请点击开始月份（用‹ ›切换年份）',
    'By month: click the first month (‹ › changes the year)',
    '月別: 開始月を押してください(年は‹ ›で変わります)',
  ],
  '월별: 끝 월을 누르세요': [
    '按月：请点击结束月份',
    'By month: click the last month',
    '月別: 終了月を押してください',
  ],
  '년·월 고르기': ['选择年月', 'Choose year and month', '年月を選ぶ'],
  '달력으로 돌아가기': ['返回日历', 'Back to the calendar', 'カレンダーに戻る'],
  '이전 달': ['上个月', 'Previous month', '前の月'],
  '다음 달': ['下个月', 'Next month', '次の月'],
  '이전 해': ['上一年', 'Previous year', '前の年'],
  '다음 해': ['下一年', 'Next year', '次の年'],

  // Updates
  '새 버전 v{s} 업데이트가 준비됐어요.': [
    '新版本v{s}已准备好。',
    'Version v{s} is ready to install.',
    '新しいバージョンv{s}の準備ができました。',
  ],
  '지금 재시작': ['立即重启', 'Restart now', '今すぐ再起動'],
  '답이 늦어지고 있어요. 조금만 기다려 주세요.': [
    '响应较慢，请稍候。',
    'This is taking longer than usual. Please wait a moment.',
    '返答が遅れています。少しお待ちください。',
  ],
  '앱을 끌 때 자동으로 업데이트돼요.': [
    '关闭应用时会自动更新。',
    'The app updates when you close it.',
    'アプリを閉じるときに自動で更新されます。',
  ],
  '업데이트를 시작하지 못했어요. 앱을 끄면 자동으로 설치돼요.': [
    '无法开始更新。关闭应用后会自动安装。',
    "Couldn't start the update. It will install when you close the app.",
    '更新を始められませんでした。アプリを閉じると自動でインストールされます。',
  ],

  // Malls
  무신사: ['MUSINSA', 'MUSINSA', 'MUSINSA'],
  W컨셉: ['W CONCEPT', 'W CONCEPT', 'W CONCEPT'],
  Y컨셉: ['Y CONCEPT', 'Y CONCEPT', 'Y CONCEPT'],
  브릭맨션: ['Brick Mansion', 'Brick Mansion', 'Brick Mansion'],
  롯데ON: ['LOTTE ON', 'LOTTE ON', 'LOTTE ON'],
  현대Hmall: ['Hyundai Hmall', 'Hyundai Hmall', 'Hyundai Hmall'],
  H몰: ['Hmall', 'Hmall', 'Hmall'],
  CJ온스타일: ['CJ OnStyle', 'CJ OnStyle', 'CJ OnStyle'],
  LF몰: ['LF Mall', 'LF Mall', 'LF Mall'],
  이랜드몰: ['E-Land Mall', 'E-Land Mall', 'E-Land Mall'],
  코오롱몰: ['Kolon Mall', 'Kolon Mall', 'Kolon Mall'],
  ABC마트: ['ABC-MART', 'ABC-MART', 'ABCマート'],
  슈마커: ['SHOEMARKER', 'SHOEMARKER', 'SHOEMARKER'],
  노스페이스: ['The North Face', 'The North Face', 'ザ・ノース・フェイス'],
  갤러리아: ['Galleria', 'Galleria', 'ギャラリア'],
  더현대Hi: ['The Hyundai Hi', 'The Hyundai Hi', 'The Hyundai Hi'],
  '11번가': ['11st', '11st', '11番街'],
  G마켓: ['Gmarket', 'Gmarket', 'Gmarket'],
  옥션: ['Auction', 'Auction', 'Auction'],
  나이키: ['耐克', 'Nike', 'ナイキ'],
  컨버스: ['匡威', 'Converse', 'コンバース'],
  반스: ['Vans', 'Vans', 'バンズ'],
  푸마: ['彪马', 'Puma', 'プーマ'],
  크록스: ['Crocs', 'Crocs', 'クロックス'],
  스투시: ['Stüssy', 'Stüssy', 'ステューシー'],
  소싱처: ['进货处', 'Mall', '仕入れ先'],

  // Long runs
  '{n}분 {n}초': ['{n}分{n}秒', '{n} min {n} sec', '{n}分{n}秒'],
  '{n}초/건': ['{n}秒/件', '{n} sec each', '{n}秒/件'],
  남음: ['剩余', 'Left', '残り'],
  진행률: ['进度', 'Progress', '進捗'],
  속도: ['速度', 'Speed', '速度'],
  '남은 시간': ['剩余时间', 'Time left', '残り時間'],
  끝: ['结束', 'Done', '終了'],
  실패: ['失败', 'Failed', '失敗'],
  '이미 없음': ['已不存在', 'Already gone', 'すでになし'],
  '일시 중지': ['暂停', 'Pause', '一時停止'],
  '다시 시작': ['继续', 'Resume', '再開'],
  멈춤: ['停止', 'Stop', '停止'],
  '다시 시작했어요…': ['已继续…', 'Resuming…', '再開しました…'],
  '⏸ 일시 중지 중(다음 상품 전에 기다려요)': [
    '⏸ 已暂停（在下一件商品前等待）',
    '⏸ Paused (waiting before the next product)',
    '⏸ 一時停止中(次の商品の前で待ちます)',
  ],
  '총 {n}개 상품 중 {n}개 처리…': [
    '共{n}件商品，已处理{n}件…',
    'Total {n}, processed {n}…',
    '全{n}件のうち{n}件を処理…',
  ],
  '약 {s} 남음': ['约剩{s}', 'about {s} left', '残り約{s}'],
  '걸린 시간 {s}': ['用时{s}', 'took {s}', '所要時間 {s}'],
  '{n}개는 실패했어요.': ['{n}件失败。', '{n} failed.', '{n}件は失敗しました。'],
  '알 수 없는 이유': ['原因不明', 'unknown reason', '不明な理由'],
  'KREAM 작업 화면': ['KREAM操作页面', 'KREAM window', 'KREAMの作業画面'],
  '[지우기]를 누르면 여기에서 KREAM 화면이 움직여요.': [
    '点击[删除]后，KREAM页面会在这里运行。',
    'Click [Delete] and watch KREAM work here.',
    '[削除]を押すと、ここでKREAMの画面が動きます。',
  ],
  '[등록 시작]을 누르면 여기에서 KREAM 화면이 움직여요.': [
    '点击[开始上架]后，KREAM页面会在这里运行。',
    'Click [Place asks] and watch KREAM work here.',
    '[出品開始]を押すと、ここでKREAMの画面が動きます。',
  ],
  'KREAM 작업 창을 열지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '无法打开KREAM操作窗口。请稍后再试。',
    "Couldn't open the KREAM window. Please try again in a moment.",
    'KREAMの作業ウィンドウを開けませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 로그인이 풀렸어요. 플랫폼 로그인 화면에서 KREAM 에 다시 로그인해 주세요.': [
    'KREAM登录已失效。请在平台登录中重新登录KREAM。',
    'You are logged out of KREAM. Please log in again under Platform logins.',
    'KREAMのログインが切れました。ログイン管理でKREAMにもう一度ログインしてください。',
  ],
  'KREAM 판매자센터 로그인이 풀렸어요. 플랫폼 로그인 화면에서 다시 로그인해 주세요.': [
    'KREAM卖家中心登录已失效。请在平台登录中重新登录。',
    'You are logged out of the KREAM seller center. Please log in again under Platform logins.',
    'KREAM販売者センターのログインが切れました。ログイン管理でもう一度ログインしてください。',
  ],
  'KREAM이 잠시 응답하지 않아요. 10분쯤 뒤에 다시 해 주세요.': [
    'KREAM暂时没有响应。请10分钟后再试。',
    'KREAM is not responding at the moment. Please try again in about 10 minutes.',
    'KREAMが一時的に応答していません。10分ほど後にもう一度お試しください。',
  ],
  'KREAM이 접속을 잠시 막았어요. 10분쯤 뒤에 다시 해 주세요.': [
    'KREAM暂时限制了访问。请10分钟后再试。',
    'KREAM is limiting access. Please try again in about 10 minutes.',
    'KREAMへのアクセスが一時的に制限されました。10分ほど後にもう一度お試しください。',
  ],
  '{n}년 {n}개월': ['{n}年{n}个月', '{n} yr {n} mo', '{n}年{n}か月'],
  '{n}개월': ['{n}个月', '{n} mo', '{n}か月'],
};
