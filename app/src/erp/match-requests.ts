/** The server takes a limited number of sales at a time: more of them go in several requests, whose answers become one. */
import type {
  MatchBody,
  MatchListing,
  MatchOutcome,
  MatchSale,
  SizeQuestion,
} from '../../contract/ledger.ts';
import { PATHS } from '../../contract/server.ts';
import { currentUser } from '../core/account-change.ts';
import { authed, badAnswer } from '../core/server-client.ts';
import { authedResult } from './ledger.ts';

const MOST_SALES = 5000;

/** The ledger is another one's by now. */
export const LEFT = { ok: false as const, message: '먼저 로그인해 주세요.' };
const HALF_DONE = '판매의 일부만 장부에 반영했어요. 다시 연동하면 나머지도 맞춰요.';

/** Of what an answer may leave out. */
const NO_CHANGE: MatchOutcome = {
  sold: 0,
  shipping: 0,
  keep: 0,
  ask: 0,
  priced: 0,
  returned: 0,
  sales_unmatched: 0,
  unmatched_list: [],
  size_ask: [],
};

const dayOf = ({ sale_at, settle_at }: MatchSale) => sale_at ?? settle_at;

/** The earliest sales first, since each gets the earliest purchase that is left. There is always a request. */
export const inParts = (sales: MatchSale[]): MatchSale[][] => {
  const sorted = sales.toSorted((one, other) =>
    dayOf(one) === dayOf(other) ? 0 : dayOf(one) < dayOf(other) ? -1 : 1,
  );
  const count = Math.max(1, Math.ceil(sorted.length / MOST_SALES));
  return Array.from({ length: count }, (_, at) => sorted.slice(at * MOST_SALES, (at + 1) * MOST_SALES));
};

const joinQuestions = (questions: SizeQuestion[]): SizeQuestion[] => {
  const joined = new Map<string, SizeQuestion>();
  for (const question of questions) {
    const { platform, model, a, b, n } = question;
    const key = JSON.stringify([platform, model, a, b]);
    joined.set(key, { ...question, n: n + (joined.get(key)?.n ?? 0) });
  }
  return [...joined.values()];
};

/** In the order of the requests. */
export const together = (answers: Partial<MatchOutcome>[]): MatchOutcome => {
  const all = answers.map(answer => ({ ...NO_CHANGE, ...answer }));
  const sum = (count: 'sold' | 'shipping' | 'keep' | 'ask' | 'priced' | 'returned' | 'sales_unmatched') =>
    all.reduce((total, answer) => total + answer[count], 0);
  return {
    ...all.at(-1)!,
    sold: sum('sold'),
    shipping: sum('shipping'),
    keep: sum('keep'),
    ask: sum('ask'),
    priced: sum('priced'),
    returned: sum('returned'),
    sales_unmatched: sum('sales_unmatched'),
    unmatched_list: all.toReversed().flatMap(({ unmatched_list }) => unmatched_list),
    size_ask: joinQuestions(all.flatMap(({ size_ask }) => size_ask)),
  };
};

const send = async (body: MatchBody) => {
  try {
    const answer = await authedResult<MatchOutcome>('POST', PATHS.ledgerMatch, body, authed);
    // What leaves out everything says nothing.
    if (answer.ok && !Object.keys(NO_CHANGE).some(part => part in answer)) throw badAnswer();
    return answer;
  } catch (error) {
    return { ok: false as const, message: (error as Error).message };
  }
};

/** `atMost`: each request of a preview has counted purchases that another one has given away. */
export const match = async (apply: boolean, sales: MatchSale[], listings: MatchListing[]) => {
  const isHere = currentUser();
  const parts = inParts(sales);
  const answers: MatchOutcome[] = [];
  for (const part of parts) {
    const isLast = answers.length === parts.length - 1;
    const body = { apply, sales: part, listings: isLast ? listings : [] };
    const answer = isHere() ? await send(body) : LEFT;
    if (!answer.ok) {
      const message = apply && answers.length ? `${answer.message} ${HALF_DONE}` : answer.message;
      return { ...NO_CHANGE, ...answer, message, atMost: false };
    }
    answers.push(answer);
  }
  return { ok: true as const, ...together(answers), atMost: !apply && parts.length > 1 };
};
