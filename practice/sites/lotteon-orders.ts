/**
 * The member's orders by months, fifteen lines at a time; more come when one scrolls to the end. The page begins with
 * three months.
 *
 * Open: the fields of a line beside its numbers and names; `dataCnt` and the list's total; the parts of the choice of
 * months, but for its class and that of what is chosen.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order, ordersAt } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { isGone, offOf, toldBy } from './orders-desk.ts';
import { shopFront } from './shop.ts';
import type { Visit } from './site.ts';

/**
 * The page holds an empty month picker and list, and the script `running` fills both. The two
 * chosen months and the page count are shared by the picker, the search button and the scroll
 * handler, and `more` turns them into a request for the next lines. On the server, `answer` picks
 * the orders of the period and flattens them into lines before it cuts a page, so one order may be
 * spread over two pages. `SIZE` goes to the script too, because both sides must agree on what a
 * full page is.
 */
const API = 'pbf.lotteon.com/order/v1/mylotte/getOrderList';
const SIZE = 15;

/** What the page's own program does; sent along as its text. */
const running = (api: string, size: number) => {
  const picker = document.querySelector('.datePickerSearch')!;
  const list = document.querySelector('main ul')!;
  const months = Array.from({ length: 37 }, (_, ago) => {
    const date = new Date();
    // The day is set to 1 before the month moves; from 31 March, one month back would otherwise be
    // 31 February, which rolls over into March.
    date.setDate(1);
    date.setMonth(date.getMonth() - ago);
    return date;
  });
  const named = (date: Date) => `${date.getFullYear()}년 ${date.getMonth() + 1}월`;
  // `months` runs backwards from the current one at 0, so in May this is February to May. Position
  // 0 is the start and 1 the end, as `more` reads them.
  const chosen = [months[3]!, months[0]!];
  let [page, isWhole, isBusy] = [0, false, false];

  const fields = chosen.map((_, at) => {
    const field = document.createElement('div');
    // Writing `innerHTML` anew removes an open menu and the old toggle with its listener, so the
    // listener has to be added each time.
    const show = () => {
      field.innerHTML = `<div class="vs__dropdown-toggle"><span class="vs__selected">${named(chosen[at]!)}</span></div>`;
      field.firstElementChild!.addEventListener('mousedown', open);
    };
    // The menu exists only once the toggle has had a `mousedown`; a bare `click()` from a script
    // doesn't open it.
    const open = () => {
      const menu = document.createElement('ul');
      for (const month of months) {
        const option = document.createElement('li');
        option.className = 'vs__dropdown-option';
        option.textContent = named(month);
        // A choice changes `chosen` and the label only; nothing is asked until the search button
        // is pressed.
        option.onclick = () => {
          chosen[at] = month;
          show();
        };
        menu.append(option);
      }
      field.append(menu);
    };
    show();
    return field;
  });
  const search = document.createElement('button');
  search.textContent = '조회';
  picker.append(...fields, search);

  const written = (date: Date) => date.toLocaleDateString('sv-SE').replaceAll('-', '');
  const more = async () => {
    // Scrolling fires many events; `isBusy` keeps them from starting a second request while one
    // runs, and `isWhole` stops them after the last page.
    if (isWhole || isBusy) return;
    isBusy = true;
    const [from, to] = chosen as [Date, Date];
    // Day 0 of the following month is the last day of this one: for February 2024 it gives the
    // 29th.
    const last = new Date(to.getFullYear(), to.getMonth() + 1, 0);
    // `page` starts at 0 and is raised before it is sent, so the first request is for page 1.
    const body = JSON.stringify({
      pageNo: ++page,
      prdStrtDt: written(from),
      prdEndDt: written(last),
      searchPdNmBrdNmText: '',
      odInfwRteCd: 'LTON',
    });
    const headers = { 'Content-Type': 'application/json' };
    const answer = await fetch(`${api}?channel=web`, {
      method: 'POST',
      credentials: 'include',
      headers,
      body,
    });
    const { dataList } = await answer.json();
    for (const { pdNm, odNo } of dataList)
      list.append(Object.assign(document.createElement('li'), { textContent: `${odNo} ${pdNm}` }));
    // A short page is the last. With exactly 30 lines the second page is still full, and a third,
    // empty one ends it.
    isWhole = dataList.length < size;
    isBusy = false;
  };
  // `more` only appends, so the list is emptied and the count set back before a new period is
  // asked for.
  search.onclick = () => {
    [page, isWhole] = [0, false];
    list.replaceChildren();
    more();
  };
  addEventListener('scroll', () => {
    // The next page is asked for when less than 300 pixels remain below the window.
    if (scrollY + innerHeight > document.documentElement.scrollHeight - 300) more();
  });
  more();
};

export const lotteonOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  const noOf = (order: Order) => numberOf(order, 7);

  const lineOf = (order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    // The picture's address is split in two: `/itemimage/LO/4100371_1.jpg` gives the path `/LO/`
    // and the file `4100371_1.jpg`, and the prefix is left out.
    const picture = new URL(pictureOf(listing)).pathname.replace('/itemimage', '');
    const file = picture.slice(picture.lastIndexOf('/') + 1);
    // A cancelled line keeps its `odQty` and repeats it in `cnclQty`. `dvYn` is `Y` only while the
    // goods are under way, so it and `dvCmptYn` are never both `Y`.
    return {
      odNo: noOf(order),
      odSeq: at + 1,
      procSeq: 1,
      odAccpDttm: `${dayOf(order, '')}120000`,
      pdNm: listing.name,
      sitmNm: optionName(option),
      brdNm: listing.good.brand,
      odQty: qty,
      cnclQty: isGone(line) ? qty : 0,
      actPyAmt: price * qty - offOf(order, line),
      imgJsn: [{ imgPath: picture.slice(0, -file.length), imgFileNm: file, rprtImgYn: 'Y' }],
      dvCmptYn: passage === 'arrived' ? 'Y' : 'N',
      dvYn: passage === 'sent' ? 'Y' : 'N',
      invcNo: passage === 'ordered' ? '' : '640012345678',
    };
  };

  const answer = (visit: Visit): Answer => {
    if (!visit.signedIn) return { status: 401, body: { returnCode: '9401' } };
    const { pageNo = 1, prdStrtDt, prdEndDt } = (visit.body ?? {}) as Record<string, string>;
    const lines = between(ordersAt(visit.site, { id: facts.id, listings }), prdStrtDt, prdEndDt).flatMap(
      order => order.lines.map((line, at) => lineOf(order, line, at)),
    );
    const from = (Number(pageNo) - 1) * SIZE;
    return {
      body: {
        returnCode: '200',
        totalCount: toldBy(visit, lines.length),
        dataList: lines.slice(from, from + SIZE),
      },
    };
  };

  // The list is taller than the window even when empty, so the page can be scrolled and the
  // handler gets its events.
  return {
    'www.lotteon.com/p/order/mylotte/orderDeliveryList': members(visit =>
      show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><div class="datePickerSearch"></div><ul style="min-height:120vh"></ul><script>(${running})(${JSON.stringify(https(API))},${SIZE})</script>`,
      ),
    ),
    [`POST ${API}`]: answer,
  };
};
