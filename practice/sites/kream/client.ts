/**
 * What KREAM's pages do in the browser. The function is sent along as its own text, so it stands alone; it finds its
 * way by roles and order, which stay when a redesign gives everything another name.
 */
export interface Setup {
  /** What the product's entry of the store is filled from, and after how many ms. */
  product?: { call: string; after: number };
  /** The calls for the sheet's trades begin with this. */
  sales?: string;
}

interface Sale {
  price: number;
  product_option: { name_display: string };
  date_created_display_text: string;
  is_immediate_delivery_item: boolean;
}

/** A call whose login was too old renews it and goes out once more. Where that fails, the page gives up at its login page. */
export const renewLogins = () => {
  const page = window as typeof window & { send?: typeof fetch };
  // Another page's content brings its scripts along.
  if (page.send) return;
  const send = (page.send = fetch.bind(window));
  window.fetch = async (...call) => {
    const answer = await send(...call);
    if (answer.status !== 401) return answer;
    const renewed = await send('https://api.kream.co.kr/api/auth/renew', {
      method: 'POST',
      credentials: 'include',
    });
    if (renewed.ok) return send(...call);
    location.assign('/login');
    return answer;
  };
};

export const hydrate = ({ product, sales }: Setup) => {
  const PER_PAGE = 50;
  const LOADING_MS = 250;
  const all = <E extends HTMLElement>(selector: string, within: ParentNode = document) => [
    ...within.querySelectorAll<E>(selector),
  ];
  const call = (address: string) => fetch(address, { credentials: 'include' }).then(answer => answer.text());
  /** After a redesign the interfaces name their fields anew. */
  const read = (text: string) => JSON.parse(text.replace(/V2":/g, '":'));

  const state = { user: { locale: 'ko' }, toast: { list: [] }, product: { response: null as unknown } };
  const $pinia = { state: { value: state } };
  /** Goes on without a reload: another page's content takes the place of this one's, and its scripts run. */
  const $router = {
    push: async (to: string) => {
      const answer = await fetch(new URL(to, location.href));
      if (answer.redirected) return location.assign(answer.url);
      history.pushState(null, '', answer.url);
      const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
      document.querySelector('main')!.replaceWith(page.querySelector('main')!);
      document.title = page.title;
      document.head.append(...page.querySelectorAll('head style'));
      for (const { textContent } of all('body>script:not([type])', page)) {
        const script = document.createElement('script');
        script.textContent = textContent;
        document.body.append(script);
      }
    },
  };
  Object.assign(document.body.firstElementChild!, {
    __vue_app__: { version: '3.5.22', config: { globalProperties: { $pinia, $router } } },
  });
  const fill = async ({ call: address }: NonNullable<Setup['product']>) => {
    state.product.response = JSON.parse(await call(address));
  };
  if (product) setTimeout(() => void fill(product).catch(() => {}), product.after);

  const tabs = sales ? all('[role=tab]') : [];
  const panels = all('[role=tabpanel]');
  for (const [index, tab] of tabs.entries()) {
    tab.addEventListener('click', event => {
      event.preventDefault();
      const shown = tabs.findIndex(({ ariaSelected }) => ariaSelected === 'true');
      if (shown === index) return;
      for (const pair of [tabs, panels]) {
        const before = pair[shown]!.className;
        pair[shown]!.className = pair[index]!.className;
        pair[index]!.className = before;
      }
      tabs[shown]!.ariaSelected = 'false';
      tab.ariaSelected = 'true';
    });
  }

  const [sheet, sizes] = all<HTMLElement>('[role=dialog]');
  if (!sheet || !sizes || !sales) return;
  const list = sheet.querySelector<HTMLElement>('[role=list]')!;
  const row = sheet.querySelector('template')!;
  const [opener, filter] = all('[aria-haspopup]') as [HTMLElement, HTMLElement];
  const every = filter.innerText;
  let size = '';
  /** Counts the choices: what comes for an earlier one is too late. */
  let choice = 0;
  let pages = 0;
  let ended = false;
  let loading = false;

  const show = (sale: Sale) => {
    const shown = row.content.cloneNode(true) as DocumentFragment;
    const [option, price, date] = all('span', shown);
    option!.textContent = sale.product_option.name_display;
    price!.append(`${sale.price.toLocaleString('ko-KR')}원`);
    if (!sale.is_immediate_delivery_item) price!.querySelector('svg')!.remove();
    date!.textContent = sale.date_created_display_text;
    list.append(shown);
  };
  const more = async () => {
    if (loading || ended) return;
    loading = true;
    await new Promise(done => setTimeout(done, LOADING_MS));
    const wanted = choice;
    const of = size && `/${encodeURIComponent(size)}`;
    const query = `cursor=${pages + 1}&per_page=${PER_PAGE}&sort=date_created[desc]`;
    const items: Sale[] = await call(`${sales}${of}/sales?${query}`).then(
      text => read(text).items,
      () => [],
    );
    loading = false;
    if (wanted !== choice) return void more();
    pages += 1;
    ended = items.length < PER_PAGE;
    items.forEach(show);
  };
  const choose = (chosen: string) => {
    size = chosen;
    choice += 1;
    filter.textContent = chosen || every;
    pages = 0;
    ended = false;
    list.replaceChildren();
    void more();
  };

  opener.addEventListener('click', () => {
    sheet.hidden = false;
    choose('');
  });
  filter.addEventListener('click', () => (sizes.hidden = false));
  for (const dialog of [sheet, sizes]) {
    const close = dialog.querySelector<HTMLElement>('[aria-label=닫기]')!;
    close.addEventListener('click', () => (dialog.hidden = true));
    dialog.addEventListener('click', ({ target }) => {
      if (target === dialog) dialog.hidden = true;
    });
  }
  for (const option of all('[role=option]', sizes)) {
    option.addEventListener('click', () => {
      sizes.hidden = true;
      choose(option.innerText.trim() === every ? '' : option.innerText.trim());
    });
  }
  list.addEventListener('scroll', () => {
    if (list.scrollTop + list.clientHeight > list.scrollHeight - 40) void more();
  });
  addEventListener('keydown', ({ key }) => {
    const top = [sizes, sheet].find(({ hidden }) => !hidden);
    if (key === 'Escape' && top) top.hidden = true;
  });
};
