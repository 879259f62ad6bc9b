/** The user's list pages: which addresses may be added, and what he can do with them. */
import { type AutoItem, type ListPage, type Result, refuse } from '../../contract/page.ts';
import type { AutoModelsAnswer } from '../../contract/server.ts';
import { isHttp } from '../core/web-address.ts';
import { unread } from './job.ts';
import { mallLabels, platformOf, recipeOf } from './malls.ts';
import type { Engine } from './parts.ts';

const MOST_URLS = 27;
const ADDRESS = 1000;
const MEMO = 60;

const RUNS = '작업 중에는 링크를 바꿀 수 없어요. 먼저 중지해 주세요.';

/** A product's own page, whichever mall it belongs to. */
const PRODUCT = /\/(products|app\/goods|catalog)\/\d/i;

const isProduct = (mall: string, url: URL): boolean => {
  const page = recipeOf(mall)?.page;
  return PRODUCT.test(url.href) || (!!page && new RegExp(page).test(url.pathname + url.search));
};

export const checkUrl = (typed: string): Result<{ url: string }> => {
  const text = typed.trim().slice(0, ADDRESS);
  const url = text && !/^https?:/i.test(text) ? `https://${text}` : text;
  const address = URL.parse(url);
  if (!address || !isHttp(url)) return refuse('주소가 올바르지 않아요. 목록 페이지의 주소를 넣어 주세요.');
  const mall = platformOf(url);
  if (!mall) return refuse(`자동 소싱은 ${mallLabels().join('·')} 목록 페이지만 읽을 수 있어요.`);
  if (isProduct(mall, address)) {
    return refuse('상품 하나의 주소예요. 검색 결과나 카테고리 같은 목록 페이지를 넣어 주세요.');
  }
  return { ok: true, url };
};

export const cleanMemo = (text: unknown): string =>
  (typeof text === 'string' ? text : '')
    .replace(/[\x00-\x1f<>]/g, '')
    .trim()
    .slice(0, MEMO);

// ---- changing the list ----------------------------------------------------------------------------------

const isPlace = ({ job }: Engine, index: number) => Number.isInteger(index) && index in job.urls;

export const addUrl = (engine: Engine, typed: string, memo = ''): Result<{ url: string }> => {
  const { job, records } = engine;
  if (engine.running) return refuse(RUNS);
  const checked = checkUrl(typed);
  if (!checked.ok) return checked;
  if (job.urls.length >= MOST_URLS) return refuse(`URL은 최대 ${MOST_URLS}개까지 넣을 수 있어요.`);
  if (job.urls.some(({ url }) => url === checked.url)) return refuse('이미 추가한 링크예요.');
  job.urls.push(unread({ url: checked.url, memo: cleanMemo(memo) }));
  job.resumable = false;
  records.save(true);
  return checked;
};

/** Replaces the list. */
export const setUrls = (engine: Engine, typed: unknown): Result => {
  const { job, records } = engine;
  if (engine.running || engine.checking) return refuse('작업 중에는 목록을 바꿀 수 없어요.');
  const checked = (Array.isArray(typed) ? typed : []).map(url => checkUrl(String(url)));
  const urls = [...new Set(checked.flatMap(one => (one.ok ? [one.url] : [])))].slice(0, MOST_URLS);
  job.urls = urls.map(url => unread({ url, memo: '' }));
  job.resumable = false;
  records.save(true);
  return { ok: urls.length > 0 };
};

export const removeUrl = (engine: Engine, index: number): Result => {
  const { job, records } = engine;
  if (engine.running) return refuse(RUNS);
  if (!isPlace(engine, index)) return { ok: false as const };
  job.urls.splice(index, 1);
  for (const item of job.items) {
    if (item.url_i < index) continue;
    // The page that is added next may be the same one, with other words or filters.
    item.url_i = item.url_i === index ? job.urls.length : item.url_i - 1;
    records.show(item);
  }
  job.resumable = false;
  records.save(true);
  return { ok: true };
};

export const moveUrl = (engine: Engine, index: number, direction: number): Result => {
  const { job, records } = engine;
  if (engine.running) return refuse('작업 중에는 순서를 바꿀 수 없어요. 먼저 중지해 주세요.');
  const other = index + (direction < 0 ? -1 : 1);
  if (!isPlace(engine, index) || !isPlace(engine, other)) return { ok: false as const };
  const moved = new Map([
    [index, other],
    [other, index],
  ]);
  [job.urls[index], job.urls[other]] = [job.urls[other]!, job.urls[index]!];
  for (const item of job.items) {
    const place = moved.get(item.url_i);
    if (place === undefined) continue;
    item.url_i = place;
    records.show(item);
  }
  // What was read already would be read again, and the rest passed over.
  if (Math.min(index, other) <= job.cur.u) job.resumable = false;
  records.save(true);
  return { ok: true };
};

export const setMemo = (engine: Engine, index: number, text: string): Result => {
  if (!isPlace(engine, index)) return { ok: false as const };
  engine.job.urls[index]!.memo = cleanMemo(text);
  engine.records.save(true);
  return { ok: true };
};

// ---- the whole job --------------------------------------------------------------------------------------

export const freshUrls = (urls: ListPage[]): ListPage[] => urls.map(unread);

export const resetJob = (engine: Engine): Result => {
  const { job, records } = engine;
  if (engine.running || engine.checking) {
    return refuse('작업 중에는 초기화할 수 없어요. 먼저 중지해 주세요.');
  }
  records.begin(freshUrls(job.urls));
  records.memoClear();
  return { ok: true };
};

export const clearResults = ({ running, records }: Engine): Result => {
  if (running) return refuse('작업 중에는 결과를 비울 수 없어요. 먼저 중지해 주세요.');
  records.clearItems();
  return { ok: true };
};

// ---- what was chosen for a product ----------------------------------------------------------------------

type Given = NonNullable<AutoModelsAnswer['picks']>[string];

/** In the place of the item's earlier ones. */
export const setPicks = (item: AutoItem, given: Given = {}) => {
  const known = (['kream', 'poizon', 'q'] as const).flatMap(kind => {
    const pick = given[kind];
    return (pick?.value ?? '') !== ''
      ? [[kind, { v: String(pick!.value), s: pick!.status ?? 'shared' }] as const]
      : [];
  });
  item.picks = Object.fromEntries(known);
};
