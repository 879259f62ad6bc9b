/** What a sale of each size leaves, and by which price of the mall that was counted. */
import type { AutoItem, Market } from '../../../contract/page.ts';
import type { VerdictSize } from '../../../contract/server.ts';
import { won } from '../../frame/format.ts';
import { signedWon, toneOf } from '../../product/amounts.ts';
import type { Cell } from '../../product/table.ts';

export const MARKETS: Market[] = ['kream', 'poizon'];

/** The market sells the model. */
export const isSoldOn = (item: AutoItem, market: Market) => Boolean(item[market] && !item[market]!.none);

export const buyPrice = ({ buy, price }: AutoItem) => buy ?? price ?? null;

const judged = ({ stage2 }: AutoItem, market: Market) => stage2?.[market]?.sizes ?? [];

/** Figures that were counted by another price don't count. */
export function netRows(item: AutoItem, market: Market): VerdictSize[] {
  if (judged(item, market).length) return judged(item, market);
  const { net } = item;
  return (net?.buy === buyPrice(item) && net?.[market]) || [];
}

/** All that is needed to count them is there. */
export function lacksNet(item: AutoItem, market: Market): boolean {
  const sizes = market === 'kream' ? item.kream?.delivery_sizes : item.poizon?.cn_sizes;
  return buyPrice(item) !== null && Boolean(sizes?.length) && netRows(item, market).length === 0;
}

export const bareSize = (label: string) => label.replace(/^KR\s*/i, '').trim();

/** The figures of a market by size. The longest rule in the column is that of the highest. */
export function netBySize(item: AutoItem, market: Market): (size: string) => Cell {
  const rows = netRows(item, market).filter(({ net_margin }) => Number.isFinite(net_margin));
  const nets = new Map(rows.map(row => [bareSize(row.size ?? row.label ?? ''), row.net_margin]));
  const highest = Math.max(1, ...[...nets.values()].map(Math.abs));
  return size => {
    const net = nets.get(bareSize(size));
    if (net === undefined) return ['—', 'muted'];
    return [signedWon(net), `bar ${toneOf(net)}`, Math.abs(net) / highest];
  };
}

const BY_BENEFIT = '순수익은 예상할인가(최대혜택가) 기준이에요.';

export function netNote(item: AutoItem, market: Market, failure = ''): string {
  const sizes = judged(item, market);
  if (sizes.length) return [BY_BENEFIT, extraNote(sizes)].filter(Boolean).join(' ');
  if (!netRows(item, market).length) return failure || '순수익 계산 중이에요…';
  return item.net?.basis === 'benefit'
    ? BY_BENEFIT
    : '예상할인가를 아직 확인하지 않아 판매가 기준 순수익이에요.';
}

function extraNote(sizes: VerdictSize[]): string {
  const extras = sizes.map(({ buy_add = 0 }) => buy_add).filter(extra => extra > 0);
  if (!extras.length) return '';
  const [least, most] = [Math.min(...extras), Math.max(...extras)];
  const range = least === most ? won(least) : `${won(least)}~${won(most)}`;
  return `옵션 추가 금액이 있는 사이즈는 더해서 계산했어요(+${range}).`;
}
