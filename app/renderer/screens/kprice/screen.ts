/** Four screens of one form: the asks and the stored goods of the personal account and of the partner centre. */
import type { PriceKind, PriceUpdate } from '../../../contract/page.ts';
import { isStored } from '../../../contract/price.ts';
import type { PageId } from '../../frame/pages.ts';
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
import { ACTS, kpDelete, kpSave, kpSync } from './acts.ts';
import { bindCard, cardEvent, emptyCard, fitCard } from './card.ts';
import { KR } from './card-state.ts';
import { KP, kpFind, say, sayNews, takeRows } from './state.ts';
import { bindTable, kpPaint, kpSelBtn, tickAll, tickShown } from './table.ts';

const KINDS: Partial<Record<PageId, PriceKind>> = {
  kbidm: 'ask',
  kstorem: 'inv',
  kpbidm: 'pask',
  kpstorem: 'pinv',
};

const HELP: Record<PriceKind, string> = {
  ask: '최저가 경쟁을 켠 입찰은 10분마다 최저가를 확인해 가격을 바꿔요.',
  inv: '보관 상품은 빠른배송(95점 상품은 95점) 최저가와 경쟁해요. 최저가 경쟁을 켜면 10분마다 확인해 가격을 바꿔요.',
  pask: '판매자센터 입찰 내역을 1분마다 읽어 최저가를 확인해요. 최저가 경쟁을 켜면 10분마다 가격을 바꿔요.',
  pinv: '판매자센터 입찰 내역을 1분마다 읽어 빠른배송(95점) 최저가를 확인해요. 최저가 경쟁을 켜면 10분마다 가격을 바꿔요.',
};
const PARTNER_READING = 'KREAM 판매자센터 입찰 목록을 불러오는 중…';
const READING: Record<PriceKind, string> = {
  ask: 'KREAM 판매 입찰을 불러오는 중…',
  inv: 'KREAM 보관판매 목록을 불러오는 중…',
  pask: PARTNER_READING,
  pinv: PARTNER_READING,
};

let isKnown = false;

export const kprice: Screen = {
  bind() {
    bindTable();
    bindCard();
    api.onKprice(take);
    $('kpBrand').addEventListener('change', kpPaint);
    $('kpFind').addEventListener('input', kpPaint);
    $('kpAll').addEventListener('change', () => tickShown($<HTMLInputElement>('kpAll').checked));
    $('kpSaveSel').addEventListener('click', () => kpSave(KP.chk));
    $('kpDelSel').addEventListener('click', kpDelete);
    $('kpSync').addEventListener('click', kpSync);
    const body = $('kpRows');
    body.addEventListener('change', ({ target }) => {
      const tick = target as HTMLInputElement;
      if (!tick.matches('.tick-row')) return;
      const { key } = tick.closest('tr')!.dataset;
      if (tick.checked) KP.chk.add(key!);
      else KP.chk.delete(key!);
      tickAll();
      kpSelBtn();
    });
    body.addEventListener('click', ({ target }) => {
      const button = (target as HTMLElement).closest<HTMLElement>('[data-act]');
      const line = button?.closest('tr');
      const row = line && kpFind(line.dataset.key!);
      if (row) ACTS[button!.dataset.act!]?.(row, line);
    });
  },
  enter: page => initKprice(KINDS[page] ?? 'ask'),
  leave: () => void api.kpriceWatch(false, KP.kind),
};

async function initKprice(kind: PriceKind): Promise<void> {
  // What was typed and not looked up yet is as good for the other account.
  if (kind !== KP.kind && KR.rows.length) emptyCard();
  KP.kind = kind;
  KP.chk.clear();
  $('kpRows').closest('.scroll')!.scrollLeft = 0;
  $('krOpen').hidden = isStored({ kind });
  $('kpDelSel').hidden = kind === 'pinv';
  $('kpHelp').textContent = HELP[kind];
  $('kpHelp').title = HELP[kind];
  say(KP.msgs[kind] || READING[kind]);
  fitCard();
  kpPaint();
  if (!isKnown) {
    isKnown = true;
    const rows = await api.kpriceRows();
    if (rows.length && !KP.rows.length) {
      KP.rows = rows;
      kpPaint();
    }
  }
  const reply = await api.kpriceWatch(true, kind);
  if (!reply.ok && reply.message && KP.kind === kind) say(reply.message);
}

function take(update: PriceUpdate): void {
  if (update.type === 'reg') {
    cardEvent(update);
    return;
  }
  if (update.type === 'msg') KP.msgs[update.kind] = update.msg;
  else Object.assign(KP.msgs, update.msgs);
  sayNews();
  KP.busy = update.busy;
  $('kpMsg').classList.toggle('run', KP.busy !== '');
  if (update.type === 'rows') {
    takeRows(update.rows);
    kpPaint();
  } else kpSelBtn();
}
