/** Kolon mall's page asks for the orders of a period, which its buttons choose, and brings them in parts. */
import { inPage } from '../../../core/page-script.ts';
import type { Json } from '../../../mall/index.ts';
import { chooseLongest, turnTo } from '../controls.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, listIn, orderLine, picture, text } from '../line-format.ts';
import { answerAfter, growing, readToEnd } from '../listing.ts';
import { findOrders } from '../menu.ts';

const KINDS = { list: /^https:\/\/www\.kolonmall\.com\/api\/kop\/order\/ConsignmentEntries\?/ };
/** The names that only an answer would tell; unseen. */
const F = {
  payload: 'data',
  paging: 'pagination',
  total: 'totalCount',
  results: 'results',
  no: 'orderCode',
  at: 'orderDate',
  entry: 'entryNumber',
  status: 'status',
  state: 'statusName',
  qty: 'quantity',
  amount: 'totalPrice',
  product: 'product',
  brand: 'brandName',
  moreName: 'colorName',
  size: 'size',
  /** What was sent instead. */
  exchange: 'exchange',
  exchanged: 'consignmentCode',
};
/** The request's key for where its answer begins; unseen. */
const START = 'start';
const PAGER = '[class*="pag"] :is(a, button)';
/** The user has kept what came instead. */
const EXCHANGED = '교환 배송완료';

const resultsOf = (answer: Json) => listIn(answer?.[F.payload]?.[F.results]);
const totalOf = ({ json }: { json: Json }) => Number(json?.[F.payload]?.[F.paging]?.[F.total]) || 0;

/** Entries are counted within their order. */
const keyOf = (order: Json, item: Json) =>
  text(item[F.entry], 20) ? `${order[F.no]}-${item[F.entry]}` : item.consignmentEntryCode;

export const koPick = (order: Json): ErpOrderRow[] =>
  listIn(order?.items).flatMap((item: Json) => {
    const product = item[F.product] ?? {};
    const isExchanged =
      /^EXCHANGE_COMPLETED$/i.test(text(item[F.status], 40)) && item[F.exchange]?.[F.exchanged];
    const thumb = text(product.representationImage, 500);
    const line = orderLine({
      order_no: order[F.no],
      option_no: keyOf(order, item),
      ordered_at: text(order[F.at], 10).replaceAll('.', '-'),
      state_text: isExchanged ? EXCHANGED : item[F.state],
      brand: product.supplierBrandName || product[F.brand],
      goods_name: `${text(product.name, 300)} ${text(product[F.moreName], 100)}`,
      option: product[F.size] || product.color,
      qty: digits(item[F.qty]),
      amount: item[F.amount],
      thumb: thumb.startsWith('https:') ? picture(thumb) : '',
    });
    return line ? [line] : [];
  });

/** The page's answers, and the number of the first for the longest period that it offers; or why there are none. */
const openList = async (run: Run) => {
  const url = await findOrders(run);
  if (typeof url !== 'string') return { failure: url };
  const answers = await run.hear(KINDS, { block: false });
  await run.go(url);
  if (!(await run.until(() => answers.all.length > 0))) return { failure: await run.nothing() };
  const from = answers.all.length;
  let picked = false;
  const widen = async () => {
    picked = Boolean(await run.within(() => run.look(chooseLongest), 3000));
    return picked;
  };
  const widened = await answerAfter(run, answers, 'list', from, [widen]);
  if (widened) return { answers, from, picked };
  const results = answers.all.at(-1)!.json?.[F.payload]?.[F.results];
  if (!results?.length) {
    // Strangers find a login, or a page without a list. An empty one may be that of a member who has bought nothing lately.
    const failure = await run.nothing({ asksLogin: !results });
    if (!results || failure.login || failure.blocked) return { failure };
  }
  if (widened === null) run.isShort = true;
  else run.partial = true;
  return { answers, from: from - 1, picked };
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const { answers, from, failure } = await openList(run);
  if (failure) return failure;
  const next = growing(run, answers, 'list', from, page => [() => run.look(turnTo(PAGER, page))]);
  return readToEnd(run, async () => {
    const answer = await next();
    if (!answer) return answer;
    const results = resultsOf(answer.json);
    return { lines: results.flatMap(koPick), total: totalOf(answer) };
  });
};

export const collectKolon = collector('kolonmall', read);

// ---- for developers -------------------------------------------------------------------------------------

const PRIVATE = /^(recipient|receiver|zip)|[aA]ddr|[pP]hone|[mM]obile/;
const MOST_DUMPED = 12_000;

/** Whoever ordered stays unknown. */
export const withoutPeople = (results: Json[]) =>
  JSON.stringify(results, (name, value) => (value !== null && PRIVATE.test(name) ? '***' : value));

/** What the mall has answered, to learn the names of its fields. */
export const dumpKolon = async () => {
  let raw = '';
  let total = 0;
  const result = await collector('kolonmall', async run => {
    const { answers, picked, failure } = await openList(run);
    if (failure) return failure;
    const starts = answers.all.map(
      one => `${new URL(one.url).searchParams.get(START) ?? ''}:${totalOf(one)}`,
    );
    const last = answers.all.at(-1)!;
    total = totalOf(last);
    const about = JSON.stringify({
      picked,
      n: answers.all.length,
      starts,
      href: await run.look(inPage(() => location.href)),
    });
    raw = (about + withoutPeople(resultsOf(last.json).slice(0, 3))).slice(0, MOST_DUMPED);
    return null;
  })();
  return result.ok ? { ok: true as const, raw, total } : result;
};
