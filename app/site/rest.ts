/** Long work goes in short pieces, so that the page scrolls on as if nobody worked there. */

const PIECE_MS = 3;
/** A page that never rests gives way after so long. */
const PATIENCE_MS = 100;

let until = 0;

const rest = () =>
  new Promise<void>(done =>
    requestIdleCallback(
      () => {
        until = performance.now() + PIECE_MS;
        done();
      },
      { timeout: PATIENCE_MS },
    ),
  );

export async function* calmly<T>(items: Iterable<T>): AsyncGenerator<T, void> {
  for (const item of items) {
    if (performance.now() > until) await rest();
    yield item;
  }
}
