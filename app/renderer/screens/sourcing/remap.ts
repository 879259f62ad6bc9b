/** Another model number for the mall's product, which is remembered. */
import { type Candidate, isOtherModel } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { candidateRow, whileChosen } from '../../product/listing.ts';
import { type Item, shownItem } from './item.ts';

const FAILED_MS = 6000;
/**
 * undoRemap passes this one for its failure message as well as for its success.
 */
const DONE_MS = 7000;

const field = () => $<HTMLInputElement>('remapModel');
/**
 * The hidden flag of the box is the only record of whether it is open, so openRemap has to be the
 * one place that changes it.
 */
const isOpen = () => !$('remapBox').hidden;

export function bindRemap(): void {
  $('remapOpen').addEventListener('click', () => openRemap(!isOpen()));
  $('remapUndo').addEventListener('click', undoRemap);
  $('remapBox').addEventListener('submit', event => {
    // A submit that is not stopped makes the browser load a page, and the screen's state would go
    // with the old one.
    event.preventDefault();
    void checkRemap(field().value.trim());
  });
}

/**
 * Opens or closes the box and keeps the button's aria-expanded in step. Either way the preview is
 * emptied, so the confirm button of an earlier check can't outlive the number it was made for.
 */
function openRemap(open: boolean): void {
  // Read before the box is hidden: a hidden element can't keep the focus, and afterwards nobody
  // could tell that it had been inside.
  const hadFocus = $('remapBox').contains(document.activeElement);
  $('remapBox').hidden = !open;
  $('remapOpen').ariaExpanded = String(open);
  paintPreview([]);
  if (open) {
    field().value = '';
    field().focus();
  } else if (hadFocus) $('remapOpen').focus();
}

/**
 * An empty list both clears the preview and hides it.
 */
function paintPreview(content: HTMLElement[]): void {
  $('remapPreview').replaceChildren(...content);
  $('remapPreview').hidden = content.length === 0;
}

// ---- what is remembered -----------------------------------------------------------------------------------

export function paintRemap(item: Item | null, isOther: boolean): void {
  const { model_map, model_detected } = item ?? {};
  // The product is being compared with a model that is not its own. This is told apart from
  // model_map, the remembered number, and goes first wherever both apply.
  const isOtherOnce = item !== null && isOtherModel(item);
  $('remap').hidden = !item?.remappable;
  // The tag and the undo button appear together, for a remembered number or for a passing
  // comparison, since undoRemap can take back either.
  $('remapTag').hidden = $('remapUndo').hidden = !model_map && !isOtherOnce;
  $('remapTag').className = isOtherOnce ? 'tag warn' : 'chip';
  // Whatever is not 'confirmed' reads as the user's suggestion, even no mapping at all; that does
  // no harm, as the tag is then hidden or shows the other sentence.
  const by = model_map === 'confirmed' ? '확정' : '내 제안';
  const instead = model_detected ? [' ', `(소싱 플랫폼 품번 ${model_detected})`] : [];
  // The strings become separate text nodes, and the fixed ones, such as '재매칭된 품번' and '확정', are
  // keys of their own in TOOL_WORDS. Joined into one string they would no longer match those keys.
  $('remapTag').replaceChildren(
    ...(isOtherOnce
      ? [`이 상품의 품번은 ${item.own_model}이에요. 다른 모델과 비교 중이에요.`]
      : ['재매칭된 품번', ' · ', by, ...instead]),
  );
  // A repaint of the same product leaves the open box alone, with what the user has typed in it.
  // It closes only for another product or one that can't be remapped.
  if ((isOther || !item?.remappable) && isOpen()) openRemap(false);
}

/**
 * Takes back whichever of the two states paintRemap shows: a passing comparison returns to the
 * product's own model, otherwise the remembered number is undone. The choice is made before the
 * wait, while the product is the one the user clicked for.
 */
async function undoRemap(): Promise<void> {
  const item = shownItem();
  const isOtherOnce = item !== null && isOtherModel(item);
  const reply = await whileBusy('remapUndo', isOtherOnce ? api.ownModel() : api.remapUndo());
  if (reply.ok) openRemap(false);
  // A repaint during the wait may have hidden the button that was pressed; the focus then goes to
  // its neighbour instead of being lost.
  if ($('remapUndo').hidden) $('remapOpen').focus();
  toast(reply.message || (reply.ok ? '원래대로 돌렸어요.' : '되돌리지 못했어요.'), DONE_MS);
}

// ---- another one ------------------------------------------------------------------------------------------

const note = (text: string) => el('p', 'note', text);

/**
 * Looks the number up and shows what was found, with the buttons to accept or drop it. Nothing is
 * remembered until the confirm button of actionsFor is pressed.
 */
async function checkRemap(text: string): Promise<void> {
  const id = shownItem()?.id;
  paintPreview([note(`KREAM에서 "${text}" 확인 중…`)]);
  const reply = await whileBusy('remapCheck', api.remapCheck(text));
  // The answer belongs to the product that was shown when the check began. If another is shown by
  // now, or the box was closed, it is dropped, so that a number can't be confirmed for the wrong
  // product.
  if (id !== shownItem()?.id || !isOpen()) return;
  if (!reply.ok) return paintPreview([note(reply.message || '확인하지 못했어요.')]);

  const { model, candidates } = reply;
  const found = `KREAM에서 ${model}(으)로 찾은 상품이에요. 같은 상품(색상까지)이 맞으면 재매칭해 주세요.`;
  const none = `KREAM에서 ${model} 상품을 찾지 못했어요. 오타가 없는지 확인해 주세요. POIZON에만 있는 상품이면 그래도 재매칭할 수 있어요.`;
  const rows = candidates.map((candidate: Candidate) => candidateRow('kream', candidate));
  // Without candidates the user can still go on: the preview then holds the none text and a button
  // that says so, as the product may be on POIZON only.
  paintPreview([note(rows.length ? found : none), ...rows, actionsFor(model, rows.length > 0)]);
  // The query can't come back empty, because actionsFor has just put in a button with the class
  // pri. With the focus there, Enter confirms.
  $('remapPreview').querySelector<HTMLButtonElement>('.pri')!.focus();
}

function actionsFor(model: string, isFound: boolean): HTMLElement {
  const row = el('div', 'actions');
  const [cancel, confirm] = [
    el('button', 'btn sm', '취소'),
    el('button', 'btn sm pri', isFound ? '이 품번으로 재매칭' : '그래도 재매칭'),
  ];
  // A button is a submit button by default, and within the form a click would start the check
  // again.
  cancel.type = confirm.type = 'button';
  cancel.addEventListener('click', () => openRemap(false));
  confirm.addEventListener('click', async () => {
    const reply = await whileChosen(row, confirm, api.remap(model));
    // The preview stays after a failure, so the user can press the button again.
    if (!reply.ok) return toast(reply.message || '재매칭하지 못했어요.', FAILED_MS);
    openRemap(false);
    toast(reply.message ?? '', DONE_MS);
  });
  row.append(cancel, confirm);
  return row;
}
