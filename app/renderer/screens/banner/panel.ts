/** What can be changed of the selected piece, and the list of all pieces. */

import { MOST, type Piece } from '../../../contract/banner.ts';
import { change } from '../../../contract/change.ts';
import { $, el } from '../../frame/state.ts';
import { BUTTON, newPiece } from './design.ts';
import { pickPicture } from './pictures.ts';
import { paintStage } from './stage.ts';
import { add, isFull, remove, reorder, selected, snapshot, WORK } from './work.ts';

const HELP =
  '조각을 눌러 고르세요. 끌면 움직이고, 모서리 점을 끌면 크기가 바뀌어요. 가장자리·가운데에 가까이 가면 자석처럼 붙어요. 방향키로 1px(Shift는 10px)씩 옮기고, Delete는 삭제, Ctrl+Z는 되돌리기예요.';

/**
 * The names of those fields of a piece whose type fits Value: for numbers these are x, y, w, h, fs
 * and radius. A number field for `text` therefore does not compile. The -? keeps undefined out of
 * the result for optional fields.
 */
type Keys<Value> = { [Key in keyof Piece]-?: Piece[Key] extends Value ? Key : never }[keyof Piece];

type Paint = () => void;

/**
 * The fields are tied to the piece that is selected now, so the panel has to be painted again when
 * the selection changes; otherwise they would go on changing the former piece.
 */
export function paintPanel(paint: Paint): void {
  const piece = selected();
  const panel = $('dsPanel');
  if (!piece) {
    panel.replaceChildren(el('p', 'note', HELP));
    return;
  }
  panel.replaceChildren(
    row(
      numberField('왼쪽(x)', 'x', -300, 1500),
      numberField('위(y)', 'y', -150, 400),
      numberField('너비', 'w', 4, 1800),
      numberField('높이', 'h', 4, 500),
    ),
    row(...ofKind(piece, paint)),
    row(linkField(), ...actions(paint)),
  );
}

function row(...parts: HTMLElement[]): HTMLElement {
  const line = el('div', 'ds-row');
  line.append(...parts);
  return line;
}

function ofKind(piece: Piece, paint: Paint): HTMLElement[] {
  const radius = numberField('둥글기', 'radius', 0, 100);
  if (piece.t === 'image') {
    const pick = button(piece.image ? '이미지 바꾸기' : '이미지 고르기', async () => {
      const picture = await pickPicture();
      // The user may have selected another piece or removed this one in the meantime; the picture
      // is then dropped, as this piece is no longer the one being worked on.
      if (!picture || selected() !== piece) return;
      // Comes after the wait and the check, so a choice that comes to nothing leaves no step for
      // undo.
      snapshot();
      Object.assign(piece, picture);
      paint();
    });
    const fits = { cover: '꽉 채우기', contain: '전체 보이기' };
    return [pick, choiceField('맞춤', 'fit', fits), radius];
  }
  const area = piece.t === 'text' ? '배경색(버튼 모양)' : '색 칸';
  // An area has no text, so it gets only the colour and the rounding.
  if (piece.t === 'shape') return [...backgroundFields(area), radius];
  return [
    textField('글자', 'text', MOST.text),
    numberField('크기', 'fs', 8, 90),
    colourField('글자색', 'color'),
    tickField('굵게', piece.bold, isOn => (piece.bold = isOn)),
    choiceField('글자 정렬', 'align', { left: '왼쪽', center: '가운데', right: '오른쪽' }),
    ...backgroundFields(area),
    radius,
  ];
}

// ---- fields -------------------------------------------------------------------------------------------------

function field(label: string, input: HTMLElement, look = ''): HTMLElement {
  const box = el('label', `field ${look}`.trim());
  box.append(el('span', '', label), input);
  return box;
}

function typed(value: string, type: string): HTMLInputElement {
  const input = el('input', 'inp sm');
  input.type = type;
  input.value = value;
  // One snapshot on entering the field rather than one for each letter, so undo takes back a whole
  // stretch of typing.
  input.addEventListener('focus', snapshot);
  return input;
}

function numberField(label: string, key: Keys<number>, least: number, most: number): HTMLElement {
  // A piece is certain to be selected, as paintPanel stops earlier without one. Held here so that
  // the listener keeps writing to this piece.
  const piece = selected()!;
  const input = typed(String(piece[key]), 'number');
  input.min = String(least);
  input.max = String(most);
  input.addEventListener('input', () => {
    // Keeps the piece within the limits while the field goes on showing what was typed. With 4 to
    // 1800, "2000" gives 1800; an empty field counts as 0 and gives 4, so the piece has a valid
    // width even while the number is being retyped.
    piece[key] = Math.min(most, Math.max(least, Number(input.value) || 0));
    // Only the stage: painting the panel would replace this field in the middle of typing.
    paintStage();
  });
  return field(label, input, 'number');
}

function textField(label: string, key: 'text' | 'url', most: number): HTMLElement {
  const piece = selected()!;
  const input = typed(piece[key] ?? '', 'text');
  input.maxLength = most;
  input.addEventListener('input', () => {
    piece[key] = input.value;
    paintStage();
    // The list shows the beginning of the text and a mark for a link, so it has to follow both.
    paintList();
  });
  return field(label, input, 'text');
}

/**
 * Colour inputs know no alpha: "#ffffff80" becomes "#ffffff".
 */
const withoutAlpha = (colour: string) => colour.slice(0, 7);

