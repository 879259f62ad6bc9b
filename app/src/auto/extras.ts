/** What the first look at a market did not bring: trades, prices and sales by size, volumes. For the eye, not the verdict. */
import type { AutoItem, AutoKream, AutoPoizon, Market } from '../../contract/page.ts';
import type { Engine, Stage1 } from './parts.ts';
import { isSameProduct, productOf } from './same-product.ts';

const MOST_SIZES = 60;

/** Takes over what the record lacks; true when there was any of it. */
const fill = <T extends object>(record: T, found: { [K in keyof T]?: T[K] | null } | null): boolean => {
  const names = Object.keys(found ?? {}) as (keyof T)[];
  const missing = names.filter(name => !record[name] && found![name]);
  for (const name of missing) record[name] = found![name]!;
  return missing.length > 0;
};

const kreamExtras = async (engine: Engine, item: AutoItem, isLate: () => boolean) => {
  const record = item.kream;
  if (!record || (record.trades && record.vol)) return;
  const shared = (await engine.stage1.shared('kream', item)) as Pick<AutoKream, 'trades' | 'vol'> | null;
  if (!shared || isLate()) return;
  const { trades, vol } = shared;
  if (!fill(record, { trades, vol })) return;
  record.url ??= engine.services.market.kreamUrlOf(item.model_no!);
  engine.records.touch(item);
};

const poizonExtras = async (engine: Engine, item: AutoItem, stage1: Stage1, isLate: () => boolean) => {
  const { stage1: reads, records, services, details, sizes } = engine;
  const record = item.poizon;
  if (!record) return;
  const lacksSizes = () => !record.cn_sizes || !record.size_sales;
  /** Later readings of the model's sizes start from them. */
  const passOn = () => {
    if (record.cn_sizes) stage1.cn_sizes ??= record.cn_sizes;
    records.touch(item);
  };

  const group = reads.group('poizon', item);
  if (group?.size_sales && lacksSizes()) {
    fill(record, { cn_sizes: group.cn_sizes, size_sales: group.size_sales });
    records.touch(item);
  }

  if (lacksSizes() || !record.vol) {
    type Shared = Pick<AutoPoizon, 'cn_sizes' | 'size_sales' | 'vol'>;
    const shared = (await reads.shared('poizon', item)) as Shared | null;
    if (isLate()) return;
    if (shared) {
      const { cn_sizes, size_sales, vol } = shared;
      if (fill(record, { size_sales })) record.xs = true;
      fill(record, { cn_sizes, vol });
      passOn();
    }
  }

  if (lacksSizes() && record.spu) {
    const read = await services.market.poizonSizes(record.spu, false, item.model_no!);
    if (isLate()) return;
    if ('ok' in read) {
      record.cn_sizes ??= read.sizes.slice(0, MOST_SIZES);
      if (read.size_sales) {
        record.size_sales = read.size_sales.slice(0, MOST_SIZES);
        record.xs = false;
      }
      passOn();
      const { cn_sizes, size_sales } = record;
      reads.putGroup('poizon', item, { cn_sizes, size_sales });
      reads.share('poizon', item, { cn_sizes, ...(size_sales && { size_sales }) });
    }
  }
  if (record.unpriced && record.cn_sizes) {
    await sizes.profit(item);
    records.touch(item);
  }
  await details.poizonVolume(item);
};

export const addExtras = async (
  engine: Engine,
  market: Market,
  item: AutoItem,
  stage1: Stage1,
): Promise<void> => {
  if (stage1.none || !item.model_no) return;
  const asked = productOf(item);
  const record = item[market];
  const isLate = () => !isSameProduct(item, asked) || item[market] !== record;
  try {
    await engine.pacing.breakGate();
    if (isLate()) return;
    if (market === 'kream') await kreamExtras(engine, item, isLate);
    else await poizonExtras(engine, item, stage1, isLate);
  } catch (error) {
    console.error(`${market} ${asked.model}, extras:`, error);
  }
};
