/**
 * `JW_DEV_AUTOLOGIN=1`: logs in to the maker's server with the account that the developer has saved. A server that only
 * plays has one for everybody.
 */
import type { MainWindow } from '../../../shell/types.ts';
import { sleep } from '../core/clock.ts';
import { askAsPage } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { getPrefs, loadSecret } from '../core/store.ts';

const LOOKS = 50;
const LOOK_MS = 100;

const savedAccount = () => {
  const { savePw, savedEmail } = getPrefs();
  const password = savePw && savedEmail ? loadSecret() : '';
  return password ? { email: savedEmail, password } : null;
};

export const logIn = async (window: MainWindow) => {
  if (publicState().loggedIn) return;
  const saved = savedAccount();
  const account = saved ?? (await askAsPage('authConfig'))?.demo;
  if (!account) return;
  const { email, password } = account;
  // Nobody is there to answer the guide for newcomers, which would lie over every page.
  await window.run(`localStorage.setItem(${JSON.stringify(`jwSetupGuide:${email.toLowerCase()}`)}, '1')`);
  const keep = { saveEmail: saved !== null, savePw: saved !== null };
  const answer = await askAsPage('login', email, password, keep);
  if (!answer.ok) return console.error('JW_DEV_AUTOLOGIN:', answer.message);
  // Whoever comes next finds the page as its user would.
  for (let look = 0; look < LOOKS && (await window.run('S.view')) !== 'app'; look++) await sleep(LOOK_MS);
};
