/** Heights of the view, as shares of it, between which nothing large can hide. */
export const EVERYWHERE = Array.from({ length: 20 }, (_, at) => (at + 0.5) / 20);

/** In the mall's page: what stays in its place at these heights of the view, with the number of points that it covers. */
export const layersAt = (heights: number[]) => {
  const layers = new Map<HTMLElement, number>();
  for (const height of heights) {
    for (const share of [0.08, 0.3, 0.55, 0.8, 0.96]) {
      const here = new Set<Element>();
      for (const lowest of document.elementsFromPoint(innerWidth * share, innerHeight * height)) {
        let at: Element | null = lowest;
        for (; at && !here.has(at) && !at.matches('body, html'); at = at.parentElement) here.add(at);
      }
      for (const element of here as Set<HTMLElement>) {
        if (!/fixed|sticky/.test(getComputedStyle(element).position)) continue;
        layers.set(element, (layers.get(element) ?? 0) + 1);
      }
    }
  }
  return layers;
};
