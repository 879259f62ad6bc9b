/** What all ways through a login page have in common. */
import type { Page } from '../../../shell/types.ts';
import type { AutoLoginResult, Stuck } from '../../contract/page/links.ts';
import { sleep } from '../core/clock.ts';
import { blockedBy, readForm } from './form.ts';
import type { FormState } from './form-hands.ts';
import type { SiteRecord } from './sites.ts';

export interface Road {
  site: SiteRecord;
  page: Page;
  /** Takes note of where the road has led. */
  step: (line: string) => void;
}

/** How it ended and, where only the user can go on, what he is wanted for. */
export interface End {
  result: AutoLoginResult;
  stuck?: Stuck;
  /** The site has got the id, or the password, too. */
  isSent?: boolean;
  /** After the login, its own page has shown the user logged out. */
  isOut?: boolean;
}

/** The site does not let its visitor in, at whatever point of the road. */
export class KeptOut extends Error {}

/** What the addresses of login pages, and of the steps behind them, speak of. */
export const LOGIN_PAGE = /login|signin|\/auth/i;

const TURN_MS = 500;

/** The turns of a wait for the page; when it is gone, so is the road. */
export async function* turns({ page }: Pick<Road, 'page'>, count: number, ms = TURN_MS) {
  for (let turn = 0; turn < count; turn++) {
    await sleep(ms);
    if (!page.alive) throw new Error('the window was closed');
    yield turn;
  }
}

export const look = async ({ page }: Pick<Road, 'page'>): Promise<FormState | null> => {
  if (await blockedBy(page)) throw new KeptOut();
  return readForm(page);
};

export const placeOf = (url: string) => {
  const { host = '', pathname = '' } = URL.parse(url) ?? {};
  return host + pathname.slice(0, 40);
};
