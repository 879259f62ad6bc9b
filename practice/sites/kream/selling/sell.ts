/** The page on which a size of a product is offered for sale: the form, the last look at it, the agreement. */
import type { MarketGood } from '../../../catalogue.ts';
import type { Answer } from '../../../exchange.ts';
import { askOf, quotesOf } from '../../../quotes.ts';
import { won } from '../../page.ts';
import { plain, redirect, type Visit } from '../../site.ts';
import { show } from '../frame.ts';
import { notFound } from '../product.ts';
import { goodOf, imageOf, koreanNameOf, modelOf, nameOf } from '../records.ts';
import { sellPage } from './sell-client.ts';
import { feeOf, newId, orderOf, sellerAt, takeWrite } from './seller.ts';

const STYLE = `
main{max-width:600px}.product_info_area{display:flex;gap:1rem;align-items:center;padding-bottom:1.2rem;border-bottom:1px solid #ebebeb}.product_info_area img{width:80px;border-radius:10px;background:#f4f4f4}
.price_list{display:grid;grid-template-columns:1fr 1fr;margin:1rem 0;text-align:center}.tab_list{display:flex;margin:1rem 0;padding:0;border:1px solid #ebebeb;border-radius:80px;background:#f4f4f4}.tab_list li{flex:1;text-align:center}.tab_list a{display:block;padding:.6rem}.tab_list [aria-selected=true]{border-radius:80px;background:#41b979;color:#fff;font-weight:700}
.price_now_box label{display:flex;align-items:center;justify-content:flex-end;border-bottom:2px solid #ebebeb}.input_amount{flex:1;border:0;font:700 20px/2 inherit;text-align:right;outline:0}.deadline_tab{display:flex;flex-wrap:wrap;gap:.5rem}.btn{padding:.55rem 1rem;border:1px solid #d3d3d3;border-radius:10px}.btn.is_active{border-color:#222;font-weight:700}
.btn.solid{display:block;width:100%;margin-top:1.4rem;border:0;background:#222;color:#fff;text-align:center}.btn.solid[disabled],.btn.disabled{background:#ebebeb}main dl{display:grid;grid-template-columns:1fr auto;gap:.5rem;margin:1rem 0}.agree label{display:block;padding:.5rem 0}
.bottom-sheet,.alert-dialog__container{position:fixed;inset:0;z-index:5;display:grid;place-items:end center;background:#0006}.alert-dialog__container{place-items:center}.bottom-sheet>div,.alert-dialog{width:min(100%,34rem);padding:1.4rem;border-radius:16px;background:#fff}.bottom-sheet label{display:block;padding:.5rem 0}`;

const DAYS = [1, 3, 7, 30, 60, 90, 180];

const form = (good: MarketGood, size: string, ask: number | null, bid: number | null) => `
<div class="product_info_area"><img src="${imageOf(good)}" alt=""><div><p class="code"><b>${plain(modelOf(good) || '-')}</b></p><p>${plain(nameOf(good))}</p><p class="caption">${plain(koreanNameOf(good))}</p><p><b>${size}</b></p></div></div>
<section data-step="form"><div class="price_list"><p>즉시 구매가<br><b>${ask ? won(ask) : '-'}</b></p><p>즉시 판매가<br><b>${bid ? won(bid) : '-'}</b></p></div>
<ul class="tab_list" role="tablist"><li role="tab" aria-selected="${!bid}"><a href="#">판매 입찰</a></li><li role="tab" aria-selected="${Boolean(bid)}"><a href="#">즉시 판매</a></li></ul>
<div role="tabpanel"><div class="price_now_box"><b>판매 희망가</b><label><input class="input_amount" type="text" inputmode="numeric" autocomplete="off" placeholder="희망가 입력">원</label><p class="caption note"></p></div>
<h2>입찰 마감기한</h2><div class="deadline_tab">${DAYS.map(days => `<button type="button" class="btn">${days}일</button>`).join('')}</div>
<button type="button" class="btn full solid go" disabled>판매 입찰 계속</button></div>
<div role="tabpanel"><dl><dt>즉시 판매가</dt><dd>${bid ? won(bid) : '-'}</dd></dl><button type="button" class="btn full solid now">즉시 판매 계속</button></div></section>
<section data-step="last" hidden><h2>주문 확인</h2><dl class="sums"></dl><div class="agree"><label><input type="checkbox"> 판매하려는 상품이 맞습니다. (상품 이미지, 모델번호, 출시일, 상품명, 사이즈 확인)</label><label><input type="checkbox"> 국내/해외에서 발매한 정품·새상품입니다.</label></div><button type="button" class="btn full solid last" disabled></button></section>
<div class="bottom-sheet" role="dialog" hidden><div><h2>판매 규정에 동의해주세요</h2><label><input type="checkbox"> 새 상품이며, 박스와 구성품이 모두 있습니다.</label><label><input type="checkbox"> 거래가 체결되면 48시간 안에 발송하겠습니다.</label><label><input type="checkbox"> 페널티 정책을 확인했습니다.</label><button type="button" class="btn full solid" disabled>입찰하기</button></div></div>
<div class="alert-dialog__container" hidden><div class="alert-dialog" role="alertdialog"><p>같은 상품·사이즈의 판매 입찰 중복 등록입니다. 계속하시겠습니까?</p><button type="button" class="btn">취소</button> <button type="button" class="btn alert-dialog__button--confirm">판매 입찰하기</button></div></div>`;

