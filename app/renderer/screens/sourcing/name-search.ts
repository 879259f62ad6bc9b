/** Looks on KREAM for a product by its name. */
import type { Candidate } from '../../../contract/page.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { FOR_MODEL, type Wording } from '../../product/listing.ts';
import { closeCandidates, showCandidates } from './candidates.ts';
import { type Item, isBundle, shownItem } from './item.ts';
import { say } from './messages.ts';

/** What was searched for last, and for which product. */
let searched = { id: '', text: '' };

export const searchedFor = ({ id }: Item) => (searched.id === id ? searched.text : '');

/** Nothing when the user has gone on meanwhile, or was told why there is no answer. */
async function ask(text: string, id: string, { again = false, once = false }): Promise<Candidate[] | null> {
  searched = { id, text };
  closeCandidates();
  let reply = await api.searchName(text, id, once);
  if (again && !reply.ok && reply.message?.includes('조회 중')) {
    await new Promise(done => setTimeout(done, AGAIN_MS));
    reply = await api.searchName(text, id, once);
  }
  if (id !== (shownItem()?.id ?? '')) return null;
  if (reply.ok) return reply.candidates ?? [];
  say(reply.message || '검색하지 못했어요.', 'warn');
  return null;
}

// ---- as the user says -------------------------------------------------------------------------------------

const BY_NAME: Wording = {
  found: '맞는 상품을 골라 주세요. 고른 상품의 모델번호로 조회해요.',
  none: '상품 없음 — KREAM에서 같은 이름의 상품을 찾지 못했어요. 이름을 줄이거나 모델번호를 직접 입력해 주세요.',
};

export async function searchByName(text: string, { forGood = false } = {}): Promise<void> {
  if (text.length < 2) return say('검색할 상품명을 2글자 이상 입력해 주세요.', 'warn');
  say(`KREAM에서 "${text}" 검색 중…`, 'run');
  const id = shownItem()?.id ?? '';
  const candidates = await whileBusy('itemFind', ask(text, id, { once: !forGood }));
  if (!candidates) return;
  const { found, none } = forGood ? FOR_MODEL : BY_NAME;
  const model = shownItem()?.model_no;
  const still = model && text.toUpperCase() !== model ? ` 아래 시세는 ${model}의 시세예요.` : '';
  say(candidates.length ? found : `${none}${still}`, candidates.length ? undefined : 'warn');
  showCandidates('kream', id, candidates);
}

// ---- by itself --------------------------------------------------------------------------------------------

const CALM_MS = 900;
const AGAIN_MS = 2500;
const FEWEST_WORDS = 2;

/** For which product it has begun last: one search a product is enough. */
let begunFor = '';

/** A product without a model number is searched for by the words that the program suggests. */
export function searchByItself(item: Item | null): void {
  const isWanted = item && !item.reading && !item.model_no && item.search_query && !isBundle(item);
  if (!isWanted || begunFor === item.id) return;
  begunFor = item.id;
  sayWhat(item.search_query!);
  setTimeout(() => {
    const now = shownItem();
    if (now?.id === item.id && !now.model_no)
      void whileBusy('itemFind', shorten(item.id, item.search_query!));
  }, CALM_MS);
}

const sayWhat = (text: string) => say(`모델번호가 없어 상품명으로 찾는 중이에요: "${text}"`, 'run');

/** A name that finds nothing loses its last word. */
async function shorten(id: string, text: string): Promise<void> {
  sayWhat(text);
  const field = $<HTMLInputElement>('itemModel');
  if (document.activeElement !== field) field.value = text;
  const candidates = await ask(text, id, { again: true });
  if (!candidates) return;
  if (candidates.length) {
    say(
      `모델번호가 없어 "${text}"(으)로 KREAM에서 찾았어요. 같은 상품(색상까지)을 골라 주세요. 없으면 위 칸의 검색어를 고쳐 [조회]를 눌러 주세요.`,
    );
    return showCandidates('kream', id, candidates);
  }
  const words = text.split(' ').slice(0, -1);
  if (words.length >= FEWEST_WORDS) return shorten(id, words.join(' '));
  say(
    `"${text}"(으)로 KREAM에서 찾지 못했어요. 위 칸의 검색어를 줄이거나 고쳐 [조회]를 눌러 주세요.`,
    'warn',
  );
}
