/** The table by keyboard: it is one stop for the tabulator, and the arrows lead from cell to cell. */
import { $ } from '../../frame/state.ts';
import { COLUMNS } from './columns.ts';

const ARROWS: Record<string, [down: number, right: number]> = {
  ArrowDown: [1, 0],
  ArrowUp: [-1, 0],
  ArrowRight: [0, 1],
  ArrowLeft: [0, -1],
};

/** Where the user was last. */
let column = COLUMNS.findIndex(({ heading }) => heading === '모델번호');

export function bindKeys(): void {
  const table = $('autoTable');
  const body = $<HTMLTableSectionElement>('autoRows');
  table.addEventListener('focus', () => cellOf(body.querySelector('tr[data-no]'))?.focus());
  // Back from a cell leads out of the table.
  table.addEventListener('focusin', ({ target }) => {
    if (target !== table) table.tabIndex = -1;
  });
  table.addEventListener('focusout', () => {
    table.tabIndex = 0;
  });
  body.addEventListener('keydown', event => {
    const cell = event.target as HTMLTableCellElement;
    if (cell.localName !== 'td') return;
    if (event.key === 'Enter' || event.key === ' ') {
      event.preventDefault();
      (cell.querySelector<HTMLElement>('button, input') ?? cell).click();
      return;
    }
    const way = ARROWS[event.key];
    if (!way) return;
    event.preventDefault();
    const [down, right] = way;
    const row = cell.parentElement as HTMLTableRowElement;
    column = Math.max(0, Math.min(row.cells.length - 1, cell.cellIndex + right));
    cellOf(down ? beside(row, down) : row)?.focus();
  });
}

const cellOf = (row: Element | null) => (row as HTMLTableRowElement | null)?.cells[column];

/** The table that is open under a row is no row of its own. */
function beside(row: Element, down: number): Element | null {
  const next = down > 0 ? row.nextElementSibling : row.previousElementSibling;
  return next?.matches('.x') ? beside(next, down) : next;
}
