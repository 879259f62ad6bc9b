import type { Session } from './connection.ts';

export interface Bounds {
  left: number;
  top: number;
  width: number;
  height: number;
  windowState: 'normal' | 'minimized' | 'maximized' | 'fullscreen';
}

const LOOK_MS = 150;
const LOOKS = 10;

/** The browser's window around a document, as the desktop has it. */
export class BrowserWindow {
  readonly #browser: Session;
  readonly #id: number;

  constructor(browser: Session, id: number) {
    this.#browser = browser;
    this.#id = id;
  }

  static async around(browser: Session, targetId: string) {
    const { windowId } = await browser.send<{ windowId: number }>('Browser.getWindowForTarget', { targetId });
    return new BrowserWindow(browser, windowId);
  }

  async bounds() {
    const windowId = this.#id;
    const { bounds } = await this.#browser.send<{ bounds: Bounds }>('Browser.getWindowBounds', { windowId });
    return bounds;
  }

  async set(bounds: Partial<Bounds>) {
    await this.#browser.send('Browser.setWindowBounds', { windowId: this.#id, bounds });
  }

  /** A closed one is not. */
  async isMinimized() {
    return (await this.bounds().catch(() => null))?.windowState === 'minimized';
  }

  /** Its document hears that it is out of sight before the window has got there; a closed one never does. */
  async isMinimizing() {
    for (let look = 0; look < LOOKS; look++) {
      await new Promise(done => setTimeout(done, LOOK_MS));
      const state = (await this.bounds().catch(() => null))?.windowState;
      if (!state || state === 'minimized') return state === 'minimized';
    }
    return false;
  }
}
