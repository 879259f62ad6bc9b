/** `--selftest-speed`: how long the markets take for a model that nobody has looked up yet, and for one that is known. */
import { uptime } from '../../core/clock.ts';
import { Report } from './report.ts';

const MODELS = ['DD1391-100', 'CW2288-111', 'MR993GL'];

export const run = async ({ market }: { market: typeof import('../../market/index.ts') }) => {
  const report = new Report('selftest-speed');
  const timed = async (lookup: Promise<object>) => {
    const started = uptime();
    const found = await lookup.catch((error): { error: string } => ({ error: String(error) }));
    return { ms: uptime() - started, ...('error' in found && { error: found.error }) };
  };
  for (const model of MODELS) {
    const kream = await timed(market.kream(model, null, null, { urgent: true, fresh: true }));
    const again = await timed(market.kream(model, null, null, { urgent: true }));
    const poizon = await timed(market.poizon(model, null, { urgent: true, fresh: true, sizes: true }));
    report.note(model, { kream, again, poizon });
  }
};
