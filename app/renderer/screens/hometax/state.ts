import type { HometaxFreq, HometaxView } from '../../../contract/page.ts';

/** The schedule as it stands in the dialog, saved or not. */
export const HTX = {
  freq: 'weekly' as HometaxFreq,
  /** Days of the week, Sunday is 0; and of the month. */
  days: [1],
  dom: [1],
  /** What the program said last. */
  st: null as HometaxView | null,
  /** The user has changed something and not saved it yet: no answer may take it from him. */
  isEdited: false,
  /** The status line tells of a run that this page has seen. */
  isSaid: false,
};

export const HTX_DAY = ['일', '월', '화', '수', '목', '금', '토'];
