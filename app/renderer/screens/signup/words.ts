/*
 * Maps each Korean sentence of the sign-up form to its Chinese, English and Japanese wording, in
 * that order. The Korean text is itself the key, so it has to match what the screen shows,
 * character for character: flaw() and welcome() in screen.ts hold the same sentences as literals.
 * Rewording one there without its key here leaves the new sentence with no entry in this table.
 * The labels of the form come first, then the messages about wrong input, then the outcomes of
 * signing up.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * The position in the array decides the language, so a swapped pair would still be three strings
 * and show the wrong one. {n} marks a number that varies: the key with a lower and an upper length
 * has it twice, and each translation keeps both, lower first. The plain 8-character message has
 * its number written out in the key and in all three translations. Sentences that share a
 * beginning, such as the two on a failed sign-up, are separate keys with full translations of
 * their own.
 */
export const WORDS: Words = {
  '비밀번호 (8자 이상)': ['密码（至少8位）', 'Password (at least 8 characters)', 'パスワード (8文字以上)'],
  '비밀번호 확인': ['确认密码', 'Confirm password', 'パスワードの確認'],
  이름: ['姓名', 'Name', '名前'],
  '휴대폰 번호': ['手机号码', 'Mobile number', '携帯電話番号'],
  '휴대폰 번호는 중복 가입 방지와 아이디 찾기에만 쓰이고, 해시·암호화해 저장돼요. 만 14세 미만은 가입할 수 없어요.':
    [
      '手机号码仅用于防止重复注册和找回账号，经哈希、加密后保存。未满14周岁不能注册。',
      'Your mobile number is only used to prevent duplicate accounts and to find your ID. It is stored hashed and encrypted. You must be at least 14 years old to sign up.',
      '携帯電話番号は、重複登録の防止とIDの確認だけに使い、ハッシュ化・暗号化して保存します。14歳未満の方は登録できません。',
    ],
  '이용약관과 개인정보처리방침에 동의합니다': [
    '我同意使用条款和隐私政策',
    'I agree to the Terms of Use and the Privacy Policy',
    '利用規約とプライバシーポリシーに同意します',
  ],
  '이용약관 보기': ['查看使用条款', 'Read the Terms of Use', '利用規約を見る'],
  '개인정보처리방침 보기': ['查看隐私政策', 'Read the Privacy Policy', 'プライバシーポリシーを見る'],
  가입하기: ['注册', 'Sign up', '登録する'],
  '로그인으로 돌아가기': ['返回登录', 'Back to login', 'ログインに戻る'],

  '이메일을 입력해 주세요.': [
    '请输入邮箱。',
    'Please enter your email.',
    'メールアドレスを入力してください。',
  ],
  '비밀번호는 8자 이상으로 입력해 주세요.': [
    '密码请至少输入8位。',
    'Please use at least 8 characters for your password.',
    'パスワードは8文字以上で入力してください。',
  ],
  '비밀번호는 {n}자 이상 {n}자 이하로 입력해 주세요.': [
    '密码请输入{n}至{n}位。',
    'Please use a password with a length of {n} to {n}.',
    'パスワードは{n}文字以上{n}文字以下で入力してください。',
  ],
  '비밀번호 확인이 달라요. 다시 입력해 주세요.': [
    '两次输入的密码不一致。请重新输入。',
    "The passwords don't match. Please enter them again.",
    '確認用のパスワードが違います。もう一度入力してください。',
  ],
  '이용약관과 개인정보처리방침에 동의해 주세요.': [
    '请同意使用条款和隐私政策。',
    'Please agree to the Terms of Use and the Privacy Policy.',
    '利用規約とプライバシーポリシーに同意してください。',
  ],
  '이메일 형식이 올바르지 않아요.': [
    '邮箱格式不正确。',
    "This isn't a valid email address.",
    'メールアドレスの形式が正しくありません。',
  ],
  '이름을 입력해 주세요.': ['请输入姓名。', 'Please enter your name.', '名前を入力してください。'],
  '휴대폰 번호를 다시 확인해 주세요. (예: 010-1234-5678)': [
    '请检查手机号码。（例：010-1234-5678）',
    'Please check your mobile number. (Example: 010-1234-5678)',
    '携帯電話番号をもう一度確認してください。(例: 010-1234-5678)',
  ],
  '비밀번호가 너무 쉬워요. 더 어려운 비밀번호로 정해 주세요.': [
    '密码过于简单。请设置更复杂的密码。',
    'This password is too simple. Please choose a stronger one.',
    'パスワードが簡単すぎます。もっと難しいものにしてください。',
  ],
  '이미 가입된 이메일이에요.': [
    '该邮箱已注册。',
    'There is already an account with this email.',
    'すでに登録されているメールアドレスです。',
  ],
  '이미 가입된 이메일이에요. 로그인하거나 비밀번호 찾기를 이용해 주세요.': [
    '该邮箱已注册。请登录或使用找回密码。',
    'There is already an account with this email. Log in or use "Forgot password".',
    'すでに登録されているメールアドレスです。ログインするか、「パスワードを忘れた場合」をお使いください。',
  ],
  '가입에 실패했어요.': ['注册失败。', "Couldn't sign up.", '登録できませんでした。'],
  '가입에 실패했어요. 잠시 뒤 다시 시도해 주세요.': [
    '注册失败。请稍后再试。',
    "Couldn't sign up. Please try again in a moment.",
    '登録できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '가입이 완료됐어요. 메일함의 인증 링크를 누른 뒤 로그인해 주세요.': [
    '注册完成。请点击邮件中的验证链接后登录。',
    "You're signed up. Click the verification link in your email, then log in.",
    '登録が完了しました。メールの認証リンクを押してから、ログインしてください。',
  ],
  '가입이 완료됐어요. 로그인해 주세요.': [
    '注册完成。请登录。',
    "You're signed up. Please log in.",
    '登録が完了しました。ログインしてください。',
  ],
};
