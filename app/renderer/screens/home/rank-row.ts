/** One place of a ranking. With something to open it is a button. */
import { between } from '../../frame/format.ts';
import { toast } from '../../frame/messages.ts';
import { api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { pictureOf } from '../../product/listing.ts';

export interface Place {
  rank: number;
  /** Left out where there are no pictures; empty where this one is missing. */
  img?: string;
  /** As the market writes it. */
  name: string;
  notes?: string[];
  /** "▲ 2", "▼ 1" or "NEW", if anything. */
  move?: string;
  /** The kind of thing it is, and which one. */
  opens?: [kind: string, text: string];
}

const TOP = 3;
/** Pictures and trends have their places, also where a row has none. */
const MOVES: [sign: RegExp, look: string][] = [
  [/▲/, 'up'],
  [/▼/, 'down'],
  [/new/i, 'new'],
];

export function frameOf(rank: number, open?: () => void): HTMLElement {
  const row = el(open ? 'button' : 'div', 'rank-row');
  if (row instanceof HTMLButtonElement) row.type = 'button';
  if (open) row.addEventListener('click', open);
  row.append(el('span', rank <= TOP ? 'no top' : 'no', rank));
  return row;
}

export function rankRow({ rank, img, name, notes = [], move = '', opens }: Place): HTMLElement {
  const row = frameOf(rank, opens && (() => homeOpen(row, ...opens)));
  const text = el('span', 'two');
  const title = el('span', 'clip noi18n', name);
  title.title = name;
  text.append(title);
  if (notes.length) {
    const small = el('span', 'clip muted');
    small.append(...between(notes, ' · '));
    text.append(small);
  }
  row.append(img === undefined ? el('span') : pictureOf(img), text);
  const [, look = ''] = MOVES.find(([sign]) => sign.test(move)) ?? [];
  if (move && move !== '-') row.append(el('span', `move noi18n ${look}`.trim(), move));
  return row;
}

/** In its market's own window. */
async function homeOpen(row: HTMLElement, kind: string, text: string): Promise<void> {
  const reply = await whileBusy(row, api.homeOpen(kind, text));
  if (!reply.ok && reply.message) toast(reply.message, 5000);
}
