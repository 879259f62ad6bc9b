/** The page's beginning: each part gets a section of its own. */
import { CHAT } from './chat.ts';
import { LISTS } from './lists.ts';
import { NOTICES } from './notices.ts';
import { el, type Part } from './part.ts';
import { PHONE } from './phone.ts';

const PARTS: Part[] = [CHAT, PHONE, NOTICES, LISTS];

for (const { id, title, open } of PARTS) {
  const place = el('section', { id }, el('h2', {}, title));
  document.querySelector('main')!.append(place);
  open(place);
}
