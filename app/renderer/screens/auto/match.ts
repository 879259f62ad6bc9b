/** Which model a product is: the user types it, looks it up by name, or chooses among what was found. */

import { MODEL_RE } from '../../../contract/model-number.ts';
import type { AutoItem, AutoMatch, Candidate, Market } from '../../../contract/page.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import {
  ABSENT,
  absentButton,
  candidateRow,
  FOR_MODEL,
  pickButton,
  refill,
  type Wording,
  whileChosen,
} from '../../product/listing.ts';
import { shownItem } from './shown.ts';

const field = () => $<HTMLInputElement>('foundModel');
const box = () => $('foundCands');
/**
 * Called with nothing, it passes an empty text on. The class is set back to the bare one first, so
 * nothing an earlier message added to it stays.
 */
const say = (text = '', tone?: 'warn' | 'run') => {
  $('foundMsg').className = 'msg';
  showMsg('foundMsg', text, tone);
};
/** Whoever has gone on to another product reads nothing of the last one. */
const isShown = ({ no }: AutoItem) => shownItem()?.no === no;

/**
 * The listeners ask for the shown product at the moment of the event, so one binding serves
 * whichever product is open, and nothing happens when none is.
 */
export function bindMatch(): void {
  $('foundLookup').addEventListener('submit', event => {
    event.preventDefault();
    const item = shownItem();
    if (item) void lookUp(item, field().value.trim());
  });
  $('foundKreamPick').addEventListener('click', () => {
    const item = shownItem();
    if (item) void whileBusy('foundKreamPick', searchByName(item, item.model_no ?? '', FOR_MODEL));
  });
  $('foundPoizonPick').addEventListener('click', () => {
    const item = shownItem();
    if (item) void findOnPoizon(item);
  });
}

/**
 * Runs on every repaint. With isOther set, the message and candidates of the last product go
 * before the new one is filled in; without it, an open choice and its message stay.
 */
export function paintMatch(item: AutoItem | null, isOther: boolean): void {
  if (isOther) {
    say();
    close();
  }
  // A repaint of the same product must not overwrite what the user is typing, so a focused field
  // keeps its text. On a change of product it is replaced even then.
  if (isOther || document.activeElement !== field()) field().value = item?.model_no ?? '';
  field().disabled = $<HTMLButtonElement>('foundFind').disabled = !item;
  for (const market of ['kream', 'poizon'] as const) {
    const button = $(market === 'kream' ? 'foundKreamPick' : 'foundPoizonPick');
    // Changing a listing needs both an entry for that market and a model number. An entry marked
    // as none still counts, only the label differs.
    button.hidden = !item?.[market] || !item.model_no;
    button.textContent = item?.[market]?.none ? '직접 고르기' : '상품 바꾸기';
  }
  paintQuestion(item);
}

function close(): void {
  // Has to be read before the rows are removed: a focused button that leaves the page takes the
  // focus with it, and the keyboard user would lose their place.
  const hadFocus = box().contains(document.activeElement);
  box().hidden = true;
  box().replaceChildren();
  if (hadFocus) field().focus();
}

function show(rows: HTMLElement[]): void {
  box().hidden = rows.length === 0;
  refill(box(), rows);
}

// ---- a question of the run ----------------------------------------------------------------------------------

/** Each question opens its candidates once. */
let question = '';

function paintQuestion(item: AutoItem | null): void {
  const match = item?.match?.state === 'wait' ? item.match : null;
  // Product and time of the question together, so product 12 asked at 5 gives "12:5". An unchanged
  // key returns early, which leaves alone both a question already answered and candidates the user
  // has looked up meanwhile, for which the key stays empty.
  const key = match ? `${item!.no}:${match.at}` : '';
  if (key === question) return;
  question = key;
  if (match) show(questionRows(item!, match));
  else close();
}

/** By its number among all candidates. */
function choiceRow(item: AutoItem, market: Market, candidate: Candidate, at: number): HTMLElement {
  return candidateRow(
    market,
    { ...candidate, brand: `${at}. ${candidate.brand || market.toUpperCase()}` },
    pickButton(button => answer(item, at, button)),
  );
}

function questionRows(item: AutoItem, match: AutoMatch): HTMLElement[] {
  const none = el('button', 'btn sm absent', '맞는 상품 없음');
  none.type = 'button';
  // 0 means none of them, which is why the candidates are counted from 1.
  none.addEventListener('click', () => answer(item, 0, none));
  return [...(match.kind === 'poizon-color' ? colourRows(item, match) : foundRows(item, match)), none];
}

/** Which of POIZON's models has this colour of the product. */
const colourRows = (item: AutoItem, { color, cands }: AutoMatch): HTMLElement[] => [
  el('p', 'note', `POIZON 매칭 상품 선택 — 색상: ${color}`),
  ...cands.map((candidate, at) =>
    choiceRow(item, 'poizon', { ...candidate, sub: candidate.full ?? '' }, at + 1),
  ),
];

/**
 * Both markets share one count, because the answer carries a number and no market. With three from
 * KREAM and two from POIZON, the latter are 4 and 5. The order must stay KREAM first.
 */
