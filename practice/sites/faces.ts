/** Faces that all sites share. */
import type { Answer } from '../exchange.ts';

export const SLOW_MS = 5_000;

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

/** `goodsName` becomes `goodsNameV2`, at every depth. */
const renamed = (value: unknown): unknown => {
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

/** The same answer after a redesign: all that people read is there, all that programs go by has another name. */
export const changed = (answer: Answer): Answer => {
  const { body } = answer;
  if (typeof body === 'string') return { ...answer, body: body.replace(/<[a-z][^>]*>/gi, redesigned) };
  return Buffer.isBuffer(body) ? answer : { ...answer, body: renamed(body) };
};
