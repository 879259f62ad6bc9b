/** The dialog that shows the terms of use or the privacy policy. */
import { showDialog } from '../../frame/dialog.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, el } from '../../frame/state.ts';
import { linesOf } from '../../i18n/words.ts';
import { CHAT_MARK } from './texts.ts';

export const legal: Screen = {
  bind: () => $('legalOk').addEventListener('click', () => showDialog('legal', false)),
};

export function showLegal(kind: string): void {
  if (!$('legal')) return;
  const document = kind === 'privacy' ? 'privacy' : 'terms';
  const text = globalThis.JW_LEGAL?.[document] || '문서를 불러오지 못했어요.';
  const version = globalThis.JW_LEGAL?.version;

  $('legalTitle').textContent = document === 'privacy' ? '개인정보처리방침' : '이용약관';
  $('legalText').replaceChildren(...paint(text));
  $('legalVersion').textContent = version ? `문서 버전 ${version}` : '';
  showDialog('legal', true);
  $('legalText').scrollTop = 0;
  $('legalText').focus();
}

function paint(text: string): (Node | string)[] {
  const [first, ...rest] = text.split(CHAT_MARK).map(linesOf);
  return [...first!, ...rest.flatMap(lines => [chatButton(), ...lines])];
}

function chatButton(): HTMLElement {
  const button = el('button', 'btn sm');
  button.type = 'button';
  button.title = '카카오톡 1:1 상담 열기';
  button.dataset.help = 'kakaoPartner';
  const mark = el('i', 'i i-chat');
  mark.ariaHidden = 'true';
  button.append(mark, '1:1 상담');
  return button;
}
