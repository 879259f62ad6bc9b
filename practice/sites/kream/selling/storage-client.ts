/** What the storage page does in the browser; sent along as its own text, so it stands alone. */

interface Given {
  api: string;
  product: string;
  /** For each piece. */
  deposit: number;
}

export const storagePage = ({ api, product, deposit }: Given) => {
  const main = document.querySelector('main')!;
  const one = <E extends HTMLElement>(selector: string, within: ParentNode = main) =>
    within.querySelector<E>(selector)!;
  const all = <E extends HTMLElement>(selector: string, within: ParentNode = main) => [
    ...within.querySelectorAll<E>(selector),
  ];
  const won = (amount: number) => `${amount.toLocaleString('ko-KR')}원`;
  const [form, last] = all('section');
  const go = one<HTMLAnchorElement>('a.btn.full.solid');
  const chosen = new Map<string, number>();
  const total = () => [...chosen.values()].reduce((sum, count) => sum + count, 0) * deposit;

  const toast = (text: string) => {
    const place = one('#toast');
    place.textContent = text;
    place.classList.add('show');
    setTimeout(() => place.classList.remove('show'), 2500);
  };
  const send = async (step: string) => {
    const items = [...chosen].map(([option, quantity]) => ({ product_id: product, option, quantity }));
    const answer = await fetch(`${api}/${step}`, {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ items }),
    }).catch(() => null);
    if (!answer) return toast('네트워크 오류가 발생했습니다.');
    const said = await answer.json().catch(() => ({}));
    if (answer.ok) return said;
    toast(said.message ?? '요청을 처리하지 못했습니다.');
  };

  for (const row of all('.inventory_size_item')) {
    const size = one('.size', row).innerText;
    const input = one<HTMLInputElement>('input', row);
    const [less, more] = all<HTMLButtonElement>('button', row);
    const set = (count: number) => {
      if (count > 0) chosen.set(size, count);
      else chosen.delete(size);
      input.value = String(count);
      less!.disabled = count === 0;
      one('.deposit').textContent = won(total());
      go.classList.toggle('disabled', chosen.size === 0);
    };
    less!.onclick = () => set(Number(input.value) - 1);
    more!.onclick = () => set(Number(input.value) + 1);
    input.addEventListener('change', () => set(Math.min(999, Number(input.value.replace(/\D/g, '')) || 0)));
  }

  // ---- which size the label names ----
  const question = one('.layer_container');
  const labels = all('.example_box.label', question);
  const [sure] = all<HTMLButtonElement>('button', question);
  for (const label of labels) {
    label.onclick = () => {
      label.classList.toggle('on');
      sure!.disabled = !labels.every(({ classList }) => classList.contains('on'));
    };
  }
  go.onclick = event => {
    event.preventDefault();
    if (chosen.size) setTimeout(() => (question.hidden = false), 80);
  };
  const pay = one<HTMLButtonElement>('.order-agreements-button button');
  sure!.onclick = async () => {
    question.hidden = true;
    const review = await send('review');
    if (!review) return;
    form!.hidden = true;
    last!.hidden = false;
    one('.chosen').innerHTML = [...chosen].map(([size, count]) => `<li>${size} / ${count}개</li>`).join('');
    one('.total').textContent = won(review.amount);
    pay.textContent = `${won(review.amount)} 보증금 결제하기`;
    if (review.payment_method) setTimeout(() => pay.classList.add('active'), 200);
    else toast('등록된 결제수단이 없습니다. 결제 카드를 등록해주세요.');
  };

  // ---- the deposit ----
  const sheet = one('.bottom-sheet');
  const boxes = all<HTMLInputElement>('input', sheet);
  const submit = one<HTMLButtonElement>('.layer_bottom button', sheet);
  for (const box of boxes) {
    box.onchange = () =>
      submit.classList.toggle(
        'active',
        boxes.every(({ checked }) => checked),
      );
  }
  pay.onclick = () => {
    if (pay.classList.contains('active')) setTimeout(() => (sheet.hidden = false), 80);
  };
  submit.onclick = async () => {
    if (!submit.classList.contains('active')) return;
    submit.classList.remove('active');
    const done = await send('confirm');
    sheet.hidden = true;
    if (!done) return;
    last!.innerHTML =
      '<h2>보관 신청이 완료되었습니다.</h2><p>발송 정보를 입력해주세요.</p><a href="/my/inventory?tab=requested">발송 정보 입력</a>';
  };
};
