/** What the screens of long runs share: how far a run is, how long it takes, and what has come of it. */
import type { Result } from '../../contract/page.ts';
import { cnt, fmtNum } from './format.ts';
import { $, el } from './state.ts';

/** 75 is `1분 15초`. */
export function kbSec(seconds: number): string {
  const whole = Math.round(seconds);
  return whole >= 60 ? `${Math.floor(whole / 60)}분 ${whole % 60}초` : `${whole}초`;
}

interface Progress {
  total: number;
  done: number;
  ok: number;
  fail: number;
  /** There was nothing to do for these. */
  skip?: number;
  ms: number;
  /** Nothing more comes, also where something is left. */
  isOver?: true;
}

export const percent = ({ done, total }: Pick<Progress, 'done' | 'total'>) =>
  total ? Math.round((done / total) * 100) : 0;

/** How long it still takes, in seconds; none while nothing is known or left. */
function secondsLeft({ total, done, ms }: Pick<Progress, 'total' | 'done' | 'ms'>): number | null {
  return done > 0 && done < total ? Math.round(((ms / done) * (total - done)) / 1000) : null;
}

/** Headings over values, in two rows. */
function liveTable(table: HTMLElement, progress: Progress, success: string): void {
  const { total, done, ok, fail, skip, ms, isOver } = progress;
  const left = total - Math.min(done, total);
  const wait = secondsLeft(progress);
  const cells: [head: string, value: string, tone?: string][] = [
    ['전체', cnt(total)],
    [success, cnt(ok), 'good'],
    ['실패', cnt(fail), fail ? 'failed' : ''],
    ...(skip === undefined ? [] : [['이미 없음', cnt(skip)] as [string, string]]),
    ['남음', cnt(left)],
    ['진행률', `${percent(progress)}%`],
    ['속도', done ? `${(ms / done / 1000).toFixed(1)}초/건` : '—'],
    ['남은 시간', left ? (wait === null || isOver ? '—' : kbSec(wait)) : '끝'],
  ];
  const [heads, values] = [el('tr'), el('tr')];
  for (const [head, value, tone] of cells) {
    heads.append(el('th', '', head));
    values.append(el('td', tone, value));
  }
  const [headPart, body] = [el('thead'), el('tbody')];
  headPart.append(heads);
  body.append(values);
  table.replaceChildren(headPart, body);
}

/**
 * The part of a screen that shows its run; the ids in it begin with the tool's letters. `success` heads the number of
 * those that went well.
 */
export function runPanel(tool: 'ka' | 'kb', success: string) {
  const part = (name: string) => $(tool + name);
  const say = (text: string) => (part('ProgTxt').textContent = text);
  const fill = (progress: Progress) => {
    part('Bar').style.setProperty('--v', String(percent(progress) / 100));
    liveTable(part('Live'), progress, success);
  };
  let isPaused = false;
  const setPaused = (paused: boolean) => {
    isPaused = paused;
    part('Pause').textContent = paused ? '다시 시작' : '일시 중지';
  };
  const setRunning = (on: boolean) => {
    for (const name of ['Stop', 'Pause', 'Prog']) part(name).hidden = !on;
    setPaused(false);
  };

  return {
    get paused() {
      return isPaused;
    },
    say,
    begin(nothingYet: Progress, text: string): void {
      setRunning(true);
      part('Run').hidden = false;
      part('Res').hidden = true;
      fill(nothingYet);
      say(text);
    },
    follow(progress: Progress): void {
      const wait = secondsLeft(progress);
      const notes = [`총 ${fmtNum(progress.total)}개 상품 중 ${fmtNum(progress.done)}개 처리…`];
      if (wait !== null) notes.push(`약 ${kbSec(wait)} 남음`);
      if (isPaused) notes.push('⏸ 일시 중지 중(다음 상품 전에 기다려요)');
      say(notes.join(' · '));
      fill(progress);
    },
    /** What has become of the run in the end. */
    total: fill,
    end: () => setRunning(false),
    report(parts: (HTMLElement | string)[]): void {
      part('Res').replaceChildren(...parts);
      part('Res').hidden = false;
    },
    /** Asks for the opposite. True when that is so now; a refusal changes nothing. */
    async togglePause(ask: (on: boolean) => Promise<Result<{ paused: boolean }>>): Promise<boolean> {
      const reply = await ask(!isPaused);
      if (reply.ok) setPaused(reply.paused);
      return reply.ok;
    },
  };
}

/** What went wrong, each reason with how often; after the last one a button, if there is something to repeat. */
export function reportOf(
  title: string,
  sentences: string[],
  reasons: readonly string[],
  again?: { label: string; run: () => void },
): (HTMLElement | string)[] {
  const counts = new Map<string, number>();
  for (const reason of reasons) {
    const told = reason || '알 수 없는 이유';
    counts.set(told, (counts.get(told) ?? 0) + 1);
  }
  const list = el('ul');
  for (const [reason, count] of counts) {
    const line = el('li');
    line.append(el('span', '', reason), ' — ', el('span', '', `${count}개`));
    list.append(line);
  }
  const text = el('p');
  text.append(
    ...sentences.flatMap((sentence, at) =>
      at ? [' ', el('span', '', sentence)] : [el('span', '', sentence)],
    ),
  );
  const parts: HTMLElement[] = [el('b', '', title), text];
  if (counts.size) parts.push(list);
  if (again) {
    const button = el('button', 'btn sm', again.label);
    button.type = 'button';
    button.addEventListener('click', again.run);
    parts.push(button);
  }
  return parts;
}
