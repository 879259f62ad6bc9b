/** Which model a product is, where its page does not say: listings found by its name, and what the user says. */
import { change } from '../../contract/change.ts';
import { type AutoItem, type AutoMatch, type Result, refuse } from '../../contract/page.ts';
import {
  type CandidatesAnswer,
  type ModelMapAnswer,
  PATHS,
  type PickedAnswer,
  type PickKind,
} from '../../contract/server.ts';
import { now } from '../core/clock.ts';
import { ServerError } from '../core/server-request.ts';
import { owner } from '../core/store.ts';
import { itemUrl, labelOf, modelMallOf, srcOf } from './malls.ts';
import type { Choice, Engine, Matching } from './parts.ts';
import { kreamHref } from './stage1.ts';

/**
 * For each market by itself, so a question holds at most ten.
 */
const MOST = 5;
/**
 * One letter or digit, then 3 to 28 more characters: 4 to 29 in all. DD1391-100 passes, AB1 is too
 * short. Small letters fail, so modelIn raises them first.
 */
const MODEL = /^[A-Z0-9][A-Z0-9\-_. ]{3,28}$/;
/**
 * The longest text kept for each field; what goes beyond is cut off, not refused.
 */
const LETTERS = { query: 40, words: 25, brand: 40, name: 120, thumb: 500 };
/**
 * Two letters and four digits, as DD1391, without the part after the dash that tells the colour.
 */
const PARTIAL_NIKE = /^[A-Z]{2}\d{4}$/i;
const NIKE = /나이키|nike|조던|jordan/i;

const SAID = {
  gone: '상품을 찾지 못했어요. 리스트에서 지워졌을 수 있어요.',
  noList: '매칭할 상품을 찾지 못했어요(리스트에서 지워졌을 수 있어요).',
  format: '모델번호를 확인해 주세요. 영문·숫자로 시작하는 4~29자예요.',
  server: '서버에 연결하지 못해 저장하지 못했어요. 잠시 뒤 다시 시도해 주세요.',
  blocked: 'KREAM 접근 제한이 감지되어 멈췄어요. 잠시 뒤 다시 골라 주세요.',
  overtaken: '이미 다른 선택을 확인하고 있어요.',
  none: '맞는 매칭 상품이 없다고 표시했어요. 모델번호를 직접 입력하면 다시 확인해요.',
};

// ---- the rules ------------------------------------------------------------------------------------------

export const modelIn = (typed: unknown): string | null => {
  // Takes anything: null and undefined become an empty text, which fails the pattern and gives
  // null. " dd1391-100 " gives DD1391-100.
  const model = String(typed ?? '')
    .trim()
    .toUpperCase();
  return MODEL.test(model) ? model : null;
};

/**
 * Spaces are joined before the cut, so they don't use up the 40 characters.
 */
const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim().slice(0, LETTERS.query);

/**
 * The total counts both markets: 3 from KREAM and 2 from POIZON read as 5, with 2 of them named as
 * POIZON's.
 */
export const matchNote = ({ cands, pcands = [] }: Pick<AutoMatch, 'cands' | 'pcands'>): string => {
  const atPoizon = pcands.length ? `(POIZON ${pcands.length}개 포함)` : '';
  return `이름이 비슷한 상품 ${cands.length + pcands.length}개${atPoizon}를 찾았어요. 맞는 상품을 골라 주세요.`;
};

/** Those that the server names, in its order. */
export const ordered = <T>(list: T[], order: unknown): T[] =>
  Array.isArray(order)
    ? [...new Set(order)].flatMap(at => (Number.isInteger(at) ? (list[at] ?? []) : []))
    : list;

interface Found {
  id: string;
  brand: string;
  name: string;
  thumb: string;
  price?: number | null;
}
const cut = ({ brand, name, thumb }: Found) => ({
  brand: brand.slice(0, LETTERS.brand),
  name: name.slice(0, LETTERS.name),
  thumb: thumb.slice(0, LETTERS.thumb),
});

