/**
 * The page's language, text size and theme. The page is written in Korean and translated where it stands; no screen
 * has to do anything for it but bring its words.
 */
import { recall, remember } from '../frame/memory.ts';
import { buildDictionary, type Dictionary, type Foreign, translate } from './dictionary.ts';
import { translatePart, watch } from './in-place.ts';
import { paintThemeButtons, paintViewBars, placeViewBars } from './view-bar.ts';

export type Language = 'ko' | Foreign;
export type Theme = 'light' | 'dark';

/** How the page names its language to the browser. */
const TAGS: Record<Language, string> = { ko: 'ko', zh: 'zh-CN', en: 'en', ja: 'ja' };

/** Zoom factors of the text sizes. */
const ZOOMS = [1, 1.2, 1.4];

const KEYS = { language: 'jw.ui.lang', level: 'jw.ui.big', theme: 'jw.theme' } as const;

let language = languageOf(recall(KEYS.language));
let level = levelOf(Number.parseInt(recall(KEYS.level) ?? '', 10));
let theme = themeOf(recall(KEYS.theme));

const engine = {
  t: (text: string) => (language === 'ko' ? text : translate(text, language, dictionary())),
  lang: () => language,

  setLang(code: string): void {
    language = languageOf(code);
    remember(KEYS.language, language);
    document.documentElement.lang = TAGS[language];
    stopWatching();
    translatePart(document.body, engine.t);
    wasForeign ||= language !== 'ko';
    // Rows that were out of the page meanwhile come back in the last language.
    if (wasForeign) stopWatching = watch(document.body, engine.t);
    paintViewBars(language, level);
    tellLook();
  },

  setBig(wanted: number | string): void {
    level = levelOf(Number(wanted));
    remember(KEYS.level, String(level));
    zoom(ZOOMS[level]!);
    paintViewBars(language, level);
    tellLook();
  },

  setTheme(name: string): void {
    theme = themeOf(name);
    remember(KEYS.theme, theme);
    document.documentElement.dataset.theme = theme;
    paintTitleBar();
    paintThemeButtons(theme);
    tellLook();
  },
};

export type Engine = typeof engine;

declare global {
  var jwI18n: Engine;
}

globalThis.jwI18n = engine;
// The screens' scripts, which run in this same step, write their first texts before the page is translated.
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', begin);
else queueMicrotask(begin);

function begin(): void {
  placeViewBars(engine);
  paintViewBars(language, level);
  engine.setTheme(theme);
  if (level) engine.setBig(level);
  if (language !== 'ko') engine.setLang(language);
  document.documentElement.classList.remove('unready');
}

let stopWatching = () => {};
let wasForeign = false;

// ---- the dictionary -----------------------------------------------------------------------------------------

let built: Dictionary | undefined;
let builtWithWords = false;

/** Built when a text first needs it: a Korean page never does. */
function dictionary(): Dictionary {
  const hasWords = Boolean(globalThis.JW_I18N_DICT);
  if (!built || builtWithWords !== hasWords) {
    built = buildDictionary(globalThis.JW_I18N_DICT, globalThis.JW_I18N_JA);
    builtWithWords = hasWords;
  }
  return built;
}

/** The window's title bar belongs to the frame. */
function paintTitleBar(): void {
  const colour = getComputedStyle(document.documentElement).getPropertyValue('--frame');
  document.querySelector<HTMLMetaElement>('meta[name=theme-color]')!.content = colour;
}

// ---- the choices --------------------------------------------------------------------------------------------

function languageOf(code: string | null): Language {
  return code !== null && Object.hasOwn(TAGS, code) ? (code as Language) : 'ko';
}

function levelOf(number: number): number {
  return Math.trunc(Math.min(Math.max(number || 0, 0), ZOOMS.length - 1));
}

function themeOf(name: string | null): Theme {
  return name === 'dark' ? 'dark' : 'light';
}

/** For what the program shows beside its page. */
const tellLook = () => globalThis.jw.look({ language, theme, zoom: ZOOMS[level]!, ratio: devicePixelRatio });

/** The size is shown as chosen even where the window can't be zoomed. */
async function zoom(factor: number): Promise<void> {
  try {
    await globalThis.jw.zoom(factor);
  } catch {}
}
