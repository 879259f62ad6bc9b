/** As much XML as a workbook needs. */

export interface Element {
  attributes: string;
  content: string;
}

/** The elements of this name, in order. Reads the text once, however broken it is. */
export function* elements(xml: string, name: string): Generator<Element> {
  const opening = `<${name}`;
  const closing = `</${name}>`;
  let at = 0;
  while ((at = xml.indexOf(opening, at)) >= 0) {
    at += opening.length;
    if (!' \t\r\n/>'.includes(xml.charAt(at))) continue;
    const tagEnd = xml.indexOf('>', at);
    if (tagEnd < 0) return;
    const empty = xml[tagEnd - 1] === '/';
    const end = empty ? tagEnd + 1 : xml.indexOf(closing, tagEnd);
    if (end < 0) return;
    yield {
      attributes: xml.slice(at, empty ? tagEnd - 1 : tagEnd),
      content: empty ? '' : xml.slice(tagEnd + 1, end),
    };
    at = end;
  }
}

/** Some programs write `<x:row>` for `<row>`. */
export const withoutPrefix = (xml: string): string => {
  const prefix = /^[^<]*(?:<[?!][^>]*>[^<]*)*<([\w.-]+):/.exec(xml)?.[1];
  return prefix ? xml.replaceAll(`<${prefix}:`, '<').replaceAll(`</${prefix}:`, '</') : xml;
};

const NAMED: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

export const unxml = (text: string): string =>
  text.includes('&')
    ? text.replace(/&(lt|gt|amp|quot|apos|#\d+|#x[0-9a-f]+);/gi, (written, entity: string) => {
        if (!entity.startsWith('#')) return NAMED[entity.toLowerCase()]!;
        const code = /^#x/i.test(entity) ? Number.parseInt(entity.slice(2), 16) : Number(entity.slice(1));
        return code <= 0x10ffff ? String.fromCodePoint(code) : written;
      })
    : text;

/** The text of a string element: its runs, joined. */
export const texts = (xml: string): string => {
  let joined = '';
  for (const { content } of elements(xml, 't')) joined += content;
  return unxml(joined);
};
