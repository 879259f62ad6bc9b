/** What a filter of the workbook hides was left out: whoever loads it may have forgotten that. */
import { fmtNum } from './format.ts';

export const hiddenLines = (count: number): string[] =>
  count ? [`숨겨진 ${fmtNum(count)}줄은 읽지 않았어요`] : [];
