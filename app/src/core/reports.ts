/** What the user tells the maker: trouble with the program, and products that were matched wrongly. */
import os from 'node:os';
import {
  type MatchBody,
  type MatchSentAnswer,
  PATHS,
  type ReportBody,
  type ReportsAnswer,
  type SentAnswer,
} from '../../contract/server.ts';
import { features } from '../features.ts';
import { recentErrors } from './error-lines.ts';
import { handle } from './requests.ts';
import { authedSoon } from './server-client.ts';

const ERROR_LINES = 20;

export interface Services {
  version: string;
  /** The browser that the program runs on, with its version. */
  browser: () => Promise<string>;
}

export const init = ({ version, browser }: Services) => {
  const diagnostics = async (page: string) =>
    [
      `앱 ${version} · ${os.platform()} ${os.release()} · ${await browser()}`,
      `화면 ${page} · 자동 소싱 ${features.autoRuns() ? '실행 중' : '멈춤'}`,
      '최근 오류:',
      ...recentErrors.slice(-ERROR_LINES),
    ].join('\n');

  handle('reportList', async () => ({
    ok: true,
    ...(await authedSoon<ReportsAnswer>('GET', PATHS.reports)),
  }));

  handle('reportSend', async ({ category, text, page, diag, images }) => {
    if (!category && !text) return { ok: false };
    const body: ReportBody = { category, text, page, meta: diag ? await diagnostics(page) : '', images };
    return authedSoon<SentAnswer>('POST', PATHS.reports, body);
  });

  handle('reportMatch', async match => {
    const url = match.url.trim();
    const platform = url.startsWith('https://') ? features.platformOf(url) : null;
    const key = platform && features.matchKeyOf(platform, url);
    if (!platform || !key) {
      return { ok: false, message: '자동 소싱을 지원하는 소싱 플랫폼의 상품 주소를 넣어 주세요.' };
    }
    const body: MatchBody = { ...match, url, platform, key };
    return authedSoon<MatchSentAnswer>('POST', PATHS.matchReports, body);
  });
};
