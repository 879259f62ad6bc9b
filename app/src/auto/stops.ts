/** The two orderly ways out of a step. Everything else that is thrown is a failure, and ends the run too. */
import type { AutoStop } from '../../contract/page.ts';

/** Ends the whole run. */
export class Halt extends Error {
  readonly code: AutoStop['code'];
  constructor({ code, text }: AutoStop) {
    super(text);
    this.code = code;
  }
}

/** Leaves one mall, for this round at least; the others go on. */
export class SiteOff extends Error {
  readonly mall: string;
  constructor(mall: string, text: string) {
    super(text);
    this.mall = mall;
  }
}
