/** The page on which a person plays what lies in a user's hand: his chats and his phone. Any browser here may open it. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Answer, Arrived } from '../exchange.ts';
import { type Routes, router } from '../routes.ts';

export const PEOPLE_PATH = '/people/';

/** What a part of the page asks for below `/people/`; an answer is sent as JSON. */
export type PeopleCalls = Routes<{ body: unknown; query: URLSearchParams }>;

type Site = (request: Arrived) => Answer | Promise<Answer>;
const STAYS_HERE = "sandbox; default-src 'none'; img-src data:; style-src 'unsafe-inline'";

const PAGE = join(import.meta.dirname, 'page');
const fileOf = (name: string) => readFileSync(join(PAGE, name), 'utf8');

/** Read and joined anew each time, so that whoever works on it need not start the program again. */
const script = () => {
  const { buildSync } = createRequire(import.meta.url)('esbuild') as typeof import('esbuild');
  const { outputFiles } = buildSync({ entryPoints: [join(PAGE, 'start.ts')], bundle: true, write: false });
  return outputFiles[0]!.text;
};

const FILES: Record<string, () => Answer> = {
  '': () => ({ body: fileOf('index.html') }),
  'page.css': () => ({ headers: { 'Content-Type': 'text/css' }, body: fileOf('page.css') }),
  'page.js': () => ({ headers: { 'Content-Type': 'text/javascript; charset=utf-8' }, body: script() }),
};

/** The page of a link that a chat shows: a browser that is not the program's would look for it outside. */
const visit = async (request: Arrived, url: URL | null, sites: Site): Promise<Answer> => {
  if (!url) return { status: 404 };
  const there = { ...request, method: 'GET', host: url.hostname, path: url.pathname + url.search };
  const { headers, ...answer } = await sites({ ...there, headers: {}, body: null });
  const next = headers?.Location;
  if (next) return { status: 302, headers: { Location: `visit?url=${encodeURIComponent(String(next))}` } };
  return { ...answer, headers: { 'Content-Security-Policy': STAYS_HERE } };
};

export const peoplePage = (sites: Site, ...parts: PeopleCalls[]) => {
  const find = router<{ body: unknown; query: URLSearchParams }, unknown>(Object.assign({}, ...parts));

  return async (request: Arrived): Promise<Answer> => {
    const { method, host, path, body } = request;
    const { pathname, searchParams: query } = new URL(path, 'http://practice');
    const file = FILES[pathname.slice(PEOPLE_PATH.length)];
    if (file) return file();
    if (pathname === `${PEOPLE_PATH}visit`) return visit(request, URL.parse(query.get('url') ?? ''), sites);
    const call = find(method, host, pathname);
    return call ? { body: (await call({ body, query })) ?? null } : { status: 404 };
  };
};
