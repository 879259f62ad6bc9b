/** What several malls have in common, said once. */

/** Captions of benefit prices. */
export const CAPTIONS = {
  bestBenefit: '최대혜택가',
} as const;

/** How many are left, in an option's text. */
export const LEFT_RE = '(\\d{1,5})개\\s*남음';
