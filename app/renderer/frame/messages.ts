/** Short messages to the user: message lines, fold-outs and the one toast. */
import { $, S } from './state.ts';

/** With a tone, the line gets its mark. */
export function showMsg(id: string, text?: string | string[], tone?: 'ok' | 'warn' | 'bad' | 'run'): void {
  const line = $(id);
  line.replaceChildren(...[text ?? ''].flat());
  line.hidden = !text;
  if (tone) line.className = `msg ${tone}`;
}

export function toggleBox(boxId: string, buttonId: string): void {
  const box = $(boxId);
  box.hidden = !box.hidden;
  $(buttonId).setAttribute('aria-expanded', String(!box.hidden));
}

const TOAST_MS = 3200;
/** The narrowest strip beside an embedded view that can hold a toast. */
const LEAST_STRIP = 220;

let hiding: ReturnType<typeof setTimeout> | undefined;

/** A sentence around a name comes in parts, so that each can be translated. What it answers takes the toast back. */
export function toast(text: string | string[], ms = 0): () => void {
  const box = $('toast');
  box.replaceChildren(...[text].flat());
  placeToast(box);
  box.hidden = false;
  const hide = () => (box.hidden = true);
  clearTimeout(hiding);
  const own = setTimeout(hide, ms || TOAST_MS);
  hiding = own;
  return () => {
    if (hiding === own) hide();
  };
}

/** An embedded view would cover it, so it goes into the strip at the view's right where that is wide enough. */
function placeToast(box: HTMLElement): void {
  const zoom = document.body.currentCSSZoom;
  const edge = S.slotRect ? S.slotRect.x1 / zoom : Number.POSITIVE_INFINITY;
  const strip = window.innerWidth / zoom - edge;
  const beside = strip >= LEAST_STRIP;
  box.style.left = beside ? `${edge + strip / 2}px` : '';
  box.style.maxWidth = beside ? `${strip - 24}px` : '';
  // What a panel answers in the end stays in sight.
  const answers = [...document.querySelectorAll<HTMLElement>('.verdict')];
  const answer = beside && answers.find(part => part.checkVisibility());
  box.style.bottom = answer ? `${answer.offsetHeight + 12}px` : '';
}
