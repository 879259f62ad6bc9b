/** A product's market data, drawn over the search. */
import type { Kit, Money } from './kit.ts';
import type { Listed } from './search.ts';

/**
 * Builds one drawer and one size menu, and returns the function that fills them for a product and
 * shows them. Each opening reuses the same nodes: it writes the product's facts, empties the size
 * list and the trades, puts its own `choose` in place and calls it for all sizes. The answer fills
 * the size list if that is empty, and then the trades. A click on a size calls `choose` again,
 * which changes only the trades.
 */
export type Drawer = (good: Listed) => void;

interface Floating {
  keepLast?: boolean;
  skuList: { skuId: string; size: string }[];
  historyTradeRecord: {
    tradeRecordDTO: {
      tradeRecords: { time: string; size: string; address: string; sellerType: string; price: Money }[];
    };
  };
}

export const makeDrawer = (kit: Kit): Drawer => {
  const { el, mark, call, button, emptyRow, row, table, won } = kit;
  const HEADS = ['거래가', '거래 시간', '판매 지역', '거래 상세'];
  // An empty `display` hands the node back to the stylesheet, so a pane or the drawer regains its
  // own layout.
  const hide = (node: HTMLElement, hidden: boolean) => {
    node.style.display = hidden ? 'none' : '';
  };

  // ---- the size choice: its list hangs below the body, and stays there when it is closed ----
  let choose = (_sku: string) => {};
  const chosen = el('span', {}, 'ALL');
  const list = el('ul.ant-dropdown-menu', { role: 'menu' });
  const menu = el('div.ant-dropdown', {}, list);
  // Writing `cssText` replaces the whole inline style, so it also removes the `display:none` that
  // `closeMenu` left. The place is measured anew each time: a button ending at 300px puts the menu
  // at 304px.
  const openMenu = () => {
    const { left, bottom } = picker.getBoundingClientRect();
    menu.style.cssText = `left:${left}px;top:${bottom + 4}px`;
  };
  const closeMenu = () => hide(menu, true);
  // Before the first opening the nodes are outside the document with no `display` set, so the
  // style alone would count them as open.
  const isOpen = (node: HTMLElement) => node.isConnected && node.style.display !== 'none';
  const picker = el(
    'button.ant-btn.ant-btn-default.ant-dropdown-trigger.sizePicker__3mVx7',
    { type: 'button', onclick: () => (isOpen(menu) ? closeMenu() : openMenu()) },
    el('span', {}, '사이즈'),
    chosen,
  );
  const item = (sku: string, size: string) =>
    el(
      'li.ant-dropdown-menu-item',
      {
        role: 'menuitem',
        onclick: () => {
          chosen.textContent = size;
          closeMenu();
          // `choose` is looked up at the click, so it is the one that the latest opening put in
          // place.
          choose(sku);
        },
      },
      size,
    );

  // ---- the drawer ----
  const trades = table(HEADS, '.tradeTable__2bHj5');
  const head = el('div.drawerGoods__4kLs1');
  const facts = el('dl.drawerFacts__8nBv3');
  // Tabs and panes are matched by their place here, and `turnTo` takes that same index.
  const panes: [string, HTMLElement][] = [
    ['상품 시세', facts],
    ['거래내역', el('div', {}, picker, trades.node)],
  ];
  const tabs = panes.map(([name], index) =>
    el(
      'div.ant-tabs-tab',
      { onclick: () => turnTo(index) },
      el('div.ant-tabs-tab-btn', { role: 'tab', tabIndex: 0 }, name),
    ),
  );
  const turnTo = (index: number) => {
    for (const [place, [, pane]] of panes.entries()) {
      hide(pane, place !== index);
      mark(tabs[place]!, 'ant-tabs-tab-active', place === index);
    }
  };

  // The menu hangs beside the drawer, not in it, so hiding the drawer alone would leave the menu
  // on the page.
  const close = () => {
    closeMenu();
    hide(drawer, true);
  };
  const drawer = el(
    'div.ant-drawer.ant-drawer-right',
    { tabIndex: -1 },
    el('div.ant-drawer-mask', { onclick: close }),
    el(
      'div.ant-drawer-content-wrapper',
      { role: 'dialog', ariaModal: 'true' },
      el(
        'div.ant-drawer-header',
        {},
        el('button.ant-drawer-close', { type: 'button', ariaLabel: 'Close', onclick: close }, '✕'),
        el('div.ant-drawer-title', {}, '상품 상세'),
      ),
      el(
        'div.ant-drawer-body',
        {},
        head,
        el('div.ant-tabs-nav', { role: 'tablist' }, ...tabs),
        ...panes.map(([, pane]) => pane),
      ),
      el('div.ant-drawer-footer', {}, button('닫기', close)),
    ),
  );
  // With the menu open, the first Escape closes only the menu and the next one closes the drawer.
  document.addEventListener('keydown', ({ key }) => {
    if (key !== 'Escape') return;
    if (isOpen(menu)) closeMenu();
    else if (isOpen(drawer)) close();
  });

  // The size is cut at the first space before a bracket: `KR 270 (EU 42)` becomes `KR 270`.
  const tradeRow = (
    {
      price,
      time,
      address,
      sellerType,
      size,
    }: Floating['historyTradeRecord']['tradeRecordDTO']['tradeRecords'][number],
    index: number,
  ) => row(String(index), [won(price), time, address, `${sellerType}, ${size.replace(/ \(.*/, '')}`]);

  return good => {
    const { globalSpuId, title, articleNumber, logoUrl, saleInfo, salePriceAndNumMap } = good;
    let asks = 0;
    choose = async sku => {
      const turn = ++asks;
      // For ALL the sku is empty, the spread adds nothing, and the request goes out without a
      // `skuId`.
      const found = await call<Floating>('intl-price-center/merchant/price/floatLayer/getMoreFloatingLayer', {
        spuId: globalSpuId,
        source: 0,
        timeRangeTypeCode: 0,
        platformFlag: 'PC',
        ...(sku && { skuId: sku }),
      });
      // Within one opening only the latest choice is drawn. If 270 is ask 2 and 280 is ask 3, a
      // late answer for 270 is dropped.
      if (turn !== asks) return;
      if (!found) return trades.body.replaceChildren(emptyRow(HEADS.length, '거래 내역이 없습니다'));
      // An empty list means that this opening has not filled it yet; later answers leave it alone.
      if (!list.childElementCount)
        list.append(item('', 'ALL'), ...found.skuList.map(({ skuId, size }) => item(skuId, size)));
      const rows = found.historyTradeRecord.tradeRecordDTO.tradeRecords.map(tradeRow);
      // With `keepLast` an answer without trades leaves the rows of the previous choice where they
      // are.
      if (!rows.length && found.keepLast) return;
      trades.body.replaceChildren(...(rows.length ? rows : [emptyRow(HEADS.length, '거래 내역이 없습니다')]));
    };

    const values: [string, string][] = [
      ['최근 30일 평균 거래가', won(salePriceAndNumMap.CN.globalLowestAvgPrice, '-')],
      ['최근 30일 판매량(전체)', saleInfo.last30GlobalSaleNum],
      ['최근 30일 판매량(한국 현지 판매자)', saleInfo.last30LocalSaleNum],
    ];
    facts.replaceChildren(...values.flatMap(([name, value]) => [el('dt', {}, name), el('dd', {}, value)]));
    head.replaceChildren(
      el('img', { src: logoUrl, alt: '', width: 56, height: 56 }),
      el('div', {}, el('b', {}, title), el('div', {}, articleNumber)),
    );
    list.replaceChildren();
    trades.body.replaceChildren();
    chosen.textContent = 'ALL';
    closeMenu();
    turnTo(0);
    hide(drawer, false);
    // Appending a node that is already in the document moves it, so reopening makes no second
    // drawer.
    document.body.append(drawer, menu);
    // Focus takes hold only on a node that is attached and visible, so this follows both steps;
    // `tabIndex` -1 lets a `div` receive it.
    drawer.focus();
    choose('');
  };
};