/**
 * Filtered before the cut, so a listing with an unusable id takes no place from a good one. A
 * missing price becomes null.
 */
export const kreamCands = (found: Found[]): AutoMatch['cands'] =>
  found
    .filter(({ id }) => /^\d{1,12}$/.test(id))
    .slice(0, MOST)
    .map(one => ({ id: one.id, price: one.price ?? null, ...cut(one) }));

/**
 * Keeps the first listing of each spu, in the order found. One whose model does not pass modelIn
 * is left out, because choiceAt uses that model without reading a page.
 */
export const poizonCands = (found: (Found & { spu: string; full: string })[]) => {
  const known = new Map<string, NonNullable<AutoMatch['pcands']>[number]>();
  for (const one of found) {
    const full = modelIn(one.full);
    if (!full || !/^\d{1,20}$/.test(one.spu) || known.has(one.spu)) continue;
    known.set(one.spu, { spu: one.spu, full, ...cut(one) });
  }
  return [...known.values()].slice(0, MOST);
};

// ---- the part -------------------------------------------------------------------------------------------

export const makeMatching = (engine: Engine): Matching => {
  // A product goes from byName through search to a question in state 'wait'; pick answers it,
  // while setPick and setModel settle the product without it. These three take a turn in choosing,
  // store on the server first, and change the item only through engine.rechecks.again. The match
  // object on the item also serves as a token: search stops once another has taken its place.
  const { services } = engine;
  const { market } = services;
  /** What a search has still to answer: a record in that state without one was cut off. */
  const searching = new WeakSet<AutoMatch>();
  /** Who is choosing for a product. What the user does on the screen goes before an answer from elsewhere. */
  const choosing = new Map<string, { by: string }>();

  // Gives back the object it was handed, which byName enters in searching and search later
  // compares with item.match.
  const put = (item: AutoItem, match: AutoMatch, note: string) => {
    change(item, { match, note });
    engine.records.touch(item);
    return match;
  };

  // ---- by name ------------------------------------------------------------------------------------------

  /** The first part of a Nike number has one product for each colour. */
  const splitColours = async (item: AutoItem, query: string): Promise<boolean> => {
    const name = [item.brand, item.name, item.card?.name].join(' ');
    // Only for a product without a question or model_of, and only where one of its names says Nike
    // or Jordan, as other brands may use the same form.
    const isPartial = PARTIAL_NIKE.test(query) && NIKE.test(name) && !item.match && !item.model_of;
    const page = isPartial && engine.pages.known(item);
    if (!page) return false;
    // A split that fails counts as no split, and byName goes on with the search by name.
    const split = await engine.splits.colours(item, query.toUpperCase(), page).catch(() => null);
    if (!split) return false;
    const { status, note } = split;
    change(item, { status, note });
    engine.records.touch(item);
    return true;
  };

  /** With fewer and fewer words until KREAM finds something. Null: it lets nobody in. */
  const searchKream = async (query: string, isLate: () => boolean) => {
    // Drops the last word each time. Five words are tried with 5, 4 and 3; three words with 3 and
    // 2; one or two words only once. So there are at most three searches.
    for (let words = query.split(' '); ; words = words.slice(0, -1)) {
      const q = words.join(' ');
      const found = await market.searchByName(q, { low: true }).catch(() => null);
      // A block ends the search at once. Other failures count as nothing found, and a shorter
      // query is tried.
      if (found && 'error' in found && found.error === 'blocked') return null;
      const list = found && 'ok' in found ? found.candidates : [];
      const isLast = words.length <= 2 || words.length <= query.split(' ').length - 2;
      // q is the query tried last, which the note and the match show. The loop ends on the raw
      // list, so cands can still be empty after the filter.
      if (list.length || isLast || isLate()) return { q, cands: kreamCands(list) };
    }
  };

  const searchPoizon = async (query: string) => {
    const { pacing, running, checking, job, stopAsked } = engine;
    // The switch that turns POIZON off counts only during a run or a check.
    const isOff = (running || checking) && job.off.poizon;
    if (isOff || stopAsked || query.length < 2) return [];
    // A run waits for its permit; outside a run the plain permit is asked for. A refusal gives an
    // empty list, so the question then holds KREAM's listings alone.
    const permit = await (running ? pacing.waitPermit : pacing.permit)('poizon', 'stage1', query);
    if (!permit.allowed) return [];
    await pacing.waitTurn('poizon', permit.interval_ms);
    // The turn is marked even when the search fails, so that the next request still keeps its
    // distance.
    const found = await market.poizonSearchByName(query).finally(() => pacing.markTurn('poizon'));
    return 'ok' in found ? poizonCands(found.candidates) : [];
  };

  const judged = async (item: AutoItem, cands: AutoMatch['cands']): Promise<CandidatesAnswer> => {
    const buy = item.buy || item.price;
    // An empty answer lets everything through: odd is unset, and without an order the list stays
    // as found. That is also what happens when the server can't be reached.
    if (!cands.length || !buy) return {};
    // A price that is no whole number is sent as null and not left out, because the server's order
    // names places in this list.
    const prices = cands.map(({ price }) => (Number.isInteger(price) ? price : null));
    const body = { buy, prices };
    const answer = await engine.server
      .ask<CandidatesAnswer>('POST', PATHS.autoCandidates, body)
      .catch(() => null);
    return answer ?? {};
  };

  // The answer comes back through the same pick as one on the screen, but as 'telegram', so it
  // gives way to the app.
  const askUser = (item: AutoItem, { cands }: AutoMatch) => {
    const pages = cands.map(({ id }) => kreamHref(market, id));
    const about = { src: itemUrl(item), shop: labelOf(srcOf(item)), pages };
    services.askMatch?.(item, about, choice => pick(item.no, choice, 'telegram'));
  };

  const search = async (item: AutoItem, typed: string, begun: AutoMatch) => {
    // Held from the start, so that results for one account are not put on the items of another.
    const own = owner();
    /** The user has said it himself meanwhile, or is another one. */
    const isLate = () => Boolean(item.model_no) || item.match !== begun || owner() !== own;
    const kream = await searchKream(begun.q, isLate);
    // Checked after each wait in this method: by then the user may have typed the model or another
    // match may stand on the item, and writing would undo that.
    if (isLate()) return;
    if (!kream) {
      const note = 'KREAM이 접근을 제한해 이름으로 찾지 못했어요. 모델번호를 직접 입력해 주세요.';
      put(item, { ...begun, state: 'fail' }, note);
      return;
    }
    const { q, cands: found } = kream;
    const { odd, why, order } = await judged(item, found);
    if (isLate()) return;
    // The candidates are dropped, so no number can be chosen; only a typed model helps.
    if (odd) {
      const reason = why || '이름이 비슷한 상품은 가격이 너무 달라요.';
      put(item, { q, state: 'odd', cands: [], at: now() }, `${reason} 모델번호를 직접 입력해 주세요.`);
      return;
    }
    // The order may also leave some out: [2, 0] over A, B, C gives C, A. The numbers that the user
    // sees follow this list.
    const cands = ordered(found, order);
    // POIZON gets the full typed name, not the query that was shortened for KREAM.
    const pq = oneLine(typed) || q;
    const pcands = await searchPoizon(pq).catch(() => []);
    if (isLate()) return;
    const isFound = cands.length + pcands.length > 0;
    const note = `"${q}"(으)로도 찾지 못했어요. 모델번호를 직접 입력해 주세요.`;
    // pq and pcands are set only when POIZON found something; readers take missing pcands as an
    // empty list.
    const match = put(
      item,
      { q, state: isFound ? 'wait' : 'none', cands, at: now(), ...(pcands.length && { pq, pcands }) },
      isFound ? matchNote({ cands, pcands }) : note,
    );
    if (isFound) askUser(item, match);
  };

  const byName: Matching['byName'] = async (item, typed) => {
    if (item.model_no) return;
    const nothing = (note: string) => put(item, { q: '', state: 'none', cands: [] }, note);
    if (item.kskip) {
      nothing('KREAM이 다루지 않는 브랜드라 이름으로 찾지 않아요. 모델번호를 직접 입력해 주세요.');
      return;
    }
    if (await splitColours(item, typed.trim())) return;
    const { match } = item;
    // A match in state 'search' that is not in this set was loaded from an earlier run. Nobody is
    // working on it, so it is begun again.
    const isUnderWay = match?.state === 'search' && searching.has(match);
    // Questions that are open, settled or too odd in price stay as they are. After 'none', 'fail'
    // or 'nomatch' a new search begins.
    if (match && (isUnderWay || ['wait', 'done', 'odd'].includes(match.state))) {
      if (match.state === 'wait') item.note = matchNote(match);
      engine.records.touch(item);
      return;
    }
    const q = oneLine(typed);
    if (q.length < 2) {
      nothing('찾을 이름이 없어요. 모델번호를 직접 입력해 주세요.');
      return;
    }
    const begun = put(item, { q, state: 'search', cands: [] }, `"${q}"(으)로 KREAM에서 찾고 있어요.`);
    // Entered before the first wait of the search, so that a second call or resume sees it as
    // under way.
    searching.add(begun);
    await search(item, typed, begun);
  };

  // ---- what the user says -------------------------------------------------------------------------------

  /** Null: somebody else is at it, who goes first. */
  const begin = (no: string, by: string) => {
    const other = choosing.get(no);
    // The app takes over from telegram. App after app, telegram after app and telegram after
    // telegram are all refused while the first is at work.
    if (other && (other.by !== 'telegram' || by === 'telegram')) return null;
    const turn = { by };
    choosing.set(no, turn);
    return {
      // Compared by object, not by name, since a later turn could have the same "by".
      isLate: () => choosing.get(no) !== turn,
      end: () => {
        // A turn that was taken over must not remove the one that took its place.
        if (choosing.get(no) === turn) choosing.delete(no);
      },
    };
  };
  type Turn = NonNullable<ReturnType<typeof begin>>;

  // Turns what is thrown into a refusal: the server's own message where it has one, else the
  // general text. The turn ends in each case, or the product would stay locked.
  const inTurn = async <T extends Result>(no: string, by: string, task: (turn: Turn) => Promise<T>) => {
    const turn = begin(no, by);
    if (!turn) return refuse(SAID.overtaken);
    try {
      return await task(turn);
    } catch (error) {
      if (error instanceof ServerError) return refuse(error.message || SAID.server);
      console.error(`match of ${no}:`, error);
      return refuse(SAID.server);
    } finally {
      turn.end();
    }
  };

  // What the user says holds, whether the run goes on or not.
  const mapModel = (platform: string, key: string, model_no: string) =>
    services.ask<ModelMapAnswer>('POST', PATHS.autoModelMap, { platform, key, model_no });

  const save = (item: AutoItem, kind: PickKind, value: string) => {
    const path = `${PATHS.sourcePicks}${modelMallOf(item)}/${encodeURIComponent(item.no)}`;
    return services.ask<PickedAnswer>('PUT', path, { kind, value });
  };

  const remember = (item: AutoItem, model: string) => {
    // Kept for the product itself in any case; the page's address gets the model only where the
    // page stands for one product.
    market.rememberLocalModel(modelMallOf(item), item.no, model);
    const url = itemUrl(item);
    // Products that share a page have a model each.
    if (url && !item.model_fix && !item.deal_of) services.picks.keepModel(url, model);
  };

  /** The server first: what it does not take changes nothing here. Gives what is to be put right on the item. */
  const store = async (item: AutoItem, { market: name, value, model, words }: Choice) => {
    const mall = modelMallOf(item);
    let map: ModelMapAnswer | null = null;
    // With another model the server forgets the listings of the last one, so it has to hear of that first.
    if (model && model !== item.model_no && !market.isPseudo(model)) {
      // Failing here does not stop the choice: the model then counts as 'local'. A failing save
      // below does throw, and inTurn refuses.
      map = await mapModel(mall, item.no, model).catch(() => null);
    }
    const q = words?.slice(0, LETTERS.words);
    // A missing status means the pick is the user's own, 'mine'.
    const { status = 'mine' } = await save(item, name, value);
    if (q) await save(item, 'q', q);

    // The server's answer goes before what was sent, as it may name the model differently.
    const chosen = map?.model_no || model;
    if (chosen) remember(item, chosen);
    const held = chosen || item.model_no;
    if (q && market.isPseudo(held)) market.rememberPoizonKey(held!, q);
    // Only prepared here. The item stays untouched until choose has stored all choices and
    // rechecks.again calls this.
    const pick = () => {
      const isOther = chosen && chosen !== item.model_no;
      // Picks made for another model are dropped; those of an item without a model stay. With
      // KREAM and then POIZON, the first call sets the model, so the second finds it equal and
      // keeps the KREAM pick beside its own.
      item.picks = {
        ...(!(isOther && item.model_no) && item.picks),
        [name]: { v: value, s: status },
        ...(q && { q: { v: q.toUpperCase(), s: status } }),
      };
      if (isOther) {
        change(item, { model_no: chosen, model_manual: true, model_map: map?.status ?? 'local' });
      }
    };
    return { status, pick };
  };

  const choose = async (item: AutoItem, choices: Choice[], turn: Turn, match: AutoMatch | undefined) => {
    const stored: Awaited<ReturnType<typeof store>>[] = [];
    // One after the other, in the order given. If the second fails, the first is already on the
    // server, but the item here is unchanged.
    for (const choice of choices) stored.push(await store(item, choice));
    // Storing takes time, so both are checked before the item changes: another turn may have
    // begun, or the item may have been removed or replaced.
    if (turn.isLate()) return refuse(SAID.overtaken);
    if (engine.records.item(item.no) !== item) return refuse(SAID.gone);
    // The last choice decides the wording, so the list of choices must not be empty.
    const isConfirmed = stored.at(-1)!.status === 'confirmed';
    const lead = isConfirmed ? '모두에게 확인된 매칭이에요.' : '고른 상품을 저장했어요.';
    const answer = await engine.rechecks.again(item, lead, '고른 상품으로', () => {
      for (const { pick } of stored) pick();
    });
    // The question is closed only when the recheck was accepted; otherwise it stays open for
    // another answer.
    if (answer.ok && match) {
      item.match = match;
      engine.records.touch(item);
    }
    return answer;
  };

  /** An answer to the question that comes later finds it settled. */
  const settled = ({ match }: AutoItem, by: string): AutoMatch | undefined =>
    match && match.state !== 'done' ? { ...match, state: 'done', by } : match;

  const setPick: Matching['setPick'] = async (no, choices) => {
    const item = engine.records.item(no);
    if (!item) return refuse(SAID.gone);
    return inTurn(no, 'app', turn => choose(item, choices, turn, settled(item, 'app')));
  };

  const setModel: Matching['setModel'] = async (no, typed) => {
    const model = modelIn(typed);
    if (!model) return refuse(SAID.format);
    const item = engine.records.item(no);
    if (!item) return refuse(SAID.gone);
    return inTurn(no, 'app', async () => {
      // Not caught here, unlike in store: the model is all there is to save, so a failure refuses
      // the whole and leaves the item as it was.
      const { model_no, status } = await mapModel(srcOf(item), no, model);
      // Done before the item is looked up again, so the model is remembered even if the product
      // has left the list meanwhile.
      remember(item, model_no);
      if (engine.records.item(no) !== item) return refuse(SAID.gone);
      const lead = status === 'confirmed' ? '모두에게 확인된 모델번호예요.' : '모델번호를 저장했어요.';
      const answer = await engine.rechecks.again(item, lead, '입력한 모델번호로', () => {
        // Picks point to listings of the old model and would be wrong for the new one. The same
        // model typed again keeps them.
        if (model_no !== item.model_no) item.picks = {};
        change(item, { model_no, model_manual: true, model_map: status });
      });
      // A typed model makes an open question pointless, so it goes. A settled one stays as the
      // record of what was chosen.
      if (answer.ok && item.match && item.match.state !== 'done') {
        delete item.match;
        engine.records.touch(item);
      }
      return answer;
    });
  };

  /** The candidate's own page says which model it is. */
  const choiceAt = async (match: AutoMatch, choice: number): Promise<Choice | { message: string }> => {
    const { cands, pcands = [], q } = match;
    // Numbers start at 1 and run through KREAM first, then POIZON. With 3 from KREAM, choice 4
    // gives pcands[0], while choice 2 gives place -2, which is undefined, and falls to cands[1].
    const onPoizon = pcands[choice - cands.length - 1];
    if (onPoizon) return { market: 'poizon', value: onPoizon.spu, model: onPoizon.full };
    // Sure to exist, because pick has checked the range before.
    const { id } = cands[choice - 1]!;
    const url = kreamHref(market, id);
    const read = await market.readModel(url, { low: false }).catch(() => null);
    if (read && 'error' in read && read.error === 'blocked') return { message: SAID.blocked };
    const model = read && 'ok' in read ? modelIn(read.model_no) : null;
    if (model) return { market: 'kream', value: id, model };
    // Reached when the page names no usable model or could not be read. The search words go along,
    // so that store can keep them as the POIZON key.
    const pseudo = `KREAM-${id}`;
    market.rememberKreamUrl(pseudo, url);
    return { market: 'kream', value: id, model: pseudo, ...(q && { words: q }) };
  };

  const alreadyDone = ({ model_no }: AutoItem, { pick: chosen }: Partial<AutoMatch> = {}) =>
    refuse(chosen ? `이미 ${chosen}번으로 매칭했어요.` : `이미 ${model_no ?? '다른 상품'}(으)로 매칭했어요.`);

  const pick: Matching['pick'] = async (no, choice, by) => {
    const item = engine.records.item(no);
    const match = item?.match;
    // setModel removes an open question, so a late answer finds a manual model and no match, and
    // is told that it is settled.
    if (item && !match && item.model_manual) return alreadyDone(item);
    if (!item || !Array.isArray(match?.cands)) return refuse(SAID.noList);
    // Questions about colours have their own numbering and are answered by the splits.
    if (match.kind === 'poizon-color') return engine.splits.pickColour(no, choice, by);
    if (match.state === 'done') return alreadyDone(item, match);
    // The candidates stay in the match and the state is not 'done', so one of them can still be
    // chosen afterwards.
    if (choice === 0) {
      put(item, { ...match, state: 'nomatch' }, SAID.none);
      return { ok: true, message: '맞는 상품이 없다고 표시했어요.' };
    }
    const most = match.cands.length + (match.pcands?.length ?? 0);
    if (!Number.isInteger(choice) || choice < 1 || choice > most) {
      return refuse(`1~${most} 가운데 하나를 골라 주세요.`);
    }
    return inTurn(no, by, async turn => {
      const chosen = await choiceAt(match, choice);
      if ('message' in chosen) return refuse(chosen.message);
      // Reading the page takes time. Checked here so that an overtaken choice is not sent to the
      // server.
      if (turn.isLate()) return refuse(SAID.overtaken);
      const answer = await choose(item, [chosen], turn, { ...match, state: 'done', pick: choice, by });
      const { model } = chosen;
      if (!answer.ok) return { ...answer, model_no: model };
      const message = `${choice}번(${model})으로 매칭했어요. ${answer.message ?? ''}`.trim();
      return { ...answer, model_no: model, message };
    });
  };

  /** Searches that the program's end has cut off. */
  const resume = () => {
    // Not waited for: each search runs by itself, and one that fails is logged without holding up
    // the others.
    for (const item of engine.job.items) {
      const { match } = item;
      if (match?.state !== 'search' || searching.has(match)) continue;
      byName(item, match.q).catch(error => console.error(`${item.no}, by name:`, error));
    }
  };

  return { byName, resume, pick, setPick, setModel };
};
