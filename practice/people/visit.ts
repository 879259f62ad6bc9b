/** The pages of links that a chat shows: a browser that is not the program's would look for them outside. */
import type { Answer, Arrived } from '../exchange.ts';

export type Sites = (request: Arrived) => Answer | Promise<Answer>;

/** What a page's scripts ask for comes from here as well. */
const STAYS_HERE =
  "default-src 'none'; img-src 'self' data:; connect-src 'self'; style-src 'unsafe-inline'; script-src 'unsafe-inline'";
const PICTURE = /https:\/\/[^\s"'<>()\\]+\.(?:jpe?g|png|webp|gif|svg)(?:\?[^\s"'<>()\\]*)?/g;

const here = (url: string) => `visit?url=${encodeURIComponent(url)}`;

export const visit = async (request: Arrived, url: URL | null, sites: Sites): Promise<Answer> => {
  if (!url) return { status: 404 };
  const { 'x-requested-with': by } = request.headers;
  const there = { method: 'GET', host: url.hostname, path: url.pathname + url.search, body: null };
  const answer = await sites({ ...request, ...there, headers: by ? { 'x-requested-with': by } : {} });
  const next = answer.headers?.Location;
  if (next) return { status: 302, headers: { Location: here(new URL(String(next), url).href) } };
  const isPage = typeof answer.body === 'string' && !answer.headers?.['Content-Type'];
  if (!isPage) return answer;
  const body = String(answer.body).replace(PICTURE, here);
  return { ...answer, body, headers: { 'Content-Security-Policy': STAYS_HERE } };
};
