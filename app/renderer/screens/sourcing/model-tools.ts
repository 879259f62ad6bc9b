/** Tells the program which model the product is, where the mall's page doesn't. */
import type { Market } from '../../../contract/page.ts';
import { $ } from '../../frame/state.ts';
import type { Item } from './item.ts';

const field = () => $<HTMLInputElement>('itemModel');

export function bindModelTools(): void {
  $('itemLookup').addEventListener('submit', event => event.preventDefault());
}

export function paintModelTools(item: Item | null, isOther: boolean): void {
  if (isOther || document.activeElement !== field()) field().value = item?.model_no ?? '';
}

/** What the search by name, which begins by itself, says of that product. */
export const searchNews = (_item: Item) => '';

/** Looks for a listing that the model number didn't lead to. */
export function findListing(_market: Market): void {}
