/**
 * `JW_PPROBE` names a folder. A file `command.json` that is put there is carried out in the running program, one command
 * after the other, and goes; what each has found stands in `answers.jsonl`, a line at a time, until one says `done`.
 */
import { appendFileSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from '../../contract/page/convert.ts';
import { sleep } from '../core/clock.ts';
import { publicState } from '../core/server-client.ts';
import { COMMANDS } from './commands/table.ts';
import type { Tools } from './tools.ts';

const POLL_MS = 1500;
const REASON = 500;
/** Such a file need not wait for a login. */
const BEFORE_LOGIN = /"pre"\s*:\s*true/;

const contentOf = (file: string) => {
  try {
    return readFileSync(file, 'utf8').replace(/^\uFEFF/, '');
  } catch {
    return null;
  }
};

const parsed = (text: string) => {
  try {
    return { said: JSON.parse(text) };
  } catch {
    return null;
  }
};

export const obeyFiles = async (tools: Tools) => {
  const folder = tools.value;
  const commandFile = join(folder, 'command.json');
  const answerFile = join(folder, 'answers.jsonl');
  const answer = (line: object) => appendFileSync(answerFile, `${JSON.stringify(line)}\n`);

  const carryOut = async (said: Record<string, unknown>) => {
    for (const [name, { fits, run }] of Object.entries(COMMANDS)) {
      if (!fits(said[name])) continue;
      const last = await run({ said, folder, answer, tools }, said[name] as never);
      if (isRecord(last)) answer(last);
    }
  };

  /** What can't be read may be half written: it gets until the next look. */
  let wasHalf = false;
  const look = async () => {
    const text = contentOf(commandFile);
    if (text === null || !(publicState().loggedIn || BEFORE_LOGIN.test(text))) return;
    const command = parsed(text);
    if (!command && !wasHalf) {
      wasHalf = true;
      return;
    }
    wasHalf = false;
    // In this order nobody takes the last file's answers for those of the new one.
    writeFileSync(answerFile, '');
    rmSync(commandFile);
    await carryOut(isRecord(command?.said) ? command.said : {}).catch(error =>
      answer({ err: String(error).slice(0, REASON) }),
    );
    answer({ done: true });
  };

  await mkdir(folder, { recursive: true });
  while (tools.window.alive) {
    await look().catch(tools.complain);
    await sleep(POLL_MS);
  }
};
