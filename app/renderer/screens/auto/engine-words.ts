import type { Words } from '../../i18n/words.ts';

/** What a run says of itself: why it rests, has ended or has left a mall, and what it noted on its way. */
export const ENGINE_WORDS: Words = {
  // A run begins and ends
  '작업을 시작했어요.': ['任务已开始。', 'Started.', '作業を始めました。'],
  '작업을 이어서 해요.': ['任务继续进行。', 'Resumed.', '作業を続けます。'],
  '작업을 마쳤어요.': ['任务已完成。', 'Finished.', '作業が終わりました。'],
  '사용자가 작업을 멈췄어요.': ['您停止了任务。', 'You stopped the run.', '作業を停止しました。'],
  '앱이 꺼져서 작업이 멈췄어요.': [
    '应用关闭，任务已停止。',
    'The run stopped because the app was closed.',
    'アプリが終了したため、作業が止まりました。',
  ],
  '작업 중에 앱이 꺼져서 멈췄어요. 이어하기를 누르면 이어서 해요.': [
    '任务进行中应用被关闭，已停止。点击继续即可接着进行。',
    'The app was closed during the run. Click Resume to continue.',
    '作業中にアプリが終了して止まりました。再開を押すと続けます。',
  ],
  '작업이 멈췄어요: {s}': ['任务已停止：{s}', 'The run stopped: {s}', '作業が止まりました: {s}'],
  '서버에 연결할 수 없어요.': ['无法连接服务器。', "Can't reach the server.", 'サーバーに接続できません。'],
  '서버에 연결할 수 없어 기다려요. 연결되면 이어서 해요.': [
    '无法连接服务器，正在等待。连接后会继续进行。',
    "Can't reach the server. The run goes on when it is back.",
    'サーバーに接続できないため待っています。つながり次第、続けます。',
  ],
  '서버에 다시 연결됐어요.': ['已重新连接服务器。', 'The server is back.', 'サーバーに再び接続しました。'],
  '이어하기를 누르면 멈춘 곳부터 이어서 해요.': [
    '点击继续，从停止处接着进行。',
    'Click Resume to continue where it stopped.',
    '再開を押すと、止まったところから続けます。',
  ],
  '{s} 나머지 링크는 마쳤어요.': [
    '{s}其余链接已完成。',
    '{s} The other links are finished.',
    '{s}残りのリンクは終わりました。',
  ],
  '나머지 링크는 마쳤어요.': [
    '其余链接已完成。',
    'The other links are finished.',
    '残りのリンクは終わりました。',
  ],
  'KREAM·POIZON 모두 멈춰서 작업을 끝냈어요.': [
    'KREAM和POIZON都已停止，任务已结束。',
    'KREAM and POIZON both stopped, so the run has ended.',
    'KREAM・POIZONの両方が止まったため、作業を終えました。',
  ],
  '{n}바퀴를 시작해요.': ['开始第{n}轮。', 'Starting round {n}.', '{n}周目を始めます。'],
  '링크가 {n}개예요. 앞에서부터 {n}개까지만 처리해요.': [
    '共有{n}个链接。只处理前{n}个。',
    'Links added: {n}. Only the first {n} will be processed.',
    'リンクが{n}件あります。先頭から{n}件だけ処理します。',
  ],

  // It can't begin
  '이미 작업 중이에요.': ['任务已在进行中。', 'Already running.', 'すでに作業中です。'],
  '진행 중인 작업이 없어요.': ['没有进行中的任务。', 'Nothing is running.', '実行中の作業はありません。'],
  '고친 모델번호로 다시 확인하는 중이에요. 잠시 뒤 시작해 주세요.': [
    '正在用修改后的货号重新查看。请稍后再开始。',
    'Products are being checked again with their corrected model no. Please start in a moment.',
    '直した品番で確認し直しています。少し後に始めてください。',
  ],
  '먼저 목록 페이지를 추가해 주세요.': [
    '请先添加列表页。',
    'Please add a list page first.',
    '先に一覧ページを追加してください。',
  ],
  '이어서 할 작업이 없어요. 시작을 눌러 주세요.': [
    '没有可继续的任务。请点击开始。',
    'There is nothing to resume. Please click Start.',
    '再開する作業がありません。開始を押してください。',
  ],
  '화면이 아직 준비되지 않았어요. 잠시 뒤 다시 눌러 주세요.': [
    '页面尚未准备好。请稍后再试。',
    "The page isn't ready yet. Please try again in a moment.",
    '画面の準備ができていません。しばらくしてからもう一度お試しください。',
  ],
  '화면을 준비하고 있어요. 잠시 뒤 다시 눌러 주세요.': [
    '页面准备中。请稍后再试。',
    'The page is getting ready. Please try again in a moment.',
    '画面を準備しています。しばらくしてからもう一度お試しください。',
  ],
  "통과 기준이 비어 있어요. 설정에서 '판매량(이상)'을 먼저 정해 주세요.": [
    '尚未设置通过标准。请先在设置中填写“最低销量”。',
    'No minimum is set. Please fill in "Min. sales" in Settings first.',
    '合格基準が空です。先に設定で「最低販売数」を決めてください。',
  ],
  '시세를 비교할 마켓이 없어요.': [
    '没有可比较行情的转卖平台。',
    'There is no market to compare prices with.',
    '相場を比べるマーケットがありません。',
  ],
  'KREAM과 POIZON이 모두 꺼져 있어요. 설정에서 하나 이상 켜 주세요.': [
    'KREAM和POIZON都已关闭。请在设置中至少开启一个。',
    'KREAM and POIZON are both off. Please turn on at least one in Settings.',
    'KREAMとPOIZONが両方オフです。設定で1つ以上オンにしてください。',
  ],

  // Who is left out
  'POIZON에 로그인되어 있지 않아 건너뛰어요.': [
    '未登录POIZON，已跳过。',
    "Skipped: you aren't logged in to POIZON.",
    'POIZONにログインしていないため、飛ばします。',
  ],
  'KREAM에 로그인되어 있지 않아 사이즈별 수익은 확인하지 못했어요.': [
    '未登录KREAM，无法确认各尺码利润。',
    "You aren't logged in to KREAM, so profit by size couldn't be checked.",
    'KREAMにログインしていないため、サイズ別の利益を確認できませんでした。',
  ],
  '설정에서 {s} 비교를 꺼 두었어요.': [
    '已在设置中关闭{s}比较。',
    'Comparing with {s} is turned off in Settings.',
    '設定で{s}の比較をオフにしています。',
  ],
  '통과 기준이 비어 있어 건너뛰어요.': [
    '未设置通过标准，已跳过。',
    'Skipped: no minimum is set.',
    '合格基準が空のため、飛ばします。',
  ],
  '접근을 막는 화면이 나와 멈췄어요. 우회하지 않아요.': [
    '出现了访问限制页面，已停止。不会绕过。',
    "Stopped at a page that blocks access. We don't bypass this.",
    'アクセスを制限する画面が出たため止めました。回避はしません。',
  ],
  '보안 확인 화면이 나와 멈췄어요. 쇼핑몰 화면에서 직접 확인을 마쳐 주세요.': [
    '出现了安全验证，已停止。请在商城页面自行完成验证。',
    "Stopped at a security check. Please complete it yourself on the mall's page.",
    'セキュリティ確認の画面が出たため止めました。モールの画面で確認を済ませてください。',
  ],
  '로그인 화면이 나와 멈췄어요. 플랫폼 로그인에서 직접 로그인해 주세요.': [
    '出现了登录页面，已停止。请在平台登录中手动登录。',
    'Stopped at a login page. Please log in yourself under Platform logins.',
    'ログイン画面が出たため止めました。ログイン管理で手動でログインしてください。',
  ],
  '본인 인증이 필요해 멈췄어요. 플랫폼 로그인에서 직접 인증해 주세요.': [
    '需要身份验证，已停止。请在平台登录中自行验证。',
    'Stopped: identity verification is required. Please complete it under Platform logins.',
    '本人確認が必要なため止めました。ログイン管理で認証してください。',
  ],
  '차단 신호가 반복돼 멈췄어요(약 {n}분 뒤 다시 시작할 수 있어요).': [
    '多次出现限制信号，已停止（约{n}分钟后可重新开始）。',
    'Stopped after repeated blocks (you can restart in about {n} min).',
    '制限の兆候が続いたため止めました (約{n}分後に再開できます)。',
  ],
  '잠시 멈춤 중이에요(약 {n}분 뒤 다시 시작할 수 있어요).': [
    '暂停中（约{n}分钟后可重新开始）。',
    'Paused for now (you can restart in about {n} min).',
    '一時停止中です (約{n}分後に再開できます)。',
  ],
  '{s} 우회하지 않아요.': ['{s}不会绕过。', "{s} We don't bypass this.", '{s}回避はしません。'],
  '우회하지 않아요.': ['不会绕过。', "We don't bypass this.", '回避はしません。'],
  '{s} 이번 바퀴에서는 건너뛰어요.': [
    '{s}本轮跳过。',
    '{s} Skipped in this round.',
    '{s}今回の周では飛ばします。',
  ],
  '{n}번 URL: {s} 쇼핑몰은 이번 바퀴에서 쉬어요.': [
    '第{n}个网址：{s}本轮暂停。',
    'URL {n}: {s} is on break for this round.',
    '{n}番のURL: {s}はこの周では休みます。',
  ],
  '{n}번 링크(SSG)는 SSG가 접속을 잠시 제한해 {n}시 {n}분까지 쉬어요. 이번 바퀴는 건너뛰어요.': [
    'SSG暂时限制访问，第{n}个链接（SSG）暂停至{n}时{n}分。本轮跳过。',
    'SSG is limiting access, so link {n} (SSG) is on break until {n}:{n}. Skipped in this round.',
    'SSGがアクセスを一時制限しているため、{n}番のリンク (SSG) は{n}時{n}分まで休みます。この周は飛ばします。',
  ],

  // Rests
  '{s}에 이어서 해요.': ['{s}继续。', 'Continues at {s}.', '{s}に続けます。'],
  '잠시 쉬고 {s}에 이어서 해요.': [
    '暂时休息，{s}继续。',
    'Taking a break. Continues at {s}.',
    '少し休んで{s}に続けます。',
  ],
  '오전 {s}': ['上午{s}', '{s} AM', '午前{s}'],
  '오후 {s}': ['下午{s}', '{s} PM', '午後{s}'],
  '{n}분 일하고 {n}분 쉬어요. {s}에 이어서 해요.': [
    '工作{n}分钟，休息{n}分钟。{s}继续。',
    'After {n} min of work, a break of {n} min. Continues at {s}.',
    '{n}分作業して{n}分休みます。{s}に続けます。',
  ],
  '다시 이어서 해요.': ['继续进行。', 'Continuing.', '続けます。'],
  '응답이 느려 앞으로 약 {n}분은 천천히 읽어요.': [
    '响应较慢，接下来约{n}分钟放慢读取。',
    "The site is slow, so we'll read more slowly for about {n} min.",
    '応答が遅いため、約{n}分はゆっくり読みます。',
  ],
  '로그인이 풀려 다시 로그인해요.': [
    '登录已失效，正在重新登录。',
    'The login expired. Logging in again.',
    'ログインが切れたため、ログインし直します。',
  ],

  // List pages
  '상품이 보이지 않아요. 목록 페이지의 주소가 맞는지 확인해 주세요.': [
    '看不到商品。请确认是否为正确的列表页网址。',
    'No products found. Please check that this is the address of a list page.',
    '商品が見当たりません。一覧ページのURLか確認してください。',
  ],
  '추가한 링크를 열지 못했어요. 쇼핑몰에서 그 목록이 열리는지 확인해 주세요.': [
    '无法打开添加的链接。请确认该列表能否在商城中打开。',
    "Couldn't open the link you added. Please check that the list opens at the mall.",
    '追加したリンクを開けませんでした。モールでその一覧が開けるか確認してください。',
  ],
  '목록을 열지 못해 잠시 뒤 다시 시도해요.': [
    '无法打开列表，稍后重试。',
    "Couldn't open the list. Trying again in a moment.",
    '一覧を開けないため、少し後にもう一度試します。',
  ],
  '{s}에 따라 {n}개를 건너뛰었어요.': [
    '按照{s}跳过了{n}件。',
    'Skipped {n} due to {s}.',
    '{s}により{n}点を飛ばしました。',
  ],
  '상품 {n}개를 담았어요.': ['已采集{n}件商品。', 'Products collected: {n}.', '商品{n}点を集めました。'],
  '한 링크에서 담을 수 있는 {n}개를 채웠어요.': [
    '已达到每个链接的上限{n}件。',
    'Reached the maximum of {n} per link.',
    '1リンクで集められる{n}点に達しました。',
  ],
  '넘긴 페이지에 새 상품이 없어 이 링크를 마쳤어요.': [
    '下一页没有新商品，该链接已完成。',
    'No new products on the next page, so this link is finished.',
    '次のページに新しい商品がないため、このリンクを終えました。',
  ],
  '{n}쪽을 열었어요.': ['已打开第{n}页。', 'Opened page {n}.', '{n}ページを開きました。'],
  '쇼핑몰을 열었어요. 원하는 목록 페이지에서 추가를 눌러 주세요.': [
    '已打开商城。请在想要的列表页点击添加。',
    'The mall is open. Click Add on the list page you want.',
    'モールを開きました。目的の一覧ページで追加を押してください。',
  ],
  '추가할 목록 페이지의 주소를 넣어 주세요.': [
    '请输入要添加的列表页网址。',
    'Please enter the address of a list page to add.',
    '追加する一覧ページのURLを入力してください。',
  ],
  '주소가 올바르지 않아요. 목록 페이지의 주소를 넣어 주세요.': [
    '网址不正确。请输入列表页的网址。',
    'Invalid address. Please enter the address of a list page.',
    'URLが正しくありません。一覧ページのURLを入力してください。',
  ],
  '자동 소싱은 {s} 목록 페이지만 읽을 수 있어요.': [
    '自动选品只能读取以下商城的列表页：{s}。',
    'Auto sourcing can only read list pages of {s}.',
    '自動リサーチで読めるのは{s}の一覧ページだけです。',
  ],
  '상품 하나의 주소예요. 검색 결과나 카테고리 같은 목록 페이지를 넣어 주세요.': [
    '这是单件商品的网址。请输入搜索结果、分类等列表页。',
    'This is a single product. Please enter a list page, such as search results or a category.',
    '商品1点のURLです。検索結果やカテゴリーなどの一覧ページを入力してください。',
  ],
  'URL은 최대 {n}개까지 넣을 수 있어요.': [
    '最多可添加{n}个网址。',
    'You can add up to {n}.',
    'URLは最大{n}件まで追加できます。',
  ],
  '이미 추가한 링크예요.': [
    '该链接已添加。',
    'This link has already been added.',
    'すでに追加したリンクです。',
  ],
  '자동 소싱이 이 화면을 쓰고 있어요. 멈춘 뒤 다시 해 주세요.': [
    '自动选品正在使用该页面。请停止后再试。',
    'Auto sourcing is using this page. Please stop it and try again.',
    '自動リサーチがこの画面を使っています。停止してからもう一度お試しください。',
  ],
  '작업 중에는 링크를 바꿀 수 없어요. 먼저 중지해 주세요.': [
    '任务进行中无法更改链接。请先停止。',
    "Links can't be changed during a run. Please stop it first.",
    '作業中はリンクを変更できません。先に停止してください。',
  ],
  '작업 중에는 목록을 바꿀 수 없어요.': [
    '任务进行中无法更改列表。',
    "The list can't be changed during a run.",
    '作業中は一覧を変更できません。',
  ],
  '작업 중에는 순서를 바꿀 수 없어요. 먼저 중지해 주세요.': [
    '任务进行中无法调整顺序。请先停止。',
    "The order can't be changed during a run. Please stop it first.",
    '作業中は順番を変更できません。先に停止してください。',
  ],
  '작업 중에는 초기화할 수 없어요. 먼저 중지해 주세요.': [
    '任务进行中无法重置。请先停止。',
    "Can't reset during a run. Please stop it first.",
    '作業中は初期化できません。先に停止してください。',
  ],
  '작업 중에는 결과를 비울 수 없어요. 먼저 중지해 주세요.': [
    '任务进行中无法清空结果。请先停止。',
    "Results can't be cleared during a run. Please stop it first.",
    '作業中は結果を空にできません。先に停止してください。',
  ],

  // Products
  '모델번호를 찾지 못했어요.': ['找不到货号。', "Couldn't find a model no.", '品番が見つかりませんでした。'],
  '오프라인 매장에서만 파는 상품이에요.': [
    '仅在线下门店销售的商品。',
    'This product is sold in stores only.',
    '実店舗だけで販売している商品です。',
  ],
  '목록 카드에 품절로 보여요.': [
    '列表中显示已售罄。',
    'Shown as sold out in the list.',
    '一覧で売り切れと出ています。',
  ],
  '목록 카드에 상품명이나 가격이 없어요.': [
    '列表中没有商品名或价格。',
    'No product name or price in the list.',
    '一覧に商品名か価格がありません。',
  ],
  '판매 종료되었거나 없는 상품이에요.': [
    '商品已停售或不存在。',
    "This product is discontinued or doesn't exist.",
    '販売終了または存在しない商品です。',
  ],
  '상품 정보를 읽지 못했어요.': [
    '无法读取商品信息。',
    "Couldn't read the product.",
    '商品情報を読み取れませんでした。',
  ],
  '백그라운드 스캔에서 제외한 브랜드예요.': [
    '实时扫描中已排除的品牌。',
    'This brand is excluded from the live scan.',
    'リアルタイム検知で除外したブランドです。',
  ],
  '소싱 설정에서 제외한 브랜드예요.': [
    '选品设置中已排除的品牌。',
    'This brand is excluded in your sourcing settings.',
    'リサーチ設定で除外したブランドです。',
  ],
  '{s}: 로그인이 풀려 있으면 내 혜택가가 아닐 수 있어요. 플랫폼 로그인에서 확인해 주세요.': [
    '{s}：若登录已失效，显示的可能不是您的优惠价。请在平台登录中确认。',
    '{s}: if you are logged out, the price may not include your own discounts. Please check under Platform logins.',
    '{s}: ログインが切れていると、自分の特典価格ではない場合があります。ログイン管理で確認してください。',
  ],
  '여러 상품을 묶은 딜이에요. 옵션 상품 {n}개 가운데 {n}개를 따로 확인해요{s}.': [
    '这是多件商品的组合。{n}件商品中有{n}件将单独查看{s}。',
    'A bundle deal. Products: {n}, of which {n} will be checked separately{s}.',
    '複数の商品をまとめたディールです。商品{n}点のうち{n}点を個別に確認します{s}。',
  ],
  '한 페이지에 모델이 {n}개({s}) 있어요. {n}개를 각각 확인해요.': [
    '一个页面有{n}个型号（{s}）。将分别查看{n}个。',
    'Models on this page: {n} ({s}). Checking {n} one by one.',
    '1ページにモデルが{n}点 ({s}) あります。{n}点をそれぞれ確認します。',
  ],
  '상품 페이지를 찾지 못했어요.': [
    '找不到商品页面。',
    "Couldn't find the product page.",
    '商品ページが見つかりませんでした。',
  ],
  '시세를 읽지 못했어요. 잠시 뒤 다시 확인해 주세요.': [
    '无法读取行情。请稍后再查看。',
    "Couldn't read the market prices. Please try again in a moment.",
    '相場を読み取れませんでした。少し後にもう一度確認してください。',
  ],
  '거래량이 통과 기준보다 적어요.': [
    '成交量低于通过标准。',
    'Trades are below your minimum.',
    '取引数が合格基準より少ないです。',
  ],
  '혜택가를 알 수 없어 사이즈별 수익은 계산하지 못했어요.': [
    '不知道优惠后价格，无法计算各尺码利润。',
    "The price after discounts isn't known, so profit by size couldn't be calculated.",
    '特典適用後の価格が分からず、サイズごとの利益を計算できませんでした。',
  ],
  '지금은 사이즈별 시세를 볼 수 없어요.': [
    '目前无法查看各尺码行情。',
    "Prices by size aren't available right now.",
    '今はサイズごとの相場を見られません。',
  ],
  '사이즈별 수익은 아직 확인하지 못했어요.': [
    '尚未确认各尺码利润。',
    "Profit by size hasn't been checked yet.",
    'サイズごとの利益はまだ確認できていません。',
  ],
  '{s}: 수익 기준을 넘었어요.{s}': [
    '{s}：超过利润标准。{s}',
    '{s}: above your minimum profit.{s}',
    '{s}: 利益基準を超えました。{s}',
  ],
  '{s}: 수익 기준을 넘었어요.': [
    '{s}：超过利润标准。',
    '{s}: above your minimum profit.',
    '{s}: 利益基準を超えました。',
  ],
  '{s}: 파는 마켓이 없어 {s} 로 다시 확인해요.': [
    '{s}：没有转卖平台出售，改用{s}重新查看。',
    '{s}: not sold on any market. Checking again with {s}.',
    '{s}: 扱うマーケットがないため、{s}で確認し直します。',
  ],
  '{s}: 예상할인가가 바뀌어({s} → {s}) 다시 확인해요.': [
    '{s}：预计到手价有变（{s} → {s}），重新查看。',
    '{s}: the expected price changed ({s} → {s}). Checking again.',
    '{s}: 割引後価格が変わったため ({s} → {s})、確認し直します。',
  ],
  '{s}: 상세 이미지에 가품 의심 표시가 있어요.': [
    '{s}：详情图中有疑似假货的标记。',
    '{s}: the product pictures suggest a counterfeit.',
    '{s}: 商品画像に偽物を疑わせる表示があります。',
  ],
  '{s}: 상세 이미지에 병행수입 의심 표시가 있어요.': [
    '{s}：详情图中有疑似平行进口的标记。',
    '{s}: the product pictures suggest a parallel import.',
    '{s}: 商品画像に並行輸入を疑わせる表示があります。',
  ],
  '텔레그램 알림 실패': ['Telegram提醒发送失败', 'Telegram alert failed', 'Telegram通知の送信失敗'],
  '{s}: 알림 직전 크롬 확장으로 실제 최적가·재고를 확인했어요{s}.': [
    '{s}：提醒前已用Chrome扩展确认实际最优价和库存{s}。',
    '{s}: best price and stock confirmed with the Chrome extension just before the alert{s}.',
    '{s}: 通知の直前にChrome拡張で実際の最安値と在庫を確認しました{s}。',
  ],
  '다른 색상 {n}개를 더 확인해요.': [
    '再查看其他{n}种颜色。',
    'Checking other colors: {n}.',
    '他の{n}色も確認します。',
  ],

  // A product is checked again
  '{s} 화면을 열지 못해 상품 {n}개는 그대로 두었어요.': [
    '无法打开{s}页面，{n}件商品保持不变。',
    "Couldn't open {s}. Products left as they were: {n}.",
    '{s}の画面を開けないため、商品{n}点はそのままにしました。',
  ],
  '{s} 목록에서 찾지 못한 상품 {n}개는 그대로 두었어요.': [
    '{s}列表中未找到的{n}件商品保持不变。',
    'Products not found in the {s} lists left as they were: {n}.',
    '{s}のリストで見つからない商品{n}点はそのままにしました。',
  ],
  '확인을 멈췄어요.': ['已停止查看。', 'Check stopped.', '確認を止めました。'],
  '그 사이 리스트에서 지워진 상품이에요.': [
    '该商品已从列表中删除。',
    'This product has since been removed from the list.',
    'その間にリストから消えた商品です。',
  ],
  '작업 중에는 쓸 수 없어요. 중지한 뒤 눌러 주세요.': [
    '任务进行中无法使用。请停止后再点。',
    'Not available during a run. Please stop it first.',
    '作業中は使えません。停止してから押してください。',
  ],
  '리스트에서 조회할 상품을 체크해 주세요.': [
    '请在列表中勾选要查询的商品。',
    'Please select the products to look up in the list.',
    'リストで検索する商品にチェックを入れてください。',
  ],
  '선택한 상품 {n}개를 조회해요.': [
    '正在查询所选的{n}件商品。',
    'Looking up selected products: {n}.',
    '選んだ商品{n}点を検索します。',
  ],
  '선택한 상품 조회를 멈췄어요.': [
    '已停止查询所选商品。',
    'Stopped looking up the selected products.',
    '選んだ商品の検索を止めました。',
  ],
  '선택한 상품 조회를 마쳤어요.': [
    '所选商品查询完毕。',
    'Finished looking up the selected products.',
    '選んだ商品の検索が終わりました。',
  ],
  '{s} 진행 중인 작업에서 이어서 확인해요.': [
    '{s}将在进行中的任务里继续查看。',
    '{s} It will be checked in the current run.',
    '{s}実行中の作業で続けて確認します。',
  ],
  '진행 중인 작업에서 이어서 확인해요.': [
    '将在进行中的任务里继续查看。',
    'It will be checked in the current run.',
    '実行中の作業で続けて確認します。',
  ],
  '{s} 지금 확인 중인 상품이 끝나면 이어서 다시 확인해요.': [
    '{s}当前商品查看完后会重新查看。',
    '{s} It will be checked again after the current product.',
    '{s}今確認中の商品が終わったら、続けて確認し直します。',
  ],
  '지금 확인 중인 상품이 끝나면 이어서 다시 확인해요.': [
    '当前商品查看完后会重新查看。',
    'It will be checked again after the current product.',
    '今確認中の商品が終わったら、続けて確認し直します。',
  ],
  '{s} 화면을 먼저 열어 주세요.': [
    '请先打开{s}页面。',
    'Please open {s} first.',
    '先に{s}の画面を開いてください。',
  ],
  '{s} {s} 확인을 시작해요.': ['{s}{s}开始查看。', '{s} Checking {s}.', '{s}{s}確認を始めます。'],
  '{s} 확인을 시작해요.': ['{s}开始查看。', 'Checking {s}.', '{s}確認を始めます。'],

  // Its colours
  '색상을 고를 상품을 찾지 못했어요.': [
    '找不到要选择颜色的商品。',
    "Couldn't find the product to choose a color for.",
    '色を選ぶ商品が見つかりませんでした。',
  ],
  '이미 {n}번으로 매칭했어요.': [
    '已匹配为{n}号。',
    'Already matched with no. {n}.',
    'すでに{n}番でマッチングしました。',
  ],
  '맞는 색상이 없어 제외했어요.': [
    '没有匹配的颜色，已排除。',
    'Excluded: no matching color.',
    '合う色がないため除外しました。',
  ],
  '맞는 색상이 없는 상품으로 두었어요.': [
    '已标记为没有匹配的颜色。',
    'Marked as having no matching color.',
    '合う色がない商品としました。',
  ],
  '고를 수 있는 번호는 1~{n}번이에요.': [
    '可选号码为1~{n}。',
    'Choose a number from 1 to {n}.',
    '選べる番号は1~{n}番です。',
  ],
  '{n}번({s})으로 {s} 색상을 매칭했어요. 이 품번으로 다시 확인해요.': [
    '已将{n}号（{s}）匹配为{s}颜色。用该货号重新查看。',
    'No. {n} ({s}) is matched as {s}. Checking again with this model no.',
    '{n}番 ({s}) を{s}の色にマッチングしました。この品番で確認し直します。',
  ],
};
