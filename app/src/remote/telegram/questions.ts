/**
 * Questions that the user answers in his chat, by a button or in words. Somebody listens only while one is open. For the
 * chat: noi18n.
 */
import type { AutoItem, Result } from '../../../contract/page.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { type Bot, type Buttons, call, type Message, say, type Update, updates } from './bot-api.ts';
import { activeBot, DAY_MS } from './kept.ts';
import { send } from './outbox.ts';
import { choiceIn, type QuestionContext, questionText } from './question-text.ts';
import { STAND_IN } from './wording.ts';

const HOLD_S = 25;
const ROW = 5;
/** Somebody else reads what is written to the bot, or it is gone. */
const HOPELESS = [401, 404, 409];
const GAP_MS = 1000;
const PAUSE_MS = 3000;
const LONGEST_PAUSE_MS = 60_000;
/** In seconds: an answer may have been on its way when the question came. */
const CROSSING_S = 5;
/** What an engine says of a product that needs no answer any more. */
const OVER = /이미|리스트에서 지워졌/;

const SAID = {
  heard: '확인하고 있어요…',
  over: '이미 끝난 질문이에요.',
  range: '가운데 하나를 골라 주세요.',
  hint: '번호로 답해 주세요(예: 1번). 맞는 상품이 없으면 "없음"이라고 보내 주세요.',
  failed: '저장하지 못했어요. 잠시 뒤 다시 골라 주세요.',
  none: '☑️ 맞는 상품이 없다고 표시했어요.',
  goesOn: '자동 소싱이 이 상품의 시세를 이어서 수집해요.',
};

type Answer = (choice: number) => Promise<Result>;

interface Question {
  key: string;
  /** As Telegram took it, with its own time. */
  asked: Message;
  choices: number;
  answer: Answer;
  at: number;
}

const open = new Map<string, Question>();
let sequence = 0;
/** The first update that was not seen yet, of this bot. */
let seen = { token: '', next: 0 };
let isListening = false;
/** Ends with the link or the account. */
let link = new AbortController();

export const forget = () => {
  open.clear();
  link.abort();
  link = new AbortController();
  isListening = false;
};

// ---- what the user says ---------------------------------------------------------------------------------

const settle = async (bot: Bot, id: string, choice: number, signal: AbortSignal) => {
  const { asked, choices, answer } = open.get(id)!;
  const { message_id } = asked;
  if (!(choice >= 0 && choice <= choices)) {
    return say(bot, choices > 1 ? `1~${choices} ${SAID.range}` : SAID.hint, {}, signal);
  }
  const result = await answer(choice).catch((error: unknown): Result => {
    console.error('an answer from Telegram:', error);
    return { ok: false };
  });
  if (signal.aborted) return;
  const { ok, message } = result;
  if (ok || OVER.test(message ?? '')) {
    open.delete(id);
    const bare = { chat_id: bot.chatId, message_id, reply_markup: { inline_keyboard: [] } };
    await call(bot.token, 'editMessageReplyMarkup', bare, signal);
  }
  // What the engine says after that is meant for its own screen.
  const [matched] = (message || `${choice}번으로 매칭했어요.`).replace(STAND_IN, '').split(/(?<=\.)\s/);
  const chosen = choice ? `✅ ${matched}\n${SAID.goesOn}` : SAID.none;
  const reply = { reply_parameters: { message_id, allow_sending_without_reply: true } };
  return say(bot, ok ? chosen : `⚠️ ${message || SAID.failed}`, reply, signal);
};

const isFrom = ({ chatId }: Bot, message?: Pick<Message, 'chat'>) =>
  String(message?.chat.id) === String(chatId);

const onPress = async (bot: Bot, press: NonNullable<Update['callback_query']>, signal: AbortSignal) => {
  if (!isFrom(bot, press.message)) return;
  const [kind, id = '', choice = ''] = (press.data ?? '').split('|');
  const isOpen = kind === 'm' && open.has(id);
  const heard = { callback_query_id: press.id, text: isOpen ? SAID.heard : SAID.over };
  await call(bot.token, 'answerCallbackQuery', heard, signal);
  if (isOpen && !signal.aborted) await settle(bot, id, Number.parseInt(choice, 10), signal);
};

