/** What the page and the phone ask about placing many asks: the sheet, its lines, the run. */

import { writeFile } from 'node:fs/promises';
import type { Desktop } from '../../../../shell/types.ts';
import { change } from '../../../contract/change.ts';
import {
  type AskList,
  type AskProgress,
  type AskRow,
  type AskRun,
  CANCELED,
  refuse,
} from '../../../contract/page.ts';
import { PATHS, type SheetLine, type SizePlan, type SizePlanBody } from '../../../contract/server.ts';
import { currentUser, onUserLeft } from '../../core/account-change.ts';
import { keepAwake } from '../../core/awake.ts';
import { embedHome, makeEmbed } from '../../core/embedded-views.ts';
import { handle, hasPage, push, str } from '../../core/requests.ts';
import { authed, publicState } from '../../core/server-client.ts';
import { ALL_HIDDEN } from '../../core/sheet/failure.ts';
import { readSheet } from '../../core/sheet-read.ts';
import { applySlot } from '../../core/slots.ts';
import * as bids from '../bids/index.ts';
import { state as watch } from '../price/rows.ts';
import { LOGIN_FIRST, sharedReason } from '../words.ts';
import { addRow, BUSY, forget, isBusy, isRunning, pause, registerAsks, stop } from './index.ts';
import * as lines from './lines.ts';
import { STOPPED } from './register.ts';
import { linesOf, TEMPLATE } from './sheet.ts';

const KEEP = '등록 중에는 파일을 바꿀 수 없어요.';
const SINGLE = '다른 판매 입찰을 처리하는 중이에요. 잠시 뒤 다시 해 주세요.';
const BIDS_BUSY = '판매 입찰을 조회하거나 지우는 중이에요. 끝난 뒤에 등록해 주세요.';
const NOTHING = '등록할 줄이 없어요.';
const MISSING = {
  columns:
    '파일에서 모델번호·사이즈·판매희망가 열을 찾지 못했어요. [양식 내려받기]의 제목을 그대로 써 주세요.',
  lines: '파일에 등록할 줄이 없어요.',
};
const severalPrices = (headings: string[]) =>
  `KREAM에 올릴 가격이 어느 열인지 알 수 없어요: ${headings.join(', ')}. 한 열의 제목에만 (크림)을 붙여 주세요.`;
const NOT_SAVED = '양식을 저장하지 못했어요. 파일이 열려 있으면 닫고 다시 해 주세요.';
const UNSURE = '등록됐는지 확인하지 못한 줄이 있어요. KREAM 판매 내역에서 확인해 주세요.';

const SHEETS = { name: '엑셀·CSV', extensions: ['xlsx', 'csv', 'txt'] };
const CSV = { name: 'CSV', extensions: ['csv'] };

type Files = Pick<Desktop, 'openFile' | 'saveFile'>;

/** The phone looks at it too. */
export const state: { progress: AskProgress | null } = { progress: null };

const tell = (progress: AskProgress) => {
  state.progress = progress;
  push('onKasks', progress);
};

// ---- the sheet ------------------------------------------------------------------------------------------

/** Other lines take the place of those before. `capped`: there were too many. */
export const takeLines = async (given: SheetLine[], source: string) => {
  const isHere = currentUser();
  const checked = await lines.check(given);
  if (!isHere()) return refuse(LOGIN_FIRST);
  // The ones before may be being placed by now.
  if (isRunning()) return refuse(KEEP);
  lines.take(checked, source);
  forget();
  return { ok: true as const, capped: checked.capped === true };
};

const pick = async (desktop: Files) => {
  if (isRunning()) return refuse(KEEP);
  if (!publicState().loggedIn) return refuse(LOGIN_FIRST);
  const path = await desktop.openFile({ title: '대량등록 파일 선택', filters: [SHEETS] });
  return path ? loadSheet(path) : CANCELED;
};

export const loadSheet = async (path: string) => {
  const sheet = await readSheet(path);
  if (!sheet.ok) return sheet;
  const read = linesOf(sheet.rows, sheet.numbers);
  if ('prices' in read) return refuse(severalPrices(read.prices));
  if ('missing' in read) {
    const isHidden = read.missing === 'lines' && sheet.hidden > 0;
    return refuse(isHidden ? ALL_HIDDEN : MISSING[read.missing]);
  }
  const taken = await takeLines(read.lines, sheet.name);
  if (!taken.ok) return taken;
  const list = lines.list();
  const last = list.rows.at(-1)?.line ?? 0;
  // The server may take fewer than were read.
  const left = taken.capped && read.lines.find(({ line }) => line > last);
  const { next, source } = read;
  return { ok: true as const, ...list, next: left ? left.line : next, hidden: sheet.hidden, source };
};

