/** Which product of a market the figures under it are of, and whether the user has chosen it himself. */
import type { Market } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';
import { pictureOf } from '../../product/listing.ts';
import { type Item, knownOf } from './item.ts';

const compact = (text: string) => text.toUpperCase().replace(/[^A-Z0-9]/g, '');

/** A listing may carry several numbers. */
const isOfModel = (item: Item, listed: string) =>
  !listed ||
  item.model_no.startsWith('KREAM-') ||
  [listed, ...listed.split(/[/,;]/)].some(number => compact(number) === compact(item.model_no));

/** What was painted last: a picture that is loaded anew flickers. */
const painted: Partial<Record<Market, string>> = {};

export function paintMatched(market: Market, item: Item | null): void {
  const { data, isRead } = knownOf(item, market);
  const { name = '', thumb = '', model = '' } = (isRead && data) || {};
  const pick = item?.picks[market];
  const isChosen = isRead && (pick !== undefined || data?.match === true);
  const isOwn = isChosen && (!pick || pick.s === 'mine');
  const isRight = !item || !isChosen || isOfModel(item, model);

  const now = JSON.stringify([item?.id, name, thumb, model, isOwn, isRight, pick]);
  if (painted[market] === now) return;
  painted[market] = now;
  const place = $(`${market}Matched`);
  place.hidden = !name && !isChosen;
  place.replaceChildren();
  if (place.hidden) return;

  const what = el('span', 'what');
  const called = el('span', 'name noi18n', name);
  called.title = name;
  what.append(called);
  const other = `품번이 달라요(${model})`;
  if (!isRight) what.append(el('span', 'tag warn', isOwn ? `직접 고른 상품 · ${other}` : other));
  else if (isOwn) what.append(el('small', 'muted', '직접 고른 상품'));
  place.append(pictureOf(thumb), what, ...(pick ? [takeBack(market)] : []));
}

function takeBack(market: Market): HTMLElement {
  const button = el('button', 'link', '선택 취소');
  button.type = 'button';
  button.title = '고른 상품을 지우고 모델번호로 다시 찾아요.';
  button.addEventListener('click', async () => {
    const reply = await whileBusy(button, api.unpick(market));
    if (!reply.ok) toast(reply.message || '상품을 선택하지 못했어요.', 5000);
  });
  return button;
}
