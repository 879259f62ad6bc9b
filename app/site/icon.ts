/** The round button on a product's picture. The page's styles don't reach into it, nor its scripts. */
import type { SiteOverlayCard } from '../contract/page/site.ts';
import { ask } from './program.ts';
import { say } from './words.ts';

const SIZE = 44;
const MARGIN = 8;
const PLACE = Object.entries({
  position: 'absolute',
  top: `${MARGIN}px`,
  right: `${MARGIN}px`,
  'z-index': '2147483000',
  display: 'block',
  width: `${SIZE}px`,
  height: `${SIZE}px`,
})
  .map(([name, value]) => `${name}: ${value} !important`)
  .join(';');

const STYLE = `
  :host { all: initial; }
  button { all: unset; box-sizing: border-box; display: grid; place-items: center; width: ${SIZE}px; height: ${SIZE}px;
    border-radius: 50%; cursor: pointer; font: 700 18px/1 system-ui, sans-serif; color: #fff; background: #0c5a4d;
    box-shadow: 0 1px 6px rgb(0 0 0 / .35); }
  button:hover { background: #08483d; }
  button:focus-visible { outline: 2px solid #fff; outline-offset: 2px; }
  button[data-state=busy] { background: #56645e; cursor: progress; }
  [data-state=busy] path { animation: wait 1s ease-in-out infinite alternate; }
  button[data-state=done] { background: #16835f; }
  button[data-state=err] { background: #a81c55; }
  path { fill: none; stroke: #fff; stroke-width: 2; stroke-linecap: round; stroke-linejoin: round; }
  @keyframes wait { from { opacity: .35; } }
  @media (prefers-reduced-motion: reduce) { path { animation: none !important; } }
`;
const BARS = 'M4 20V10M10 20V4M16 20v-7M22 20H2';
const SIGNS = { done: '✓', err: '!' };
/** The program takes no second look-up so soon: a double click is one. */
const CALM_MS = 1500;
/** So long it says that another product is being looked up: then that may be over. */
const REFUSED_MS = 5000;
type State = 'idle' | 'busy' | 'done' | 'err';

/** Made once for all icons: a page may have hundreds. */
const made = <T>(make: () => T) => {
  let known: T | undefined;
  return () => (known ??= make());
};

const style = made(() => {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(STYLE);
  return sheet;
});

const glyph = made(() => {
  const svg = (name: string, attributes: Record<string, string>) => {
    const element = document.createElementNS('http://www.w3.org/2000/svg', name);
    for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value);
    return element;
  };
  const drawing = svg('svg', { width: '20', height: '20', viewBox: '0 0 24 24', 'aria-hidden': 'true' });
  drawing.append(svg('path', { d: BARS }));
  return drawing;
});

const plainButton = made(() => {
  const button = document.createElement('button');
  button.type = 'button';
  button.append(glyph().cloneNode(true));
  return button;
});

export interface Icon {
  readonly element: HTMLElement;
  /** The model that the maker's server sees on the card. */
  model: string | null;
  fire(): void;
  /** The program shows its product no longer. */
  forget(): void;
  /** In the user's language. */
  name(): void;
  remove(): void;
}

const TAG = 'jw-compare';
const icons = new WeakMap<Element, Icon>();

const place = (element: HTMLElement, rules: Record<string, string>) => {
  for (const [name, value] of Object.entries(rules)) element.style.setProperty(name, value, 'important');
};

/** `read` tells the product as the page shows it at that moment. */
export const makeIcon = (read: (model: string | null) => SiteOverlayCard): Icon => {
  const element = document.createElement(TAG);
  element.style.cssText = PLACE;
  const root = element.attachShadow({ mode: 'closed' });
  root.adoptedStyleSheets = [style()];
  const button = plainButton().cloneNode(true) as HTMLButtonElement;
  root.append(button);

  let state: State = 'idle';
  let model: string | null = null;
  const name = () => {
    button.ariaLabel = say('compare');
    if (state === 'idle')
      button.title = `${say('compare')} · ${model ? `${say('model')} ${model}` : say('how')}`;
  };
  const turn = (to: State, title: string) => {
    state = to;
    button.dataset.state = to;
    button.title = title;
    button.replaceChildren(to === 'done' || to === 'err' ? SIGNS[to] : glyph().cloneNode(true));
  };
  const rest = () => {
    turn('idle', '');
    name();
  };
  let refused: ReturnType<typeof setTimeout> | undefined;
  let doneAt = Number.NEGATIVE_INFINITY;
  const fire = async () => {
    if (state === 'busy' || performance.now() - doneAt < CALM_MS) return;
    clearTimeout(refused);
    turn('busy', say('busy'));
    const unheard = () => ({ ok: false as const, message: say('unheard'), again: false });
    const reply = await ask('siteLookup', read(model)).catch(unheard);
    if (reply.ok) {
      doneAt = performance.now();
      turn('done', reply.message || say('done'));
      return;
    }
    turn('err', reply.message || say('failed'));
    if (reply.again) refused = setTimeout(rest, REFUSED_MS);
  };

  const icon: Icon = {
    element,
    get model() {
      return model;
    },
    set model(found) {
      model = found;
      name();
    },
    fire: () => void fire(),
    forget: () => {
      if (state === 'done') rest();
    },
    name,
    remove: () => element.remove(),
  };
  name();
  icons.set(element, icon);
  return icon;
};

