/*
 * Gives the dialog for verifying an e-mail address its Chinese, English and Japanese texts, keyed
 * by the Korean ones. `screens/words.ts` publishes the table with the others. Both sentences of
 * NOT_YET in `screen.ts` are keys here, so they must be changed in both places at once.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Names in square brackets repeat what the user has to press, so they must agree with that
 * button's own entry: '인증했어요' is "Verified", and the step that mentions it says "[Verified]".
 * Renaming a button means going through these sentences in each language.
 */
export const WORDS: Words = {
  '이메일 인증을 마쳐 주세요': [
    '请完成邮箱验证',
    'Please verify your email',
    'メールアドレスを認証してください',
  ],
  '인증을 해야 로그인할 수 있어요. 아래 순서대로 해 주세요.': [
    '完成验证后才能登录。请按以下步骤操作。',
    'You can log in once your email is verified. Please follow these steps.',
    '認証するとログインできます。次の順に進めてください。',
  ],
  '메일함을 열어 인증 메일을 찾아 주세요. 보이지 않으면 스팸함도 확인해 주세요.': [
    '打开邮箱，找到验证邮件。如果没有，请查看垃圾邮件。',
    "Open your inbox and find the verification email. If you don't see it, check your spam folder.",
    '受信箱を開き、認証メールを探してください。見つからないときは、迷惑メールも確認してください。',
  ],
  '메일에 있는 [인증 링크]를 눌러 주세요.': [
    '点击邮件中的[验证链接]。',
    'Click the [verification link] in the email.',
    'メールの[認証リンク]を押してください。',
  ],
  '이 화면으로 돌아와 [인증했어요]를 누르면 바로 로그인돼요.': [
    '回到此页面，点击[已验证]即可登录。',
    'Come back to this screen and click [Verified] to log in.',
    'この画面に戻って[認証しました]を押すと、そのままログインします。',
  ],
  '인증 메일 다시 받기': ['重新发送验证邮件', 'Resend email', 'メールを再送信'],
  '메일함 열기': ['打开邮箱', 'Open inbox', '受信箱を開く'],
  인증했어요: ['已验证', 'Verified', '認証しました'],
  '확인하는 중…': ['正在确认…', 'Checking…', '確認中…'],
  '비밀번호를 입력하고 [로그인]을 눌러 주세요.': [
    '请输入密码并点击[登录]。',
    'Please enter your password and click [Log in].',
    'パスワードを入力して[ログイン]を押してください。',
  ],
  '아직 인증이 확인되지 않았어요. 메일의 [인증 링크]를 누른 뒤 다시 눌러 주세요. (인증 메일을 한 번 더 보냈어요 — 스팸함도 확인해 주세요)':
    [
      '尚未完成验证。请点击邮件中的[验证链接]后重试。（已再次发送验证邮件，请同时查看垃圾邮件）',
      "Your email isn't verified yet. Click the [verification link] in the email, then try again. (We've sent the email again — please check your spam folder, too)",
      'まだ認証が確認できません。メールの[認証リンク]を押してから、もう一度押してください。(認証メールをもう一度送りました。迷惑メールも確認してください)',
    ],
  '인증 메일을 다시 보냈어요. 메일함(스팸함 포함)의 새 메일에서 [인증 링크]를 눌러 주세요.': [
    '已重新发送验证邮件。请在邮箱（包括垃圾邮件）的新邮件中点击[验证链接]。',
    "We've sent the verification email again. Click the [verification link] in the new email (check your spam folder, too).",
    '認証メールをもう一度送りました。新しいメール(迷惑メールも確認)の[認証リンク]を押してください。',
  ],
};
