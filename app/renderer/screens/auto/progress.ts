/** How far the run is, and in a sentence each what holds it up or has left it out. */
import type { AutoCount, AutoPublicState } from '../../../contract/page.ts';
import { ring } from '../../frame/bells.ts';
import { between, fmtNum, fmtTime } from '../../frame/format.ts';
import { mallName } from '../../frame/malls.ts';
import { $, el } from '../../frame/state.ts';
import { AUTO, isBusy } from './job.ts';

const WORK_MINUTES = 60;
const BREAK_MINUTES = 30;

/** Each text by itself, so that it can be translated. */
type Part = string | string[];

// ---- the line -----------------------------------------------------------------------------------------------

function roundParts({ round = 1, rest_until, rest_kind, limits, src_lanes, urls }: AutoPublicState): Part[] {
  if (!urls.length) return [];
  if (rest_until && rest_until > Date.now()) {
    const until = fmtTime(rest_until);
    const { work_minutes = WORK_MINUTES, break_minutes = BREAK_MINUTES } = limits ?? {};
    return rest_kind === 'break'
      ? [`쉬는 시간(${work_minutes}분마다 ${break_minutes}분, 계정 보호)`, `${until}에 이어서`]
      : [`${round}바퀴 마침`, `${until}에 다음 바퀴`];
  }
  const malls = src_lanes.filter(mall => mall !== null).map(mallName);
  return [`${round}바퀴`, ...(malls.length ? [['읽는 중', ' ', ...between(malls, '·')]] : [])];
}

const OTHERS: [count: AutoCount, text: (n: string) => string][] = [
  ['skipped', n => `건너뜀 ${n}`],
  ['changed', n => `가격 바뀜 ${n}`],
  ['unlisted', n => `KREAM·POIZON 없음 ${n}`],
];

function countParts({ counts, lane }: AutoPublicState, runs: boolean): Part[] {
  const of = (count: AutoCount) => fmtNum(counts[count] ?? 0);
  const checked = `상품 ${of('checked')}/${of('found')} 확인`;
  return [
    runs && lane ? [checked, ` (KREAM ${lane.kream} · POIZON ${lane.poizon})`] : checked,
    `1차 통과 ${of('stage1_pass')}`,
    `기준 통과 ${of('stage2_pass')}`,
    ...OTHERS.filter(([count]) => counts[count]).map(([count, text]) => text(of(count))),
  ];
}

let painted = '';

export function paintProgress(): void {
  const { job } = AUTO;
  const runs = isBusy();
  const isIdle = !job || (job.status === 'idle' && !runs);
  $('autoProg').hidden = isIdle;
  paintNews();
  if (isIdle) return;

  const isResting = (job.rest_until ?? 0) > Date.now();
  $('progMark').className = `mark ${runs ? (isResting ? 'warn' : 'run') : job.status === 'done' ? 'ok' : ''}`;
  const state = runs ? '진행 중' : job.status === 'done' ? '완료' : '멈춤';
  const parts = [...(runs ? roundParts(job) : []), ...countParts(job, runs)];
  const { found = 0, checked = 0 } = job.counts;
  $('progBar').hidden = !runs || !found;
  $('progBar').style.setProperty('--v', String(found ? Math.min(1, checked / found) : 0));

  const text = JSON.stringify([state, parts]);
  if (text === painted) return;
  painted = text;
  $('progText').replaceChildren(el('b', '', state), ...parts.flatMap(part => [' · ', ...[part].flat()]));
}

// ---- what the user should know ------------------------------------------------------------------------------

interface News {
  /** Whom it is about; nobody: the run itself. */
  name?: string;
  text: string;
  tone: 'warn' | 'bad' | '';
  /** What to do, where the text doesn't say so. */
  advice?: string;
}

/** What the user can do about it, where the reason doesn't say so. */
const ADVICE: [reason: RegExp, advice: string][] = [
  [/로그인되어 있지 않아/, '플랫폼 로그인에서 로그인한 뒤 다시 시작해 주세요.'],
  [/통과 기준이 비어/, '설정에서 거래량 기준을 정해 주세요.'],
  [/접근을 막는 화면/, '소싱 플랫폼 화면에서 직접 확인해 주세요.'],
];

/** Nothing is wrong: the user wanted it so. */
const WANTED = /꺼 두었어요/;
const RESUME = '이어하기';

function newsOf(job: AutoPublicState): News[] {
  const runs = isBusy();
  const news: News[] = [];
  if (job.stop && job.stop.code !== 'done' && !runs) {
    const { code, text } = job.stop;
    const isTold = !job.resumable || text.includes(RESUME);
    news.push({
      text,
      tone: code === 'user_stop' ? '' : 'bad',
      advice: isTold ? '' : '이어하기를 누르면 멈춘 곳부터 이어서 해요.',
    });
  }
  if (runs) {
    for (const [id, { text }] of Object.entries(job.wait))
      news.push({ name: mallName(id), text, tone: 'warn' });
  }
  if (runs || job.status !== 'idle') {
    for (const [id, text] of Object.entries(job.off)) {
      // The reason of the end may name them all.
      if (!text || news[0]?.text.includes(text)) continue;
      const [, advice] = ADVICE.find(([reason]) => reason.test(text)) ?? [];
      news.push({ name: mallName(id), text, tone: WANTED.test(text) ? '' : 'bad', advice });
    }
  }
  return news;
}

let told = '';

/** On every page: the bell in the side panel rings for them, too. */
export function paintNews(): void {
  const news = AUTO.job ? newsOf(AUTO.job) : [];
  const key = JSON.stringify(news);
  if (key === told) return;
  told = key;
  ring(
    'auto',
    news.map(({ name, text }) => (name ? `${name}: ${text}` : text)),
  );
  $('autoNews').hidden = news.length === 0;
  $('autoNews').replaceChildren(
    ...news.map(({ name, text, tone, advice }) => {
      const line = el('li', `msg ${tone}`);
      const words = el('span');
      if (name) words.append(el('b', '', name), ' ');
      words.append(text);
      if (advice) words.append(' ', advice);
      line.append(words);
      return line;
    }),
  );
}
