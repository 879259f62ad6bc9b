/**
 * Finds the Korean texts that a user can see: in the markup, in the page's scripts and in the messages of the main
 * process. `noi18n` leaves one out: as a class in markup; in a script anywhere on its line or the line above, or in
 * the file's first comment.
 */
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Node, type SourceFile, SyntaxKind } from 'typescript/ast';
import {
  isBinaryExpression,
  isCallExpression,
  isConditionalExpression,
  isExpressionStatement,
  isLiteralTypeNode,
  isNoSubstitutionTemplateLiteral,
  isParenthesizedExpression,
  isPropertyAccessExpression,
  isPropertyAssignment,
  isStringLiteral,
  isTemplateExpression,
} from 'typescript/ast/is';
import { API } from 'typescript/sync';
import { linesOf } from '../../app/renderer/i18n/words.ts';

export const ROOT = join(import.meta.dirname, '../..');

/** Stands in a text for a value that is known only when the program runs. */
export const HOLE = '\0';

export interface Found {
  file: string;
  text: string;
}

const HANGUL = /[가-힣]/;
const normal = (text: string) => text.trim().replace(/\s+/g, ' ');

export function textsOf(pattern: string): Found[] {
  const files = globSync(pattern, { cwd: ROOT }).sort();
  const scripts = files.filter(file => file.endsWith('.ts'));
  const markups = files.filter(file => file.endsWith('.html'));
  return [...markups.flatMap(file => ofFile(file, markupTexts)), ...scriptTexts(scripts)];
}

function ofFile(file: string, collect: (source: string) => Iterable<string>): Found[] {
  const texts = new Set([...collect(readFileSync(join(ROOT, file), 'utf8'))].map(normal));
  return [...texts].filter(text => HANGUL.test(text)).map(text => ({ file, text }));
}

// ---- markup -----------------------------------------------------------------------------------------------

const VOID = new Set(['br', 'hr', 'img', 'input', 'link', 'meta']);
const SHOWN_ATTRIBUTE = /\b(?:placeholder|title|aria-label)="([^"]*)"/g;
const UNTOUCHED = /^<(?:textarea|script|style)\b|\bclass="[^"]*\bnoi18n\b/;
const ENTITIES: Record<string, string> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&nbsp;': ' ',
};

function* markupTexts(markup: string): Iterable<string> {
  /** Whether each open element is left out. */
  const open = [false];
  for (const [token] of markup.replace(/<!--.*?-->/gs, '').matchAll(/<[^>]+>|[^<]+/g)) {
    const leftOut = open.at(-1)!;
    if (token.startsWith('</')) {
      open.pop();
    } else if (token.startsWith('<')) {
      const now = leftOut || UNTOUCHED.test(token);
      if (!now) for (const [, text] of token.matchAll(SHOWN_ATTRIBUTE)) yield decode(text!);
      if (!VOID.has(/^<!?(\w+)/.exec(token)![1]!)) open.push(now);
    } else if (!leftOut) {
      yield decode(token);
    }
  }
}

const decode = (text: string) => text.replace(/&\w+;/g, entity => ENTITIES[entity] ?? entity);

// ---- scripts ----------------------------------------------------------------------------------------------

function scriptTexts(files: string[]): Found[] {
  using api = new API({});
  return files.flatMap(file =>
    ofFile(file, source => {
      const firstComment = /^\/\*.*?\*\//s.exec(source)?.[0];
      if (firstComment?.includes('noi18n')) return [];
      const texts = shownIn(api.createSourceFile(join(ROOT, file), source).sourceFile);
      return texts.flatMap(linesOf);
    }),
  );
}

/** Calls whose texts are looked for, not shown. */
const SEARCHES = new Set([
  'includes',
  'startsWith',
  'endsWith',
  'indexOf',
  'split',
  'has',
  'get',
  'replace',
  'replaceAll',
]);

const COMPARISONS = new Set([
  SyntaxKind.EqualsEqualsEqualsToken,
  SyntaxKind.ExclamationEqualsEqualsToken,
  SyntaxKind.InKeyword,
]);

function shownIn(file: SourceFile): string[] {
  const lines = file.text.split('\n');
  const lineOf = (at: number) => file.text.slice(0, at).split('\n').length - 1;
  const found: string[] = [];
  visit(file);
  return found;

  function visit(node: Node): void {
    const texts = variants(node);
    if (!texts) {
      node.forEachChild(child => {
        if (isShown(child, node)) visit(child);
      });
    } else if (texts.some(text => HANGUL.test(text)) && !isLeftOut(node)) {
      found.push(...texts);
    } else if (!isStringLiteral(node)) {
      // A text made only of values may still hold texts inside them.
      node.forEachChild(visit);
    }
  }

  /** By a comment. The class of the same name speaks of its own element only. */
  function isLeftOut(node: Node): boolean {
    const line = lineOf(node.getStart(file));
    return lines.slice(Math.max(line - 1, 0), line + 1).some(text => /\/[/*].*noi18n/.test(text));
  }
}

function isShown(child: Node, parent: Node): boolean {
  if (isLiteralTypeNode(child) || (isExpressionStatement(parent) && isStringLiteral(child))) return false;
  if (isPropertyAssignment(parent)) return child !== parent.name;
  if (isBinaryExpression(parent)) return !COMPARISONS.has(parent.operatorToken.kind);
  if (!isCallExpression(parent) || !isPropertyAccessExpression(parent.expression)) return true;
  return child === parent.expression || !SEARCHES.has(parent.expression.name.text);
}

/** Every text that an expression can give, or nothing when it is not made of texts. */
function variants(node: Node): string[] | undefined {
  if (isStringLiteral(node) || isNoSubstitutionTemplateLiteral(node)) return [node.text];
  if (isParenthesizedExpression(node)) return variants(node.expression);
  if (isConditionalExpression(node)) {
    const [yes, no] = [variants(node.whenTrue), variants(node.whenFalse)];
    return yes && no && [...yes, ...no];
  }
  if (isTemplateExpression(node)) {
    return node.templateSpans.reduce(
      (heads, { expression, literal }) =>
        joined(joined(heads, variants(expression) ?? [HOLE]), [literal.text]),
      [node.head.text],
    );
  }
  if (isBinaryExpression(node) && node.operatorToken.kind === SyntaxKind.PlusToken) {
    const [left, right] = [variants(node.left), variants(node.right)];
    return left || right ? joined(left ?? [HOLE], right ?? [HOLE]) : undefined;
  }
}

const joined = (heads: string[], tails: string[]) => heads.flatMap(head => tails.map(tail => head + tail));
