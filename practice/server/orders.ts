/** Lines of orders that were read at the malls: what the ledger knows of them, and what becomes of the others. */
import type { ErpOrderRow, OfferedRow, OrderCounts, OrdersBody } from '../../app/contract/orders.ts';
import { MOST_ORDER_LINES, ORDER_PATHS } from '../../app/contract/orders.ts';
import { SITES } from '../../app/contract/sites.ts';
import { type Account, type Area, type OwnCall, Refusal } from './call.ts';
import type { LedgerOffice, Line } from './ledger.ts';
import { named, statedIn } from './models.ts';

type Sent = OrdersBody['orders'][number];
type Verdict = 'new' | 'known' | 'cancel' | 'free' | 'bad';

const CANCELLED = /취소|반품|환불/;
const ARRIVED = /배송\s*완료|구매\s*확정|거래\s*완료/;
const SIZE = /(?:^|[\s/,:-])(\d{2,3}(?:\.\d)?|X{0,3}[SL]|M|ONE SIZE|FREE|\dXL)(?=$|[\s/,)-])/gi;
const DAY = /^\d{4}-\d{2}-\d{2}/;

const shopLabel = (shop: string) => {
  const { label, short = label }: { label: string; short?: string } =
    SITES[(shop === '29cm' ? 'cm29' : shop) as keyof typeof SITES];
  return short;
};

const modelOf = ({ model_hint, goods_name, option, brand }: ErpOrderRow) =>
  statedIn([model_hint ?? '', goods_name, option])[0] ?? named(brand, goods_name);

const sizeOf = (option: string) => [...option.matchAll(SIZE)].at(-1)?.[1] ?? option.split('/').at(-1)!.trim();

/** What was paid for an order, shared out among its lines by what each cost, to the won. */
const totalsOf = (lines: Sent[]) => {
  const totals = new Map<Sent, number>();
  for (const order of Object.values(Object.groupBy(lines, ({ order_no }) => order_no))) {
    const kept = order!.filter(line => !CANCELLED.test(line.state_text));
    const { order_recv: recv, order_paid: paid } = order![0]!;
    let left = paid ?? 0;
    for (const [at, line] of kept.entries()) {
      const isShared = recv && paid !== undefined;
      const isLast = at === kept.length - 1 && kept.reduce((sum, { amount }) => sum + amount, 0) === recv;
      const share = isShared ? (isLast ? left : Math.round((paid * line.amount) / recv)) : line.amount;
      left -= share;
      totals.set(line, line.fix?.total_price ?? share);
    }
  }
  return totals;
};

export const ordersOffice = (ledger: LedgerOffice) => {
  /** Two malls may use the same numbers. */
  const known = (account: Account, mall: string, line: Sent): Line[] =>
    ledger
      .linesOf(account)
      .filter(
        ({ shop, order_no, option_no }) =>
          shop === shopLabel(mall) && order_no === line.order_no && option_no === line.option_no,
      );

  const judge = (account: Account, mall: string, line: Sent, total: number): Verdict => {
    if (!line.order_no || !line.option_no || !DAY.test(line.ordered_at) || !line.goods_name) return 'bad';
    if (known(account, mall, line).length) return 'known';
    if (CANCELLED.test(line.state_text)) return 'cancel';
    return total ? 'new' : 'free';
  };

  const offered = (shop: string, line: Sent, total: number): OfferedRow => {
    const good = modelOf(line);
    return {
      buy_date: line.ordered_at.slice(0, 10),
      shop: shopLabel(shop),
      order_no: line.order_no,
      option_no: line.option_no,
      brand: line.brand || good?.brand || '',
      model: good?.model || line.model_hint || '',
      name: line.goods_name,
      size: sizeOf(line.option),
      qty: line.qty,
      total_price: total,
      ...line.fix,
    };
  };

  /** What the ledger's own lines learn from what was read again. */
  const renewals = (lines: Line[], sent: Sent, total: number) => {
    const each = Math.round(total / Math.max(1, lines.length));
    const isConfirmed = sent.order_paid !== undefined;
    const [first] = lines;
    return {
      arrived: ARRIVED.test(sent.state_text) && lines.some(({ status }) => status === 'ordered'),
      repriced: isConfirmed && first !== undefined && first.unit_price !== each,
      remodel: first !== undefined && !first.model && modelOf(sent) !== null,
      apply: () => {
        for (const line of lines) {
          if (ARRIVED.test(sent.state_text) && line.status === 'ordered') line.status = 'stock';
          if (isConfirmed) Object.assign(line, { unit_price: each, pay_info: sent.pay_info || '확인' });
          line.model ||= modelOf(sent)?.model ?? '';
        }
      },
    };
  };

  const answer =
    <Reply>(reply: (account: Account, shop: string, orders: Sent[]) => Reply) =>
    ({ account, body }: OwnCall): Reply => {
      const { shop, orders } = (body ?? {}) as Partial<OrdersBody>;
      if (!shop || !Array.isArray(orders) || orders.length > MOST_ORDER_LINES) {
        throw new Refusal(400, 'BAD_REQUEST', `주문은 한 번에 ${MOST_ORDER_LINES}줄까지 보낼 수 있어요.`);
      }
      return reply(account, shop, orders);
    };

  const go = (account: Account, shop: string, orders: Sent[], takes: boolean) => {
    const counts: OrderCounts = {
      added: 0,
      dup: 0,
      arrived: 0,
      repriced: 0,
      remodel: 0,
      cancel: 0,
      free: 0,
      bad: 0,
    };
    const totals = totalsOf(orders);
    const rows: OfferedRow[] = [];
    for (const line of orders) {
      const total = totals.get(line) ?? 0;
      const verdict = judge(account, shop, line, total);
      if (verdict === 'new') {
        const row = offered(shop, line, total);
        // In the ledger each piece has a line of its own.
        counts.added += takes ? Math.max(1, row.qty) : 1;
        rows.push(row);
        const { order_paid, pay_info } = line;
        const more = order_paid === undefined ? {} : { pay_info: pay_info || '확인' };
        if (takes) {
          const status = ARRIVED.test(line.state_text) ? 'stock' : 'ordered';
          ledger.add(account, { ...row, ...more, status, thumb: line.thumb, memo: '' });
        }
      } else if (verdict === 'known') {
        counts.dup++;
        const { apply, ...renewed } = renewals(known(account, shop, line), line, total);
        for (const [what, is] of Object.entries(renewed)) if (is) counts[what as keyof OrderCounts]++;
        if (takes) apply();
      } else counts[verdict]++;
    }
    return { ...counts, rows };
  };

  const calls: Area = {
    own: {
      [`POST ${ORDER_PATHS.needs}`]: answer((account, shop, orders) => {
        const lacks = orders.filter(line => {
          if (line.order_paid !== undefined || CANCELLED.test(line.state_text)) return false;
          const lines = known(account, shop, line);
          return !lines.length || lines.some(({ pay_info }) => !pay_info);
        });
        return { need: [...new Set(lacks.map(({ order_no }) => order_no))] };
      }),
      [`POST ${ORDER_PATHS.seen}`]: answer((account, shop, orders) => ({
        done: orders.every(line => CANCELLED.test(line.state_text) || known(account, shop, line).length > 0),
      })),
      [`POST ${ORDER_PATHS.check}`]: answer((account, shop, orders) => go(account, shop, orders, false)),
      [`POST ${ORDER_PATHS.take}`]: answer((account, shop, orders) => {
        const { rows: _, ...counts } = go(account, shop, orders, true);
        return counts;
      }),
    },
  };
  return { calls };
};
