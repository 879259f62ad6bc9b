import type { Words } from '../../i18n/words.ts';

/** What is told of a single product: in its row, under it and in the panel beside the table. */
export const DETAIL_WORDS: Words = {
  // Order and ticks
  정렬: ['排序', 'Sort', '並び順'],
  '수익 순위순': ['按利润排名', 'By profit', '利益順'],
  수집순: ['按采集顺序', 'As found', '収集順'],
  '모두 선택': ['全选', 'Select all', 'すべて選択'],
  '{s} 선택': ['选择{s}', 'Select {s}', '{s}を選択'],
  '선택 상품 조회': ['查询所选商品', 'Look up selected', '選択商品を検索'],
  '선택 상품 조회 ({n})': ['查询所选商品（{n}）', 'Look up selected ({n})', '選択商品を検索 ({n})'],
  '선택 상품 조회 중 ({n})': ['正在查询（{n}）', 'Looking up ({n})', '検索中 ({n})'],
  '자동 소싱 중에는 쓸 수 없어요. 중지한 뒤 눌러 주세요.': [
    '自动选品进行中无法使用。请停止后再点击。',
    'Not available while auto sourcing runs. Stop it first.',
    '自動リサーチ中は使えません。停止してから押してください。',
  ],
  '리스트에서 체크한 상품만 KREAM·POIZON 시세 비교까지 조회해요': [
    '只查询列表中勾选的商品，并比较KREAM、POIZON行情',
    'Looks up only the selected products, including their KREAM and POIZON prices',
    'リストでチェックした商品だけ、KREAM・POIZONの相場まで検索します',
  ],
  '조회를 시작했어요.': ['已开始查询。', 'Lookup started.', '検索を始めました。'],

  // Rank
  '{n}위': ['第{n}名', '#{n}', '{n}位'],
  '수익 순위 {n}위': ['利润排名第{n}', 'Profit rank #{n}', '利益順位 {n}位'],
  '수익 순위 {n}위 — {s} +{n}원': [
    '利润排名第{n} — {s} +₩{n}',
    'Profit rank #{n} — {s} +₩{n}',
    '利益順位 {n}位 — {s} +₩{n}',
  ],
  '수익 순위 {n}위 — {s} -{n}원': [
    '利润排名第{n} — {s} -₩{n}',
    'Profit rank #{n} — {s} -₩{n}',
    '利益順位 {n}位 — {s} -₩{n}',
  ],
  '수익 순위 {n}위 ({s} 기준)': [
    '利润排名第{n}（按{s}）',
    'Profit rank #{n} (by {s})',
    '利益順位 {n}位 ({s}基準)',
  ],
  '수익 순위 {n}위 — {s} +{n}원 ({s} 기준)': [
    '利润排名第{n} — {s} +₩{n}（按{s}）',
    'Profit rank #{n} — {s} +₩{n} (by {s})',
    '利益順位 {n}位 — {s} +₩{n} ({s}基準)',
  ],
  '수익 순위 {n}위 — {s} -{n}원 ({s} 기준)': [
    '利润排名第{n} — {s} -₩{n}（按{s}）',
    'Profit rank #{n} — {s} -₩{n} (by {s})',
    '利益順位 {n}位 — {s} -₩{n} ({s}基準)',
  ],
  '30일 약 {n}건': ['30天约{n}笔', '30 days: about {n}', '30日で約{n}件'],
  '30일 약 {n}건 ({s} 기준)': [
    '30天约{n}笔（按{s}）',
    '30 days: about {n} (by {s})',
    '30日で約{n}件 ({s}基準)',
  ],
  '사이즈별 마진·거래량': ['各尺码利润和成交量', 'profit and trades by size', 'サイズ別の利益・取引数'],
  '사이즈별 마진·상품 거래량': [
    '各尺码利润和商品成交量',
    'profit by size and total trades',
    'サイズ別の利益・商品の取引数',
  ],
  '상품 평균 마진·거래량': [
    '商品平均利润和成交量',
    'average profit and total trades',
    '商品の平均利益・取引数',
  ],

  // Sellers
  판매자: ['卖家', 'Seller', '販売者'],
  '판매자: {s} — {s}': ['卖家：{s} — {s}', 'Seller: {s} — {s}', '販売者: {s} — {s}'],
  '판매자: {s} — {s} ({s})': ['卖家：{s} — {s}（{s}）', 'Seller: {s} — {s} ({s})', '販売者: {s} — {s} ({s})'],
  '표시 없음': ['未标明', 'not shown', '表示なし'],
  정품: ['正品', 'Genuine', '正規品'],
  '정품 판매처': ['正品卖家', 'Authorized seller', '正規品の販売元'],
  일반: ['普通', 'Standard', '通常'],
  '일반 판매(확인할 이유 없음)': [
    '普通销售（无需确认）',
    'Standard seller (no need to check)',
    '通常の販売者 (確認の必要なし)',
  ],
  '확인 권장': ['建议确认', 'Check first', '確認推奨'],
  '정품 확인 권장': ['建议确认是否正品', 'Check authenticity before buying', '正規品か確認推奨'],
  주의: ['注意', 'Caution', '注意'],
  '주의(가품·가격 확인)': [
    '注意（确认真伪和价格）',
    'Caution (may be fake: check price too)',
    '注意 (偽物・価格を確認)',
  ],
  공식표기: ['标为官方', '"Official"', '公式表記'],
  '공식 표기(참고)': ['标为官方（参考）', 'Claims to be official (for reference)', '公式表記 (参考)'],
  미확인: ['未确认', 'Unverified', '未確認'],
  '판매자 미확인': ['卖家未确认', 'Unverified seller', '販売者未確認'],
  '해외/병행': ['海外/平行', 'Import', '海外/並行'],
  '해외직구·병행수입 표시': [
    '标有海外直购、平行进口',
    'Marked as overseas or parallel import',
    '海外直送・並行輸入の表示',
  ],
  '상세 화면에 해외직구·병행수입·구매대행 표시가 있어요': [
    '详情页标有海外直购、平行进口或代购',
    'The product page mentions overseas shipping, parallel import or a buying agent',
    '詳細画面に海外直送・並行輸入・購入代行の表示があります',
  ],
  '(참고용 표시예요. 정품·가품을 판정하지 않아요.)': [
    '（仅供参考。不判定真伪。）',
    "(For reference only. This doesn't verify authenticity.)",
    '(参考用の表示です。真贋は判定しません。)',
  ],

  // The malls that sell it
  '{n}곳 중 최저': ['{n}家中最低', 'best of {n}', '{n}か所で最安'],
  '같은 상품을 {n}곳에서 팔아요. 소싱처를 누르면 소싱 플랫폼별 가격과 바로가기가 떠요.': [
    '{n}家商城在卖同一商品。点击进货处可查看各家价格和链接。',
    'Malls selling this product: {n}. Click the mall to see all prices and links.',
    '同じ商品を{n}か所で販売しています。仕入れ先を押すと価格とリンクが出ます。',
  ],
  '눌러서 소싱 플랫폼별 가격과 바로가기 보기': [
    '点击查看各商城价格和链接',
    'Click to see prices and links by mall',
    '押すとモールごとの価格とリンクを表示',
  ],
  '추천 소싱처: {s} {n}원 — {n}곳 중 가장 싸요': [
    '推荐商城：{s} ₩{n} — {n}家中最便宜',
    'Best mall: {s} ₩{n} — cheapest of {n}',
    'おすすめ: {s} ₩{n} — {n}か所で最安',
  ],
  '(다음으로 싼 {s}보다 {n}원 저렴)': [
    '（比第二便宜的{s}低₩{n}）',
    ' (₩{n} cheaper than {s}, the next best)',
    '(次に安い{s}より₩{n}安い)',
  ],
  '매입가 칸을 누르면 소싱 플랫폼별 비교표가 열려요.': [
    '点击进货价可打开各商城对比表。',
    'Click the buy price to compare malls.',
    '仕入れ値を押すとモール別の比較表が開きます。',
  ],
  '{n}원 쌈(품절)': ['便宜₩{n}（售罄）', '₩{n} cheaper (sold out)', '₩{n}安い (売り切れ)'],
  '같은 상품 {n}곳 가격(싼 순)': [
    '{n}家商城的价格（从低到高）',
    'Prices by mall ({n}), cheapest first',
    '{n}か所の価格 (安い順)',
  ],
  '이 상품을 파는 곳': ['在售商城', 'Where to buy', 'この商品の販売元'],
  '다른 소싱 플랫폼에서 같은 모델번호를 아직 찾지 못했어요.': [
    '尚未在其他商城找到相同货号。',
    "This model no. hasn't been found at other malls yet.",
    '他のモールで同じ品番はまだ見つかっていません。',
  ],
  열기: ['打开', 'Open', '開く'],
  '{s} 상품 페이지를 소싱 플랫폼 창에 열어요': [
    '在商城窗口打开{s}的商品页',
    'Opens the product page at {s}',
    '{s}の商品ページを開きます',
  ],
  '매입가(최대혜택가)': [
    '进货价（最优惠价）',
    'Buy price (after all discounts)',
    '仕入れ値 (特典込み最安値)',
  ],
  판매가: ['售价', 'Sale price', '販売価格'],
  기준: ['依据', 'Based on', '基準'],
  추천보다: ['与推荐相比', 'vs. best', 'おすすめとの差'],
  추천: ['推荐', 'Best', 'おすすめ'],
  최대혜택가: ['最优惠价', 'After all discounts', '特典込み最安値'],
  '판매가(혜택가 확인 전)': [
    '售价（优惠价未确认）',
    'Sale price (discounts not checked yet)',
    '販売価格 (割引は未確認)',
  ],
  '전 사이즈 품절': ['全部尺码售罄', 'All sizes sold out', '全サイズ売り切れ'],
  '확인 전': ['未确认', 'Not checked', '未確認'],

  // Tables under a row
  '눌러서 이 상품 페이지 열기': [
    '点击打开该商品页面',
    "Click to open this product's page",
    '押すとこの商品のページを開きます',
  ],
  '{s} — 눌러서 이 상품 페이지 열기': [
    '{s} — 点击打开该商品页面',
    "{s} — click to open this product's page",
    '{s} — 押すとこの商品のページを開きます',
  ],
  '{s} — 눌러서 사이즈별 표 펼치기': [
    '{s} — 点击展开尺码表',
    '{s} — click to show sizes',
    '{s} — 押すとサイズ別の表を開く',
  ],
  '{s} — 눌러서 사이즈별 표 접기': [
    '{s} — 点击收起尺码表',
    '{s} — click to hide sizes',
    '{s} — 押すとサイズ別の表を閉じる',
  ],
  '{s} — 눌러서 표 펼치기': ['{s} — 点击展开表格', '{s} — click to open', '{s} — 押すと表を開く'],
  '{s} — 눌러서 표 접기': ['{s} — 点击收起表格', '{s} — click to close', '{s} — 押すと表を閉じる'],
  '눌러서 사이즈별 종합 표 펼치기(재고·KREAM·POIZON·순수익·30일 거래량)': [
    '点击展开尺码总表（库存、KREAM、POIZON、净利润、30天成交量）',
    'Click for the size table (stock, KREAM, POIZON, net profit, 30-day trades)',
    '押すとサイズ別の総合表を開く (在庫・KREAM・POIZON・純利益・30日の取引数)',
  ],
  '눌러서 사이즈별 종합 표 접기(재고·KREAM·POIZON·순수익·30일 거래량)': [
    '点击收起尺码总表（库存、KREAM、POIZON、净利润、30天成交量）',
    'Click to close the size table (stock, KREAM, POIZON, net profit, 30-day trades)',
    '押すとサイズ別の総合表を閉じる (在庫・KREAM・POIZON・純利益・30日の取引数)',
  ],
  '사이즈별 종합(재고 · KREAM · POIZON · 순수익 · 30일 거래량)': [
    '尺码总览（库存 · KREAM · POIZON · 净利润 · 30天成交量）',
    'By size (stock · KREAM · POIZON · net profit · 30-day trades)',
    'サイズ別総合 (在庫 · KREAM · POIZON · 純利益 · 30日の取引数)',
  ],
  '소싱처 사이즈별 재고': ['商城各尺码库存', 'Mall stock by size', 'モールのサイズ別在庫'],
  'KREAM 사이즈별 배송 방식 최저가': [
    'KREAM各尺码按配送方式的最低价',
    'Lowest KREAM asks by size and delivery',
    'KREAMのサイズ・配送方法別の最安値',
  ],
  'KREAM 사이즈별 즉시판매가': [
    'KREAM各尺码立即出售价',
    'KREAM instant sale prices by size',
    'KREAMのサイズ別即売価格',
  ],
  'POIZON 사이즈별 내 입찰가(중국 구매자 페이지 노출 보장)': [
    'POIZON各尺码我的挂单价（保证在中国买家页面展示）',
    'Your POIZON asks by size (shown to buyers in China)',
    'POIZONのサイズ別出品価格 (中国の購入ページに表示)',
  ],
  'KREAM 사이즈별 최근 거래 (최근 30일 건수)': [
    'KREAM各尺码最近成交（近30天笔数）',
    'Recent KREAM trades by size (last 30 days)',
    'KREAMのサイズ別の直近取引 (30日の件数)',
  ],
  'POIZON 사이즈별 최근 거래 내역': [
    'POIZON各尺码最近成交',
    'Recent POIZON trades by size',
    'POIZONのサイズ別の直近取引',
  ],
  '같은 상품 소싱처별 매입가 비교': ['各商城进货价对比', 'Buy prices by mall', 'モールごとの仕入れ値比較'],
  '접기 ✕': ['收起 ✕', 'Close ✕', '閉じる ✕'],
  '데이터 조회중': ['正在查询数据', 'Loading data', 'データを確認中'],
  '값을 읽지 못했어요.': ['无法读取数据。', "Couldn't read the data.", '値を読み取れませんでした。'],
  '{s} (접었다 다시 펼치면 다시 읽어요)': [
    '{s}（收起后再展开会重新读取）',
    '{s} (close and reopen to try again)',
    '{s} (閉じて開き直すと読み直します)',
  ],
  'KREAM 최근 체결 보기': ['查看KREAM最近成交', 'Recent KREAM trades', 'KREAMの直近取引を見る'],
  'POIZON 거래 내역 보기': ['查看POIZON成交记录', 'POIZON trade history', 'POIZONの取引履歴を見る'],

  빠른배송: ['快速配送', 'Fast', 'スピード配送'],
  '빠른배송 95점': ['快速配送95分', 'Fast, grade 95', 'スピード配送95点'],
  일반배송: ['普通配送', 'Standard', '通常配送'],
  해외배송: ['海外配送', 'Overseas', '海外配送'],
  '수익 기준': ['利润依据', 'Profit based on', '利益の基準'],
  '굵은 글자가 수익 계산에 쓰는 가격이에요(빠른배송 → 없으면 일반배송). 95점·해외배송은 참고용이라 계산에서 빼요.':
    [
      '粗体为计算利润所用的价格（快速配送 → 没有则用普通配送）。95分和海外配送仅供参考，不计入。',
      'Profit is based on the price in bold (fast delivery, or standard if there is none). Grade 95 and overseas are for reference only.',
      '太字が利益計算に使う価格です (スピード配送 → なければ通常配送)。95点・海外配送は参考用で計算に含みません。',
    ],
  '여기 최저가는 빠른배송 가격이에요(없으면 일반배송). 더 싼 95점·해외배송은 수익 계산에서 빼요.': [
    '此处的最低价为快速配送价格（没有则用普通配送）。更便宜的95分和海外配送不计入利润。',
    'The lowest prices here are for fast delivery (or standard if there is none). Cheaper grade 95 and overseas offers are left out of the profit.',
    'ここの最安値はスピード配送の価格です (なければ通常配送)。より安い95点・海外配送は利益計算に含みません。',
  ],
  '즉시판매가(구매 입찰 최고가)': [
    '立即出售价（最高买价）',
    'Instant sale price (highest bid)',
    '即売価格(最も高い買い希望)',
  ],
  '굵은 글자가 가장 비싸게 바로 팔 수 있는 사이즈예요.': [
    '粗体为能以最高价立即出售的尺码。',
    'Bold marks the size with the highest instant sale price.',
    '太字が最も高くすぐ売れるサイズです。',
  ],
  'KREAM 순수익': ['KREAM净利润', 'KREAM net profit', 'KREAM純利益'],
  'POIZON 순수익': ['POIZON净利润', 'POIZON net profit', 'POIZON純利益'],
  '재고 0 은 품절이에요.': ['库存0表示售罄。', 'Stock 0 means sold out.', '在庫0は売り切れです。'],
  '매입가 = 예상할인가 + 그 사이즈 옵션 추가 금액.': [
    '进货价 = 预计到手价 + 该尺码的加价。',
    'Buy price = expected price + extra charge for the size.',
    '仕入れ値 = 割引後価格 + そのサイズの追加金額。',
  ],
  '내 입찰가(중국 노출 보장)': [
    '我的挂单价（保证在中国展示）',
    'Your ask (shown in China)',
    '出品価格 (中国で表示)',
  ],
  'POIZON 판매 수수료를 뺀 값이에요.': [
    '已扣除POIZON销售手续费。',
    "After POIZON's selling fees.",
    'POIZONの販売手数料を引いた値です。',
  ],
  '순수익 계산 중이에요…': ['正在计算净利润…', 'Calculating net profit…', '純利益を計算中です…'],
  '순수익을 계산하지 못했어요.': [
    '无法计算净利润。',
    "Couldn't calculate the net profit.",
    '純利益を計算できませんでした。',
  ],
  '순수익은 예상할인가(최대혜택가) 기준이에요.': [
    '净利润按预计到手价（最优惠价）计算。',
    'Net profit is based on the expected price (after all discounts).',
    '純利益は割引後価格 (特典込み最安値) 基準です。',
  ],
  '예상할인가를 아직 확인하지 않아 판매가 기준 순수익이에요.': [
    '预计到手价尚未确认，净利润按售价计算。',
    "The expected price isn't known yet, so net profit is based on the sale price.",
    '割引後価格が未確認のため、販売価格基準の純利益です。',
  ],
  '옵션 추가 금액이 있는 사이즈는 더해서 계산했어요(+{s}).': [
    '有加价的尺码已计入加价（+{s}）。',
    'Extra charges for sizes are included (+{s}).',
    '追加金額のあるサイズは加えて計算しました (+{s})。',
  ],
  '{n}원~{n}원': ['₩{n}~₩{n}', '₩{n} to ₩{n}', '₩{n}~₩{n}'],

  'KREAM 상품 화면에 최근 체결 거래가 없어요.': [
    'KREAM商品页没有最近成交。',
    "KREAM's product page shows no recent trades.",
    'KREAMの商品画面に最近の取引はありません。',
  ],
  'POIZON 상세 창에 최근 거래 내역이 없어요.': [
    'POIZON详情窗口没有最近成交记录。',
    "POIZON's product window shows no recent trades.",
    'POIZONの詳細画面に最近の取引履歴はありません。',
  ],
  '사이즈별 최근 체결가와 최근 30일 거래 건수예요.': [
    '各尺码最近成交价和近30天成交笔数。',
    'The last price of each size and its trades in the last 30 days.',
    'サイズ別の直近価格と30日の取引件数です。',
  ],
  '사이즈별 최근 체결가예요(30일 거래 건수는 읽는 중). 총 거래량 {s}.': [
    '各尺码最近成交价（近30天笔数读取中）。总成交量{s}。',
    'The last price of each size (30-day trades are loading). Total trades: {s}.',
    'サイズ別の直近価格です (30日の件数は読み取り中)。総取引数{s}。',
  ],
  '사이즈별 최근 체결가예요(30일 거래 건수는 읽는 중).': [
    '各尺码最近成交价（近30天笔数读取中）。',
    'The last price of each size (30-day trades are loading).',
    'サイズ別の直近価格です (30日の件数は読み取り中)。',
  ],
  '총 거래량 {s}.': ['总成交量{s}。', 'Total trades: {s}.', '総取引数{s}。'],
  'POIZON 사이즈마다 마지막 거래와 최근 30일 판매(글로벌)예요.': [
    'POIZON各尺码的最后成交和近30天销量（全球）。',
    'The last trade of each size on POIZON and its worldwide sales in the last 30 days.',
    'POIZONのサイズごとの最後の取引と30日の販売 (グローバル) です。',
  ],
  'POIZON 판매자센터 상품 상세 창(전체 시장)에 보이는 최근 거래 {n}건이에요.': [
    'POIZON卖家中心详情窗口（全部市场）显示的最近{n}笔成交。',
    'Recent trades in the POIZON seller center, all markets: {n}.',
    'POIZON販売者センターの詳細画面 (全マーケット) に出る直近の取引{n}件です。',
  ],
  '최근 30일 글로벌 판매량 {s}.': [
    '近30天全球销量{s}。',
    'Worldwide sales in the last 30 days: {s}.',
    '30日のグローバル販売数{s}。',
  ],

  // The summary
  '매입처 재고': ['商城库存', 'Mall stock', '仕入れ先在庫'],
  '30일 글로벌': ['30天全球', '30 d, world', '30日グローバル'],
  '30일 한국': ['30天韩国', '30 d, Korea', '30日韓国'],
  'KREAM 총 거래 {s}': ['KREAM总成交{s}', 'KREAM total: {s}', 'KREAM総取引{s}'],
  '최근 30일 {n}건': ['近30天{n}笔', 'last 30 days: {n}', '30日で{n}件'],
  '최근 30일 약 {n}건': ['近30天约{n}笔', 'last 30 days: about {n}', '30日で約{n}件'],
  'POIZON 최근 30일 전체 {s}': ['POIZON近30天全部{s}', 'POIZON, last 30 days: {s}', 'POIZON直近30日 全体{s}'],
  '한국(현지) 판매자 {s}': ['韩国（当地）卖家{s}', 'sellers in Korea: {s}', '韓国 (現地) 販売者{s}'],
  '약 {n}건': ['约{n}笔', '~{n}', '約{n}件'],
  '표본 {n}건': ['样本{n}笔', 'sample of {n}', 'サンプル{n}件'],
  '{s} 조회 중…': ['正在查询{s}…', 'Loading {s}…', '{s}を確認中…'],
  '사이즈별 값을 읽는 중이에요…': [
    '正在读取各尺码数据…',
    'Loading data by size…',
    'サイズ別の値を読み取り中です…',
  ],
  'KREAM 사이즈별 가격': ['KREAM各尺码价格', 'KREAM prices by size', 'KREAMのサイズ別価格'],
  'POIZON 사이즈별 노출가': ['POIZON各尺码展示价', 'POIZON prices by size', 'POIZONのサイズ別表示価格'],
  '사이즈별 30일 거래량': ['各尺码30天成交量', '30-day trades by size', 'サイズ別の30日取引数'],
  '사이즈별 순수익': ['各尺码净利润', 'net profit by size', 'サイズ別の純利益'],
  'KREAM 사이즈별 가격을 읽지 못했어요.': [
    '无法读取KREAM各尺码价格。',
    "Couldn't read KREAM prices by size.",
    'KREAMのサイズ別価格を読み取れませんでした。',
  ],
  'POIZON 사이즈별 노출가를 읽지 못했어요.': [
    '无法读取POIZON各尺码展示价。',
    "Couldn't read POIZON prices by size.",
    'POIZONのサイズ別表示価格を読み取れませんでした。',
  ],
  '사이즈별 재고를 읽지 못했어요.': [
    '无法读取各尺码库存。',
    "Couldn't read the stock by size.",
    'サイズ別在庫を読み取れませんでした。',
  ],
  '사이즈별 30일 거래량을 읽지 못했어요.': [
    '无法读取各尺码30天成交量。',
    "Couldn't read the 30-day trades by size.",
    'サイズ別の30日取引数を読み取れませんでした。',
  ],

  // The panel
  '상태:': ['状态：', 'Status:', '状態:'],
  '수집 중인 상품이 여기에 보여요': [
    '正在采集的商品会显示在这里',
    'The product being collected appears here',
    '収集中の商品がここに表示されます',
  ],
  실시간: ['实时', 'Live', 'リアルタイム'],
  '실시간 보기': ['查看实时', 'Back to live', 'リアルタイム表示'],
  '최대혜택가 기준': ['按最优惠价', 'after all discounts', '特典込み最安値で計算'],
  '판매가 기준(1차 통과 상품은 최대혜택가로 다시 계산)': [
    '按售价（通过初筛的商品按最优惠价重新计算）',
    'by sale price (recalculated after all discounts once it passes the first check)',
    '販売価格で計算 (1次通過の商品は特典込み最安値で再計算)',
  ],
  'KREAM 최저가가 없어 즉시판매가 기준': [
    'KREAM没有最低价，按立即出售价',
    'no KREAM asks, so by instant sale price',
    'KREAMの最安値がないため即売価格で計算',
  ],
  'POIZON 노출가가 없어 30일 평균가로 계산': [
    'POIZON没有展示价，按30天均价计算',
    'no price shown on POIZON, so by 30-day average',
    'POIZONの表示価格がないため30日平均で計算',
  ],
  'KREAM 같은 품번 여러 개 → {s}': [
    'KREAM有多个相同货号 → {s}',
    'KREAM has several with this model no. → {s}',
    'KREAMに同じ品番が複数 → {s}',
  ],
  'POIZON 같은 품번 여러 개 → {s}': [
    'POIZON有多个相同货号 → {s}',
    'POIZON has several with this model no. → {s}',
    'POIZONに同じ品番が複数 → {s}',
  ],
  '확정 매칭': ['已确认匹配', 'confirmed match', '確定マッチング'],
  '내가 고른 상품': ['我选择的商品', 'your choice', '自分で選んだ商品'],
  '일반 모델로 계산(매칭 확인 필요)': [
    '按普通款计算（需确认匹配）',
    'calculated as the standard model (please check the match)',
    '通常モデルで計算 (マッチングの確認が必要)',
  ],

  // Matching
  'KREAM 매칭 상품 선택 — KREAM "{s}" 검색 결과': [
    '选择KREAM匹配商品 — KREAM“{s}”的搜索结果',
    'Choose the KREAM match — KREAM results for "{s}"',
    'KREAMの商品を選択 — KREAM「{s}」の検索結果',
  ],
  'POIZON 매칭 상품 선택 — POIZON "{s}" 검색 결과': [
    '选择POIZON匹配商品 — POIZON“{s}”的搜索结果',
    'Choose the POIZON match — POIZON results for "{s}"',
    'POIZONの商品を選択 — POIZON「{s}」の検索結果',
  ],
  'POIZON 매칭 상품 선택 — 색상: {s}': [
    '选择POIZON匹配商品 — 颜色：{s}',
    'Choose the POIZON match — color: {s}',
    'POIZONの商品を選択 — カラー: {s}',
  ],
  '고른 상품의 모델번호를 읽고 매칭하는 중…': [
    '正在读取所选商品的货号并匹配…',
    'Reading the model no. of your choice and matching…',
    '選んだ商品の品番を読み取り、マッチング中…',
  ],
  '맞는 상품 없음으로 표시하는 중…': [
    '正在标记为没有匹配的商品…',
    'Marking as no match…',
    '合う商品なしとして記録中…',
  ],
  '매칭하지 못했어요.': ['匹配失败。', "Couldn't match it.", 'マッチングできませんでした。'],
  '매칭했어요.': ['已匹配。', 'Matched.', 'マッチングしました。'],
  '다시 확인해요.': ['正在重新查看。', 'Checking again.', 'もう一度確認します。'],
  '고른 상품으로 다시 확인해요…': [
    '正在按所选商品重新查看…',
    'Checking again with your choice…',
    '選んだ商品で確認し直しています…',
  ],
  '맞는 상품을 골라 주세요. 고른 상품으로 다시 확인해요.': [
    '请选择匹配的商品。将按所选商品重新查看。',
    'Choose the matching product. It will then be checked again.',
    '合う商品を選んでください。選んだ商品で確認し直します。',
  ],
  '상품 없음 — KREAM에서 같은 이름의 상품을 찾지 못했어요. 이름을 줄이거나(예: 브랜드 + 핵심 단어) 모델번호를 직접 입력해 주세요.':
    [
      '没有商品 — 在KREAM上找不到同名商品。请缩短名称（如：品牌 + 关键词）或直接输入货号。',
      'Not found — KREAM has no product with this name. Shorten the name (for example brand + keyword) or enter the model no.',
      '商品なし — KREAMで同じ名前の商品が見つかりませんでした。名前を短くするか (例: ブランド + キーワード)、品番を直接入力してください。',
    ],
  'POIZON 검색 결과가 없어요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.': [
    'POIZON没有搜索结果。点击[POIZON没有]则只查看KREAM。',
    'No results on POIZON. Click [Not on POIZON] to check KREAM only.',
    'POIZONの検索結果がありません。[POIZONになし]を押すとKREAMだけ確認します。',
  ],
};
