/** Runs in the mall's page: its message boxes open where nobody sits, so what they say stands on the next picture. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { VIEW, viewTop } from './state.ts';

const ID = 'said-to-the-phone';

const show = (id: string, text: string, y0: number) => {
  const note = document.createElement('div');
  note.id = id;
  note.textContent = text;
  // Of the last part the picture shows only what lies below the part before.
  const top = Math.max(0, y0 - viewTop()) + 12;
  // Over whatever the page has opened.
  note.popover = 'manual';
  const place = `position:fixed;inset:${top}px auto auto 4%;width:92%;box-sizing:border-box;margin:0;border:0`;
  const look = 'padding:14px 16px;border-radius:10px;background:#1d2320;color:#fff;font:15px/1.5 sans-serif';
  note.style.cssText = `${place};${look};white-space:pre-wrap`;
  document.documentElement.append(note);
  note.showPopover();
  return viewTop() + note.getBoundingClientRect().bottom;
};
/** Gives the height down to which the note lies over the page. */
export const showSaid = (text: string, y0: number) => withKit(VIEW, inPage(show, ID, text, y0));

export const hideSaid = inPage((id: string) => {
  document.getElementById(id)?.remove();
  return true;
}, ID);
