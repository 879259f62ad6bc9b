/** Deleting the account. */
import { rpDay } from '../../frame/date-range.ts';
import { jwDialog, showDialog } from '../../frame/dialog.ts';
import { showMsg } from '../../frame/messages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { linesOf } from '../../i18n/words.ts';

/** So long the maker takes no new account of somebody who left. */
const REJOIN_DAYS = 30;

const password = () => $<HTMLInputElement>('delPw');

export const account: Screen = {
  bind() {
    $('openDel').addEventListener('click', openDel);
    $('delCancel').addEventListener('click', closeDel);
    $('delForm').addEventListener('submit', event => {
      event.preventDefault();
      deleteAccount();
    });
  },
};

export const rejoinDay = (today: Date) =>
  rpDay(new Date(today.getFullYear(), today.getMonth(), today.getDate() + REJOIN_DAYS));

function openDel(): void {
  const text = `탈퇴하면 계정과 내 기록(소싱 목록·장부·설정 등)이 삭제되고 되돌릴 수 없어요.
법령상 보관해야 하는 주문 처리 기록은 남을 수 있어요.

탈퇴 후 30일 동안 재가입이 불가능 합니다. ${rejoinDay(new Date())} 이후 가입 가능`;
  $('delText').replaceChildren(...linesOf(text));
  showMsg('delMsg');
  password().value = '';
  showDialog('del', true);
  password().focus();
}

function closeDel(): void {
  showDialog('del', false);
  password().value = '';
}

async function deleteAccount(): Promise<void> {
  const typed = password().value;
  showMsg('delMsg', typed ? '' : '비밀번호를 입력해 주세요.');
  if (!typed) return;
  const reply = await whileBusy('delOk', api.deleteAccount(typed));
  if (!reply.ok) {
    showMsg('delMsg', reply.message || '탈퇴하지 못했어요. 잠시 뒤 다시 시도해 주세요.');
    return;
  }
  closeDel();
  jwDialog('탈퇴 완료', '회원 탈퇴가 끝났어요. 그동안 이용해 주셔서 감사합니다.');
}
