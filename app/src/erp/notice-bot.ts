/** The maker's own bot at Telegram, which reminds the user of receipts while the program is closed. */
import type { Desktop } from '../../../shell/types.ts';
import { type NoticeLinkAnswer, type NoticeStatus, PATHS } from '../../contract/server.ts';
import { handle } from '../core/requests.ts';
import { authedSoon } from '../core/server-client.ts';

/** Nothing else is opened, whatever the server says. */
const CHAT_LINK = /^https:\/\/t\.me\/\w{5,40}\?start=[\w-]{8,32}$/;
const NO_LINK = '알림봇 연결 링크를 받지 못했어요. 잠시 뒤 다시 눌러 주세요.';

export const init = ({ openExternal }: Pick<Desktop, 'openExternal'>, report: (ran: boolean) => void) => {
  handle('tgoStatus', () => authedSoon<NoticeStatus>('GET', PATHS.noticeStatus));
  handle('tgoUnlink', () => authedSoon<{ ok: boolean }>('POST', PATHS.noticeUnlink, {}));
  handle('tgoLink', async () => {
    const { ok, url = '', message } = await authedSoon<NoticeLinkAnswer>('POST', PATHS.noticeLink, {});
    if (!ok || !CHAT_LINK.test(url)) return { ok: false, message: message || NO_LINK };
    if (!(await openExternal(url))) return { ok: false, message: NO_LINK };
    report(false);
    return { ok: true };
  });
};
