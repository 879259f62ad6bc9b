/** A shop from its row of facts: front page, search, products, login, my page. */
import { SITES, type SiteId } from '../../app/contract/sites.ts';
import type { Answer } from '../exchange.ts';
import { type Good, goodsAt } from '../goods.ts';
import { pictureData } from '../picture.ts';
import type { Routes } from '../routes.ts';
import { DEMO } from '../server/accounts.ts';
import { fill, https, routeOf, valuesAt } from './address.ts';
import { type LoginForm, loginPages } from './login.ts';
import { card, matching, page, priceLine, sizeChoice } from './page.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';

export interface Shop extends Omit<Site, 'pages'> {
  name: string;
  colour: string;
  /** Sells only these brands. */
  brands?: string[];
  /** See `address.ts` for how addresses are written. */
  home: string;
  login: string;
  logout: string;
  my: string;
  orders?: string;
  product: string;
  search: string;
  form: LoginForm;
  /** The login ends with the browser. */
  brief?: true;
  /** What the header shows to whom is logged in, and to whom is not. */
  signedIn?: string;
  signedOut?: string;
  /** Nothing of it is for strangers. */
  membersOnly?: true;
  /** What a stranger finds on members' pages, where he is not sent to the login. */
  closed?: string;
  /** What the page keeps in its local storage during a login. */
  storage?: Record<string, string>;
}

/** What the program knows of the site too. */
export const known = (id: SiteId) => {
  const { label, hosts, home, login } = SITES[id];
  const bare = (address: string) => address.replace('https://', '');
  return { id, name: label, domains: [...hosts], home: bare(home), login: bare(login) };
};

type Page = Routes<Visit, Answer>[string];

const MINE = {
  '회원 등급': '실버',
  적립금: '3,200원',
  쿠폰: '4장',
  '배송 중': '1건',
  '관심 상품': '12개',
  '작성할 리뷰': '2건',
  '최근 주문': '최근 3개월 동안 주문한 상품이 없습니다.',
};

/** Puts into the page's local storage what belongs to a login, or takes it away. */
export const storageScript = (items: Record<string, string>, signedIn: boolean) => {
  const lines = Object.entries(items).map(([key, value]) =>
    signedIn
      ? `localStorage.setItem(${JSON.stringify(key)}, ${JSON.stringify(value)})`
      : `localStorage.removeItem(${JSON.stringify(key)})`,
  );
  return `<script>${lines.join(';')}</script>`;
};

/** A form sends its word in the query; where the site has it in the path, a script puts it there. */
const searchForm = (search: string) => {
  const [path = '', query = ''] = search.split('?');
  const fields = [...new URLSearchParams(query)].map(([key, value]) =>
    value === '{word}'
      ? `<input type="search" name="${key}" placeholder="검색어를 입력하세요">`
      : `<input type="hidden" name="${key}" value="${value}">`,
  );
  if (query.includes('{word}')) return `<form action="${https(path)}">${fields.join('')}</form>`;
  const go = `location.href='${https(path)}'.replace('{word}',encodeURIComponent(this.word.value));return false`;
  return `<form onsubmit="${go}"><input type="search" name="word" placeholder="검색어를 입력하세요"></form>`;
};

/** With the habit `announcing`. */
const OVERHAUL = '<p>3월 7일 02:00~06:00 시스템 점검으로 접속이 제한됩니다.</p>';

