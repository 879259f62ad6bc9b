/** Texts as a page writes them, and the prices in them. */

export const tidy = (text: string | null | undefined) => (text ?? '').replace(/\s+/g, ' ').trim();

const PRICE_RE =
  /(\d{1,3}(?:,\d{3})+|\d{4,})\s*원|₩\s*(\d{1,3}(?:,\d{3})+)|(?<![\d,])(\d{2,3},\d{3}|\d{1,3}(?:,\d{3}){2})(?![\d,])/g;
/** A line with one of these tells of some other money than the product's price. */
const NOT_PRICE = /배송|적립|쿠폰|포인트|혜택|카드|리뷰|최대|무료|할부/;
const ONLY_FIGURES = /^[\d,.\s%원₩]*$/;

const LEAST = 1000;
const MOST = 100_000_000;
export const isPrice = (won: number) => Number.isInteger(won) && won >= LEAST && won <= MOST;

export const pricesIn = (text: string): number[] =>
  [...text.matchAll(PRICE_RE)]
    .map(([, ...digits]) => Number(digits.find(Boolean)!.replaceAll(',', '')))
    .filter(isPrice);

/** The last one that is not struck out; a mall may show nothing but a struck price. */
export const priceOf = (card: HTMLElement): number | null => {
  const shown = card.innerText
    .split('\n')
    .filter(line => !NOT_PRICE.test(line))
    .flatMap(pricesIn);
  const struck = [...card.querySelectorAll('del, s, strike')].flatMap(({ textContent }) =>
    pricesIn(textContent),
  );
  const valid = shown.filter(price => !struck.includes(price));
  return (valid.length ? valid : shown).at(-1) ?? null;
};

/** Whether a line can be part of the product's name. */
export const isWording = (line: string) => !ONLY_FIGURES.test(line) && !pricesIn(line).length;
