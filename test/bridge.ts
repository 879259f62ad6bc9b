/** The page's bridge and the core's requests in one process, with real JSON between them. */
import type { MainWindow, Wire } from '../shell/types.ts';

const copy = (value: unknown) => (value === undefined ? undefined : JSON.parse(JSON.stringify(value)));

const listeners: { name: string; listener: (payload: unknown) => void }[] = [];

/** Stands for the main window; a test changes what it needs. */
export const win = {
  alive: true,
  focused: false,
  onAsk: null,
  onTell: null,
  push: (name: string, payload: unknown) => {
    for (const entry of listeners) if (entry.name === name) entry.listener(copy(payload));
  },
} as unknown as MainWindow & { alive: boolean; focused: boolean };

globalThis.wire = {
  ask: async (name, args) => copy(await win.onAsk!(name, copy(args))),
  tell: (name, value) => win.onTell!(name, copy(value)),
  hear: (name, listener) => void listeners.push({ name, listener }),
} satisfies Wire;

await import('../app/renderer/frame/bridge.ts');
export const { jw } = globalThis;
