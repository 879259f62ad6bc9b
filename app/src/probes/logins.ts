/** Logs in to a site with the saved account, whether that is due or not. */
import { read } from '../core/store.ts';
import { runAuto } from '../links/keeping.ts';
import { stateOf } from '../links/link-states.ts';
import type { Tools } from './tools.ts';

export const logInAt = async ({ value: site, say }: Tools) => {
  const result = await runAuto(site, { user: true, quiet: true });
  const steps = read<Record<string, unknown>>('auto-login-steps.json', {});
  say(site, result, stateOf(site), steps[site] ?? {});
};
