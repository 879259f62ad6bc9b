/** In the page: what a document says to whoever reads it. Part of the kit of `page-read.ts`. */
import { oneLine } from '../page-kit.ts';

/**
 * A selector the browser can't parse makes querySelector throw; here that counts as no match, so
 * one damaged rule costs its own value and not the whole reading.
 */
const find = (doc: Document, sel: string | null | undefined): Element | null => {
  try {
    return sel ? doc.querySelector(sel) : null;
  } catch {
    return null;
  }
};

const findAll = (doc: Document, sel: string): Element[] => {
  try {
    return [...doc.querySelectorAll(sel)];
  } catch {
    return [];
  }
};

/** A meta element says what it says in its content. */
export const textAt = (doc: Document, sel: string | null | undefined): string => {
  const element = find(doc, sel);
  return oneLine(element?.tagName === 'META' ? element.getAttribute('content') : element?.textContent);
};

/**
 * Whichever of the two forms comes first in the document wins, even if its content is empty.
 */
export const metaIn = (doc: Document, name: string): string =>
  textAt(doc, `meta[property="${name}"],meta[name="${name}"]`);

/** The lines as one would read them; takes the unseen elements out of the document. */
export const linesIn = (doc: Document): string[] => {
  // The removal lasts, so anything that needs the scripts has to run before: describedPicture
  // reads its JSON from them.
  for (const unseen of doc.querySelectorAll('script,style,noscript,template,svg')) unseen.remove();
  const blocks = new Set(
    'DIV P LI UL OL DL DT DD TR TD TH TABLE TBODY THEAD H1 H2 H3 H4 H5 H6 SECTION ARTICLE HEADER FOOTER ASIDE NAV MAIN FORM FIELDSET BR BUTTON LABEL SELECT OPTION FIGURE FIGCAPTION'.split(
      ' ',
    ),
  );
  const parts: string[] = [];
  const walk = (node: Node, depth: number) => {
    for (const child of node.childNodes) {
      // A line break in the source is none on the page.
      if (child.nodeType === Node.TEXT_NODE) parts.push((child.nodeValue ?? '').replace(/\s+/g, ' '));
      else if (child.nodeType === Node.ELEMENT_NODE && depth < 200) {
        // A block element breaks the line before and after itself, an inline one doesn't: `<p>Now
        // <b>9,000</b></p>` stays one line, "Now 9,000". The empty lines that doubled breaks leave
        // are filtered out at the end.
        const edge = blocks.has(child.nodeName) ? '\n' : '';
        parts.push(edge);
        walk(child, depth + 1);
        parts.push(edge);
      }
    }
  };
  if (doc.body) walk(doc.body, 0);
  return parts.join('').split('\n').map(oneLine).filter(Boolean).slice(0, 4000);
};

/** The picture of the first product that the page describes to search engines. */
const describedPicture = (doc: Document): string => {
  for (const script of doc.querySelectorAll('script[type="application/ld+json"]')) {
    try {
      // The JSON may be one object or a list of them; flat() makes a list of either. The same
      // trick below takes the first of several images.
      const entries = [JSON.parse(script.textContent ?? '')].flat();
      const entry = entries.find(one => one?.['@type'] === 'Product' || one?.image);
      const image = [entry?.image].flat()[0];
      if (entry) return typeof image === 'string' ? image : (image?.url ?? '');
    } catch {
      return '';
    }
  }
  return '';
};

export const thumbIn = (doc: Document, sel: string | null, base: string): string => {
  const element = find(doc, sel);
  // In order of preference, and the first that isn't empty is final: if it turns out not to be an
  // http address, the result is '' and no later one is tried. For the element, data-src goes
  // before src, as pictures that load late often keep a placeholder in src.
  const address = [
    metaIn(doc, 'og:image'),
    metaIn(doc, 'twitter:image'),
    find(doc, 'link[rel="image_src"]')?.getAttribute('href'),
    describedPicture(doc),
    element?.getAttribute('data-src') || element?.getAttribute('src'),
  ].find(Boolean);
  const whole = address ? URL.parse(address.trim(), base) : null;
  if (!whole || !/^https?:$/.test(whole.protocol)) return '';
  // An address without a scheme gets https even where the base is http.
  return (address!.startsWith('//') ? `https:${address}` : whole.href).slice(0, 500);
};

export const optionsIn = (doc: Document): string[] => {
  const choices = findAll(doc, 'option').map(({ textContent }) => oneLine(textContent));
  // Prompts such as "선택" or "size" are no options. The pattern looks at the start of the text, so
  // "Size 270" goes too.
  const named = choices.filter(
    text => text.length >= 2 && text.length <= 120 && !/^(선택|옵션|-|사이즈|size|color|컬러)/i.test(text),
  );
  // The selector finds the word anywhere in the class; the filter then wants a whole class name
  // ending in digits, such as `colorattrval12`.
  const colours = findAll(doc, 'a[class*="colorattrval"]')
    .filter(({ className }) => /(^|\s)colorattrval\d+(\s|$)/.test(className))
    .map(({ textContent }) => oneLine(textContent));
  return [...new Set([...named, ...colours])].filter(Boolean).slice(0, 20);
};

export const sellersIn = (doc: Document, selectors: string[], first: string): string[] => {
  const named = selectors.flatMap(sel => findAll(doc, sel).slice(0, 2));
  // Cut before duplicates are dropped, so two texts that share their first 80 characters count as
  // one.
  const texts = [first, ...named.map(({ textContent }) => textContent)].map(text =>
    oneLine(text).slice(0, 80),
  );
  return [...new Set(texts)].filter(Boolean).slice(0, 6);
};

/**
 * Functions here call each other by name, so private ones are listed as well: thumbIn can't work
 * in the page without describedPicture.
 */
export const DOCUMENT_KIT = {
  find,
  findAll,
  textAt,
  metaIn,
  linesIn,
  describedPicture,
  thumbIn,
  optionsIn,
  sellersIn,
};
