/** 29CM's page asks for twenty orders at a time; its own numbers of the orders open them. */
import { inPage } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { chooseLongest } from '../controls.ts';
import { type CollectFailure, collector, type Paid, type Run } from '../frame.ts';
import { day, type ErpOrderRow, listIn, orderLine, text, won } from '../line-format.ts';
import { answerAfter, readPeriods } from '../listing.ts';
import { yearsBack } from '../periods.ts';

const LIST_URL = 'https://www.29cm.co.kr/order/my-order/list';
const VIEW_URL = 'https://www.29cm.co.kr/order/my-order/detail/';
/** The keys of the list's address that hold the period; unseen there, known of its interface. */
const PERIOD = { start: 'start_date', end: 'end_date' };
const KINDS = {
  list: /^https:\/\/commerce-api\.29cm\.co\.kr\/api\/v4\/orders\/my-orders\?/,
  view: /^https:\/\/apihub\.29cm\.co\.kr\/api\/v2\/order\/orders\/my-order\/\d+\/?(\?|$)/,
};
/** Some of the fields are unseen: the keys of a line, its amount and picture, and the parts of what was paid. */
const F = {
  line: 'order_item_no_id',
  claim: 'order_item_cancel_status_description',
  amount: 'order_amount',
  otherAmount: 'sell_amount',
  picture: 'front_image_url',
  paid: 'pay_amount',
  /** Paid by other means than the card. */
  alsoPaid: ['mileage_amount', 'deposit_amount'],
  /** Not for the goods. */
  notForGoods: ['delivery_amount', 'refund_amount'],
};
/**
 * The claim text of a line without a claim. linesOf passes it over, or it would hide the delivery
 * state in the fields behind it.
 */
const NOTHING_CLAIMED = '정상';
const NEXT = '다음 페이지';
const YEARS = 3;

/**
 * One order gives a line for each entry of `manages` that orderLine accepts; those it returns null
 * for are dropped without a gap.
 */
const linesOf = (order: Json): ErpOrderRow[] =>
  listIn(order?.manages).flatMap((item: Json) => {
    const product = item.order_item_no ?? {};
    const claim = text(item[F.claim], 40);
    // The state is the first text that isn't empty: a claim, then the line's own descriptions,
    // then the order's. Labels in brackets become spaces before the spaces are merged, so
    // `[색상]블랙[사이즈]260` gives `블랙 260` and not one word.
    const line = orderLine({
      order_no: order.order_serial || order.order_no,
      option_no: item[F.line],
      ordered_at: text(order.insert_timestamp, 10),
      state_text:
        (claim !== NOTHING_CLAIMED && claim) ||
        item.cs_description ||
        item.order_item_delivery_front_navigation ||
        order.order_status_description,
      brand: product.brand_name || product.front_brand_name,
      goods_name: product.item_name,
      option: text(product.option_value, 200)
        .replace(/\[[^\]]*\]/g, ' ')
        .replace(/\s+/g, ' ')
        .trim(),
      qty: item.order_count,
      amount: item[F.amount] ?? item[F.otherAmount],
      thumb: product[F.picture],
    });
    return line ? [line] : [];
  });

/**
 * Takes the order with or without a `data` wrapper. An answer without a number or with an amount
 * of 0 gives null and is never matched to an order. The `id` is there for that match.
 */
const viewOf = (answer: Json): (Paid & { id: string }) | null => {
  const order = answer?.data ?? answer;
  const recv = won(order?.[F.amount]);
  if (!order?.order_no || !recv) return null;
  const sum = (fields: string[]) => fields.reduce((all, field) => all + (won(order[field]) ?? 0), 0);
  // With 92,500 by card, 5,000 from mileage and 2,500 for delivery, 95,000 was paid for the goods.
  // The result is held between 0 and `recv`, so large refunds can't make it negative nor extra
  // charges lift it above the order's amount.
  const paid = sum([F.paid, ...F.alsoPaid]) - sum(F.notForGoods);
  return {
    id: String(order.order_no),
    recv,
    paid: Math.min(Math.max(paid, 0), recv),
    pay: text(order.pay_type_description, 60) || '결제 금액 확인',
  };
};

const shownIn = ({ url }: { url: string }) => day(new URL(url).searchParams.get(PERIOD.start));

/**
 * Runs in the page. The words must be the button's whole text or its label. A hidden or disabled
 * button isn't pressed, and false then tells that there is no next page to ask for.
 */
const pressNext = (words: string) => {
  const button = [...document.querySelectorAll('button')].find(
    one =>
      [one.innerText, one.ariaLabel].some(name => name?.trim() === words) &&
      one.offsetParent &&
      !one.disabled &&
      one.ariaDisabled !== 'true',
  );
  button?.click();
  return button !== undefined;
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS);
  /** An order is opened by the mall's own number. */
  const ids = new Map<string, string>();

  const failure = await readPeriods(run, yearsBack(YEARS), async (period, page) => {
    // Counted before anything is opened or pressed, so that answers of earlier pages and periods
    // aren't taken for the new one.
    const before = answers.of('list').length;
    if (page === 1) {
      const query = new URLSearchParams({ [PERIOD.start]: period.start, [PERIOD.end]: period.end });
      await run.go(`${LIST_URL}?${query}`);
      // Silence on a period's first page is a failure of its own kind while no page has been read;
      // after that, undefined is handed to readPeriods instead.
      if (!(await run.until(() => answers.of('list').length > before))) {
        return run.pages ? undefined : run.nothing();
      }
    }
    const next = () => run.look(inPage(pressNext, NEXT), 3000);
    let answer = await answerAfter(run, answers, 'list', before, [next]);
    // Null and undefined mean different things to readPeriods, so the value is passed on as it is.
    if (!answer) return answer;
    // The page goes by its own buttons, whatever its address says.
    if (page === 1 && !period.at && shownIn(answer) !== period.start) {
      const widen = () => run.look(chooseLongest, 3000);
      // The count is taken anew, because the answer just read would otherwise pass for the widened
      // one. If none comes, the first answer is kept; undefined also marks the run as partial,
      // null doesn't.
      const widened = await answerAfter(run, answers, 'list', answers.of('list').length, [widen]);
      if (widened === undefined) run.partial = true;
      answer = widened ?? answer;
    }
    // The period is checked by the address of the answer, which tells what the page really asked
    // for, and not by the one it was opened with.
    if (!run.takes(period, shownIn(answer))) return null;
    const orders = listIn(answer.json.results);
    for (const order of orders) {
      // The line's number may be the serial one, while the order's page goes by `order_no`. The
      // key is taken from the finished line, since run.details asks with that form.
      for (const { order_no } of linesOf(order)) ids.set(order_no, String(order.order_no));
    }
    return { lines: orders.flatMap(linesOf), total: Number(answer.json.count) || 0 };
  });
  if (failure) return failure;

  await run.details(async orderNo => {
    const id = ids.get(orderNo) ?? '';
    // A number that wasn't met in the list gives an empty string and ends here, before a page is
    // opened for it.
    if (!/^\d+$/.test(id)) return null;
    await run.go(VIEW_URL + id);
    // All answers heard so far are searched, and the id keeps an earlier order's sum from being
    // given to this one.
    return run.within(() =>
      answers
        .of('view')
        .map(({ json }) => viewOf(json))
        .find(view => view?.id === id),
    );
  });
  return null;
};

export const collect29cm = collector('29cm', read);
