/** The list pages that a run goes through, one under the other. */
import type { ListPage } from '../../../contract/page.ts';
import { mallName, platformName } from '../../frame/malls.ts';
import { toast } from '../../frame/messages.ts';
import { uncoverAuto } from '../../frame/slot.ts';
import { $, api, el } from '../../frame/state.ts';
import { say } from './address-line.ts';
import { AUTO } from './job.ts';
import { isOpen, openPanel } from './panels.ts';

const LONGEST_MEMO = 60;

const STATUS: Record<ListPage['status'], [text: string, tone: string]> = {
  run: ['진행 중', 'run'],
  done: ['완료', 'ok'],
  error: ['오류', 'bad'],
  off: ['소싱 플랫폼 멈춤', 'bad'],
  wait: ['대기', ''],
};

interface Row {
  line: HTMLElement;
  mall: HTMLElement;
  memo: HTMLInputElement;
  address: HTMLButtonElement;
  status: HTMLElement;
  found: HTMLElement;
  up: HTMLButtonElement;
  down: HTMLButtonElement;
  remove: HTMLButtonElement;
}

/** By their places: a page that moves leaves its row to another one. */
const rows: Row[] = [];

export const isUrlPanelOpen = () => isOpen('urlPanel');

export function openUrlPanel(open: boolean): void {
  openPanel('urlPanel', open);
  paintUrls();
}

export function bindUrlPanel(): void {
  $('btnUrlDrop').addEventListener('click', () => openUrlPanel(!isUrlPanelOpen()));
}

const urlsOf = () => AUTO.job?.urls ?? [];

export function paintUrls(): void {
  const urls = urlsOf();
  $('urlCount').textContent = String(urls.length || '');
  if (!isUrlPanelOpen()) return;
  $('urlNone').hidden = urls.length > 0;
  while (rows.length < urls.length) rows.push(makeRow(rows.length));
  for (const { line } of rows.splice(urls.length)) line.remove();
  urls.forEach(paintRow);
}

function paintRow(page: ListPage, at: number): void {
  const { line, mall, memo, address, status, found, up, down, remove } = rows[at]!;
  const job = AUTO.job!;
  line.classList.toggle('now', job.running && job.cur.u === at);
  write(mall, job.url_pf[at] ? mallName(job.url_pf[at]) : platformName(page.url));
  if (document.activeElement !== memo) memo.value = page.memo;
  write(address, page.url);
  address.title = page.url;
  const [text, tone] = STATUS[page.status] ?? STATUS.wait;
  write(status, text);
  status.className = `tag ${tone}`;
  write(found, page.found ? `${page.found}개` : '');
  up.disabled = job.running || at === 0;
  down.disabled = job.running || at === job.urls.length - 1;
  remove.disabled = job.running;
}

/** What is translated already is left alone. */
const shown = new WeakMap<HTMLElement, string>();
function write(place: HTMLElement, text: string): void {
  if (shown.get(place) === text) return;
  shown.set(place, text);
  place.textContent = text;
}

function makeRow(at: number): Row {
  const button = (look: string, text: string, title = '') => {
    const made = el('button', look, text);
    made.type = 'button';
    if (title) made.title = title;
    return made;
  };
  const name = at + 1;
  const row: Row = {
    line: el('li'),
    mall: el('span', 'chip'),
    memo: el('input', 'inp sm'),
    address: button('link noi18n clip', ''),
    status: el('span', 'tag'),
    found: el('span', 'muted found'),
    up: button('btn quiet ico sm', '▲', '위로 한 칸 옮기기'),
    down: button('btn quiet ico sm', '▼', '아래로 한 칸 옮기기'),
    remove: button('btn quiet sm', '삭제'),
  };
  const { line, memo, up, down, remove, address } = row;
  memo.maxLength = LONGEST_MEMO;
  memo.placeholder = '메모 (예: 랭킹 스니커즈)';
  memo.ariaLabel = `${name}번 링크 메모`;
  remove.dataset.removes = '';
  up.ariaLabel = `${name}번 링크 위로 옮기기`;
  down.ariaLabel = `${name}번 링크 아래로 옮기기`;
  remove.ariaLabel = `${name}번 링크 삭제`;

  memo.addEventListener('keydown', event => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    memo.blur();
  });
  memo.addEventListener('blur', () => saveMemo(at, memo.value));
  address.addEventListener('click', () => open(at));
  up.addEventListener('click', () => move(at, -1));
  down.addEventListener('click', () => move(at, 1));
  remove.addEventListener('click', async () => refused(await api.autoRemoveUrl(at)));

  line.append(
    el('span', 'muted', `${name}.`),
    row.mall,
    memo,
    address,
    row.status,
    row.found,
    up,
    down,
    remove,
  );
  $('urlRows').append(line);
  return row;
}

const refused = ({ ok, message }: { ok: boolean; message?: string }) => say(ok ? '' : message);

async function saveMemo(at: number, memo: string): Promise<void> {
  const page = urlsOf()[at];
  if (!page || page.memo === memo) return;
  const reply = await api.autoSetMemo(at, memo);
  if (reply.ok) toast('메모를 저장했어요.');
  else refused(reply);
}

async function open(at: number): Promise<void> {
  const { url } = urlsOf()[at]!;
  $<HTMLInputElement>('autoUrl').value = url;
  const reply = await api.autoOpen(url);
  refused(reply);
  if (reply.ok) uncoverAuto();
}

/** The focus goes along, so that the page can be moved on. */
async function move(at: number, by: 1 | -1): Promise<void> {
  const reply = await api.autoMoveUrl(at, by);
  refused(reply);
  const row = reply.ok && rows[at + by];
  if (!row) return;
  const [same, other] = by < 0 ? [row.up, row.down] : [row.down, row.up];
  (same.disabled ? other : same).focus();
}
