/** The line under the search: how it goes, and what came of it. */
import type { FinderItem, FinderRun, Result } from '../../../contract/page.ts';
import { won } from '../../frame/format.ts';
import { $ } from '../../frame/state.ts';
import { FD, inState, items, labelOf, priceOf } from './search.ts';

type Tone = 'ok' | 'warn' | 'bad' | 'run' | '';

/** Each text is translated by itself. */
export function say(texts: string | string[], tone: Tone = ''): void {
  const line = $('fdMsg');
  line.className = `msg ${tone}`.trim();
  line.replaceChildren(...[texts].flat());
  // Length serves both kinds of input: an empty string and an empty list each hide the line.
  line.hidden = !texts.length;
}

/** One that looks wrong is no bargain. */
function cheapest(): { item?: FinderItem; isFirst: boolean } {
  const all = items();
  // An offer without a trust mark qualifies too. If the first is marked warn and the second is
  // not, at is 1 and isFirst is false, which makes bestOffer add that cheaper marked ones are left
  // out.
  const at = all.findIndex(({ trust }) => trust?.level !== 'warn');
  if (at >= 0) return { item: all[at], isFirst: at === 0 };
  // With no such offer, the first of res.best stands in, unless there is no result or it carries
  // an error.
  return { item: FD.res?.error === undefined ? FD.res?.best[0] : undefined, isFirst: true };
}

function bestOffer(): string[] {
  const { item, isFirst } = cheapest();
  const price = item && priceOf(item);
  // A mall that rests or could not be read may have it all the same.
  const isAnswered = [...inState('done'), ...inState('empty')].length > 0;
  // Without a priced offer, "no match" is said only if at least one mall ended as done or empty;
  // otherwise this part stays out of the line.
  if (!item || !price) return isAnswered ? ['맞는 상품이 없어요'] : [];
  return [
    `최저가 ${labelOf(item.pf)} ${won(price)}`,
    ...(item.benefit ? [' ', '(예상할인가)'] : []),
    ...(isFirst ? [] : [' ', '(더 싼 주의 표시 상품은 빼고)']),
  ];
}

const namesOf = (malls: { label: string }[]) => malls.map(({ label }) => label).join(', ');

export function sayResult(reply: Result<FinderRun>): void {
  const { res } = FD;
  // A failed reply does not hide what was found: if FD.res has items, the summary below is still
  // given.
  if (!reply.ok && !res?.items) {
    say(reply.message || '찾지 못했어요.', 'bad');
    return;
  }
  const { sold_out = 0, odd = 0 } = res?.items ? res : {};
  const { ben, ms = 0, stopped } = reply;
  const [blocked, resting] = [inState('blocked'), inState('rest')];
  const parts: string[][] = [
    [`${items().length}개 찾음`],
    bestOffer(),
    sold_out ? [`품절 ${sold_out}개 제외`] : [],
    odd ? [`같은 모델보다 지나치게 싼 다른 상품 ${odd}개 제외`] : [],
    ben
      ? [`예상할인가 ${ben.ok}/${ben.total}개 확인`, ...(ben.busy ? ['(자동 소싱 중이라 일부 건너뜀)'] : [])]
      : [],
    ms > 0 ? [`${Math.round(ms / 1000)}초`] : [],
    blocked.length ? [`확인 필요: ${namesOf(blocked)}`] : [],
    resting.length ? [`잠시 쉼(10분에 6번까지): ${namesOf(resting)}`] : [],
  ].filter(part => part.length);
  // The dot goes between parts, not inside one: [['3개 찾음'], ['12초']] becomes '3개 찾음', ' · ',
  // '12초'.
  const texts = parts.flatMap((part, at) => [...(at ? [' · '] : []), ...part]);
  say([...(stopped ? ['중지했어요.', ' '] : []), ...texts], items().length ? 'ok' : '');
}
