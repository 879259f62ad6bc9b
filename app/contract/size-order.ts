/** The order of sizes, whoever has written them: `240`, `250`; `S`, `M`, `L`, `XL`, `2XL`; `블랙 M`, `화이트 S`. */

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

const { compare } = new Intl.Collator('ko', { numeric: true });

interface Sized {
  size?: string;
}
export const bySizeAsc = ({ size: one = '' }: Sized, { size: other = '' }: Sized): number =>
  compare(numbered(one), numbered(other));
