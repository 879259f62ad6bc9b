// Starts the program named on the command line as soon as the process that started this one has ended: until then
// that one holds the user's data.
import { spawn } from 'node:child_process';

process.stdin.resume().on('close', () => {
  spawn(process.argv[2] ?? '', { detached: true, stdio: 'ignore' }).unref();
});
