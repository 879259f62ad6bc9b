/** What the list of stored goods does in the browser; sent along as its own text, so it stands alone. */

interface Given {
  api: string;
  tab: string;
  status: string;
}
interface Item {
  id: number;
  oid: string;
  option: string;
  quantity?: number;
  price: number | null;
  price_breakdown?: { processing_fee: { value: number }; total_payout: number };
  transaction?: { date_created: string };
  date_paid?: string | null;
  date_stock_requested?: string;
  product: { release: { translated_name: string; style_code: string; image_urls: string[] } };
}

export const stockPage = ({ api, tab, status }: Given) => {
  const main = document.querySelector('main')!;
  const one = <E extends HTMLElement>(selector: string, within: ParentNode = main) =>
    within.querySelector<E>(selector)!;
  const list = one('[role=list]');
  const template = one<HTMLTemplateElement>('template');
  const drawer = one('.drawer__content');
  const dialog = one('.alert-dialog__container');
  const [keep, cancel] = dialog.querySelectorAll('button');
  const won = (amount: number) => `${amount.toLocaleString('ko-KR')}원`;
  const day = (date?: string | null) =>
    date
      ? new Date(date).toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' }).slice(2).replaceAll('-', '/')
      : '-';
  const PER_PAGE = 20;
  let cursor: number | null = 1;
  let busy = false;
  let asked = 0;

  const open = (item: Item) => {
    const { price, price_breakdown: sums } = item;
    one('.inventory_number', drawer).textContent = item.oid;
    one('dl', drawer).innerHTML = [
      ['거래일시', day(item.transaction?.date_created)],
      ['판매가', won(price ?? 0)],
      ['수수료', won(sums?.processing_fee.value ?? 0)],
      ['정산금액', won(sums?.total_payout ?? 0)],
    ]
      .map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`)
      .join('');
    drawer.hidden = false;
  };
  one('.btn_layer_close', drawer).onclick = () => (drawer.hidden = true);
  keep!.onclick = () => (dialog.hidden = true);
  cancel!.onclick = async () => {
    const answer = await fetch(`${api}/actions/cancel_request`, {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ ask_id: asked }),
    }).catch(() => null);
    dialog.hidden = true;
    if (answer?.ok) list.querySelector(`[data-id="${asked}"]`)?.remove();
  };

  const rowOf = (item: Item) => {
    const row = template.content.firstElementChild!.cloneNode(true) as HTMLElement;
    const { translated_name, style_code, image_urls } = item.product.release;
    row.dataset.id = String(item.id);
    one<HTMLImageElement>('img', row).src = image_urls[0]!;
    one('.name', row).textContent = translated_name;
    one('.code', row).textContent = style_code;
    one('.size_text', row).textContent = item.quantity ? `${item.option} / ${item.quantity}개` : item.option;
    one('.value', row).textContent = day(item.date_paid ?? item.date_stock_requested);
    const button = one('button', row);
    const isAnnounced = Boolean(item.date_stock_requested);
    button.textContent = isAnnounced ? '신청 취소' : '상세';
    button.classList.add(isAnnounced ? 'cancel' : 'detail');
    button.onclick = () => {
      asked = item.id;
      if (isAnnounced) dialog.hidden = false;
      else open(item);
    };
    return row;
  };
  const more = async () => {
    if (busy || !cursor || !list.isConnected) return;
    busy = true;
    const query = `status=${status}&cursor=${cursor}&per_page=${PER_PAGE}`;
    const answer = await fetch(`${api}/items/${tab}?${query}`, { credentials: 'include' }).catch(() => null);
    if (!answer?.ok) {
      busy = false;
      return;
    }
    const { items, next_cursor } = (await answer.json()) as { items: Item[]; next_cursor: number | null };
    cursor = next_cursor;
    busy = false;
    list.append(...items.map(rowOf));
    one('.nodata').hidden = list.children.length > 0;
  };
  addEventListener('scroll', () => {
    if (scrollY + innerHeight > document.documentElement.scrollHeight - 600) void more();
  });
  void more();
};
