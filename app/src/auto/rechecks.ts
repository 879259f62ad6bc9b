/** Judges single products once more: within the run that goes on, or by themselves, mall by mall. */
import { change } from '../../contract/change.ts';
import { type AutoItem, type Result, refuse, WITH_ROW } from '../../contract/page.ts';
import { sleep } from '../core/clock.ts';
import { isListOnly, itemUrl, labelOf, platformOf, srcKey, srcOf } from './malls.ts';
import type { Engine, Rechecks } from './parts.ts';
import { isUnfinished } from './progress.ts';
import { Halt, SiteOff } from './stops.ts';

const SETTLE_MS = 1500;
const MOST_PICKED = 50;
const FAILED = '확인하지 못했어요. 잠시 뒤 다시 시도해 주세요.';

export const makeRechecks = (engine: Engine): Rechecks => {
  /** Asked for while a check was under way, with what is to be put right on them then. */
  const later = new Map<string, (() => void)[]>();
  /** Products of the check that no lane has yet. */
  let ahead = 0;

  // ---- the mall's page ----------------------------------------------------------------------------------

  const shows = (mall: string) => {
    const view = engine.views.of(mall);
    return isListOnly(mall) || (view?.alive === true && platformOf(view.url) === mall);
  };

  /** A mall is read from within a page of its own. */
  const openMall = async (item: AutoItem): Promise<boolean> => {
    const mall = srcOf(item);
    if (shows(mall)) return true;
    const url = itemUrl(item);
    const view = engine.services.getView(0);
    if (!url || !view) return false;
    await view.load(url).catch(() => {});
    await sleep(SETTLE_MS);
    return shows(mall);
  };

  // ---- a check ------------------------------------------------------------------------------------------

  const startOver = (item: AutoItem, changes: (() => void)[] = []) => {
    for (const change of changes) change();
    engine.records.reset(item);
    engine.records.touch(item);
  };

  /** From now on nobody else can begin anything. */
  const hold = (count: number) => {
    engine.checking = true;
    engine.stopAsked = null;
    ahead = count;
    engine.records.tell();
  };

  const free = () => {
    const isStopped = engine.stopAsked !== null;
    engine.checking = false;
    engine.stopAsked = null;
    engine.anew = false;
    ahead = 0;
    engine.job.current = null;
    engine.records.save(true);
    const waiting = [...later];
    later.clear();
    if (isStopped) putOff(waiting);
    else void goOnWith(waiting);
  };

  /** The next run or check finds them as they were put right. */
  const putOff = (waiting: [string, (() => void)[]][]) => {
    for (const [no, changes] of waiting) {
      const item = engine.records.item(no);
      if (item) startOver(item, changes);
    }
  };

  const goOnWith = async (waiting: [string, (() => void)[]][]) => {
    for (const [no, changes] of waiting) {
      const item = engine.records.item(no);
      if (!item) continue;
      const { ok, message } = await again(item, '', '다시', () => {
        for (const change of changes) change();
      });
      if (!ok) engine.records.log(`${item.model_no ?? item.name ?? no}: ${message}`);
    }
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

  /** False: nothing more can be checked now. */
  const judge = async (items: AutoItem[]): Promise<boolean> => {
    const { pipeline, records } = engine;
    const list = items.map(({ no }) => no);
    ahead -= list.length;
    pipeline.start(list, true);
    records.save(true);
    const isDone = await pipeline.end().then(
      () => true,
      error => {
        settle([...list], error);
        return false;
      },
    );
    await pipeline.abort();
    return isDone && !engine.stopAsked;
  };

  /** Without a new verdict the last one holds, with the reason: the product would have no row. */
  const giveBack = (item: AutoItem, last: AutoItem) => {
    const hasVerdict = !isUnfinished(item) && item.status !== 'error';
    if (hasVerdict || !WITH_ROW.includes(last.status)) return;
    const { note = engine.stopAsked ? last.note : FAILED, grp, counted } = item;
    for (const name of Object.keys(item)) delete item[name as keyof Partial<AutoItem>];
    // The offers of another model, which it may have joined meanwhile, have to let go of it.
    change(item, { ...last, counted, ...(note && { note }), ...(grp && { grp }) });
    engine.records.tally(item);
    engine.records.touch(item);
  };

  /** What is known from its list alone gets its card anew. */
  const inLists = (items: AutoItem[]) =>
    engine.lists.readCards(items).catch((error): AutoItem[] => {
      if (!(error instanceof SiteOff || error instanceof Halt)) throw error;
      return [];
    });

  /** Those of the mall's products that can be read now. The others stay as they are. */
  const within = async (mall: string, items: AutoItem[]): Promise<AutoItem[]> => {
    const { log } = engine.records;
    if (!(await openMall(items[0]!))) {
      log(`${labelOf(mall)} 화면을 열지 못해 상품 ${items.length}개는 그대로 두었어요.`);
      return [];
    }
    if (!isListOnly(mall)) return items;
    const found = await inLists(items);
    const missing = items.length - found.length;
    if (missing && !engine.stopAsked) {
      log(`${labelOf(mall)} 목록에서 찾지 못한 상품 ${missing}개는 그대로 두었어요.`);
    }
    return found;
  };

  const forget = (item: AutoItem) => {
    engine.services.cache.drop('basic', srcKey(item));
    engine.lists.refresh(item, null);
    engine.records.touch(item);
  };

  /** Each mall's page is there before its products are read; those of a mall that can't be opened stay as they are. */
  const judgeMalls = async (items: AutoItem[]) => {
    for (const [mall, own] of Map.groupBy(items, srcOf)) {
      const found = await within(mall, own);
      if (engine.stopAsked) return;
      const there = found.filter(item => engine.records.item(item.no) === item);
      ahead -= own.length - there.length;
      if (!there.length) continue;
      const last = there.map(item => ({ ...item }));
      for (const item of there) forget(item);
      const goesOn = await judge(there);
      for (const [at, item] of there.entries()) giveBack(item, last[at]!);
      if (!goesOn) return;
    }
  };

  // ---- a correction -------------------------------------------------------------------------------------

  const joinRun = ({ no }: AutoItem) => {
    const { queue } = engine.job;
    // Right behind the product that is being worked on.
    if (!queue.includes(no)) queue.splice(Math.min(1, queue.length), 0, no);
    engine.records.save();
    engine.pipeline.wake();
  };

  /** Why the product can't be judged now. */
  const whyNot = async (item: AutoItem): Promise<{ ok: false; message?: string } | null> => {
    if (!(await openMall(item))) return refuse(`${labelOf(srcOf(item))} 화면을 먼저 열어 주세요.`);
    const refused = await engine.rules.whyNotJudge();
    if (refused) return refused;
    if (engine.stopAsked) return refuse('확인을 멈췄어요.');
    return engine.records.item(item.no) === item ? null : refuse('그 사이 리스트에서 지워진 상품이에요.');
  };

  const again: Rechecks['again'] = async (item, lead, what, change): Promise<Result> => {
    const said = (text: string) => ({ ok: true as const, message: `${lead} ${text}`.trim() });
    const changes = change ? [change] : [];
    if (engine.running) {
      startOver(item, changes);
      joinRun(item);
      return said('진행 중인 작업에서 이어서 확인해요.');
    }
    if (engine.checking) {
      later.set(item.no, [...(later.get(item.no) ?? []), ...changes]);
      engine.records.touch(item);
      return said('지금 확인 중인 상품이 끝나면 이어서 다시 확인해요.');
    }
    hold(1);
    const refused = await whyNot(item).catch(() => refuse(FAILED));
    if (refused) {
      free();
      return refused;
    }
    // What the last run left out doesn't concern this check.
    engine.job.off = engine.rules.marketsOff();
    const last = { ...item };
    startOver(item, changes);
    void judge([item])
      .then(() => {
        // Whoever stops it has it judged as it was put right by the next run.
        if (!engine.stopAsked) giveBack(item, last);
      })
      .finally(free);
    return said(`${what} 확인을 시작해요.`);
  };

  // ---- what the user has ticked -------------------------------------------------------------------------

  const picked: Rechecks['picked'] = async numbers => {
    const { records, job } = engine;
    if (engine.running || engine.checking) {
      return refuse('작업 중에는 쓸 수 없어요. 중지한 뒤 눌러 주세요.');
    }
    const items = [...new Set(numbers)].flatMap(no => records.item(no) ?? []).slice(0, MOST_PICKED);
    if (!items.length) return refuse('리스트에서 조회할 상품을 체크해 주세요.');
    if (!engine.services.getView(0)?.alive) {
      return refuse('화면이 아직 준비되지 않았어요. 잠시 뒤 다시 눌러 주세요.');
    }
    hold(items.length);
    engine.anew = true;
    engine.stage1.forget();
    const refused = await engine.rules.whyNotJudge().catch(() => refuse(FAILED));
    if (refused) {
      free();
      return refused;
    }
    job.off = engine.rules.marketsOff();
    records.log(`선택한 상품 ${items.length}개를 조회해요.`);
    void judgeMalls(items)
      .catch(error => console.error('auto sourcing, ticked products:', error))
      .then(() => {
        records.log(engine.stopAsked ? '선택한 상품 조회를 멈췄어요.' : '선택한 상품 조회를 마쳤어요.');
        free();
      });
    return { ok: true, message: `선택한 상품 ${items.length}개를 조회해요.` };
  };

  return { again, picked, left: () => ahead + engine.pipeline.list().length };
};