const foundRows = (item: AutoItem, { q, pq, cands, pcands = [] }: AutoMatch): HTMLElement[] => [
  ...(cands.length ? [el('p', 'note', `KREAM 매칭 상품 선택 — KREAM "${q}" 검색 결과`)] : []),
  ...cands.map((candidate, at) => choiceRow(item, 'kream', candidate, at + 1)),
  ...(pcands.length ? [el('p', 'note', `POIZON 매칭 상품 선택 — POIZON "${pq || q}" 검색 결과`)] : []),
  ...pcands.map((candidate, at) =>
    choiceRow(item, 'poizon', { ...candidate, sub: candidate.full }, cands.length + at + 1),
  ),
];

async function answer(item: AutoItem, at: number, pressed: HTMLButtonElement): Promise<void> {
  say(at ? '고른 상품의 모델번호를 읽고 매칭하는 중…' : '맞는 상품 없음으로 표시하는 중…', 'run');
  const reply = await whileChosen(box(), pressed, api.autoPickMatch(item.no, at));
  // The reply may come after the user has moved on, and message, field and rows then belong to
  // another product. Each handler here checks this after its wait, before it touches them.
  if (!isShown(item)) return;
  if (!reply.ok) return say(reply.message || '매칭하지 못했어요.', 'warn');
  settle(reply.model_no, reply.message || '매칭했어요.');
}

function settle(model: string | undefined, message: string): void {
  close();
  say();
  // Undefined leaves the field as it is, while an empty string clears it.
  if (model !== undefined) field().value = model;
  toast(message);
}

// ---- as the user says ---------------------------------------------------------------------------------------

async function lookUp(item: AutoItem, text: string): Promise<void> {
  close();
  if (!text) return say('모델번호 또는 상품명을 입력해 주세요.', 'warn');
  // Text that doesn't have the form of a model number is searched as a name; the rest is set as
  // the product's number without a choice of candidates.
  if (!MODEL_RE.test(text)) return whileBusy('foundFind', searchByName(item, text, BY_NAME));
  const reply = await whileBusy('foundFind', api.autoSetModel(item.no, text));
  if (!isShown(item)) return;
  if (!reply.ok) return say(reply.message || '조회하지 못했어요.', 'warn');
  say();
  toast(reply.message || '다시 확인해요.');
}

const BY_NAME: Wording = {
  found: '맞는 상품을 골라 주세요. 고른 상품으로 다시 확인해요.',
  none: '상품 없음 — KREAM에서 같은 이름의 상품을 찾지 못했어요. 이름을 줄이거나(예: 브랜드 + 핵심 단어) 모델번호를 직접 입력해 주세요.',
};

/**
 * Doesn't mark a button as busy itself. The callers wrap it, as it is started from two different
 * buttons.
 */
async function searchByName(item: AutoItem, text: string, { found, none }: Wording): Promise<void> {
  close();
  say(`KREAM에서 "${text}" 검색 중…`, 'run');
  const reply = await api.autoSearchName(item.no, text);
  if (!isShown(item)) return;
  if (!reply.ok) return say(reply.message || '검색하지 못했어요.', 'warn');
  say(reply.candidates.length ? found : none, reply.candidates.length ? undefined : 'warn');
  offer(item, 'kream', reply.candidates);
}

async function findOnPoizon(item: AutoItem): Promise<void> {
  close();
  say('POIZON 에서 같은 품번 상품을 찾는 중…', 'run');
  const reply = await whileBusy('foundPoizonPick', api.autoFindPoizon(item.no));
  if (!isShown(item)) return;
  if (!reply.ok) return say(reply.message || '검색하지 못했어요.', 'warn');
  say(
    reply.candidates.length
      ? 'POIZON 검색 결과예요. 같은 상품(색상)을 고르면 이 상품에 매칭해요.'
      : 'POIZON 검색 결과가 없어요. [POIZON 에 없음]을 누르면 KREAM 만 확인해요.',
  );
  offer(item, 'poizon', reply.candidates);
}

function offer(item: AutoItem, market: Market, candidates: Candidate[]): void {
  // Here the position counts from 0 within this one reply, unlike the numbers in a question of the
  // run, so the first candidate is sent as 0.
  const rows = candidates.map((candidate, at) =>
    candidateRow(
      market,
      candidate,
      pickButton(button => choose(item, market, at, button)),
    ),
  );
  if (market === 'poizon') {
    rows.unshift(el('p', 'note', 'POIZON 후보 — 같은 상품을 골라 주세요'));
    // With this button and the note, the box opens for POIZON even when nothing was found. An
    // empty KREAM result leaves no rows and hides it.
    rows.push(absentButton(button => choose(item, market, ABSENT, button)));
  }
  show(rows);
}

async function choose(item: AutoItem, market: Market, at: number, pressed: HTMLButtonElement): Promise<void> {
  const isKream = market === 'kream';
  say(isKream ? '선택한 상품의 모델번호를 읽는 중…' : '고른 상품으로 다시 확인해요…', 'run');
  const asked: ReturnType<typeof api.autoPickCandidate> = isKream
    ? api.autoPickCandidate(item.no, at)
    : api.autoPickPoizon(item.no, at);
  const reply = await whileChosen(box(), pressed, asked);
  if (!isShown(item)) return;
  if (!reply.ok) return say(reply.message || '모델번호를 읽지 못했어요.', 'warn');
  // A choice on KREAM can call for a second one on POIZON. The box then isn't closed but refilled
  // with POIZON's candidates, and the next press comes back through this method with the other
  // market.
  if (!reply.needPoizon) return settle(reply.model_no ?? '', reply.message || '다시 확인해요.');
  say(reply.message);
  offer(item, 'poizon', reply.candidates ?? []);
}
