/** The list that the user has opened on his phone: where it stands in the page's pictures, each row for one finger. */
import type { Option } from './page/select.ts';
import type { Point } from './page/touch.ts';
import { PART_H } from './window.ts';

interface Box extends Point {
  w: number;
  h: number;
}
export interface Choices extends Box {
  /** The inner frame that it belongs to. */
  frame: string | undefined;
  rows: (Option & Box)[];
}

export const ROW_H = 44;
export const EDGE = 12;
/** So far below the finger. */
export const BELOW = 24;
const MOST_ROWS = Math.floor((PART_H - 2 * EDGE) / ROW_H);

const partOf = (height: number) => Math.floor(height / PART_H);

/** Below the tap; where the part of the page ends too soon, higher up. A long list has several columns. */
export const layOut = (
  options: Option[],
  tapped: Point,
  page: { width: number; height: number },
): Omit<Choices, 'frame'> => {
  const columns = Math.ceil(options.length / MOST_ROWS);
  const lines = Math.ceil(options.length / columns);
  const [w, h] = [page.width - 2 * EDGE, lines * ROW_H];
  const end = Math.min((partOf(tapped.y) + 1) * PART_H, Math.max(page.height, PART_H));
  const [x, y] = [EDGE, Math.min(tapped.y + BELOW, end - EDGE - h)];
  const rows = options.map((option, at) => ({
    ...option,
    w: w / columns,
    h: ROW_H,
    x: x + (Math.floor(at / lines) * w) / columns,
    y: y + (at % lines) * ROW_H,
  }));
  return { x, y, w, h, rows };
};

/** The parts of the page whose pictures show it, the first one first. */
export const partsOf = ({ y, h }: Box) => [...new Set([partOf(y), partOf(y + h)])];

export const rowAt = ({ rows }: Choices, x: number, y: number) =>
  rows.find(row => x >= row.x && x < row.x + row.w && y >= row.y && y < row.y + row.h);
