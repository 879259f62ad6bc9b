/** The fields in which an ask's price and its bounds are entered. */
import { change } from '../../../contract/change.ts';
import { MIN_PRICE, STEPS } from '../../../contract/price.ts';
import { fmtNum, won } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { el } from '../../frame/state.ts';
import { cellOf } from './cells.ts';

export type Field = 'price' | 'floor' | 'ceil' | 'step';
export type Draft = Partial<Record<Field, number | null>>;

/** All digits of a text; none for zero and for nothing. */
export const kpNum = (text: string) => Number(text.replace(/\D/g, '')) || null;

/** No price lies between them: such an ask would never compete. */
export const areCrossed = (floor: number | null, ceil: number | null) =>
  Boolean(floor && ceil && floor > ceil);
export const CROSSED = '상한가가 하한가보다 낮아요.';

const THOUSAND = 1000;
const HINTS = {
  price: ['내 입찰가', '입찰가'],
  floor: ['하한가', '20,000 이상'],
  ceil: ['상한가', '상한가'],
};

export function moneyField(field: keyof typeof HINTS, value: number | null): HTMLInputElement {
  const box = el('input', 'inp sm n');
  box.dataset.field = field;
  [box.ariaLabel, box.placeholder] = HINTS[field] as [string, string];
  change(box, {
    inputMode: 'numeric',
    maxLength: 11,
    autocomplete: 'off',
    defaultValue: fmtNum(value),
  });
  return box;
}

function stepField(value: number | null): HTMLSelectElement {
  const box = el('select', 'inp sm');
  box.dataset.field = 'step';
  box.ariaLabel = '가격 단위';
  for (const step of STEPS) {
    const isChosen = step === (value || STEPS[0]);
    box.append(new Option(won(step), String(step), isChosen, isChosen));
  }
  return box;
}

/** The cells of the competition's bounds. */
export const boundCells = <Row>(of: (row: Row, field: Field) => number | null) => ({
  floor: (row: Row) => cellOf('', moneyField('floor', of(row, 'floor'))),
  ceil: (row: Row) => cellOf('', moneyField('ceil', of(row, 'ceil'))),
  step: (row: Row) => cellOf('', stepField(of(row, 'step'))),
});

/** Whose fields they are. A row is known by its `data-key`. */
export interface Owner {
  /** What a price or floor gives way to that is too low. */
  instead(key: string, field: Field): number | null;
  /** Something was entered; the line may have to show it. */
  take(key: string, field: Field, value: number | null, line: HTMLTableRowElement): void;
}

function allowed(owner: Owner, key: string, field: Field, entered: number | null): number | null {
  if (entered === null || field === 'ceil' || field === 'step') return entered;
  if (entered < MIN_PRICE) {
    toast(
      field === 'floor'
        ? '하한가는 20,000원 이상만 넣을 수 있어요.'
        : '입찰가는 20,000원 이상만 넣을 수 있어요.',
    );
    const before = owner.instead(key, field);
    return field === 'floor' && before !== null && before < MIN_PRICE ? null : before;
  }
  if (field === 'floor' || entered % THOUSAND === 0) return entered;
  toast('입찰가는 1,000원 단위로 넣어 주세요.');
  return Math.round(entered / THOUSAND) * THOUSAND;
}

export function bindFields(body: HTMLElement, owner: Owner): void {
  body.addEventListener('input', ({ target }) => {
    const box = target as HTMLInputElement;
    if (box.inputMode === 'numeric' && /[^\d,]/.test(box.value)) box.value = box.value.replace(/[^\d,]/g, '');
  });
  body.addEventListener('keydown', event => {
    const box = event.target as HTMLElement;
    if (event.key === 'Enter' && box.inputMode === 'numeric') box.blur();
  });
  body.addEventListener('change', ({ target }) => {
    const box = target as HTMLInputElement;
    const field = box.dataset.field as Field | undefined;
    if (!field) return;
    const line = box.closest('tr')!;
    const key = line.dataset.key!;
    const value = allowed(owner, key, field, kpNum(box.value));
    // As its own value too: by that a row knows whether a field still shows what it should.
    if (field !== 'step') box.defaultValue = box.value = fmtNum(value);
    owner.take(key, field, value, line);
  });
}

/** As if the user had typed the recommended price. */
export function kpUseRec(line: HTMLTableRowElement, rec: number, floor: number | null): void {
  if (floor && rec < floor) {
    toast(`추천가 ${fmtNum(rec)}원이 하한가 ${fmtNum(floor)}원보다 낮아요.`);
    return;
  }
  const box = line.querySelector<HTMLInputElement>('[data-field=price]')!;
  box.value = fmtNum(rec);
  box.dispatchEvent(new Event('change', { bubbles: true }));
}
