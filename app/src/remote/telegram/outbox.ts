/** All that the program tells the user by itself goes out here: one message after the other, none twice in a day. */
import { sleep, uptime } from '../../core/clock.ts';
import { type BotAnswer, type Buttons, failText, type Message, TOO_MUCH, write } from './bot-api.ts';
import { activeBot, noteSent, wasSent } from './kept.ts';

/** Telegram wants no more than about one message a second in a chat. */
const GAP_MS = 1200;
/** A find is worth money for minutes: so long it waits until Telegram takes it. */
const WAIT_MS = 600_000;
const NEXT_TRY_MS = 5000;
/** Wrong token, shut out, gone: no other message would fare better. */
const HOPELESS = [401, 403, 404];

/** Without a reason nobody has anything to complain of: he knows it already, or doesn't want to hear it. */
export type Sent = { ok: true; message: Message } | { ok: false; reason?: string };

interface Letter {
  /** What it is about. */
  key: string;
  text: string;
  buttons?: Buttons;
  since: number;
  /** It may have arrived: an answer to it was lost. */
  isLost?: true;
  done: (result: Sent) => void;
}

const NOT_WANTED: Sent = { ok: false };

const waiting: Letter[] = [];
let isSending = false;
/** Ends with the link or the account. */
let link = new AbortController();
/** Telegram wants to be left alone until then. */
let restsUntil = 0;
/** Since when it takes nothing. */
let awaySince: number | null = null;

const drop = (letters = waiting.splice(0)) => {
  for (const { done } of letters) done(NOT_WANTED);
};

/** What still waits, or is on its way, is nobody's any more. */
export const forget = () => {
  drop();
  link.abort();
  link = new AbortController();
  isSending = false;
  restsUntil = 0;
};

/** Another bot goes on with the alerts; nobody would hear the answer to a question that waits. */
export const handOver = () => {
  const { questions = [], alerts = [] } = Object.groupBy(waiting.splice(0), ({ buttons }) =>
    buttons ? 'questions' : 'alerts',
  );
  drop(questions);
  forget();
  waiting.push(...alerts);
  void sendAll();
};

const post = async (letter: Letter, signal: AbortSignal): Promise<BotAnswer<Message>> => {
  const rest = restsUntil - uptime();
  if (rest > 0) return { ok: false, code: TOO_MUCH, retry: rest / 1000 };
  const { text, buttons } = letter;
  const markup = buttons && { reply_markup: { inline_keyboard: buttons } };
  const answer = await write(activeBot()!, text, markup, signal);
  if (!answer.ok && !signal.aborted) restsUntil = uptime() + answer.retry * 1000;
  return answer;
};

/** In how many ms another try makes sense; 0 where none does. */
const nextTry = (answer: BotAnswer<Message>, letter: Letter): number => {
  if (answer.ok) return 0;
  if (answer.code === TOO_MUCH) return Math.max(NEXT_TRY_MS, answer.retry * 1000);
  if (answer.unsent || answer.code >= 500) return NEXT_TRY_MS;
  if (answer.code !== 0 || letter.isLost) return 0;
  letter.isLost = true;
  return NEXT_TRY_MS;
};

/** A number: the letter stays the first, and is sent again in so many ms. */
const deliver = async (letter: Letter, signal: AbortSignal): Promise<Sent | number> => {
  const { key, since } = letter;
  const answer = await post(letter, signal);
  if (signal.aborted) return NOT_WANTED;
  const wait = nextTry(answer, letter);
  if (wait) {
    awaySince ??= uptime();
    if (uptime() + wait - Math.max(since, awaySince) <= WAIT_MS) return wait;
  } else awaySince = null;
  if (answer.ok) {
    noteSent(key);
    return { ok: true, message: answer.result };
  }
  if (HOPELESS.includes(answer.code)) drop(waiting.splice(1));
  return { ok: false, reason: failText(answer) };
};

/** Until nothing waits, or nobody wants to hear of it any more. */
const sendAll = async () => {
  if (isSending) return;
  isSending = true;
  const { signal } = link;
  while (waiting[0] && activeBot()) {
    const [letter] = waiting;
    const result = await deliver(letter, signal);
    if (signal.aborted) return;
    const isOver = typeof result !== 'number';
    if (isOver) {
      waiting.shift();
      letter.done(result);
    }
    await sleep(isOver ? GAP_MS : result);
    if (signal.aborted) return;
  }
  drop();
  isSending = false;
};

/** Ends once the message has gone out, or never will. */
export const send = (key: string, text: string, buttons?: Buttons): Promise<Sent> => {
  if (!activeBot() || wasSent(key) || waiting.some(letter => letter.key === key)) {
    return Promise.resolve(NOT_WANTED);
  }
  const { promise, resolve: done } = Promise.withResolvers<Sent>();
  waiting.push({ key, text, buttons, since: uptime(), done });
  void sendAll();
  return promise;
};
