export interface Row {
  /** As a spreadsheet shows it: blank ones count. */
  number: number;
  /** A filter has left it out, or the user has: he doesn't see it. */
  isHidden?: boolean;
  cells: string[];
}
