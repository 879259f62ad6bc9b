/** What is said of the partner centre's asks, and of taking asks back. */
import type { Words } from '../../i18n/words.ts';

/**
 * Holds the Korean messages on seller center asks with their translations, in the fixed order
 * Chinese, English, Japanese. The Korean text itself is the key, so a sentence reworded where it
 * is produced needs the same change here. `{n}` and `{s}` mark what is filled in; they carry no
 * names, so a translation keeps their number and order. Short entries such as `변경을` are pieces for
 * `{s}`, with the Korean particle included: put into the refusal message, it gives "The seller
 * center refused the change" in English. Such a piece must therefore fit the sentence around it in
 * each language.
 */
export const WORDS: Words = {
  '판매자센터 입찰 내역을 읽는 중…': [
    '正在读取卖家中心的卖单…',
    'Reading your seller center asks…',
    '販売者センターの出品を読み込み中…',
  ],
  '판매자센터 입찰 내역을 읽지 못했어요.': [
    '无法读取卖家中心的卖单。',
    "Couldn't read your seller center asks.",
    '販売者センターの出品を読み込めませんでした。',
  ],
  '판매자센터 입찰 목록을 읽지 못했어요.': [
    '无法读取卖家中心的卖单列表。',
    "Couldn't read the seller center's list of asks.",
    '販売者センターの出品一覧を読み込めませんでした。',
  ],
  '판매자센터 입찰 목록을 열지 못했어요.': [
    '无法打开卖家中心的卖单列表。',
    "Couldn't open the seller center's list of asks.",
    '販売者センターの出品一覧を開けませんでした。',
  ],
  '판매자센터 판매대기 목록을 읽지 못했어요.': [
    '无法读取卖家中心的待上架列表。',
    "Couldn't read the seller center's goods waiting for sale.",
    '販売者センターの販売待ち一覧を読み込めませんでした。',
  ],
  '판매자센터 주문별 정산 내역을 읽지 못했어요.': [
    '无法读取卖家中心的订单结算记录。',
    "Couldn't read the seller center's payouts by order.",
    '販売者センターの注文別精算履歴を読み込めませんでした。',
  ],
  '판매자센터 전체 기간 정산 내역을 읽지 못했어요.': [
    '无法读取卖家中心全部期间的结算记录。',
    "Couldn't read the seller center's payouts for all time.",
    '販売者センターの全期間の精算履歴を読み込めませんでした。',
  ],
  '판매자센터 작업을 마쳤어요.': [
    '卖家中心的任务已完成。',
    'The seller center task is finished.',
    '販売者センターの作業を終えました。',
  ],
  '다른 작업이 끝난 뒤에 다시 불러올게요.': [
    '其他任务结束后会重新读取。',
    'This will be loaded again when the other task is finished.',
    'ほかの作業が終わったら読み込み直します。',
  ],
  '판매자센터에 걸어 둔 일반 판매 입찰이 없어요.': [
    '卖家中心没有普通卖单。',
    'You have no standard asks at the seller center.',
    '販売者センターに通常の出品はありません。',
  ],
  '판매자센터에 보관 중인 상품이 없어요.': [
    '卖家中心没有寄售商品。',
    'You have no stored goods at the seller center.',
    '販売者センターに保管中の商品はありません。',
  ],
  '보관 판매 {n}건을 지켜보고 있어요.': [
    '正在关注{n}件寄售卖单。',
    'Watching asks for stored goods: {n}.',
    '保管販売{n}件を見守っています。',
  ],
  '보관 판매 {n}건 · 판매대기 {n}건을 지켜보고 있어요.': [
    '正在关注{n}件寄售卖单 · {n}件待上架。',
    'Watching asks for stored goods: {n} · waiting for sale: {n}.',
    '保管販売{n}件 · 販売待ち{n}件を見守っています。',
  ],
  '아직 판매자센터 목록에 나오지 않은 입찰이에요. 잠시 뒤 다시 해 주세요.': [
    '该卖单尚未出现在卖家中心列表中。请稍后再试。',
    "The seller center doesn't list this ask yet. Please try again in a moment.",
    'まだ販売者センターの一覧に出ていない出品です。しばらくしてからもう一度お試しください。',
  ],
  '판매자센터 입찰 목록에 이 입찰이 없어요.': [
    '卖家中心列表中没有该卖单。',
    "The seller center doesn't list this ask.",
    '販売者センターの一覧にこの出品はありません。',
  ],
  '판매자센터 입찰 목록에서 이 입찰을 찾지 못했어요. 목록을 다시 읽은 뒤 해 주세요.': [
    '在卖家中心列表中未找到该卖单。请重新读取列表后再试。',
    "Couldn't find this ask in the seller center's list. Please reload the list first.",
    '販売者センターの一覧にこの出品が見つかりませんでした。一覧を読み込み直してからお試しください。',
  ],
  '판매자센터가 {s} 거절했어요({n}).': [
    '卖家中心拒绝了{s}（{n}）。',
    'The seller center refused {s} ({n}).',
    '販売者センターに{s}を拒否されました({n})。',
  ],
  '판매자센터가 {s} 거절했어요({n}). {s}': [
    '卖家中心拒绝了{s}（{n}）。{s}',
    'The seller center refused {s} ({n}). {s}',
    '販売者センターに{s}を拒否されました({n})。{s}',
  ],
  변경을: ['修改', 'the change', '変更'],
  삭제를: ['删除', 'the deletion', '削除'],
  '전환 신청을': ['转寄售申请', 'the switch to storage', '切替申請'],
  등록을: ['上架', 'the new ask', '出品'],
  '[수정] 버튼을 찾지 못했어요.': [
    '未找到卖家中心的修改按钮。',
    "Couldn't find the seller center's edit button.",
    '販売者センターの修正ボタンが見つかりませんでした。',
  ],
  '판매 입찰 수정 창이 열리지 않았어요.': [
    '修改卖单的窗口未打开。',
    "The window to edit the ask didn't open.",
    '出品の修正画面が開きませんでした。',
  ],
  '[저장] 버튼을 누르지 못했어요.': [
    '无法点击卖家中心的保存按钮。',
    "Couldn't click the seller center's save button.",
    '販売者センターの保存ボタンを押せませんでした。',
  ],
  '가격이 바뀌었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.': [
    '无法确认价格是否已修改。将重新读取列表确认。',
    "Couldn't confirm the price change. The list will be reloaded to check.",
    '価格が変わったか確認できませんでした。一覧を読み込み直して確認します。',
  ],
  '가격이 제대로 들어가지 않아 저장하지 않았어요(입력된 값: {s}원).': [
    '价格未正确填入，因此未保存（填入的值：₩{s}）。',
    "Not saved: the price wasn't entered correctly (entered: ₩{s}).",
    '価格が正しく入らなかったため保存しませんでした(入力値: ₩{s})。',
  ],
  '가격이 제대로 들어가지 않아 등록하지 않았어요(입력된 값: {s}원).': [
    '价格未正确填入，因此未上架（填入的值：₩{s}）。',
    "Not placed: the price wasn't entered correctly (entered: ₩{s}).",
    '価格が正しく入らなかったため出品しませんでした(入力値: ₩{s})。',
  ],
  '[삭제] 버튼을 찾지 못했어요.': [
    '未找到卖家中心的删除按钮。',
    "Couldn't find the seller center's delete button.",
    '販売者センターの削除ボタンが見つかりませんでした。',
  ],
  '다른 안내 창이 떠 있어 지우지 않았어요. 판매자센터를 확인해 주세요.': [
    '出现了其他提示窗口，因此未删除。请查看卖家中心。',
    'Not deleted: another notice was open. Please check the seller center.',
    '別の案内画面が出ていたため削除しませんでした。販売者センターをご確認ください。',
  ],
  '삭제 확인 창이 열리지 않았어요.': [
    '删除确认窗口未打开。',
    "The delete confirmation didn't open.",
    '削除の確認画面が開きませんでした。',
  ],
  '이 입찰에는 보관판매 전환 신청 칸이 없어요.': [
    '该卖单没有转寄售申请栏。',
    'This ask has no option to switch to storage.',
    'この出品には保管販売への切替申請欄がありません。',
  ],
  '보관판매 전환 신청 창이 열리지 않았어요.': [
    '转寄售申请窗口未打开。',
    "The window to switch to storage didn't open.",
    '保管販売への切替申請画面が開きませんでした。',
  ],
  '보관판매 전환 신청 창에서 고르지 못했어요.': [
    '无法在转寄售申请窗口中选择。',
    "Couldn't select the switch to storage.",
    '保管販売への切替申請画面で選べませんでした。',
  ],
  '바뀌었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.': [
    '无法确认是否已更改。将重新读取列表确认。',
    "Couldn't confirm the change. The list will be reloaded to check.",
    '変わったか確認できませんでした。一覧を読み込み直して確認します。',
  ],
  '보관판매 전환 신청을 켜는 중…': [
    '正在开启转寄售申请…',
    'Turning on the switch to storage…',
    '保管販売への切替申請をオンにしています…',
  ],
  '보관판매 전환 신청을 끄는 중…': [
    '正在关闭转寄售申请…',
    'Turning off the switch to storage…',
    '保管販売への切替申請をオフにしています…',
  ],
  '보관판매 전환 신청을 켰어요.': [
    '已开启转寄售申请。',
    'Switch to storage: on.',
    '保管販売への切替申請をオンにしました。',
  ],
  '보관판매 전환 신청을 껐어요.': [
    '已关闭转寄售申请。',
    'Switch to storage: off.',
    '保管販売への切替申請をオフにしました。',
  ],
  '보관판매 전환 신청이 켜지지 않았어요.': [
    '转寄售申请未能开启。',
    "Couldn't turn on the switch to storage.",
    '保管販売への切替申請がオンになりませんでした。',
  ],
  '보관판매 전환 신청이 꺼지지 않았어요.': [
    '转寄售申请未能关闭。',
    "Couldn't turn off the switch to storage.",
    '保管販売への切替申請がオフになりませんでした。',
  ],
  '판매자센터 일반 판매 입찰만 바꿀 수 있어요.': [
    '只能更改卖家中心的普通卖单。',
    'Only standard seller center asks can be changed.',
    '販売者センターの通常の出品だけ変更できます。',
  ],
  '이미 그렇게 되어 있어요.': ['已经是该状态。', "It's already set that way.", 'すでにその設定です。'],
  '지울 수 있는 입찰이 없어요.': [
    '没有可删除的卖单。',
    'There are no asks to delete.',
    '削除できる出品がありません。',
  ],
  '지우지 못했어요.': ['无法删除。', "Couldn't delete.", '削除できませんでした。'],
  '지우는 중… {n}/{n}': ['正在删除… {n}/{n}', 'Deleting… {n}/{n}', '削除中… {n}/{n}'],
  '보관 상품의 판매 입찰을 지우는 중…': [
    '正在删除寄售商品的卖单…',
    'Deleting asks for stored goods…',
    '保管商品の出品を削除中…',
  ],
  '판매자센터에서 지우는 중…': [
    '正在卖家中心删除…',
    'Deleting at the seller center…',
    '販売者センターで削除中…',
  ],
  '입찰 지우기 탭에서 작업 중이에요. 끝난 뒤에 다시 눌러 주세요.': [
    '删除卖单页面有任务正在进行。请在结束后再点击。',
    "The Delete asks screen is busy. Please try again when it's finished.",
    '出品の削除タブで作業中です。終わったらもう一度押してください。',
  ],
  '실패 {n}건({s}).': ['失败{n}件（{s}）。', 'Failed: {n} ({s}).', '失敗{n}件({s})。'],
  '모델번호(예: DX5025-100)나 상품 번호를 넣어 주세요.': [
    '请填写货号（例：DX5025-100）或商品编号。',
    'Enter a model no. (example: DX5025-100) or a product no.',
    '品番(例: DX5025-100)または商品番号を入れてください。',
  ],
  '판매자센터 상품 정보를 읽지 못했어요.': [
    '无法读取卖家中心的商品信息。',
    "Couldn't read the product at the seller center.",
    '販売者センターの商品情報を読み込めませんでした。',
  ],
  '판매자센터에 이 모델번호로 찾은 상품이 없어요.': [
    '卖家中心没有该货号的商品。',
    'The seller center has no product with this model no.',
    '販売者センターにこの品番の商品はありません。',
  ],
  '판매자센터에서 같은 모델번호 상품을 찾지 못했어요. 상품 번호로 넣어 보세요.': [
    '在卖家中心未找到相同货号的商品。请尝试填写商品编号。',
    "Couldn't find a product with the same model no. at the seller center. Try the product no.",
    '販売者センターに同じ品番の商品が見つかりませんでした。商品番号でお試しください。',
  ],
  '판매자센터 입찰 등록 화면을 열지 못했어요.': [
    '无法打开卖家中心的上架页面。',
    "Couldn't open the seller center's page for new asks.",
    '販売者センターの出品画面を開けませんでした。',
  ],
  '판매자센터에 {s} 옵션이 없거나 지금은 고를 수 없어요.': [
    '卖家中心没有{s}尺码，或目前无法选择。',
    "The seller center doesn't offer {s}, or it can't be selected right now.",
    '販売者センターに{s}サイズがないか、今は選べません。',
  ],
  '옵션/수량 선택 창을 쓰지 못했어요.': [
    '无法使用尺码和数量的选择窗口。',
    "Couldn't use the size and quantity window.",
    'サイズ・数量の選択画面を使えませんでした。',
  ],
  '[판매 입찰 계속] 버튼이 눌리지 않았어요.': [
    '无法点击卖家中心的继续按钮。',
    "Couldn't click the seller center's continue button.",
    '販売者センターの「続ける」ボタンを押せませんでした。',
  ],
  '판매 희망가 칸이 여러 개라 멈췄어요.': [
    '挂单价栏有多个，已停止。',
    'Stopped: there are several price fields.',
    '出品価格の欄が複数あるため止めました。',
  ],
  '판매 희망가 칸을 찾지 못했어요.': [
    '未找到挂单价栏。',
    "Couldn't find the price field.",
    '出品価格の欄が見つかりませんでした。',
  ],
  '등록할 건수가 {n}건이라 멈췄어요(1건만 등록해요).': [
    '要上架的数量为{n}件，已停止（每次只上架1件）。',
    'Stopped: the seller center would place {n} (only 1 at a time is allowed).',
    '出品件数が{n}件のため止めました(1件だけ出品します)。',
  ],
  '등록할 건수가 보이지 않아 멈췄어요(1건만 등록해요).': [
    '未显示要上架的数量，已停止（每次只上架1件）。',
    "Stopped: the number of asks to place isn't shown (only 1 at a time is allowed).",
    '出品件数が表示されないため止めました(1件だけ出品します)。',
  ],
  '[판매 입찰하기] 버튼을 누르지 못했어요.': [
    '无法点击卖家中心的上架按钮。',
    "Couldn't click the seller center's button to place the ask.",
    '販売者センターの出品ボタンを押せませんでした。',
  ],
  '등록 확인 창이 열리지 않았어요.': [
    '上架确认窗口未打开。',
    "The confirmation window didn't open.",
    '出品の確認画面が開きませんでした。',
  ],
  '등록 확인 창이 열리지 않았어요. {s}': [
    '上架确认窗口未打开。{s}',
    "The confirmation window didn't open. {s}",
    '出品の確認画面が開きませんでした。{s}',
  ],
  '등록되었는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.': [
    '无法确认是否已上架。将重新读取列表确认。',
    "Couldn't confirm that the ask was placed. The list will be reloaded to check.",
    '出品できたか確認できませんでした。一覧を読み込み直して確認します。',
  ],
  '판매자센터 결과: {s}': ['卖家中心结果：{s}', 'Seller center: {s}', '販売者センターの結果: {s}'],
};
