/** The design in the designer's hands, and the way back through its changes. */
import { MOST, type Piece } from '../../../contract/banner.ts';
import type { Design } from './design.ts';

const MOST_STEPS = 60;

export const WORK = {
  design: { bg: { color: '', image: '', src: '' }, els: [] } as Design,
  /** The place of the selected piece; -1 for none. */
  sel: -1,
  /** Earlier designs, written out. */
  steps: [] as string[],
};

export const selected = (): Piece | undefined => WORK.design.els[WORK.sel];
export const isFull = () => WORK.design.els.length >= MOST.pieces;

export function begin({ bg, els }: Design): void {
  WORK.design = structuredClone({ bg, els });
  WORK.sel = -1;
  WORK.steps = [];
}

/** Before a change. One that then changes nothing takes no step of its own. */
export function snapshot(): void {
  const now = JSON.stringify(WORK.design);
  if (WORK.steps.at(-1) !== now) WORK.steps.push(now);
  if (WORK.steps.length > MOST_STEPS) WORK.steps.shift();
}

/** Says whether there was anything to take back. */
export function undo(): boolean {
  const now = JSON.stringify(WORK.design);
  while (WORK.steps.at(-1) === now) WORK.steps.pop();
  const before = WORK.steps.pop();
  if (before === undefined) return false;
  WORK.design = JSON.parse(before);
  WORK.sel = Math.min(WORK.sel, WORK.design.els.length - 1);
  return true;
}

export function add(piece: Piece): void {
  if (isFull()) return;
  snapshot();
  WORK.design.els.push(piece);
  WORK.sel = WORK.design.els.length - 1;
}

export function remove(): void {
  snapshot();
  WORK.design.els.splice(WORK.sel, 1);
  WORK.sel = -1;
}

/** One step up or down in the order in which the pieces are drawn. */
export function reorder(step: 1 | -1): void {
  const { els } = WORK.design;
  const to = WORK.sel + step;
  if (to < 0 || to >= els.length) return;
  snapshot();
  [els[WORK.sel], els[to]] = [els[to]!, els[WORK.sel]!];
  WORK.sel = to;
}
