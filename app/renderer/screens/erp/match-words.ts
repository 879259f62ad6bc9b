/** The matching of sales with the ledger. */
import type { Words } from '../../i18n/words.ts';

/**
 * Korean texts of the matching, as keys, with their Chinese, English and Japanese forms in that
 * order. The slots {n} and {s} have no names, so a translation names them in the order of its key:
 * in the line on orders read in part, the total comes first and the number read second. Match.ts
 * builds its messages from parts, and a key here is such a part with its slots open, so both must
 * change together. The parts are joined without a space, which is why some English forms in
 * brackets begin with one: "KREAM sales: 75" is followed directly by " (including partner: 20)".
 */
export const WORDS: Words = {
  연동하기: ['同步销售', 'Match sales', '販売と照合'],
  'KREAM 판매내역(판매내역 관리)과 지금 걸린 입찰·보관판매(일반·보관판매 관리)로 상태와 입찰가를 맞춰요. 모델번호·사이즈가 같으면 먼저 산 상품부터. KREAM·POIZON 개인·입점(판매자센터) 계정을 모두 읽어요.':
    [
      '根据KREAM销售记录和当前的卖单、寄售来更新状态与挂单价。货号和尺码相同时，从先买的商品开始。会读取KREAM、POIZON的个人和商家账号。',
      'Updates status and ask by matching your KREAM sales history with your current asks and stored sales. For the same model no. and size, the earliest purchase comes first. Reads your personal and partner accounts on KREAM and POIZON.',
      'KREAMの販売履歴と現在の出品・保管販売から、状態と出品価格を合わせます。品番とサイズが同じなら先に仕入れた商品から。KREAM・POIZONの個人・出店アカウントをすべて読み込みます。',
    ],

  // While it reads
  'KREAM 판매내역·입찰 목록과 POIZON 주문을 연동하는 중… (POIZON 은 새 주문만 읽어요. 처음 한 번은 1분 안팎)':
    [
      '正在同步KREAM销售记录、卖单和POIZON订单…（POIZON只读取新订单，首次约需1分钟）',
      'Matching your KREAM sales and asks and your POIZON orders… (only new POIZON orders are read. The first time takes about a minute)',
      'KREAMの販売履歴・出品一覧とPOIZONの注文を照合中…(POIZONは新しい注文だけ読み込みます。初回は1分ほど)',
    ],
  'KREAM 판매 내역(일반 종료·보관판매 정산완료) 최신 쪽 읽는 중…': [
    '正在读取KREAM最新的销售记录…',
    'Reading your latest KREAM sales…',
    'KREAMの最新の販売履歴を読み込み中…',
  ],
  'KREAM 판매자센터(입점) 주문별 정산 내역 읽는 중…': [
    '正在读取KREAM卖家中心的订单结算…',
    'Reading KREAM seller center payouts (partner)…',
    'KREAM販売者センター(出店)の精算履歴を読み込み中…',
  ],
  'POIZON 판매자센터 지금 입찰 읽는 중… ({s})': [
    '正在读取POIZON的当前卖单…（{s}）',
    'Reading your current POIZON asks… ({s})',
    'POIZONの現在の出品を読み込み中…({s})',
  ],
  '일반 배송': ['普通配送', 'standard shipping', '通常配送'],
  '하자 상품': ['瑕疵商品', 'items with defects', '訳あり商品'],
  '{s} {n}/{n}쪽': ['{s} 第{n}/{n}页', '{s}, page {n} of {n}', '{s} {n}/{n}ページ'],
  'POIZON 판매자센터 새 주문만 읽는 중… {n}건 (이미 읽은 주문이 나오면 멈춰요)': [
    '正在读取POIZON的新订单…{n}笔（遇到已读订单即停止）',
    'Reading new POIZON orders only… {n} (stops at orders already read)',
    'POIZONの新しい注文だけ読み込み中…{n}件(既読の注文が出たら止まります)',
  ],
  'POIZON 판매자센터 주문 읽는 중… {n}건 (처음 한 번은 끝까지 읽어요)': [
    '正在读取POIZON订单…{n}笔（首次会读取全部）',
    'Reading your POIZON orders… {n} (all of them the first time)',
    'POIZONの注文を読み込み中…{n}件(初回は最後まで読み込みます)',
  ],
  'POIZON 판매자센터 주문 읽는 중… {n} / {n}건 (처음 한 번은 끝까지 읽어요)': [
    '正在读取POIZON订单…{n} / {n}笔（首次会读取全部）',
    'Reading your POIZON orders… {n} / {n} (all of them the first time)',
    'POIZONの注文を読み込み中…{n} / {n}件(初回は最後まで読み込みます)',
  ],
  '상품 이미지 찾는 중… {s}': [
    '正在查找商品图片… {s}',
    'Looking for product pictures… {s}',
    '商品画像を検索中… {s}',
  ],

  // What is missing
  'KREAM 판매자센터(입점) 로그인이 풀려 있어 입점 판매내역은 빼고 맞췄어요': [
    'KREAM卖家中心的登录已失效，未包含商家销售记录',
    'without partner sales: you are logged out of the KREAM seller center',
    'KREAM販売者センター(出店)のログインが切れているため、出店の販売履歴を除いて照合しました',
  ],
  'KREAM 입점 판매내역': ['KREAM商家销售记录', 'KREAM partner sales', 'KREAM出店の販売履歴'],
  'KREAM 입점 입찰 목록': ['KREAM商家卖单', 'KREAM partner asks', 'KREAM出店の出品一覧'],
  '읽지 못했어요': ['无法读取', "couldn't be read", '読み取れませんでした'],
  '전에 읽은 내역으로 맞췄어요': [
    '已使用之前读取的记录',
    'matched with what was read before',
    '以前に読み込んだ履歴で照合しました',
  ],
  'KREAM 판매내역은 전에 읽은 것으로 맞췄어요.': [
    'KREAM销售记录使用了之前读取的内容。',
    'KREAM sales were matched with what was read before.',
    'KREAMの販売履歴は以前に読み込んだもので照合しました。',
  ],
  '다른 KREAM 작업이 끝난 뒤에 다시 눌러 주세요.': [
    '请在其他KREAM任务结束后重试。',
    'Please try again when the other KREAM task is finished.',
    '他のKREAMの作業が終わってからもう一度お試しください。',
  ],
  'KREAM 판매내역을 아직 다 읽지 못했어요. 한 번 더 누르면 이어서 읽어요.': [
    'KREAM销售记录尚未全部读取，再点击一次即可继续。',
    'Not all KREAM sales have been read yet. Click again to continue.',
    'KREAMの販売履歴をまだすべて読み込んでいません。もう一度押すと続きを読み込みます。',
  ],
  'KREAM 판매내역을 새로 읽지 못했어요.': [
    '未能读取最新的KREAM销售记录。',
    "Couldn't read your latest KREAM sales.",
    'KREAMの最新の販売履歴を読み込めませんでした。',
  ],
  'POIZON 입점': ['POIZON商家', 'POIZON partner', 'POIZON出店'],
  'POIZON 주문 {n}건 중 {n}건만 읽었어요': [
    'POIZON的{n}笔订单中仅读取了{n}笔',
    'POIZON orders: {n}, only {n} read',
    'POIZONの注文{n}件のうち{n}件だけ読み込みました',
  ],
  'POIZON 입점 주문 {n}건 중 {n}건만 읽었어요': [
    'POIZON商家的{n}笔订单中仅读取了{n}笔',
    'POIZON partner orders: {n}, only {n} read',
    'POIZON出店の注文{n}件のうち{n}件だけ読み込みました',
  ],

  // What was read
  'KREAM 판매내역 {n}건': ['KREAM销售{n}笔', 'KREAM sales: {n}', 'KREAMの販売{n}件'],
  '(입점 {n}건 포함)': ['（含商家{n}笔）', ' (including partner: {n})', '(出店{n}件を含む)'],
  'POIZON 주문 {n}건': ['POIZON订单{n}笔', 'POIZON orders: {n}', 'POIZONの注文{n}件'],
  '(새로 읽은 {n}건 + 전에 읽어 둔 주문)': [
    '（新读取{n}笔 + 之前读取的订单）',
    ' ({n} new, plus orders read before)',
    '(新たに読み込んだ{n}件 + 以前に読み込んだ注文)',
  ],
  'KREAM 입찰 목록 {n}건': ['KREAM卖单{n}笔', 'KREAM asks: {n}', 'KREAMの出品{n}件'],
  '(마지막으로 읽은 때 {n}분 전)': ['（{n}分钟前读取）', ' (last read {n} min ago)', '({n}分前に読み込み)'],
  '(마지막으로 읽은 때 없음)': ['（尚未读取）', ' (never read)', '(まだ読み込んでいません)'],

  // What would change
  '· 판매완료로: {n}개 (판매가·실제 수수료·판매일·택배 정보 입력)': [
    '· 改为已售出：{n}件（填写售价、实际手续费、销售日、快递信息）',
    '· To sold: {n} (with price, actual fee, date and courier)',
    '· 販売済みへ: {n}点(販売価格・実際の手数料・販売日・配送情報を入力)',
  ],
  '· 판매완료로: 최대 {n}개 (판매가·실제 수수료·판매일·택배 정보 입력)': [
    '· 改为已售出：最多{n}件（填写售价、实际手续费、销售日、快递信息）',
    '· To sold: up to {n} (with price, actual fee, date and courier)',
    '· 販売済みへ: 最大{n}点(販売価格・実際の手数料・販売日・配送情報を入力)',
  ],
  '· 판매완료 배송으로: {n}개 (POIZON 에 보내 검수 중)': [
    '· 改为已售配送中：{n}件（已寄往POIZON验货）',
    '· To sold, in transit: {n} (at POIZON for inspection)',
    '· 販売済み・配送中へ: {n}点(POIZONで検品中)',
  ],
  '· 취소·반품 → 반품(돌아오는 중): {n}개': [
    '· 取消、退货 → 退货（返回中）：{n}件',
    '· Canceled or returned → returning: {n}',
    '· 取消・返品 → 返品(戻り中): {n}点',
  ],
  '· 보관판매로(KREAM·POIZON): {n}개': [
    '· 改为寄售（KREAM、POIZON）：{n}件',
    '· To stored sales (KREAM and POIZON): {n}',
    '· 保管販売へ(KREAM・POIZON): {n}点',
  ],
  '· 입찰중으로(KREAM·POIZON): {n}개': [
    '· 改为挂单中（KREAM、POIZON）：{n}件',
    '· To asks (KREAM and POIZON): {n}',
    '· 出品中へ(KREAM・POIZON): {n}点',
  ],
  '· 지금 입찰가 적기: {n}개': [
    '· 填写当前挂单价：{n}件',
    '· Current asks to enter: {n}',
    '· 現在の出品価格を記入: {n}点',
  ],
  '모델번호·사이즈가 같은 상품 중 먼저 산 것부터 맞춰요.': [
    '货号和尺码相同的商品从先买的开始匹配。',
    'For the same model no. and size, the earliest purchase is matched first.',
    '品番とサイズが同じ商品は、先に仕入れたものから照合します。',
  ],
  '적용할까요?': ['要应用吗？', 'Apply the changes?', '適用しますか?'],
  '장부에서 짝을 못 찾은 판매 {n}건(같은 모델번호·사이즈의 판매 전 매입이 장부에 없어요). 최근 것:': [
    '账本中找不到对应进货的销售{n}笔（账本中没有相同货号、尺码且早于销售的进货）。最近的：',
    'Sales without a matching purchase in your ledger: {n} (no purchase of the same model no. and size before the sale). Most recent:',
    '帳簿に対応する仕入れがない販売{n}件(同じ品番・サイズの販売前の仕入れが帳簿にありません)。最近のもの:',
  ],

  // How it ends
  '바꿀 상품이 없어요.': ['没有需要更改的商品。', 'Nothing to change.', '変更する商品がありません。'],
  '판매내역 관리에서 먼저 조회해 주세요.': [
    '请先在[销售记录]中查询。',
    'Please load your sales under [Sales history] first.',
    '先に[販売履歴]で照会してください。',
  ],
  '적용하지 않았어요.': ['未应用。', 'No changes applied.', '適用しませんでした。'],
  '맞춰 보지 못했어요.': ['未能匹配。', "Couldn't match your sales.", '照合できませんでした。'],
  '반영하지 못했어요.': ['未能应用。', "Couldn't apply the changes.", '反映できませんでした。'],
  '판매완료 {n}개 · 판매완료 배송 {n}개 · 보관판매 {n}개 · 입찰중 {n}개로 맞추고 입찰가 {n}개를 적었어요.': [
    '已更新：已售出{n}件 · 已售配送中{n}件 · 寄售{n}件 · 挂单中{n}件，并填写了{n}件的挂单价。',
    'Updated: sold {n} · in transit {n} · stored sales {n} · asks {n}. Ask prices entered: {n}.',
    '販売済み{n}点 · 配送中{n}点 · 保管販売{n}点 · 出品中{n}点に合わせ、出品価格{n}点を記入しました。',
  ],
  "취소·반품된 판매 {n}개는 '반품(돌아오는 중)'으로 바꿨어요.": [
    '已将取消或退货的{n}件改为“退货（返回中）”。',
    'Canceled or returned sales changed to "Returning": {n}.',
    '取消・返品された販売{n}点は「返品(戻り中)」に変更しました。',
  ],
  '장부에서 짝을 못 찾은 판매 {n}건(장부에 없는 매입이에요)': [
    '账本中找不到对应进货的销售{n}笔（进货不在账本中）',
    'Sales without a matching purchase in your ledger: {n}',
    '帳簿に対応する仕入れがない販売{n}件(帳簿にない仕入れです)',
  ],

  // Beside the books in the menu, and told by the system
  '연동 중…': ['同步中…', 'Matching…', '照合中…'],
  '연동 확인 대기': ['等待确认', 'waiting for you', '確認待ち'],
  '연동 반영 중…': ['应用中…', 'Applying…', '反映中…'],
  '연동 완료': ['同步完成', 'matched', '照合完了'],
  '연동 확인': ['请确认同步', 'please check', '照合を確認'],
  '연동 미리 보기가 끝났어요.': [
    '同步预览已完成。',
    'The preview of matched sales is ready.',
    '照合のプレビューが終わりました。',
  ],
  '바뀔 내용을 확인해 주세요.': [
    '请确认将要更改的内容。',
    'Please review the changes.',
    '変更内容を確認してください。',
  ],
  '연동하지 못했어요.': ['未能同步。', "Couldn't match your sales.", '照合できませんでした。'],
  '연동을 반영하지 못했어요.': [
    '未能应用同步结果。',
    "Couldn't apply the matched sales.",
    '照合結果を反映できませんでした。',
  ],
  '판매의 일부만 장부에 반영했어요.': [
    '仅部分销售已应用到账本。',
    'Only some of the sales were applied to your ledger.',
    '販売の一部だけ帳簿に反映しました。',
  ],
  '다시 연동하면 나머지도 맞춰요.': [
    '再次同步即可处理其余部分。',
    'Match again to apply the rest.',
    'もう一度照合すると残りも合わせます。',
  ],
  '연동이 끝났어요. 판매완료 {n}개 등을 반영했어요.': [
    '同步已完成。已应用{n}件已售出等更改。',
    'Matching finished. Sold items updated: {n}.',
    '照合が終わりました。販売済み{n}点などを反映しました。',
  ],

  // Sizes
  '사이즈 확인이 필요해요': ['需要确认尺码', 'Please check the sizes', 'サイズの確認が必要です'],
  '같은 상품인데 사이즈 표기가 달라 연동하지 못한 판매예요.': [
    '这些销售的商品相同，但尺码写法不同，未能同步。',
    "These sales couldn't be matched because the same product has its size written differently.",
    '同じ商品なのにサイズの表記が違い、照合できなかった販売です。',
  ],
  '같은 사이즈면 [같아요]를 눌러 주세요.': [
    '如果尺码相同，请点击[相同]。',
    'If the sizes are the same, click [Same].',
    '同じサイズなら[同じ]を押してください。',
  ],
  '답은 다음 연동부터 써요.': [
    '答案从下次同步起生效。',
    'Your answers apply from the next match.',
    '回答は次の照合から使います。',
  ],
  '장부 {s} ↔ {s} 판매 {s}': [
    '账本 {s} ↔ {s}销售 {s}',
    'Ledger {s} ↔ {s} sale {s}',
    '帳簿 {s} ↔ {s}の販売 {s}',
  ],
  '({n}건)': ['（{n}笔）', '(sales: {n})', '({n}件)'],
  같아요: ['相同', 'Same', '同じ'],
  달라요: ['不同', 'Different', '違う'],
  '저장하고 다시 연동': ['保存并重新同步', 'Save and match again', '保存してもう一度照合'],
  '[같아요] 또는 [달라요]를 하나 이상 골라 주세요.': [
    '请至少选择一个[相同]或[不同]。',
    'Please choose [Same] or [Different] at least once.',
    '[同じ]か[違う]を1つ以上選んでください。',
  ],
};
