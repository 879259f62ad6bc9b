import type { SingleListItem } from '../../contract/page.ts';
export const current = (): SingleListItem[] => [];
export const clear = () => {};
export const loadList = () => {};
