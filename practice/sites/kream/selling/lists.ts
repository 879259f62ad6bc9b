/** The seller's own lists, `/my/selling`, and the page of each bid and sale. */
import type { Answer } from '../../../exchange.ts';
import { won } from '../../page.ts';
import { plain, type Visit } from '../../site.ts';
import { show } from '../frame.ts';
import { imageOf, koreanNameOf, modelOf, nameOf, pricedRecord } from '../records.ts';
import { bidPage, growingList } from './client.ts';
import { crowdOf } from './rivals.ts';
import {
  type Ask,
  dayOf,
  feeOf,
  orderOf,
  type Sale,
  type Seller,
  sellerAt,
  takeWrite,
  untilOf,
} from './seller.ts';

const STYLE = `
.purchase_list_tab{display:grid;grid-template-columns:repeat(3,1fr);margin:1rem 0;text-align:center}.tab_item{padding:.7rem;border-bottom:1px solid #ddd}.tab_item.tab_on{border-bottom:2px solid #222}.tab_item dd{font-size:18px;font-weight:700}
.product_list_info_action{display:grid;grid-template-columns:64px 1fr 5rem 7rem 6rem;gap:1rem;align-items:center;padding:.8rem 0;border-bottom:1px solid #f0f0f0}.product_list_info_action img{width:64px;border-radius:8px;background:#f4f4f4}
.nodata{padding:5rem 0;text-align:center;color:#888}.state{margin-top:1rem;padding:.9rem;border-radius:10px;background:#fafafa;font-weight:700}
main dl.price{display:grid;grid-template-columns:1fr auto;gap:.5rem;margin-top:1rem}.order_info{display:flex;gap:1rem;align-items:center;margin-top:1rem}.order_info img{width:80px;border-radius:10px;background:#f4f4f4}.more_list li{padding:.6rem 0}
.alert-dialog__container{position:fixed;inset:0;display:grid;place-items:center;background:#0006}.alert-dialog{padding:1.6rem;border-radius:12px;background:#fff;text-align:center}.alert-dialog button{margin:1rem .4rem 0;padding:.6rem 1.2rem;border:1px solid #ddd;border-radius:8px}`;

/** A text as KREAM's screens carry them, some levels down. */
const text = (words: string) => ({ text_element: { default_variation: { text: words } } });

interface Row {
  id: string;
  size: string;
  name: string;
  image: string;
  price: string;
  note: string;
}

const record = ({ id, size, name, image, price, note }: Row) => ({
  display_type: 'product_list_info_action',
  image_item: { url: image },
  text_item: { items: [text(name)] },
  option_item: { option1_item: text(size) },
  caption_item: text(price),
  label_item: { items: [text(note)] },
  actions: [
    { type: 'url', value: `/my/selling/${id}` },
    { type: 'popup', parameters: { ask_id: [id] } },
  ],
});

const rowOfAsk = (ask: Ask): Row => ({
  id: ask.id,
  size: ask.size,
  name: nameOf(ask.good),
  image: imageOf(ask.good),
  price: won(ask.price),
  note: dayOf(untilOf(ask)),
});

const rowOfSale = (sale: Sale): Row => ({
  id: sale.id,
  size: sale.size,
  name: nameOf(sale.good),
  image: imageOf(sale.good),
  price: dayOf(sale.settled ?? sale.sold),
  note: sale.settled ? '정산 완료' : '배송 중',
});

const TABS: Record<string, { name: string; rows: (seller: Seller) => Row[] }> = {
  bidding: { name: '판매 입찰', rows: ({ asks }) => asks.map(rowOfAsk) },
  pending: { name: '진행 중', rows: ({ sales }) => sales.filter(({ settled }) => !settled).map(rowOfSale) },
  finished: { name: '종료', rows: ({ sales }) => sales.filter(({ settled }) => settled).map(rowOfSale) },
};
const tabOf = ({ searchParams }: URL) => TABS[searchParams.get('tab') ?? ''] ?? TABS.bidding!;

const PER_PAGE = 50;

/**
 * Switched on in the site's `habits`: `endless-lists` begin again after their second page, and tell no total; with
 * `no-total` the others don't either; with `late-total` it says 0 until the first rows are there.
 */
export const askList = ({ url, site, habits }: Visit): Answer => {
  const rows = tabOf(url).rows(sellerAt(site));
  const cursor = Number(url.searchParams.get('cursor')) || 1;
  if (habits.has('endless-lists')) {
    const first = ((cursor - 1) % 2) * PER_PAGE;
    const items = rows.slice(first, first + PER_PAGE).map(record);
    return { body: { total: rows.length, items, next_cursor: cursor + 1 } };
  }
  const items = rows.slice((cursor - 1) * PER_PAGE, cursor * PER_PAGE).map(record);
  return {
    body: { total: rows.length, items, next_cursor: cursor * PER_PAGE < rows.length ? cursor + 1 : null },
  };
};

