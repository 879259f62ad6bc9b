import type { Words } from '../i18n/words.ts';

/** Why nothing came from a site or a server. Every screen may show these, alone or after words of its own. */
export const FAILURE_WORDS: Words = {
  '파일을 고르는 창을 열려면 zenity를 설치해 주세요.': [
    '要打开文件选择窗口，请安装zenity。',
    'To choose a file, please install zenity.',
    'ファイル選択画面を開くには、zenityをインストールしてください。',
  ],
  '이 PC에서는 PowerShell이 막혀 있어 파일을 고를 수 없어요.': [
    '此电脑禁用了PowerShell，因此无法选择文件。',
    "You can't choose a file, because PowerShell is blocked on this PC.",
    'このPCではPowerShellが制限されているため、ファイルを選べません。',
  ],
  '이 PC에서는 PowerShell이 막혀 있어 로그인 정보 저장, 파일 선택, 사진 속 글자 읽기가 안 되고, 작업 중에도 PC가 절전에 들어갈 수 있어요. 저장하는 파일은 다운로드 폴더에 있어요.':
    [
      '此电脑禁用了PowerShell，因此无法保存登录信息、选择文件或识别图片中的文字，执行任务时电脑也可能进入睡眠。保存的文件在“下载”文件夹中。',
      "PowerShell is blocked on this PC, so Pelvane can't save logins, choose files or read text in pictures, and the PC may go to sleep during a task. Files you save go to your Downloads folder.",
      'このPCではPowerShellが制限されているため、ログイン情報の保存、ファイルの選択、画像内の文字の読み取りができず、作業中でもPCがスリープすることがあります。保存したファイルは「ダウンロード」フォルダーにあります。',
    ],
  '인터넷 연결이 끊겼어요. 연결을 확인한 뒤 새로고침해 주세요.': [
    '网络已断开。请检查连接后刷新。',
    "You're offline. Check your connection, then reload.",
    'インターネット接続が切れました。接続を確認して、再読み込みしてください。',
  ],
  '그런 주소를 찾지 못했어요. 주소와 인터넷 연결을 확인해 주세요.': [
    '找不到该网址。请检查网址和网络连接。',
    "That address wasn't found. Check the address and your connection.",
    'そのURLが見つかりません。URLとインターネット接続を確認してください。',
  ],
  '사이트가 너무 오래 답하지 않아요. 잠시 뒤 새로고침해 주세요.': [
    '网站长时间没有响应。请稍后刷新。',
    'The site is taking too long to respond. Please reload in a moment.',
    'サイトから応答がありません。しばらくしてから再読み込みしてください。',
  ],
  '컴퓨터의 프록시에 연결하지 못했어요. Windows의 프록시 설정을 확인해 주세요.': [
    '无法连接电脑的代理。请检查Windows的代理设置。',
    "Can't reach your computer's proxy. Check the proxy settings in Windows.",
    'PCのプロキシに接続できません。Windowsのプロキシ設定を確認してください。',
  ],
  '안전한 연결인지 확인되지 않아 열지 않았어요. 주소와 컴퓨터의 날짜를 확인해 주세요.': [
    '无法确认连接是否安全，因此没有打开。请检查网址和电脑日期。',
    "The page wasn't opened because its connection may not be secure. Check the address and your computer's date.",
    '安全な接続か確認できないため、開きませんでした。URLとPCの日付を確認してください。',
  ],
  '사이트가 다른 페이지로 끝없이 넘겨요. 이 몰의 연동을 해제하고 다시 로그인해 주세요.': [
    '网站不停地跳转。请断开该商城的连接，然后重新登录。',
    'The site keeps redirecting. Unlink this mall and log in again.',
    'サイトが別のページへ移動し続けています。このモールの連携を解除し、再ログインしてください。',
  ],
  '연결이 막혔어요. 백신이나 방화벽이 이 사이트를 막는지 확인해 주세요.': [
    '连接被拦截。请检查杀毒软件或防火墙是否拦截了该网站。',
    'The connection was blocked. Check whether your antivirus or firewall blocks this site.',
    '接続がブロックされました。ウイルス対策ソフトやファイアウォールを確認してください。',
  ],
  '사이트에 연결하지 못했어요. 잠시 뒤 새로고침해 주세요.': [
    '无法连接网站。请稍后刷新。',
    "Can't reach the site. Please reload in a moment.",
    'サイトに接続できませんでした。しばらくしてから再読み込みしてください。',
  ],
  '사이트가 페이지를 보내지 못했어요. 잠시 뒤 새로고침해 주세요.': [
    '网站未能发送页面。请稍后刷新。',
    "The site couldn't send the page. Please reload in a moment.",
    'サイトがページを送れませんでした。しばらくしてから再読み込みしてください。',
  ],
  '페이지가 멈췄어요. 새로고침해 주세요.': [
    '页面已停止响应。请刷新。',
    'The page has stopped responding. Please reload it.',
    'ページが停止しました。再読み込みしてください。',
  ],
  '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.': [
    '无法连接服务器。请稍后再试。',
    "Can't reach the server. Please try again in a moment.",
    'サーバーに接続できません。しばらくしてからもう一度お試しください。',
  ],
  '로그인이 풀렸어요. 다시 로그인해 주세요.': [
    '登录已失效。请重新登录。',
    'You have been logged out. Please log in again.',
    'ログインが切れました。もう一度ログインしてください。',
  ],
  '이 계정으로는 쓸 수 없는 기능이에요. 관리자에게 문의해 주세요.': [
    '此账号无法使用该功能。请联系管理员。',
    "This feature isn't available for your account. Please contact the administrator.",
    'このアカウントでは使えない機能です。管理者にお問い合わせください。',
  ],
  '보내는 내용이 너무 커요. 줄여서 다시 보내 주세요.': [
    '发送的内容过大。请精简后重新发送。',
    "That's too much to send. Please shorten it and send it again.",
    '送る内容が大きすぎます。減らしてからもう一度送ってください。',
  ],
  '요청이 너무 많았어요. 잠시 후 다시 시도해 주세요.': [
    '请求过多。请稍后重试。',
    'Too many requests. Please try again in a moment.',
    'リクエストが多すぎました。しばらくしてからもう一度お試しください。',
  ],
  '서버에 문제가 생겼어요. 잠시 후 다시 시도해 주세요.': [
    '服务器出现问题。请稍后重试。',
    'The server has a problem. Please try again in a moment.',
    'サーバーに問題が起きました。しばらくしてからもう一度お試しください。',
  ],
  '서버가 요청을 받아 주지 않았어요. 앱을 업데이트하고, 그래도 안 되면 [오류 제보]로 알려 주세요.': [
    '服务器未接受请求。请更新应用；若仍不行，请用[反馈问题]告诉我们。',
    "The server didn't accept the request. Update the app. If it still fails, let us know with [Report a problem].",
    'サーバーが受け付けませんでした。アプリを更新し、それでもだめなら[不具合を報告]からお知らせください。',
  ],
};
