/** Functions that find trades in a KREAM page: wherever they are listed, a size, a price and a date follow each other. */
import type { KreamTrade } from '../../../contract/page/product.ts';

interface TextPart {
  text: string;
  element: HTMLElement;
}

/** In the page: its texts in their order, each with the element that holds it. */
export const textsIn = (root: Node): TextPart[] => {
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  const found: TextPart[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim();
    const element = texts.currentNode.parentElement;
    if (text && element) found.push({ text, element });
  }
  return found;
};

export interface TradeMarks {
  /** Patterns. */
  price: string;
  date: string;
  badge: string;
}

/** In the page: the trades among these texts. */
export const tradesAmong = (texts: TextPart[], { price, date, badge }: TradeMarks): KreamTrade[] => {
  const shown = texts.filter(({ text }) => !new RegExp(badge).test(text));
  return shown.flatMap(({ text, element }, at) => {
    const size = shown[at - 2];
    const amount = shown[at - 1];
    if (!size || !amount || !new RegExp(date).test(text) || !new RegExp(price).test(amount.text)) return [];
    // The price has a cell of its own, and in it the sign of a fast delivery.
    let cell = amount.element;
    while (cell.parentElement && !cell.parentElement.contains(element)) cell = cell.parentElement;
    return {
      size: size.text,
      price: Number(amount.text.replace(/\D/g, '')),
      date: text,
      fast: Boolean(cell.querySelector('svg, img')),
    };
  });
};
