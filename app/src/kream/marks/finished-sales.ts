/** The list of the user's finished sales, and the page of each. The words are KREAM's: noi18n. */

export const FINISHED = '/my/selling?tab=finished';
export const pathOfSale = (id: string) => `/my/selling/${encodeURIComponent(id)}`;

export const FINISHED_LIST = {
  /** Each leads to the page of its sale. */
  row: 'a[href*="/my/selling/"]',
  id: String.raw`/my/selling/(\d{5,12})(\?|$)`,
  nothing: String.raw`내역이\s*없|판매해\s*보세요`,
  settled: String.raw`정산\s*완료`,
  /** Where a row has them. */
  name: '.text_item',
  size: '.option_item',
  status: '.label_item',
  date: '.caption_item',
};

/** On the page of a sale, whose text has a line for each caption and each value. */
export const SALE = {
  order: String.raw`^주문번호\s+(\S+)`,
  product: String.raw`^상품\s*상세$`,
  price: String.raw`^(즉시\s*판매가|판매\s*희망가|판매가)$`,
  fee: '^수수료$',
  settle: '^정산금액$',
  soldAt: String.raw`^거래\s*일시$`,
  settledAt: '^정산일$',
  shipping: String.raw`^발송\s*정보`,
  parcel: String.raw`^(\S{2,15})\s+(\d{9,15})$`,
};
