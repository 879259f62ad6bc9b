/**
 * Translates the page where it stands. Each text remembers the Korean that it came from, so a language can be left
 * for any other, and what a screen writes anew becomes the text to translate from.
 */

const ATTRIBUTES = ['placeholder', 'title', 'aria-label'];
const WITH_ATTRIBUTES = ATTRIBUTES.map(name => `[${name}]`).join();

/** What stays as written, with everything inside. */
const UNTOUCHED = 'script, style, textarea, .noi18n';

/** Kept only for what stands translated: any other text is its own source. */
interface Memory {
  source: string;
  /** What the engine last left there. Anything else was written by the page since. */
  output: string;
}

export type Translate = (text: string) => string;

const texts = new WeakMap<Text, Memory>();
const attributes = ATTRIBUTES.map(name => ({ name, memories: new WeakMap<Element, Memory>() }));

/** What should stand in place of the current text. */
function renew<Place extends object>(
  place: Place,
  current: string,
  memories: WeakMap<Place, Memory>,
  translate: Translate,
): string {
  const old = memories.get(place);
  const source = old?.output === current ? old.source : current;
  const output = translate(source);
  if (output !== source) memories.set(place, { source, output });
  else if (old) memories.delete(place);
  return output;
}

function translateText(text: Text, translate: Translate): void {
  const current = text.data;
  const output = renew(text, current, texts, translate);
  if (output !== current) text.data = output;
}

/** Only a script breaks the line in a tooltip, and means it. */
const byLine =
  (translate: Translate): Translate =>
  text =>
    text.split('\n').map(translate).join('\n');

function translateAttributes(element: Element, translate: Translate): void {
  for (const { name, memories } of attributes) {
    const current = element.getAttribute(name);
    if (current === null) continue;
    const output = renew(element, current, memories, byLine(translate));
    if (output !== current) element.setAttribute(name, output);
  }
}

const isText = (node: Node): node is Text => node.nodeType === Node.TEXT_NODE;
const isElement = (node: Node): node is Element => node.nodeType === Node.ELEMENT_NODE;

/** A node of the page with everything inside it. */
export function translatePart(node: Node, translate: Translate): void {
  const element = isElement(node) ? node : node.parentElement;
  if (!element || element.closest(UNTOUCHED)) return;
  if (isText(node)) translateText(node, translate);
  else if (isElement(node)) translateInside(node, translate);
}

function translateInside(element: Element, translate: Translate): void {
  if (element.matches(UNTOUCHED)) return;
  if (element.matches(WITH_ATTRIBUTES)) translateAttributes(element, translate);
  for (let child = element.firstChild; child; child = child.nextSibling) {
    if (isText(child)) translateText(child, translate);
    else if (isElement(child)) translateInside(child, translate);
  }
}

/** Keeps the page translated while its screens write to it. Gives back the way to stop. */
export function watch(body: Element, translate: Translate): () => void {
  const observer = new MutationObserver(changes => {
    for (const change of changes) follow(change, translate);
    // What is waiting now are this loop's own writes.
    observer.takeRecords();
  });
  observer.observe(body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ATTRIBUTES,
  });
  return () => observer.disconnect();
}

function follow({ type, target, addedNodes }: MutationRecord, translate: Translate): void {
  if (type === 'childList') {
    for (const node of addedNodes) translatePart(node, translate);
  } else if (type === 'characterData') {
    translatePart(target, translate);
  } else if (!(target as Element).closest(UNTOUCHED)) {
    translateAttributes(target as Element, translate);
  }
}
