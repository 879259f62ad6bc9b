/** How the user has set the page, for what he sees beside it. */
import type { MainWindow } from '../../../shell/types.ts';
import type { Look } from '../../contract/page.ts';
import { handle } from './requests.ts';

let page: MainWindow | null = null;
let look: Look = { language: 'ko', theme: 'light', zoom: 1, ratio: 1 };
export const currentLook = () => look;

/** A text of ours in the page's language. The page has the words. */
export const say = async (text: string): Promise<string> => {
  if (look.language === 'ko' || !page?.alive) return text;
  return page.run<string>(`jwI18n.t(${JSON.stringify(text)})`).catch(() => text);
};

/** `changed` is called once the page has told how it looks, and whenever that changes. */
export const init = (window: MainWindow, changed: () => void) => {
  page = window;
  handle('look', given => {
    look = given;
    changed();
  });
};