/** What a shop's own pages are made of. */
export const shopFront = (facts: Shop) => {
  const { id, name, colour, brands, storage } = facts;
  const {
    signedIn = `<a href="${https(facts.my)}">마이페이지</a><a href="${https(facts.logout)}">로그아웃</a>`,
    signedOut = `<a href="${https(facts.login)}">로그인</a>`,
  } = facts;
  const goods = goodsAt(id, brands);
  const slug = ({ brandEnglish, no }: Good) => `${brandEnglish} ${no}`.toLowerCase().replaceAll(' ', '-');
  const addressOf = (good: Good) => fill(facts.product, { no: good.no, model: good.model, slug: slug(good) });

  /** The title stands alone where it is the `whole` one. */
  const show = (
    visit: Visit,
    title: string,
    main: string,
    more: { head?: string; footer?: string; whole?: true } = {},
  ) => {
    const login = visit.signedIn ? signedIn : signedOut;
    const notice = visit.habits.has('announcing') ? OVERHAUL : '';
    return page({
      title: more.whole || title === name ? title : `${title} | ${name}`,
      colour,
      header: `<a href="${https(facts.home)}">${name}</a>${searchForm(facts.search)}<nav>${login}</nav>`,
      main: notice + main,
      footer: more.footer,
      head: (storage ? storageScript(storage, visit.signedIn) : '') + (more.head ?? ''),
    });
  };
  const cards = (shown = goods) => `<ul>${shown.map(good => card(id, good, addressOf(good))).join('')}</ul>`;

  /** Only for members: others are sent to the login page and come back from there. */
  const members =
    (answer: Page): Page =>
    (visit, named) => {
      if (visit.signedIn) return answer(visit, named);
      if (facts.closed) return show(visit, name, facts.closed);
      const login = new URL(https(facts.login));
      login.searchParams.set(facts.form.back ?? 'returnUrl', visit.url.href);
      return redirect(login);
    };
  return { goods, show, cards, members };
};

export const shop = (facts: Shop, ownPages: Routes<Visit, Answer> = {}): Site => {
  const { id, name, domains, session, blocked } = facts;
  const { goods, show, cards, members } = shopFront(facts);

  const orders = facts.orders ? `<p><a href="${plain(https(facts.orders))}">주문/배송조회</a></p>` : '';
  const mine = (title: string) => {
    const facts = Object.entries(MINE).map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`);
    const main = `<h1>${title}</h1><p>${DEMO.email} 님, 안녕하세요.</p>${orders}<dl>${facts.join('')}</dl>`;
    return members(visit => show(visit, title, main));
  };

  const product: Page = (visit, named) => {
    const wanted = valuesAt(facts.product, visit.url, named);
    const good = goods.find(({ no, model }) => (wanted.no ? no === wanted.no : model === wanted.model));
    if (!good) return { ...show(visit, '상품 없음', '<h1>판매가 끝난 상품이에요.</h1>'), status: 404 };
    const about = `<b>${good.brand}</b><h1>${plain(good.name)}</h1><p>${priceLine(id, good)}</p><dl><dt>품번</dt><dd>${good.model}</dd></dl>`;
    const buy = `${sizeChoice(id, good)}<p><button type="button">구매하기</button></p>`;
    return show(
      visit,
      good.name,
      `<article><img src="${pictureData(good)}" alt=""><div>${about}${buy}</div></article>`,
    );
  };

  const search: Page = (visit, named) => {
    const { word = '' } = valuesAt(facts.search, visit.url, named);
    const found = matching(goods, word);
    const list = found.length ? cards(found) : '<p>검색 결과가 없습니다.</p>';
    const title = word ? `‘${word}’ 검색 결과` : '전체 상품';
    return show(visit, title, `<h1>${plain(title)} ${found.length}개</h1>${list}`);
  };

  const open = facts.membersOnly ? members : (answer: Page) => answer;
  return {
    id,
    domains,
    session,
    blocked,
    pages: {
      [routeOf(facts.home)]: open(visit => show(visit, name, cards())),
      ...loginPages(facts, show),
      [routeOf(facts.my)]: mine('마이페이지'),
      ...(facts.orders && { [routeOf(facts.orders)]: mine('주문/배송조회') }),
      [routeOf(facts.product)]: open(product),
      [routeOf(facts.search)]: open(search),
      '/': () => redirect(https(facts.home)),
      ...ownPages,
    },
  };
};
