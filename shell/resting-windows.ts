/** A window that can do without a page for a while. */
interface Window {
  close(): Promise<void>;
}

const REST_MS = 15 * 60_000;

/**
 * Windows that have worked unseen wait here, empty, for the next page of their kind, one of each: of every window that was
 * ever open the browser keeps 0.7 MB for good.
 */
export class RestingWindows<W extends Window> {
  readonly #windows = new Map<string, { window: W; clock: NodeJS.Timeout }>();

  get size() {
    return this.#windows.size;
  }

  /** It is the caller's again. */
  take(kind: string): W | undefined {
    const resting = this.#windows.get(kind);
    clearTimeout(resting?.clock);
    this.#windows.delete(kind);
    return resting?.window;
  }

  /** Whether there was room for it. */
  keep(kind: string, window: W): boolean {
    if (this.#windows.has(kind)) return false;
    const clock = setTimeout(() => this.drop(window), REST_MS).unref();
    this.#windows.set(kind, { window, clock });
    return true;
  }

  /** Nobody is to get it, if it is here. */
  drop(window: W) {
    for (const [kind, resting] of this.#windows) {
      if (resting.window === window)
        this.take(kind)!
          .close()
          .catch(() => {});
    }
  }
}
