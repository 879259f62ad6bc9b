/** What the program's page is busy with. */
import type { RunningApp } from '../app.ts';

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** How long the processor worked on it, in µs. */
  tdur?: number;
}

/** How long each task of the program's page held it meanwhile, in ms of the processor's time. */
export const tasksWhile = async (app: RunningApp, act: () => Promise<unknown>): Promise<number[]> => {
  await app.inside(async ({ app }) => {
    const { browser } = app.connection;
    const events: TraceEvent[] = [];
    const off = browser.on<{ value: TraceEvent[] }>('Tracing.dataCollected', ({ value }) => {
      events.push(...value);
    });
    const whole = new Promise<void>(done => {
      const stop = browser.on('Tracing.tracingComplete', () => {
        stop();
        off();
        done();
      });
    });
    const includedCategories = ['toplevel', 'blink.user_timing'];
    await browser.send('Tracing.start', {
      transferMode: 'ReportEvents',
      traceConfig: { includedCategories, excludedCategories: ['*'] },
    });
    Object.assign(globalThis, { traced: { events, whole } });
  });
  await app.ui(`void performance.mark('here')`);
  await act();
  return app.inside(async ({ app }) => {
    const { events, whole } = traced;
    await app.connection.browser.send('Tracing.end');
    await whole;
    const { pid, tid } = events.find(({ name }) => name === 'here')!;
    const isTask = (event: TraceEvent) =>
      event.pid === pid && event.tid === tid && event.name === 'ThreadControllerImpl::RunTask';
    return events.filter(isTask).map(({ tdur = 0 }) => tdur / 1000);
  });
};
declare const traced: { events: TraceEvent[]; whole: Promise<void> };

const TIMES = 5;

/** On a busy machine the same work takes longer: the calmest of several times counts. */
export const calmest = async (longest: () => Promise<number[]>): Promise<number[]> => {
  const times: number[][] = [];
  for (let time = 0; time < TIMES; time++) times.push(await longest());
  return times[0]!.map((_, at) => Math.min(...times.map(values => values[at]!)));
};
