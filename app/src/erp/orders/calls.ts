/** What a press in a list's page brings, where the page asks its mall for it and then draws it. */
import { uptime } from '../../core/clock.ts';
import type { Script } from '../../core/page-script.ts';
import { netOn } from '../fast-load.ts';
import type { Pressed } from './controls.ts';
import type { Run } from './frame.ts';
import { ASK_MS } from './listing.ts';

interface Calls {
  /** How many have failed at the mall so far. */
  failed: number;
  /** Those without a whole answer. */
  open: Set<string>;
  /** When the last one began or ended. */
  at: number;
}

interface Heard {
  requestId: string;
  type: string;
}
const BRINGING = ['Document', 'XHR', 'Fetch'];

const known = new WeakMap<Run, Calls>();
export const callsOf = async (run: Run): Promise<Calls> => {
  const before = known.get(run);
  if (before) return before;
  const calls: Calls = { failed: 0, open: new Set(), at: 0 };
  known.set(run, calls);
  const protocol = await netOn(run.page, false, false);
  const end = ({ requestId }: Heard) => {
    if (calls.open.delete(requestId)) calls.at = uptime();
  };
  protocol.on<Heard>('Network.requestWillBeSent', ({ requestId, type }) => {
    if (!BRINGING.includes(type)) return;
    calls.open.add(requestId);
    calls.at = uptime();
  });
  protocol.on<Heard & { response: { status: number } }>('Network.responseReceived', ({ type, response }) => {
    if (BRINGING.includes(type) && response.status >= 429) calls.failed++;
  });
  protocol.on('Network.loadingFinished', end);
  protocol.on<Heard & { canceled?: boolean }>('Network.loadingFailed', call => call.canceled && end(call));
  return calls;
};

/**
 * What is found after the press; null where there was nothing to press, undefined where nothing comes in time. An arrow may
 * stay behind the last page: it has brought nothing once the page is quiet, and is owed no answer.
 */
export const afterPress = async <T>(
  run: Run,
  press: Script<Pressed>,
  find: () => Promise<T | null | undefined>,
  limit: number,
): Promise<T | null | undefined> => {
  const calls = await callsOf(run);
  const { failed } = calls;
  calls.open.clear();
  calls.at = uptime();
  const pressed = await run.look(press, 3000);
  if (!pressed) return pressed === false ? null : undefined;
  const isInVain = () => pressed === 'arrow' && !calls.open.size && calls.failed === failed;
  const found = await run.within(async () => {
    const value = await find();
    if (value) return { value };
    return isInVain() && uptime() - calls.at > ASK_MS && { value: null };
  }, limit);
  return found ? found.value : isInVain() ? null : undefined;
};
