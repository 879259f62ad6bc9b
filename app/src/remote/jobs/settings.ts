/** Fees, brands, market switches and alerts, as on the settings page. For the phone: noi18n. */
import { isRecord } from '../../../contract/page/convert.ts';
import { type Loose, type Result, refuse } from '../../../contract/page.ts';
import { askAsPage } from '../../core/requests.ts';
import { failure, type Handler, TOO_OLD } from './task.ts';

const BAD_DATA = '설정 값이 올바르지 않습니다.';

/** What each act does, and what its result says beside the state of the alerts. */
const ACTS: Record<string, (params: Loose) => Promise<[Result, Loose]>> = {
  get: async () => {
    const answer = await askAsPage('feesGet');
    return [answer, { ...answer }];
  },
  save: async ({ data }) => {
    if (!isRecord(data)) return [refuse(BAD_DATA), {}];
    const answer = await askAsPage('feesSave', data);
    return [answer, { saved: answer.ok }];
  },
  tg: async ({ on }) => [await askAsPage('tgEnable', on === true), {}],
  tg_test: async () => {
    const answer = await askAsPage('tgTest');
    return [answer, { sent: answer.ok }];
  },
};

export const settings: Handler<Loose> = async params => {
  const act = String(params.act);
  if (!Object.hasOwn(ACTS, act)) return refuse(TOO_OLD);
  const [answer, result] = await ACTS[act]!(params);
  if (!answer.ok) return failure(answer, '설정을 처리하지 못했습니다. 다시 해 주십시오.');
  return { ok: true, result: { ...result, tg: await askAsPage('tgStatus') } };
};
