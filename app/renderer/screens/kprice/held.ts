/** Rows that are made anew while somebody works in them: what he types stays, and what he presses is not pulled away. */

/** The row of that table in which the focus is. */
const heldRow = (body: HTMLElement) => {
  const { activeElement } = document;
  return body.contains(activeElement) ? (activeElement!.closest('tr') as HTMLTableRowElement) : null;
};

const isEntry = (element: Element) => element.matches('[data-field]');
const STOPS = 'button, input';

/** Takes over what differs in the fresh row, but leaves the field that has the focus. */
export function renewRow(old: HTMLTableRowElement, fresh: HTMLTableRowElement): HTMLTableRowElement {
  const focused = document.activeElement as HTMLElement;
  const held = focused.closest('td');
  old.className = fresh.className;
  old.title = fresh.title;
  for (const [at, cell] of [...fresh.cells].entries()) {
    const was = old.cells[at]!;
    if (was.isEqualNode(cell)) continue;
    if (was === held && isEntry(focused)) {
      was.className = cell.className;
      continue;
    }
    const place = was === held ? [...was.querySelectorAll(STOPS)].indexOf(focused) : -1;
    was.replaceWith(cell);
    cell.querySelectorAll<HTMLElement>(STOPS)[place]?.focus({ preventScroll: true });
  }
  return old;
}

const made = new WeakMap<HTMLTableRowElement, string>();

/** The row as it stands while nothing that it shows has changed. `shown` is all that it is made of. */
export function rowFor(
  body: HTMLTableSectionElement,
  key: string,
  shown: unknown[],
  make: () => HTMLTableRowElement,
): HTMLTableRowElement {
  const of = JSON.stringify(shown);
  const there = [...body.rows].find(({ dataset }) => dataset.key === key);
  if (there && made.get(there) === of) return there;
  const fresh = make();
  const row = there ? renewRow(there, fresh) : fresh;
  made.set(row, of);
  return row;
}

let isPressed = false;
const owed = new Set<() => void>();

/** A button that went between press and release would never hear of the click. */
export function whenReleased(paint: () => void): void {
  if (isPressed) owed.add(paint);
  else paint();
}

/** The paint for when a field of the table has been left. */
export function bindHeld(body: HTMLElement, left: (line: HTMLTableRowElement) => void): void {
  const release = () =>
    setTimeout(() => {
      isPressed = false;
      for (const paint of owed) paint();
      owed.clear();
    });
  body.addEventListener('pointerdown', ({ target }) => {
    // An open list keeps the release to itself.
    if ((target as Element).closest('select')) return;
    isPressed = true;
    for (const end of ['pointerup', 'pointercancel', 'blur']) addEventListener(end, release, { once: true });
  });
  body.addEventListener('change', ({ target }) => {
    const tick = target as HTMLInputElement;
    if (tick.type === 'checkbox') tick.defaultChecked = tick.checked;
  });
  body.addEventListener('focusout', ({ target }) => {
    const element = target as HTMLElement;
    const line = element.closest('tr');
    if (line && isEntry(element)) setTimeout(() => whenReleased(() => left(line)));
  });
  // What is typed counts before its row goes out of sight, and with it out of the table.
  const scroller = body.closest<HTMLElement>('.scroll')!;
  scroller.addEventListener(
    'scroll',
    () => {
      const line = heldRow(body);
      if (!line) return;
      const [row, view] = [line.getBoundingClientRect(), scroller.getBoundingClientRect()];
      if (row.bottom < view.top || row.top > view.bottom) (document.activeElement as HTMLElement).blur();
    },
    { passive: true },
  );
}
