/** So many won have a digit more than the columns of a table usually hold. */
const LONG = 10_000_000;

/** Widens the columns of the table's amounts while one of them is that long, at the cost of its names. */
export function makeRoom<Row>(
  body: HTMLElement,
  rows: Row[],
  amountsOf: (row: Row) => (number | null | undefined)[],
): void {
  const isLong = rows.some(row => amountsOf(row).some(amount => Math.abs(amount ?? 0) >= LONG));
  body.closest('table')!.classList.toggle('roomy', isLong);
}
