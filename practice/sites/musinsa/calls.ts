/**
 * The interfaces of the product page. What they tell of coupons and points is the member's own.
 *
 * Open: which of them refuse whom (the coupons want `brand` and `comId`, the cart coupons `X-Requested-With`); that a
 * size is delivered from one centre alone.
 */
import { koreanTime } from '../../clock.ts';
import type { Answer } from '../../exchange.ts';
import { type Listing, type Offer, type Option, PLENTY } from '../../listings.ts';
import type { Routes } from '../../routes.ts';
import { optionName, percentOff, type Shown, shelf } from '../mall.ts';
import type { Visit } from '../site.ts';
import { FACTS } from './facts.ts';

/**
 * Here `GOODS` is the beginning of an address, not the list of goods.
 */
const GOODS = 'goods-detail.musinsa.com/api2/goods';
const COUPONS = 'api.musinsa.com/api2/coupon';
/**
 * `inventoryOf` hands this number out and `stockOf` wants it back; with any other centre the size
 * counts as out of stock.
 */
const CENTRE = 3;
const GRADE = 'LV.4 실버';
/** What a member has: percent off for the grade, points, and the percent of a price that points may pay. */
const BENEFITS = { off: 1, points: 3_200, use: 7 };
/** Who pays with that card pays less. The card of which the product page speaks is another one. */
export const PROMOTION = { card: '신한카드', off: 3_000 };
/** A habit: members have no points, and products give them neither a discount nor the use of points. */
const PENNILESS = 'penniless';

const { find, show } = shelf(FACTS);

/**
 * Serves as `brand` and, with a suffix, as `comId` in the record.
 */
export const slugOf = ({ good }: Listing) => good.brandEnglish.toLowerCase().replaceAll(' ', '');

/**
 * One percent, rounded to the nearest: 12,340 earns 123 and 12,350 earns 124.
 */
const earnedBy = (price: number) => Math.round(price / 100);

/** With all coupons, the grade, the points there are and those that the purchase will earn. */
export const memberPrice = ({ price, best, coupons: [forAll] }: Offer) => {
  // Rounds down, so each deduction is a whole number. With a price of 100,000, a first coupon of
  // 5,000 and a best price of 90,000, the first deduction is 1% of 95,000, which is 950, and
  // leaves 89,050.
  const percent = (amount: number, rate: number) => Math.floor((amount * rate) / 100);
  const graded = best - percent(price - forAll!.off, BENEFITS.off);
  // Going on with that example, 890 and the 1,000 earned come off, which leaves 87,160. The first
  // coupon must exist, as the line before reads it unchecked.
  const left = graded - percent(graded, BENEFITS.off) - earnedBy(price);
  // Points pay the smaller of what there is and 7% of the rest: 3,200 against 6,101 here, so
  // 83,960 remains. At 17,432 the share of 1,220 would be the limit.
  return left - Math.min(BENEFITS.points, percent(left, BENEFITS.use));
};

/** What the product call answers and what the page carries along. */
export const recordOf = ({ listing, offer, picture, soldOut, visit: { signedIn, habits } }: Shown) => ({
  goodsNo: Number(listing.no),
  goodsNm: listing.name,
  goodsNmEng: `${listing.good.brandEnglish} ${listing.good.model}`,
  styleNo: listing.good.model,
  brand: slugOf(listing),
  brandInfo: { brandName: listing.good.brand, brandEnglishName: listing.good.brandEnglish },
  comId: `${slugOf(listing)}korea`,
  baseCategory: '103004',
  specialtyCodes: [],
  goodsPrice: {
    normalPrice: listing.good.listPrice,
    salePrice: offer.price,
    finalPrice: offer.price,
    couponPrice: offer.best,
    discountRate: percentOff(listing),
    memberDiscountRate: signedIn && !habits.has(PENNILESS) ? BENEFITS.off : 0,
    savePoint: earnedBy(offer.price),
  },
  point: signedIn ? { memberPoint: habits.has(PENNILESS) ? 0 : BENEFITS.points, memberGradeName: GRADE } : {},
  maxUsePointRate: signedIn && !habits.has(PENNILESS) ? BENEFITS.use : 0,
  isLimitedDc: false,
  isRestictedUsePoint: false,
  isPrePoint: true,
  isGivenPoint: true,
  isOfflineGoods: false,
  isOutOfStock: soldOut,
  thumbnailImageUrl: new URL(picture).pathname,
  goodsImages: [{ imageUrl: new URL(picture).pathname }],
});

