/** How the last reading went: the check itself never says a word. */
export const about = {
  /** Pictures, and the pieces that they were cut into. */
  fetched: 0,
  tiles: 0,
  /** Whether Windows gave a list; null: it was not asked. */
  psOk: null as boolean | null,
  err: '',
};

const LENGTH = 120;

export const note = (error: unknown, lead = '') => {
  const text = error instanceof Error ? error.message : String(error);
  about.err = (lead + text).slice(0, LENGTH);
  return null;
};
