/** What the best offers really cost the user: read on their own pages, with his coupons and cards. */
import type { Page } from '../../../shell/types.ts';
import type { FinderItem, FinderProgress, FinderRun } from '../../contract/page.ts';
import type { FinderCard } from '../../contract/server.ts';
import type { BenefitAt } from '../auto/index.ts';
import { sleep } from '../core/clock.ts';
import * as links from '../links/index.ts';
import { isOther } from '../mall/index.ts';
import { type Mall, mallOf } from './malls.ts';
import { spend, takeTurn } from './pacing.ts';
import { isBlocked, load, where } from './pages.ts';

const MOST_PAGES = 6;
const MOST_OF_MALL = 2;
const SHOWN_MS = 1200;
const FAILED_MS = 400;

export interface Target {
  mall: Mall;
  card: FinderCard;
  /** What came of it. */
  state: string;
}

export const targetsOf = (items: FinderItem[], cards: FinderCard[]): Target[] => {
  const targets: Target[] = [];
  for (const item of items) {
    if (targets.length === MOST_PAGES) break;
    const mall = mallOf(item.pf);
    if (item.trust?.level === 'warn' || !mall?.rec || !item.href.startsWith('https:')) continue;
    const ofMall = targets.filter(target => target.mall === mall).length;
    if (ofMall >= (mall.pages ?? MOST_OF_MALL)) continue;
    const card = cards.find(({ pf, id }) => pf === item.pf && id === item.id);
    if (!card || targets.some(target => target.card === card)) continue;
    targets.push({ mall, card, state: 'wait' });
  }
  return targets;
};

const isWon = (amount: unknown): amount is number => Number.isInteger(amount) && (amount as number) > 0;

/** The state that ends the reading of one target. */
const readTarget = async (page: Page, { mall, card }: Target, benefitAt: BenefitAt): Promise<string> => {
  if (links.forReaders.rests(mall.id)) return 'resting';
  if (!spend(mall.id)) return 'rest';
  await takeTurn(mall.id);
  const ok = await load(page, card.href);
  await sleep(ok ? SHOWN_MS : FAILED_MS);
  if (await isBlocked(page)) return 'blocked';
  if (isOther(card.href, page.url)) return 'gone';
  card.benefit = null;
  const { id: no, href, name, brand, price } = card;
  const found = await benefitAt(page, {
    platform: mall.rec!,
    no,
    href,
    name,
    brand,
    ...(price !== null && { price }),
  }).catch(() => ({ error: 'fail' }) as const);
  if ('error' in found) return found.error;
  card.benefit = found.benefit;
  if (isWon(found.sale)) card.sale = found.sale;
  if (found.seller) {
    card.seller_grade = found.seller.grade;
    if (found.seller.name) card.seller_name = found.seller.name.slice(0, 40);
  }
  return card.benefit ? 'ok' : 'none';
};

/** Two malls that are read alike are never read at the same time. */
export const groupsOf = (targets: Target[]) => [...Map.groupBy(targets, ({ mall }) => mall.rec).values()];

export const readBenefits = async (
  targets: Target[],
  pages: Page[],
  benefitAt: BenefitAt,
  hear: (progress: FinderProgress) => void,
  isStopped: () => boolean,
): Promise<FinderRun['ben']> => {
  const groups = groupsOf(targets);
  const total = targets.length;
  let done = 0;
  hear({ phase: 'benefit', done, total });
  const work = async (page: Page) => {
    for (let group = groups.shift(); group; group = groups.shift()) {
      for (const target of group) {
        if (isStopped()) return;
        target.state = await where(target.mall.id, page, there => readTarget(there, target, benefitAt));
        hear({ phase: 'benefit', done: ++done, total });
        if (target.state === 'blocked') break;
      }
    }
  };
  await Promise.all(pages.map(work));
  return {
    total,
    ok: targets.filter(({ state }) => state === 'ok').length,
    busy: targets.some(({ state }) => state === 'busy'),
    list: targets.map(({ mall, state }) => `${mall.id}:${state}`),
  };
};
