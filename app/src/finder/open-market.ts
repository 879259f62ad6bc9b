/**
 * The search pages of open markets, where many sellers offer the same. Their cards name what each line is, for those who
 * can't see the page; so they are read by these captions, whatever their marks are called.
 */
import type { ListCard, ListPage } from '../mall/index.ts';

export interface CardLink {
  /** Finds the product's id in the address of a card's link. */
  re: string;
  /** Its own page, with `{id}`. */
  href: string;
}

export interface OpenCard extends ListCard {
  name: string;
  href: string;
  seller: string;
}
export type OpenList = Pick<ListPage, 'ids'> & { cards: Record<string, OpenCard> };

/** In the page. */
export const openListPage = (link: CardLink): OpenList => {
  const LABEL =
    /^(브랜드명|상품명|가격정보|판매가|할인가|원가|할인율|할인률|정가|판매자|스토어명|판매자평가정보|판매자평점 및 리뷰|판매자 평점|프로모션 정보|일반상품 아이템카드|광고|상품등록|일반등록|먼저 둘러보세요|온라인최저가|30일 내 최저가 안내|도움말|장바구니 담기|배송비|무료배송|무료)$/;
  const SALE_TAG = /^(해외\s*직구|해외\s*배송|구매\s*대행|중고|리퍼|전시\s*상품)$/;
  const BADGE = /^(상품|스마일배송|스타배송|빅스마일|슈퍼딜|올킬|원기프트|오늘출발.*|도착보장.*)$/;
  const PRICE =
    /[0-9]\s*원|^[0-9]{1,3}(,[0-9]{3})+$|^[0-9]{1,2}%$|^(판매가|할인가|원가|정가|할인율|할인률|\(?최대할인가\)?|배송비)$|^(품절|일시\s*품절|sold\s*out)$/i;
  const SAVINGS = /적립|포인트|[0-9]P$/;
  const MOST_TEXT = 1500;

  const cardAround = (start: HTMLElement): HTMLElement => {
    let box = start;
    for (let climbed = 0; climbed < 10 && box.parentElement; climbed++) {
      const text = box.innerText ?? '';
      const isWhole = /[0-9],[0-9]{3}\s*원?/.test(text) && /상품명|판매자|스토어명/.test(text);
      if ((isWhole && box.querySelector('img')) || text.length > MOST_TEXT) break;
      box = box.parentElement;
    }
    return box;
  };
  const brandAbove = (lines: string[]) => {
    const above = lines[lines.indexOf('상품명') - 1] ?? '';
    const isOther = [LABEL, SALE_TAG, BADGE, /\d/].some(pattern => pattern.test(above));
    return above.length <= 20 && !isOther ? above : '';
  };
  const longestLine = (lines: string[]) =>
    lines
      .filter(line => !LABEL.test(line) && !/[0-9]원|%$/.test(line))
      .reduce((best, line) => (line.length > best.length ? line : best), '');

  const readCard = (box: HTMLElement, id: string): OpenCard | null => {
    const lines = (box.innerText ?? '')
      .split('\n')
      .map(line => line.trim())
      .filter(Boolean);
    if (lines.join(' ').length > MOST_TEXT) return null;
    const behind = (label: string) => {
      const value = lines.includes(label) ? (lines[lines.indexOf(label) + 1] ?? '') : '';
      return LABEL.test(value) ? '' : value;
    };
    const name = behind('상품명') || longestLine(lines);
    if (!name) return null;
    const image = box.querySelector('img');
    const thumb = image?.currentSrc || image?.src || '';
    const tag = lines.filter(line => SALE_TAG.test(line)).slice(0, 1);
    const prices = lines.filter(line => PRICE.test(line) && !SAVINGS.test(line));
    return {
      brand: (behind('브랜드명') || brandAbove(lines)).slice(0, 40),
      name: name.slice(0, 120),
      seller: (behind('판매자') || behind('스토어명')).slice(0, 40),
      thumb: thumb.startsWith('https:') ? thumb.slice(0, 500) : '',
      href: link.href.replace('{id}', id),
      lines: [name, ...tag, ...prices].slice(0, 10).map(line => line.slice(0, 80)),
    };
  };

  const pattern = new RegExp(link.re);
  const ids: string[] = [];
  const cards: Record<string, OpenCard> = {};
  for (const anchor of document.querySelectorAll<HTMLAnchorElement>('a[href]')) {
    const id = pattern.exec(anchor.href)?.[1];
    if (!id || cards[id]) continue;
    const card = readCard(cardAround(anchor), id);
    if (!card) continue;
    ids.push(id);
    cards[id] = card;
    if (ids.length >= 120) break;
  }
  return { ids, cards };
};
