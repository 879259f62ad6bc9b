/** Long jobs hold the computer awake: asleep it would break them off in the middle of a step. */
import type { Desktop } from '../../../shell/types.ts';

let stayAwake: Desktop['stayAwake'] = () => () => {};

export const init = (desktop: Pick<Desktop, 'stayAwake'>) => {
  stayAwake = desktop.stayAwake;
};

/** Until the given function is called. The screen may go dark. */
export const holdAwake = () => stayAwake('suspend');

export const keepAwake = async <T>(task: () => Promise<T>): Promise<T> => {
  const release = holdAwake();
  try {
    return await task();
  } finally {
    release();
  }
};
