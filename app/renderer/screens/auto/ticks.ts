/** Products that the user has ticked, to have them checked again. */
import { toast } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { AUTO, isBusy, isListed } from './job.ts';

const FAILURE_MS = 6000;
const ticked = new Set<string>();

export const isTicked = (no: string) => ticked.has(no);

const all = () => $<HTMLInputElement>('tickAll');
const listed = () => [...AUTO.items.values()].filter(isListed);

export function tick(no: string, on: boolean): void {
  if (on) ticked.add(no);
  else ticked.delete(no);
  paintTicks();
}

export function bindTicks(changed: () => void): void {
  all().addEventListener('change', () => {
    const { checked } = all();
    ticked.clear();
    if (checked) for (const { no } of listed()) ticked.add(no);
    paintTicks();
    changed();
  });
  $('btnCheck').addEventListener('click', async () => {
    const reply = await whileBusy('btnCheck', api.autoCheckSelected([...ticked]));
    if (reply.ok) ticked.clear();
    paintTicks();
    changed();
    const text = reply.message || (reply.ok ? '조회를 시작했어요.' : '조회하지 못했어요.');
    toast(text, reply.ok ? 0 : FAILURE_MS);
    if (!reply.ok && reply.openSettings) go('settings');
  });
}

let said = '';

export function paintTicks(): void {
  const rows = listed();
  const known = new Set(rows.map(({ no }) => no));
  for (const no of ticked) if (!known.has(no)) ticked.delete(no);
  all().checked = rows.length > 0 && ticked.size === rows.length;
  all().indeterminate = ticked.size > 0 && !all().checked;

  const button = $<HTMLButtonElement>('btnCheck');
  const checking = AUTO.job?.checking ?? 0;
  const picked = ticked.size ? `선택 상품 조회 (${ticked.size})` : '선택 상품 조회';
  const text = checking ? `선택 상품 조회 중 (${checking})` : picked;
  if (text !== said) button.textContent = said = text;
  button.disabled = isBusy() || ticked.size === 0;
  const title = isBusy()
    ? '자동 소싱 중에는 쓸 수 없어요. 중지한 뒤 눌러 주세요.'
    : '리스트에서 체크한 상품만 KREAM·POIZON 시세 비교까지 조회해요';
  if (button.title !== title) button.title = title;
}
