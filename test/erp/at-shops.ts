/** The user's orders at the malls of the practice world, read in this process with a browser of its own. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import type { ErpOrderRow } from '../../app/contract/orders.ts';
import type { OrderMall } from '../../app/contract/page/erp.ts';
import { SITES as KNOWN } from '../../app/contract/sites.ts';
import { advance } from '../../app/src/core/clock.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { type Collected, init, siteOf } from '../../app/src/erp/orders/frame.ts';
import { guardDialogs } from '../../app/src/links/page-dialogs.ts';
import { dayOf, type Order, ordersAt, paidForGoods, tellsPaid } from '../../practice/purchases.ts';
import { SITES } from '../../practice/sites/all.ts';
import { app, logIn, world } from '../mall/at-malls.ts';

export { logIn, world };

init({
  openWindow: options => app.openWindow(options),
  chromePage: () => null,
  rests: () => false,
  freeIn: () => 0,
  guardDialogs,
  // The malls here need no rest.
  pause: async () => {},
});

/** Without the time for which one waits in vain. */
export const hurried = async <T>(reading: Promise<T>) => {
  let isOver = false;
  const over = reading.finally(() => {
    isOver = true;
  });
  while (!isOver) await wait(300).then(() => advance(700));
  return over;
};

const idOf = (shop: OrderMall) => siteOf(shop) as keyof typeof SITES;

export const boughtAt = (shop: OrderMall): Order[] => ordersAt(world.site(idOf(shop)), SITES[idOf(shop)]);

const isGone = ({ state_text }: ErpOrderRow) => /취소|반품|환불/.test(state_text);

/** What the lines of an order come to, as the maker's server counts them. */
const costOf = (lines: ErpOrderRow[]) => {
  const goods = lines.filter(line => !isGone(line)).reduce((sum, { amount }) => sum + amount, 0);
  const [{ order_recv: recv, order_paid: paid }] = lines as [ErpOrderRow];
  return recv && paid !== undefined ? Math.round((goods * paid) / recv) : goods;
};

const collected = (answer: Collected) => {
  assert.ok(answer.ok, 'message' in answer ? answer.message : '');
  return answer;
};

/** Orders of which something came off, or in which something is not the price of the goods. */
const isSpecial = ({ coupon, points, shipping }: Order) => coupon + points + shipping > 0;

/**
 * A reading of the whole list, with the paid amounts that it needs, agrees to the won with what the buyer has paid for
 * the goods, as far as the mall tells that. `means`: it also tells how.
 */
export const agrees = (shop: OrderMall, { years = 3, full = false, means = false } = {}) =>
  test(`${KNOWN[siteOf(shop)].label}: all orders, to the won`, async () => {
    await logIn(idOf(shop));
    const bought = boughtAt(shop);
    const special = bought.filter(isSpecial).map(order => dayOf(order));
    const answer = collected(
      await COLLECTORS[shop]({
        full,
        needDetail: async lines => [
          ...new Set(
            lines
              .filter(({ ordered_at }) => special.includes(ordered_at.slice(0, 10)))
              .map(line => line.order_no),
          ),
        ],
      }),
    );
    assert.equal(answer.partial, false);
    const byDay = Object.groupBy(answer.orders, ({ ordered_at }) => ordered_at.slice(0, 10));
    const oldest = dayOf({ at: world.site(idOf(shop)).now() - years * 365 * 86_400_000 });
    const expected = bought.filter(order => dayOf(order) > oldest);
    assert.deepEqual(Object.keys(byDay).sort(), expected.map(order => dayOf(order)).sort());
    for (const order of expected) {
      const lines = byDay[dayOf(order)]!;
      const kept = order.lines.filter(({ passage }) => passage !== 'cancelled' && passage !== 'returned');
      const which = `${dayOf(order)}: ${order.lines.map(({ listing }) => listing.name).join(', ')}`;
      assert.equal(new Set(lines.map(({ option_no }) => option_no)).size, lines.length, which);
      assert.deepEqual(
        lines
          .filter(line => !isGone(line))
          .map(({ qty }) => qty)
          .sort(),
        kept.map(({ qty }) => qty).sort(),
        which,
      );
      for (const { listing, option } of kept) {
        const named = lines.filter(line => line.goods_name.includes(listing.name.slice(0, 20)));
        assert.ok(named.length, `${which}\n${lines.map(line => line.goods_name)}`);
        assert.ok(
          named.some(line => line.option.includes(option.size) || option.size === 'ONE SIZE'),
          `${which} in ${option.size}: ${named.map(line => line.option)}`,
        );
      }
      if (means && isSpecial(order)) assert.equal(lines[0]!.pay_info, order.card, which);
      if (tellsPaid(SITES[idOf(shop)], order)) assert.equal(costOf(lines), paidForGoods(order), which);
    }
  });

const HOURS_BETWEEN = 60;

/**
 * More orders than the mall's pager shows pages at once, within half a year. `untold`: its pages don't say how many.
 * `rest`: so many days the buyer had bought nothing before the latest order.
 */
export const readsToEnd = (shop: OrderMall, count: number, { untold = false, rest = 0 } = {}) =>
  test(`${KNOWN[siteOf(shop)].label}: a long list is read to its end`, async () => {
    await logIn(idOf(shop));
    const { habits } = world.site(idOf(shop));
    const orders = boughtAt(shop);
    const [latest, , , plain] = orders as [Order, Order, Order, Order];
    const before = orders.splice(0);
    for (let at = 0; at < count; at++) {
      const hours = at * HOURS_BETWEEN + (at && rest * 24);
      orders.push({ ...plain, n: 900 - at, at: latest.at - hours * 3_600_000 });
    }
    if (untold) habits.add('untold');
    const answer = collected(await COLLECTORS[shop]());
    habits.delete('untold');
    orders.splice(0, count, ...before);
    assert.equal(new Set(answer.orders.map(({ order_no }) => order_no)).size, count);
    assert.ok(!answer.partial && !answer.isShort);
  });
