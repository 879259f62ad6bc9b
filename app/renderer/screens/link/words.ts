/*
 * Holds the Chinese, English and Japanese wording for the Korean texts of the login screen and of
 * the messages about logins. The Korean text itself is the key, so the screen's code contains
 * plain Korean and no separate identifiers. Where a text has changing parts, the key has `{n}` in
 * place of a number and `{s}` in place of other text, such as the name of a site or provider. A
 * message put together from several pieces has an entry for each fixed piece, with the site names
 * left out. The table is plain data: it runs nothing and keeps no state.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each value lists Chinese, English, Japanese, in that order. A key has to equal the Korean of the
 * code, so rewording a text there means changing its key here. For a login checked 5 minutes ago,
 * `noteOf` gives '5분 전 확인', which fits '{n}분 전 확인' and reads 'checked 5 min ago' in English. Keys
 * leave out the outer spaces and line breaks that some pieces have in the code. Pieces that follow
 * a site's name are worded to continue it, hence translations that begin with a colon, a dash or a
 * particle.
 */
export const WORDS: Words = {
  '로그인 중…': ['正在登录…', 'Logging in…', 'ログイン中…'],
  '아이디·비밀번호는 이 컴퓨터에만 암호화해 저장하고, 그 사이트에 로그인할 때만 써요.': [
    '账号和密码仅加密保存在此电脑上，只在登录该网站时使用。',
    'IDs and passwords are encrypted and stored only on this computer. They are used only to log in to that site.',
    'IDとパスワードは暗号化してこのPCだけに保存し、そのサイトへのログインにだけ使います。',
  ],

  // At a glance
  '로그인 {n}/{n}': ['已登录 {n}/{n}', 'Logged in {n}/{n}', 'ログイン {n}/{n}'],
  '확인 오래됨': ['很久未检查', 'Not checked recently', 'しばらく未確認'],
  '확인 중': ['检查中', 'Checking', '確認中'],
  '로그인 연동 수': ['已连接的登录数', 'Number of linked logins', '連携中のログイン数'],
  '다시 로그인 필요': ['需重新登录', 'Log in again', '再ログインが必要'],
  '다시 로그인 필요: {s}': ['需重新登录：{s}', 'Log in again: {s}', '再ログインが必要: {s}'],
  '접속 제한이 보이면 30분마다 다시 확인해요.': [
    '遇到访问限制时，每30分钟重新检查一次。',
    "If a site limits access, it's checked again every 30 minutes.",
    'アクセス制限が出たら、30分ごとに確認し直します。',
  ],
  '풀린 곳 모두 로그인': ['全部登录', 'Log in everywhere', 'まとめてログイン'],
  '풀린 곳 모두 로그인 ({n}곳)': ['全部登录（{n}个）', 'Log in everywhere ({n})', 'まとめてログイン ({n}件)'],
  '모두 연동돼 있어요': ['已全部连接', 'All linked', 'すべて連携済みです'],
  '연결하는 중…': ['正在连接…', 'Connecting…', '接続中…'],
  '로그인하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法登录。请稍后再试。',
    "Couldn't log in. Please try again in a moment.",
    'ログインできませんでした。しばらくしてからもう一度お試しください。',
  ],

  '이미 다시 연결하고 있어요. 끝날 때까지 기다려 주세요.': [
    '正在重新登录，请等待完成。',
    "Already reconnecting. Please wait until it's finished.",
    'すでに再ログイン中です。終わるまでお待ちください。',
  ],
  '모두 연동돼 있어요.': ['已全部连接。', 'All linked.', 'すべて連携済みです。'],
  '풀린 곳 {n}곳을 다시 연결하고 있어요.': [
    '正在重新登录{n}个网站。',
    'Logging in again: {n}.',
    '{n}件に再ログインしています。',
  ],
  '다시 로그인하는 중이에요 ({n}/{n})': [
    '正在重新登录（{n}/{n}）',
    'Logging in again ({n}/{n})',
    '再ログイン中です ({n}/{n})',
  ],
  '풀린 곳 {n}곳을 모두 다시 연결했어요.': [
    '{n}个网站已全部重新登录。',
    'Logged in again everywhere: {n}.',
    '{n}件すべてに再ログインしました。',
  ],
  '{n}곳은 차례로 열리는 창에서 직접 로그인해 주세요.': [
    '还有{n}个网站，请在依次打开的窗口中手动登录。',
    'Left to log in to yourself: {n}. The windows open one by one.',
    '{n}件は、順に開く画面でログインしてください。',
  ],
  '{n}곳을 다시 연결했어요. {n}곳은 차례로 열리는 창에서 직접 로그인해 주세요.': [
    '已重新登录{n}个网站。还有{n}个，请在依次打开的窗口中手动登录。',
    'Logged in again: {n}. Left to log in to yourself: {n}. The windows open one by one.',
    '{n}件に再ログインしました。{n}件は、順に開く画面でログインしてください。',
  ],

  '다시 로그인할 곳:': ['需重新登录的网站：', 'Log in again at:', '再ログインするサイト:'],
  'KREAM 판매자센터는 계정만 저장하는 곳이라 세지 않아요.': [
    'KREAM卖家中心仅保存账号，因此不计入。',
    "The KREAM seller center isn't counted, as it only stores an account.",
    'KREAM販売者センターはアカウントの保存専用のため、数に含めません。',
  ],
  '{n}곳은 직접 로그인해야 해서 로그인 창이 하나씩 열려요.': [
    '有{n}个网站需要手动登录，登录窗口会依次打开。',
    'You need to log in yourself at some sites ({n}). Their login windows open one by one.',
    '{n}件はご自身でのログインが必要なため、ログイン画面が1つずつ開きます。',
  ],
  '아직 연동하지 않은 곳도 들어 있어요.': [
    '其中也包括尚未连接的网站。',
    "This includes sites you haven't linked yet.",
    'まだ連携していないサイトも含まれます。',
  ],
  '창을 닫으면 다음 창이 열리고, 이 화면의 [그만 열기]를 누르면 멈춰요.': [
    '关闭窗口后会打开下一个，点击本页面的[停止打开]即可停止。',
    'When you close a window, the next one opens. Click [Stop opening] on this screen to stop.',
    '画面を閉じると次が開きます。このページの[開くのをやめる]を押すと止まります。',
  ],
  '몇 곳만 로그인하려면 목록에서 체크하고 [로그인]을 눌러 주세요.': [
    '如只需登录其中几个，请在列表中勾选后点击[登录]。',
    'To log in to only a few, select them in the list and click [Log in].',
    '一部だけログインするには、一覧で選んで[ログイン]を押してください。',
  ],
  '모두 로그인': ['全部登录', 'Log in everywhere', 'まとめてログイン'],
  '열릴 로그인 창 {n}개': [
    '待打开的登录窗口：{n}个',
    'Login windows to open: {n}',
    'これから開くログイン画面: {n}件',
  ],
  '하던 로그인만 마치고 멈춰요.': [
    '完成正在进行的登录后停止。',
    'Stopping after the current login.',
    '実行中のログインが終わったら止めます。',
  ],
  '그만뒀어요. 아직 로그인하지 않은 곳이 {n}곳 있어요.': [
    '已停止。还有{n}个网站未登录。',
    'Stopped. Not logged in yet: {n}.',
    '止めました。まだログインしていないサイトが{n}件あります。',
  ],
  '그만 열기': ['停止打开', 'Stop opening', '開くのをやめる'],

  // Several at once
  '플랫폼을 체크해 주세요': ['请勾选平台', 'Please select platforms', 'プラットフォームを選んでください'],
  '{n}개 선택': ['已选{n}个', 'Selected {n}', '{n}件を選択'],
  '{s} 선택': ['选择{s}', 'Select {s}', '{s}を選択'],
  '계정 삭제': ['删除已存账号', 'Delete saved account', '保存アカウントを削除'],
  '연동 해제': ['断开连接', 'Unlink', '連携を解除'],
  '부터 차례로 로그인 창이 열려요. 로그인하고 창을 닫으면 다음(': [
    '的登录窗口先打开。登录后关闭窗口，会依次打开下一个（',
    ': log in and close the window, and the next ones open (',
    'から順にログイン画面が開きます。ログインして閉じると、次(',
  ],
  ') 창이 열려요.': ['）。', ').', ')の画面が開きます。'],
  '저장된 계정을 지웠어요.': [
    '的已保存账号已删除。',
    '– saved account deleted.',
    'の保存したアカウントを削除しました。',
  ],
  '저장된 계정을 지우지 못했어요.': [
    '的已保存账号无法删除。',
    "– couldn't delete the saved account.",
    'の保存したアカウントを削除できませんでした。',
  ],
  '의 로그인 정보와 저장된 계정을 이 컴퓨터에서 지울까요?': [
    '：要从此电脑删除登录信息和已保存的账号吗？',
    ': delete the login and the saved account from this computer?',
    'のログイン情報と保存したアカウントを、このPCから削除しますか?',
  ],
  '(선택하지 않은 사이트는 그대로예요.)': [
    '（未选择的网站保持不变。）',
    "(Sites you haven't selected stay as they are.)",
    '(選んでいないサイトはそのままです。)',
  ],
  '연결을 해제하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法断开连接。请稍后再试。',
    "Couldn't unlink it. Please try again in a moment.",
    '連携を解除できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '29CM은 무신사에 로그인된 계정으로 들어가요. 먼저 무신사를 [연동 해제]하거나 무신사 계정을 바꿔 주세요.': [
    '29CM使用在MUSINSA登录的账号。请先对MUSINSA点击[断开连接]，或更换MUSINSA的账号。',
    "29CM uses the account that's logged in at MUSINSA. [Unlink] MUSINSA first, or change the account there.",
    '29CMにはMUSINSAでログイン中のアカウントで入ります。先にMUSINSAの[連携を解除]を押すか、MUSINSAのアカウントを変更してください。',
  ],
  '로그인 창에서 접근이 막혔어요': [
    '登录窗口的访问被拒绝',
    'Access was blocked in the login window',
    'ログイン画面でアクセスが止められました',
  ],
  '연동을 해제했어요.': ['已断开连接。', 'unlinked.', 'の連携を解除しました。'],
  '연동 해제에 실패했어요.': ['无法断开连接。', "couldn't be unlinked.", 'の連携を解除できませんでした。'],

  // The lists
  '리셀 플랫폼 로그인 연동': ['转卖平台', 'Resale markets', 'リセールマーケット'],
  'KREAM·POIZON 시세/판매 데이터 수집용': [
    '用于采集KREAM、POIZON行情和销售数据',
    'For KREAM and POIZON prices and sales data',
    'KREAM・POIZONの相場・販売データ用',
  ],
  '쇼핑 플랫폼 로그인 연동': ['商城', 'Malls', 'モール'],
  '내 계정의 쿠폰·카드·적립금 혜택이 반영된 최대 혜택가 수집용 · 카테고리를 눌러 펼쳐요': [
    '用于采集计入您账号优惠券、银行卡、积分的最优惠价 · 点击类别展开',
    'For the best price with your own coupons, card discounts and points · click a category to open it',
    '自分のクーポン・カード・ポイントを反映した特典込み最安値用 · カテゴリーを押すと開きます',
  ],
  플랫폼: ['平台', 'Platform', 'プラットフォーム'],
  아이디: ['账号', 'ID', 'ID'],
  '아이디 저장': ['保存账号', 'Save ID', 'ID保存'],
  '자동 로그인': ['自动登录', 'Auto login', '自動ログイン'],
  상태: ['状态', 'Status', '状態'],
  '{n}곳': ['{n}个', '{n}', '{n}件'],
  '리셀 플랫폼': ['转卖平台', 'Resale markets', 'リセールマーケット'],
  '패션 플랫폼': ['服饰商城', 'Fashion', 'ファッション'],
  백화점·종합몰: ['百货、综合商城', 'Department stores', '百貨店・総合モール'],
  오픈마켓: ['电商平台', 'Marketplaces', 'ECモール'],
  신발·스포츠: ['鞋类、运动', 'Shoes and sports', 'シューズ・スポーツ'],
  '브랜드 공식몰': ['品牌官网', 'Brand stores', 'ブランド公式'],
  'KREAM 판매자센터': ['KREAM卖家中心', 'KREAM seller center', 'KREAM販売者センター'],
  갤러리아몰: ['Galleria Mall', 'Galleria Mall', 'ギャラリアモール'],

  // How a site's login is
  '확인 필요': ['需要处理', 'Needs attention', '要確認'],
  '연동 안 됨': ['未连接', 'Not linked', '未連携'],
  '접속 제한': ['访问受限', 'Access limited', 'アクセス制限'],
  '확인 중…': ['检查中…', 'Checking…', '確認中…'],
  '방금 확인': ['刚刚检查', 'checked just now', 'たった今確認'],
  '{n}분 전 확인': ['{n}分钟前检查', 'checked {n} min ago', '{n}分前に確認'],
  '{n}시간 전 확인': ['{n}小时前检查', 'checked {n} h ago', '{n}時間前に確認'],
  '{n}일 전 확인': ['{n}天前检查', 'checked {n} d ago', '{n}日前に確認'],
  '마지막 확인 {n}일 전 · 쓸 때 다시 확인해요': [
    '{n}天前检查 · 使用时会重新检查',
    'last checked {n} d ago · checked again when used',
    '最終確認{n}日前 · 使うときに確認し直します',
  ],
  '마지막 확인 모름 · 쓸 때 다시 확인해요': [
    '尚未检查 · 使用时会检查',
    'not checked yet · checked when used',
    '未確認 · 使うときに確認します',
  ],
  '로그인이 풀렸어요.': ['登录已失效。', 'You were logged out.', 'ログインが切れました。'],
  '로그인 확인이 안 됐어요. 창 아이콘으로 직접 로그인해 주세요.': [
    '无法确认登录。请用窗口图标手动登录。',
    "Couldn't verify the login. Please log in yourself with the window icon.",
    'ログインを確認できませんでした。ウィンドウのアイコンからログインしてください。',
  ],
  '사이트가 접속을 제한했어요 · 약 {n}시간 동안 앱이 자동으로 열지 않아요': [
    '网站限制了访问 · 约{n}小时内应用不会自动打开',
    "The site is limiting access · the app won't open it automatically for about {n} h",
    'サイトがアクセスを制限しました · 約{n}時間は自動で開きません',
  ],
  '계정 저장됨 · [로그인]을 누르면 아이디·비밀번호를 넣어 드려요(보안코드는 직접)': [
    '账号已保存 · 点击[登录]会填入账号和密码（验证码请手动输入）',
    'Account saved · [Log in] fills in your ID and password (enter the security code yourself)',
    'アカウント保存済み · [ログイン]を押すとIDとパスワードを入力します(セキュリティコードはご自身で)',
  ],
  '아이디·비밀번호 저장 전용 · 보안코드는 로그인 때 직접 입력': [
    '仅保存账号和密码 · 验证码在登录时手动输入',
    'Stores ID and password only · enter the security code yourself when logging in',
    'IDとパスワードの保存専用 · セキュリティコードはログイン時に入力',
  ],
  '아이디나 비밀번호가 맞지 않아요. 고쳐서 저장할 때까지 앱이 다시 보내지 않아요.': [
    '账号或密码不正确。在您更正并保存之前，应用不会再次发送。',
    "Wrong ID or password. The app won't send it again until you correct and save it.",
    'IDまたはパスワードが違います。直して保存するまで、アプリが再び送ることはありません。',
  ],
  '사이트가 로그인을 잠갔어요. 사이트에서 비밀번호를 바꾼 뒤 다시 저장해 주세요.': [
    '网站已锁定登录。请在网站上修改密码后重新保存。',
    'The site has locked your login. Change your password on the site, then save it here again.',
    'サイトがログインをロックしました。サイトでパスワードを変えてから、保存し直してください。',
  ],
  '저장된 계정으로 로그인이 안 돼요. 다시 저장하거나 창 아이콘으로 직접 로그인해 주세요.': [
    '用保存的账号无法登录。请重新保存，或用窗口图标手动登录。',
    "The saved account doesn't log in. Save it again, or log in yourself with the window icon.",
    '保存したアカウントでログインできません。保存し直すか、ウィンドウのアイコンからログインしてください。',
  ],
  '앱이 대신 로그인할 수 없었어요. 창 아이콘으로 직접 로그인해 주세요.': [
    '应用无法代您登录。请用窗口图标手动登录。',
    "The app couldn't log in for you. Please log in yourself with the window icon.",
    'アプリが代わりにログインできませんでした。ウィンドウのアイコンからログインしてください。',
  ],
  '이미 로그인돼 있어요. 계정을 바꾸지 않으려면 로그인 창을 닫아 주세요.': [
    '您已登录。如不更换账号，请关闭登录窗口。',
    'You are already logged in. Close the login window unless you want to switch accounts.',
    'すでにログインしています。アカウントを変えない場合は、ログイン画面を閉じてください。',
  ],
  '크롬 로그인이 풀렸어요. [크롬으로 로그인]을 눌러 주세요.': [
    'Chrome登录已失效。请点击[用Chrome登录]。',
    'Your Chrome login has expired. Click [Log in with Chrome].',
    'Chromeのログインが切れました。[Chromeでログイン]を押してください。',
  ],
  '크롬 창에서 로그인하는 곳이에요.': [
    '此处在Chrome窗口中登录。',
    'You log in to this site in a Chrome window.',
    'Chromeの画面でログインするところです。',
  ],
  '크롬 창을 열어요. 그 창에서 직접 로그인하면 자동으로 연동돼요(아이디·비밀번호는 앱이 받지 않아요).': [
    '打开Chrome窗口。在该窗口中登录后会自动连接（应用不会获取账号和密码）。',
    "Opens a Chrome window. Log in there and the site is linked automatically (the app doesn't receive your ID or password).",
    'Chromeの画面を開きます。そこでログインすると自動で連携します(IDとパスワードはアプリに渡りません)。',
  ],
  '크롬으로 로그인': ['用Chrome登录', 'Log in with Chrome', 'Chromeでログイン'],

  // The account of a site
  '아이디·비밀번호 저장 — 바로 로그인하고, 풀리면 자동으로 다시 로그인해요': [
    '保存账号和密码 — 立即登录，失效后自动重新登录',
    'Save ID and password — logs in now, and again automatically when you are logged out',
    'IDとパスワードを保存 — すぐにログインし、切れたら自動で再ログインします',
  ],
  '아이디·비밀번호 저장 — 바로 로그인해요': [
    '保存账号和密码 — 立即登录',
    'Save ID and password — logs in now',
    'IDとパスワードを保存 — すぐにログインします',
  ],
  '아이디·비밀번호를 저장하고 로그인 창에 넣어 드려요(보안코드는 직접)': [
    '保存账号和密码并填入登录窗口（验证码请手动输入）',
    'Saves your ID and password and fills them in at the login window (enter the security code yourself)',
    'IDとパスワードを保存し、ログイン画面に入力します(セキュリティコードはご自身で)',
  ],
  '아이디 로그인 저장됨': ['账号已保存', 'ID login saved', 'IDログイン保存済み'],
  '누르면 아이디·비밀번호 입력칸이 나타나요': [
    '点击后显示账号和密码输入框',
    'Click to show the ID and password fields',
    '押すとIDとパスワードの入力欄が出ます',
  ],
  '이메일 또는 휴대폰': ['邮箱或手机号', 'Email or mobile', 'メールか携帯番号'],
  '이 사이트는 이메일 주소로 로그인해요. 아이디 칸에 이메일을 넣어 주세요.': [
    '此网站使用邮箱登录。请在账号栏填写邮箱。',
    'This site uses your email address to log in. Please enter your email in the ID field.',
    'このサイトはメールアドレスでログインします。ID欄にメールを入れてください。',
  ],
  '맞지 않는 계정이 저장돼 있어요': [
    '保存的账号有误',
    'The saved account is wrong',
    '保存したアカウントが違います',
  ],
  'ID 또는 이메일': ['账号或邮箱', 'ID or email', 'IDかメール'],
  '직접 로그인만 가능': ['只能手动登录', 'Manual login only', '手動ログインのみ'],
  저장됨: ['已保存', 'Saved', '保存済み'],
  '아이디 보기': ['显示账号', 'Show ID', 'IDを表示'],
  '아이디 숨기기': ['隐藏账号', 'Hide ID', 'IDを隠す'],
  '직접 로그인': ['手动登录', 'Log in yourself', '手動でログイン'],
  '직접 로그인 — 사이트 로그인 창을 열어요(간편 로그인·추가 인증)': [
    '手动登录 — 打开网站的登录窗口（快捷登录、额外验证）',
    "Log in yourself — opens the site's login window (social login, extra verification)",
    '手動でログイン — サイトのログイン画面を開きます(かんたんログイン・追加認証)',
  ],
  '아이디와 비밀번호를 입력해 주세요.': [
    '请输入账号和密码。',
    'Please enter your ID and password.',
    'IDとパスワードを入力してください。',
  ],
  '아이디와 비밀번호를 넣고 [로그인]을 눌러 주세요.': [
    '请输入账号和密码，然后点击[登录]。',
    'Enter your ID and password, then click [Log in].',
    'IDとパスワードを入力して[ログイン]を押してください。',
  ],
  '계정을 저장하지 못했어요.': [
    '无法保存账号。',
    "Couldn't save the account.",
    'アカウントを保存できませんでした。',
  ],
  '아이디와 비밀번호를 모두 입력해 주세요.': [
    '请同时输入账号和密码。',
    'Please enter both your ID and password.',
    'IDとパスワードを両方入力してください。',
  ],
  '저장된 아이디·비밀번호가 없어요.': [
    '没有已保存的账号和密码。',
    'No ID and password saved.',
    '保存したIDとパスワードがありません。',
  ],
  '저장된 계정을 지우지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法删除已保存的账号。请稍后再试。',
    "Couldn't delete the saved account. Please try again in a moment.",
    '保存したアカウントを削除できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '이 컴퓨터에서 안전하게 저장할 수 없어요(Windows 보안 저장소 사용 불가).': [
    '此电脑无法安全保存（Windows安全存储不可用）。',
    "Can't be stored safely on this computer (Windows secure storage isn't available).",
    'このPCでは安全に保存できません(Windowsの安全な保存領域が使えません)。',
  ],
  '이 판매처는 계정을 저장할 수 없어요.': [
    '该网站无法保存账号。',
    "Accounts can't be saved for this site.",
    'このサイトのアカウントは保存できません。',
  ],
  '이 판매처는 자동 로그인을 지원하지 않아요. 로그인 창에서 직접 로그인해 주세요.': [
    '该网站不支持自动登录。请在登录窗口手动登录。',
    "This site doesn't support auto login. Please log in yourself in the login window.",
    'このサイトは自動ログインに対応していません。ログイン画面からログインしてください。',
  ],
  '이 쇼핑몰의 주소를 아직 알지 못해 로그인 창을 열 수 없어요.': [
    '尚不清楚该商城的网址，无法打开登录窗口。',
    "This mall's address isn't known yet, so its login window can't be opened.",
    'このモールのURLがまだ分からないため、ログイン画面を開けません。',
  ],
  '알 수 없는 판매처예요.': ['未知的网站。', 'Unknown site.', '不明なサイトです。'],
  '바꾸지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法更改。请稍后再试。',
    "Couldn't change it. Please try again in a moment.",
    '変更できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '쓸 때 로그인이 풀려 있으면 저장된 계정으로 다시 로그인해요.': [
    '使用时如果登录已失效，会用已保存的账号重新登录。',
    'If you are logged out when the site is needed, the app logs in again with the saved account.',
    '使うときにログインが切れていたら、保存したアカウントで再ログインします。',
  ],
  '자동 로그인을 껐어요. 풀리면 직접 로그인해 주세요.': [
    '已关闭自动登录。登录失效后请手动登录。',
    'Auto login is off. If you are logged out, please log in yourself.',
    '自動ログインをオフにしました。切れたら手動でログインしてください。',
  ],

  // How a login went, after the site's name
  '로그인했어요.': ['已登录。', 'is logged in.', 'にログインしました。'],
  '로그인 창에 아이디·비밀번호를 넣었어요. 보안코드만 직접 입력해 주세요.': [
    '已在登录窗口填入账号和密码。只需手动输入验证码。',
    'Your ID and password have been filled in. Just enter the security code.',
    'ログイン画面にIDとパスワードを入力しました。セキュリティコードだけ入力してください。',
  ],
  '가 접속을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 창 아이콘(직접 로그인)으로 로그인해 주세요.': [
    '限制了访问。未绕过限制，已停止。请稍后用窗口图标（手动登录）登录。',
    ': the site is limiting access, so the login has stopped. Please log in yourself with the window icon in a moment.',
    'がアクセスを制限しました。回避せずに止めました。しばらくしてから、ウィンドウのアイコン(手動でログイン)からログインしてください。',
  ],
  '추가 확인(인증·캡차)이 필요해요. 창 아이콘(직접 로그인)으로 로그인해 주세요.': [
    '需要额外确认（验证、验证码）。请用窗口图标（手动登录）登录。',
    'extra verification is required. Please log in yourself with the window icon.',
    '追加の確認(認証・CAPTCHA)が必要です。ウィンドウのアイコン(手動でログイン)からログインしてください。',
  ],
  '아이디나 비밀번호가 맞지 않아요.': [
    '账号或密码不正确。',
    'wrong ID or password.',
    'IDまたはパスワードが違います。',
  ],
  '로그인을 끝내지 못했어요. 창 아이콘(직접 로그인)으로 로그인해 주세요.': [
    '未能完成登录。请用窗口图标（手动登录）登录。',
    "– couldn't finish logging in. Please log in yourself with the window icon.",
    'へのログインを完了できませんでした。ウィンドウのアイコン(手動でログイン)からログインしてください。',
  ],

  // Automatic logins, after the site's name
  '자동 로그인에 성공했어요.': ['已自动登录。', 'was logged in automatically.', 'に自動ログインしました。'],
  '추가 인증이 필요해요. 플랫폼 로그인에서 직접 로그인해 주세요.': [
    '需要额外验证。请在平台登录中手动登录。',
    'extra verification is required. Please log in yourself under Platform logins.',
    '追加認証が必要です。ログイン管理からログインしてください。',
  ],
  '저장된 아이디/비밀번호가 맞지 않아요. 플랫폼 로그인에서 계정을 다시 저장해 주세요.': [
    '已保存的账号或密码不正确。请在平台登录中重新保存账号。',
    'the saved ID or password is wrong. Please save the account again under Platform logins.',
    '保存したID・パスワードが違います。ログイン管理でアカウントを保存し直してください。',
  ],
  '사이트가 비밀번호 여러 번 실패로 로그인을 잠갔어요. 사이트에서 직접 비밀번호를 바꾼 뒤 플랫폼 로그인에서 새 비밀번호로 다시 저장해 주세요(그 전까지 자동 로그인을 하지 않아요).':
    [
      '由于多次输错密码，网站已锁定登录。请先在网站上修改密码，再在平台登录中保存新密码（在此之前不会自动登录）。',
      'the site has locked your login after too many wrong passwords. Change your password on the site, then save the new one under Platform logins (no auto login until then).',
      'パスワードの失敗が続き、サイトがログインをロックしました。サイトでパスワードを変えてから、ログイン管理で保存し直してください(それまで自動ログインはしません)。',
    ],
  '저장된 계정으로 여러 번 로그인하지 못했어요. 플랫폼 로그인에서 계정을 다시 저장하거나 직접 로그인해 주세요(그 전까지 자동 로그인을 하지 않아요).':
    [
      '用保存的账号多次未能登录。请在平台登录中重新保存账号，或手动登录（在此之前不会自动登录）。',
      'logging in with the saved account has failed several times. Save it again under Platform logins, or log in yourself (no auto login until then).',
      '保存したアカウントで何度もログインできませんでした。ログイン管理で保存し直すか、手動でログインしてください(それまで自動ログインはしません)。',
    ],
  '접근 제한 또는 캡차 때문에 자동 로그인을 멈췄어요. 직접 로그인해 주세요.': [
    '由于访问限制或验证码，已停止自动登录。请手动登录。',
    'auto login stopped at an access limit or captcha. Please log in yourself.',
    'アクセス制限またはCAPTCHAのため自動ログインを止めました。手動でログインしてください。',
  ],
  '자동 로그인에 실패했어요. 직접 로그인해 주세요.': [
    '自动登录失败。请手动登录。',
    '– auto login failed. Please log in yourself.',
    'への自動ログインに失敗しました。手動でログインしてください。',
  ],
  '계정을 저장했어요. 보안코드가 필요해서 자동으로는 로그인하지 않아요. [로그인]을 누르면 아이디·비밀번호를 채워 둘게요 — 보안코드만 직접 넣어 주세요.':
    [
      '账号已保存。由于需要验证码，不会自动登录。点击[登录]会填好账号和密码，只需手动输入验证码。',
      'account saved. A security code is required, so there is no auto login. [Log in] fills in your ID and password. Just enter the code.',
      'アカウントを保存しました。セキュリティコードが必要なため自動ログインはしません。[ログイン]を押すとIDとパスワードを入力しておくので、コードだけ入力してください。',
    ],
  '로그인했어요. 이제 연동돼 있어요.': [
    '已登录，现在已连接。',
    'You are logged in and the site is linked.',
    'ログインしました。連携されています。',
  ],
  '이 판매처는 크롬으로 로그인하는 곳이 아니에요.': [
    '该网站不是通过Chrome登录的。',
    "You don't log in to this site with Chrome.",
    'このサイトはChromeでログインするところではありません。',
  ],
  '이 PC에 크롬이 설치돼 있지 않아요. 크롬을 설치한 뒤 다시 눌러 주세요.': [
    '此电脑未安装Chrome。请安装后再次点击。',
    "Chrome isn't installed on this PC. Install it, then try again.",
    'このPCにはChromeがインストールされていません。インストールしてからもう一度お試しください。',
  ],
  '크롬을 열지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法打开Chrome。请稍后再试。',
    "Couldn't open Chrome. Please try again in a moment.",
    'Chromeを開けませんでした。しばらくしてからもう一度お試しください。',
  ],
  '로그인을 마치기 전에 크롬 창이 닫혔어요. 다시 눌러 주세요.': [
    '登录完成前Chrome窗口已关闭。请再次点击。',
    'The Chrome window was closed before you logged in. Please try again.',
    'ログインが終わる前にChromeの画面が閉じました。もう一度押してください。',
  ],
  '사이트가 접속을 제한했어요. 잠시 뒤 다시 눌러 주세요.': [
    '网站限制了访问。请稍后再试。',
    'The site is limiting access. Please try again in a moment.',
    'サイトがアクセスを制限しました。しばらくしてからもう一度お試しください。',
  ],
  '10분 안에 로그인을 마치지 못했어요. 창에서 로그인하면 그때 연동돼요.': [
    '未能在10分钟内完成登录。在窗口中登录后即会连接。',
    "You didn't log in within 10 minutes. The site is linked as soon as you log in in that window.",
    '10分以内にログインが終わりませんでした。画面でログインすればそのとき連携します。',
  ],
  '10분 안에 로그인을 마치지 못했어요. 다시 눌러 주세요.': [
    '未能在10分钟内完成登录。请再次点击。',
    "You didn't log in within 10 minutes. Please try again.",
    '10分以内にログインが終わりませんでした。もう一度押してください。',
  ],
  '나이키는 브라우저 도우미(크롬 확장)가 연결돼 있어야 로그인할 수 있어요. 맨 위 [브라우저 도우미]에서 연결한 뒤 다시 눌러 주세요.':
    [
      '登录耐克需要连接浏览器助手（Chrome扩展）。请在顶部[浏览器助手]中连接后再次点击。',
      'To log in to Nike, the browser helper (Chrome extension) must be connected. Connect it under [Browser helper] at the top, then try again.',
      'ナイキへのログインには、ブラウザヘルパー(Chrome拡張)の接続が必要です。一番上の[ブラウザヘルパー]でつないでから、もう一度押してください。',
    ],
  '브라우저 도우미와 연결이 끊겼어요. 맨 위 [브라우저 도우미]를 확인한 뒤 다시 눌러 주세요.': [
    '与浏览器助手的连接已断开。请检查顶部[浏览器助手]后再次点击。',
    'The browser helper has been disconnected. Check [Browser helper] at the top, then try again.',
    'ブラウザヘルパーとの接続が切れました。一番上の[ブラウザヘルパー]を確認してから、もう一度押してください。',
  ],

  // With an account at Kakao, Naver or Apple
  카카오: ['Kakao', 'Kakao', 'カカオ'],
  네이버: ['NAVER', 'Naver', 'NAVER'],
  애플: ['Apple', 'Apple', 'Apple'],
  간편: ['快捷登录', 'linked account', '連携アカウント'],
  '간편 로그인 일괄 연결': ['一键连接多个网站', 'Connect several at once', 'まとめて連携'],
  '체크한 곳을 한 번에': ['一次连接所有勾选的网站', 'All selected sites at once', '選んだサイトを一度に'],
  '카카오 간편로그인': ['Kakao快捷登录', 'Connect with Kakao', 'カカオで連携'],
  '네이버 간편로그인': ['NAVER快捷登录', 'Connect with Naver', 'NAVERで連携'],
  '앱 안 로그인 불가': ['应用内无法登录', 'Not available in the app', 'アプリ内では不可'],
  '{s} 간편로그인': ['{s}快捷登录', 'Connect with {s}', '{s}で連携'],
  '{s}로 로그인': ['用{s}登录', 'Log in with {s}', '{s}でログイン'],
  '{s} 로그인 저장됨': ['已保存{s}登录', '{s} login saved', '{s}ログイン保存済み'],
  '{s} 로그인 저장됨 · 눌러서 다시 로그인': [
    '已保存{s}登录 · 点击重新登录',
    '{s} login saved · click to log in again',
    '{s}ログイン保存済み · 押すと再ログイン',
  ],
  '넣고 카카오·네이버·애플 아이콘 = 그 계정으로 저장·그 방식으로 로그인 / [로그인] = 이 몰 계정으로 로그인': [
    '填写后点击Kakao、NAVER或Apple图标：保存为该账号并用它登录 / [登录]：用本商城账号登录',
    "Fill in and click the Kakao, Naver or Apple icon = save as that account and log in with it / [Log in] = use this mall's own account",
    '入力してカカオ・NAVER・Appleのアイコン = そのアカウントとして保存してログイン / [ログイン] = このモールのアカウントでログイン',
  ],
  '{s} 로그인 버튼이 있는 소싱 플랫폼: {s}': [
    '支持{s}登录的商城：{s}',
    'Malls with {s} login: {s}',
    '{s}ログインに対応したモール: {s}',
  ],
  '체크한 곳에는 {s} 로그인 버튼이 없어요. {s} 간편로그인 가능: {s}': [
    '勾选的网站不支持{s}登录。支持{s}快捷登录的有：{s}',
    'None of the selected sites supports {s} login. Available with {s}: {s}',
    '選んだサイトには{s}ログインがありません。{s}で連携できるサイト: {s}',
  ],
  '아래 목록에서 {s} 간편로그인할 소싱 플랫폼을 체크한 뒤 눌러 주세요.': [
    '请先在下方列表中勾选要用{s}连接的商城，再点击此按钮。',
    'Select the malls to connect with {s} in the list below, then click here.',
    '下の一覧で{s}と連携するモールを選んでから押してください。',
  ],
  '{s}로 처음 연결하는 곳이 있어요:': [
    '以下网站是首次用{s}连接：',
    'First connection with {s}:',
    '{s}で初めて連携するサイトがあります:',
  ],
  '이 곳은 최초 1회 로그인 창에서 직접 입력({s} 계정 연결·약관 동의)을 해야 해요. 앱이 자동으로 못 한 곳은 로그인 창을 차례로 열어 드려요.':
    [
      '首次需要您在登录窗口中亲自操作（连接{s}账号、同意条款）。应用无法自动完成的，会依次打开登录窗口。',
      "The first time, you need to do this yourself in the login window (link your {s} account, agree to the terms). Where the app can't do it automatically, login windows open one by one.",
      '最初の1回はログイン画面でご自身の操作({s}アカウントの連携・規約への同意)が必要です。自動でできなかったサイトは、ログイン画面を順に開きます。',
    ],
  '계속할까요?': ['要继续吗？', 'Continue?', '続けますか?'],
  연결: ['连接', 'Connect', '連携'],
  '{s} 로그인 없음: {s}': ['不支持{s}登录：{s}', 'No {s} login: {s}', '{s}ログインなし: {s}'],
  '연결하지 못했어요. 잠시 뒤 다시 시도해 주세요.': [
    '无法连接。请稍后再试。',
    "Couldn't connect. Please try again in a moment.",
    '連携できませんでした。しばらくしてからもう一度お試しください。',
  ],

  '{s} 로그인을 확인하고 있어요.': [
    '正在检查{s}登录。',
    'Checking your {s} login.',
    '{s}のログインを確認しています。',
  ],
  '열린 창에서 {s}에 로그인해 주세요. 로그인하면 이어서 연결해요.': [
    '请在打开的窗口中登录{s}。登录后会继续连接。',
    'Please log in to {s} in the window that opened. Connecting continues after that.',
    '開いた画面で{s}にログインしてください。ログインすると連携を続けます。',
  ],
  '{s} 로그인 — 직접 로그인해 주세요 (아이디·비밀번호는 앱이 받지 않아요)': [
    '登录{s} — 请您亲自登录（应用不会获取账号和密码）',
    "{s} login — please log in yourself (the app doesn't receive your ID or password)",
    '{s}にログイン — ご自身でログインしてください (アプリはIDとパスワードを受け取りません)',
  ],
  '{s} 로그인을 마치지 않아 연결을 멈췄어요.': [
    '未完成{s}登录，已停止连接。',
    "Stopped because the {s} login wasn't finished.",
    '{s}のログインが完了しなかったため、連携を止めました。',
  ],
  '{s}로 연결하고 있어요 ({n}/{n})': [
    '正在用{s}连接（{n}/{n}）',
    'Connecting with {s} ({n}/{n})',
    '{s}で連携しています ({n}/{n})',
  ],
  '이미 모두 연결돼 있어요.': ['已全部连接。', 'Everything is already connected.', 'すべて連携済みです。'],
  '{s} 간편로그인 {n}곳 중 {n}곳이 연결됐어요.': [
    '{s}快捷登录：{n}个网站中已连接{n}个。',
    '{s} login: sites {n}, connected {n}.',
    '{s}での連携: {n}件のうち{n}件が完了しました。',
  ],
  '{s} 간편로그인 {n}곳 중 {n}곳이 연결됐어요. {n}곳은 직접 로그인해 주세요.': [
    '{s}快捷登录：{n}个网站中已连接{n}个。其余{n}个请手动登录。',
    '{s} login: sites {n}, connected {n}. Please log in yourself at the others: {n}.',
    '{s}での連携: {n}件のうち{n}件が完了しました。残り{n}件はご自身でログインしてください。',
  ],
  '지원하지 않는 로그인 방식이에요.': [
    '不支持此登录方式。',
    "This login method isn't supported.",
    'このログイン方法には対応していません。',
  ],
  '애플 로그인은 앱 안에서 한 번에 연결할 수 없어요.': [
    'Apple登录无法在应用内批量连接。',
    "Apple login can't be connected for several sites at once in the app.",
    'Appleでのログインは、アプリ内でまとめて連携できません。',
  ],
  '다른 연결을 진행하는 중이에요. 끝난 뒤 다시 눌러 주세요.': [
    '正在进行其他连接。请在完成后重试。',
    "Another connection is in progress. Please try again when it's finished.",
    '別の連携を進めています。終わってからもう一度押してください。',
  ],
  '로그인 창이 열려 있어요. 닫은 뒤 다시 눌러 주세요.': [
    '登录窗口已打开。请关闭后重试。',
    'A login window is open. Please close it and try again.',
    'ログイン画面が開いています。閉じてからもう一度押してください。',
  ],

  '{s} 계정을 저장했어요.': ['已保存{s}账号。', '{s} account saved.', '{s}アカウントを保存しました。'],
  '{s} 계정을 저장하지 못했어요.': [
    '无法保存{s}账号。',
    "Couldn't save the {s} account.",
    '{s}アカウントを保存できませんでした。',
  ],
  '{s} {s} 로그인을 해 봐요.': [
    '正在尝试用{s}账号登录：{s}。',
    'Logging in to {s} with {s}.',
    '{s}に{s}でログインしてみます。',
  ],
  '{s} 로그인 방식을 저장하고 로그인해 봐요.': [
    '已保存{s}登录方式，正在尝试登录。',
    '{s} login saved. Logging in now.',
    '{s}でのログインを保存し、ログインしてみます。',
  ],
  '{s}로 처음 연결해요. 열린 창에서 {s} 로그인(약관 동의)을 직접 해 주세요. 그 뒤로는 앱이 {s} 버튼만 대신 눌러요.':
    [
      '首次用{s}连接。请在打开的窗口中亲自完成{s}登录（同意条款）。之后应用会替您点击{s}按钮。',
      'first connection with {s}. Please log in with {s} yourself in the window that opens (and agree to the terms). After that, the app only clicks the {s} button for you.',
      '{s}での初めての連携です。開いた画面で{s}ログイン(規約への同意)をご自身で行ってください。次からはアプリが{s}ボタンを代わりに押します。',
    ],
  '로그인 방식': ['登录方式', 'Login method', 'ログイン方法'],
  바꾸기: ['更改', 'Change', '変更'],
  '{s}: 지금은 {s} 로그인으로 저장돼 있어요.': [
    '{s}：当前保存的是{s}登录。',
    '{s}: currently saved with {s} login.',
    '{s}: 今は{s}ログインで保存されています。',
  ],
  아이디·비밀번호: ['账号和密码', 'ID and password', 'IDとパスワード'],
  '{s} 로그인으로 바꿀까요?': ['要改为{s}登录吗？', 'Switch to {s} login?', '{s}ログインに変えますか?'],
  '(저장된 아이디·비밀번호는 지우지 않고 남겨 둬서 나중에 되돌릴 수 있어요)': [
    '（已保存的账号和密码会保留，之后可以改回）',
    '(The saved ID and password are kept, so you can switch back later)',
    '(保存済みのIDとパスワードは残すので、後で戻せます)',
  ],

  '저장된 {s} 계정이 맞지 않아요. 계정을 고쳐 넣고 {s} 아이콘을 눌러 주세요.': [
    '保存的{s}账号不正确。请重新填写并点击{s}图标。',
    'The saved {s} account is wrong. Correct it and click the {s} icon.',
    '保存した{s}アカウントが違います。入力し直して{s}のアイコンを押してください。',
  ],
  '{s} 로그인이 풀렸어요. 창 아이콘으로 {s}에 직접 로그인해 주세요.': [
    '{s}登录已失效。请用窗口图标手动登录{s}。',
    'You were logged out of {s}. Please log in to {s} yourself with the window icon.',
    '{s}のログインが切れました。ウィンドウのアイコンから{s}にログインしてください。',
  ],
  '{s}에서 본인 확인을 기다려요. 창 아이콘으로 로그인해 확인을 마쳐 주세요.': [
    '{s}需要身份确认。请用窗口图标登录并完成确认。',
    '{s} is waiting for identity verification. Please log in with the window icon and complete it.',
    '{s}が本人確認を求めています。ウィンドウのアイコンからログインして確認を済ませてください。',
  ],
  '{s} 화면에서 계정을 고르거나 동의해야 해요. 창 아이콘으로 로그인해 주세요.': [
    '需要在{s}页面选择账号或同意条款。请用窗口图标登录。',
    'You need to choose an account or agree to terms at {s}. Please log in with the window icon.',
    '{s}の画面でアカウントの選択か同意が必要です。ウィンドウのアイコンからログインしてください。',
  ],
  '로그인 화면에서 {s} 버튼을 찾지 못했어요. 창 아이콘으로 직접 로그인해 주세요.': [
    '登录页面上找不到{s}按钮。请用窗口图标手动登录。',
    "Couldn't find the {s} button on the login page. Please log in yourself with the window icon.",
    'ログイン画面に{s}ボタンが見つかりませんでした。ウィンドウのアイコンからログインしてください。',
  ],
  '로그인 화면에서 {s} 버튼을 찾지 못했어요. 직접 로그인해 주세요.': [
    '登录页面上找不到{s}按钮。请手动登录。',
    "couldn't find the {s} button on the login page. Please log in yourself.",
    'ログイン画面に{s}ボタンが見つかりませんでした。手動でログインしてください。',
  ],
  '{s} 로그인이 풀렸거나 확인이 필요해요. 플랫폼 로그인에서 직접 로그인해 주세요({s} "로그인 상태 유지"를 켜 주세요).':
    [
      '{s}登录已失效或需要确认。请在平台登录中手动登录（请开启{s}的“保持登录状态”）。',
      'you were logged out of {s}, or verification is required. Please log in yourself under Platform logins (and turn on "Keep me logged in" at {s}).',
      '{s}のログインが切れたか、確認が必要です。ログイン管理からログインしてください({s}の「ログイン状態を維持」をオンにしてください)。',
    ],
};
