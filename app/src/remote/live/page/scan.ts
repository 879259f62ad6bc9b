/** Runs in the mall's page: which products and menu links stand in view. */
import { inPage, withKit } from '../../../core/page-script.ts';
import type { LinkRule } from '../../../mall/index.ts';
import { VIEW, viewTop } from './state.ts';

const scan = (rule: LinkRule | null) => {
  const sy = viewTop();
  const [MOST_CARDS, MOST_LINKS] = [120, 24];
  const NOISE = [
    /\d[\d,.]*\s*(원|%)/,
    /(보는|구매|찜한?|조회)\s*중/,
    /품절|무료배송|도착|발송|배송|무배당발|단독/,
    /^[\d.,]+\s*[천만]?\s*[건개명]?$/,
    /^(광고|AD|랭킹|판매|리뷰|좋아요|쿠폰|NEW|SOLD OUT)$/i,
    // Captions that only a screen reader says.
    /^(상품명|브랜드|판매가|할인가|정가)$/,
  ];
  const NO_MENU =
    /^(좋아요|마이|마이페이지|장바구니|로그인|회원가입|AD|광고|고객센터|알림|검색|메뉴|더보기|전체보기)$/;

  const short = (text: string) => text.replace(/\s+/g, ' ').trim();
  const secure = (url: string) => {
    const address = url.replace(/^http:/, 'https:');
    return /^https:\/\/\S{4,1000}$/.test(address) ? address : '';
  };
  const boxes = new Map<Element, DOMRect>();
  const boxOf = (element: Element) => {
    if (!boxes.has(element)) boxes.set(element, element.getBoundingClientRect());
    return boxes.get(element)!;
  };
  const isInView = ({ top, bottom }: DOMRect) => bottom >= 0 && top <= innerHeight;
  const big = [...document.images].filter(image => boxOf(image).width > 50 && boxOf(image).height > 50);
  const inside = new Map<Element, HTMLImageElement[]>();
  const bigIn = (element: Element) => {
    if (!inside.has(element))
      inside.set(
        element,
        big.filter(image => element.contains(image)),
      );
    return inside.get(element)!;
  };

  // ---- products ----
  const textOf = (element: Element) => ((element as HTMLElement).innerText ?? '').trim();
  const cardText = (source: Element) => {
    let longest = textOf(source);
    let around = source.parentElement;
    for (let up = 0; up < 4 && around && bigIn(around).length <= 1; up++) {
      const text = textOf(around);
      if (text.length > longest.length) longest = text;
      around = around.parentElement;
    }
    return longest;
  };
  const lowest = (text: string) => {
    const amounts = text.matchAll(
      /(\d{1,3}(?:,\d{3})+|(?<![\d,])\d{4,9})\s*원|[₩￦]\s*(\d{1,3}(?:,\d{3})+|\d{4,9})/g,
    );
    const prices = [...amounts]
      .map(([, before, behind]) => Number((before ?? behind ?? '').replaceAll(',', '')))
      .filter(price => price >= 1000);
    return prices.length ? Math.min(...prices) : null;
  };

  const cards = new Map<string, ReturnType<typeof cardOf>>();
  const cardOf = (href: string, image: HTMLImageElement, source: Element) => {
    const box = boxOf(image);
    const text = cardText(source);
    const lines = text
      .split('\n')
      .map(short)
      .filter(line => line && !NOISE.some(noise => noise.test(line)));
    const [first = ''] = lines;
    const b = lines.length > 1 && first.length <= 24 ? first : '';
    const t = short(text).slice(0, 200);
    return {
      href,
      t,
      p: lowest(t),
      b,
      n: lines
        .slice(b ? 1 : 0)
        .join(' ')
        .slice(0, 120),
      i: secure(image.currentSrc || image.src),
      x: Math.round(box.x),
      y: Math.round(box.y + sy),
      w: Math.round(box.width),
      h: Math.round(box.height),
    };
  };
  const add = (url: string, image: HTMLImageElement | undefined, source: Element) => {
    const href = secure(url);
    if (!href || !image || cards.has(href) || cards.size >= MOST_CARDS) return;
    const box = boxOf(image);
    if (box.width >= 60 && box.height >= 60 && isInView(box)) cards.set(href, cardOf(href, image, source));
  };

  const bigNear = (element: Element) => {
    if (big.includes(element as HTMLImageElement)) return element as HTMLImageElement;
    let around: Element | null = element;
    for (let up = 0; up <= 5 && around; up++, around = around.parentElement) {
      const size = (image: Element) => boxOf(image).width * boxOf(image).height;
      const [largest] = bigIn(around).toSorted((a, b) => size(b) - size(a));
      if (largest) return largest;
    }
    return;
  };
  const byRule = ({ sel, attr, re, url }: LinkRule) => {
    const form = new RegExp(re);
    for (const element of document.querySelectorAll(sel)) {
      const valueIn = () => {
        if (attr === 'text') return element.textContent;
        return element.getAttribute(attr) || (attr === 'src' ? (element as HTMLImageElement).currentSrc : '');
      };
      const id = form.exec(valueIn() ?? '')?.[1];
      if (id)
        add(
          url.replace('{id}', () => id),
          bigNear(element),
          element,
        );
    }
  };
  if (rule) {
    try {
      byRule(rule);
    } catch {
      // Then its links have to do.
    }
  }

  const links = [...document.querySelectorAll<HTMLAnchorElement>('a[href]')];
  for (const link of links) {
    let [image] = bigIn(link);
    let around = /^(javascript|mailto|tel):/.test(link.href) ? null : link.parentElement;
    for (let up = 0; up < 4 && !image && around && bigIn(around).length <= 1; up++) {
      [image] = bigIn(around);
      around = around.parentElement;
    }
    add(link.href, image, link);
  }

  // ---- the menu at the top ----
  const bare = (url: string) => url.replace(/#.*/s, '');
  const menu = new Map<string, { t: string; href: string; row: number; left: number }>();
  for (const link of sy < 40 ? links : []) {
    const { top, left, width, height } = boxOf(link);
    if (top < 0 || top > 330 || height < 12 || height > 70 || width < 16) continue;
    const t = short(link.innerText);
    const href = secure(bare(link.href));
    if (t.length < 2 || t.length > 12 || menu.has(t) || NO_MENU.test(t)) continue;
    if (!href || href === bare(location.href) || bigIn(link).length) continue;
    menu.set(t, { t, href, row: Math.round(top / 40), left });
  }
  // What stands lowest belongs to the page itself, what stands above it to the whole mall.
  const nav = [...menu.values()].sort((a, b) => b.row - a.row || a.left - b.left);

  return {
    items: [...cards.values()],
    nav: nav.slice(0, MOST_LINKS).map(({ t, href }) => ({ t, href })),
    docH: Math.max(document.documentElement.scrollHeight, document.body?.scrollHeight ?? 0),
    sy,
    scrolled: scrollY,
  };
};

export const scanPage = (rule: LinkRule | null) => withKit(VIEW, inPage(scan, rule));
