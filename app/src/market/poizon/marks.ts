/**
 * How POIZON's seller portal is built and what it says, in the languages of its sellers. Whoever finds something changed
 * on the real site mends it here. "Unseen" marks what nobody has looked at there yet. The words are the site's: noi18n.
 */

/** The product search. */
export const SEARCH = {
  login: 'input[type=password]',
  field: 'input[type=text], input[type=search], input:not([type])',
  /** In the field while it is empty. */
  hint: /상품|품번|product|item|article|商品|货号/i.source,
  button: ['검색', 'Search', '搜索'],
  /** In the address from which the page gets what it lists. */
  call: 'merchant/search',
};

/** In whatever its interfaces answer, beside `data`. */
export const ANSWER = { code: 'code', fine: 200, products: 'merchantSpuDtoList', total: 'total' };

const ASIDE = '.ant-drawer *, .ant-modal *, .ant-popover *';

/** Its table of products, and the one of a product's sizes. */
export const TABLE = {
  table: '.ant-table',
  products: `.ant-table:not(.ant-table *, ${ASIDE})`,
  product: `.ant-table-row:not(.ant-table .ant-table *, ${ASIDE})`,
  /** While the page waits for new rows. */
  loading: '.ant-spin-blur',
  nothing: '.ant-empty',
  row: '.ant-table-row',
  head: '.ant-table-thead th',
  /** Controls that can't be pressed. */
  off: ':is(button, a, [role=button]):is([disabled], [aria-disabled=true])',
};

/** What the page was given for a row of products, by its own names. */
export const RECORD = {
  model: 'articleNumber',
  spu: 'globalSpuId',
  name: 'title',
  thumb: 'logoUrl',
  /** What its columns show as well, each under the head of the same name. Unseen which price is shown under which. */
  avg: 'salePriceAndNumMap.CN.globalLowestAvgPrice',
  cn: 'priceInfo.globalMinPrice',
  sales: 'saleInfo.last30GlobalSaleNum',
  local: 'saleInfo.last30LocalSaleNum',
};

/** A price there: its texts, the best first, and its amount. */
export const MONEY = { texts: ['amountText', 'localizedDisplayText'], amount: 'money.amount' };

/** In the text of a row. Unseen. */
export const ROW = {
  model: /(?:품번|상품\s*번호|모델\s*번호|货号|article\s*(?:number|no\.?))\s*[:：]?\s*([^\n]+)/i,
  spu: /SPU[\s_]*(?:ID)?\s*[:：]?\s*(\d+)/i,
  sku: /SKU[\s_]*(?:ID)?\s*[:：]?\s*(\d+)/i,
  closed: /입찰\s*(?:불가|마감|종료|중지)|입찰이\s*(?:마감|종료|중지)/,
  bid: /입찰|出价|\bbid\b/i,
};

/** The heads of its columns. Unseen. */
export const HEADS = {
  size: /사이즈|옵션|size|尺码|规格/i,
  avg: /평균|average|平均/i,
  cn: /중국\s*구매자|노출|买家|exposure/i,
  local: /현지|local|本地/i,
  sales: /판매량|sales|销量/i,
};

/** What can be pressed in a product's row: which elements, what they say, and how one looks that need not be pressed. */
export interface Control {
  in: string;
  says?: string[];
  done?: string;
}

export const SIZES: Control = {
  in: '.ant-table-row-expand-icon, [aria-label*="펼치기"]',
  done: '.ant-table-row-expand-icon-expanded, [aria-expanded=true]',
};

/** A product's bid page. */
export const BID = {
  path: '/main/bid/',
  /** In the address from which it gets the prices. */
  call: 'querySaleNowInfo',
  /** Opens it from the search. */
  control: { in: 'button, a, [role=button]', says: ['입찰', '입찰하기', 'Bid', '出价'] } satisfies Control,
  /** Takes every size into the table; afterwards it says the opposite. */
  selectAll: '전체선택',
  unselectAll: '전체선택취소',
  rows: 'tbody > tr',
  /** Stands behind the size in its row. */
  sku: 'SKU_ID',
  /** Over the price that buyers in China see. */
  exposure: /중국\s*구매자\s*페이지\s*노출/,
  /** Behind that price: puts it into the seller's own bid. */
  apply: '적용',
  /** A button that shows the prices of all sizes says all of these, and nothing that changes a bid. Unseen. */
  showPrices: ['노출|가격|시세', '전체|모두|일괄', '조회|보기|표시'],
  changes: '적용|반영|입력|조정|맞추|입찰|등록|수정|변경|설정|저장|제출',
};

/** The drawer with a product's trades. */
export const DRAWER = {
  /** Open it from the search: the second where the first does not. Unseen. */
  controls: [
    { in: 'button, a, [role=button]', says: ['시세', '시세보기'] },
    { in: 'button, a, [role=button]', says: ['상세', '상세보기', '더보기'] },
  ] satisfies Control[],
  /** In the address from which it gets the trades. */
  call: 'getMoreFloatingLayer',
  panel: '.ant-drawer-content-wrapper',
  trades: '거래내역',
  close: '닫기',
  row: 'tbody > tr, .ant-list-item',
  nothing: '.ant-empty',
  /** Opens the list of sizes, which hangs outside of the drawer. Unseen. */
  sizes: '.ant-dropdown-trigger, .ant-select-selector',
  size: '.ant-dropdown-menu-item, .ant-select-item-option',
};

/** In a row of trades. */
export const TRADE = {
  price: String.raw`^[₩￦]\s*([\d,]+)`,
  time: String.raw`\d\s*\S{1,3}\s*전$|^(?:방금|오늘|어제)|^\d{4}\s*[-./년]|\d:\d\d`,
};

/** The board of what sells. Unseen, but for its path. */
export const BOARD = {
  /** In its address, and so in the menu's link to it. */
  path: 'merchantRankBoard',
  /** What the user can choose on it: the period and the kind of ranking. */
  choices:
    '[role=tab], [role=radio], .ant-tabs-tab, .ant-radio-button-wrapper, .ant-segmented-item, .ant-select',
  chosen:
    '[aria-selected=true], [aria-checked=true], :checked, [class*="-active"], [class*="-checked"], [class*="-selected"], .ant-select',
  period: /^(?:하루|일주일|한\s*달|\d+\s*(?:일|주일?|개월|달))\s*전$/.source,
  searched: /검색|search|搜索/i.source,
};

/** The heads of its columns. Unseen. */
export const BOARD_HEADS = {
  rank: /순위|rank|排名/i,
  brand: /브랜드|brand|品牌/i,
  bids: /입찰|상품\s*수|\bbids?\b|出价/i,
  /** Not how many there are of a brand. */
  product: /^(?!.*(?:수|count|数)$).*(?:상품|품번|product|item|商品)/i,
  avg: /평균|average|平均/i,
  min: /최저|lowest|最低/i,
  searches: /검색|search|搜索/i,
};
