/** What was sold in a period, and what is left of it after fees and tax. The ledger counts; this only asks and shows. */
import type { Ledger } from '../../../contract/ledger.ts';
import { makeRange, monthsByNow, rpDay, usualRanges } from '../../frame/date-range.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { asOf, between, spanText } from '../../frame/format.ts';
import { whenBack } from '../../frame/health.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $ } from '../../frame/state.ts';
import { patiently, whileBusy } from '../../frame/waiting.ts';
import { ebFillShops, ebUpdate, listAsker, NO_SALE } from './ledger-list.ts';
import { ebSoldOpen } from './sale.ts';
import { bindSettleTable, esPaint } from './settle-table.ts';
import { ES } from './state.ts';

const field = (id: string) => $<HTMLInputElement>(id);
const ask = listAsker();
let range: ReturnType<typeof makeRange>;

export function bindSettle(): void {
  bindSettleTable();
  range = makeRange({
    btn: 'esRange',
    txt: 'esRangeTxt',
    cal: 'esCal',
    from: 'esFrom',
    to: 'esTo',
    quick: usualRanges('esFrom', 'esTo'),
    first: 1,
    onQuick() {
      if (ES.view === 'month') ES.view = 'item';
      esLoad();
    },
    onMonths(start, end) {
      ES.months = [start, end];
      ES.view = 'month';
      esLoad();
    },
  });
  $('esForm').addEventListener('submit', event => {
    event.preventDefault();
    esLoad();
  });
  for (const id of ['esPf', 'esShop']) $(id).addEventListener('change', esLoad);
  $('esViews').addEventListener('click', ({ target }) => {
    const { view } = (target as HTMLElement).dataset;
    if (view) show(view as 'item' | 'day');
  });
  $('esRows').addEventListener('click', ({ target }) => {
    const button = (target as HTMLElement).closest<HTMLButtonElement>('button');
    const id = Number(button?.closest('tr')?.dataset.id);
    const item = ES.rows.find(item => item.id === id);
    if (!button || !item) return;
    if (button.name === 'edit') ebSoldOpen(item, 'sold', esLoad);
    else takeBack(id, button);
  });
}

function show(view: 'item' | 'day'): void {
  const wasMonth = ES.view === 'month';
  ES.view = view;
  if (wasMonth) esLoad();
  else esPaint();
}

function wanted(): [start: string, end: string] {
  if (ES.view !== 'month') return [field('esFrom').value, field('esTo').value || field('esFrom').value];
  if (ES.months) return monthsByNow(ES.months);
  const today = new Date();
  return [rpDay(new Date(today.getFullYear(), 0, 1)), rpDay(today)];
}

export async function esLoad(): Promise<void> {
  range.renew();
  showMsg('esMsg', '불러오는 중…', 'run');
  const [start, end] = wanted();
  const shop = field('esShop').value;
  const query = { by: 'sell', status: 'sold', start, end, platform: field('esPf').value, shop };
  const reply = await patiently(ask(query));
  if (!reply) return;
  if (!reply.ok) {
    showMsg('esMsg', reply.message || '정산을 불러오지 못했어요.', 'warn');
    return whenBack(esLoad);
  }
  ebFillShops(reply);
  // The last line of the chosen place is gone, and the place with it.
  if (field('esShop').value !== shop) return esLoad();

  const day = ({ sell_date }: Ledger['items'][number]) => sell_date ?? '';
  ES.rows = reply.items.sort((one, other) => day(other).localeCompare(day(one)) || other.id - one.id);
  ES.res = reply;
  $('esAt').textContent = asOf(Date.now());
  tell(reply, start, end);
  esPaint();
}

function tell({ fee_ready, tax_type, truncated }: Ledger, start: string, end: string): void {
  const notes: string[] = [];
  if (truncated) notes.push('장부가 많아 최근 5,000개까지만 읽었어요.');
  if (ES.view === 'month') {
    const [from, to] = [start.slice(0, 7), end.slice(0, 7)];
    notes.push(
      `월별: ${from} ~ ${to} (총 ${spanText(from, to)}). 다른 기간은 달력의 [월별]에서 시작 월·끝 월을 골라요.`,
    );
  }
  const isOpen = fee_ready === false || !tax_type || truncated;
  if (fee_ready === false)
    notes.push(
      '판매 수수료를 계산하지 못한 줄이 있어요. 설정 탭의 수수료를 저장하거나 [수정]에서 수수료를 직접 넣어 주세요.',
    );
  if (!tax_type) notes.push('부가세는 설정 탭에서 과세 유형을 고르기 전까지 0원으로 계산해요.');
  showMsg('esMsg', notes.join(' '), isOpen ? 'warn' : 'ok');
  $('esMsg').replaceChildren(...between(notes, ' '));
}

async function takeBack(id: number, button: HTMLButtonElement): Promise<void> {
  const question = '판매 정보를 지우고 사무실 재고로 되돌릴까요?';
  if (!(await jwDialog('판매 취소', question, { ok: '되돌리기', cancel: '취소' }))) return;
  const reply = await whileBusy(button, ebUpdate([id], { status: 'stock', ...NO_SALE }));
  if (!reply.ok) {
    toast(reply.message || '되돌리지 못했어요.');
    return;
  }
  toast('사무실 재고로 되돌렸어요.');
  esLoad();
}

/** Another account has sales of its own. */
export function forgetSettle(): void {
  [ES.rows, ES.res] = [[], null];
  esPaint();
}
