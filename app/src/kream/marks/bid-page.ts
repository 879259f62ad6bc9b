/** The page of one of the user's sell bids. The words are KREAM's: noi18n. */

export const pathOf = (id: string) => `/my/selling/${id}`;

export const BID = {
  stands: String.raw`판매\s*입찰\s*중`,
  remove: 'li.remove_order a[href="#remove_order"]',
  dialogs: '[class*="alert-dialog"], [role="alertdialog"], [role="dialog"], .layer_container',
  /** The dialog's button says the same as the link that has opened it. */
  confirm: String.raw`^입찰\s*지우기$`,
};
