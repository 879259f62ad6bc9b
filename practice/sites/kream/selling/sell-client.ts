/** What the selling page does in the browser; sent along as its own text, so it stands alone. */

interface Given {
  api: string;
  product: string;
  option: string;
  /** What the highest bidder pays at once. */
  bid: number;
  /** The seller offers this size already. */
  again: boolean;
  /** The number of the ask that is being changed; empty for a new one. */
  ask: string;
}

export const sellPage = ({ api, product, option, bid, again, ask }: Given) => {
  const main = document.querySelector('main')!;
  const one = <E extends HTMLElement>(selector: string, within: ParentNode = main) =>
    within.querySelector<E>(selector)!;
  const all = <E extends HTMLElement>(selector: string, within: ParentNode = main) => [
    ...within.querySelectorAll<E>(selector),
  ];
  const won = (amount: number) => `${amount.toLocaleString('ko-KR')}원`;
  const post = (path: string, body: object, method = 'POST') =>
    fetch(`${api}${path}`, {
      method,
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  const sell = { option, price: 0, expiresIn: 30, isInstant: bid > 0, payout: 0, step: 'form' };
  const app = document.body.firstElementChild as unknown as {
    __vue_app__: {
      config: { globalProperties: { $pinia: { state: { value: Record<string, unknown> } } } };
    };
  };
  // The store is there a moment after the page.
  setTimeout(() => {
    app.__vue_app__.config.globalProperties.$pinia.state.value.sell = sell;
  }, 80);

  const [form, last] = all('section');
  const input = one<HTMLInputElement>('.input_amount');
  const go = one<HTMLButtonElement>('.go');
  const note = one('.note');
  const body = () => ({
    product_id: product,
    option,
    price: sell.price,
    expires_in: sell.expiresIn,
    ...(sell.isInstant && { is_instant: true }),
  });

  // ---- the form ----
  const tabs = all('[role=tab]');
  const panels = all('[role=tabpanel]');
  const choose = (at: number) => {
    for (const [index, tab] of tabs.entries()) tab.ariaSelected = String(index === at);
    for (const [index, panel] of panels.entries()) panel.hidden = index !== at;
    sell.isInstant = at === 1;
    if (sell.isInstant) sell.price = bid;
  };
  choose(tabs.findIndex(({ ariaSelected }) => ariaSelected === 'true'));
  for (const [at, tab] of tabs.entries()) {
    tab.addEventListener('click', event => {
      event.preventDefault();
      setTimeout(choose, 30, at);
    });
  }
  const preview = async () => {
    if (!sell.price) return;
    const answer = await post('/screens/preview_ask', body()).catch(() => null);
    if (answer?.ok) sell.payout = (await answer.json()).total_payout;
    note.textContent = answer?.ok ? `예상 정산금액 ${won(sell.payout)}` : '';
    go.disabled = !answer?.ok;
  };
  input.addEventListener('input', () => {
    const digits = input.value.replace(/\D/g, '');
    input.value = digits && Number(digits).toLocaleString('ko-KR');
    go.disabled = true;
  });
  input.addEventListener('focusout', () => {
    sell.price = Number(input.value.replace(/\D/g, ''));
    sell.isInstant = bid > 0 && sell.price > 0 && sell.price <= bid;
    void preview();
  });
  const days = all('.deadline_tab .btn');
  const mark = () => {
    for (const button of days) {
      button.classList.toggle('is_active', Number(button.innerText.replace('일', '')) === sell.expiresIn);
    }
  };
  mark();
  for (const button of days) {
    button.addEventListener('click', () => {
      sell.expiresIn = Number(button.innerText.replace('일', ''));
      mark();
      void preview();
    });
  }

  // ---- the last look ----
  const submit = one<HTMLButtonElement>('.last');
  const boxes = all<HTMLInputElement>('.agree input');
  const sheet = one('.bottom-sheet');
  const [agree] = all<HTMLButtonElement>('button', sheet);
  const sheetBoxes = all<HTMLInputElement>('input', sheet);
  const dialog = one('.alert-dialog__container');
  const [no, yes] = all<HTMLButtonElement>('button', dialog);

  const goOn = async () => {
    go.disabled = true;
    const answer = await post('/m/ask-requests', body()).catch(() => null);
    go.disabled = false;
    if (!answer?.ok) {
      note.textContent = answer ? (await answer.json()).message : '네트워크 오류가 발생했습니다.';
      return;
    }
    const { id } = await answer.json();
    const query = new URLSearchParams({ size: option, ask_request_id: String(id) });
    history.pushState(null, '', `${location.pathname}?${query}`);
    sell.step = 'last';
    one('.sums').innerHTML = [
      ['판매 희망가', won(sell.price)],
      ['정산금액', won(sell.payout)],
      ['입찰 마감기한', `${sell.expiresIn}일`],
    ]
      .map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`)
      .join('');
    submit.textContent = sell.isInstant ? '즉시 판매하기' : '입찰하기';
    agree!.textContent = sell.isInstant ? '판매하기' : '입찰하기';
    form!.hidden = true;
    last!.hidden = false;
  };
  go.addEventListener('click', goOn);
  one('.now').addEventListener('click', goOn);
  const watch = (boxes: HTMLInputElement[], button: HTMLButtonElement) => {
    for (const box of boxes) {
      box.addEventListener('change', () => (button.disabled = !boxes.every(({ checked }) => checked)));
    }
  };
  watch(boxes, submit);
  watch(sheetBoxes, agree!);
  submit.addEventListener('click', () => {
    setTimeout(() => ((again && !sell.isInstant ? dialog : sheet).hidden = false), 80);
  });

  const place = async () => {
    sheet.hidden = true;
    submit.disabled = true;
    const sent = ask
      ? post('/screens/ask-request-completes', { ...body(), ask_id: ask }, 'PATCH')
      : post('/m/asks', body());
    const answer = await sent.catch(() => null);
    const done = document.createElement('section');
    const what = sell.isInstant ? '판매가' : '판매 입찰이';
    done.innerHTML = answer?.ok
      ? `<h2>${what} 완료되었습니다.</h2><p><a href="/my/selling?tab=bidding">내역 상세보기</a></p>`
      : '<h2>판매 입찰을 등록하지 못했습니다.</h2><p>입력한 내용을 확인한 뒤 다시 시도해주세요.</p>';
    last!.replaceWith(done);
  };
  agree!.addEventListener('click', () => void place());
  no!.onclick = () => (dialog.hidden = true);
  yes!.onclick = () => {
    dialog.hidden = true;
    sheet.hidden = false;
  };
};
