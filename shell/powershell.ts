import { type ChildProcess, execFile, type StdioOptions, spawn } from 'node:child_process';
import type { Socket } from 'node:net';
import path from 'node:path';
import { promisify } from 'node:util';

const SILENT = ['-NoLogo', '-NoProfile', '-NonInteractive'];

const program = () => {
  const system = process.env.SystemRoot ?? 'C:\\Windows';
  return path.join(system, 'System32/WindowsPowerShell/v1.0/powershell.exe');
};

const call = (script: string, values: Record<string, string> = {}) => ({
  file: program(),
  args: [...SILENT, '-STA', '-Command', script],
  options: { env: { ...process.env, ...values }, windowsHide: true },
});

/**
 * A call of Windows' own PowerShell with a fixed script. What varies goes by environment: there it can't become
 * part of the script.
 */
export const powershell = (script: string, values: Record<string, string>) =>
  call(`$ErrorActionPreference='Stop';${script}`, values);

/**
 * A call that shows a window: hidden, its first one would be hidden, too. The packaged program has no console that could
 * flash. // unseen
 */
export const powershellWindow = (script: string, values: Record<string, string>) => {
  const { file, args, options } = powershell(script, values);
  return { file, args, options: { ...options, windowsHide: false } };
};

/** A call with a script file, whose parameters get these values: each is an argument of its own and stays a text. */
export const powershellFile = (script: string, values: Record<string, string>) => ({
  file: program(),
  args: [
    ...SILENT,
    ...['-ExecutionPolicy', 'Bypass', '-File', script],
    ...Object.entries(values).flatMap(([name, value]) => [`-${name}`, value]),
  ],
  options: { windowsHide: true },
});

interface Call {
  file: string;
  args: string[];
  options: { env?: NodeJS.ProcessEnv; windowsHide?: boolean };
}

/** What the call prints. Where an office forbids it, Node throws at once: here that is a failure like any other. */
export const answerOf = async ({ file, args, options }: Call): Promise<string> =>
  (await promisify(execFile)(file, args, options)).stdout;

/** The same for one that goes on; null where it could not even begin. */
export const begin = (
  { file, args, options }: Call,
  stdio: StdioOptions,
  complain: (error: Error) => void = () => {},
): ChildProcess | null => {
  try {
    return spawn(file, args, { ...options, stdio }).on('error', complain);
  } catch (error) {
    complain(error as Error);
    return null;
  }
};

const literal = (text: string) =>
  `([Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('${Buffer.from(text).toString('base64')}')))`;

/** Runs a script in which any text may stand as a value: as such it can't become part of the script. */
export type Order = (script: TemplateStringsArray, ...values: string[]) => void;

/** A PowerShell that stays for as long as the program does, for what is asked often: each start takes a second. */
export const standby = (complain: (message: string) => void): Order => {
  const shell = begin(call('-'), ['pipe', 'ignore', 'pipe'], error => complain(error.message));
  if (!shell) return () => {};
  const [input, errors] = [shell.stdin as Socket, shell.stderr as Socket];
  input.on('error', () => {});
  errors.setEncoding('utf8').on('data', complain);
  // It ends with the program, and keeps it from nothing.
  for (const held of [shell, input, errors]) held.unref();
  const order: Order = (script, ...values) => {
    const line = String.raw({ raw: script }, ...values.map(literal)).replace(/\s*\n\s*/g, ' ');
    input.write(`${line}\n`);
  };
  order`$ProgressPreference='SilentlyContinue'`;
  return order;
};
