/** How KREAM's pages look, and what all of them carry along. */
import type { Answer } from '../../exchange.ts';
import { HEADERS, PRACTICE_NOTE } from '../page.ts';
import { storageScript } from '../shop.ts';
import { inScript, plain, type Visit } from '../site.ts';
import { hydrate, renewLogins, type Setup } from './client.ts';
import { flat, Watched } from './payload.ts';

/**
 * `[hidden]` needs `!important`, because a class that sets display to grid or flex would otherwise
 * show an element that is meant to be hidden.
 */
const STYLE = `
*{box-sizing:border-box}[hidden]{display:none!important}body{margin:0;font:14px/1.45 Pretendard,-apple-system,'Noto Sans KR',sans-serif;color:#222;background:#fff}
a{color:inherit;text-decoration:none}button{font:inherit;color:inherit;background:none;border:0;cursor:pointer}ul,ol,dl,dd,h1,h2,h3,p{margin:0;padding:0;list-style:none}
.header{position:sticky;top:0;z-index:2;background:#fff;border-bottom:1px solid #ebebeb}.top_list{display:flex;justify-content:flex-end;gap:1.4rem;padding:.5rem 2.5rem;font-size:12px;color:#555}
.header_main{display:flex;align-items:center;gap:2rem;padding:.3rem 2.5rem .9rem}.logo{font:italic 900 26px/1 Arial,sans-serif;letter-spacing:-.04em}
.header_main form{flex:1;max-width:30rem}.input_search{width:100%;padding:.6rem 1rem;border:0;border-radius:.6rem;background:#f4f4f4;font:inherit}
.gnb{display:flex;gap:1.6rem;margin-left:auto;font-size:16px}.gnb b{border-bottom:2px solid #222}
main{max-width:1180px;min-height:60vh;margin:0 auto;padding:1.6rem 2rem 7rem}footer{padding:1.6rem 2.5rem;background:#fafafa;color:#888;font-size:12px}
h1{font-size:22px}h2{margin:2.4rem 0 1rem;font-size:18px}main>h2:first-child{margin-top:0}.caption{color:#888;font-size:12px}
.search_result_list{display:grid;grid-template-columns:repeat(auto-fill,minmax(200px,1fr));gap:1.8rem .9rem;margin-top:1.2rem}
.product_card{display:block}.product_card img{display:block;width:100%;aspect-ratio:1;border-radius:10px;background:#f4f4f4}
.product_card p{margin-top:.15rem}.brand-label{margin-top:.6rem!important;color:#888;font-size:11px}.brand-name{font-weight:700}.name,.translated_name{overflow:hidden;text-overflow:ellipsis;white-space:nowrap}
.translated_name{color:#888;font-size:12px}.badge{display:inline-block;margin-top:.4rem;padding:.1rem .4rem;border-radius:3px;background:#f0fbf4;color:#31b46e;font-size:11px}
.amount{margin-top:.5rem!important;font-weight:700}.figures{display:flex;gap:.6rem;color:#888;font-size:12px}
.tabs{display:flex;gap:1.4rem;border-bottom:1px solid #ebebeb;font-size:15px}.tabs a{padding:.5rem 0}.tabs .on{font-weight:700;border-bottom:2px solid #222}
.filters{display:flex;gap:.5rem;margin-top:1rem}.filters span{padding:.35rem .8rem;border-radius:2rem;background:#f4f4f4;font-size:13px}
.nodata_main{padding:7rem 0;text-align:center;font-size:16px}.nodata_main small{display:block;margin-top:.5rem;color:#888}`;

/**
 * What a page hands to `show`. Only title and main are required; the rest falls back to empty
 * values.
 */
