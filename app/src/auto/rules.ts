/** The user's settings by which products are judged, and which markets they leave out. */

import { hash } from 'node:crypto';
import { change } from '../../contract/change.ts';
import type { Market } from '../../contract/page.ts';
import {
  type AutoPolicy,
  type FeeSettings,
  type FeesAnswer,
  PATHS,
  type SourcingAnswer,
} from '../../contract/server.ts';
import { badAnswer } from '../core/server-request.ts';
import { labelOf } from './malls.ts';
import { type Engine, MARKETS, type Rules } from './parts.ts';
import { Halt, NO_MARKET } from './stops.ts';

const MARK = 8;

const SAID = {
  noServer: '서버에 연결할 수 없어요.',
  noCriteria: "통과 기준이 비어 있어요. 설정에서 '판매량(이상)'을 먼저 정해 주세요.",
  noMarket: 'KREAM과 POIZON이 모두 꺼져 있어요. 설정에서 하나 이상 켜 주세요.',
  nobody: '시세를 비교할 마켓이 없어요.',
};
const WHY_OFF = {
  unwanted: (market: Market) => `설정에서 ${labelOf(market)} 비교를 꺼 두었어요.`,
  noCriterion: '통과 기준이 비어 있어 건너뛰어요.',
  noLogin: 'POIZON에 로그인되어 있지 않아 건너뛰어요.',
};

const isSet = (value: number | null | undefined) => (value ?? null) !== null;

/** For which markets the user has said how much must be sold. */
const criteriaOf = (fees: Partial<FeeSettings>): Record<Market, boolean> => {
  const least = { kr: fees.poizon_rec_kr_min, global: fees.poizon_rec_global_min };
  return {
    kream: isSet(fees.kream_rec_min_trades),
    poizon: fees.poizon_rec_basis ? isSet(least[fees.poizon_rec_basis]) : false,
  };
};

const whyNone = (off: Record<Market, string | null>): string => {
  if (MARKETS.every(market => off[market] === WHY_OFF.unwanted(market))) return SAID.noMarket;
  const reasons = MARKETS.map(market => {
    const [name, why] = [labelOf(market), off[market]!];
    return why.includes(name) ? why : `${name}: ${why}`;
  });
  return [SAID.nobody, ...reasons].join(' ');
};

export const makeRules = (engine: Engine): Rules => {
  const { services } = engine;
  let mark = '';

  const isLoose = () => engine.ns === 'scan' && !services.prefs().liveScanMine;

  const load = async (onlyMissing = false) => {
    if (onlyMissing && engine.policy && engine.fees) return;
    const [policy, fees, sourcing] = await Promise.all([
      engine.server.ask<AutoPolicy>('GET', PATHS.autoPolicy),
      engine.server.ask<FeesAnswer>('GET', PATHS.fees),
      engine.server.ask<SourcingAnswer>('GET', PATHS.sourcing),
    ]);
    if (!policy?.limits || !fees?.settings) throw badAnswer();
    change(engine, { policy, fees: fees.settings });
    mark = hash('sha256', JSON.stringify([fees.settings, sourcing?.settings]), 'base64url').slice(0, MARK);
  };

  const marketsOff = (): Record<Market, string | null> => {
    const prefs = services.prefs();
    const uses = { kream: prefs.useKream, poizon: prefs.usePoizon };
    const criteria = isLoose() ? { kream: true, poizon: true } : criteriaOf(engine.fees ?? {});
    const why = (market: Market) => {
      if (!uses[market]) return WHY_OFF.unwanted(market);
      return criteria[market] ? null : WHY_OFF.noCriterion;
    };
    return { kream: why('kream'), poizon: why('poizon') };
  };

  /** The same; POIZON can't be read without a login either. */
  const marketsLeftOut = () => {
    const off = marketsOff();
    const { isLinked, mayLogIn } = services.links;
    if (!off.poizon && !isLinked('poizon') && !mayLogIn('poizon')) off.poizon = WHY_OFF.noLogin;
    return off;
  };

  const whyNotJudge: Rules['whyNotJudge'] = async () => {
    const refusal = (message: string, openSettings = true) => ({
      ok: false as const,
      message,
      ...(openSettings && { openSettings }),
    });
    try {
      await load();
    } catch (error) {
      return refusal((error as Error).message || SAID.noServer, false);
    }
    const criteria = criteriaOf(engine.fees!);
    if (!isLoose() && !criteria.kream && !criteria.poizon) return refusal(SAID.noCriteria);
    const off = marketsLeftOut();
    return MARKETS.every(market => off[market]) ? refusal(whyNone(off)) : null;
  };

  // ---- in a run -----------------------------------------------------------------------------------------

  /** What settings and logins left out when the round began. */
  let leftOut: Record<Market, string | null> = { kream: null, poizon: null };

  const leaveOut: Rules['leaveOut'] = () => {
    leftOut = marketsLeftOut();
    return { ...leftOut };
  };

  const renew = async () => {
    const { off } = engine.job;
    const refused = await whyNotJudge();
    if (refused?.openSettings) throw new Halt({ code: 'sites_off', text: refused.message });
    const before = leftOut;
    const next = leaveOut();
    // A market that the run itself has left stays out.
    for (const market of MARKETS) if (off[market] === before[market]) off[market] = next[market];
    if (MARKETS.every(market => off[market])) throw new Halt(NO_MARKET);
  };

  return { mark: () => mark, load, isLoose, marketsOff, whyNotJudge, leaveOut, renew };
};
