/** How far the price list is stands beside its name in the menu, wherever the user is. */
import type { B2bView } from '../../../contract/page.ts';
import { $, api } from '../../frame/state.ts';

let b2bWasRunning = false;

/** A market may have ended it, or the user. */
const stoppedAt = ({ total, done, fail }: B2bView) =>
  done + fail < total ? `분석 멈춤 ${done}/${total}` : '';

export const endText = (view: B2bView) => {
  const { done, fail } = view;
  return stoppedAt(view) || `분석이 끝났어요. 품번 ${done}개 완료${fail ? `, ${fail}개 실패` : ''}.`;
};

export function b2bJob(view: B2bView): void {
  const { running, done, total } = view;
  const badge = $('b2bJob');
  if (running) badge.textContent = `분석 중 ${done}/${total}`;
  else if (!total) badge.textContent = '';
  else if (b2bWasRunning) {
    badge.textContent = stoppedAt(view) || '분석 완료';
    api.notify('B2B 도매 마진 분석', endText(view));
  }
  badge.hidden = !total || !badge.textContent;
  badge.className = `badge ${running ? 'run' : 'soft'}`;
  b2bWasRunning = running;
}

/** The user has come to see. */
export function clearJob(): void {
  if (b2bWasRunning) return;
  $('b2bJob').textContent = '';
  $('b2bJob').hidden = true;
}
