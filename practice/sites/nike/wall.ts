/**
 * What Nike's lists do in the browser: further products come from the interface that the page's data names, as soon
 * as one has scrolled that far, and are drawn like those that are there. Sent along as its own text.
 */
interface Product {
  copy: { title: string; subTitle: string };
  prices: { currentPrice: number };
  colorwayImages: { squarishURL: string };
  pdpUrl: { url: string };
  badgeLabel: string | null;
}

export const wall = (next: string) => {
  const START_PX = 900;
  const list = document.querySelector('main>ul')!;
  let loading = false;

  const draw = ({ copy, prices, colorwayImages, pdpUrl, badgeLabel }: Product) => {
    const card = list.firstElementChild!.cloneNode(true) as HTMLElement;
    for (const link of card.querySelectorAll('a')) link.href = pdpUrl.url;
    card.querySelector('a')!.ariaLabel = copy.title;
    card.querySelector('img')!.src = colorwayImages.squarishURL;
    const texts = [
      copy.title,
      copy.subTitle,
      `${prices.currentPrice.toLocaleString('ko-KR')} 원`,
      badgeLabel,
    ];
    const leaves = [...card.querySelectorAll('a,div')].filter(({ childElementCount: inside }) => !inside);
    for (const [index, leaf] of leaves.entries()) leaf.textContent = texts[index] ?? '';
    list.append(card);
  };

  addEventListener('scroll', async () => {
    if (loading || !next || innerHeight + scrollY < document.body.scrollHeight - START_PX) return;
    loading = true;
    const headers = { 'nike-api-caller-id': 'nike:dotcom:browse:wall.client:2.0' };
    const answer = await fetch(`https://api.nike.com${next}`, { headers }).then(
      answer => answer.json(),
      () => null,
    );
    loading = false;
    if (!answer?.productGroupings) return;
    next = answer.pages.next;
    for (const { products } of answer.productGroupings) products.forEach(draw);
  });
};
