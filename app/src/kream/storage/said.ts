/** What a page says to its visitor: what comes up over it, also when it has gone again before anybody looked. */
import { inPage, withKit } from '../../core/page-script.ts';
import { DONE, SAID } from '../marks/storage-page.ts';
import { run, type WorkWindow } from '../work-window.ts';

/** Numbers of orders and telephones are nobody's business. */
const cleaned = (text: string) =>
  text
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\d[\d-]{3,}/g, '#')
    .slice(0, 200);

const popups = ({ popups }: typeof SAID) =>
  [...document.querySelectorAll<HTMLElement>(popups)]
    .filter(one => one.checkVisibility() && one.offsetWidth > 0 && one.offsetHeight > 0)
    .map(one => cleaned(one.innerText))
    .filter(Boolean);

/** Where the page's private world keeps what has come up since the last look. */
const heard = () => ((globalThis as { heardHere?: Set<string> }).heardHere ??= new Set());

const KIT = { cleaned, popups, heard };

const listen = (marks: typeof SAID) => {
  const note = () => {
    for (const text of popups(marks)) heard().add(text);
  };
  new MutationObserver(note).observe(document.body, {
    subtree: true,
    childList: true,
    attributes: true,
    attributeFilter: ['class', 'style', 'hidden'],
  });
};
const LISTEN = withKit(KIT, inPage(listen, SAID));

const texts = (marks: typeof SAID, ofPage: boolean) => {
  const found = new Set([...heard(), ...popups(marks)]);
  heard().clear();
  if (ofPage) {
    const lines = document.body.innerText.split('\n').filter(line => new RegExp(marks.words).test(line));
    for (const line of lines) found.add(cleaned(line));
  }
  return [...found];
};

const LOOK_MS = 3000;
export const listenTo = (win: WorkWindow) => run(win, LISTEN, 2000);
/** `page`: also what its own text says of the matter. */
export const textsOf = async (win: WorkWindow, where: 'page' | 'popups' = 'page') =>
  (await run(win, withKit(KIT, inPage(texts, SAID, where === 'page')), LOOK_MS)) ?? [];

const saysDone = (done: string) => new RegExp(done).test(document.body.innerText);
export const IS_DONE = inPage(saysDone, DONE);
