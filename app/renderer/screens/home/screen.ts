/** The first page after the login: what to do next, what may pay today, and what the markets want. */
import { refreshHealth } from '../../frame/health.ts';
import { toast } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, atLogout } from '../../frame/state.ts';
import { loadAds } from '../banner/rotation.ts';
import { bindFirstSteps, showFirstSteps } from './first-steps.ts';
import { forgetProfits, loadProfitTop } from './profits.ts';
import { renderHome } from './rankings.ts';

export const home: Screen = {
  bind() {
    bindFirstSteps();
    renderHome(null);
    api.onHome(renderHome);
    atLogout(forgetProfits);
    $('homeReload').addEventListener('click', () => {
      refreshHealth();
      showFirstSteps();
      loadHome(true);
    });
  },
  enter() {
    showFirstSteps();
    loadHome(false);
  },
};

/** The core renews what it has; a forced reload may come too soon after the last one. */
async function loadHome(force: boolean): Promise<void> {
  loadAds();
  loadProfitTop();
  const data = await api.home(force);
  if (!data) return;
  renderHome(data);
  if (data.wait) toast(`방금 읽었어요. ${data.wait}분 뒤에 다시 새로고침할 수 있어요.`);
}
