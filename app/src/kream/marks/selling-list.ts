/** The list of the user's own sell bids, `/my/selling`. The words are KREAM's: noi18n. */

export const PATH = '/my/selling?tab=bidding';
/** Brings the rows, also those of sales. */
export const API = '/o/asks/';

export const LIST = {
  /** Each leads to the page of its bid. */
  row: 'a[href*="/my/selling/"]',
  id: String.raw`/my/selling/(\d{5,12})(\?|$)`,
  /** How many there are, in the page's text. */
  total: String.raw`판매\s*입찰\s*([\d,]+)`,
  nothing: String.raw`(거래|입찰)\s*내역이\s*없|판매해\s*보세요`, // unseen for bids
  /** The lines of a row: a price and a date are known by their form; the first other one is the product's name. */
  price: String.raw`^[\d,]+\s*원$`,
  expires: String.raw`(\d{2}|\d{4})[./-]\d{1,2}[./-]\d{1,2}`,
  model: String.raw`^(?=.*\d)[A-Z0-9]+([-/ ][A-Z0-9]+)+$`,
};
