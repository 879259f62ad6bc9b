/** How amounts, names and addresses are written for a small screen. */

/** Messages stay well below what Telegram takes. */
export const MOST = 3800;

/** Made when it is first needed: that takes as long as much of the program's start. */
let letters: Intl.Segmenter | undefined;

/** At most so much of it, and no half letters: an emoji is several characters long. */
export const cut = (text: string, most: number): string => {
  if (text.length <= most) return text;
  letters ??= new Intl.Segmenter('ko');
  return text.slice(0, letters.segment(text).containing(most)?.index ?? most);
};

/** What has no model number goes by that of its page at KREAM, which says nothing to anybody. */
export const STAND_IN = /\(?KREAM-\d+\)?/;

export const won = (amount: number | null | undefined) =>
  Number.isFinite(amount) ? `${Math.round(amount!).toLocaleString('ko-KR')}원` : '—';
export const signed = (amount: number) => (amount < 0 ? '-' : '+') + won(Math.abs(amount));

export const isSecure = (url: string | null | undefined): url is string => /^https:\/\//.test(url ?? '');

/** One line: the names that malls and markets give may have several. */
export const oneLine = (text: string | null | undefined) => (text ?? '').replace(/\s+/g, ' ').trim();

/** A brand that the name begins with anyway is not said twice. */
export const fullName = (brand: string | undefined, name: string | undefined) => {
  const [maker, product] = [oneLine(brand), oneLine(name)];
  return product.toLowerCase().startsWith(maker.toLowerCase()) ? product : `${maker} ${product}`.trim();
};
