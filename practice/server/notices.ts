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
  const bots = perAccount(() => ({ code: '', linked: false, schedules: [] as ReceiptSchedule[] }), 'notices');
  /** Whoever is at his program now. */
  let last: Account | null = null;

  const calls: Area = {
    own: {
      [PATHS.noticeStatus]: ({ account }): NoticeStatus => {
        last = account;
        return { ok: true, linked: bots(account).linked, ready: true };
      },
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

  const botOf = (account: Account) => {
    const bot = bots(account);
    return {
      name: BOT,
      /** A link was handed out, and opens the chat. */
      isAsked: bot.code !== '',
      linked: bot.linked,
      /** What the user's program has told of his runs. */
      schedules: bot.schedules,
      /** The user presses the start button of the chat. */
      begin: () => {
        bot.linked ||= bot.code !== '';
      },
    };
  };
  return { calls, botOf, last: () => last && botOf(last) };
};
export type NoticeBot = ReturnType<ReturnType<typeof noticeOffice>['botOf']>;
