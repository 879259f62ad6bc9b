import type { Words } from '../i18n/words.ts';

/** What the maker's server answers when it refuses something. */
export const SERVER_WORDS: Words = {
  '다른 기기에서 로그인해 이 기기의 로그인이 끝났어요.': [
    '账号已在其他设备登录，本机登录已结束。',
    'You logged in on another device, so you were logged out here.',
    '別の端末でログインしたため、この端末ではログアウトしました。',
  ],
  '로그인 시간이 지났어요. 다시 로그인해 주세요.': [
    '登录已过期。请重新登录。',
    'Your login has expired. Please log in again.',
    'ログインの期限が切れました。もう一度ログインしてください。',
  ],
  '이용약관에 동의해 주세요.': [
    '请同意使用条款。',
    'Please agree to the Terms of Use.',
    '利用規約に同意してください。',
  ],
  '이미 가입한 이메일이에요.': [
    '该邮箱已注册。',
    'There is already an account with this email.',
    'すでに登録されているメールアドレスです。',
  ],
  '탈퇴한 뒤 30일 동안은 다시 가입할 수 없어요.': [
    '注销后30天内无法重新注册。',
    'You can sign up again 30 days after deleting your account.',
    '退会後30日間は再登録できません。',
  ],
  '이메일 인증을 먼저 해 주세요.': [
    '请先验证邮箱。',
    'Please verify your email first.',
    '先にメール認証をしてください。',
  ],
  '가입한 계정이 없어요. 회원가입을 먼저 해 주세요.': [
    '没有该账号。请先注册。',
    'No such account. Please sign up first.',
    'アカウントがありません。先に会員登録をしてください。',
  ],
  '이미 가입에 쓴 휴대폰 번호예요.': [
    '该手机号已用于注册。',
    'There is already an account with this phone number.',
    'すでに登録に使われた携帯電話番号です。',
  ],
  '제보는 하루 5건까지 보낼 수 있어요. 내일 다시 보내 주세요.': [
    '每天最多可提交5条反馈。请明天再提交。',
    'You can send up to 5 reports a day. Please send it tomorrow.',
    '報告は1日5件までです。明日もう一度送ってください。',
  ],
};
