/** What a product is: its name and price, and the model number by which the markets know it. */
import { change } from '../../contract/change.ts';
import type { AutoItem } from '../../contract/page.ts';
import { type AutoModelsAnswer, type AutoModelsBody, PATHS } from '../../contract/server.ts';
import { CM29, isListOnly, modelMallOf, recipeOf, srcKey, srcOf } from './malls.ts';
import { NOT_SOLD } from './pages.ts';
import type { Engine, Head, HeadStop, StepResult } from './parts.ts';
import { isSameProduct, productOf } from './same-product.ts';
import { Halt, SiteOff, unlessHalted, unlessOpen } from './stops.ts';
import { setPicks } from './url-list.ts';

const WAITS_MS = [3000, 10_000, 25_000];
const MOST_OPTIONS = 20;
const MOST_ALTS = 3;
const NO_MODEL = '모델번호를 찾지 못했어요.';

const OFFLINE: HeadStop = { status: 'skip', note: '오프라인 매장에서만 파는 상품이에요.' };
const skip = (note: string): HeadStop => ({ status: 'skip', note });

/** What the mall says of a product that rarely changes. */
interface Basic {
  name: string;
  brand_name: string;
  style_no_raw: string;
  thumb: string;
  offline_only?: true;
  sib?: NonNullable<AutoItem['sib_pending']>;
}
/** The answer of either mall's reader. */
interface BasicRead extends StepResult {
  ok?: true;
  why?: string;
  name?: string;
  brand_name?: string;
  style_no_raw?: string;
  sale_price?: number | null;
  thumb?: string;
  offline_only?: boolean;
  siblings?: Basic['sib'];
}

/** Where the mall's own number is the maker's. */
const styleInNumber = ({ no, platform }: AutoItem): string =>
  recipeOf(srcOf({ platform }))?.detail?.idModel && /^[A-Za-z0-9][A-Za-z0-9-]{4,20}$/.test(no) ? no : '';

const listed = (keys: string[] | undefined, { no }: AutoItem) => keys?.includes(no) === true;

