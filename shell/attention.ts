import type { Session } from './connection.ts';

/** The smallest picture, of which nobody is told. */
const GLANCE = { format: 'jpeg', quality: 1, maxWidth: 16, maxHeight: 16, everyNthFrame: 1_000_000 };
/** So long after a load most pages have come to rest. */
const REST_MS = 1000;

/** A document that nobody can see works on while it believes that it is looked at. */
export const believe = (session: Session, on: boolean) =>
  session.send('Emulation.setFocusEmulationEnabled', { enabled: on });

/** Keeps a page at work while the user is elsewhere. */
export class Attention {
  readonly #ready: Promise<Session>;
  #unseen = false;
  #rest: NodeJS.Timeout | undefined;

  constructor(ready: Promise<Session>) {
    this.#ready = ready;
  }

  /** Only a page that sees things as they are can tell when the user leaves it. */
  attend(on: boolean) {
    this.#ready.then(session => believe(session, !on)).catch(() => {});
  }

  /** Its window is out of the user's sight, or back. */
  unseen(on: boolean) {
    if (this.#unseen === on) return;
    this.#unseen = on;
    if (on) this.keepPainting();
    else this.#ready.then(session => session.send('Page.stopScreencast')).catch(() => {});
  }

  /**
   * A page that believes that it is looked at may still get one frame a second in a minimised window: there the browser
   * paints only what somebody takes pictures of.
   */
  keepPainting() {
    if (!this.#unseen) return;
    this.#ready
      .then(async session => {
        await session.send('Page.stopScreencast');
        if (this.#unseen) await session.send('Page.startScreencast', GLANCE);
      })
      .catch(() => {});
  }

  /** A picture begun before its page was there may never come, and is looked for fifty times a second. */
  loaded() {
    clearTimeout(this.#rest);
    if (this.#unseen) this.#rest = setTimeout(() => this.keepPainting(), REST_MS).unref();
  }
}
