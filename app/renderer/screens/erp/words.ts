import type { Words } from '../../i18n/words.ts';

export const WORDS: Words = {
  '매입 전표 양식 저장': ['保存进货单模板', 'Save the purchase form', '仕入れ伝票の様式を保存'],
  '매입 전표 파일 선택': ['选择进货单文件', 'Choose a purchase file', '仕入れ伝票ファイルを選択'],
  '매입과 판매를 한 장부에 모아 실제로 남은 돈을 보여 드려요.': [
    '把进货和销售汇总到一个账本，看清真正赚了多少。',
    'Purchases and sales in one ledger show what you really earned.',
    '仕入れと販売を1つの帳簿にまとめ、実際に残った額を表示します。',
  ],
  '장부 화면은 아직 준비 중이에요. 입고와 출고는 지금도 휴대폰으로 기록할 수 있어요.': [
    '账本页面还在准备中。入库和出库现在就能用手机记录。',
    "The ledger page isn't ready yet. You can already log stock in and out with your phone.",
    '帳簿の画面はただいま準備中です。入庫と出庫は今でもスマホで記録できます。',
  ],

  // Purchase slips
  '매입 내역이 없어요. 첫 줄 아래에 한 줄씩 적어 주세요.': [
    '没有进货记录。请在第一行下面逐行填写。',
    'There are no purchases. Write one a line, below the first line.',
    '仕入れの記録がありません。1行目の下に1行ずつ書いてください。',
  ],
  '칸 이름을 찾지 못했어요. [양식 내려받기]의 첫 줄(총결제액·모델번호 등)을 그대로 써 주세요.': [
    '找不到列名。请原样保留[下载模板]的第一行。',
    "Couldn't find the column names. Please keep the first line of [Download form] as it is.",
    '列の名前が見つかりません。[テンプレートをダウンロード]の1行目をそのまま使ってください。',
  ],
  '구매일 칸을 확인해 주세요.': [
    '请检查购买日期栏。',
    'Please check the date.',
    '購入日の欄を確認してください。',
  ],
  '총결제액 칸을 확인해 주세요.': [
    '请检查实付总额栏。',
    'Please check the total.',
    '支払総額の欄を確認してください。',
  ],
  '모델번호나 상품명 칸을 확인해 주세요.': [
    '请检查货号或商品名栏。',
    'Please check the model no. or the name.',
    '品番か商品名の欄を確認してください。',
  ],
  '수량({n}개까지) 칸을 확인해 주세요.': [
    '请检查数量栏（最多{n}件）。',
    'Please check the quantity (up to {n}).',
    '数量({n}個まで)の欄を確認してください。',
  ],
  '양식을 저장하지 못했어요. 다른 폴더를 골라 다시 저장해 주세요.': [
    '无法保存模板。请选择其他文件夹重新保存。',
    "Couldn't save the form. Please choose another folder.",
    'テンプレートを保存できませんでした。別のフォルダーを選んで保存し直してください。',
  ],

  // The ledger
  '등록할 매입 내역을 다시 확인해 주세요. 한 번에 {n}줄까지 넣을 수 있어요.': [
    '请检查要登记的进货记录。一次最多{n}行。',
    'Please check the purchases to add. Up to {n} lines go in at once.',
    '登録する仕入れをもう一度確認してください。一度に{n}行まで入れられます。',
  ],
  '바꿀 내용이 없어요.': ['没有要修改的内容。', 'There is nothing to change.', '変更する内容がありません。'],
  '지울 줄을 먼저 골라 주세요.': [
    '请先选择要删除的行。',
    'First choose the lines to delete.',
    '削除する行を先に選んでください。',
  ],
  '저장할 사이즈 답이 없어요.': [
    '没有要保存的尺码答案。',
    'There is no size answer to save.',
    '保存するサイズの回答がありません。',
  ],
};
