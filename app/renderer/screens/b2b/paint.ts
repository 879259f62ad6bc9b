/** Everything that the screen shows of a price list besides its lines. */
import type { B2bView } from '../../../contract/page.ts';
import { type CashCell, ebCash } from '../../frame/cash-table.ts';
import { fmtNum, won } from '../../frame/format.ts';
import { showMsg } from '../../frame/messages.ts';
import { percent } from '../../frame/runs.ts';
import { $ } from '../../frame/state.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import { B2 } from './state.ts';
import { paintTable } from './table.ts';

/**
 * Everything here is set from the view alone, so painting the same view twice changes nothing and
 * no button keeps a state of its own.
 */
function paintButtons({ running, stopping, total, done, fail, profit, items, bad }: B2bView): void {
  const button = (id: string) => $<HTMLButtonElement>(id);
  // A list with failures isn't over, so the start button stays usable for another try. With total
  // 10, done 8 and fail 2 the count is full, but fail keeps isOver false; with done 10 and fail 0
  // it is true.
  const isOver = done + fail >= total && !fail;
  button('b2Pick').disabled = running;
  button('b2Start').disabled = running || !items.length || isOver;
  const goesOn = done || fail ? '이어서 조회' : '조회 시작';
  // The label looks at done alone: 10 of 10 done reads '조회 완료', 8 done and 2 failed reads '이어서
  // 조회'. An empty list has total 0 and falls through to '조회 시작'.
  button('b2Start').textContent = total && done >= total ? '조회 완료' : goesOn;
  button('b2Again').hidden = running || !profit;
  button('b2Again').textContent = `수익 품번 다시 확인 (${fmtNum(profit)})`;
  button('b2Stop').hidden = !running;
  button('b2Stop').disabled = stopping;
  // One finished model is enough to save, even in the middle of a run; a list with nothing but
  // failures has nothing to save.
  button('b2Xlsx').disabled = !done;
  // A file whose lines were all unreadable has no items but does have bad lines, and those can be
  // cleared as well.
  button('b2Clear').disabled = running || !(items.length || bad.length);
}

function paintProgress({ total, done, fail, items, stopping }: B2bView): void {
  $('b2Prog').hidden = !items.length;
  // Failed models count as handled, so the bar agrees with the text below it: done 3 and fail 1 of
  // 8 is told as 4 / 8 in both.
  $('b2Bar').style.setProperty('--v', String(percent({ done: done + fail, total }) / 100));
  // Between two models, or after the run, no item has the status 'run' and this part of the text
  // is left out.
  const now = items.find(({ status }) => status === 'run');
  const told = [`${fmtNum(done + fail)} / ${fmtNum(total)} 품번${fail ? ` (실패 ${fmtNum(fail)})` : ''}`];
  if (now) told.push(`지금: ${now.model}`);
  if (stopping) told.push('멈추는 중…');
  $('b2ProgTxt').textContent = told.join(' · ');
}

/** Lines without a size are not in their model's own sums. */
function expected({ items }: B2bView) {
  const judged = items.filter(({ done }) => done);
  // The loose != null drops undefined as well as null but keeps a net of 0, whose cost still has
  // to count in the rate.
  const free = judged.flatMap(({ lines }) => lines.filter(({ size, best_net }) => !size && best_net != null));
  let [profit, cost] = [0, 0];
  for (const { lot_net, lot_cost } of judged) {
    profit += lot_net ?? 0;
    cost += lot_cost ?? 0;
  }
  // best_net and price are for one piece, unlike the lot sums above, so both are multiplied here.
  // A net of 5,000 at a price of 40,000 with qty 3 adds 15,000 to profit and 120,000 to cost. A
  // line with no best_net adds to neither, so it doesn't pull the rate down.
  for (const { best_net, price, qty } of free) {
    profit += best_net! * qty;
    cost += price * qty;
  }
  // isKnown tells "nothing judged yet" from a real sum of 0: the first is painted as a dash, the
  // second as an amount.
  return { profit, cost, isKnown: judged.length > 0, hasFree: free.length > 0 };
}

function paintSum(view: B2bView): void {
  const { items, total, done, fail } = view;
  $('b2Sum').hidden = !items.length;
  // The box is already hidden at this point, so the old cells may stay in it until the next list
  // is painted.
  if (!items.length) return;
  const lines = items.flatMap(item => item.lines);
  // These sums take in the lines of all models, read or not, while the profit covers judged ones
  // only. Two pieces at 50,000 and one at 30,000 give 3 pieces and 130,000.
  const [pieces, price] = lines.reduce(
    ([pieces, all], { qty, price }) => [pieces + qty, all + price * qty],
    [0, 0],
  );
  const { profit, cost, isKnown, hasFree } = expected(view);
  // The rate is rounded to one decimal: a profit of 12,345 on a cost of 100,000 gives 123.45,
  // rounded to 123, shown as 12.3%. A cost of 0 would divide by zero, so a dash stands there
  // instead.
  const cells: CashCell[] = [
    {
      group: '도매',
      label: '품번',
      value: `${fmtNum(total)}개(완료 ${fmtNum(done)}${fail ? ` · 실패 ${fmtNum(fail)}` : ''})`,
    },
    { group: '도매', label: '총 수량', value: `${fmtNum(pieces)}개` },
    { group: '도매', label: '총 도매 금액', value: won(price), mark: 'main' },
    {
      group: '결과',
      label: hasFree
        ? '예상 총 순수익(완료분 · 사이즈 비운 줄은 가장 좋은 사이즈 기준)'
        : '예상 총 순수익(완료분)',
      value: isKnown ? signedWon(profit) : '—',
      mark: isKnown ? `total ${toneOf(profit)}` : 'total',
    },
    {
      group: '결과',
      label: '수익률',
      value: cost ? `${fmtNum(Math.round((profit / cost) * 1000) / 10)}%` : '—',
    },
  ];
  ebCash($('b2Sum'), cells);
}

/**
 * Redraws the whole screen from B2.st, so that must be set first; until a view has come, nothing
 * is touched.
 */
export function paintB2(): void {
  const view = B2.st;
  if (!view) return;
  $('b2None').hidden = view.total > 0 || view.bad.length > 0;
  paintButtons(view);
  paintProgress(view);
  paintSum(view);
  paintTable(view);
  // The note comes last and goes to the same message box that the screen's own messages use, so it
  // is told again with each repaint for as long as the view carries it.
  if (view.note) showMsg('b2Msg', view.note, 'warn');
}
