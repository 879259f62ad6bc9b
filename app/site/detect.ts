/** Asks the maker's server which models stand in texts of the page. */
import { ask } from './program.ts';

let error = '';
/** Why the last question had no answer. */
export const lastError = () => error;

export const detect = async (items: { key: string; texts: string[] }[]) => {
  const reply = await ask('siteDetect', items).catch(() => null);
  if (reply?.ok) {
    error = '';
    return reply.results;
  }
  error = reply?.message || '모델번호 확인 실패';
  return {};
};