export const isIcon = (node: Node) => icons.has(node as Element);

/** Another box around the same picture may have been taken for the card before. */
export const clearIcons = (card: Element) => {
  for (const element of card.querySelectorAll(TAG)) element.remove();
};

export const renameIcons = () => {
  for (const element of document.querySelectorAll(TAG)) icons.get(element)?.name();
};

export const forgetDone = () => {
  for (const element of document.querySelectorAll(TAG)) icons.get(element)?.forget();
};

// ---- its place -------------------------------------------------------------------------------------------

export interface Spot {
  holder: HTMLElement | null;
  /** It does not hold what is placed in it yet. */
  isLoose: boolean;
}

/** What the picture lies in. One that fills a box further up must keep that box. */
export const spotOn = (image: HTMLImageElement): Spot => {
  const fills = getComputedStyle(image).position === 'absolute';
  const around = image.closest('picture')?.parentElement ?? image.parentElement;
  let holder = (fills && (image.offsetParent as HTMLElement | null)) || around;
  // Lines of text have no corners.
  while (holder?.parentElement && /^(inline|contents)$/.test(getComputedStyle(holder).display))
    holder = holder.parentElement;
  return { holder, isLoose: holder !== null && getComputedStyle(holder).position === 'static' };
};

export const putOn = ({ element }: Icon, { holder, isLoose }: Spot) => {
  if (isLoose) holder!.style.position = 'relative';
  holder?.append(element);
};

let following: AbortController | null = null;

/** On a product page it stays beside the picture, whose frame may be a stage that moves. */
export const follow = ({ element }: Icon, image: HTMLImageElement | null) => {
  following?.abort();
  document.documentElement.append(element);
  if (!image) return place(element, { position: 'fixed', top: '16px', right: '24px', left: 'auto' });
  const own = (following = new AbortController());
  const move = () => {
    if (!element.isConnected) return own.abort();
    const { top, right, width } = image.getBoundingClientRect();
    if (!image.isConnected || !width) return;
    place(element, {
      position: 'absolute',
      top: `${Math.round(top + scrollY + MARGIN)}px`,
      left: `${Math.round(right + scrollX - SIZE - MARGIN)}px`,
      right: 'auto',
    });
  };
  move();
  addEventListener('scroll', move, { capture: true, signal: own.signal });
  addEventListener('resize', move, { signal: own.signal });
};

// ---- the mouse --------------------------------------------------------------------------------------------

/** A clear layer of the mall's lets the icon under it be seen. */
const hides = (layer: Element): boolean => {
  const { backgroundColor, backgroundImage } = getComputedStyle(layer);
  const isClear = /^(transparent|rgba\(.*, 0\))$/.test(backgroundColor) && backgroundImage === 'none';
  return !isClear || /^(IMG|VIDEO|CANVAS|IFRAME|BUTTON|INPUT)$/.test(layer.tagName);
};

/** The icon that the user sees at that point, also through a layer that lies over it. */
const iconAt = (x: number, y: number): Icon | null => {
  for (const layer of document.elementsFromPoint(x, y)) {
    const icon = icons.get(layer);
    if (icon) return icon;
    if (hides(layer)) return null;
  }
  return null;
};

/** Before the page hears of it: its own layers and links would take the click. */
export const takeClicks = () => {
  const take = (event: Event) => {
    const { isTrusted, clientX, clientY } = event as MouseEvent;
    const icon = icons.get(event.target as Element) ?? (isTrusted ? iconAt(clientX, clientY) : null);
    if (!icon) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    // A page can make clicks, too; only the user's own count.
    if (isTrusted && event.type === 'click') icon.fire();
  };
  for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']) {
    addEventListener(type, take, true);
  }
  const keep = (event: Event) => icons.has(event.target as Element) && event.stopImmediatePropagation();
  addEventListener('touchstart', keep, { capture: true, passive: true });
};
