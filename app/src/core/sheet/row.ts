export interface Row {
  /** As a spreadsheet shows it: blank ones count. */
  number: number;
  cells: string[];
}
