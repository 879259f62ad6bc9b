/** Tells the program which model the product is, where the mall's page doesn't or is wrong. */

import { MODEL_RE } from '../../../contract/model-number.ts';
import { toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { choosePart, paintBundle, partWith } from './bundle.ts';
import { closeCandidates, paintCandidates } from './candidates.ts';
import { type Item, isBundle, shownItem } from './item.ts';
import { say } from './messages.ts';
import { searchByItself, searchByName, searchedFor } from './name-search.ts';
import { bindRemap, paintRemap } from './remap.ts';

const field = () => $<HTMLInputElement>('itemModel');

export function bindModelTools(): void {
  $('itemLookup').addEventListener('submit', event => {
    event.preventDefault();
    void lookUp(field().value.trim());
  });
  bindRemap();
}

async function lookUp(text: string): Promise<void> {
  closeCandidates();
  if (!text) return say('모델번호 또는 상품명을 입력해 주세요.', 'warn');
  if (!MODEL_RE.test(text)) return searchByName(text);

  const part = partWith(text);
  if (part) return choosePart(part, $<HTMLButtonElement>('itemFind'));
  const reply = await whileBusy('itemFind', api.setModel(text));
  if (!reply.ok) return say(reply.message || '조회하지 못했어요.', 'warn');
  say('');
  field().value = shownItem()?.model_no ?? '';
  toast(reply.message || '조회했어요.');
}

export function paintModelTools(item: Item | null, isOther: boolean): void {
  if (isOther || document.activeElement !== field()) field().value = textFor(item);
  paintRemap(item, isOther);
  paintCandidates(item);
  paintBundle(item);
  searchByItself(item);
}

function textFor(item: Item | null): string {
  if (!item || item.model_no || isBundle(item)) return item?.model_no ?? '';
  return searchedFor(item) || item.search_query || '';
}