export interface View {
  title: string;
  /**
   * Goes into the page as it is, unlike the title, which `show` escapes. Whoever builds it must
   * pass names and other text through `plain` first.
   */
  main: string;
  /** Styles of this page alone. */
  style?: string;
  /** What the page was drawn from, by the name of the call. */
  data?: Record<string, unknown>;
  /**
   * Given to `hydrate` on every page. Without `product` no call fills the store, and without
   * `sales` the tabs and the sheet of trades stay inert.
   */
  setup?: Setup;
  /** What this page alone does in the browser; one that stands alone, and what it is given. */
  // biome-ignore lint/suspicious/noExplicitAny: each page's own
  script?: [run: (given: any) => unknown, given?: unknown];
}

/**
 * Each address is compared as a whole with path and query, so it must be spelt exactly as it
 * appears in the browser.
 */
const MENU = [
  ['/', '추천'],
  ['/?tab=home_ranking_v2', '랭킹'],
];

const SIGNED_IN =
  '<a class="top_link" href="/my">마이페이지</a><a class="top_link" href="/logout">로그아웃</a>';
const SIGNED_OUT = '<a class="top_link" href="/login">로그인</a>';
/**
 * The header draws these same strings, so the shop's facts and the pages can't drift apart.
 */
export const LINKS = { signedIn: SIGNED_IN, signedOut: SIGNED_OUT };
/**
 * Used twice: in the shop's facts, and by `show` to write the storage script along with whether
 * the visitor is signed in.
 */
export const STORAGE = { '_token.local.p-2': 'Bearer practice' };

const header = ({ url, signedIn }: Visit) => {
  // "/?tab=home_ranking_v2" marks the second entry of the menu and "/" the first; the home page
  // with any other query marks neither.
  const here = url.pathname + url.search;
  const menu = MENU.map(([to, name]) => `<a href="${to}">${here === to ? `<b>${name}</b>` : name}</a>`);
  // The word searched for stays in the field, escaped because it comes from the address.
  const word = plain(url.searchParams.get('keyword') ?? '');
  return `<header class="header"><div class="top_list">${signedIn ? SIGNED_IN : SIGNED_OUT}</div><div class="header_main">
<a class="logo" href="/" aria-label="홈">KREAM</a><form action="/search"><input class="input_search" type="search" name="keyword" value="${word}" placeholder="브랜드, 상품, 프로필, 태그 등"></form>
<nav class="gnb">${menu.join('')}</nav></div></header>`;
};

/**
 * Wraps a page's content in the head, header and footer that all pages share, and adds the data
 * and scripts a browser finds in a Nuxt page.
 */
export const show = (
  visit: Visit,
  { title, main, style = '', data = {}, setup = {}, script }: View,
): Answer => {
  // Outer object, data and state are each wrapped in their own `Watched` before `flat` turns the
  // whole into the text of `__NUXT_DATA__`.
  const payload = new Watched({
    data: new Watched(data),
    state: new Watched({ $slocale: 'ko' }, 'Reactive'),
    serverRendered: true,
    path: visit.url.pathname + visit.url.search,
  });
  // `#__nuxt` must stay the body's first element, since `hydrate` hangs the app on it. The
  // functions go out as their own text and run in order: `renewLogins` replaces `fetch` before
  // `hydrate` and the page's own script use it. That script gets null if it was given nothing. The
  // data's script has a type, by which `$router.push` passes it over when it runs the scripts of a
  // fetched page.
  return {
    headers: HEADERS,
    body: `<!doctype html>
<html lang="ko"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${plain(title)} | KREAM</title>
<style>${STYLE}${style}</style>${storageScript(STORAGE, visit.signedIn)}</head>
<body><div id="__nuxt"><div class="layout__default">${header(visit)}<main>${main}</main><footer>${PRACTICE_NOTE}</footer></div></div>
<script type="application/json" data-nuxt-data="nuxt-app" data-ssr="true" id="__NUXT_DATA__">${inScript(flat(payload))}</script>
<script>(${renewLogins})();(${hydrate})(${inScript(setup)});${script ? `(${script[0]})(${inScript(script[1] ?? null)})` : ''}</script></body></html>`,
  };
};
