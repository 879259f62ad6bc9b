/** `--survey`: goes to every mall and tells on which the program still finds products. */
import { SITES } from '../../../contract/sites.ts';
import { first, Report } from './report.ts';
import type { Held } from './selftest.ts';

const SETTLED_MS = 15_000;

export const run = async ({ site, getStatus, onQuit }: Held) => {
  const report = new Report('survey');
  for (const [id, { home, kind }] of Object.entries(SITES)) {
    if (kind === '리셀 플랫폼') continue; // noi18n
    await site.load(home).catch(() => {});
    await first(() => getStatus().icons > 0 || getStatus().state !== 'ok', SETTLED_MS);
    const { state, reason, cards, icons, error } = getStatus();
    report.check(id, icons > 0, { cards, icons, state, ...(reason && { reason }), ...(error && { error }) });
  }
  report.end();
  onQuit();
};
