/** Takes out of a page's text what paying in certain ways saves, and whether the product comes from abroad. */
import type { SiteRecipe } from '../recipe.ts';
import { MARK_RE, PAY_AMOUNT, PAY_HINT } from '../words.ts';

const LINES = 1500;
/** So many lines behind the caption where the list's end can't be found. */
const BLOCK = 29;
const SEPARATOR = ' ';

const bare = (text: string) => text.replace(/\s+/g, '');

const between = (lines: string[], from: string, to: unknown) => {
  const start = lines.findIndex(line => bare(line) === bare(from));
  if (start < 0) return [];
  const rest = lines.slice(start + 1);
  const end = typeof to === 'string' ? rest.findIndex(line => bare(line) === bare(to)) : -1;
  return rest.slice(0, end < 0 ? BLOCK : end);
};

export const payLines = (text: string, hint: SiteRecipe['pay'] | null): string[] => {
  const all = text.split('\n').slice(0, LINES);
  const lines = typeof hint === 'object' && hint && 'from' in hint ? between(all, hint.from, hint.to) : all;
  const found = new Set<string>();
  for (const [at, line] of lines.entries()) {
    if (found.size >= 12) break;
    if (line.length > 80 || !PAY_HINT.test(line)) continue;
    const near = lines.slice(at, at + 3).filter(({ length }) => length <= 80);
    const candidate = near.join(SEPARATOR).slice(0, 160);
    if (PAY_AMOUNT.test(candidate)) found.add(candidate);
  }
  return [...found];
};

export const markLines = (lines: string[]): string[] => {
  const marked = lines
    .map(line => line.replace(/\s+/g, ' ').trim())
    .filter(line => line.length <= 200 && MARK_RE.test(line));
  return [...new Set(marked.map(line => line.slice(0, 80)))].slice(0, 4);
};
