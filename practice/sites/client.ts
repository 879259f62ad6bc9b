/** What malls' pages do in the browser. Each function is sent along as its own text, so it stands alone. */

export interface Growth {
  /** The query key that holds the number of the page. */
  key: string;
  /** The last page whose cards are there, and the last one that there is. */
  shown: number;
  last: number;
  /** Cards that belong to the page are still to come. */
  late: boolean;
  /** The page holds no more cards than these, those around what is seen. */
  most?: number;
}

/** How a list brings its further cards. */
export const growing = ({ key, shown, last, late, most }: Growth) => {
  const list = document.querySelector<HTMLElement>('main>ul')!;
  const cards = [...list.children] as HTMLElement[];
  const button = document.querySelector<HTMLElement>('main>p>button');
  const [FROM_END, LATE_MS] = [600, 400];
  let busy = false;

  /** The others leave their room to the list's padding. */
  const keepFew = () => {
    if (!most || cards.length <= most) return;
    const inRow = getComputedStyle(list).gridTemplateColumns.split(' ').length;
    const height = Math.max(...cards.map(({ offsetHeight }) => offsetHeight));
    const gap = Number.parseFloat(getComputedStyle(list).rowGap);
    const rows = Math.ceil(cards.length / inRow);
    const kept = Math.floor(most / inRow);
    const seen = Math.floor((scrollY - list.offsetTop) / (height + gap));
    const first = Math.max(0, Math.min(seen - Math.floor(kept / 3), rows - kept));
    list.replaceChildren(...cards.slice(first * inRow, (first + kept) * inRow));
    list.style.gridAutoRows = `${height}px`;
    list.style.paddingTop = `${first * (height + gap)}px`;
    list.style.paddingBottom = `${Math.max(0, rows - first - kept) * (height + gap)}px`;
  };

  const more = async () => {
    if (busy || shown >= last) return;
    busy = true;
    const next = new URL(location.href);
    next.searchParams.set(key, String(shown + 1));
    const answer = await fetch(next, { headers: { 'X-Requested-With': 'XMLHttpRequest' } }).catch(() => null);
    busy = false;
    if (!answer?.ok) return;
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
    const added = [...page.querySelectorAll<HTMLElement>('main>ul>li')];
    cards.push(...added);
    list.append(...added);
    keepFew();
    shown++;
    if (button) button.hidden = shown >= last;
  };

  if (late) setTimeout(more, LATE_MS);
  if (button) button.onclick = more;
  else {
    addEventListener('scroll', () => {
      keepFew();
      const { scrollHeight } = document.documentElement;
      if (scrollY + innerHeight > scrollHeight - FROM_END) void more();
    });
  }
};

/**
 * Leads from product to product without a reload: the address changes first, then what is shown; the data in the
 * page's head stays that of the first product.
 */
export const gliding = () => {
  const show = async (address: string) => {
    const answer = await fetch(address, { headers: { 'X-Requested-With': 'XMLHttpRequest' } });
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
    if (location.href !== address) return;
    document.querySelector('main')!.replaceWith(page.querySelector('main')!);
    document.title = page.title;
    scrollTo(0, 0);
  };
  addEventListener('click', event => {
    const link = (event.target as Element).closest<HTMLAnchorElement>('main>ul a[href]');
    if (!link || link.origin !== location.origin) return;
    event.preventDefault();
    history.pushState(null, '', link.href);
    void show(link.href);
  });
  addEventListener('popstate', () => location.reload());
};

/** The page comes empty; its program draws what it shows. */
export const drawing = async () => {
  const answer = await fetch(location.href, { headers: { 'X-Requested-With': 'XMLHttpRequest' } });
  const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
  document.querySelector('main')!.replaceWith(page.querySelector('main')!);
};
