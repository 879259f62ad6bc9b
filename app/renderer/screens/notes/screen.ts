/** What has changed from version to version. */
import { showDialog } from '../../frame/dialog.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, el, S } from '../../frame/state.ts';
import { RELEASES } from './releases.ts';

export const notes: Screen = {
  bind() {
    // Adds to the list without clearing it, so a second call of bind would show every release
    // twice.
    $('notesList').append(...RELEASES.map(paintRelease));
    $('openNotes').addEventListener('click', () => openNotes(true));
    $('notesClose').addEventListener('click', () => openNotes(false));
  },
  start() {
    $('openNotes').title = `업데이트 노트 v${S.version}`;
    $('notesVersion').textContent = `v${S.version}`;
  },
};

/**
 * The handlers in bind call this only on a click, when the constant below them has long been set.
 */
const openNotes = (open: boolean) => showDialog('notes', open);

/**
 * map hands over the index as `at`. RELEASES has the newest first, so index 0 is the latest
 * version and the only group that starts unfolded.
 */
function paintRelease({ date, version, changes }: (typeof RELEASES)[number], at: number): HTMLElement {
  const group = el('details');
  group.open = at === 0;
  const list = el('ul');
  list.append(...changes.map(change => el('li', '', change)));
  group.append(el('summary', '', `${date} · v${version}`), list);
  return group;
}
