/** What the seller has in KREAM's storage, on its way there, or has sold from it: `/my/inventory`. */
import type { Answer } from '../../../exchange.ts';
import type { Visit } from '../../site.ts';
import { show } from '../frame.ts';
import { imageOf, koreanNameOf, modelOf, nameOf } from '../records.ts';
import {
  type Announced,
  feeOf,
  orderOf,
  type Sale,
  type Seller,
  type Stored,
  sellerAt,
  takeWrite,
} from './seller.ts';
import { stockPage } from './stock-client.ts';

const STYLE = `
.tabs{display:flex;gap:1.4rem;margin:1rem 0;font-size:16px}.tabs a{padding:.4rem 0}.tabs .on{border-bottom:2px solid #222;font-weight:700}.status_list{display:flex;gap:.5rem;margin-bottom:1rem}.status_list a{padding:.3rem .8rem;border:1px solid #ddd;border-radius:2rem}.status_list dl{display:flex;gap:.4rem}.status_list .on{background:#222;color:#fff}
.inventory_item{display:grid;grid-template-columns:56px 1fr 5rem 8rem 6rem;gap:1rem;align-items:center;padding:.7rem 0;border-bottom:1px solid #f0f0f0}.inventory_item img{width:56px;border-radius:8px;background:#f4f4f4}.btn{padding:.4rem .8rem;border:1px solid #ddd;border-radius:8px}.nodata{padding:5rem 0;text-align:center;color:#888}
.inventory_number{color:#888;font-size:12px}.input_code{width:7rem;text-align:right}.price_bar{position:fixed;right:0;bottom:0;left:0;padding:1rem;background:#fff;border-top:1px solid #ddd;text-align:center}.toast{position:fixed;bottom:5rem;left:50%;padding:.8rem 1.4rem;border-radius:10px;background:#222;color:#fff}.drawer__content,.alert-dialog__container{position:fixed;inset:0;z-index:5;display:grid;place-items:center;background:#0006}.drawer__content>div,.alert-dialog{min-width:22rem;padding:1.4rem;border-radius:14px;background:#fff}.drawer__content dl{display:grid;grid-template-columns:1fr auto;gap:.4rem}`;

interface Status {
  name: string;
  items: (seller: Seller) => object[];
}
interface Tab {
  name: string;
  statuses: Record<string, Status>;
}

const aboutOf = ({ good, size }: Pick<Sale, 'good' | 'size'>) => ({
  product_id: Number(good.no),
  option: size,
  product_option: { key: size, name_display: size },
  product: {
    release: {
      id: Number(good.no),
      name: nameOf(good),
      translated_name: koreanNameOf(good),
      style_code: modelOf(good),
      image_urls: [imageOf(good)],
    },
  },
});

const soldRecord = (sale: Sale) => ({
  ...aboutOf(sale),
  id: Number(sale.id),
  oid: orderOf(sale.id, true),
  price: sale.price,
  price_breakdown: {
    price: sale.price,
    processing_fee: { value: -feeOf(sale.price) },
    total_payout: sale.price - feeOf(sale.price),
  },
  transaction: { date_created: new Date(sale.sold).toISOString() },
  date_paid: sale.settled && new Date(sale.settled).toISOString(),
  status: sale.settled ? 'payout_completed' : 'sold',
  status_display: sale.settled ? '정산완료' : '판매완료',
});

const announcedRecord = (item: Announced) => ({
  ...aboutOf(item),
  id: Number(item.id),
  oid: orderOf(item.id, true),
  quantity: item.qty,
  price: null,
  date_stock_requested: new Date(item.at).toISOString(),
  status: 'requested',
  status_display: '발송요청',
});

const storedRecord = ({ id, good, size, price, last, isFlawed }: Stored) => ({
  ...aboutOf({ good, size }),
  id: Number(id),
  oid: orderOf(id, true),
  price: price ?? last,
  price_breakdown: price && {
    price,
    processing_fee: { value: -feeOf(price) },
    total_payout: price - feeOf(price),
  },
  grade: isFlawed ? 95 : 100,
  status: price ? 'live' : 'in_storage',
  status_display: price ? '판매 중' : '판매대기',
});
const storedOf =
  (isOnSale: boolean) =>
  ({ stored }: Seller) =>
    stored.filter(({ price }) => (price !== null) === isOnSale).map(storedRecord);

const nothing = () => [];
const TABS: Record<string, Tab> = {
  requested: {
    name: '신청',
    statuses: {
      '': { name: '발송요청', items: ({ announced }) => announced.map(announcedRecord) },
      shipped: { name: '발송완료', items: nothing },
      warehouse_scanned: { name: '입고대기', items: nothing },
    },
  },
  in_stock: {
    name: '보관 중',
    statuses: {
      in_storage: { name: '판매대기', items: storedOf(false) },
      live: { name: '판매 중', items: storedOf(true) },
      sold: {
        name: '판매완료',
        items: ({ storedSales }) => storedSales.filter(({ settled }) => !settled).map(soldRecord),
      },
    },
  },
  finished: {
    name: '종료',
    statuses: {
      payout_completed: {
        name: '정산완료',
        items: ({ storedSales }) => storedSales.filter(({ settled }) => settled).map(soldRecord),
      },
      retrieved: { name: '회수완료', items: nothing },
    },
  },
};

const placeIn = (tab: string | null | undefined, status: string | null) => {
  const key = tab && TABS[tab] ? tab : 'requested';
  const { statuses } = TABS[key]!;
  const chosen = status && statuses[status] ? status : Object.keys(statuses)[0]!;
  return { key, chosen, items: statuses[chosen]!.items };
};