/** Its rows come with the page's own calls, further ones while it is scrolled. */
export const selling = (visit: Visit): Answer => {
  const seller = sellerAt(visit.site);
  const tab = tabOf(visit.url);
  const countOf = ({ rows }: (typeof TABS)[string]) =>
    ['endless-lists', 'no-total'].some(habit => visit.habits.has(habit))
      ? ''
      : visit.habits.has('late-total')
        ? 0
        : rows(seller).length;
  const heads = Object.entries(TABS).map(
    ([key, other]) =>
      `<a class="tab_item${other === tab ? ' tab_on' : ''}" href="/my/selling?tab=${key}"><dl><dt class="title">${other.name}</dt><dd class="count">${countOf(other)}</dd></dl></a>`,
  );
  const query = new URLSearchParams(visit.url.search);
  query.set('tab', Object.keys(TABS).find(key => TABS[key] === tab)!);
  return show(visit, {
    title: '판매 내역',
    style: STYLE,
    main: `<h1>판매 내역</h1><div class="purchase_list_tab">${heads.join('')}</div><div class="purchase_list" role="list"></div>
<template><a class="product_list_info_action" role="listitem"><img alt="" loading="lazy"><p class="text_item"></p><p class="option_item"></p><div class="caption_item"><p></p></div><p class="label_item"></p></a></template>
<div class="nodata" hidden><p>거래 내역이 없습니다.</p><a href="/search">SHOP 바로가기</a></div>`,
    script: [growingList, `https://api.kream.co.kr/api/o/asks/?${query}`],
  });
};

const priceList = (rows: [string, string][]) =>
  `<dl class="price">${rows.map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`).join('')}</dl>`;

const about = ({ good, size }: Pick<Ask, 'good' | 'size'>) =>
  `<div class="order_info"><img src="${imageOf(good)}" alt=""><div><p class="product_title">${plain(nameOf(good))}</p><p class="product_subtitle">${plain(koreanNameOf(good))}</p><p class="product_description">${plain(modelOf(good) || '-')}</p><span class="product_option--name">${size}</span></div></div><p><a href="/products/${good.no}">상품 상세</a></p>`;

const orderHead = (id: string) =>
  `<div class="text-header-checkout"><p>주문번호 ${plain(orderOf(id))}</p></div>`;

const bid = (visit: Visit, ask: Ask) =>
  show(visit, {
    title: '판매 입찰',
    style: STYLE,
    main: `${orderHead(ask.id)}${about(ask)}<p class="state">판매 입찰 중</p>
${priceList([
  ['판매 희망가', won(ask.price)],
  ['수수료', `-${won(feeOf(ask.price))}`],
  ['정산금액', won(ask.price - feeOf(ask.price))],
  ['입찰일', dayOf(ask.placed)],
  ['입찰 마감기한', `${ask.days}일 - ${dayOf(untilOf(ask))}까지`],
])}<ul class="more_list"><li class="change_order"><a href="#change_order">입찰 변경하기</a></li><li class="remove_order"><a href="#remove_order">입찰 지우기</a></li></ul>
<div class="alert-dialog__container" hidden><div class="alert-dialog" role="alertdialog"><p>입찰을 지우시겠습니까?</p><button type="button" class="alert-dialog__button">취소</button><button type="button" class="alert-dialog__button alert-dialog__button--confirm">입찰 지우기</button></div></div>`,
    script: [bidPage, `https://api.kream.co.kr/api/m/asks/${ask.id}`],
  });

const sale = (visit: Visit, { id, good, size, price, sold, settled, courier, invoice }: Sale) =>
  show(visit, {
    title: '판매 내역 상세',
    style: STYLE,
    main: `${orderHead(id)}${about({ good, size })}<p class="state">${settled ? '정산 완료' : '배송 중'}</p>
${priceList([
  ['즉시 판매가', won(price)],
  ['수수료', `-${won(feeOf(price))}`],
  ['정산금액', won(price - feeOf(price))],
  ['거래 일시', `${dayOf(sold)} ${new Date(sold).toISOString().slice(11, 16)}`],
  ['정산일', settled ? dayOf(settled) : '-'],
])}${courier && `<h2>발송 정보</h2><p>${courier} ${invoice}</p>`}`,
  });

export const sellingDetail = (visit: Visit, { id = '' }: Record<string, string>): Answer => {
  const { asks, sales } = sellerAt(visit.site);
  const ask = asks.find(ask => ask.id === id);
  if (ask) return bid(visit, ask);
  const sold = sales.find(sale => sale.id === id);
  if (sold) return sale(visit, sold);
  const gone = `${orderHead(id)}<p class="state">삭제된 입찰입니다.</p>`;
  return { ...show(visit, { title: '판매 내역', style: STYLE, main: gone }), status: 404 };
};

/** An ask with its market, as its own page asks for it. */
export const askRecord = (visit: Visit, { id = '' }: Record<string, string>): Answer => {
  const ask = sellerAt(visit.site).asks.find(ask => ask.id === id);
  if (!ask) return { status: 404, body: { message: '입찰을 찾을 수 없습니다.' } };
  const { good, size, price } = ask;
  const { release, brand, sales_options } = pricedRecord(good, visit.now, size, crowdOf(visit, good));
  const { option, product_option, ...market } = sales_options?.[0] ?? {};
  const sums = { price, processing_fee: { value: -feeOf(price) }, total_payout: price - feeOf(price) };
  return {
    body: {
      id: Number(id),
      oid: orderOf(id),
      option: size,
      price,
      status: 'live',
      status_display: '입찰 중',
      product_id: Number(good.no),
      product_option: { key: size, name_display: size },
      price_breakdown: sums,
      expires_at: new Date(untilOf(ask)).toISOString(),
      product: { release, brand },
      market,
    },
  };
};

export const removeAsk = (visit: Visit, { id = '' }: Record<string, string>): Answer =>
  takeWrite(visit, 'delete', id, seller => {
    const ask = seller.asks.find(ask => ask.id === id);
    if (!ask) return { status: 404, body: { message: '입찰을 찾을 수 없습니다.' } };
    seller.asks = seller.asks.filter(other => other !== ask);
    return { status: 204 };
  });
