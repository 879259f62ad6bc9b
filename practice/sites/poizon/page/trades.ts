/** 주문 관리 and the lists of asks: a table with numbered pages below. */
import type { Kit, Money } from './kit.ts';

/**
 * Draws a table with numbered pages, filled with sales or with asks depending on `kind`. `sales`
 * and `asks` each call their own endpoint and bring the answer to one shape, rows and a number of
 * pages, so `show` draws both alike. A click on a page number calls `show` again, which replaces
 * the rows and the whole pager.
 */
interface Sale {
  subOrderNo: string;
  orderItemStatusDesc: string;
  skuInfoResp: { articleNumber: string; spuTitle: string; propertyList: { value: string }[] };
  price: Money | null;
}
interface Ask {
  articleNumber: string;
  spuTitle: string;
  sizeListDesc: string;
  totalQuantity: string;
}
interface SaleList {
  pageOrderList: { list: Sale[]; total: number };
}
interface AskList {
  contents: Ask[];
  pages: number;
}

/** Without a kind of asks it shows the sales. `isHasty`: it asks for its first page twice. */
export const tradesPage = (kit: Kit, kind?: string, isHasty = false) => {
  const { root, el, mark, call, row, emptyRow, table, won } = kit;
  // Sent with each request and also used to work out the number of sales pages, so both must use
  // the same value.
  const PAGE_SIZE = kind ? 10 : 20;
  const heads = kind ? ['상품', '품번', '사이즈', '수량'] : ['상품', '품번', '사이즈', '금액', '상태'];
  const { node, body } = table(heads);
  const pager = el('ul.ant-pagination');

  const sales = async (pageNum: number) => {
    const found = await call<SaleList>('intl-order/intl/order/merchant/orderPageList', {
      pageNum,
      pageSize: PAGE_SIZE,
    });
    // A failed call becomes an empty list, which leads to the placeholder row and no page numbers.
    const { list, total } = found?.pageOrderList ?? { list: [], total: 0 };
    // Only the first property is shown; a product without one gets an empty cell.
    const rows = list.map(({ subOrderNo, skuInfoResp: good, price, orderItemStatusDesc }) =>
      row(subOrderNo, [
        good.spuTitle,
        good.articleNumber,
        good.propertyList[0]?.value,
        won(price),
        orderItemStatusDesc,
      ]),
    );
    // This answer brings a total, not pages: 45 sales at 20 a page make 3.
    return { rows, pages: Math.ceil(total / PAGE_SIZE) };
  };
  const asks = async (pageNum: number) => {
    const asked = { biddingKind: kind, pageNum, pageSize: PAGE_SIZE };
    const found = await call<AskList>('adapter/pc/bidding/query/independent/list', asked);
    // The row key is the position in the answer, so it starts at 0 again on each page.
    const rows = (found?.contents ?? []).map((ask, at) =>
      row(String(at), [ask.spuTitle, ask.articleNumber, ask.sizeListDesc, ask.totalQuantity]),
    );
    // Here the answer counts the pages itself, and the number is used as it comes.
    return { rows, pages: found?.pages ?? 0 };
  };

  const show = async (page: number) => {
    const { rows, pages } = await (kind ? asks(page) : sales(page));
    body.replaceChildren(...(rows.length ? rows : [emptyRow(heads.length)]));
    // Positions start at 0 and pages at 1, hence `at + 1` in the label, the click and the mark.
    const numbers = Array.from({ length: pages }, (_, at) => {
      const item = el('li.ant-pagination-item', { title: String(at + 1) });
      item.append(el('a', { rel: 'nofollow', onclick: () => show(at + 1) }, at + 1));
      mark(item, 'ant-pagination-item-active', at + 1 === page);
      return item;
    });
    pager.replaceChildren(...numbers);
  };
  root.append(el('section.card', {}, el('h1', {}, kind ? '입찰 관리' : '주문 관리'), node, pager));
  show(1);
  // Sent without waiting for the first call. Both answers replace the rows, so none appears twice.
  if (isHasty) show(1);
};
