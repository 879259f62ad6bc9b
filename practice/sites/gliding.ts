/**
 * Leads from product to product without a reload: the address changes first, then what is shown; the data in the
 * page's head stays that of the first product. The function is sent along as its own text, so it stands alone.
 */
export const gliding = () => {
  const show = async (address: string) => {
    const answer = await fetch(address);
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
