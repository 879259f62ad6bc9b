/** What the user's own bot can be asked for at Telegram. The token travels there and nowhere else. */
import { isRecord } from '../../../contract/page/convert.ts';
import { sleep } from '../../core/clock.ts';
import { exchange, neverConnected } from '../../core/server-request.ts';

const ADDRESS = 'https://api.telegram.org/bot';
const LATE_MS = 20_000;
/** Telegram itself holds this question for some time. */
const UPDATES_LATE_MS = 40_000;
/** A longer pause that Telegram asks for is not waited for. */
const LONGEST_PAUSE_S = 60;
/** Telegram's word for too many messages in a short time. */
export const TOO_MUCH = 429;

export interface Chat {
  id: number;
  type: string;
  title?: string;
  first_name?: string;
  last_name?: string;
  username?: string;
}
export interface Message {
  message_id: number;
  /** In seconds, by Telegram's clock. */
  date: number;
  chat: Chat;
  text?: string;
  reply_to_message?: Pick<Message, 'message_id'>;
}
export interface Update {
  update_id: number;
  message?: Message;
  /** A button was pressed. */
  callback_query?: { id: string; data?: string; message?: Pick<Message, 'message_id' | 'chat'> };
}
/** Telegram keeps nothing of other kinds than were asked for last: a button may be pressed before anybody listens. */
const KINDS = ['message', 'callback_query'];

export type Buttons = { text: string; callback_data: string }[][];

export interface Failed {
  ok: false;
  /** Telegram's own, else that of the web answer; 0: none came. */
  code: number;
  /** So many seconds it wants to be left alone. */
  retry: number;
  /** No connection came about: nothing can have arrived. */
  unsent?: true;
}
export type BotAnswer<T> = { ok: true; result: T } | Failed;

/** Anything else is no answer to that question. */
const EXPECTED: Record<string, (result: unknown) => boolean> = {
  getUpdates: Array.isArray,
  getMe: isRecord,
  sendMessage: result => isRecord(result) && isRecord(result.chat),
};

export const call = async <T>(
  token: string,
  method: string,
  body: object = {},
  signal?: AbortSignal,
): Promise<BotAnswer<T>> => {
  const ms = method === 'getUpdates' ? UPDATES_LATE_MS : LATE_MS;
  try {
    const sent = await exchange(`${ADDRESS}${token}/${method}`, { method: 'POST', body, ms, signal });
    const answer = isRecord(sent.answer) ? sent.answer : {};
    const isExpected = EXPECTED[method]?.(answer.result) ?? true;
    if (answer.ok === true && isExpected) return { ok: true, result: answer.result as T };
    const { retry_after } = isRecord(answer.parameters) ? answer.parameters : {};
    return { ok: false, code: Number(answer.error_code) || sent.status, retry: Number(retry_after) || 0 };
  } catch (error) {
    const unsent = neverConnected(error);
    return { ok: false, code: 0, retry: 0, ...(unsent && { unsent }) };
  }
};

const isMessage = (value: unknown): value is Message =>
  isRecord(value) && isRecord(value.chat) && typeof (value.text ?? '') === 'string';
const isPress = (value: unknown): value is NonNullable<Update['callback_query']> =>
  isRecord(value) && isMessage(value.message) && typeof (value.data ?? '') === 'string';

/** What can't be read of it is left out; its number counts all the same. */
const readable = (given: unknown): Update => {
  const { update_id, message, callback_query } = isRecord(given) ? given : {};
  return {
    update_id: Number.isSafeInteger(update_id) ? (update_id as number) : 0,
    ...(isMessage(message) && { message }),
    ...(isPress(callback_query) && { callback_query }),
  };
};

export const updates = async (
  token: string,
  body: object,
  signal?: AbortSignal,
): Promise<BotAnswer<Update[]>> => {
  const answer = await call<unknown[]>(token, 'getUpdates', { allowed_updates: KINDS, ...body }, signal);
  return answer.ok ? { ok: true, result: answer.result.map(readable) } : answer;
};

/** Telegram refuses a whole message for half a character, such as names have that were cut elsewhere. */
const whole = (text: string) => text.replace(/\p{Surrogate}/gu, '');

export interface Bot {
  token: string;
  chatId: number;
}

/** Writes to the user, at once or not at all. */
export const write = (
  { token, chatId }: Bot,
  text: string,
  more: { reply_markup?: object; reply_parameters?: object } = {},
  signal?: AbortSignal,
): Promise<BotAnswer<Message>> => {
  const body = { chat_id: chatId, text: whole(text), disable_web_page_preview: true, ...more };
  return call<Message>(token, 'sendMessage', body, signal);
};

/** The same in a conversation. When Telegram wants a short pause first, it gets one. */
export const say = async (...letter: Parameters<typeof write>): Promise<BotAnswer<Message>> => {
  const answer = await write(...letter);
  const isShortPause =
    !answer.ok && answer.code === TOO_MUCH && answer.retry > 0 && answer.retry <= LONGEST_PAUSE_S;
  if (!isShortPause) return answer;
  await sleep(answer.retry * 1000);
  return letter[3]?.aborted ? answer : write(...letter);
};

const FAILURES: Record<number, string> = {
  0: '텔레그램에 연결하지 못했어요. 인터넷 연결을 확인해 주세요.',
  400: '텔레그램이 메시지를 받지 않았어요. 텔레그램 ID를 확인해 주세요.',
  401: '봇 토큰이 맞지 않아요. BotFather에서 토큰을 다시 확인해 주세요.',
  403: '봇이 메시지를 보낼 수 없어요. 텔레그램에서 봇을 열고 [시작]을 눌러 주세요.',
  404: '봇 토큰이 맞지 않아요. BotFather에서 토큰을 다시 확인해 주세요.',
  409: '다른 프로그램이 이 봇을 쓰고 있어요. 그 프로그램을 끄고 다시 시도해 주세요.',
};

/** For the user. */
export const failText = ({ code, retry }: Failed) => {
  const minutes = Math.max(1, Math.ceil(retry / 60));
  if (code === TOO_MUCH) return `텔레그램이 잠시 쉬라고 해요. ${minutes}분 뒤 다시 시도해 주세요.`;
  return FAILURES[code] ?? '텔레그램 요청이 실패했어요. 잠시 뒤 다시 시도해 주세요.';
};
