/** The page on which a person plays what lies in a user's hand: his chats and his phone. Any browser here may open it. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Answer, Arrived } from '../exchange.ts';
import { type Routes, router } from '../routes.ts';
import { PRICE_LISTS, priceList } from './price-lists.ts';
import { type Sites, visit } from './visit.ts';

export const PEOPLE_PATH = '/people/';

/** What a part of the page asks for below `/people/`; an answer is sent as JSON. */
export type PeopleCalls = Routes<{ body: unknown; query: URLSearchParams }>;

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

export const peoplePage = (sites: Sites, ...parts: PeopleCalls[]) => {
  const find = router<{ body: unknown; query: URLSearchParams }, unknown>(Object.assign({}, ...parts));

  return async (request: Arrived): Promise<Answer> => {
    const { method, host, path, body } = request;
    const { pathname, searchParams: query } = new URL(path, 'http://practice');
    const file = FILES[pathname.slice(PEOPLE_PATH.length)];
    if (file) return file();
    if (pathname === `${PEOPLE_PATH}visit`) return visit(request, URL.parse(query.get('url') ?? ''), sites);
    const named = pathname.slice(`${PEOPLE_PATH}lists/`.length);
    if (pathname === `${PEOPLE_PATH}lists`) return { body: PRICE_LISTS };
    if (pathname.startsWith(`${PEOPLE_PATH}lists/`))
      return priceList(decodeURIComponent(named)) ?? { status: 404 };
    const call = find(method, host, pathname);
    return call ? { body: (await call({ body, query })) ?? null } : { status: 404 };
  };
};
