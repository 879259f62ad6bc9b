/** In a list page of a mall: cards as people see them. Every script that reads list pages has these as its kit. */

export interface ListCard {
  brand: string;
  thumb: string;
  /** What the card says, line by line. */
  lines: string[];
  name?: string;
  href?: string;
}

export interface ListPage {
  /** In the order of the page. */
  ids: string[];
  cards: Record<string, ListCard>;
  /** How high the page is, and how far down it is shown. */
  h: number;
  y: number;
}

/** The least box around an element that looks like a whole card. */
export const cardBox = (start: HTMLElement): HTMLElement => {
  let box = start;
  for (let climbed = 0; climbed < 6 && box.parentElement; climbed++) {
    const text = box.innerText ?? '';
    if (box.querySelector('img') && text.trim().length > 4 && /\d{1,3}(,\d{3})+/.test(text)) break;
    box = box.parentElement;
  }
  return (box.innerText ?? '').length > 600 ? start : box;
};

export const cardThumb = (box: HTMLElement): string => {
  const filler = /blank\.gif|\/spacer|pixel\.(gif|png)|cmsstatic\/menu|GNB_banner|\/logo/i;
  for (const image of box.querySelectorAll('img')) {
    const { src, currentSrc } = image;
    const sources = [image.getAttribute('data-src'), image.getAttribute('data-original'), currentSrc, src];
    const found = sources
      .map(source => (source ? (URL.parse(source, location.href)?.href ?? '') : ''))
      .find(source => /^https?:/.test(source) && !filler.test(source));
    if (found) return found.slice(0, 500);
  }
  return '';
};

export const cardLines = (box: HTMLElement): string[] =>
  (box.innerText ?? '')
    .split('\n')
    .map(line => line.trim().slice(0, 80))
    .filter(Boolean)
    .slice(0, 10);

export const pageMeasures = () => ({
  h: document.documentElement.scrollHeight,
  y: scrollY + innerHeight,
});

export const LIST_KIT = { cardBox, cardThumb, cardLines, pageMeasures };
