/** What has changed from version to version. */
import { showDialog } from '../../frame/dialog.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, S } from '../../frame/state.ts';

export const notes: Screen = {
  bind() {
    $('openNotes').addEventListener('click', () => openNotes(true));
    $('notesClose').addEventListener('click', () => openNotes(false));
  },
  start() {
    $('openNotes').title = `업데이트 노트 v${S.version}`;
    $('notesVersion').textContent = `v${S.version}`;
  },
};

const openNotes = (open: boolean) => showDialog('notes', open);
