/*
 * Holds the translations of the Korean texts around finding an account and resetting its password.
 * The Korean sentence itself is the key, and its three translations stand in a fixed order:
 * Chinese, English, Japanese. A key has to match the shown text to the letter, so rewording a
 * sentence in the screen means changing its key here as well. {s} holds the place of a changing
 * part, such as the address after '가입한 아이디: '.
 */
import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '아이디(이메일) 찾기': ['找回账号（邮箱）', 'Find my ID (email)', 'ID(メールアドレス)を探す'],
  '가입한 이메일': ['注册邮箱', 'Your account email', '登録したメールアドレス'],
  '비밀번호 재설정 메일 받기': ['发送重置密码邮件', 'Send reset email', '再設定メールを受け取る'],
  '이름과 휴대폰 번호를 입력해 주세요.': [
    '请输入姓名和手机号码。',
    'Please enter your name and mobile number.',
    '名前と携帯電話番号を入力してください。',
  ],
  '가입한 아이디: {s}': ['注册账号：{s}', 'Your ID: {s}', '登録したID: {s}'],
  '입력하신 정보로 가입한 계정을 찾지 못했어요.': [
    '没有找到用这些信息注册的账号。',
    'No account found with these details.',
    'この情報で登録したアカウントは見つかりませんでした。',
  ],
  '확인하지 못했어요.': ['查询失败。', "Couldn't check.", '確認できませんでした。'],
  '확인하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '查询失败。请稍后再试。',
    "Couldn't check. Please try again in a moment.",
    '確認できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '가입한 이메일을 입력해 주세요.': [
    '请输入注册邮箱。',
    'Please enter your account email.',
    '登録したメールアドレスを入力してください。',
  ],
  '비밀번호 재설정 메일을 보냈어요. 메일함(스팸함 포함)을 확인해 주세요.': [
    '已发送重置密码邮件。请查看邮箱（包括垃圾邮件）。',
    'Reset email sent. Please check your inbox and spam folder.',
    'パスワードの再設定メールを送りました。受信箱(迷惑メールも)を確認してください。',
  ],
  '가입되지 않은 이메일이에요. 다시 확인해 주세요.': [
    '该邮箱尚未注册。请检查。',
    'There is no account with this email. Please check it again.',
    '登録されていないメールアドレスです。もう一度確認してください。',
  ],
  '보내지 못했어요.': ['发送失败。', "Couldn't send it.", '送信できませんでした。'],
  '보내지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '发送失败。请稍后再试。',
    "Couldn't send it. Please try again in a moment.",
    '送信できませんでした。しばらくしてからもう一度お試しください。',
  ],
};
