/**
 * The page of a product shows the price of the member who looks at it; its interfaces stand in `calls.ts`.
 *
 * Open: the classes beginning `OptionBox` and `MyPrice`.
 */
import type { Answer } from '../../exchange.ts';
import type { Listing, Offer } from '../../listings.ts';
import type { Routes } from '../../routes.ts';
import { https } from '../address.ts';
import {
  benefits,
  discount,
  importNote,
  type Look,
  mall,
  meta,
  optionName,
  pairs,
  partOf,
  productData,
  type ShowList,
  shelf,
} from '../mall.ts';
import { won } from '../page.ts';
import { shopFront } from '../shop.ts';
import { inScript, plain, redirect, type Visit } from '../site.ts';
import { socialButtons } from '../social.ts';
import { CALLS, memberPrice, recordOf, slugOf } from './calls.ts';
import { CATEGORIES, FACTS, MEMBER, WEB } from './facts.ts';
import { ORDERS } from './orders.ts';

const { all } = shelf(FACTS);
const { show } = shopFront(FACTS);

const options = ({ options }: Listing) =>
  options.map(option => {
    const { left, extra } = option;
    const note = left === 0 ? ' (품절)' : left && left < 5 ? ` (${left}개 남음)` : '';
    return `<option${left === 0 ? ' disabled' : ''}>${optionName(option)}${extra ? ` (+${won(extra)})` : ''}${note}</option>`;
  });

const myPrice = (offer: Offer) => {
  const { card } = offer;
  const mine = memberPrice(offer);
  return `<p>나의 할인가 ${won(mine)}</p><p>${card.name} 결제 시 ${won(mine - card.off)}</p>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) => {
    const brand = `/brand/${slugOf(listing)}/products`;
    return `<li><div class="GoodsItem__Wrap-sc-1d"><a href="${address}" data-item-id="${listing.no}"><img src="${picture}" alt="" loading="lazy"></a>${soldOut ? '<small>품절</small>' : ''}<a href="${brand}"><b>${listing.good.brand}</b></a><a href="${address}"><span>${plain(listing.name)}</span></a><span>${discount(listing)} ${won(listing.price)}</span></div></li>`;
  },

  product: shown => {
    const { listing, offer, picture, address, soldOut, visit } = shown;
    const { good } = listing;
    const record = recordOf(shown);
    const title = `${good.brand}(${good.brandEnglish}) ${listing.name} - 사이즈 & 후기 | 무신사`;
    return {
      title,
      head:
        meta({
          'og:title': title,
          'og:image': picture,
          'og:url': address,
          'product:brand': good.brand,
          'product:price:amount': offer.price,
        }) +
        productData(shown, { sku: good.model }) +
        `<script>window.__MSS__={product:{state:${inScript(record)}}}</script>`,
      facts: `<a class="Brand__BrandName-sc-1k" data-brand-id="${record.brand}" href="/brand/${record.brand}/products">${good.brand}</a>
<h1 class="GoodsName__Title-sc-7m">${plain(listing.name)}</h1><p>${discount(listing)} <strong class="Price__CalculatedPrice-sc-3q">${won(offer.price)}</strong></p>
${visit.signedIn ? `<div class="MyPrice__Wrap-sc-5x">${myPrice(offer)}</div>` : `<p>무신사 회원은 최대 ${won(offer.price - offer.best)} 할인</p>`}${benefits('쿠폰적용가', offer)}${importNote(listing)}
<select class="OptionBox__Wrap-sc-9z"><option value="">${listing.options[0]?.colour ? '색상/사이즈' : '사이즈'}</option>${options(listing).join('')}</select><p><button type="button">${soldOut ? '재입고 알림' : '구매하기'}</button></p>${pairs([['품번', good.model]])}`,
    };
  },

  gone: '<h1>판매가 종료된 상품입니다.</h1>',
  goneStatus: 404,
};

const pages = (list: ShowList): Routes<Visit, Answer> => ({
  [`${WEB}/main/musinsa/ranking`]: visit =>
    list(
      visit,
      '랭킹',
      all.toSorted((one, other) => other.good.trades - one.good.trades),
    ),
  [`${WEB}/category/{code}/goods`]: (visit, { code = '' }) => {
    const [name] = Object.entries(CATEGORIES).find(([, start]) => code.startsWith(start)) ?? ['전체'];
    return list(visit, name, partOf(all, name));
  },
  [`${WEB}/brand/{brand}/products`]: (visit, { brand }) => {
    const own = all.filter(listing => slugOf(listing) === brand);
    return list(visit, own[0]?.good.brand ?? '브랜드', own);
  },
  [`${WEB}/app/goods/{no}`]: (_, { no }) => redirect(`/products/${no}`),
  [`${WEB}/auth/login`]: () => redirect(https(`${MEMBER}/login?returnUrl=${encodeURIComponent(https(WEB))}`)),
  ...CALLS,
  ...ORDERS,

  [`${WEB}/practice/login-popup`]: visit =>
    show(visit, '간편 로그인', `<h1>간편 로그인</h1>${socialButtons(FACTS, https(`${WEB}/`))}`),
  [`${WEB}/practice/leave-prompt`]: visit =>
    show(visit, '주문서 작성', '<h1>주문서 작성</h1><input placeholder="배송 메모">', {
      head: `<script>addEventListener('beforeunload',event=>event.preventDefault())</script>`,
    }),
  [`${WEB}/practice/no-answer`]: () => ({ status: 0 }),
  [`${WEB}/practice/no-framing`]: visit => {
    const answer = show(visit, '결제', '<h1>결제</h1><p>이 페이지는 다른 페이지 안에서 열리지 않아요.</p>');
    const closed = { 'X-Frame-Options': 'DENY', 'Content-Security-Policy': "frame-ancestors 'none'" };
    return { ...answer, headers: closed };
  },
});

export const MUSINSA = mall(FACTS, LOOK, pages);