/** The one that he replies to, else the last that stood there when he wrote. */
const meant = ({ date, reply_to_message }: Message) => {
  const asked = [...open]
    .map(([id, question]) => ({ id, ...question.asked }))
    .filter(question => question.date <= date + CROSSING_S)
    .sort((a, b) => a.message_id - b.message_id);
  const repliedTo = asked.find(({ message_id }) => message_id === reply_to_message?.message_id);
  return repliedTo ?? asked.findLast(question => question.date <= date) ?? asked.at(-1);
};

const onWords = async (bot: Bot, message: Message, signal: AbortSignal) => {
  const question = isFrom(bot, message) && message.text ? meant(message) : null;
  if (!question) return;
  const choice = choiceIn(message.text!);
  if (choice !== null) return settle(bot, question.id, choice, signal);
  return say(bot, SAID.hint, { reply_parameters: { message_id: message.message_id } }, signal);
};

// ---- listening ------------------------------------------------------------------------------------------

const dropOld = () => {
  for (const [id, { at }] of open) if (uptime() - at >= DAY_MS) open.delete(id);
};

const hear = async (bot: Bot, updates: Update[], signal: AbortSignal) => {
  for (const { update_id, message, callback_query } of updates) {
    seen.next = Math.max(seen.next, update_id + 1);
    dropOld();
    if (callback_query) await onPress(bot, callback_query, signal);
    else if (message) await onWords(bot, message, signal);
    if (signal.aborted) return;
  }
};

let askedAt = Number.NEGATIVE_INFINITY;

const next = async (bot: Bot, signal: AbortSignal) => {
  if (seen.token !== bot.token) seen = { token: bot.token, next: 0 };
  // Telegram holds the question; whatever answers at once must not be asked thousands of times.
  await sleep(askedAt + GAP_MS - uptime());
  askedAt = uptime();
  return updates(bot.token, { offset: seen.next, timeout: HOLD_S }, signal);
};

/** Until no question is open. */
export const listen = async () => {
  if (isListening) return;
  isListening = true;
  const { signal } = link;
  for (let failures = 0; ; ) {
    dropOld();
    const bot = activeBot();
    if (!open.size || !bot) break;
    const answer = await next(bot, signal);
    if (signal.aborted) return;
    if (answer.ok) {
      failures = 0;
      await hear(bot, answer.result, signal);
    } else {
      if (HOPELESS.includes(answer.code)) break;
      failures += 1;
      await sleep(Math.min(LONGEST_PAUSE_MS, PAUSE_MS * failures));
    }
    if (signal.aborted) return;
  }
  isListening = false;
};

// ---- asking ---------------------------------------------------------------------------------------------

const buttonsOf = (id: string, choices: number): Buttons => {
  const numbers = Array.from({ length: choices }, (_, at) => ({
    text: `${at + 1}번`,
    callback_data: `m|${id}|${at + 1}`,
  }));
  const rows = Array.from({ length: Math.ceil(choices / ROW) }, (_, at) =>
    numbers.slice(at * ROW, (at + 1) * ROW),
  );
  return [...rows, [{ text: '맞는 상품 없음', callback_data: `m|${id}|0` }]];
};

export const ask = async (item: AutoItem, about: QuestionContext, answer: Answer) => {
  const { match, platform = 'musinsa', no } = item;
  const choices = (match?.cands.length ?? 0) + (match?.pcands?.length ?? 0);
  const key = `match:${platform}:${no}`;
  if (!match || !choices || [...open.values()].some(question => question.key === key)) return;
  const id = (now().toString(36) + (++sequence).toString(36)).slice(-10);
  const { signal } = link;
  const sent = await send(key, questionText(item, match, about), buttonsOf(id, choices));
  if (!sent.ok || signal.aborted) return;
  open.set(id, { key, asked: sent.message, choices, answer, at: uptime() });
  void listen();
};
