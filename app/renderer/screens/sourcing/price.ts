/** What the product costs: the mall's price, or the user's own, and what benefits leave of it. */

import { IS_OTHER_AMOUNT } from '../../../contract/ledger.ts';
import { isUnpriced } from '../../../contract/page.ts';
import { fmtNum, NO_AMOUNT, num, won } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { fillBenefit } from '../../product/benefits.ts';
import { foldAt, isOpen, openFold } from '../../product/fold.ts';
import { type Item, isBundle, ownPrice } from './item.ts';

const field = () => $<HTMLInputElement>('itemPrice');

/** The user has typed since he entered the field. */
let isEdited = false;

export function bindPrice(): void {
  field().addEventListener('input', () => {
    isEdited = true;
    if (!IS_OTHER_AMOUNT.test(field().value)) field().value = fmtNum(num(field().value));
  });
  field().addEventListener('keydown', ({ key }) => {
    if (key === 'Enter') field().blur();
  });
  field().addEventListener('blur', () => {
    if (isEdited) savePrice();
  });
  const benefit = foldAt('itemBenefit');
  benefit.button.addEventListener('click', () => openFold(benefit, !isOpen(benefit)));
}

/** An empty field takes the user's price back. */
async function savePrice(): Promise<void> {
  isEdited = false;
  if (IS_OTHER_AMOUNT.test(field().value)) {
    toast(NO_AMOUNT);
    return;
  }
  const price = num(field().value);
  const reply = await api.setPrice(Number.isNaN(price) ? null : price);
  if (!reply.ok) toast(reply.message || '가격을 저장하지 못했어요.');
}

export function paintPrice(item: Item | null, isOther: boolean): void {
  const own = ownPrice(item);
  if (isOther) isEdited = false;
  if (isOther || document.activeElement !== field()) field().value = fmtNum(own ?? (item?.price || null));
  field().disabled = !item;
  $('itemPriceOwn').hidden = own === null;
  paintCost(item, own);
}

function paintCost(item: Item | null, own: number | null): void {
  // A part of a bundle costs what the user chose it for; the page's benefits are those of another part.
  const isPart = item !== null && isBundle(item) && own !== null;
  const isKnown = item !== null && !isPart && !isUnpriced(item) && Number.isInteger(item.benefit?.total);
  const benefit = isKnown ? item.benefit : null;
  const cost = isPart ? own : benefit?.total;
  const missing = item?.reading ? '확인 중…' : '—';
  $('itemCost').textContent = cost == null ? missing : won(cost);
  // The user's own price is what counts.
  const isUnused = own !== null && !isPart;
  $('itemCost').classList.toggle('muted', cost == null || isUnused);
  $('itemCost').classList.toggle('big', !isUnused);
  fillBenefit(foldAt('itemBenefit'), benefit);
  $('itemPartial').hidden = !benefit?.partial;

  const card = benefit?.card_ref;
  $('itemCard').hidden = !card;
  $('itemCard').replaceChildren(
    ...(card ? ['참고 · ', `${card.text} `, won(card.price), ' (카드 혜택 포함, 계산에는 안 써요)'] : []),
  );
}
