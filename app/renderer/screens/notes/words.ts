/*
 * Gives the lines of the release notes in Chinese, English and Japanese, keyed by the Korean
 * sentences that RELEASES lists and paintRelease puts on the page.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * A key has to equal its line in RELEASES character for character, including the middle dot and
 * the final full stop. A new line there needs an entry here, with the translations in the order
 * Chinese, English, Japanese.
 */
export const WORDS: Words = {
  '이메일로 가입하고, 잊어버린 아이디와 비밀번호도 찾을 수 있어요.': [
    '用邮箱注册，忘记账号或密码时也能找回。',
    'Sign up with your email, and recover a forgotten ID or password.',
    'メールアドレスで登録でき、忘れたIDやパスワードも探せます。',
  ],
  '앱 안에서 여러 쇼핑몰을 둘러봐요.': [
    '在应用内浏览多家商城。',
    'Browse many malls inside the app.',
    'アプリの中でいろいろなモールを見られます。',
  ],
  '쇼핑몰과 마켓에 한 번 로그인해 두면 로그인을 유지해 드려요.': [
    '商城和转卖平台登录一次后，会为您保持登录。',
    'Log in to your malls and markets once, and you stay logged in.',
    'モールとマーケットに一度ログインすると、ログインを保ちます。',
  ],
  'KREAM·POIZON 수수료와 과세 유형을 내 조건에 맞게 저장해요.': [
    '按您的情况保存KREAM、POIZON手续费和纳税类型。',
    'Save KREAM and POIZON fees and your taxpayer type to match your business.',
    'KREAM・POIZONの手数料と課税タイプを、自分に合わせて保存できます。',
  ],
  '휴대폰을 QR로 연결해 바코드로 입출고를 기록해요.': [
    '用二维码连接手机，通过条形码记录出入库。',
    'Connect your phone by QR code and log stock in and out by barcode.',
    'スマホをQRでつなぎ、バーコードで入出庫を記録できます。',
  ],
  '오류나 불편한 점을 사진과 함께 제보하고 답변을 받아요.': [
    '反馈问题时可附上图片，并收到回复。',
    'Report problems with pictures and get a reply.',
    '不具合を画像付きで報告し、返信を受け取れます。',
  ],
  '한국어, 중국어, 영어, 일본어와 다크 모드, 세 가지 글씨 크기를 골라 써요.': [
    '可选韩语、中文、英语、日语，深色模式和三种字号。',
    'Choose Korean, Chinese, English or Japanese, dark mode and three text sizes.',
    '韓国語、中国語、英語、日本語、ダークモード、3つの文字サイズから選べます。',
  ],
};
