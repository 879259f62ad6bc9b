import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  이메일: ['邮箱', 'Email', 'メールアドレス'],
  비밀번호: ['密码', 'Password', 'パスワード'],
  '이메일 저장': ['记住邮箱', 'Remember email', 'メールアドレスを保存'],
  '비밀번호 저장': ['保存密码', 'Save password', 'パスワードを保存'],
  로그인: ['登录', 'Log in', 'ログイン'],
  '로그인 중…': ['正在登录…', 'Logging in…', 'ログイン中…'],
  로그인됨: ['已登录', 'Logged in', 'ログイン中'],
  사이즈: ['尺码', 'Size', 'サイズ'],
  '이메일과 비밀번호를 입력해 주세요.': [
    '请输入邮箱和密码。',
    'Enter your email and password.',
    'メールアドレスとパスワードを入力してください。',
  ],
  '로그인에 실패했어요.': ['登录失败。', "Couldn't log in.", 'ログインできませんでした。'],
  '다른 기기에서 로그인되어 이 기기는 로그아웃되었어요. 한 계정은 한 대의 기기에서만 쓸 수 있어요. 이 기기에서 계속 쓰려면 다시 로그인해 주세요. (다시 로그인하면 다른 기기가 로그아웃돼요.)':
    [
      '账号已在其他设备登录，本设备已退出。一个账号只能在一台设备上使用。如要继续在本设备使用，请重新登录。（重新登录后，其他设备会退出。）',
      'You were logged out because your account logged in on another device. An account works on one device at a time. Log in again to use this one. (The other device will be logged out.)',
      '別の端末でログインしたため、この端末はログアウトしました。1つのアカウントを使えるのは1台だけです。この端末で続けるには、もう一度ログインしてください。(ログインすると、もう一方の端末はログアウトします。)',
    ],
};
