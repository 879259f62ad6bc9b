/** What was sold lately on both markets, by size. */
import type { Item } from './item.ts';

export function bindTrades(): void {}

export function paintTrades(_item: Item | null): void {}
