import type { Session } from './connection.ts';

interface Frame {
  id: string;
  url: string;
  name?: string;
}
interface Tree {
  frame: Frame;
  childFrames?: Tree[];
}
interface Context {
  id: number;
  auxData?: { frameId: string; isDefault: boolean };
}

interface Attached {
  sessionId: string;
  targetInfo: { targetId: string };
}

const flat = (tree: Tree): Frame[] => [tree.frame, ...(tree.childFrames ?? []).flatMap(flat)];

/** The frames of one page. Those of other sites live in processes, and so in sessions, of their own. */
export class Frames {
  #main: Session;
  #sessions = new Set<Session>();
  /** The page's own world in each frame. */
  #worlds = new Map<string, { session: Session; contextId: number }>();
  #watching: Promise<unknown> | null = null;
  /** Frames that have a session of their own. */
  readonly #apart = new Set<string>();
  /** Called with the session of each. */
  onInner: (session: Session) => Promise<unknown> = async () => {};
  /** A frame that had a session of its own is no more. */
  onGone = (_frameId: string) => {};
  /** Some frame wants a window, because the user has clicked there or by itself. */
  onWindowOpen = (_clicked: boolean) => {};

  /** Whether the page goes on while this frame stands still; null while nobody watches. */
  isApart = (frameId: string) => this.#watching && this.#apart.has(frameId);

  constructor(main: Session) {
    this.#main = main;
    this.#follow(main);
  }

  /** Without it, frames are looked for only when somebody asks for them. */
  watch = () => (this.#watching ??= watch(this.#main));

  #follow(session: Session) {
    this.#sessions.add(session);
    session.on<{ userGesture: boolean }>('Page.windowOpen', event => this.onWindowOpen(event.userGesture));
    session.on<{ context: Context }>('Runtime.executionContextCreated', ({ context }) => {
      if (context.auxData?.isDefault) {
        this.#worlds.set(context.auxData.frameId, { session, contextId: context.id });
      }
    });
    // A page that stays for days has shown thousands of frames, each under a name of its own.
    session.on<{ executionContextId: number }>('Runtime.executionContextDestroyed', gone =>
      this.#forget(session, gone.executionContextId),
    );
    session.on('Runtime.executionContextsCleared', () => this.#forget(session));
    session.on<Attached>('Target.attachedToTarget', async ({ sessionId, targetInfo: { targetId } }) => {
      this.#apart.add(targetId);
      const inner = session.inner(sessionId);
      this.#follow(inner);
      inner.onEnd(() => {
        this.#sessions.delete(inner);
        this.#forget(inner);
      });
      const steps = [
        inner.send('Page.enable'),
        inner.send('Runtime.enable'),
        watch(inner),
        this.onInner(inner),
      ];
      await Promise.all(steps).catch(() => {});
    });
    session.on<{ sessionId: string; targetId: string }>('Target.detachedFromTarget', gone => {
      for (const known of this.#sessions) if (known.id === gone.sessionId) this.#sessions.delete(known);
      this.#apart.delete(gone.targetId);
      this.onGone(gone.targetId);
    });
  }

  /** The world of that number, or all of the session's. */
  #forget(session: Session, contextId?: number) {
    for (const [frame, world] of this.#worlds) {
      if (world.session === session && (contextId ?? world.contextId) === world.contextId) {
        this.#worlds.delete(frame);
      }
    }
  }

  async #all(): Promise<{ frame: Frame; session: Session }[]> {
    await this.watch();
    const trees = await Promise.all(
      [...this.#sessions].map(async session => {
        const answer = await session.send<{ frameTree: Tree }>('Page.getFrameTree').catch(() => null);
        return answer ? flat(answer.frameTree).map(frame => ({ frame, session })) : [];
      }),
    );
    return trees.flat();
  }

  async list() {
    const all = await this.#all();
    return all.map(({ frame }) => ({ id: frame.id, url: frame.url, name: frame.name ?? '' }));
  }

  /** Where to run a script: in the page's own world or, with a name, in a private one. */
  async world(
    frameId: string | undefined,
    name: string | null,
  ): Promise<{ session: Session; contextId?: number }> {
    if (!frameId && !name) return { session: this.#main };
    if (!name) {
      await this.#all();
      const world = this.#worlds.get(frameId!);
      if (!world) throw new Error(`no frame ${frameId}`);
      return world;
    }
    const place = await (frameId ? this.#place(frameId) : this.#top());
    const { executionContextId } = await place.session.send<{ executionContextId: number }>(
      'Page.createIsolatedWorld',
      { frameId: place.id, worldName: name },
    );
    return { session: place.session, contextId: executionContextId };
  }

  /** Which frame stands in the element that the script gives, if one does. */
  async inElement(expression: string, frameId: string | undefined, name: string): Promise<string | null> {
    const { session, contextId } = await this.world(frameId, name);
    const { result } = await session.send<{ result: { objectId?: string } }>('Runtime.evaluate', {
      expression,
      contextId,
    });
    const { objectId } = result;
    if (!objectId) return null;
    const { node } = await session.send<{ node: { frameId?: string } }>('DOM.describeNode', { objectId });
    session.send('Runtime.releaseObject', { objectId }).catch(() => {});
    return node.frameId ?? null;
  }

  async #top() {
    const { frameTree } = await this.#main.send<{ frameTree: Tree }>('Page.getFrameTree');
    return { id: frameTree.frame.id, session: this.#main };
  }

  /** A frame that hangs never tells what is in it, and keeps nobody from the others. */
  async #place(id: string) {
    await this.watch();
    const looks = [...this.#sessions].map(async session => {
      const { frameTree } = await session.send<{ frameTree: Tree }>('Page.getFrameTree');
      if (!flat(frameTree).some(frame => frame.id === id)) throw new Error(`no frame ${id}`);
      return { id, session };
    });
    return Promise.any(looks);
  }
}

/** On a single page this is harmless; on the whole browser it would freeze whoever opens a window. */
const watch = (session: Session) =>
  session.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: false,
    flatten: true,
    filter: [{ type: 'iframe' }],
  });
