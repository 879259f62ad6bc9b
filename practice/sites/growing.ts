/** How a list brings its further cards. The function is sent along as its own text, so it stands alone. */
export interface Growth {
  /** The query key that holds the number of the page. */
  key: string;
  pages: number;
  /** The page comes without cards and fetches the first ones too. */
  late: boolean;
}

export const growing = ({ key, pages, late }: Growth) => {
  const list = document.querySelector('main>ul')!;
  const button = document.querySelector<HTMLElement>('main>p>button');
  const [FROM_END, LATE_MS] = [600, 400];
  let shown = late ? 0 : 1;
  let busy = false;

  const more = async () => {
    if (busy || shown >= pages) return;
    busy = true;
    const next = new URL(location.href);
    next.searchParams.set(key, String(shown + 1));
    const answer = await fetch(next, { headers: { 'X-Requested-With': 'XMLHttpRequest' } }).catch(() => null);
    busy = false;
    if (!answer?.ok) return;
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
    list.append(...page.querySelectorAll('main>ul>li'));
    shown++;
    if (button) button.hidden = shown >= pages;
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
