/**
 * Many tests share a few processors: in their browsers nothing turns or slides, and the pages of a site share a process.
 * What is measured gets the browser as users have it.
 */
export const sparing = process.env.NODE_TEST_CONTEXT
  ? ['--force-prefers-reduced-motion', '--process-per-site']
  : [];
