/** A list that folds out under its row, and the button that does it. */
import { $ } from '../frame/state.ts';

export interface Fold {
  box: HTMLElement;
  button: HTMLButtonElement;
}

/** The button's id is that of its box with `Fold` behind it. */
export const foldAt = (id: string): Fold => ({ box: $(id), button: $<HTMLButtonElement>(`${id}Fold`) });

export const isOpen = ({ box }: Fold) => !box.hidden;

export function openFold({ box, button }: Fold, open: boolean): void {
  box.hidden = !open;
  button.ariaExpanded = String(open);
}

/** What stands in the box now. An empty one is closed; any other stays as the user left it. */
export function fillFold(fold: Fold, content: HTMLElement[]): void {
  fold.box.replaceChildren(...content);
  if (content.length === 0) openFold(fold, false);
}