const MOST = 50;

export const SLOW_LIST_MS = 10_000;

/** With the habit `endless-lists`, each page is the first one; with `slow-lists` each takes its time. */
export const stockItems = ({ url, site, habits }: Visit, { tab }: Record<string, string>): Answer => {
  const { items } = placeIn(tab, url.searchParams.get('status'));
  const all = items(sellerAt(site));
  const cursor = Number(url.searchParams.get('cursor')) || 1;
  const count = Math.min(MOST, Number(url.searchParams.get('per_page')) || 20);
  const isEndless = habits.has('endless-lists');
  const first = isEndless ? 0 : (cursor - 1) * count;
  const next = isEndless || first + count < all.length ? cursor + 1 : null;
  return {
    body: { items: all.slice(first, first + count), total: all.length, next_cursor: next },
    delay: habits.has('slow-lists') ? SLOW_LIST_MS : 0,
  };
};

/** With the habits `dead-buttons` and `terse`, as the page's own script tells. */
export const stock = (visit: Visit): Answer => {
  const manner = visit.habits.has('dead-buttons') ? 'dead' : visit.habits.has('terse') ? 'terse' : '';
  const seller = sellerAt(visit.site);
  const { key, chosen } = placeIn(visit.url.searchParams.get('tab'), visit.url.searchParams.get('status'));
  const linkTo = (tab: string, status = '') => `/my/inventory?tab=${tab}${status && `&status=${status}`}`;
  const tabs = Object.entries(TABS).map(
    ([tab, { name }]) => `<a class="${tab === key ? 'on' : ''}" href="${linkTo(tab)}">${name}</a>`,
  );
  const statuses = Object.entries(TABS[key]!.statuses).map(
    ([status, { name, items }]) =>
      `<a class="${status === chosen ? 'on' : ''}" href="${linkTo(key, status)}"><dl><dt>${name}</dt><dd>${items(seller).length}</dd></dl></a>`,
  );
  return show(visit, {
    title: '보관 판매 내역',
    style: STYLE,
    main: `<h1>보관 판매 내역</h1><div class="tabs">${tabs.join('')}</div><div class="status_list">${statuses.join('')}</div><div role="list"></div>
<template><div class="inventory_item" role="listitem"><img alt="" loading="lazy"><div><p class="name"></p><p class="code"></p></div><span class="size_text"></span><span class="tab_item date"><span class="value"></span></span><button type="button" class="btn"></button></div></template>
<div class="price_bar" hidden><button type="button" class="btn">입력 완료</button></div><div id="toast" class="toast" hidden></div>
<div class="nodata" hidden>내역이 없습니다.</div>
<div class="drawer__content" hidden><div><p class="inventory_number"></p><dl></dl><button type="button" class="btn btn_layer_close">닫기</button></div></div>
<div class="alert-dialog__container" hidden><div class="alert-dialog" role="alertdialog"><p>보관 판매 신청을 취소하시겠습니까?</p><button type="button" class="btn">닫기</button> <button type="button" class="btn alert-dialog__button--confirm">신청 취소</button></div></div>`,
    script: [
      stockPage,
      { api: 'https://api.kream.co.kr/api/seller/inventory', tab: key, status: chosen, manner },
    ],
  });
};

const NO_PIECE: Answer = { status: 404, body: { message: '상품을 찾을 수 없습니다.' } };

interface Priced {
  items?: { ask_id?: unknown; price?: unknown }[];
}
const pricedIn = (body: unknown) => {
  const [{ ask_id, price } = {}] = (body as Priced | null)?.items ?? [];
  return { id: String(ask_id ?? ''), price: Number(price) };
};

/** What a price would leave the seller; the page asks before it sets one. */
export const reviewPrice = ({ body, site }: Visit): Answer => {
  const { id, price } = pricedIn(body);
  if (!sellerAt(site).stored.some(piece => piece.id === id)) return NO_PIECE;
  if (price < 20_000 || price % 1_000) {
    return { status: 400, body: { message: '판매 희망가는 2만원부터 천원 단위로 입력해주세요.' } };
  }
  return { body: { items: [{ ask_id: Number(id), review: { processing_fee: { value: -feeOf(price) } } }] } };
};

export const setPrice = (visit: Visit): Answer => {
  const { id, price } = pricedIn(visit.body);
  return takeWrite(visit, 'stock-price', id, ({ stored }) => {
    const piece = stored.find(piece => piece.id === id);
    if (!piece) return NO_PIECE;
    Object.assign(piece, { price, last: null });
    return { body: { result: 'ok' } };
  });
};

/** It stays in storage. */
export const takeOffSale = (
  visit: Visit,
  { id = pricedIn(visit.body).id }: Record<string, string>,
): Answer => {
  return takeWrite(visit, 'stock-off', id, ({ stored }) => {
    const piece = stored.find(piece => piece.id === id && piece.price);
    if (!piece) return NO_PIECE;
    Object.assign(piece, { price: null, last: piece.price });
    return { body: { result: 'ok' } };
  });
};

/** The seller doesn't send the goods after all. */
export const withdraw = (visit: Visit): Answer => {
  const id = String((visit.body as { ask_id?: unknown } | null)?.ask_id ?? '');
  return takeWrite(visit, 'withdraw', id, seller => {
    const found = seller.announced.find(item => item.id === id);
    if (!found) return { status: 404, body: { message: '신청 내역을 찾을 수 없습니다.' } };
    seller.announced = seller.announced.filter(item => item !== found);
    return { body: { result: 'ok' } };
  });
};
