/** Runs in the mall's page: what its inner frames show, they alone know. Here is where each of them stands. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { VIEW, viewTop } from './state.ts';
import type { Point } from './touch.ts';

/** Kept in our own world of the page. */
export interface FramesWorld {
  /** Those that the last picture shows. */
  framesShown?: Element[];
  /** The one in which the user has tapped. */
  frameTapped?: HTMLIFrameElement;
}
/** The element of a frame, for `frameIn`. */
export const frameShown = (at: number) => `globalThis.framesShown[${at}]`;
export const FRAME_TAPPED = 'globalThis.frameTapped';

/** Where the frame's own view begins, and how large one of its pixels is here. */
export const viewOf = (frame: HTMLElement) => {
  const { x, y, width } = frame.getBoundingClientRect();
  const { paddingLeft, paddingTop } = getComputedStyle(frame);
  const scale = width / frame.offsetWidth || 1;
  return {
    left: x + (frame.clientLeft + Number.parseFloat(paddingLeft)) * scale,
    top: y + (frame.clientTop + Number.parseFloat(paddingTop)) * scale,
    scale,
  };
};

/** What the picture showed at this point is a matter of the frame's own. */
export const enter = (frame: HTMLIFrameElement, { x, y }: Point) => {
  (globalThis as FramesWorld).frameTapped = frame;
  const { left, top, scale } = viewOf(frame);
  return { points: [], inside: { x: (x - left) / scale, y: (y - top) / scale } };
};

const reach = (points: Point[]) => {
  const frame = (globalThis as FramesWorld).frameTapped!;
  const { left, top, scale } = viewOf(frame);
  const here = points.map(({ x, y }) => ({ x: left + x * scale, y: top + y * scale }));
  return { points: here.filter(({ x, y }) => document.elementFromPoint(x, y) === frame), sy: viewTop() };
};
/** The same points of the tapped frame, as the page around it counts; without those that are covered there. */
export const throughFrame = (points: Point[]) => withKit({ ...VIEW, viewOf }, inPage(reach, points));
