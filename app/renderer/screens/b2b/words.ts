/*
 * Gives the texts of the wholesale screen in Chinese, English and Japanese, in that order, looked
 * up by the Korean text itself. {n} stands for a number and {s} for other text, so one entry
 * serves whatever count or name the screen fills in. The reasons why a market told nothing are
 * written once and then also built with each market's name in front, because the status column
 * shows them that way. All of it is merged into one table, the only thing exported.
 */
import type { Words } from '../../i18n/words.ts';

/** Why a market has told nothing of a model. */
const UNTOLD: Words = {
  '읽기 실패': ['读取失败', "Couldn't read", '読み込み失敗'],
  '로그인 필요': ['需要登录', 'Login required', 'ログインが必要'],
  '사이즈 시세 없음': ['无尺码行情', 'No prices by size', 'サイズ別相場なし'],
  '입찰 마감': ['已停止挂单', "Can't be listed now", '出品受付終了'],
  '상품 없음': ['没有商品', 'Not found', '商品なし'],
  '같은 품번이 여러 개': ['有多个相同货号', 'Several with this model no.', '同じ品番が複数'],
};
/**
 * Six reasons at two markets give 12 entries: '로그인 필요' becomes 'KREAM 로그인 필요' with 'KREAM Login
 * required' as its English, and the same for POIZON. The names must be spelled as statusCell() in
 * table.ts puts them before the reason. 'as const' keeps the three texts a fixed triple; without
 * it they would widen to a string array of any length. A new reason in UNTOLD gets its market
 * forms by itself.
 */
const atMarkets: Words = Object.fromEntries(
  ['KREAM', 'POIZON'].flatMap(market =>
    Object.entries(UNTOLD).map(([korean, [chinese, english, japanese]]) => [
      `${market} ${korean}`,
      [`${market} ${chinese}`, `${market} ${english}`, `${market} ${japanese}`] as const,
    ]),
  ),
);

/**
 * A key has to equal the Korean of the screen to the letter, spaces and punctuation included, so a
 * text changed there must be changed here too. '분석 중 3/10' belongs to '분석 중 {n}/{n}'. Optional
 * parts need a key for each form, as with and without '{n}개 실패'. Placeholders of the same kind
 * share a name, so only their order tells them apart: a translation has to keep the done count
 * before the failed one. Entries written here come after the spread ones and would win over an
 * equal key.
 */
