/** The last look before somebody is told: a size that pays may have been sold while the markets were read. */
import { change } from '../../contract/change.ts';
import type { AutoItem, Market, StockRow } from '../../contract/page.ts';
import { uptime, within } from '../core/clock.ts';
import { helper, pageReader } from '../mall/index.ts';
import { isListOnly, itemUrl, srcKey, srcOf } from './malls.ts';
import { type Engine, MARKETS } from './parts.ts';

const SSG = 'ssg';
/**
 * A find is worth money for minutes, and is told without what takes longer: the mall may rest for half an hour, the
 * server be away for hours.
 */
const MOST_MS = { look: 300_000, verdict: 60_000, trades: 10_000 };

interface Seen {
  stock: StockRow[];
  /** The price that it is judged with, where it was read anew. */
  buy?: number;
}

/** As the mall shows the product now; null: it can't be read. */
const readAgain = async (engine: Engine, item: AutoItem): Promise<Seen | null> => {
  const { services, pages, pipeline, stock, running, job } = engine;
  const mall = srcOf(item);
  // Its view may show another mall by now.
  if (isListOnly(mall) || (running && !job.src_lanes.includes(mall))) return null;
  for (const suffix of [':0', ':1']) services.cache.drop('stock', srcKey(item) + suffix);
  pages.forget(item);
  pipeline.forgetStock(item);
  const rows = await pipeline.atMall(mall, () => stock.read(item, [], true));
  if (pages.isGone(item)) return { stock: (item.stock ?? []).map(row => ({ ...row, qty: 0, avail: false })) };
  return rows?.length ? { stock: rows } : null;
};

/** Through the user's own browser. */
const readByHelper = async (engine: Engine, item: AutoItem): Promise<Seen | null> => {
  const { pages, stock } = engine;
  const url = itemUrl(item);
  const read = url ? await helper.item(url) : null;
  if (!read || !('ok' in read)) return null;
  const { name, brand: brand_name, sale, benefit: shown, texts, rows, seller, options } = read;
  const sizes = pageReader.sizesFromRows(rows);
  const page = {
    ok: true as const,
    ms: 0,
    url: url!,
    name,
    brand_name,
    sale,
    shown,
    texts,
    rows,
    sizes,
    seller,
    options,
    login_needed: false,
    thumb: '',
    text: '',
    pays: [],
    deal: [],
    marks: [],
    media: { imgs: [], frames: [] },
  };
  pages.keep(item, { at: uptime(), r: page, j: null });
  const judged = await pages.judge(item).catch(() => null);
  const own = sizes.length ? stock.own(item, sizes) : [];
  if (!own.length) return null;

  const benefit = judged?.benefit;
  if (!benefit || !item.buy) return { stock: own };
  const { total } = benefit;
  // A price that has changed so much belongs to something else on the page.
  if (total <= item.buy / 3 || total >= item.buy * 3) return { stock: own };
  change(item, { buy: total, buy_basis: 'benefit', benefit });
  return { stock: own, buy: total };
};

const judgeAgain = async (engine: Engine, item: AutoItem, market: Market, { stock, buy }: Seen) => {
  const given = engine.pipeline.judged.get(item, market);
  if (!given || !item.stage2?.[market]) return;
  const asked = { ...given, buy: buy ?? given.buy, stock };
  const judging = engine.sizes.judge(market, item.model_no!, asked);
  const verdict = await within(MOST_MS.verdict, judging, 'the last verdict').catch(() => null);
  if (verdict && item.stage2) item.stage2[market] = verdict;
};

/** False: nobody needs to hear of it any more. */
export const isStillWorth = async (engine: Engine, item: AutoItem): Promise<boolean> => {
  const { records, pipeline } = engine;
  const marks = item.ln;
  const isByHelper = srcOf(item) === SSG && isListOnly(SSG) && helper.on(SSG);
  try {
    const looking = (isByHelper ? readByHelper : readAgain)(engine, item);
    const seen = await within(MOST_MS.look, looking, 'the last look').catch(() => null);
    // It is being judged anew, and will be told of then.
    if (item.ln !== marks) return false;
    if (!seen) return item.notify === true;
    item.stock = seen.stock;
    await Promise.all(MARKETS.map(market => judgeAgain(engine, item, market, seen)));
    if (item.ln !== marks) return false;

    item.notify = MARKETS.some(market => item.stage2?.[market]?.notify);
    if (!item.notify) {
      item.no_alert = true;
      records.tally(item);
      records.log(`${item.model_no}: 알림 직전 재고를 다시 보니 수익 사이즈가 품절 — 알림 생략`);
    } else if (isByHelper) {
      const price = seen.buy ? ` (${seen.buy.toLocaleString('ko-KR')}원)` : '';
      records.log(`${item.model_no}: 알림 직전 크롬 확장으로 실제 최적가·재고를 확인했어요${price}.`);
    }
    records.touch(item);
    return item.notify;
  } finally {
    if (item.ln === marks) pipeline.judged.drop(item);
  }
};

/** By KREAM's latest trades the user decides, and nobody has needed them before. POIZON's take too long. */
export const addTrades = async (engine: Engine, item: AutoItem): Promise<void> => {
  const { pacing, details } = engine;
  if (!item.stage2?.kream?.notify || item.kream?.trades) return;
  const read = async () => {
    const { allowed, interval_ms } = await pacing.permit('kream', 'stage2', item.model_no!);
    if (!allowed) return;
    await pacing.waitTurn('kream', interval_ms);
    await details.fetch(item.no, 'trades').finally(() => pacing.markTurn('kream'));
  };
  await within(MOST_MS.trades, read(), 'the latest trades').catch(() => {});
};
