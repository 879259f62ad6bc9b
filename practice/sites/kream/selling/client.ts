/** What the seller's pages do in the browser. Each function is sent along as its own text, so it stands alone. */

interface Text {
  text_element: { default_variation: { text: string } };
}
/**
 * A row uses the first of its texts, labels and actions, so these lists must not be empty.
 */
interface Item {
  image_item: { url: string };
  text_item: { items: Text[] };
  option_item: { option1_item: Text };
  caption_item: Text;
  label_item: { items: Text[] };
  actions: { value: string }[];
}

/**
 * A `next_cursor` of null marks the last page.
 */
interface Page {
  items: Item[];
  next_cursor: number | null;
  total: number;
}

/** Brings its rows from this call, further ones while it is scrolled. Their number is drawn a moment after them. */
export const growingList = (call: string) => {
  const list = document.querySelector('main [role=list]')!;
  const template = document.querySelector('main template') as HTMLTemplateElement;
  const nothing = document.querySelector<HTMLElement>('main .nodata')!;
  const count = document.querySelector('main .tab_on .count')!;
  const FROM_END = 800;
  const DRAWN_MS = 300;
  // Moves on only after a good answer, so a failed page is asked for again at the next scroll near
  // the end. Null stops all further calls.
  let cursor: number | null = 1;
  let busy = false;
  const textOf = ({ text_element }: Text) => text_element.default_variation.text;
  // Texts are matched to the template's paragraphs by position, so their order here must follow
  // the markup. A fifth paragraph would find no text and throw.
  const rowOf = ({ image_item, text_item, option_item, caption_item, label_item, actions }: Item) => {
    const row = template.content.cloneNode(true) as DocumentFragment;
    row.querySelector('a')!.href = actions[0]!.value;
    row.querySelector('img')!.src = image_item.url;
    const texts = [text_item.items[0]!, option_item.option1_item, caption_item, label_item.items[0]!];
    row.querySelectorAll('p').forEach((place, at) => {
      place.textContent = textOf(texts[at]!);
    });
    return row;
  };
  const more = async () => {
    // Scroll events come in quick succession, and `busy` drops those that arrive during a request.
    // The listener outlives the list, so a list taken off the page must stop loading here.
    if (busy || !cursor || !list.isConnected) return;
    busy = true;
    // The cursor is added with `&`, so `call` must already have a query.
    const answer = await fetch(`${call}&cursor=${cursor}`, { credentials: 'include' }).catch(() => null);
    busy = false;
    if (answer?.ok) {
      const { items, next_cursor, total } = (await answer.json()) as Page;
      cursor = next_cursor;
      list.append(...items.map(rowOf));
      // The count is written only while it still reads 0, so later pages leave it alone.
      setTimeout(() => {
        if (count.textContent === '0') count.textContent = String(total);
      }, DRAWN_MS);
    }
    nothing.hidden = list.children.length > 0;
  };
  addEventListener('scroll', () => {
    if (scrollY + innerHeight > document.documentElement.scrollHeight - FROM_END) void more();
  });
  // The first page is loaded without waiting for a scroll.
  void more();
};

/** Asks before it deletes the bid, then goes back to the list. */
export const bidPage = (call: string) => {
  const main = document.querySelector('main')!;
  const dialog = main.querySelector<HTMLElement>('.alert-dialog__container')!;
  // Taken by position: the first button closes the dialog, the second deletes.
  const [no, yes] = dialog.querySelectorAll('button');
  const root = document.body.firstElementChild as unknown as {
    __vue_app__: {
      config: { globalProperties: { $pinia: { state: { value: Record<string, unknown> } } } };
    };
  };
  void fetch(call, { credentials: 'include' })
    .then(answer => answer.json())
    .then(response => {
      // Replaces the store's whole `ask` entry; if the call fails, the entry stays as it was.
      root.__vue_app__.config.globalProperties.$pinia.state.value.ask = { response };
    })
    .catch(() => {});
  // The click would otherwise follow the link. The dialog appears 60 ms later, not at once.
  main.querySelector('.remove_order a')!.addEventListener('click', event => {
    event.preventDefault();
    setTimeout(() => (dialog.hidden = false), 60);
  });
  no!.onclick = () => (dialog.hidden = true);
  yes!.onclick = async () => {
    // Keeps a second click from sending another DELETE. It is undone only on failure, when the
    // dialog stays open for a new try.
    yes!.disabled = true;
    const answer = await fetch(call, { method: 'DELETE', credentials: 'include' }).catch(() => null);
    if (!answer?.ok) {
      dialog.querySelector('p')!.textContent = '입찰을 지우지 못했습니다. 다시 시도해주세요.';
      yes!.disabled = false;
      return;
    }
    dialog.hidden = true;
    // Whoever has left the page while the bid was being deleted isn't pulled over to the list.
    if (!main.isConnected) return;
    const app = document.body.firstElementChild as unknown as {
      __vue_app__: { config: { globalProperties: { $router: { push: (to: string) => void } } } };
    };
    app.__vue_app__.config.globalProperties.$router.push('/my/selling?tab=bidding');
  };
};
