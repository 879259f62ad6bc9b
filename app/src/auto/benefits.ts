/** What a product really costs its buyer, after coupons, grades and ways to pay. */
import type { AutoBenefit, AutoItem } from '../../contract/page.ts';
import {
  type BenefitAnswer,
  type BenefitBody,
  type BenefitParseAnswer,
  type CardBenefitAnswer,
  type CardBenefitBody,
  PATHS,
} from '../../contract/server.ts';
import { clearedAt } from '../core/local-cache.ts';
import { assemble } from '../mall/index.ts';
import { CM29, isListOnly, loginSiteOf, MUSINSA, recipeOf, srcKey, srcOf } from './malls.ts';
import type { Benefits, Engine } from './parts.ts';
import { SiteOff, unlessOpen } from './stops.ts';

/**
 * Characters of a brand's name that are sent with a card's price; fromCard cuts off the rest.
 */
const BRAND = 60;

/**
 * Zero, fractions, NaN, null and strings all fail, so what passes can be compared and shown as a
 * whole amount.
 */
const isWon = (amount: unknown): amount is number => Number.isInteger(amount) && (amount as number) > 0;

/** Null: the server has found no price that could be one. */
export const benefitOf = (
  answer: BenefitAnswer | null | undefined,
  ...given: [raw: Parameters<typeof assemble>[1], labels?: Parameters<typeof assemble>[2]]
): AutoBenefit | null => {
  // Written as a negation so that a total that is undefined or NaN is turned away too; with `total
  // <= 0` both would slip through.
  if (!answer || !(answer.total > 0)) return null;
  // Where no breakdown can be put together, the total still stands, with no lines to explain it.
  return assemble(answer, ...given) ?? { total: answer.total, lines: [] };
};

const labelOf = ({ est, n = 0 }: CardBenefitAnswer) =>
  est === 'card' ? '목록에 나온 가격' : `같은 브랜드 상품 ${n}개로 어림한 가격`;

/**
 * What is held in the cache: the benefit, and two notes by which known() tells whether it still
 * holds.
 */
type Kept = AutoBenefit & {
  /** What a guest would pay is not the price of whoever has logged in since. */
  guest?: true;
  /** What the product's card said then. */
  card?: number;
};

/**
 * Takes off the two notes that only the cache needs, so that callers get a bare benefit.
 */
const plain = (kept: Kept | null): AutoBenefit | null => {
  if (!kept) return null;
  const { guest: _, card: _card, ...benefit } = kept;
  return benefit;
};

