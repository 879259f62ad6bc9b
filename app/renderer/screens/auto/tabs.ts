/** A tab for each mall of the run, with how it fares there. */
import { mallName } from '../../frame/malls.ts';
import { $, api, el } from '../../frame/state.ts';
import { AUTO, isBusy, isListed, mallOf } from './job.ts';

interface Tab {
  mall: string | null;
  name: string;
  count: number;
  tone: 'run' | 'bad' | 'ok' | '';
  title: string;
}

const ALL = '모든 소싱 플랫폼 — 같은 상품은 가장 싼 곳 1줄만';
const STATES = {
  run: (name: string) => `${name} — 지금 읽는 중(누르면 가운데 화면이 이 소싱 플랫폼으로 바뀌어요)`,
  ok: (name: string) => `${name} — 이번 바퀴를 다 읽었어요`,
  '': (name: string) => `${name} — 차례를 기다리는 중`,
};

function tabsOf(): Tab[] {
  const { job, items } = AUTO;
  const listed = [...items.values()].filter(isListed);
  const counts = new Map((job?.url_pf ?? []).map(mall => [mall, 0]));
  for (const item of listed) counts.set(mallOf(item), (counts.get(mallOf(item)) ?? 0) + 1);
  const all: Tab = {
    mall: null,
    name: '전체',
    count: listed.filter(({ dup }) => !dup).length,
    tone: '',
    title: ALL,
  };
  return [all, ...[...counts].map(([mall, count]) => tabOf(mall, count))];
}

function tabOf(mall: string, count: number): Tab {
  const { job } = AUTO;
  const pages = job?.urls.filter((_, at) => job.url_pf[at] === mall) ?? [];
  const name = mallName(mall);
  const tab = { mall, name, count };
  const why = job?.off[mall];
  const isRead = isBusy() && job?.src_lanes.includes(mall);
  if (why && !isRead) return { ...tab, tone: 'bad', title: `${name} — ${why}` };
  const isDone = pages.length > 0 && pages.every(({ status }) => status === 'done');
  const tone = isRead ? 'run' : isDone ? 'ok' : '';
  return { ...tab, tone, title: STATES[tone](name) };
}

let painted = '';

export function paintTabs(): void {
  const tabs = tabsOf();
  if (!tabs.some(({ mall }) => mall === AUTO.mall)) AUTO.mall = null;
  const key = JSON.stringify([AUTO.mall, tabs]);
  if (key === painted) return;
  painted = key;
  const hadFocus = $('srcTabs').contains(document.activeElement);
  $('srcTabs').replaceChildren(...tabs.map(draw));
  if (hadFocus) $('srcTabs').querySelector<HTMLElement>('.on')?.focus();
}

function draw({ mall, name, count, tone, title }: Tab): HTMLElement {
  const isChosen = mall === AUTO.mall;
  const tab = el('button', isChosen ? 'tab on' : 'tab');
  tab.type = 'button';
  tab.role = 'tab';
  tab.ariaSelected = String(isChosen);
  tab.dataset.mall = mall ?? '';
  tab.title = title;
  if (tone) tab.append(el('i', `mark ${tone}`));
  tab.append(el('span', '', name), el('b', '', count));
  return tab;
}

export function bindTabs(changed: () => void): void {
  $('srcTabs').addEventListener('click', ({ target }) => {
    const tab = (target as Element).closest<HTMLElement>('.tab');
    if (!tab) return;
    AUTO.mall = tab.dataset.mall || null;
    // The slot shows the view that reads this mall.
    api.autoShowSite(AUTO.mall ?? '');
    changed();
  });
}
