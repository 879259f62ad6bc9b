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
  return linesOf(text).flatMap((line, at, lines) => {
    const isHeading = !lines[at - 1]?.trim() && lines[at + 1]?.trim();
    if (isHeading) return [el('b', '', line)];
    const [first, ...rest] = line.split(CHAT_MARK);
    return [first!, ...rest.flatMap(part => [chatButton(), part])];
  });
}

function chatButton(): HTMLElement {
  const button = el('button', 'btn sm');
  button.type = 'button';
  button.title = '카카오톡 1:1 상담 열기';
  button.dataset.help = 'kakaoPartner';
  const mark = el('i', 'i way-kakao');
  mark.ariaHidden = 'true';
  button.append(mark, '1:1 상담');
  return button;
}
