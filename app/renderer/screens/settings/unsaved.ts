/** Whether the fees' form holds something that is not saved yet: its button says so, and stays in sight. */
import { $, S } from '../../frame/state.ts';

const field = (id: string) => $<HTMLInputElement>(id);

/** Other pages may change these two meanwhile. */
const USE = ['useKream', 'usePoizon'];

const isChoice = (element: HTMLInputElement) => element.type === 'radio' || element.type === 'checkbox';

/** All that the user can set in the form, as one text. */
export function feesTyped(): string {
  const elements = [...$<HTMLFormElement>('feeForm').elements] as HTMLInputElement[];
  const own = elements.filter(({ id, readOnly }) => !readOnly && !USE.includes(id));
  return JSON.stringify(own.map(element => (isChoice(element) ? element.checked : element.value)));
}

/** None until there are fees. */
let saved: string | null = null;

export function noteSaved(typed: string | null): void {
  saved = typed;
  paintUnsaved();
}

export function paintUnsaved(): void {
  const asBefore =
    feesTyped() === saved &&
    field('useKream').checked === S.use.kream &&
    field('usePoizon').checked === S.use.poizon;
  $('feeUnsaved').hidden = saved === null || asBefore;
}
