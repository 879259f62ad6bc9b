import type { Emits, Off } from './types.ts';

/** What a page does is heard here, and nothing that it does may end the program: a listener that fails is reported. */
export const hear = <Payload>(listener: (payload: Payload) => unknown, payload: Payload) => {
  try {
    const heard = listener(payload);
    if (heard instanceof Promise) heard.catch(error => console.error(error));
  } catch (error) {
    console.error(error);
  }
};

/** Typed events. A failing listener does not keep the others from hearing. */
export class Emitter<Events extends Record<string, unknown>> implements Emits<Events> {
  #listeners = new Map<keyof Events, Set<(payload: never) => void>>();

  on<E extends keyof Events>(event: E, listener: (payload: Events[E]) => void): Off {
    let listeners = this.#listeners.get(event);
    if (!listeners) this.#listeners.set(event, (listeners = new Set()));
    listeners.add(listener);
    return () => listeners.delete(listener);
  }

  once<E extends keyof Events>(event: E, listener: (payload: Events[E]) => void): Off {
    const off = this.on(event, payload => {
      off();
      listener(payload);
    });
    return off;
  }

  protected emit<E extends keyof Events>(event: E, payload: Events[E]) {
    for (const listener of [...(this.#listeners.get(event) ?? [])]) hear(listener, payload as never);
  }
}
