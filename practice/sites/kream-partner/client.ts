/** What the partner centre's pages do in the browser. Each function is sent along as its own text, so it stands alone. */

interface Found {
  id: number;
  name: string;
  name_korean: string;
  style_code: string;
  image_url: string;
}

export const searchPage = async (call: string) => {
  const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
  const answer = await fetch(call, { headers: { authorization: `Bearer ${accessToken}` } });
  if (answer.status === 401) return location.assign('/sign-in');
  const { items } = (await answer.json()) as { items: Found[] };
  // The list is found by the beginning of its class, as are the other parts of these pages, so the
  // ending may change freely.
  const list = document.querySelector('[class^=ProductList_list]')!;
  list.innerHTML = items.length ? '' : '<p>검색 결과가 없습니다.</p>';
  for (const { id, name, name_korean, style_code, image_url } of items) {
    const card = document.createElement('div');
    card.className = 'ProductCard_item__s1';
    // The markup is fixed, and everything from the answer is put in afterwards as text or as a
    // property, so a name with a < in it shows as written.
    card.innerHTML =
      '<img alt=""><div><b></b><p class="ProductCard_name__s2"></p><p class="ProductCard_english__s3"></p></div><a>신청하기</a>';
    card.querySelector('img')!.src = image_url;
    card.querySelector('b')!.textContent = style_code;
    const [korean, english] = card.querySelectorAll('p');
    korean!.textContent = name_korean;
    english!.textContent = name;
    card.querySelector('a')!.href = `/business/inventory/products/${id}/create`;
    list.append(card);
  }
};

interface Given {
  api: string;
  product: string;
  /** The choice of sizes is open from the start. */
  isOpen: boolean;
  /**
   * Each press on plus then also adds a notice to the page, which is gone after 50 ms.
   */
  isChatty: boolean;
}

/**
 * Leads through the request in three steps: choose sizes in the modal, have them reviewed for the
 * deposit, then confirm. The map chosen is the one record of the choice, and both calls are made
 * from it.
 */
export const requestPage = ({ api, product, isOpen, isChatty }: Given) => {
  const all = <E extends HTMLElement>(selector: string, within: ParentNode = document) => [
    ...within.querySelectorAll<E>(selector),
  ];
  const won = (amount: number) => `${amount.toLocaleString('ko-KR')}원`;
  // Both pairs are taken by their order in the markup: the start before the review, the choice of
  // sizes before the question box.
  const [front, review] = all('main section') as [HTMLElement, HTMLElement];
  const [modal, dialog] = all('[class^=Modal_dim]') as [HTMLElement, HTMLElement];
  const [go] = all<HTMLButtonElement>('[class^=Button_primary]', modal);
  const total = modal.querySelector('b')!;
  const chosen = new Map<string, number>();
  const count = () => [...chosen.values()].reduce((sum, number) => sum + number, 0);

  // One box serves for questions and notices. With then it shows both buttons; without it the
  // first is hidden and the other merely closes. It closes before then runs, so a failure in that
  // step can use the same box for its message.
  const ask = (text: string, then?: () => void) => {
    const [no, yes] = all<HTMLButtonElement>('button', dialog);
    dialog.querySelector('p')!.textContent = text;
    no!.hidden = !then;
    no!.onclick = () => (dialog.hidden = true);
    yes!.onclick = () => {
      dialog.hidden = true;
      then?.();
    };
    setTimeout(() => (dialog.hidden = false), 80);
  };
  // Gives the parsed answer, or nothing after a failure, which it has shown or answered by going
  // to the sign-in. Callers need only test for a value.
  const send = async (step: string) => {
    const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
    const items = [...chosen].map(([option, quantity]) => ({ product_id: product, option, quantity }));
    const answer = await fetch(`${api}/${step}`, {
      method: 'POST',
      headers: { authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
      body: JSON.stringify({ items }),
    }).catch(() => null);
    if (answer?.status === 401) return location.assign('/sign-in');
    const said = await answer?.json().catch(() => null);
    if (answer?.ok) return said;
    ask(said?.message ?? '요청을 처리하지 못했습니다.');
  };

  front.querySelector('button')!.onclick = () => (modal.hidden = false);
  if (isOpen) setTimeout(() => (modal.hidden = false), 150);
  for (const row of all('[class^=OptionRow_row]', modal)) {
    // This text is the key in chosen and also the option sent to the server, so anything else
    // written into the span would travel along.
    const size = row.querySelector('span')!.innerText || row.querySelector('span')!.textContent!;
    const input = row.querySelector('input')!;
    const [less, more] = all<HTMLButtonElement>('button', row);
    // The only place where a quantity changes, so the field, the buttons and the total cannot
    // drift apart. Zero removes the size: with two of 260 and one of 270, setting 260 to 0 leaves
    // a total of 1, and no item with quantity 0 is sent.
    const set = (number: number) => {
      if (number > 0) chosen.set(size, number);
      else chosen.delete(size);
      input.value = String(number);
      less!.disabled = number === 0;
      total.textContent = String(count());
      go!.disabled = count() === 0;
    };
    less!.onclick = () => set(Number(input.value) - 1);
    more!.onclick = () => {
      set(Number(input.value) + 1);
      if (!isChatty) return;
      const note = document.createElement('p');
      note.className = 'toast';
      note.textContent = '신청 수량을 초과하면 이용이 제한될 수 있습니다.';
      document.body.append(note);
      setTimeout(() => note.remove(), 50);
    };
    // Keeps the digits of what was typed and cuts at 999: 1,200 becomes 999, and text without
    // digits becomes 0.
    input.onchange = () => set(Math.min(999, Number(input.value.replace(/\D/g, '')) || 0));
  }
  go!.onclick = async () => {
    const said = await send('review');
    if (!said) return;
    modal.hidden = true;
    // With the start hidden, its button can no longer open the choice, so the sizes reviewed here
    // are the ones confirmed later.
    front.hidden = true;
    review.hidden = false;
    review.innerHTML = `<h2>창고 보관 신청</h2><ul>${[...chosen].map(([size, number]) => `<li>${size} / ${number}개</li>`).join('')}</ul><p>총 보증금 <b>${won(said.amount)}</b></p><button type="button" class="Button_primary__b1">창고 보관 신청 계속</button>`;
    // Set after the markup has been replaced, since the button does not exist before that.
    review.querySelector('button')!.onclick = () =>
      ask(`총 ${count()}개 상품의 보증금 ${won(said.amount)}을 결제하고 신청하시겠습니까?`, async () => {
        // If confirming fails, the review stays as it is, and its button can be pressed again.
        if (!(await send('confirm'))) return;
        review.innerHTML = '<h2>보관 신청이 완료되었습니다.</h2><p>발송 정보를 입력해주세요.</p>';
      });
  };
};
