/** One of the offers: in full in the detail panel, which moves beside the list for it, or on the mall's own page. */
import type { FinderItem } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { go } from '../../frame/navigation.ts';
import { openSite } from '../../frame/site-view.ts';
import { $, api } from '../../frame/state.ts';
import { say } from '../sourcing/messages.ts';
import { FD, labelOf, priceOf } from './search.ts';

const hasPage = ({ href }: FinderItem) => {
  if (!href) toast('이 상품은 주소를 만들지 못했어요.');
  return Boolean(href);
};

export function openOffer(item: FinderItem): void {
  if (!hasPage(item)) return;
  go('sourcing');
  openSite(item.href);
}

export async function pickOffer(item: FinderItem): Promise<void> {
  if (!hasPage(item)) return;
  const before = FD.pick;
  const own = { offer: item };
  FD.pick = own;
  say('상품 상세 화면을 여는 중이에요…', 'run');
  const { href: url, name: title, brand, pf, thumb, model_no = '' } = item;
  const shop = labelOf(pf);
  const price = item.price ?? priceOf(item);
  const reply = await api.lookupFrom({ url, title, brand, shop, thumb, model_no, price });
  if (FD.pick !== own) return;
  if (!reply.ok && !reply.again) return say(reply.message || '조회하지 못했어요.', 'bad');
  // Too soon: the panel goes on with the last one, and has news of that to tell.
  if (!reply.ok) FD.pick = before;
  say('');
  if (reply.message) toast(reply.message);
}

/** Where the panel lives when it is not here. */
let home: Element | null = null;

export function placeDetail(isHere: boolean): void {
  const panel = $('detail');
  const host = $('fdDetailHost');
  home ??= panel.parentElement!;
  host.hidden = !isHere;
  $('fdSplit').classList.toggle('on', isHere);
  const place = isHere ? host : home;
  if (panel.parentElement !== place) place.append(panel);
}
