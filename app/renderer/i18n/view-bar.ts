/** The strip of controls for language, text size and theme. The engine puts it into the login view and the top bar. */
import { el } from '../frame/state.ts';
import type { Engine, Language, Theme } from './index.ts';

/**
 * Each language is named in its own script, and the order here is the order of the options. The
 * keys are the codes that `setLang` takes.
 */
const LANGUAGES: Record<Language, string> = { ko: '한국어', zh: '中文', en: 'English', ja: '日本語' };

/**
 * The place in this list is the level given to `setBig`, so it has to keep step with `ZOOMS` in
 * index.ts: '크게' at 1 zooms by 1.2.
 */
const SIZES = [
  { label: '보통', raised: '' },
  { label: '크게', raised: '+' },
  { label: '더 크게', raised: '++' },
];

/** What a click switches to, by the theme shown. */
const OTHER_THEME: Record<Theme, { theme: Theme; label: string; icon: string }> = {
  light: { theme: 'dark', label: '다크 모드', icon: 'i-moon' },
  dark: { theme: 'light', label: '라이트 모드', icon: 'i-sun' },
};

/**
 * Has to run before the paint functions, which fill only bars already in the page. Until then a
 * bar has no glyphs and no theme icon.
 */
export function placeViewBars(engine: Engine): void {
  const topBar = document.getElementById('tbView');
  place(document.getElementById('viewLogin'), 'prepend');
  if (topBar) place(topBar, 'append');
  else place(document.getElementById('sideFoot'), 'prepend');

  function place(anchor: HTMLElement | null, end: 'prepend' | 'append'): void {
    // A missing anchor is passed over, and one that already holds a bar gets no second.
    if (anchor && !anchor.querySelector('.view-bar')) anchor[end](buildViewBar(engine));
  }
}

function buildViewBar(engine: Engine): HTMLElement {
  const bar = el('div', 'view-bar');
  bar.append(languageControl(engine), sizeControl(engine), themeControl(engine));
  return bar;
}

function languageControl(engine: Engine): HTMLElement {
  const control = el('label', 'view-lang');
  control.title = '언어';
  const globe = el('i', 'i i-globe view-globe');
  globe.ariaHidden = 'true';
  // `noi18n` keeps the engine out of the options, so '한국어' stays readable in any language.
  const list = el('select', 'inp sm noi18n');
  list.ariaLabel = '언어';
  for (const [code, name] of Object.entries(LANGUAGES)) list.add(new Option(name, code));
  list.addEventListener('change', () => engine.setLang(list.value));
  control.append(globe, list);
  return control;
}

function sizeControl(engine: Engine): HTMLElement {
  const group = el('div', 'seg');
  group.role = 'group';
  name(group, '글씨 크기');
  SIZES.forEach(({ label, raised }, level) => {
    const button = el('button');
    button.type = 'button';
    name(button, label);
    button.append(el('span', 'view-glyph noi18n'));
    if (raised) button.append(el('sup', '', raised));
    button.addEventListener('click', () => engine.setBig(level));
    group.append(button);
  });
  return group;
}

function themeControl(engine: Engine): HTMLElement {
  const button = el('button', 'btn quiet ico sm view-theme');
  button.type = 'button';
  // The target is read at the click, because `paintThemeButtons` changes it with each theme while
  // this listener stays.
  button.addEventListener('click', () => engine.setTheme(button.dataset.to!));
  return button;
}

/**
 * The label is written in Korean; the engine translates both attributes where they stand.
 */
function name(control: HTMLElement, label: string): void {
  control.title = label;
  control.ariaLabel = label;
}

export function paintViewBars(language: Language, level: number): void {
  for (const bar of document.querySelectorAll('.view-bar')) {
    // Setting the value from a script fires no `change` event, so painting doesn't call `setLang`
    // again.
    bar.querySelector('select')!.value = language;
    bar.querySelectorAll('.seg > button').forEach((button, at) => {
      button.ariaPressed = String(at === level);
      button.querySelector('.view-glyph')!.textContent = language === 'ko' ? '가' : 'A';
    });
  }
}

/**
 * With 'dark' shown, the button gets the sun, '라이트 모드' and 'light' as its target.
 */
export function paintThemeButtons(shown: Theme): void {
  const { theme, label, icon } = OTHER_THEME[shown];
  for (const button of document.querySelectorAll<HTMLElement>('.view-theme')) {
    button.dataset.to = theme;
    name(button, label);
    const picture = el('i', `i ${icon}`);
    picture.ariaHidden = 'true';
    button.replaceChildren(picture);
  }
}