export const makeBenefits = (engine: Engine): Benefits => {
  const { services } = engine;
  const isMember = (item: AutoItem) => services.links.isLinked(loginSiteOf(srcOf(item)));

  // Failures are not caught here: they go up to whoever asked for the price.
  const parse = async (body: BenefitBody) =>
    (await engine.server.ask<BenefitParseAnswer>('POST', PATHS.autoBenefit, body)).benefit;

  // An estimate from the list alone, for malls whose product pages aren't read. Without a price,
  // or with 0, the server isn't asked.
  const fromCard = async (item: AutoItem): Promise<AutoBenefit | null> => {
    const card_price = item.price ?? item.card?.price;
    if (!card_price) return null;
    const body: CardBenefitBody = {
      platform: srcOf(item),
      brand: (item.brand ?? '').slice(0, BRAND),
      card_price,
    };
    const answer = await engine.server
      .ask<CardBenefitAnswer>('POST', PATHS.autoCardBenefit, body)
      .catch(unlessOpen);
    if (!answer || !isWon(answer.total)) return null;
    const { total, est } = answer;
    // A single unconfirmed line that carries the whole total, as there are no single coupons to
    // list.
    const line = { kind: 'other', label: labelOf(answer), amount: total, details: [], confirmed: false };
    return { total, est, lines: [line] };
  };

  const fromCm29 = async (item: AutoItem): Promise<Kept | null> => {
    const read = await engine.pacing.srcStep(CM29, async () =>
      services.mall.cm29.readBenefit(await engine.views.at(item), item.no),
    );
    if (!('ok' in read)) return null;
    const { name = '', brand: brand_name = '' } = item;
    const { raw29, labels } = read;
    const answer = await parse({ name, brand_name, raw29 });
    // The labels belong to the variant that the server chose. Without one the index is -1, which
    // finds nothing, and the benefit is put together without labels.
    const benefit = benefitOf(answer, { sale_price: raw29.sale_price }, labels[answer?.variant ?? -1]);
    // Spreading false adds nothing, so the note is there only for a price read without a login.
    return benefit && { ...benefit, ...(!read.logged_in && { guest: true }) };
  };

  const fromPage = async (item: AutoItem): Promise<Kept | null> => {
    const page = engine.pages.known(item);
    // It may have been read as another member, who has coupons of his own.
    if (page && page.at < clearedAt('benefit')) engine.pages.forget(item);
    const benefit = (await engine.pages.judge(item))?.benefit;
    // Asked after the judging, since only the page that was read tells whether it wanted a login.
    // A linked user whose page wanted one still counts as a guest.
    const isGuest = !isMember(item) || engine.pages.known(item)?.r.login_needed;
    return benefit ? { ...benefit, ...(isGuest && { guest: true }) } : null;
  };

  // Logs in anew at most once: the second call passes false, so a mall that still sees no login is
  // reported instead of being tried for ever.
  const fromMusinsa = async (item: AutoItem, mayLogIn = true): Promise<AutoBenefit | null> => {
    const { info, raw, labels, error } = await engine.pacing.srcStep(MUSINSA, async () =>
      services.mall.readMusinsa(await engine.views.at(item), item.no),
    );
    if (error === 'not_logged_in') {
      if (mayLogIn && (await engine.pacing.relogin(MUSINSA))) return fromMusinsa(item, false);
      await engine.pacing.report(MUSINSA, 'login_required');
      return null;
    }
    if (error === 'blocked' || !info || !raw) return null;
    const { name, brand_name, style_no_raw } = info;
    return benefitOf(await parse({ name, brand_name, style_no_raw, raw }), raw, labels);
  };

  // Two kinds of mall are named, by their constant or by having a recipe; whatever is left goes to
  // the Musinsa reader.
  const fromMall = async (item: AutoItem): Promise<Kept | null> => {
    const mall = srcOf(item);
    if (mall === CM29) return fromCm29(item);
    return recipeOf(mall) ? fromPage(item) : fromMusinsa(item);
  };

  /** A price of which something is missing is not kept. */
  const keep = (item: AutoItem, benefit: Kept | null) => {
    // The card's price at the time of reading. It goes into the cache beside the benefit, and is
    // left out when the card shows none.
    const card = item.card?.price;
    if (benefit && !benefit.partial) {
      services.cache.put('benefit', srcKey(item), { ...benefit, ...(card && { card }) });
    }
    return plain(benefit);
  };

  // A kept price falls when the card has changed: kept at 59,000 and now showing 49,000, it is
  // read anew. If either card price is missing, that test is skipped. A guest's price falls once
  // the user is a member.
  const known = (item: AutoItem) => {
    const held = services.cache.get<Kept>('benefit', srcKey(item));
    const price = item.card?.price;
    const isOutdated = held?.card && price && held.card !== price;
    return isOutdated || (held?.guest && isMember(item)) ? null : plain(held);
  };

  const read: Benefits['read'] = async item => {
    // Estimates don't pass through keep(), so each call asks the server again.
    if (isListOnly(srcOf(item))) return fromCard(item);
    return known(item) ?? keep(item, await fromMall(item));
  };

  // ---- for the price finder -----------------------------------------------------------------------------

  const readFor = async (item: AutoItem) => {
    await engine.rules.load(true);
    // Without a recipe there is no page here to take a sale price or seller from; the benefit
    // alone is told, and may come from the cache.
    if (!recipeOf(srcOf(item)))
      return { benefit: await engine.benefits.read(item), sale: null, seller: null };
    if (engine.pages.known(item)?.r.login_needed) engine.pages.forget(item);
    // Goes past known() on purpose of the two values below: a benefit from the cache would come
    // without the page that holds the sale price and seller. The new benefit is kept for later all
    // the same.
    const benefit = keep(item, await fromPage(item));
    const { r, j: judged } = engine.pages.known(item) ?? {};
    const sale = r?.sale;
    return {
      benefit,
      sale: isWon(sale) ? sale : null,
      seller: judged?.seller ?? null,
    };
  };

  // Answers with a price or with one word for why there is none; a failure while reading becomes
  // `off` or `fail` and isn't thrown.
  const at: Benefits['at'] = async (view, { platform, no, href, name, brand, price }) => {
    if (engine.running || engine.checking) return { error: 'busy' };
    const card = { name: name ?? '', brand: brand ?? '', price: price ?? null, thumb: '' };
    // Made up for this one question, and not added to the job's records here.
    const item: AutoItem = {
      no,
      platform,
      url_i: 0,
      status: 'wait',
      at: '',
      name: card.name,
      brand: card.brand,
      card,
      ...(href && { href }),
      price: card.price,
    };
    try {
      const found = await engine.views.lend(platform, view, () => readFor(item));
      if (!found) return { error: 'busy' };
      // Asked before the prices are used, so that a product that is gone isn't told as one without
      // a price.
      if (engine.pages.isGone(item)) return { error: 'gone' };
      const { sale, seller } = found;
      const total = found.benefit?.total;
      // With a sale price of 50,000 a total of 47,000 is told, but one of 50,000 gives null, as it
      // saves nothing. Where no sale price is known, any valid total is told.
      const isLower = isWon(total) && (sale === null || total < sale);
      return { benefit: isLower ? total : null, sale, seller };
    } catch (error) {
      return { error: error instanceof SiteOff ? 'off' : 'fail' };
    }
  };

  return { read, at };
};
