/**
 * How readers take amounts, benefits and model numbers out of a page's lines. These functions run here and, as a kit, in
 * the page: each uses only its arguments and the others.
 */
import type { RecipeBenefit } from './recipe.ts';
import type { ShownAmount } from './records.ts';

export const oneLine = (text: unknown): string =>
  typeof text === 'string' ? text.replace(/\s+/g, ' ').trim() : '';

/**
 * A product's number in its address, as the mall's key finds it. Where colours share an address but for its query, the
 * key's second group is the colour.
 */
export const numberIn = (key: RegExp | null | undefined, address: string): string =>
  (key?.exec(address) ?? []).slice(1).filter(Boolean).join('-');

/** All amounts of a text: with comma groups, or 4 to 9 digits. */
export const amountsIn = (text: string): number[] =>
  [...text.matchAll(/(\d{1,3}(?:,\d{3})+|\d{4,9})\s*원?/g)].map(([, digits = '']) =>
    Number(digits.replaceAll(',', '')),
  );

/** The first amount; 0 without one. */
export const moneyIn = (text: string): number => amountsIn(text)[0] ?? 0;

/** The text as a pattern that doesn't mind how blanks are set. */
export const captionRe = (caption: string): RegExp =>
  new RegExp(caption.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replace(/\s+/g, '\\s*'));

/** The amount that belongs to a caption in the line `at`, or 0. */
export const amountNear = (lines: string[], at: number, caption: RegExp, least: boolean): number => {
  const line = lines[at] ?? '';
  const found = caption.exec(line);
  if (!found) return 0;
  const behind = line.slice(found.index + found[0].length);
  const next = [lines[at + 1] ?? '', lines[at + 2] ?? ''];
  if (least) {
    const amounts = [behind, ...next].flatMap(amountsIn).filter(amount => amount >= 1000);
    return amounts.length ? Math.min(...amounts) : 0;
  }
  const places = [behind, line.slice(0, found.index), ...next];
  return places.map(moneyIn).find(amount => amount > 0) ?? 0;
};

/** Benefit prices by their captions or their places; `textAt` gives the text of a place. */
export const benefitsIn = (
  lines: string[],
  items: RecipeBenefit[],
  textAt: (sel: string) => string,
  found: ShownAmount[] = [],
): ShownAmount[] => {
  const shown = [...found];
  const add = (label: string, amount: number, line: string) => {
    const text = line.slice(0, 120);
    const isKnown = shown.some(one => one.label === label && one.amount === amount && one.text === text);
    if (amount > 0 && !isKnown && shown.length < 16) shown.push({ label, amount, text });
  };
  for (const { label, sel, min } of items) {
    if (sel !== undefined) {
      add(label, moneyIn(textAt(sel)), label);
      continue;
    }
    const caption = captionRe(label);
    let hits = 0;
    for (let at = 0; at < lines.length && hits < 4; at++) {
      const amount = amountNear(lines, at, caption, min === true);
      if (!amount) continue;
      add(label, amount, lines[at]!);
      hits++;
    }
  }
  return shown;
};

/** The lines that state a model number under one of the mall's own captions. */
export const labelLines = (lines: string[], labels: string[]): string[] => {
  const bare = (text: string) => text.replace(/\s+/g, '');
  const captions = labels.map(bare);
  const stated = lines.filter(
    line => line.length <= 120 && /\d/.test(line) && captions.some(caption => bare(line).includes(caption)),
  );
  return [...new Set(stated)].slice(0, 6);
};

/** Adds what stands behind captions in running text, as caption, separator and code. */
export const addLabelled = (held: string[], text: string, caption: RegExp, separator: string): string[] => {
  const texts = [...held];
  for (const [, label, value = ''] of text.matchAll(caption)) {
    if (texts.length >= 6) break;
    const line = `${label}${separator}${value.trim().split(/\s/)[0]}`.slice(0, 120);
    if (/\d/.test(line) && !texts.includes(line)) texts.push(line);
  }
  return texts;
};

/** The model number that stands in the page's sku, its address or that of its picture. */
export const codeIn = (
  rules: { from: string; re: string }[],
  sources: { sku: string; url: string; og: string },
): string => {
  for (const { from, re } of rules) {
    const source = from === 'sku' || from === 'url' ? sources[from] : sources.og;
    try {
      const groups = new RegExp(re).exec(source.slice(0, 600))?.slice(1) ?? [];
      const code = groups.filter(Boolean).join('-');
      if (/^[A-Za-z0-9][A-Za-z0-9-]{3,30}$/.test(code)) return code;
    } catch {
      // A rule that can't be read is no rule.
    }
  }
  return '';
};
