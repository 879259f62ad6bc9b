/** Pages whose prices come only with their scripts: their source and what they show, taken together. */
import type { AutoItem } from '../../contract/page.ts';
import { type Failure, MOVED, type PageRead, type ProductRead, type SiteRecipe } from '../mall/index.ts';
import { srcOf } from './malls.ts';
import type { Engine, MallPage } from './parts.ts';

const MOST_MARKS = 4;
/** The product is no longer sold: its page says so, or the mall shows another one in its place. */
export const GONE = ['ended', MOVED];

/** For a page whose source can't be read. */
const withoutSource = (url: string, { name, brand_name, thumb }: ProductRead): MallPage => ({
  ok: true,
  ms: 0,
  url,
  name: name ?? '',
  brand_name: brand_name ?? '',
  thumb: thumb ?? '',
  sale: null,
  shown: [],
  texts: [],
  rows: [],
  sizes: [],
  seller: [],
  pays: [],
  options: [],
  login_needed: false,
  text: '',
  deal: [],
  marks: [],
  media: { imgs: [], frames: [] },
});

const either = <T>(first: T[] | undefined, second: T[] | undefined): T[] =>
  first?.length ? first : (second ?? []);

const together = (base: MallPage, shown: ProductRead, isSourceRead: boolean): MallPage => {
  const sizes = shown.stock ?? base.sizes;
  const optRows = shown.stockOpt ?? base.optRows;
  return {
    ...base,
    brand_name: base.brand_name || shown.brand_name || '',
    slowMs: isSourceRead ? base.ms : (shown.loadMs ?? 0),
    shown: shown.shown,
    pays: shown.pays ?? [],
    sale: shown.sale ?? base.sale,
    ...(sizes && { sizes }),
    ...(optRows && { optRows }),
    seller: either(shown.seller, base.seller),
    marks: [...new Set([...base.marks, ...(shown.marks ?? [])])].slice(0, MOST_MARKS),
    media: shown.media ?? base.media,
    login_needed: base.login_needed || shown.login_needed === true,
    texts: either(base.texts, shown.texts),
    deal_items: shown.deal_items ?? [],
    options: either(shown.options, base.options),
  };
};

export const makeRendered =
  (engine: Engine) =>
  async (recipe: SiteRecipe, item: AutoItem): Promise<MallPage | Failure> => {
    const { pageReader, readShown, lotteonBundleStock } = engine.services.mall;
    const url = pageReader.itemUrl(recipe, item.no, item.href);
    if (!url) return { error: 'no_url' };
    const view = engine.views.of(srcOf(item));
    const [source, shown] = await Promise.all([
      pageReader.readItem(view, recipe, item.no, item.href),
      readShown(view, url, recipe, { quick: true }).catch((): Failure => ({ error: 'fetch_failed' })),
    ]);
    const isBlocked = (read: PageRead | ProductRead | Failure) => 'error' in read && read.error === 'blocked';
    if (isBlocked(shown)) return { error: 'blocked' };
    if (isBlocked(source)) return source;
    if ('error' in shown && GONE.includes(shown.error)) return shown;
    // That it is over, a source may say in a layer that nobody sees.
    if ('error' in source && source.error === MOVED) return source;

    const isSourceRead = 'ok' in source;
    if ('error' in shown) {
      if (!isSourceRead) return source;
      return recipe.benefit?.length ? { ...source, render_failed: true } : source;
    }
    if (!isSourceRead && !shown.name && !shown.shown.length) return source;
    const page = together(isSourceRead ? source : withoutSource(url, shown), shown, isSourceRead);
    if (recipe.id !== 'lotteon' || !url.includes('/bundle/')) return page;
    const bundleStock = await lotteonBundleStock(url).catch(() => null);
    return bundleStock ? { ...page, bundleStock } : page;
  };
