/** The way out: what works is stopped and the logins are put on the disk, but nothing can keep the program from ending. */
import type { App, Partition } from '../../../shell/types.ts';
import { after, within } from './clock.ts';
import { endRun } from './exit-mark.ts';

const PARTITIONS_MS = 3000;
const SAFETY_MS = 8000;

export interface Closing {
  app: Pick<App, 'on' | 'quit'>;
  /** Every time, also the last: browsers of the user's own that the program works in. */
  closeOthers: () => void;
  /** Jobs that must not be cut off in the middle of a step. */
  stopJobs: () => void;
  /** What was seen of the logins is written down first. */
  keepers: { flush(): Promise<unknown> }[];
  partitions: Pick<Partition, 'flush'>[];
}

const complain = (error: unknown) => console.error('quitting:', error);

const guarded = (step: () => void) => {
  try {
    step();
  } catch (error) {
    complain(error);
  }
};

export const quitInOrder = ({ app, closeOthers, stopJobs, keepers, partitions }: Closing) => {
  let state: 'running' | 'flushing' | 'done' = 'running';

  const leave = () => {
    if (state === 'done') return;
    state = 'done';
    app.quit();
  };

  const flush = async () => {
    // When this is what ends the program, the next start knows that the exit was not clean.
    after(SAFETY_MS, leave, { idle: true });
    guarded(stopJobs);
    await Promise.all(keepers.map(keeper => keeper.flush().catch(complain)));
    const flushed = Promise.all(partitions.map(partition => partition.flush()));
    await within(PARTITIONS_MS, flushed, 'cookies on their way to the disk').catch(complain);
    if (state === 'done') return;
    endRun();
    leave();
  };

  app.on('before-quit', ({ hold }) => {
    guarded(closeOthers);
    if (state === 'done') return;
    hold();
    if (state === 'flushing') return;
    state = 'flushing';
    flush();
  });
};
