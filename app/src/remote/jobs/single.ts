/**
 * One product, as in single sourcing: what it costs, what it fetches on both markets, and what a sale would leave.
 * For the phone: noi18n.
 */
import { refuse } from '../../../contract/page.ts';
import type { JobResults } from '../../../contract/server.ts';
import { type Hint, lookUp } from '../lookup.ts';
import { lookUpModel } from '../model-lookup.ts';
import { addressIn, BAD_ADDRESS, failure, type Handler, modelIn, patiently, priceIn } from './task.ts';

const MOST_TITLE = 200;
const BY_NAME = '상품명에서 찾은 품번으로 시세를 비교했습니다.';
const FAILED = '상품을 조회하지 못했습니다. 상품 화면을 다시 열어 조회해 주십시오.';

export const single: Handler<JobResults['single']> = async (params, task) => {
  const url = addressIn(params.url);
  if (!url) return refuse(BAD_ADDRESS);
  const price = priceIn(params.price);
  const model = modelIn(params.model);
  if (model) return { ok: true, result: await lookUpModel(model, url, price, task) };

  const hint: Hint = {
    title: typeof params.title === 'string' ? params.title.slice(0, MOST_TITLE) : '',
    price,
    model: modelIn(params.mhint),
  };
  const answer = await patiently(() => lookUp(url, hint, task), task);
  if (!answer.ok) return failure(answer, FAILED);
  const { result } = answer;
  if (!hint.model || result.model_no || !task.isAsker()) return { ok: true, result };

  const fast = await lookUpModel(hint.model, url, result.buy ?? result.price, task).catch(() => null);
  if (fast?.kream.status !== 'ok' && fast?.poizon.status !== 'ok') return { ok: true, result };
  const { model_no, kream, poizon, net } = fast!;
  return {
    ok: true,
    result: { ...result, model_no, kream, poizon, net, notes: [...result.notes, BY_NAME] },
  };
};
