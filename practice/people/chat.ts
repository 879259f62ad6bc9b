/** What the chat on the page for a person asks for. */
import type { TelegramControl } from '../telegram/index.ts';
import { MINSU } from '../telegram/index.ts';
import type { PeopleCalls } from './index.ts';

/** What the page sees of the chat between the user and his bot. */
export interface ChatShown {
  bot: string;
  token: string;
  /** The user's own number at Telegram. */
  id: number;
  entries: ReturnType<TelegramControl['chat']>['entries'];
  notice: string;
  isOpen: boolean;
}

export const chatCalls = ({ chat, ownBot }: TelegramControl): PeopleCalls => {
  const { username: bot, token } = ownBot;
  const own = chat(token);
  return {
    '/people/chat': (): ChatShown => {
      const { entries, notice, isOpen } = own;
      return { bot, token, id: MINSU.id, entries, notice, isOpen };
    },
    'POST /people/chat/write': ({ body }) => {
      const { text, replyTo } = body as { text: string; replyTo?: number };
      own.write(text, replyTo);
    },
    'POST /people/chat/press': ({ body }) => {
      const { words, id } = body as { words: string; id: number };
      own.press(words, id);
    },
    'POST /people/chat/block': own.block,
  };
};
