import type { Words } from '../../i18n/words.ts';

/** Why something of a product could not be read when the user opened it. */
export const READING_WORDS: Words = {
  '모델번호가 있어야 볼 수 있어요.': [
    '有货号才能查看。',
    'This needs a model no.',
    '品番がないと見られません。',
  ],
  '그 사이 다른 모델번호로 바뀌었어요.': [
    '期间货号已更改。',
    'The product has another model no. by now.',
    'その間に品番が変わりました。',
  ],
  '같은 내용을 이미 읽고 있어요. 끝난 뒤 다시 눌러 주세요.': [
    '正在读取同类内容。请在完成后再点。',
    'The same is being read already. Press again when that is done.',
    '同じ内容を読み取っています。終わってからもう一度押してください。',
  ],
  '읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法读取。请稍后再点。',
    "It couldn't be read. Press again in a while.",
    '読み取れませんでした。しばらくしてからもう一度押してください。',
  ],
  'POIZON이 지금 이 상품의 입찰을 받지 않아요.': [
    'POIZON目前不接受该商品的出价。',
    'POIZON takes no bids for this product just now.',
    'POIZONは今この商品の入札を受け付けていません。',
  ],
  '매입가를 아직 몰라 수익을 계산할 수 없어요.': [
    '尚不清楚进货价，无法计算利润。',
    "The buy price isn't known yet, so there is no margin to show.",
    '仕入れ価格がまだ分からず、利益を計算できません。',
  ],
  '사이즈별 수익을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法计算各尺码的利润。请稍后再点。',
    "The margins by size couldn't be worked out. Press again in a while.",
    'サイズ別の利益を計算できませんでした。しばらくしてからもう一度押してください。',
  ],
  'KREAM 상품 주소를 몰라 거래량을 읽지 못했어요.': [
    '不知道KREAM的商品地址，无法读取成交量。',
    "KREAM's page of the product isn't known, so its sales couldn't be read.",
    'KREAMの商品アドレスが分からず、取引数を読み取れませんでした。',
  ],
  '{s} 거래량을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法统计{s}的成交量。请稍后再点。',
    "The sales at {s} couldn't be counted. Press again in a while.",
    '{s}の取引数を計算できませんでした。しばらくしてからもう一度押してください。',
  ],
};
