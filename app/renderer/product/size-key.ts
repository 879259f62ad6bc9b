/** By what sizes are told apart. */

/** There are few labels, and thousands of products that have them. */
const keys = new Map<string, string>();

/** Malls and markets write the same size in other ways: what begins with a number counts by that number. */
export function sizeKey(label: string): string {
  let key = keys.get(label);
  if (key === undefined) {
    const number = /\d[\d.]*/.exec(label)?.[0];
    key = number ? String(Number.parseFloat(number)) : label.trim().toUpperCase();
    keys.set(label, key);
  }
  return key;
}
