/** Figures as the tools print them. */

export const amount = (value: number | null | undefined) => value?.toLocaleString('en') ?? '–';

export const table = (heads: string[], rows: (string | number | null | undefined)[][]) => {
  const cells = [
    heads,
    ...rows.map(row => row.map(cell => (typeof cell === 'string' ? cell : amount(cell)))),
  ];
  const widths = heads.map((_, column) => Math.max(...cells.map(row => row[column]!.length)));
  for (const row of cells)
    console.log(`  ${row.map((cell, column) => cell.padStart(widths[column]!)).join('  ')}`);
};
