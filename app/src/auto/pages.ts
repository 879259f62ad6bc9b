/** Product pages of malls with recipes: read once in ten minutes, and judged by the maker's server. */
import { change } from '../../contract/change.ts';
import type { AutoBenefit, AutoItem } from '../../contract/page.ts';
import { type JudgePageAnswer, type JudgePageBody, PATHS } from '../../contract/server.ts';
import { uptime } from '../core/clock.ts';
import { type Failure, FETCH_FAILED, payLines } from '../mall/index.ts';
import { benefitOf } from './benefits.ts';
import { labelOf, loginSiteOf, recipeOf, srcKey, srcOf } from './malls.ts';
import type { Engine, HeadStop, MallPage, PageJudgement, PageMemo, Pages } from './parts.ts';
import { GONE, makeRendered } from './rendered-page.ts';
import { isUnpriced, namedPriceOf } from './splits.ts';

const FRESH_MS = 10 * 60_000;
const MOST_PAGES = 200;
const AGAIN_MS = 3000;
/** Benefits may come a moment later than the rest of the page. */
const LATE_MS = 800;

/** Another look would bring the same. */
const FINAL = ['blocked', ...GONE];

export const NOT_SOLD: HeadStop = { status: 'skip', note: '판매 종료되었거나 없는 상품이에요.' };
export const UNREAD: HeadStop = { status: 'error', note: '상품 페이지를 읽지 못했어요.' };

const BRAND = 60;
const LIMIT = 80;
const MOST_MODELS = 8;

/** Two letters and four digits: Nike's number without the colour. */
const PARTIAL = /^[a-z]{2}\d{4}$/i;
const NIKE = /나이키|nike|조던|jordan/i;

const cut = (texts: string[], count: number, length: number) =>
  texts.slice(0, count).map(text => text.slice(0, length));

const isWon = (amount: unknown): amount is number => Number.isInteger(amount) && (amount as number) > 0;

/** Some malls' pages don't name the product, only their lists do. */
const nameOf = (item: AutoItem, { name }: MallPage): string =>
  (recipeOf(srcOf(item))?.auto?.cardName && item.card?.name) || name;

/** Nothing of a product. A mall that is closed for a while answers every address with a notice, which has a title, too. */
const isBlank = ({ thumb, sale, shown, sizes, deal, login_needed }: MallPage): boolean =>
  !(thumb || sale || shown.length || sizes?.length || deal.length || login_needed);

/** Of one product among several of a page. If the page could not be read so far, the last price holds. */
const renewOwnPrice = (item: AutoItem, page: MallPage) => {
  const price = item.model_fix ? namedPriceOf(page, item.model_fix) : null;
  if (price === null) return;
  if (price === page.sale) delete item.price_fix;
  else item.price_fix = price;
};

/** Nobody knows what it costs, whatever the page says of the others. */
const lacksPrice = ({ model_fix, price_fix }: AutoItem, page: MallPage): boolean =>
  Boolean(model_fix) && !price_fix && isUnpriced(page, model_fix!);

// ---- what the server is told ----------------------------------------------------------------------------

/** Amounts that the page shows are of its own product, not of one that has another price there. */
const ownShown = (item: AutoItem, page: MallPage): JudgePageBody['shown'] | undefined => {
  const { price_fix, platform } = item;
  if (!price_fix) return lacksPrice(item, page) ? [] : undefined;
  return platform === 'lotteon' ? [{ label: '옵션 판매가', amount: price_fix, text: '옵션 판매가' }] : [];
};

export const judgeBody = (item: AutoItem, page: MallPage): JudgePageBody => {
  const recipe = recipeOf(srcOf(item))!;
  const { texts, shown, seller, options, marks, pays, text } = page;
  const own = ownShown(item, page);
  const price = lacksPrice(item, page)
    ? null
    : (item.price_fix ?? page.sale ?? item.price ?? item.card?.price);
  const ways = pays.length || !recipe.pay || !text ? pays : payLines(text, recipe.pay);
  return {
    name: (nameOf(item, page) || item.name || '').slice(0, 300),
    brand_name: (page.brand_name || item.brand || '').slice(0, BRAND),
    texts: texts.slice(0, 6),
    shown: shown.slice(0, 16),
    shown_login: page.login_needed,
    platform: recipe.src,
    seller: seller.slice(0, 6),
    ...(isWon(price) && { sale_price: price }),
    ...(own && { shown_own: own }),
    ...(options.length && { options: cut(options, 20, 120) }),
    ...(marks.length && { marks: cut(marks, 4, 80) }),
    ...(page.render_failed && { benefit_error: 'render_failed' as const }),
    ...(!own && ways.length && { pays: cut(ways, 12, 160) }),
  };
};

