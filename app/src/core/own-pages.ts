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
// ---- the first page of the views in which the user shops ---------------------------------------------------

const TITLE = '쇼핑 플랫폼 접속하기';
const HOW = {
  site: '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 [이동]을 눌러 주세요.',
  auto: '위 입력칸에 쇼핑 플랫폼 이름이나 주소를 입력하고 Enter를 누른 뒤, 원하는 목록 페이지에서 [추가]를 눌러 주세요.',
};
export type Start = keyof typeof HOW;

const texts: Record<Start, Texts> = {
  site: { title: TITLE, how: HOW.site },
  auto: { title: TITLE, how: HOW.auto },
};

const SCRIPT = `<script>(${paint})(JSON.parse(decodeURIComponent(location.hash.slice(1))))</script>`;
const ADDRESS = `data:text/html;base64,${Buffer.from(PAGE + SCRIPT).toString('base64')}`;

const shown = (start: Start) => ({ ...texts[start], ...currentLook() });

export const startPage = (start: Start) => `${ADDRESS}#${encodeURIComponent(JSON.stringify(shown(start)))}`;

/** In a view that shows its first page already, and may have gone back to one of another look. */
export const repaintStart = (view: Page, start: Start) => {
  if (view.url.startsWith(ADDRESS)) view.run(paint, { args: [shown(start)] }).catch(() => {});
};

export const translateStart = async () => {
  for (const start of ['site', 'auto'] as const) {
    const [title, how] = await Promise.all([say(TITLE), say(HOW[start])]);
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