function colourField(label: string, key: 'color' | 'bg', changed = () => {}): HTMLElement {
  const piece = selected()!;
  // The input cannot be empty, so a piece without a colour shows that of the button. This is only
  // shown; the piece stays without one until a colour is picked.
  const input = typed(withoutAlpha(piece[key] || BUTTON.bg), 'color');
  input.addEventListener('input', () => {
    piece[key] = input.value;
    paintStage();
    // Lets the caller bring along what depends on the colour, after the piece has been changed.
    changed();
  });
  return field(label, input);
}

function tickField(label: string, isOn: boolean, set: (isOn: boolean) => void): HTMLElement {
  const box = el('label', 'tick');
  const input = el('input');
  input.type = 'checkbox';
  input.checked = isOn;
  input.addEventListener('change', () => {
    // Taken before `set` changes the piece, since a tick is a complete step by itself.
    snapshot();
    set(input.checked);
    paintStage();
  });
  box.append(input, ' ', el('span', '', label));
  return box;
}

function choiceField(label: string, key: 'align' | 'fit', choices: Record<string, string>): HTMLElement {
  const piece = selected()!;
  const select = el('select', 'inp sm');
  select.append(...Object.entries(choices).map(([value, text]) => new Option(text, value)));
  // Has to follow the options; before that there is nothing the value could select.
  select.value = piece[key];
  select.addEventListener('change', () => {
    snapshot();
    // The key may be either of two fields with different types, which a plain assignment of a
    // string would not satisfy.
    change(piece, { [key]: select.value });
    paintStage();
  });
  return field(label, select);
}

/** The colour behind a text or of an area, or none. */
function backgroundFields(label: string): HTMLElement[] {
  const piece = selected()!;
  // The callback uses `none`, which is declared only below; that works because it runs at the
  // first input, long after both exist.
  const colour = colourField(label, 'bg', () => {
    // A picked colour ends the transparency. Setting the tick from code fires no change event, so
    // the handler below does not run and take another snapshot.
    none.querySelector('input')!.checked = false;
    paintList();
  });
  const none = tickField('투명', !piece.bg, isNone => {
    // An empty string stands for no background. Unticking takes the colour that the picker shows,
    // so a piece that never had one gets the button's colour.
    piece.bg = isNone ? '' : colour.querySelector('input')!.value;
    // A text is listed as a button when it has a background, so its name may change here.
    paintList();
  });
  return [colour, none];
}

function linkField(): HTMLElement {
  const link = textField('이 조각을 누르면 이동할 링크', 'url', MOST.url);
  link.classList.add('wide');
  link.querySelector('input')!.placeholder = 'https://… (비우면 눌러도 이동 안 함)';
  return link;
}

// ---- buttons ------------------------------------------------------------------------------------------------

function button(text: string, press: () => void): HTMLButtonElement {
  const made = el('button', 'btn sm', text);
  made.type = 'button';
  made.addEventListener('click', press);
  return made;
}

function actions(paint: Paint): HTMLElement[] {
  // Wraps an action so that the whole designer is painted after it, as these change the order,
  // number or selection of pieces.
  const then = (act: () => void) => () => {
    act();
    paint();
  };
  const copy = button('복제', then(duplicate));
  // A copy counts as a further piece, so it is not offered when the design is full.
  copy.disabled = isFull();
  return [
    button(
      '앞으로',
      then(() => reorder(1)),
    ),
    button(
      '뒤로',
      then(() => reorder(-1)),
    ),
    copy,
    button('삭제', then(remove)),
  ];
}

const COPY_AWAY = 16;

function duplicate(): void {
  const piece = selected()!;
  // Moved a little so that the copy does not hide under or over its original: a piece at 44, 138
  // is copied to 60, 154. The spread makes a new object, so the two can be changed separately.
  add(newPiece({ ...piece, x: piece.x + COPY_AWAY, y: piece.y + COPY_AWAY }));
}

// ---- the list -----------------------------------------------------------------------------------------------

const KINDS = { text: '글자', image: '이미지', shape: '색칸' } as const;
const TEXT_SHOWN = 8;

export function bindList(paint: Paint): void {
  // Bound to the list itself, since paintList replaces the entries each time and listeners on them
  // would be lost.
  $('dsList').addEventListener('click', ({ target }) => {
    // The press may land on the text within an entry, so the entry is looked for upwards. A press
    // on the note or between entries finds none.
    const pressed = (target as Element).closest<HTMLElement>('[data-at]');
    if (!pressed) return;
    WORK.sel = Number(pressed.dataset.at);
    paint();
  });
}

/**
 * The position written into each entry is what bindList reads back as the selection, so the list
 * must be painted again whenever pieces are added, removed or reordered.
 */
export function paintList(): void {
  const pieces = WORK.design.els.map((piece, at) => {
    const { t, bg, text, url } = piece;
    const entry = el('button', 'btn sm');
    entry.type = 'button';
    entry.dataset.at = String(at);
    entry.ariaPressed = String(at === WORK.sel);
    // There is no kind of its own for buttons: a text with a background is called one.
    entry.append(`${at + 1}. `, t === 'text' && bg ? '버튼' : KINDS[t]);
    // Cut to eight characters to keep the entry short: "여기에 광고 제목을 쓰세요" is shown as "여기에 광고 제".
    if (t === 'text') entry.append(' ', el('span', 'noi18n', `"${text.slice(0, TEXT_SHOWN)}"`));
    if (url) entry.append(' 🔗');
    return entry;
  });
  $('dsList').replaceChildren(el('span', 'note', '조각 목록(겹쳐서 안 눌릴 때 여기서 고르세요):'), ...pieces);
}