const judgementOf = (answer: JudgePageAnswer): PageJudgement => {
  const { model_no, model_colors, models, brand, seller, trust, benefit } = answer;
  const colours = Object.entries(model_colors ?? {}).filter(([, colour]) => typeof colour === 'string');
  const known: AutoBenefit | null = benefitOf(benefit, benefit);
  return {
    model_no: model_no || null,
    model_colors: model_colors
      ? Object.fromEntries(
          colours.slice(0, MOST_MODELS).map(([model, colour]) => [model.slice(0, 25), colour.slice(0, 12)]),
        )
      : null,
    models: Array.isArray(models)
      ? models.filter(model => typeof model === 'string').slice(0, MOST_MODELS)
      : null,
    brand: typeof brand === 'string' ? brand.slice(0, BRAND) : null,
    seller: seller ?? null,
    trust: trust
      ? { level: String(trust.level), why: (trust.why ?? []).slice(0, 3), grey: trust.grey === true }
      : null,
    benefit: known,
  };
};

// ---- the part -------------------------------------------------------------------------------------------

export const makePages = (engine: Engine): Pages => {
  const { services } = engine;
  const memo = new Map<string, PageMemo>();
  const gone = new Set<string>();
  const triedLogins = new Set<string>();
  const warned = new Set<string>();
  const readRendered = makeRendered(engine);

  const keep: Pages['keep'] = (item, page) => {
    memo.delete(srcKey(item));
    memo.set(srcKey(item), page);
    if (memo.size > MOST_PAGES) memo.delete(memo.keys().next().value!);
  };

  const isMember = (item: AutoItem) => services.links.isLinked(loginSiteOf(srcOf(item)));

  /** What the mall has shown to a guest doesn't serve whoever has logged in since. */
  const known: Pages['known'] = item => {
    const page = memo.get(srcKey(item));
    const isFresh = page && uptime() - page.at < FRESH_MS && !(page.guest && isMember(item));
    return isFresh ? page : null;
  };

  // ---- reading ------------------------------------------------------------------------------------------

  const readPage = async (item: AutoItem): Promise<MallPage | Failure> => {
    const mall = srcOf(item);
    const recipe = recipeOf(mall);
    if (!recipe) return { error: 'no_recipe' };
    const { pageReader } = services.mall;
    const { no, href } = item;
    const own = recipe.auto?.nav && engine.ns === '' ? engine.views.forPages() : null;
    const step = async (): Promise<MallPage | Failure> => {
      const page = await engine.pacing.srcStep(mall, async () => {
        if (own) return pageReader.readItemNav(own, recipe, no, href);
        if (recipe.auto?.render) return readRendered(recipe, item);
        return pageReader.readItem(await engine.views.at(item), recipe, no, href);
      });
      return 'ok' in page && isBlank(page) ? { error: FETCH_FAILED } : page;
    };

    let read = await step();
    if (!('ok' in read) && !FINAL.includes(read.error)) {
      await engine.pipeline.pause(AGAIN_MS);
      read = await step();
    }
    if (!('ok' in read)) return read;
    const mayComeLate = recipe.benefit?.length && !recipe.auto?.render && !own;
    if (read.shown.length || !mayComeLate) return read;
    await engine.pipeline.pause(LATE_MS);
    const later = await step();
    return 'ok' in later ? later : read;
  };

  const readOrWhy = async (item: AutoItem): Promise<PageMemo | Failure> => {
    const held = known(item);
    if (held) return held;
    const page = await readPage(item);
    gone.delete(srcKey(item));
    if (!('ok' in page)) {
      if (GONE.includes(page.error)) gone.add(srcKey(item));
      return page;
    }
    const entry: PageMemo = { at: uptime(), r: page, j: null, ...(!isMember(item) && { guest: true }) };
    keep(item, entry);
    return entry;
  };

  const read: Pages['read'] = async item => {
    const page = await readOrWhy(item);
    return 'error' in page ? null : page;
  };

  // ---- judging ------------------------------------------------------------------------------------------

  /** True when the mall shows its prices to a member again: what was read before counts no more. */
  const logInAgain = async (mall: string): Promise<boolean> => {
    if (triedLogins.has(mall)) return false;
    triedLogins.add(mall);
    if (!(await engine.pacing.relogin(mall))) return false;
    for (const key of memo.keys()) if (key.startsWith(`${mall}:`)) memo.delete(key);
    return true;
  };

  const warn = (mall: string) => {
    if (warned.has(mall)) return;
    warned.add(mall);
    engine.records.log(
      `${labelOf(mall)}: 로그인이 풀려 있으면 내 혜택가가 아닐 수 있어요. 플랫폼 로그인에서 확인해 주세요.`,
    );
  };

  const judge: Pages['judge'] = async item => {
    const page = await read(item);
    if (!page || page.j) return page?.j ?? null;
    const mall = srcOf(item);
    const body = judgeBody(item, page.r);
    const answer = await engine.server.ask<JudgePageAnswer>('POST', PATHS.autoPage, body);
    const judgement = judgementOf(answer);
    if (lacksPrice(item, page.r)) judgement.benefit = null;
    if (judgement.brand) item.brand ||= judgement.brand;
    if (!answer.benefit && answer.logged_out && (await logInAgain(mall))) return judge(item);
    page.j = judgement;
    if (page.r.login_needed) warn(mall);
    return judgement;
  };

  // ---- the head of a product ----------------------------------------------------------------------------

  const splitDeal = async (item: AutoItem, page: MallPage): Promise<HeadStop> => {
    const { deal, url } = page;
    const names = deal.map(({ name }) => name);
    const wanted = await engine.lists.brandPass(
      names.map(() => ''),
      names,
    );
    const kept = deal.filter((_, at) => wanted[at] !== false);
    const unwanted = deal.length - kept.length;
    engine.records.count('brand_skip', unwanted);
    const made = engine.splits.deal(item, kept, url || (item.href ?? ''));
    item.name = page.name || item.card?.name || '';
    item.thumb = page.thumb || item.thumb || '';

    const known = kept.length - made;
    const left = [
      ...(unwanted ? [`제외한 브랜드 ${unwanted}개`] : []),
      ...(known ? [`이미 담은 상품 ${known}개`] : []),
    ];
    const rest = left.length ? `(${left.join(' · ')} 제외)` : '';
    return {
      status: 'skip',
      note: `여러 상품을 묶은 딜이에요. 옵션 상품 ${deal.length}개 가운데 ${made}개를 따로 확인해요${rest}.`,
    };
  };

  /** Other products stand on the same page, or the same one in several colours. */
  const split = async (item: AutoItem, page: PageMemo, found: PageJudgement): Promise<HeadStop | null> => {
    if (item.model_of) return null;
    const { model_no, models, model_colors } = found;
    if (models && models.length >= 2) {
      const made = engine.splits.models(item, models, page, model_colors);
      return {
        status: 'skip',
        note: `한 페이지에 모델이 ${models.length}개(${models.join(', ')}) 있어요. ${made}개를 각각 확인해요.`,
      };
    }
    if (!model_no || !PARTIAL.test(model_no) || !NIKE.test(`${item.brand} ${item.name}`)) return null;
    return engine.splits.colours(item, model_no, page);
  };

  const readHead: Pages['readHead'] = async item => {
    const page = await readOrWhy(item);
    if ('error' in page) return GONE.includes(page.error) ? NOT_SOLD : UNREAD;
    const { r } = page;
    if (r.deal.length && !item.deal_of) return splitDeal(item, r);

    renewOwnPrice(item, r);
    const { card } = item;
    change(item, {
      name: nameOf(item, r) || card?.name || '',
      brand: r.brand_name || card?.brand || '',
      style_no_raw: '',
      price: lacksPrice(item, r) ? null : (item.price_fix ?? r.sale ?? card?.price ?? null),
      thumb: r.thumb || item.thumb || '',
    });
    if (r.buyLimit) item.buy_limit = r.buyLimit.slice(0, LIMIT);

    const found = await judge(item);
    if (found) {
      item.brand = found.brand || item.brand;
      const stop = await split(item, known(item) ?? page, found);
      if (stop) return stop;
      if (found.seller) item.seller = found.seller;
      if (found.trust) item.trust = found.trust;
    }
    engine.records.touch(item);
    return null;
  };

  return {
    readHead,
    read,
    judge,
    known,
    isGone: item => gone.has(srcKey(item)),
    keep,
    forget: item => void memo.delete(srcKey(item)),
    renew: () => {
      triedLogins.clear();
      for (const [key, page] of memo) {
        // The login may have run out unnoticed, and be back by now.
        if (page.r.login_needed) memo.delete(key);
        else page.j = null;
      }
    },
  };
};
