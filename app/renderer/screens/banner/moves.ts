/** Where a piece on the canvas comes to lie when it is dragged. */
import { CANVAS } from '../../../contract/banner.ts';

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** The corner that is pulled at. */
export type Corner = 'nw' | 'ne' | 'sw' | 'se';
export const CORNERS: Corner[] = ['nw', 'ne', 'sw', 'se'];

const NEAR = 6;
const LEAST = 8;

/** To the beginning, the middle and the end, each time from where the last one has put it. */
function snap(at: number, size: number, room: number): number {
  const places = [0, Math.round((room - size) / 2), room - size];
  return places.reduce((found, place) => (Math.abs(found - place) <= NEAR ? place : found), at);
}

export const moved = ({ x, y, w, h }: Box, dx: number, dy: number): Box => ({
  x: snap(Math.round(x + dx), w, CANVAS.width),
  y: snap(Math.round(y + dy), h, CANVAS.height),
  w,
  h,
});

/** The opposite corner stays where it is. */
export function resized({ x, y, w, h }: Box, corner: Corner, dx: number, dy: number): Box {
  const width = Math.max(LEAST, Math.round(corner.endsWith('w') ? w - dx : w + dx));
  const height = Math.max(LEAST, Math.round(corner.startsWith('n') ? h - dy : h + dy));
  return {
    x: corner.endsWith('w') ? x + w - width : x,
    y: corner.startsWith('n') ? y + h - height : y,
    w: width,
    h: height,
  };
}
