/*
 * Holds the Chinese, English and Japanese wording for both phone dialogs: the one for using the
 * program from the phone and the one for scanning goods. The Korean keys are the labels and hints
 * of the dialogs together with the messages that showCode, cutOff, remoteOpen's copy button and
 * the scan list put up while they run. Wording shared by the two dialogs, such as the progress and
 * failure of the code, stands here once. A message reworded in pairing.ts, remote.ts or scan.ts
 * needs the same change in its key.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * The translations stand in the order Chinese, English, Japanese. The expiry text is built from a
 * Korean date, so "2030. 1. 5.까지 연결돼요" fits the key with three {n}, and its English form reads
 * "Connected until 2030-1-5". One hint is split in two around an address: the first half ends in
 * "Or open" and the second goes on with "in your phone's browser", so the two must be translated
 * as one sentence. Names in square brackets quote a button, as in the messages after cutting off;
 * if that button's label changes in a language, the quote changes with it.
 */
export const WORDS: Words = {
  휴대폰: ['手机', 'Phone', 'スマホ'],
  '휴대폰 연결 QR 열기': ['打开手机连接二维码', 'Open the QR code for your phone', 'スマホ接続QRを開く'],
  '휴대폰으로 사용': ['在手机上使用', 'Use it on your phone', 'スマホで使う'],
  베타: ['测试版', 'Beta', 'ベータ版'],
  '이 PC의 Pelvane JW를 휴대폰에서 사용해요 (개별 소싱·최저가 찾기·재고 조회)': [
    '在手机上使用此电脑的Pelvane JW（单件选品、找最低价、查库存）',
    "Use this PC's Pelvane JW on your phone (Manual sourcing, Lowest price, Stock check)",
    'このPCのPelvane JWをスマホで使います (個別リサーチ・最安値検索・在庫チェック)',
  ],
  '휴대폰 연결하기 (QR)': ['连接手机（二维码）', 'Connect a phone (QR)', 'スマホをつなぐ (QR)'],
  '휴대폰 연결 QR을 열어요': [
    '打开手机连接二维码',
    'Opens the QR code for your phone',
    'スマホ接続QRを開きます',
  ],
  '★ 이 PC에서 Pelvane JW가 켜져 있고 로그인된 상태(절전 안 됨)여야 해요.': [
    '★ 此电脑上的Pelvane JW须保持开启并已登录（不休眠）。',
    '★ Pelvane JW must be running and logged in on this PC (not in sleep mode).',
    '★ このPCでPelvane JWが起動し、ログインした状態(スリープなし)である必要があります。',
  ],

  // The code
  '휴대폰 연결 QR': ['手机连接二维码', 'QR code for your phone', 'スマホ接続QR'],
  'QR 만드는 중…': ['正在生成二维码…', 'Creating the QR code…', 'QRを作成中…'],
  'QR을 만들지 못했어요. 로그인 상태를 확인해 주세요.': [
    '无法生成二维码。请检查登录状态。',
    "Couldn't create the QR code. Please check that you are logged in.",
    'QRを作れませんでした。ログイン状態を確認してください。',
  ],
  '{n}. {n}. {n}.까지 연결돼요': [
    '连接有效期至{n}.{n}.{n}',
    'Connected until {n}-{n}-{n}',
    '{n}.{n}.{n}までつながります',
  ],
  '링크 복사': ['复制链接', 'Copy link', 'リンクをコピー'],
  '연결 링크를 복사해요 — 카카오톡 나에게 보내기에 붙여 넣어 휴대폰으로 보낼 수 있어요': [
    '复制连接链接 — 可粘贴到KakaoTalk“发给自己”发送到手机',
    'Copies the link — send it to your phone by pasting it into a KakaoTalk chat with yourself',
    '接続リンクをコピー — カカオトークの「自分に送る」に貼り付けてスマホへ送れます',
  ],
  '링크를 복사했어요. 카카오톡 "나에게 보내기"에 붙여 넣어 휴대폰으로 보내세요. (본인만 쓰는 링크예요)': [
    '已复制链接。请粘贴到KakaoTalk“发给自己”发送到手机。（此链接仅供本人使用）',
    'Link copied. Paste it into a KakaoTalk chat with yourself to send it to your phone. (This link is for you only)',
    'リンクをコピーしました。カカオトークの「自分に送る」に貼り付けてスマホへ送ってください。(本人専用のリンクです)',
  ],
  '링크를 복사하지 못했어요. QR을 다시 만들어 주세요.': [
    '无法复制链接。请重新生成二维码。',
    "Couldn't copy the link. Please create a new QR code.",
    'リンクをコピーできませんでした。QRを作り直してください。',
  ],

  // Using the program from the phone
  '휴대폰 카메라로 QR을 찍으면 바로 연결돼요. 처음 한 번만 하면 90일 동안 유지돼요. 휴대폰 브라우저에서': [
    '用手机相机扫描二维码即可连接。只需一次，可保持90天。也可以在手机浏览器中打开',
    "Scan the QR code with your phone's camera to connect. You only need to do this once every 90 days. Or open",
    'スマホのカメラでQRを読み取ると、すぐにつながります。一度行えば90日間有効です。スマホのブラウザで',
  ],
  '주소를 열고 이 PC와 같은 계정으로 로그인해도 돼요.': [
    '并用与此电脑相同的账号登录。',
    "in your phone's browser and log in with the same account as on this PC.",
    'を開き、このPCと同じアカウントでログインしてもつながります。',
  ],
  '열린 화면을 홈 화면에 추가해 두면 아이콘을 눌러 바로 열 수 있어요. Android는 [설치] 버튼, iPhone은 Safari의 [공유] → [홈 화면에 추가]를 눌러 주세요.':
    [
      '将打开的页面添加到主屏幕后，点击图标即可打开。Android请点击[安装]，iPhone请在Safari中点击[共享] → [添加到主屏幕]。',
      'Add the page to your home screen to open it from an icon. On Android, tap [Install]. On iPhone, tap [Share] → [Add to Home Screen] in Safari.',
      '開いた画面をホーム画面に追加すると、アイコンからすぐに開けます。Androidは[インストール]、iPhoneはSafariの[共有] → [ホーム画面に追加]を押してください。',
    ],
  '이 PC에서 앱이 켜져 있고 로그인된 동안(절전 안 됨) 휴대폰에서 쓸 수 있어요.': [
    '此电脑上的应用开启并已登录（不休眠）时，可在手机上使用。',
    'You can use it on your phone while the app is running and logged in on this PC (not in sleep mode).',
    'このPCでアプリが起動し、ログインしている間(スリープなし)、スマホで使えます。',
  ],

  // Scanning goods
  '휴대폰으로 스캔': ['用手机扫描', 'Scan with your phone', 'スマホでスキャン'],
  '휴대폰으로 바코드 스캔': [
    '用手机扫描条形码',
    'Scan barcodes with your phone',
    'スマホでバーコードをスキャン',
  ],
  '휴대폰 카메라로 QR을 찍어 열어 주세요. 처음 한 번만 하면 90일 동안 유지돼요.': [
    '请用手机相机扫描二维码并打开。只需一次，可保持90天。',
    "Scan the QR code with your phone's camera to open it. You only need to do this once every 90 days.",
    'スマホのカメラでQRを読み取って開いてください。一度行えば90日間有効です。',
  ],
  '입고나 출고를 고르고 상자의 바코드를 비춰 주세요. 장부가 바로 바뀌어요.': [
    '选择入库或出库，然后对准盒子上的条形码。账本会立即更新。',
    'Choose In or Out and scan the barcode on the box. Your ledger is updated right away.',
    '入庫か出庫を選び、箱のバーコードを映してください。帳簿がすぐに変わります。',
  ],
  '열린 화면을 홈 화면에 추가해 두면 앱처럼 열 수 있어요.': [
    '将打开的页面添加到主屏幕后，可像应用一样打开。',
    'Add the page to your home screen to open it like an app.',
    '開いた画面をホーム画面に追加すると、アプリのように開けます。',
  ],
  'PC 앱이 꺼져 있거나 인터넷이 없어도 돼요. 휴대폰에 모아 뒀다가 자동으로 올라가요.': [
    '即使电脑应用未开启或没有网络也可以。数据会保存在手机上，之后自动上传。',
    "It works even if the PC app is closed or you're offline. Scans are kept on your phone and uploaded later.",
    'PCアプリが閉じていても、インターネットがなくても使えます。スマホにためておき、自動で送ります。',
  ],
  '최근 스캔': ['最近扫描', 'Recent scans', '最近のスキャン'],
  '아직 스캔한 상품이 없어요.': [
    '还没有扫描的商品。',
    'Nothing scanned yet.',
    'スキャンした商品はまだありません。',
  ],
  입고: ['入库', 'In', '入庫'],
  출고: ['出库', 'Out', '出庫'],

  // Cutting phones off
  '휴대폰 연결 모두 끊기': ['断开所有手机', 'Disconnect all phones', 'スマホの接続をすべて切る'],
  '연결된 모든 휴대폰(바코드 스캔 포함)의 연결을 끊어요': [
    '断开所有已连接的手机（包括条形码扫描）',
    'Disconnects all connected phones (including barcode scanning)',
    'つながっているすべてのスマホ(バーコードスキャンを含む)の接続を切ります',
  ],
  '연결된 모든 휴대폰의 스캔 연결을 끊어요': [
    '断开所有手机的扫描连接',
    'Disconnects all phones used for scanning',
    'すべてのスマホのスキャン接続を切ります',
  ],
  '휴대폰 연결을 모두 끊었어요. 다시 쓰려면 [휴대폰으로 사용]을 눌러 주세요.': [
    '已断开所有手机。如需再次使用，请点击[在手机上使用]。',
    'All phones disconnected. To connect again, click [Use it on your phone].',
    'スマホの接続をすべて切りました。また使うには[スマホで使う]を押してください。',
  ],
  '휴대폰 스캔 연결을 모두 끊었어요. 다시 쓰려면 [휴대폰으로 스캔]을 눌러 주세요.': [
    '已断开所有手机的扫描连接。如需再次使用，请点击[用手机扫描]。',
    'All scanning phones disconnected. To connect again, click [Scan with your phone].',
    'スマホのスキャン接続をすべて切りました。また使うには[スマホでスキャン]を押してください。',
  ],
  '휴대폰 연결을 끊지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法断开手机连接。请稍后再试。',
    "Couldn't disconnect the phones. Please try again in a moment.",
    'スマホの接続を切れませんでした。しばらくしてからもう一度お試しください。',
  ],
};
