import { begin, powershell } from './powershell.ts';
import type { Off } from './types.ts';

/** `suspend` leaves the screen free to go dark, `sleep` does not. */
export type AwakeKind = 'sleep' | 'suspend';

/** The flags of Windows: "until I say otherwise", the system, the screen. */
const WINDOWS_FLAGS = { suspend: 0x80000001, sleep: 0x80000003 };
const WINDOWS_HOLD = `
  $call = Add-Type -PassThru -Name Awake -Namespace Shell -MemberDefinition '
    [System.Runtime.InteropServices.DllImport("kernel32.dll")]
    public static extern uint SetThreadExecutionState(uint flags);'
  [void]$call::SetThreadExecutionState([uint32]$env:AWAKE_FLAGS)
  Wait-Process -Id $env:AWAKE_FOR`;

const LINUX_LOCKS = { suspend: 'sleep', sleep: 'sleep:idle' };

/** A small process that holds the computer awake for as long as it lives. It ends with ours, whatever ends that. */
const hold = (kind: AwakeKind, name: string): Off => {
  const call =
    process.platform === 'win32'
      ? powershell(WINDOWS_HOLD, { AWAKE_FLAGS: String(WINDOWS_FLAGS[kind]), AWAKE_FOR: String(process.pid) })
      : {
          file: 'systemd-inhibit',
          args: [`--what=${LINUX_LOCKS[kind]}`, `--who=${name}`, '--why=작업 중', '--mode=block', 'cat'],
          options: {},
        };
  const holder = begin(call, ['pipe', 'ignore', 'ignore']);
  // Without such a service the computer sleeps when it wants to.
  if (!holder) return () => {};
  holder.stdin!.on('error', () => {});
  holder.unref();
  return () => {
    holder.stdin!.end();
    if (process.platform === 'win32') holder.kill();
  };
};

/** However many ask for it, one process for each kind is enough. */
export class Awake {
  readonly #name: string;
  readonly #held = new Map<AwakeKind, { users: number; release: Off }>();

  constructor(name: string) {
    this.#name = name;
  }

  keep(kind: AwakeKind): Off {
    const held = this.#held.get(kind) ?? { users: 0, release: hold(kind, this.#name) };
    this.#held.set(kind, held);
    held.users++;
    let released = false;
    return () => {
      if (released) return;
      released = true;
      if (--held.users) return;
      this.#held.delete(kind);
      held.release();
    };
  }
}
