/** The page on which a size of a product is offered for sale, up to the last press. The words are KREAM's: noi18n. */

/** The size is named by its key. */
export const pathOf = (product: string, size: string) => `/sell/${product}?${new URLSearchParams({ size })}`;
/** Who asks for a size that can't be sold is sent there. */
export const PRODUCT = '/products/';

export const FORM = {
  /** An ask that is on its way carries its number in the address: what is shown is still the line before. */
  request: 'ask_request_id',
  tab: 'li[role="tab"]',
  /** Not the sale at once. */
  bidTab: String.raw`^판매\s*입찰$`,
  days: 'a.btn, button.btn',
  day: '일',
  isOn: 'is_active',
  price: 'input.input_amount',
  /** Leads to the last look. */
  next: String.raw`^(판매\s*)?입찰\s*계속$`, // unseen
};

/** In the page's memory; all unseen but `instant`. The first name that holds something counts. */
export const STORE = {
  instant: 'sell.isInstant',
  size: ['sell.product_option.key', 'sell.productOption.key', 'sell.option', 'sell.size'],
  price: ['sell.price', 'sell.askPrice'],
  days: ['sell.expiresIn', 'sell.expires_in', 'sell.days'],
};

/** Selling to the highest bidder, on a tab of its own. */
export const SALE = {
  tab: String.raw`^즉시\s*판매$`,
  next: String.raw`^즉시\s*판매\s*계속$`,
};

export const LAST = {
  button: '입찰하기',
  instant: '즉시',
  /** The sheet on which the seller agrees to KREAM's rules. */
  sheet: '[class*="bottom-sheet"], [class*="bottom_sheet"], .layer_container, [role="dialog"]',
  /** Asks whether the same shall be offered twice. */
  dialog: '[class*="alert-dialog"]',
  again: String.raw`판매\s*입찰\s*중복`,
  againYes: String.raw`^판매\s*입찰하기$`,
  done: String.raw`입찰이?\s*(등록이?\s*)?완료`, // unseen
};

/** The same look where the size is sold at once. */
export const LAST_OF_SALE: typeof LAST = {
  ...LAST,
  button: '판매하기',
  instant: '입찰',
  done: String.raw`판매가?\s*(완료|체결)|거래가\s*체결`, // unseen
};

/** Paths of what the page sends. */
export const SENT = {
  preview: /preview_ask/,
  request: /\/ask-requests$/,
  /** This is the ask itself. */
  final: /^(PATCH )?\/api\/screens\/ask-request-completes|^\/api\/m\/asks\/?$/i,
};
