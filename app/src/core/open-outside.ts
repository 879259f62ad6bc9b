/** Pages that open in the user's own browser, or at least their addresses. */

import type { Desktop } from '../../../shell/types.ts';
import type { Result } from '../../contract/page.ts';

export type Outside = Pick<Desktop, 'openExternal' | 'copyText'>;

export const openOutside = async (
  { openExternal, copyText }: Outside,
  url: string,
): Promise<Result<{ external?: true }>> => {
  if (await openExternal(url)) return { ok: true, external: true };
  const isCopied = await copyText(url).catch(() => false);
  const message = isCopied
    ? '브라우저를 열지 못했어요. 주소를 복사했으니 브라우저에 붙여 넣어 주세요.'
    : `브라우저를 열지 못했어요. 이 주소로 들어가 주세요: ${url}`;
  return { ok: false, message };
};
