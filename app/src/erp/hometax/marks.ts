/**
 * What the program goes by at the tax site: the first place to look when a user reports that it no longer gets on there.
 * "Unseen" marks what nobody has looked at on the real page yet.
 */

export const DOMAIN = 'hometax.go.kr';

/** The number of the screen for receipts in bulk, in its address and in its menu link. */
export const SCREEN = 'tm3lIdx=4606020200';
export const BULK = `https://${DOMAIN}/websquare/websquare.html?w2xPath=/ui/pp/index_pp.xml&tmIdx=46&tm2lIdx=4606020000&${SCREEN}`;
export const MENU = '#menuAtag_4606020200, #combineMenuAtag_4606020200'; // unseen

/** Of the buttons whose ids are not known the words are. The one that issues the receipts is the user's alone. */
export const BUTTONS = {
  attach: { id: '', words: '파일첨부' }, // unseen
  verify: { id: 'mf_txppWframe_trigger37', words: '파일검증' },
  issue: { id: '', words: '일괄발급' }, // unseen
} as const;

export const LOGIN = {
  /** The header has a link that says one of the two; all else in it may be there for strangers too. */
  header: '#mf_wfHeader, [id^="mf_wfHeader_"]',
  out: '로그아웃',
  /** What the page speaks of while it waits for a login. */
  wanted: '로그인|인증서|간편인증',
} as const;

/** What lies over the page while it works, and what it asks or tells without the browser's own dialogs. */
export const OVER = {
  busy: '처리\\s*중입니다',
  dialogs: '.w2modal, .w2popup_window, .w2window', // unseen
} as const;

/** What the site says of a file. Unseen. */
export const FILE_WORDS = {
  /** Tells of no fault at all. */
  none: /(오류|실패)[^\d.]{0,8}(0\s*건|없)/g,
  fault: /오류|실패|불가|잘못|초과|않(습|았|은)|없습|아닙|아니/,
  success: /완료|정상|성공/,
  /** Only tells how far it is; anything else asks for something that is missing. */
  progress: /되었|하였|했습|시작/,
  /** Such a question is the user's to answer. */
  issue: /발급/,
  verify: /검증/,
} as const;

/** What a line of the site's list of files says of its state. Unseen. */
export const LIST_WORDS = {
  state: /발급|검증|오류|처리/,
  /** The button that issues them may stand in the line, too. */
  button: /^일괄\s*발급$/,
  issued: /발급\s*(처리\s*)?완료/,
  issue: /발급/,
  fault: /오류|대기|실패|불가|취소/,
  /** There are no receipts yet. */
  open: /검증|가능|요청|예정|처리|진행|발급\s*[중전]|미발급/,
} as const;
