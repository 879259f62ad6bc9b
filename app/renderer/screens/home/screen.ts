/** The first page after the login: what to do next, what may pay today, and what the markets want. */
import { fmtTime } from '../../frame/format.ts';
import { refreshHealth } from '../../frame/health.ts';
import { toast } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { bindBanner } from './banner.ts';
import { bindFirstSteps, showFirstSteps } from './first-steps.ts';

/** An answer that comes at once would leave no sign of having been asked for. */
const LEAST_BUSY_MS = 400;

export const home: Screen = {
  bind() {
    bindBanner();
    bindFirstSteps();
    $('homeReload').addEventListener('click', reload);
  },
  enter() {
    showFirstSteps();
    loadHome(false);
  },
};

async function reload(): Promise<void> {
  $('homeRead').textContent = '읽는 중…';
  const sign = new Promise(done => setTimeout(done, LEAST_BUSY_MS));
  await whileBusy('homeReload', Promise.all([refreshHealth(), showFirstSteps(), loadHome(true), sign]));
  $('homeRead').textContent = `마지막 확인 ${fmtTime(Date.now())}`;
}

/** The core renews what it has; a forced reload may come too soon after the last one. */
async function loadHome(force: boolean): Promise<void> {
  const data = await api.home(force);
  if (data?.wait) toast(`방금 읽었어요. ${data.wait}분 뒤에 다시 새로고침할 수 있어요.`);
}
