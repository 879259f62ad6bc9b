/** The canvas in the designer: pieces are selected, moved and resized on it. */
import { change } from '../../../contract/change.ts';
import { $, el } from '../../frame/state.ts';
import { canvasOf, cvEl, placeEl } from './canvas.ts';
import { CORNERS, type Corner, moved, resized } from './moves.ts';
import { selected, snapshot, WORK } from './work.ts';

const ZOOM = 0.8;

/**
 * Builds every box anew, so a box found before a paint is no longer on the stage afterwards.
 */
export function paintStage(): void {
  const { bg, els } = WORK.design;
  const stage = $('dsStage');
  stage.style.background = bg.color;
  const canvas = canvasOf({ image: bg.src, scale: ZOOM });
  canvas.append(
    ...els.map((piece, at) => {
      const box = cvEl(piece);
      // The way back from a pressed box to its piece, read at `pointerdown`.
      box.dataset.at = String(at);
      box.classList.toggle('unseen-area', piece.t === 'shape' && !piece.bg);
      if (at === WORK.sel) box.append(...CORNERS.map(handle));
      box.classList.toggle('sel', at === WORK.sel);
      return box;
    }),
  );
  stage.replaceChildren(canvas);
}

function handle(corner: Corner): HTMLElement {
  const knob = el('i', `knob ${corner}`);
  knob.dataset.corner = corner;
  return knob;
}

const boxOfSelected = () => $('dsStage').querySelector<HTMLElement>('.sel')!;

export function bindStage(paint: () => void): void {
  $('dsStage').addEventListener('pointerdown', event => {
    const pressed = event.target as HTMLElement;
    const box = pressed.closest<HTMLElement>('.cv-el');
    // What is typed so far is taken over before the piece changes.
    (document.activeElement as HTMLElement | null)?.blur();
    event.preventDefault();
    WORK.sel = box ? Number(box.dataset.at) : -1;
    // Taken at each press on a piece, even if no move follows. `undo` skips steps equal to the
    // present design, so a mere selection costs no step.
    if (box) snapshot();
    // Must come before `drag`, which looks for the `.sel` box that this paint makes. The pressed
    // knob leaves the page here, but its `data-corner` can still be read.
    paint();
    if (box) drag(event, pressed.dataset.corner as Corner | undefined, paint);
  });
}

function drag(press: PointerEvent, corner: Corner | undefined, paint: () => void): void {
  const piece = selected()!;
  // Each move is reckoned from the piece as it was at the press. Added to the changing piece
  // instead, distances of 10 and then 20 would sum to 30.
  const start = { ...piece };
  const box = boxOfSelected();
  // Pointer distances are in screen pixels and pieces in canvas units. At a page zoom of 1.25 the
  // scale is 0.8 × 1.25 = 1; at a zoom of 1, 8 pixels are 10 units.
  const scale = ZOOM * document.body.currentCSSZoom;
  // Moves keep reaching the box when the pointer runs ahead of it or leaves the stage.
  box.setPointerCapture(press.pointerId);

  const move = ({ clientX, clientY }: PointerEvent) => {
    const [dx, dy] = [(clientX - press.clientX) / scale, (clientY - press.clientY) / scale];
    const { x, y, w, h } = corner ? resized(start, corner, dx, dy) : moved(start, dx, dy);
    change(piece, { x, y, w, h });
    // Only this box is placed again. A full paint would replace it and lose the captured pointer,
    // so that waits for `end`.
    placeEl(box, piece);
  };
  const end = () => {
    box.removeEventListener('pointermove', move);
    paint();
  };
  box.addEventListener('pointermove', move);
  // Capture is lost on release and on a cancelled pointer alike, so one listener ends both.
  box.addEventListener('lostpointercapture', end, { once: true });
}
