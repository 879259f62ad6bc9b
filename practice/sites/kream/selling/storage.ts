/**
 * Announcing goods to KREAM's storage, `/inventory/{no}`: how many of which size, then the deposit. The storage is
 * mostly full; from some try on there is room.
 */
import type { MarketGood } from '../../../catalogue.ts';
import type { Answer } from '../../../exchange.ts';
import { won } from '../../page.ts';
import { plain, type Visit } from '../../site.ts';
import { show } from '../frame.ts';
import { notFound } from '../product.ts';
import { goodOf, imageOf, koreanNameOf, modelOf } from '../records.ts';
import { newId, type Seller, sellerAt, takeWrite } from './seller.ts';
import { storagePage } from './storage-client.ts';

const DEPOSIT = 3_000;

const STYLE = `
main{max-width:640px}.product_info{display:flex;gap:1rem;align-items:center}.product_info img{width:80px;border-radius:10px;background:#f4f4f4}.inventory_size_item{display:flex;justify-content:space-between;align-items:center;padding:.7rem 0;border-bottom:1px solid #f0f0f0}.inventory_size_item.closed{color:#aaa}
.counter{display:flex;gap:.3rem}.counter button{width:2rem;height:2rem;border:1px solid #ddd;border-radius:6px}.counter_quantity_input{width:3rem;border:1px solid #ddd;border-radius:6px;text-align:center}.btn.full.solid,.display_button{display:block;width:100%;margin-top:1rem;padding:.8rem;border-radius:10px;background:#222;color:#fff;text-align:center}.btn.disabled,.display_button:not(.active){background:#ccc}
.sum{display:flex;justify-content:space-between;margin-top:1rem;font-weight:700}.layer_container,.bottom-sheet{position:fixed;inset:0;z-index:5;display:grid;place-items:end center;background:#0006}.layer_container>div,.bottom-sheet>div{width:min(100%,34rem);padding:1.4rem;border-radius:16px;background:#fff}.example_box{display:inline-block;margin:.3rem;padding:.6rem 1rem;border:1px solid #ddd;border-radius:8px}.example_box.on{border-color:#222}
#toast{position:fixed;left:50%;bottom:2rem;padding:.8rem 1.4rem;border-radius:8px;background:#222d;color:#fff;opacity:0;transform:translateX(-50%)}#toast.show{opacity:1}`;

const FULL = '현재 창고 보관 신청이 마감되었습니다. 잠시 후 다시 시도해주세요.';
const NO_CARD = '등록된 결제수단이 없습니다. 결제 카드를 등록해주세요.';
const keyOf = ({ no }: MarketGood, size: string) => `${no} ${size}`;

/** Whole kinds of goods are not taken in. */
const isStored = ({ kind, without }: MarketGood) => kind !== 'bag' && !without;

const sizeRow = (size: string) =>
  `<li class="inventory_size_item"><span class="size">${size}</span><span class="counter"><button type="button" aria-label="빼기" disabled>−</button><input class="counter_quantity_input" inputmode="numeric" value="0"><button type="button" aria-label="더하기">+</button></span></li>`;

export const storage = (visit: Visit, { no }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return notFound(visit);
  const about = `<div class="product_info"><img src="${imageOf(good)}" alt=""><div><p class="model_number"><b>${plain(modelOf(good) || '-')}</b></p><p class="model_title">${plain(koreanNameOf(good))}</p></div></div>`;
  if (!isStored(good)) {
    const main = `${about}<div class="nodata_main"><p>보관 판매를 신청할 수 없는 상품입니다.</p></div>`;
    return show(visit, { title: '보관 판매 신청', style: STYLE, main });
  }
  return show(visit, {
    title: '보관 판매 신청',
    style: STYLE,
    main: `<h1>보관 판매 신청</h1>${about}<section><ul class="inventory_size_list">${good.sizes.map(sizeRow).join('')}</ul>
<p class="sum"><span>보증금 <small>1개당 ${won(DEPOSIT)}</small></span><b class="deposit">0원</b></p><a class="btn full solid disabled" href="#">신청 계속</a></section>
<section hidden><span class="title_txt">신청 내역</span><ul class="chosen"></ul><p class="sum"><span>총 결제금액</span><b class="total"></b></p><div class="order-agreements-button"><button type="button" class="display_button"></button></div></section>
<div class="layer_container" hidden><div><h2>안쪽 라벨 사이즈를 확인해주세요</h2><p>신청한 사이즈와 상품 안쪽 라벨의 사이즈가 같아야 합니다.</p><span class="example_box label" role="button">KR</span><span class="example_box label" role="button">US</span><button type="button" class="btn solid full large" disabled>확인</button></div></div>
<div class="bottom-sheet" role="dialog" hidden><div><h2>보관 판매 유의사항</h2><div class="title-description-checkbox"><label><input type="checkbox"> 신청 후 7일 안에 발송하겠습니다.</label></div><div class="title-description-checkbox"><label><input type="checkbox"> 미발송 시 보증금이 환불되지 않습니다.</label></div><div class="layer_bottom"><button type="button" class="display_button">결제하기</button></div></div></div>
<div id="toast" class="toast"></div>`,
    script: [
      storagePage,
      {
        api: 'https://api.kream.co.kr/api/seller/inventory/stock_request',
        product: good.no,
        deposit: DEPOSIT,
      },
    ],
  });
};

interface Item {
  product_id: string;
  option: string;
  quantity: number;
}
const itemsIn = (body: unknown) => (body as { items?: Item[] } | null)?.items ?? [];

const refused = (message: string, status = 400): Answer => ({ status, body: { message } });

/** Each asking counts as a try for room. */
const hasRoom = ({ tries, roomFromTry }: Seller, key: string) => {
  const tried = (tries.get(key) ?? 0) + 1;
  tries.set(key, tried);
  return tried >= roomFromTry;
};

/** Step 1: whether the storage takes it. */
export const reviewStorage = ({ body, site }: Visit): Answer => {
  const seller = sellerAt(site);
  const [item] = itemsIn(body);
  const good = goodOf(item?.product_id);
  if (!item || !good?.sizes.includes(item.option) || !(item.quantity > 0)) {
    return refused('잘못된 요청입니다.');
  }
  if (!hasRoom(seller, keyOf(good, item.option))) return refused(FULL);
  const amount = item.quantity * DEPOSIT;
  return { body: { review_id: newId(), amount, payment_method: seller.hasCard ? 'card' : null } };
};

/** Step 2: the deposit is paid and the goods are expected. */
export const confirmStorage = (visit: Visit): Answer => {
  const [item] = itemsIn(visit.body);
  const good = goodOf(item?.product_id);
  if (!item || !good) return refused('잘못된 요청입니다.');
  return takeWrite(visit, 'storage', keyOf(good, item.option), seller => {
    if (!seller.hasCard) return refused(NO_CARD);
    const id = newId();
    seller.announced.unshift({ id, good, size: item.option, qty: item.quantity, at: visit.now });
    return { body: { id: Number(id), status: 'requested' } };
  });
};
