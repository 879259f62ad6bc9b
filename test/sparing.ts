/**
 * Many tests share a few processors: in their browsers nothing turns or slides, and the pages of a site share a process.
 * Each browser keeps to one processor, where threads that are meant to work side by side only take turns.
 * What is measured gets the browser as users have it.
 */
export const sparing = process.env.NODE_TEST_CONTEXT
  ? [
      '--force-prefers-reduced-motion',
      '--process-per-site',
      '--num-raster-threads=1',
      '--js-flags=--single-threaded',
    ]
  : [];
