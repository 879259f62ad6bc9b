/** Long work goes in short pieces, so that the page scrolls on as if nobody worked there. */

const PIECE_MS = 1.5;
/** A page that never rests gives way after so long. */
const PATIENCE_MS = 100;

let until = 0;

/** Asked between two steps: whether this piece is long enough. */
export const isTired = () => performance.now() > until;

/** At most one piece in each frame of a page that moves. */
export const rest = () =>
  new Promise<void>(done =>
    requestIdleCallback(
      () => {
        until = performance.now() + PIECE_MS;
        done();
      },
      { timeout: PATIENCE_MS },
    ),
  );
