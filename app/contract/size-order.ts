/** The order of sizes, whoever has written them: `240`, `250`, `260(US 8)`, `FREE`, `S`, `M`, `L`, `XL`, `2XL`. */

/** Not the `s` of `Men's`, nor the `M` of `EU Men`. */
const LETTER = /(?<![a-z\d'’])([2-9]?x+)?([sml])(?![a-z])/gi;
const M = 50;
const SIDES: Record<string, number> = { s: -1, m: 0, l: 1 };

/** With numbers for letters. They stand behind whatever is no size, as `FREE`. */
const numbered = (label: string) =>
  label.replace(LETTER, (_, more: string = '', letter: string) => {
    const steps = 1 + (Number(more[0]) || more.length);
    return `zz${M + SIDES[letter.toLowerCase()]! * steps}`;
  });

interface Sized {
  size?: string | null;
}
const { compare } = new Intl.Collator('ko', { numeric: true });
const orderBy =
  (number: RegExp) =>
  (a: Sized, b: Sized): number => {
    const [one, other] = [a.size ?? '', b.size ?? ''];
    const first = (label: string) => Number(number.exec(label.replace(LETTER, ''))?.[0] ?? Infinity);
    // Infinity less Infinity is no number.
    return first(one) - first(other) || compare(numbered(one), numbered(other));
  };

/** By the first number of each label; those without one come last. */
export const bySizeAsc = orderBy(/\d+(\.\d+)?/);
/** The same for a mall's options, which may begin with a colour: it holds its sizes together. */
export const byOption = orderBy(/^\s*\d+(\.\d+)?/);
