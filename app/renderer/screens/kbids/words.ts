import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  // The list
  '입찰 지우기 (개인)': ['删除卖单（个人）', 'Delete asks (personal)', '出品の削除(個人)'],
  '지우는 중에는 이 화면을 누르지 마세요': [
    '删除过程中请勿点击此页面',
    "Please don't click this page while asks are being deleted",
    '削除中はこの画面を押さないでください',
  ],
  '동시 창이 2개 이상이면 나머지는 숨은 창에서 함께 지워요': [
    '同时使用2个以上窗口时，其余在隐藏窗口中删除',
    'With 2 or more windows, the others delete in hidden windows',
    '同時ウィンドウが2つ以上なら、残りは見えないウィンドウで削除します',
  ],
  '판매 입찰 조회': ['读取卖单', 'Load my asks', '出品を読み込む'],
  "KREAM 판매 내역의 '판매 입찰' 상품을 모두 가져와요(KREAM 로그인 필요).": [
    '读取KREAM销售记录中的全部卖单（需登录KREAM）。',
    "Loads all your asks from KREAM's sales history (KREAM login required).",
    'KREAMの販売履歴から出品をすべて読み込みます(KREAMへのログインが必要)。',
  ],
  '예: 덩크 로우, 삭스 (쉼표로 여러 개, 비우면 전체)': [
    '如：Dunk Low, Socks（用逗号分隔，留空为全部）',
    'Dunk Low, Socks (commas between, empty for all)',
    '例: Dunk Low, Socks (カンマで複数、空欄ですべて)',
  ],
  '동시 창': ['窗口数', 'Windows', '同時ウィンドウ'],
  '한꺼번에 지우는 KREAM 창 수': [
    '同时删除的KREAM窗口数',
    'How many KREAM windows delete at the same time',
    '同時に削除するKREAMウィンドウの数',
  ],
  사진: ['图片', 'Picture', '写真'],
  '판매 희망가': ['挂单价', 'Ask', '出品価格'],
  만료일: ['到期日', 'Expires', '期限'],
  지움: ['已删除', 'Deleted', '削除済み'],
  '선택 삭제': ['删除所选', 'Delete selected', '選択を削除'],
  '선택 삭제 ({n}건)': ['删除所选（{n}件）', 'Delete selected ({n})', '選択を削除({n}件)'],
  '전체 삭제': ['全部删除', 'Delete all', 'すべて削除'],
  '전체 삭제 ({n}건)': ['全部删除（{n}件）', 'Delete all ({n})', 'すべて削除({n}件)'],
  '조회 결과 전체 삭제 ({n}건)': [
    '删除全部查询结果（{n}件）',
    'Delete all results ({n})',
    '検索結果をすべて削除({n}件)',
  ],
  '판매 입찰 {n}건': ['卖单{n}件', 'Asks {n}', '出品{n}件'],
  '필터 결과 {n}건': ['筛选结果{n}件', 'filtered {n}', '絞り込み{n}件'],
  '선택 {n}건': ['已选{n}件', 'selected {n}', '選択{n}件'],

  // Reading and choosing
  'KREAM 판매 입찰을 조회하는 중…': [
    '正在读取KREAM卖单…',
    'Loading your KREAM asks…',
    'KREAMの出品を読み込み中…',
  ],
  '판매 입찰 조회 중… {n}건': ['正在读取卖单… {n}件', 'Loading your asks… {n}', '出品を読み込み中… {n}件'],
  '판매 입찰 조회 중… {n} / {n}건': [
    '正在读取卖单… {n} / {n}件',
    'Loading your asks… {n} / {n}',
    '出品を読み込み中… {n} / {n}件',
  ],
  '판매 입찰 {n}건을 가져왔어요({n}초) — {s}': [
    '已读取{n}件卖单（{n}秒）— {s}',
    'Asks loaded: {n} ({n} sec) — {s}',
    '出品{n}件を読み込みました({n}秒) — {s}',
  ],
  '판매 입찰 {n}건을 가져왔어요({n}초)': [
    '已读取{n}件卖单（{n}秒）',
    'Asks loaded: {n} ({n} sec)',
    '出品{n}件を読み込みました({n}秒)',
  ],
  'KREAM에는 {n}건이라 일부만 읽혔어요. 다시 조회해 주세요.': [
    'KREAM上有{n}件，只读取了一部分。请重新读取。',
    'KREAM shows {n}, so only some were loaded. Please load them again.',
    'KREAMには{n}件あり、一部だけ読み込まれました。もう一度読み込んでください。',
  ],
  'KREAM 목록을 끝까지 읽지 못했어요. 다시 조회해 주세요.': [
    '未能读完KREAM的列表。请重新读取。',
    'The KREAM list could not be read to its end. Please load it again.',
    'KREAMの一覧を最後まで読み込めませんでした。もう一度読み込んでください。',
  ],
  '판매 입찰 중인 상품이 없어요.': ['没有卖单。', 'You have no asks.', '出品中の商品はありません。'],
  '판매 입찰을 읽지 못했어요.': [
    '无法读取卖单。',
    "Couldn't load your asks.",
    '出品を読み込めませんでした。',
  ],
  "'{s}' 조회 결과 {n}건.": ['“{s}”查询结果{n}件。', 'Results for "{s}": {n}.', '「{s}」の検索結果{n}件。'],
  '판매 입찰 {n}건.': ['卖单{n}件。', 'Asks: {n}.', '出品{n}件。'],
  "'{s}' 조회 결과 {n}건 (한 번에 최대 {n}건까지 지울 수 있어요).": [
    '“{s}”查询结果{n}件（一次最多可删除{n}件）。',
    'Results for "{s}": {n} (up to {n} can be deleted at a time).',
    '「{s}」の検索結果{n}件(一度に削除できるのは最大{n}件)。',
  ],
  '판매 입찰 {n}건 (한 번에 최대 {n}건까지 지울 수 있어요).': [
    '卖单{n}件（一次最多可删除{n}件）。',
    'Asks: {n} (up to {n} can be deleted at a time).',
    '出品{n}件(一度に削除できるのは最大{n}件)。',
  ],
  '지울 입찰을 먼저 골라 주세요.': [
    '请先选择要删除的卖单。',
    'Please select the asks to delete first.',
    '削除する出品を先に選んでください。',
  ],

  // Deleting
  '판매 입찰 {n}개를 지울까요?': [
    '要删除{n}件卖单吗？',
    'Asks to delete: {n}. Continue?',
    '出品{n}件を削除しますか?',
  ],
  지우기: ['删除', 'Delete', '削除'],
  '총 {n}개 상품 중 0개 삭제 중…': [
    '共{n}件商品，已删除0件…',
    'Deleted 0 of {n}…',
    '全{n}件のうち0件を削除中…',
  ],
  '실패한 {n}개를 한 번 더 지우는 중…': [
    '正在重新删除失败的{n}件…',
    'Trying failed deletions again: {n}…',
    '失敗した{n}件をもう一度削除中…',
  ],
  'KREAM 판매 입찰 목록에서 정말 지워졌는지 확인하는 중…': [
    '正在KREAM卖单列表中确认是否已删除…',
    "Checking KREAM's list to confirm they are deleted…",
    'KREAMの出品一覧で本当に削除されたか確認中…',
  ],
  '일시 중지했어요. [다시 시작]을 누르면 이어서 해요.': [
    '已暂停。点击[继续]接着进行。',
    'Paused. Click [Resume] to continue.',
    '一時停止しました。[再開]を押すと続けます。',
  ],
  '멈추는 중… (지금 지우던 상품까지만)': [
    '正在停止…（删除完当前商品为止）',
    'Stopping… (after the current product)',
    '停止中…(今削除している商品まで)',
  ],
  '남은 판매 입찰 {n}건.': ['剩余卖单{n}件。', 'Asks left: {n}.', '残りの出品{n}件。'],
  '남은 판매 입찰이 없어요.': ['没有剩余卖单。', 'No asks left.', '残りの出品はありません。'],
  '입찰 지우기 결과': ['删除结果', 'Deletion results', '削除の結果'],
  '총 {n}개 중 {n}개 삭제했어요.': [
    '共{n}件，已删除{n}件。',
    'Total {n}, deleted {n}.',
    '全{n}件のうち{n}件を削除しました。',
  ],
  '({n}개는 이미 지워졌거나 판매 입찰 중이 아니에요)': [
    '（{n}件已删除或不在出售中）',
    '(already deleted or no longer asks: {n})',
    '({n}件はすでに削除済みか、出品中ではありません)',
  ],
  '실패한 {n}개 다시 지우기': [
    '重新删除失败的{n}件',
    'Try failed again ({n})',
    '失敗した{n}件をもう一度削除',
  ],
  '지우기를 시작하지 못했어요.': [
    '无法开始删除。',
    "Couldn't start deleting.",
    '削除を開始できませんでした。',
  ],
  '지우지 못했어요.': ['无法删除。', "Couldn't delete.", '削除できませんでした。'],
  '멈춤 버튼을 눌러 처리하지 않았어요.': [
    '已点击停止，未处理。',
    'Not processed because you clicked Stop.',
    '停止ボタンが押されたため処理していません。',
  ],

  // Why a bid was not deleted
  '판매 입찰을 조회하거나 지우는 중이에요. 끝난 뒤에 다시 해 주세요.': [
    '正在读取或删除卖单。请结束后再试。',
    "Your asks are being loaded or deleted. Please try again when that's finished.",
    '出品を読み込み中か削除中です。終わってからもう一度お試しください。',
  ],
  '지울 입찰이 없어요.': ['没有可删除的卖单。', 'There are no asks to delete.', '削除する出品がありません。'],
  'KREAM 판매 입찰 화면이 열리지 않았어요. 잠시 뒤 다시 조회해 주세요.': [
    'KREAM卖单页面未能打开。请稍后重新读取。',
    "KREAM's list of asks didn't open. Please load it again in a moment.",
    'KREAMの出品画面が開きませんでした。しばらくしてからもう一度読み込んでください。',
  ],
  'KREAM 판매 입찰을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.': [
    '无法读取KREAM卖单。请稍后重新读取。',
    "Couldn't read your KREAM asks. Please load them again in a moment.",
    'KREAMの出品を読み込めませんでした。しばらくしてからもう一度読み込んでください。',
  ],
  '입찰 상세 화면이 열리지 않았어요.': [
    '卖单详情页未能打开。',
    "The ask details didn't open.",
    '出品の詳細画面が開きませんでした。',
  ],
  '[입찰 지우기]를 누르지 못했어요.': [
    '无法点击KREAM的删除按钮。',
    "Couldn't click KREAM's delete button.",
    'KREAMの削除ボタンを押せませんでした。',
  ],
  'KREAM의 삭제 확인 창이 뜨지 않았어요.': [
    'KREAM没有弹出删除确认窗口。',
    "KREAM's delete confirmation didn't appear.",
    'KREAMの削除確認ウィンドウが出ませんでした。',
  ],
  'KREAM이 이 입찰은 지울 수 없다고 했어요.': [
    'KREAM提示该卖单无法删除。',
    "KREAM says this ask can't be deleted.",
    'KREAMがこの出品は削除できないと答えました。',
  ],
  '작업 창이 닫혔어요.': ['操作窗口已关闭。', 'The window was closed.', '作業ウィンドウが閉じられました。'],
  '삭제 요청에 KREAM이 답하지 않았어요.': [
    'KREAM没有回应删除请求。',
    "KREAM didn't respond to the deletion.",
    '削除の依頼にKREAMが答えませんでした。',
  ],
  'KREAM이 삭제를 받아 주지 않았어요(코드 {s}).': [
    'KREAM未接受删除（代码{s}）。',
    "KREAM didn't accept the deletion (code {s}).",
    'KREAMが削除を受け付けませんでした(コード{s})。',
  ],
  '판매 입찰 중이 아니에요(이미 지워졌거나 거래됨).': [
    '不在出售中（已删除或已成交）。',
    'No longer an ask (already deleted or sold).',
    '出品中ではありません(削除済みか取引済み)。',
  ],
  '지운 뒤 확인해 보니 KREAM에 아직 남아 있어요.': [
    '删除后确认，KREAM上仍然存在。',
    'Still on KREAM after the deletion.',
    '削除後に確認すると、KREAMにまだ残っています。',
  ],
  '지워졌는지 확인하지 못했어요.': [
    '无法确认是否已删除。',
    "Couldn't confirm the deletion.",
    '削除されたか確認できませんでした。',
  ],
  '멈춤 버튼을 눌러 지우지 않았어요.': [
    '已点击停止，未删除。',
    'Not deleted because you clicked Stop.',
    '停止ボタンが押されたため削除していません。',
  ],
};
