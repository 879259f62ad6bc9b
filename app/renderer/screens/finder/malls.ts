/** The chosen malls, each with how its search goes; and the line that folds them away. */
import type { FinderState } from '../../../contract/page.ts';
import { between } from '../../frame/format.ts';
import { recall, remember } from '../../frame/memory.ts';
import { groupOf, placeOf } from '../../frame/platforms.ts';
import { $, el } from '../../frame/state.ts';
import { chosen, FD, inState } from './search.ts';

const FOLD_KEY = 'jw.finder.fold';

/**
 * The text is what a chip shows beside the mall's label. It is empty for done, because chipOf puts
 * the number of finds there.
 */
const SAYS: Record<FinderState, [text: string, tone: string]> = {
  wait: ['대기', ''],
  reading: ['찾는 중…', 'run'],
  done: ['', 'ok'],
  empty: ['없음', 'off'],
  blocked: ['확인 필요', 'bad'],
  fail: ['못 읽음', 'warn'],
  rest: ['잠시 쉼', 'off'],
};
/**
 * States without an entry here get an empty title in chipOf.
 */
const TIPS: Partial<Record<FinderState, string>> = {
  blocked:
    '접근 제한·보안 확인 화면이 보여 멈췄어요(우회하지 않아요). 그 소싱 플랫폼 화면에서 직접 확인해 주세요.',
  fail: '검색 결과 화면을 읽지 못했어요. 잠시 뒤 다시 찾아 주세요.',
  rest: '이 소싱 플랫폼은 최근 10분 동안 여러 번 열어서 이번에는 쉬어요(계정·접속 보호). 잠시 뒤 다시 찾아 주세요.',
};

export function paintMalls(): void {
  const malls = chosen();
  $('fdPickN').textContent = `${malls.length}/${FD.malls.length}`;
  // Within a group the malls keep the order of chosen(); the groups themselves go by placeOf,
  // smallest first.
  const groups = [...Map.groupBy(malls, groupOf)].sort(([one], [two]) => placeOf(one) - placeOf(two));
  $('fdMalls').replaceChildren(
    ...groups.flatMap(([group, members]) => {
      const row = el('div');
      row.append(...members.map(chipOf));
      return [el('b', '', group), row];
    }),
  );
  paintFold();
}

function chipOf({ id, label }: { id: string; label: string }): HTMLElement {
  const known = FD.state.get(id);
  // A mall that has no entry in FD.state shows its label with no text beside it, in the tone none.
  const [text, tone] = known ? SAYS[known.state] : ['', 'none'];
  const chip = el('span', `tag ${tone}`.trim());
  chip.dataset.mall = id;
  chip.title = (known && TIPS[known.state]) ?? '';
  // With state done and n 12 this reads 12개; with state empty it reads 없음.
  chip.append(el('span', '', label), ' ', el('span', 'n', known?.state === 'done' ? `${known.n}개` : text));
  return chip;
}

// ---- folded away --------------------------------------------------------------------------------------------

let isFolded = recall(FOLD_KEY) === '1';

export function turnFold(): void {
  isFolded = !isFolded;
  // Stored as '1' or '0'; at the next start anything but '1' leaves the list open.
  remember(FOLD_KEY, isFolded ? '1' : '0');
  paintFold();
}

function paintFold(): void {
  $('fdMalls').hidden = isFolded;
  $('fdFold').ariaExpanded = String(!isFolded);
  $('fdFoldTxt').textContent = isFolded ? '선택한 플랫폼 펴기' : '선택한 플랫폼 접기';
  const found = inState('done').length;
  // A count of zero is left out: 5 chosen and none found gives just 5곳 고름. The summary is filled
  // even while it is hidden, so it is current as soon as the list is folded.
  const texts = [`${chosen().length}곳 고름`, ...(found ? [`${found}곳 찾음`] : [])];
  $('fdFoldSum').hidden = !isFolded;
  $('fdFoldSum').replaceChildren(...between(texts, ' · '));
}
