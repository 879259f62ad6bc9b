/** Logging in and out. */
import type { AppState, AuthState } from '../../../contract/page.ts';
import { CODES } from '../../../contract/server.ts';
import { closeDialogs } from '../../frame/dialog.ts';
import { refreshHealth } from '../../frame/health.ts';
import { showMsg } from '../../frame/messages.ts';
import { focusForm, go, showView } from '../../frame/navigation.ts';
import { emptyFields, emptyPasswords } from '../../frame/password.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, S } from '../../frame/state.ts';
import { userIs } from '../../frame/user.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { askWhatIsDue } from '../account/questions.ts';
import { renderTg } from '../settings/telegram.ts';
import { vfOpen } from '../verify/screen.ts';
import { bindIntro } from './intro.ts';
import { bindPassword, emptyPassword, markSaved, setPassword, typedPassword } from './password-field.ts';

const NOTICES: Record<NonNullable<AuthState['notice']>, string> = {
  revoked:
    '다른 기기에서 로그인되어 이 기기는 로그아웃되었어요. 한 계정은 한 대의 기기에서만 쓸 수 있어요. 이 기기에서 계속 쓰려면 다시 로그인해 주세요. (다시 로그인하면 다른 기기가 로그아웃돼요.)',
  ended: '로그인이 만료되어 로그아웃되었어요. 계속 쓰려면 다시 로그인해 주세요.',
};

const email = () => $<HTMLInputElement>('loginEmail');
const saveEmail = () => $<HTMLInputElement>('saveEmail');
const savePw = () => $<HTMLInputElement>('savePw');

export const login: Screen = {
  bind() {
    $('loginForm').addEventListener('submit', event => {
      event.preventDefault();
      doLogin();
    });
    bindPassword();
    bindTicks();
    bindOtherViews();
    bindIntro();
    $('logout').addEventListener('click', () => api.logout());
    api.onAuth(renderAuth);
  },

  start({ auth, prefs }) {
    fillForm(prefs);
    renderAuth(auth);
    offerDemo();
  },
};

// ---- the form ---------------------------------------------------------------------------------------------

/** With what is saved, and nothing else. */
function fillForm({ savedEmail, savePw: savesPw, hasSavedPw }: AppState['prefs']): void {
  S.savedEmail = savedEmail;
  S.hasSavedPw = savesPw && hasSavedPw;
  email().value = savedEmail;
  saveEmail().checked = savedEmail !== '';
  savePw().checked = savesPw;
  if (S.hasSavedPw) markSaved();
  else emptyPassword();
}

function bindTicks(): void {
  savePw().addEventListener('change', () => {
    if (savePw().checked) saveEmail().checked = true;
  });
  saveEmail().addEventListener('change', () => {
    if (!saveEmail().checked) savePw().checked = false;
  });
}

/** The other account views lead back here, and share the picture beside their forms. */
function bindOtherViews(): void {
  for (const link of document.querySelectorAll('[data-to-login]')) {
    link.addEventListener('click', () => showView('login'));
  }
  const chart = $<HTMLTemplateElement>('fieldChart').content;
  for (const view of ['viewSignup', 'viewFind']) $(view).append(chart.cloneNode(true));
}

/** A server that only plays names an account to look around with. */
async function offerDemo(): Promise<void> {
  const demo = (await api.authConfig())?.demo;
  if (!demo) return;
  $('demoAccount').textContent = `${demo.email} · ${demo.password}`;
  $('demoFill').addEventListener('click', () => {
    email().value = demo.email;
    setPassword(demo.password);
    $('loginButton').focus();
  });
  $('demo').hidden = false;
}

async function doLogin(): Promise<void> {
  const address = email().value.trim();
  const typed = typedPassword();
  const savedWillDo = S.hasSavedPw && address === S.savedEmail;
  if (!address || !(typed || savedWillDo)) {
    showMsg('loginError', '이메일과 비밀번호를 입력해 주세요.');
    return;
  }

  const choices = { saveEmail: saveEmail().checked, savePw: savePw().checked, autoLogin: false };
  const reply = await whileBusy('loginButton', api.login(address, typed, choices));
  if (!reply?.ok) {
    showMsg('loginError', reply?.message || '로그인에 실패했어요.');
    if (reply?.code === CODES.emailNotVerified) vfOpen(address, typed);
    return;
  }
  emptyPassword();
}

let noticeStays = false;

/** News above the form, until the session changes or, if it `stays`, until the next login. */
export function showNotice(text: string, { tone = 'warn', stays = false } = {}): void {
  noticeStays = stays;
  const notice = $('loginNotice');
  notice.className = `box ${tone}`;
  notice.querySelector('i')!.className = `mark ${tone}`;
  notice.querySelector('span')!.textContent = text;
  notice.hidden = !text;
}

// ---- the session ------------------------------------------------------------------------------------------

function renderAuth(auth: AuthState): void {
  S.auth = auth;
  userIs(auth);
  if (auth.loggedIn) enterApp(auth);
  else leaveApp(auth);
}

function enterApp(auth: AuthState): void {
  showMsg('loginError');
  showNotice('');
  $('sideEmail').textContent = auth.email || '로그인됨';
  if (S.view !== 'app') {
    // Each account has a chat of its own. Later changes come from the settings.
    renderTg();
    showView('app');
    go('home');
    refreshHealth();
  }
  askWhatIsDue();
}

/** Nothing that the last user had open or typed stays; what he has saved serves for the next login. */
async function endSession(): Promise<void> {
  closeDialogs();
  emptyPasswords();
  emptyFields();
  const state = await api.state();
  if (!state || state.auth.loggedIn) return;
  fillForm(state.prefs);
  // The address that stood there may have gone.
  if (S.view === 'login') focusForm($('viewLogin'));
}

function leaveApp({ notice }: AuthState): void {
  if (S.view === 'app') endSession();
  S.sel = null;
  if (notice) showNotice(NOTICES[notice]);
  else if (!noticeStays) showNotice('');
  if (S.view !== 'signup') showView('login');
}
