export interface Row {
  /** As a spreadsheet shows it: blank ones count. */
  number: number;
  /** A filter has left it out, or the user has: he doesn't see it. */
  isHidden?: boolean;
  cells: string[];
}

export interface Read {
  rows: Iterable<Row>;
  /** Which sheet of a workbook that is, where others hold something, too. */
  tab: string;
}
