/**
 * Announcing goods to KREAM's storage through its partner centre. Class names there end in a changing part. The words
 * are the centre's: noi18n.
 */

export const START = '/business/inventory';
const PRODUCTS = `${START}/products`;
export const searchFor = (text: string) => `${PRODUCTS}?${new URLSearchParams({ keyword: text })}`;
export const aboutOf = (product: string) => `${PRODUCTS}/${product}/create`;
/** The same page with its choice of sizes open. */
export const formOf = (product: string) => `${PRODUCTS}/${product}/request`; // unseen

export const FOUND = {
  /** Leads to the page of a product. */
  link: 'a[href*="/business/inventory/products/"]',
  card: '[class*="ProductCard_item"]', // unseen
  nothing: String.raw`검색\s*결과가\s*없`, // unseen
  model: 'b', // unseen
};

export const ABOUT = {
  refused: String.raw`신청할\s*수\s*없|보관\s*(판매|신청)\s*불가`, // unseen
  name: 'h1', // unseen
  model: 'main b', // unseen
};

export const COUNTER = { row: '[class*="OptionRow_row"]', quantity: 'input' }; // unseen

/** Each is found by its own words, whatever blanks stand between them. */
export const STEPS = {
  modal: '[role="dialog"]',
  /** All pieces that are chosen. */
  count: String.raw`총\s*수량\s*([\d,]+)`, // unseen
  next: '보관판매신청계속',
  request: '창고보관신청계속',
  deposit: String.raw`총\s*보증금\s*([\d,]+)\s*원`, // unseen
  dialog: '[role="alertdialog"]',
  dialogCount: String.raw`총\s*([\d,]+)\s*개`, // unseen
  dialogAmount: String.raw`([\d,]+)\s*원`,
  yes: '확인',
};

export const SENT = { review: /inventory\/requests\/review/i, confirm: /inventory\/requests\/confirm/i };
