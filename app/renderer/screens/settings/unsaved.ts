/** Whether the fees' form holds something that is not saved yet: its button says so, and stays in sight. */
import { $ } from '../../frame/state.ts';

type Typed = (string | boolean)[];

const fields = () => [
  ...$('feeForm').querySelectorAll<HTMLInputElement>('input:not([readonly]), select, textarea'),
];
const isChoice = ({ type }: HTMLInputElement) => type === 'radio' || type === 'checkbox';

/** All that the user can set in the form. */
export const feesTyped = (): Typed => fields().map(field => (isChoice(field) ? field.checked : field.value));

const put = (typed: Typed) => {
  for (const [at, field] of fields().entries()) {
    const value = typed[at]!;
    if (typeof value === 'boolean') field.checked = value;
    else field.value = value;
  }
};

/** None until there are fees. */
let saved: Typed | null = null;

export function noteSaved(typed: Typed | null): void {
  saved = typed;
  paintUnsaved();
}

export function paintUnsaved(): void {
  $('feeUnsaved').hidden = saved === null || JSON.stringify(feesTyped()) === JSON.stringify(saved);
}

/** What was saved elsewhere comes into the form, but not over what the user has typed there and not saved. */
export function fillAround(fill: () => void): void {
  const typed = feesTyped();
  const before = saved ?? typed;
  put(before);
  fill();
  const now = feesTyped();
  put(now.map((value, at) => (typed[at] === before[at] ? value : typed[at]!)));
  if (saved) noteSaved(now);
}
