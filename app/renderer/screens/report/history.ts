/** The reports that the user has sent, with the maker's replies, and the count of replies that he has not seen. */
import type { ReportItem } from '../../../contract/page.ts';
import { recall, remember } from '../../frame/memory.ts';
import { $, api, atLogout, el, S } from '../../frame/state.ts';

/** Followed by the account's address: the numbers of its reports whose replies were seen. */
const SEEN_KEY = 'jwRepSeen:';
/** Earlier versions kept only the highest number, of all accounts: what had a reply up to there counts as seen. */
const OLD_KEY = 'jwRepSeen';
const FIRST_LOOK_MS = 8000;

const repliedIn = (items: ReportItem[]) => items.filter(({ reply }) => reply).map(({ id }) => id);

function noteSeen(ids: number[]): void {
  remember(SEEN_KEY + S.auth.email, JSON.stringify(ids));
}

function unseenIn(items: ReportItem[]): number[] {
  const kept = recall(SEEN_KEY + S.auth.email);
  const replied = repliedIn(items);
  if (kept !== null) return replied.filter(id => !JSON.parse(kept).includes(id));
  const highest = Number(recall(OLD_KEY));
  noteSeen(replied.filter(id => id <= highest));
  return replied.filter(id => id > highest);
}

/** Once for each login: soon after the start, or as soon as the user is there. */
export function lookForReplies(): void {
  let isDue = false;
  const look = async (isThere: boolean) => {
    if (!isDue || !isThere) return;
    isDue = false;
    clearTimeout(first);
    const { email } = S.auth;
    const reply = await api.reportList();
    if (reply.ok && S.auth.email === email) showCount(unseenIn(reply.items).length);
  };
  const first = setTimeout(() => {
    isDue = true;
    look(S.view === 'app');
  }, FIRST_LOOK_MS);
  api.onAuth(({ loggedIn }) => look(loggedIn));
  atLogout(() => {
    isDue = true;
    showCount(0);
  });
}

function showCount(count: number): void {
  const label = count ? `오류 제보 · 새 답변 ${count}` : '오류 제보';
  $('openReport').title = label;
  $('openReport').ariaLabel = label;
  $('newReplies').textContent = String(count);
  $('newReplies').hidden = count === 0;
}

export function showHistory(items: ReportItem[]): void {
  if (items.length === 0) showNothing('아직 보낸 제보가 없어요.');
  else $('repList').replaceChildren(...items.map(paint));
  noteSeen(repliedIn(items));
  showCount(0);
}

export const showNothing = (text: string) => $('repList').replaceChildren(el('li', 'muted', text));

function paint({ id, status, category, at, text, images, reply, replied_at }: ReportItem): HTMLElement {
  const item = el('li');
  const head = el('p', 'rep-head');
  head.append(
    el('span', 'chip', status),
    el('b', 'noi18n', `#${id}`),
    '·',
    el('span', '', category),
    time(at),
  );
  item.append(head, el('p', 'rep-said noi18n', text));
  if (images) item.append(el('p', 'note', `이미지 ${images}장 첨부`));
  if (reply) {
    const block = el('div', 'rep-reply');
    const title = el('p', 'rep-head');
    title.append(el('b', '', '답변'), time(replied_at));
    block.append(title, el('p', 'rep-said noi18n', reply));
    item.append(block);
  }
  return item;
}

const time = (at: string | null) => el('time', 'note noi18n', at);
