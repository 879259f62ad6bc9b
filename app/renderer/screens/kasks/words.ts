import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  // The sheet
  '대량등록 (개인)': ['批量上架（个人）', 'Bulk asks (personal)', '一括出品(個人)'],
  '등록 중에는 이 화면을 누르지 마세요': [
    '上架过程中请勿点击此页面',
    "Please don't click this page while asks are being placed",
    '出品中はこの画面を押さないでください',
  ],
  '파일 올리기': ['上传文件', 'Open a file', 'ファイルを開く'],
  '양식 내려받기': ['下载模板', 'Get the template', 'ひな形を保存'],
  '엑셀(.xlsx) 또는 CSV 파일: 모델번호 · 사이즈 · 판매희망가 · 입찰기한(일, 비우면 30일)': [
    'Excel（.xlsx）或CSV文件：货号 · 尺码 · 挂单价 · 期限（天，留空为30天）',
    'Excel (.xlsx) or CSV file: model no. · size · ask · days (empty: 30)',
    'Excel(.xlsx)またはCSVファイル: 品番 · サイズ · 出品価格 · 期限(日、空欄なら30日)',
  ],
  '파일을 읽고 줄을 검사하는 중…': [
    '正在读取文件并检查每一行…',
    'Reading the file and checking the lines…',
    'ファイルを読み、各行を確認中…',
  ],
  '파일을 읽지 못했어요.': ['无法读取文件。', "Couldn't read the file.", 'ファイルを読めませんでした。'],
  '가격: {s}.': ['价格：{s}。', 'Price: {s}.', '価格: {s}。'],
  '{n}줄을 읽었어요.': ['已读取{n}行。', 'Lines read: {n}.', '{n}行を読みました。'],
  '{n}줄은 검사에서 걸렸어요(상태 칸에 이유).': [
    '{n}行未通过检查（原因见状态栏）。',
    'Lines with a problem: {n} (see the status column for the reason).',
    '{n}行は確認で引っかかりました(状態の欄に理由)。',
  ],
  '{n}번째 줄부터는 칸 이름과 함께 새 파일로 올려 주세요.': [
    '从第{n}行起，请连同标题行另存为新文件后上传。',
    'Put line {n} and on into a new file, with the headings, and load that.',
    '{n}行目からは、見出しと一緒に新しいファイルでアップロードしてください。',
  ],
  '한 번에 최대 10,000줄까지 읽어요.': [
    '一次最多读取10,000行。',
    'Up to 10,000 lines are read at a time.',
    '一度に読めるのは最大10,000行です。',
  ],
  '양식 파일을 저장했어요. 채운 뒤 [파일 올리기]로 올려 주세요.': [
    '模板已保存。填写后请用[上传文件]上传。',
    'Template saved. Fill it in, then load it with [Open a file].',
    'ひな形を保存しました。記入後、[ファイルを開く]で開いてください。',
  ],
  '양식을 저장하지 못했어요.': [
    '无法保存模板。',
    "Couldn't save the template.",
    'ひな形を保存できませんでした。',
  ],
  '양식을 저장하지 못했어요. 파일이 열려 있으면 닫고 다시 해 주세요.': [
    '无法保存模板。如文件已打开，请关闭后重试。',
    "Couldn't save the template. If the file is open, close it and try again.",
    'ひな形を保存できませんでした。ファイルが開いていれば閉じてからもう一度お試しください。',
  ],
  '파일에서 모델번호·사이즈·판매희망가 열을 찾지 못했어요. [양식 내려받기]의 제목을 그대로 써 주세요.': [
    '在文件中找不到货号、尺码、挂单价列。请直接使用[下载模板]中的标题。',
    "Couldn't find the columns for model no., size and ask. Please use the headings from [Get the template] as they are.",
    'ファイルに品番・サイズ・出品価格の列が見つかりません。[ひな形を保存]の見出しをそのまま使ってください。',
  ],
  'KREAM에 올릴 가격이 어느 열인지 알 수 없어요: {s}. 한 열의 제목에만 (크림)을 붙여 주세요.': [
    '无法判断哪一列是KREAM的挂单价：{s}。请只在其中一列的标题后加上(KREAM)。',
    "Can't tell which column has the ask for KREAM: {s}. Please add (KREAM) to the heading of only one of them.",
    'KREAMに出す価格がどの列か分かりません: {s}。1つの列の見出しにだけ(KREAM)を付けてください。',
  ],
  '파일에 등록할 줄이 없어요.': [
    '文件中没有可上架的行。',
    'The file has no lines to place.',
    'ファイルに出品する行がありません。',
  ],
  '등록 중에는 파일을 바꿀 수 없어요.': [
    '上架过程中无法更换文件。',
    "The file can't be changed while asks are being placed.",
    '出品中はファイルを変えられません。',
  ],

  // Its lines
  번호: ['序号', 'No.', '番号'],
  판매희망가: ['挂单价', 'Ask', '出品価格'],
  '{n}일': ['{n}天', '{n} d', '{n}日'],
  입찰기한: ['期限', 'Days', '期限'],
  '전체 {n}건': ['共{n}件', 'total {n}', '全{n}件'],
  '등록 가능 {n}건': ['可上架{n}件', 'ready {n}', '出品可能{n}件'],
  '완료 {n}건': ['已完成{n}件', 'done {n}', '完了{n}件'],
  '실패 {n}건': ['失败{n}件', 'failed {n}', '失敗{n}件'],
  '대기 중': ['等待中', 'Waiting', '待機中'],
  '양식 오류': ['格式错误', 'Format error', '形式エラー'],
  '사이즈 오류': ['尺码错误', 'Size error', 'サイズエラー'],
  '등록 중…': ['上架中…', 'Placing…', '出品中…'],
  '{s} (고르기)': ['{s}（选择）', '{s} (choose)', '{s}(選択)'],
  '파일 사이즈: {s} → KREAM 사이즈를 골라 주세요': [
    '文件尺码：{s} → 请选择KREAM尺码',
    'Size in file: {s} → please choose the KREAM size',
    'ファイルのサイズ: {s} → KREAMのサイズを選んでください',
  ],
  '등록 시작': ['开始上架', 'Place asks', '出品開始'],
  '등록 시작 ({n}건)': ['开始上架（{n}件）', 'Place asks ({n})', '出品開始({n}件)'],
  '남은 {n}건 등록': ['上架剩余{n}件', 'Place remaining ({n})', '残り{n}件を出品'],

  // The run
  등록: ['上架', 'Place', '出品'],
  '판매 입찰 {n}개를 등록할까요?': [
    '要上架{n}件卖单吗？',
    'Asks to place: {n}. Continue?',
    '{n}件を出品しますか?',
  ],
  '이 중 {n}개는 이미 등록했을 수 있어요.': [
    '其中{n}件可能已经上架。',
    'Of these, {n} may already be placed.',
    'このうち{n}件はすでに出品済みかもしれません。',
  ],
  '총 {n}개 상품 중 0개 등록 중…': [
    '共{n}件商品，已上架0件…',
    'Placed 0 of {n}…',
    '全{n}件のうち0件を出品中…',
  ],
  'KREAM에서 상품 찾는 중… {n} / {n}개 모델': [
    '正在KREAM查找商品… {n} / {n}个货号',
    'Finding products on KREAM… models {n} / {n}',
    'KREAMで商品を検索中… {n} / {n}品番',
  ],
  '실패한 {n}개를 한 번 더 등록하는 중…': [
    '正在重新上架失败的{n}件…',
    'Trying failed asks again: {n}…',
    '失敗した{n}件をもう一度出品中…',
  ],
  '일시 중지했어요. 사이즈 오류 줄은 지금 사이즈를 골라 두면 [다시 시작] 때 이어서 등록해요.': [
    '已暂停。现在为尺码错误的行选好尺码，点击[继续]后会接着上架。',
    'Paused. Choose sizes for the lines with a size error now. They will be placed when you click [Resume].',
    '一時停止しました。サイズエラーの行は今サイズを選んでおくと、[再開]のときに続けて出品します。',
  ],
  '멈추는 중… (지금 등록하던 상품까지만)': [
    '正在停止…（上架完当前商品为止）',
    'Stopping… (after the current product)',
    '停止中…(今出品している商品まで)',
  ],
  '대량 등록 결과': ['批量上架结果', 'Bulk ask results', '一括出品の結果'],
  '총 {n}개 중 {n}개 등록했어요.': [
    '共{n}件，已上架{n}件。',
    'Total {n}, placed {n}.',
    '全{n}件のうち{n}件を出品しました。',
  ],
  '(그중 {n}개는 결과 확인이 필요해요 — KREAM 판매 내역에서 확인해 주세요)': [
    '（其中{n}件需确认结果 — 请在KREAM销售记录中确认）',
    '(not confirmed: {n} — please check your KREAM sales history)',
    '(うち{n}件は結果の確認が必要です — KREAMの販売履歴で確認してください)',
  ],
  '실패한 {n}개 다시 등록': ['重新上架失败的{n}件', 'Try failed again ({n})', '失敗した{n}件をもう一度出品'],
  '등록하지 못했어요.': ['无法上架。', "Couldn't place the asks.", '出品できませんでした。'],
  '이미 등록 중이에요. 끝난 뒤에 다시 해 주세요.': [
    '正在上架。请结束后再试。',
    "Asks are already being placed. Please try again when that's finished.",
    'すでに出品中です。終わってからもう一度お試しください。',
  ],
  '다른 판매 입찰을 처리하는 중이에요. 잠시 뒤 다시 해 주세요.': [
    '正在处理另一个卖单。请稍后再试。',
    'Another ask is being processed. Please try again in a moment.',
    '別の出品を処理中です。しばらくしてからもう一度お試しください。',
  ],
  '그사이 등록할 줄이 바뀌어서 시작하지 않았어요. 확인하고 다시 눌러 주세요.': [
    '其间要上架的行已更换，因此没有开始。请确认后再次点击。',
    'The lines to place have changed in the meantime, so nothing was started. Please check and click again.',
    'その間に出品する行が変わったため、始めませんでした。確認してもう一度押してください。',
  ],
  '등록할 줄이 없어요.': ['没有可上架的行。', 'There are no lines to place.', '出品する行がありません。'],
  '판매 입찰을 조회하거나 지우는 중이에요. 끝난 뒤에 등록해 주세요.': [
    '正在读取或删除卖单。请结束后再上架。',
    "Your asks are being read or deleted. Please place new ones when that's finished.",
    '出品を読み込み中か削除中です。終わってから出品してください。',
  ],
  '차례가 오기 전에 등록이 끝났어요.': [
    '轮到之前上架已结束。',
    "The run ended before this one's turn.",
    '順番が来る前に出品が終わりました。',
  ],
  '등록됐는지 확인하지 못한 줄이 있어요. KREAM 판매 내역에서 확인해 주세요.': [
    '有的行无法确认是否已上架。请在KREAM销售记录中确认。',
    "Some asks couldn't be confirmed. Please check your KREAM sales history.",
    '出品されたか確認できない行があります。KREAMの販売履歴で確認してください。',
  ],

  // Why a line was not placed, or perhaps should not be
  '이미 등록했을 수 있어요': ['可能已经上架', 'May already be placed', 'すでに出品済みかもしれません'],
  '등록 기록을 저장하지 못해 등록하지 않았어요. 디스크 공간을 확인해 주세요.': [
    '无法保存上架记录，因此未上架。请检查磁盘空间。',
    "Not placed: the record couldn't be saved. Please check for free disk space.",
    '出品の記録を保存できなかったため、出品しませんでした。ディスクの空き容量を確認してください。',
  ],
  '멈춤 버튼을 눌러 등록하지 않았어요.': [
    '已点击停止，未上架。',
    'Not placed because you clicked Stop.',
    '停止ボタンが押されたため出品していません。',
  ],
  'KREAM 검색 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '无法读取KREAM搜索页面。请稍后再试。',
    "Couldn't read KREAM's search page. Please try again in a moment.",
    'KREAMの検索画面を読めませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM에 모델번호 {s} 상품이 없어요.': [
    'KREAM上没有货号{s}的商品。',
    'KREAM has no product with the model no. {s}.',
    'KREAMに品番{s}の商品がありません。',
  ],
  'KREAM에 {s} 사이즈가 없어요. 사이즈를 골라 주세요.': [
    'KREAM上没有尺码{s}。请选择尺码。',
    "KREAM doesn't have size {s}. Please choose a size.",
    'KREAMにサイズ{s}がありません。サイズを選んでください。',
  ],
  'KREAM에 맞는 사이즈가 없어요. 사이즈를 골라 주세요.': [
    'KREAM上没有对应的尺码。请选择尺码。',
    "KREAM doesn't have this size. Please choose a size.",
    'KREAMに合うサイズがありません。サイズを選んでください。',
  ],
  '사이즈를 맞추지 못했어요.': [
    '无法匹配尺码。',
    "Couldn't match the size.",
    'サイズを合わせられませんでした。',
  ],
  '이 사이즈는 KREAM에 등록할 수 없어요. 사이즈를 골라 주세요.': [
    '该尺码无法在KREAM上架。请选择尺码。',
    "This size can't be listed on KREAM. Please choose a size.",
    'このサイズはKREAMに出品できません。サイズを選んでください。',
  ],
  'KREAM 판매 화면이 열리지 않았어요.': [
    'KREAM出售页面未能打开。',
    "KREAM's selling page didn't open.",
    'KREAMの販売画面が開きませんでした。',
  ],
  '[판매 입찰] 탭이 열리지 않았어요.': [
    'KREAM的卖单标签未能打开。',
    "KREAM's tab for asks didn't open.",
    'KREAMの出品タブが開きませんでした。',
  ],
  '입찰기한 {n}일을 고를 수 없어요.': [
    '无法选择{n}天的期限。',
    "Couldn't choose a period of {n} d.",
    '期限{n}日を選べません。',
  ],
  '입찰기한이 선택되지 않았어요.': [
    '未能选中期限。',
    "The number of days wasn't selected.",
    '期限が選択されませんでした。',
  ],
  '판매희망가 칸을 찾지 못했어요.': [
    '找不到挂单价输入框。',
    "Couldn't find the price field.",
    '出品価格の欄が見つかりませんでした。',
  ],
  '희망가가 제대로 들어가지 않았어요.': [
    '挂单价未能正确输入。',
    "The price wasn't entered correctly.",
    '出品価格が正しく入りませんでした。',
  ],
  '이 가격이면 입찰이 아니라 바로 팔려서 등록하지 않았어요.': [
    '该价格会立即成交而不是挂单，因此未上架。',
    'Not placed: at this price it would sell immediately instead of becoming an ask.',
    'この価格では出品ではなくすぐに売れてしまうため、出品しませんでした。',
  ],
  'KREAM 화면의 희망가가 파일과 달라서 등록하지 않았어요.': [
    'KREAM页面上的挂单价与文件不同，因此未上架。',
    'Not placed: the price on KREAM differs from the file.',
    'KREAMの画面の出品価格がファイルと違うため、出品しませんでした。',
  ],
  'KREAM 화면이 사이즈·가격·기한을 확인해 주지 않아서 등록하지 않았어요.': [
    'KREAM页面无法确认尺码、价格和期限，因此未上架。',
    "Not placed: KREAM's page didn't confirm the size, price and days.",
    'KREAMの画面でサイズ・価格・期限を確認できなかったため、出品しませんでした。',
  ],
  '마지막 확인 화면이 열리지 않았어요.': [
    '最后的确认页面未能打开。',
    "The final confirmation page didn't open.",
    '最後の確認画面が開きませんでした。',
  ],
  '마지막 [입찰하기] 버튼을 누르지 못했어요.': [
    '无法点击KREAM最后的挂单按钮。',
    "Couldn't click KREAM's final button to place the ask.",
    'KREAMの最後の出品ボタンを押せませんでした。',
  ],
  '동의 항목을 체크하지 못했어요.': [
    '无法勾选同意项。',
    "Couldn't select the consent boxes.",
    '同意項目をチェックできませんでした。',
  ],
  '동의 창의 [입찰하기]를 누르지 못했어요.': [
    '无法点击同意窗口中的挂单按钮。',
    "Couldn't place the ask in KREAM's consent window.",
    '同意ウィンドウの出品ボタンを押せませんでした。',
  ],
  '[입찰하기]를 눌렀지만 KREAM에 전송되지 않았어요.': [
    '已点击挂单按钮，但未发送到KREAM。',
    'The ask was submitted, but nothing was sent to KREAM.',
    '出品ボタンを押しましたが、KREAMに送信されませんでした。',
  ],
  '[입찰하기]를 눌렀지만 결과를 확인하지 못했어요. KREAM 판매 내역에서 확인해 주세요.': [
    '已点击挂单按钮，但无法确认结果。请在KREAM销售记录中确认。',
    "The ask was submitted, but the result couldn't be confirmed. Please check your KREAM sales history.",
    '出品ボタンを押しましたが、結果を確認できませんでした。KREAMの販売履歴で確認してください。',
  ],
  'KREAM이 입찰 신청을 거절했어요(코드 {s}).': [
    'KREAM拒绝了挂单申请（代码{s}）。',
    'KREAM rejected the ask (code {s}).',
    'KREAMが出品の申請を拒否しました(コード{s})。',
  ],
  'KREAM이 등록을 거절했어요(코드 {s}).': [
    'KREAM拒绝了上架（代码{s}）。',
    'KREAM rejected it (code {s}).',
    'KREAMが出品を拒否しました(コード{s})。',
  ],

  // What the maker's server finds in a line
  '모델번호가 비어 있어요.': ['货号为空。', 'The model no. is missing.', '品番が空です。'],
  '모델번호가 아니에요.': ['不是有效的货号。', "This isn't a model no.", '品番ではありません。'],
  '사이즈가 비어 있어요.': ['尺码为空。', 'The size is missing.', 'サイズが空です。'],
  '판매희망가가 숫자가 아니에요.': [
    '挂单价不是数字。',
    "The ask isn't a number.",
    '出品価格が数字ではありません。',
  ],
  '판매희망가는 {n}원부터 넣을 수 있어요.': [
    '挂单价最低为₩{n}。',
    'The ask must be ₩{n} or more.',
    '出品価格は₩{n}から入れられます。',
  ],
  '판매희망가는 {n}원 단위여야 해요.': [
    '挂单价须为₩{n}的整数倍。',
    'The ask must be in steps of ₩{n}.',
    '出品価格は₩{n}単位です。',
  ],
  '입찰기한은 {s}일 중 하나여야 해요.': [
    '期限须为{s}天之一。',
    'Days must be one of {s}.',
    '期限は{s}日のいずれかです。',
  ],
};
