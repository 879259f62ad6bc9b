/** One change for all ticked lines, or their end. */
import type { LedgerItem } from '../../../contract/ledger.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { fmtNum, NO_AMOUNT } from '../../frame/format.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $ } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { changesMade, ebRemove, ebUpdate, groupDigits, isSale, NO_SALE } from './ledger-list.ts';
import { EB, ebInt, ebToday, isAmount } from './state.ts';

/**
 * The order matters: `wanted` takes the values apart by position, and `ebBulk` compares them with
 * `typed` by index.
 */
const FIELDS = ['ebBkStatus', 'ebBkPf', 'ebBkPrice', 'ebBkShip', 'ebBkDate'];
const AMOUNTS = ['ebBkPrice', 'ebBkShip'];
const field = (id: string) => $<HTMLInputElement>(id);

type Change = Partial<LedgerItem>;

export function bindBulk(reload: () => void): void {
  $('ebBulk').addEventListener('input', ebSelPaint);
  for (const id of AMOUNTS) groupDigits(id, ebSelPaint);
  $('ebBulk').addEventListener('submit', event => {
    event.preventDefault();
    ebBulk(reload);
  });
  $('ebBkDel').addEventListener('click', () => ebDelete(reload));
}

export function ebSelPaint(): void {
  const count = EB.chk.size;
  $('ebBkN').textContent = `선택 ${fmtNum(count)}개 일괄 입력`;
  // Needs at least one ticked line and one field with more than spaces in it.
  $<HTMLButtonElement>('ebBkGo').disabled = !count || !FIELDS.some(id => field(id).value.trim());
  $<HTMLButtonElement>('ebBkDel').disabled = !count;
}

/**
 * Only filled fields get into the change, so an empty one leaves that value of the lines as it is.
 */
function wanted(): Change {
  const [status, platform, price, ship, day] = FIELDS.map(id => field(id).value) as [
    string,
    string,
    string,
    string,
    string,
  ];
  const [sell_price, sell_ship] = [ebInt(price), ebInt(ship)];
  return {
    ...(status && { status }),
    ...(platform && { sell_platform: platform as LedgerItem['sell_platform'] }),
    ...(sell_price !== null && { sell_price }),
    ...(sell_ship !== null && { sell_ship }),
    ...(day && { sell_date: day }),
  };
}

/** Where no day is given, a line keeps its day of sale, and one that has none is sold today. */
function parts(lines: LedgerItem[], change: Change): [lines: LedgerItem[], change: Change][] {
  // One update can carry only one day. Of five lines with three dated, the three go with the
  // change as it is and the two others with today added. A group without lines is dropped, so no
  // update goes out without ids.
  if (!isSale(change.status ?? '') || change.sell_date) return [[lines, change]];
  const dated = lines.filter(({ sell_date }) => sell_date);
  const others = lines.filter(({ sell_date }) => !sell_date);
  const split: [LedgerItem[], Change][] = [
    [dated, change],
    [others, { ...change, sell_date: ebToday() }],
  ];
  return split.filter(([some]) => some.length);
}

async function ebBulk(reload: () => void): Promise<void> {
  if (!AMOUNTS.every(id => isAmount(field(id).value))) return showMsg('ebStMsg', NO_AMOUNT, 'warn');
  // What was just typed into a line counts.
  await changesMade();
  // Read after the wait above, so the checks below see the lines with those edits. Ticked ids that
  // are not among the loaded items are left out.
  const lines = EB.items.filter(({ id }) => EB.chk.has(id));
  if (!lines.length) return;
  // Kept for the end, when it shows which fields were edited while the updates ran.
  const typed = FIELDS.map(id => field(id).value);
  const change = wanted();
  const { status = '' } = change;
  const label = EB.statuses[status];
  if (isSale(status)) {
    // A new value counts before the line's own, and a price of 0 is a known price. One line that
    // lacks a shop or price stops the whole change before anything is sent.
    const isKnown = ({ sell_platform, sell_price }: LedgerItem) =>
      (change.sell_platform ?? sell_platform) && (change.sell_price ?? sell_price ?? null) !== null;
    if (!lines.every(isKnown))
      return showMsg('ebStMsg', `${label}(으)로 바꾸려면 판매처와 판매가를 넣어 주세요.`, 'warn');
  } else if (status) {
    const sold = lines.filter(line => isSale(line.status)).length;
    const question = `판매 정보가 있는 ${fmtNum(sold)}개의 판매처·판매가·판매일을 지우고 '${label}'(으)로 바꿀까요?`;
    if (sold && !(await jwDialog('일괄 입력', question, { ok: '바꾸기', cancel: '취소' }))) return;
    // Written last, so these values win over sale fields typed in the form. Where no line was
    // sold, the change goes out as typed.
    if (sold) Object.assign(change, NO_SALE);
  }

  let updated = 0;
  for (const [some, own] of parts(lines, change)) {
    const ids = some.map(({ id }) => id);
    const reply = await whileBusy('ebBkGo', ebUpdate(ids, own));
    if (!reply.ok) {
      const why = reply.message || '바꾸지 못했어요.';
      // Nothing has been changed so far, so the message is enough. After a first group went
      // through, the list must be loaded again even though the second failed. Either way the
      // fields keep their values for another try.
      if (!updated) return showMsg('ebStMsg', why, 'warn');
      // Some are changed.
      toast(why);
      return reload();
    }
    updated += reply.updated;
  }
  // A field is emptied only if it still holds what was applied; a price typed during the wait
  // stays.
  for (const [at, id] of FIELDS.entries()) if (field(id).value === typed[at]) field(id).value = '';
  toast(`${fmtNum(updated)}개에 적용했어요.`);
  reload();
}

async function ebDelete(reload: () => void): Promise<void> {
  // Copied before the question, so what is deleted is just what was counted there, even if ticks
  // change meanwhile.
  const ids = [...EB.chk];
  const question = `장부에서 ${fmtNum(ids.length)}개를 지울까요?\n지운 줄은 되돌릴 수 없어요.`;
  if (!ids.length || !(await jwDialog('선택 삭제', question, { ok: '지우기', cancel: '취소' }))) return;
  const reply = await whileBusy('ebBkDel', ebRemove(ids));
  if (!reply.ok) {
    toast(reply.message || '지우지 못했어요.');
    return;
  }
  // Only after success: the ids are gone from the ledger. After a failure the ticks remain, and
  // the same lines can be tried again.
  EB.chk.clear();
  toast(`${fmtNum(reply.deleted)}개를 지웠어요.`);
  reload();
}
