/** The maker's notice bot: who has linked it, and when each program's next run is due. */
import { randomBytes } from 'node:crypto';
import {
  type NoticeLinkAnswer,
  type NoticeStatus,
  PATHS,
  type ReceiptSchedule,
} from '../../app/contract/server.ts';
import { type Account, type Area, perAccount } from './call.ts';

const BOT = 'pelvane_notice_bot';

export const noticeOffice = () => {
  const bots = perAccount(() => ({ code: '', linked: false, schedules: [] as ReceiptSchedule[] }));

  const calls: Area = {
    own: {
      [PATHS.noticeStatus]: ({ account }): NoticeStatus => ({
        ok: true,
        linked: bots(account).linked,
        ready: true,
      }),
      [`POST ${PATHS.noticeLink}`]: ({ account }): NoticeLinkAnswer => {
        const bot = bots(account);
        bot.code = randomBytes(9).toString('base64url');
        return { ok: true, url: `https://t.me/${BOT}?start=${bot.code}` };
      },
      [`POST ${PATHS.noticeUnlink}`]: ({ account }) => {
        bots(account).linked = false;
        return { ok: true };
      },
      [`POST ${PATHS.receiptSchedule}`]: ({ account, body }) => {
        bots(account).schedules.push(body);
        return { ok: true };
      },
    },
  };

  return {
    calls,
    /** The user presses the start button of the chat that the link has opened. */
    begin: (account: Account) => {
      const bot = bots(account);
      bot.linked ||= bot.code !== '';
    },
    /** What the user's program has told of his runs. */
    schedules: (account: Account) => bots(account).schedules,
  };
};
