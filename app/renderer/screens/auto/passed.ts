/** What it means that a product has passed: some of its sizes leave as much as the user wants. */
import { type AutoItem, isGuessed, type Market } from '../../../contract/page.ts';
import { fmtNum } from '../../frame/format.ts';
import { S } from '../../frame/state.ts';
import { sizeKey } from '../../product/size-key.ts';
import { bareSize, MARKETS } from './net.ts';
import { isSoldOut } from './stock.ts';

const NAMES = { kream: 'KREAM', poizon: 'POIZON' };
const GUESSED = {
  kream: 'KREAM 같은 품번 여러 개 → 일반 모델로 계산(매칭 확인 필요)',
  poizon: 'POIZON 같은 품번 여러 개 → 일반 모델로 계산(매칭 확인 필요)',
};

/** All products are looked at several times a second. One that changes comes as a new one. */
const known = new WeakMap<AutoItem, boolean>();

/** It would pay, but the mall has none of it left. */
export function isGone(item: AutoItem): boolean {
  if (item.status !== 'pass' || !item.stock) return false;
  if (!known.has(item)) known.set(item, isSoldOut(item));
  return known.get(item)!;
}

/** Less than that is no profit to the user. */
const leastMargin = (market: Market) => S.fees?.settings[`${market}_rec_min_margin`] ?? 1;

/** The margin in the row is that of the lowest price: it may be too low where dearer sizes pay. */
export function isPartly({ status, stage2, profit }: AutoItem, least = leastMargin): boolean {
  const passed = MARKETS.filter(market => status === 'pass' && stage2?.[market]?.pass);
  return (
    passed.length > 0 &&
    passed.every(market => {
      const shown = profit?.[market];
      return typeof shown === 'number' && shown < least(market);
    })
  );
}

/** In small print under the state, and in full when the user points at it. */
export function whyPassed(item: AutoItem): { small: string; heed?: 'warn'; full: string[] } {
  if (isGone(item)) return { small: '지금은 품절', full: ['순수익 기준을 넘는 사이즈가 모두 품절이에요.'] };
  const all = new Set<string>();
  const lines = MARKETS.flatMap(market => {
    const paying = (item.stage2?.[market]?.sizes ?? []).filter(
      ({ profitable, in_stock }) => profitable && in_stock !== false,
    );
    const sizes = paying.map(({ size, label }) => bareSize(size ?? label ?? ''));
    for (const size of sizes) all.add(sizeKey(size));
    return sizes.length ? [`${NAMES[market]} ${sizes.join(', ')}`] : [];
  });
  if (!all.size) return { small: '', full: [] };
  const guessed = MARKETS.filter(market => item.stage2?.[market]?.pass && isGuessed(item, market));
  return {
    ...(guessed.length
      ? { small: '매칭 확인 필요', heed: 'warn' }
      : { small: `사이즈 ${fmtNum(all.size)}개` }),
    full: [
      ...guessed.map(market => GUESSED[market]),
      ...(isPartly(item)
        ? ['표의 순수익은 최저가 기준이에요. 아래 사이즈만 더 비싸게 팔려 기준을 넘어요.']
        : []),
      '설정한 판매량과 순수익 기준을 모두 넘는 사이즈예요.',
      ...lines,
    ],
  };
}
