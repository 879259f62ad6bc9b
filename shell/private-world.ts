import { keysScript } from './keys.ts';
import type { PageOptions } from './types.ts';

/** The private world in which our scripts live; the page's own scripts see nothing of it. */
export const WORLD = 'shell';

/** What every document gets in the private world: a `wire`, guards, and the program's own script. */
export function privateScript(options: PageOptions) {
  return `${keysScript(options.browserKeys)}(${setUpWorld})();${options.script ?? ''}`;
}

declare const __tell: (message: string) => void;

function setUpWorld() {
  const world = globalThis as unknown as Record<string, unknown>;
  if (world.wire) return;
  const waiting = new Map<number, { done(value: unknown): void; fail(error: Error): void }>();
  const listeners = new Map<string, Set<(value: unknown) => void>>();
  // An answer may come when another document stands here: its questions have other numbers.
  let last = Math.floor(Math.random() * 2 ** 40);
  const send = (message: object) => __tell(JSON.stringify(message));
  world.__heard = (message: { id?: number; name: string; value: unknown; error?: string }) => {
    if (!message.id) {
      for (const listener of listeners.get(message.name) ?? []) listener(message.value);
      return;
    }
    const asked = waiting.get(message.id);
    waiting.delete(message.id);
    if (message.error) asked?.fail(new Error(message.error));
    else asked?.done(message.value);
  };
  world.wire = {
    ask: (name: string, args: unknown[]) =>
      new Promise((done, fail) => {
        waiting.set(++last, { done, fail });
        send({ id: last, name, args });
      }),
    tell: (name: string, value: unknown) => send({ name, value }),
    hear: (name: string, listener: (value: unknown) => void) => {
      if (!listeners.has(name)) listeners.set(name, new Set());
      listeners.get(name)!.add(listener);
    },
  };

  // Whatever the page loads may bring cookies; the browser itself tells nothing of them.
  let hasStirred = false;
  const stir = () => {
    if (hasStirred) return;
    hasStirred = true;
    setTimeout(() => {
      hasStirred = false;
      send({ name: 'shell:stir' });
    }, 500);
  };
  new PerformanceObserver(stir).observe({ type: 'resource' });
  (world.cookieStore as EventTarget | undefined)?.addEventListener('change', stir);
  if (window !== top) return;

  const [entry] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  send({ name: 'shell:document', value: { url: location.href, status: entry?.responseStatus ?? 0 } });

  for (const event of ['focus', 'blur']) {
    addEventListener(event, () =>
      setTimeout(() => send({ name: 'shell:focus', value: document.hasFocus() })),
    );
  }

  // The browser tells titles late.
  let title = '';
  const tellTitle = () => {
    // A page may give itself one of any length.
    const now = document.title.slice(0, 300);
    if (now !== title) send({ name: 'shell:title', value: (title = now) });
  };
  addEventListener('DOMContentLoaded', () => {
    tellTitle();
    if (document.head) {
      const everything = { childList: true, characterData: true, subtree: true };
      new MutationObserver(tellTitle).observe(document.head, everything);
    }
  });

  // A link into some other program goes nowhere.
  const navigation = (
    world as {
      navigation?: EventTarget & { canGoBack: boolean; canGoForward: boolean };
    }
  ).navigation;
  navigation?.addEventListener('navigate', event => {
    const { url } = (event as Event & { destination: { url: string } }).destination;
    if (!/^(https?|about|blob|data|javascript):/.test(url)) event.preventDefault();
  });
}
