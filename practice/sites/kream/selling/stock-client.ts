/** What the list of stored goods does in the browser; sent along as its own text, so it stands alone. */

interface Given {
  api: string;
  tab: string;
  status: string;
  /** `dead`: the last button does nothing. `terse`: a piece is taken off sale by DELETE, and without a word. */
  manner: '' | 'dead' | 'terse';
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
  status: string;
  product: { release: { translated_name: string; style_code: string; image_urls: string[] } };
}

export const stockPage = ({ api, tab, status, manner }: Given) => {
  const main = document.querySelector('main')!;
  const one = <E extends HTMLElement>(selector: string, within: ParentNode = main) =>
    within.querySelector<E>(selector)!;
  const post = (path: string, body: object) =>
    fetch(`${api}/actions/${path}`, {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    }).catch(() => null);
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
  const isStored = tab === 'in_stock' && status !== 'sold';
  cancel!.onclick = async () => {
    if (manner === 'dead') return;
    const answer = isStored
      ? await (manner === 'terse'
          ? fetch(`${api}/asks/${asked}`, { method: 'DELETE', credentials: 'include' }).catch(() => null)
          : post('set_in_storage', { items: [{ ask_id: asked }] }))
      : await post('cancel_request', { ask_id: asked });
    dialog.hidden = true;
    drawer.hidden = true;
    if (isStored && manner !== 'terse') say(answer?.ok ? '입찰을 지웠습니다.' : '입찰을 지우지 못했습니다.');
    if (answer?.ok) list.querySelector(`[data-id="${asked}"]`)?.remove();
  };

  // ---- pieces in storage, each with a price of its own ----
  const toast = one('#toast');
  const say = (words: string) => {
    toast.textContent = words;
    toast.hidden = false;
    toast.classList.add('show');
    setTimeout(() => {
      toast.hidden = true;
      toast.classList.remove('show');
    }, 2500);
  };
  const bar = one('.price_bar');
  const takePrice = (item: Item, button: HTMLElement) => {
    const input = document.createElement('input');
    input.className = 'input_code';
    input.inputMode = 'numeric';
    input.value = item.price?.toLocaleString('ko-KR') ?? '';
    input.oninput = () => {
      const digits = input.value.replace(/\D/g, '');
      input.value = digits && Number(digits).toLocaleString('ko-KR');
    };
    button.replaceWith(input);
    bar.hidden = false;
    one('button', bar).onclick = async () => {
      if (manner === 'dead') return;
      const price = Number(input.value.replace(/\D/g, ''));
      const items = [{ ask_id: item.id, price, warning: false }];
      const review = await post('review_live', { items });
      if (!review?.ok) return say(review ? (await review.json()).message : '네트워크 오류가 발생했습니다.');
      const answer = await post('set_live', { items });
      if (!answer?.ok) return say('가격을 변경하지 못했습니다.');
      say('판매 가격 변경이 완료되었습니다.');
      bar.hidden = true;
      input.replaceWith(button);
    };
  };
  const addPrice = (item: Item, row: HTMLElement) => {
    const number = document.createElement('p');
    number.className = 'inventory_number';
    number.textContent = item.oid;
    one('.code', row).after(number);
    const isLive = item.status === 'live';
    one('.value', row).textContent = isLive ? won(item.price ?? 0) : '판매대기';
    const button = one('button', row);
    button.textContent = isLive ? '입찰 변경' : '판매 입찰';
    button.onclick = event => {
      event.stopPropagation();
      takePrice(item, button);
    };
    row.onclick = ({ target }) => {
      if (!isLive || (target as Element).closest('input')) return;
      asked = item.id;
      open(item);
      const remove = document.createElement('button');
      remove.className = 'btn remove';
      remove.textContent = '입찰 지우기';
      remove.onclick = () => {
        one('p', dialog).textContent = '입찰을 지우시겠습니까?';
        cancel!.textContent = '입찰 지우기';
        dialog.hidden = false;
      };
      drawer.querySelector('.remove')?.remove();
      one('.btn_layer_close', drawer).before(remove);
    };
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
    if (isStored) {
      addPrice(item, row);
      return row;
    }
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
