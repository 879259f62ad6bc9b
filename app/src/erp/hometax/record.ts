/**
 * Which sales have their receipt, and when the next ones are due. A sale that were forgotten here would get a second
 * receipt: a record that can't be read is never taken for an empty one, and never replaced.
 */
import { isRecord } from '../../../contract/page/convert.ts';
import type { HometaxSchedule, HometaxView } from '../../../contract/page.ts';
import { now } from '../../core/clock.ts';
import { readOrFail, writeOrFail } from '../../core/store.ts';
import { Halt } from './halt.ts';
import { nextAt, USUAL } from './schedule.ts';

const FILE = 'hometax-rcpt.json';

/** Sales by their keys, each with the day on which it was noted. */
type Noted = Record<string, string>;

export interface Batch {
  keys: string[];
  at: number;
  /** The workbook. */
  file: string;
  /** Its lines. */
  n: number;
  sent: 0;
  /** To this day it holds all sales of its range; empty where some may be missing. */
  end?: string;
}

export interface Last {
  at: number;
  why: Why;
  ok: boolean;
  n: number;
  message: string;
}
/** The user has asked for the run, or its time had come. */
export type Why = 'now' | 'schedule';

export interface HometaxRecord {
  cfg?: HometaxSchedule;
  issued?: Noted;
  /** Handed out in a file that the user issues himself. */
  manual?: Noted;
  /** At the tax site, perhaps; nobody knows yet whether it was issued. */
  pending?: Batch | null;
  last?: Last | null;
  /** From this day on sales may be without a receipt. */
  dueFrom?: string | undefined;
  /** When the schedule was last looked at. */
  lastCheck?: number;
}

const UNREADABLE =
  '이미 등록한 판매의 기록(hometax-rcpt.json)을 읽지 못해 현금영수증 등록을 멈췄어요. 같은 판매에 영수증이 두 번 나갈 수 있어서예요. 앱을 다시 켜도 그대로면 [오류 제보]로 알려 주세요.';
const NOT_KEPT = '현금영수증 기록을 이 PC에 저장하지 못했어요. 디스크 여유 공간을 확인한 뒤 다시 해 주세요.';

const isMissingOr = (fits: (value: unknown) => boolean, value: unknown) => value === undefined || fits(value);

const isSchedule = (value: unknown) =>
  isRecord(value) &&
  [value.days, value.dom].every(days => isMissingOr(Array.isArray, days)) &&
  isMissingOr(time => typeof time === 'string', value.time);

const isWhole = (value: unknown): value is HometaxRecord =>
  isRecord(value) &&
  isMissingOr(isSchedule, value.cfg) &&
  isMissingOr(isRecord, value.issued) &&
  isMissingOr(isRecord, value.manual) &&
  isMissingOr(batch => isRecord(batch) && Array.isArray(batch.keys), value.pending ?? undefined);

let isTold = false;

export const load = (): HometaxRecord => {
  try {
    const value = readOrFail(FILE);
    if (value === undefined) return {};
    if (!isWhole(value)) throw new Error('not a record of receipts');
    isTold = false;
    return value;
  } catch (error) {
    const { code, name } = error as NodeJS.ErrnoException;
    if (!isTold) console.error(`${FILE} could not be read (${code ?? name})`);
    isTold = true;
    throw new Halt(UNREADABLE);
  }
};

export const save = (record: HometaxRecord) => {
  try {
    writeOrFail(FILE, record);
  } catch (error) {
    console.error(`${FILE} could not be written (${(error as NodeJS.ErrnoException).code})`);
    throw new Halt(NOT_KEPT);
  }
};

/** What happened. A first registration has gone through also where there was nothing to register. */
export const noteLast = (last: Last) => {
  try {
    const record = load();
    const first = last.ok && !last.n ? dayOf(new Date(last.at)) : undefined;
    save({ ...record, last, dueFrom: firstDue({ ...record, pending: null }) ?? first });
  } catch {
    // Was logged.
  }
};

export const scheduleIn = ({ cfg }: HometaxRecord): HometaxSchedule => ({ ...USUAL, ...cfg });

export const dayOf = (time: Date) => time.toLocaleDateString('sv-SE');

/**
 * From this day on sales may be without a receipt: it is that of the last registration that went through. None before the
 * first: what the user had registered elsewhere by then must not get a second one.
 */
export const firstDue = ({ dueFrom, issued = {}, pending, last }: HometaxRecord): string | undefined => {
  if (dueFrom) return dueFrom;
  const noted = Object.values(issued).toSorted().slice(-1);
  const run = pending ?? (noted.length ? last : null);
  // The user may have noted them days after the run.
  const days = run ? [...noted, dayOf(new Date(run.at))] : noted;
  return days.toSorted()[0];
};

/** The same once the waiting batch is issued: the user may have chosen days that ended before, but none is due again. */
export const dueAfter = (record: HometaxRecord): string => {
  const day = dayOf(new Date(record.pending!.at));
  const { end = day } = record.pending!;
  return [firstDue(record)!, end, day].toSorted()[1]!;
};

export const viewOf = (record: HometaxRecord): Omit<HometaxView, 'busy' | 'step'> => {
  const { issued = {}, manual = {}, pending, last } = record;
  const cfg = scheduleIn(record);
  return {
    cfg,
    next: nextAt(cfg, now()),
    last: last ?? null,
    dueFrom: firstDue(record) ?? null,
    issued: Object.keys(issued).length,
    manual: Object.keys(manual).length,
    pending: pending?.keys.length ?? 0,
  };
};
