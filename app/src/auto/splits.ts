/** Several products on one page, each an item of its own: a bundle, several models, the colours of one model. */
import { change } from '../../contract/change.ts';
import { type AutoItem, type CardSummary, type Result, refuse } from '../../contract/page.ts';
import { type ColourModelsAnswer, type ColourModelsBody, PATHS } from '../../contract/server.ts';
import { now, today } from '../core/clock.ts';
import { owner } from '../core/store.ts';
import { colorsOf } from '../mall/index.ts';
import type { PoizonCandidate } from '../market/index.ts';
import { CM29, itemUrl, labelOf, srcOf } from './malls.ts';
import type { Engine, HeadStop, PageMemo, Splits } from './parts.ts';
import { namingModel } from './stock.ts';
import { Halt, Unanswered } from './stops.ts';

const MOST = { siblings: 12, deal: 40, candidates: 30, unsure: 6, options: 5 };
const KEY = /^[A-Za-z0-9_-]{1,24}$/;
const FULL_MODEL = /^[A-Za-z0-9._-]{4,30}$/;
const COLOUR = 12;

const isPrice = (won: unknown): won is number => Number.isInteger(won) && (won as number) > 0;

const cardOf = ({ thumb = '', brand = '', name = '', price }: Partial<CardSummary>): CardSummary => ({
  thumb: thumb.slice(0, 500),
  brand,
  name: name.slice(0, 200),
  price: isPrice(price) ? price : null,
});

// ---- what a model costs on a page with several ----------------------------------------------------------

const OPTION_PRICE = /\(\s*([\d,]{3,})\s*원\s*\)/;

/** Of a bundle's products; the least where several name the model. */
const dealPriceOf = ({ deal_items }: PageMemo['r'], model: string): number | null => {
  const prices = namingModel(model, deal_items).flatMap(({ price }) => (isPrice(price) ? price : []));
  return prices.length ? Math.min(...prices) : null;
};

export const namedPriceOf = (page: PageMemo['r'], model: string): number | null => {
  const options = page.options.filter(text => text.toUpperCase().includes(model.toUpperCase()));
  const inOption = () => {
    const shown = options.flatMap(text => OPTION_PRICE.exec(text)?.[1] ?? [])[0];
    return shown ? Number(shown.replaceAll(',', '')) : null;
  };
  const price = dealPriceOf(page, model) ?? inOption();
  return isPrice(price) ? price : null;
};

/** The page lists the model by itself, at a price that nobody could read: its own price is that of others. */
export const isUnpriced = (page: PageMemo['r'], model: string): boolean =>
  namingModel(model, page.deal_items).length > 0 && namedPriceOf(page, model) === null;

/** Null: what the page itself costs. */
export const ownPriceOf = (page: PageMemo['r'], model: string): number | null => {
  const price = namedPriceOf(page, model);
  return price === page.sale ? null : price;
};

// ---- the part -------------------------------------------------------------------------------------------

type Child = Partial<AutoItem> & { no: string };

