/** A product as the partner centre offers it for a new ask, with its sizes and their market. */
import { refuse } from '../../../contract/page.ts';
import { sleep } from '../../core/clock.ts';
import * as marks from '../marks/partner-centre.ts';
import type { WorkWindow } from '../work-window.ts';
import { inCentre, type Json, visit } from './centre.ts';
import { isRefused, listIn, picture, price, type Refused, text } from './fields.ts';

const MOST_SIZES = 60;
const GAP_MS = 500;
/**
 * The first character plus 2 to 39 more make 3 to 40 in all. It is tested on upper-case text
 * without spaces, so a typed name in Hangul is turned down before a page is opened.
 */
const MODEL = /^[A-Z\d][A-Z\d/_.-]{2,39}$/;

const SAYS = {
  typed: '모델번호(예: DX5025-100)나 상품 번호를 넣어 주세요.',
  notFound: '판매자센터에서 같은 모델번호 상품을 찾지 못했어요. 상품 번호로 넣어 보세요.',
  nothing: '판매자센터에 이 모델번호로 찾은 상품이 없어요.',
  notRead: '판매자센터 상품 정보를 읽지 못했어요.',
};

// ---- whether it is the same model -----------------------------------------------------------------------

const plain = (model: string) => model.toUpperCase().replace(/[\s_/.-]/g, '');

/** Some makers put other parts between the two that count: `1AB123 XYZ F0002`. */
const twoParts = (model: string) => {
  const parts = model
    .toUpperCase()
    .split(/[\s_/,-]+/)
    .filter(Boolean);
  // Only the outer parts are kept: `1AB123 XYZ F0002` gives `1AB123` and `F0002`, joined below as
  // `1AB123-F0002`. The defaults cover a text that held nothing but separators.
  const [first = '', last = ''] = [parts[0], parts.at(-1)];
  const isCode = parts.length > 1 && /^\d[A-Z]{2}\d{3}$/.test(first) && /^F(\d{4}|0[A-Z\d]{3})$/.test(last);
  return isCode ? `${first}-${last}` : '';
};

/**
 * A listing may name several models, split at commas and slashes, and one match is enough: `dx5025
 * 100` and `DX5025-100` both become `DX5025100`. The check for an empty `twoParts` matters, since
 * two models not of that form would otherwise both give '' and count as equal.
 */
export const isSameModel = (typed: string, listed: string) =>
  listed.split(/[,/]/).some(part => plain(part) === plain(typed)) ||
  (twoParts(typed) !== '' && twoParts(typed) === twoParts(listed));

// ---- the product ----------------------------------------------------------------------------------------

const productIn = (typed: string) =>
  /(?:kream\.co\.kr)\S*\/(?:products|asks)\/(\d{1,12})(?!\d)/.exec(typed)?.[1] ??
  /^\s*(\d{1,12})\s*$/.exec(typed)?.[1];

const search = async (win: WorkWindow, typed: string): Promise<string | Refused> => {
  // Only the search gets this squeezed form. `isSameModel` below gets the text as typed, because
  // `twoParts` needs its separators.
  const model = typed.toUpperCase().replace(/\s/g, '');
  if (!MODEL.test(model)) return refuse(SAYS.typed);
  const items = listIn(await visit(win, marks.searchPage(model), marks.SEARCH_CALL), 'items', SAYS.nothing);
  if (isRefused(items)) return items;
  const found = items.find(item => isSameModel(typed, text(item, marks.FOUND.model, 80)));
  if (!found) return refuse(items.length ? SAYS.notFound : SAYS.nothing);
  // Keeps a gap between the search and the product page that `lookup` opens next. A typed product
  // number skips the search and this pause with it.
  await sleep(GAP_MS);
  return text(found, marks.FOUND.id, 12);
};

const sizeOf = (option: Json) => {
  const size = text(option, marks.OPTION.size, 40);
  return {
    size,
    sizeShow: text(option, marks.OPTION.sizeShow, 40) || size,
    normal: price(option, marks.OPTION.normal),
    fast: price(option, marks.OPTION.fast),
    f95: price(option, marks.OPTION.f95),
    bid: price(option, marks.OPTION.bid),
    ask: price(option, marks.OPTION.ask),
  };
};

export interface PartnerProduct {
  ok: true;
  base: { pid: string; name: string; model: string; brand: string; thumb: string; category: string };
  sizes: ReturnType<typeof sizeOf>[];
}

/** By a model number, a product's number or its address. */
export const lookup = (typed: string) =>
  inCentre(async (win): Promise<PartnerProduct | Refused> => {
    // The number is tried first, so an entry of 1 to 12 digits alone is taken as a product number
    // and not searched as a model.
    const pid = productIn(typed) ?? (await search(win, typed));
    // Anything but a string here is the refusal from `search`, handed on as it is.
    if (typeof pid !== 'string') return pid;
    const answer = await visit(win, marks.placingPage(pid), marks.detailsCall(pid));
    const options = listIn(answer, 'market_options', SAYS.notRead);
    if (isRefused(options)) return options;
    const { body } = answer as { body: Json };
    const { name, model, brand, thumb, category } = marks.PRODUCT;
    return {
      ok: true,
      base: {
        pid,
        name: text(body, name, 200),
        model: text(body, model, 40),
        brand: text(body, brand, 60),
        thumb: picture(body, thumb),
        category: text(body, category, 30),
      },
      sizes: options
        .slice(0, MOST_SIZES)
        .map(sizeOf)
        .filter(({ size }) => size),
    };
  });
