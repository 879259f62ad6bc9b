/** The address field over the mall: it opens pages there, and adds the one that is open to the job. */
import { toast } from '../../frame/messages.ts';
import { uncoverAuto } from '../../frame/slot.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { say } from './address-line.ts';
import { isUrlPanelOpen, openUrlPanel } from './url-panel.ts';

const field = () => $<HTMLInputElement>('autoUrl');

/** What was typed stays until a page has opened, though the field may have lost the focus to [추가]. */
let isTyped = false;

export function bindAddress(): void {
  field().addEventListener('input', () => {
    isTyped = true;
  });
  $('autoBar').addEventListener('submit', event => {
    event.preventDefault();
    openTyped();
  });
  $('btnAutoAdd').addEventListener('click', add);
  api.onAutoSite(url => {
    if (url) isTyped = false;
    if (document.activeElement !== field() && !isTyped) field().value = url;
    say();
  });
}

async function openTyped(): Promise<void> {
  const typed = field().value.trim();
  if (!typed) return;
  // The page that opens puts its address there, and [추가] takes that page.
  field().blur();
  const reply = await api.autoGo(typed);
  if (reply.ok) uncoverAuto();
  else field().focus();
  say(reply.ok ? '' : reply.message || '열지 못했어요.');
}

async function add(): Promise<void> {
  const reply = await whileBusy('btnAutoAdd', api.autoAddUrl(field().value.trim(), ''));
  // The mall that opens takes the line under the field away again.
  if (!reply.ok && 'moved' in reply) {
    uncoverAuto();
    return void toast(reply.message ?? '');
  }
  if (!reply.ok) return say(reply.message || '추가하지 못했어요.');
  say();
  field().value = reply.url;
  toast('링크를 추가했어요. ▼를 눌러 메모를 적을 수 있어요.');
  if (!isUrlPanelOpen()) openUrlPanel(true);
}
