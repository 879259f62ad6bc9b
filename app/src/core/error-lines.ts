/** The last lines of the console's error output, for problem reports, without what could tell who the user is. */
import { today } from './clock.ts';

const LINES = 30;
const LENGTH = 300;
/** More than this is never looked at: the patterns below take their time on texts without blanks. */
const READ = 4000;

/** Korean numbers, of mobiles and others, however their parts are set apart. */
const PHONE = /(?<!\d)(?:\+?82[-. ]?\(?0?\)?|\(?0)\d{1,2}\)?[-. ]?\d{3,4}[-. ]?\d{4}(?!\d)/g;

export const recentErrors: string[] = [];

const textOf = (value: unknown) => {
  if (value instanceof Error) return value.message;
  return typeof value === 'string' ? value : JSON.stringify(value);
};

const cleaned = (text: string) =>
  text
    .slice(0, READ)
    .replaceAll(/(https?:\/\/[^\s?#]+)[?#]\S*/g, '$1')
    .replaceAll(/[\w.+-]+@[\w-]+(\.[\w-]+)+/g, '(e-mail)')
    .replaceAll(PHONE, '(phone)')
    .slice(0, LENGTH);

const remember = (values: unknown[]) => {
  const time = today().toTimeString().slice(0, 8);
  recentErrors.push(`${time} ${cleaned(values.map(textOf).join(' '))}`);
  if (recentErrors.length > LINES) recentErrors.shift();
};

/** From now on; the console itself shows everything as it is. */
export const keepErrorLines = () => {
  const write = console.error;
  console.error = (...values: unknown[]) => {
    try {
      remember(values);
    } catch {
      // What can't be made a text is only missing here.
    }
    write.apply(console, values);
  };
};
