/** How a test of the program tells what it has found, a line for each thing. */
import { sleep, uptime } from '../../core/clock.ts';

export class Report {
  readonly #name: string;
  failed = 0;

  constructor(name: string) {
    this.#name = name;
  }

  note(...found: unknown[]) {
    const texts = found.map(one => (typeof one === 'string' ? one : JSON.stringify(one)));
    console.log([`[${this.#name}]`, ...texts].join(' '));
  }

  check(what: string, isRight: unknown, found: unknown = '') {
    if (!isRight) this.failed++;
    this.note(isRight ? 'ok  ' : 'FAIL', what, found);
  }

  end() {
    this.note(this.failed ? `${this.failed} failed` : 'all is well');
  }
}

/** The first answer that is not empty, or nothing when none comes in time. */
export const first = async <T>(look: () => T | Promise<T>, most: number, gap = 500) => {
  for (const end = uptime() + most; uptime() < end; await sleep(gap)) {
    const found = await look();
    if (found) return found;
  }
  return undefined;
};
