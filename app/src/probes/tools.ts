/** What every probe is handed. All else it imports from the room that it looks at. */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { Application } from '../../../shell/index.ts';
import type { MainWindow } from '../../../shell/types.ts';
import { sleep, uptime } from '../core/clock.ts';

export interface Tools {
  app: Application;
  window: MainWindow;
  /** What its hook or switch says. */
  value: string;
  /** Writes a line that begins with the probe's name: texts as they are, all else as JSON. */
  say(...said: unknown[]): void;
  /** The same for what went wrong. */
  complain(error: unknown): void;
  /** Runs in the program's own page, as if the user had clicked. */
  page<T = unknown>(script: string): Promise<T>;
  /** Asks the page until it says true; how long that took in ms, or -1 when it never did. */
  until(script: string, most: number, gap?: number): Promise<number>;
  /** The whole window, as PNG. */
  picture(file: string): Promise<void>;
}

const asText = (said: unknown) => (typeof said === 'string' ? said : JSON.stringify(said));

export const toolsFor = (name: string, value: string, app: Application, window: MainWindow): Tools => {
  const page = <T>(script: string) => window.run<T>(script);
  return {
    app,
    window,
    value,
    page,
    say: (...said) => console.log([`[${name}]`, ...said.map(asText)].join(' ')),
    complain: error => console.error(`${name} 실패`, error), // noi18n
    until: async (script, most, gap = 1000) => {
      const started = uptime();
      while ((await page(script)) !== true) {
        if (uptime() - started >= most) return -1;
        await sleep(gap);
      }
      return uptime() - started;
    },
    picture: async file => {
      await mkdir(dirname(file), { recursive: true });
      await writeFile(file, await window.picture());
    },
  };
};
