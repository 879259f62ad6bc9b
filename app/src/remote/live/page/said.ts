/** Runs in the mall's page: its message boxes open where nobody sits, so what they say stands on the next picture. */
import { inPage } from '../../../core/page-script.ts';

const ID = 'said-to-the-phone';

export const showSaid = (text: string) =>
  inPage(
    (id: string, text: string) => {
      const note = document.createElement('div');
      note.id = id;
      note.textContent = text;
      const place = `position:absolute;top:${scrollY + 12}px;left:4%;width:92%;box-sizing:border-box;z-index:2147483647`;
      const look =
        'padding:14px 16px;border-radius:10px;background:#1d2320;color:#fff;font:15px/1.5 sans-serif';
      note.style.cssText = `${place};${look};white-space:pre-wrap`;
      document.body.append(note);
      return true;
    },
    ID,
    text,
  );

export const hideSaid = inPage((id: string) => {
  document.getElementById(id)?.remove();
  return true;
}, ID);
