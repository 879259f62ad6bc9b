/** Where administrators change the banner's slides. Nothing is changed before they are saved. */

import { type Cell, MOST, type Slide } from '../../../contract/banner.ts';
import { change } from '../../../contract/change.ts';
import { jwDialog, showDialog } from '../../frame/dialog.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { bodyOf, type Editor, emptyCell, titleOf } from './cards.ts';
import { template } from './design.ts';
import { adDesignOpen } from './designer.ts';
import { NOT_SENT } from './pictures.ts';
import { AD, loadAds } from './rotation.ts';
import { flawIn, savedSlide } from './saved.ts';

/**
 * The editor's working copy; the cards write straight into these objects.
 */
let slides: Slide[] = [];
/** As they were when the editor opened. */
let before = '';

/**
 * Slides are compared in the form in which they are sent, so whatever savedSlide leaves out does
 * not count as a change.
 */
const written = () => JSON.stringify(slides.map(savedSlide));
/**
 * Without a text it clears the message of an earlier attempt.
 */
const complain = (text = '') => showMsg('adsError', text, 'bad');

export function adsEditOpen(): void {
  // Does nothing as long as no settings are loaded, or when the user is no administrator.
  if (!AD.cfg?.isAdmin) return;
  // A deep copy, as the cards change slides, cells and products in place; without it, edits would
  // reach the slides in AD before they are saved.
  slides = structuredClone(AD.cfg.slides);
  before = written();
  complain();
  paint();
  showDialog('adsDialog', true);
}

/** What was changed is never lost by a press beside the dialog. */
async function close(): Promise<void> {
  const question = '저장하지 않은 내용이 있어요. 버리고 닫을까요?';
  // With nothing changed the comparison settles it and no question is asked.
  const isSure =
    written() === before || (await jwDialog('광고 관리', question, { ok: '버리기', cancel: '계속 편집' }));
  if (isSure) showDialog('adsDialog', false);
}

async function save(): Promise<void> {
  complain();
  // The same list is checked and sent, so what passes the check is exactly what goes out.
  const list = slides.map(savedSlide);
  const found = flawIn(list);
  if (found) {
    // The index counts from 0 and the cards from 1, so a flaw at 0 is reported for slide 1.
    complain(`${found.at + 1}번 슬라이드: ${found.flaw}`);
    // The cards lie in the order of the slides, so the index of the slide finds its card too.
    $('adsList').children[found.at]?.scrollIntoView({ block: 'nearest' });
    return;
  }
  const reply = await whileBusy('adsSave', api.adsSave(list));
  // On a refusal the dialog stays open with all the edits, so the user can try again.
  if (!reply.ok) {
    complain(reply.message || '저장하지 못했어요.');
    return;
  }
  showDialog('adsDialog', false);
  toast('광고를 저장했어요. 앱 화면에 바로 반영돼요.');
  // Fetches the slides again, because the save itself leaves AD as it was.
  loadAds(true);
}

// ---- the list -----------------------------------------------------------------------------------------------

const editor: Editor = {
  paint,
  design: slide => adDesignOpen(slide, paint),
  pick,
};

/**
 * Builds all the cards anew from `slides`. Needed after each change of order or number, because
 * the buttons of a card hold the position that it had when it was drawn.
 */
function paint(): void {
  $('adsList').replaceChildren(...slides.map(cardOf));
  const isFull = slides.length >= MOST.slides;
  $<HTMLButtonElement>('adsAddImage').disabled = isFull;
  $<HTMLButtonElement>('adsAddCustom').disabled = isFull;
  // At most one shop slide can be added from here, even when there is room for more slides.
  $<HTMLButtonElement>('adsAddShop').disabled = isFull || slides.some(({ type }) => type === 'coupang');
}

function cardOf(slide: Slide, at: number): HTMLElement {
  const card = el('li', slide.enabled ? 'ads-card' : 'ads-card off');
  const head = el('div', 'ads-head');
  const title = el('b');
  title.append(`${at + 1}. `, titleOf(slide));
  head.append(
    button('↑', () => swap(at, at - 1), { off: at === 0, name: '위로' }),
    button('↓', () => swap(at, at + 1), { off: at === slides.length - 1, name: '아래로' }),
    title,
    shownTick(slide, card),
    button('삭제', () => remove(at), { off: slides.length === 1 }),
  );
  card.append(head, ...bodyOf(slide, editor));
  return card;
}

/**
 * `name` is for buttons whose text is a mere arrow, so that a screen reader has words to say.
 */
function button(text: string, press: () => void, { off = false, name = '' } = {}): HTMLButtonElement {
  const made = el('button', 'btn sm', text);
  made.type = 'button';
  made.disabled = off;
  if (name) made.ariaLabel = name;
  made.addEventListener('click', press);
  return made;
}

function shownTick(slide: Slide, card: HTMLElement): HTMLElement {
  const tick = el('label', 'tick');
  const box = el('input');
  box.type = 'checkbox';
  box.checked = slide.enabled;
  box.addEventListener('change', () => {
    // Only the look of this card depends on the tick, so it is changed in place and the list is
    // not painted again.
    slide.enabled = box.checked;
    card.classList.toggle('off', !box.checked);
  });
  tick.append(box, ' ', el('span', '', '보이기'));
  return tick;
}

function swap(one: number, other: number): void {
  // Both positions must exist, which the disabled arrows of the first and last card see to.
  [slides[one], slides[other]] = [slides[other]!, slides[one]!];
  paint();
}

async function remove(at: number): Promise<void> {
  // Holds on to the slide rather than its position, so the one that was asked about is removed
  // even if the list has changed by the time the answer comes.
  const slide = slides[at];
  if (!(await jwDialog('광고 관리', '이 슬라이드를 삭제할까요?', { ok: '삭제', cancel: '취소' }))) return;
  slides = slides.filter(other => other !== slide);
  paint();
}

async function pick(cell: Cell, pressed: HTMLButtonElement): Promise<void> {
  complain();
  // Prevents a second choice for the same cell while the first is still open.
  pressed.disabled = true;
  const reply = await api.adsPickImage();
  pressed.disabled = false;
  if (reply.ok) {
    // Changes the cell within the slide; the painting after it puts a new card with the thumbnail
    // in place of the old one, and the pressed button goes with it.
    change(cell, { image: reply.image, src: reply.src });
    paint();
  } else if (!reply.canceled) complain(reply.message || NOT_SENT);
}

// ---- new ones -----------------------------------------------------------------------------------------------

const NEW = { id: '', enabled: true };

function add(slide: Slide): void {
  slides.push(slide);
  paint();
  // Runs after the painting, when the new card exists as the last child.
  $('adsList').lastElementChild!.scrollIntoView({ block: 'nearest' });
}

export function bindEditor(): void {
  $('adsAddImage').addEventListener('click', () =>
    add({ ...NEW, type: 'image', layout: 1, cells: [emptyCell()] }),
  );
  $('adsAddShop').addEventListener('click', () =>
    add({ ...NEW, type: 'coupang', title: '', sub: '', items: [] }),
  );
  $('adsAddCustom').addEventListener('click', () => {
    // Kept in a variable so that the list and the designer get the same object; a design finished
    // in one then shows up in the other.
    const slide = { ...NEW, type: 'custom' as const, ...template() };
    // The slide is in the list before the designer opens, so cancelling there leaves it with the
    // template rather than removing it.
    add(slide);
    editor.design(slide);
  });
  $('adsClose').addEventListener('click', close);
  $('adsSave').addEventListener('click', save);
}
