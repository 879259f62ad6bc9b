import type { PageId } from '../../frame/pages.ts';

/** What the user is writing; it stays while he looks at other pages. */
export const REP = {
  /** The chosen category. */
  cat: '',
  /** The page that the report is about. */
  page: '' as PageId | '',
  cats: [] as string[],
  /** JPEG data addresses. */
  imgs: [] as string[],
};
