import type { Words } from '../i18n/words.ts';

/** The long jobs by their names, as warnings quote them. */
const JOBS: Words = {
  '개별 상품 소싱': ['单件选品', 'Single sourcing', '個別リサーチ'],
  '자동 소싱': ['自动选品', 'Auto sourcing', '自動リサーチ'],
  '최저가 찾기': ['找最低价', 'Lowest price', '最安値検索'],
  '재고 조회': ['查库存', 'Stock check', '在庫チェック'],
  'KREAM 보관신청': ['KREAM寄存申请', 'KREAM storage requests', 'KREAM保管申請'],
  'KREAM 대량등록': ['KREAM批量上架', 'KREAM bulk asks', 'KREAM一括出品'],
  'KREAM 입찰 지우기': ['KREAM删除卖单', 'KREAM ask deletion', 'KREAM出品の削除'],
  'KREAM 판매내역 조회': ['KREAM销售记录查询', 'KREAM sales sync', 'KREAM販売履歴の取得'],
  'B2B 도매 마진 분석': ['B2B批发利润分析', 'B2B wholesale margins', 'B2B卸売マージン分析'],
  '리셀 ERP 주문수집': ['转售ERP订单收集', 'Resale ERP order import', 'リセールERPの注文取り込み'],
};

/** A pattern would leave the job's name in Korean, so a sentence around it is written out for each. */
const aboutJobs = (
  ...sentence: [korean: string, chinese: string, english: string, japanese: string]
): Words =>
  Object.fromEntries(
    Object.entries(JOBS).map(([korean, [chinese, english, japanese]]) => {
      const names = [korean, chinese, english, japanese];
      const [key, ...translations] = sentence.map((text, at) => text.replace('JOB', names[at]!));
      return [key, translations as unknown as Words[string]];
    }),
  );

export const WORDS: Words = {
  ...JOBS,
  ...aboutJobs(
    '지금 [JOB] 작업이 진행 중이에요.',
    '[JOB]正在运行。',
    '[JOB] is running now.',
    '今、[JOB]を実行中です。',
  ),
  ...aboutJobs(
    'JOB을(를) 함께 실행하면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.',
    '同时运行“JOB”会共用同一登录页面，可能出错，请注意。',
    'JOB uses the same logged-in pages, so running both may cause errors.',
    'JOBも同時に実行すると、同じログイン画面を使うためエラーが出ることがあります。',
  ),
  '동시 작업 주의': ['注意同时运行', 'Another job is running', '同時実行にご注意'],
  '개별 상품 소싱으로 KREAM·POIZON 시세를 함께 보면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.':
    [
      '同时用单件选品查看KREAM·POIZON行情会共用同一登录页面，可能出错，请注意。',
      'Single sourcing uses the same KREAM and POIZON pages, so checking prices now may cause errors.',
      '個別リサーチでKREAM·POIZONの相場も見ると、同じログイン画面を使うためエラーが出ることがあります。',
    ],
  '그래도 진행할까요?': ['仍要继续吗？', 'Go ahead anyway?', 'それでも続けますか?'],

  // The side panel
  메뉴: ['菜单', 'Menu', 'メニュー'],
  '메뉴 숨기기': ['收起菜单', 'Hide menu', 'メニューを隠す'],
  '메뉴 보기': ['展开菜单', 'Show menu', 'メニューを表示'],
  '홈 대시보드': ['首页', 'Home', 'ホーム'],
  '플랫폼 로그인': ['平台登录', 'Platform logins', 'プラットフォームログイン'],
  소싱: ['选品', 'Sourcing', 'リサーチ'],
  'KREAM 통합 관리': ['KREAM管理', 'KREAM tools', 'KREAM管理'],
  공통: ['通用', 'Shared', '共通'],
  '판매내역 관리': ['销售记录', 'Sales history', '販売履歴'],
  'KREAM (개인)': ['KREAM（个人）', 'KREAM (personal)', 'KREAM (個人)'],
  대량등록: ['批量上架', 'Bulk asks', '一括出品'],
  '입찰 지우기': ['删除卖单', 'Delete asks', '出品の削除'],
  보관신청: ['寄存申请', 'Storage requests', '保管申請'],
  '일반판매 관리': ['普通出售', 'Standard sales', '通常販売'],
  '일반판매 관리 (개인)': ['普通出售（个人）', 'Standard sales (personal)', '通常販売 (個人)'],
  '보관판매 관리': ['寄存出售', 'Stored sales', '保管販売'],
  '보관판매 관리 (개인)': ['寄存出售（个人）', 'Stored sales (personal)', '保管販売 (個人)'],
  'KREAM (입점)': ['KREAM（商家）', 'KREAM (partner)', 'KREAM (出店)'],
  '보관신청 (입점)': ['寄存申请（商家）', 'Storage requests (partner)', '保管申請 (出店)'],
  '일반판매 관리 (입점)': ['普通出售（商家）', 'Standard sales (partner)', '通常販売 (出店)'],
  '보관판매 관리 (입점)': ['寄存出售（商家）', 'Stored sales (partner)', '保管販売 (出店)'],
  '리셀 ERP': ['转售ERP', 'Resale ERP', 'リセールERP'],
  설정: ['设置', 'Settings', '設定'],
  '시스템 로그아웃': ['退出登录', 'Log out', 'ログアウト'],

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
    'Version v{s} is out of date and may fail. Please install the new one.',
    'お使いのv{s}は古く、エラーが出ることがあります。新しいバージョンを入れてください。',
  ],
  '새 버전 받기': ['下载新版', 'Get new version', '新バージョンを入手'],
  '서버 확인 중…': ['正在检查服务器…', 'Checking server…', 'サーバー確認中…'],
  '서버 연결됨': ['服务器已连接', 'Server connected', 'サーバー接続済み'],
  '서버 연결됨 · v{s}': ['服务器已连接 · v{s}', 'Server connected · v{s}', 'サーバー接続済み · v{s}'],
  '서버에 연결할 수 없어요': ['无法连接服务器', "Can't reach the server", 'サーバーに接続できません'],

  // Anywhere
  확인: ['确定', 'OK', 'OK'],
  취소: ['取消', 'Cancel', 'キャンセル'],
  닫기: ['关闭', 'Close', '閉じる'],
  계속: ['继续', 'Continue', '続ける'],
  나중에: ['稍后', 'Later', 'あとで'],
  '{n}원': ['{n}韩元', '₩{n}', '{n}ウォン'],
  '+{n}원': ['+{n}韩元', '+₩{n}', '+{n}ウォン'],
  '-{n}원': ['-{n}韩元', '-₩{n}', '-{n}ウォン'],
  '−{n}원': ['−{n}韩元', '−₩{n}', '−{n}ウォン'],
  '{n}건': ['{n}件', '{n}', '{n}件'],
  'Caps Lock이 켜져 있어요': ['大写锁定已开启', 'Caps Lock is on', 'Caps Lockがオンです'],
  '비밀번호 보기': ['显示密码', 'Show password', 'パスワードを表示'],
  '비밀번호 숨기기': ['隐藏密码', 'Hide password', 'パスワードを隠す'],
};