/** Whoever names no size of the product is sent back to it. */
export const sell = (visit: Visit, { no }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return notFound(visit);
  const size = visit.url.searchParams.get('size');
  const quote = quotesOf('kream', good, visit.now).find(quote => quote.size === size);
  if (!quote) return redirect(`/products/${good.no}`);
  const { asks } = sellerAt(visit.site);
  const same = asks.filter(ask => ask.good.no === good.no && ask.size === quote.size);
  const isChange = visit.url.searchParams.get('from') === 'changeBidding';
  // Whoever comes to change an ask that is gone places a new one.
  const changed = isChange ? same.find(({ id }) => id === visit.url.searchParams.get('ask')) : undefined;
  return show(visit, {
    title: '판매하기',
    style: STYLE,
    main: form(good, quote.size, askOf(quote), quote.bid),
    script: [
      sellPage,
      {
        api: 'https://api.kream.co.kr/api',
        product: good.no,
        option: quote.size,
        bid: quote.bid ?? 0,
        again: !changed && same.length > 0,
        ask: changed?.id ?? '',
      },
    ],
  });
};

const NO_PRODUCT: Answer = { status: 404, body: { message: 'Not found' } };

interface Wanted {
  product_id: string;
  option: string;
  price: number;
  expires_in: number;
  /** The ask that is to be changed. */
  ask_id: string;
  /** Sold to the highest bidder, at what he offers. */
  is_instant: boolean;
}
const wantedIn = (body: unknown) => (body ?? {}) as Partial<Wanted>;

/** What a price would leave the seller, asked for at each change. */
export const previewAsk = ({ body }: Visit): Answer => {
  const { price = 0 } = wantedIn(body);
  return { body: { price, processing_fee: { value: -feeOf(price) }, total_payout: price - feeOf(price) } };
};

export const askRequest = ({ body }: Visit): Answer => {
  const { product_id, option, price = 0 } = wantedIn(body);
  const good = goodOf(product_id);
  if (!good?.sizes.includes(option ?? '')) return NO_PRODUCT;
  if (price < 20_000 || price % 1_000) {
    return { status: 400, body: { message: '판매 희망가는 2만원부터 천원 단위로 입력해주세요.' } };
  }
  return { body: { id: Number(newId()) } };
};

export const changeAsk = (visit: Visit): Answer => {
  const { ask_id, price = 0 } = wantedIn(visit.body);
  return takeWrite(visit, 'change', String(ask_id), ({ asks }) => {
    const ask = asks.find(({ id }) => id === String(ask_id));
    if (!ask) return { status: 404, body: { message: '입찰을 찾을 수 없습니다.' } };
    ask.price = price;
    return { body: { id: Number(ask.id), status: 'live', price } };
  });
};

const sellAtOnce = (visit: Visit, good: MarketGood, size: string, price: number): Answer =>
  takeWrite(visit, 'sale', `${good.no} ${size}`, seller => {
    const quote = quotesOf('kream', good, visit.now).find(quote => quote.size === size);
    if (quote?.bid !== price) return { status: 409, body: { message: '즉시 판매가가 변경되었습니다.' } };
    const id = newId();
    const unsent = { sold: visit.now, settled: null, courier: '', invoice: '', stored: false };
    seller.sales.unshift({ id, good, size, price, ...unsent });
    return { body: { id: Number(id), oid: orderOf(id), status: 'matched', price } };
  });

export const placeAsk = (visit: Visit): Answer => {
  const { product_id, option = '', price = 0, expires_in = 30, is_instant } = wantedIn(visit.body);
  const good = goodOf(product_id);
  if (!good?.sizes.includes(option)) return NO_PRODUCT;
  if (is_instant) return sellAtOnce(visit, good, option, price);
  return takeWrite(visit, 'ask', `${good.no} ${option}`, seller => {
    const id = newId();
    seller.asks.unshift({ id, good, size: option, price, days: expires_in, placed: visit.now });
    return { body: { id: Number(id), oid: orderOf(id), status: 'live', price } };
  });
};
