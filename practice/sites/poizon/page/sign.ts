/** The page signs what it asks for; an unsigned call gets nothing. */
export const signOf = (text: string) =>
  [...text].reduce((sum, letter) => (Math.imul(sum, 33) + letter.charCodeAt(0)) >>> 0, 5381).toString(16);
