/** What the user is told when a market could not be read. */
import type { Market } from './choices.ts';

const NAMES: Record<Market, string> = { kream: 'KREAM', poizon: 'POIZON' };

/**
 * Errors without a text of their own, and a missing error, give `otherwise`, so the caller decides
 * what a plain failure says.
 */
export const whyUnread = (
  market: Market,
  { error, reason }: { error?: string; reason?: string },
  otherwise: string,
): string => {
  if (error === 'blocked') {
    // The reason appears in brackets only when there is one.
    return `${NAMES[market]}이 접근을 제한했어요${reason ? ` (${reason})` : ''}. 잠시 뒤 다시 눌러 주세요.`;
  }
  if (error === 'not_logged_in') return `${NAMES[market]} 로그인이 필요해요.`;
  if (error === 'nodrawer') {
    return 'POIZON 상품 상세 창이 열리지 않았어요. [POIZON 확인하기]로 직접 확인해 주세요.';
  }
  return otherwise;
};

export const UNREAD = {
  lowest: '사이즈별 최저가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.',
  shown: '사이즈별 중국 노출가를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.',
  // A function, since its text names the market it is given.
  trades: (market: Market) => `${NAMES[market]} 최근 거래를 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.`,
};
