/** Faces that all sites share. */
import type { Answer } from '../exchange.ts';
import { inScript } from './site.ts';

export const SLOW_MS = 5_000;
/** What an answer takes over the internet. */
export const DISTANT_MS = 150;

const notice = (title: string, text: string) =>
  `<!doctype html><html lang="ko"><meta charset="utf-8"><title>${title}</title><body><h1>${title}</h1><p>${text}</p>`;

/** The wall that most malls stand behind. */
export const WALL: Answer = {
  status: 403,
  headers: { Server: 'cloudflare' },
  body: notice('Attention Required! | Cloudflare', 'Sorry, you have been blocked. 접근이 제한되었습니다.'),
};

export const FAILING: Answer = {
  status: 503,
  body: notice('시스템 점검 중', '일시적인 오류로 페이지를 표시할 수 없습니다. 잠시 후 다시 이용해 주세요.'),
};

/** The question whether somebody is there, as malls and markets put it: a frame of a service that asks for them. */
export const CAPTCHA: Answer = {
  status: 403,
  body: notice(
    '잠시만 기다려 주세요…',
    `사람인지 확인하고 있습니다. 아래 상자를 눌러 로봇이 아님을 확인해 주세요.</p>
<div class="h-captcha"><iframe title="보안 확인" width="303" height="78" src="https://newassets.hcaptcha.com/captcha/v1/practice/static/hcaptcha.html" srcdoc="&lt;label&gt;&lt;input type=checkbox&gt; 사람입니다&lt;/label&gt;"></iframe></div><p>Verify you are human.`,
  ),
};

export const TOO_MANY: Answer = {
  status: 429,
  headers: { 'Retry-After': '60' },
  body: notice('잠시만 기다려 주세요', '요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.'),
};

/** The connection breaks in the middle of what the page shows: the rest, and the scripts there, never come. */
export const half = (answer: Answer): Answer => {
  const { body } = answer;
  if (typeof body !== 'string' || !body.includes('<html')) return answer;
  const [start, end] = [body.indexOf('<main'), body.indexOf('</main')];
  return { ...answer, cut: true, body: body.slice(0, start < 0 ? body.length / 2 : (start + end) / 2) };
};

/** `goodsName` becomes `goodsNameV2`, at every depth, and in texts that hold such data themselves. */
const renamed = (value: unknown): unknown => {
  if (typeof value === 'string' && value.startsWith('{"')) return JSON.stringify(renamed(JSON.parse(value)));
  if (Array.isArray(value)) return value.map(renamed);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [`${key}V2`, renamed(inner)]));
};

const redesigned = (tag: string) =>
  tag
    .replace(
      / (class|id|for)="([^"]+)"/g,
      (_, name, value) => ` ${name}="${value.replace(/[^ ]+/g, 'v2-$&')}"`,
    )
    .replace(/ data-/g, ' data-v2-');

const DATA = /(<script type="application\/json"[^>]*>)(.*?)(?=<\/script>)/gs;
const STYLES = /<style>.*?<\/style>/gs;
const SELECTOR = /([.#])([a-z_][\w-]*)(?=[^{}]*\{)/gi;

/** The same answer after a redesign: all that people read is there, all that programs go by has another name. */
export const changed = (answer: Answer): Answer => {
  const { body } = answer;
  if (Buffer.isBuffer(body)) return answer;
  if (typeof body !== 'string') return { ...answer, body: renamed(body) };
  const page = body
    .replace(DATA, (_, tag: string, data: string) => tag + inScript(renamed(JSON.parse(data))))
    .replace(STYLES, style => style.replace(SELECTOR, '$1v2-$2'))
    .replace(/<[a-z][^>]*>/gi, redesigned);
  return { ...answer, body: page };
};
