/** 상품 검색: a field, a table, and behind each row its sizes. */
import type { Drawer } from './drawer.ts';
import type { Kit, Money } from './kit.ts';

/**
 * Draws the product search: a keyword field, a table of results with numbered pages, and size
 * tables that open beneath the rows. Typing changes only `word`; Enter, the buttons and the page
 * numbers call `search`, which sends `word` with a page number. `searches` numbers these calls, so
 * only the latest answer is drawn. `goodRow` turns each product into a row, whose controls open
 * the bid page or hand the product to `openDrawer`. The first search runs at once, with the
 * `keyword` from the address if there is one.
 */
export interface Listed {
  globalSpuId: string;
  articleNumber: string;
  title: string;
  brandName: string;
  logoUrl: string;
  saleInfo: { last30GlobalSaleNum: string; last30LocalSaleNum: string };
  salePriceAndNumMap: { CN: { globalLowestAvgPrice: Money | null } };
  /**
   * Null here means that the price must be asked for separately; a null `globalMinPrice` inside it
   * means that there is none to show.
   */
  priceInfo: { globalMinPrice: Money | null } | null;
  biddable: boolean;
  hasSku: boolean;
  bidTarget: string;
  /**
   * Goes directly behind the product id in the bid address, with nothing put between them.
   */
  bidQuery: string;
  trendEnable: boolean;
}

interface SkuInfo {
  skuId: string;
  propertyDesc: string;
  averagePrice: Money | null;
  saleInfo: Listed['saleInfo'];
  biddable: boolean;
  salesVolumeGroups: { salesVolumeInfos: { areaId: string; price: Money | null }[] }[];
}

