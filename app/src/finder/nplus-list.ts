/** The search page of the N+ store, whose offers are those of many shops. Unseen: it is read by its links alone. */
import { inPage, withKit } from '../core/page-script.ts';
import { cardBox, cardLines, cardThumb, LIST_KIT, type ListPage } from '../mall/index.ts';

const PRODUCT = '^https://(?:[a-z]+\\.)*naver\\.com/(?:[^?#]*/)?(?:products|catalog)/(\\d{6,15})(?:[/?#]|$)';

const readList = (product: string): Pick<ListPage, 'ids' | 'cards'> => {
  const pattern = new RegExp(product);
  const ids: string[] = [];
  const cards: ListPage['cards'] = {};
  for (const link of document.querySelectorAll<HTMLAnchorElement>('a[href]')) {
    const id = pattern.exec(link.href)?.[1];
    if (!id || cards[id]) continue;
    const box = cardBox(link);
    ids.push(id);
    cards[id] = { brand: '', thumb: cardThumb(box), lines: cardLines(box), href: link.href.slice(0, 500) };
  }
  return { ids, cards };
};

export const NPLUS_LIST = withKit(LIST_KIT, inPage(readList, PRODUCT));
