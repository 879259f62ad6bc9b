/** A unit of the ledger is sold, or comes back from a sale. */
import type { LedgerItem } from '../../../contract/ledger.ts';
import { jwDialog, showDialog } from '../../frame/dialog.ts';
import { dash, fmtNum, NO_AMOUNT } from '../../frame/format.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $ } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { ebUpdate, groupDigits, isSale, NO_SALE } from './ledger-list.ts';
import { EB, ebInt, ebToday, isAmount } from './state.ts';

const AMOUNTS = ['soldPrice', 'soldShip', 'soldFee'];
const field = (id: string) => $<HTMLInputElement>(id);

/** What the dialog is about, and what shows its outcome. */
let open: { id: number; status: string; reload: () => void };

export function bindSale(): void {
  for (const id of AMOUNTS) groupDigits(id);
  $('soldCancel').addEventListener('click', () => showDialog('sold', false));
  $('soldForm').addEventListener('submit', event => {
    event.preventDefault();
    ebSoldSave();
  });
}

export async function ebSetStatus(item: LedgerItem, status: string, reload: () => void): Promise<void> {
  if (isSale(status)) return ebSoldOpen(item, status, reload);
  const label = EB.statuses[status];
  const loses = isSale(item.status);
  const question = `판매 정보(판매처·판매가·판매일)를 지우고 '${label}'(으)로 바꿀까요?`;
  if (loses && !(await jwDialog('상태 바꾸기', question, { ok: '바꾸기', cancel: '취소' }))) return;
  const reply = await ebUpdate([item.id], { status, ...(loses && NO_SALE) });
  if (!reply.ok) {
    toast(reply.message || '상태를 바꾸지 못했어요.');
    return;
  }
  toast(`'${label}'(으)로 바꿨어요.`);
  reload();
}

// ---- the dialog ---------------------------------------------------------------------------------------------

export function ebSoldOpen(item: LedgerItem, status: string, reload: () => void): void {
  const { id, model, name, size, cost, sell_fee, sell_fee_auto } = item;
  open = { id, status, reload };
  $('soldTitle').textContent = status === 'shipping' ? '판매완료 배송 입력' : '판매완료 입력';
  $('soldItem').textContent = [model, name, size].filter(Boolean).join(' ');
  $('soldCost').textContent = `매입원가 ${dash(cost, fmtNum)}원`;
  field('soldPf').value = item.sell_platform ?? 'kream';
  field('soldPrice').value = fmtNum(item.sell_price);
  field('soldDay').value = item.sell_date || ebToday();
  field('soldShip').value = fmtNum(item.sell_ship || undefined);
  field('soldFee').value = sell_fee_auto === false ? fmtNum(sell_fee) : '';
  showMsg('soldMsg');
  showDialog('sold', true);
  $('soldPrice').focus();
}

async function ebSoldSave(): Promise<void> {
  const own = open;
  const { id, status, reload } = own;
  if (!AMOUNTS.every(id => isAmount(field(id).value))) return showMsg('soldMsg', NO_AMOUNT, 'bad');
  const sell_price = ebInt(field('soldPrice').value);
  if (sell_price === null) return showMsg('soldMsg', '판매가를 넣어 주세요.', 'bad');
  const sell_date = field('soldDay').value;
  if (!/^\d{4}-\d{2}-\d{2}$/.test(sell_date)) return showMsg('soldMsg', '판매일을 골라 주세요.', 'bad');
  showMsg('soldMsg');
  const reply = await whileBusy(
    'soldSave',
    ebUpdate([id], {
      status,
      sell_platform: field('soldPf').value,
      sell_price,
      sell_fee: ebInt(field('soldFee').value),
      sell_ship: ebInt(field('soldShip').value) ?? 0,
      sell_date,
    }),
  );
  if (!reply.ok) return showMsg('soldMsg', reply.message || '저장하지 못했어요.', 'bad');
  if (own === open) showDialog('sold', false);
  const count = fmtNum(reply.updated);
  toast(
    status === 'shipping'
      ? `${count}개를 판매완료 배송으로 바꿨어요. 거래가 끝나면 판매완료로 바꿔 주세요.`
      : `${count}개를 판매완료로 바꿨어요. [정산] 탭에 나와요.`,
  );
  reload();
}
