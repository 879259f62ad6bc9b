import type { Words } from '../../i18n/words.ts';
import { DETAIL_WORDS } from './detail-words.ts';
import { ENGINE_WORDS } from './engine-words.ts';
import { MATCH_WORDS } from './match-words.ts';
import { READING_WORDS } from './reading-words.ts';

export const WORDS: Words = {
  // What the live scan has found
  '실시간 탐지 결과 리스트': ['实时扫描结果', 'Live scan results', 'リアルタイム検知の結果'],
  '최근 48시간 · 이 PC가 찾은 상품(1차 통과 이상)': [
    '最近48小时 · 本机找到的商品（通过初筛）',
    'Last 48 hours · found by this PC (passed the first check)',
    '直近48時間 · このPCが見つけた商品(1次通過以上)',
  ],
  '아직 찾은 상품이 없어요. 탐지가 돌면서 1차 통과한 상품이 여기에 모여요.': [
    '还没有找到商品。扫描时通过初筛的商品会汇总到这里。',
    'Nothing found yet. Products that pass the first check appear here as the scan runs.',
    'まだありません。検知で1次通過した商品がここに集まります。',
  ],

  ...ENGINE_WORDS,
  ...MATCH_WORDS,
  ...READING_WORDS,
  ...DETAIL_WORDS,

  // List pages
  '검색어 또는 URL 입력 후 Enter → 원하는 목록 페이지에서 [추가]': [
    '输入关键词或网址后按Enter → 在想要的列表页点击[添加]',
    'Search term or URL, then Enter → [Add] on a list page',
    '検索語またはURLを入力してEnter → 一覧ページで[追加]',
  ],
  추가: ['添加', 'Add', '追加'],
  '추가하지 못했어요.': ['添加失败。', "Couldn't add it.", '追加できませんでした。'],
  '링크를 추가했어요. ▼를 눌러 메모를 적을 수 있어요.': [
    '已添加链接。点击▼可填写备注。',
    'Link added. Click ▼ to write a note.',
    'リンクを追加しました。▼を押すとメモを書けます。',
  ],
  '추가한 링크': ['已添加的链接', 'Added links', '追加したリンク'],
  '추가한 링크 보기': ['查看已添加的链接', 'Show added links', '追加したリンクを見る'],
  '메모를 적어 두면 어떤 페이지인지 알아보기 쉬워요. 줄을 누르면 화면에 열려요.': [
    '写上备注便于辨认页面。点击网址即可打开。',
    'Notes help you tell the pages apart. Click a row to open the page.',
    'メモを書いておくとページが分かりやすくなります。行を押すと画面で開きます。',
  ],
  '아직 추가한 링크가 없어요. 위 칸에 주소를 넣고 추가를 누르세요.': [
    '还没有添加链接。请在上方输入网址并点击添加。',
    'No links yet. Enter an address above and click Add.',
    'まだリンクがありません。上の欄にURLを入れて追加を押してください。',
  ],
  '메모 (예: 랭킹 스니커즈)': [
    '备注（如：热门球鞋）',
    'Note (example: sneaker ranking)',
    'メモ (例: 人気スニーカー)',
  ],
  '메모를 저장했어요.': ['备注已保存。', 'Note saved.', 'メモを保存しました。'],
  '{n}번 링크 메모': ['第{n}个链接的备注', 'Note for link {n}', '{n}番のリンクのメモ'],
  '{n}번 링크 위로 옮기기': ['上移第{n}个链接', 'Move link {n} up', '{n}番のリンクを上へ'],
  '{n}번 링크 아래로 옮기기': ['下移第{n}个链接', 'Move link {n} down', '{n}番のリンクを下へ'],
  '{n}번 링크 삭제': ['删除第{n}个链接', 'Delete link {n}', '{n}番のリンクを削除'],
  '위로 한 칸 옮기기': ['上移一行', 'Move up', '1つ上へ'],
  '아래로 한 칸 옮기기': ['下移一行', 'Move down', '1つ下へ'],
  삭제: ['删除', 'Delete', '削除'],
  '소싱 플랫폼 멈춤': ['商城已停止', 'Mall paused', 'モール停止'],

  // Start and stop
  시작: ['开始', 'Start', '開始'],
  중지: ['停止', 'Stop', '停止'],
  '멈추는 중…': ['正在停止…', 'Stopping…', '停止中…'],
  이어하기: ['继续', 'Resume', '再開'],
  '시작하지 못했어요.': ['无法开始。', "Couldn't start.", '開始できませんでした。'],
  초기화: ['重置', 'Reset', '初期化'],
  '결과와 이어하기 상태를 지우고 처음부터 다시 시작할 수 있게 해요': [
    '清除结果和进度，可从头开始',
    'Clears the results and the progress so you can start from the beginning',
    '結果と再開の状態を消し、最初からやり直せるようにします',
  ],
  '정말 지울까요?': ['确定清除吗？', 'Clear everything?', '本当に消しますか?'],
  '초기화하지 못했어요.': ['重置失败。', "Couldn't reset.", '初期化できませんでした。'],
  '결과와 이어하기 상태를 지웠어요. 시작을 누르면 처음부터 확인해요.': [
    '已清除结果和进度。点击开始将从头查看。',
    'Results and progress cleared. Click Start to begin again.',
    '結果と再開の状態を消しました。開始を押すと最初から確認します。',
  ],

  // How far it is
  '진행 중': ['进行中', 'Running', '進行中'],
  '진행 중 ·': ['进行中 ·', 'Running ·', '進行中 ·'],
  '완료 ·': ['已完成 ·', 'Done ·', '完了 ·'],
  '멈춤 ·': ['已停止 ·', 'Stopped ·', '停止 ·'],
  '{n}바퀴': ['第{n}轮', 'round {n}', '{n}周目'],
  '{n}바퀴 마침': ['第{n}轮完成', 'round {n} finished', '{n}周目終了'],
  '{s}에 다음 바퀴': ['{s}开始下一轮', 'next round at {s}', '{s}に次の周'],
  '쉬는 시간({n}분마다 {n}분, 계정 보호)': [
    '休息时间（每{n}分钟休息{n}分钟，保护账号）',
    'on break ({n} min of work, then {n} min off, to protect your accounts)',
    '休憩中 ({n}分ごとに{n}分、アカウント保護)',
  ],
  '{s}에 이어서': ['{s}继续', 'continues at {s}', '{s}に再開'],
  '읽는 중': ['正在读取', 'reading', '読み取り中'],
  '상품 {s}/{s} 확인': ['已查看商品{s}/{s}', 'checked {s}/{s}', '商品{s}/{s}確認'],
  '1차 통과 {n}': ['初筛通过{n}', 'first check {n}', '1次通過{n}'],
  '기준 통과 {n}': ['达标{n}', 'passed {n}', '基準通過{n}'],
  '건너뜀 {n}': ['跳过{n}', 'skipped {n}', 'スキップ{n}'],
  '가격 바뀜 {n}': ['价格变动{n}', 'price changed {n}', '価格変更{n}'],
  'KREAM·POIZON 없음 {n}': ['KREAM、POIZON均无{n}', 'not on KREAM or POIZON {n}', 'KREAM・POIZONになし{n}'],

  '품절 {n}': ['售罄{n}', 'sold out {n}', '売り切れ{n}'],
  '확인 중 {n}': ['查看中{n}', 'checking {n}', '確認中{n}'],
  '새 수수료로 계산 중 {n}': ['按新手续费计算中{n}', 'applying new fees {n}', '新しい手数料で計算中{n}'],
  '대기 {n}': ['等待{n}', 'waiting {n}', '待機{n}'],
  '같은 상품 {n}개 묶음': ['合并同款{n}', 'duplicates merged {n}', '同じ商品{n}件をまとめ'],
  '추가한 링크를 처음부터 끝까지 한 번 보면 한 바퀴예요.': [
    '把已添加的链接从头到尾看一遍为一轮。',
    'One round means going through all your links once.',
    '追加したリンクを最初から最後まで一度見ると1周です。',
  ],
  '얼마 전에 확인했고 가격이 그대로인 상품이에요.': [
    '最近已查看且价格未变的商品。',
    "Checked recently, and the price hasn't changed.",
    '少し前に確認し、価格が変わっていない商品です。',
  ],
  '지난번과 가격이 달라져 다시 확인한 상품이에요.': [
    '价格与上次不同而重新查看的商品。',
    'Checked again because the price changed since last time.',
    '前回と価格が変わり、もう一度確認した商品です。',
  ],
  '두 마켓 어디에도 없어 리스트에서 뺀 상품이에요.': [
    '两个转卖平台都没有，已从列表移除的商品。',
    'Removed from the list because neither market has them.',
    'どちらのマーケットにもなく、リストから外した商品です。',
  ],
  '목록에서 찾은 상품 가운데 지금까지 확인한 수예요.': [
    '在列表页找到的商品中已查看的数量。',
    'How many of the products found have been checked so far.',
    '一覧で見つけた商品のうち、これまでに確認した数です。',
  ],
  'KREAM이나 POIZON에서 설정한 판매량 이상 팔린 상품이에요.': [
    '在KREAM或POIZON的销量达到您所设标准的商品。',
    'Products that reach your minimum sales on KREAM or POIZON.',
    'KREAMかPOIZONで、設定した販売数以上売れた商品です。',
  ],
  '1차 통과 상품 가운데 설정한 순수익을 넘는 사이즈가 하나라도 있는 상품이에요.': [
    '通过初筛且至少有一个尺码达到您所设净利润的商品。',
    'Products that passed the first check and have at least one size above your minimum net profit.',
    '1次通過の商品のうち、設定した純利益を超えるサイズが1つでもある商品です。',
  ],
  '1차는 통과했고 혜택가와 재고를 확인하는 중이에요.': [
    '已通过初筛，正在查看优惠价和库存。',
    'Passed the first check. Price and stock are being checked.',
    '1次は通過し、特典込みの価格と在庫を確認しています。',
  ],
  '1차는 통과했고 혜택가와 재고는 아직 다 확인하지 못했어요.': [
    '已通过初筛，优惠价和库存尚未全部查看。',
    "Passed the first check. Price and stock haven't all been checked yet.",
    '1次は通過し、特典込みの価格と在庫はまだすべて確認できていません。',
  ],
  '여러 곳에서 파는 같은 상품은 가장 싼 곳 한 줄만 보여요. 그래서 전체 수는 소싱처별 수를 더한 것보다 적어요.':
    [
      '多家商城销售的同款商品只显示最便宜的一行，因此总数少于各商城之和。',
      "When several malls sell the same product, only the cheapest is listed. That's why the total is lower than the sum of all malls.",
      '複数のモールで売っている同じ商品は最安の1行だけを表示します。そのため全体の数は各モールの合計より少なくなります。',
    ],

  '플랫폼 로그인에서 로그인한 뒤 다시 시작해 주세요.': [
    '请在平台登录中登录后重新开始。',
    'Log in under Platform logins, then start again.',
    'ログイン管理でログインしてから、もう一度始めてください。',
  ],
  "설정에서 '판매량(이상)'을 정해 주세요.": [
    '请在设置中填写“最低销量”。',
    'Please fill in "Min. sales" in Settings.',
    '設定で「最低販売数」を決めてください。',
  ],
  '소싱 플랫폼 화면에서 직접 확인해 주세요.': [
    '请在商城页面自行确认。',
    "Please check the mall's page yourself.",
    'モールの画面で確認してください。',
  ],

  // Malls
  전체: ['全部', 'All', 'すべて'],
  '모든 소싱 플랫폼 — 같은 상품은 가장 싼 곳 1줄만': [
    '所有商城 — 同一商品只显示最便宜的一家',
    'All malls — for the same product only the cheapest is shown',
    'すべてのモール — 同じ商品は最安の1行だけ',
  ],
  '{s} — 지금 읽는 중(누르면 가운데 화면이 이 소싱 플랫폼으로 바뀌어요)': [
    '{s} — 正在读取（点击后中间页面切换到该商城）',
    '{s} — reading now (click to show this mall in the middle)',
    '{s} — 読み取り中 (押すと中央の画面がこのモールに変わります)',
  ],
  '{s} — 이번 바퀴를 다 읽었어요': [
    '{s} — 本轮已读完',
    '{s} — finished for this round',
    '{s} — この周は読み終えました',
  ],
  '{s} — 차례를 기다리는 중': ['{s} — 等待中', '{s} — waiting', '{s} — 順番待ち'],

  // Results
  '소싱 결과 리스트': ['选品结果', 'Results', 'リサーチ結果'],
  '찾은 상품 {n}개를 리스트에서 모두 지울까요?': [
    '要从列表中删除找到的全部{n}件商品吗？',
    'Clear the list of products found ({n})?',
    '見つけた商品{n}個をリストからすべて消しますか?',
  ],
  '리스트 비우기': ['清空列表', 'Clear list', 'リストを空にする'],
  '비우지 못했어요.': ['清空失败。', "Couldn't clear the list.", '空にできませんでした。'],
  '아직 1차 통과한 상품이 없어요. (찾은 상품 수·확인 진행은 위에 보여요)': [
    '还没有通过初筛的商品。（已找到的数量和进度见上方）',
    'No products have passed the first check yet. (See above for products found and progress)',
    'まだ1次通過した商品はありません。(見つけた商品数と進み具合は上に出ます)',
  ],
  '상품 정보': ['商品信息', 'Product', '商品情報'],
  매입처: ['进货处', 'Mall price', '仕入れ先'],
  이미지: ['图片', 'Image', '画像'],
  브랜드: ['品牌', 'Brand', 'ブランド'],
  상품명: ['商品名', 'Name', '商品名'],
  거래량: ['成交量', 'Trades', '取引数'],
  '30일 평균가': ['30天均价', '30-day avg', '30日平均'],
  '중국 노출가': ['中国展示价', 'China price', '中国表示価格'],
  '글로벌 거래량': ['全球成交量', 'World trades', 'グローバル取引数'],
  '한국 거래량': ['韩国成交量', 'Korea trades', '韓国取引数'],
  '{n}만': ['{n}万', '', '{n}万'],
  '재고 있음': ['有货', 'In stock', '在庫あり'],
  '수익 품절': ['盈利尺码售罄', 'Sold out in profitable sizes', '利益分は売り切れ'],
  '리셀 브랜드 아님': ['非转卖品牌', 'Not a resale brand', 'リセール対象外'],
  '입찰 불가': ['无法挂单', "Can't be listed", '出品不可'],

  // How a product stands
  '정보 읽는 중': ['正在读取信息', 'Reading', '情報を読み取り中'],
  '시세 확인 중': ['正在查看行情', 'Checking prices', '相場を確認中'],
  '혜택가·재고 확인 중': ['查看优惠价和库存', 'Checking price, stock', '特典価格・在庫を確認中'],
  '기준 미달': ['未达标', 'Below minimum', '基準未達'],
  '1차 통과': ['初筛通过', 'First check passed', '1次通過'],
  '기준 통과': ['达标', 'Passed', '基準通過'],
  '일부 통과': ['部分达标', 'Partly', '一部通過'],
  '표의 순수익은 최저가 기준이에요. 아래 사이즈만 더 비싸게 팔려 기준을 넘어요.': [
    '表中的净利润按最低价计算。只有以下尺码售价更高，达到标准。',
    'Net profit in the table is based on the lowest ask. Only these sizes sell for more and reach your minimum.',
    '表の純利益は最安値での計算です。より高く売れる次のサイズだけが基準を超えます。',
  ],
  '사이즈 {n}개': ['{n}个尺码', 'Sizes: {n}', '{n}サイズ'],
  '매칭 확인 필요': ['需确认匹配', 'Check match', 'マッチング要確認'],
  '지금은 품절': ['现已售罄', 'Sold out now', '現在は売り切れ'],
  '순수익 기준을 넘는 사이즈가 모두 품절이에요.': [
    '达到净利润标准的尺码已全部售罄。',
    'All sizes that reach your minimum net profit are sold out.',
    '純利益の基準を満たすサイズはすべて売り切れです。',
  ],
  '설정한 판매량과 순수익 기준을 모두 넘는 사이즈예요.': [
    '以下尺码同时达到您设置的销量和净利润标准。',
    'These sizes reach both your minimum sales and your minimum net profit.',
    '設定した販売数と純利益の基準をどちらも満たすサイズです。',
  ],
  '수익 미달': ['利润不足', 'Profit too low', '利益不足'],
  '모델번호 없음': ['没有货号', 'No model no.', '品番なし'],
  제외: ['已排除', 'Excluded', '除外'],
  오류: ['错误', 'Error', 'エラー'],
  '매칭 후보 찾는 중': ['正在查找匹配候选', 'Finding matches', '候補を検索中'],
  '매칭 선택 대기': ['等待选择匹配', 'Choose a match', '候補の選択待ち'],
  '매칭 후보 없음': ['没有匹配候选', 'No matches found', '候補なし'],
  '맞는 상품 없음': ['没有匹配的商品', 'No match', '合う商品なし'],
  '매칭 실패': ['匹配失败', 'Matching failed', 'マッチング失敗'],

  // Brands
  '브랜드 설정': ['品牌设置', 'Brands', 'ブランド設定'],
  '자동 소싱에서 상품을 모을 때 써요. 쉼표나 줄바꿈으로 나눠 적어 주세요.': [
    '用于自动选品采集商品时。请用逗号或换行分隔。',
    'Used when auto sourcing collects products. Separate brands with commas or line breaks.',
    '自動リサーチで商品を集めるときに使います。コンマか改行で区切ってください。',
  ],
  '이 브랜드만 모으기 (비워 두면 모든 브랜드)': [
    '只采集这些品牌（留空则采集所有品牌）',
    'Collect only these brands (empty: all brands)',
    'このブランドだけ集める (空欄ならすべて)',
  ],
  '이 브랜드는 빼기': ['排除这些品牌', 'Exclude these brands', 'このブランドは除く'],
  '브랜드 설정을 저장했어요.': ['已保存品牌设置。', 'Brands saved.', 'ブランド設定を保存しました。'],
};
