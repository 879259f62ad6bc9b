/*
 * Holds the Korean sentences for working with asks and stored goods, from table headings and input
 * checks to the outcome of a deletion, an instant sale or a new ask, with their translations. It
 * is data alone: nothing here runs, and the Words type is imported only to have the table's shape
 * checked. The entries follow the course of the work, so a question, its progress line and its
 * result mostly stand close together. {n} marks a number and {s} a piece of text, and both must
 * survive in the translations.
 */
import type { Words } from '../../i18n/words.ts';

/**
 * Some sentences come twice, with and without the full stop, because one form is a fragment:
 * '{n}건을 바로 적용하는 중이에요' gives 'changing now: {n}', while the form with the stop gives 'Changing
 * now: {n}.'. Change both together. A label in square brackets has to match the translated button,
 * as [상품 조회] becomes [Look up] and the entry '상품 조회' is 'Look up'. Translations are not unique:
 * '판매대기' and '경쟁 대기' are both 'Waiting' in English, so a translation can't be traced back to its
 * key. Amounts written out, such as 20,000, are plain text and don't follow a changed limit.
 */
export const WORDS: Words = {
  // The screens
  '최저가 경쟁을 켠 입찰은 10분마다 최저가를 확인해 가격을 바꿔요.': [
    '开启抢最低价的卖单每10分钟核对一次最低价并调整价格。',
    'Asks with [Compete] on are repriced against the lowest ask every 10 minutes.',
    '最安値競争をオンにした出品は、10分ごとに最安値を確認して価格を変えます。',
  ],
  '보관 상품은 빠른배송(95점 상품은 95점) 최저가와 경쟁해요.': [
    '寄售商品与快速配送（95分商品与95分）的最低价竞争。',
    'Stored goods compete with the lowest fast-delivery ask (grade 95 with grade 95).',
    '保管商品はスピード配送(95点の商品は95点)の最安値と競います。',
  ],
  '최저가 경쟁을 켜면 10분마다 확인해 가격을 바꿔요.': [
    '开启抢最低价后，每10分钟核对并调整价格。',
    'With [Compete] on, prices are checked and changed every 10 minutes.',
    '最安値競争をオンにすると、10分ごとに確認して価格を変えます。',
  ],
  '판매자센터 입찰 내역을 1분마다 읽어 최저가를 확인해요.': [
    '每分钟读取卖家中心的卖单并核对最低价。',
    'Your seller center asks are read every minute to check the lowest ask.',
    '販売者センターの出品を1分ごとに読み込み、最安値を確認します。',
  ],
  '판매자센터 입찰 내역을 1분마다 읽어 빠른배송(95점) 최저가를 확인해요.': [
    '每分钟读取卖家中心的卖单，并核对快速配送（95分）的最低价。',
    'Your seller center asks are read every minute to check the lowest fast-delivery (grade 95) ask.',
    '販売者センターの出品を1分ごとに読み込み、スピード配送(95点)の最安値を確認します。',
  ],
  '최저가 경쟁을 켜면 10분마다 가격을 바꿔요.': [
    '开启抢最低价后，每10分钟调整价格。',
    'With [Compete] on, prices are changed every 10 minutes.',
    '最安値競争をオンにすると、10分ごとに価格を変えます。',
  ],
  'KREAM 판매자센터 입찰 목록을 불러오는 중…': [
    '正在读取KREAM卖家中心的卖单…',
    'Loading your KREAM seller center asks…',
    'KREAM販売者センターの出品を読み込み中…',
  ],
  'KREAM 판매 입찰을 불러오는 중…': [
    '正在读取KREAM卖单…',
    'Loading your KREAM asks…',
    'KREAMの出品を読み込み中…',
  ],
  'KREAM 보관판매 목록을 불러오는 중…': [
    '正在读取KREAM寄售商品…',
    'Loading your KREAM stored sales…',
    'KREAMの保管販売を読み込み中…',
  ],
  동기화: ['同步', 'Sync', '同期'],
  '동기화 중…': ['正在同步…', 'Syncing…', '同期中…'],
  '동기화했어요.': ['已同步。', 'Synced.', '同期しました。'],
  '전체 목록을 처음부터 다시 읽는 중…': [
    '正在从头读取全部列表…',
    'Reloading the whole list…',
    '一覧全体を最初から読み込み中…',
  ],
  상품명·모델번호·사이즈: ['商品名、货号、尺码', 'Name, model no. or size', '商品名・品番・サイズ'],
  '고른 브랜드·검색어에 맞는 입찰이 없어요.': [
    '没有符合所选品牌和搜索词的卖单。',
    'No asks match this brand and search.',
    '選んだブランド・検索語に合う出品がありません。',
  ],
  '선택 저장 {n}': ['保存所选 {n}', 'Save selected {n}', '選択を保存 {n}'],
  '선택 삭제 {n}': ['删除所选 {n}', 'Delete selected {n}', '選択を削除 {n}'],
  '선택 지우기 {n}': ['撤下所选 {n}', 'Take down selected {n}', '選択を取り下げ {n}'],
  '판매 입찰': ['卖单', 'Asks', '出品'],
  '보관 상품': ['寄售商品', 'Stored goods', '保管商品'],
  '보관 판매 입찰': ['寄售卖单', 'Stored asks', '保管販売の出品'],
  '판매 입찰 {n} / {n}건': ['卖单{n} / {n}件', 'Asks {n} / {n}', '出品{n} / {n}件'],
  '보관 상품 {n}건': ['寄售商品{n}件', 'Stored goods {n}', '保管商品{n}件'],
  '보관 상품 {n} / {n}건': ['寄售商品{n} / {n}件', 'Stored goods {n} / {n}', '保管商品{n} / {n}件'],
  '보관 판매 입찰 {n}건': ['寄售卖单{n}件', 'Stored asks {n}', '保管販売の出品{n}件'],
  '보관 판매 입찰 {n} / {n}건': ['寄售卖单{n} / {n}件', 'Stored asks {n} / {n}', '保管販売の出品{n} / {n}件'],
  '바꿀 차례 {n}건': ['待调价{n}件', 'to reprice {n}', '変更待ち{n}件'],
  '최저가 경쟁 ON {n}건': ['抢最低价 ON {n}件', 'competing {n}', '最安値競争ON {n}件'],
  '변경 실패 {n}건': ['修改失败{n}件', 'not changed {n}', '変更失敗{n}件'],

  // The table
  '보이는 입찰 모두 선택': ['选择所有显示的卖单', 'Select all asks shown', '表示中の出品をすべて選択'],
  '이 입찰 선택': ['选择此卖单', 'Select this ask', 'この出品を選択'],
  '최근 거래': ['最近成交', 'Last trades', '最近の取引'],
  '내 입찰': ['我的卖单', 'My ask', '自分の出品'],
  '내 입찰가': ['我的挂单价', 'My ask', '出品価格'],
  입찰가: ['挂单价', 'Ask', '出品価格'],
  정산가: ['结算价', 'Payout', '精算額'],
  추천가: ['推荐价', 'Suggested', 'おすすめ'],
  // The amount comes first: where there is no room for all of it, only words are cut.
  '추천가 시 {n}원': ['₩{n} 按推荐价', '₩{n} if used', '₩{n} 変更後'],
  '최저가 자동 경쟁': ['自动抢最低价', 'Compete for the lowest ask', '最安値の自動競争'],
  하한가: ['最低限价', 'Floor', '下限'],
  상한가: ['最高限价', 'Ceiling', '上限'],
  '20,000 이상': ['20,000以上', '20,000+', '20,000以上'],
  '가격 단위': ['调价单位', 'Step', '価格単位'],
  '최저가 경쟁': ['抢最低价', 'Compete', '最安値競争'],
  '95점': ['95分', 'Grade 95', '95点'],
  유지: ['保持', 'Keep', '維持'],
  '약 {n}건': ['约{n}笔', '~{n}', '約{n}件'],
  '빠른배송 체결': ['快速配送成交', 'Sold with fast delivery', 'スピード配送での取引'],
  넣기: ['填入', 'Use', '入力'],
  '추천가를 내 입찰가 칸에 넣어요.': [
    '将推荐价填入我的挂单价。',
    'Enters the suggested price as your ask.',
    'おすすめ価格を出品価格の欄に入れます。',
  ],
  '[저장]을 누르면 바꿔요.': [
    '点击[保存]后生效。',
    'Click [Save] to apply it.',
    '[保存]を押すと変わります。',
  ],
  '자동 {n}원': ['自动 ₩{n}', 'auto ₩{n}', '自動 ₩{n}'],
  '순번 {n}': ['第{n}位', '#{n}', '{n}番目'],
  판매대기: ['待上架', 'Waiting', '販売待ち'],
  '판매 중': ['出售中', 'On sale', '販売中'],
  '판매 희망가': ['挂单价', 'Ask', '出品価格'],
  '지금 걸린 판매 입찰이 없어요.': [
    '目前没有卖单。',
    'You have no ask right now.',
    '現在の出品はありません。',
  ],
  '가격을 넣고 [저장]하면 판매 입찰을 걸어요.': [
    '填入价格并点击[保存]即可上架。',
    'Enter a price and click [Save] to place an ask.',
    '価格を入れて[保存]すると出品します。',
  ],
  '지금 걸린 판매 입찰이 없어요(지난 입찰가 {n}원). 가격을 넣고 [저장]하면 판매 입찰을 걸어요.': [
    '目前没有卖单（上次挂单价₩{n}）。填入价格并点击[保存]即可上架。',
    'You have no ask right now (last ask ₩{n}). Enter a price and click [Save] to place one.',
    '現在の出品はありません(前回の価格₩{n})。価格を入れて[保存]すると出品します。',
  ],
  '방금 등록한 입찰이에요.': ['这是刚上架的卖单。', 'You have just placed this ask.', '出品したばかりです。'],
  'KREAM 목록에서 입찰 번호를 찾으면 바로 쓸 수 있어요.': [
    '在KREAM列表中找到单号后即可使用。',
    "You can use it as soon as it appears in KREAM's list.",
    'KREAMの一覧で出品番号が見つかるとすぐに使えます。',
  ],
  '판매자센터 창고에 보관 중이고 아직 판매 입찰을 걸지 않은 상품이에요.': [
    '该商品存放在卖家中心仓库，尚未上架。',
    "Stored at the seller center's warehouse, with no ask yet.",
    '販売者センターの倉庫に保管中で、まだ出品していない商品です。',
  ],
  '이 화면에서 입찰 걸기는 준비 중이에요.': [
    '在此页面上架的功能正在准备中。',
    'Placing asks from this screen is coming soon.',
    'この画面からの出品は準備中です。',
  ],
  '보관 전환': ['转寄售', 'To storage', '保管切替'],
  '보관 전환 ON': ['转寄售 ON', 'To storage ON', '保管切替 ON'],
  '보관 전환 OFF': ['转寄售 OFF', 'To storage OFF', '保管切替 OFF'],
  '보관판매 전환 신청: 검수 보류 때 구매자가 사지 않으면 반송 대신 95점 합격으로 KREAM 창고에 보관돼요. 켜 두는 것만으로는 비용이 없고, 창고에 보관될 때만 창고 이용료(30일마다 3,000원, 첫 30일 무료)가 들어요.':
    [
      '转寄售申请：质检待定时若买家不要，商品不退回，而是以95分合格存入KREAM仓库。仅开启不收费，实际入库后才收仓储费（每30天₩3,000，前30天免费）。',
      'Switch to storage: if an inspection is on hold and the buyer declines, the item passes as grade 95 and goes to KREAM storage instead of being returned. Turning this on is free. Storage costs ₩3,000 per 30 days (first 30 days free), only for items actually stored.',
      '保管販売への切替申請: 検品保留で購入者が買わない場合、返送せず95点合格としてKREAMの倉庫に保管します。オンにするだけなら無料で、保管されたときだけ倉庫利用料(30日ごとに₩3,000、最初の30日は無料)がかかります。',
    ],
  '켜 두면 10분마다 최저가를 확인하고 추천가로 바로 바꿔요.': [
    '开启后每10分钟核对最低价，并立即改为推荐价。',
    'Checks the lowest ask every 10 minutes and changes yours to the suggested price right away.',
    'オンにすると、10分ごとに最安値を確認しておすすめ価格にすぐ変えます。',
  ],
  '바꾸는 중…': ['正在修改…', 'Changing…', '変更中…'],
  '변경 완료': ['已修改', 'Changed', '変更完了'],
  '변경 실패': ['修改失败', 'Not changed', '変更失敗'],
  '바꿀 차례': ['待调价', 'To reprice', '変更待ち'],
  '경쟁 대기': ['等待竞争', 'Waiting', '競争待ち'],
  '입찰 남음': ['仍在出售', 'Still on sale', 'まだ出品中'],
  '지우는 중…': ['正在删除…', 'Deleting…', '削除中…'],
  '삭제 실패': ['删除失败', 'Not deleted', '削除失敗'],
  '{n}원으로 바꾸는 중…': ['正在改为₩{n}…', 'Changing to ₩{n}…', '₩{n}に変更中…'],

  // Entering and saving
  '하한가는 20,000원 이상만 넣을 수 있어요.': [
    '最低限价须为₩20,000以上。',
    'The floor must be ₩20,000 or more.',
    '下限は₩20,000以上で入力してください。',
  ],
  '하한가는 20,000원 이상이에요.': [
    '最低限价须为₩20,000以上。',
    'The floor must be ₩20,000 or more.',
    '下限は₩20,000以上です。',
  ],
  '입찰가는 20,000원 이상만 넣을 수 있어요.': [
    '挂单价须为₩20,000以上。',
    'The ask must be ₩20,000 or more.',
    '出品価格は₩20,000以上で入力してください。',
  ],
  '입찰가는 1,000원 단위로 넣어 주세요.': [
    '挂单价请以₩1,000为单位填写。',
    'Please enter asks in steps of ₩1,000.',
    '出品価格は₩1,000単位で入力してください。',
  ],
  '추천가 {n}원이 하한가 {n}원보다 낮아요.': [
    '推荐价₩{n}低于最低限价₩{n}。',
    'The suggested ₩{n} is below your floor of ₩{n}.',
    'おすすめ価格₩{n}が下限₩{n}より低いです。',
  ],
  '바꾼 값이 있는 줄이 없어요.': [
    '没有修改过的行。',
    'Nothing has been changed.',
    '変更した行がありません。',
  ],
  '입찰가 {n}건을 바꿀까요?': [
    '要修改{n}件挂单价吗？',
    'Asks to change: {n}. Continue?',
    '{n}件の出品価格を変えますか?',
  ],
  '· {s} {n}원': ['· {s} ₩{n}', '· {s} ₩{n}', '· {s} ₩{n}'],
  '· {s}: {n}원 → {n}원': ['· {s}：₩{n} → ₩{n}', '· {s}: ₩{n} → ₩{n}', '· {s}: ₩{n} → ₩{n}'],
  '{n}건은 하한가보다 낮은 가격이에요.': [
    '其中{n}个价格低于最低限价。',
    'Below your floor: {n}.',
    'うち{n}件は下限より低い価格です。',
  ],
  '· {s}: — → {n}원': ['· {s}：— → ₩{n}', '· {s}: — → ₩{n}', '· {s}: — → ₩{n}'],
  '외 {n}건': ['（另有{n}件）', '(and {n} more)', '(ほか{n}件)'],
  '…외 {n}건': ['…另有{n}件', '…and {n} more', '…ほか{n}件'],
  저장했어요: ['已保存', 'Saved', '保存しました'],
  '저장했어요.': ['已保存。', 'Saved.', '保存しました。'],
  '{n}건을 바로 적용하는 중이에요': ['正在立即应用{n}件', 'changing now: {n}', '{n}件をすぐ反映しています'],
  '{n}건을 바로 적용하는 중이에요.': [
    '正在立即应用{n}件。',
    'Changing now: {n}.',
    '{n}件をすぐ反映しています。',
  ],
  '저장 못 한 줄 {n}건({s})': ['未保存{n}行（{s}）', 'not saved: {n} ({s})', '保存できなかった行{n}件({s})'],
  '저장 못 한 줄 {n}건({s}).': [
    '未保存{n}行（{s}）。',
    'Not saved: {n} ({s}).',
    '保存できなかった行{n}件({s})。',
  ],

  // Deleting
  '지울 입찰을 골라 주세요.': [
    '请选择要删除的卖单。',
    'Please select the asks to delete.',
    '削除する出品を選んでください。',
  ],
  '보관 상품 {n}건의 판매 입찰을 지울까요?': [
    '要撤下{n}件寄售商品的卖单吗？',
    'Stored goods to take off sale: {n}. Continue?',
    '保管商品{n}件の出品を取り下げますか?',
  ],
  "상품은 창고에 그대로 있고 '판매대기'로 바뀌어요.": [
    '商品仍在仓库，状态变为“待上架”。',
    'They stay in the warehouse and change to "Waiting".',
    '商品は倉庫に残り、「販売待ち」になります。',
  ],
  '희망가를 넣고 [저장]하면 다시 판매 입찰돼요.': [
    '填入挂单价并点击[保存]即可重新上架。',
    'Enter a price and click [Save] to put them on sale again.',
    '出品価格を入れて[保存]すると再び出品されます。',
  ],
  '{s}에서 판매 입찰 {n}건을 지울까요?': [
    '要在{s}删除{n}件卖单吗？',
    'Asks to delete at {s}: {n}. Continue?',
    '{s}から出品{n}件を削除しますか?',
  ],
  '지운 입찰은 되돌릴 수 없어요.': [
    '删除的卖单无法恢复。',
    "Deleted asks can't be restored.",
    '削除した出品は元に戻せません。',
  ],
  '입찰 {n}건을 지우는 중…': ['正在删除{n}件卖单…', 'Deleting asks: {n}…', '出品{n}件を削除中…'],
  '입찰 {n}건을 지워 판매대기로 돌렸어요': [
    '已撤下{n}件卖单，转为待上架',
    'taken off sale: {n}',
    '出品{n}件を取り下げ、販売待ちに戻しました',
  ],
  '입찰 {n}건을 지워 판매대기로 돌렸어요.': [
    '已撤下{n}件卖单，转为待上架。',
    'Taken off sale: {n}.',
    '出品{n}件を取り下げ、販売待ちに戻しました。',
  ],
  '입찰 {n}건을 지웠어요': ['已删除{n}件卖单', 'asks deleted: {n}', '出品{n}件を削除しました'],
  '입찰 {n}건을 지웠어요.': ['已删除{n}件卖单。', 'Asks deleted: {n}.', '出品{n}件を削除しました。'],
  '{s} · {n}건 실패.': ['{s} · 失败{n}件。', '{s} · failed: {n}.', '{s} · {n}件失敗。'],

  // Competing and storage
  '바꾼 하한가·상한가를 먼저 [저장]해 주세요.': [
    '请先[保存]修改过的最低限价和最高限价。',
    'Please [Save] the changed floor and ceiling first.',
    '変更した下限・上限を先に[保存]してください。',
  ],
  '하한가와 상한가를 넣고 [저장]한 뒤 최저가 경쟁을 켜 주세요.': [
    '请填写最低限价和最高限价并[保存]，然后开启抢最低价。',
    'Enter a floor and a ceiling and click [Save], then turn on [Compete].',
    '下限と上限を入れて[保存]してから、最安値競争をオンにしてください。',
  ],
  '하한가 {n}원': ['最低限价 ₩{n}', 'Floor ₩{n}', '下限 ₩{n}'],
  '상한가 {n}원': ['最高限价 ₩{n}', 'Ceiling ₩{n}', '上限 ₩{n}'],
  '최저가 경쟁을 켜고 바로 적용할까요?': [
    '要开启抢最低价并立即应用吗？',
    'Turn on [Compete] and apply it right away?',
    '最安値競争をオンにしてすぐ反映しますか?',
  ],
  켜기: ['开启', 'Turn on', 'オンにする'],
  '{s}: 최저가를 확인해 바로 바꾸는 중이에요.': [
    '{s}：正在核对最低价并立即修改。',
    '{s}: checking the lowest ask and changing yours.',
    '{s}: 最安値を確認してすぐに変えています。',
  ],
  '바로 진행하지 못했어요.': [
    '未能立即执行。',
    "Couldn't do this right away.",
    'すぐには実行できませんでした。',
  ],
  '10분 안에 자동으로 확인해요.': [
    '10分钟内会自动核对。',
    'It will be checked automatically within 10 minutes.',
    '10分以内に自動で確認します。',
  ],
  '바꿨어요.': ['已更改。', 'Changed.', '変えました。'],
  '바꾸지 못했어요.': ['未能更改。', "Couldn't change it.", '変更できませんでした。'],

  // Selling at once
  판매: ['出售', 'Sell', '販売'],
  '판매 중…': ['正在出售…', 'Selling…', '販売中…'],
  '판매 완료': ['已售出', 'Sold', '販売完了'],
  '즉시 판매': ['立即出售', 'Instant sale', '即売'],
  '이 가격에 KREAM 즉시 판매(취소할 수 없어요)': [
    '以此价格在KREAM立即出售（无法取消）',
    "Instant sale on KREAM at this price (can't be undone)",
    'この価格でKREAMで即売します(取り消せません)',
  ],
  '{s} · 즉시 판매 {n}원': ['{s} · 立即出售 ₩{n}', '{s} · instant sale at ₩{n}', '{s} · 即売 ₩{n}'],
  '즉시 판매는 취소할 수 없어요.': [
    '立即出售无法取消。',
    "Instant sales can't be undone.",
    '即売は取り消せません。',
  ],
  '판매하시겠습니까?': ['要出售吗？', 'Sell now?', '販売しますか?'],
  '판매했어요.': ['已售出。', 'Sold.', '販売しました。'],
  '판매하지 못했어요.': ['未能售出。', "Couldn't sell it.", '販売できませんでした。'],

  // The registration card
  '일반판매 등록': ['普通出售上架', 'New standard asks', '通常販売の出品'],
  'KREAM 모델번호 또는 상품 주소 (예: DX5025-100)': [
    'KREAM货号或商品地址（如：DX5025-100）',
    'KREAM model no. or product address (DX5025-100)',
    'KREAMの品番または商品URL (例: DX5025-100)',
  ],
  '모델번호 또는 상품 주소': ['货号或商品地址', 'Model no. or product address', '品番または商品URL'],
  '상품 조회': ['查询商品', 'Look up', '商品を検索'],
  '입찰 기간': ['上架期限', 'Ask period', '出品期間'],
  '선택 등록 {n}': ['上架所选 {n}', 'Place selected {n}', '選択を出品 {n}'],
  '모델번호나 KREAM 상품 주소를 넣고 [상품 조회]를 눌러 주세요.': [
    '请填写货号或KREAM商品地址，然后点击[查询商品]。',
    'Enter a model no. or KREAM product address and click [Look up].',
    '品番またはKREAMの商品URLを入れて[商品を検索]を押してください。',
  ],
  '사이즈별로 내 입찰가를 넣고 [등록]을 누르면 KREAM 에 판매 입찰을 걸어요.': [
    '按尺码填写挂单价并点击[上架]，即可在KREAM上架。',
    'Enter your ask for each size and click [Place] to place it on KREAM.',
    'サイズごとに出品価格を入れて[出品]を押すと、KREAMに出品します。',
  ],
  '모델번호나 판매자센터 상품 번호를 넣고 [상품 조회]를 눌러 주세요. 사이즈별로 내 입찰가를 넣고 [등록]을 누르면 판매자센터에 판매 입찰을 걸어요(입찰 기한: 무기한).':
    [
      '请填写货号或卖家中心商品编号，然后点击[查询商品]。按尺码填写挂单价并点击[上架]，即可在卖家中心上架（期限：无限期）。',
      'Enter a model no. or seller center product no. and click [Look up]. Then enter your ask for each size and click [Place] to place it at the seller center (no expiry).',
      '品番または販売者センターの商品番号を入れて[商品を検索]を押してください。サイズごとに出品価格を入れて[出品]を押すと、販売者センターに出品します(期限: 無期限)。',
    ],
  '모델번호나 KREAM 상품 주소를 넣어 주세요.': [
    '请填写货号或KREAM商品地址。',
    'Enter a model no. or KREAM product address.',
    '品番またはKREAMの商品URLを入れてください。',
  ],
  '판매자센터에서 상품을 찾는 중…': [
    '正在卖家中心查找商品…',
    'Finding the product at the seller center…',
    '販売者センターで商品を探しています…',
  ],
  '상품을 찾는 중… (KREAM 화면 2개를 읽어요)': [
    '正在查找商品…（读取2个KREAM页面）',
    'Finding the product… (reading 2 KREAM pages)',
    '商品を探しています… (KREAMの画面を2つ読みます)',
  ],
  '상품을 조회하지 못했어요.': [
    '未能查询商品。',
    "Couldn't look up the product.",
    '商品を検索できませんでした。',
  ],
  '{n}개 사이즈': ['{n}个尺码', 'Sizes: {n}', '{n}サイズ'],
  '모든 사이즈 선택': ['选择所有尺码', 'Select all sizes', 'すべてのサイズを選択'],
  '이 사이즈 선택': ['选择此尺码', 'Select this size', 'このサイズを選択'],
  '등록한 뒤 아래 관리 표에서 켤 수 있어요(하한가·상한가 필요).': [
    '上架后可在下方表格中开启（需要最低限价和最高限价）。',
    'You can turn this on in the list below after placing the ask (floor and ceiling required).',
    '出品後に下の表でオンにできます(下限・上限が必要)。',
  ],
  '보관판매 전환 신청: 검수 보류(구매자 미구매)·검수 불합격으로 반송될 상품을 반송 대신 95점 합격으로 KREAM 창고에 보관해요. 켜고 등록하는 것만으로는 비용이 없고, 실제로 창고에 보관되면 30일마다 3,000원(첫 30일 무료)·회수 시 배송비 5,000원이 들어요.':
    [
      '转寄售申请：因质检待定（买家未购买）或不合格而将退回的商品，改为以95分合格存入KREAM仓库。仅开启并上架不收费，实际入库后每30天₩3,000（前30天免费），取回时运费₩5,000。',
      'Switch to storage: items that would be returned after inspection (on hold and not bought, or failed) go to KREAM storage as grade 95 instead. Turning this on is free. Stored items cost ₩3,000 per 30 days (first 30 days free), plus ₩5,000 shipping if you take them back.',
      '保管販売への切替申請: 検品保留(購入者が未購入)や不合格で返送される商品を、返送せず95点合格としてKREAMの倉庫に保管します。オンにして出品するだけなら無料で、実際に保管されると30日ごとに₩3,000(最初の30日は無料)、引き取り時に送料₩5,000がかかります。',
    ],
  '내 입찰가를 넣은 사이즈가 없어요.': [
    '没有填写挂单价的尺码。',
    'Please enter your ask for at least one size.',
    '出品価格を入れたサイズがありません。',
  ],
  '상한가가 하한가보다 낮아요.': [
    '最高限价低于最低限价。',
    'The ceiling is below the floor.',
    '上限が下限より低いです。',
  ],
  '입찰가가 하한가보다 낮아요.': [
    '挂单价低于最低限价。',
    'The ask is below the floor.',
    '出品価格が下限より低いです。',
  ],
  '{s} {n}원': ['{s} ₩{n}', '{s} ₩{n}', '{s} ₩{n}'],
  '{s} {n}원(보관 전환)': ['{s} ₩{n}（转寄售）', '{s} ₩{n} (to storage)', '{s} ₩{n}(保管切替)'],
  '이미 등록했거나 확인이 필요한 사이즈 {n}건에도 입찰이 하나씩 더 걸려요.': [
    '其中{n}个尺码已上架或有待确认，将各再多挂一个卖单。',
    'Sizes already placed or still to be confirmed: {n}. Each would get one more ask.',
    'すでに出品済みか確認が必要なサイズ{n}件にも、出品がもう1つずつ入ります。',
  ],
  '등록하시겠습니까?': ['要上架吗？', 'Place these asks?', '出品しますか?'],
  '등록을 시작하지 못했어요.': ['未能开始上架。', "Couldn't start.", '出品を始められませんでした。'],
  '판매 입찰 {n}건을 차례로 등록하는 중이에요.': [
    '正在依次上架{n}件卖单。',
    'Placing asks one by one: {n}.',
    '{n}件を順に出品しています。',
  ],
  '등록 못 한 사이즈 {n}건({s})': [
    '未能上架的尺码{n}件（{s}）',
    'sizes not placed: {n} ({s})',
    '出品できなかったサイズ{n}件({s})',
  ],
  '등록 완료': ['已上架', 'Placed', '出品完了'],
  '등록 실패': ['上架失败', 'Not placed', '出品失敗'],
  '등록 {n}건 완료 · {n}건 확인 필요': [
    '已上架{n}件 · {n}件需要确认',
    'placed {n} · to check {n}',
    '出品{n}件完了 · {n}件は要確認',
  ],
  '{n}원 등록 완료': ['已以₩{n}上架', 'Placed at ₩{n}', '₩{n}で出品完了'],
  '등록하지 못했어요': ['未能上架', "Couldn't place the asks", '出品できませんでした'],

  // Looking up and placing
  '지금 다른 상품을 조회하고 있어요. 끝난 뒤에 다시 눌러 주세요.': [
    '正在查询其他商品。请在完成后重试。',
    'Another product is being looked up. Try again once that is done.',
    '別の商品を検索中です。終わってからもう一度押してください。',
  ],
  '모델번호나 KREAM 상품 주소로 다시 넣어 주세요.': [
    '请重新填写货号或KREAM商品地址。',
    'Please enter a model no. or KREAM product address.',
    '品番またはKREAMの商品URLで入れ直してください。',
  ],
  'KREAM에서 이 모델번호의 상품을 찾지 못했어요.': [
    '在KREAM未找到该货号的商品。',
    'KREAM has no product with this model no.',
    'KREAMでこの品番の商品が見つかりませんでした。',
  ],
  '상품을 조회하지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '未能查询商品。请稍后重试。',
    "Couldn't look up the product. Please try again in a moment.",
    '商品を検索できませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 에서 상품을 찾는 중…': [
    '正在KREAM查找商品…',
    'Finding the product on KREAM…',
    'KREAMで商品を探しています…',
  ],
  'KREAM 에서 상품의 사이즈와 시세를 읽는 중…': [
    '正在读取KREAM上的尺码和行情…',
    'Reading sizes and market prices on KREAM…',
    'KREAMで商品のサイズと相場を読み込み中…',
  ],
  '{n}개 사이즈 — 최근 거래·거래량을 읽는 중…': [
    '{n}个尺码 — 正在读取最近成交和成交量…',
    'Sizes: {n} — reading recent trades…',
    '{n}サイズ — 最近の取引と取引数を読み込み中…',
  ],
  '사이즈 목록을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.': [
    '未能读取尺码列表。请稍后重新查询。',
    "Couldn't read the sizes. Please look up the product again in a moment.",
    'サイズの一覧を読み込めませんでした。しばらくしてからもう一度検索してください。',
  ],
  '상품을 다시 조회해 주세요.': [
    '请重新查询商品。',
    'Please look up the product again.',
    '商品をもう一度検索してください。',
  ],
  '입찰가는 {n}원부터 1,000원 단위로 넣어 주세요.': [
    '挂单价请从₩{n}起，以₩1,000为单位填写。',
    'Asks start at ₩{n}, in steps of ₩1,000.',
    '出品価格は₩{n}から₩1,000単位で入力してください。',
  ],
  '등록할 차례를 기다리고 있어요.': ['正在等待上架。', 'Waiting to be placed.', '出品の順番を待っています。'],
  '{n}원으로 등록하는 중…': ['正在以₩{n}上架…', 'Placing at ₩{n}…', '₩{n}で出品中…'],
  '{n}원으로 등록했어요.': ['已以₩{n}上架。', 'Placed at ₩{n}.', '₩{n}で出品しました。'],
  '입찰 번호 확인 중': ['正在确认单号', "waiting for KREAM's list", '出品番号を確認中'],
  '{n}건 등록했어요': ['已上架{n}件', 'placed: {n}', '{n}件出品しました'],
  '{n}건 등록했어요.': ['已上架{n}件。', 'Placed: {n}.', '{n}件出品しました。'],
  '{n}건은 확인이 필요해요': ['{n}件需要确认', 'to check: {n}', '{n}件は要確認です'],
  '{n}건은 확인이 필요해요.': ['{n}件需要确认。', 'To check: {n}.', '{n}件は要確認です。'],

  // What became of a sale at once
  '[즉시 판매] 탭이 열리지 않았어요.': [
    'KREAM的立即出售标签未能打开。',
    "KREAM's tab for instant sales didn't open.",
    'KREAMの即売タブが開きませんでした。',
  ],
  'KREAM 즉시 판매 화면이 준비되지 않았어요. 잠시 뒤 다시 해 주세요.': [
    'KREAM立即出售页面未就绪。请稍后重试。',
    "KREAM's instant sale page wasn't ready. Please try again in a moment.",
    'KREAMの即売画面の準備ができていません。しばらくしてからもう一度お試しください。',
  ],
  '[즉시 판매 계속]을 누르지 못했어요.': [
    '无法在KREAM继续立即出售。',
    "Couldn't continue to the instant sale on KREAM.",
    'KREAMで即売の続きに進めませんでした。',
  ],
  'KREAM이 즉시 판매가 아니라 입찰로 받으려 해서 판매하지 않았어요.': [
    'KREAM要按卖单而非立即出售处理，因此未出售。',
    'Not sold: KREAM would have treated this as an ask, not an instant sale.',
    'KREAMが即売ではなく出品として受けようとしたため、販売しませんでした。',
  ],
  '주문/정산 화면이 열리지 않았어요.': [
    '订单/结算页面未能打开。',
    "KREAM's order page didn't open.",
    '注文/精算画面が開きませんでした。',
  ],
  '[판매하기]를 누르지 못했어요.': [
    '无法点击KREAM最后的出售按钮。',
    "Couldn't click KREAM's final button to sell.",
    'KREAMの最後の販売ボタンを押せませんでした。',
  ],
  '[판매하기]를 눌렀지만 결과를 확인하지 못했어요. KREAM 판매 내역에서 꼭 확인해 주세요.': [
    '已点击出售按钮，但未能确认结果。请务必在KREAM销售记录中确认。',
    "The sale was submitted, but the result couldn't be confirmed. Be sure to check your KREAM sales history.",
    '販売ボタンを押しましたが、結果を確認できませんでした。KREAMの販売履歴で必ず確認してください。',
  ],
  '즉시 판매가가 바뀌어서 판매하지 않았어요. 지금 {n}원이에요.': [
    '立即出售价已变动，因此未出售。目前为₩{n}。',
    "Not sold: the instant sale price has changed. It's now ₩{n}.",
    '即売価格が変わったため、販売しませんでした。現在₩{n}です。',
  ],
  '주문/정산 화면에 {n}원이 보이지 않아서 판매하지 않았어요.': [
    '订单/结算页面未显示₩{n}，因此未出售。',
    "Not sold: KREAM's order page doesn't show ₩{n}.",
    '注文/精算画面に₩{n}が表示されないため、販売しませんでした。',
  ],
  '상품, 사이즈나 가격을 알 수 없어 판매하지 않았어요.': [
    '无法确认商品、尺码或价格，因此未出售。',
    'Not sold: the product, size or price is unknown.',
    '商品・サイズ・価格が分からないため、販売しませんでした。',
  ],
  '이 사이즈는 지금 판매하는 중이에요.': [
    '该尺码正在出售。',
    'This size is being sold right now.',
    'このサイズは今販売中です。',
  ],
  '이 사이즈는 방금 판매 결과를 확인하지 못했어요. KREAM 판매 내역을 확인하고, [동기화]를 마친 뒤 다시 해 주세요.':
    [
      '该尺码刚才的出售结果未能确认。请查看KREAM销售记录，并在[同步]完成后重试。',
      "The result of the last sale of this size isn't confirmed yet. Check your KREAM sales history, click [Sync], then try again.",
      'このサイズは直前の販売結果を確認できていません。KREAMの販売履歴を確認し、[同期]が終わってからもう一度お試しください。',
    ],
  '{n}원에 판매했어요.': ['已以₩{n}售出。', 'Sold for ₩{n}.', '₩{n}で販売しました。'],
};
