/** What the translations of a screen look like, and how those of all screens become the page's two dictionaries. */

/** Korean text → Chinese, English, Japanese. `{n}` in a key stands for a number, `{s}` for one word. */
export type Words = Readonly<Record<string, readonly [chinese: string, english: string, japanese: string]>>;

/** A text of several lines is shown as a text node for each, so that each line is translated by itself. */
export const linesOf = (text: string) => text.split(/(?<=\n)/);

export type ChineseAndEnglish = Record<string, readonly [chinese: string, english: string]>;
export type Japanese = Record<string, string>;

declare global {
  var JW_I18N_DICT: ChineseAndEnglish | undefined;
  var JW_I18N_JA: Japanese | undefined;
}

export function publishWords(...screens: readonly Words[]): void {
  const dictionary: ChineseAndEnglish = {};
  const japanese: Japanese = {};
  for (const words of screens) {
    for (const [korean, [chinese, english, ja]] of Object.entries(words)) {
      dictionary[korean] = [chinese, english];
      japanese[korean] = ja;
    }
  }
  globalThis.JW_I18N_DICT = dictionary;
  globalThis.JW_I18N_JA = japanese;
}
