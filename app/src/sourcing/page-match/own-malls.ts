/** Musinsa and 29CM tell by their own interfaces what a product costs their member. */
import { today } from '../../core/clock.ts';
import { siteView } from '../../core/embedded-views.ts';
import * as store from '../../core/store.ts';
import { noteResult } from '../../links/index.ts';
import { addCardRef, assemble, cm29, isSurelyMember, readCardRef, readMusinsa } from '../../mall/index.ts';
import { rememberProbeId } from '../../market/index.ts';
import { itemWith, show } from '../road.ts';
import { matchModel, notesOf, Stop, stopEnded, type Trip, writeDiag } from './trip.ts';

const WORDS = {
  musinsaBlocked: '무신사가 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.',
  musinsaLogin: '무신사에 로그인되어 있지 않아요. 로그인하면 내 쿠폰과 등급 할인까지 계산해요.',
  musinsaUnread: '무신사 상품 정보를 읽지 못했어요.',
  cm29Blocked: '29CM가 접근을 제한했어요. 우회하지 않고 멈췄어요. 잠시 뒤 다시 시도해 주세요.',
  cm29Unread: '29CM 상품 정보를 읽지 못했어요.',
};

/**
 * The card price that the open page shows stands beside the reckoned one. It may be drawn late, or never: nothing waits
 * for it.
 */
export const addCard = async ({ item: { id, benefit } }: Trip, no: string): Promise<void> => {
  if (!benefit || benefit.card_ref) return;
  addCardRef(benefit, await readCardRef(siteView(), no));
  const item = itemWith(id);
  if (benefit.card_ref && item?.benefit === benefit) show(item);
};

export const fromMusinsa = async (trip: Trip, id: string): Promise<void> => {
  const { item } = trip;
  const { info, raw, labels, shape, debug, error } = await readMusinsa(siteView(), id);
  notesOf(trip, ...debug);
  if (error === 'blocked') {
    writeDiag(trip, 'musinsa');
    throw new Stop(WORDS.musinsaBlocked);
  }
  if (info) {
    rememberProbeId(id);
    item.title = info.name || item.title;
    item.brand = info.brand_name;
    item.price = info.sale_price ?? item.price;
    show(item);
  }
  if (error === 'not_logged_in') {
    noteResult('musinsa', 'unlinked');
    trip.warnings.push(WORDS.musinsaLogin);
  }
  const isSure = raw !== undefined && isSurelyMember(raw);
  if (isSure) noteResult('musinsa', 'linked');
  trip.isMember = isSure || (trip.isMember && raw !== undefined);

  const answer = await matchModel({
    name: info?.name ?? item.title,
    brand_name: info?.brand_name ?? item.brand,
    style_no_raw: info?.style_no_raw ?? '',
    ...(raw && { raw }),
    ...(error && { benefit_error: error }),
  });
  if (answer.model_no) trip.model = answer.model_no;
  if (answer.benefit) {
    item.benefit = assemble(answer.benefit, raw, labels);
    void addCard(trip, id);
  }
  if (shape) store.write('musinsa-shape.json', { at: today().toISOString(), ...shape });
  item.benefit_status = answer.benefit_status;
  notesOf(trip, `benefit:${answer.benefit_status}`);
  if (!info) {
    item.benefit_status = error ?? 'fetch_failed';
    item.unread = WORDS.musinsaUnread;
    trip.notes.push(item.unread);
  }
};

export const fromCm29 = async (trip: Trip, id: string): Promise<void> => {
  const { item } = trip;
  const basic = await cm29.readBasic(siteView(), id);
  const isRead = 'ok' in basic;
  notesOf(trip, `29cm:${isRead ? 'ok' : basic.error}`);
  if (!isRead && basic.error === 'blocked') {
    writeDiag(trip, 'cm29');
    throw new Stop(WORDS.cm29Blocked);
  }
  if (!isRead && basic.error === 'gone') stopEnded(trip);
  if (isRead) {
    item.title = basic.name || item.title;
    item.brand = basic.brand_name;
    item.price = basic.sell_price || item.price;
    show(item);
  }
  const benefit = await cm29.readBenefit(siteView(), id);
  const read = 'ok' in benefit ? benefit : null;
  notesOf(trip, `benefit:${read ? (read.logged_in ? 'ok' : 'guest') : 'error' in benefit && benefit.error}`);
  trip.isMember = Boolean(read?.logged_in);

  const answer = await matchModel({
    name: isRead ? basic.name : item.title,
    brand_name: isRead ? basic.brand_name : item.brand,
    style_no_raw: isRead ? basic.style_no_raw : '',
    ...(read && { raw29: read.raw29 }),
  });
  if (answer.model_no) trip.model = answer.model_no;
  if (answer.benefit && read) {
    const labels = read.labels[answer.benefit.variant ?? 0];
    item.benefit = assemble(answer.benefit, { sale_price: read.raw29.sale_price }, labels);
    void addCard(trip, id);
  }
  const failed = 'error' in benefit && benefit.error === 'blocked' ? 'blocked' : 'fetch_failed';
  item.benefit_status = read ? answer.benefit_status : failed;
  notesOf(trip, `status:${item.benefit_status}`);
  if (!isRead) {
    item.benefit_status = basic.error;
    item.unread = WORDS.cm29Unread;
    trip.notes.push(item.unread);
  }
};
