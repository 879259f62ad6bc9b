/** In which order the products stand: the best first, or as they came. */
import type { AutoItem, AutoRank } from '../../../contract/page.ts';
import { fmtNum } from '../../frame/format.ts';
import { recall, remember } from '../../frame/memory.ts';
import { $ } from '../../frame/state.ts';
import { signedWon } from '../../product/amounts.ts';

type Order = 'rank' | 'seen';

const KEPT_AS = 'autoSort';
let order: Order = recall(KEPT_AS) === 'seen' ? 'seen' : 'rank';

const rankOf = ({ rk }: AutoItem) => rk?.rank ?? Number.POSITIVE_INFINITY;

/** Products without a rank come last, in the order in which they came. */
export const inOrder = (items: AutoItem[]): AutoItem[] =>
  order === 'seen'
    ? items
    : items.sort((one, other) => (rankOf(one) === rankOf(other) ? 0 : rankOf(one) - rankOf(other)));

export function bindOrder(changed: () => void): void {
  const buttons = [...$('autoSort').querySelectorAll('button')];
  const mark = () => {
    for (const button of buttons) button.ariaPressed = String(button.dataset.order === order);
  };
  for (const button of buttons) {
    button.addEventListener('click', () => {
      order = button.dataset.order as Order;
      remember(KEPT_AS, order);
      mark();
      changed();
    });
  }
  mark();
}

const BASIS: Record<string, string> = {
  size: '사이즈별 마진·거래량',
  size_net: '사이즈별 마진·상품 거래량',
  item: '상품 평균 마진·거래량',
};
const NAMES: Record<string, string> = { kream: 'KREAM', poizon: 'POIZON' };

/** The rank, and where the product pays best. */
export function rankText({ rank, tier, tops: [best] }: AutoRank): string {
  const notes = [`수익 순위 ${rank}위`];
  if (best) {
    const place = [NAMES[best.platform] ?? best.platform, best.size, signedWon(best.net)];
    notes[0] += ` — ${place.filter(Boolean).join(' ')}`;
    if (best.vol) notes.push(`30일 약 ${fmtNum(best.vol)}건`);
  }
  const text = notes.join(' · ');
  return BASIS[tier] ? `${text} (${BASIS[tier]} 기준)` : text;
}
