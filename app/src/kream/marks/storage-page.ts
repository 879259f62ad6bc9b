/**
 * Announcing goods to KREAM's storage, `/inventory/{product}`: how many of which size, a question about the label, the
 * deposit. The words are KREAM's: noi18n.
 */

export const pathOf = (product: string) => `/inventory/${product}`;

/** A size with its number. The first button takes one away, the last adds one. */
export const COUNTER = { row: '.inventory_size_item', quantity: 'input.counter_quantity_input' };

export const ABOUT = {
  /** For each piece. */
  deposit: String.raw`개당\s*([\d,]+)\s*원`, // unseen
  /** Such a product is not taken at all. */
  refused: String.raw`신청할\s*수\s*없|보관\s*(판매|신청)\s*불가`, // unseen
  name: '.model_title', // unseen
  model: '.model_number', // unseen
};

export const FORM = {
  next: 'a.btn.full.solid',
  off: String.raw`\bdisabled\b`,
  /** The deposit for all pieces together. */
  total: '.deposit', // unseen
};

/** Which size stands on the label inside: every box wants its tick. */
export const LABEL = {
  sheet: '.layer_container',
  about: String.raw`안쪽\s*라벨`,
  box: '.example_box.label',
  yes: 'button.btn.solid.full.large, button.btn.solid',
};

export const DEPOSIT = {
  button: '.order-agreements-button button.display_button',
  usable: 'active',
  amount: String.raw`([\d,]+)\s*원`,
  /** What has to be agreed to before the money goes. */
  box: '.title-description-checkbox label',
  last: '.layer_bottom button.display_button',
};

/** Both on KREAM and in the partner centre. Their notes speak of what comes after it, too. */
export const DONE = String.raw`보관\s*(판매\s*)?신청이?\s*완료\s*(되었|됐)`;

/** Paths of what the page sends. */
export const SENT = { review: /stock_request\/review/i, confirm: /stock_request\/confirm/i };

/** What comes up over a page, and which of its other words matter. */
export const SAID = {
  popups:
    '[class*="toast"], [class*="alert"], [role="alertdialog"], [role="dialog"], [class*="bottom-sheet"], [class*="modal"]',
  words: String.raw`보관\s*신청이?\s*완료|발송\s*정보를\s*입력|제한|오류|실패|불가|초과|위반|로그인이\s*필요|결제수단|카드|본인인증|미등록|잘못된`,
};
