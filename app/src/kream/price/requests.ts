/** What the page asks of the price watch. Everything is shaped once more here before anybody acts on it. */
import { isRecord } from '../../../contract/page/convert.ts';
import type { PriceKind, PricePatch, PriceRow } from '../../../contract/price.ts';
import { keepAwake } from '../../core/awake.ts';
import { handle, str } from '../../core/requests.ts';
import { publicState } from '../../core/server-client.ts';
import { changeNow, runNow } from './change.ts';
import { loadInv, storageList } from './inventory.ts';
import { joint, type NewAsk } from './joint.ts';
import { load } from './load.ts';
import { save, set, watch } from './orders.ts';
import { forgetDropped, list, pub, restore, state } from './rows.ts';
import { money } from './settings.ts';
import { isFreeWithin } from './turn.ts';

const ROW = /^P?\d{5,12}$/;
const PARTNER_ROW = /^P\d{5,12}$/;
const PRODUCT = /^\d{1,12}$/;
const MOST_ROWS = 300;
const MOST_NEW = 60;

const NOT_TAKEN = '요청을 처리하지 못했어요. 로그인 상태를 확인해 주세요.';
const WAIT_MS = 30_000;
const STILL_BUSY = '다른 작업이 끝난 뒤에 다시 눌러 주세요.';

const refused = () => ({ ok: false as const });
const refusedAloud = () => ({ ok: false as const, message: NOT_TAKEN });

/** Only for whoever is logged in. */
const members =
  <Args extends unknown[], T, R>(act: (...args: Args) => T, refuse: () => R) =>
  (...args: Args): T | R =>
    publicState().loggedIn ? act(...args) : refuse();

const awake =
  <Args extends unknown[], T>(act: (...args: Args) => Promise<T>) =>
  (...args: Args) =>
    keepAwake(() => act(...args));

// ---- what comes from the page ---------------------------------------------------------------------------

/** A bound that is no amount is taken away. */
const patchOf = (given: unknown): PricePatch => {
  const from = isRecord(given) ? given : {};
  const amounts = (['floor', 'price', 'ceil'] as const).filter(name => name in from);
  return {
    ...Object.fromEntries(amounts.map(name => [name, money(from[name])])),
    ...('step' in from && { step: Number(from.step) }),
  };
};

/** An amount that is none is left out. */
const newAskOf = (given: unknown): NewAsk => {
  const from = isRecord(given) ? given : {};
  const fits = (name: string, isRight: (value: unknown) => boolean) =>
    isRight(from[name]) ? { [name]: from[name] } : {};
  const isAmount = (value: unknown) => money(value) !== null;
  const isYesNo = (value: unknown) => typeof value === 'boolean';
  return {
    key: String(from.key ?? '').slice(0, 60),
    ...fits('price', isAmount),
    ...fits('floor', isAmount),
    ...fits('ceil', isAmount),
    ...fits('step', Number.isInteger),
    ...fits('auto', isYesNo),
    ...fits('conv', isYesNo),
  };
};
const newAsks = (items: unknown[]) => items.slice(0, MOST_NEW).map(newAskOf);

// ---- a whole list anew ----------------------------------------------------------------------------------

const READERS: Record<PriceKind, () => Promise<{ ok: boolean; message?: string }>> = {
  ask: () => load(true),
  inv: () => loadInv(true),
  pask: () => joint.loadPartner(true),
  pinv: () => joint.loadPartner(true),
};
const reload = async (kind: PriceKind) => {
  if (!(await isFreeWithin(WAIT_MS))) return { ok: false, message: STILL_BUSY };
  const answer = await READERS[kind]();
  // The user has seen by then which prices never reached KREAM.
  if (answer.ok) forgetDropped(kind);
  return answer;
};

const rows = (): PriceRow[] => {
  restore();
  return [...list.values()].map(pub);
};
const stop = () => {
  state.isStopped = true;
  return { ok: true as const };
};

/** Those that act on one row, named by its number. */
const onRow =
  <Rest extends unknown[], T>(form: RegExp, act: (id: string, ...rest: Rest) => T) =>
  (id: string, ...rest: Rest) =>
    form.test(id) ? act(id, ...rest) : refused();

export const answerPrices = () => {
  handle('kpriceWatch', members(watch, refusedAloud));
  handle('kpriceReload', members(awake(reload), refused));
  handle('kpriceRows', rows);
  handle('kpriceSet', members(set, refused));
  handle('kpriceChange', members(onRow(ROW, awake(changeNow)), refused));
  handle('kpriceStop', stop);
  handle(
    'kpriceSave',
    members(items => {
      const known = items.slice(0, MOST_ROWS).filter(({ id }) => ROW.test(id));
      return save(known.map(({ id, patch }) => ({ id, patch: patchOf(patch) })));
    }, refused),
  );
  handle(
    'kpriceSell',
    members(async (pid, size, price, id) => {
      if (!PRODUCT.test(pid) || !Number.isFinite(price)) return refused();
      return keepAwake(() => joint.sellNow(pid, str(size, 40), price, id));
    }, refused),
  );
  handle('kstoremList', members(storageList, refusedAloud));
  handle(
    'kpriceDelete',
    members(
      awake(async ids => joint.remove(ids.slice(0, MOST_ROWS).filter(id => ROW.test(id)))),
      refused,
    ),
  );
  handle(
    'kpriceConv',
    members(
      onRow(
        PARTNER_ROW,
        awake((id, isOn) => joint.setConversion(id, isOn)),
      ),
      refused,
    ),
  );
  handle('kpriceNow', members(onRow(ROW, runNow), refused));
  handle(
    'kregLookup',
    members(
      awake((text, mode) => joint.lookUp(text, mode)),
      refusedAloud,
    ),
  );
  handle(
    'kregPlan',
    members(items => joint.planNew(newAsks(items)), refused),
  );
  handle(
    'kregPlace',
    members((items, days) => joint.placeNew(newAsks(items), Number(days)), refused),
  );
  handle('kregRows', () => joint.newRows());
};
