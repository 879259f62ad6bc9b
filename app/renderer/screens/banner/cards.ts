/** A slide in the editor: what can be changed of it, by its type. */
import {
  type Cell,
  type DesignedSlide,
  MOST,
  type PictureSlide,
  type Product,
  type ShopSlide,
  type Slide,
} from '../../../contract/banner.ts';
import { el } from '../../frame/state.ts';
import { cvMake } from './canvas.ts';

/** What a card asks of the editor around it. */
export interface Editor {
  /** After a change that shows elsewhere, too. */
  paint(): void;
  /**
   * Hands over the slide itself, not a copy, so that the finished design ends up in the same
   * object that the card was drawn from.
   */
  design(slide: DesignedSlide): void;
  /**
   * The pressed button comes along so that the editor can disable it while the picture is being
   * chosen.
   */
  pick(cell: Cell, button: HTMLButtonElement): void;
}

const LINK = 'https://…';

/**
 * Picture slides are named by their number of columns, so a layout of 2 gives "이미지 2분할"; the other
 * types take a fixed name from the table.
 */
export function titleOf(slide: Slide): string {
  const names = { event: '이벤트 배너', coupang: '쿠팡 파트너스', custom: '직접 디자인' };
  return slide.type === 'image' ? `이미지 ${slide.layout}분할` : names[slide.type];
}

/**
 * There is no default case: under strict null checks, a slide type that is added to the contract
 * without a case here no longer compiles.
 */
export function bodyOf(slide: Slide, editor: Editor): HTMLElement[] {
  switch (slide.type) {
    case 'event':
      return eventBody(slide);
    case 'coupang':
      return shopBody(slide);
    case 'custom':
      return customBody(slide, editor);
    case 'image':
      return pictureBody(slide, editor);
  }
}

const note = (text: string) => el('p', 'note', text);

/** A text field that changes the slide as it is typed in. */
function input<Key extends string>(
  target: { [K in Key]?: string },
  key: Key,
  most: number,
  name: string,
  hint = '',
): HTMLInputElement {
  const made = el('input', 'inp sm');
  // Limits what the user types; a longer value set from the slide below is shown uncut.
  made.maxLength = most;
  // A missing key shows as an empty field, and the slide gets the key only once something is
  // typed.
  made.value = target[key] ?? '';
  made.ariaLabel = name;
  made.placeholder = hint;
  made.spellcheck = false;
  // Writes straight into the slide without painting the cards anew, which would replace this very
  // field and lose the focus and the caret.
  made.addEventListener('input', () => {
    (target as Record<Key, string>)[key] = made.value;
  });
  return made;
}

/**
 * The label wraps the field, so a press on the name puts the caret into the field without any id.
 */
function labelled(name: string, made: HTMLInputElement): HTMLElement {
  const field = el('label', 'field');
  field.append(el('span', '', name), made);
  return field;
}

// ---- by type ------------------------------------------------------------------------------------------------

const eventBody = (slide: { url?: string }) => [
  note(
    '문구·그림은 앱에 고정돼 있어요. 바꾸고 싶으면 이미지 슬라이드를 새로 만들고 이 장은 [보이기]를 꺼 주세요.',
  ),
  labelled(
    '누르면 이동할 링크(비우면 배너의 기본 링크)',
    input(slide, 'url', MOST.url, '누르면 이동할 링크', LINK),
  ),
];

function shopBody(slide: ShopSlide): HTMLElement[] {
  // Fills the slide itself up with empty products, as each row below needs an object to write
  // into. If the limit were 3 and one product were there, two would be added; on the next paint
  // the list is full and the loop adds nothing.
  while (slide.items.length < MOST.products) slide.items.push({ id: '', label: '', image: '', url: '' });
  return [
    labelled('제목', input(slide, 'title', MOST.title, '제목')),
    labelled('설명', input(slide, 'sub', MOST.sub, '설명')),
    note(
      '링크는 쿠팡 파트너스의 [간편 링크 만들기]로 만든 짧은 주소(link.coupang.com 또는 coupa.ng)를 넣어 주세요. 이미지는 쿠팡 이미지 주소(coupangcdn.com)만 쓸 수 있고, 비우면 글자만 보여요. 파트너스 안내 문구는 자동으로 붙어요.',
    ),
    ...slide.items.map(productRow),
  ];
}

