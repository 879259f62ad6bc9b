/**
 * The KREAM tools in the user's hand: each area has its acts and tells how it stands. The acts' values have been checked.
 * For the phone: noi18n.
 */

import { refuse } from '../../contract/page.ts';
import type { KreamArea } from '../../contract/server.ts';
import { publicState, ServerError } from '../core/server-client.ts';
import type { KreamRequest, kreamTools } from '../remote/index.ts';
import { phoneAsks } from './asks/phone.ts';
import { phoneBids } from './bids/phone.ts';
import type { PhoneArea } from './phone-acts.ts';
import { phoneSales } from './sales/phone.ts';
import { phoneStorage } from './storage/phone.ts';

const AREAS: Record<KreamArea, PhoneArea> = {
  sales: phoneSales,
  storage: phoneStorage,
  bids: phoneBids,
  asks: phoneAsks,
};

const run: (typeof kreamTools)['run'] = async ({ area, act, ...values }: KreamRequest, progress) => {
  if (!publicState().loggedIn) return refuse('앱에서 먼저 로그인해 주십시오.');
  const { acts } = AREAS[area];
  if (!Object.hasOwn(acts, act)) return refuse('이 앱 버전이 지원하지 않는 작업입니다.');
  try {
    return await acts[act]!(values, progress);
  } catch (error) {
    if (error instanceof ServerError) return refuse(error.message);
    console.error(`phone, ${area} ${act}:`, error);
    return refuse('처리하지 못했습니다. 잠시 뒤 다시 해 주십시오.');
  }
};

export const answerPhone = (tools: typeof kreamTools) => {
  tools.run = run;
  tools.board = area => AREAS[area].board();
};