export const WORDS: Words = {
  ...UNTOLD,
  ...atMarkets,
  '엑셀(.xlsx) 또는 CSV: 품번 · 사이즈(비우면 전체 중 최고) · 수량(비우면 1) · 도매가': [
    'Excel（.xlsx）或CSV：货号 · 尺码（留空则取最佳） · 数量（留空为1） · 批发价',
    'Excel (.xlsx) or CSV: model no. · size (empty: best size) · quantity (empty: 1) · wholesale price',
    'Excel(.xlsx)またはCSV: 品番 · サイズ(空欄は全サイズで最高) · 数量(空欄は1) · 卸値',
  ],
  '도매 단가표를 불러오면 KREAM·POIZON에서 상품마다 얼마가 남는지 계산해요.': [
    '导入批发价目表，即可计算每件商品在KREAM、POIZON能赚多少。',
    'Load a wholesale price list to see how much profit each product makes on KREAM and POIZON.',
    '卸売の単価表を読み込むと、KREAM・POIZONで商品ごとにいくら残るかを計算します。',
  ],

  // Files
  '도매 리스트 파일 선택': ['选择批发清单文件', 'Choose a wholesale list', '卸売リストのファイルを選択'],
  '도매 리스트 양식 저장': [
    '保存批发清单模板',
    'Save the wholesale list template',
    '卸売リストのひな形を保存',
  ],
  '도매 마진 분석 결과 저장': [
    '保存批发利润分析结果',
    'Save the wholesale profit results',
    '卸売利益分析の結果を保存',
  ],
  '조회 중에는 파일을 바꿀 수 없어요.': [
    '查询期间无法更换文件。',
    "The file can't be changed during a lookup.",
    '検索中はファイルを変更できません。',
  ],
  '파일에서 읽을 줄을 찾지 못했어요. 품번과 도매가를 한 줄에 하나씩 적어 주세요.': [
    '文件中没有可读取的行。请逐行填写货号和批发价。',
    'The file has no lines to read. Enter one model no. and wholesale price per line.',
    'ファイルに読み込める行がありません。品番と卸値を1行ずつ書いてください。',
  ],
  '파일에서 품번이나 도매가(원) 열을 찾지 못했어요. [양식 내려받기]의 제목을 그대로 써 주세요.': [
    '在文件中找不到货号或批发价（韩元）列。请直接使用[下载模板]中的标题。',
    "Couldn't find the columns for model no. and wholesale price (in won). Please use the headings from [Get the template] as they are.",
    'ファイルに品番か卸値(ウォン)の列が見つかりません。[ひな形を保存]の見出しをそのまま使ってください。',
  ],
  '품번이 없어요.': ['没有货号。', 'The model no. is missing.', '品番がありません。'],
  '도매가를 확인해 주세요.': [
    '请检查批发价。',
    'Please check the wholesale price.',
    '卸値をご確認ください。',
  ],
  '수량을 확인해 주세요.': ['请检查数量。', 'Please check the quantity.', '数量をご確認ください。'],
  '저장할 결과가 없어요.': [
    '没有可保存的结果。',
    'There are no results to save.',
    '保存する結果がありません。',
  ],
  '{s}: 조회할 품번 {n}개': ['{s}：待查询货号{n}个', '{s}: models to look up {n}', '{s}: 検索する品番{n}個'],
  '확인이 필요한 줄 {n}개(표 아래)': [
    '{n}行需要确认（表格下方）',
    'lines to check {n} (below the table)',
    '確認が必要な行{n}件(表の下)',
  ],
  '사이즈별 칸은 모두 가장 좋은 사이즈로 계산해요(정확히 보려면 사이즈마다 한 줄씩)': [
    '各尺码列均按最好的尺码计算（要准确请每个尺码一行）',
    'columns for single sizes all count as the best size (for exact figures, give each size its own line)',
    'サイズ別の列はすべて最も良いサイズで計算します(正確に見るにはサイズごとに1行)',
  ],
  '부가세 별도 가격이라 10%를 더 내야 해요': [
    '价格不含增值税，需另付10%',
    'prices are without VAT: another 10% is to be paid',
    '価格は付加価値税別のため、さらに10%かかります',
  ],
  '한 번에 3,000줄까지만': ['一次最多3,000行', 'up to 3,000 lines at a time', '一度に3,000行まで'],
  'KREAM·POIZON 을 동시에 읽어 품번 1개에 5~10초쯤 걸려요. [조회 시작]을 눌러 주세요.': [
    '同时读取KREAM和POIZON，每个货号约需5~10秒。请点击[开始查询]。',
    'KREAM and POIZON are read at the same time, about 5 to 10 seconds per model. Click [Start lookup].',
    'KREAM・POIZONを同時に読み込み、1品番に5~10秒ほどかかります。[検索を開始]を押してください。',
  ],
  '양식을 저장했어요. 품번·사이즈·수량·도매가를 채워 [파일 올리기]로 올려 주세요.': [
    '模板已保存。请填写货号、尺码、数量和批发价，再用[上传文件]上传。',
    'Template saved. Fill in the model no., size, quantity and wholesale price, then load it with [Open a file].',
    'ひな形を保存しました。品番・サイズ・数量・卸値を記入し、[ファイルを開く]で読み込んでください。',
  ],
  '결과 {n}줄을 엑셀 파일로 저장했어요.': [
    '已将{n}行结果保存为Excel文件。',
    'Results saved as an Excel file. Lines: {n}.',
    '結果{n}行をExcelファイルに保存しました。',
  ],

  '도매 리스트와 분석 결과를 모두 지울까요?': [
    '要清除批发清单和全部分析结果吗？',
    'Clear the wholesale list and all its results?',
    '卸売リストと分析結果をすべて消しますか?',
  ],

  // Controls
  '결과 다운로드': ['下载结果', 'Save results', '結果を保存'],
  '조회 시작': ['开始查询', 'Start lookup', '検索を開始'],
  '이어서 조회': ['继续查询', 'Resume', '続きを検索'],
  '조회 완료': ['查询完成', 'Lookup done', '検索完了'],
  '수익 품번 다시 확인 ({n})': [
    '重新确认盈利货号（{n}）',
    'Re-check profitable models ({n})',
    '利益品番を再確認 ({n})',
  ],
  '순수익이 난 품번만 저장된 시세 없이 KREAM·POIZON 에서 지금 시세를 다시 읽어요': [
    '仅对有净利润的货号，不使用已保存的行情，重新读取KREAM、POIZON的当前行情',
    'Reads current KREAM and POIZON prices again, without saved prices, for models with a net profit only',
    '純利益が出た品番だけ、保存済みの相場を使わずKREAM・POIZONの現在の相場を読み直します',
  ],
  '1차 기준(판매량·거래량) 통과 품번만 사이즈별 30일 거래량 읽기': [
    '仅对通过初筛标准（销量、成交量）的货号读取各尺码30天成交量',
    'Read 30-day trades by size only for models that pass the first check (sales, trades)',
    '1次基準(販売数・取引数)を通過した品番だけサイズ別30日取引数を読む',
  ],
  '기준 바꾸기': ['修改标准', 'Change minimums', '基準を変更'],
  'KREAM 총 판매량 {n}건 이상': [
    'KREAM总销量{n}笔以上',
    'KREAM total sales: {n} or more',
    'KREAM総販売数{n}件以上',
  ],
  'KREAM 기준 없음': ['KREAM无标准', 'KREAM: no minimum', 'KREAM基準なし'],
  'POIZON 최근 30일 한국 판매량 {n}건 이상': [
    'POIZON近30天韩国销量{n}笔以上',
    'POIZON sales in Korea, last 30 days: {n} or more',
    'POIZON直近30日の韓国販売数{n}件以上',
  ],
  'POIZON 최근 30일 글로벌 판매량 {n}건 이상': [
    'POIZON近30天全球销量{n}笔以上',
    'POIZON sales worldwide, last 30 days: {n} or more',
    'POIZON直近30日の全世界販売数{n}件以上',
  ],
  'POIZON 기준 없음': ['POIZON无标准', 'POIZON: no minimum', 'POIZON基準なし'],
  '설정 탭의 1차 기준: {s} (둘 중 하나만 넘어도 통과)': [
    '设置中的初筛标准：{s}（满足其一即可）',
    'First check in Settings: {s} (either one is enough)',
    '設定の1次基準: {s} (どちらか一方で通過)',
  ],
  '설정 탭의 1차 기준: {s} (둘 중 하나만 넘어도 통과 · 기준이 없어 모두 읽어요)': [
    '设置中的初筛标准：{s}（满足其一即可 · 没有标准，将全部读取）',
    'First check in Settings: {s} (either one is enough · no minimum set, so all models are read)',
    '設定の1次基準: {s} (基準がないためすべて読みます)',
  ],

  // The run
  '이미 조회 중이에요.': ['正在查询中。', 'A lookup is already running.', 'すでに検索中です。'],
  '모든 품번을 조회했어요.': [
    '所有货号均已查询。',
    'All models have been looked up.',
    'すべての品番を検索しました。',
  ],
  '먼저 파일을 올려 주세요.': [
    '请先上传文件。',
    'Please open a file first.',
    '先にファイルを開いてください。',
  ],
  '순수익이 난 품번이 아직 없어요.': [
    '还没有产生净利润的货号。',
    'No model has a net profit yet.',
    '純利益が出た品番はまだありません。',
  ],
  '계산하지 못했어요.': ['无法计算。', "Couldn't calculate.", '計算できませんでした。'],
  '조회를 시작하지 못했어요.': [
    '无法开始查询。',
    "Couldn't start the lookup.",
    '検索を開始できませんでした。',
  ],
  '다시 확인을 시작하지 못했어요.': [
    '无法开始重新确认。',
    "Couldn't start re-checking.",
    '再確認を開始できませんでした。',
  ],
  '조회 중이에요. 다른 화면으로 가도 계속돼요. KREAM·POIZON 숨은 창이 동시에 읽어요.': [
    '正在查询。切换到其他页面也会继续。KREAM和POIZON的隐藏窗口会同时读取。',
    'Looking up. It continues when you switch to another screen. Hidden KREAM and POIZON windows are read at the same time.',
    '検索中です。ほかの画面に移っても続きます。KREAM・POIZONの非表示ウィンドウが同時に読み込みます。',
  ],
  '수익 품번 {n}개를 저장된 시세 없이 KREAM·POIZON 에서 지금 시세로 다시 읽어요. 품번 1개에 10~20초쯤 걸려요.':
    [
      '正在不使用已保存行情，重新读取{n}个盈利货号在KREAM、POIZON的当前行情。每个货号约需10~20秒。',
      'Reading current KREAM and POIZON prices again, without saved prices, for profitable models: {n}. This takes about 10 to 20 seconds per model.',
      '利益が出た品番{n}個を、保存済みの相場を使わずKREAM・POIZONから読み直します。1品番に10~20秒ほどかかります。',
    ],
  '멈추는 중… (지금 읽던 품번까지만)': [
    '正在停止…（读完当前货号为止）',
    'Stopping… (after the current model)',
    '停止中… (読み込み中の品番まで)',
  ],
  '멈췄어요. [이어서 조회]를 누르면 남은 품번부터 이어서 읽어요.': [
    '已停止。点击[继续查询]可从剩余货号继续。',
    'Stopped. Click [Resume] to continue with the remaining models.',
    '停止しました。[続きを検索]を押すと残りの品番から続けます。',
  ],
  'KREAM·POIZON 로그인이 풀렸어요. 판매처 연동에서 다시 로그인한 뒤 [이어서 조회]를 눌러 주세요.': [
    'KREAM、POIZON的登录已失效。请重新登录后点击[继续查询]。',
    'You are logged out of KREAM and POIZON. Log in again, then click [Resume].',
    'KREAM・POIZONのログインが切れました。再度ログインしてから[続きを検索]を押してください。',
  ],
  '{s} 접속이 잠시 제한됐어요. 우회하지 않고 멈췄어요. 10분쯤 뒤에 [이어서 조회]를 눌러 주세요.': [
    '{s}暂时限制了访问，已停止且不会绕过。请约10分钟后点击[继续查询]。',
    '{s} is limiting access, so reading has stopped. Click [Resume] in about 10 minutes.',
    '{s}へのアクセスが一時制限されました。回避せずに止めました。10分ほど後に[続きを検索]を押してください。',
  ],
  '아직 수수료를 저장하지 않아 기본 수수료로 계산했어요. [설정]에서 내 수수료를 저장해 주세요.': [
    '尚未保存手续费，已按默认手续费计算。请在[设置]中保存您的手续费。',
    "Your fees aren't saved yet, so default fees were used. Save your fees in [Settings].",
    '手数料が未保存のため、標準の手数料で計算しました。[設定]で自分の手数料を保存してください。',
  ],
  '분석 중 {n}/{n}': ['分析中 {n}/{n}', 'Analyzing {n}/{n}', '分析中 {n}/{n}'],
  '분석 멈춤 {n}/{n}': ['分析已停止 {n}/{n}', 'Analysis stopped {n}/{n}', '分析停止 {n}/{n}'],
  '분석 완료': ['分析完成', 'Analysis done', '分析完了'],
  '분석이 끝났어요. 품번 {n}개 완료.': [
    '分析已结束。完成{n}个货号。',
    'Analysis finished. Models done: {n}.',
    '分析が終わりました。{n}品番が完了。',
  ],
  '분석이 끝났어요. 품번 {n}개 완료, {n}개 실패.': [
    '分析已结束。完成{n}个货号，失败{n}个。',
    'Analysis finished. Models done: {n}, failed: {n}.',
    '分析が終わりました。{n}品番が完了、{n}件が失敗。',
  ],
  '{n} / {n} 품번': ['{n} / {n} 个货号', 'Models: {n} / {n}', '{n} / {n} 品番'],
  '{n} / {n} 품번 (실패 {n})': [
    '{n} / {n} 个货号（失败{n}）',
    'Models: {n} / {n} (failed {n})',
    '{n} / {n} 品番 (失敗{n})',
  ],
  '지금: {s}': ['当前：{s}', 'Current: {s}', '現在: {s}'],

  // Sums
  품번: ['货号', 'Models', '品番'],
  '{n}개(완료 {n})': ['{n}个（完成{n}）', '{n} ({n} done)', '{n}個(完了{n})'],
  '{n}개(완료 {n} · 실패 {n})': [
    '{n}个（完成{n}，失败{n}）',
    '{n} ({n} done, {n} failed)',
    '{n}個(完了{n}・失敗{n})',
  ],
  '총 수량': ['总数量', 'Total quantity', '総数量'],
  '총 도매 금액': ['批发总额', 'Total wholesale cost', '卸売総額'],
  '예상 총 순수익(완료분)': [
    '预计净利润合计（已完成）',
    'Expected total net profit (finished models)',
    '予想純利益合計(完了分)',
  ],
  '예상 총 순수익(완료분 · 사이즈 비운 줄은 가장 좋은 사이즈 기준)': [
    '预计净利润合计（已完成，未填尺码的行按最佳尺码计算）',
    'Expected total net profit (finished models · best size where none is given)',
    '予想純利益合計(完了分、サイズ未記入の行は最良サイズ基準)',
  ],

  // The table
  도매: ['批发', 'Wholesale', '卸売'],
  결과: ['结果', 'Result', '結果'],
  도매가: ['批发价', 'Wholesale', '卸値'],
  노출가: ['展示价', 'Shown price', '表示価格'],
  '옵션(사이즈)': ['尺码', 'Size', 'サイズ'],
  '모델 누적': ['型号累计', 'Model, total', 'モデル累計'],
  '사이즈 30일': ['尺码30天', 'Size, 30 d', 'サイズ30日'],
  '모델 30일': ['型号30天', 'Model, 30 d', 'モデル30日'],
  '글로벌 / 한국': ['全球 / 韩国', 'World / Korea', '世界 / 韓国'],
  '총 순수익': ['净利润合计', 'Total net profit', '純利益合計'],
  "이 사이즈의 최근 30일 판매량(거래 내역 기준, '약'은 추정)": [
    '该尺码近30天销量（按成交记录，“约”为估算）',
    'Sales of this size in the last 30 days (based on trades; ~ means estimated)',
    'このサイズの直近30日の販売数(取引履歴基準、「約」は推定)',
  ],
  '모델 전체 누적 거래량 · 최근 30일 판매량': [
    '该型号累计成交量 · 近30天销量',
    'Total trades of the model · sales in the last 30 days',
    'モデル全体の累計取引数 · 直近30日の販売数',
  ],
  '이 사이즈의 최근 30일 판매량: 글로벌 / 한국': [
    '该尺码近30天销量：全球 / 韩国',
    'Sales of this size in the last 30 days: worldwide / Korea',
    'このサイズの直近30日の販売数: 全世界 / 韓国',
  ],
  'POIZON 은 누적 판매량을 보여 주지 않아 모델 전체 최근 30일 판매량으로 보여요': [
    'POIZON不显示累计销量，因此显示该型号近30天销量',
    "POIZON doesn't show total sales, so you see the model's sales in the last 30 days",
    'POIZONは累計販売数を表示しないため、モデル全体の直近30日の販売数を表示します',
  ],
  '이 사이즈를 엑셀 수량만큼 모두 팔았을 때의 순수익': [
    '按表格数量全部售出该尺码时的净利润',
    'Net profit if you sell the whole quantity in your file in this size',
    'このサイズを表の数量すべて売ったときの純利益',
  ],
  '전체 중 최고': ['全部中最佳', 'Best size', '全サイズで最高'],
  '수익 없음': ['无利润', 'No profit', '利益なし'],
  '약 {n}': ['约{n}', '~{n}', '約{n}'],
  '30일 {n}': ['30天{n}', '30 d: {n}', '30日{n}'],
  '30일 약 {n}': ['30天约{n}', '30 d: ~{n}', '30日約{n}'],
  '{s} · 체결': ['{s} · 成交价', '{s} · last sale', '{s} · 取引価格'],
  '최근 체결가 기준(지금 호가 {n})': [
    '按最近成交价（当前挂单价{n}）',
    'Based on the last sale (current ask {n})',
    '直近の取引価格基準(現在の出品価格{n})',
  ],
  '{n}시간': ['{n}小时', '{n} h', '{n}時間'],
  '거래 없음({s})': ['无成交（{s}）', 'No trades ({s})', '取引なし({s})'],
  '최근 {s} 동안 이 사이즈 거래가 없어요(판매 대기 가격만 있어 순수익을 계산하지 않아요)': [
    '近{s}内该尺码没有成交（仅有挂单价，因此不计算净利润）',
    'No trades in this size for {s} (there are only asks, so no net profit is calculated)',
    '直近{s}このサイズの取引がありません(出品価格のみのため純利益は計算しません)',
  ],
  '최근 {s} 동안 이 사이즈 거래가 없어요(판매 대기 가격만 있어 순수익을 계산하지 않아요) — 거래가 많은 상품이라 체결 내역 한 화면이 이 기간만 덮어요':
    [
      '近{s}内该尺码没有成交（仅有挂单价，因此不计算净利润） — 该商品成交频繁，一页成交记录仅覆盖这段时间',
      'No trades in this size for {s} (there are only asks, so no net profit is calculated) — this product trades so often that the latest trades only cover this period',
      '直近{s}このサイズの取引がありません(出品価格のみのため純利益は計算しません) — 取引の多い商品のため、取引履歴1画面でこの期間しか確認できません',
    ],
  '1차 기준 미달': ['未达初筛标准', 'Below first check', '1次基準未達'],
  '같은 사이즈 없음': ['没有相同尺码', 'No such size', '同じサイズなし'],
  '다시 확인됨': ['已重新确认', 'Re-checked', '再確認済み'],
  '{n}번째 줄': ['第{n}行', 'Line {n}', '{n}行目'],
};
