/** Whether a product pays, by the user's own thresholds: is enough of it sold, and what would each size leave. */
import {
  type ColourModelsAnswer,
  type ColourModelsBody,
  type KreamSizesBody,
  type NetMargin,
  PATHS,
  type PoizonSizesJudgeBody,
  type SizeVerdict,
  type Stage1Answer,
  type Stage1Body,
  type VerdictSize,
} from '../../app/contract/server.ts';
import type { Account, Area } from './call.ts';
import { kreamMargin, poizonMargin, type SettingsOffice } from './settings.ts';

export const isEnough = (sold: number | null | undefined, least: number | null) =>
  least !== null && (sold ?? -1) >= least;

// ---- the mall's stock -----------------------------------------------------------------------------------

/** How other countries call a shoe of so many mm. */
const SYSTEMS: [name: RegExp, toMm: (size: number) => number][] = [
  [/^US Women /i, us => 165 + us * 10],
  [/^US(?: Men)? /i, us => 180 + us * 10],
  [/^UK /i, uk => 190 + uk * 10],
  [/^EU /i, eu => Math.round((240 + (eu - 38) / 0.15) / 5) * 5],
  [/^JP /i, cm => cm * 10],
  [/^(?:KR )?(?=\d)/i, mm => mm],
];

/** Null for clothes and bags. */
export const mmOf = (label: string): number | null => {
  const [name, toMm] = SYSTEMS.find(([system]) => system.test(label)) ?? [];
  const size = name ? Number.parseFloat(label.replace(name, '')) : Number.NaN;
  return size ? toMm!(size) : null;
};

interface MallSize {
  size: string;
  qty: number | null;
  add?: number;
}
interface Held {
  matched_mm: number | null;
  stock_qty: number | null;
  in_stock: boolean | null;
  buy_add?: number;
}

/** `블랙 270`: some malls put the colour before the size. */
const withoutColour = (size: string) => size.replace(/^[\p{Script=Hangul}\s/]+(?=[\dA-Z])/iu, '');

/** A size that the mall doesn't have, or in no colour any more, is sold out there. */
const heldOf = (label: string, stock: MallSize[] | null): Held => {
  const mm = mmOf(label);
  const isSame = (row: MallSize) => {
    const size = withoutColour(row.size);
    return mm ? mmOf(size) === mm : size.toUpperCase() === label.replace(/^SIZE /i, '').toUpperCase();
  };
  const rows = stock?.filter(isSame) ?? [];
  const row = rows.find(({ qty }) => qty !== 0) ?? rows[0];
  return {
    matched_mm: row ? mm : null,
    stock_qty: row?.qty ?? null,
    in_stock: stock && Boolean(row && row.qty !== 0),
    ...(row?.add && { buy_add: row.add }),
  };
};

// ---- the sizes ------------------------------------------------------------------------------------------

interface Offer {
  name: Pick<VerdictSize, 'size' | 'label' | 'fast'>;
  sell: number;
}
type SizesBody = Pick<KreamSizesBody, 'max_benefit_price' | 'buy_stock' | 'card_ok'>;

const judge = (
  { max_benefit_price, buy_stock, card_ok }: SizesBody,
  offers: Offer[],
  marginOf: (buy: number, sell: number) => NetMargin,
  least: number,
): SizeVerdict => {
  const sizes = offers.map(({ name, sell }): VerdictSize => {
    const held = heldOf(name.size ?? name.label ?? '', buy_stock as MallSize[] | null);
    const { net_margin } = marginOf(max_benefit_price + (held.buy_add ?? 0), sell);
    return { ...name, sell, ...held, net_margin, profitable: net_margin >= least };
  });
  const paying = sizes.filter(({ profitable }) => profitable);
  if (!paying.length) {
    const best = Math.max(...sizes.map(({ net_margin }) => net_margin));
    const note = sizes.length
      ? `수익 기준을 넘는 사이즈가 없어요 (최고 ${best.toLocaleString('ko-KR')}원).`
      : '수익 기준을 넘는 사이즈가 없어요.';
    return { pass: false, notify: false, note, sizes };
  }
  const isUnread = !buy_stock && !card_ok;
  const notify = !isUnread && paying.some(({ in_stock }) => in_stock !== false);
  return { pass: true, notify, sizes, ...(isUnread && { stock_unread: true }) };
};

