/** The list of asks in the browser: rows with their buttons, and the three dialogs over them. */

interface Ask {
  id: number;
  oid: string;
  option: string;
  price: number;
  is_inventory: boolean;
  is_inventory_conversion: boolean;
  product: { release: { translated_name: string } };
}

/**
 * The page receives this function as text, so it can use only its argument, its own locals and
 * what the browser has. An imported helper would be undefined there.
 */
export const asksPage = ({ api, query }: { api: string; query: string }) => {
  const $ = <E extends HTMLElement = HTMLElement>(selector: string, within: ParentNode = document) =>
    within.querySelector<E>(selector)!;
  // The dialogs are told apart by their order in the markup of asks.ts: edit, delete, convert.
  // Moving one there without changing this line would open the wrong one.
  const [editing, deleting, converting] = [
    ...document.querySelectorAll<HTMLElement>('[class^=Modal_dim]'),
  ] as [HTMLElement, HTMLElement, HTMLElement];
  const buttons = (within: HTMLElement) => [...within.querySelectorAll('button')];
  // A dialog appears 60 ms after the press, so whoever drives the page has to wait for it.
  const later = (act: () => void) => setTimeout(act, 60);

  // On a 401 the call renews the login and is sent once more with the same headers, since renewing
  // hands out no other token. If renewing fails too, the page goes to the sign-in. A network
  // failure comes back as null instead of an exception.
  const call = async (path: string, method = 'GET', body?: object) => {
    const { accessToken } = JSON.parse(localStorage.getItem('authorization') ?? '{}');
    const headers = { authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' };
    const send = (path: string, method: string, body?: object) =>
      fetch(api + path, { method, headers, body: body && JSON.stringify(body) }).catch(() => null);
    const answer = await send(path, method, body);
    if (answer?.status !== 401) return answer;
    if ((await send('/auth/renew', 'POST', {}))?.ok) return send(path, method, body);
    location.assign('/sign-in');
    return answer;
  };
  const say = (words: string) => {
    const toast = $('[role=status]');
    toast.textContent = words;
    toast.hidden = false;
    setTimeout(() => (toast.hidden = true), 3000);
  };
  // Every write goes through here and renews the login first. The result is true only for an
  // accepted write; otherwise the reason is already on the screen, and the caller has just to
  // stop.
  const send = async (path: string, method: string, body?: object) => {
    await call('/auth/renew', 'POST', {});
    const answer = await call(path, method, body);
    const said = await answer?.json().catch(() => null);
    if (answer?.ok) return true;
    say(said?.message ?? '요청을 처리하지 못했습니다.');
    return false;
  };

  const edit = ({ id, oid, price }: Ask) => {
    const field = $<HTMLInputElement>('input', editing);
    $('.oid', editing).textContent = oid;
    field.value = price.toLocaleString('ko-KR');
    field.oninput = () => {
      // Formats at each keystroke: 120000 becomes 120,000, and a field without digits becomes 0.
      // The submit handler strips the commas again.
      field.value = (Number(field.value.replace(/\D/g, '')) || 0).toLocaleString('ko-KR');
    };
    editing.hidden = false;
    field.focus();
    field.select();
    buttons(editing)[0]!.onclick = () => (editing.hidden = true);
    // Handlers are set as properties, so opening the dialog for another ask replaces the former
    // one. With addEventListener they would pile up, and one submit would change several asks.
    $<HTMLFormElement>('form', editing).onsubmit = async event => {
      event.preventDefault();
      const isDone = await send(`/market/asks/${id}`, 'PATCH', {
        price: Number(field.value.replace(/\D/g, '')),
      });
      // After a refusal the dialog stays open with the typed price, ready for another try.
      if (!isDone) return;
      editing.hidden = true;
      say('입찰이 수정되었습니다.');
      read();
    };
  };
  const remove = ({ id }: Ask) => {
    const [no, yes] = buttons(deleting);
    deleting.hidden = false;
    no!.onclick = () => (deleting.hidden = true);
    yes!.onclick = async () => {
      // Unlike the other two dialogs, this one closes before the answer is known; a refusal shows
      // in the toast alone.
      deleting.hidden = true;
      if (await send(`/market/asks/${id}`, 'DELETE')) read();
    };
  };
  const convert = ({ id, oid, is_inventory_conversion: isOn }: Ask) => {
    const [no, yes] = buttons(converting);
    $('.oid', converting).textContent = oid;
    // Both radios are set each time, because the dialog is shared and still holds the choice made
    // for the previous ask.
    for (const choice of converting.querySelectorAll('input'))
      choice.checked = (choice.value === 'on') === isOn;
    converting.hidden = false;
    no!.onclick = () => (converting.hidden = true);
    yes!.onclick = async () => {
      const wanted = $<HTMLInputElement>('input[value=on]', converting).checked;
      const body = { is_inventory_conversion: wanted };
      if (!(await send(`/market/asks/${id}/inventory-conversion`, 'PATCH', body))) return;
      converting.hidden = true;
      read();
    };
  };

  const rowOf = (ask: Ask) => {
    const row = document.createElement('div');
    row.className = 'AskRow_row__a1';
    row.innerHTML =
      '<span class="AskRow_oid__a2"></span><div><p></p></div><span></span><span></span><span></span><button type="button">수정</button><button type="button">삭제</button>';
    // The name sits in a paragraph and not in a span, which is why these four follow each other
    // without it.
    const [oid, size, price, conversion] = [...row.querySelectorAll('span')];
    oid!.textContent = ask.oid;
    $('p', row).textContent = ask.product.release.translated_name;
    size!.textContent = ask.option;
    price!.textContent = `${ask.price.toLocaleString('ko-KR')}원`;
    if (!ask.is_inventory) {
      const change = document.createElement('button');
      change.type = 'button';
      change.textContent = ask.is_inventory_conversion ? '신청' : '미신청';
      change.onclick = () => later(() => convert(ask));
      conversion!.append(change);
    }
    // The row has three buttons when it offers the conversion and two when the goods are stored
    // already. Edit and delete come last in both cases, so they are counted from the end.
    const [editor, remover] = buttons(row).slice(-2);
    editor!.onclick = () => later(() => edit(ask));
    remover!.onclick = () => later(() => remove(ask));
    return row;
  };
  // Builds all rows anew from the server's answer, so each button holds the ask as it now is. It
  // runs at the start and again after every successful write.
  const read = async () => {
    const answer = await call(`/market/asks?${query}`);
    if (!answer?.ok) return say('목록을 불러오지 못했습니다.');
    const { items } = (await answer.json()) as { items: Ask[] };
    $('[class^=AskRow_list]').replaceChildren(...items.map(rowOf));
  };
  read();
};
