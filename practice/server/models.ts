/** Which models of the catalogue a text means: by the numbers that it states, else by brand and name. */
import { CATALOGUE, type MarketGood } from '../catalogue.ts';
import { ENGLISH } from '../goods.ts';

const bare = (text: string) => text.toUpperCase().replace(/[^A-Z0-9]/g, '');

const NUMBERED = CATALOGUE.filter(({ model }) => model);
const BY_NUMBER = new Map(NUMBERED.map(good => [bare(good.model), good]));

// ---- numbers --------------------------------------------------------------------------------------------

/** Everything in a text that may be a number, also where a blank divides it: `CJ1288 001`. */
const codesIn = (text: string): string[] => {
  const parts = text.match(/[A-Za-z0-9][A-Za-z0-9._-]*/g) ?? [];
  return parts.flatMap((part, at) => [`${part}-${parts[at + 1] ?? ''}`, part]);
};

/** Malls write letters of their own before a number: `NKDD1391-100`. */
const known = (code: string): MarketGood | undefined => {
  const letters = bare(code);
  const ownLetters = /^[A-Z]{1,4}/.exec(letters)?.[0].length ?? 0;
  for (let cut = 0; cut <= ownLetters; cut++) {
    const good = BY_NUMBER.get(letters.slice(cut));
    if (good) return good;
  }
  return;
};

const distinct = (goods: MarketGood[]) => [...new Map(goods.map(good => [good.model, good])).values()];

/** The goods whose numbers stand in the texts, in their order. */
export const statedIn = (texts: string[]): MarketGood[] =>
  distinct(texts.flatMap(codesIn).flatMap(code => known(code) ?? []));

/** All colours of a model of which the texts give the first part alone: `DD1391`. */
export const coloursOf = (texts: string[]): MarketGood[] => {
  const stems = texts.flatMap(codesIn).filter(code => code.length >= 5 && /\d/.test(code));
  const family = stems.map(stem => {
    const begins = `${stem.toUpperCase()}-`;
    return NUMBERED.filter(({ model }) => model.startsWith(begins));
  });
  return distinct(family.find(goods => goods.length > 1) ?? []);
};

const CAPTION = /(?:번호|품번|코드|모델명?|style|model)[^A-Za-z0-9]*(?:no\.?|code|number)?[^A-Za-z0-9]*/i;
const MODEL = /^(?=.*[A-Z])(?=.*\d)[A-Z0-9][A-Z0-9._-]{4,24}$/;

/** A number that the catalogue doesn't have, but that a caption calls one. */
export const unknownIn = (texts: string[]): string | null => {
  for (const text of texts) {
    const behind = text.split(CAPTION).slice(1).join(' ').trim().split(/[\s/]/)[0] ?? '';
    if (MODEL.test(behind.toUpperCase())) return behind.toUpperCase();
  }
  return null;
};

// ---- names ----------------------------------------------------------------------------------------------

/** What malls add to any name. */
const ADDED = new Set(
  '남성 여성 남녀공용 공용 운동화 스니커즈 신발 정품 국내매장판 men women unisex'.split(' '), // noi18n
);

const wordsIn = (text: string): string[] => text.match(/[\p{L}\p{N}'.]+/gu) ?? [];
const wordsOf = (text: string) => wordsIn(text.toLowerCase());
const BRANDS = Object.entries(ENGLISH).map(([korean, english]) => ({
  korean,
  names: [korean.toLowerCase(), english.toLowerCase()],
}));

/** The brand's name at the markets, whichever way a mall writes it. */
const brandIn = (text: string) => {
  const lower = text.toLowerCase();
  return BRANDS.find(({ names }) => names.some(name => lower.includes(name)))?.korean;
};

/** The markets sell things of that brand. One that nobody can name may be among them. */
export const isSold = (brandName: string, name: string): boolean =>
  !brandName || brandIn(brandName) !== undefined || brandIn(name) !== undefined;

/** Without the brand, numbers and what every name may have. */
const ownWords = (name: string, brand: string) => {
  const brandWords = wordsOf(`${brand} ${ENGLISH[brand] ?? ''}`);
  return wordsOf(name).filter(word => !ADDED.has(word) && !brandWords.includes(word));
};

/** The one good with exactly these words in its name; of that brand, where one is named. */
export const named = (brandName: string, name: string): MarketGood | null => {
  const brand = brandIn(brandName) ?? brandIn(name);
  const isCalled = (good: MarketGood) => {
    const words = (text: string) => ownWords(text, good.brand).toSorted().join(' ');
    return [good.name, good.nameEnglish].some(own => words(own) === words(name));
  };
  const alike = CATALOGUE.filter(good => (!brand || good.brand === brand) && isCalled(good));
  return alike.length === 1 ? alike[0]! : null;
};

const MOST_LETTERS = 40;
/** `3종 택1`: several products have no name in common. */
const ASSORTED = /\d+\s*종|택\s*\d/;

/** What one would type into a market's search. */
export const searchWords = (brandName: string, name: string): string => {
  if (ASSORTED.test(name)) return '';
  const plain = name.replace(/\[[^\]]*\]|\([^)]*\)/g, ' ');
  const brand = brandIn(brandName) ?? brandIn(name) ?? brandName;
  const words = [...wordsIn(brand), ...wordsIn(plain)].filter(word => !ADDED.has(word.toLowerCase()));
  const chosen: string[] = [];
  for (const word of new Set(words)) {
    if ([...chosen, word].join(' ').length > MOST_LETTERS) break;
    chosen.push(word);
  }
  return chosen.join(' ');
};