export const makeHead = (engine: Engine): Head => {
  const { services } = engine;

  // ---- name and price -----------------------------------------------------------------------------------

  const fromCard = (item: AutoItem): HeadStop | null => {
    const { name, brand, price, thumb, soldOut } = item.card ?? {};
    if (soldOut) return skip('목록 카드에 품절로 보여요.');
    if (!name || !price) return skip('목록 카드에 상품명이나 가격이 없어요.');
    change(item, { name, brand: brand ?? '', style_no_raw: '', price, listOnly: 1 });
    item.thumb = thumb || item.thumb || '';
    engine.records.touch(item);
    return null;
  };

  const take = (
    item: AutoItem,
    { name, brand_name, style_no_raw, thumb, sib }: Basic,
    price: number | null,
  ) => {
    change(item, { name, brand: brand_name, style_no_raw, price });
    item.thumb = thumb || item.thumb || '';
    if (sib) item.sib_pending = sib;
    engine.records.touch(item);
  };

  const readOnce = (item: AutoItem): Promise<BasicRead> =>
    engine.pacing.srcStep<BasicRead>(srcOf(item), async () => {
      const { cm29, musinsaStock } = services.mall;
      return (srcOf(item) === CM29 ? cm29 : musinsaStock).readBasic(await engine.views.at(item), item.no);
    });

  /** A mall that says no isn't asked again; one that has lost the product once may find it again. */
  const readPatiently = async (item: AutoItem): Promise<BasicRead> => {
    let wasGone = false;
    for (const wait of WAITS_MS) {
      const read = await readOnce(item);
      const isGone = read.error === 'gone';
      if (read.ok || read.error === 'blocked' || (isGone && wasGone)) return read;
      wasGone = isGone;
      await engine.pipeline.pause(isGone ? WAITS_MS[0]! : wait);
    }
    return readOnce(item);
  };

  const fromMall = async (item: AutoItem): Promise<HeadStop | null> => {
    const key = srcKey(item);
    const known = services.cache.get<Basic>('basic', key);
    if (known?.offline_only) return OFFLINE;
    if (known && item.card?.price) {
      take(item, known, item.card.price);
      return null;
    }
    const read = await readPatiently(item);
    if (read.error === 'gone') return NOT_SOLD;
    if (!read.ok) {
      const why = read.why ?? read.status;
      return { status: 'error', note: `상품 정보를 읽지 못했어요.${why ? ` (${why})` : ''}` };
    }
    const { name = '', brand_name = '', style_no_raw = '', thumb = '', siblings } = read;
    const basic: Basic = {
      name,
      brand_name,
      style_no_raw,
      thumb,
      ...(read.offline_only && { offline_only: true }),
      ...(siblings?.length && { sib: siblings }),
    };
    services.cache.put('basic', key, basic);
    if (basic.offline_only) return OFFLINE;
    take(item, basic, read.sale_price ?? null);
    return null;
  };

  const readName = (item: AutoItem): Promise<HeadStop | null> | HeadStop | null => {
    const mall = srcOf(item);
    if (isListOnly(mall)) return fromCard(item);
    return recipeOf(mall) ? engine.pages.readHead(item) : fromMall(item);
  };

  // ---- the model number ---------------------------------------------------------------------------------

  const ask = (item: AutoItem, options?: string[]) => {
    const { no, name = '', brand = '', style_no_raw } = item;
    const style = style_no_raw || styleInNumber(item);
    const body: AutoModelsBody = {
      platform: srcOf(item),
      ...(engine.ns === 'scan' && { scan: true }),
      items: [{ key: no, name, brand_name: brand, style_no_raw: style, ...(options && { options }) }],
    };
    return engine.server.ask<AutoModelsAnswer>('POST', PATHS.autoModels, body);
  };

  /** What this computer remembers of it. */
  const recall = (item: AutoItem) => {
    const { localModelOf } = services.market;
    const model = localModelOf(modelMallOf(item), item.no) ?? localModelOf(srcOf(item), item.no);
    if (model) change(item, { model_no: model, model_manual: true, model_map: 'local' });
  };

  /** Some pages name the model only in their options. */
  const fromOptions = async (item: AutoItem): Promise<void> => {
    const rows = await engine.stock.read(item, [], true).catch(error => {
      if (error instanceof SiteOff || error instanceof Halt) throw error;
      return null;
    });
    if (!rows) return;
    const texts = new Set(
      rows
        .flatMap(({ opt = '', colors = [] }) => [opt, ...colors.map(({ c }) => c)])
        .map(text => text.trim())
        .filter(Boolean),
    );
    const options = [...texts].slice(0, MOST_OPTIONS);
    const answer = options.length ? await ask(item, options).catch(unlessOpen) : null;
    const model = answer?.models?.[item.no];
    if (model) change(item, { model_no: model, model_from: 'options' });
    item.stock = rows;
    engine.records.touch(item);
  };

  /** The page itself goes before what the server makes of its name. */
  const choose = async (item: AutoItem, answer: AutoModelsAnswer): Promise<void> => {
    const { no, model_fix } = item;
    const mapped = answer.mapped?.[no];
    const hasPage = recipeOf(srcOf(item)) !== null && !isListOnly(srcOf(item));
    const isOpen = !model_fix && !mapped;
    const page = hasPage && isOpen ? await engine.pages.judge(item) : null;
    const pick = item.picks?.kream;
    // Both markets are asked for the listing that was picked, whatever the mall's page says.
    const listed = isOpen && pick ? services.market.nameOf('kream', pick.v).model : '';
    const onPage = model_fix || listed || page?.model_no;
    item.model_no = onPage || answer.models?.[no] || null;
    const alts = answer.alts?.[no];
    if (isOpen && !onPage && Array.isArray(alts) && alts.length) {
      item.model_alts = alts.slice(0, MOST_ALTS).map(String);
    }
    if (mapped) item.mapped = mapped;

    if (!item.model_no && pick && pick.v !== '0' && /^\d{1,20}$/.test(pick.v)) {
      change(item, { model_no: `KREAM-${pick.v}`, model_manual: true, model_map: pick.s });
    }
    if (!item.model_no && !recipeOf(srcOf(item))) await fromOptions(item);
  };

  const lookUp = async (item: AutoItem): Promise<HeadStop | null> => {
    const answer = await ask(item);
    if (listed(answer.skip_brand, item)) {
      return skip(
        engine.ns === 'scan' ? '백그라운드 스캔에서 제외한 브랜드예요.' : '소싱 설정에서 제외한 브랜드예요.',
      );
    }
    const { no } = item;
    setPicks(item, answer.picks?.[no]);
    delete item.kskip;
    if (listed(answer.skip_kream, item) && !item.picks?.kream) item.kskip = true;
    item.brand = answer.brands?.[no] || item.brand;
    const words = answer.queries?.[no];
    if (words) item.nq = words;

    if (!item.model_no) await choose(item, answer);
    if (!item.model_no) return { status: 'no_model', note: NO_MODEL, q: words ?? '' };

    const search = item.picks?.q;
    if (search && services.market.isPseudo(item.model_no)) {
      services.market.rememberPoizonKey(item.model_no, search.v);
    }
    engine.records.touch(item);
    return null;
  };

  /** The user may have put it right elsewhere since, or taken that back: then it is looked up like a new one. */
  const forgetIfOther = async (item: AutoItem): Promise<void> => {
    const { no, model_no, model_fix, picks, mapped = item.model_map } = item;
    if (!model_no || !picks || model_fix) return;
    const answer = await ask(item).catch(unlessHalted);
    if (!answer || listed(answer.skip_brand, item)) return;
    const said = { ...item };
    setPicks(said, answer.picks?.[no]);
    if (answer.mapped?.[no]) said.model_no = answer.models?.[no] ?? model_no;
    // What the server could not be told is known here alone.
    else if (mapped && mapped !== 'local') said.model_no = null;
    if (isSameProduct(said, productOf(item))) return;
    item.model_no = null;
    for (const name of ['picks', 'mapped', 'model_manual', 'model_map'] as const) delete item[name];
  };

  const read: Head['read'] = async item => {
    if (!item.name) {
      const stop = await readName(item);
      if (stop) return stop;
      await forgetIfOther(item);
    }
    if (!item.model_no) recall(item);
    if (!item.model_no || !item.picks) {
      const end = await lookUp(item);
      if (end) return end;
    }
    const siblings = item.sib_pending;
    delete item.sib_pending;
    if (siblings) engine.splits.siblings(item, siblings);
    return null;
  };

  return { read };
};
