/** What a list of purchases or sales comes to: groups, captions and sums in a small table. */
import { el } from './state.ts';

type Weight = 'main' | 'total';
type Sign = 'plus' | 'minus' | '';

export interface CashCell {
  group: string;
  label: string;
  value: string;
  /** The sums that count most stand out, and which way they go. */
  mark?: Weight | Sign | `${Weight} ${Sign}`;
}

/** Neighbours of one group share its heading. */
export function ebCash(box: HTMLElement, cells: CashCell[]): void {
  const [groups, labels, values] = [el('tr'), el('tr'), el('tr')];
  for (const [at, { group, label, value, mark = '' }] of cells.entries()) {
    if (cells[at - 1]?.group === group) (groups.lastElementChild as HTMLTableCellElement).colSpan += 1;
    else groups.append(el('th', 'grp', group));
    labels.append(el('th', label.includes('수수료') ? 'n fee' : 'n', label));
    values.append(el('td', `n ${mark}`.trim(), value));
  }
  const [head, body, table] = [el('thead'), el('tbody'), el('table', 'tbl cash')];
  head.append(groups, labels);
  body.append(values);
  table.append(head, body);
  box.replaceChildren(table);
  box.hidden = false;
}
