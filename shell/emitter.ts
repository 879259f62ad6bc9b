import type { Emits, Off } from './types.ts';

/** Typed events. A failing listener is reported and does not keep the others from hearing. */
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
    for (const listener of [...(this.#listeners.get(event) ?? [])]) {
      try {
        listener(payload as never);
      } catch (error) {
        console.error(error);
      }
    }
  }
}
