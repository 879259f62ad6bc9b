/** All sites, picked by the host name that was asked for. */
import type { Answer, Arrived } from '../exchange.ts';
import { iconOf, pictureAt } from '../picture.ts';
import { router } from '../routes.ts';
import { SITES, type SiteId } from './all.ts';
import { CAPTCHA, changed, DISTANT_MS, FAILING, half, SLOW_MS, TOO_MANY, WALL } from './faces.ts';
import { page } from './page.ts';
import { type Face, plain, type Site, type SiteControl, type Visit } from './site.ts';

/** The site lets in nobody but the user's own Chrome. */
const CHROME_ONLY = 'chrome-only';

const isBelow = (host: string, domain: string) => host === domain || host.endsWith(`.${domain}`);

const cookiesOf = (header = '') =>
  new Map(
    header.split('; ').map(pair => {
      const [, name = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(pair) ?? [];
      return [name, value];
    }),
  );

const picture = (host: string, path: string): Answer | null =>
  /\.(jpe?g|png|webp|gif|svg|ico)(\?|$)/i.test(path)
    ? {
        headers: { 'Content-Type': 'image/svg+xml' },
        body: path === '/favicon.ico' ? iconOf(host) : pictureAt(path),
      }
    : null;

const nothingHere = ({ hostname, pathname }: URL) =>
  page({
    title: `연습 사이트 ${hostname}`,
    colour: '#555',
    main: `<h1>연습 사이트</h1><p>${plain(hostname)}</p><p>${plain(pathname)}</p>`,
  });

/** A mall's pages call its interfaces on other hosts of the same mall. */
const shared = ({ headers }: Arrived, domains: string[], answer: Answer): Answer => {
  const {
    origin,
    'access-control-request-headers': asked,
    'access-control-request-method': wanted,
  } = headers;
  if (!origin || !domains.some(domain => isBelow(URL.parse(origin)?.hostname ?? '', domain))) return answer;
  const allowed = {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    ...(asked && { 'Access-Control-Allow-Headers': asked }),
    ...(wanted && { 'Access-Control-Allow-Methods': wanted }),
  };
  return { ...answer, headers: { ...allowed, ...answer.headers } };
};

const open = (site: Site, control: SiteControl) => {
  const find = router(site.pages);
  const [member = ''] = site.session;
  const logsIn = ({ headers }: Answer) =>
    [headers?.['Set-Cookie'] ?? []].flat().some(set => set.startsWith(member) && !set.includes('Max-Age=0'));

  const usual = (request: Arrived): Answer => {
    const { method, host, path, headers, body, time: now } = request;
    if (method === 'OPTIONS') return { status: 204 };
    const url = new URL(path, `https://${host}`);
    const cookies = cookiesOf(headers.cookie);
    const signedIn = control.face !== 'signed-out' && cookies.has(member.replace(/=.*/, ''));
    const form = new URLSearchParams(typeof body === 'string' ? body : '');
    const visit: Visit = {
      url,
      form,
      body,
      headers,
      cookies,
      signedIn,
      now,
      habits: control.habits,
      site: control,
    };
    const answer = find(method, host, url.pathname)?.(visit) ?? picture(host, path);
    if (!answer) return { ...nothingHere(url), status: 404 };
    if (control.face === 'signed-out' && logsIn(answer)) control.face = 'normal';
    return answer;
  };

  const faces: Record<Face, (request: Arrived) => Answer> = {
    normal: usual,
    'signed-out': usual,
    blocked: () => site.blocked ?? WALL,
    captcha: () => CAPTCHA,
    limited: () => TOO_MANY,
    distant: request => {
      const answer = usual(request);
      return { ...answer, delay: (answer.delay ?? 0) + DISTANT_MS };
    },
    slow: request => ({ ...usual(request), delay: SLOW_MS }),
    failing: () => FAILING,
    half: request => half(usual(request)),
    changed: request => changed(usual(request)),
  };
  return (request: Arrived) => {
    const isShut = control.habits.has(CHROME_ONLY) && !request.byChrome;
    const answer = isShut ? faces.blocked : faces[control.face];
    return shared(request, site.domains, control.take(request) ?? answer(request));
  };
};

/** The browser's own errands, dictionaries and the like, must not take a page for what they came for. */
const BROWSER_ERRAND = /(^|\.)(google|googleapis|gvt1|gstatic)\.com$/;

export const openSites = (control: (id: SiteId) => SiteControl) => {
  const sites = Object.entries(SITES).map(([id, site]) => ({
    domains: site.domains,
    answer: open(site, control(id as SiteId)),
  }));
  return (request: Arrived): Answer => {
    const site = sites.find(({ domains }) => domains.some(domain => isBelow(request.host, domain)));
    if (site) return site.answer(request);
    if (BROWSER_ERRAND.test(request.host)) return { status: 404 };
    return (
      picture(request.host, request.path) ?? nothingHere(new URL(request.path, `https://${request.host}`))
    );
  };
};
