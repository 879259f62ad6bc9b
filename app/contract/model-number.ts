/** Makers' model numbers, as all parts of the program write them. What looks otherwise is a product's name. */
export const MODEL_RE = /^[A-Za-z0-9][A-Za-z0-9._-]{3,24}$/;

/** A model number in its usual form, however it was typed. */
export const normModelIn = (typed: unknown): string =>
  String(typed ?? '')
    .trim()
    .toUpperCase()
    .replace(/[\s._/]+/g, '-')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '');
