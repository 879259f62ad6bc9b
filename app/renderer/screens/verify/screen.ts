/** The dialog that leads a new user through the verification of his e-mail address. */
import { CODES } from '../../../contract/server.ts';
import { VF_MAIL } from '../../../contract/web-mail.ts';
import { showDialog } from '../../frame/dialog.ts';
import { showMsg } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { emptyPassword } from '../login/password-field.ts';

/** Whom the open dialog is about: `mail` is where his mail is read, if that is known. */
let person: { email: string; pw: string; mail: string } | null = null;

/** The buttons that try to log in, and what each says while the address is not verified. Trying sends a new mail. */
const NOT_YET = {
  vfDone:
    '아직 인증이 확인되지 않았어요. 메일의 [인증 링크]를 누른 뒤 다시 눌러 주세요. (인증 메일을 한 번 더 보냈어요 — 스팸함도 확인해 주세요)',
  vfResend: '인증 메일을 다시 보냈어요. 메일함(스팸함 포함)의 새 메일에서 [인증 링크]를 눌러 주세요.',
};

export const verify: Screen = {
  bind() {
    $('vfClose').addEventListener('click', vfClose);
    $('vfMail').addEventListener('click', () => api.openMail(person?.mail));
    $('vfResend').addEventListener('click', () => vfTry('vfResend'));
    $('vfDone').addEventListener('click', () => vfTry('vfDone'));
  },
};

export function vfOpen(email: string, pw: string): void {
  const domain = email.slice(email.lastIndexOf('@') + 1).toLowerCase();
  person = { email, pw, mail: VF_MAIL[domain] ?? '' };
  $('vfEmail').textContent = email;
  $('vfMail').hidden = !person.mail;
  showMsg('vfNote');
  showDialog('verify', true);
}

function vfClose(): void {
  person = null;
  showDialog('verify', false);
}

async function vfTry(id: keyof typeof NOT_YET): Promise<void> {
  const { email, pw } = person!;
  if (!pw) {
    vfClose();
    $('loginPw').focus();
    showMsg('loginError', '비밀번호를 입력하고 [로그인]을 눌러 주세요.');
    return;
  }

  showMsg('vfNote', '확인하는 중…', 'run');
  const reply = await whileBusy(id, api.login(email, pw, {}));
  if (reply.ok) {
    vfClose();
    emptyPassword();
  } else if (reply.code === CODES.emailNotVerified) {
    showMsg('vfNote', NOT_YET[id], 'warn');
  } else {
    showMsg('vfNote', reply.message || '로그인에 실패했어요.', 'bad');
  }
}
