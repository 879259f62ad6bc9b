/** What the translations of a screen look like, and how those of all screens become the page's two dictionaries. */

/**
 * Korean text → Chinese, English, Japanese. `{n}` in a key stands for a number; `{s}` for a name, a reason or any other
 * text, which is translated too where it has words of its own. Texts that are joined by ` · `, `, ` or `: ` and
 * sentences that follow each other need no key together.
 */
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
  publish('JW_I18N_DICT', () => gather(screens, ([chinese, english]) => [chinese, english]));
  publish('JW_I18N_JA', () => gather(screens, ([, , japanese]) => japanese));
}

const gather = <T>(screens: readonly Words[], pick: (texts: Words[string]) => T): Record<string, T> =>
  Object.fromEntries(
    screens.flatMap(words => Object.entries(words).map(([korean, texts]) => [korean, pick(texts)])),
  );

/** A global that is made when it is first read: a page that stays Korean never pays for its dictionaries. */
function publish(name: string, make: () => unknown): void {
  const settle = (value: unknown) =>
    Object.defineProperty(globalThis, name, { value, writable: true, enumerable: true, configurable: true });
  Object.defineProperty(globalThis, name, {
    get() {
      settle(make());
      return this[name];
    },
    set: settle,
    enumerable: true,
    configurable: true,
  });
}
