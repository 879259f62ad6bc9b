/**
 * Brings the ledger in line with what was really sold and is offered. Every market is read anew for it; where one can't
 * be, the rest is matched all the same, and a note says so.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { SaleKind } from '../../contract/kream.ts';
import type { MatchBody, MatchOutcome } from '../../contract/ledger.ts';
import type { MatchProgress, PriceRow, SaleRow } from '../../contract/page.ts';
import { PATHS } from '../../contract/server.ts';
import { hook } from '../core/hooks.js';
import { handle, push } from '../core/requests.ts';
import { authed } from '../core/server-client.ts';
import { authedResult } from './ledger.ts';
import {
  kreamListing,
  kreamSale,
  latestSales,
  type PartnerSale,
  partnerSale,
  poizonListing,
  poizonSale,
} from './match-records.ts';
import { isFresh, latest, renewPoizon } from './poizon-sales.ts';

/** The user's own selling on KREAM, as far as it was read. */
export interface Selling {
  sales: () => SaleRow[];
  /** When each kind was last read to its end. */
  salesAt: () => Record<SaleKind, number>;
  /** Answers why it could not; else nothing. */
  renewSales: () => Promise<string>;
  partnerSales: () => PartnerSale[];
  renewPartnerSales: () => Promise<{ ok: boolean; message?: string }>;
  listings: () => PriceRow[];
  renewPartnerListings: () => Promise<{ ok: boolean; message?: string }>;
}

export interface Services extends Selling {
  isLinked: (site: string) => boolean;
  fillErpThumbs: () => void;
}

const MOST_LISTINGS = 3000;
const MOST_POIZON_LISTINGS = 2000;

const LOGGED_OUT = 'KREAM 판매자센터(입점) 로그인이 풀려 있어 입점 판매내역은 빼고 맞췄어요';
const NOT_READ = '읽지 못했어요';
const AS_BEFORE = '전에 읽은 내역으로 맞췄어요';

/** Of what an answer may leave out. */
const NO_CHANGE: MatchOutcome = {
  ...{ sold: 0, shipping: 0, keep: 0, ask: 0, priced: 0, returned: 0, sales_unmatched: 0 },
  ...{ unmatched_list: [], size_ask: [] },
};

const tell = (progress: MatchProgress) => push('onErpMatch', progress);
const joined = (notes: string[]) => notes.filter(Boolean).join(' · ');

// ---- reading anew ---------------------------------------------------------------------------------------

const renewKream = ({ renewSales }: Services) => {
  tell({ phase: 'kream-sales' });
  return renewSales();
};

const renewPartner = async (services: Services, apply: boolean): Promise<string> => {
  const hasSales = services.partnerSales().length > 0;
  if (!services.isLinked('kreampartner')) return hasSales ? '' : LOGGED_OUT;
  const notes: string[] = [];
  if (!apply || !hasSales) {
    tell({ phase: 'kream-partner' });
    const { ok, message } = await services.renewPartnerSales();
    if (!ok) notes.push(`KREAM 입점 판매내역: ${message || NOT_READ}`, hasSales ? AS_BEFORE : '');
  }
  tell({ phase: 'kream-partner-asks' });
  const { ok, message } = await services.renewPartnerListings();
  if (!ok) notes.push(`KREAM 입점 입찰 목록: ${message || NOT_READ}`);
  return joined(notes);
};

// ---- the request ----------------------------------------------------------------------------------------

/** In a developer's hands: what was matched, without what leads to a buyer. */
const leaveTrace = ({ sales, listings }: MatchBody) => {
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
    ...{ m: order.model, o: order.other, n: order.name, z: order.size, st: order.status_text },
    ...{ c: order.status_code, p: order.price, k: order.kind, d: order.succeed ?? order.created },
  }));
  leave('pzorders.json', orders);
  leave('erp-match.json', { sales: sales.map(({ ref, invoice, ...sale }) => sale), listings });
};

const matchErpSales = async (services: Services, apply: boolean) => {
  const { isLinked } = services;
  const [salesNote, partnerNote, poizonErr] = await Promise.all([
    apply ? '' : renewKream(services),
    renewPartner(services, apply),
    apply && isFresh() ? '' : renewPoizon(isLinked('poizonp') ? ['main', 'partner'] : ['main'], tell),
  ]);

  const partnerSales = services.partnerSales();
  const sales = latestSales([
    ...services.sales().flatMap(kreamSale),
    ...partnerSales.flatMap(partnerSale),
    ...latest().orders.flatMap(poizonSale),
  ]);
  const asks = services.listings();
  const ofKream = asks.flatMap(kreamListing).slice(0, MOST_LISTINGS);
  const ofPoizon = latest().listings.slice(0, MOST_POIZON_LISTINGS).map(poizonListing);
  const body: MatchBody = { apply, sales, listings: [...ofKream, ...ofPoizon] };
  leaveTrace(body);

  const answer = await authedResult<MatchOutcome>('POST', PATHS.ledgerMatch, body, authed).catch(
    ({ message }: Error) => ({
      ok: false as const,
      message,
    }),
  );
  if (answer.ok) services.fillErpThumbs();
  const valid = sales.filter(({ status }) => status !== 'cancel');
  return {
    ...NO_CHANGE,
    ...answer,
    ...{ kreamErr: joined([salesNote, partnerNote]), poizonErr },
    ...{ nSales: valid.length, nKpartner: partnerSales.length },
    nPoizon: valid.filter(({ platform }) => platform === 'poizon').length,
    ...{ pzRead: latest().read, pzQuick: latest().quick },
    nListings: ofKream.length,
    listAt: asks.reduce((last, { at }) => Math.max(last, at), 0) || null,
    salesAt: services.salesAt(),
  };
};

export const init = (services: Services) => {
  handle('erpMatch', apply => matchErpSales(services, apply));
};
