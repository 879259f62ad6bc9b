/** Everything beside the mall view, painted anew with every change of the product. */
import { $, S } from '../../frame/state.ts';
import { type Item, isSoldOut, shownItem } from './item.ts';
import { paintReading, paintSizes, paintStock } from './lists.ts';
import { paintProfit } from './margin.ts';
import { paintMarkets } from './markets.ts';
import { paintMatched } from './matched.ts';
import { paintMessages } from './messages.ts';
import { paintModelTools } from './model-tools.ts';
import { paintPick } from './picks.ts';
import { paintPrice } from './price.ts';
import { paintReveal } from './reveal.ts';
import { paintTrades } from './trades.ts';

/** The product that was painted last. */
let shownId: string | undefined;

export function renderDetail(): void {
  const item = shownItem();
  const isOther = item?.id !== shownId;
  shownId = item?.id;

  paintUse();
  paintName(item);
  paintModelTools(item, isOther);
  paintPrice(item, isOther);
  paintStock(item);
  paintMessages(item);
  paintMarkets(item);
  paintMatched('kream', item);
  paintMatched('poizon', item);
  paintSizes(item);
  paintReading(item);
  paintTrades(item);
  paintPick('kream', item);
  paintPick('poizon', item);
  $('itemSoldOut').hidden = !item || !isSoldOut(item);
  paintProfit(item);
  paintReveal(item);
}

/** A market that the user doesn't compare with has no rows. */
function paintUse(): void {
  for (const part of $('detail').querySelectorAll<HTMLElement>('[data-market]')) {
    part.hidden = !S.use[part.dataset.market as keyof typeof S.use];
  }
}

/** What stands for a name that the mall didn't tell. */
const NAMELESS = ['(상품명 없음)', '(판매 종료된 상품)'];

function paintName(item: Item | null): void {
  $('itemBrand').textContent = item?.brand || '—';
  const isNamed = item !== null && !NAMELESS.includes(item.title);
  const title = $('itemTitle');
  title.classList.toggle('noi18n', isNamed);
  title.title = isNamed ? item.title : '';
  if (!item) title.textContent = '선택한 상품이 없어요';
  else title.textContent = item.reading && !isNamed ? '확인 중…' : item.title;
}
