/**
 * How a test or a developer's tool holds the program from outside: by messages to its process. Packaged builds don't
 * have this file.
 */
import type { Application } from '../../../shell/index.ts';
import { EVENTS, type Event } from '../../contract/page.ts';
import { advance } from '../core/clock.ts';
import * as views from '../core/embedded-views.ts';
import { features, type Tool } from '../features.ts';
import { stateOf } from '../links/link-states.ts';
import { loginPages } from '../links/login-window.ts';

/** What a function of a test gets to hold in the main process. */
export interface Held {
  app: Application;
  views: typeof views;
  features: typeof features;
  /** Of a site by its id, also of those that no list shows. */
  loginState: typeof stateOf;
}

interface Order {
  id: number;
  act: keyof ReturnType<typeof actions>;
  args: never[];
}

const memberOf = new Map(Object.entries(EVENTS).map(([member, { name }]) => [name, member as Event]));

const actions = (app: Application, choices: (string | null)[]) => ({
  api: (member: string, args: unknown[]) =>
    app.window.run(`jw[${JSON.stringify(member)}](...${JSON.stringify(args)})`),
  ui: (expression: string) => app.window.run(expression),
  site: (expression: string) => views.siteView()?.run(expression),
  login: (expression: string) => loginPages().at(-1)?.run(expression),
  closeLogin: async () => {
    const [page] = loginPages();
    await page?.close();
    return page !== undefined;
  },
  shot: async () => (await app.window.picture()).toString('base64'),
  advance: (ms: number) => advance(ms),
  resize: (width: number, height: number) => app.window.setSize(width, height),
  busy: (tool: Tool, on: boolean) => {
    features.busy[tool] = () => on;
  },
  inside: (source: string, args: unknown[]) =>
    new Function(`return (${source})(...arguments)`)({ app, views, features, loginState: stateOf }, ...args),
  choose: (path: string | null) => void choices.push(path),
  quit: () => app.quit(),
});

export const obey = (app: Application) => {
  if (!process.send) return;
  const { desktop } = app;
  const tell = (message: object) => process.connected && process.send!(message);
  // Nothing comes up on the screen of whoever runs the tests.
  const choices: (string | null)[] = [];
  desktop.chooseFile = async () => choices.shift() ?? null;
  desktop.openAddress = async address => {
    tell({ opened: address });
    return true;
  };
  const known = actions(app, choices);

  const push = app.window.push.bind(app.window);
  app.window.push = (name, payload) => {
    tell({ event: memberOf.get(name), payload });
    push(name, payload);
  };

  // Whoever held the program has gone.
  process.once('disconnect', () => app.exit());

  process.on('message', async ({ id, act, args }: Order) => {
    try {
      tell({ id, value: await (known[act] as (...args: never[]) => unknown)(...args) });
    } catch (error) {
      tell({ id, error: error instanceof Error ? error.message : String(error) });
    }
  });
};
