/** Lays out one slide over the whole window. The slide changes only when the user is done. */

import type { DesignedSlide } from '../../../contract/banner.ts';
import { change } from '../../../contract/change.ts';
import { jwDialog, showDialog } from '../../frame/dialog.ts';
import { $ } from '../../frame/state.ts';
import { BUTTON, newPiece, template } from './design.ts';
import { bindList, paintList, paintPanel } from './panel.ts';
import { pickPicture } from './pictures.ts';
import { bindStage, paintStage } from './stage.ts';
import { add, begin, isFull, remove, selected, snapshot, undo, WORK } from './work.ts';

/** Takes the design over. */
let whenDone = () => {};

/**
 * Call it with the slide that should receive the result. That slide is held in `whenDone` until
 * the next opening, and `done` runs only after the design was written into it.
 */
export function adDesignOpen(slide: DesignedSlide, done: () => void): void {
  // Must come before the painting, as all the paint functions read the design from WORK.
  begin(slide);
  whenDone = () => {
    // Writes into the existing object, so the editor's list goes on holding the same slide. The
    // clone keeps that slide apart from WORK, whose nested background and pieces would otherwise
    // be shared with it.
    Object.assign(slide, structuredClone(WORK.design));
    done();
  };
  showDialog('adDesign', true);
  paint();
}

/**
 * Only hides the window. Cancelling uses just this, so `whenDone` does not run and nothing is
 * written into the slide.
 */
const close = () => showDialog('adDesign', false);

/**
 * Draws everything from WORK. The panel gets this function too, for those of its buttons that
 * change more than the stage; its fields are built anew here, so typing must not lead to a call of
 * it.
 */
function paint(): void {
  paintStage();
  paintPanel(paint);
  paintList();
  paintTools();
}

function paintTools(): void {
  const { bg } = WORK.design;
  for (const id of ['dsText', 'dsButton', 'dsPicture', 'dsArea']) {
    $<HTMLButtonElement>(id).disabled = isFull();
    $(id).title = isFull() ? '조각은 20개까지 넣을 수 있어요.' : '';
  }
  // A colour input takes only the form #rrggbb, so two digits for alpha are cut off: "#2a1c04ff"
  // is shown as "#2a1c04".
  $<HTMLInputElement>('dsColour').value = bg.color.slice(0, 7);
  $<HTMLButtonElement>('dsNoBack').disabled = !bg.image;
}

// ---- the tools ----------------------------------------------------------------------------------------------

async function startAnew(): Promise<void> {
  const question = '지금 만든 조각이 템플릿으로 바뀌어요. 계속할까요?';
  // An empty design has nothing to lose, so the question is asked only when there are pieces.
  const isSure = !WORK.design.els.length || (await jwDialog('시작 템플릿', question, { cancel: '취소' }));
  if (!isSure) return;
  // Comes after the question, so that a refusal leaves no step behind for undo.
  snapshot();
  WORK.design = template();
  // The old index would point into the new list of pieces; -1 matches none of them.
  WORK.sel = -1;
}

async function addPicture(): Promise<void> {
  const picture = await pickPicture();
  // Without a picture nothing is added. The piece starts at 300 by 150, whatever proportions the
  // picture has.
  if (picture) add(newPiece({ t: 'image', w: 300, h: 150, ...picture }));
}

async function setBackground(): Promise<void> {
  const picture = await pickPicture();
  if (!picture) return;
  // Waits for the picture, so that a choice that was called off adds no step.
  snapshot();
  Object.assign(WORK.design.bg, picture);
}

/** A slide speaks the language of its readers. */
const TEXTS = { text: '글자를 입력하세요', button: '자세히 보기' }; // noi18n

/**
 * The keys are the ids of the tool buttons, so a new tool needs an element with the same id. A
 * tool only changes WORK; the painting follows in bindDesigner.
 */
const TOOLS: Record<string, () => unknown> = {
  dsText: () => add(newPiece({ text: TEXTS.text, w: 300, h: 44, fs: 24 })),
  dsButton: () => add(newPiece({ ...BUTTON, text: TEXTS.button, w: 170, h: 40, radius: 20 })),
  dsPicture: addPicture,
  dsArea: () => add(newPiece({ t: 'shape', w: 300, h: 120 })),
  dsTemplate: startAnew,
  dsBack: setBackground,
  dsNoBack: () => {
    snapshot();
    change(WORK.design.bg, { image: '', src: '' });
  },
  dsUndo: undo,
};

/** A colour may be tried out for long before one is settled on. */
function bindColour(): void {
  const input = $<HTMLInputElement>('dsColour');
  let isPicking = false;
  input.addEventListener('input', () => {
    // The input event fires again and again while the user moves through the colours. Only the
    // first one takes a snapshot, so twenty colours tried in one go are undone in one step.
    if (!isPicking) snapshot();
    isPicking = true;
    WORK.design.bg.color = input.value;
    paintStage();
  });
  input.addEventListener('change', () => {
    // The change event closes the choice; the next input counts as a new one and takes its own
    // snapshot.
    isPicking = false;
    paint();
  });
}

/**
 * To be called once, since each call would add all the listeners again and a press would then act
 * twice.
 */
export function bindDesigner(): void {
  for (const [id, act] of Object.entries(TOOLS)) {
    $(id).addEventListener('click', async () => {
      // Some tools wait for a dialog or a picture, so the painting has to wait for them to show
      // their result.
      await act();
      paint();
    });
  }
  bindColour();
  bindStage(paint);
  bindList(paint);
  $('dsCancel').addEventListener('click', close);
  $('dsDone').addEventListener('click', () => {
    close();
    whenDone();
  });
  // Listens on the whole document, so the keys work wherever the focus is. It stays bound while
  // the designer is closed, which is why `press` looks at that first.
  document.addEventListener('keydown', press);
}

// ---- keys ---------------------------------------------------------------------------------------------------

const ARROWS: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
const FAR = 10;

function press(event: KeyboardEvent): void {
  // Leaves the keys alone while the designer is closed or a question lies over it.
  const isElsewhere = $('adDesign').hidden || !$('dlg').hidden;
  // Within a field, Backspace, the arrows and Ctrl+Z belong to the text that is being typed, not
  // to the piece.
  if (isElsewhere || (event.target as Element).matches('input, select, textarea')) return;
  if (!act(event)) return;
  // Only for keys that were used here: otherwise an arrow would scroll as well, while unused keys
  // keep their usual effect.
  event.preventDefault();
  paint();
}

/** Says whether the key means something here. */
function act({ key, code, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean {
  // The code is the same key in every language.
  if ((ctrlKey || metaKey) && code === 'KeyZ') {
    // Comes before the check for a selected piece, so undo works without one.
    undo();
    return true;
  }
  const piece = selected();
  if (!piece) return false;
  if (key === 'Delete' || key === 'Backspace') {
    remove();
    return true;
  }
  const arrow = ARROWS[key];
  if (!arrow) return false;
  // Taken only once the key is known to be an arrow, so other keys add no steps.
  snapshot();
  const far = shiftKey ? FAR : 1;
  // Shift and the left arrow give -1 * 10, so x goes from 44 to 34. Unlike dragging, this does not
  // snap to edges or the middle.
  piece.x += arrow[0] * far;
  piece.y += arrow[1] * far;
  return true;
}
