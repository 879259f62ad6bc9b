/** A small table of a product's sizes. */
import { el } from '../frame/state.ts';

/** A text with its look, and how long the rule under a margin is, of the longest in its column. */
export type Cell = readonly [text: string, look?: string, share?: number];

export function xTable(heads: string[], rows: Cell[][], note = ''): HTMLElement {
  const part = el('div', 'size-table');
  if (rows.length) part.append(tableOf(heads, rows));
  else part.append(el('p', 'note', '사이즈별 값이 없어요.'));
  if (note) part.append(el('p', 'note', note));
  return part;
}

function tableOf(heads: string[], rows: Cell[][]): HTMLTableElement {
  const table = el('table', 'tbl dense low');
  const head = table.createTHead().insertRow();
  head.append(...heads.map(text => el('th', 'n', text)));
  const body = table.createTBody();
  for (const cells of rows) body.insertRow().append(...cells.map(cellOf));
  return table;
}

export function cellOf([text, look = '', share]: Cell): HTMLTableCellElement {
  const cell = el('td', `n ${look}`.trim(), text);
  if (share !== undefined) cell.style.setProperty('--v', String(share));
  return cell;
}
