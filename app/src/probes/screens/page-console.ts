/** What the program's own page complains of while probes walk through it. */
import type { MainWindow } from '../../../../shell/types.ts';

export interface Complaint {
  /** What the probe was at. */
  step: string;
  level: string;
  message: string;
  /** File and line. */
  at: string;
}

interface Frame {
  url: string;
  lineNumber: number;
}
/**
 * The console hands over simple values in `value`, while objects and functions come with a
 * `description` only.
 */
interface Said {
  type: string;
  args: { value?: unknown; description?: string }[];
  stackTrace?: { callFrames: Frame[] };
}
interface Thrown {
  exceptionDetails: { text: string; exception?: { description?: string }; url?: string; lineNumber: number };
}
interface Logged {
  entry: { level: string; text: string; url?: string; lineNumber?: number };
}

const MOST = 300;

const placeOf = (url = '', line = 0) => `${url.split('/').at(-1)}:${line + 1}`;

/** Fills the given list; `step` says what the probe is at. */
export const hearComplaints = async (window: MainWindow, step: () => string) => {
  const heard: Complaint[] = [];
  const note = (level: string, message: string, url?: string, line?: number) => {
    // Console calls of other types, such as `log` and `info`, end here. The protocol's name for
    // `console.warn` is `warning`, so one test fits all three sources.
    if (level !== 'warning' && level !== 'error') return;
    heard.push({ step: step(), level, message: message.slice(0, MOST), at: placeOf(url, line) });
  };
  const page = await window.protocol();
  const offs = [
    page.on<Said>('Runtime.consoleAPICalled', ({ type, args, stackTrace }) => {
      // `??` keeps 0, false and an empty text as they were logged; only null and undefined go on
      // to the description, and without one to nothing.
      const text = args.map(({ value, description }) => String(value ?? description ?? '')).join(' ');
      // The first frame is the place that called the console. Without a stack `frame` is
      // undefined, and the complaint is kept without its place.
      const [frame] = stackTrace?.callFrames ?? [];
      note(type, text, frame?.url, frame?.lineNumber);
    }),
    page.on<Thrown>('Runtime.exceptionThrown', ({ exceptionDetails: { text, exception, url, lineNumber } }) =>
      note('error', exception?.description ?? text, url, lineNumber),
    ),
    page.on<Logged>('Log.entryAdded', ({ entry: { level, text, url, lineNumber } }) =>
      note(level, text, url, lineNumber),
    ),
  ];
  // The listeners are in place before this, because turning the log on also sends the entries
  // gathered until then.
  await page.send('Log.enable');
  // This only takes the listeners off; `heard` stays with the caller and can still be read.
  const stop = () => {
    for (const off of offs) off();
  };
  return { heard, stop };
};
