import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '회원 탈퇴': ['注销账号', 'Delete account', '退会'],
  탈퇴하기: ['注销', 'Delete', '退会する'],
  '탈퇴하면 계정과 내 기록(소싱 목록·장부·설정 등)이 삭제되고 되돌릴 수 없어요.': [
    '注销后，账号和您的记录（选品列表、账本、设置等）将被删除，无法恢复。',
    'This permanently deletes your account and your records (sourcing lists, ledger, settings and so on).',
    '退会すると、アカウントと記録(リサーチの一覧・帳簿・設定など)が削除され、元に戻せません。',
  ],
  '법령상 보관해야 하는 주문 처리 기록은 남을 수 있어요.': [
    '法律规定须保存的订单处理记录可能会保留。',
    'Order records that the law requires us to keep may remain.',
    '法令で保管が必要な注文処理の記録は残ることがあります。',
  ],
  '탈퇴 후 30일 동안 재가입이 불가능 합니다. {s} 이후 가입 가능': [
    '注销后30天内不能重新注册。{s}以后可注册',
    "You can't sign up again for 30 days. Available from {s}",
    '退会後30日間は再登録できません。{s}以降に登録できます',
  ],
  '이 PC에 저장된 쇼핑몰 로그인은 지워지지 않아요. 탈퇴하기 전에 [플랫폼 로그인]에서 지워 주세요.': [
    '保存在此电脑上的商城登录不会删除。请在注销前到[平台登录]中删除。',
    'Mall logins saved on this PC are not deleted. Remove them under [Platform logins] first.',
    'このPCに保存したモールのログインは残ります。退会の前に[ログイン管理]で削除してください。',
  ],
  '비밀번호를 입력해 주세요.': [
    '请输入密码。',
    'Please enter your password.',
    'パスワードを入力してください。',
  ],
  '탈퇴하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '注销失败。请稍后再试。',
    "Couldn't delete the account. Please try again in a moment.",
    '退会できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '계정 정보를 확인할 수 없어요. 다시 로그인한 뒤 시도해 주세요.': [
    '无法确认账号信息。请重新登录后再试。',
    "Couldn't verify your account. Please log in again and retry.",
    'アカウント情報を確認できません。もう一度ログインしてからお試しください。',
  ],
  '탈퇴 완료': ['注销完成', 'Account deleted', '退会の完了'],
  '회원 탈퇴가 끝났어요. 그동안 이용해 주셔서 감사합니다.': [
    '账号已注销。感谢您一直以来的使用。',
    'Your account has been deleted. Thank you for using Pelvane.',
    '退会が完了しました。これまでのご利用、ありがとうございました。',
  ],

  // Changed terms
  '약관 변경 안내': ['条款变更通知', 'Our terms have changed', '規約変更のお知らせ'],
  '이용약관과 개인정보처리방침이 바뀌었어요.': [
    '使用条款和隐私政策已变更。',
    'The Terms of Use and the Privacy Policy have changed.',
    '利用規約とプライバシーポリシーが変わりました。',
  ],
  '· 이용약관: {s}': ['· 使用条款：{s}', '· Terms of Use: {s}', '· 利用規約: {s}'],
  '· 개인정보처리방침: {s}': ['· 隐私政策：{s}', '· Privacy Policy: {s}', '· プライバシーポリシー: {s}'],
  '내용을 확인하시고 동의하면 계속 사용할 수 있어요. 동의하지 않으면 로그아웃돼요.': [
    '确认内容并同意后可继续使用。如不同意，将退出登录。',
    "Please review and agree to continue. If you don't agree, you will be logged out.",
    '内容を確認して同意すると、続けて使えます。同意しない場合はログアウトします。',
  ],
  '동의하고 계속': ['同意并继续', 'Agree and continue', '同意して続ける'],
  '동의 안 함': ['不同意', "Don't agree", '同意しない'],
  '동의를 저장하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '未能保存您的同意。请稍后再试。',
    "Couldn't save your agreement. Please try again in a moment.",
    '同意を保存できませんでした。しばらくしてからもう一度お試しください。',
  ],

  // The first login
  '처음 사용을 환영합니다': ['欢迎使用', 'Welcome', 'ようこそ'],
  '정확한 순마진을 보려면 먼저 [설정]에서 아래 항목을 확인해 주세요.': [
    '要查看准确的净利润，请先在[设置]中确认以下项目。',
    'To see accurate net profit, please check these items in [Settings] first.',
    '正確な純利益を見るには、まず[設定]で次の項目を確認してください。',
  ],
  '1. KREAM 수수료 등급': ['1. KREAM手续费等级', '1. KREAM fee level', '1. KREAMの手数料ランク'],
  '2. POIZON 수수료율': ['2. POIZON手续费率', '2. POIZON fee rate', '2. POIZONの手数料率'],
  '3. 텔레그램 알림(수익 상품 알림)': [
    '3. Telegram提醒（发现有利润的商品时）',
    '3. Telegram alerts (for profitable products)',
    '3. Telegram通知(利益の出る商品のお知らせ)',
  ],
  '지금 설정으로 이동할까요?': ['现在前往设置吗？', 'Go to Settings now?', '今すぐ設定に移動しますか?'],
  '설정으로 이동': ['前往设置', 'Go to Settings', '設定に移動'],
};
