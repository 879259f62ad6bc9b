/** What becomes of a product once both markets have answered: its status, and who hears of it. */
import { change } from '../../contract/change.ts';
import type { AutoItem, AutoItemStatus, LaneOutcome, Market } from '../../contract/page.ts';
import { within } from '../core/clock.ts';
import { owner } from '../core/store.ts';
import { addTrades, isStillWorth } from './before-alert.ts';
import { addExtras } from './extras.ts';
import { itemUrl, labelOf, srcOf } from './malls.ts';
import { type AlertContext, type AutoJob, type Engine, MARKETS, type Verdicts } from './parts.ts';
import { checkPictures } from './picture-check.ts';
import { isOpen, isStopped } from './progress.ts';

/** Nobody waits longer for a word about the seller. */
const PICTURES_MS = 90_000;

const NOTES = {
  unread: '시세를 읽지 못했어요. 잠시 뒤 다시 확인해 주세요.',
  trades: '거래량이 통과 기준보다 적어요.',
  noBenefit: '혜택가를 알 수 없어 사이즈별 수익은 계산하지 못했어요.',
  noReader: '지금은 사이즈별 시세를 볼 수 없어요.',
  unlisted: '이 모델번호는 KREAM과 POIZON 어디에도 없어요. 모델번호를 다시 확인해 주세요.',
  open: '사이즈별 수익은 아직 확인하지 못했어요.',
};

// ---- the rules ------------------------------------------------------------------------------------------

export interface Decision {
  status: AutoItemStatus;
  note?: string;
  notify?: boolean;
}

/** Enough of it is sold there, whatever came of its sizes. */
const PASSED: (LaneOutcome | undefined)[] = ['nosizes', 'sizes_fail', 'nobuy', 'done'];

const judgedOn = ({ ln, stage2 }: AutoItem): Market[] =>
  MARKETS.filter(market => ln?.[market] === 'done' && stage2?.[market]);

export const decide = (item: AutoItem, canReadSizes: boolean): Decision => {
  const outcomes = MARKETS.map(market => item.ln?.[market]);
  if (!outcomes.some(outcome => outcome && outcome !== 'fail')) {
    return { status: 'error', note: NOTES.unread };
  }
  if (!outcomes.some(outcome => PASSED.includes(outcome))) {
    return { status: 'fail1', note: NOTES.trades };
  }
  const verdicts = judgedOn(item).map(market => item.stage2![market]!);
  if (verdicts.some(({ pass }) => pass)) {
    return { status: 'pass', notify: verdicts.some(verdict => verdict.notify) };
  }
  // What could not be read at one market may pay there, whatever the other says.
  if (verdicts.length && !outcomes.includes('sizes_fail')) {
    const note = verdicts.map(verdict => verdict.note).find(Boolean);
    return { status: 'fail2', ...(note && { note }) };
  }
  const why = () => {
    if (outcomes.includes('nobuy')) return NOTES.noBenefit;
    return canReadSizes ? NOTES.open : NOTES.noReader;
  };
  return { status: 'pass1', note: why() };
};

/** No market that could be asked has the model. */
export const isUnlisted = ({ off }: Pick<AutoJob, 'off'>, item: AutoItem): boolean =>
  MARKETS.some(market => item[market]?.none) && MARKETS.every(market => off[market] || item[market]?.none);

// ---- the part -------------------------------------------------------------------------------------------

