/** What the books are busy with stands beside their name in the menu, wherever the user is. */
import { $, api } from '../../frame/state.ts';

type Job = 'match' | 'ord';
interface State {
  state: 'run' | 'done' | 'fail';
  text: string;
}

const ERP_JOB = new Map<Job, State>();
const ORDER: Job[] = ['match', 'ord'];
const LOOKS = { run: 'run', done: 'soft', fail: 'bad' };

function paint(): void {
  const running = ORDER.find(job => ERP_JOB.get(job)?.state === 'run');
  const shown = ERP_JOB.get(running ?? ORDER.find(job => ERP_JOB.has(job))!);
  const label = $('erpJob');
  label.hidden = !shown;
  label.textContent = shown?.text ?? '';
  label.className = `badge ${LOOKS[shown?.state ?? 'done']}`;
}

export function erpJob(job: Job, state: State['state'], text: string, notice = ''): void {
  ERP_JOB.set(job, { state, text });
  paint();
  if (notice && state !== 'run') api.notify('리셀 ERP', notice);
}

/** Nothing came of it. */
export function endJob(job: Job): void {
  ERP_JOB.delete(job);
  paint();
}

/** The user has come to see. */
export function clearJobs(): void {
  for (const [job, { state }] of ERP_JOB) if (state !== 'run') ERP_JOB.delete(job);
  paint();
}
