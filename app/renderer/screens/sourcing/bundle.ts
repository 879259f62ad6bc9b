/** The mall sells several products, or colours, on one page: the user says which one he means. */
import type { DealItem } from '../../../contract/page.ts';
import { won } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { listingRow, pickButton, refill, whileChosen } from '../../product/listing.ts';
import { type Item, isBundle, isOnePrice, keyOf, shownItem } from './item.ts';
import { say } from './messages.ts';

const box = () => $('itemParts');

/** For which product and choice the list was made. */
let made = '';

export function paintBundle(item: Item | null): void {
  const parts = item && isBundle(item) ? item.deal_items! : [];
  const key = parts.length ? `${keyOf(item)}:${parts.length}` : '';
  if (made === key) return;
  made = key;
  box().hidden = !key;
  refill(box(), key ? partsOf(item!, parts) : []);
}

const isCalled =
  (model: string) =>
  (part: DealItem): boolean =>
    part.model.toUpperCase() === model.toUpperCase();

function partsOf({ model_no }: Item, parts: DealItem[]): HTMLElement[] {
  const rows = parts.map(part => {
    const isChosen = isCalled(model_no)(part);
    const button = pickButton(pressed => choosePart(part, pressed));
    button.ariaPressed = String(isChosen);
    const small = part.price ? won(part.price) : '';
    return listingRow({ brand: part.model, name: part.name, small, isChosen }, button);
  });
  return [el('p', 'note', `묶음 상품 ${parts.length}개 — 확인할 상품을 골라 주세요`), ...rows];
}

/** The user may also type its model. */
export const partWith = (model: string): DealItem | undefined => {
  const item = shownItem();
  return item && isBundle(item) ? item.deal_items!.find(isCalled(model)) : undefined;
};

/** What the part costs becomes the user's own price: the page's is that of another one. */
export async function choosePart({ model, price }: DealItem, pressed: HTMLButtonElement): Promise<void> {
  const id = shownItem()?.id;
  const reply = await whileChosen(box(), pressed, api.setModel(model));
  const item = shownItem();
  if (!item || item.id !== id) return;
  if (!reply.ok) return say(reply.message || '조회하지 못했어요.', 'warn');
  say('');
  if (!isOnePrice(item)) await api.setPrice(price);
  toast(price ? `${model}(${won(price)})로 조회해요.` : `${model}로 조회해요.`);
}
