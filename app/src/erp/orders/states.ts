/**
 * In the page: the state of an order's line, in the first of these cells that names one. What the user may press beside it,
 * such as "반품신청", is none. Only where nothing else is said the first link counts.
 */
export const stateIn = (cells: Iterable<Element>): string => {
  const textOf = (cell: Element) => (cell.textContent ?? '').replace(/\s+/g, ' ').trim();
  const own = [...cells].map(cell => {
    const copy = cell.cloneNode(true) as Element;
    for (const offer of copy.querySelectorAll('a, button')) offer.remove();
    return textOf(copy);
  });
  const links = [...cells].flatMap(cell => [...cell.querySelectorAll('a')].map(textOf));
  // Between two links there may be a mere stroke.
  return [...own, ...links].find(text => /\p{L}/u.test(text)) ?? '';
};
