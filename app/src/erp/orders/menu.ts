/** Lists of orders whose address nobody knows: the mall's own menu leads there, for whom is logged in. */
import { isBelow, SITES } from '../../../contract/sites.ts';
import { inPage } from '../../core/page-script.ts';
import { type CollectFailure, type Run, siteOf } from './frame.ts';

/** What the link is called, without blanks; on the front page, or else on the user's own page. */
const ORDERS = '주문/?배송(조회|내역)?|주문(내역|조회|목록)';
const MINE = '마이페이지|MY(PAGE)?';
const LOGIN = '로그인|LOGIN';
const KNOWN_MS = 3000;

/** In the page: where the first link leads that is called so, by the first name for which there is one. */
const linkTo = (names: string[]) => {
  const links = [...document.querySelectorAll<HTMLAnchorElement>('a[href]:not([href^="#"])')];
  const textOf = (link: HTMLAnchorElement) => (link.textContent ?? '').replace(/\s+/g, '');
  for (const name of names) {
    const link = links.find(one => new RegExp(`^(${name})$`, 'i').test(textOf(one)));
    if (link) return { name, url: link.href };
  }
  return null;
};

/** The list's address, or why there is none. */
export const findOrders = async (run: Run): Promise<string | CollectFailure> => {
  const { home, hosts } = SITES[siteOf(run.shop)];
  const find = (names: string[], limit?: number) => run.within(() => run.look(inPage(linkTo, names)), limit);

  await run.open(home, 'a[href]');
  let link = await find([ORDERS, MINE, LOGIN]);
  // Some pages ask only later who their visitor is.
  if (link?.name === LOGIN) link = (await find([ORDERS, MINE], KNOWN_MS)) ?? link;
  if (link?.name === MINE) {
    await run.open(link.url, 'a[href]');
    link = await find([ORDERS]);
  }
  const isOwn = link?.name === ORDERS && isBelow(new URL(link.url).hostname, hosts);
  return isOwn ? link!.url : run.nothing({ asksLogin: link?.name === LOGIN });
};