const template = async (desktop: Files) => {
  const path = await desktop.saveFile({
    title: '대량등록 양식 저장',
    name: 'PelvaneJW_대량등록_양식.csv',
    filters: [CSV],
  });
  if (!path) return CANCELED;
  try {
    await writeFile(path, TEMPLATE);
    return { ok: true as const };
  } catch {
    return refuse(NOT_SAVED);
  }
};

export const clear = () => {
  if (isRunning()) return { ok: false as const };
  lines.clear();
  forget();
  return { ok: true as const };
};

/** Whoever logs in next finds nothing of the last one. The line in hand comes to its end, and no other begins. */
const leave = () => {
  state.progress = null;
  lines.clear();
  if (isRunning()) stop();
  else forget();
};

// ---- the run --------------------------------------------------------------------------------------------

const plan = (model: string, style: string, sizes: string[], wants: string[]) => {
  const cut = (texts: string[], length: number, most: number) =>
    texts.slice(0, most).map(text => str(text, length));
  const body: SizePlanBody = {
    model: str(model, 60),
    style: str(style, 200),
    sizes: cut(sizes, 60, 300),
    wants: cut(wants, 40, 500),
  };
  return authed<SizePlan>('POST', PATHS.askSizes, body);
};

const itemOf = ({ key, model, size, price, days, pickSize }: AskRow) => ({
  key,
  model,
  size,
  price,
  days,
  pickSize: pickSize.slice(0, 40),
});

/** A run that has placed nothing says why: perhaps an ask stands all the same. */
const whyNone = ({ stopReason, stopped, unsure, results }: AskRun) => {
  if (stopReason || unsure) return [stopReason, unsure && UNSURE].filter(Boolean).join(' ');
  return stopped ? STOPPED : sharedReason(results);
};

type Answer = (AskRun | { ok: false; message: string }) & Partial<AskList>;

export const start = async (keys: readonly string[], workers: number): Promise<Answer> => {
  if (bids.isBusy()) return refuse(BIDS_BUSY);
  if (isBusy()) return refuse(isRunning() ? BUSY : SINGLE);
  const chosen = lines.choose(keys);
  if (!chosen.length) return refuse(NOTHING);
  const isHere = currentUser();
  tell({ phase: 'start', total: chosen.length });
  const views = hasPage() ? makeEmbed('kasks') : [];
  const onProgress = (progress: AskProgress) => {
    if (!isHere()) return;
    lines.follow(progress);
    tell(progress);
  };
  const run = registerAsks(chosen.map(itemOf), { workers, views, plan, onProgress });
  applySlot();
  const result = await keepAwake(() => run);
  // Until they are known there, those that compete would take the new ones for rivals.
  watch.listAt = 0;
  embedHome('kasks');
  applySlot();
  if (!isHere()) {
    forget();
    return refuse(STOPPED);
  }
  lines.settle(chosen, result);
  const message = result.ok === false ? result.message : result.ok ? undefined : whyNone(result);
  const answer: Answer = { ...result, ...(message && { message }), ...lines.list() } as Answer;
  tell({ phase: 'done', result: answer });
  return answer;
};

const pickSize = (key: string, size: string) => {
  const row = lines.rowAt(key);
  const isOffered = row?.opts?.length && (!size || row.opts.includes(size));
  if (!row || !isOffered) return { ok: false as const };
  if (!isRunning()) {
    row.pickSize = size;
    return { ok: true as const };
  }
  if (!size || !addRow(key, size)) return { ok: false as const };
  change(row, { pickSize: size, status: 'run', reason: '' });
  return { ok: true as const, queued: true as const };
};

export const answerAsks = (desktop: Files) => {
  onUserLeft(leave);
  handle('kasksPick', () => pick(desktop));
  handle('kasksTemplate', () => template(desktop));
  handle('kasksRows', lines.list);
  handle('kasksClear', clear);
  handle('kasksStart', start);
  handle('kasksStop', stop);
  handle('kasksPause', pause);
  handle('kasksPickSize', pickSize);
};
