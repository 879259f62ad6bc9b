/** Logging in and out. */
import type { AuthState } from '../../../contract/page.ts';
import { refreshHealth } from '../../frame/health.ts';
import { showMsg } from '../../frame/messages.ts';
import { go, showView } from '../../frame/navigation.ts';
import { decoratePassword } from '../../frame/password.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api, S } from '../../frame/state.ts';
import { tbPaintTg } from '../../frame/top-bar.ts';

/** Stands in the field for a saved password, which never reaches the page. */
const SAVED_MARK = '●●●●●●●●●●';

const NOTICES: Record<NonNullable<AuthState['notice']>, string> = {
  revoked:
    '다른 기기에서 로그인되어 이 기기는 로그아웃되었어요. 한 계정은 한 대의 기기에서만 쓸 수 있어요. 이 기기에서 계속 쓰려면 다시 로그인해 주세요. (다시 로그인하면 다른 기기가 로그아웃돼요.)',
};

const email = () => $<HTMLInputElement>('loginEmail');
const password = () => $<HTMLInputElement>('loginPw');
const saveEmail = () => $<HTMLInputElement>('saveEmail');
const savePw = () => $<HTMLInputElement>('savePw');

export const login: Screen = {
  bind() {
    $('loginForm').addEventListener('submit', event => {
      event.preventDefault();
      doLogin();
    });
    $('logout').addEventListener('click', () => api.logout());
    api.onAuth(renderAuth);
    bindFields();
  },

  start({ auth, prefs }) {
    email().value = S.savedEmail;
    saveEmail().checked = S.savedEmail !== '';
    savePw().checked = prefs.savePw;
    if (S.hasSavedPw) markSaved();
    renderAuth(auth);
  },
};

// ---- the form ---------------------------------------------------------------------------------------------

function bindFields(): void {
  const field = password();
  decoratePassword(field);
  field.addEventListener('input', () => {
    if (field.value !== SAVED_MARK) dropSavedMark();
  });
  field.addEventListener('focus', () => {
    if (isSaved()) field.select();
  });
  savePw().addEventListener('change', () => {
    if (savePw().checked) saveEmail().checked = true;
  });
  saveEmail().addEventListener('change', () => {
    if (!saveEmail().checked) savePw().checked = false;
  });
}

const isSaved = () => 'saved' in password().dataset;

function markSaved(): void {
  password().value = SAVED_MARK;
  password().dataset.saved = '';
  password().placeholder = '';
}

function dropSavedMark(): void {
  delete password().dataset.saved;
  password().placeholder = '비밀번호';
}

async function doLogin(): Promise<void> {
  const address = email().value.trim();
  const typed = isSaved() ? '' : password().value;
  const savedWillDo = S.hasSavedPw && address === S.savedEmail;
  if (!address || !(typed || savedWillDo)) {
    showMsg('loginError', '이메일과 비밀번호를 입력해 주세요.');
    return;
  }

  const choices = { saveEmail: saveEmail().checked, savePw: savePw().checked, autoLogin: false };
  setWaiting(true);
  const reply = await api.login(address, typed, choices);
  setWaiting(false);
  if (!reply?.ok) {
    showMsg('loginError', reply?.message || '로그인에 실패했어요.');
    return;
  }
  if (!(S.hasSavedPw && choices.savePw)) {
    password().value = '';
    dropSavedMark();
  }
  showMsg('loginError');
  showMsg('loginNotice');
}

function setWaiting(waiting: boolean): void {
  const button = $<HTMLButtonElement>('loginButton');
  button.disabled = waiting;
  button.textContent = waiting ? '로그인 중…' : '로그인';
}

// ---- the session ------------------------------------------------------------------------------------------

export function renderAuth(auth: AuthState): void {
  S.auth = auth;
  if (auth.loggedIn) enterApp(auth);
  else leaveApp(auth);
}

/** The bar's Telegram pill is filled at the first login; later changes come from the settings. */
let tgAsked = false;

function enterApp(auth: AuthState): void {
  $('sideEmail').textContent = auth.email || '로그인됨';
  if (!tgAsked) {
    tgAsked = true;
    api.tgStatus().then(status => status && tbPaintTg(status));
  }
  if (S.view === 'app') return;
  showView('app');
  go('home');
  refreshHealth();
}

function leaveApp({ notice }: AuthState): void {
  S.sel = null;
  showMsg('loginNotice', notice ? NOTICES[notice] : '');
  if (S.view !== 'signup') showView('login');
}
