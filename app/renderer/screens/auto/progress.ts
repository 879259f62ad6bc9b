/** How far the run is, and in a sentence each what holds it up or has left it out. */
import type { AutoCount, AutoItem, AutoPublicState } from '../../../contract/page.ts';
import { ring } from '../../frame/bells.ts';
import { between, fmtNum, fmtTime } from '../../frame/format.ts';
import { mallName } from '../../frame/malls.ts';
import { $, el, S } from '../../frame/state.ts';
import { AUTO, isBusy, isListed } from './job.ts';
import { isGone } from './passed.ts';

const WORK_MINUTES = 60;
const BREAK_MINUTES = 30;

interface Part {
  /** Each by itself, so that it can be translated. */
  texts: string[];
  /** What it means. */
  title?: string;
}
const part = (text: string | string[], title?: string): Part => ({ texts: [text].flat(), title });

// ---- the line -----------------------------------------------------------------------------------------------

function roundParts({ round = 1, rest_until, rest_kind, limits, src_lanes, urls }: AutoPublicState): Part[] {
  if (!urls.length) return [];
  if (rest_until && rest_until > Date.now()) {
    const until = fmtTime(rest_until);
    const { work_minutes = WORK_MINUTES, break_minutes = BREAK_MINUTES } = limits ?? {};
    return rest_kind === 'break'
      ? [part(`쉬는 시간(${work_minutes}분마다 ${break_minutes}분, 계정 보호)`), part(`${until}에 이어서`)]
      : [part(`${round}바퀴 마침`), part(`${until}에 다음 바퀴`)];
  }
  const malls = src_lanes.filter(mall => mall !== null).map(mallName);
  return [
    part(`${round}바퀴`, '추가한 링크를 처음부터 끝까지 한 번 보면 한 바퀴예요.'),
    ...(malls.length ? [part(['읽는 중', ' ', ...between(malls, '·')])] : []),
  ];
}

const OTHERS: [count: AutoCount, text: (n: string) => string, title: string][] = [
  ['skipped', n => `건너뜀 ${n}`, '얼마 전에 확인했고 가격이 그대로인 상품이에요.'],
  ['changed', n => `가격 바뀜 ${n}`, '지난번과 가격이 달라져 다시 확인한 상품이에요.'],
  ['unlisted', n => `KREAM·POIZON 없음 ${n}`, '두 마켓 어디에도 없어 리스트에서 뺀 상품이에요.'],
];

function countParts({ counts, lane, renewing }: AutoPublicState, runs: boolean): Part[] {
  const of = (count: AutoCount) => fmtNum(counts[count] ?? 0);
  const checked = `상품 ${of('checked')}/${of('found')} 확인`;
  const listed = [...AUTO.items.values()].filter(isListed);
  const gone = listed.filter(isGone).length;
  return [
    part(
      runs && lane ? [checked, ` (KREAM ${lane.kream} · POIZON ${lane.poizon})`] : checked,
      '목록에서 찾은 상품 가운데 지금까지 확인한 수예요.',
    ),
    part(`1차 통과 ${of('stage1_pass')}`, 'KREAM이나 POIZON에서 설정한 판매량 이상 팔린 상품이에요.'),
    part(
      [`기준 통과 ${of('stage2_pass')}`, ...(gone ? [' (', `품절 ${fmtNum(gone)}`, ')'] : [])],
      '1차 통과 상품 가운데 설정한 순수익을 넘는 사이즈가 하나라도 있는 상품이에요.',
    ),
    ...OTHERS.filter(([count]) => counts[count]).map(([count, text, title]) => part(text(of(count)), title)),
    ...rowParts(listed, runs),
    ...(renewing ? [part(`새 수수료로 계산 중 ${fmtNum(renewing)}`)] : []),
  ];
}

/** Why the malls' rows are more than those of all together, and more than have passed. */
function rowParts(listed: AutoItem[], runs: boolean): Part[] {
  const open = listed.filter(({ status }) => status === 'stage2').length;
  const same = listed.filter(({ dup }) => dup).length;
  return [
    ...(open
      ? [
          runs
            ? part(`확인 중 ${fmtNum(open)}`, '1차는 통과했고 혜택가와 재고를 확인하는 중이에요.')
            : part(`대기 ${fmtNum(open)}`, '1차는 통과했고 혜택가와 재고는 아직 다 확인하지 못했어요.'),
        ]
      : []),
    ...(same
      ? [
          part(
            `같은 상품 ${fmtNum(same)}개 묶음`,
            '여러 곳에서 파는 같은 상품은 가장 싼 곳 한 줄만 보여요. 그래서 전체 수는 소싱처별 수를 더한 것보다 적어요.',
          ),
        ]
      : []),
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
  const state = runs ? '진행 중 ·' : job.status === 'done' ? '완료 ·' : '멈춤 ·';
  const parts = [...(runs ? roundParts(job) : []), ...countParts(job, runs)];
  const { found = 0, checked = 0 } = job.counts;
  $('progBar').hidden = !runs || !found;
  $('progBar').style.setProperty('--v', String(found ? checked / found : 0));

  const text = JSON.stringify([state, parts]);
  if (text === painted) return;
  painted = text;
  $('progText').replaceChildren(
    el('b', '', state),
    ...parts.flatMap((part, at) => [at ? ' · ' : ' ', draw(part)]),
  );
}

function draw({ texts, title = '' }: Part): HTMLElement {
  const words = el('span');
  words.append(...texts);
  words.title = title;
  return words;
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
  [/통과 기준이 비어/, "설정에서 '판매량(이상)'을 정해 주세요."],
  [/접근을 막는 화면/, '소싱 플랫폼 화면에서 직접 확인해 주세요.'],
];

/** KREAM tells only its own users what each size fetches, and each way of delivery. */
const SIZES_WANT_LOGIN = 'KREAM에 로그인되어 있지 않아 사이즈별 수익은 확인하지 못했어요.';
const lacksKream = ({ off, counts }: AutoPublicState) =>
  !off.kream &&
  Boolean(counts.stage2_wait) &&
  S.links.some(({ id, state }) => id === 'kream' && (state === 'never' || state === 'unlinked'));

/** Nothing is wrong: the user wanted it so. */
const WANTED = /꺼 두었어요/;
const RESUME = '이어하기';

const UNOPENED = '추가한 링크를 열지 못했어요. 쇼핑몰에서 그 목록이 열리는지 확인해 주세요.';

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
  const unopened = new Set(job.urls.flatMap(({ status }, at) => (status === 'error' ? job.url_pf[at]! : [])));
  for (const id of unopened)
    if (!job.off[id]) news.push({ name: mallName(id), text: UNOPENED, tone: 'warn' });
  if (runs || job.status !== 'idle') {
    const left = Object.entries(job.off);
    if (lacksKream(job)) left.push(['kream', SIZES_WANT_LOGIN]);
    for (const [id, text] of left) {
      // The reason of the end may name them all.
      if (!text || news[0]?.text.includes(text)) continue;
      const [, advice] = ADVICE.find(([reason]) => reason.test(text)) ?? [];
      const name = text.startsWith(mallName(id)) ? undefined : mallName(id);
      news.push({ name, text, tone: WANTED.test(text) ? '' : 'bad', advice });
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
