/**
 * Reads the markets for models that the user will look up next, perhaps: they answer at once then.
 * For the phone: noi18n.
 */
import { refuse } from '../../../contract/page.ts';
import type { JobResults } from '../../../contract/server.ts';
import * as market from '../../market/index.ts';
import { marketsInUse, share } from '../markets.ts';
import { type Handler, listOf, modelIn, type Task } from './task.ts';

const MOST_MODELS = 15;

/** A newer list takes the place of an older one. */
let last = 0;

const read = async (models: string[], { isAsker }: Task) => {
  const own = ++last;
  const isOver = () => own !== last || !isAsker();
  const uses = marketsInUse();
  const attempt = (task: () => Promise<void>) => (isOver() ? undefined : task().catch(() => {}));
  for (const model of models) {
    if (uses.kream) await attempt(async () => share(model, 'kream', await market.kream(model, isOver)));
    if (uses.poizon) await attempt(async () => share(model, 'poizon', await market.poizon(model, isOver)));
  }
};

export const warm: Handler<JobResults['warm']> = async ({ models }, task) => {
  const known = listOf(models).map(modelIn).filter(Boolean).slice(0, MOST_MODELS);
  if (!known.length) return refuse('미리 조회할 모델번호가 없습니다.');
  void read(known, task);
  return { ok: true, result: { started: known.length } };
};
