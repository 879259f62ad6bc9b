/** The page's beginning: each part gets a section of its own. */
import { el, type Part } from './part.ts';

const PARTS: Part[] = [];

for (const { id, title, open } of PARTS) {
  const place = el('section', { id }, el('h2', {}, title));
  document.querySelector('main')!.append(place);
  open(place);
}
