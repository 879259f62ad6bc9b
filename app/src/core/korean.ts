/** Korean particles depend on how the word before them ends. */

const FIRST = 0xac00;
const LAST = 0xd7a3;
/** Letters whose names end in a consonant, as in `29CM`, and a word that is read as one. */
const CLOSED_LATIN = /(?:[lmnr]|shop)$/i;
/** 영, 일, 삼, 육, 칠, 팔. */
const CLOSED_DIGIT = /[013678]$/;

const endsClosed = (word: string): boolean => {
  const code = word.charCodeAt(word.length - 1);
  if (code >= FIRST && code <= LAST) return (code - FIRST) % 28 > 0;
  return CLOSED_LATIN.test(word) || CLOSED_DIGIT.test(word);
};

/** The word as subject: `무신사가`, `롯데ON이`. */
export const asSubject = (word: string) => word + (endsClosed(word) ? '이' : '가');
