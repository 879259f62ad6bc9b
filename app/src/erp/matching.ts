/**
 * Brings the ledger in line with what was really sold and is offered. Every market is read anew for it; where one can't
 * be, the rest is matched all the same, and a note says so.
 */

import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { change } from '../../contract/change.ts';
import type { SaleKind } from '../../contract/kream.ts';
import type { MatchListing, MatchSale } from '../../contract/ledger.ts';
import type { MatchProgress, PriceRow, SaleRow } from '../../contract/page.ts';
import { currentUser } from '../core/account-change.ts';
import { hook } from '../core/hooks.js';
import { handle, push } from '../core/requests.ts';
import {
  kreamListing,
  kreamSale,
  type PartnerSale,
  partnerSale,
  poizonListing,
  poizonSale,
} from './match-records.ts';
import { LEFT, match } from './match-requests.ts';
import { isFresh, latest, PARTNER_LOST, renewPoizon } from './poizon-sales.ts';

/** The user's own selling on KREAM, as far as it was read. */
export interface Selling {
  sales: () => SaleRow[];
  /** When each kind was last read to its end. */
  salesAt: () => Record<SaleKind, number>;
  /** Answers why it could not; else nothing. */
  renewSales: () => Promise<string>;
  partnerSales: () => PartnerSale[];
  /** Since when the partner centre's sales are known, where it has older ones; else empty. */
  partnerGap: () => string;
  renewPartnerSales: () => Promise<{ ok: boolean; message?: string }>;
  listings: () => PriceRow[];
  renewPartnerListings: () => Promise<{ ok: boolean; message?: string }>;
}

export interface Services extends Selling {
  isLinked: (site: string) => boolean;
  /** He has an account there, though its login may have ended. */
  wasLinked: (site: string) => boolean;
  fillErpThumbs: () => void;
}

const MOST_LISTINGS = 3000;
const MOST_POIZON_LISTINGS = 2000;

const LOGGED_OUT = 'KREAM 판매자센터(입점) 로그인이 풀려 있어 입점 판매내역은 빼고 맞췄어요';
const NOT_READ = '읽지 못했어요';
const AS_BEFORE = '전에 읽은 내역으로 맞췄어요';

/**
 * Why something is missing, by what was read. The changes do not read everything again: what the preview lacked, they
 * lack too.
 */
const notes = { sales: '', partnerSales: '', partnerAsks: '', poizon: '', poizonPartner: '' };

const tell = (progress: MatchProgress) => push('onErpMatch', progress);
const joined = (notes: string[]) => notes.filter(Boolean).join(' · ');

// ---- reading anew ---------------------------------------------------------------------------------------

const renewKream = async ({ renewSales }: Services) => {
  tell({ phase: 'kream-sales' });
  notes.sales = await renewSales();
};

const PARTNER_SALES = 'KREAM 입점 판매내역';

const renewPartner = async (services: Services, apply: boolean) => {
  const hasSales = services.partnerSales().length > 0;
  notes.partnerAsks = '';
  if (!services.isLinked('kreampartner')) {
    const isLost = services.wasLinked('kreampartner');
    notes.partnerSales = hasSales ? '' : LOGGED_OUT;
    if (hasSales && isLost) notes.partnerSales = joined([`${PARTNER_SALES}: ${NOT_READ}`, AS_BEFORE]);
    return;
  }
  if (!apply || !hasSales) {
    tell({ phase: 'kream-partner' });
    const { ok, message } = await services.renewPartnerSales();
    const failure = [`${PARTNER_SALES}: ${message || NOT_READ}`, hasSales ? AS_BEFORE : ''];
    notes.partnerSales = ok ? services.partnerGap() : joined(failure);
  }
  tell({ phase: 'kream-partner-asks' });
  const { ok, message } = await services.renewPartnerListings();
  if (!ok) notes.partnerAsks = `KREAM 입점 입찰 목록: ${message || NOT_READ}`;
};

const renewOrders = async ({ isLinked, wasLinked }: Services) => {
  const lost = !isLinked('poizonp') && wasLinked('poizonp') ? PARTNER_LOST : '';
  const { main = '', partner = lost } = await renewPoizon(
    isLinked('poizonp') ? ['main', 'partner'] : ['main'],
    tell,
  );
  change(notes, { poizon: main, poizonPartner: partner });
};

const ACCOUNTS = ['kream', 'kreampartner', 'poizon', 'poizonp'];

/** What the user is told. Nobody misses an account that he never had, as long as he has another. */
const told = ({ wasLinked }: Services) => {
  const isMissed = (site: string) => wasLinked(site) || !ACCOUNTS.some(wasLinked);
  const [isOnKream, isPartner] = [isMissed('kream'), isMissed('kreampartner')];
  const kreamErr = joined([
    isOnKream ? notes.sales : '',
    ...(isPartner ? [notes.partnerSales, notes.partnerAsks] : []),
  ]);
  const poizonErr = joined([
    isMissed('poizon') ? notes.poizon : '',
    isMissed('poizonp') ? notes.poizonPartner : '',
  ]);
  return { kreamErr, poizonErr, isWhole: !kreamErr && !poizonErr, isOnKream: isOnKream || isPartner };
};

// ---- the request ----------------------------------------------------------------------------------------

/** In a developer's hands: what was matched, without what leads to a buyer. */
const leaveTrace = (sales: MatchSale[], listings: MatchListing[]) => {
  const folder = hook('JW_PPROBE');
  if (!folder) return;
  const leave = (file: string, content: object) => {
    try {
      writeFileSync(join(folder, file), JSON.stringify(content));
    } catch (error) {
      console.warn(`no ${file}:`, error);
    }
  };
  const orders = latest().orders.map(order => ({
    m: order.model,
    o: order.other,
    n: order.name,
    z: order.size,
    st: order.status_text,
    c: order.status_code,
    p: order.price,
    k: order.kind,
    d: order.succeed ?? order.created,
  }));
  leave('pzorders.json', orders);
  leave('erp-match.json', { sales: sales.map(({ ref, invoice, ...sale }) => sale), listings });
};

const matchErpSales = async (services: Services, apply: boolean) => {
  const isHere = currentUser();
  await Promise.all([
    apply || renewKream(services),
    renewPartner(services, apply),
    (apply && isFresh()) || renewOrders(services),
  ]);
  if (!isHere()) return LEFT;

  const partnerSales = services.partnerSales();
  const sales = [
    ...services.sales().flatMap(kreamSale),
    ...partnerSales.flatMap(partnerSale),
    ...latest().orders.flatMap(poizonSale),
  ];
  const asks = services.listings();
  const ofKream = asks.flatMap(kreamListing).slice(0, MOST_LISTINGS);
  const ofPoizon = latest().listings.slice(0, MOST_POIZON_LISTINGS).map(poizonListing);
  const listings = [...ofKream, ...ofPoizon];
  leaveTrace(sales, listings);

  const answer = await match(apply, sales, listings);
  if (answer.ok) services.fillErpThumbs();
  const valid = sales.filter(({ status }) => status !== 'cancel');
  return {
    ...answer,
    ...told(services),
    nSales: valid.length,
    nKpartner: partnerSales.length,
    nPoizon: valid.filter(({ platform }) => platform === 'poizon').length,
    pzRead: latest().read,
    pzQuick: latest().quick,
    nListings: ofKream.length,
    listAt: asks.reduce((last, { at }) => Math.max(last, at), 0) || null,
    salesAt: services.salesAt(),
  };
};

export const init = (services: Services) => {
  handle('erpMatch', apply => matchErpSales(services, apply));
};
