/** Selling one piece at once to the highest bidder: it can't be taken back. */
import { jwDialog } from '../../frame/dialog.ts';
import { toast } from '../../frame/messages.ts';
import { api, el } from '../../frame/state.ts';
import { kpWon } from './cells.ts';
import { answer } from './state.ts';

interface Piece {
  /** Of the ask, if there is one. */
  id?: string;
  pid: string;
  size: string;
  bid: number | null;
  model: string;
  name: string;
  /** When the row was read. */
  at?: number;
}

/** By product and size: a sale that runs, or since when it has succeeded. A repaint asks here. */
const sales = new Map<string, { running: boolean; since: number }>();
const keyOf = ({ pid, size }: Piece) => `${pid}:${size}`;

function paint(button: HTMLButtonElement, piece: Piece): void {
  const sale = sales.get(keyOf(piece));
  // Once the market was read again, the next piece may be sold.
  const isSold = sale && !sale.running && (piece.at ?? 0) <= sale.since && sale.since <= Date.now();
  button.disabled = Boolean(sale?.running || isSold);
  button.textContent = sale?.running ? '판매 중…' : isSold ? '판매 완료' : '판매';
}

/** A new look at the product offers its sizes again. */
export function forgetSales(): void {
  for (const [key, { running }] of sales) if (!running) sales.delete(key);
}

/** The highest bid; with `canSell` also the button that takes it. */
export function kpSellCell(piece: Piece, canSell: boolean): HTMLTableCellElement {
  const cell = el('td', 'sell', kpWon(piece.bid));
  if (!canSell || !piece.bid || !piece.pid) return cell;
  const button = el('button', 'btn sm');
  button.type = 'button';
  button.title = '이 가격에 KREAM 즉시 판매(취소할 수 없어요)';
  button.dataset.sale = keyOf(piece);
  paint(button, piece);
  button.addEventListener('click', () => sell(piece, piece.bid!));
  cell.append(button);
  return cell;
}

async function sell(piece: Piece, bid: number): Promise<void> {
  const { id, pid, size, model, name } = piece;
  const key = keyOf(piece);
  const question = [
    `${model} ${name}\n`,
    `${size} · 즉시 판매 ${kpWon(bid)}\n\n`,
    '즉시 판매는 취소할 수 없어요. 판매하시겠습니까?',
  ];
  const answers = { ok: '판매', cancel: '취소', careful: true };
  if (sales.get(key)?.running || !(await jwDialog('즉시 판매', question, answers))) return;
  if (sales.get(key)?.running) return;
  const show = () => {
    for (const button of document.querySelectorAll<HTMLButtonElement>('[data-sale]')) {
      if (button.dataset.sale === key) paint(button, piece);
    }
  };
  sales.set(key, { running: true, since: 0 });
  show();
  const { ok, message } = await api.kpriceSell(pid, size, bid, id);
  if (ok) sales.set(key, { running: false, since: Date.now() });
  else sales.delete(key);
  show();
  toast(message || (ok ? '판매했어요.' : '판매하지 못했어요.'));
  answer(message ?? '');
}
