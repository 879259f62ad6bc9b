/** The settlements by order: ten a page, of the last month until the seller asks for all. */
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { imageOf, koreanNameOf, modelOf, nameOf } from '../kream/records.ts';
import { feeOf, orderOf, type Sale, sellerAt } from '../kream/selling/seller.ts';
import type { Visit } from '../site.ts';
import { API, STYLE, script } from './asks.ts';

type Page = Routes<Visit, Answer>[string];
type Show = (visit: Visit, title: string, main: string, more?: { head?: string }) => Answer;

/**
 * A month is always 30 days here, whatever the calendar says: from 31 March it goes back to 1
 * March.
 */
const MONTH_MS = 30 * 86_400_000;

const payoutsPage = ({ api, today, start }: { api: string; today: string; start: string }) => {
  // Shared by the period buttons and read. A period button only sets it; the list changes with the
  // next search or page press, which takes the value then in force.
  let from = start;
  const read = async (page: number) => {
    const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
    const query = new URLSearchParams({
      date_column: 'date_settled',
      date_start: `${from}T00:00:00.000Z`,
      date_end: `${today}T23:59:59.000Z`,
      search_category: 'product_name',
      per_page: '10',
      page: `${page}`,
    });
    const headers = { authorization: `Bearer ${accessToken}` };
    const answer = await fetch(`${api}/business/payouts/orders?${query}`, { headers });
    if (answer.status === 401) return location.assign('/sign-in');
    const { items, total } = (await answer.json()) as {
      items: { order_oid: string; product_name: string }[];
      total: number;
    };
    const rows = items.map(({ order_oid, product_name }) => {
      const row = document.createElement('p');
      row.textContent = `${order_oid} ${product_name}`;
      return row;
    });
    // Rows are replaced and not added, so one page of orders is shown at a time.
    document.querySelector('[class^=Payout_list]')!.replaceChildren(...rows);
    const to = (page: number, label = `${page}`) => {
      const button = document.createElement('button');
      button.textContent = label;
      button.onclick = () => read(page);
      return button;
    };
    // The 10 has to equal the per_page sent above, or the last page would be counted wrongly.
    const last = Math.ceil(total / 10);
    // Page buttons come in blocks of ten. With 134 orders last is 14; on page 12 first is 12 - 1 =
    // 11, and the buttons run from 11 to 14. With no orders last is 0, the length comes to 0, and
    // no button is made.
    const first = page - ((page - 1) % 10);
    const pages = Array.from({ length: Math.min(10, last - first + 1) }, (_, at) => to(first + at));
    // The arrows lead to the neighbouring block: back to its last page, forward to its first. On
    // page 12 back means 10; on page 3 of 14 forward means 11.
    if (first > 1) pages.unshift(to(first - 1, '‹'));
    if (first + 10 <= last) pages.push(to(first + 10, '›'));
    document.querySelector('[class^=Pagination]')!.replaceChildren(...pages);
  };
  const [month, all, search] = [...document.querySelectorAll<HTMLButtonElement>('[class^=Period] button')];
  month!.onclick = () => (from = start);
  all!.onclick = () => (from = '2020-01-01');
  // A search starts at page 1, since the page last shown may not exist in the new period.
  search!.onclick = () => read(1);
  read(1);
};

export const payouts =
  (show: Show): Page =>
  visit => {
    // Cuts the day out of the time in UTC, and the page adds hours in UTC to it, so the two fit
    // together. Between midnight and nine in Korea this is still the day before.
    const day = (time: number) => new Date(time).toISOString().slice(0, 10);
    const main = `<h1>주문별 정산 내역</h1><div class="Period_box__p0"><button type="button">1개월</button> <button type="button">전체</button> <button type="button">검색</button></div><div class="Payout_list__p1"></div><div class="Pagination_box__p0"></div>
${script(payoutsPage, { api: API, today: day(visit.now), start: day(visit.now - MONTH_MS) })}`;
    return show(visit, '주문별 정산 내역', main, { head: STYLE });
  };

/**
 * Expects a sale that has been settled; listPayouts sorts out the others first, which is what the
 * mark on settled leans on. The payout is the price less the fee, both worked out from the same
 * price.
 */
const record = ({ id, good, size, price, sold, settled, stored }: Sale) => ({
  order_id: Number(id),
  order_oid: orderOf(id, stored),
  order_status_display: '정산완료',
  order_type_display: stored ? '보관판매' : '일반판매',
  settlement_type: '판매',
  is_inventory: stored,
  model_number: modelOf(good),
  product_translated_name: koreanNameOf(good),
  product_name: nameOf(good),
  brand_name: good.brandEnglish,
  image_url: imageOf(good),
  option: size,
  settlement_amount: price,
  processing_fee: feeOf(price),
  payout_amount: price - feeOf(price),
  date_ordered: new Date(sold).toISOString(),
  date_settled: new Date(settled!).toISOString(),
});

export const listPayouts = ({ url: { searchParams }, site }: Visit): Answer => {
  const { sales, storedSales } = sellerAt(site);
  // A missing or unreadable date gives NaN and so 0, which lets every settled sale through.
  const start = Date.parse(searchParams.get('date_start') ?? '') || 0;
  // The spread makes a new array, so sorting does not disturb the seller's own lists. Sales
  // without a settlement drop out before the sort compares their times; the latest settlement
  // comes first.
  const all = [...sales, ...storedSales]
    .filter(({ settled }) => settled && settled >= start)
    .sort((one, other) => other.settled! - one.settled!);
  const count = Number(searchParams.get('per_page')) || 10;
  // Pages count from one: page 3 with ten a page starts at index 20. The total is that of the
  // filtered list, from which the page works out its buttons.
  const first = ((Number(searchParams.get('page')) || 1) - 1) * count;
  return { body: { items: all.slice(first, first + count).map(record), total: all.length } };
};
