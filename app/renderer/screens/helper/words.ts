/*
 * Holds the Chinese, English and Japanese texts for the Korean wording of the browser helper's
 * dialog, keyed by the Korean itself. It covers the explanation, the installation steps, the
 * button labels, the connection states and the notes after a press. The states and notes are
 * composed in screen.ts as whole sentences with no changing parts, so their keys repeat them in
 * full. It is plain data; a Korean sentence changed in one place has to be changed in the other.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each value is in the order Chinese, English, Japanese. Names in square brackets inside a
 * sentence quote a button, so they must read like that button's own entry in the same language:
 * [앱과 연결] is "Connect to the app" both as the label and in the steps and the note after
 * disconnecting. Renaming a button therefore means going through the sentences too. The last step
 * likewise quotes "연결됨", the word with which the connected state begins. The long dash in the
 * state texts belongs to the key, so a plain hyphen would make it a different one.
 */
export const WORDS: Words = {
  '선택 보조 프로그램': ['可选辅助程序', 'Optional add-on', '任意の補助プログラム'],
  '확인 중…': ['检查中…', 'Checking…', '確認中…'],
  '무엇인가요?': ['这是什么？', 'What is it?', 'これは何ですか?'],
  '쇼핑몰 몇 곳은 앱 안에서 연 상품 화면을 제한해요. 그럴 때 평소 쓰는 크롬에서 앱을 도와주는 확장 프로그램이에요.':
    [
      '有些商城会限制在应用内打开的商品页。这个扩展程序会在您平时使用的Chrome中协助应用。',
      'Some malls restrict product pages opened inside the app. This extension helps the app through the Chrome you normally use.',
      '一部のモールは、アプリ内で開いた商品ページを制限します。そのとき、普段お使いのChromeからアプリを助ける拡張機能です。',
    ],
  '꼭 설치해야 하나요?': ['必须安装吗？', 'Do I need it?', '必ず必要ですか?'],
  '아니요. 없어도 앱은 그대로 쓸 수 있어요. 쇼핑몰 제한을 자주 만난다면 설치해 두세요. 연결해 두면 앱이 필요할 때만 써요.':
    [
      '不需要。没有它也能正常使用应用。如果经常遇到商城限制，建议安装。连接后应用只在需要时使用。',
      "No. The app works without it. Install it if you often run into mall restrictions. Once connected, it's used only when needed.",
      'いいえ。なくてもアプリはそのまま使えます。モールの制限が多いときは入れておいてください。アプリは必要なときだけ使います。',
    ],
  '설치·연결 방법': ['安装与连接方法', 'How to install and connect', '入れ方とつなぎ方'],
  '[웹스토어에서 설치]를 누르고, 열린 화면에서 [Chrome에 추가]를 눌러 주세요.': [
    '点击[从应用商店安装]，在打开的页面点击[添加至Chrome]。',
    'Click [Install from the web store], then [Add to Chrome] on the page that opens.',
    '[ウェブストアから入れる]を押し、開いた画面で[Chromeに追加]を押してください。',
  ],
  '설치가 끝나면 [앱과 연결]을 눌러 주세요. 직접 끊을 때까지 계속 연결돼요.': [
    '安装后请点击[连接应用]。在您断开之前会一直保持连接。',
    "When it's installed, click [Connect to the app]. It stays connected until you disconnect it.",
    '入れ終わったら[アプリとつなぐ]を押してください。ご自身で切るまでつながったままです。',
  ],
  '맨 위에 "연결됨"이 나오면 끝이에요. 다음부터는 앱과 크롬만 켜져 있으면 돼요.': [
    '顶部显示“已连接”即完成。以后只需打开应用和Chrome。',
    'When "Connected" appears at the top, you\'re done. From then on, just keep the app and Chrome running.',
    '一番上に「接続済み」と出たら完了です。次からはアプリとChromeが起動していれば大丈夫です。',
  ],
  '연결 끊기': ['断开连接', 'Disconnect', '接続を切る'],
  '앱과 연결': ['连接应用', 'Connect to the app', 'アプリとつなぐ'],
  '웹스토어에서 설치': ['从应用商店安装', 'Install from the web store', 'ウェブストアから入れる'],
  '웹스토어 검토 중': ['应用商店审核中', 'Under web store review', 'ウェブストア審査中'],
  '연결됨 — 직접 끊지 않는 한 계속 자동으로 연결돼요.': [
    '已连接 — 除非您断开，否则会一直自动连接。',
    'Connected — it reconnects automatically until you disconnect it.',
    '接続済み — ご自身で切らない限り、自動でつながります。',
  ],
  '연결 대기 중 — 크롬에 확장이 설치돼 있으면 곧 연결돼요.': [
    '等待连接 — 如果Chrome已安装扩展，很快会连接。',
    'Waiting — it connects shortly if the extension is installed in Chrome.',
    '接続待ち — Chromeに拡張機能があれば、まもなくつながります。',
  ],
  '연결 설정됨 — 크롬이 켜지면 자동으로 연결돼요.': [
    '已设置连接 — 打开Chrome后会自动连接。',
    'Set up — it connects automatically when Chrome starts.',
    '設定済み — Chromeが起動すると自動でつながります。',
  ],
  '연결 안 됨': ['未连接', 'Not connected', '未接続'],
  '앱 전용 크롬 창이 열렸어요(평소 쓰는 크롬과 별개예요). [Chrome에 추가]를 누른 뒤, 나이키는 [플랫폼 로그인]에서 [로그인]을 눌러 그 창에서 로그인해 주세요.':
    [
      '已打开应用专用的Chrome窗口（与平时使用的Chrome分开）。点击[添加至Chrome]后，耐克请在[平台登录]点击[登录]并在该窗口登录。',
      "The app's own Chrome window is open (separate from your usual Chrome). Click [Add to Chrome]. For Nike, click [Log in] under [Platform logins] and log in in that window.",
      'アプリ専用のChromeが開きました(普段のChromeとは別です)。[Chromeに追加]を押したあと、ナイキは[ログイン管理]の[ログイン]から、その画面でログインしてください。',
    ],
  '크롬에서 확장 페이지가 열렸어요. [Chrome에 추가]를 눌러 주세요.': [
    '已在Chrome中打开扩展页面。请点击[添加至Chrome]。',
    'The extension page is open in Chrome. Please click [Add to Chrome].',
    'Chromeで拡張機能のページが開きました。[Chromeに追加]を押してください。',
  ],
  '연결 중이에요. 크롬에 확장이 설치돼 있으면 잠시 뒤 자동으로 연결돼요.': [
    '正在连接。如果Chrome已安装扩展，稍后会自动连接。',
    'Connecting. If the extension is installed in Chrome, it connects automatically in a moment.',
    '接続中です。Chromeに拡張機能があれば、少しあとに自動でつながります。',
  ],
  '연결을 시작하지 못했어요.': [
    '无法开始连接。',
    "Couldn't start connecting.",
    '接続を始められませんでした。',
  ],
  '연결을 끊었어요. 다시 쓰려면 [앱과 연결]을 눌러 주세요.': [
    '已断开连接。要再次使用请点击[连接应用]。',
    'Disconnected. Click [Connect to the app] to use it again.',
    '接続を切りました。また使うときは[アプリとつなぐ]を押してください。',
  ],
  '이 PC에 크롬이 설치돼 있지 않아요.': [
    '此电脑未安装Chrome。',
    "Chrome isn't installed on this PC.",
    'このPCにChromeが入っていません。',
  ],
  '크롬을 시작하지 못했어요.': [
    '无法启动Chrome。',
    "Couldn't start Chrome.",
    'Chromeを起動できませんでした。',
  ],
  '확장 프로그램이 아직 웹스토어에 없어요.': [
    '扩展程序尚未上架应用商店。',
    "The extension isn't in the web store yet.",
    '拡張機能はまだウェブストアにありません。',
  ],
};
