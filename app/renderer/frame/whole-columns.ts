/**
 * Half an amount reads as a whole one. So where a table is wider than its place, the edge falls between two columns
 * whenever it rests, and a shadow shows where it goes on. A column is as wide as the longest word of its heading, too,
 * in whatever language.
 */

/** A name that gives way keeps so much: less would say nothing. */
const LEAST_NAME = 92;
/** Behind the last letter of a heading. */
const PADDING = 4;
/** Places that differ by less are the same. */
const NEAR = 2;

export interface Column {
  width: number;
  /** The side at which it stays in sight. */
  pinned?: 'left' | 'right';
  /** It has the room that the others leave. */
  isName?: boolean;
}

export interface Rest {
  /** How far the table is scrolled. */
  at: number;
  /** So wide is what stays in sight on its left. */
  pinned: number;
}

export interface Fit {
  /** How much wider the name becomes, or narrower. */
  name: number;
  /** How much wider the last column that scrolls becomes, so that the table's end is a place to rest, too. */
  last: number;
  rests: Rest[];
}

const widthOf = (columns: Column[]) => columns.reduce((sum, { width }) => sum + width, 0);

/** How the columns fit into the room for them; null where they do as they are. */
export function fit(columns: Column[], room: number): Fit | null {
  const hidden = widthOf(columns) - room;
  if (hidden < NEAR) return null;
  const seen = widthOf(columns.filter(({ pinned }) => !pinned)) - hidden;
  const name = nameChange(columns, seen);
  const end = hidden + name;
  const rests = restsOf(
    columns.map(column => (column.isName ? { ...column, width: column.width + name } : column)),
  );
  const last = rests.findIndex(({ at }) => at > end - NEAR);
  return { name, last: rests[last]!.at - end, rests: wholeAtBothSides(rests, last, seen) };
}

/**
 * Of the places up to the last one, those where no column is cut at the right either. Where a column would be whole at
 * none of them, the table rests on its way, too.
 */
function wholeAtBothSides(edges: Rest[], last: number, seen: number): Rest[] {
  const kept: Rest[] = [];
  /** The columns from there on have not been whole yet. */
  let reached = 0;
  for (const [at, rest] of edges.slice(0, last + 1).entries()) {
    const end = rest.at + seen;
    const edge = edges.findLast(edge => edge.at < end + NEAR)!.at;
    if (at < last && edge < end - NEAR && edges[at + 1]!.at <= reached) continue;
    kept.push(rest);
    reached = edge;
  }
  return kept;
}

/** Of two columns at the edge one gives way: the name, by what the other one lacks, or else that one as a whole. */
function nameChange(columns: Column[], seen: number): number {
  let left = 0;
  let name: Column | undefined;
  for (const column of columns) {
    if (column.pinned) continue;
    if (column.isName) name = column;
    const right = left + column.width;
    if (right > seen - NEAR) {
      if (!name || right < seen + NEAR) return 0;
      if (name.width + seen - right >= LEAST_NAME) return seen - right;
      return name === column ? 0 : seen - left;
    }
    left = right;
  }
  return 0;
}

/** Each time one column more is out of sight. */
function restsOf(columns: Column[]): Rest[] {
  const rests: Rest[] = [];
  let [at, pinned] = [0, 0];
  for (const column of columns) {
    if (column.pinned === 'left') pinned += column.width;
    if (column.pinned) continue;
    rests.push({ at, pinned });
    at += column.width;
  }
  return [...rests, { at, pinned }];
}

// ---- in the page --------------------------------------------------------------------------------------------

interface Tracks {
  /** The heading of each column, from left to right. */
  heads: HTMLElement[];
  /** The place of the one that has the room that the others leave. */
  name: number;
  /** Makes columns so much wider than they are by themselves. `whole`: how wide the table is then, if it is scrolled. */
  widen: (by: number[], whole?: number) => void;
}

/** After the tables have their headings. */
export function keepColumnsWhole(): void {
  for (const table of document.querySelectorAll<HTMLTableElement>('.scroll > .tbl.fix')) {
    keepWhole(table, tracksOf(table));
  }
}