interface KreamSize {
  size: string;
  fast?: { price: number };
  normal?: { price: number };
}

// ---- colours of a model ---------------------------------------------------------------------------------

// noi18n
const SAME_COLOUR = `
  블랙 검정 black
  화이트 흰색 white
  그레이 회색 grey gray
  네이비 navy
  베이지 beige
  브라운 brown
  레드 red
  블루 blue
  그린 green
  핑크 pink
  옐로우 yellow
  오렌지 orange
  실버 silver
  크림 cream
  버건디 burgundy
  퍼플 purple
`
  .trim()
  .split('\n')
  .map(names => names.trim().split(' '));

/** The portal may name a product without its colour: the catalogue knows it by its number. */
const coloursOf = async ({ colors, candidates }: ColourModelsBody): Promise<ColourModelsAnswer> => {
  const { statedIn } = await import('./models.ts');
  const named = candidates.map(candidate => {
    const good = statedIn([candidate.full])[0];
    return { candidate, text: `${candidate.name} ${good?.name ?? ''}`.toLowerCase() };
  });
  const answer: ColourModelsAnswer = { partial: candidates.length > 1, pairs: [], unsure: [], none: [] };
  for (const color of colors) {
    const word = color.toLowerCase();
    const names = SAME_COLOUR.find(same => same.some(name => word.includes(name))) ?? [word];
    const fitting = named.filter(({ text }) => names.some(name => text.includes(name)));
    const options = fitting.map(({ candidate }) => candidate);
    if (options.length > 1) answer.unsure.push({ color, options });
    else if (options[0]) answer.pairs.push({ full: options[0].full, color });
    else answer.none.push(color);
  }
  return answer;
};

// ---- the calls ------------------------------------------------------------------------------------------

export const verdictOffice = ({ fees }: SettingsOffice) => {
  const sellsEnough = (account: Account, { kream, poizon, loose }: Stage1Body): Stage1Answer => {
    const { settings } = fees(account);
    const isGlobal = settings.poizon_rec_basis === 'global';
    const sold = isGlobal ? poizon?.sales_30d_global : poizon?.sales_30d_kr;
    const least = {
      kream: loose ? 1 : settings.kream_rec_min_trades,
      poizon: loose ? 1 : settings[isGlobal ? 'poizon_rec_global_min' : 'poizon_rec_kr_min'],
    };
    const platforms = [
      ...(kream && isEnough(kream.total_sales, least.kream) ? (['kream'] as const) : []),
      ...(poizon && isEnough(sold, least.poizon) ? (['poizon'] as const) : []),
    ];
    return { pass: platforms.length > 0, platforms };
  };

  const kreamSizes = (account: Account, body: KreamSizesBody): SizeVerdict => {
    const own = fees(account);
    const offers = (body.sizes as KreamSize[]).flatMap(({ size, fast, normal }) => {
      const offer = fast ?? normal;
      return offer ? [{ name: { size, ...(fast && { fast: true as const }) }, sell: offer.price }] : [];
    });
    const least = body.loose ? 1 : (own.settings.kream_rec_min_margin ?? 1);
    return judge(body, offers, (buy, sell) => kreamMargin(buy, sell, own), least);
  };

  const poizonSizes = (account: Account, body: PoizonSizesJudgeBody): SizeVerdict => {
    const own = fees(account);
    const offers = body.sizes.map(({ label, bid }) => ({ name: { label }, sell: bid }));
    const least = body.loose ? 1 : (own.settings.poizon_rec_min_margin ?? 1);
    return judge(body, offers, (buy, sell) => poizonMargin(buy, sell, own), least);
  };

  const calls: Area = {
    own: {
      [`POST ${PATHS.autoStage1}`]: ({ account, body }) => sellsEnough(account, body),
      [`POST ${PATHS.autoSizesKream}`]: ({ account, body }) => kreamSizes(account, body),
      [`POST ${PATHS.autoSizesPoizon}`]: ({ account, body }) => poizonSizes(account, body),
      [`POST ${PATHS.autoColours}`]: ({ body }) => coloursOf(body),
    },
  };
  return { calls };
};
