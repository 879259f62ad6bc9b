/** All sites, picked by the host name that was asked for. */
import { type Answer, type Arrived, type Replacements, replacements } from '../exchange.ts';
import { pictureAt } from '../picture.ts';
import { router } from '../routes.ts';
import { ABCMART, GRANDSTAGE } from './abcmart.ts';
import { NORTHFACE, VANS } from './broadleaf.ts';
import { BRICKMANSION, CONVERSE, YCONCEPTS } from './cafe24.ts';
import { CJONSTYLE } from './cjonstyle.ts';
import { CM29 } from './cm29.ts';
import { CROCS, PUMA } from './commerce-cloud.ts';
import { ELANDMALL } from './elandmall.ts';
import { changed, FAILING, SLOW_MS, WALL } from './faces.ts';
import { GALLERIA } from './galleria.ts';
import { AUCTION, GMARKET } from './gmarket.ts';
import { GSSHOP } from './gsshop.ts';
import { HMALL } from './hmall.ts';
import { KAKAO } from './kakao.ts';
import { KOLONMALL } from './kolonmall.ts';
import { KREAM, KREAM_PARTNER } from './kream.ts';
import { LFMALL } from './lfmall.ts';
import { LOTTEON } from './lotteon.ts';
import { MUSINSA } from './musinsa.ts';
import { NIKE } from './nike.ts';
import { page } from './page.ts';
import { POIZON } from './poizon.ts';
import { SHOEMARKER } from './shoemarker.ts';
import { type Face, plain, type Site, type Visit } from './site.ts';
import { SSF } from './ssf.ts';
import { SSG } from './ssg.ts';
import { ST11 } from './st11.ts';
import { STUSSY } from './stussy.ts';
import { THEHYUNDAI } from './thehyundai.ts';
import { WCONCEPT } from './wconcept.ts';

/** The first whose domain fits answers: a site below another's domain stands before it. */
const SITES: Site[] = [
  [KREAM_PARTNER, KREAM, POIZON],
  [MUSINSA, CM29, SSG, SSF, WCONCEPT, YCONCEPTS, BRICKMANSION, LOTTEON, HMALL, CJONSTYLE, LFMALL],
  [ELANDMALL, KOLONMALL, GSSHOP, ABCMART, GRANDSTAGE, SHOEMARKER, NORTHFACE, GALLERIA, THEHYUNDAI],
  [ST11, GMARKET, AUCTION, NIKE, CONVERSE, VANS, PUMA, CROCS, STUSSY],
  [KAKAO],
].flat();

/** What a test or a person may change about a site. */
export interface SiteControl extends Pick<Replacements, 'serve'> {
  face: Face;
}

const isBelow = (host: string, domain: string) => host === domain || host.endsWith(`.${domain}`);

const cookiesOf = (header = '') =>
  new Map(
    header.split('; ').map(pair => {
      const [, name = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(pair) ?? [];
      return [name, value];
    }),
  );

const picture = (path: string): Answer | null =>
  /\.(jpe?g|png|webp|gif|svg|ico)(\?|$)/i.test(path)
    ? { headers: { 'Content-Type': 'image/svg+xml' }, body: pictureAt(path) }
    : null;

const nothingHere = ({ hostname, pathname }: URL) =>
  page({
    title: `연습 사이트 ${hostname}`,
    colour: '#555',
    main: `<h1>연습 사이트</h1><p>${plain(hostname)}</p><p>${plain(pathname)}</p>`,
  });

/** A mall's pages call its interfaces on other hosts of the same mall. */
const shared = ({ headers: { origin } }: Arrived, domains: string[], answer: Answer): Answer => {
  if (!origin || !domains.some(domain => isBelow(URL.parse(origin)?.hostname ?? '', domain))) return answer;
  const allowed = {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    'Access-Control-Allow-Headers': 'content-type, x-requested-with',
  };
  return { ...answer, headers: { ...allowed, ...answer.headers } };
};

const open = (site: Site) => {
  const find = router(site.pages);
  const { serve, take } = replacements();
  const control: SiteControl = { face: 'normal', serve };

  const usual = (request: Arrived): Answer => {
    const { method, host, path, headers, body } = request;
    if (method === 'OPTIONS') return { status: 204 };
    const url = new URL(path, `https://${host}`);
    const cookies = cookiesOf(headers.cookie);
    const signedIn = control.face !== 'signed-out' && cookies.has(site.session[0]!.replace(/=.*/, ''));
    const form = new URLSearchParams(typeof body === 'string' ? body : '');
    const visit: Visit = { url, form, body, cookies, signedIn };
    return find(method, host, url.pathname)?.(visit) ?? picture(path) ?? { ...nothingHere(url), status: 404 };
  };

  const faces: Record<Face, (request: Arrived) => Answer> = {
    normal: usual,
    'signed-out': usual,
    blocked: () => site.blocked ?? WALL,
    slow: request => ({ ...usual(request), delay: SLOW_MS }),
    failing: () => FAILING,
    changed: request => changed(usual(request)),
  };
  const answer = (request: Arrived) =>
    shared(request, site.domains, take(request) ?? faces[control.face](request));
  return { ...site, control, answer };
};

/** The browser's own errands, dictionaries and the like, must not take a page for what they came for. */
const BROWSER_ERRAND = /(^|\.)(google|googleapis|gvt1|gstatic)\.com$/;

export const siteWorld = () => {
  const sites = SITES.map(open);
  return {
    answer(request: Arrived): Answer {
      const site = sites.find(({ domains }) => domains.some(domain => isBelow(request.host, domain)));
      if (site) return site.answer(request);
      if (BROWSER_ERRAND.test(request.host)) return { status: 404 };
      return picture(request.path) ?? nothingHere(new URL(request.path, `https://${request.host}`));
    },
    control(id: string): SiteControl {
      const site = sites.find(one => one.id === id);
      if (!site) throw new Error(`no practice site "${id}"`);
      return site.control;
    },
  };
};