const succeeded = (data: unknown): Answer => ({ body: { meta: { result: 'SUCCESS' }, data } });
const failed = (status: number, message: string): Answer => ({
  status,
  body: { meta: { result: 'FAIL', message }, data: null },
});

type Call = (shown: Shown) => Answer;
/**
 * Turns a `Call` into a route handler. The number comes from the path, or from `goodsNo` in the
 * query where the route has no `{no}`, as with the coupons. A listing that is gone is answered
 * like one that never was, so a `Call` can rely on having a listing on sale.
 */
const about =
  (answer: Call) =>
  (visit: Visit, { no = visit.url.searchParams.get('goodsNo') ?? '' }: Record<string, string>) => {
    const listing = find({ no });
    return listing && !listing.gone ? answer(show(visit, listing)) : failed(404, '존재하지 않는 상품입니다.');
  };

/** Numbers of the values and of what can be bought begin with that of the listing. */
const itemsOf = ({ no, options }: Listing) => {
  // Colours and sizes share one row of numbers, in order of first appearance. For listing 1234
  // with black/M and black/L, black is 123400, M 123401 and L 123402, while the items are 1234000
  // and 1234001. More than 100 names or 1,000 options would run into the numbers of the next
  // listing.
  const names = [...new Set(options.flatMap(({ colour, size }) => [colour, size]))].filter(Boolean);
  const numbered = (name: string) => ({ no: Number(no) * 100 + names.indexOf(name), name });
  return options.map((option, index) => ({
    option,
    item: {
      no: Number(no) * 1_000 + index,
      optionValues: [option.colour, option.size].filter(Boolean).map(numbered),
      managedCode: optionName(option).replace('/', '^'),
      price: option.extra,
      activated: true,
      isDeleted: false,
    },
  }));
};

const optionsOf: Call = ({ listing }) => {
  const items = itemsOf(listing).map(({ item }) => item);
  // The first item decides for all: two values mean colour and size, anything else one level
  // called size. Each option must therefore have as many values as the first. Without options the
  // level stays empty.
  const levels = items[0]?.optionValues.length === 2 ? ['색상', '사이즈'] : ['사이즈'];
  const basic = levels.map((name, level) => {
    // Many items share a value; keyed by its number, it is listed once, in the order in which it
    // first came.
    const values = new Map(items.map(({ optionValues }) => [optionValues[level]!.no, optionValues[level]!]));
    return {
      name,
      displayType: name === '색상' ? 'COLOR_CHIP' : 'SIZE',
      optionValues: [...values.values()].map(value => ({ ...value, isDeleted: false })),
    };
  });
  return succeeded({ basic, optionItems: items });
};

const inventoryOf: Call = ({ listing, visit }) => {
  const { optionValueNos = [] } = (visit.body ?? {}) as { optionValueNos?: number[] };
  // An item is meant when all its values are among those asked for: black, M and L together give
  // both black/M and black/L, but M alone gives neither. A missing body counts as an empty list.
  const asked = itemsOf(listing).filter(({ item }) =>
    item.optionValues.every(({ no }) => optionValueNos.includes(no)),
  );
  return succeeded(
    asked.map(({ item, option: { left } }) => ({
      productVariantId: item.no,
      outOfStock: left === 0,
      remainQuantity: left,
      fulfillmentCenterId: CENTRE,
      isRedirect: false,
      relatedOption: null,
    })),
  );
};

/**
 * Where no number is left on record, `PLENTY` stands in. The last ones can be bought: 2 left
 * allows 2, not 3.
 */
const canDeliver = ({ left }: Option, quantity: number) => quantity <= (left ?? PLENTY);

