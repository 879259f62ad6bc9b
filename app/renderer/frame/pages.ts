/** The pages of the application view. */

export const PAGES = [
  'home',
  'link',
  'sourcing',
  'auto',
  'finder',
  'stock',
  'kbids',
  'kasks',
  'kstore',
  'kpstore',
  'ksales',
  'b2b',
  'settings',
  'kprice',
  'kbidm',
  'kstorem',
  'kpbidm',
  'kpstorem',
  'erp',
  'report',
] as const;
export type PageId = (typeof PAGES)[number];

/** Four pages that one screen shows, each with its title. */
export const KPRICE: Partial<Record<PageId, string>> = {
  kbidm: '일반판매 관리 (개인)',
  kstorem: '보관판매 관리 (개인)',
  kpbidm: '일반판매 관리 (입점)',
  kpstorem: '보관판매 관리 (입점)',
};

/** Two pages of the storage screen. */
export const KSTORE: Partial<Record<PageId, string>> = {
  kstore: '보관신청 (개인)',
  kpstore: '보관신청 (입점)',
};

/** These fill the window and scroll inside; the others scroll as a whole. */
export const WORKBENCHES: readonly PageId[] = [
  'sourcing',
  'auto',
  'finder',
  'kasks',
  'kbids',
  'kstore',
  'kpstore',
];

/** The screen that shows a page: its folder, and the section `page-` + its name. */
export function secOf(page: PageId): PageId {
  if (page in KSTORE) return 'kstore';
  return page in KPRICE ? 'kprice' : page;
}
