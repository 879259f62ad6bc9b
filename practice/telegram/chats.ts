/** Chats between people and bots: what stands there, and what the people do. */
import type { Clock } from '../clock.ts';
import type { Lasting } from '../lasting.ts';

/** As Telegram describes it to a bot. */
export interface Peer {
  id: number;
  type: 'private' | 'group';
  title?: string;
  first_name?: string;
  last_name?: string;
  username?: string;
}

/** The user of the program. */
export const MINSU: Peer = {
  id: 512_340_987,
  type: 'private',
  first_name: '민수',
  last_name: '김',
  username: 'minsu_kicks',
};

export type Buttons = { text: string; callback_data: string }[][];
export interface Entry {
  id: number;
  by: 'bot' | 'person';
  text: string;
  /** In seconds, as everything at Telegram. */
  date: number;
  buttons?: Buttons;
  replyTo?: number;
}

export interface Update {
  update_id: number;
  [kind: string]: unknown;
}

export interface Bot {
  id: number;
  token: string;
  username: string;
  chats: Map<number, Chat>;
  /** What the bot has not confirmed yet. */
  updates: Update[];
  /** Kinds that it wants to hear of; none: all. */
  wants: string[];
  /** Ends the request that waits for updates: there is one, or another request has come. */
  poll: ((why: 'update' | 'other') => void) | null;
}

export interface Chat {
  peer: Peer;
  entries: Entry[];
  /** A bot can't write to somebody who has never written to it, nor to whom has shut it out. */
  isOpen: boolean;
  /** What the bot has answered to the last press. */
  notice: string;
  /** Presses that the bot has not answered yet. */
  presses: Set<string>;
}

/** So much of a chat is kept. */
const MOST_ENTRIES = 1000;

export const telegramChats = (clock: Clock, record: Lasting['record']) => {
  const bots = new Map<string, Bot>();
  const ids = record('telegram', () => ({ last: 1000 }));
  const seconds = () => Math.floor(clock.now() / 1000);

  const newBot = (username: string): Pick<Bot, 'username' | 'token'> => {
    const id = 7_000_000_000 + bots.size;
    const token = `${id}:AAH${username.padEnd(32, 'x').slice(0, 32)}`;
    const bot: Bot = { id, token, username, chats: new Map(), updates: [], wants: [], poll: null };
    bots.set(
      token,
      record(`bot ${username}`, () => bot),
    );
    return { token, username };
  };

  const tell = (bot: Bot, kind: string, what: object) => {
    if (bot.wants.length && !bot.wants.includes(kind)) return;
    bot.updates.push({ update_id: ++ids.last, [kind]: what });
    bot.poll?.('update');
  };

  const put = (chat: Chat, entry: Omit<Entry, 'id' | 'date'>): Entry => {
    const made = { id: ++ids.last, date: seconds(), ...entry };
    chat.entries.push(made);
    chat.entries.splice(0, chat.entries.length - MOST_ENTRIES);
    if (entry.by === 'bot') chat.notice = '';
    return made;
  };

  /** As the bot is told of it. */
  const messageOf = ({ peer, entries }: Chat, { id, date, text, replyTo }: Entry): object => {
    const repliedTo = entries.find(entry => entry.id === replyTo);
    return {
      message_id: id,
      date,
      chat: peer,
      text,
      ...(repliedTo && { reply_to_message: { message_id: repliedTo.id, date: repliedTo.date, chat: peer } }),
    };
  };

  /** A person's end of his chat with a bot. */
  const chatOf = (token: string, peer = MINSU) => {
    const bot = bots.get(token)!;
    if (!bot.chats.has(peer.id)) {
      bot.chats.set(peer.id, { peer, entries: [], isOpen: false, notice: '', presses: new Set() });
    }
    const chat = bot.chats.get(peer.id)!;
    return {
      get entries() {
        return chat.entries;
      },
      get notice() {
        return chat.notice;
      },
      get isOpen() {
        return chat.isOpen;
      },
      write: (text: string, replyTo?: number) => {
        chat.isOpen = true;
        tell(bot, 'message', messageOf(chat, put(chat, { by: 'person', text, replyTo })));
      },
      /** A button by its words, of the last message that has one. */
      press: (words: string, id?: number) => {
        const has = ({ buttons }: Entry) => buttons?.flat().some(({ text }) => text === words);
        const entry = chat.entries.findLast(one => has(one) && (!id || one.id === id));
        const data = entry?.buttons?.flat().find(({ text }) => text === words)?.callback_data;
        if (!entry || !data) throw new Error(`no button says ${words}`);
        const press = String(++ids.last);
        chat.notice = '';
        chat.presses.add(press);
        tell(bot, 'callback_query', { id: press, from: peer, data, message: messageOf(chat, entry) });
      },
      block: () => {
        chat.isOpen = false;
      },
    };
  };

  return { bots, newBot, chatOf, put, messageOf, seconds };
};
export type TelegramChats = ReturnType<typeof telegramChats>;
export type ChatEnd = ReturnType<TelegramChats['chatOf']>;
