/*
 * Renders the account page from fixed texts and numbers; only the name in its heading is taken
 * from the demo account. The visit is merely passed on to the frame, and the menu entries all link
 * to `/my`.
 */
import { DEMO } from '../../server/accounts.ts';
import type { Visit } from '../site.ts';
import { show } from './frame.ts';

const STYLE = `
.my_menu{display:grid;grid-template-columns:12rem 1fr;gap:2.5rem}.my_menu nav a{display:block;padding:.3rem 0;color:#555}.my_menu nav strong{display:block;margin-top:1.2rem}
.my_summary{display:grid;grid-template-columns:repeat(4,1fr);margin-top:.6rem;padding:1rem;border-radius:12px;background:#fafafa;text-align:center}.my_summary dd{font-size:18px;font-weight:700}`;

const MENU: [group: string, entries: string[]][] = [
  ['쇼핑 정보', ['구매 내역', '판매 내역', '보관 판매', '관심']],
  ['내 정보', ['로그인 정보', '프로필 관리', '주소록', '결제 정보', '판매 정산 계좌', '쿠폰', '포인트']],
];

/**
 * Adds nothing up. In both calls the first count is the sum of the others, 1 + 1 + 2 = 4 and 5 + 2
 * + 2 = 9, so change them together.
 */
const summary = (title: string, numbers: [name: string, count: number][]) =>
  `<h2>${title}</h2><dl class="my_summary">${numbers.map(([name, count]) => `<div><dt>${name}</dt><dd>${count}</dd></div>`).join('')}</dl>`;

export const my = (visit: Visit) => {
  const menu = MENU.map(
    ([group, entries]) =>
      `<strong>${group}</strong>${entries.map(entry => `<a href="/my">${entry}</a>`).join('')}`,
  );
  // The heading is what stands before the @ of the demo address.
  return show(visit, {
    title: '마이페이지',
    style: STYLE,
    main: `<div class="my_menu"><nav>${menu.join('')}</nav><div><h1>${DEMO.email.replace(/@.*/, '')}</h1><p class="caption">일반 회원 ・ 관심 12 ・ 쿠폰 3장</p>
${summary('구매 내역', [
  ['전체', 4],
  ['입찰 중', 1],
  ['배송 중', 1],
  ['종료', 2],
])}${summary('판매 내역', [
  ['전체', 9],
  ['입찰 중', 5],
  ['진행 중', 2],
  ['종료', 2],
])}
<h2>최근 주문</h2><p>최근 2개월 동안 주문한 상품이 배송되면 여기에 표시됩니다.</p></div></div>`,
  });
};