function tracksOf(table: HTMLTableElement): Tracks {
  const tracks = [...table.querySelectorAll('col')];
  if (!tracks.length) return gridOf(table);
  const heads = [...[...table.tHead!.rows].at(-1)!.cells];
  const name = tracks.findIndex(({ className }) => !className);
  const widen = (by: number[], whole?: number) => {
    table.style.minWidth = '';
    for (const track of tracks) track.style.width = '';
    const widths = heads.map(({ offsetWidth }, at) =>
      by[at] && at !== name ? `${offsetWidth + by[at]}px` : '',
    );
    for (const [at, track] of tracks.entries()) track.style.width = widths[at]!;
    if (whole) table.style.minWidth = `${whole}px`;
  };
  return { heads, name, widen };
}

/** Where each row is laid out by itself, the style adds what it is told of each column. */
function gridOf(table: HTMLTableElement): Tracks {
  const heads = [...table.querySelectorAll<HTMLElement>('[data-column]')];
  heads.sort((one, other) => Number(one.dataset.column) - Number(other.dataset.column));
  const name = heads.findIndex(({ dataset }) => dataset.grows !== undefined);
  const widen = (by: number[]) => {
    for (const at of heads.keys()) table.style.setProperty(`--more-${at}`, `${by[at] ?? 0}px`);
  };
  return { heads, name, widen };
}

function keepWhole(table: HTMLTableElement, { heads, name, widen }: Tracks): void {
  const scroller = table.parentElement!;
  let rests: Rest[] = [];
  let restedAt = 0;

  const columnAt = (head: HTMLElement, at: number): Column => {
    const { position, left } = getComputedStyle(head);
    const side = left === 'auto' ? 'right' : 'left';
    const width = head.getBoundingClientRect().width / head.currentCSSZoom;
    return { width, isName: at === name, pinned: position === 'sticky' ? side : undefined };
  };

  const measure = () => {
    if (!scroller.clientWidth) return;
    const { scrollLeft } = scroller;
    widen([]);
    const by = heads.map(({ scrollWidth, clientWidth }) =>
      scrollWidth > clientWidth ? scrollWidth - clientWidth + PADDING : 0,
    );
    if (by.some(Boolean)) widen(by);
    const columns = heads.map(columnAt);
    const found = fit(columns, scroller.clientWidth);
    if (found) {
      by[name]! += found.name;
      by[columns.findLastIndex(({ pinned }) => !pinned)]! += found.last;
      widen(by, widthOf(columns) + found.name + found.last);
    }
    // A narrower table has pushed it back.
    scroller.scrollLeft = scrollLeft;
    rests = found?.rests ?? [];
    scroller.style.setProperty('--seen', `${scroller.clientHeight}px`);
    scroller.style.setProperty('--right', `${widthOf(columns.filter(({ pinned }) => pinned === 'right'))}px`);
    shade();
    settle();
  };

  const shade = () => {
    const { scrollLeft } = scroller;
    const rest = rests.findLast(({ at }) => at < scrollLeft + NEAR);
    scroller.style.setProperty('--left', `${rest?.pinned ?? 0}px`);
    scroller.classList.toggle('more-left', scrollLeft > NEAR);
    scroller.classList.toggle('more-right', scrollLeft < (rests.at(-1)?.at ?? 0) - NEAR);
  };

  /** On in the direction in which it was going: what has just come into sight stays there. */
  const settle = () => {
    const { scrollLeft } = scroller;
    if (rests.some(({ at }) => Math.abs(at - scrollLeft) < NEAR)) {
      restedAt = scrollLeft;
      return;
    }
    const further = (rest: Rest) => (scrollLeft > restedAt ? rest.at > scrollLeft : rest.at < scrollLeft);
    const rest = scrollLeft > restedAt ? rests.find(further) : rests.findLast(further);
    // At once: what glides may be broken off halfway.
    if (rest) scroller.scrollLeft = rest.at;
  };

  scroller.addEventListener('scroll', shade, { passive: true });
  scroller.addEventListener('scrollend', settle);
  const measureSoon = () => requestAnimationFrame(measure);
  new MutationObserver(measureSoon).observe(document.documentElement, { attributeFilter: ['lang'] });
  const sizes = new ResizeObserver(measureSoon);
  sizes.observe(scroller);
  // Whatever makes another column wider takes it from the name.
  sizes.observe(heads[name]!);
}
