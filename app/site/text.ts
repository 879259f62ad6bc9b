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

const amountsIn = (text: string) =>
  [...text.matchAll(PRICE_RE)]
    .map(([, behind, before, bare]) => ({
      won: Number((behind ?? before ?? bare)!.replaceAll(',', '')),
      isBare: bare !== undefined,
    }))
    .filter(({ won }) => isPrice(won));

export const pricesIn = (text: string): number[] => amountsIn(text).map(({ won }) => won);

/**
 * The last one that is not struck out; a mall may show nothing but a struck price. A number without its currency that
 * stands beside a greater amount in won is a count, of likes, say.
 */
export const priceOf = (card: HTMLElement): number | null => {
  const shown = card.innerText
    .split('\n')
    .filter(line => !NOT_PRICE.test(line))
    .flatMap(amountsIn);
  const struck = [...card.querySelectorAll('del, s, strike')].flatMap(({ textContent }) =>
    pricesIn(textContent),
  );
  const valid = shown.filter(({ won }) => !struck.includes(won));
  const left = valid.length ? valid : shown;
  const greatest = Math.max(...left.map(({ won, isBare }) => (isBare ? 0 : won)));
  return left.findLast(({ won, isBare }) => !isBare || won >= greatest)?.won ?? null;
};

/** Whether a line can be part of the product's name. */
export const isWording = (line: string) => !ONLY_FIGURES.test(line) && !pricesIn(line).length;
