/** What the chat with the maker's notice bot asks for. */
import type { NoticeBot } from '../server/notices.ts';
import type { PeopleCalls } from './index.ts';

export type NoticesShown = Pick<NoticeBot, 'name' | 'isAsked' | 'linked'>;

export const noticeCalls = (current: () => NoticeBot | null): PeopleCalls => ({
  '/people/notices': (): NoticesShown | null => {
    const bot = current();
    return bot && { name: bot.name, isAsked: bot.isAsked, linked: bot.linked };
  },
  'POST /people/notices/begin': () => current()?.begin(),
});
