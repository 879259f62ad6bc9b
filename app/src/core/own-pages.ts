/** What the program itself shows where pages of malls appear. It looks as the program's own page does. */
import { readFileSync } from 'node:fs';
import type { Page } from '../../../shell/types.ts';
import type { Look } from '../../contract/page.ts';
import { whyNoPage } from './failures.ts';
import { currentLook, say } from './look.ts';

interface Texts {
  title: string;
  how: string;
}

/** Runs in the page. */
function paint({ title, how, language, theme, zoom, ratio }: Texts & Look) {
  const { documentElement, body } = document;
  documentElement.lang = language;
  documentElement.dataset.theme = theme;
  // A narrow view shows its pages smaller; ours keep the size of the page beside them.
  const fit = () => (body.style.zoom = String((zoom * ratio) / devicePixelRatio));
  fit();
  globalThis.onresize = fit;
  document.title = title;
  body.querySelector('h1')!.textContent = title;
  body.querySelector('p')!.textContent = how;
}

const PAGE = readFileSync(new URL('../../assets/own-page.html', import.meta.url), 'utf8');
// ---- the first page of the views in which the user shops, and what those of the KREAM tools rest on ---------

const SHOPPING = '쇼핑 플랫폼 접속하기';
const AT_KREAM = 'KREAM 작업 화면';
const TEXTS = {
  site: {
    title: SHOPPING,
    how: '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 [이동]을 눌러 주세요.',
  },
  auto: {
    title: SHOPPING,
    how: '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 Enter를 누른 뒤, 원하는 목록 페이지에서 [추가]를 눌러 주세요.',
  },
  kbids: { title: AT_KREAM, how: '[지우기]를 누르면 여기에서 KREAM 화면이 움직여요.' },
  kasks: { title: AT_KREAM, how: '[등록 시작]을 누르면 여기에서 KREAM 화면이 움직여요.' },
};
export type Start = keyof typeof TEXTS;
const STARTS = Object.keys(TEXTS) as Start[];

const texts: Record<Start, Texts> = { ...TEXTS };

const SCRIPT = `<script>(${paint})(JSON.parse(decodeURIComponent(location.hash.slice(1))))</script>`;
const ADDRESS = `data:text/html;base64,${Buffer.from(PAGE + SCRIPT).toString('base64')}`;

const shown = (start: Start) => ({ ...texts[start], ...currentLook() });

export const startPage = (start: Start) => `${ADDRESS}#${encodeURIComponent(JSON.stringify(shown(start)))}`;

/** In a view that shows its first page already, and may have gone back to one of another look. */
export const repaintStart = (view: Page, start: Start) => {
  if (view.url.startsWith(ADDRESS)) view.run(paint, { args: [shown(start)] }).catch(() => {});
};

export const translateStart = async () => {
  for (const start of STARTS) {
    const [title, how] = await Promise.all([say(TEXTS[start].title), say(TEXTS[start].how)]);
    texts[start] = { title, how };
  }
};

// ---- a page that did not load -----------------------------------------------------------------------------

/** A load that another one replaced is no failure. */
export const REPLACED = -3;

/** The browser would show a code there, and advice for those who know what it means. */
export const explainFailures = (page: Page) => {
  let failure = '';
  page.on('load-failed', ({ code, text, main }) => {
    if (main && code !== REPLACED) failure = text;
  });
  page.on('dom-ready', async () => {
    if (!failure) return;
    const [title, how] = (await say(whyNoPage(failure))).split(/(?<=[.。]) ?/);
    failure = '';
    const texts = { title: title!.replace(/[.。]$/, ''), how, ...currentLook() };
    const script = `if (location.protocol === 'chrome-error:') {
      document.documentElement.innerHTML = ${JSON.stringify(PAGE)};
      (${paint})(${JSON.stringify(texts)});
    }`;
    page.run(script).catch(() => {});
  });
};
