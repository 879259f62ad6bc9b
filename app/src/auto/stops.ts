/** The orderly ways out of a step. Everything else that is thrown is a failure, and ends the run too. */
import type { AutoStop } from '../../contract/page.ts';
import type { HardSignal } from '../../contract/server.ts';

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

/** Leaves one product to the next round: the server answers others, but not what was asked about it. */
export class Unanswered extends Error {}

/** The same, where it refuses to answer: who can do without goes on. */
export class Refused extends Error {}

/** For who can go on without an answer, but not without the run. */
export const unlessHalted = (error: unknown): null => {
  if (error instanceof Halt) throw error;
  return null;
};

/** The same, where having none yet would be taken for a no. */
export const unlessOpen = (error: unknown): null => {
  if (error instanceof Unanswered) throw error;
  return unlessHalted(error);
};

export const NO_MARKET: AutoStop = {
  code: 'sites_off',
  text: 'KREAM·POIZON 모두 멈춰서 작업을 끝냈어요.',
};

/** What only the user can settle, as he is told. */
export const HARD_TEXT: Record<HardSignal, string> = {
  captcha: '보안 확인 화면이 나와 멈췄어요. 쇼핑몰 화면에서 직접 확인을 마쳐 주세요.',
  login_required: '로그인 화면이 나와 멈췄어요. 플랫폼 로그인에서 직접 로그인해 주세요.',
  auth_required: '본인 인증이 필요해 멈췄어요. 플랫폼 로그인에서 직접 인증해 주세요.',
};
