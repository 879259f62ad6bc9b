/** Runs in a product page that is open: its title and its price, as the mall's recipe finds them. */
import { inPage, type Script } from '../core/page-script.ts';
import type { RecipePage } from './recipe.ts';

export interface DetailPage {
  title: string;
  /** The title stood where the recipe says, not only in the document's head. */
  fromSel: boolean;
  price: number | null;
}

const readDetail = ({ title, price, priceBase }: RecipePage): DetailPage => {
  const find = (sel: string | undefined) => {
    try {
      return sel ? document.querySelector<HTMLElement>(sel) : null;
    } catch {
      return null;
    }
  };
  const textOf = (element: HTMLElement | null) => {
    const text = element?.tagName === 'META' ? element.getAttribute('content') : element?.innerText;
    return (text ?? '').replace(/\s+/g, ' ').trim();
  };
  const [, base = '', attribute = ''] = /^(.{1,100})@([a-z-]{1,30})$/.exec(priceBase ?? '') ?? [];
  const amount = /(\d{1,3}(?:,\d{3})+|\d{4,9})/.exec(
    find(base)?.getAttribute(attribute) || textOf(find(price)),
  );
  const won = Number(amount?.[1]?.replaceAll(',', ''));
  const own = textOf(find(title));
  return {
    title: (own || textOf(find('meta[property="og:title"]')) || document.title).slice(0, 300),
    fromSel: own !== '',
    price: won >= 100 && won < 1_000_000_000 ? won : null,
  };
};

export const detailPage = (page: RecipePage): Script<DetailPage> => inPage(readDetail, page);
