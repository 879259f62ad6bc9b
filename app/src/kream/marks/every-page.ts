/**
 * What all pages of KREAM and of its partner centre have in common. Whoever finds something changed on the real sites
 * mends it here; what only one page shows stands in that page's own file beside this one. The words are the sites':
 * noi18n.
 */

export const ORIGIN = 'https://kream.co.kr';
export const PARTNER = 'https://partner.kream.co.kr';

/** Where the pages send what they change. */
export const APIS = ['api.kream.co.kr', 'partner-api.kream.co.kr'];
export const PARTNER_API = 'partner-api.kream.co.kr';

/** Whose login is gone is sent there. */
export const LOGIN = '/login';
export const PARTNER_LOGIN = '/sign-in';

/** Beside the wordings by which any site keeps visitors out, or has too many of them. */
export const SHUT = '접근이 제한';
export const BUSY = '잠시 후 다시';
/** On a page that says no more than to come again later, these tell that it means this visitor. */
export const MEANS_HIM = '차단|제한|거부|비정상|자동화|매크로';

/** The yes to a question that lies over a page. */
export const DIALOG_YES = '.alert-dialog__button--confirm';

/** The program that draws the pages, and what it keeps in memory. */
export const APP = {
  root: '#__nuxt',
  router: '__vue_app__.config.globalProperties.$router',
  state: '__vue_app__.config.globalProperties.$pinia.state.value',
};
