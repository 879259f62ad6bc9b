/*
 * Maps the Korean texts of the storage screen to their translations, so the Korean wording itself
 * is the key and no separate names exist. The texts come from several places: KS_MODE in state.ts,
 * the log lines that run.ts puts together, and messages about single tries. {n} and {s} mark the
 * spots where a number or a piece of text stands. Since a text and its key are tied only by their
 * spelling, a change of wording has to be made on both sides.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Each entry holds Chinese, English and Japanese, in that order. Spaces and signs belong to the
 * key: run.ts writes '2번째 시도 :' for '{n}번째 시도 :', with a space before the colon. Where a text has
 * two {n}, only their order tells them apart, so every translation keeps it, as with the deposit
 * before the payment amount. A button quoted inside a sentence must match that button's own entry:
 * '완료 항목 지우기' is 'Clear finished', and the message about the full queue says [Clear finished].
 */
export const WORDS: Words = {
  // Finding a product
  '보관신청 내역': ['寄售申请记录', 'Request history', '保管申請の履歴'],
  '상품 추가': ['添加商品', 'Add a product', '商品を追加'],
  "예: CW2288-111 또는 나이키 에어포스 1 '07 로우 화이트": [
    "例：CW2288-111 或 Nike Air Force 1 '07 Low White",
    "Example: CW2288-111 or Nike Air Force 1 '07 Low White",
    "例: CW2288-111 または Nike Air Force 1 '07 Low White",
  ],
  '상품 찾기': ['查找商品', 'Find', '商品を探す'],
  '상품을 찾아 고른 뒤, 보관할 사이즈의 수량을 정해 목록에 추가해 주세요.': [
    '请查找并选择商品，设定要寄售的尺码数量后加入列表。',
    'Find and choose a product, set how many of each size to store, then add them to the list.',
    '商品を探して選び、保管するサイズの数量を決めてリストに追加してください。',
  ],
  '모델번호나 상품명을 적어 주세요.': [
    '请输入货号或商品名。',
    'Please enter a model no. or name.',
    '品番か商品名を入力してください。',
  ],
  'KREAM에서 찾는 중…': ['正在KREAM查找…', 'Searching KREAM…', 'KREAMで検索中…'],
  'KREAM 판매자센터에서 찾는 중…': [
    '正在KREAM卖家中心查找…',
    'Searching the KREAM seller center…',
    'KREAM販売者センターで検索中…',
  ],
  'KREAM 검색 결과가 없어요.': [
    'KREAM没有搜索结果。',
    'No results on KREAM.',
    'KREAMの検索結果がありません。',
  ],
  'KREAM 판매자센터 검색 결과가 없어요.': [
    'KREAM卖家中心没有搜索结果。',
    'No results at the KREAM seller center.',
    'KREAM販売者センターの検索結果がありません。',
  ],
  '{n}개를 찾았어요. 보관할 상품을 눌러 주세요.': [
    '找到{n}件。请点击要寄售的商品。',
    'Found: {n}. Click the product to store.',
    '{n}件見つかりました。保管する商品を押してください。',
  ],
  '구매 전용 · 보관신청 불가': [
    '仅限购买 · 不可寄售',
    "Purchase only · can't be stored",
    '購入専用 · 保管申請不可',
  ],
  '보관신청 가능 상품': ['可申请寄售', 'Can be stored', '保管申請可能'],
  '판매·구매 상품': ['可买卖商品', 'Can be bought and sold', '売買できる商品'],
  '판매·구매 상품 · 거래 {n}': [
    '可买卖商品 · 成交{n}',
    'Can be bought and sold · trades {n}',
    '売買できる商品 · 取引{n}',
  ],
  'KREAM 에서 구매만 가능한 상품(브랜드 인증 표시)이라 보관신청이 안 돼요. "판매·구매 상품"으로 표시된 상품을 골라 주세요.':
    [
      '该商品在KREAM仅限购买（有品牌认证标记），无法申请寄售。请选择标为“可买卖商品”的商品。',
      'This product can only be bought on KREAM (brand-verified), so it can\'t be stored. Please choose one marked "Can be bought and sold".',
      'この商品はKREAMで購入のみ可能(ブランド認証の表示)なため保管申請できません。「売買できる商品」と表示された商品を選んでください。',
    ],
  '이 상품의 보관신청 사이즈를 불러오는 중…': [
    '正在读取该商品可寄售的尺码…',
    'Loading the sizes that can be stored…',
    'この商品の保管できるサイズを読み込み中…',
  ],
  '사이즈를 불러오지 못했어요.': [
    '无法读取尺码。',
    "Couldn't load the sizes.",
    'サイズを読み込めませんでした。',
  ],
  '보관할 사이즈의 수량을 정해 주세요(0개는 넣지 않아요).': [
    '请设定要寄售的尺码数量（0件不会加入）。',
    "Set how many of each size to store (0 won't be added).",
    '保管するサイズの数量を決めてください(0点は追加しません)。',
  ],
  '보관할 사이즈의 수량을 정해 주세요.': [
    '请设定要寄售的尺码数量。',
    'Please set how many of each size to store.',
    '保管するサイズの数量を決めてください。',
  ],
  '{n}개 사이즈 · 수량 {n}개': ['{n}个尺码 · 数量{n}', 'sizes {n} · quantity {n}', '{n}サイズ · 数量{n}点'],
  '목록 추가': ['加入列表', 'Add to the list', 'リストに追加'],
  '대기열에 {n}건 넣었어요.': [
    '已加入队列{n}件。',
    'Added to the queue: {n}.',
    '申請待ちに{n}件入れました。',
  ],
  '대기열에 {n}건 넣었어요. 지금 신청 중인 작업에는 다음 시작 때 들어가요.': [
    '已加入队列{n}件。将在下次开始时纳入申请。',
    'Added to the queue: {n}. They will be included from the next start.',
    '申請待ちに{n}件入れました。次回の開始時から申請に入ります。',
  ],
  '대기열에는 {n}건까지 넣을 수 있어요. [완료 항목 지우기]를 누르거나 줄을 지운 뒤 다시 넣어 주세요.': [
    '队列最多可放{n}件。请点击[清除已完成项]或删除一些行后重新加入。',
    'The queue holds up to {n}. Click [Clear finished] or delete some lines, then add them again.',
    '申請待ちに入れられるのは{n}件までです。[完了した項目を消す]を押すか行を削除してから、もう一度入れてください。',
  ],
  '목록에 넣지 못했어요.': [
    '无法加入列表。',
    "Couldn't add them to the list.",
    'リストに入れられませんでした。',
  ],
  '상품을 눌러 사이즈를 먼저 불러와 주세요.': [
    '请先点击商品读取尺码。',
    'Please click the product first to load its sizes.',
    '先に商品を押してサイズを読み込んでください。',
  ],
  '상품 번호가 올바르지 않아요.': ['商品编号不正确。', 'Invalid product no.', '商品番号が正しくありません。'],
  '앞의 검색이 끝난 뒤에 해 주세요.': [
    '请等上一次搜索结束后再试。',
    'Please wait until the previous search is finished.',
    '前の検索が終わってからお試しください。',
  ],
  '앞의 조회가 끝난 뒤에 해 주세요.': [
    '请等上一次查询结束后再试。',
    'Please wait until the previous lookup is finished.',
    '前の検索が終わってからお試しください。',
  ],
  '검색 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '无法读取搜索页面。请稍后再试。',
    "Couldn't read the search page. Please try again in a moment.",
    '検索画面を読めませんでした。しばらくしてからもう一度お試しください。',
  ],
  '사이즈를 읽지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '无法读取尺码。请稍后再试。',
    "Couldn't read the sizes. Please try again in a moment.",
    'サイズを読めませんでした。しばらくしてからもう一度お試しください。',
  ],
  '이 상품은 보관신청을 할 수 없어요: {s}': [
    '该商品无法申请寄售：{s}',
    "This product can't be stored: {s}",
    'この商品は保管申請できません: {s}',
  ],

  // The queue
  '작업 대기열': ['任务队列', 'Queue', '申請待ち'],
  '줄을 끌어서 순서를 바꿀 수 있어요': [
    '可拖动行来调整顺序',
    'Drag rows to change their order',
    '行をドラッグして順番を変えられます',
  ],
  '끌어서 순서 바꾸기': ['拖动以调整顺序', 'Drag to change the order', 'ドラッグして順番を変更'],
  '위에서 상품을 찾아 목록에 추가해 주세요.': [
    '请在上方查找商品并加入列表。',
    'Find a product above and add it to the list.',
    '上で商品を探してリストに追加してください。',
  ],
  수량: ['数量', 'Qty', '数量'],
  시도: ['尝试', 'Attempts', '試行'],
  '{n}번': ['{n}次', '{n}', '{n}回'],
  대기중: ['等待中', 'Waiting', '待機中'],
  신청중: ['申请中', 'Requesting', '申請中'],
  '실패·확인 필요': ['失败·需确认', 'Failed, to check', '失敗·要確認'],
  'KREAM에 결제 카드를 등록한 뒤 사용해 주세요.': [
    '请先在KREAM登记支付卡。',
    'Please register a payment card on KREAM first.',
    'KREAMに決済カードを登録してからお使いください。',
  ],

  // The run
  '보관신청 실행': ['寄售申请', 'Storage requests', '保管申請の実行'],
  '보관신청 시작': ['开始寄售申请', 'Start requests', '保管申請を開始'],
  '신청 중…': ['申请中…', 'Requesting…', '申請中…'],
  '완료 항목 지우기': ['清除已完成项', 'Clear finished', '完了した項目を消す'],
  경과: ['已用时', 'Elapsed', '経過'],
  '개인 보관신청 진행 중': ['个人寄售申请进行中', 'Personal storage requests running', '個人の保管申請中'],
  '입점 보관신청 진행 중': ['商家寄售申请进行中', 'Partner storage requests running', '出店の保管申請中'],
  '실시간 로그': ['实时日志', 'Log', 'リアルタイムログ'],
  '대기 중이에요.': ['等待中。', 'Waiting.', '待機中です。'],
  '보관신청 {n}건 시작': ['开始申请寄售{n}件', 'Storage requests started: {n}', '保管申請{n}件を開始'],
  '{n}번째 시도 :': ['第{n}次尝试：', 'Attempt {n}:', '{n}回目の試行:'],
  성공: ['成功', 'accepted', '成功'],
  '성공 {n}건': ['成功{n}件', 'accepted {n}', '成功{n}件'],
  '확인 필요 {n}건': ['需确认{n}件', 'to check {n}', '要確認{n}件'],
  '남은 {n}건': ['剩余{n}件', 'left {n}', '残り{n}件'],
  '카드 등록 필요': ['需登记支付卡', 'payment card required', 'カード登録が必要'],
  '1차 통과 - 2차 진행중': [
    '第1步通过 - 第2步进行中',
    'step 1 accepted - step 2 in progress',
    '1次通過 - 2次進行中',
  ],
  '1차 실패': ['第1步失败', 'step 1 failed', '1次失敗'],
  '2차 실패': ['第2步失败', 'step 2 failed', '2次失敗'],
  '상품 정보 미등록': ['商品信息未登记', 'product information not registered', '商品情報が未登録'],
  '보관신청 종료': ['寄售申请结束', 'Storage requests finished', '保管申請を終了'],
  '보관신청 멈춤': ['寄售申请已停止', 'Storage requests stopped', '保管申請を停止'],
  '보관신청을 시작하지 못했어요.': [
    '无法开始申请寄售。',
    "Couldn't start the storage requests.",
    '保管申請を開始できませんでした。',
  ],
  '입점 보관신청이 진행 중이에요. 끝난 뒤에 시작해 주세요.': [
    '商家寄售申请正在进行。请结束后再开始。',
    "Partner storage requests are running. Please start when they're finished.",
    '出店の保管申請が進行中です。終わってから開始してください。',
  ],
  '개인 보관신청이 진행 중이에요. 끝난 뒤에 시작해 주세요.': [
    '个人寄售申请正在进行。请结束后再开始。',
    "Personal storage requests are running. Please start when they're finished.",
    '個人の保管申請が進行中です。終わってから開始してください。',
  ],
  '이미 보관신청 중이에요.': [
    '正在申请寄售。',
    'Storage requests are already running.',
    'すでに保管申請中です。',
  ],
  '다른 KREAM 작업이 진행 중이에요. 끝난 뒤에 시작해 주세요.': [
    '其他KREAM任务正在进行。请结束后再开始。',
    "Another KREAM task is running. Please start when it's finished.",
    '別のKREAM作業が進行中です。終わってから開始してください。',
  ],
  '신청할 항목이 없어요.': ['没有可申请的项目。', 'Nothing to request.', '申請する項目がありません。'],
  '서버 검사에서 모두 걸렸어요(상태 칸에 이유).': [
    '全部未通过服务器检查（原因见状态栏）。',
    'The server rejected all of them (see the status column for the reason).',
    'サーバーの確認ですべて引っかかりました(状態の欄に理由)。',
  ],
  '{n}시간이 지나 보관신청을 멈췄어요.': [
    '已过{n}小时，寄售申请已停止。',
    'Storage requests stopped after {n} h.',
    '{n}時間が過ぎたため保管申請を停止しました。',
  ],
  'KREAM이 잠시 응답하지 않아 10분쯤 쉬었다가 이어서 신청해요.': [
    'KREAM暂时没有响应。休息约10分钟后自动继续申请。',
    'KREAM is not responding at the moment. The requests go on by themselves in about 10 minutes.',
    'KREAMが一時的に応答していないため、10分ほど休んでから申請を続けます。',
  ],
  'KREAM이 요청을 {n}번 연달아 제한해서 멈췄어요.': [
    'KREAM连续{n}次限制请求，已停止。',
    'Stopped because KREAM limited requests several times in a row ({n}).',
    'KREAMが{n}回続けてリクエストを制限したため停止しました。',
  ],
  '보관신청을 계속할 수 없어 멈췄어요.': [
    '无法继续申请寄售，已停止。',
    "Stopped because the storage requests couldn't continue.",
    '保管申請を続けられないため停止しました。',
  ],

  // What came of a try
  '1차 신청이 통과됐어요. 보증금을 결제하는 중이에요.': [
    '第1步已通过。正在支付押金。',
    'Step 1 was accepted. The deposit is being paid.',
    '1次申請が通りました。保証金を決済中です。',
  ],
  '보관신청 완료': ['寄售申请完成', 'Request accepted', '保管申請完了'],
  '결제를 눌렀지만 결과를 확인하지 못했어요. KREAM 보관 판매 내역에서 확인해 주세요.': [
    '已点击支付，但无法确认结果。请在KREAM寄售记录中确认。',
    "Payment was submitted, but the result couldn't be confirmed. Please check your KREAM stored sales.",
    '決済を押しましたが結果を確認できませんでした。KREAMの保管販売履歴で確認してください。',
  ],
  '결제를 누른 직후 앱이 꺼졌어요. KREAM 보관 판매 내역에서 확인해 주세요.': [
    '点击支付后应用随即关闭。请在KREAM寄售记录中确认。',
    'The app closed right after payment was submitted. Please check your KREAM stored sales.',
    '決済を押した直後にアプリが終了しました。KREAMの保管販売履歴で確認してください。',
  ],
  '신청 기록을 저장하지 못해 결제하지 않았어요. 디스크 공간을 확인해 주세요.': [
    '无法保存申请记录，因此未支付。请检查磁盘空间。',
    "Not paid: the request couldn't be recorded. Please check your free disk space.",
    '申請の記録を保存できないため決済していません。ディスクの空きを確認してください。',
  ],
  '서버에 판정을 묻지 못했어요 — 잠시 뒤 다시 시도해요.': [
    '无法向服务器查询结果 — 稍后重试。',
    "Couldn't get the server's decision — trying again in a moment.",
    'サーバーに判定を聞けませんでした — しばらくしてもう一度試します。',
  ],
  '수량을 {n}개로 맞추지 못했어요.': [
    '无法将数量设为{n}件。',
    "Couldn't set the quantity to {n}.",
    '数量を{n}点に合わせられませんでした。',
  ],
  '지금은 이 사이즈를 신청할 수 없어요.': [
    '目前无法申请该尺码。',
    "This size can't be requested right now.",
    '今はこのサイズを申請できません。',
  ],
  'KREAM 보관신청 화면에 {s} 사이즈가 없어요.': [
    'KREAM寄售申请页面没有尺码{s}。',
    "KREAM's storage request page has no size {s}.",
    'KREAMの保管申請の画面にサイズ{s}がありません。',
  ],
  '판매자센터 보관신청 화면에 {s} 사이즈가 없어요.': [
    '卖家中心的寄售申请页面没有尺码{s}。',
    "The seller center's storage request page has no size {s}.",
    '販売者センターの保管申請の画面にサイズ{s}がありません。',
  ],
  '보관신청 화면이 열리지 않았어요.': [
    '寄售申请页面未能打开。',
    "The storage request page didn't open.",
    '保管申請の画面が開きませんでした。',
  ],
  '[신청 계속] 버튼이 켜지지 않았어요.': [
    'KREAM的继续按钮未能启用。',
    "KREAM's continue button wasn't enabled.",
    'KREAMの「続ける」ボタンが有効になりませんでした。',
  ],
  '[신청 계속]을 누르지 못했어요.': [
    '无法点击KREAM的继续按钮。',
    "Couldn't click KREAM's continue button.",
    'KREAMの「続ける」ボタンを押せませんでした。',
  ],
  '1차 신청이 통과되지 않았어요.': [
    '第1步未通过。',
    'Step 1 was not accepted.',
    '1次申請が通りませんでした。',
  ],
  '보증금 결제 버튼이 켜지지 않았어요.': [
    '押金支付按钮未能启用。',
    "The deposit payment button wasn't enabled.",
    '保証金の決済ボタンが有効になりませんでした。',
  ],
  '보증금 결제 버튼을 누르지 못했어요.': [
    '无法点击押金支付按钮。',
    "Couldn't click the deposit payment button.",
    '保証金の決済ボタンを押せませんでした。',
  ],
  '결제를 눌렀지만 KREAM에 전송되지 않았어요.': [
    '已点击支付，但未发送至KREAM。',
    'Payment was submitted, but nothing was sent to KREAM.',
    '決済を押しましたがKREAMに送信されませんでした。',
  ],
  '보증금 {n}원과 결제 금액 {n}원이 달라서 결제하지 않았어요.': [
    '押金₩{n}与支付金额₩{n}不同，因此未支付。',
    'Not paid: the deposit (₩{n}) and the payment amount (₩{n}) differ.',
    '保証金₩{n}と決済金額₩{n}が違うため決済していません。',
  ],
  '보증금 {n}원과 확인 창의 금액 {n}원이 달라서 신청하지 않았어요.': [
    '押金₩{n}与确认窗口的金额₩{n}不同，因此未申请。',
    'Not requested: the deposit (₩{n}) and the amount in the confirmation window (₩{n}) differ.',
    '保証金₩{n}と確認画面の金額₩{n}が違うため申請していません。',
  ],
  '신청할 수량 {n}개와 확인 창의 수량 {n}개가 달라서 신청하지 않았어요.': [
    '申请数量{n}件与确认窗口的数量{n}件不同，因此未申请。',
    'Not requested: the quantity ({n}) and the quantity in the confirmation window ({n}) differ.',
    '申請する数量{n}点と確認画面の数量{n}点が違うため申請していません。',
  ],
  '판매자센터 옵션/수량 선택 창이 열리지 않았어요.': [
    '卖家中心的尺码和数量选择窗口未能打开。',
    "The seller center's size and quantity window didn't open.",
    '販売者センターのサイズ・数量の選択画面が開きませんでした。',
  ],
  '[보관 판매 신청 계속]을 누르지 못했어요.': [
    '无法点击卖家中心的继续按钮。',
    "Couldn't click the seller center's continue button.",
    '販売者センターの「続ける」ボタンを押せませんでした。',
  ],
  '[창고 보관 신청 계속]을 누르지 못했어요.': [
    '无法点击卖家中心的仓库寄售申请按钮。',
    "Couldn't click the seller center's button to request storage.",
    '販売者センターの倉庫保管の申請ボタンを押せませんでした。',
  ],
  '판매자센터 확인 창이 열리지 않았어요.': [
    '卖家中心的确认窗口未能打开。',
    "The seller center's confirmation window didn't open.",
    '販売者センターの確認画面が開きませんでした。',
  ],
  '[확인]을 누르지 못했어요.': [
    '无法点击确认按钮。',
    "Couldn't confirm the request.",
    '確認ボタンを押せませんでした。',
  ],
  '판매자센터에 상품 정보가 등록되지 않았어요. 판매자센터에서 먼저 등록해 주세요.': [
    '卖家中心未登记该商品信息。请先在卖家中心登记。',
    "This product's information isn't registered at the seller center. Please register it there first.",
    '販売者センターに商品情報が登録されていません。先に販売者センターで登録してください。',
  ],
  'KREAM이 신청을 받아 주지 않았어요(코드 {n}).': [
    'KREAM未接受申请（代码{n}）。',
    'KREAM rejected the request (code {n}).',
    'KREAMが申請を受け付けませんでした(コード{n})。',
  ],

  '시험: 보증금 결제 전에 멈췄어요.': [
    '测试：在支付押金前停止。',
    'Test: stopped before paying the deposit.',
    'テスト: 保証金の決済前に停止しました。',
  ],

  // The history
  기간: ['期间', 'Period', '期間'],
  오늘: ['今天', 'Today', '今日'],
  '최근 7일': ['最近7天', 'Last 7 days', '直近7日'],
  '이번 달': ['本月', 'This month', '今月'],
  '보관신청이 완료된 상품만 내 계정에 기록돼요': [
    '仅记录已完成寄售申请的商品',
    'Only completed requests are kept in your account',
    '申請が完了した商品だけが記録されます',
  ],
  '신청 완료': ['申请完成', 'Accepted on', '申請完了'],
  '기간을 고르고 [조회]를 눌러 주세요.': [
    '请选择期间并点击[查询]。',
    'Choose a period and click [Look up].',
    '期間を選んで[検索]を押してください。',
  ],
  '기간을 골라 주세요.': ['请选择期间。', 'Please choose a period.', '期間を選んでください。'],
  '시작 날짜가 끝 날짜보다 늦어요.': [
    '开始日期晚于结束日期。',
    'The start date is after the end date.',
    '開始日が終了日より後です。',
  ],
  '{n}건 · 수량 {n}개': ['{n}笔 · 数量{n}', 'requests {n} · quantity {n}', '{n}件 · 数量{n}点'],
  '이 기간에 완료된 보관신청이 없어요.': [
    '该期间没有已完成的寄售申请。',
    'No storage requests were completed in this period.',
    'この期間に完了した保管申請はありません。',
  ],
  '내역을 불러오지 못했어요.': [
    '无法读取记录。',
    "Couldn't load the history.",
    '履歴を読み込めませんでした。',
  ],
  '대기열에서 {n}건을 지울까요?': [
    '要从队列中删除{n}件吗？',
    'Delete the selected entries ({n}) from the queue?',
    '待機リストから{n}件を削除しますか?',
  ],
  '고른 내역 {n}건을 지울까요?': [
    '要删除所选的{n}笔记录吗？',
    'Selected entries to delete: {n}. Continue?',
    '選んだ履歴{n}件を消しますか?',
  ],
  '(내역 기록만 지워지고 KREAM 보관신청은 그대로예요)': [
    '（仅删除记录，KREAM的寄售申请不变）',
    '(Only the history is deleted. Your storage requests on KREAM stay as they are)',
    '(履歴だけが消え、KREAMの保管申請はそのままです)',
  ],
  '지울 내역을 골라 주세요.': [
    '请选择要删除的记录。',
    'Please select the entries to delete.',
    '消す履歴を選んでください。',
  ],

  // What the maker's server says
  '지금은 창고에 자리가 없어요.': [
    '目前仓库没有空位。',
    'The warehouse is full right now.',
    '今は倉庫に空きがありません。',
  ],
  '신청이 받아들여지지 않았어요.': [
    '申请未被接受。',
    "The request wasn't accepted.",
    '申請が受け付けられませんでした。',
  ],
  'KREAM이 요청을 제한했어요.': [
    'KREAM限制了请求。',
    'KREAM is limiting requests.',
    'KREAMがリクエストを制限しました。',
  ],
};
