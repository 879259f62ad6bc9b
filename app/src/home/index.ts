/** The home page: what sells on both markets, what would pay the user best, and the banner. */
import type { Desktop } from '../../../shell/types.ts';
import { PATHS, type ProfitTopAnswer } from '../../contract/server.ts';
import { every } from '../core/clock.ts';
import { handle } from '../core/requests.ts';
import { authedSoon, publicState } from '../core/server-client.ts';
import { isStill } from '../sourcing/index.ts';
import * as banner from './banner.ts';
import { open } from './open.ts';
import * as rankings from './rankings.ts';

const RENEW_MS = 600_000;

let stopRenewing = () => {};

/** After each login: at once, and from then on in the background. */
export const startBackground = () => {
  stopRenewing();
  stopRenewing = every(RENEW_MS, rankings.refresh);
  void rankings.refresh();
};

export const init = (desktop: Pick<Desktop, 'openFile' | 'openExternal'>) => {
  handle('home', rankings.current);
  handle('profitTop', async () => {
    if (!publicState().loggedIn) return { ok: false };
    const { fees_default, items } = await authedSoon<ProfitTopAnswer>('GET', PATHS.profitTop);
    return { ok: true, fees_default, items: items.filter(isStill) };
  });
  handle('homeOpen', open);
  banner.init(desktop);
};
