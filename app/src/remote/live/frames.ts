/** The page's inner frames. Those of other sites live apart, so each is asked for itself what stands in it. */
import type { Script } from '../../core/page-script.ts';
import { FRAME_TAPPED, frameShown, throughFrame } from './page/frames.ts';
import { findTapped, type Place } from './page/touch.ts';
import type { LiveWindow } from './window.ts';

/** One that hangs must not keep the picture waiting. */
const FRAME_MS = 2000;

/** Runs such a note in the page and in all frames that it has in view. */
export const noteEverywhere = async (window: LiveWindow, note: Script<number>, frame?: string) => {
  const frames = (await window.look(note, frame ? FRAME_MS : undefined, frame)) ?? 0;
  const within = Array.from({ length: frames }, async (_, at) => {
    const inner = await window.frameIn(frameShown(at), frame);
    if (inner) await noteEverywhere(window, note, inner);
  });
  await Promise.all(within);
};

/** Where to press in the window, and the frame in which that stands. */
export const findEverywhere = async (
  window: LiveWindow,
  x: number,
  y: number,
  picture: number,
  frame?: string,
): Promise<(Place & { frame: string | undefined }) | null> => {
  const place = await window.look(findTapped(x, y, picture), undefined, frame);
  if (!place?.inside) return place && { ...place, frame };
  const inner = await window.frameIn(FRAME_TAPPED, frame);
  if (!inner) return null;
  const found = await findEverywhere(window, place.inside.x, place.inside.y, picture, inner);
  const here = found && (await window.look(throughFrame(found.points), undefined, frame));
  return here && { ...found, ...here };
};
