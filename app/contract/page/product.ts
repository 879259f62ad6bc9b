/** What is known of a product: at its mall, and on both markets. Amounts are whole won. */

// ---- at the mall ----------------------------------------------------------------------------------------

/** One size of a product. */
export interface StockRow {
  size: string;
  /** Null: the mall names no number. */
  qty: number | null;
  avail: boolean;
  /** Where the count comes from. */
  source?: string;
  /** True: there are at least so many. A number: a count that reaches it means at least so many. */
  cap?: boolean | number;
  /** The option's full price, until `finishPx` has run. */
  px?: number;
  /** What the size costs more than the cheapest, 1 to 10,000,000. */
  add?: number;
  opt?: string;
  /** The counts of its colours. */
  colors?: { c: string; q: number | null }[];
}

/** One option behind the sizes, such as a colour in a size. */
export interface OptionRow {
  size: string;
  opt: string;
  qty: number | null;
  avail: boolean;
  cap?: StockRow['cap'];
  /** Its price, told in the same two ways as that of a size. */
  px?: number;
  add?: number;
}

export interface BenefitLine {
  kind: string;
  label: string;
  /** Below 0 for a discount. */
  amount: number;
  details: string[];
  /** The benefit was found among those that the page named. */
  confirmed: boolean;
}

/** What more of them would cost together. */
export interface BenefitReference {
  qty: number;
  total: number;
  per_unit: number;
  coupon_amount: number;
  name: string;
  details: string[];
  confirmed: boolean;
}

/** What the product costs with a certain card: shown, never reckoned with. */
export interface CardRef {
  text: string;
  price: number;
}

/** What the product costs its buyer after all benefits, line by line. */
export interface BenefitBreakdown {
  total: number;
  sale_price: number;
  lines: BenefitLine[];
  reference: BenefitReference[];
  /** Prices under other conditions. */
  options: { label: string; total: number; text: string }[];
  /** The lines add up to the total. */
  sum_ok: boolean;
  /** Something could not be confirmed, or was not read. */
  partial: boolean;
  card_ref?: CardRef;
}

/** A product of a bundle that can be bought by itself. */
export interface DealItem {
  name: string;
  /** Null: its own price could not be read. */
  price: number | null;
  model: string;
}

// ---- on both markets ------------------------------------------------------------------------------------

/** A market's own words for a product. */
export interface ListingName {
  brand: string;
  name: string;
  thumb: string;
  /** As the market lists it: several numbers may stand there. */
  model: string;
}

// ---- on KREAM -------------------------------------------------------------------------------------------

export interface SizePrice {
  size: string;
  price: number;
}

/** What a size costs at once, by the way it comes. */
export interface SizeOffers {
  size: string;
  /** Fast delivery, the same for an item with a flaw, from the seller. */
  fast: number | null;
  f95: number | null;
  normal: number | null;
  /** From abroad. KREAM tells it only of the size with which the buy page was opened. */
  overseas: number | null;
  /** The highest bid. */
  bid: number | null;
}

export interface KreamTrade {
  size: string;
  price: number;
  /** A time such as `2026-03-02T04:05:06Z`, or what the page says: `3일 전`, `26/03/02`. */
  date: string;
  /** It came by fast delivery. */
  fast: boolean;
}

/** Null: there is none, or it could not be read. */
export interface KreamData {
  /** The lowest ask of all sizes. */
  first_thumb_price: number | null;
  lowest_sizes: SizePrice[] | null;
  delivery_sizes: SizeOffers[] | null;
  /** Selling at once: the highest bid. */
  instant_sell_price: number | null;
  instant_sell_size: string | null;
  instant_sell_sizes: SizePrice[] | null;
  instant_buy_price: number | null;
  total_sales: number | null;
  trades?: KreamTrade[];
  /** KREAM shows some of it only after a login. */
  login_needed?: true;
}

/** The latest trade of a size. */
export interface KreamSizeSale {
  size: string;
  price: number;
  /** As a trade's `date`. */
  when: string;
  fast: boolean;
}

// ---- on POIZON ------------------------------------------------------------------------------------------

export interface PricedSize {
  size: string;
  /** Null when buyers see none. */
  price: number | null;
}

export interface PoizonTrade {
  price: number;
  /** As the portal words it: `3시간 전`. */
  time: string;
  /** Where it was sold. */
  market: string;
  /** What was sold, and by whom: `한국 일반 판매자, KR 270`. */
  detail: string;
}

/** The latest trade of a size. */
export interface PoizonSizeSale {
  size: string;
  /** Null when the size was not sold lately. */
  price: number | null;
  time: string;
  market: string;
  route?: string;
}

/** How much of a size was sold in 30 days, everywhere and by sellers in Korea, as the portal writes it: `<5`. */
export interface SizeSales {
  size: string;
  sales: string;
  local: string;
  avg?: number | null;
}

/** Counts are those of 30 days. Null: the portal shows none. */
export interface PoizonData {
  avg_30d: number | null;
  /** What buyers in China see. */
  cn_price: number | null;
  /** They do see a price, perhaps: the portal has not told it. */
  unpriced?: true;
  sales_30d_global: number | null;
  /** As the portal writes it: `<5`, `1,000+`. */
  sales_30d_global_text: string | null;
  /** Of sellers in Korea. */
  sales_30d_kr: number | null;
  sales_30d_kr_text: string | null;
  spu_id: string | null;
  bid_closed?: true;
  cn_sizes?: PricedSize[];
  size_sales?: SizeSales[];
  trades?: PoizonTrade[];
}
