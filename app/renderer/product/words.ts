import type { Words } from '../i18n/words.ts';

export const WORDS: Words = {
  // Stock
  '{n}개': ['{n}件', '{n}', '{n}点'],
  '{n}개+': ['{n}件以上', '{n}+', '{n}点以上'],
  품절: ['售罄', 'Sold out', '売り切れ'],
  '수량 있음': ['有货', 'In stock', '在庫あり'],
  '확인 불가': ['无法确认', 'Unknown', '確認不可'],
  '재고 수량': ['库存数量', 'In stock', '在庫数'],
  '재고 현황': ['库存情况', 'Open the list', '在庫状況'],
  '사이즈 정보 없음': ['没有尺码信息', 'No sizes found', 'サイズ情報なし'],
  '✔ 눌러 확인': ['点✔查看', 'Press ✔ to check', '✔を押して確認'],
  '(수익이 가장 큰 사이즈)': ['（利润最高的尺码）', '(the size that pays best)', '(利益が一番大きいサイズ)'],
  '사이즈별 값이 없어요.': [
    '没有各尺码的数据。',
    'There are no figures by size.',
    'サイズごとの値がありません。',
  ],

  // Benefits
  '{n}개 구매 시 총 {s} (개당 {s})': [
    '购买{n}件共{s}（每件{s}）',
    '{n} cost {s} together ({s} each)',
    '{n}点の購入で合計{s} (1点あたり{s})',
  ],
  '이 쿠폰 -{n}원': ['此优惠券-{n}韩元', 'this coupon -₩{n}', 'このクーポン -{n}ウォン'],
  '일부 혜택 미확인 — 쿠폰 이름이나 금액 합계를 확인하지 못한 항목이 있어요.': [
    '部分优惠未确认 — 有些项目的优惠券名称或金额合计无法确认。',
    "Some benefits aren't confirmed — a coupon's name or a sum couldn't be checked.",
    '一部の特典が未確認です — クーポン名や合計金額を確認できない項目があります。',
  ],
  '참고 (예상할인가에 포함 안 됨)': [
    '参考（不计入预计到手价）',
    'For reference (not in the expected price)',
    '参考 (予想割引価格には含みません)',
  ],
  '참고: 다른 결제수단·멤버십 조건 가격 (예상할인가에 포함 안 됨)': [
    '参考：其他支付方式、会员条件下的价格（不计入预计到手价）',
    'For reference: prices with other payments or memberships (not in the expected price)',
    '参考: 他の決済方法・会員条件での価格 (予想割引価格には含みません)',
  ],
  '할인 내역을 읽지 못했어요.': [
    '无法读取优惠明细。',
    "The discounts couldn't be read.",
    '割引の内訳を読み取れませんでした。',
  ],

  선택: ['选择', 'Choose', '選ぶ'],
  '{n}만건': ['{n}万笔', '', '{n}万件'],
};
