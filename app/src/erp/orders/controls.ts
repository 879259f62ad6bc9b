/** In the page: what a person would do with a list's own controls. */

/** Presses the first thing to be seen that says one of the words; earlier words come first. */
export const press = (within: string, words: string[]): boolean => {
  const shown = [...document.querySelectorAll<HTMLElement>(within)].filter(one => one.offsetParent);
  const wanted = words
    .map(word => shown.find(one => (one.innerText || one.title).trim() === word))
    .find(one => one);
  wanted?.click();
  return wanted !== undefined;
};

/** Writes into fields, by their selectors; false when one is missing. */
export const fillIn = (values: Record<string, string>): boolean => {
  const fields = Object.entries(values).map(([mark, value]) => ({
    field: document.querySelector<HTMLInputElement | HTMLSelectElement>(mark),
    value,
  }));
  if (fields.some(({ field }) => !field)) return false;
  for (const { field, value } of fields) {
    field!.value = value;
    for (const type of ['input', 'change']) field!.dispatchEvent(new Event(type, { bubbles: true }));
  }
  return true;
};