export const makeSplits = (engine: Engine): Splits => {
  const { services } = engine;

  // ---- new items ----------------------------------------------------------------------------------------

  const add = (parent: AutoItem, child: Child, page?: PageMemo) => {
    const { records, pages } = engine;
    const { url_i, platform } = parent;
    const item: AutoItem = { url_i, platform, status: 'wait', at: today().toISOString(), ...child };
    records.add(item);
    if (page) pages.keep(item, { ...page, j: null });
  };

  /** A product that was split off before: no list page shows it, so nobody else sees that its price has changed. */
  const renew = (item: AutoItem, child: Child, page?: PageMemo): boolean => {
    const price = child.card?.price ?? null;
    const isSame = price === null || price === item.card?.price;
    if (isSame || engine.pipeline.list().includes(item.no) || engine.job.queue.includes(item.no))
      return false;
    engine.lists.refresh(item, child.card!);
    delete item.price_fix;
    if (child.price_fix) item.price_fix = child.price_fix;
    if (page) engine.pages.keep(item, { ...page, j: null });
    engine.records.count('changed');
    engine.records.touch(item);
    return true;
  };

  /** True when the child waits for its verdict now. `origin` names the field that leads back to the parent. */
  const queue = (
    parent: AutoItem,
    origin: 'sib_of' | 'deal_of' | 'model_of',
    child: Child,
    page?: PageMemo,
  ): boolean => {
    if (!KEY.test(child.no)) return false;
    const known = engine.records.item(child.no);
    if (known) {
      const isOwn = known[origin] === parent.no && known.model_fix === child.model_fix;
      if (!isOwn || !renew(known, child, page)) return false;
    } else add(parent, { ...child, [origin]: parent.no }, page);
    engine.job.queue.push(child.no);
    return true;
  };

  const finish = (made: boolean[]): number => {
    const count = made.filter(Boolean).length;
    if (count) engine.pipeline.wake();
    engine.records.save();
    return count;
  };

  // ---- bundles, colours with a page of their own, models ------------------------------------------------

  const siblings: Splits['siblings'] = (item, others) => {
    if (srcOf(item) !== CM29 || item.sib_of || !Array.isArray(others)) return 0;
    const made = others.slice(0, MOST.siblings).map(({ no, name, price }) => {
      if (!Number.isInteger(no) || !/^\d{1,12}$/.test(String(no))) return false;
      const key = `c${no}`;
      engine.records.markSeen(CM29, key);
      return queue(item, 'sib_of', { no: key, ...(name && { card: cardOf({ name, price }) }) });
    });
    const count = finish(made);
    if (count) engine.records.log(`다른 색상 ${count}개를 더 확인해요.`);
    return count;
  };

  const deal: Splits['deal'] = (item, products, url) => {
    const address = URL.parse(url);
    const made = products.slice(0, MOST.deal).map(({ id, name, price, thumb }) => {
      if (!/^\d{6,20}$/.test(id)) return false;
      engine.records.markSeen(srcOf(item), id);
      return queue(item, 'deal_of', {
        no: id,
        ...((name || thumb) && { card: cardOf({ name, price, thumb }) }),
        ...(address?.protocol === 'https:' && {
          href: `${address.origin}/item/itemView.ssg?itemId=${id}`,
        }),
      });
    });
    return finish(made);
  };

  const models: Splits['models'] = (item, numbers, page, colours) => {
    const made = numbers.map((model, at) => {
      const price = ownPriceOf(page.r, model);
      const shared = isUnpriced(page.r, model) ? null : (item.price ?? item.card?.price);
      return queue(
        item,
        'model_of',
        {
          no: `${item.no}_m${at + 1}`,
          model_fix: model,
          model_no: model,
          model_set: numbers,
          ...(colours?.[model] && { model_color: colours[model] }),
          href: item.href ?? itemUrl(item) ?? '',
          ...(price && { price_fix: price }),
          card: cardOf({
            thumb: item.thumb ?? item.card?.thumb,
            brand: item.brand ?? item.card?.brand,
            name: item.name ?? item.card?.name,
            price: price ?? shared,
          }),
        },
        page,
      );
    });
    return finish(made);
  };

  // ---- a model number without its colour ----------------------------------------------------------------

  /** All colours that POIZON has of it; null: it has one, or can't be asked. */
  const coloursSold = async (partial: string): Promise<PoizonCandidate[] | null> => {
    const { pacing, running } = engine;
    const ask = running ? pacing.waitPermit : pacing.permit;
    const { allowed, interval_ms } = await ask('poizon', 'stage1', partial);
    if (!allowed) return null;
    await pacing.waitTurn('poizon', interval_ms);
    const isStale = () => engine.stopAsked !== null;
    const found = await services.market
      .poizon(partial, isStale, { partial: true })
      .finally(() => pacing.markTurn('poizon'));
    const isOpen = 'error' in found && found.error === 'ambiguous' && found.candidates.length > 1;
    return isOpen ? found.candidates : null;
  };

  const modelsOfColours = (item: AutoItem, partial: string, colors: string[], found: PoizonCandidate[]) => {
    const body: ColourModelsBody = {
      model_no: partial.toUpperCase(),
      brand: (item.brand ?? '').slice(0, 60),
      colors: colors.map(colour => colour.slice(0, 40)),
      candidates: found
        .slice(0, MOST.candidates)
        .filter(({ full }) => full)
        .map(({ spu, full, name }) => ({
          spu: spu.slice(0, 30),
          full: full.slice(0, 40),
          name: name.slice(0, 160),
        })),
    };
    return engine.server.ask<ColourModelsAnswer>('POST', PATHS.autoColours, body);
  };

  type Unsure = ColourModelsAnswer['unsure'][number];

  const askElsewhere = (parent: AutoItem, no: string, cands: { id: string }[]) => {
    const child = engine.records.item(no);
    if (!child || !services.askMatch) return;
    const pages = cands.map(({ id }) => services.market.poizonLinkOf(id));
    const about = { src: itemUrl(parent), shop: labelOf(srcOf(parent)), pages };
    services.askMatch(child, about, choice => pickColour(no, choice, 'telegram'));
  };

  /** The user says which model this colour is; until then it waits outside the queue. */
  const askUser = (
    item: AutoItem,
    partial: string,
    { color, options }: Unsure,
    at: number,
    page: PageMemo,
  ) => {
    const model_color = color.slice(0, COLOUR);
    const cands = options
      .filter(({ full }) => FULL_MODEL.test(full))
      .slice(0, MOST.options)
      .map(({ spu, full, name }) => ({
        id: String(spu),
        full: full.toUpperCase(),
        name: name.slice(0, 120),
        price: null,
        brand: '',
        thumb: '',
      }));
    const no = `${item.no}_c${at}`;
    const isKnown = engine.job.items.some(
      one => one.model_of === item.no && one.match?.color === model_color,
    );
    if (!cands.length || !KEY.test(no) || isKnown || engine.records.item(no)) return false;
    const name = item.name ?? item.card?.name ?? '';
    const brand = item.brand ?? item.card?.brand ?? '';
    const card = cardOf({ ...item.card, name, brand, thumb: item.thumb ?? item.card?.thumb });
    const match = { q: partial, kind: 'poizon-color' as const, color: model_color, cands };
    add(
      item,
      {
        no,
        status: 'no_model',
        model_of: item.no,
        model_color,
        model_guess: partial,
        name,
        brand,
        card,
        href: item.href ?? itemUrl(item) ?? '',
        style_no_raw: item.style_no_raw || partial,
        match: { ...match, state: 'wait', at: now() },
      },
      page,
    );
    askElsewhere(item, no, cands);
    return true;
  };

  const splitColours = async (item: AutoItem, partial: string, page: PageMemo): Promise<HeadStop | null> => {
    const colors = colorsOf(page.r.optRows);
    if (!colors.length || engine.job.off.poizon || engine.stopAsked) return null;
    const own = owner();
    const found = await coloursSold(partial);
    if (!found) return null;
    const { partial: isPartial, pairs, unsure, none } = await modelsOfColours(item, partial, colors, found);
    if (owner() !== own || !isPartial || !(pairs.length || unsure.length)) return null;

    const sure = pairs.filter(({ full, color }) => FULL_MODEL.test(full) && typeof color === 'string');
    const byModel = Object.fromEntries(sure.map(({ full, color }) => [full.toUpperCase(), color]));
    const made = sure.length ? models(item, Object.keys(byModel), page, byModel) : 0;
    let asked = 0;
    for (const entry of unsure.slice(0, MOST.unsure)) {
      if (typeof entry.color !== 'string') continue;
      if (askUser(item, partial, entry, made + asked + 1, page)) asked++;
    }
    engine.records.save();
    // Read again, the page has all its items already.
    if (!engine.job.items.some(({ model_of }) => model_of === item.no)) return null;
    const parts = [
      `${partial} 품번을 색상별로 나눴어요. 바로 확인하는 색상 ${made}개`,
      ...(asked ? [`직접 골라야 하는 색상 ${asked}개`] : []),
      ...(none.length ? [`POIZON에 없는 색상 ${none.length}개 제외`] : []),
    ];
    return { status: 'skip', note: `${parts.join(', ')}.` };
  };

  const colours: Splits['colours'] = async (item, partial, page) => {
    try {
      return await splitColours(item, partial, page);
    } catch (error) {
      if (error instanceof Halt || error instanceof Unanswered) throw error;
      console.error(`colours of ${partial}:`, error);
      return null;
    }
  };

  // ---- what the user says -------------------------------------------------------------------------------

  const pickColour: Splits['pickColour'] = async (no, choice, by): Promise<Result<{ model_no?: string }>> => {
    const { records, rechecks } = engine;
    const item = records.item(no);
    const match = item?.match;
    if (!item || match?.kind !== 'poizon-color' || !Array.isArray(match.cands)) {
      return refuse('색상을 고를 상품을 찾지 못했어요.');
    }
    if (match.state === 'done') return refuse(`이미 ${match.pick}번으로 매칭했어요.`);
    if (choice === 0) {
      match.state = 'nomatch';
      change(item, { status: 'skip', note: '맞는 색상이 없어 제외했어요.' });
      records.touch(item);
      return { ok: true, message: '맞는 색상이 없는 상품으로 두었어요.' };
    }
    const chosen = match.cands[choice - 1];
    if (!chosen?.full) return refuse(`고를 수 있는 번호는 1~${match.cands.length}번이에요.`);
    const model_no = chosen.full;
    const before = match.state;
    change(match, { state: 'done', pick: choice, by: by || 'app' });
    const answer = await rechecks.again(item, '', '고른 색상으로', () =>
      change(item, {
        model_no,
        model_fix: model_no,
        model_manual: true,
        model_set: match.cands.flatMap(({ full }) => full ?? []),
      }),
    );
    if (!answer.ok) {
      match.state = before;
      return { ...answer, model_no };
    }
    const message = `${choice}번(${model_no})으로 ${match.color} 색상을 매칭했어요. 이 품번으로 다시 확인해요.`;
    return { ...answer, model_no, message };
  };

  return { siblings, deal, models, colours, pickColour };
};
