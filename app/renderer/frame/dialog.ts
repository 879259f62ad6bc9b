/** Dialogs over the page. */
import { linesOf } from '../i18n/words.ts';
import { syncSlot } from './slot.ts';
import { $, S } from './state.ts';

const OPEN = '.veil:not([hidden])';
/** The second press of a double click on what opens a dialog doesn't shut it. */
const DOUBLE_CLICK_MS = 500;
let openedAt = Number.NEGATIVE_INFINITY;

/** What had the focus before a dialog opened. */
const before = new Map<HTMLElement, Element | null>();

/**
 * Shows or hides a dialog's layer, an element of the class `veil`. Embedded views stay out of sight and the views
 * beneath out of reach while any is open.
 */
export function showDialog(id: string, open: boolean): void {
  const layer = $(id);
  if (layer.hidden !== open) return;
  if (open) {
    before.set(layer, document.activeElement);
    openedAt = performance.now();
  }
  layer.hidden = !open;
  S.modal = document.querySelector(OPEN) !== null;
  for (const view of document.querySelectorAll<HTMLElement>('.view')) view.inert = S.modal;
  if (!open) (before.get(layer) as HTMLElement | null)?.focus();
  syncSlot();
}

/** Settles the open question, if there is one. */
let dlgDone: ((answer: boolean) => void) | null = null;

/**
 * Asks one question. True for the confirm button; false for everything else, another question included. Without a
 * `cancel` label it only tells something. A `firm` one is answered by its buttons alone. Where the answer can't be taken
 * back, `careful` offers the refusal first.
 */
export function jwDialog(
  title: string,
  message: string | string[],
  { ok = '확인', cancel = '', firm = false, careful = false } = {},
): Promise<boolean> {
  dlgDone?.(false);
  $('dlgTitle').textContent = title;
  $('dlgText').replaceChildren(...[message].flat().flatMap(linesOf));
  $('dlgOk').textContent = ok;
  $('dlgCancel').textContent = cancel || '취소';
  $('dlgCancel').hidden = !cancel;
  $('dlg').dataset.shut = firm ? '' : 'dlgCancel';
  showDialog('dlg', true);
  setTimeout(() => $(careful ? 'dlgCancel' : 'dlgOk').focus());

  return new Promise(resolve => {
    dlgDone = answer => {
      dlgDone = null;
      showDialog('dlg', false);
      resolve(answer);
    };
  });
}

/** A layer may name, in `data-shut`, the button that Escape and a press beside the dialog stand for. */
export function bindDialog(): void {
  document.addEventListener('click', event => {
    const target = event.target as HTMLElement;
    if (target.matches('.veil') && performance.now() - openedAt > DOUBLE_CLICK_MS) shut(target);
  });
  document.addEventListener('keydown', event => {
    const layer = [...document.querySelectorAll<HTMLElement>(OPEN)].at(-1);
    if (event.key === 'Escape') shut(layer);
    if (event.key === 'Tab' && layer) keepWithin(layer, event);
  });
  $('dlgOk').addEventListener('click', () => dlgDone?.(true));
  $('dlgCancel').addEventListener('click', () => dlgDone?.(false));
}

/** Whatever is open belonged to a session that is over. */
export function closeDialogs(): void {
  for (const layer of [...document.querySelectorAll<HTMLElement>(OPEN)].reverse()) {
    shut(layer);
    showDialog(layer.id, false);
  }
  dlgDone?.(false);
}

const STOPS = 'a[href], button, input, select, summary, textarea, [tabindex]';

/** From the last control of a dialog Tab leads to its first, and back. */
function keepWithin(layer: HTMLElement, event: KeyboardEvent): void {
  const stops = [...layer.querySelectorAll<HTMLInputElement>(STOPS)].filter(
    stop => !stop.disabled && stop.tabIndex >= 0 && stop.checkVisibility(),
  );
  const [end, next] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
  if (document.activeElement !== end && layer.contains(document.activeElement)) return;
  event.preventDefault();
  next?.focus();
}

const shut = (layer?: HTMLElement) => $(layer?.dataset.shut ?? '')?.click();
