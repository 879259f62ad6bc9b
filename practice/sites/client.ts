/** What malls' pages do in the browser. Each function is sent along as its own text, so it stands alone. */

export interface Growth {
  /** The query key that holds the number of the page. */
  key: string;
  /** The last page whose cards are there, and the last one that there is. */
  shown: number;
  last: number;
  /** Cards that belong to the page are still to come. */
  late: boolean;
}

/** How a list brings its further cards. */
export const growing = ({ key, shown, last, late }: Growth) => {
  const list = document.querySelector('main>ul')!;
  const button = document.querySelector<HTMLElement>('main>p>button');
  const [FROM_END, LATE_MS] = [600, 400];
  let busy = false;

  const more = async () => {
    if (busy || shown >= last) return;
    busy = true;
    const next = new URL(location.href);
    next.searchParams.set(key, String(shown + 1));
    const answer = await fetch(next, { headers: { 'X-Requested-With': 'XMLHttpRequest' } }).catch(() => null);
    busy = false;
    if (!answer?.ok) return;
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
    list.append(...page.querySelectorAll('main>ul>li'));
    shown++;
    if (button) button.hidden = shown >= last;
  };

  if (late) setTimeout(more, LATE_MS);
  if (button) button.onclick = more;
  else {
    addEventListener('scroll', () => {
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
