/**
 * How a test or a developer's tool holds the program from outside: by messages to its process. Packaged builds don't
 * have this file.
 */
import type { MainWindow } from '../../../shell/types.ts';
import { EVENTS, type Event } from '../../contract/page.ts';
import { advance } from '../core/clock.ts';
import { siteView } from '../core/embedded-views.ts';
import { features, type Tool } from '../features.ts';

interface Order {
  id: number;
  act: keyof ReturnType<typeof actions>;
  args: never[];
}

const memberOf = new Map(Object.entries(EVENTS).map(([member, { name }]) => [name, member as Event]));

const actions = (window: MainWindow, quit: () => void) => ({
  api: (member: string, args: unknown[]) =>
    window.run(`jw[${JSON.stringify(member)}](...${JSON.stringify(args)})`),
  ui: (expression: string) => window.run(expression),
  site: (expression: string) => siteView()?.run(expression),
  shot: async () => (await window.picture()).toString('base64'),
  advance: (ms: number) => advance(ms),
  resize: (width: number, height: number) => window.setSize(width, height),
  busy: (tool: Tool, on: boolean) => {
    features.busy[tool] = () => on;
  },
  quit,
});

export const obey = (window: MainWindow, quit: () => void) => {
  if (!process.send) return;
  const tell = (message: object) => process.connected && process.send!(message);
  const known = actions(window, quit);

  const push = window.push.bind(window);
  window.push = (name, payload) => {
    tell({ event: memberOf.get(name), payload });
    push(name, payload);
  };

  process.on('message', async ({ id, act, args }: Order) => {
    try {
      tell({ id, value: await (known[act] as (...args: never[]) => unknown)(...args) });
    } catch (error) {
      tell({ id, error: error instanceof Error ? error.message : String(error) });
    }
  });
};
