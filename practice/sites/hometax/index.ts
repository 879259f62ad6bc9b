/** The national tax site: one page for all its screens, and cash receipts from a workbook. */
import type { Answer } from '../../exchange.ts';
import { DEMO } from '../../server/accounts.ts';
import { inScript, redirect, type Site, type Visit } from '../site.ts';
import { type TaxPage, taxPage } from './client.ts';
import { officeAt } from './office.ts';

const DOMAIN = 'hometax.go.kr';
const PAGE = '/websquare/websquare.html';
const START = `${PAGE}?w2xPath=/ui/pp/index_pp.xml`;
const API = `https://tecr.${DOMAIN}/wqAction.do`;
const SESSION = 'TXPPsessionID';
const BULK = '4606020200';

const cookie = (life = '') => ({
  'Set-Cookie': `${SESSION}=practice; Domain=${DOMAIN}; Path=/; Secure${life}`,
});
const LOGGED_OUT = cookie('; Max-Age=0');

const NOTE = '연습용 홈택스예요. 여기에서 발급한 현금영수증은 아무 데도 가지 않아요.';
const STYLE = `body{margin:0;font:15px/1.6 'Noto Sans KR',sans-serif;color:#222}header{display:flex;gap:1.5rem;align-items:center;padding:1rem 2rem;background:#0b4ea2;color:#fff}header b{margin-right:auto;font-size:1.4rem}header a,main a{cursor:pointer}[hidden]{display:none!important}
main{min-height:60vh;padding:1.5rem 2rem}input{padding:.5rem .7rem;border:1px solid #bbb;border-radius:4px;font:inherit}input[type=button]{background:#0b4ea2;color:#fff;cursor:pointer}main p a{margin-right:1rem;text-decoration:underline}
table{width:100%;border-collapse:collapse}th,td{padding:.5rem;border:1px solid #ddd;text-align:center}th{background:#f3f6fb}.busy{position:fixed;inset:0;display:grid;place-items:center;background:#fff9}footer{padding:1rem 2rem;background:#f5f6f8;color:#777;font-size:.8rem}`;

const document = (body: string) =>
  `<!doctype html><html lang="ko"><head><meta charset="utf-8"><title>국세청 홈택스</title><style>${STYLE}</style></head><body>${body}<footer>${NOTE}</footer></body></html>`;

const screens = ({ url, signedIn, habits }: Visit): Answer => {
  if (habits.has('maintenance')) return redirect('/info_page.html');
  const wantsBulk = url.searchParams.get('tm3lIdx') === BULK;
  // Whoever comes by a screen's address is logged out at times.
  const isThrownOut = wantsBulk && habits.has('distrusts-addresses');
  const given: TaxPage = {
    signedIn: signedIn && !isThrownOut,
    screen: wantsBulk ? 'bulk' : url.searchParams.get('menuCd') === 'index3' ? 'login' : 'start',
    start: START,
    api: API,
    password: DEMO.password,
    isPerson: habits.has('person'),
    asksForFile: !habits.has('takes-no-file'),
  };
  return {
    headers: isThrownOut ? LOGGED_OUT : {},
    body: document(`<div id="mf_wrap"></div><script>(${taxPage})(${inScript(given)})</script>`),
  };
};

const ACTIONS: Record<string, (visit: Visit) => Answer> = {
  login: () => ({ headers: cookie(), body: {} }),
  logout: () => ({ headers: LOGGED_OUT, body: {} }),
  list: ({ site }) => ({
    body: {
      files: officeAt(site).files.map(({ lines, faults, ...file }) => ({
        ...file,
        total: lines.length + faults,
        right: lines.length,
        faults,
      })),
    },
  }),
  verify: ({ site, body }) => {
    const { name, data } = body as { name: string; data: string };
    const taken = officeAt(site).take(name, Buffer.from(data, 'base64'));
    if ('refusal' in taken) return { body: { message: taken.refusal } };
    const { lines, faults } = taken.file;
    return {
      body: { message: `파일검증이 완료되었습니다.\n정상 ${lines.length}건, 오류 ${faults}건` },
    };
  },
  issue: ({ site, body }) => {
    officeAt(site).issue((body as { no: number }).no);
    return { body: {} };
  },
};

const act = (visit: Visit): Answer => {
  const action = visit.url.searchParams.get('actionId') ?? '';
  if (!Object.hasOwn(ACTIONS, action)) return { status: 404 };
  return visit.signedIn || action === 'login' ? ACTIONS[action]!(visit) : { status: 401 };
};

export const HOMETAX: Site = {
  id: 'hometax',
  domains: [DOMAIN],
  session: [SESSION],
  pages: {
    [PAGE]: screens,
    '/': () => redirect(START),
    '/info_page.html': () => ({ body: document('<main><h1>서비스 점검 중입니다.</h1></main>') }),
    [`POST tecr.${DOMAIN}/wqAction.do`]: act,
  },
};
