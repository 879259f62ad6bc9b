import type { Words } from '../../i18n/words.ts';

/** Why something of a product could not be read when the user opened it. */
export const READING_WORDS: Words = {
  '모델번호가 있어야 볼 수 있어요.': [
    '有货号才能查看。',
    'A model no. is required.',
    '品番がないと見られません。',
  ],
  '그 사이 다른 모델번호로 바뀌었어요.': [
    '期间货号已更改。',
    'The model no. has changed in the meantime.',
    'その間に品番が変わりました。',
  ],
  '같은 내용을 이미 읽고 있어요. 끝난 뒤 다시 눌러 주세요.': [
    '正在读取同类内容。请在完成后再点。',
    "Already reading this. Try again when it's done.",
    '同じ内容を読み取っています。終わってからもう一度押してください。',
  ],
  '읽지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法读取。请稍后再试。',
    "Couldn't read it. Please try again in a moment.",
    '読み取れませんでした。しばらくしてからもう一度お試しください。',
  ],
  'POIZON이 지금 이 상품의 입찰을 받지 않아요.': [
    'POIZON目前不接受该商品的挂单。',
    'POIZON takes no asks for this product right now.',
    'POIZONは今この商品の出品を受け付けていません。',
  ],
  '매입가를 아직 몰라 수익을 계산할 수 없어요.': [
    '尚不清楚进货价，无法计算利润。',
    "The buy price isn't known yet, so profit can't be calculated.",
    '仕入れ値がまだ分からず、利益を計算できません。',
  ],
  '사이즈별 수익을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法计算各尺码的利润。请稍后再试。',
    "Couldn't calculate profit by size. Please try again in a moment.",
    'サイズ別の利益を計算できませんでした。しばらくしてからもう一度お試しください。',
  ],
  'KREAM 상품 주소를 몰라 거래량을 읽지 못했어요.': [
    '不知道KREAM的商品网址，无法读取成交量。',
    "The KREAM page of this product isn't known, so its trades couldn't be read.",
    'KREAMの商品URLが分からず、取引数を読み取れませんでした。',
  ],
  '{s} 거래량을 계산하지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '无法统计{s}的成交量。请稍后再试。',
    "Couldn't count the trades on {s}. Please try again in a moment.",
    '{s}の取引数を計算できませんでした。しばらくしてからもう一度お試しください。',
  ],
};
