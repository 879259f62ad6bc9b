/** The maker's own notice bot at Telegram: it tells a user of a run that fell due while his program was closed. */

export const NOTICE_PATHS = {
  /** GET: `NoticeStatus`. */
  noticeStatus: '/v1/notify/status',
  /** POST `{}`: `NoticeLinkAnswer`. */
  noticeLink: '/v1/notify/link',
  /** POST `{}`. */
  noticeUnlink: '/v1/notify/unlink',
  /** POST `ReceiptSchedule`. */
  receiptSchedule: '/v1/notify/htx-schedule',
} as const;

export interface NoticeStatus {
  ok: boolean;
  /** The user has begun the bot's chat by the link that he was given. */
  linked: boolean;
  /** There is such a bot. */
  ready: boolean;
}

export interface NoticeLinkAnswer {
  ok: boolean;
  /** Opens the bot's chat at Telegram. */
  url?: string;
  message?: string;
}

/** When cash receipts are to be prepared next, in ms; null: not by themselves. */
export interface ReceiptSchedule {
  on: boolean;
  next_at: number | null;
  /** A run has just begun. */
  ran: boolean;
}
