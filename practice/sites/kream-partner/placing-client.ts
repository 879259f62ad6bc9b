/** A new ask in the browser. */
export const placingPage = ({ api, product }: { api: string; product: string }) => {
  const all = <E extends HTMLElement>(selector: string, within: ParentNode = document) => [
    ...within.querySelectorAll<E>(selector),
  ];
  const [modal, box] = all('[class^=Modal_dim]') as [HTMLElement, HTMLElement];
  // Every size row has buttons of its own, so the one that leads on is found as the last in the
  // modal.
  const next = all<HTMLButtonElement>('button', modal).at(-1)!;
  const go = document.querySelector<HTMLButtonElement>('main > [class^=Button_primary]')!;
  const list = document.querySelector('[class^=AskLine_list]')!;
  const total = document.querySelector('main > p > b:only-child')!;
  const chosen = new Map<string, number>();

  // The body decides the method, so a POST with nothing to say still has to pass an empty object,
  // as renewing does. A network failure gives null.
  const call = (path: string, body?: object) => {
    const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
    const headers = { authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' };
    const method = body ? 'POST' : 'GET';
    return fetch(api + path, { method, headers, body: body && JSON.stringify(body) }).catch(() => null);
  };
  const ask = (text: string, then?: () => void) => {
    const [no, yes] = all<HTMLButtonElement>('button', box);
    box.querySelector('p')!.textContent = text;
    no!.hidden = !then;
    no!.onclick = () => (box.hidden = true);
    yes!.onclick = () => {
      box.hidden = true;
      then?.();
    };
    setTimeout(() => (box.hidden = false), 60);
  };

  for (const row of all('[class^=OptionRow_row]', modal)) {
    const size = row.querySelector('span')!.textContent!;
    const input = row.querySelector('input')!;
    const [less, more] = all<HTMLButtonElement>('button', row);
    // Keeps the map and the field equal. A size at 0 leaves the map, so the map's size alone tells
    // whether the choice may go on.
    const set = (number: number) => {
      if (number > 0) chosen.set(size, number);
      else chosen.delete(size);
      input.value = String(number);
      less!.disabled = number === 0;
      next.disabled = chosen.size === 0;
    };
    less!.onclick = () => set(Number(input.value) - 1);
    more!.onclick = () => set(Number(input.value) + 1);
    input.onchange = () => set(Math.min(99, Number(input.value.replace(/\D/g, '')) || 0));
  }

  // Reads the ticks from the page each time, so no second record has to follow them. The tick must
  // remain the first input of its row, and the price the second.
  const checked = () => all('[class^=AskLine_row]').filter(row => row.querySelector('input')!.checked);
  const sum = () => {
    total.textContent = String(checked().length);
    go.disabled = checked().length === 0;
  };
  next.onclick = () => {
    modal.hidden = true;
    for (const [size, quantity] of chosen) {
      // Makes a line for each piece, because an ask is for one: two of 260 and one of 270 give
      // three lines, each with a price and a switch of its own.
      for (let piece = 0; piece < quantity; piece++) {
        const row = document.createElement('div');
        row.className = 'AskLine_row__l1';
        row.innerHTML =
          '<input type="checkbox"><span></span><input placeholder="판매 희망가" inputmode="numeric"><span>보관판매 전환 신청 <button type="button" role="switch" aria-checked="false">&nbsp;</button></span>';
        row.querySelector('span')!.textContent = size;
        const [tick, price] = all<HTMLInputElement>('input', row);
        const toggle = row.querySelector<HTMLElement>('[role=switch]')!;
        tick!.onchange = sum;
        price!.oninput = () => {
          price!.value = (Number(price!.value.replace(/\D/g, '')) || 0).toLocaleString('ko-KR');
        };
        toggle.onclick = () => {
          toggle.ariaChecked = String(toggle.ariaChecked !== 'true');
        };
        list.append(row);
      }
    }
    // New lines start without a tick, so the total and the button have to be worked out again
    // here, not just at a change.
    sum();
  };
  go.onclick = () =>
    ask(`총 ${checked().length}건의 입찰을 등록하시겠습니까?`, async () => {
      // The login is renewed before the asks are sent, and the result is not looked at: if the
      // login is really gone, the next call gets the 401 and leads to the sign-in.
      await call('/auth/renew', {});
      // The price loses its commas here, so 120,000 is sent as the number 120000. An empty field
      // is sent as 0, and judging it is left to the server.
      const items = checked().map(row => ({
        product_id: product,
        option: row.querySelector('span')!.textContent,
        price: Number(all<HTMLInputElement>('input', row)[1]!.value.replace(/\D/g, '')),
        is_inventory_conversion: row.querySelector('[role=switch]')!.ariaChecked === 'true',
      }));
      const answer = await call('/market/asks/bulk', { items });
      if (answer?.status === 401) return location.assign('/sign-in');
      const said = await answer?.json().catch(() => null);
      if (!answer) return;
      if (!answer.ok) return ask(said?.message ?? '요청을 처리하지 못했습니다.');
      // An accepted call may still hold refused asks. The message counts all of them but gives the
      // reason of the first alone: two placed and one refused read as 2 and 1 with that reason.
      const reason = said.failed?.[0]?.message ?? '';
      ask(`입찰 등록 결과: 성공 ${said.success_count}건, 실패 ${said.fail_count}건 ${reason}`);
    });

  const open = async () => {
    const answer = await call(`/products/${product}/details`);
    if (answer?.status === 401) return location.assign('/sign-in');
    const said = await answer?.json();
    // The sizes are in the page already; the answer only decides whether the choice opens. Without
    // market_options, or without any answer, it stays shut.
    modal.hidden = !said?.market_options;
  };
  open();
};
