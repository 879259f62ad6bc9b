/** Judges single products once more: within the run that goes on, or by themselves. */
import type { AutoItem, Result } from '../../contract/page.ts';
import { sleep } from '../core/clock.ts';
import { itemUrl, labelOf, platformOf, srcOf } from './malls.ts';
import type { Engine, Rechecks } from './parts.ts';
import { Halt } from './stops.ts';

const SETTLE_MS = 1500;
const FAILED = '확인하지 못했어요. 잠시 뒤 다시 시도해 주세요.';

export const makeRechecks = (engine: Engine): Rechecks => {
  /** Asked for while a check was under way. */
  const later = new Set<string>();

  const shows = (mall: string) => {
    const view = engine.views.of(mall);
    return view?.alive === true && platformOf(view.url) === mall;
  };

  /** A mall is read from within a page of its own. */
  const openMall = async (item: AutoItem): Promise<boolean> => {
    const mall = srcOf(item);
    if (shows(mall)) return true;
    const url = itemUrl(item);
    if (!url) return false;
    await engine.services
      .getView(0)
      ?.load(url)
      .catch(() => {});
    await sleep(SETTLE_MS);
    return shows(mall);
  };

  const joinRun = ({ no }: AutoItem) => {
    const { queue } = engine.job;
    // Right behind the product that is being worked on.
    if (!queue.includes(no)) queue.splice(Math.min(1, queue.length), 0, no);
    engine.records.save();
    engine.pipeline.wake();
  };

  /** What could not be finished is free again, or says why. */
  const settle = (left: string[], error: unknown) => {
    const isStop = error instanceof Halt && ['user_stop', 'not_running'].includes(error.code);
    for (const no of left) {
      const item = engine.records.item(no);
      if (!item) continue;
      delete item.ln;
      item.status = isStop ? 'wait' : 'error';
      if (!isStop) item.note = error instanceof Halt ? error.message : FAILED;
      engine.records.touch(item);
    }
    if (isStop) return;
    console.error('auto sourcing, single check:', error);
    if (error instanceof Halt) engine.records.log(error.message);
  };

  /** Its caller has set `engine.checking`. */
  const check = async (items: AutoItem[]) => {
    const { pipeline, records, job } = engine;
    const list = items.map(({ no }) => no);
    pipeline.start(list, true);
    records.save(true);
    await pipeline.end().catch(error => settle([...list], error));
    await pipeline.abort();
    engine.checking = false;
    engine.stopAsked = null;
    job.current = null;
    records.save(true);
    const next = [...later].flatMap(no => records.item(no) ?? []);
    later.clear();
    for (const item of next) await again(item, '', '다시 ').catch(() => {});
  };

  const again: Rechecks['again'] = async (item, lead, what): Promise<Result> => {
    const { records } = engine;
    records.reset(item);
    records.touch(item);
    if (engine.running) {
      joinRun(item);
      return { ok: true, message: `${lead} 진행 중인 작업에서 이어서 확인해요.`.trim() };
    }
    if (engine.checking) {
      later.add(item.no);
      return {
        ok: true,
        message: `${lead} 지금 확인 중인 상품이 끝나면 이어서 다시 확인해요.`.trim(),
      };
    }
    engine.checking = true;
    engine.stopAsked = null;
    const free = (message: string): Result => {
      engine.checking = false;
      records.save();
      return { ok: false, message };
    };
    if (!(await openMall(item))) return free(`${labelOf(srcOf(item))} 화면을 먼저 열어 주세요.`);
    try {
      await engine.run.loadRules(true);
    } catch (error) {
      return free((error as Error).message || '서버에 연결할 수 없어요.');
    }
    // What the last run left out doesn't concern this check.
    engine.job.off = engine.run.marketsOff();
    void check([item]);
    return { ok: true, message: `${lead} ${what} 확인을 시작해요.`.trim() };
  };

  return { again };
};
