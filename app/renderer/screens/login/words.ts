/*
 * Holds the Chinese, English and Japanese wording for the login screen's Korean texts. The data
 * runs from the form's labels and notices, through the answers about accounts, to the slides that
 * introduce the program with sample goods and prices. The Korean text is itself the key, so Korean
 * has no column of its own and nothing here is computed. A text and its key therefore change
 * together: when a Korean sentence is reworded where it is shown or sent, its key here has to be
 * reworded in the same way.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each entry lists its translations in the fixed order Chinese, English, Japanese; the position
 * alone tells the language, so a swapped pair would still look valid. Keys are whole texts, down
 * to the full stop: the short notice that the login failed and the longer one that adds a request
 * to try again later are two separate entries. {n} stands for a number that varies, so with 2 the
 * slide label reads "Slide 2". The trade lines hold three of them without names, so every
 * translation keeps them in the Korean order: price, days, trades. Digits that belong to a
 * product's name stay written out.
 */
export const WORDS: Words = {
  이메일: ['邮箱', 'Email', 'メールアドレス'],
  비밀번호: ['密码', 'Password', 'パスワード'],
  '이메일 저장': ['记住邮箱', 'Save email', 'メールアドレス保存'],
  '비밀번호 저장': ['保存密码', 'Save password', 'パスワード保存'],
  로그인: ['登录', 'Log in', 'ログイン'],
  로그인됨: ['已登录', 'Logged in', 'ログイン済み'],
  사이즈: ['尺码', 'Size', 'サイズ'],
  '이메일과 비밀번호를 입력해 주세요.': [
    '请输入邮箱和密码。',
    'Please enter your email and password.',
    'メールアドレスとパスワードを入力してください。',
  ],
  '로그인에 실패했어요.': ['登录失败。', "Couldn't log in.", 'ログインできませんでした。'],
  '로그인이 만료되어 로그아웃되었어요. 계속 쓰려면 다시 로그인해 주세요.': [
    '登录已过期，您已退出登录。如需继续使用，请重新登录。',
    'Your login has expired, so you were logged out. Please log in again to continue.',
    'ログインの有効期限が切れたため、ログアウトしました。続けるには、もう一度ログインしてください。',
  ],
  '다른 기기에서 로그인되어 이 기기는 로그아웃되었어요. 한 계정은 한 대의 기기에서만 쓸 수 있어요. 이 기기에서 계속 쓰려면 다시 로그인해 주세요. (다시 로그인하면 다른 기기가 로그아웃돼요.)':
    [
      '账号已在其他设备登录，本设备已退出。一个账号只能在一台设备上使用。如要继续在本设备使用，请重新登录。（重新登录后，其他设备会退出。）',
      'You were logged out because your account logged in on another device. An account can only be used on one device at a time. To continue on this device, please log in again. (The other device will then be logged out.)',
      '別の端末でログインしたため、この端末はログアウトしました。1つのアカウントを使えるのは1台だけです。この端末で続けるには、もう一度ログインしてください。(ログインすると、もう一方の端末はログアウトします。)',
    ],
  회원가입: ['注册', 'Sign up', '新規登録'],
  '아이디 찾기': ['找回账号', 'Find my ID', 'IDを探す'],
  '비밀번호 찾기': ['找回密码', 'Forgot password', 'パスワードを忘れた場合'],

  // What the core and the server answer about accounts
  '이메일 또는 비밀번호가 맞지 않아요.': [
    '邮箱或密码不正确。',
    'Wrong email or password.',
    'メールアドレスまたはパスワードが違います。',
  ],
  '로그인에 실패했어요. 잠시 뒤 다시 시도해 주세요.': [
    '登录失败。请稍后再试。',
    "Couldn't log in. Please try again in a moment.",
    'ログインできませんでした。しばらくしてからもう一度お試しください。',
  ],
  '이메일 인증을 먼저 해 주세요. 인증 메일을 다시 보냈어요.': [
    '请先验证邮箱。已重新发送验证邮件。',
    "Please verify your email first. We've sent the verification email again.",
    '先にメールアドレスを認証してください。認証メールをもう一度送りました。',
  ],
  '사용할 수 없는 계정입니다.': [
    '该账号无法使用。',
    'This account is disabled.',
    'このアカウントは使えません。',
  ],
  '시도가 너무 많아 잠시 막혔어요. 조금 뒤 다시 해 주세요.': [
    '尝试次数过多，已暂时限制。请稍后再试。',
    'Too many attempts. Please try again in a moment.',
    '試行回数が多いため、一時的に止められています。しばらくしてからもう一度お試しください。',
  ],
  '이 방식의 로그인은 지금 사용할 수 없어요. 관리자에게 문의해 주세요.': [
    '目前无法使用此登录方式。请联系管理员。',
    "This login method isn't available right now. Please contact the administrator.",
    'この方法のログインは今使えません。管理者にお問い合わせください。',
  ],
  '회원 서버 설정이 아직 없어요. 관리자에게 문의해 주세요.': [
    '账号服务器尚未设置。请联系管理员。',
    "The account server isn't set up yet. Please contact the administrator.",
    '会員サーバーがまだ設定されていません。管理者にお問い合わせください。',
  ],
  '회원 서버에 연결할 수 없어요. 인터넷 연결을 확인해 주세요.': [
    '无法连接账号服务器。请检查网络连接。',
    "Can't reach the account server. Please check your internet connection.",
    '会員サーバーに接続できません。インターネット接続を確認してください。',
  ],
  '회원 처리에 실패했어요. 잠시 후 다시 시도해 주세요.': [
    '账号处理失败。请稍后再试。',
    "Couldn't process the account request. Please try again in a moment.",
    '会員の処理に失敗しました。しばらくしてからもう一度お試しください。',
  ],
  '서버의 응답을 읽을 수 없어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法读取服务器的响应。请稍后再试。',
    "Couldn't read the server's response. Please try again in a moment.",
    'サーバーの応答を読み取れません。しばらくしてからもう一度お試しください。',
  ],
  '로그인이 필요해요. 다시 로그인해 주세요.': [
    '需要登录。请重新登录。',
    'Login required. Please log in again.',
    'ログインが必要です。もう一度ログインしてください。',
  ],
  '그사이 다른 로그인이나 로그아웃이 있었어요. 다시 로그인해 주세요.': [
    '期间有其他登录或退出。请重新登录。',
    'There was another login or logout in the meantime. Please log in again.',
    'その間に別のログインまたはログアウトがありました。もう一度ログインしてください。',
  ],

  // What the program is for
  '프로그램 소개': ['程序介绍', 'About Pelvane', 'プログラムの紹介'],
  '{n}번째 소개': ['第{n}页介绍', 'Slide {n}', '紹介{n}枚目'],
  '화면의 상품·숫자는 예시예요': [
    '商品和数字仅为示例',
    'Products and numbers shown are examples',
    '商品と数字は例です',
  ],
  '남는 상품만 골라 알려 드려요': [
    '只提醒有赚头的商品',
    'Alerts only for profitable products',
    '利益の出る商品だけお知らせ',
  ],
  '자동 소싱은 고른 목록 페이지를, 실시간 탐지는 세일과 신상품을 대신 읽어요.': [
    '自动选品读取您选择的列表页，实时扫描读取促销和新品。',
    'Auto sourcing reads the list pages you choose, and the live scan reads sales and new arrivals for you.',
    '自動リサーチは選んだ一覧ページを、リアルタイム検知はセールと新商品を代わりに読みます。',
  ],
  '실시간 탐지': ['实时扫描', 'Live scan', 'リアルタイム検知'],
  '무신사 · 덩크 로우 레트로': [
    'MUSINSA · Dunk Low Retro',
    'MUSINSA · Dunk Low Retro',
    'MUSINSA · ダンク ロー レトロ',
  ],
  '29CM · 젤 카야노 14': ['29CM · GEL-KAYANO 14', '29CM · GEL-KAYANO 14', '29CM · ゲルカヤノ 14'],
  'ABC마트 · 530 스틸 그레이': [
    'ABC-MART · 530 Steel Grey',
    'ABC-MART · 530 Steel Grey',
    'ABCマート · 530 スチールグレー',
  ],
  'KREAM {n} · {n}일 거래 {n}건': [
    'KREAM {n} · {n}天成交{n}笔',
    'KREAM {n} · {n} d · trades {n}',
    'KREAM {n} · {n}日間の取引{n}件',
  ],
  'POIZON {n} · {n}일 거래 {n}건': [
    'POIZON {n} · {n}天成交{n}笔',
    'POIZON {n} · {n} d · trades {n}',
    'POIZON {n} · {n}日間の取引{n}件',
  ],
  '사이즈마다 남는 돈이 보여요': [
    '每个尺码赚多少，一目了然',
    'See your profit for every size',
    'サイズごとの利益がひと目で',
  ],
  '내 수수료 등급으로 계산한 순수익을 사이즈별로 나란히 놓아요.': [
    '按您的手续费等级计算净利润，并按尺码排列。',
    'Net profit at your own fee level, size by size.',
    '自分の手数料ランクで計算した純利益を、サイズごとに並べます。',
  ],
  매입가: ['进货价', 'Buy price', '仕入れ値'],
  'KREAM 시세': ['KREAM行情', 'KREAM price', 'KREAM相場'],
  순수익: ['净利润', 'Net profit', '純利益'],
  '목록부터 알림까지 대신해요': [
    '从列表到提醒，全部代劳',
    'From list to alert, all done for you',
    '一覧から通知までおまかせ',
  ],
  '쇼핑몰과 시세 화면을 오가며 하던 일을 차례로 해요.': [
    '依次完成过去在商城和行情页面之间来回切换的工作。',
    'It takes over the steps you used to do between malls and price pages.',
    'モールと相場の画面を行き来していた作業を、順に行います。',
  ],
  '쇼핑몰 목록 읽기': ['读取商城列表', 'Read mall lists', 'モールの一覧を読む'],
  '추가해 둔 목록 페이지의 상품을 차례로 모아요.': [
    '依次采集已添加列表页的商品。',
    'Goes through the products on the list pages you added.',
    '追加した一覧ページの商品を順に集めます。',
  ],
  '예상 할인가와 재고 확인': [
    '查看预计到手价和库存',
    'Check expected price and stock',
    '割引後価格と在庫を確認',
  ],
  '쿠폰과 혜택을 뺀 가격, 사이즈별 재고를 읽어요.': [
    '读取用券后的到手价和各尺码库存。',
    'Reads the price after coupons and discounts, and the stock of each size.',
    'クーポンと特典を引いた価格と、サイズごとの在庫を読みます。',
  ],
  'KREAM·POIZON 비교': ['比较KREAM、POIZON', 'Compare KREAM and POIZON', 'KREAM・POIZONと比較'],
  '시세와 거래량을 사이즈마다 맞춰 봐요.': [
    '按尺码对照行情和成交量。',
    'Checks market price and trades for every size.',
    '相場と取引数をサイズごとに照らし合わせます。',
  ],
  '텔레그램으로 알림': ['通过Telegram提醒', 'Telegram alerts', 'Telegramで通知'],
  '순수익이 남는 사이즈만 보내 드려요.': [
    '只发送有净利润的尺码。',
    'You only get sizes with a net profit.',
    '純利益の出るサイズだけを送ります。',
  ],
  '연습용 계정으로 둘러보세요.': [
    '用练习账号先逛逛。',
    'Look around with the practice account.',
    '練習用アカウントで試せます。',
  ],
  채우기: ['填入', 'Fill in', '入力する'],
};
