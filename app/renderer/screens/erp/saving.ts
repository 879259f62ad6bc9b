/** Purchases go into the books: collected ones mall by mall, typed ones together. */
import { MAYBE_ADDED } from '../../../contract/ledger.ts';
import type { OrderMall } from '../../../contract/page.ts';
import { fmtNum } from '../../frame/format.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { api, S } from '../../frame/state.ts';
import { ebProblems, ebSending, paintEb } from './buy-table.ts';
import { hasOwnPrice, piecesOf } from './collected.ts';
import { keepNow } from './draft.ts';
import { labelOf } from './shops.ts';
import { type BuyRow, EB, ebFilled, ebInt, hasContent } from './state.ts';

const MOST_ROWS = 500;
const REFUSED = '등록하지 못했어요.';
const NOT_KEPT = '매입 기록을 저장하지 못해 올리지 않았어요. 디스크 공간을 확인해 주세요.';
const SEE_BELOW = '실패한 쇼핑몰은 표 아래를 봐 주세요';
const SEE_STOCK = '[재고] 탭에서 확인하세요.';

const trimmed = (row: BuyRow, ...fields: ('brand' | 'model' | 'name' | 'size' | 'shop' | 'memo')[]) =>
  Object.fromEntries(fields.map(field => [field, row[field].trim()]));

/** Rows that came or were taken away meanwhile stay as they are. */
const takeAway = (saved: Iterable<BuyRow>) => {
  const gone = new Set(saved);
  EB.rows = EB.rows.filter(row => !gone.has(row));
};

// ---- collected ----------------------------------------------------------------------------------------------

interface Saved {
  added: number;
  /** Which malls' lines did not go in, and why. */
  failures: string[];
}

async function ebSaveOrders(rows: BuyRow[]): Promise<Saved> {
  const failures: string[] = [];
  let added = 0;
  const byShop = Object.groupBy(rows, ({ _ord }) => _ord!.shop) as Record<OrderMall, BuyRow[]>;
  for (const [shop, chosen] of Object.entries(byShop) as [OrderMall, BuyRow[]][]) {
    const others = EB.rows.filter(row => row._ord?.shop === shop && !chosen.includes(row));
    const entries = [
      ...others.map(({ _ord }) => ({ option_no: _ord!.option_no, keep: true })),
      ...chosen.map(row => ({
        option_no: row._ord!.option_no,
        ownPrice: hasOwnPrice(row),
        fix: {
          buy_date: row.buy_date,
          ...trimmed(row, 'brand', 'model', 'name', 'size'),
          qty: piecesOf(row),
          total_price: ebInt(row.total_price) ?? 0,
        },
      })),
    ];
    const reply = await api.erpOrdersSave(shop, entries);
    if (reply.ok) {
      added += reply.added;
      if (reply.bad) failures.push(`${labelOf(shop)}: ${fmtNum(reply.bad)}줄은 장부에 넣지 못했어요.`);
      takeAway(chosen);
    } else failures.push(`${labelOf(shop)}: ${reply.message || REFUSED}`);
  }
  return { added, failures };
}

// ---- typed, or from a file ----------------------------------------------------------------------------------

const ledgerRow = (row: BuyRow) => ({
  buy_date: row.buy_date,
  ...trimmed(row, 'shop', 'brand', 'model', 'name', 'size', 'memo'),
  order_no: row.order_no.replace(/[^\w-]/g, '').slice(0, 60) || (row._no ?? ''),
  qty: piecesOf(row),
  total_price: ebInt(row.total_price),
  buy_fee: ebInt(row.buy_fee) ?? 0,
  buy_ship: ebInt(row.buy_ship) ?? 0,
});

/** The collected ones went before, and are counted with these. */
async function saveTyped(rows: BuyRow[], { added, failures }: Saved): Promise<void> {
  showMsg('ebMsg', `매입 ${rows.length}줄을 장부에 올리는 중…`, 'run');
  const fail = (reason: string) => {
    const before = added ? [`장부에 ${fmtNum(added)}개를 올렸어요`] : [];
    showMsg('ebMsg', [...before, reason].join(' · '), 'warn');
  };
  const user = S.auth.email;
  const marked = rows.filter(({ _sent }) => !_sent);
  for (const row of marked) row._sent = true;
  const isKept = await keepNow();
  if (S.auth.email !== user) return;
  if (!isKept) {
    for (const row of marked) row._sent = false;
    return fail(NOT_KEPT);
  }
  const reply = await api.erpAdd(rows.map(ledgerRow), EB.source);
  if (reply.message !== MAYBE_ADDED) for (const row of rows) row._sent = false;
  if (!reply.ok) return fail(reply.message || `${REFUSED} 칸을 다시 확인해 주세요.`);
  const refused = reply.rows.filter(({ ok }) => !ok);
  const reasons = refused.flatMap(({ row, message }) => {
    const sent = rows[row];
    return sent ? [`${sent.model.trim() || sent.name.trim()}: ${message}`] : [];
  });
  ebProblems([...failures, ...reasons]);
  const bad = new Set(refused.map(({ row }) => rows[row]));
  takeAway(rows.filter(row => !bad.has(row)));
  const first = EB.rows.filter(row => bad.has(row));
  EB.rows = [...first, ...EB.rows.filter(row => !bad.has(row) && hasContent(row))];
  paintEb();

  const all = fmtNum(added + reply.added);
  const said = [`장부에 ${all}개를 올렸어요`];
  if (reply.skipped) said.push(`이미 있는 주문 ${fmtNum(reply.skipped)}개는 건너뛰었어요`);
  if (refused.length) said.push(`${refused.length}줄은 확인이 필요해요(표 아래)`);
  if (failures.length) said.push(SEE_BELOW);
  const left = EB.rows.filter(row => ebFilled(row) && !row._ord && !bad.has(row)).length;
  if (left) said.push(`남은 ${fmtNum(left)}줄은 [전표 등록]을 한 번 더 눌러 주세요`);
  showMsg('ebMsg', `${said.join(' · ')}. ${SEE_STOCK}`, refused.length || failures.length ? 'warn' : 'ok');
  toast(`매입 ${all}개를 등록했어요.`);
}

// ---- both ---------------------------------------------------------------------------------------------------

export async function ebSave(): Promise<void> {
  if (EB.sending.size) return;
  const filled = EB.rows.filter(ebFilled);
  const collected = filled.filter(({ _ord }) => _ord);
  const typed = filled.filter(({ _ord }) => !_ord).slice(0, MOST_ROWS);
  ebSending([...collected, ...typed]);
  try {
    let saved: Saved = { added: 0, failures: [] };
    if (collected.length) {
      showMsg('ebMsg', `주문수집한 매입 ${collected.length}줄을 장부에 올리는 중…`, 'run');
      saved = await ebSaveOrders(collected);
      const { added, failures } = saved;
      paintEb();
      ebProblems(failures);
      if (added) toast(`주문수집 매입 ${fmtNum(added)}개를 등록했어요.`);
      const said = [`장부에 ${fmtNum(added)}개를 올렸어요`, ...(failures.length ? [SEE_BELOW] : [])];
      if (!typed.length)
        showMsg('ebMsg', `${said.join(' · ')}. ${SEE_STOCK}`, failures.length ? 'warn' : 'ok');
    }
    if (typed.length) await saveTyped(typed, saved);
  } finally {
    ebSending();
    keepNow();
  }
}