export const searchPage = (kit: Kit, openDrawer: Drawer) => {
  const { root, el, mark, field, call, button, emptyRow, row, table, won } = kit;
  const PAGE_SIZE = 20;
  // Seven heads in the order of the cells in `goodRow`. Their number is also the width of the
  // expanded row and of the empty row.
  const HEADS = ['', '상품 정보', '최근 30일 평균 거래가', '중국 구매자 페이지 노출가'].concat([
    '최근 30일 판매량(전체)',
    '최근 30일 판매량(한국 현지 판매자)',
    '작업',
  ]);
  const SKU_HEADS = [
    '사이즈',
    '중국 구매자 페이지 노출가',
    '평균 거래가',
    '판매량',
    '현지 판매자 판매량',
    '입찰',
  ];

  // ---- sizes of a product ----
  const ROW_HEIGHT = 40;
  const IN_SIGHT = 7;

  const skuRow = ({ skuId, propertyDesc, averagePrice, saleInfo, biddable, salesVolumeGroups }: SkuInfo) => {
    // Takes the first `CN_LEAK` entry across all groups. Without one the price is undefined and
    // `won` gives `--`.
    const exposed = salesVolumeGroups
      .flatMap(({ salesVolumeInfos }) => salesVolumeInfos)
      .find(({ areaId }) => areaId === 'CN_LEAK');
    // Only the text after the last `*#*` is shown: `블랙*#*KR 270` gives `KR 270`, and a text
    // without the mark stays whole.
    return row(skuId, [
      propertyDesc.split('*#*').at(-1),
      won(exposed?.price),
      won(averagePrice, '-'),
      saleInfo.last30GlobalSaleNum,
      saleInfo.last30LocalSaleNum,
      biddable ? '입찰 가능' : '입찰 불가',
    ]);
  };

  /** Only the rows in sight are drawn, with blank space for the others. */
  const drawSkus = (skus: SkuInfo[]) => {
    const { node, body, content } = table(SKU_HEADS, '.skuTable__1fKq2');
    // Up to eight sizes fit the box, so they are drawn outright, without a scroll handler.
    if (skus.length <= IN_SIGHT + 1) {
      body.replaceChildren(...skus.map(skuRow));
      return node;
    }
    // Stands in for rows that are not drawn, so the table keeps its full height. This holds only
    // while a real row is `ROW_HEIGHT` high.
    const space = (rows: number) =>
      el(
        'tr',
        { ariaHidden: 'true' },
        el('td', { colSpan: 6, style: `height:${rows * ROW_HEIGHT}px;padding:0;border:0` }),
      );
    const draw = () => {
      // With 20 sizes and a scroll of 200px, `first` is 5: rows 5 to 12 are drawn, with blank
      // space for 5 before and 7 behind. `first` stops at 13, so that at least seven rows are
      // drawn at the end.
      const first = Math.min(Math.floor(content.scrollTop / ROW_HEIGHT), skus.length - IN_SIGHT);
      const shown = skus.slice(first, first + IN_SIGHT + 1);
      const behind = skus.length - first - shown.length;
      body.replaceChildren(space(first), ...shown.map(skuRow), space(behind));
    };
    content.style.cssText = `max-height:${(IN_SIGHT + 1) * ROW_HEIGHT}px;overflow-y:auto`;
    // The scroll position is read in the next frame, when `draw` runs, not at the event itself.
    content.addEventListener('scroll', () => requestAnimationFrame(draw));
    // Fills the body before any scroll; until then it holds the placeholder row from `table`.
    draw();
    return node;
  };

  const expander = (good: Listed) => {
    // The size row is made at the first click and kept. Later clicks only hide or show it, so the
    // sizes are asked for once per drawn row.
    let opened: HTMLElement | null = null;
    const icon = el('button.ant-table-row-expand-icon.ant-table-row-expand-icon-collapsed', {
      type: 'button',
      ariaLabel: '행 펼치기',
      ariaExpanded: 'false',
      onclick: async () => {
        // The button's own `ariaExpanded` is the state: the click reads it, turns it over and sets
        // label and classes to match.
        const opens = icon.ariaExpanded === 'false';
        icon.ariaExpanded = String(opens);
        icon.ariaLabel = opens ? '행 접기' : '행 펼치기';
        mark(icon, 'ant-table-row-expand-icon-collapsed', !opens);
        mark(icon, 'ant-table-row-expand-icon-expanded', opens);
        if (opened) {
          opened.style.display = opens ? '' : 'none';
          return;
        }
        const cell = el('td.ant-table-cell', { colSpan: HEADS.length }, '불러오는 중');
        // Set before the call is awaited, so a click during loading finds the row and toggles it
        // instead of starting a second call.
        opened = el('tr.ant-table-expanded-row.ant-table-expanded-row-level-1', {}, cell);
        icon.closest('tr')!.after(opened);
        const asked = { source: 'PC', spuId: good.globalSpuId };
        const found = await call<{ skuInfos: SkuInfo[] }>('adapter/pc/bidding/query/querySaleNowInfo', asked);
        // A failed call counts as no sizes and leaves a table with heads only.
        cell.replaceChildren(drawSkus(found?.skuInfos ?? []));
      },
    });
    return icon;
  };

  // ---- products ----
  const about = ({ logoUrl, title, brandName, articleNumber, globalSpuId }: Listed) =>
    el(
      'div.goodsInfo__2xVbn',
      {},
      el('img', { src: logoUrl, alt: '', width: 64, height: 64 }),
      el(
        'div',
        {},
        el('div.goodsTitle__3pQ1d', { title }, title),
        el('div.goodsBrand__1aZ8k', {}, brandName),
        el('div.goodsMeta__9sLw0', {}, el('span', {}, '품번: '), el('span', {}, articleNumber || '-')),
        el('div.goodsMeta__9sLw0', {}, el('span', {}, 'SPU_ID: '), el('span', {}, globalSpuId)),
      ),
    );

  // A product that is not `biddable` gets a disabled bid button and a line that says so. With
  // `trendEnable` false 시세 does nothing, while 상세 opens the drawer either way.
  const controls = (good: Listed) => {
    // `bidTarget` is the window name for `open`, so the product's data decides where the bid page
    // appears.
    const bid = () => open(`/main/bid/${good.globalSpuId}${good.bidQuery}`, good.bidTarget);
    return el(
      'div.actions__7hTq3',
      {},
      button('입찰', bid, 'ant-btn-primary', !good.biddable),
      !good.biddable && el('div.closedTip__4rNm1', {}, '입찰이 마감된 상품입니다'),
      el(
        'div',
        {},
        button('시세', () => good.trendEnable && openDrawer(good), 'ant-btn-link'),
        button('상세', () => openDrawer(good), 'ant-btn-link'),
      ),
    );
  };

  /** Some prices are not there yet when the list comes. */
  const exposedOf = ({ priceInfo, globalSpuId }: Listed) => {
    // The cell is returned at once, empty if the price is still to come, and the answer is written
    // into this same node later. The row therefore never waits for it.
    const cell = el('span', {}, priceInfo ? won(priceInfo.globalMinPrice) : '');
    if (!priceInfo) {
      const asked = { source: 'PC', spuId: globalSpuId };
      call<{ minPrice: Money | null }>('adapter/pc/bidding/query/querySaleNowInfo', asked).then(found => {
        // A failed call and an answer without a price both end as `--`.
        cell.textContent = won(found?.minPrice);
      });
    }
    return cell;
  };

  /** React leaves with an element what it was drawn from. */
  const drawnFrom = (good: Listed, element: HTMLElement) =>
    Object.assign(element, {
      __reactFiber$p1: { memoizedProps: {}, return: { memoizedProps: { record: good }, return: null } },
    });

  const goodRow = (good: Listed) => {
    // For a product without sizes the first entry is false, which `row` turns into an empty cell,
    // so the columns stay aligned.
    const cells = [
      good.hasSku && expander(good),
      about(good),
      won(good.salePriceAndNumMap.CN.globalLowestAvgPrice, '-'),
      exposedOf(good),
      good.saleInfo.last30GlobalSaleNum,
      good.saleInfo.last30LocalSaleNum,
      controls(good),
    ];
    return drawnFrom(good, row(good.globalSpuId, cells));
  };

  // ---- search ----
  const { node, body } = table(HEADS, '.goodsTable__5cWx8');
  const pages = el('ul.ant-pagination');
  const total = el('span.total__8dFg2');
  let word = new URLSearchParams(location.search).get('keyword') ?? '';
  let searches = 0;

  const search = async (pageNum = 1) => {
    const turn = ++searches;
    // Shows in the field what is being searched, which matters after a reset or a `keyword` from
    // the address. The setter made by `field` records the value as known, so `noticed` is not
    // called.
    input.value = word;
    const asked = {
      keyword: word,
      page: pageNum,
      pageNum,
      current: pageNum,
      pageSize: PAGE_SIZE,
      identifyStatusEnable: true,
    };
    const found = await call<{ total: number; merchantSpuDtoList: Listed[] }>(
      'intl-merchant-platform/oversea/aurora-spu/merchant/search',
      asked,
    );
    // If page 3 is clicked while page 2 is loading, the answer for page 2 is dropped, whichever
    // comes first.
    if (turn !== searches) return;
    // Whatever went wrong, the table only looks empty.
    const { merchantSpuDtoList, total: count } = found ?? { merchantSpuDtoList: [], total: 0 };
    const rows = merchantSpuDtoList.map(goodRow);
    body.replaceChildren(...(rows.length ? rows : [emptyRow(HEADS.length, '검색 결과가 없습니다')]));
    total.textContent = `총 ${count.toLocaleString('ko-KR')}개 상품`;
    // 45 products at 20 a page give the numbers 1 to 3; no products give none.
    const numbers = Array.from({ length: Math.ceil(count / PAGE_SIZE) }, (_, index) => index + 1);
    pages.replaceChildren(
      ...numbers.map(number =>
        el(
          `li.ant-pagination-item${number === pageNum ? '.ant-pagination-item-active' : ''}`,
          { title: String(number), onclick: () => search(number) },
          el('a', { rel: 'nofollow' }, number),
        ),
      ),
    );
  };

  const input = field(
    'input.ant-input',
    { type: 'text', placeholder: '상품명 또는 품번을 입력하세요', value: word },
    value => {
      word = value;
    },
  );
  // While a Korean syllable is being composed, Enter may only confirm it, so that press starts no
  // search.
  input.addEventListener('keydown', ({ key, isComposing }) => {
    if (key === 'Enter' && !isComposing) search();
  });
  // `word` is emptied first, because `search` takes both the request and the field's text from it.
  const reset = () => {
    word = '';
    search();
  };

  root.append(
    el('h1', {}, '상품 검색'),
    el(
      'div.card.searchBar__6kPq9',
      {},
      input,
      button('검색', () => search(), 'ant-btn-primary'),
      button('초기화', reset),
    ),
    el('div.card', {}, total, node, pages),
  );
  // Has to come after `input` is declared, since `search` writes to it before its first wait.
  search();
};
