/** Price lists that suppliers have sent, for the program's wholesale analysis. */
import { ask, el, type Part } from './part.ts';

const open = async (place: HTMLElement) => {
  const names = await ask<string[]>('lists');
  const note = '저장한 뒤 Pelvane의 [B2B 도매 마진 분석]에서 [파일 올리기]로 여세요.';
  const links = names.map(name => el('li', {}, el('a', { href: `lists/${encodeURIComponent(name)}` }, name)));
  place.append(el('p', { className: 'note' }, note), el('ul', {}, ...links));
};

export const LISTS: Part = {
  id: 'lists',
  title: '받은 도매 단가표',
  open: place => void open(place),
};