const stockOf: Call = ({ listing, visit }) => {
  const asked = (visit.body ?? {}) as Record<string, number>;
  const { fulfillmentCenterId, optionItemNo, quantity = 1 } = asked;
  const found = itemsOf(listing).find(({ item }) => item.no === optionItemNo);
  // An unknown item is a bad request, whereas a wrong centre or too large a quantity is a success
  // that says out of stock.
  if (!found) return failed(400, '옵션을 확인해 주세요.');
  const isThere = fulfillmentCenterId === CENTRE && canDeliver(found.option, quantity);
  return succeeded({ isOutOfStock: !isThere });
};

/**
 * The year is taken once on load, not for each request.
 */
const UNTIL = `${koreanTime(Date.now()).slice(0, 4)}-12-31 23:59:59`;
/**
 * Only the presence of the keys counts; an empty value passes.
 */
const isNamed = ({ searchParams }: URL) => searchParams.has('brand') && searchParams.has('comId');

const productCoupons: Call = ({ offer, visit }) => {
  if (!isNamed(visit.url)) return failed(400, '필수 값이 없습니다.');
  // The offer's coupons are split between two calls: those for everybody here, those for members
  // alone in `cartCoupons`.
  const own = offer.coupons.filter(({ membersOnly }) => !membersOnly);
  const list = own.map(({ name, off }, index) => ({
    couponNo: index + 1,
    couponName: name,
    salePrice: off,
    useToDate: UNTIL,
  }));
  return succeeded({ list });
};

const cartCoupons: Call = ({ offer, visit }) => {
  // The header name is looked up in lower case, and an empty header is refused like a missing one.
  if (!isNamed(visit.url) || !visit.headers['x-requested-with']) return failed(400, '잘못된 요청입니다.');
  const own = offer.coupons.filter(({ membersOnly }) => membersOnly);
  const list = own.map(({ name, off }, index) => ({
    couponNo: index + 101,
    couponName: name,
    couponKind: '원',
    couponValue: off,
    maxLimitYn: 'N',
    maxLimitAmount: 0,
    priceYn: 'Y',
    lowPrice: 10_000,
    quantityYn: 'N',
    lowQuantity: 0,
    useToDate: UNTIL,
  }));
  return succeeded({ list });
};

/**
 * `isApplicable` also picks the least amount: 30,000 where the discount applies, 300,000 where it
 * does not.
 */
const promotionOf = (applyCardName: string, discountAmount: number, isApplicable: boolean) => ({
  promotionTitle: `${applyCardName} 즉시 할인`,
  applyPayKindName: '신용카드',
  applyCardName,
  discountAmount,
  minAmount: isApplicable ? 30_000 : 300_000,
  isApplicable,
});
const promotions: Call = () =>
  succeeded({
    promotions: [promotionOf(PROMOTION.card, PROMOTION.off, true), promotionOf('삼성카드', 15_000, false)],
  });

/**
 * The handlers go through `about`, which finds the listing first; the login status concerns no
 * listing and does without. Both option addresses give the same answer.
 */
export const CALLS: Routes<Visit, Answer> = {
  [`${GOODS}/{no}`]: about(shown => succeeded(recordOf(shown))),
  [`${GOODS}/{no}/options`]: about(optionsOf),
  [`${GOODS}/{no}/v2/options`]: about(optionsOf),
  [`POST ${GOODS}/{no}/options/v2/prioritized-inventories`]: about(inventoryOf),
  [`POST ${GOODS}/{no}/options/check-available-stock`]: about(stockOf),
  [`${GOODS}/{no}/card-promotion`]: about(promotions),
  [`${COUPONS}/coupons/getUsableCouponsByGoodsNo`]: about(productCoupons),
  [`${COUPONS}/cart-coupons/goods-usable-list`]: about(cartCoupons),
  'my.musinsa.com/api/member/v1/login-status': ({ signedIn }) => ({
    body: { data: { loggedIn: signedIn, memberInfo: signedIn ? { memberId: 'demo' } : null } },
  }),
};
