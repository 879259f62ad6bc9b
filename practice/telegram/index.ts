/** Telegram as a bot sees it, with the refusals that its makers know: wrong token, closed chat, too much, too long. */
import type { Clock } from '../clock.ts';
import { type Answer, type Arrived, replacements } from '../exchange.ts';
import type { Lasting } from '../lasting.ts';
import { type Bot, type Buttons, type Chat, type Entry, telegramChats } from './chats.ts';

export { type ChatEnd, MINSU } from './chats.ts';
export const TELEGRAM_HOST = 'api.telegram.org';

const LONGEST = 4096;
const LONGEST_DATA = 64;
/** So many messages may come at once to a chat; then one a second. */
const BURST = 5;

/** Each question comes by a connection of its own: whoever cuts the way there cuts it for the next one. */
const ALONE = { Connection: 'close' };

interface Body {
  chat_id?: number;
  text?: string;
  reply_markup?: { inline_keyboard?: Buttons };
  reply_parameters?: { message_id: number; allow_sending_without_reply?: boolean };
  message_id?: number;
  callback_query_id?: string;
  offset?: number;
  limit?: number;
  timeout?: number;
  allowed_updates?: string[];
}

class Refused extends Error {
  readonly code: number;
  readonly parameters: object | undefined;
  constructor(code: number, description: string, parameters?: object) {
    super(description);
    this.code = code;
    this.parameters = parameters;
  }
}
const bad = (description: string) => new Refused(400, `Bad Request: ${description}`);

const checkButtons = (buttons: Buttons | undefined) => {
  for (const { text, callback_data } of buttons?.flat() ?? []) {
    if (!text) throw bad('inline keyboard button text is empty');
    const bytes = Buffer.byteLength(callback_data ?? '');
    if (!bytes || bytes > LONGEST_DATA) throw bad('BUTTON_DATA_INVALID');
  }
};

export const telegramService = (clock: Clock, { record }: Lasting) => {
  const chats = telegramChats(clock, record);
  const replaced = replacements();
  /** When each chat has got its last messages, in ms. */
  const pace = new WeakMap<Chat, number[]>();

  const keepPace = (chat: Chat) => {
    const now = clock.now();
    const recent = (pace.get(chat) ?? []).filter(at => now - at < BURST * 1000);
    if (recent.length >= BURST) {
      const retry_after = Math.ceil((recent[0]! + BURST * 1000 - now) / 1000);
      throw new Refused(429, `Too Many Requests: retry after ${retry_after}`, { retry_after });
    }
    pace.set(chat, [...recent, now]);
  };

  const chatOf = (bot: Bot, id?: number): Chat => {
    const chat = bot.chats.get(Number(id));
    if (!chat) throw bad('chat not found');
    return chat;
  };

  const entryOf = ({ entries }: Chat, id?: number): Entry => {
    const entry = entries.find(one => one.id === id);
    if (!entry) throw bad('message to edit not found');
    return entry;
  };

  const send = (bot: Bot, { chat_id, text = '', reply_markup, reply_parameters }: Body) => {
    const chat = chatOf(bot, chat_id);
    if (!chat.isOpen) throw new Refused(403, 'Forbidden: bot was blocked by the user');
    if (!text.isWellFormed()) throw bad('strings must be encoded in UTF-8');
    if (!text.trim()) throw bad('message text is empty');
    if (text.length > LONGEST) throw bad('message is too long');
    const buttons = reply_markup?.inline_keyboard;
    checkButtons(buttons);
    const { message_id: replyTo, allow_sending_without_reply } = reply_parameters ?? {};
    const isThere = chat.entries.some(({ id }) => id === replyTo);
    if (replyTo && !isThere && !allow_sending_without_reply) throw bad('message to be replied not found');
    keepPace(chat);
    const entry = chats.put(chat, { by: 'bot', text, buttons, replyTo: isThere ? replyTo : undefined });
    return chats.messageOf(chat, entry);
  };

  const editButtons = (bot: Bot, { chat_id, message_id, reply_markup }: Body) => {
    const chat = chatOf(bot, chat_id);
    const entry = entryOf(chat, message_id);
    const buttons = reply_markup?.inline_keyboard ?? [];
    if (!buttons.length && !entry.buttons?.length) throw bad('message is not modified');
    checkButtons(buttons);
    entry.buttons = buttons;
    return chats.messageOf(chat, entry);
  };

  const answerPress = (bot: Bot, { callback_query_id = '', text = '' }: Body) => {
    const chat = [...bot.chats.values()].find(({ presses }) => presses.delete(callback_query_id));
    if (!chat) throw bad('query is too old and response timeout expired or query ID is invalid');
    chat.notice = text;
    return true;
  };

  /** Held until there is something, as long as the bot wishes. Whoever asks later ends an earlier question. */
  const updates = async (bot: Bot, { offset = 0, limit = 100, timeout = 0, allowed_updates }: Body) => {
    bot.poll?.('other');
    if (allowed_updates) bot.wants = allowed_updates;
    if (offset) bot.updates = bot.updates.filter(({ update_id }) => update_id >= offset);
    if (!bot.updates.length && timeout) {
      const { promise, resolve } = Promise.withResolvers<'update' | 'other' | 'late'>();
      bot.poll = resolve;
      void clock.sleep(timeout * 1000).then(() => resolve('late'));
      const why = await promise;
      if (bot.poll === resolve) bot.poll = null;
      if (why === 'other') throw new Refused(409, 'Conflict: terminated by other getUpdates request');
    }
    return bot.updates.slice(0, limit);
  };

  const METHODS: Record<string, (bot: Bot, body: Body) => unknown> = {
    getMe: ({ id, username }) => ({ id, is_bot: true, first_name: username, username }),
    getUpdates: updates,
    sendMessage: send,
    editMessageReplyMarkup: editButtons,
    answerCallbackQuery: answerPress,
  };

  const resultOf = ({ path, body }: Arrived): unknown => {
    const [, token, method = ''] = /^\/bot([^/]+)\/(\w+)$/.exec(path) ?? [];
    if (!token || !Object.hasOwn(METHODS, method)) throw new Refused(404, 'Not Found');
    const bot = chats.bots.get(token);
    if (!bot) throw new Refused(401, 'Unauthorized');
    return METHODS[method]!(bot, (body ?? {}) as Body);
  };

  const answer = async (request: Arrived): Promise<Answer> => {
    const instead = replaced.take(request);
    if (instead) return instead;
    try {
      return { headers: ALONE, body: { ok: true, result: await resultOf(request) } };
    } catch (error) {
      if (!(error instanceof Refused)) throw error;
      const { code, message: description, parameters } = error;
      const body = { ok: false, error_code: code, description, ...(parameters && { parameters }) };
      return { status: code, headers: ALONE, body };
    }
  };

  /** What a test or a person does there. */
  const control = {
    newBot: chats.newBot,
    /** The one that the user has made for himself. Its token is the same after each start. */
    ownBot: chats.newBot('minsu_find_bot'),
    chat: chats.chatOf,
    serve: replaced.serve,
  };
  return { answer, control };
};
export type TelegramControl = ReturnType<typeof telegramService>['control'];
