/** Which column of a sheet is which, by what its maker has written above them. The words stand in his file: noi18n. */

export interface Column<Name extends string> {
  name: Name;
  /** A heading names it when it holds one of these, in any letter case. A later group counts only behind the earlier. */
  words: string[][];
  /** A heading with one of these is about something else. */
  never?: string[];
  /** The sheet may lack it. */
  isOptional?: true;
}

/** Titles and notes may stand above the headings. */
export const TOP_ROWS = 10;
/** Where the number of a model has a heading, its name is not taken for it. */
const MODEL_NAME = ['모델명', 'model name'];
const MODEL_NUMBER = ['모델번호', '품번', 'style'];

const holds = (heading: string, words: string[]) => words.some(word => heading.includes(word));

/** The likeliest first. */
const placesOf = (headings: string[], { words, never = [] }: Column<string>): number[] => {
  const isFor = (at: number, group: string[]) => holds(headings[at]!, group) && !holds(headings[at]!, never);
  const found = words.flatMap(group => [...headings.keys()].filter(at => isFor(at, group)));
  const first = headings[found[0] ?? -1] ?? '';
  if (!holds(first, MODEL_NAME) || holds(first, MODEL_NUMBER)) return found;
  return [...found.filter(at => holds(headings[at]!, MODEL_NUMBER)), ...found];
};

/** One of its places for each, none of them twice. */
const choose = (wishes: number[][], taken: number[] = []): number[] | null => {
  const [wish, ...others] = wishes;
  if (!wish) return taken;
  for (const place of wish) {
    const all = taken.includes(place) ? null : choose(others, [...taken, place]);
    if (all) return all;
  }
  return null;
};

/**
 * The row of the headings, and where each column stands: -1 for one that the sheet lacks. Those that it must have choose
 * in their order.
 */
export const findHeadings = <Name extends string>(rows: string[][], columns: Column<Name>[]) => {
  const needed = columns.filter(({ isOptional }) => !isOptional);
  for (const [at, row] of rows.slice(0, TOP_ROWS).entries()) {
    const headings = row.map(cell => cell.toLowerCase());
    const taken = choose(needed.map(column => placesOf(headings, column)));
    if (!taken) continue;
    const placeOf = (column: Column<Name>) => {
      if (!column.isOptional) return taken[needed.indexOf(column)]!;
      const places = placesOf(headings, column);
      return places.find(place => !taken.includes(place)) ?? places[0] ?? -1;
    };
    const places = Object.fromEntries(columns.map(column => [column.name, placeOf(column)]));
    return { at, places: places as Record<Name, number> };
  }
  return null;
};