export const makeVerdicts = (engine: Engine): Verdicts => {
  const { services, settings } = engine;

  // ---- telling the user ---------------------------------------------------------------------------------

  const contextOf = (item: AutoItem): AlertContext => {
    const { market } = services;
    const { off } = engine.job;
    const model = item.model_no ?? '';
    const kream = () => item.kream?.url ?? market.kreamUrlOf(model) ?? market.cfg.kreamSearch(model);
    const { useKream, usePoizon } = services.prefs();
    return {
      src: itemUrl(item),
      shop: labelOf(srcOf(item)),
      kream: off.kream ? null : kream(),
      poizon: off.poizon || !item.poizon?.spu ? null : market.poizonLinkOf(item.poizon.spu),
      skip: MARKETS.filter(name => !{ kream: useKream, poizon: usePoizon }[name]),
      via: engine.ns || 'auto',
    };
  };

  const tell = async (item: AutoItem, alert: NonNullable<typeof services.alert>) => {
    const own = owner();
    try {
      const about = contextOf(item);
      if (!(await isStillWorth(engine, item))) return;
      await within(PICTURES_MS, checkPictures(engine, item), 'text in pictures').catch(() => {});
      await addTrades(engine, item);
      if (owner() !== own) return;
      const { ok, reason } = await alert(item, about);
      if (!ok && reason) engine.records.log(`텔레그램 알림 실패: ${reason}`);
    } catch (error) {
      engine.records.log(`텔레그램 알림 실패: ${(error as Error).message}`);
    }
  };

  const logPass = (item: AutoItem) => {
    const isUnread = judgedOn(item).some(market => item.stage2![market]!.stock_unread);
    const why = `${labelOf(srcOf(item))} ${isUnread ? '재고 미확인' : '품절'}`;
    const silence = item.notify ? '' : ` 수익 사이즈가 ${why} — 알림 생략`;
    engine.records.log(`${item.model_no}: 수익 기준을 넘었어요.${silence}`);
  };

  // ---- deciding -----------------------------------------------------------------------------------------

  const settle = (item: AutoItem) => {
    Object.assign(item, decide(item, settings.readSizes !== null));
    if (item.status !== 'pass') return;
    item.no_alert = !item.notify;
    logPass(item);
    if (item.notify && services.alert) void tell(item, services.alert);
  };

  /** The product may have other numbers, or a name that a market knows. True: it goes on with one of them. */
  const findsAnotherWay = (item: AutoItem): boolean => {
    const { records } = engine;
    const { model_no, model_alts: [next, ...others] = [], nq } = item;
    if (item.mapped || item.model_of) return false;
    if (next && !item.model_manual) {
      item.model_alts = others;
      if (!others.length) delete item.model_alts;
      item.model_tried = [...(item.model_tried ?? []), ...(model_no ? [model_no] : [])];
      item.model_no = next;
      records.log(`${model_no}: 파는 마켓이 없어 ${next} 로 다시 확인해요.`);
      engine.rechecks.again(item, '', '다음 모델번호로').catch(() => {});
      return true;
    }
    if (!nq || item.kskip) return false;
    delete item.nq;
    change(item, { status: 'no_model', model_no: null, kream: null, poizon: null });
    if (model_no) item.model_guess = model_no;
    records.tally(item);
    engine.matching.byName(item, nq).catch(() => {});
    records.memoPut(item);
    records.touch(item);
    return true;
  };

  const dropUnlisted = (item: AutoItem) => {
    const { records } = engine;
    records.memoPut(item, { n: 1 });
    records.count('unlisted');
    records.drop(item, 'unlisted');
    records.save();
  };

  const done: Verdicts['done'] = item => {
    const { pipeline, records, job } = engine;
    if (item.lite || !pipeline.isThrough(item) || !pipeline.list().includes(item.no)) return;
    const isHeadStop = isStopped(item);
    if (!isHeadStop) settle(item);
    records.tally(item);
    pipeline.leave(item);
    if (!item.notify || !services.alert) pipeline.judged.drop(item);
    if (!isHeadStop && isUnlisted(job, item) && item.model_manual) {
      // Who has mistyped a model wants to put it right.
      item.note = NOTES.unlisted;
    } else if (!isHeadStop && isUnlisted(job, item)) {
      if (!findsAnotherWay(item)) dropUnlisted(item);
      return;
    }

    const hasSizes = item.kream?.delivery_sizes || item.poizon?.cn_sizes;
    if (item.benLater) {
      delete item.benLater;
      if (item.ln) item.ln.b = 1;
    } else if (!item.net && (item.buy || item.price) && hasSizes) void engine.details.net(item);

    if (isOpen(item)) records.memoMissed(item);
    else records.memoPut(item);
    records.touch(item);
    records.trim();
  };

  return { done, extras: (market, item, stage1) => addExtras(engine, market, item, stage1) };
};
