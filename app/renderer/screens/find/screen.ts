/** Help for those who have forgotten their e-mail address or their password. */
import { showMsg } from '../../frame/messages.ts';
import { showView } from '../../frame/navigation.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';

/** The view must be there before its field can take the focus. */
const FOCUS_MS = 50;

/**
 * Surrounding blanks are dropped, so a field of nothing but spaces counts as empty in the checks
 * below.
 */
const typed = (id: string) => $<HTMLInputElement>(id).value.trim();

export const find: Screen = {
  bind() {
    $('toFindId').addEventListener('click', () => open('findName'));
    $('toFindPw').addEventListener('click', () => {
      // What was typed at login is carried over and need not be typed again; an empty login field
      // empties this one too.
      $<HTMLInputElement>('resetEmail').value = typed('loginEmail');
      open('resetEmail');
    });
    for (const [form, send] of [
      ['findIdForm', findId],
      ['resetForm', resetPassword],
    ] as const) {
      $(form).addEventListener('submit', event => {
        // The browser's own submit would load a page and end this one; the input goes out through
        // api instead.
        event.preventDefault();
        send();
      });
    }
  },
};

function open(fieldId: string): void {
  // Both forms share the one view, so both message lines are called without a text, whichever of
  // the two links was used.
  showMsg('findIdMsg');
  showMsg('resetMsg');
  showView('find');
  setTimeout(() => $(fieldId).focus(), FOCUS_MS);
}

async function findId(): Promise<void> {
  const [name, phone] = [typed('findName'), typed('findPhone')];
  if (!name || !phone) {
    showMsg('findIdMsg', '이름과 휴대폰 번호를 입력해 주세요.', 'bad');
    return;
  }
  const reply = await whileBusy('findIdButton', api.findId(name, phone));
  // On failure the reply's own message comes first; the general sentence stands in when that is
  // missing or empty.
  if (reply.ok) showMsg('findIdMsg', `가입한 아이디: ${reply.email}`, 'ok');
  else showMsg('findIdMsg', reply.message || '확인하지 못했어요.', 'bad');
}

async function resetPassword(): Promise<void> {
  const email = typed('resetEmail');
  if (!email) {
    showMsg('resetMsg', '가입한 이메일을 입력해 주세요.', 'bad');
    return;
  }
  const reply = await whileBusy('resetButton', api.resetPassword(email));
  if (reply.ok) {
    showMsg('resetMsg', '비밀번호 재설정 메일을 보냈어요. 메일함(스팸함 포함)을 확인해 주세요.', 'ok');
  } else {
    showMsg('resetMsg', reply.message || '보내지 못했어요.', 'bad');
  }
}
