/** The portal's sellers: whoever logs in first is the user himself, another name is his second account. */
import type { Answer } from '../../exchange.ts';
import { memory, type Visit } from '../site.ts';

const COOKIE = 'merchantAccount';
const accounts = memory(() => ({ names: [] as string[] }), 'accounts');

/** Keeps the name of whoever was let in. */
export const nameVisitor =
  (login: (visit: Visit) => Answer, field: string) =>
  (visit: Visit): Answer => {
    const answer = login(visit);
    const cookies = answer.headers?.['Set-Cookie'];
    const name = visit.form.get(field) ?? '';
    if (!Array.isArray(cookies)) return answer;
    const known = accounts(visit.site).names;
    if (!known.includes(name)) known.push(name);
    const cookie = `${COOKIE}=${encodeURIComponent(name)}; Path=/; Secure; Max-Age=2592000`;
    return { ...answer, headers: { ...answer.headers, 'Set-Cookie': [...cookies, cookie] } };
  };

export const isSecondAccount = ({ site, cookies }: Visit) =>
  accounts(site).names.indexOf(decodeURIComponent(cookies.get(COOKIE) ?? '')) > 0;