/**
 * The fields write into the product that was passed in, which is the one in the slide's list, so
 * nothing has to be collected from the rows afterwards.
 */
function productRow(item: Product): HTMLElement {
  const row = el('div', 'ads-product');
  row.append(
    input(item, 'label', MOST.label, '상품 이름', '상품 이름'),
    input(item, 'url', MOST.productUrl, '상품 링크', 'https://link.coupang.com/a/…'),
    input(
      item,
      'image',
      MOST.productImage,
      '상품 이미지 주소(선택)',
      'https://thumbnail.coupangcdn.com/….jpg',
    ),
  );
  return row;
}

function customBody(slide: DesignedSlide, { design }: Editor): HTMLElement[] {
  const preview = el('div', 'ads-preview');
  // Keeps clicks and the focus out of the small preview; the design is changed only through the
  // button below it.
  preview.inert = true;
  preview.append(cvMake(slide));
  const edit = el('button', 'btn', '디자인 편집');
  edit.type = 'button';
  edit.addEventListener('click', () => design(slide));
  return [
    note(
      '글자·버튼·이미지를 끌어서 놓고, 조각마다 다른 링크를 걸 수 있어요. 아래 버튼으로 편집 화면을 열어요.',
    ),
    preview,
    edit,
  ];
}

/** Twice the canvas, by the number of columns. */
const SIZES = ['2400×380', '1200×380(칸마다)', '800×380(칸마다)'];

function pictureBody(slide: PictureSlide, editor: Editor): HTMLElement[] {
  const select = el('select', 'inp sm');
  // SIZES needs an entry for each number of columns offered here, as the note below looks the size
  // up by it.
  for (let columns = 1; columns <= MOST.cells; columns++) {
    select.append(new Option(`${columns}분할`, String(columns)));
  }
  // Comes after the options are in place, since a select can take only a value that one of its
  // options has.
  select.value = String(slide.layout);
  select.addEventListener('change', () => {
    // The number of cells changes with the columns, so the slide is brought in line first and the
    // cards are painted from it afterwards.
    setColumns(slide, Number(select.value));
    editor.paint();
  });
  const field = el('label', 'field ads-columns');
  field.append(el('span', '', '분할'), select);
  const cells = el('div', 'ads-cells');
  cells.append(...slide.cells.map(cell => cellBox(cell, editor)));
  // Layouts count from 1 and the table from 0: a layout of 2 reads entry 1, "1200×380(칸마다)".
  return [field, note(`권장 이미지 크기: ${SIZES[slide.layout - 1]} (칸 높이가 같게 나와요)`), cells];
}

/**
 * A function rather than a constant, so that each cell is an object of its own and typing a link
 * into one leaves the others alone.
 */
export const emptyCell = (): Cell => ({ image: '', src: '', hasLink: false, url: '' });

function setColumns(slide: PictureSlide, columns: number): void {
  slide.layout = columns;
  // Keeps cells from the left and fills up with empty ones. Going from 1 to 3 columns keeps the
  // first cell and adds two; going from 3 to 2 drops the third, and it comes back empty if 3 is
  // chosen again.
  slide.cells = Array.from({ length: columns }, (_, at) => slide.cells[at] ?? emptyCell());
}

function cellBox(cell: Cell, { pick }: Editor): HTMLElement {
  const box = el('div', 'ads-cell');
  const thumb = el('div', 'ads-thumb');
  // The thumbnail depends on `src`, the address that can be drawn, while the button's text further
  // down depends on `image`.
  if (cell.src) {
    const picture = el('img');
    picture.alt = '';
    picture.src = cell.src;
    thumb.append(picture);
  } else thumb.textContent = '이미지 없음';
  const choose = el('button', 'btn sm', cell.image ? '이미지 바꾸기' : '이미지 고르기');
  choose.type = 'button';
  choose.addEventListener('click', () => pick(cell, choose));
  box.append(thumb, choose, input(cell, 'url', MOST.url, '클릭 시 이동 링크', '클릭 시 이동 링크 https://…'));
  return box;
}
